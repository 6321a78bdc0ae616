/*
 * Lets the player choose a level or a race of the secret area and begin it alone or with a team,
 * and sells him further entries. The table rows are read once in OnInit; what is locked, the
 * counters and the halidoms are drawn again whenever an event brings news. Each of the two lists
 * keeps its own selected index, and the page "type" decides which of them counts for the cost and
 * the team start. Choosing a level goes through SelectLevel, which keeps list, cost, boss and map
 * in step.
 */
#include "secret_area/entrance_window.h"

#include <algorithm>

#include "data/constant_table.h"
#include "data/hero/hero_tables.h"
#include "data/item/items.h"
#include "data/item/server_bag_data.h"
#include "data/localized_data_tool.h"
#include "data/room/room_list_args.h"
#include "data/room/room_tables.h"
#include "data/secret_area/secret_area_tables.h"
#include "data/secret_area/server_secret_data.h"
#include "data/server_data.h"
#include "data/server_data_manager.h"
#include "media/ui_texture_manager.h"
#include "protocol/secret_area.pb.h"
#include "protocol/shared.pb.h"
#include "secret_area/halidom_widgets.h"
#include "secret_area/run_team_windows.h"
#include "toolkit/list.h"
#include "toolkit/loader.h"
#include "toolkit/stage.h"
#include "ui/ui_manager.h"
#include "ui/ui_tool.h"
#include "widgets/bag_check.h"
#include "widgets/material_check.h"
#include "widgets/resource_bar.h"

