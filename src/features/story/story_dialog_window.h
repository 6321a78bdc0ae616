#pragma once

#include <functional>
#include <memory>

#include "platform/routine.h"
#include "ui/smart_res_window.h"

namespace Orvane {

class DialogLine;
struct LevelStoryData;

/// Tells the story, step by step: movies, dialogs, letters and places, with its battles in between.
class StoryDialogWindow final : public PageWindow {
public:
    StoryDialogWindow();
    ~StoryDialogWindow() override;
    WindowPage SelfPage() const override { return WindowPage::StoryDialogWindow; }
    void InitData(EventArgs* args) override;
    void Refresh() override;
    void RecoverBackup(FightEndParam end) override;
    bool OnReconnectFinish() override;
    /// The team that will fight, before the battle that the story has come to.
    void ShowTeamSelection();

    /// Starts the battle with which the story opens.
    static inline std::function<void()> introBattle;

protected:
    void OnInit() override;
    void OnShown() override;
    void OnHide() override;

private:
    /// From this step on, until a battle takes over or the chapter ends.
    void GoOn(const LevelStoryData* step, bool curtain = false);
    Routine Tell(const LevelStoryData* first, bool curtain);
    Routine ShowMovie();
    Routine ShowDialog();
    Routine ShowLetter();
    Routine ShowPlace();
    Routine Played(std::string transition);
    void Prepare();
    void StartLevel();
    bool LevelIsWon() const;
    /// The step is the furthest that the player has reached.
    bool IsFrontier() const;
    void OnStoryEnd();
    Routine ToTheMap();
    void OnPauseMovie();
    void OnPlayMovie();
    bool InMovie() const;
    int Place() const;
    void ShowDanmu();
    void OnDanmuButton();

    void OnGoOn() { tapped = true; }
    void OnSkip() { skipped = true; }
    void OnAutoPlay();
    void OnBackButton() { OnStoryEnd(); }
    void OnMainCityWindow();

    const LevelStoryData* levelStoryData = nullptr;
    std::unique_ptr<DialogLine> line;
    int saidLine = 0;  ///< of the dialog; 0 when nobody speaks
    bool tapped = false, skipped = false;
    bool told = false;  ///< the step is, and a lesson came before the next one
    Routines telling;
};

}  // namespace Orvane
