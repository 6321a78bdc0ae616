/*
 * Runs lesson steps one after another in a coroutine: CheckBattleGuide fills the queue from the
 * tables and starts Give, which hands each step to Do, and Do to Speak, LetTouch or a plain wait.
 * The queue lives outside the class and a step leaves it only once it is finished, so the next
 * wave's window goes on with an interrupted one. LetTouch shares its arguments with the bubble
 * window and learns of the tap through a callback in them. Both look their target up anew through
 * ThingOf, because units die and controls disappear in the meantime.
 */
#include "battle/hud/battle_lessons.h"

#include <algorithm>
#include <charconv>
#include <deque>
#include <optional>

#include "battle/field/avatar.h"
#include "battle/field/avatar_bar.h"
#include "battle/field/battle_field.h"
#include "battle/flow/mod_battle.h"
#include "battle/flow/replay.h"
#include "battle/flow/turn.h"
#include "battle/hud/banners.h"
#include "battle/hud/battle_dialogs.h"
#include "data/level/server_scene_data.h"
#include "data/server_data.h"
#include "data/story/battle_dialog_table.h"
#include "data/story/guide_args.h"
#include "engine/convert_tool.h"
#include "platform/clock.h"
#include "protocol/battle.pb.h"
#include "ui/ui_manager.h"

