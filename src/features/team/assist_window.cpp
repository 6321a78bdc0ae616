#include "team/assist_window.h"

#include "data/hero/hero_tables.h"
#include "data/hero/units.h"
#include "data/instances/server_tower_data.h"
#include "data/item/items.h"
#include "data/level/level_table.h"
#include "data/localized_data_tool.h"
#include "data/server_data.h"
#include "data/server_data_manager.h"
#include "data/social/social_requests.h"
#include "platform/log.h"
#include "protocol/shared.pb.h"
#include "ui/ui_manager.h"
#include "ui/ui_tool.h"
#include "widgets/hero_heads.h"
#include "widgets/holding.h"
#include "widgets/monster_heads.h"
#include "widgets/team_board.h"

namespace Orvane {
namespace {

constexpr float holdTime = 0.5f;
constexpr int towerCoin = 17000000;

void Tip(const char* key) {
    UIManager::Instance()->ShowPopWarningByIndex(key);
}

std::vector<GuestOffer> FriendsHeroes() {
    std::vector<GuestOffer> offers;
    for (const FriendPtr& lender : ServerData<ServerFriendList>().GetFriendAssistList()) {
        const GameMessage::HeroInfo& hero = lender->Info().assisthero();
        offers.push_back({.guest = {.kind = TeamGuest::Kind::Friend,
                                    .hero = hero.config_id(),
                                    .level = hero.level(),
                                    .star = hero.star_level(),
                                    .fashion = hero.fashion_id(),
                                    .friendGuid = lender->Guid(),
                                    .heroGuid = hero.guid()},
                          .lender = lender});
    }
    return offers;
}

std::vector<GuestOffer> TowersHeroes() {
    std::vector<GuestOffer> offers;
    for (const auto& hire : ServerData<ServerInfiniteTowerData>().Hirelist) {
        const InfiniteTowerHeroData* row = Tables::Get<InfiniteTowerDataSet>().InfiniteTowerHeroList.Find(hire.id);
        if (!row) {
            LogSystem::Debug("InfiniteTowerHeroData is null Id : {0}", hire.id);
            continue;
        }
        offers.push_back({.guest = {.kind = TeamGuest::Kind::Hired,
                                    .hero = row->assistantid,
                                    .level = row->assistantlevel,
                                    .star = row->assistantstar,
                                    .hireId = row->id},
                          .hire = row,
                          .left = row->workcount - hire.times});
    }
    return offers;
}

}  // namespace

const char* GuestOffer::Refusal() const {
    if (lender) return lender->UsedToday() ? "ASSITHERO_USED" : nullptr;
    if (left <= 0) return "RENT_HERO_NOTIMES";
    auto* hub = ServerDataManager::Instance();
    return hub && hub->playerData.GetCurrenyCount(towerCoin) < hire->assistantprice ? "SHORT_OF_BALL" : nullptr;
}

// --- Cards

void GuestCard::Init(const GuestOffer& offer, bool placed, bool isPicked, bool barred) {
    Show(offer);
    GetController("choose")->SetIndex(placed);
    Get("down")->SetVisible(isPicked);
    SetGrayed(barred);
}

void TeamEditHelpHeroHead::OnConstruct() {
    Get("heroCard")->SetTouchable(false);
}

void TeamEditHelpHeroHead::Show(const GuestOffer& offer) {
    Ref<HeroHead> head = Get<HeroHead>("heroCard");
    head->Init(offer.lender->AssistHero());
    Get("friendName")->SetText(offer.lender->Brief().name);
    GetController("type")->SetIndex(offer.lender->UsedToday());
    Holding::Watch(*this, holdTime, [head = head.Get()] {
        head->ShowHeroTip(true);
        return true;
    });
}

void TeamEditHiredHeroHead::OnConstruct() {
    Get("heroCard")->SetTouchable(false);
}

void TeamEditHiredHeroHead::Show(const GuestOffer& offer) {
    const InfiniteTowerHeroData& row = *offer.hire;
    Get<MonsterHead>("heroCard")
        ->Init(Tables::Get<HeroDataSet>().heroMainlist.Find(row.assistantid),
               Tables::Get<LevelDataSet>().GetEnemyProperty(row.assistantvalueid), row.assistantstar, row.assistantlevel);
    Get("surplusTimes")->SetText(LocalizedDataTool::GetStringWithFormat("TOWER_REMAINING_TIMES", offer.left));
    if (const IItem* coin = ItemSetMsgCtrl::GetItemTableData(towerCoin)) Get("coin")->SetIcon(UITool::GetResourceIcon(coin->GetIcon()));
    Get("costRes")->SetText(std::to_string(row.assistantprice));
    GetController("type")->SetIndex(offer.left <= 0);
}

// --- The window

SelectAssistWindow::SelectAssistWindow() = default;
SelectAssistWindow::~SelectAssistWindow() = default;

void SelectAssistWindow::OnInit() {
    for (const char* package : {"UIRes/HeroIcon", "UIRes/MaterialIcon", "UIRes/SkillIcon", "UIRes/EquipIcon", "UIRes/GodBeastIcon",
                                "UIRes/leaderCard", "UIRes/PublicUI"})
        AddPackage(package);
    Build("UIRes/TeamManagerWindow", "AssistWindow");
    board = std::make_unique<TeamBoard>(Get<Component>("board"), [this](int place) { OnPlace(place); });
    list = Get<List>("listHero");
    list->SetVirtual();
    list->OnKind([this](int) { return Package::ItemUrl("TeamManagerWindow", hires ? "CmptHireHeroCard" : "CmptHelpHeroCard"); });
    list->OnDraw(Named(&SelectAssistWindow::DrawRow, "DrawRow"));
    list->OnClickItem(Named(&SelectAssistWindow::OnOffer, "SelectHelpHero"));
    OnTap("closeButton", &SelectAssistWindow::CloseSelf, "OnClose");
    OnTap("btnOK", &SelectAssistWindow::CloseSelf, "OnSubmit");
}

void SelectAssistWindow::OnShown() {
    events.On(MessageDefine::OnAskFriendInfoRet, this, &SelectAssistWindow::Refresh, "SelectAssistWindow.OnAskFriendInfoRet");
}

void SelectAssistWindow::SetData(EventArgs* args) {
    auto* given = As<TeamToEditorMsgArgs>(args);
    picked.reset();
    hires = given && given->openType == OpenType::HiredHero;
    draft.Take(given && given->tag != TeamTag::None ? given->tag : TeamTag::One);
    draft.SetSeats(given ? given->seats : TeamSeats());
    if (!hires && !ServerData<ServerFriendList>().known) SendMsgAskFriendInfo();
    Pages("whose")->SetPage(hires ? "tower" : "friend");
    Refresh();
}

void SelectAssistWindow::Refresh() {
    offers = hires ? TowersHeroes() : FriendsHeroes();
    Pages("state")->SetIndex(offers.empty());
    list->SetItemCount(static_cast<int>(offers.size()));
    Redraw();
}

void SelectAssistWindow::Redraw() {
    board->Show(draft);
    board->ClearMarks();
    int guest = draft.PlaceOf(Kind());
    for (int place = Team::NORMAL_HERO_POS; place < Team::MAX_TEAMMATE; ++place) {
        if (draft.IsFixed(place)) continue;
        if (picked) board->Mark(place, draft.At(place) || draft.GuestAt(place) ? PlaceMark::Replace : PlaceMark::Fill);
        else if (place == guest) board->Mark(place, PlaceMark::TakeOut);
    }
    list->RefreshList();
}

void SelectAssistWindow::DrawRow(int index, Component& row) {
    auto* card = dynamic_cast<GuestCard*>(&row);
    if (!card || index >= static_cast<int>(offers.size())) return;
    const GuestOffer& offer = offers[static_cast<size_t>(index)];
    const TeamGuest* guest = Placed();
    card->Init(offer, offer.Is(guest), picked && offer.Is(&*picked), guest && !offer.Is(guest));
}

void SelectAssistWindow::OnOffer(EventContext& context) {
    int index = list->ChildIndexToItemIndex(list->ChildIndex(context.item.Get()));
    if (index < 0 || index >= static_cast<int>(offers.size()) || Holding::Ended(*context.item)) return;
    const GuestOffer offer = offers[static_cast<size_t>(index)];
    const TeamGuest* guest = Placed();
    if (const char* refusal = offer.Refusal()) return Tip(refusal);
    if (guest && !offer.Is(guest)) return Tip(hires ? "RENT_HERO_BATTLE" : "ASSITHERO_LIMIT");
    if (guest) return Dismiss();
    if (picked && offer.Is(&*picked)) picked.reset();
    else picked = offer.guest;
    Redraw();
}

/// A hired one is the last thing that was missing.
void SelectAssistWindow::OnPlace(int place) {
    if (place < Team::NORMAL_HERO_POS) return;
    if (draft.IsFixed(place)) return Tip("SELECT_CHANGE_STORY_HERO");
    if (!picked) {
        if (place == draft.PlaceOf(Kind())) Dismiss();
        return;
    }
    draft.Invite(place, *picked);
    picked.reset();
    Report(place);
    if (hires) CloseSelf();
}

void SelectAssistWindow::Dismiss() {
    draft.Dismiss(Kind());
    Report(-1);
}

void SelectAssistWindow::Report(int place) {
    auto change = std::make_shared<TeamEditorChangeHeroArgs>();
    change->teamInfo = draft.Shown();
    change->openType = hires ? OpenType::HiredHero : OpenType::AssistHero;
    change->pos = place;
    if (const TeamGuest* guest = draft.GuestAt(place)) change->guest = std::make_shared<const TeamGuest>(*guest);
    EventSystem::Instance()->PostEvent(MessageDefine::OnChangeEditorTeamHero, change);
    Redraw();
}

}  // namespace Orvane
