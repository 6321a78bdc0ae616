/*
 * Leads through the end of a match between players: victory or defeat, both teams, then the coins.
 * SetData copies the result and starts ShowResult, a routine that waits for movements and taps
 * between its pages. A result without `resultAllMsg` is a duel among friends, which has no coin
 * page and no grade to tell of. Leave ends the routine's path, either into the promotion window or
 * back to the main city. OnHide stops the routine and takes back the blur and the figures.
 */
#include "battle/result/pvp_battle_end_window.h"

#include <algorithm>

#include "battle/field/avatar.h"
#include "battle/field/battle_field.h"
#include "battle/flow/battle_mode.h"
#include "battle/flow/battle_result.h"
#include "battle/flow/battle_side.h"
#include "battle/flow/mod_battle.h"
#include "battle/result/battle_ending.h"
#include "data/constant_table.h"
#include "data/hero/fashion_tables.h"
#include "data/hero/hero_tables.h"
#include "data/item/items.h"
#include "data/pvp/pvp_tables.h"
#include "data/pvp/server_pvp_data.h"
#include "data/server_data.h"
#include "data/server_data_manager.h"
#include "protocol/battle.pb.h"
#include "protocol/pvp.pb.h"
#include "toolkit/graph.h"
#include "toolkit/list.h"
#include "toolkit/transition.h"
#include "ui/fight_end.h"
#include "ui/lua_windows.h"
#include "ui/ui_manager.h"
#include "ui/ui_tool.h"
#include "widgets/beast_heads.h"
#include "widgets/hero_heads.h"

