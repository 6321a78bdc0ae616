#pragma once

#include <optional>
#include <set>
#include <string>

#include "data/story/guide_table.h"
#include "engine/event_system.h"
#include "ui/window_pages.h"

namespace Orvane {

class MessageDispatcher;
struct GuideStepKind;

/// Leads newcomers through the game, one lesson at a time. Lessons stand in a row; when something happens that one of them may
/// begin with, the first that fits is given, step by step, and the server remembers that it is over. Whatever comes between
/// (a lost connection, a battle, another window), the player is never held: a step that was taken away is shown again, a
/// lesson whose page is gone begins anew, and what can't be shown at all is left out.
class GuideManager {
public:
    static constexpr int FirstGuideID = 99999;

    GuideManager();
    ~GuideManager();
    GuideManager(const GuideManager&) = delete;
    GuideManager& operator=(const GuideManager&) = delete;
    static GuideManager* Instance() { return instance; }
    static void Register(MessageDispatcher& dispatcher);

    /// `what` is that which has happened: the page that opened, the level that was won. The lesson's `home` is the window in which the
    /// player is, unless another one is named. False when no lesson begins.
    bool CheckGuide(GuideConditionEnum happened, std::optional<int> what = {}, const std::string& home = "");
    /// Whatever runs, and whoever has had it already. For scripts.
    void ForceStartGuide(int guideId);
    /// The player has done what a screen waited for.
    void DoContent();
    /// Each frame.
    void Update();

    const GuideData* CurGuide() const { return run ? run->guide : nullptr; }
    const GuideContentData* CurContent() const;
    /// A step is being shown. While a lesson waits for its moment, the player does what he wants.
    bool ShowsStep() const { return run && run->waits; }

private:
    struct Run {
        const GuideData* guide;
        std::string home;  ///< the window in which the step was shown, or the lesson began
        size_t curContent = 0;
        bool knew = false;             ///< the player had had it before
        bool waits = false;            ///< the step is shown, and not over
        bool lost = false;             ///< it was, and was taken away
        bool drawn = false;            ///< the present of the lesson about summoning has come
        float unmet = 0;               ///< seconds in which it could have been shown, but for its place
        std::set<size_t> missed = {};  ///< steps whose window wasn't there
    };
    enum class Moment { Now, Later, NoWindow, NoThing };

    void Begin(const GuideData& guide, const std::string& home = "");
    void Advance();
    void NextStep();
    void OnStepOver(int shown);
    void Watch();
    void OnNoWindow();
    void LeaveOut();
    void Finish();
    Moment MomentFor(const GuideContentData& step) const;
    static bool Beginnable(const GuideData& guide, GuideConditionEnum happened, std::optional<int> what);

    void OnOpenWindow(EventArgs* args);
    void OnOpenEnforceWindow(EventArgs* args);
    void OnLevelEnd(EventArgs* args);
    void OnFirstOpenWindow();
    void OnRefreshInfiniteTower() { CheckGuide(GuideConditionEnum::TOWER_FINISH); }
    void OnSearchGodsBothLevel(EventArgs* args);
    void OnReconnectFinish();
    /// The present of the lesson about summoning is given once, also when the server says no.
    void OnSummoned(bool refused);

    static inline GuideManager* instance = nullptr;
    std::optional<Run> run;
    WindowPage openedMeanwhile = WindowPage::Null;  ///< while a lesson ran; the next one may begin there
    int shown = 0;                                  ///< counts the steps, so that a late answer leads on none but its own
    bool showing = false;
    EventScope events;
};

}  // namespace Orvane
