/*
 * Runs the chat window: a tab for each channel, a virtual list of lines, two lists of private
 * partners, the input and the horn. New lines, another tab or another partner lead to Refresh,
 * which compares the wanted channel and partner with those last shown to tell a new conversation
 * from more lines in the same one. It copies line pointers from ServerChatData into `shown`, from
 * which the rows are drawn. Whoever reads further up keeps his place while `unseen` counts, until
 * ScrollBottom clears it. What is half written outlives the window in DraftText.
 */
#include "social/chat_window.h"

#include <fmt/format.h>

#include <charconv>

#include "data/constant_table.h"
#include "data/data_manager.h"
#include "data/item/server_bag_data.h"
#include "data/localized_data_tool.h"
#include "data/mask_words.h"
#include "data/server_data.h"
#include "data/server_data_manager.h"
#include "data/social/server_friend_list.h"
#include "data/social/social_requests.h"
#include "data/time_data_tool.h"
#include "platform/log.h"
#include "platform/text.h"
#include "social/chat_player_list.h"
#include "social/chat_popups.h"
#include "social/chat_rows.h"
#include "toolkit/list.h"
#include "toolkit/package.h"
#include "toolkit/stage.h"
#include "toolkit/text_input.h"
#include "toolkit/transition.h"
#include "ui/ui_manager.h"
#include "widgets/chat_text.h"
#include "widgets/emoji.h"

