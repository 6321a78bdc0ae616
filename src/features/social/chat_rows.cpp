/*
 * Draws the rows of the chat: spoken lines in bubbles, system lines, and partners to talk to. Both
 * kinds of lines measure their words first and then fit background and row height to them. Rows
 * are used again for other contents, so each Show sets everything that depends on the line or the
 * partner, including what a tap does.
 */
#include "social/chat_rows.h"

#include <algorithm>
#include <charconv>

#include "data/item/client_item_data.h"
#include "data/room/room_requests.h"
#include "data/server_data.h"
#include "data/social/server_friend_list.h"
#include "data/social/social_requests.h"
#include "protocol/social.pb.h"
#include "toolkit/text_field.h"
#include "ui/ui_manager.h"
#include "widgets/chat_text.h"
#include "widgets/player_head.h"
#include "widgets/tips.h"

namespace Orvane {
namespace {

/// Breaks at this width and then is only as wide as its words.
Vec2 Write(TextField& text, const std::string& words, float widest) {
    // The widest width has to be set before measuring, or the words would break at the width left
    // from an earlier line. Text 100 wide ends at 101, longer text at `widest`. The height is read
    // last, when the width is final.
    text.SetWidth(widest);
    text.SetText(words);
    float needed = std::min(text.TextSize().x + 1, widest);
    text.SetWidth(needed);
    return {needed, text.Height()};
}

int Number(const std::string& text) {
    // Stays 0 when the text doesn't begin with a number or the number doesn't fit; from_chars
    // throws nothing.
    int number = 0;
    std::from_chars(text.data(), text.data() + text.size(), number);
    return number;
}

}  // namespace

void ChatTalkItem::Show(const ChatMessage& line) {
    Get("Name")->SetText(SenderOf(line));
    if (line.sender) Get<IconPlayerHead>("HeroIcon")->Init(*line.sender);
    Ref<TextField> content = Get<TextField>("content");
    Ref<Object> bubble = Get("talkBg");
    // Taken before the bubble is resized. The right edge is where the player's own bubble is put
    // back to, so it stays in place however often the row is used again.
    float right = bubble->X() + bubble->Width(), margin = content->Y() - bubble->Y();
    Vec2 words = Write(*content, WordsOf(line), 259);
    // The words get 44 more in width, but the bubble is at least 72 wide: 20 gives 72, 100 gives
    // 144.
    bubble->SetSize(std::max(words.x + 44, 72.f), words.y + margin * 2);
    // The player's own words stand at the right edge.
    if (ItemName() == "ChatRightItem") {
        bubble->SetX(right - bubble->Width());
        content->SetX(bubble->X() + 18);
    }
    // The second page is only for the player's own lines in a private conversation.
    GetController("align")->SetIndex(line.fromMe && line.channel == ChatChannel::Private);
    SetHeight(std::max(bubble->Y() + bubble->Height() + 10, 92.f));
}

void ChatSystemTalkItem::Show(const ChatLine& line) {
    Ref<TextField> content = Get<TextField>("content");
    Vec2 words = Write(*content, WordsOf(*line), 400);
    Get("back")->SetSize(words.x + (IsFramed(*line) ? 82 : 20), words.y + 16);
    SetHeight(words.y + 24);
    GetController("systemType")->SetIndex(IsFramed(*line));
    // The tap holds the ChatLine itself, since the list of lines may have changed by then. The
    // other branch clears the tap that a reused row may still have.
    if (line->channel == ChatChannel::System && line->kind == ChatMessage::TableLine) SetClick([line] { OnSystemLine(*line); });
    else SetClick(nullptr);
}

void ChatSystemTalkItem::OnSystemLine(const ChatMessage& line) {
    int id = line.TableId();
    // The parameters are read by position, so their count is checked first: hero, star level and
    // level here; for 2001 the room comes first.
    if (id >= 1001 && id <= 1003 && line.params.size() == 3) {
        GameMessage::HeroInfo hero;
        hero.set_config_id(Number(line.params[0]));
        hero.set_star_level(Number(line.params[1]));
        hero.set_level(Number(line.params[2]));
        ItemBriefInfo brief = ItemBriefInfo::Create(hero.config_id(), 1);
        Tips::ShowHeroAndCardTip(new HeroItemData(brief, hero));
    } else if (id == 2001 && line.params.size() > 1) {
        if (OwnTeamRoom()) return UIManager::Instance()->ShowPopWarningByIndex("CHAT_INTEAM");
        int64_t room = 0;
        // A room's number has 64 bits, too many for Number. Text that can't be read leaves 0, and
        // no request is sent.
        std::from_chars(line.params[0].data(), line.params[0].data() + line.params[0].size(), room);
        if (room) SendMsgPreRoomEnter(room);
    }
}

void ChatPlayerItem::Show(const ServerChatData::Partner& partner, bool inFriendList, bool chosen) {
    const PlayerBrief& player = partner.player;
    Get<IconPlayerHead>("HeroIcon")->Init(player);
    Get("name")->SetText(player.name);
    GetController("Friend")->SetIndex(ServerData<ServerFriendList>().IsFriend(player.guid));
    // Only the recent list can drop somebody; in the friend list the button is hidden.
    Get("Del")->SetVisible(!inFriendList);
    Get("Del")->SetClick([guid = player.guid] { ServerData<ServerChatData>().DeleteRecent(guid); });
    Get("Add")->SetClick([guid = player.guid] { SendMsgApplyFriend(guid); });
    // Any status not named here gives 0.
    int state = player.status == GameMessage::PLAYER_ONLINE     ? 1
                : player.status == GameMessage::PLAYER_FIGHTING ? 2
                : player.status == GameMessage::PLAYER_IN_ROOM  ? 3
                                                                : 0;
    GetController("Onlinestate")->SetIndex(state);
    GetController("choice")->SetIndex(chosen);
    GetController("redPoint")->SetPage(partner.redPoint ? "show" : "hide");
}

}  // namespace Orvane
