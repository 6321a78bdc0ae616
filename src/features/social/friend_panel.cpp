/*
 * Runs a pane of three pages over the shared ServerFriendList: friends, a search for new people,
 * and applications. Prepare and Renew draw what is already known and then ask the server for news.
 * Answers come back as events, which are heard between Show and Hide, and the handlers redraw from
 * the shared data. Taps send requests and leave the lists as they are until an answer arrives.
 */
#include "social/friend_panel.h"

#include <fmt/format.h>

#include <charconv>

#include "data/constant_table.h"
#include "data/localized_data_tool.h"
#include "data/server_data.h"
#include "data/server_data_manager.h"
#include "data/social/server_friend_list.h"
#include "data/social/social_requests.h"
#include "platform/clock.h"
#include "protocol/social.pb.h"
#include "social/friend_rows.h"
#include "social/social_window.h"
#include "toolkit/button.h"
#include "toolkit/text_input.h"
#include "ui/ui_manager.h"
#include "widgets/amounts.h"

namespace Orvane {
namespace {

// An identifier handed to GetCurrenyCount, not an amount.
constexpr int friendship = 22000000;

ServerFriendList& Data() {
    return ServerData<ServerFriendList>();
}

void Tip(const char* key) {
    UIManager::Instance()->ShowPopWarningByIndex(key);
}

// Looks through the rows that the list holds at present. A virtual list keeps rows for what is in
// view, so null is a normal result for a friend scrolled out of sight, and callers check for it.
template <class Row>
Row* RowOf(const List& list, int64_t guid) {
    for (const auto& child : list.Children())
        if (auto* row = dynamic_cast<Row*>(child.Get()); row && row->Guid() == guid) return row;
    return nullptr;
}

}  // namespace

// The handlers keep a bare this, so the panel must outlive the pane's taps and stay at one
// address.
FriendPanel::FriendPanel(Ref<Component> where) : pane(std::move(where)) {
    friends = pane->Get<List>("friendlist");
    found = pane->Get<List>("AddFriendList");
    applicants = pane->Get<List>("ApplyFriendList");
    friends->SetVirtual();
    friends->OnDraw([](int index, Component& row) {
        const auto& all = Data().friendList;
        auto* item = dynamic_cast<FriendItem*>(&row);
        // The list may ask for a row that the data no longer have, as friendList can shrink before
        // ShowFriends sets the new count.
        if (item && index < static_cast<int>(all.size())) item->Init(all[static_cast<size_t>(index)]);
    });
    pane->GetController("page")->OnChanged([this] { Open(); });
    Ref<TextInput> text = pane->Get<TextInput>("searchText");
    // The handler belongs to the field itself, so it holds a bare pointer; a Ref in it would keep
    // the field alive through its own handler.
    text->OnChanged([this, text = text.Get()] { pane->Get("clean")->SetVisible(!text->Text().empty()); });
    pane->Get("clean")->SetClick([this] { ClearSearchText(); });
    pane->Get("searchButton")->SetClick([this] { OnSearch(); });
    pane->Get("refreshButton")->SetClick([this] { OnOthers(); });
    pane->Get("DelApply")->SetClick([] { SendMsgRefuseAllApplyFriend(); });
    pane->Get("RefusedAllApplyButton")->SetClick([this] { OnRefuseAllAlways(); });
}

void FriendPanel::Prepare() {
    // Set silently because the OnChanged handler calls Open, and the next line would then draw the
    // page a second time.
    pane->GetController("page")->SetIndexSilently(Friends);
    Open();
    SendMsgAskFriendInfo();
}

// Unlike Prepare it goes through Refresh and not Open, so page and scroll position stay.
void FriendPanel::Renew() {
    Refresh();
    SendMsgAskFriendInfo();
}

void FriendPanel::Show() {
    // Dropping the old subscriptions first lets Show be called twice in a row without handling an
    // answer twice.
    events.Clear();
    events.On(MessageDefine::OnAskFriendInfoRet, [this](EventArgs*) { Refresh(); });
    events.On(MessageDefine::OnOperateFriendRet, [this](EventArgs* args) { OnOperated(args); });
    events.On(MessageDefine::OnSearchFriendRet, [this](EventArgs*) { OnFound("results"); });
    events.On(MessageDefine::OnRandomPlayerRet, [this](EventArgs*) {
        OnFound("recommended");
        // Set whichever page is open, so the wait in OnOthers also counts from a list that arrived
        // while the player was elsewhere.
        lastFound = Clock::RealTime();
    });
    events.On(MessageDefine::OnAttrRefresh, [this](EventArgs*) { ShowPoints(0); });
    events.On(MessageDefine::OnFriendPointSend, [this](EventArgs* args) { OnPointSent(args); });
    events.On(MessageDefine::OnFriendPointRecv, [this](EventArgs* args) { OnPointTaken(args); });
}

FriendPanel::Page FriendPanel::Shown() const {
    return static_cast<Page>(pane->GetController("page")->Index());
}

/// The player begins at the top; what changes meanwhile leaves him where he reads.
void FriendPanel::Open() {
    for (const Ref<List>& list : {friends, found, applicants}) list->FromTop();
    Refresh();
}

void FriendPanel::Refresh() {
    if (Shown() == Friends) ShowFriends();
    if (Shown() == Applications) ShowApplications();
    // With nobody to show, it asks for random people and draws nothing yet; the answer comes
    // through OnFound, which calls ShowSearch directly. An empty answer therefore shows the empty
    // page and does not send another request.
    if (Shown() == Search) Data().searchList.empty() ? SendMsgRequireRandomPlayer() : ShowSearch();
    SmartResWindow::SetUpdateNotice();
}

void FriendPanel::ShowFriends() {
    int count = static_cast<int>(Data().friendList.size());
    friends->SetItemCount(count);
    // The three pages share this controller: 0 means there are rows, 1 an empty search or
    // application list, 2 an empty friends' list.
    pane->GetController("noFriend")->SetIndex(count == 0 ? 2 : 0);
    pane->Get("myFriendNum")->SetText(fmt::format("{}/{}", count, Data().FriendLimit()));
    pane->Get("textNoFriend")->SetVisible(count == 0);
    ShowPoints(0);
}

void FriendPanel::ShowSearch() {
    found->Fill(Data().searchList, &FriendSearchItem::Init);
    pane->GetController("noFriend")->SetIndex(Data().searchList.empty());
    pane->Get("notSearched")->SetVisible(Data().searchList.empty());
}

void FriendPanel::ShowApplications() {
    // Turning to the applications, or redrawing them, drops what was typed in the search field.
    ClearSearchText();
    applicants->Fill(Data().applyList, &FriendApplyItem::Init);
    pane->GetController("noFriend")->SetIndex(Data().applyList.empty());
    auto* hub = ServerDataManager::Instance();
    pane->Get<Button>("RefusedAllApplyButton")->SetSelected(hub && hub->playerData.Exists() && hub->playerData.Record()->forbid_apply());
}

// Renews the player's own total, and the row of one friend if guid names one in view. A guid of 0
// means the total alone; a friend out of view gets his state when FriendItem::Init draws him.
void FriendPanel::ShowPoints(int64_t guid) {
    auto* hub = ServerDataManager::Instance();
    pane->Get("friendshipNum")->SetText(Grouped(hub ? hub->playerData.GetCurrenyCount(friendship) : 0));
    if (auto* row = guid ? RowOf<FriendItem>(*friends, guid) : nullptr) row->ShowPoints();
}

void FriendPanel::ClearSearchText() {
    pane->Get("searchText")->SetText("");
    // Hidden here as well, so that it does not depend on whether a text set from code raises
    // OnChanged.
    pane->Get("clean")->SetVisible(false);
}

void FriendPanel::OnSearch() {
    std::string text = pane->Get("searchText")->Text();
    if (text.empty()) return Tip("FRIENDNAME_NOT_ENTERED");
    if (text == OwnBrief().name) return Tip("FRIEND_CANT_ADDSELF");
    int64_t guid = 0;
    // Text that is a whole number within 64 bits is searched as a guid, all else as a name. "1024"
    // goes as a guid; "1024a" stops before its end and "99999999999999999999" is out of range, so
    // both go as names. A name made of digits alone is thus taken for a guid.
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), guid);
    error == std::errc() && end == text.data() + text.size() ? SendMsgSearchFriend(guid) : SendMsgSearchFriend(text);
}

