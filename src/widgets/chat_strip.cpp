/*
 * Shows recent chat lines, a red mark for unread words and the current horn, and opens the chat at
 * a fitting channel. Events bring in lines, marks and horns; OnUpdate takes the mark and the news
 * away once they are outdated. The lines stay in the shared chat data and are read there when a
 * row is drawn, so ShowLines has to renew the item count after a change.
 */
#include "widgets/chat_strip.h"

#include "data/server_data.h"
#include "data/social/server_chat_data.h"
#include "platform/clock.h"
#include "platform/text.h"
#include "toolkit/button.h"
#include "toolkit/list.h"
#include "toolkit/plain_words.h"
#include "toolkit/text_field.h"
#include "ui/ui_manager.h"
#include "widgets/chat_text.h"
#include "widgets/player_head.h"

namespace Orvane {
namespace {

ServerChatData& Chat() {
    return ServerData<ServerChatData>();
}

/// Here nobody reads a whole letter.
ChatMessage Shortened(const ChatMessage& line) {
    // Counted in UTF-32, so the cut can't split a character's bytes: 91 letters become 90 and an
    // ellipsis. Lines of other kinds give no letters here and keep their content whole.
    constexpr size_t most = 90;
    ChatMessage shorter = line;
    std::u32string letters = line.kind == ChatMessage::Ordinary ? ToUtf32(line.content) : U"";
    if (letters.size() > most) shorter.content = ToUtf8(letters.substr(0, most)) + "…";
    return shorter;
}

}  // namespace

void ChatCityComponent::OnConstruct() {
    messages = Get<List>("ChatMenu/MessageList");
    messages->SetVirtual();
    messages->OnDraw(this, &ChatCityComponent::DrawRow);
    Get("TalkBtn")->SetVisible(false);
    Get<Component>("ChatUIBtn")->GetController("back")->SetPage("hide");
    Get("ChatUIBtn")->SetClick([this] { OnChatButton(); });
    Get("ChatMenu")->SetClick([this] { OnMenu(); });
    events.On(MessageDefine::OnRevcChat, this, &ChatCityComponent::OnGetChatMsg, "ChatCityComponent.OnGetChatMsg");
    for (auto event : {MessageDefine::OnRecvPrivateRecord, MessageDefine::OnRefreshRecentlyRecord})
        events.On(event, [this](EventArgs*) { ShowRed(Chat().LastUnread()); }, {"ChatCityComponent.OnPrivateRecord", this});
    events.On(MessageDefine::OnRefreshHorn, this, &ChatCityComponent::OnRefreshHorn, "ChatCityComponent.OnRefreshHorn");
    WantUpdate();
}

void ChatCityComponent::Dispose() {
    events.Clear();
    Component::Dispose();
}

void ChatCityComponent::Refresh() {
    GetController("chatOpen")->SetPage(ServerChatData::IsChatOpen() ? "open" : "lock");
    ShowRed(Chat().LastUnread());
    OnRefreshHorn();
    ShowLines();
}

void ChatCityComponent::SetInCity(bool isInCity) {
    // Comes first, because ShowNews reads this page to decide whether the menu shows without news.
    GetController("where")->SetPage(isInCity ? "city" : "battle");
    ShowNews(newUntil > 0);
}

void ChatCityComponent::ShowNews(bool isNew) {
    GetController("news")->SetPage(isNew ? "new" : "normal");
    Get("ChatMenu")->SetVisible(isNew || GetController("where")->Page() == "city");
}

void ChatCityComponent::ShowRed(int64_t writer) {
    // OnUpdate watches this writer and OnChatButton opens his talk; 0 means that no private writer
    // waits.
    lastPrivateGuid = writer;
    Get<Component>("ChatUIBtn")->GetController("red")->SetPage(writer ? "show" : "null");
}

void ChatCityComponent::OnUpdate() {
    // He may have been read in the meantime, in a window that something else has opened.
    if (lastPrivateGuid) {
        const auto* writer = Chat().GetChatPlayerData(lastPrivateGuid);
        if (!writer || !writer->redPoint) ShowRed(Chat().LastUnread());
    }
    // Unscaled time, so a faster battle doesn't shorten the news; 0 means that there is none.
    if (newUntil == 0 || Clock::UnscaledNow() <= newUntil) return;
    newUntil = 0;
    ShowNews(false);
}

void ChatCityComponent::ShowLines() {
    if (!messages) return;  // it stands for one that the layout lacks
    int count = static_cast<int>(Chat().AllMsgExceptPrivate().size());
    messages->SetItemCount(count);
    Get("ChatMenu/ground")->SetVisible(count > 0);
    Get("ChatMenu")->SetTouchable(count > 0);  // what nobody sees takes no taps
    if (count > 0) messages->ScrollToView(count - 1);
}

void ChatCityComponent::DrawRow(int index, Component& row) {
    const auto& all = Chat().AllMsgExceptPrivate();
    // The count dates from the last ShowLines, and the data may have become shorter since.
    if (index >= static_cast<int>(all.size())) return;
    ChatMessage line = Shortened(*all[static_cast<size_t>(index)]);
    std::string sender = IsFramed(line) ? "" : SenderOf(line);  // the game's own words name him
    Ref<TextField> content = row.Get<TextField>("content");
    content->SetText((sender.empty() ? "" : PlainWords(sender) + ": ") + WordsOf(line));
    // The channel's number is the page's index, so the pages of "state" must keep the order of
    // ChatChannel.
    row.GetController("state")->SetIndex(static_cast<int>(line.channel));
    row.SetHeight(content->Height());
}

// Sorts a new line by its channel. Private words set the mark to their writer, guild words set it
// while the social page is open, horns are left to OnRefreshHorn, and the rest is news for 10
// seconds.
void ChatCityComponent::OnGetChatMsg(EventArgs* args) {
    auto* chat = As<ChatArgs>(args);
    if (!chat || !chat->data) return;
    const ChatMessage& line = *chat->data;
    switch (line.channel) {
        case ChatChannel::Private:
            if (line.fromMe || !line.sender) return;
            return ShowRed(line.sender->guid);
        case ChatChannel::Guild:
            // Leaves lastPrivateGuid alone, so that with no private writer waiting OnChatButton
            // leads to the guild.
            if (AmongFriends() && !line.fromMe) Get<Component>("ChatUIBtn")->GetController("red")->SetPage("show");
            return;
        case ChatChannel::Horn: return;
        default: break;
    }
    last = chat->data;
    newUntil = Clock::UnscaledNow() + 10;
    ShowNews(true);
    if (OnStage()) ShowLines();
}

void ChatCityComponent::OnRefreshHorn() {
    ChatLine now = Chat().GetHornData();
    // The game's own horns are read in the channels alone.
    if (!now || now->channel != ChatChannel::Horn) {
        horn = nullptr;
        return ShowHornLine(false);
    }
    ShowHornLine(true);
    // With no horn before it the new one appears at once; otherwise the old words move up and out
    // first.
    bool shown = std::exchange(horn, now) != nullptr;
    if (!shown) return ShowHorn();
    Ref<TextField> text = Get<TextField>("hornList/hornText");
    // A further horn during the move starts it anew. The scrolling pauses, as both tweens would
    // set the text's place. ShowHorn reads the horn when the move is done, so the latest one
    // shows.
    if (leaving) leaving->Kill();
    if (scrolling) scrolling->Pause();
    text->SetY(0);
    leaving = text->TweenMove({text->X(), -50}, 1);
    leaving->SetEase(Ease::Linear).OnComplete([this] { ShowHorn(); });
}

/// In the city it lies over the lines, which then make do with what is left.
void ChatCityComponent::ShowHornLine(bool on) {
    GetController("horn")->SetPage(on ? "on" : "off");
    bool covers = on && GetController("where")->Page() == "city";
    Get<Component>("ChatMenu")->GetController("room")->SetPage(covers ? "belowHorn" : "all");
    if (OnStage()) ShowLines();
}

void ChatCityComponent::ShowHorn() {
    if (!horn) return;
    Ref<TextField> text = Get<TextField>("hornList/hornText");
    Ref<Component> frame = Get<Component>("hornList");
    // The old scrolling has to end before the text is put back, or it would go on moving the new
    // words.
    if (scrolling) scrolling->Kill();
    text->SetPosition(0, 0);
    text->SetText(WordsOf(*horn));
    if (horn->sender) {
        Get<IconPlayerHead>("HeroIcon")->Init(*horn->sender);
        Get("Name")->SetText(horn->sender->name);
    }
    if (text->Width() <= frame->Width()) return;
    // Words wider than the frame start at its right edge and leave at the left: a frame of 300 and
    // a text of 500 give a way from 300 to -500. Shorter ones stay at 0.
    text->SetX(frame->Width());
    scrolling = text->TweenMove({-text->Width(), 0}, 10);
    scrolling->SetEase(Ease::Linear).Repeat(-1);
}

bool ChatCityComponent::AmongFriends() {
    PageWindow* page = UIManager::Instance()->GetCurPageWindow();
    return page && page->SelfPage() == WindowPage::SocialWindow;
}

// The mark decides first: with a private writer it opens his talk. Without a mark a team room
// opens the team's channel. In the remaining cases the social page leads to the guild, and
// elsewhere the arguments stay null.
void ChatCityComponent::OnChatButton() {
    using Args = OpenChatWindowArgs;
    std::shared_ptr<Args> args;
    bool red = Get<Component>("ChatUIBtn")->GetController("red")->Page() == "show";
    if (red && lastPrivateGuid) args = std::make_shared<Args>(ChatChannel::Private, lastPrivateGuid);
    else if (!red && OwnTeamRoom()) args = std::make_shared<Args>(ChatChannel::Team);
    else if (AmongFriends()) args = std::make_shared<Args>(ChatChannel::Guild);
    OpenChat(args);
}

void ChatCityComponent::OnMenu() {
    OpenChat(last ? std::make_shared<OpenChatWindowArgs>(last->channel) : nullptr);
}

void ChatCityComponent::OpenChat(const std::shared_ptr<OpenChatWindowArgs>& args) {
    UIManager& ui = *UIManager::Instance();
    if (!ServerChatData::IsChatOpen()) return ui.ShowPopWarningByIndex("CHAT_LEVEL");
    ui.OpenEnforceWindow(EnforceWindowPage::ChatWindow, args, true);
    // Resets the writer, so it must come after the arguments have taken his number. While the chat
    // is locked the mark stays.
    ShowRed(0);
}

}  // namespace Orvane
