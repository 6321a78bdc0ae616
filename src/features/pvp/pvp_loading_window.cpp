/*
 * Shows both teams of a match side by side while the battle is being prepared. Everything is
 * filled in once from ServerPVPData when the window is built, the player's side facing one way and
 * the rival's mirrored; after that, only the countdown that removes the window is running.
 */
#include "pvp/pvp_loading_window.h"

#include "data/hero/hero_tables.h"
#include "data/pvp/server_pvp_data.h"
#include "data/server_data.h"
#include "platform/clock.h"
#include "protocol/shared.pb.h"
#include "toolkit/graph.h"
#include "toolkit/list.h"
#include "ui/ui_manager.h"
#include "ui/ui_tool.h"
#include "widgets/beast_heads.h"
#include "widgets/hero_heads.h"

namespace Orvane {
namespace {

// Null for an id the table lacks; the callers check for it.
const HeroMainTableData* Row(int hero) {
    return Tables::Get<HeroDataSet>().heroMainlist.Find(hero);
}

}  // namespace

void PVPLoadingWindow::OnInit() {
    name = "PVPLoadingWindow";
    for (const char* package : {"UIRes/HeroIcon", "UIRes/GodBeastIcon", "UIRes/PlayerHeadIcon"}) AddPackage(package);
    Build("UIRes/PVPWindow", "PVPLoadingWindow");
    const ServerPVPData& match = ServerData<ServerPVPData>();
    // A side whose team isn't known stays empty, and the other is still shown.
    if (match.selfTeamDetail) ShowSide("spineMine", "lineupListMine", *match.selfTeamDetail, 1);
    if (auto enemy = match.GetEnemyTeamDetailInfo()) ShowSide("spineOthers", "lineupListOthers", *enemy, -1);
    Get("nameMine")->SetText(match.selfPlayerInfo ? match.selfPlayerInfo->playername() : "");
    Get("nameOthers")->SetText(match.enemyPlayerInfo ? match.enemyPlayerInfo->playername() : "");
}

void PVPLoadingWindow::Update() {
    left -= Clock::Delta();
    // Comes last, because the window may not outlive its removal.
    if (left <= 0) UIManager::Instance()->RemoveWindow(this);
}

// `looks` mirrors the figure through its width: 40 * 1 = 40 for the player, 40 * -1 = -40 for the
// rival.
void PVPLoadingWindow::ShowSide(const char* leader, const char* lineup, const GameMessage::TeamDetailInfo& team, float looks) {
    constexpr float scale = 40;
    auto side = Get<Component>(lineup);
    if (const HeroMainTableData* row = Row(team.leader().config_id()))
        if (Ref<SceneObject> figure = UITool::CreateSpine(row->animID, 0)) {
            figure->SetScale({scale * looks, scale, 1});
            Get<Graph>(leader)->SetNativeObject(std::make_shared<MaterialGoWrapper>(figure));
        }
    const HeroMainTableData* beast = Row(team.godbeast().config_id());
    side->Get("godBeast")->SetVisible(beast != nullptr);
    if (beast) side->Get<GodbeastHead>("godBeast")->Init(*beast, team.godbeast().level());
    for (const GameMessage::HeroInfo& hero : team.heroes()) {
        const HeroMainTableData* row = Row(hero.config_id());
        // Checked before an item is taken from the pool, so an unknown hero leaves no blank head.
        if (!row) continue;
        if (auto* head = dynamic_cast<HeroHead*>(side->Get<List>("heroList")->AddItemFromPool().Get()))
            head->Init(row, hero.level(), hero.star_level());
    }
}

}  // namespace Orvane
