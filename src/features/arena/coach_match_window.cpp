/*
 * Shows one coach: how the player stands against him, and the heads of the enemies he fields.
 * InitData takes the coach's id and asks the server for the list of coaches; the drawing happens
 * only when the refresh event arrives and RefreshCoachMatchMsg finds him in the stored list. The
 * standing comes from that list, while his name, level and enemies come from the tables, chosen by
 * id and difficulty.
 */
#include "arena/coach_match_window.h"

#include <algorithm>

#include "arena/arena_data.h"
#include "data/arena/arena_tables.h"
#include "data/constant_table.h"
#include "data/hero/hero_tables.h"
#include "data/item/items.h"
#include "data/item/server_bag_data.h"
#include "data/level/level_table.h"
#include "data/localized_data_tool.h"
#include "data/script_values.h"
#include "data/server_data.h"
#include "data/short_words.h"
#include "engine/script/class.h"
#include "toolkit/list.h"
#include "ui/ui_manager.h"
#include "ui/ui_tool.h"
#include "widgets/monster_heads.h"
#include "widgets/resource_bar.h"
#include "widgets/words.h"

namespace Orvane {
namespace {

// The layout has this many places, named heroHead1 to heroHead6; the number and the layout must
// change together.
constexpr int heads = 6;

}  // namespace

void CoachMatchWindow::OnInit() {
    for (const char* package : {"UIRes/MaterialIcon", "UIRes/HeroIcon", "UIRes/UserHeadIcon"}) AddPackage(package);
    Build("UIRes/ArenaWindow", "CoachMatchWindow");
    OnTap("FanhuiFanhui", &CoachMatchWindow::Leave, "OnCloseButton");
    OnTap("startButton", &CoachMatchWindow::SendMsgRequirePVCTrainFight, "SendMsgRequirePVCTrainFight");
    auto bar = Get<ResourceBar>("resourceList");
    for (int item : {CommonEnum::PVCPoint, CommonEnum::ArenaTicket, CommonEnum::Currency1Id}) bar->Add(item);
}

void CoachMatchWindow::RegisterEvent() {
    events.On(MessageDefine::OnPVCGetTrainInfo_Refresh, this, &CoachMatchWindow::RefreshCoachMatchMsg,
              "CoachMatchWindow.RefreshCoachMatchMsg");
}

void CoachMatchWindow::InitData(EventArgs* args) {
    InitBackwardCallEventStack();
    AddBackwardCallEventStack(Delegate<>(this, &CoachMatchWindow::Leave));
    auto* given = As<ArenaWindowArge>(args);
    // Without arguments of this kind the window keeps its former coach and sends no request.
    if (!given) return;
    curTrainId = given->trainId;
    Refresh();
}

// Only sends the question; the window itself is redrawn when the answer has been stored.
void CoachMatchWindow::Refresh() {
    ArenaDataManage::AskCoaches();
}

void CoachMatchWindow::RefreshCoachMatchMsg() {
    const auto& coaches = ServerData<ArenaDataManage>().TrainInfoList;
    auto coach = std::ranges::find(coaches, curTrainId, [](const auto& one) { return one.trainid(); });
    // A coach missing from the list is shown with no wins, no losses and difficulty 0 instead of
    // being treated as an error.
    bool known = coach != coaches.end();
    ShowStanding(known ? coach->win() : 0, known ? coach->lose() : 0);
    ShowCoach(known ? coach->difficult() : 0);
}

void CoachMatchWindow::ShowStanding(int win, int lose) {
    const int wins = ConstantDataTool::GetIntVal("pvc_train_round_win"), losses = ConstantDataTool::GetIntVal("pvc_train_round_lose");
    // The match ends when either count reaches its limit. The comparison is for equality, so it
    // relies on the server stopping at the limit.
    const bool over = win == wins || lose == losses;
    Pages("state")->SetPage(over ? "end" : "doing");
    // Names the game to be played next: one win and one loss give 3. Once the match is over there
    // is no next game, and the text is emptied.
    Get("games")->SetText(over ? "" : LocalizedDataTool::GetStringWithFormat("PVC_SCREENINGS", win + lose + 1));
    Get<ResourcesComponent>("resourcesCost")
        ->Init(CommonEnum::ArenaTicket, ServerData<ServerBagData>().GetItemCount(CommonEnum::ArenaTicket));
    const auto& defense = ServerData<ArenaDataManage>().defense;
    Get("integral")->SetText(std::to_string(defense ? defense->score() : 0));
    // Found by score here, whereas the arena's page goes by the duan that the server names.
    // Without a defence the icon stays as it was.
    const PVCClassTableData* grade = defense ? Tables::Get<PVCClassDataSet>().OfScore(defense->score()) : nullptr;
    if (grade) Get("rankIcon")->SetIcon(UITool::GetUserIcon(grade->classicon));
}

/// Whatever the tables know of him.
void CoachMatchWindow::ShowCoach(int difficult) {
    // All heads are hidden first, so the early return below and a short wave leave none from the
    // coach shown before.
    for (int i = 1; i <= heads; ++i) Get("heroHead" + std::to_string(i))->SetVisible(false);
    const PVCTrainTableData* row = Tables::Get<PVCTrainDataSet>().PVCTrainList.Find(curTrainId);
    const PVCTrainCellData* cell = row ? row->Cell(difficult) : nullptr;
    Get("playerInfo/name")->SetText(row ? Describe(row->npcname) : "");
    Get("playerInfo/icon")->SetIcon(row ? UITool::GetUserIcon(row->npchead) : "");
    Get("playerInfo/level")->SetText(cell ? std::to_string(cell->npcleve) : "");
    const auto& levels = Tables::Get<LevelDataSet>();
    // Only the first battle in the cell's list is looked at; an empty list leaves the heads
    // hidden.
    const LevelInfoData* level = cell && !cell->battleList.empty() ? levels.GetLevelInfo(cell->battleList[0]) : nullptr;
    const BattleEnemyGroup* group = level ? levels.GetBattleGroup(level->battleGroup) : nullptr;
    if (!group || group->waves.empty()) return;
    int place = 0;
    // The last wave stands for the whole group.
    for (const BattleEnemyInfo& enemy : group->waves.back()) {
        const HeroMainTableData* hero = Tables::Get<HeroDataSet>().heroMainlist.Find(enemy.enemyId);
        const EnemyPropertyData* property = levels.GetEnemyProperty(enemy.propertyId);
        // An enemy without a hero or property row takes no place, so no gap appears: if the second
        // of three is unknown, the others fill heroHead1 and heroHead2. Once six are placed, the
        // rest are passed over.
        if (!hero || !property || place == heads) continue;
        // Raised before use, because the names in the layout start at 1.
        auto head = Get<MonsterHead>("heroHead" + std::to_string(++place));
        head->Init(hero, property);
        head->SetVisible(true);
    }
}

/// His fight itself begins in the list of all coaches.
void CoachMatchWindow::SendMsgRequirePVCTrainFight() {
    if (ServerData<ServerBagData>().GetItemCount(CommonEnum::ArenaTicket) < ArenaDataManage::TicketNeed())
        ShowWords("PVC_SHORTAGE_OF_TICKETS");
}

void CoachMatchWindow::Leave() {
    // Goes back to the page the player came from if one is remembered, otherwise to the arena, so
    // the way out never depends on how he got here.
    if (UIManager::Instance()->CheckBackWindowPage()) UIManager::Instance()->OpenBackWindowPage(this);
    else UIManager::Instance()->GoToPage(WindowPage::ArenaWindow, nullptr, false);
}

SCRIPT_ARGS_OF(WinPageArgs, ArenaWindowArge, trainId)

}  // namespace Orvane
