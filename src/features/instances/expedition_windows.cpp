/*
 * Draws the expedition as four views: a map of islands, the fights of one island, a choice of
 * blessings, and the list of blessings held. No view keeps progress of its own; all read the
 * shared ExpeditionData and draw again when an event reports a change. An island's id travels in
 * ExpedtionLevelArgs from the map to the fights, and from there to the cards, while a chosen fight
 * goes on to team selection. Numbered controls share one handler, which reads the place back from
 * the last character of the sender's name.
 */
#include "instances/expedition_windows.h"

#include <algorithm>

#include "data/common_args.h"
#include "data/instances/opening.h"
#include "data/item/items.h"
#include "data/item/server_bag_data.h"
#include "data/level/level_table.h"
#include "data/localized_data_tool.h"
#include "data/server_data.h"
#include "data/skill/buff_table.h"
#include "data/team/team_args.h"
#include "engine/script/class.h"
#include "media/ui_texture_manager.h"
#include "toolkit/list.h"
#include "toolkit/loader.h"
#include "toolkit/package.h"
#include "toolkit/transition.h"
#include "ui/trigger_button.h"
#include "ui/ui_manager.h"
#include "ui/ui_tool.h"
#include "widgets/center_row.h"
#include "widgets/resource_bar.h"
#include "widgets/reward_windows.h"