namespace Orvane {
namespace {

constexpr const char* battleWindow = "BattleUIWindow";

/// Steps that are still to come. The battle's window is made anew for each wave, and they outlive it.
struct {
    int battle = 0;
    std::deque<int> steps;
} left;

// The whole text has to be a number: "12" gives 12, while "12a", " 12", an empty text and a number
// too large for an int give nothing.
std::optional<int> NumberIn(std::string_view text) {
    int number = 0;
    auto [end, failed] = std::from_chars(text.data(), text.data() + text.size(), number);
    return failed == std::errc() && end == text.data() + text.size() && !text.empty() ? std::optional(number) : std::nullopt;
}

/// Between the commas, without what is no number.
std::vector<int> NumbersIn(const std::string& text) {
    std::vector<int> numbers;
    // "12,x,7" gives 12 and 7. After the last piece begin is one past the size, which ends the
    // loop; an empty text passes once and adds nothing.
    for (size_t begin = 0; begin <= text.size();) {
        size_t end = std::min(text.find(',', begin), text.size());
        if (auto number = NumberIn(std::string_view(text).substr(begin, end - begin))) numbers.push_back(*number);
        begin = end + 1;
    }
    return numbers;
}

/// The unit that is meant, or another that may be chosen instead.
Avatar* UnitAt(int position) {
    ModBattle* battle = ModBattle::Current();
    if (!battle || !battle->field) return nullptr;
    Avatar* unit = battle->field->GetAvatarByPos(position);
    if (unit && !unit->IsDead()) return unit;
    const auto& all = battle->field->Avatars();
    // If the unit is dead or gone, the first one marked as a target stands in for it, so a lesson
    // about a fallen enemy can still be given.
    auto other = std::ranges::find_if(all, [](const auto& one) { return one->look.IsMarkedAsTarget(); });
    return other == all.end() ? nullptr : other->Get();
}

Object* PointOf(const Avatar* unit) {
    if (!unit || !unit->avatarBarContr) return nullptr;
    const Component& bar = unit->avatarBarContr->UI();
    Object* body = bar.GetChild("Body");
    return body && body->Shown() ? body : bar.GetChild("Pointepic");
}

/// A position of the field stands without a window.
std::optional<int> PositionIn(const GuideTarget& target) {
    return target.targetWin.empty() ? NumberIn(target.targetChild) : std::nullopt;
}

Object* ThingOf(const GuideTarget& target) {
    if (auto position = PositionIn(target)) return PointOf(UnitAt(*position));
    Object* thing = UIManager::Instance()->GetChildGObj(battleWindow, target.targetChild);
    return thing && thing->Seen() ? thing : nullptr;
}

// A missing battle counts too, so that a coroutine waiting for the player's turn ends instead of
// waiting for ever.
bool PlaysByItself() {
    ModBattle* battle = ModBattle::Current();
    return !battle || battle->IsRoomEnd() || battle->HasQuit() || battle->IsAuto();
}
bool Chooses() {
    ModBattle* battle = ModBattle::Current();
    return battle && !Banner::IsShown() && battle->turn->IsChoosing() && battle->replay->CurState() == Replay::Phase::RoundStart;
}

}  // namespace

void BattleLessons::CheckBattleGuide(const ModBattle& battle) {
    // Another battle's number throws its leftover steps away; a later wave of the same battle
    // keeps them, and its own steps are appended behind them.
    if (std::exchange(left.battle, battle.number) != battle.number) left.steps.clear();
    const auto& scenes = ServerData<ServerSceneData>();
    const int level = battle.ConfigId();
    bool isNew =
        !battle.InitMsg().isintrobattle() && scenes.LevelIsLock(level) == ServerSceneLockErr::Unlock && !scenes.LevelIsFinish(level, 1);
    if (isNew)
        for (const BattleGuideTableData& lesson : Tables::Get<BattleDialogDataSet>().BattleGuideList)
            if (lesson.levelid == level && lesson.num == battle.CurStage())
                left.steps.insert(left.steps.end(), lesson.contentList.begin(), lesson.contentList.end());
    // Leftovers alone are enough to start, even if this wave brings no lesson.
    if (!left.steps.empty()) giving.Start(Give());
}

void BattleLessons::Stop() {
    // The coroutine is stopped before the controls come back, so it can't hide them again. The
    // queue isn't cleared here: the next wave needs what is left.
    giving.StopAll();
    HideControls(false);
    if (auto* ui = UIManager::Instance()) ui->CloseEnforceWindow(EnforceWindowPage::BattleGuideBubbleWindow);
}

Routine BattleLessons::Give() {
    while (!left.steps.empty()) {
        // The step stays at the front while it runs, and is repeated if the coroutine is stopped
        // halfway. An id that the table doesn't know is just dropped.
        if (const Step* step = Tables::Get<BattleDialogDataSet>().BattleGuideContentList.Find(left.steps.front())) co_await Do(*step);
        left.steps.pop_front();
    }
}

Routine BattleLessons::Do(const Step& step) {
    if (step.contentType == "DIALOG_STOP") co_await Speak(step, true);
    if (step.contentType == "DIALOG") co_await Speak(step, false);
    if (step.contentType == "FORCE_TOUCH_DIALOG" || step.contentType == "FORCE_TOUCH_HERO") co_await LetTouch(step);
    if (step.contentType == "THEWORLD")
        if (auto seconds = NumberIn(step.param1)) co_await Seconds(*seconds);
}

/// After what is being said already.
Routine BattleLessons::Speak(const Step& step, bool stops) {
    const int lines = dialogs.Add(NumbersIn(step.param1));
    HideControls(stops);
    co_await Until([this, lines] {
        // Marks for the skill that is chosen meanwhile make units touchable again.
        if (ModBattle* battle = hidesControls ? ModBattle::Current() : nullptr)
            for (const auto& unit : battle->field->Avatars())
                if (unit->avatarBarContr) unit->avatarBarContr->UI().SetTouchable(false);
        return dialogs.IsOver(lines);
    });
    HideControls(false);
}

void BattleLessons::HideControls(bool hide) {
    // Only a change goes further, so onControls isn't called twice for the same state and Speak
    // may ask for it again at its end.
    if (std::exchange(hidesControls, hide) == hide) return;
    // Setting each mark to what it already is looks idle, but it gives the units back the touch
    // that Speak took from them.
    if (ModBattle* battle = hide ? nullptr : ModBattle::Current(); battle && battle->field)
        for (const auto& unit : battle->field->Avatars()) unit->look.SetTargetAvatarMark(unit->look.IsMarkedAsTarget());
    if (onControls) onControls();
}

/// When it is the player's turn. Who lets the heroes fight by themselves isn't asked for anything, nor for what doesn't come.
Routine BattleLessons::LetTouch(const Step& step) {
    const bool hero = step.contentType == "FORCE_TOUCH_HERO";
    auto args = std::make_shared<GuideBubbleWindowArgs>();
    // For a hero the window stays empty, which makes PositionIn read param1 as a place on the
    // field; otherwise param2 names a control in the battle's window.
    args->target = {hero ? "" : battleWindow, hero ? step.param1 : step.param2, step.param6};
    args->tipPos = step.param7;
    args->tipType = ConvertTool::ToInt(std::string_view(step.param3));
    args->hero = step.param4;
    args->content = ConvertTool::ToInt(std::string_view(step.param5));
    // Shared and captured by value, since the window may still hold the callback when this
    // coroutine and its locals are gone.
    auto touched = std::make_shared<bool>(false);
    args->touched = [touched] { *touched = true; };
    UIManager& ui = *UIManager::Instance();
    constexpr float patience = 3;  // seconds in which he could have tapped it
    float missed = 0;
    while (!*touched) {
        co_await Until([&] {
            if (PlaysByItself()) return true;
            if (!Chooses()) return false;
            // Time counts only while the player could choose, so the other side's turns don't use
            // up the patience. A target that stays unseen for more than three seconds of choosing
            // ends the step.
            missed += Clock::UnscaledDelta();
            return missed > patience || ThingOf(args->target);
        });
        if (PlaysByItself() || !ThingOf(args->target)) break;
        missed = 0;
        ui.OpenEnforceWindow(EnforceWindowPage::BattleGuideBubbleWindow, args);
        // A window that closed without a tap sends the loop round again, and the bubble reopens
        // once the target can be found.
        co_await Until([&] { return !ui.IsEnforceWindowOpen(EnforceWindowPage::BattleGuideBubbleWindow) || PlaysByItself(); });
    }
    ui.CloseEnforceWindow(EnforceWindowPage::BattleGuideBubbleWindow);
}

void BattleGuideBubbleWindow::OnInit() {
    GuideBubble::OnInit();
    OnTap("triggerButton", &BattleGuideBubbleWindow::OnTouch, "OnTouch");
}

GuideOverlay::Find BattleGuideBubbleWindow::FindThing(const GuideBubbleWindowArgs& args) const {
    // The lambda keeps copies, so it doesn't depend on the arguments living on. The bubble prefers
    // the place named by tipPos and falls back to the target itself if that isn't seen.
    return [target = args.target, beside = GuideTarget{battleWindow, args.tipPos, ""}] {
        Object* place = beside.targetChild.empty() ? nullptr : ThingOf(beside);
        return place ? place : ThingOf(target);
    };
}

void BattleGuideBubbleWindow::OnTouch() {
    GuideBubble::OnTouch();
    if (auto position = PositionIn(target)) {
        // A unit is selected through its bar, as PositionIn found no window for the target;
        // controls get an ordinary click below.
        if (Avatar* unit = UnitAt(*position); unit && unit->avatarBarContr) unit->avatarBarContr->SelectAvatar();
    } else if (Ref<Object> thing = ThingOf(target)) {
        thing->Click();
    }
}

}  // namespace Orvane
