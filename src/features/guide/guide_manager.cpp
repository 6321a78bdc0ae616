/*
 * Runs the tutorial lessons: finds one whose conditions are met, shows its steps in turn and marks
 * it done. Messages lead to CheckGuide, which begins a lesson; Advance shows steps until one has
 * to wait, and the step's callback or Update carries on from there. At most one lesson runs at a
 * time, held in run. The counter shown grows with each step shown or ended, so that callbacks from
 * an earlier step are recognised and ignored. Update also notices steps that were closed, or whose
 * window or target is missing.
 */
#include "guide/guide_manager.h"

#include <algorithm>

#include "data/constant_table.h"
#include "data/instances/instance_args.h"
#include "data/level/server_scene_data.h"
#include "data/login_state.h"
#include "data/server_data.h"
#include "data/server_data_manager.h"
#include "engine/hooks.h"
#include "engine/network/message_dispatcher.h"
#include "engine/script/class.h"
#include "guide/guide_conditions.h"
#include "guide/guide_steps.h"
#include "platform/clock.h"
#include "platform/log.h"
#include "protocol/commerce.pb.h"
#include "ui/ui_manager.h"

namespace Orvane {
namespace {

constexpr float closingSeconds = 0.3f;  ///< a window that ends its step may be gone a little before it tells so
// Seconds that a window or thing must be missing without a break before Update gives up waiting
// for it.
constexpr float patience = 2;

const auto binding = ScriptModule("GuideManager")
                         .Function(
                             "ForceStartGuide", +[](int guideId) {
                                 if (auto* guides = GuideManager::Instance()) guides->ForceStartGuide(guideId);
                             });

// Without a hub a lesson counts as not complete.
bool IsComplete(const GuideData& guide) {
    auto* hub = ServerDataManager::Instance();
    return hub && hub->playerData.CheckNewBie(guide.id);
}

/// Where the player is; none while he can't do anything.
Window* Top() {
    UIManager* ui = UIManager::Instance();
    // Before login is through, while input is off or while the waiting window is up there is no
    // top window. MomentFor then answers Later, so lessons pause without being counted as stuck.
    bool free = ui && LoginManager::IsStateOver(LoginState::LoginAllSuccess, true) && UIManager::EnableInput() &&
                !ui->IsEnforceWindowOpen(EnforceWindowPage::TurningWaitWindow);
    return free ? ui->GetCurTopWindow() : nullptr;
}

bool IsPage(const Window* window) {
    // Callers pass what Top returned; if that isn't null, the UI manager exists.
    return window && window == UIManager::Instance()->GetCurPageWindow();
}

}  // namespace

GuideManager::GuideManager() {
    instance = this;
    events.On(MessageDefine::GuideOpenWindow, this, &GuideManager::OnOpenWindow, "GuideManager.OnOpenWindow");
    events.On(MessageDefine::GuideOpenEnforceWindow, this, &GuideManager::OnOpenEnforceWindow, "GuideManager.OnOpenEnforceWindow");
    events.On(MessageDefine::GuideLevelEnd, this, &GuideManager::OnLevelEnd, "GuideManager.OnLevelEnd");
    events.On(MessageDefine::GuideFirstOpenWindow, this, &GuideManager::OnFirstOpenWindow, "GuideManager.OnFirstOpenWindow");
    events.On(MessageDefine::Guide_Tower_Finish, this, &GuideManager::OnRefreshInfiniteTower, "GuideManager.OnRefreshInfiniteTower");
    events.On(MessageDefine::OnSearchGodsBothLevel, this, &GuideManager::OnSearchGodsBothLevel, "GuideManager.OnSearchGodsBothLevel");
    events.On(MessageDefine::OnReconnectFinish, this, &GuideManager::OnReconnectFinish, "GuideManager.OnReconnectFinish");
    // These functions capture this, so the destructor has to clear them again.
    Lessons::isCur = [this](int lesson) { return run && run->guide->id == lesson; };
    Lessons::isGuideState = [this] { return run.has_value(); };
    Lessons::showsStep = [this] { return ShowsStep(); };
    Lessons::doContent = [this] { DoContent(); };
    Lessons::checkGuide = [this](GuideConditionEnum happened, int what) { return CheckGuide(happened, what); };
}

GuideManager::~GuideManager() {
    Lessons::isCur = nullptr;
    Lessons::isGuideState = Lessons::showsStep = nullptr;
    Lessons::doContent = nullptr;
    Lessons::checkGuide = nullptr;
    // Step callbacks and the summoning handler look at instance first, so from here on they do
    // nothing.
    instance = nullptr;
}

void GuideManager::Register(MessageDispatcher& dispatcher) {
    // The manager is looked up when the answer comes, not captured, so the handler can outlive it.
    dispatcher.After(MessageIdOf(*GameMessage::GameMessage_GCRequestGachaRET::descriptor()), [](const ReceivedMessage& received) {
        auto* reply = dynamic_cast<const GameMessage::GameMessage_GCRequestGachaRET*>(received.message.get());
        if (instance && reply) instance->OnSummoned(reply->result() != 0);
    });
}

// ------------------------------------------------------------------------------------------------ what lessons begin with

bool GuideManager::Beginnable(const GuideData& guide, GuideConditionEnum happened, std::optional<int> what) {
    // One condition must be what just happened, and every other must hold without it. A window
    // opening plus a player level can begin a lesson; two conditions about moments can't, as the
    // second gets no value. Addresses are compared, so an equal duplicate still counts as another
    // condition.
    const auto& all = guide.conditionList;
    return std::ranges::any_of(all, [&](const GuideCondition& one) {
        return one.type == happened && Holds(one, what) &&
               std::ranges::all_of(all, [&](const GuideCondition& other) { return &other == &one || Holds(other, std::nullopt); });
    });
}

// Follows nextid from the first lesson, so the order of the chain decides which of several fitting
// lessons begins. Nothing begins while another runs.
bool GuideManager::CheckGuide(GuideConditionEnum happened, std::optional<int> what, const std::string& home) {
    if (run) return false;
    const auto& row = Tables::Get<GuideDataSet>().guideList;
    const GuideData* guide = row.Find(FirstGuideID);
    // Counting up to the table's size ends the walk even if the nextid links form a circle.
    for (size_t looked = 0; guide && looked < row.size(); ++looked, guide = row.Find(guide->nextid)) {
        if (IsComplete(*guide) || !Beginnable(*guide, happened, what)) continue;
        Begin(*guide, home);
        return true;
    }
    return false;
}

// Skips conditions and completion, and replaces a running lesson. An unknown id changes nothing.
void GuideManager::ForceStartGuide(int guideId) {
    const auto& row = Tables::Get<GuideDataSet>().guideList;
    auto guide = std::ranges::find(row, guideId, &GuideData::id);
    if (guide != row.end()) Begin(*guide);
}

void GuideManager::OnOpenWindow(EventArgs* args) {
    auto* opened = As<GuideOpenWindowArgs>(args);
    if (!opened) return;
    Advance();  // a lesson may have led here, and be over with it
    // While a lesson runs, CheckGuide refuses, so the page is remembered for Finish to check
    // afterwards.
    openedMeanwhile = run ? opened->window : WindowPage::Null;
    CheckGuide(GuideConditionEnum::OPEN_WINDOW, static_cast<int>(opened->window));
}
void GuideManager::OnOpenEnforceWindow(EventArgs* args) {
    if (auto* opened = As<GuideOpenEnforceWindowArgs>(args))
        CheckGuide(GuideConditionEnum::OPEN_EF_WINDOW, static_cast<int>(opened->window), NameOf(opened->window));
}
void GuideManager::OnLevelEnd(EventArgs* args) {
    if (auto* level = As<IntArg>(args)) CheckGuide(GuideConditionEnum::LEVEL_END, level->intValue);
}
void GuideManager::OnFirstOpenWindow() {
    CheckGuide(GuideConditionEnum::FIRST_OPEN_WINDOW, ServerData<ServerSceneData>().curLevelId);
}
void GuideManager::OnSearchGodsBothLevel(EventArgs* args) {
    if (auto* stop = As<SearchGodsBothLevelEventArg>(args)) CheckGuide(GuideConditionEnum::SEARCH_GOD, stop->gradeId);
}

// ------------------------------------------------------------------------------------------------ step by step

const GuideContentData* GuideManager::CurContent() const {
    // Null without a lesson as well as after its last step; Advance, which has a lesson, takes it
    // as the sign to finish.
    return run && run->curContent < run->guide->contList.size() ? run->guide->contList[run->curContent] : nullptr;
}

void GuideManager::Begin(const GuideData& guide, const std::string& home) {
    const Window* top = Top();
    // Makes callbacks from a lesson that this one replaces out of date.
    ++shown;
    // Whether it was complete beforehand is noted now, since OnReconnectFinish must tell a
    // completion that is new from an old one.
    run = Run{.guide = &guide, .home = home.empty() && top ? top->name : home, .knew = IsComplete(guide)};
    Advance();
}

/// Until a step takes its time, or its moment hasn't come.
void GuideManager::Advance() {
    if (showing) return;  // by a step's own window; the loop below goes on
    while (run && !run->waits) {
        const GuideContentData* step = CurContent();
        if (!step) return Finish();
        // Nothing is lost by returning: Update comes back here while the step still isn't on show.
        if (MomentFor(*step) != Moment::Now) return;
        const Window* top = Top();
        // Watch compares the page with this name later to see whether the player has left.
        run->home = top ? top->name : "";
        run->waits = true;
        run->unmet = 0;
        const GuideStepKind& kind = GuideStepKind::Of(step->type);
        // The callback carries this number, and OnStepOver accepts it only while it is still the
        // latest.
        const int mine = ++shown;
        showing = true;
        bool over = Hooks::Run(
            kind.call,
            [&](int) {
                return kind.show(*step, [mine] {
                    if (instance) instance->OnStepOver(mine);
                });
            },
            step->id);
        showing = false;
        // A step may end through its callback while it is being shown. If mine is 7, NextStep has
        // then already made shown 8, and a true result must not skip a second step. The loop goes
        // on by itself, because waits is false again.
        if (over && mine == shown) NextStep();
    }
}

// Raising shown first means that the step left behind can't end the next one.
void GuideManager::NextStep() {
    ++shown;
    ++run->curContent;
    run->waits = run->lost = false;
    run->unmet = 0;
}

// Does nothing for a lesson that is over or a number that isn't the latest, so a double callback
// moves on only once.
void GuideManager::OnStepOver(int which) {
    if (!run || which != shown) return;
    NextStep();
    Advance();
}

void GuideManager::DoContent() {
    const GuideContentData* step = CurContent();
    // Only a step without an overlay window can be ended from outside this way; the others end
    // through their own window.
    if (ShowsStep() && step && GuideStepKind::Of(step->type).overlay == EnforceWindowPage::Null) OnStepOver(shown);
}

void GuideManager::Finish() {
    // The id is copied because the reset drops the run. The reset must come before CheckGuide,
    // which refuses while a lesson runs, and marking the lesson done keeps it from being picked
    // again there.
    int id = run->guide->id;
    run.reset();
    if (auto* hub = ServerDataManager::Instance()) hub->playerData.SetNewBie(id);
    const PageWindow* page = UIManager::Instance()->GetCurPageWindow();
    const WindowPage opened = std::exchange(openedMeanwhile, WindowPage::Null);
    // The remembered page counts only if it is still the current one; the exchange has cleared it
    // either way.
    if (page && opened != WindowPage::Null && page->SelfPage() == opened)
        CheckGuide(GuideConditionEnum::OPEN_WINDOW, static_cast<int>(opened));
}

// ------------------------------------------------------------------------------------------------ what comes between

/// Whether the player could look at the step now, and finds there what it speaks of.
GuideManager::Moment GuideManager::MomentFor(const GuideContentData& step) const {
    const GuideStepKind& kind = GuideStepKind::Of(step.type);
    const GuideTarget target = kind.TargetOf(step);
    const Window* top = Top();
    // Kinds that lead somewhere need the page itself on top, not a window over it.
    if (!top || (kind.leads && !IsPage(top))) return Moment::Later;
    // The step's own window comes first. Without one, a step that was lost must return to its
    // home, while any other has no fixed place.
    const std::string& where = !target.targetWin.empty() ? target.targetWin : run->lost ? run->home : "";
    if (where.empty()) return IsPage(top) || top->name == run->home ? Moment::Now : Moment::Later;
    UIManager& ui = *UIManager::Instance();
    // NoWindow needs a page on top and no window of that name at all. If it exists but is covered,
    // or something other than a page is on top, waiting may still help, so it is Later.
    if (top->name != where) return IsPage(top) && !ui.GetWindowByName(where) ? Moment::NoWindow : Moment::Later;
    if (target.targetChild.empty()) return Moment::Now;
    const Object* thing = ui.GetChildGObj(where, target.targetChild);
    // A thing that exists but can't be seen counts as missing, just like one that isn't there.
    return thing && thing->Seen() ? Moment::Now : Moment::NoThing;
}

void GuideManager::Update() {
    if (!run) return;
    if (run->waits) return Watch();
    const GuideContentData* step = CurContent();
    const Moment moment = step ? MomentFor(*step) : Moment::Now;
    bool missing = moment == Moment::NoWindow || moment == Moment::NoThing;
    // Only unbroken absence counts: after 1.2 seconds of it, a single frame with the thing present
    // starts again from 0. Unscaled time keeps counting when the game's time is slowed or stopped.
    run->unmet = missing ? run->unmet + Clock::UnscaledDelta() : 0;
    // Below the limit Advance tries again, which also finishes a lesson that has no step left.
    if (run->unmet < patience) return Advance();
    moment == Moment::NoThing ? LeaveOut() : OnNoWindow();
}

/// A step whose window somebody has closed, or whose page has been left, is to be shown once more.
void GuideManager::Watch() {
    // A step with an overlay is gone when that overlay is closed; one without is gone when another
    // page is on top. A window lying over the page doesn't count as leaving it.
    const EnforceWindowPage overlay = GuideStepKind::Of(CurContent()->type).overlay;
    const Window* top = Top();
    bool gone =
        overlay != EnforceWindowPage::Null ? !UIManager::Instance()->IsEnforceWindowOpen(overlay) : IsPage(top) && top->name != run->home;
    run->unmet = gone ? run->unmet + Clock::UnscaledDelta() : 0;
    // The short delay gives the step's own callback time to arrive, so a normal end isn't taken
    // for a closed window.
    if (run->unmet < closingSeconds) return;
    ++shown;  // what the closed window still says doesn't count
    // Its page may be a new one, which wants to be set up again.
    while (run->curContent > 0 && GuideStepKind::Of(run->guide->contList[run->curContent - 1]->type).prepares) --run->curContent;
    // The loop above has gone back over preparing steps: from step 4, with 3 and 2 preparing and 1
    // not, it stops at 2. Clearing waits lets Update show that one.
    run->waits = false;
    // Without a target window of its own, the step now waits for its home rather than appearing on
    // any page.
    run->lost = true;
    run->unmet = 0;
}

void GuideManager::LeaveOut() {
    // Logged before NextStep, after which CurContent would be a different step.
    LogSystem::Warn("the lesson {0} goes on without its step {1}", run->guide->id, CurContent()->id);
    NextStep();
    Advance();
}

/// The lesson begins anew, if it can begin here; else when something calls for it again. A window that isn't there the second
/// time either has never come. Only the present is never left out.
void GuideManager::OnNoWindow() {
    const bool awaitsPresent =
        !run->drawn && CurContent()->type == GuideContentEnum::LABORER && run->guide->id == ConstantDataTool::GetIntVal("guide_gacha");
    // The set belongs to the run and survives the restart below, so a second miss of the same step
    // leaves it out instead of starting over endlessly. The awaited present is the exception and
    // may restart more than once.
    if (!run->missed.insert(run->curContent).second && !awaitsPresent) return LeaveOut();
    // After the summoning, going back to the start would repeat it, so the lesson is dropped
    // instead.
    if (run->drawn) return run.reset();
    run->curContent = 0;
    run->lost = false;
    run->unmet = 0;
    // If even the first step has no window here, the lesson ends without being marked done, so it
    // can begin again later.
    if (MomentFor(*run->guide->contList.front()) == Moment::NoWindow) return run.reset();
    Advance();
}

void GuideManager::OnSummoned(bool refused) {
    if (!run || run->guide->id != ConstantDataTool::GetIntVal("guide_gacha")) return;
    // Copied because a refusal resets the run before the lesson is marked done. It is marked in
    // both cases, but after a success its remaining steps still go on.
    const int id = run->guide->id;
    run->drawn = true;
    if (refused) run.reset();
    if (auto* hub = ServerDataManager::Instance()) hub->playerData.SetNewBie(id);
}

/// The answer to the free summoning may have been lost with the connection: then the server has told of it now.
void GuideManager::OnReconnectFinish() {
    const GuideContentData* step = CurContent();
    bool waits = ShowsStep() && step && step->type == GuideContentEnum::LABORER;
    // Completion proves the summoning only if it is new since the lesson began. For a lesson that
    // was complete beforehand, as with a forced start, it says nothing, so the step keeps waiting.
    if (waits && !run->drawn && !run->knew && IsComplete(*run->guide)) OnStepOver(shown);
}

}  // namespace Orvane
