/*
 * Runs the page of the player's own guild: its panel, the member list, the bonuses and the chat
 * button. Init shows what is already known and asks for the guild's record; the answer redraws the
 * page and asks for the members, whose answer redraws it again. The drawing methods read the
 * shared guild data afresh, and the page itself keeps only a copy of the member list and the
 * chosen sort order. OnShow attaches the event handlers that drive these updates.
 */
#include "guild/my_guild.h"

#include <algorithm>

#include "data/constant_table.h"
#include "data/item/drop_tables.h"
#include "data/player_brief.h"
#include "data/server_data.h"
#include "data/shop/shop_window_args.h"
#include "data/social/guild_tables.h"
#include "data/social/server_chat_data.h"
#include "data/social/social_requests.h"
#include "data/time_data_tool.h"
#include "guild/guild_panel.h"
#include "guild/member_actions.h"
#include "protocol/social.pb.h"
#include "ui/ui_manager.h"
#include "ui/ui_tool.h"
#include "widgets/item_icons.h"
#include "widgets/player_head.h"
#include "widgets/words.h"

namespace Orvane {
namespace {

ServerGuildData& Data() {
    return ServerData<ServerGuildData>();
}

/// A button of a guild that the server has told of; until then it rests.
template <class Work>
auto InGuild(Work work) {
    // The record is looked for at each click and not when the button is set up, so the button
    // starts to work as soon as the record arrives.
    return [work] {
        if (Data().myGuildInfo) work();
    };
}

void Open(EnforceWindowPage page) {
    UIManager::Instance()->OpenEnforceWindow(page);
}

}  // namespace

void MemberItem::Init(const GameMessage::guildmemberInfo& member) {
    Get("name")->SetText(ShownName(member.name()));
    Get("level")->SetText(std::to_string(member.level()));
    Get("week")->SetText(std::to_string(member.weekcontribution()));
    Get("total")->SetText(std::to_string(member.totalcontribution()));
    enum { Online = 0, Offline = 2 };
    int64_t left = member.last_logout_time();
    // A logout time of 0 means that the member is online now. Index 1 isn't used here.
    GetController("state")->SetIndex(left != 0 ? Offline : Online);
    Get("time")->SetText(left != 0 ? TimeDataTool::GetOfflineDesc(left) : "");
    const GuildPowerConfigDataTable* role = Tables::Get<GuildDataSet>().GetGuildPowerConfigDataTable(member.role());
    Get("position")->SetText(role ? role->title : "");
    GetController("self")->SetIndex(member.guid() == OwnGuid());
}

void WelfareType::OnConstruct() {
    Get("btnSignIn")->SetClick([] { SendMsgAskGuildCheckIn(); });
}

void WelfareType::InitData(const GuildWelfareViewDataTable& row) {
    Get("icon")->SetIcon(UITool::GetDuanIcon(row.pic));
    Get("title")->SetText(Describe(row.name));
    Get("description")->SetText(Describe(row.description));
    const auto& table = Tables::Get<GuildDataSet>();
    bool rollCall = row.id == table.GetGuildConstInt("GuildCheckInSort");
    // Index 2 is for bonuses other than the roll call. For the roll call, 0 means that it can be
    // done now and 1 that it can't.
    GetController("sginIn")->SetIndex(!rollCall ? 2 : Data().CanCheckIn() ? 0 : 1);
    Ref<List> items = Get<List>("itemList");
    const auto* box = rollCall ? Tables::Get<DropDataSet>().dropBoxlist.Find(table.GetGuildConstInt("OnceSignContribution")) : nullptr;
    ClientRewardListTool::Items rewards;
    // Without a box the loop runs over an empty vector and the item list is filled with nothing,
    // which also clears what the row showed before.
    for (const RewardItem& item : box ? box->showList : std::vector<RewardItem>()) rewards.push_back(ClientRewardListTool::ShowItem(item));
    IconBase::Fill(*items, rewards, true, true);
}

void MyGuildWindowCmpt::OnConstruct() {
    list = Get<List>("guildInfoPage/listMember");
    bonus = Get<List>("guildBonusPage/guildBonusList");
    list->SetVirtual();
    list->OnDraw([this](int index, Component& row) {
        auto* item = dynamic_cast<MemberItem*>(&row);
        // The check covers a row that is asked for after the member list has become shorter.
        if (item && index < static_cast<int>(members.size())) item->Init(*members[static_cast<size_t>(index)]);
    });
    list->OnClickItem([this](EventContext&) { OnMember(); });
    Get("guildInfoPage/nickName")->SetClick([this] { SortBy(Name); });
    Get("guildInfoPage/level")->SetClick([this] { SortBy(Level); });
    Get("guildInfoPage/position")->SetClick([this] { SortBy(Position); });
    Get("guildInfoPage/btnBecomePresident")->SetClick([this] { OnFollow(); });
    // The shop needs nothing from the guild's record, so unlike the buttons below it doesn't wait
    // for it.
    Get("guildInfoPage/btnGuildStore")->SetClick([] {
        UIManager::Instance()->GoToPage(WindowPage::ShopWindow,
                                        std::make_shared<ShopWindowArgs>(ConstantDataTool::GetIntVal("guild_shop_id"), -1));
    });
    Get("guildInfoPage/cmptManageTag/cmptGuildManage/btnQuitGuild")->SetClick(InGuild([this] { OnLeave(); }));
    Get("guildInfoPage/cmptManageTag/cmptGuildManage/btnSetting")->SetClick(InGuild([] { Open(EnforceWindowPage::ApplyRqstWindow); }));
    Get("btnGuildList")->SetClick(InGuild([] { Open(EnforceWindowPage::GuildListWindow); }));
    Get("btnApplyList")->SetClick(InGuild([] { Open(EnforceWindowPage::GuildApplyWindow); }));
    Get("cmptChat")->SetClick(InGuild([this] { OnChat(); }));
}

void MyGuildWindowCmpt::OnShow(SmartResWindow& frame) {
    events.Clear();
    // The member list is asked for only after the guild's own record. Its answer is another event
    // that merely refreshes, so the two don't call each other forever.
    events.On(MessageDefine::OnAskGuildInfoRet, [this](EventArgs*) {
        Refresh();
        SendMsgAskGuildMemberList();
    });
    events.On(MessageDefine::OnAskSetGuildInfoRet, [this](EventArgs*) { Refresh(); });
    for (auto event : {MessageDefine::OnAskGuildMemberListRET, MessageDefine::OnAskGuildApproveApplyRET, MessageDefine::OnAskSetGuildRole})
        events.On(event, [this](EventArgs*) { Refresh(); });
    events.On(MessageDefine::OnDealApproveApply, [](EventArgs* args) {
        // The decision arrives as an event, and the request to the server is sent from here.
        if (auto* wish = As<GuildUseArgs>(args)) SendMsgAskApproveApplyGuild(wish->playerguid, static_cast<int>(wish->decision));
    });
    // Somebody comes or goes all the time: the player's own order stays.
    events.On(MessageDefine::OnGetGuidMemberInfoRet, [this](EventArgs*) { ShowGuild(); });
    events.On(MessageDefine::OnAskGuildCheckIn, [this](EventArgs*) { RefreshBonus(); });
    for (auto event : {MessageDefine::OnRevcChat, MessageDefine::OnRecvPrivateRecord, MessageDefine::OnRefreshRecentlyRecord})
        events.On(event, [this](EventArgs*) { ShowUnread(); });
    // Messages may have come while the page was hidden and had no handlers.
    ShowUnread();
    frame.RegNoticeDot(Get<Component>("btnApplyList").Get(), LDotGuildApplys);
    frame.RegNoticeDot(Get<Component>("btnGuildBonus").Get(), LDotGuildCheckIn);
    GetController("page")->SetPage("guildInfo");
}

void MyGuildWindowCmpt::Init() {
    // Shows the known state at once, so the player needn't wait for the answer to the request
    // below.
    if (Data().myGuildInfo) Refresh();
    // Each time: since the last visit a new day with its roll call may have begun.
    SendMsgAskGuildInfo();
}

void MyGuildWindowCmpt::Refresh() {
    // Forgets the player's sorting and returns to the server's order. ShowGuild by itself keeps
    // it.
    sorted = None;
    ShowGuild();
    RefreshBonus();
}

void MyGuildWindowCmpt::ShowGuild() {
    if (Data().myGuildInfo) Get<CmptManageTag>("guildInfoPage/cmptManageTag")->InitData(*Data().myGuildInfo);
    ShowMembers();
    Get("guildInfoPage/btnBecomePresident")->SetVisible(Data().CheckBeLeader());
    Get("guildInfoPage/onlineNum")->SetText(std::to_string(Data().CountOnlineMember()));
}

void MyGuildWindowCmpt::RefreshBonus() {
    bonus->Fill(Tables::Get<GuildDataSet>().GuildWelfareViewList, &WelfareType::InitData);
}

void MyGuildWindowCmpt::ShowMembers() {
    // A copy of the list, so sorting doesn't disturb the shared data and None brings back its
    // order.
    members = Data().mMemberlist;
    auto order = [this](auto value) {
        // Descending swaps the two sides instead of reversing the result, so equal members keep
        // the server's order both ways. With A and B at level 5 and C at 7, ascending gives A, B,
        // C and descending C, A, B.
        std::ranges::stable_sort(members,
                                 [&](const auto& a, const auto& b) { return descending ? value(*b) < value(*a) : value(*a) < value(*b); });
    };
    using Member = GameMessage::guildmemberInfo;
    // Compares the names as they are shown, so the order agrees with what the player reads.
    if (sorted == Name) order([](const Member& member) { return ShownName(member.name()); });
    if (sorted == Level) order([](const Member& member) { return member.level(); });
    if (sorted == Position) order([](const Member& member) { return member.role(); });
    constexpr const char* headers[] = {nullptr, "guildInfoPage/nickName", "guildInfoPage/level", "guildInfoPage/position"};
    for (int column = Name; column <= Position; ++column)
        Get<Component>(headers[column])->GetController("hideArrow")->SetIndex(column != sorted ? 0 : descending ? 2 : 1);
    // A selection is a row number, and after sorting that row may hold somebody else.
    list->ClearSelection();
    list->SetItemCount(static_cast<int>(members.size()));
    list->RefreshList();
}

void MyGuildWindowCmpt::SortBy(Column column) {
    // Uses the old column, so it has to come before the assignment. Another column starts
    // ascending, the same one turns round.
    descending = column == sorted && !descending;
    sorted = column;
    ShowMembers();
}

void MyGuildWindowCmpt::OnMember() {
    int index = list->SelectedIndex();
    if (index < 0 || index >= static_cast<int>(members.size())) return;
    const GameMessage::guildmemberInfo& member = *members[static_cast<size_t>(index)];
    // Only after the index has been read. The member stays valid, as clearing the selection
    // doesn't touch the vector.
    list->ClearSelection();
    if (member.guid() == OwnGuid()) return;
    auto args = std::make_shared<PlayerInfoWindowArgs>();
    args->player = BriefOf(member);
    // The card is placed at the middle of this page and not at the row: for a size of 800 by 600
    // that is the local point 400, 300, converted to root coordinates.
    args->pos = LocalToRoot(Size() * 0.5f);
    args->size = {};
    UIManager& ui = *UIManager::Instance();
    PlayerActionsArgs more;
    more.actions = ActionsOn(member);
    ui.OpenEnforceWindow(EnforceWindowPage::PlayerInfoWindow, args);
    // The actions can only be given once the card exists, and it isn't found if it didn't open.
    // They live on this method's stack, so the card has to take what it needs during the call.
    if (EnforceWindow* card = ui.FindEnforce(EnforceWindowPage::PlayerInfoWindow)) card->SetData(&more);
}

void MyGuildWindowCmpt::OnLeave() {
    AskTwice({.text = "GUILD_SURE_LEAVE", .tick = "GUILD_LEAVE", .notTicked = "GUILD_CONFIRM_LEAVE"}, [] { SendMsgAskLeaveGuild(); });
}

void MyGuildWindowCmpt::OnFollow() {
    AskTwice({.text = "GUILD_BECOME_PRESIDENT", .tick = "GUILD_SURE_BECOME_PRESIDENT", .notTicked = "GUILD_SELECT_BECOME_PRESIDENT"},
             [] { SendMsgAskSetGuildRole(OwnGuid(), Tables::Get<GuildDataSet>().GetGuildConstInt("PresidentID")); });
}

void MyGuildWindowCmpt::ShowUnread() {
    // While the chat window is open, the mark stays off even if something is unread.
    bool reads = UIManager::Instance()->IsEnforceWindowOpen(EnforceWindowPage::ChatWindow);
    Get<Component>("cmptChat")->GetController("red")->SetIndex(!reads && ServerData<ServerChatData>().HasUnread());
}

void MyGuildWindowCmpt::OnChat() {
    Ref<Controller> red = Get<Component>("cmptChat")->GetController("red");
    // The mark decides where the chat opens: lit, it leads to the private talk with the last
    // unread message, otherwise to the guild's channel. It must therefore be read before it is put
    // out below.
    auto args = red->Index() == 1 ? std::make_shared<OpenChatWindowArgs>(ChatChannel::Private, ServerData<ServerChatData>().LastUnread())
                                  : std::make_shared<OpenChatWindowArgs>(ChatChannel::Guild);
    UIManager::Instance()->OpenEnforceWindow(EnforceWindowPage::ChatWindow, args, true);
    red->SetIndex(0);
}

}  // namespace Orvane