void FriendPanel::OnOthers() {
    // The wait runs from the arrival of the last random list, and its end still counts as too
    // early: with a setting of 10 and a list that came at 100.0, a tap at 110.0 is refused and one
    // at 110.5 passes. A refused tap leaves the typed text.
    if (Clock::RealTime() - lastFound <= ConstantDataTool::GetIntVal("change_recommend_friend")) return Tip("OPERATION_FREQUENTLY");
    SendMsgRequireRandomPlayer();
    ClearSearchText();
}

/// The mark follows the server's answer, not the tap.
void FriendPanel::OnRefuseAllAlways() {
    Ref<Button> box = pane->Get<Button>("RefusedAllApplyButton");
    box->SetSelected(!box->Selected());
    // Read after the flip above: a selected box asks to allow applications, an unselected one to
    // forbid them. ShowApplications later sets the mark from forbid_apply.
    box->Selected() ? SendMsgAllowApplyFriend() : SendMsgForbidApplyFriend();
}

void FriendPanel::OnOperated(EventArgs* args) {
    auto* done = As<OperateFriendRetArgs>(args);
    if (!done) return;
    if (done->operation == GameMessage::FRO_APPLY) {
        // An application changes one button and no list, so the row is greyed in place, if it is
        // still there.
        if (auto* row = RowOf<FriendSearchItem>(*found, done->guid)) row->SetSend();
    } else if (Shown() != Search) {
        Refresh();
    }
    SmartResWindow::SetUpdateNotice();
}

void FriendPanel::OnFound(const char* title) {
    // The player may have turned the page before the answer came. The people stay in searchList,
    // and Refresh draws them when he returns.
    if (Shown() != Search) return;
    found->FromTop();
    ShowSearch();
    pane->GetController("search")->SetPage(title);
}

void FriendPanel::OnPointSent(EventArgs* args) {
    auto* change = As<FriendPointChangeArgs>(args);
    if (!change) return;
    ShowPoints(change->guid);
    UIManager::Instance()->ShowPopWarning(
        LocalizedDataTool::GetStringWithFormat("SEND_FRIENDSHIT", ConstantDataTool::GetIntVal("friend_everytime")));
}

void FriendPanel::OnPointTaken(EventArgs* args) {
    auto* change = As<FriendPointChangeArgs>(args);
    if (!change) return;
    ShowPoints(change->guid);
    // Someone who has left the friends' list has no name to show here, so the points are renewed
    // without a message.
    if (FriendPtr giver = Data().GetFriend(change->guid))
        UIManager::Instance()->ShowPopWarning(LocalizedDataTool::GetStringWithFormat("RECEIVE_FRIENDSHIT", giver->Brief().name,
                                                                                     ConstantDataTool::GetIntVal("friend_everytime")));
}

}  // namespace Orvane
