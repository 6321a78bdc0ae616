/*
 * Lists heroes of friends or of the tower and lets the player pick one as a guest. Collect() turns
 * server data into offers of one kind, Draw() shows them as cards, and OnOffer() answers a tap.
 * The picker never changes the team: it reads the draft to see who is placed, keeps its own pick,
 * and reports through the two callbacks. Their owner then places the guest or sends him home and
 * refreshes the list.
 */
#include "team/guest_picker.h"

#include "data/hero/hero_tables.h"
#include "data/hero/units.h"
#include "data/instances/server_tower_data.h"
#include "data/item/items.h"
#include "data/level/level_table.h"
#include "data/localized_data_tool.h"
#include "data/server_data.h"
#include "data/server_data_manager.h"
#include "data/team/team_draft.h"
#include "platform/log.h"
#include "protocol/shared.pb.h"
#include "ui/ui_manager.h"
#include "ui/ui_tool.h"
#include "widgets/hero_heads.h"
#include "widgets/holding.h"
#include "widgets/monster_heads.h"

namespace Orvane {
namespace {

constexpr float holdTime = 0.5f;

std::vector<GuestOffer> FriendsHeroes() {
    std::vector<GuestOffer> offers;
    for (const FriendPtr& lender : ServerData<ServerFriendList>().GetFriendAssistList()) {
        const GameMessage::HeroInfo& hero = lender->Info().assisthero();
        // Copies into the guest what is needed to show and request him later; the lender stays
        // beside it for his name and for whether he was used today.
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
        // A hire without a table row cannot be shown or priced, so it is logged and left out. Thus
        // hire is set in each offer made here.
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
    // A lender marks a friend's offer and settles it alone; the lines below read hire, which only
    // the tower's offers have.
    if (lender) return lender->UsedToday() ? "ASSITHERO_USED" : nullptr;
    if (left <= 0) return "RENT_HERO_NOTIMES";
    auto* hub = ServerDataManager::Instance();
    // Having exactly the price is enough: 50 coins pay for 50, 49 do not. Nothing is deducted
    // here.
    return hub && hub->playerData.GetCurrenyCount(CommonEnum::TowerGold) < hire->assistantprice ? "SHORT_OF_BALL" : nullptr;
}

// --- Cards

void GuestCard::Init(const GuestOffer& offer, bool placed, bool isPicked, bool barred) {
    Show(offer);
    // Index 1 shows the card as placed, 0 as not. Placed, picked and barred are kept apart, since
    // a picked guest has no place yet.
    GetController("choose")->SetIndex(placed);
    Get("down")->SetVisible(isPicked);
    SetGrayed(barred);
}

void TeamEditHelpHeroHead::OnConstruct() {
    // The inner head takes no touches, so tapping and holding belong to the card around it.
    Get("heroCard")->SetTouchable(false);
}

void TeamEditHelpHeroHead::Show(const GuestOffer& offer) {
    Ref<HeroHead> head = Get<HeroHead>("heroCard");
    head->Init(offer.lender->AssistHero());
    Get("friendName")->SetText(offer.lender->Brief().name);
    GetController("type")->SetIndex(offer.lender->UsedToday());
    // The closure keeps a plain pointer, so it counts on the head living as long as the card that
    // contains it.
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
    Holding::Watch(*this, holdTime, [head = Get<MonsterHead>("heroCard").Get()] {
        head->ShowMonsterMsgInfo();
        return true;
    });
    Get("surplusTimes")->SetText(LocalizedDataTool::GetStringWithFormat("TOWER_REMAINING_TIMES", offer.left));
    if (const IItem* coin = ItemSetMsgCtrl::GetItemTableData(CommonEnum::TowerGold))
        Get("coin")->SetIcon(UITool::GetResourceIcon(coin->GetIcon()));
    Get("costRes")->SetText(std::to_string(row.assistantprice));
    GetController("type")->SetIndex(offer.left <= 0);
}

// --- The list

GuestPicker::GuestPicker(Ref<List> given, const TeamDraft& draft, std::function<void()> sendHome, std::function<void()> changed)
    : list(std::move(given)), draft(draft), sendHome(std::move(sendHome)), changed(std::move(changed)) {
    list->SetVirtual();
    list->OnKind([this](int) {
        // Asked per row, so one list serves both kinds of card.
        return Package::ItemUrl("TeamManagerWindow", kind == TeamGuest::Kind::Hired ? "CmptHireHeroCard" : "CmptHelpHeroCard");
    });
    list->OnDraw([this](int index, Component& row) { Draw(index, row); });
    list->OnClickItem([this](EventContext& context) { OnOffer(context); });
}

void GuestPicker::Collect(TeamGuest::Kind newKind) {
    // Must be set before the count, because the rows that the count brings forth ask for their
    // kind.
    kind = newKind;
    offers = kind == TeamGuest::Kind::Hired ? TowersHeroes() : FriendsHeroes();
    list->SetItemCount(static_cast<int>(offers.size()));
}

const TeamGuest* GuestPicker::Placed() const {
    // Looks only for a guest of the kind now listed; null when none comes along.
    return draft.GuestAt(draft.PlaceOf(kind));
}

void GuestPicker::Draw(int index, Component& row) {
    auto* card = dynamic_cast<GuestCard*>(&row);
    if (!card || index >= static_cast<int>(offers.size())) return;
    const GuestOffer& offer = offers[static_cast<size_t>(index)];
    const TeamGuest* guest = Placed();
    // Once a guest is placed, all other cards are barred and his own is not.
    card->Init(offer, offer.Is(guest), picked && offer.Is(&*picked), guest && !offer.Is(guest));
}

void GuestPicker::OnOffer(EventContext& context) {
    // A virtual list has fewer children than items, so the child's index has to be translated
    // before it finds an offer.
    int index = list->ChildIndexToItemIndex(list->ChildIndex(context.item.Get()));
    // Letting go after a hold has shown the hero's tip and must not count as a tap too.
    if (index < 0 || index >= static_cast<int>(offers.size()) || Holding::Ended(*context.item)) return;
    const GuestOffer offer = offers[static_cast<size_t>(index)];
    const TeamGuest* guest = Placed();
    const char* refusal = offer.Refusal();
    if (!refusal && guest && !offer.Is(guest)) refusal = kind == TeamGuest::Kind::Hired ? "RENT_HERO_BATTLE" : "ASSITHERO_LIMIT";
    if (refusal) return UIManager::Instance()->ShowPopWarningByIndex(refusal);
    // Past the checks above, a placed guest can only be the one tapped, so the tap sends him home.
    if (guest) return sendHome();
    // Tapping A picks him, tapping A again drops him, and tapping B instead replaces him. The
    // owner is told in each case.
    if (picked && offer.Is(&*picked)) picked.reset();
    else picked = offer.guest;
    changed();
}

}  // namespace Orvane