namespace Orvane {
namespace {

constexpr float scrollTime = 0.4f;

int EntriesLeft() {
    const auto* player = ServerDataManager::Instance()->playerData.Record();
    // Until the player's record has come, he counts as having no entries left.
    return player ? player->secretareatimes() : 0;
}

void OpenBuyTimes(int left) {
    // The number travels as an IntArg, which BuySecretAreaTimeWindow::ShowLeft reads.
    UIManager::Instance()->OpenEnforceWindow(EnforceWindowPage::BuySecretAreaTimeWindow, std::make_shared<IntArg>(left));
}

/// The levels of one kind of runs. True in `open` for those that the player may choose. They stay the same buttons when the player's record
/// comes, since a finger may lie on one.
template <class Open>
void Fill(List& list, const std::vector<const TeamRoomTableData*>& rows, Open open) {
    int number = 0;
    for (const TeamRoomTableData* row : rows) {
        // Buttons are found by their place, and the pool is asked only for those still lacking:
        // with 2 buttons and 3 rows, the first two are used again and one is added. Nothing is
        // removed, which holds because the rows don't change after OnInit.
        Ref<Component> item = dynamic_cast<Component*>(list.GetChildAt(number++));
        if (!item) item = list.AddItemFromPool();
        if (!item) return;
        item->SetText(LocalizedDataTool::GetString(row->difficulty_des));
        item->GetController("state")->SetIndex(open(*row) ? 1 : 0);
        item->GetController("difficult")->SetIndex(row->difficulty);
    }
}

// `before` is the index of the level to be finished first. Outside the rows, as with -1 for the
// first level, the name stays empty.
void WarnLocked(const std::vector<const TeamRoomTableData*>& rows, int before) {
    std::string name = before >= 0 && before < static_cast<int>(rows.size())
                           ? LocalizedDataTool::GetString(rows[static_cast<size_t>(before)]->difficulty_des)
                           : "";
    UIManager::Instance()->ShowPopWarning(LocalizedDataTool::GetStringWithFormat("SECRETAREA_RACEOPENLEVEL", name));
}

}  // namespace

void SecretAreaEntranceWindow::OnInit() {
    for (const char* package : {"UIRes/MaterialIcon", "UIRes/HeroIcon", "UIRes/ChallengeInstanceWindow"}) AddPackage(package);
    Build("UIRes/SecretAreaWindow", "SecretAreaEntranceWindow");
    // These point at rows of the table and stay the same for the window's life, so FillLists can
    // run as often as it likes.
    levels.rows = Tables::Get<TeamDataSet>().GetTeamRoomList(ConstantDataTool::GetIntVal("secretarea_instanceid_1"));
    race.rows = Tables::Get<TeamDataSet>().GetTeamRoomList(ConstantDataTool::GetIntVal("secretarea_instanceid_2"));
    Get<ResourceBar>("resourceBar")->Add(CommonEnum::StaminaId);
    Get<List>("levelList")->OnClickItem(Named(&SecretAreaEntranceWindow::OnLevel, "OnClickLevel"));
    Get<List>("speedChallengeList")->OnClickItem(Named(&SecretAreaEntranceWindow::OnRaceLevel, "OnClickSpeed"));
    Pages("type")->OnChanged([this](EventContext&) { OnTypeChanged(); });
    OnTap("returnButton", &SecretAreaEntranceWindow::OnReturn, "OnReturnButton");
    OnTap("helpBtn", &SecretAreaEntranceWindow::OnHelp, "OpenHelpWindow");
    OnTap("StartButton", &SecretAreaEntranceWindow::OnStartButton, "OnStartButton");
    OnTap("teamStartButton", &SecretAreaEntranceWindow::OnTeamStart, "OnTeamStartButton");
    OnTap("adjustButton", &SecretAreaEntranceWindow::OnAdjust, "OnAdjustButton");
    OnTap("openTimes/add", &SecretAreaEntranceWindow::OnBuyTimes, "OnBuyTimes");
    OnTap("btnLuckShop", &SecretAreaEntranceWindow::OnLuckShop, "OnLuckShop");
}

void SecretAreaEntranceWindow::OnShown() {
    PageWindow::OnShown();
    // Each event redraws no more than it can have changed: the area's data everything, the halidom
    // replies the halidoms, the player's attributes the counters.
    events.On(MessageDefine::OnSecretAreaInfoRET, this, &SecretAreaEntranceWindow::Refresh, "SecretAreaEntranceWindow.Refresh");
    for (auto event : {MessageDefine::OnSecretAreaEquipHalidomRET, MessageDefine::OnSecretAreaLuckDrawRET})
        events.On(event, this, &SecretAreaEntranceWindow::ShowHalidoms, "SecretAreaEntranceWindow.ShowHalidoms");
    events.On(MessageDefine::OnAttrRefresh, this, &SecretAreaEntranceWindow::ShowCounters, "SecretAreaEntranceWindow.ShowCounters");
    events.On(MessageDefine::OnBuySecretAreaTimesRET, this, &SecretAreaEntranceWindow::OnTimesBought,
              "SecretAreaEntranceWindow.OnBuySecretAreaTimesRET");
    Get<Loader>("BackGroundComponent/BackGroundChange/pic0")
        ->SetTexture(UITextureManager::Instance().GetTexture(UITextureManager::SecretAreaRoadPath, "MainMap"));
}

void SecretAreaEntranceWindow::OnHide() {
    PageWindow::OnHide();
    // Counterpart of the texture taken in OnShown, which fetches it again the next time.
    UITextureManager::Instance().UnloadPath(UITextureManager::SecretAreaRoadPath);
}

void SecretAreaEntranceWindow::InitData(EventArgs*) {
    // What is already known is drawn at once below, and Refresh draws again when
    // OnSecretAreaInfoRET comes.
    ServerSecretData::RequireData();
    Pages("type")->SetPage("normal");
    ShowAll();
}

void SecretAreaEntranceWindow::Refresh() {
    ShowAll();
}

// Unlike InitData this leaves the page "type" alone, so a player who comes back from a fight isn't
// moved to the other list.
void SecretAreaEntranceWindow::RecoverBackup(FightEndParam) {
    ServerSecretData::RequireData();
    ShowAll();
}

void SecretAreaEntranceWindow::ShowAll() {
    FillLists();
    ShowCounters();
}

/// The level chosen last, unless the player hasn't come so far.
void SecretAreaEntranceWindow::FillLists() {
    const auto& secret = ServerData<ServerSecretData>();
    auto list = Get<List>("levelList"), races = Get<List>("speedChallengeList");
    // The buttons have to exist before one is selected below, so both lists are filled first.
    Fill(*list, levels.rows, [&](const TeamRoomTableData& row) { return !secret.LevelIsLock(row.difficulty); });
    Fill(*races, race.rows, [&](const TeamRoomTableData& row) { return !secret.ChallengeIsLock(row.difficulty); });
    // The race choice isn't remembered: each refill goes back to the first row.
    race.selected = 0;
    races->SetSelectedIndex(0);
    // The smaller of the two wins: with level 4 remembered and difficulty 2 reached, index 2 is
    // selected. SelectLevel also holds it within the rows, so the scrolling below reads
    // levels.selected and not this value.
    SelectLevel(std::min(ServerDataManager::Instance()->userClientData.secretAreaLevel, secret.difficulty), false);
    list->ScrollToView(levels.selected);
}

void SecretAreaEntranceWindow::ShowCounters() {
    int money = ServerData<ServerSecretData>().secretarea_battle_moneyid;
    // The server's data names the currency, so the icon and the count in the bag both follow that
    // id.
    Get<ResourcesComponent>("goldNum")->Init(money, ServerData<ServerBagData>().GetItemCount(money));
    Get("openTimes/num")->SetText(std::to_string(EntriesLeft()));
    ShowHalidoms();
}

void SecretAreaEntranceWindow::ShowHalidoms() {
    Get<HalidomList>("halidomList")->Init();
}

void SecretAreaEntranceWindow::ShowCost() {
    const TeamRoomTableData* row = Shown().Row();
    // Without a row the cost is shown as 0.
    Get<ResourcesComponent>("physicalCost")->Init(CommonEnum::StaminaId, row ? row->physical : 0, true);
}

// --- Levels

void SecretAreaEntranceWindow::SelectLevel(int index, bool animated) {
    // With no rows the upper bound below would be -1, under the lower one, and std::clamp is
    // undefined for that.
    if (levels.rows.empty()) return;
    // With 6 rows, index 9 becomes 5 and -1 becomes 0.
    levels.selected = std::clamp(index, 0, static_cast<int>(levels.rows.size()) - 1);
    Get<List>("levelList")->SetSelectedIndex(levels.selected);
    ShowCost();
    ShowBoss(levels.selected);
    ScrollMap(levels.selected, animated);
}

void SecretAreaEntranceWindow::ShowBoss(int index) {
    const auto& secret = ServerData<ServerSecretData>();
    const SecretareaMapResTableData* map = secret.GetMapId(index);
    const HeroMainTableData* boss = map ? Tables::Get<HeroDataSet>().heroMainlist.Find(map->bossid) : nullptr;
    auto center = Get<Component>("center");
    // A level whose map or boss the tables lack hides the whole middle part, so nothing of the
    // level before stays in sight.
    center->SetVisible(boss != nullptr);
    if (!boss) return;
    center->Get<Loader>("loaderHeroIcon")->SetUrl(UITool::GetHeroIcon(boss->Icon));
    center->Get("textHeroName")->SetText(LocalizedDataTool::GetString(boss->name));
    auto curses = secret.GetCurseList(index);
    center->Get<List>("listHalidom")->Fill(curses, [](HalidomColumn& column, const SecretareaHalidomAndCurseTableData* curse) {
        // A curse that the tables lack comes as null: its column isn't filled, and the callback
        // answers false for it.
        if (curse) column.Init(ShownHalidom::Offered(*curse));
        return curse != nullptr;
    });
    center->GetController("curses")->SetPage(curses.empty() ? "none" : "some");
}

/// The level's island comes to lie below its boss, as far as the map reaches.
void SecretAreaEntranceWindow::ScrollMap(int index, bool animated) {
    auto ground = Get<Component>("BackGroundComponent");
    // Markers are numbered from 1, so level index 0 looks for "pos1". Without the marker the map
    // stays where it is.
    Object* marker = ground->GetChild("BackGroundChange/pos" + std::to_string(index + 1));
    Component* root = Stage::Root();
    if (!marker || !root) return;
    // `screen` is the screen's upper left corner in the window's own coordinates, which may differ
    // from 0,0 when the window doesn't fill the screen.
    Vec2 screen = ContentPane()->RootToLocal({0, 0}), size = root->Size(), map = ground->Get("BackGroundChange")->Size();
    // Moving the ground by this much would put the marker exactly on the middle part.
    Vec2 wanted = Get("center")->Position() - marker->Position();
    // The limits keep the map's edges from coming inside the screen. With a corner at 0, a screen
    // 1000 wide and a map 1800 wide, x may run from -800 to 0; a middle at 500 and a marker at
    // 1500 want -1000 and get -800. For a map narrower than the screen the inner min makes both
    // limits 0, so it rests at the left edge and the clamp stays valid.
    Vec2 at{std::clamp(wanted.x, std::min(screen.x + size.x - map.x, screen.x), screen.x),
            std::clamp(wanted.y, std::min(screen.y + size.y - map.y, screen.y), screen.y)};
    if (animated) ground->TweenMove(at, scrollTime);
    else ground->SetPosition(at);
}

void SecretAreaEntranceWindow::FitScreen() {
    PageWindow::FitScreen();
    // The limits depend on the screen's size, so the position is worked out again once the base
    // class has fitted the window. It jumps there, as no tap asked for a movement.
    ScrollMap(levels.selected, false);
}

void SecretAreaEntranceWindow::OnLevel(EventContext&) {
    auto list = Get<List>("levelList");
    // The list has already moved its selection to the tapped row, while levels.selected still
    // holds the one before.
    int index = list->SelectedIndex();
    if (index < 0 || index >= static_cast<int>(levels.rows.size())) return;
    if (ServerData<ServerSecretData>().LevelIsLock(levels.rows[static_cast<size_t>(index)]->difficulty)) {
        // Puts the selection back, so that the list and levels.selected agree again. The warning
        // names the row before the tapped one: a tap on index 3 names the level at index 2.
        list->SetSelectedIndex(levels.selected);
        return WarnLocked(levels.rows, index - 1);
    }
    // Kept for FillLists, which selects this level again at the next refill.
    ServerDataManager::Instance()->userClientData.UpdateSecretAreaLevel(index);
    SelectLevel(index, true);
}

void SecretAreaEntranceWindow::OnRaceLevel(EventContext&) {
    auto list = Get<List>("speedChallengeList");
    int index = list->SelectedIndex();
    if (index < 0 || index >= static_cast<int>(race.rows.size())) return;
    int difficulty = race.rows[static_cast<size_t>(index)]->difficulty;
    if (ServerData<ServerSecretData>().ChallengeIsLock(difficulty)) {
        list->SetSelectedIndex(race.selected);
        // The name comes from the ordinary levels, not from the races: a locked race of difficulty
        // 3 names the level at index 2.
        return WarnLocked(levels.rows, difficulty - 1);
    }
    race.selected = index;
    // Boss and map belong to the ordinary levels, so a race changes the cost alone.
    ShowCost();
}

void SecretAreaEntranceWindow::OnTypeChanged() {
    // The first row's limitid stands for the whole list of races. If it doesn't allow them now,
    // the page goes back to the levels and the player is told why.
    if (!ShowsLevels() && !race.rows.empty() && !ServerSecretData::ChallengeTimeIsUp(race.rows.front()->limitid)) {
        Pages("type")->SetPage("normal");
        return UIManager::Instance()->ShowPopWarningByIndex("SECRETAREA_RACEOPENDATE");
    }
    ShowCost();
}

// --- Ways to begin

void SecretAreaEntranceWindow::OnStartButton() {
    // The answer may come after the window is gone. The Ref keeps the object valid until then, and
    // IsAlive stops a closed window from starting a run.
    CheckBagList(CheckHeroBagAndEquipBag(), [self = Ref(this)] {
        if (self->IsAlive()) self->OnSingleStart();
    });
}

void SecretAreaEntranceWindow::OnSingleStart() {
    // Entries are tested before stamina, so a player without any is led to buy one first.
    if (EntriesLeft() < 1) return OpenBuyTimes(0);
    const TeamRoomTableData* row = levels.Row();
    // This way starts ordinary levels only: it reads the row from levels and refuses while the
    // races are shown.
    if (!ShowsLevels() || !row || !CheckMaterialIsFull(CommonEnum::StaminaId, row->physical, true)) return;
    UIManager::Instance()->OpenEnforceWindow(EnforceWindowPage::SecretAreaSingleTeamSelectionWindow, std::make_shared<SecretRunArgs>(*row));
}

void SecretAreaEntranceWindow::OnTeamStart() {
    // Takes the row from the list now shown, so a race can begin here too. Neither entries nor
    // stamina are tested at this point.
    if (const TeamRoomTableData* row = Shown().Row())
        UIManager::Instance()->OpenEnforceWindow(EnforceWindowPage::PreRoomPlatformWindow,
                                                 std::make_shared<PreRoomPlatformWindowArgs>(row->id));
}

void SecretAreaEntranceWindow::OnAdjust() {
    // Without a halidom there is nothing to arrange, so a warning takes the place of the window.
    if (ServerData<ServerSecretData>().halidomBag.empty()) return UIManager::Instance()->ShowPopWarningByIndex("SECRETAREA_NOHAILDOM");
    UIManager::Instance()->OpenEnforceWindow(EnforceWindowPage::HalidomBagWindow);
}

void SecretAreaEntranceWindow::OnBuyTimes() {
    OpenBuyTimes(EntriesLeft());
}

void SecretAreaEntranceWindow::OnLuckShop() {
    UIManager::Instance()->OpenEnforceWindow(EnforceWindowPage::LuckyStoreWindow);
}

void SecretAreaEntranceWindow::OnHelp() {
    UIManager::Instance()->OpenHelpWindow("adventureSecret");
}

void SecretAreaEntranceWindow::OnReturn() {
    UIManager::Instance()->OpenBackWindowPage(this);
}

void SecretAreaEntranceWindow::OnTimesBought(EventArgs* args) {
    // The number comes with the reply itself, so the display needn't wait for the player's record.
    // Arguments of another type leave it unchanged.
    if (auto* left = As<IntArg>(args)) Get("openTimes/num")->SetText(std::to_string(left->intValue));
    UIManager::Instance()->ShowPopWarningByIndex("SECRETAREA_TIMES_BUY_SUCCESS");
}

// --- Another entry

void BuySecretAreaTimeWindow::OnInit() {
    Build("UIRes/SecretAreaWindow", "TimesBuyWindow");
    OnTap("close", &BuySecretAreaTimeWindow::OnClose, "OnClose");
    OnTap("btnOk", &BuySecretAreaTimeWindow::OnConfirm, "OnConfirm");
}

void BuySecretAreaTimeWindow::OnShown() {
    EnforceWindow::OnShown();
    OpenAnim();
}

void BuySecretAreaTimeWindow::SetData(EventArgs* args) {
    // Kept in members because OnConfirm tests the same currency and price that the window
    // displays.
    currencyId = ConstantDataTool::GetIntVal("secretarea_time_currency");
    cost = ConstantDataTool::GetIntVal("secretarea_time_cost");
    const IItem* currency = ItemSetMsgCtrl::GetItemTableData(currencyId);
    Get<Loader>("loader2")->SetUrl(currency ? UITool::GetResourceIcon(currency->GetIcon()) : "");
    Get("number")->SetText(std::to_string(cost));
    Get("desTimes")->SetText(LocalizedDataTool::GetStringWithFormat("SECRETAREA_TIMES_BUY", cost, 1));
    // The same arguments that opened the window hold the entries left.
    ShowLeft(args);
}

void BuySecretAreaTimeWindow::RegisterEvent() {
    // The reply to a purchase has the same form as the opening arguments, so ShowLeft serves both,
    // and the title follows while the window stays open.
    events.On(MessageDefine::OnBuySecretAreaTimesRET, this, &BuySecretAreaTimeWindow::ShowLeft, "BuySecretAreaTimeWindow.ShowLeft");
}

void BuySecretAreaTimeWindow::ShowLeft(EventArgs* args) {
    if (auto* left = As<IntArg>(args))
        Get("titleTimes")
            ->SetText(LocalizedDataTool::GetStringWithFormat("SECRETAREA_TIMES_NONE", left->intValue,
                                                             ConstantDataTool::GetIntVal("secretarea_time_limit")));
}

/// It stays open, for whoever wants another one.
void BuySecretAreaTimeWindow::OnConfirm() {
    // A player who can't pay sends no request, and the window closes.
    if (!CheckMaterialIsFull(currencyId, cost, true)) return CloseSelf();
    GameMessage::GameMessage_CGBuySecretAreaTimes request;
    // The request names neither a number nor a price; one confirmation asks for one entry, as the
    // text in SetData says.
    request.set_dummy(1);
    buying.Ask(request);
}

}  // namespace Orvane
