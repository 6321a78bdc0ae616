#include "team/assist_window.h"

#include "data/hero/units.h"
#include "data/server_data.h"
#include "data/social/social_requests.h"
#include "protocol/shared.pb.h"
#include "toolkit/list.h"
#include "ui/ui_manager.h"
#include "widgets/hero_heads.h"
#include "widgets/holding.h"
#include "widgets/team_board.h"

namespace Orvane {
namespace {

constexpr float holdTime = 0.5f;
constexpr auto kind = TeamGuest::Kind::Friend;

void Tip(const char* key) {
    UIManager::Instance()->ShowPopWarningByIndex(key);
}

}  // namespace

void TeamEditHelpHeroHead::OnConstruct() {
    Get("heroCard")->SetTouchable(false);
}

void TeamEditHelpHeroHead::Init(const FriendPtr& newLender, bool placed, bool isPicked, bool barred) {
    lender = newLender;
    Ref<HeroHead> head = Get<HeroHead>("heroCard");
    head->Init(lender->AssistHero());
    Get("friendName")->SetText(lender->Brief().name);
    GetController("type")->SetIndex(lender->UsedToday());
    GetController("choose")->SetIndex(placed);
    Get("down")->SetVisible(isPicked);
    SetGrayed(barred);
    Holding::Watch(*this, holdTime, [head = head.Get()] {
        head->ShowHeroTip(true);
        return true;
    });
}

SelectAssistWindow::SelectAssistWindow() = default;
SelectAssistWindow::~SelectAssistWindow() = default;

void SelectAssistWindow::OnInit() {
    for (const char* package : {"UIRes/HeroIcon", "UIRes/SkillIcon", "UIRes/EquipIcon", "UIRes/GodBeastIcon", "UIRes/leaderCard"})
        AddPackage(package);
    Build("UIRes/TeamManagerWindow", "AssistWindow");
    board = std::make_unique<TeamBoard>(Get<Component>("board"), [this](int place) { OnPlace(place); });
    list = Get<List>("listHero");
    list->SetVirtual();
    list->OnDraw(Named(&SelectAssistWindow::DrawRow, "DrawRow"));
    list->OnClickItem(Named(&SelectAssistWindow::OnLender, "SelectHelpHero"));
    OnTap("closeButton", &SelectAssistWindow::CloseSelf, "OnClose");
    OnTap("btnOK", &SelectAssistWindow::CloseSelf, "OnSubmit");
}

void SelectAssistWindow::OnShown() {
    events.On(MessageDefine::OnAskFriendInfoRet, this, &SelectAssistWindow::Refresh, "SelectAssistWindow.OnAskFriendInfoRet");
}

void SelectAssistWindow::SetData(EventArgs* args) {
    auto* given = As<TeamToEditorMsgArgs>(args);
    picked = nullptr;
    draft.Take(given && given->tag != TeamTag::None ? given->tag : TeamTag::One);
    draft.SetSeats(given ? given->seats : TeamSeats());
    if (!ServerData<ServerFriendList>().known) SendMsgAskFriendInfo();
    Refresh();
}

void SelectAssistWindow::Refresh() {
    lenders = ServerData<ServerFriendList>().GetFriendAssistList();
    Pages("state")->SetIndex(lenders.empty());
    list->SetItemCount(static_cast<int>(lenders.size()));
    Redraw();
}

void SelectAssistWindow::Redraw() {
    board->Show(draft);
    board->ClearMarks();
    int guest = draft.PlaceOf(kind);
    for (int place = Team::NORMAL_HERO_POS; place < Team::MAX_TEAMMATE; ++place) {
        if (draft.IsFixed(place)) continue;
        if (picked) board->Mark(place, draft.At(place) || draft.GuestAt(place) ? PlaceMark::Replace : PlaceMark::Fill);
        else if (place == guest) board->Mark(place, PlaceMark::TakeOut);
    }
    list->RefreshList();
}

void SelectAssistWindow::DrawRow(int index, Component& row) {
    auto* head = dynamic_cast<TeamEditHelpHeroHead*>(&row);
    if (!head || index >= static_cast<int>(lenders.size())) return;
    const FriendPtr& lender = lenders[static_cast<size_t>(index)];
    const TeamGuest* guest = draft.GuestAt(draft.PlaceOf(kind));
    bool placed = guest && guest->friendGuid == lender->Guid();
    head->Init(lender, placed, lender == picked, guest && !placed);
}

void SelectAssistWindow::OnLender(EventContext& context) {
    int index = list->ChildIndexToItemIndex(list->ChildIndex(context.item.Get()));
    if (index < 0 || index >= static_cast<int>(lenders.size()) || Holding::Ended(*context.item)) return;
    const FriendPtr lender = lenders[static_cast<size_t>(index)];
    const TeamGuest* guest = draft.GuestAt(draft.PlaceOf(kind));
    if (lender->UsedToday()) return Tip("ASSITHERO_USED");
    if (guest && guest->friendGuid != lender->Guid()) return Tip("ASSITHERO_LIMIT");
    if (guest) return Dismiss();
    picked = picked == lender ? nullptr : lender;
    Redraw();
}

void SelectAssistWindow::OnPlace(int place) {
    if (place < Team::NORMAL_HERO_POS) return;
    if (draft.IsFixed(place)) return Tip("SELECT_CHANGE_STORY_HERO");
    if (!picked) {
        if (place == draft.PlaceOf(kind)) Dismiss();
        return;
    }
    const GameMessage::HeroInfo& hero = picked->Info().assisthero();
    draft.Invite(place, {.kind = kind,
                         .hero = hero.config_id(),
                         .level = hero.level(),
                         .star = hero.star_level(),
                         .fashion = hero.fashion_id(),
                         .friendGuid = picked->Guid(),
                         .heroGuid = hero.guid()});
    picked = nullptr;
    Report(place);
}

void SelectAssistWindow::Dismiss() {
    draft.Dismiss(kind);
    Report(-1);
}

void SelectAssistWindow::Report(int place) {
    auto change = std::make_shared<TeamEditorChangeHeroArgs>();
    change->teamInfo = draft.Shown();
    change->openType = OpenType::AssistHero;
    change->pos = place;
    if (const TeamGuest* guest = draft.GuestAt(place)) change->guest = std::make_shared<const TeamGuest>(*guest);
    EventSystem::Instance()->PostEvent(MessageDefine::OnChangeEditorTeamHero, change);
    Redraw();
}

}  // namespace Orvane