namespace Orvane {
namespace {

constexpr float leaderScale = 40, signScale = 60;

// Null for an unknown hero; ShowTeams passes over such units.
const HeroMainTableData* Row(int hero) {
    return Tables::Get<HeroDataSet>().heroMainlist.Find(hero);
}

/// Who a unit was before it changed its form.
struct Fighter {
    const HeroMainTableData* row;
    int level, star, fashion;
};
// Only the row and the fashion go back to the original form; level and star are the unit's present
// ones.
Fighter FighterOf(const Avatar& unit) {
    const auto& info = unit.BattleHeroInfo();
    if (!info.has_originheroinfo()) return {unit.tableData, info.level(), info.star(), unit.avatarFashionID};
    return {Row(info.originheroinfo().id()), info.level(), info.star(), info.originheroinfo().fashionid()};
}

/// For a client that was started anew in the middle of the match, and so hasn't heard who meets whom.
std::string KnownName(int64_t player) {
    // Knows just the player and the last rival; for others the name is empty.
    const ServerDataManager& hub = *ServerDataManager::Instance();
    const auto& [rival, name] = hub.userClientData.lastRival;
    return player == SelfGuid() ? hub.playerData.Name() : player == rival ? name : "";
}

/// `looks` to the right at 1, to the left at -1.
void ShowLeader(Graph& holder, const Fighter& leader, float looks) {
    // Needs a leader whose row isn't null. Without a known dress the figure takes sort 0, and a
    // negative width scale mirrors it.
    const HeroFashionMainTableData* dress = Tables::Get<HeroFashionDataSet>().HeroFashionMainList.Find(leader.fashion);
    Ref<SceneObject> figure = UITool::CreateSpine(leader.row->animID, dress ? dress->spineSort : 0);
    if (!figure) return;
    figure->SetScale({leaderScale * looks, leaderScale, 1});
    holder.SetNativeObject(std::make_shared<MaterialGoWrapper>(figure));
}

}  // namespace

void PVPBattleEndWindow::OnInit() {
    for (const char* package : {"UIRes/MaterialIcon", "UIRes/HeroIcon", "UIRes/GodBeastIcon", "UIRes/PublicUI"}) AddPackage(package);
    Build("UIRes/PVPWindow", "PVPBattleEndWindow");
    OnTap("TriggerComponent", &PVPBattleEndWindow::OnNextStep, "OnNextStep");
}

void PVPBattleEndWindow::OnHide() {
    EnforceWindow::OnHide();
    BlurField(false);
    // A routine still waiting would otherwise go on to fill a window that is already hidden.
    steps.StopAll();
    for (const char* holder : {"effectPos", "spineWin", "spineLose", "myLeader", "OthersLeader"})
        Get<Graph>(holder)->SetNativeObject(nullptr);
}

void PVPBattleEndWindow::SetData(EventArgs* args) {
    auto* given = As<PVPBattleEndArg>(args);
    // The routine reads the result many frames later, so it keeps a copy of its own and doesn't
    // rely on `args`.
    result = given ? std::make_shared<PVPBattleEndArg>(*given) : nullptr;
    if (!result || !ContentPane()) return;
    // Stays hidden until ShowResult has waited out its first pause, so that the battle's last
    // moments can be seen.
    ContentPane()->SetVisible(false);
    Pages("result")->SetPage(result->result ? "won" : "lost");
    Pages("type")->SetPage(result->resultAllMsg ? "normal" : "friend");
    Pages("step")->SetPage("result");
    // One routine at a time: a second SetData must not leave two of them turning the same pages.
    steps.StopAll();
    steps.Start(ShowResult());
}

Routine PVPBattleEndWindow::ShowResult() {
    // The constant is in milliseconds; dividing by 1000.0 keeps the fraction, so 1500 gives 1.5
    // seconds.
    co_await Seconds(ConstantDataTool::GetIntVal("battle_battle_end_showtime") / 1000.0);
    HideControlsAndBars();
    BlurField(true);
    ContentPane()->SetVisible(true);
    if (result->result) UITool::CreatEffect(*Get<Graph>("effectPos"), "ui_shengli_texiao");
    co_await Played(result->result ? "easy_win" : "easyFail");
    // Both pages are filled before the step turns, so neither appears with old content.
    ShowTeams();
    ShowCoins();
    Pages("step")->SetPage("teams");
    co_await Played("timeline");
    if (Ref<SceneObject> sign = UITool::CreateLocalizationSpine("UibattleWinLose", result->result ? "a" : "a1")) {
        sign->SetScale({signScale, signScale, 1});
        Get<Graph>(result->result ? "spineWin" : "spineLose")->SetNativeObject(std::make_shared<MaterialGoWrapper>(sign));
    }
    co_await Tapped();
    if (result->resultAllMsg) {
        Pages("step")->SetPage("coins");
        co_await Tapped();
    }
    Leave();
}

// A transition that the layout lacks takes no time, and the steps simply go on.
Routine PVPBattleEndWindow::Played(std::string name) {
    Ref<Transition> transition = ContentPane()->FindTransition(name);
    if (!transition) co_return;
    transition->Play();
    co_await Seconds(transition->Duration());
}

Routine PVPBattleEndWindow::Tapped() {
    // Cleared on entry, so a tap made during an earlier movement doesn't skip this page.
    tapped = false;
    while (!tapped) co_await NextFrame();
}

void PVPBattleEndWindow::ShowTeams() {
    ModBattle* battle = ModBattle::Current();
    if (!battle || !battle->mode.IsPVP()) return;
    const ServerPVPData& match = ServerData<ServerPVPData>();
    struct Side {
        const char *leader, *beast, *heroes, *name;
        std::shared_ptr<const GameMessage::BattlePlayerInfo> player;
    };
    // The player's own side comes first; the choice of side and the direction a leader looks both
    // rest on this order.
    const Side sides[] = {{"myLeader", "myGodBeast", "myHeroes", "textMyName", match.selfPlayerInfo},
                          {"OthersLeader", "othersGodBeast", "otherHeroes", "textOthersName", match.enemyPlayerInfo}};
    // The heads come from a pool and the window may be shown again, so each side is emptied before
    // the units are spread over them.
    for (const Side& side : sides) {
        Get<List>(side.heroes)->RemoveChildrenToPool();
        Get(side.beast)->SetVisible(false);
        Get(side.name)->SetText(side.player ? side.player->playername() : "");
    }
    for (const auto& unit : battle->field->Avatars()) {
        int64_t owner = unit->BattleHeroInfo().owner();
        Fighter fighter = FighterOf(*unit);
        // Weather and units without an owner or a table row belong to neither team.
        if (!owner || !fighter.row || unit->IsWeather()) continue;
        const Side& side = sides[owner == SelfGuid() ? 0 : 1];
        if (!side.player) Get(side.name)->SetText(KnownName(owner));
        auto kind = static_cast<HeroTypeEnum>(fighter.row->heroType);
        // Our leader looks to the right and the rival's to the left, so they face each other.
        if (kind == HeroTypeEnum::Leader) ShowLeader(*Get<Graph>(side.leader), fighter, &side == sides ? 1 : -1);
        if (kind == HeroTypeEnum::GodBeast) {
            Get(side.beast)->SetVisible(true);
            Get<GodbeastHead>(side.beast)->Init(*fighter.row, fighter.level);
        }
        // Leaders and god beasts have places of their own; only normal heroes get a head in the
        // list.
        if (kind != HeroTypeEnum::Normal) continue;
        if (auto* head = dynamic_cast<HeroHead*>(Get<List>(side.heroes)->AddItemFromPool().Get()))
            head->Init(fighter.row, fighter.level, fighter.star, fighter.fashion);
    }
}

/// What this match has brought, and the week, which has a limit by the player's grade.
void PVPBattleEndWindow::ShowCoins() {
    if (!result->resultAllMsg) return;
    const auto& reply = *result->resultAllMsg;
    // Adds up all entries of PVP points, as there may be several. Without rewards the loop runs
    // over an empty default message.
    int64_t gained = 0;
    for (const auto& item : result->endRwards ? result->endRwards->items() : GameMessage::rewardsInfo::default_instance().items())
        if (item.id() == CommonEnum::PVPPoint) gained += item.nums();
    auto coins = Get<Component>("PVPRes");
    // A negative number brings its own sign: -5 stays "-5", while 0 becomes "+0".
    coins->Get("add")->SetText((gained < 0 ? "" : "+") + std::to_string(gained));
    const PVPIntegralRuleTableData* grade = Tables::Get<PVPDataSet>().GetPVPIntegralRuleData(reply.duanlevel());
    // With a limit of 1000, a week of 1200 reads "1000 / 1000". Without a grade the bare number
    // stands alone.
    int64_t week = grade ? std::min(reply.weekgold(), grade->pvpcoin_upper_limit) : reply.weekgold();
    coins->Get("before")->SetText(std::to_string(reply.weekgold() - gained));
    coins->Get("week")->SetText(grade ? std::to_string(week) + " / " + std::to_string(grade->pvpcoin_upper_limit) : std::to_string(week));
}

/// A match may have changed the player's grade, which the next window tells; a duel leads straight back.
void PVPBattleEndWindow::Leave() {
    UIManager& ui = *UIManager::Instance();
    // Closing may release the window while this method still runs, so it holds a reference to
    // itself until the end.
    Ref<PVPBattleEndWindow> keep = this;
    // If the promotion window doesn't open, the way leads to the main city as after a duel.
    if (result->resultAllMsg &&
        ui.OpenEnforceWindow(EnforceWindowPage::PVPLevelPromoteWindow, LuaEnforceValues(*result->resultAllMsg), true))
        return CloseSelf();
    auto args = std::make_shared<StoryFightEndArgs>();
    args->end = FightEndParam::AGAIN;
    EventSystem::Instance()->PostEvent(MessageDefine::TransmitMod, std::make_shared<EventModTransmitArgs>(ModType::MainCity, args));
    CloseSelf();
}

}  // namespace Orvane
