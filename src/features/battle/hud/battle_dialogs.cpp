/*
 * Chooses lines from the dialog table at given moments of a battle and shows them one after
 * another. CheckDialog looks for the first rule that fits and replaces the queue with its lines;
 * Update, called repeatedly, shows the next line once the current one has had its time. Nothing
 * advances while a banner is up. Which rules have been used is kept outside the object, so a new
 * window in the same battle doesn't repeat them.
 */
#include "battle/hud/battle_dialogs.h"

#include <algorithm>
#include <set>

#include "battle/field/avatar.h"
#include "battle/field/battle_field.h"
#include "battle/flow/battle_side.h"
#include "battle/flow/mod_battle.h"
#include "battle/hud/banners.h"
#include "data/hero/hero_tables.h"
#include "data/localized_data_tool.h"
#include "data/skill/skill_table.h"
#include "data/story/battle_dialog_table.h"
#include "media/audio_manager.h"
#include "platform/clock.h"
#include "protocol/battle.pb.h"
#include "toolkit/transition.h"
#include "ui/ui_tool.h"

namespace Orvane {
namespace {

constexpr double withoutVoice = 2;  ///< seconds that a silent line stays
/// Rules that have had their word, in this battle or for good, by their places in the table. Windows come and go with the waves.
struct {
    // Number of the battle that inBattle belongs to; CheckDialog empties that set when the number
    // changes.
    int battle = 0;
    std::set<ptrdiff_t> inBattle, ever;
} played;

// Works by address, so the rule must be a reference into the table itself; a copy would give a
// meaningless place.
ptrdiff_t PlaceOf(const BattleDialogControlTableData& rule) {
    return &rule - &Tables::Get<BattleDialogDataSet>().BattleDialogControlList.front();
}

enum { OfWave = 1001, OfSkill = 1002, OfSkillOnTarget = 1003 };

}  // namespace

BattleDialogs::BattleDialogs(Component& content) : battleDialog(content.Get<Component>("BattleDialog")) {
    battleDialog->SetVisible(false);
}

// Whatever can't be found stays 0. The target is looked up only for a known skill that has main
// targets, and only the first of them counts.
BattleDialogs::Action BattleDialogs::ActionOf(const ModBattle& battle) {
    const auto* logic = battle.GetCurRoundLogic();
    Action action;
    if (!logic) return action;
    const Avatar* unit = battle.field->GetAvatarByPos(logic->sourcepos());
    const ISkill* skill = FindSkill(logic->skillid());
    const Avatar* target = skill && logic->maintargets_size() ? battle.field->GetAvatarByPos(logic->maintargets(0)) : nullptr;
    action.hero = unit ? unit->BattleHeroInfo().id() : 0;
    action.skill = logic->skillid();
    action.group = skill ? skill->GetSkillGroup() : 0;
    action.target = target ? target->BattleHeroInfo().id() : 0;
    return action;
}

bool BattleDialogs::Fits(const BattleDialogControlTableData& rule, const ModBattle& battle, Moment moment) const {
    // CheckDialog reads the first two entries as a range, so a shorter list must never fit.
    if (rule.dialogid.size() < 2) return false;
    int level = battle.InitMsg().isintrobattle() ? 1 : battle.ConfigId();
    // At the first round an empty action stands in, so that one remembered from earlier can't set
    // off a skill rule.
    const Action action = moment == Moment::FirstRound ? Action{} : last;
    switch (rule.conditionid) {
        case OfWave: return !played.inBattle.contains(PlaceOf(rule)) && rule.parameter1 == level && rule.parameter2 == battle.CurStage();
        case OfSkill:
            return !played.inBattle.contains(PlaceOf(rule)) && rule.parameter1 == level && rule.parameter2 == action.hero &&
                   rule.parameter3 == SkillGroup(action.skill);
        case OfSkillOnTarget:
            return !played.ever.contains(PlaceOf(rule)) && rule.parameter1 == action.group && rule.parameter2 == action.target &&
                   rule.parameter4 == static_cast<int>(moment);
        default: return false;
    }
}

void BattleDialogs::CheckDialog(Moment moment) {
    ModBattle* battle = ModBattle::Current();
    if (!battle || stopped) return;
    if (std::exchange(played.battle, battle->number) != battle->number) played.inBattle.clear();
    // Remembered beyond this call, so that a check at the end of the round still judges by the
    // same action.
    if (moment == Moment::ActionStart) last = ActionOf(*battle);
    const auto& rules = Tables::Get<BattleDialogDataSet>().BattleDialogControlList;
    auto rule = std::ranges::find_if(rules, [&](const auto& one) { return Fits(one, *battle, moment); });
    if (rule == rules.end()) return;
    // Wave and skill rules speak once per battle. A rule about a skill on a target is recorded
    // only if parameter3 is 1, and then for good; otherwise it may speak each time it fits.
    if (rule->conditionid != OfSkillOnTarget) played.inBattle.insert(PlaceOf(*rule));
    if (rule->conditionid == OfSkillOnTarget && rule->parameter3 == 1) played.ever.insert(PlaceOf(*rule));
    std::vector<int> lines;
    // Both ends belong to the range: {5, 8} queues 5, 6, 7 and 8.
    for (int line = rule->dialogid[0]; line <= rule->dialogid[1]; ++line) lines.push_back(line);
    SetBattleDiaLogList(std::move(lines));
}

int BattleDialogs::SetBattleDiaLogList(std::vector<int> lines) {
    battleDiaLogList.assign(lines.begin(), lines.end());
    // Ends the wait for the current line, so that the next Update can start the new ones at once.
    aimTime = 0;
    return ++list;
}

// The current line keeps its time. The new number covers the old lines as well, and earlier
// numbers count as over from now on.
int BattleDialogs::Add(const std::vector<int>& lines) {
    battleDiaLogList.insert(battleDiaLogList.end(), lines.begin(), lines.end());
    return ++list;
}

bool BattleDialogs::IsOver(int which) const {
    return stopped || which != list || (battleDiaLogList.empty() && aimTime == 0);
}

void BattleDialogs::Update() {
    if (stopped || Banner::IsShown() || Clock::RealTime() < aimTime) return;
    // A time above 0 means that a line was on show and has just run out. Only then is the box
    // hidden, and only if no further line takes its place.
    bool spoke = aimTime > 0;
    aimTime = 0;
    while (!battleDiaLogList.empty())
        if (ShowNext()) return;
    if (spoke) battleDialog->SetVisible(false);
}

bool BattleDialogs::ShowNext() {
    const BattleDialogTableData* line = Tables::Get<BattleDialogDataSet>().BattleDialogList.Find(battleDiaLogList.front());
    // Removed before the row is checked, so that an id without a row is skipped and can't hold up
    // the loop in Update.
    battleDiaLogList.pop_front();
    if (!line) return false;
    const HeroMainTableData* speaker = Tables::Get<HeroDataSet>().heroMainlist.Find(line->heroid);
    battleDialog->Get("icon")->SetIcon(speaker ? UITool::GetHeroIcon(speaker->Icon) : "");
    battleDialog->Get("title")->SetText(LocalizedDataTool::GetString(line->dialog_des));
    battleDialog->GetController("type")->SetIndex(line->modetype);
    battleDialog->SetVisible(true);
    battleDialog->GetTransition("show")->Play();
    AudioManager* audio = AudioManager::Instance();
    double seconds = audio && !line->voice.empty() ? audio->PlayBattleChatVoice(line->voice) : 0;
    // A voiced line stays as long as its voice lasts, any other for the fixed time: shown at 10.0
    // without a voice, it is over at 12.0.
    aimTime = Clock::RealTime() + (seconds > 0 ? seconds : withoutVoice);
    return true;
}

void BattleDialogs::Stop() {
    stopped = true;
    battleDiaLogList.clear();
    battleDialog->SetVisible(false);
}

}  // namespace Orvane
