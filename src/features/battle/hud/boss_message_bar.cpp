/*
 * Draws the boss's state from its battle message: hit points, lost maximum, place in the turn
 * order, buffs, skills and reward chests. Init binds one avatar and fills everything; later calls
 * read that avatar afresh through a weak reference and do nothing, or empty their list, once it is
 * gone. Two strips share the hit points: one moves at once, the other is sent after it by a
 * delayed routine that each new refresh restarts.
 */
#include "battle/hud/boss_message_bar.h"

#include <algorithm>

#include "battle/field/avatar.h"
#include "battle/field/avatar_bar.h"
#include "battle/field/battle_field.h"
#include "battle/flow/mod_battle.h"
#include "battle/hud/times.h"
#include "data/constant_table.h"
#include "data/hero/hero_tables.h"
#include "data/localized_data_tool.h"
#include "data/skill/buff_table.h"
#include "data/skill/skill_table.h"
#include "protocol/battle.pb.h"
#include "toolkit/button.h"
#include "toolkit/transition.h"
#include "ui/ui_manager.h"
#include "ui/ui_tool.h"

namespace Orvane {
namespace {

constexpr float hpSeconds = 0.2f;
constexpr double leastShown = 0.03;  // of the hit points of a boss that lives
constexpr int goldScene = 7, ultimate = 3, chests = 4;

}  // namespace

void BossMessageBar::OnConstruct() {
    bossStrip01 = Get<ProgressBar>("bossStrip/bossStrip01");
    bossStrip02 = Get<ProgressBar>("bossStrip/bossStrip02");
    bossStrip03 = Get<ProgressBar>("bossStrip/HpDeductionBar");
    speedBossBar = Get<ProgressBar>("bossStrip/speedBossBar");
    // Timeline values are set on this bar unscaled, so its maximum must be the full length of the
    // timeline.
    speedBossBar->SetMax(ConstantDataTool::GetIntVal("battle_speed_length"));
    buffList = Get<List>("buffList/buffList");
    skillList = Get<List>("skillList");
    fireEffectPos = Get<Graph>("cmptOrder/fireEffectPos");
    rateNumList = ConstantDataTool::GetListInt("gold_boss_hprate");
    Get("touch")->SetClick([this](EventContext&) { OpenMsgWindow(0); });
}

void BossMessageBar::Init(Avatar& avatar) {
    bossAvatar = &avatar;
    const auto& info = avatar.BattleHeroInfo();
    heroId = info.id();
    Get("level")->SetText(std::to_string(info.level()));
    Get("bossIcon")->SetIcon(avatar.tableData ? UITool::GetHeroIcon(avatar.tableData->Icon) : "");
    Get("name")->SetText(avatar.tableData ? LocalizedDataTool::GetString(avatar.tableData->name) : info.name());
    ModBattle* battle = ModBattle::Current();
    // Must come before RefreshHpBar below, which reads this page to decide whether chests are
    // drawn.
    GetController("reward")->SetPage(battle && battle->InitMsg().scenetype() == goldScene ? "reward" : "noReward");
    double hp = info.attr().hp();
    // Both strips are set without a tween, so a new boss starts at its present hit points instead
    // of sliding there.
    for (const auto& bar : {bossStrip01, bossStrip02}) {
        bar->SetMax(std::max(info.attr().originmaxhp(), 1));
        bar->SetValue(hp);
    }
    speedBossBar->SetValue(info.timeline());
    RefreshHpBar(true);
}

// The id is compared as well, so an avatar that has come to carry another hero since Init no
// longer matches and needs a new Init.
bool BossMessageBar::Shows(const Avatar& avatar) const {
    return bossAvatar.Get() == &avatar && heroId == avatar.BattleHeroInfo().id();
}

void BossMessageBar::RefreshHpBar(bool bRoundRefresh) {
    Ref<Avatar> boss = bossAvatar.Get();
    if (!boss) return;
    const auto& attr = boss->BattleHeroInfo().attr();
    int most = std::max(attr.originmaxhp(), 1), shown = attr.hp();
    // Keeps a sliver visible while the boss lives: with 100000 at most and 500 left, 3000 is
    // shown. Zero stays zero, so a dead boss has an empty strip.
    if (shown > 0) shown = std::max(shown, static_cast<int>(most * leastShown));
    bossStrip03->SetMax(most);
    // Shows how much of the original maximum is lost: 1000 at first and 800 now gives 200.
    bossStrip03->SetValue(attr.originmaxhp() - attr.maxhp());
    bossStrip01->SetMax(most);
    bossStrip02->SetMax(most);
    bossStrip02->TweenValue(shown, hpSeconds);
    // Dropping the pending wait makes every refresh start it anew, so quick blows in a row are
    // followed by one long slide.
    catchUp.Stop();
    catchUp = routines.Start(CatchUp());
    Get("cmptOrder")->SetVisible(attr.hp() > 0);
    Get("bossStrip/bloodVolume")->SetText(std::to_string(shown) + "/" + std::to_string(attr.originmaxhp()));
    // Takes the real hit points, not the raised figure, so the sliver cannot hold back a chest.
    if (GetController("reward")->Page() == "reward") ShowRewards(static_cast<double>(attr.hp()) / most);
    // Buffs and skills are rebuilt only when the caller asks for a round refresh; a plain blow
    // stops here.
    if (!bRoundRefresh) return;
    UpdateAllBuff();
    UpdateAllSkill();
}

Routine BossMessageBar::CatchUp() {
    co_await Seconds(ConstantDataTool::GetFloatVal("boss_hp_space"));
    // Boss and hit points are read after the wait, because either may have changed during it.
    if (Ref<Avatar> boss = bossAvatar.Get()) bossStrip01->TweenValue(boss->Hp(), ConstantDataTool::GetFloatVal("boss_hp_show"));
}

void BossMessageBar::ShowRewards(double part) {
    // Ends as the index of the last rate met, plus one, which counts chests rightly only while the
    // rates rise. With rates 25, 50, 75, 100 and 0.4 of the hit points left, 0.4 is within 0.75
    // and 0.5 but not 0.25, so two chests light up.
    int reached = 0;
    for (size_t i = 0; i < rateNumList.size(); ++i)
        if (part <= 1 - rateNumList[i] / 100.0) reached = static_cast<int>(i) + 1;
    for (int i = 0; i < chests; ++i)
        Get<Component>("bossReward0" + std::to_string(i + 1))->GetController("state")->SetPage(i < reached ? "light" : "dark");
    Get("boxLevel")->SetText(std::to_string(reached));
}

void BossMessageBar::RefreshSpeedBar(const GameBattleMsg::HeroQueueInfo& info, float time) {
    // A smaller value means the run has begun again, so the bar jumps back; only forward moves are
    // animated. A time of zero or less falls back to usualTime.
    if (speedBossBar->Value() > info.timeline()) {
        speedBossBar->SetValue(info.timeline());
    } else {
        speedBossBar->TweenValue(info.timeline(), time > 0 ? time : usualTime);
    }
}

void BossMessageBar::RefreshBossOrder(int order) {
    Ref<Avatar> boss = bossAvatar.Get();
    if (!boss) return;
    Ref<Component> badge = Get<Component>("cmptOrder");
    badge->GetController("order")->SetIndex(order);
    if (order == 0) badge->GetTransition("action")->Play();
    const auto* round = boss->field ? boss->field->course.GetCurRoundInfo() : nullptr;
    bool acts = round && round->hero().heroguid() == boss->GetGuid();
    // A boss whose turn is running shows 1 whatever its order; otherwise order 1 shows as 2.
    badge->Get("testActionOrder")->SetText(std::to_string(acts ? 1 : order + 1));
    // Clears the effect of the former place first, so none lingers when the new order brings no
    // effect of its own.
    fireEffectPos->SetNativeObject(nullptr);
    if (order == 1) UITool::CreatEffect(*fireEffectPos, "ui_xuhaotexiao_2");
    if (order != 0) return;
    if (acts) return AddEXFire();
    // The boss is next but another unit holds the running turn, so the fire goes to that unit's
    // own bar.
    Avatar* acting = round ? boss->field->GetAvatarByGuid(round->hero().heroguid()) : nullptr;
    if (acting && acting->avatarBarContr) acting->avatarBarContr->AddEXFire();
}

void BossMessageBar::AddEXFire() {
    Get("cmptOrder/testActionOrder")->SetText("1");
    UITool::CreatEffect(*fireEffectPos, "ui_xuhaotexiao");
}

void BossMessageBar::UpdateAllBuff() {
    Ref<Avatar> boss = bossAvatar.Get();
    if (!boss) return buffList->RemoveChildrenToPool();
    buffList->Fill(boss->BattleHeroInfo().bufflist(), [](Component& item, const auto& buff) {
        const BuffTableData* row = Tables::Get<BuffDataSet>().buffList.Find(buff.id());
        // Leaves before the item is touched when the buff has no table row or is not meant for
        // display.
        if (!row || row->display <= 0) return false;
        bool endless = row->lifeTime == 0;
        item.Get("life")->SetText(endless ? "∞" : std::to_string(buff.life()));
        item.Get("life")->SetVisible(row->endless < 1);
        item.Get("layer")->SetText(std::to_string(buff.layer()));
        item.Get("layer")->SetVisible(row->addtype != 0 && row->addtype != 2);
        // The sign of buffMark picks the colour: above zero blue, zero yellow, below zero red.
        item.GetController("colour")->SetPage(row->buffMark > 0 ? "blue" : row->buffMark == 0 ? "yellow" : "red");
        item.Get("ico")->SetIcon(UITool::GetBuffIcon(row->buffIcon));
        return true;
    });
}

void BossMessageBar::UpdateAllSkill() {
    Ref<Avatar> boss = bossAvatar.Get();
    if (!boss) return skillList->RemoveChildrenToPool();
    const auto& coolDowns = boss->BattleHeroInfo().cooldownlist();
    // Holds pointers into the boss's message, so it must not outlive this call.
    std::vector<const GameBattleMsg::SkillCoolDown*> entries;
    if (const HeroMainTableData* row = boss->tableData) {
        // The table row sets the order of the icons. Each skill group is matched to the cool-down
        // entry of the same group; groups of zero or less, and those without an entry, are left
        // out.
        for (int group : row->Skills()) {
            auto entry = std::ranges::find(coolDowns, group, [](const auto& one) { return SkillGroup(one.skillid()); });
            if (group > 0 && entry != coolDowns.end()) entries.push_back(&*entry);
        }
    } else {
        for (const auto& entry : coolDowns) entries.push_back(&entry);
    }
    skillList->Fill(entries, [&](Button& item, const GameBattleMsg::SkillCoolDown* entry) {
        const ISkill* skill = FindSkill(entry->skillid());
        if (!skill) return false;
        item.SetChangeStateOnClick(false);
        // Captures the id by value, because entry points into the message and must not be kept
        // until a tap.
        item.SetClick([this, id = skill->GetId()](EventContext&) { OpenMsgWindow(id); });
        // Passive is tested first, so a passive skill gets its own page whatever its type.
        item.GetController("type")->SetPage(skill->IsPassiveSkill() ? "passiveskill" : skill->GetSkillType() == ultimate ? "Oyi" : "skill");
        item.Get("SkillCoolDown")->SetText(entry->cooldown() > 0 ? std::to_string(entry->cooldown()) : "");
        item.Get("SkillMask")->SetVisible(entry->cooldown() > 0);
        item.Get("n16")->SetIcon(UITool::GetSkillIcon(skill->GetIcon()));
        return true;
    });
}

void BossMessageBar::OpenMsgWindow(int selectSkill) {
    if (!bossAvatar) return;
    auto args = std::make_shared<AvatarArgs>();
    args->avatar = bossAvatar;
    args->selectSkill = selectSkill;
    UIManager::Instance()->OpenEnforceWindow(EnforceWindowPage::BattleBuffInfoWindow, args);
}

}  // namespace Orvane