namespace Orvane {
namespace {

constexpr int purse[] = {CommonEnum::PrimaryMaterials, CommonEnum::MiddleMaterials, CommonEnum::SeniorMaterials, CommonEnum::StaminaId};

// Hands out a reference to the one shared record, so a window that asks again at each redraw
// cannot show an outdated copy.
ExpeditionData& State() {
    return ServerData<ExpeditionData>();
}

const AnabasisInstanceDataTable* Island(int id) {
    return Tables::Get<AnabasisInstanceDataSet>().AnabasisInstanceList.Find(id);
}

/// What a blessing does in battle; none for one that the tables lack.
const BuffTableData* Blessing(int id) {
    // Two steps lead to the effect: the expedition's own row holds a buffid, and the general buff
    // table is searched for that. Either step can come back null, so callers test the result.
    const AnabasisBuffDataTable* row = Tables::Get<AnabasisInstanceDataSet>().AnabasisBuffList.Find(id);
    return row ? Tables::Get<BuffDataSet>().buffList.Find(row->buffid) : nullptr;
}

// The list and the button behind it get these names when opened, which lets CloseIn find them
// again without any window keeping a pointer.
constexpr const char *openName = "openBlessings", *besideName = "besideBlessings";

// Numbers start at one, so Numbered("level", 2) gives "level2". The tap handlers undo this with
// the last character minus '1', which holds only for the single digits 1 to 9.
std::string Numbered(const char* name, int number) {
    return name + std::to_string(number);
}

}  // namespace

// --- The map

void IslandComponeot::Init(const AnabasisInstanceDataTable& island) {
    // Keeps a pointer into the table rather than a copy. Until the first Init it is null, and
    // OpenIsland takes that as a place without an island.
    row = &island;
    SetTitle(LocalizedDataTool::GetString(row->name_des));
    auto levels = ExpeditionData::LevelsOf(*row);
    for (int place = 0; place < 3; ++place) {
        auto star = Get<Component>(Numbered("stage", place + 1));
        // An island with two fights shows stage1 and stage2 and hides stage3; the index is read
        // only where a fight is there.
        bool there = place < static_cast<int>(levels.size());
        star->SetVisible(there);
        if (there) star->GetController("button")->SetPage(State().IsPassed(levels[static_cast<size_t>(place)]->id) ? "down" : "up");
    }
    CenterLine(*this, {"stage1", "stage2", "stage3"}, 0, Width(), 9);
    // Zero and negative types share page 0, every positive one page 1. LevelWindow::Redraw uses
    // the same split.
    GetController("type")->SetIndex(row->type > 0 ? 1 : 0);
    GetController("state")->SetPage(State().IsOpen(*row) ? "unlock" : "lock");
}

void ExpeditionWindow::OnInit() {
    for (const char* package : {"UIRes/MaterialIcon", "UIRes/HeroIcon", "UIRes/BattleUI"}) AddPackage(package);
    Build("UIRes/ExpeditionWindow", "ExpeditionWindow");
    // All the islands share one handler, which tells them apart by name, so the names in the
    // package have to run from island1 to island5.
    for (int place = 1; place <= islands; ++place) OnTap(Numbered("island", place), &ExpeditionWindow::OnIsland, "ShowCurLevelInfo");
    OnTap("returnButton", &ExpeditionWindow::OnBack, "OnCloseButton");
    OnTap("backToMain", &ExpeditionWindow::OnHome, "OnBackToMain");
    OnTap("buffButton", &ExpeditionWindow::OnBuffs, "AnabasisShowBuff");
    OnTap("resetButton", &ExpeditionWindow::OnResetButton, "AnabasisInstanceReset");
    Get("refresh")->SetText(LocalizedDataTool::GetString("ANABASIS_REFRESH"));
}

void ExpeditionWindow::OnShown() {
    PageWindow::OnShown();
    // A blessing list left open at an earlier showing would otherwise still lie over the map.
    BuffListComponent::CloseIn(*this);
    Get<Loader>("sea_FullScreen")->SetTexture(UITextureManager::Instance().GetTexture(UITextureManager::SecretAreaRoadPath, "MainMap"));
    Redraw();
}

/// An island's window covers the page, which follows it all the same.
void ExpeditionWindow::RegisterEvent() {
    events.On(MessageDefine::OnGetAnabasisInstanceInfoRefresh, this, &ExpeditionWindow::OnState, "ExpeditionWindow.RefreshExpditionMsg");
    events.On(MessageDefine::OnAnabasisInstanceResetRefresh, this, &ExpeditionWindow::OnReset,
              "ExpeditionWindow.RefreshAnabasisInstanceReset");
    // A blessing taken or a chest emptied changes the count and the islands, so both simply draw
    // the whole page again.
    for (auto event : {MessageDefine::OnAnabasisInstanceAddBuffMainRefresh, MessageDefine::OnAnabasisInstanceGetAwardMainRefresh})
        events.On(event, this, &ExpeditionWindow::Redraw, "ExpeditionWindow.InitIsland");
    events.On(MessageDefine::OnAnabasisInstanceOpenIsland, this, &ExpeditionWindow::OnReturn, "ExpeditionWindow.OpenIsland");
    // Asked for last, so that OnState is already listening whenever the answer comes.
    Refresh();
}

// Draws nothing itself; the page changes once OnState hears that the state has arrived.
void ExpeditionWindow::Refresh() {
    ExpeditionData::GetAnabasisInstanceInfo();
}

void ExpeditionWindow::OnState(EventArgs* args) {
    // Comes before the event below, because OpenIsland needs the rows that this gives to the
    // islands.
    Redraw();
    // Only a BoolArg that holds true goes on to OnReturn; with other arguments, or none, the
    // redraw is all that happens.
    if (auto* asked = As<BoolArg>(args); asked && asked->boolValue)
        EventSystem::Instance()->PostEvent(MessageDefine::OnAnabasisInstanceOpenIsland);
}

/// Who comes back from a fight is led to its island.
void ExpeditionWindow::OnReturn() {
    UIManager& ui = *UIManager::Instance();
    // The flag is cleared as it is read, so one return opens the island once and later events pass
    // without effect until it is set again. The index counts from zero, as OpenIsland stores it.
    if (std::exchange(ui.expeditionFlag, false)) OpenIsland(ui.expeditionIslandIndex);
}

void ExpeditionWindow::OnReset() {
    ContentPane()->GetTransition("reset")->Play();
    Redraw();
}

void ExpeditionWindow::Redraw() {
    const auto& rows = Tables::Get<AnabasisInstanceDataSet>().AnabasisInstanceList;
    // The order of the table decides the places: the first row goes to island1, and rows after the
    // fifth are not shown.
    for (int place = 0; place < islands; ++place) {
        auto island = Get<IslandComponeot>(Numbered("island", place + 1));
        bool there = place < static_cast<int>(rows.size());
        island->SetVisible(there);
        if (there) island->Init(rows[static_cast<size_t>(place)]);
    }
    Get("buffButton/title")->SetText(std::to_string(State().buffList.size()));
    // One reading of the reset cards settles the grey button, the text and its colour, so the
    // three agree. Fewer than one left turns the text red.
    Tries cards(CommonEnum::AnabasisResetCard);
    Get("resetButton")->SetGrayed(cards.left < 1);
    Get("resetTimes")->SetText(cards.Text());
    Get("resetTimes")->SetColor(cards.left < 1 ? Color{255, 96, 84} : Color{255, 255, 255});
    ShowPurse();
}

void ExpeditionWindow::ShowPurse() {
    Get<List>("resourceList")->Fill(purse, [](ResourcesComponent& one, int item) {
        one.Init(item, ServerData<ServerBagData>().GetItemCount(item));
    });
}

// Serves both a tap and the return from a fight. The index counts from zero, so 0 means island1. A
// place without a row is passed over in silence, while a locked island gives a warning.
void ExpeditionWindow::OpenIsland(int index) {
    auto island = Get<IslandComponeot>(Numbered("island", index + 1));
    UIManager& ui = *UIManager::Instance();
    if (!island->Row()) return;
    if (!State().IsOpen(*island->Row())) return ui.ShowPopWarningByIndex("ANABASIS_ISLAND_LOCK");
    // Stored only once the island is known to be open; OnReturn uses it to lead the player back
    // here after a fight.
    ui.expeditionIslandIndex = index;
    ui.OpenEnforceWindow(EnforceWindowPage::LevelWindow, std::make_shared<ExpedtionLevelArgs>(island->Row()->id));
}

void ExpeditionWindow::OnIsland(EventContext& context) {
    // For "island3" this is '3' - '1' = 2, the third row of the table.
    OpenIsland(context.sender->name.back() - '1');
}

void ExpeditionWindow::OnBuffs() {
    BuffListComponent::Open(*this, Get("tipPos")->Position(), State().buffList);
}

void ExpeditionWindow::OnResetButton() {
    UIManager& ui = *UIManager::Instance();
    // Counts the cards afresh, since the number on the page is only as recent as the last redraw.
    if (Tries(CommonEnum::AnabasisResetCard).left < 1) return ui.ShowPopWarningByIndex("ANABASIS_RESET_SHOT");
    // The reset itself sits in the callback given to the warning. It captures nothing, so it does
    // not depend on this window still being there.
    ui.ShowWarningByIndex("ANABASIS_RESET", [] { ExpeditionData::Reset(); });
}

void ExpeditionWindow::OnBack() {
    UIManager::Instance()->OpenBackWindowPage(this);
}

void ExpeditionWindow::OnHome() {
    UIManager::Instance()->BackMainCity();
}

// --- An island

void LevelWindow::OnInit() {
    for (const char* package : {"UIRes/HeroIcon", "UIRes/BattleUI"}) AddPackage(package);
    Build("UIRes/ExpeditionWindow", "LevelWindow");
    for (int place = 1; place <= places; ++place) OnTap(Numbered("level", place), &LevelWindow::OnLevel, "OnClickLevel");
    OnTap("drawCardButton", &LevelWindow::OnDraw, "OnClickSelectBuff");
    OnTap("buffButton", &LevelWindow::OnBuffs, "AnabasisShowBuff");
    OnTap("boxButton", &LevelWindow::OnChest, "OnClickGetAward");
    OnTap("closeButton", &LevelWindow::CloseSelf, "OnCloseButton");
}

void LevelWindow::RegisterEvent() {
    // Redraw takes everything from the shared state, so it does not matter which of the three
    // events came. The map listens to the Main counterparts of the last two.
    for (auto event : {MessageDefine::OnAnabasisInstanceGetBuffRefresh, MessageDefine::OnAnabasisInstanceAddBuffRefresh,
                       MessageDefine::OnAnabasisInstanceGetAwardRefresh})
        events.On(event, this, &LevelWindow::Redraw, "LevelWindow.Refresh");
}

void LevelWindow::SetData(EventArgs* args) {
    InitBackwardCallEventStack();
    AddBackwardCallEventStack(Delegate<>(this, &LevelWindow::CloseSelf));
    // The same window serves every island, so a list opened over the last one has to go first.
    BuffListComponent::CloseIn(*this);
    auto* given = As<ExpedtionLevelArgs>(args);
    // Wrong arguments or an unknown id leave this null. Redraw, OnLevel, OnDraw and OnChest each
    // allow for that and do nothing.
    island = given ? Island(given->island) : nullptr;
    // The redraw below shows what is known already; the event for the blessings draws the window
    // again.
    if (island) State().AskForBuffs(island->id);
    Redraw();
}

void LevelWindow::Redraw() {
    if (!island) return;
    Get("title")->SetText(LocalizedDataTool::GetString(island->name_des));
    Pages("type")->SetIndex(island->type > 0 ? 1 : 0);
    auto levels = ExpeditionData::LevelsOf(*island);
    for (int place = 0; place < places; ++place) {
        auto icon = Get<Component>(Numbered("level", place + 1));
        bool there = place < static_cast<int>(levels.size());
        icon->SetVisible(there);
        if (!there) continue;
        const AnabasisLevelDataTable& level = *levels[static_cast<size_t>(place)];
        // Two tables describe a fight: the expedition's row gives its kind and the level shown,
        // the general one its icon. A fight that the second lacks still keeps its place.
        const LevelInfoData* row = Tables::Get<LevelDataSet>().GetLevelInfo(level.levelid);
        icon->GetController("type")->SetPage(level.bosslevel == 1 ? "boss" : "common");
        // The enum value is used directly as a page index, so the order of LevelState and the
        // order of the pages in the package must match. The same goes for ChestState below.
        icon->GetController("state")->SetIndex(static_cast<int>(State().StateOf(level)));
        icon->Get("icon")->SetIcon(row ? UITool::GetHeroIcon(row->icon) : "");
        icon->Get("level")->SetText(std::to_string(level.levellv));
        CenterLine(*icon, {"levelWords", "level"}, 0, icon->Width());
    }
    CenterLine(*ContentPane(), {"level1", "level2", "level3"}, 240, 800, 58);
    Get<Component>("drawCardButton")->GetController("state")->SetPage(State().HasChosen(island->id) ? "yes" : "no");
    Get("buffButton/title")->SetText(std::to_string(State().buffList.size()));
    auto chest = Get<Component>("boxButton");
    auto state = State().ChestOf(*island);
    chest->GetController("state")->SetIndex(static_cast<int>(state));
    auto shaking = chest->GetTransition("unlock");
    if (state == ExpeditionData::ChestState::Unlock) {
        // Redraws may follow one another while the chest waits to be opened; without this test
        // each would start the shaking over again.
        if (!shaking->Playing()) shaking->Play();
    } else {
        // Once the chest is claimed, or when another island is shown, the shaking must not carry
        // on from before.
        shaking->Reset();
    }
}

void LevelWindow::OnLevel(EventContext& context) {
    // Without an island the list is empty, so the test of the place below returns before island is
    // used.
    auto levels = island ? ExpeditionData::LevelsOf(*island) : std::vector<const AnabasisLevelDataTable*>();
    // For "level2" this is 1. A character below '1' becomes a huge number when made unsigned, and
    // the same test turns it away.
    auto place = static_cast<size_t>(context.sender->name.back() - '1');
    if (place >= levels.size()) return;
    UIManager& ui = *UIManager::Instance();
    switch (State().StateOf(*levels[place])) {
        case ExpeditionData::LevelState::Lock: return ui.ShowPopWarningByIndex("FRONT_STAGE_LOCK");
        case ExpeditionData::LevelState::Passed: return ui.ShowPopWarningByIndex("REPEATED_CHALLENGES");
        default: break;
    }
    // An open fight is not enough: the island as a whole must also allow fighting, which is asked
    // only after the fight's own state.
    if (!State().MayFight(*island)) return ui.ShowPopWarningByIndex("ANABASIS_RECEIVE_BUFF");
    // Two different ids name the fight: levelid is the one the general level table knows, while
    // islandLevel is the expedition's own, by which IsPassed is asked.
    auto args = std::make_shared<TeamPageArgs>(levels[place]->levelid);
    args->sceneType = SceneTypeEnum::Normal;
    args->instanceId = island->id;
    args->islandLevel = levels[place]->id;
    ui.OpenEnforceWindow(EnforceWindowPage::ExpeditionTeamSelectionWindow, args);
}

void LevelWindow::OnDraw() {
    UIManager& ui = *UIManager::Instance();
    // With no offers there would be no card to show, so the tap does nothing. A choice already
    // made is answered with a warning instead.
    if (!island || State().OffersOf(island->id).empty()) return;
    if (State().HasChosen(island->id)) return ui.ShowPopWarningByIndex("ANABASIS_UNLOCK_BUFF");
    ui.OpenEnforceWindow(EnforceWindowPage::DrawCardWindow, std::make_shared<ExpedtionLevelArgs>(island->id));
}

void LevelWindow::OnBuffs() {
    BuffListComponent::Open(*this, Get("tipPos")->Position(), State().buffList);
}

void LevelWindow::OnChest() {
    if (!island) return;
    // Nothing is redrawn here; the chest changes when the award event reaches Redraw. In any other
    // state a tap only shows what the chest holds.
    if (State().ChestOf(*island) == ExpeditionData::ChestState::Unlock) return ExpeditionData::ClaimChest(island->chest1);
    Rewards::ShowBox(island->chest1);
}

// --- Blessings

void DrawCardWindow::OnInit() {
    AddPackage("UIRes/BattleUI");
    Build("UIRes/ExpeditionWindow", "DrawCardWindow");
    for (int place = 1; place <= 3; ++place) OnTap(Numbered("BuffCard", place), &DrawCardWindow::OnCard, "OnClickCard");
    OnTap("bgBlack", &DrawCardWindow::CloseSelf, "OnCloseButton");
}

void DrawCardWindow::SetData(EventArgs* args) {
    auto* given = As<ExpedtionLevelArgs>(args);
    island = given ? given->island : 0;
    const auto& offers = State().OffersOf(island);
    for (size_t place = 0; place < 3; ++place) {
        auto card = Get<Component>(Numbered("BuffCard", static_cast<int>(place) + 1));
        // A card stays at the place of its offer. If the tables lack the second blessing,
        // BuffCard2 is hidden and the third does not move up, which lets OnCard use the card's
        // number as an index into the offers.
        const BuffTableData* buff = place < offers.size() ? Blessing(offers[place].buff) : nullptr;
        card->SetVisible(buff != nullptr);
        if (!buff) continue;
        card->Get("icon")->SetIcon(UITool::GetBuffIcon(buff->buffIcon + "_b"));
        card->Get("name")->SetText(LocalizedDataTool::GetString(buff->buffName));
        card->Get("des")->SetText(LocalizedDataTool::GetString(buff->buffDes));
    }
}

void DrawCardWindow::OnCard(EventContext& context) {
    // The offers are read again at the tap, so the place is tested against the present list and
    // not the one that was drawn.
    const auto& offers = State().OffersOf(island);
    auto place = static_cast<size_t>(context.sender->name.back() - '1');
    if (place >= offers.size()) return;
    ExpeditionData::TakeBuff(offers[place].buff, island);
    // Closes without waiting for an answer; the fights beneath redraw when the event for the new
    // blessing comes.
    CloseSelf();
}

void BuffListComponent::Init(const std::vector<int>& buffs) {
    Get("nothing")->SetVisible(buffs.empty());
    // Walks the ids backwards without copying them: 4, 7, 9 are shown as 9, 7, 4.
    Get<List>("buffList")->FromTop().Fill(std::views::reverse(buffs), [](Component& item, int id) {
        const BuffTableData* buff = Blessing(id);
        if (!buff) return false;
        item.Get("icon")->SetIcon(UITool::GetBuffIcon(buff->buffIcon));
        item.Get("n2")->SetText(LocalizedDataTool::GetString(buff->buffDes));
        return true;
    });
}

void BuffListComponent::Open(Window& over, Vec2 position, const std::vector<int>& buffs) {
    // Removes an earlier pair first, so a window has at most one list and the names stay unique.
    CloseIn(over);
    Ref<BuffListComponent> list = dynamic_cast<BuffListComponent*>(Package::CreateObject("ExpeditionWindow", "BuffListComponent").Get());
    Ref<TriggerButton> beside = TriggerButton::Create();
    Component* pane = over.ContentPane();
    // All three are tested before anything is added, so a failed creation leaves no half-built
    // list in the pane.
    if (!list || !beside || !pane) return;
    // Goes in before the list so that it lies beneath it and catches the taps that miss the list.
    pane->AddChild(beside);
    // Centred even when larger than the pane: a width of 1400 over a pane of 1000 gives x = -200,
    // with 200 over on each side.
    beside->SetPosition({(pane->Width() - beside->Width()) / 2, (pane->Height() - beside->Height()) / 2});
    pane->AddChild(list);
    list->SetPosition(position);
    list->Init(buffs);
    list->name = openName;
    beside->name = besideName;
    for (Object* part : {static_cast<Object*>(list.Get()), static_cast<Object*>(beside.Get())})
        part->SetClick([&over](EventContext&) { CloseIn(over); });
    over.AddBackwardCallEventStackByBtn(beside.Get());
}

// May be called at any time: a missing pane or part is passed over. The Ref holds each part while
// it is being disposed of.
void BuffListComponent::CloseIn(Window& window) {
    for (const char* part : {openName, besideName})
        if (Ref<Object> open = window.ContentPane() ? window.ContentPane()->GetChild(part) : nullptr) open->Dispose();
}

// Scripts see the island under the name of a table, but the value is its plain integer id.
static const auto islandArgs = ScriptClass<ExpedtionLevelArgs>("ExpedtionLevelArgs")
                                   .Base<EventArgs>()
                                   .Field("anabasisInstanceDataTable", &ExpedtionLevelArgs::island)
                                   .Record();

}  // namespace Orvane