namespace Orvane {
namespace {

/// In the order of the channels.
constexpr const char* tabs[] = {"SystemTab", "WorldTab", "TeamTab", "GuildTab", "PrivateChatTab"};

ServerChatData& Chat() {
    return ServerData<ServerChatData>();
}

// The layout's list may not scroll.
bool IsAtEnd(const List& list) {
    return !list.Scroll() || list.Scroll()->IsBottomMost();
}
void ScrollToEnd(const List& list) {
    if (ScrollPane* pane = list.Scroll()) pane->ScrollBottom();
}

void Warn(const char* key) {
    UIManager::Instance()->ShowPopWarningByIndex(key);
}

}  // namespace

void ChatWindow::OnInit() {
    for (const char* package : {"UIRes/HeroIcon", "UIRes/CommonTools", "UIRes/PlayerHeadIcon"}) AddPackage(package);
    AddEmojiPackages(*this);
    Build("UIRes/ChatWindow", "ChatWindow");
    OnTap("FoldBtn", &ChatWindow::Close, "OnClose");
    OnTap("bgBtn", &ChatWindow::Close, "OnClose");
    OnTap("SendButton", &ChatWindow::OnSendChatMsg, "OnSendChatMsg");
    OnTap("EmojiButton", &ChatWindow::OnEmojiButton, "OnEmojiButton");
    OnTap("InformationBtn", &ChatWindow::ScrollBottom, "OnInformationBtn");
    OnTap("HornBtn", &ChatWindow::OnHornToggle, "OnHornBtn");
    for (const char* tab : tabs) OnTap(tab, &ChatWindow::OnTab, "OnTab");

    talkList = Get<List>("talkList");
    talkList->SetVirtual();
    talkList->OnKind([this](int index) {
        // An index past the end gets the system row, and so does a line without a sender, which
        // has no head to show. The name chosen here also matters later: ChatTalkItem aligns its
        // bubble by "ChatRightItem".
        const ChatMessage* line = index < static_cast<int>(shown.size()) ? shown[static_cast<size_t>(index)].get() : nullptr;
        const char* row = !line || line->channel == ChatChannel::System || !line->sender ? "ChatSystemItem"
                          : line->fromMe                                                 ? "ChatRightItem"
                                                                                         : "ChatLeftItem";
        return Package::ItemUrl("ChatWindow", row);
    });
    talkList->OnDraw(Named(&ChatWindow::DrawRow, "DrawRow"));
    talkList->On(UIEvent::ScrollEnd).Add({this, &ChatWindow::OnScrollEnd});
    input = Get<TextInput>("ChatInput");

    recent = Get<ChatPlayerList>("StrangeList");
    friends = Get<ChatPlayerList>("FriendList");
    recent->SetTitle(LocalizedDataTool::GetString("CHAT_RECENTLY"));
    friends->SetTitle(LocalizedDataTool::GetString("CHAT_FRIEND"));
    // Makes the friends the lower list: from the next Arrange of `recent` on, they get the height
    // that it leaves.
    recent->below = friends.Get();
    // Somebody can stand in both lists, so the choice also tells in which one he was tapped.
    recent->choose = [this](int64_t partner) { Choose(partner, false); };
    friends->choose = [this](int64_t partner) { Choose(partner, true); };
    for (const char* popup : {"ReportPopup", "BuyHornPopup", "HornPopup"}) Get(popup)->SetVisible(false);

    // Created apart from the window's layout, so Dispose has to dispose of it separately. If it
    // can't be created, only the emojis are missing, as nothing else is set up after this.
    emojis = dynamic_cast<Component*>(Package::CreateObject("ChatWindow", "EmojiSelectUI_ios").Get());
    if (!emojis) return;
    Ref<List> list = emojis->Get<List>("list");
    for (char32_t emoji : ChatEmoji()) {
        Ref<Component> entry = list->AddItemFromPool();
        if (!entry) break;
        entry->SetIcon(EmojiUrl(emoji));
        // InsertEmoji reads this back as a char32_t; any other type stored here would make its
        // cast fail.
        entry->data = emoji;
    }
    list->OnClickItem(Named(&ChatWindow::InsertEmoji, "InsertEmoji"));
}

void ChatWindow::Dispose() {
    if (IsDisposed()) return;
    // Has to come before the base class disposes of the layout, while the input can still be read.
    KeepDraft();
    if (emojis) emojis->Dispose();
    EnforceWindow::Dispose();
}

void ChatWindow::OnShown() {
    events.On(MessageDefine::OnRevcChat, this, &ChatWindow::OnRecvChatMsg, "ChatWindow.OnRecvChatMsg");
    events.On(MessageDefine::OnRecvPrivateRecord, this, &ChatWindow::Refresh, "ChatWindow.OnRecvPrivateRecord");
    events.On(MessageDefine::OnRecvPrivateData, this, &ChatWindow::OnRecvPrivateData, "ChatWindow.OnRecvPrivateData");
    events.On(MessageDefine::OnAskFriendInfoRet, this, &ChatWindow::OnAskFriendInfoRet, "ChatWindow.OnAskFriendInfoRet");
    events.On(MessageDefine::Synchronization_UI, this, &ChatWindow::ShowHornCount, "ChatWindow.OnSynchronization");
    events.On(MessageDefine::OnRefreshHorn, this, &ChatWindow::RefreshHorn, "ChatWindow.OnRefreshHorn");
    events.On(MessageDefine::OnRefreshRecentlyRecord, this, &ChatWindow::OnRefreshRecentlyRecord, "ChatWindow.OnRefreshRecentlyRecord");
    events.On(MessageDefine::OnPreRoomEnterRET, this, &ChatWindow::OnPreRoomEnterRET, "ChatWindow.OnPreRoomEnterRET");
    // Sent after the handlers are in place. The answer starts the next step, OnAskFriendInfoRet,
    // which asks for the private conversations.
    SendMsgAskFriendInfo();
    recent->SetFold(false);
    friends->SetFold(false);
    auto* hub = ServerDataManager::Instance();
    Get("EmojiButton")->SetVisible(!hub || !hub->playerData.IsReviewSwitch());
    // The stored draft is emptied as it is taken; KeepDraft stores it again when the window is
    // hidden.
    if (std::string draft = std::exchange(Chat().DraftText, ""); !draft.empty()) input->SetText(draft);
}

void ChatWindow::DoShowAnimation() {
    EnforceWindow::DoShowAnimation();
    ContentPane()->GetTransition("open")->Play();
}

void ChatWindow::OnHide() {
    KeepDraft();
    Stage::HidePopup(emojis.Get());
    // HornPopup isn't among them, because RefreshHorn sets its visibility each time.
    for (const char* popup : {"ReportPopup", "BuyHornPopup"}) Get(popup)->SetVisible(false);
    EnforceWindow::OnHide();
}

void ChatWindow::KeepDraft() {
    // Called both on hiding and on disposal. An empty input leaves the stored draft alone, so the
    // second call doesn't wipe out what the first one kept.
    if (input && !input->Text().empty()) Chat().DraftText = input->Text();
    if (input) input->SetText("");
}

void ChatWindow::SetData(EventArgs* args) {
    auto* wanted = As<OpenChatWindowArgs>(args);
    for (const char* tab : tabs) Get<Component>(tab)->GetController("redPoint")->SetPage("hide");
    hornId = ConstantDataTool::GetIntVal("horn_id");
    curPrivateGuid = 0;
    curPrivateIsFriend = false;
    // A partner who isn't known here is dropped: the private tab still opens, but with guid 0 and
    // nobody chosen.
    if (wanted && wanted->chatType == ChatChannel::Private && Chat().GetChatPlayerData(wanted->targetGuid)) {
        Chat().AddTempPlayer(wanted->targetGuid);
        curPrivateGuid = wanted->targetGuid;
    }
    // Channels after Private have no tab of their own, so a wish for one leads to the world
    // channel. The tab has to be set before ShowLatest, since Refresh reads the channel from it.
    ShowTab(wanted && wanted->chatType <= ChatChannel::Private ? wanted->chatType : ChatChannel::World);
    ShowLatest();
    friends->ScrollTo(0);
    recent->ScrollTo(curPrivateGuid);
}

// --- Channels

ChatChannel ChatWindow::CurChatType() const {
    // A controller without a page gives -1, which is taken as the first channel so that it can
    // index `tabs`.
    return static_cast<ChatChannel>(std::max(Pages("TabButton")->Index(), 0));
}

/// Channels let go of their oldest lines. Who reads further up keeps them: what he reads stays where it is. Tells how many are new to him.
int ChatWindow::TakeLines(bool follows) {
    ChatChannel channel = CurChatType();
    const auto& all = channel == ChatChannel::Private ? Chat().Conversation(curPrivateGuid) : Chat().Channel(channel);
    auto last = follows ? all.end() : std::ranges::find(all, shown.back());
    auto fresh = last == all.end() ? all.begin() : std::next(last);
    if (last == all.end()) shown.clear();
    shown.insert(shown.end(), fresh, all.end());
    return static_cast<int>(all.end() - fresh);
}

void ChatWindow::ShowLatest() {
    // With nothing shown, Refresh always follows to the end.
    shown.clear();
    Refresh();
}

void ChatWindow::ShowTab(ChatChannel channel) {
    Pages("TabButton")->SetIndex(static_cast<int>(channel));
}

/// Only the player's own choice; a partner who was asked for stays. Another tap on the same tab changes nothing: what is half
/// written must not go to somebody else.
void ChatWindow::OnTab() {
    if (CurChatType() == shownChannel) return;
    // Leaving for another channel also lets go of a partner who was only added for this visit.
    if (CurChatType() != ChatChannel::Private) Chat().RemoveTempPlayer();
    else ChooseDefaultPartner();
    ShowLatest();
}

/// Another conversation begins at its end. New lines follow whoever reads the end; for others they are counted.
void ChatWindow::Refresh() {
    const ChatChannel channel = CurChatType();
    const int64_t partner = channel == ChatChannel::Private ? curPrivateGuid : 0;
    const bool another = channel != shownChannel || partner != shownPartner;
    // Has to be asked before the new lines are counted in; afterwards the list is longer, and a
    // reader at the old end would no longer seem to be there.
    const bool follows = another || shown.empty() || IsAtEnd(*talkList);
    shownChannel = channel;
    shownPartner = partner;
    // Done before RefreshPrivate draws the partners, so that the row of the one being read shows
    // no red point.
    if (partner && follows) Chat().SetRedPointState(partner, false);
    if (channel == ChatChannel::Private) RefreshPrivate();
    Get<Component>(tabs[static_cast<size_t>(channel)])->GetController("redPoint")->SetPage("hide");
    if (channel != ChatChannel::Private && Chat().HasUnread()) ShowMark(ChatChannel::Private);
    const int fresh = TakeLines(follows);
    talkList->SetItemCount(static_cast<int>(shown.size()));
    Pages("type")->SetIndex(shown.empty());
    Get<Component>("InformationBtn")->GetController("size")->SetPage(channel == ChatChannel::Private ? "short" : "long");
    // May change the list's height, so it comes before the scrolling below.
    RefreshHorn();
    if (follows) return ScrollBottom();
    // Refresh also runs for lines of other channels, and then there is nothing to add to the
    // count.
    if (fresh == 0) return;
    // The count adds up until the end is reached: 2 new lines and then 3 show 5.
    Get<Component>("InformationBtn")->Get("Num")->SetText(std::to_string(unseen += fresh));
    Pages("InfoShow")->SetPage("Infomation");
}

/// The team and the guild may end, or take the player in, while he writes.
void ChatWindow::Update() {
    const ChatChannel channel = CurChatType();
    Pages("TeamState")
        ->SetPage(channel == ChatChannel::Team && OwnTeamRoom() == 0              ? "outTeam"
                  : channel == ChatChannel::Guild && !ServerChatData::IsInGuild() ? "outGuild"
                                                                                  : "inTeam");
}

void ChatWindow::ShowMark(ChatChannel channel) {
    Get<Component>(tabs[static_cast<size_t>(channel)])->GetController("redPoint")->SetPage("show");
}

void ChatWindow::RefreshPrivate() {
    // The partner's guid goes to one list and 0 to the other, so somebody who stands in both is
    // marked only where he was chosen.
    recent->Show(Chat().RecentlyList(), ConstantDataTool::GetIntVal("contacts_upper_limit"), curPrivateIsFriend ? 0 : curPrivateGuid,
                 false);
    friends->Show(Chat().Friends(), ConstantDataTool::GetIntVal("friend_limit"), curPrivateIsFriend ? curPrivateGuid : 0, true);
    const auto* partner = Chat().GetChatPlayerData(curPrivateGuid);
    if (partner) Get("privatechatName")->SetText(partner->player.name);
    Pages("privatechat")->SetPage(partner ? "normal" : "none");
}

void ChatWindow::RefreshHorn() {
    ChatLine horn = Chat().GetHornData();
    bool heard = horn && horn->channel == ChatChannel::Horn;
    Ref<ChatHornPopup> popup = Get<ChatHornPopup>("HornPopup");
    popup->SetVisible(heard);
    if (heard) popup->SetInfo(*horn);
    // Asked before the height changes, because a list that gets shorter would no longer show its
    // last lines.
    bool isPrivate = CurChatType() == ChatChannel::Private, bottom = IsAtEnd(*talkList);
    // The lower edge stays at 624 and only the top moves: a height of 550 in private, 464 under a
    // horn, 603 otherwise. The private tab keeps its own top even while a horn is heard.
    float top = isPrivate ? 74 : heard ? 160 : 21;
    talkList->SetY(top);
    talkList->SetHeight(624 - top);
    if (bottom) ScrollToEnd(*talkList);
    ShowHornCount();
}

void ChatWindow::ShowHornCount() {
    Get<Component>("HornBtn")->Get("num")->SetText(std::to_string(ServerData<ServerBagData>().GetItemCount(hornId)));
}

void ChatWindow::DrawRow(int index, Component& row) {
    if (index >= static_cast<int>(shown.size())) return;
    const ChatLine& line = shown[static_cast<size_t>(index)];
    if (auto* talk = dynamic_cast<ChatTalkItem*>(&row)) talk->Show(*line);
    if (auto* system = dynamic_cast<ChatSystemTalkItem*>(&row)) system->Show(line);
}

void ChatWindow::ScrollBottom() {
    unseen = 0;
    // His lines are in view, even when his row isn't.
    if (shownPartner) Chat().SetRedPointState(shownPartner, false);
    Pages("InfoShow")->SetPage("null");
    // An empty list has no last row; the index would be -1.
    if (talkList->ItemCount() > 0) talkList->ScrollToView(talkList->ItemCount() - 1);
    ScrollToEnd(*talkList);
}

void ChatWindow::OnScrollEnd() {
    // For a reader who scrolls down himself: reaching the end clears the count just as the button
    // does.
    if (unseen > 0 && IsAtEnd(*talkList)) ScrollBottom();
}

// --- Private conversations

void ChatWindow::ChooseDefaultPartner() {
    auto latest = Chat().RecentlyList(), others = Chat().Friends();
    // Recent partners go first, and a friend is taken only when there are none. With both lists
    // empty the guid becomes 0, which stands for nobody.
    curPrivateIsFriend = latest.empty() && !others.empty();
    curPrivateGuid = !latest.empty() ? latest[0]->player.guid : !others.empty() ? others[0]->player.guid : 0;
}

void ChatWindow::Choose(int64_t partner, bool isFriend) {
    curPrivateGuid = partner;
    curPrivateIsFriend = isFriend;
    ShowLatest();
}

void ChatWindow::OnAskFriendInfoRet() {
    SendGetPrivateData();
    SendGetPrivateChatRecord();
}

void ChatWindow::OnRecvPrivateData() {
    // A partner already chosen stays, such as the one whom SetData was asked for.
    if (!curPrivateGuid) ChooseDefaultPartner();
    Refresh();
}

/// Only whoever has lost his partner gets another one: what is half written must not go to somebody else.
void ChatWindow::OnRefreshRecentlyRecord() {
    auto latest = Chat().RecentlyList();
    // A friend doesn't need to be among the recent partners, so a change of that list doesn't take
    // him away.
    bool still = curPrivateIsFriend || std::ranges::any_of(latest, [this](const auto* one) { return one->player.guid == curPrivateGuid; });
    if (!still) ChooseDefaultPartner();
    Refresh();
}

void ChatWindow::OnPreRoomEnterRET() {
    UIManager::Instance()->CloseEnforceWindow(this);
    UIManager::Instance()->OpenEnforceWindow(EnforceWindowPage::PreRoomWindow, nullptr, true);
}

void ChatWindow::OnRecvChatMsg(EventArgs* args) {
    auto* chat = As<ChatArgs>(args);
    if (!chat || !chat->data) return;
    const ChatChannel channel = chat->data->channel;
    // Horns have no tab, so they touch neither the lines nor the red points.
    if (channel == ChatChannel::Horn) return RefreshHorn();
    Refresh();
    // Private lines are left out, because Refresh marks that tab itself when something is unread.
    // The comparison relies on World, Team and Guild following one another in the enum.
    if (channel != CurChatType() && channel >= ChatChannel::World && channel <= ChatChannel::Guild) ShowMark(channel);
}

// --- Writing

void ChatWindow::OnSendChatMsg() {
    // Each check below returns before the input is cleared, so a refused text stays for another
    // try. The time of the last sending also changes only once all of them have passed.
    const std::string text = input->Text();
    if (text.empty()) return Warn("CHAT_INPUT_CONTENT");
    auto* data = DataManager::Instance();
    if (data && data->maskwordDataSet && data->maskwordDataSet->IsMaskWord(text)) return Warn("COMMENT_SENSITIVE_CONTENT");
    // The length is counted in UTF-16 units, so an emoji beyond the basic plane counts as two.
    if (static_cast<int>(ToUtf16(text).size()) > ServerChatData::LongestLine()) return Warn("CHAT_SEND_TOO_LONG");
    ChatChannel channel = CurChatType();
    int64_t target = channel == ChatChannel::Private ? curPrivateGuid : 0;
    if (channel == ChatChannel::Private && !target) return Warn("CHAT_SELECT_OBJECT");
    int64_t room = channel == ChatChannel::Team ? OwnTeamRoom() : 0;
    if (channel == ChatChannel::Team && !room) return LogSystem::Debug("not in team cant talk");
    // The horn works only from the world tab. With none in the bag the offer to buy appears;
    // otherwise the line changes its channel, and the checks below see Horn.
    if (channel == ChatChannel::World && Get<Button>("HornBtn")->Selected()) {
        if (ServerData<ServerBagData>().GetItemCount(hornId) < 1) return Get("BuyHornPopup")->SetVisible(true);
        channel = ChatChannel::Horn;
    }
    if (!ServerChatData::IsChatOpen()) return Warn("CHAT_LEVEL");
    if (channel == ChatChannel::System) return LogSystem::Debug("can not send system chat msg");

    int64_t now = TimeDataTool::GetCurrentTimeAsLong();
    bool world = channel == ChatChannel::World;
    // World lines have a clock of their own, and all others share the second, horns included,
    // since the channel has already changed. `last` is a reference, so setting it below writes
    // back to the chat data.
    int64_t& last = world ? Chat().LastSendWorldTime : Chat().LastSendPersonTime;
    if (now - last < ConstantDataTool::GetIntVal(world ? "world_speak_interval" : "person_speak_interval")) return Warn("CHAT_FREQUENTLY");
    last = now;
    SendChatMsg(static_cast<int>(channel), text, room, target);
    input->SetText("");
}

void ChatWindow::OnHornToggle() {
    Ref<Button> horn = Get<Button>("HornBtn");
    // The button has already switched when this runs, so Selected tells the new state.
    if (!horn->Selected()) return Warn("HORN_CLOSE");
    if (ServerData<ServerBagData>().GetItemCount(hornId) > 0) return Warn("HORN_OPEN");
    // Without a horn the button is switched back, or it would stay on with nothing to use.
    horn->SetSelected(false);
    Get("BuyHornPopup")->SetVisible(true);
}

void ChatWindow::OnEmojiButton() {
    if (emojis) Stage::ShowPopup(emojis, Get("EmojiButton").Get(), true);
}

void ChatWindow::InsertEmoji(EventContext& context) {
    const auto* emoji = context.item ? std::any_cast<char32_t>(&context.item->data) : nullptr;
    if (!emoji) return;
    std::string letter;
    AppendCharacter(letter, *emoji);
    // Puts the emoji at the cursor and replaces text that is selected.
    input->ReplaceSelection(letter);
    Stage::HidePopup(emojis.Get());
}

void ChatWindow::Close() {
    Ref<Transition> leaving = ContentPane()->FindTransition("close");
    // A layout without this transition closes at once; otherwise CloseSelf waits until it has
    // played.
    if (!leaving) return CloseSelf();
    leaving->Play(Named(&ChatWindow::CloseSelf, "CloseSelf"));
}

}  // namespace Orvane
