/*
 * Shows a side's skill points as a bar, a number and a row of flames. The round's start, its
 * playback and direct changes end in Draw, which skips numbers that already show and otherwise has
 * UpDataSpFire add or remove flames. The flames change over time through callbacks of transitions;
 * curSeed tells the callbacks of the newest change from older ones. The number of children in
 * fireList is the count of flames, and the next change starts from it. Marks for the chosen skill
 * are set apart by RefreshSpendSp, and each redraw clears them.
 */
#include "battle/hud/sp_bar.h"

#include <fmt/format.h>

#include <algorithm>

#include "battle/field/avatar.h"
#include "battle/field/battle_field.h"
#include "battle/flow/battle_mode.h"
#include "battle/flow/battle_side.h"
#include "battle/flow/mod_battle.h"
#include "battle/flow/replay.h"
#include "battle/flow/turn.h"
#include "battle/hud/god_beast_gauge.h"
#include "battle/hud/skill_panel.h"
#include "data/god_beast/god_beast_tables.h"
#include "data/skill/skill_table.h"
#include "platform/log.h"
#include "protocol/battle.pb.h"
#include "toolkit/graph.h"
#include "toolkit/transition.h"
#include "ui/go_wrapper_plugin.h"
#include "ui/ui_tool.h"

namespace Orvane {
namespace {

constexpr float barSeconds = 0.3f, burstSeconds = 0.8f;
constexpr float flashSize = 0.35f;   ///< as small as the flame
constexpr int much = 70, some = 40;  // points at which the bar changes its colour

/// The points that the god beast holds by itself; the team may have more.
int BeastCapacity(const ModBattle& battle, int otherwise) {
    const Avatar* beast = TeamGodBeast(battle);
    const GodbeastTableData* row = beast ? Tables::Get<GodbeastDataSet>().godbeastList.Find(beast->BattleHeroInfo().id()) : nullptr;
    // Without a beast, or with no capacity in its row, the caller's value comes back. UpDataSpFire
    // passes the team's maximum, so then no flame up to that maximum turns red.
    return row && row->spmax > 0 ? row->spmax : otherwise;
}

/// A flash where a flame comes or goes.
void Flash(Graph& holder, const char* effect) {
    if (auto shown = UITool::CreatEffect(holder, effect, burstSeconds)) GoWrapperPlugin::SetParticleScale(*shown, flashSize);
}

}  // namespace

SpBar::SpBar(Component& content)
    : content(content), energyBar(content.Get<ProgressBar>("EnergyBar")), energyNumLabel(content.Get("EnergyNum")),
      addFire(content.Get("addFire")), spBubble(content.Get("SpBubble")), fireList(content.Get<List>("fireList")) {
    energyBar->SetValue(0);
    spBubble->SetVisible(false);
    // The row must start empty, since its children are counted as points; one left from the layout
    // would show as a point too many.
    fireList->RemoveChildrenToPool();
}

void SpBar::CreatFire() {
    for (const char* holder : {"firePos", "Skill01/pos", "Skill02/pos", "Skill03/pos", "Skill04/pos"})
        if (auto shown = UITool::CreatEffect(*content.Get<Graph>(holder), "ui_zhandouhaohuo_blueqian"))
            GoWrapperPlugin::SetParticleScale(*shown, flashSize);
}

// Gives an index from 0 into the lists of points, while teams count from 1. Outside duels the
// acting hero must be the player's or stand on the player's team; for others the answer is -1, and
// the callers leave the bar as it is.
int SpBar::CurSide() const {
    ModBattle* battle = ModBattle::Current();
    const auto* round = battle ? battle->GetCurRoundInfo() : nullptr;
    if (!round) return -1;
    if (battle->mode.IsPVP()) return battle->TeamId() - 1;
    int side = FieldPosition(round->hero().pos()).Team() - 1;
    // What other sides hold is theirs to know.
    return round->hero().owner() == SelfGuid() || side == battle->TeamId() - 1 ? side : -1;
}

void SpBar::OnRoundStart() {
    int side = CurSide();
    if (side < 0) return;
    const auto& round = *ModBattle::Current()->GetCurRoundInfo();
    if (side < round.teamsp_size() && side < round.teamspmax_size()) Draw(round.teamsp(side), round.teamspmax(side));
}

void SpBar::OnRoundStartPlay() {
    int side = CurSide();
    const auto* logic = side < 0 ? nullptr : ModBattle::Current()->GetCurRoundLogic();
    // The playback data is read for the points alone; the maximum stays the one drawn last.
    if (logic && side < logic->teamsp_size()) Draw(logic->teamsp(side), maxHadEnergy);
}

void SpBar::SetEnergy(int energy) {
    ModBattle* battle = ModBattle::Current();
    auto* round = battle ? battle->GetCurRoundInfo() : nullptr;
    if (!round) return;
    // The skills that wait for the player's choice count on it.
    if (int side = battle->TeamId() - 1; side < round->teamsp_size()) round->set_teamsp(side, energy);
    Draw(energy, maxHadEnergy);
}

void SpBar::Draw(int energy, int maxEnergy) {
    // Equal numbers must stop here: going on would raise curSeed and cut off flames that are still
    // on their way to this very number.
    if (energy == curHadEnergy && maxEnergy == maxHadEnergy) return;
    curHadEnergy = energy;
    maxHadEnergy = maxEnergy;
    // The bar's maximum stays at 1 or more, even while no maximum is known; the label shows the
    // real one.
    energyBar->SetMax(std::max(maxEnergy, 1));
    energyBar->TweenValue(energy, barSeconds);
    energyNumLabel->SetText(fmt::format("{}/{}", energy, maxEnergy));
    energyBar->Get("bar")->SetColor(energy >= much   ? Color{255, 0, 0, 255}
                                    : energy >= some ? Color{0, 0, 255, 255}
                                                     : Color{128, 128, 128, 255});
    UpDataSpFire(energy, maxEnergy);
}

void SpBar::UpDataSpFire(int energy, int maxEnergy) {
    ModBattle* battle = ModBattle::Current();
    int godSpmax = battle ? BeastCapacity(*battle, maxEnergy) : maxEnergy;
    for (const auto& fire : fireList->Children())
        if (auto flame = static_cast<Component*>(fire.Get())->Find<Component>("fire")) flame->GetController("state")->SetPage("normal");
    // From here on the callbacks of earlier changes find a foreign seed and neither add nor remove
    // flames. Equal counts go to FireUpToCur, which then only settles the flames.
    int seed = ++curSeed;
    energy < fireList->ChildCount() ? FireDownToCur(energy, godSpmax, seed) : FireUpToCur(energy, godSpmax, seed);
    content.GetController("redPoint")->SetPage(godSpmax < maxEnergy ? "show" : "hide");
    const auto* round = battle ? battle->GetCurRoundInfo() : nullptr;
    int side = battle ? battle->TeamId() - 1 : 0;
    if (!round) return;
    // The list needs an entry for both teams, as it is read by the own team's index. With fewer,
    // addFire keeps its former text.
    if (round->nextsprecover_size() < 2) return LogSystem::Error("roundStartData.nextSpRecover.Count : {0}", round->nextsprecover_size());
    addFire->SetText("+" + std::to_string(round->nextsprecover(side)));
}

/// One after the other, until there are as many as points or a newer number has come.
void SpBar::FireUpToCur(int energy, int godSpmax, int seed) {
    // Adds one flame and calls itself again after its "interval" transition. From 3 flames to 5,
    // the fourth comes at once, the fifth after one interval, and the next call finds 5 and stops.
    // The seed is compared first, so a chain overtaken by a newer number ends before it touches
    // the row.
    if (seed != curSeed) return;
    CheckAllFireUp();
    if (energy <= fireList->ChildCount()) return;
    Ref<Component> item = fireList->AddItemFromPool();
    if (!item) return;
    // Counted after the new flame was added: with a capacity of 4, the fifth is the first red one.
    // FireDownToCur picks the same flames by index, 4 and up.
    bool red = fireList->ChildCount() > godSpmax;
    if (auto flame = item->Find<Component>("fire")) {
        flame->GetController("state")->SetPage("normal");
        flame->GetController("fire")->SetPage(red ? "red" : "blue");
        Flash(*flame->Get<Graph>("firePos"), red ? "ui_zhandouhaohuo_redqian" : "ui_zhandouhaohuo_blueqian");
    }
    item->GetTransition("show")->Play();
    item->GetTransition("interval")->Play([this, energy, godSpmax, seed] { FireUpToCur(energy, godSpmax, seed); });
}

void SpBar::FireDownToCur(int energy, int godSpmax, int seed) {
    // All surplus flames start to go at once, but leave the row only when their transitions end;
    // until then ChildCount still includes them. A negative number of points empties the row.
    for (int i = fireList->ChildCount() - 1; i >= std::max(energy, 0); --i) {
        Ref<Component> item = static_cast<Component*>(fireList->GetChildAt(i));
        if (auto holder = item->Find<Graph>("fire/firePos"))
            Flash(*holder, i >= godSpmax ? "ui_zhandouhaohuo_redhou" : "ui_zhandouhaohuo_bluehou");
        item->GetTransition("hide")->Play([this, seed] {
            // A newer number has taken over, so this flame isn't removed here; the row is settled
            // again, since the flame may belong to the new count. With a current seed each
            // callback takes the last child, not necessarily its own: from 5 to 3, two callbacks
            // remove two from the end.
            if (seed != curSeed) return CheckAllFireUp();
            if (int last = fireList->ChildCount() - 1; last >= 0) fireList->RemoveChildToPool(fireList->GetChildAt(last));
        });
    }
}

void SpBar::CheckAllFireUp() {
    for (const auto& fire : fireList->Children()) {
        Ref<Transition> show = static_cast<Component*>(fire.Get())->GetTransition("show");
        show->Play();
        show->Stop();
    }
}

void SpBar::RefreshSpendSp() {
    ModBattle* battle = ModBattle::Current();
    const ISkill* skill = battle ? FindSkill(battle->turn->CurSelectSkill()) : nullptr;
    // A skill that gives points has a cost below 0 and marks nothing. With 5 flames and a cost of
    // 2, those at index 3 and 4 are marked; a cost above 5 marks them all. Call this again after
    // the points change, as new flames come unmarked.
    int spent = skill ? std::max(0, SkillCost(*skill, *battle)) : 0, fires = fireList->ChildCount();
    for (int i = 0; i < fires; ++i)
        if (auto flame = static_cast<Component*>(fireList->GetChildAt(i))->Find<Component>("fire"))
            flame->GetController("state")->SetPage(i >= fires - spent ? "using" : "normal");
}

void SpBar::ShowGain(int points) {
    if (points <= 0) return;
    spBubble->SetText("+" + std::to_string(points));
    spBubble->SetVisible(true);
    // The callback holds the bubble itself instead of the bar, so it doesn't depend on the bar
    // still being there when the transition ends.
    content.GetTransition("t0")->Play([bubble = spBubble] { bubble->SetVisible(false); });
}

}  // namespace Orvane
