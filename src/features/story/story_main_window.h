#pragma once

#include <memory>

#include "platform/routine.h"
#include "ui/smart_res_window.h"

namespace Orvane {

class LevelMap;
struct LevelChapterData;

/// The map of the story: its chapters on the left, and of the chosen one either the story or, when that has been read, its levels.
class StoryMainWindow final : public PageWindow {
public:
    StoryMainWindow();
    ~StoryMainWindow() override;
    WindowPage SelfPage() const override { return WindowPage::StoryMainWindow; }
    void InitData(EventArgs* args) override;
    void Refresh() override;
    void RecoverBackup(FightEndParam end) override;

protected:
    void OnInit() override;
    void OnShown() override;
    void OnHide() override;

private:
    const LevelChapterData* Chapter() const;
    int Difficulties() const;
    /// The first time after a chapter's end: the next one opens before the player's eyes.
    bool NewChapterUnlock();
    Routine UnlockEffect();
    /// The cover comes near before the story begins.
    Routine BeginStory(int step);
    void RenderChapterItem(int index, Component& item);
    void RedrawChapters();
    void SelectIndex();
    void RefreshStoryState();
    void RefreshDifficulty();
    void ShowBackground();
    void ShowFinds();
    void OnClickItem(EventContext& context);
    void OnSelectDifficulty();
    void OnStartStory();
    void OnReview();
    void OnShowDrop();
    void OnBackButton();
    void OnMainCityWindow();
    void OnHelp();
    void RefreshLevels();

    int curChapterIndex = -1;
    int unlocking = -1;  ///< the chapter that still looks locked
    bool beginning = false;
    std::unique_ptr<LevelMap> levels;
    Routines effects;
};

}  // namespace Orvane
