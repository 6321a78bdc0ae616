/*
 * Turns chat replies, guild events and marquees into shared ChatLines, files them and posts events
 * about them. Public lines go to their channel and to one combined list, horns queue for the
 * screen, and private lines go by the partner's guid to a conversation, the saved history and the
 * recent partners. `people` holds what is known of a player, while `recent` only orders guids, so
 * a guid without an entry in `people` isn't listed. Restore loads the history for one player, and
 * Update has to run each frame for saving and for the horns' time.
 */
#include "data/social/server_chat_data.h"

#include <algorithm>
#include <charconv>
#include <tuple>

#include "data/constant_table.h"
#include "data/item/server_bag_data.h"
#include "data/localized_data_tool.h"
#include "data/script_values.h"
#include "data/server_data.h"
#include "data/server_data_manager.h"
#include "data/social/guild_tables.h"
#include "data/social/marquee_args.h"
#include "data/social/server_friend_list.h"
#include "data/social/social_requests.h"
#include "data/social/social_tables.h"
#include "data/time_data_tool.h"
#include "engine/game_engine.h"
#include "engine/network/message_dispatcher.h"
#include "platform/clock.h"
#include "platform/log.h"
#include "protocol/social.pb.h"

namespace Orvane {

using namespace GameMessage;

namespace {

constexpr size_t mostLines = 300;

// The 301st line pushes out the oldest. Lines are shared pointers, so one dropped here lives on in
// the other lists that hold it.
void Append(ServerChatData::Lines& lines, const ChatLine& line) {
    lines.push_back(line);
    if (lines.size() > mostLines) lines.pop_front();
}

void Post(MessageDefine event, EventArgsPtr args = nullptr) {
    EventSystem::Instance()->PostEvent(event, std::move(args));
}

ServerChatData& Chat() {
    return ServerData<ServerChatData>();
}

}  // namespace

// The whole text has to be a number that fits an int: "3004" gives 3004, while "12a", an empty
// text or an overflow gives 0.
int ChatMessage::TableId() const {
    int id = 0;
    auto [end, error] = std::from_chars(content.data(), content.data() + content.size(), id);
    return error == std::errc() && end == content.data() + content.size() ? id : 0;
}

ServerChatData::ServerChatData() {
    events.On(MessageDefine::PlayMarquee, this, &ServerChatData::OnPlayMarquee, "ServerChatData.OnPlayMarquee");
    // A new room resets the time of the last invitation, so InviteToTeam needn't wait for it.
    events.On(MessageDefine::OnPreRoomCreateRET, this, &ServerChatData::OnPreRoomCreated, "ServerChatData.OnPreRoomCreateRET");
}

void ServerChatData::Register(MessageDispatcher& dispatcher) {
    dispatcher.ComeUnasked<GameMessage_GCChatRET>();
    dispatcher.On(
        [](const GameMessage_GCChatRET& reply) {
            if (reply.result() != 0) return ServerDataManager::ShowError(reply.result());
            // The bag comes first, so whoever hears of the new line finds the items already up to
            // date.
            ServerData<ServerBagData>().SetItems(reply.items());
            Chat().Add(reply);
        },
        "GameMessageDispatcher.OnGCChatRET");
    dispatcher.On(
        [](const GameMessage_GCGetPrivateChatRecordRET& reply) {
            if (reply.result() != 0) return ServerDataManager::ShowError(reply.result());
            Chat().known = true;
            for (const PrivateChatRecord& record : reply.chatdata()) {
                if (!record.has_player() || !MayWrite(record.player().guid())) continue;
                // `fromMe` stays false, so AddPrivate marks the sender as unread.
                ChatMessage line{.channel = ChatChannel::Private, .content = record.content(), .privateGuid = OwnGuid()};
                line.sender = BriefOf(record.player());
                // Has to come before AddPrivate, which gives no red point and no place among the
                // recent to a guid that isn't in `people`.
                Chat().SetChatPlayerData(*line.sender);
                Chat().AddPrivate(line.sender->guid, std::make_shared<ChatMessage>(line));
            }
            // One event for the whole batch instead of one for each line.
            if (reply.chatdata_size() > 0) Post(MessageDefine::OnRecvPrivateRecord);
        },
        "GameMessageDispatcher.OnGCGetPrivateChatRecordRET");
    dispatcher.On(
        [](const GameMessage_GCGetPrivateRecordRET& reply) {
            if (reply.result() != 0) return ServerDataManager::ShowError(reply.result());
            Chat().SetRecent(reply.recently(), reply.rstatus());
            Post(MessageDefine::OnRecvPrivateData);
        },
        "GameMessageDispatcher.OnGCGetPrivateRecordRET");
    dispatcher.On(
        [](const GameMessage_GCDeletePrivateRecordRET& reply) {
            if (reply.result() != 0) return ServerDataManager::ShowError(reply.result());
            Chat().SetRecent(reply.recently(), reply.rstatus());
            Post(MessageDefine::OnRefreshRecentlyRecord);
        },
        "GameMessageDispatcher.OnDeletePrivateRecordRET");
    dispatcher.On(
        [](const GameMessage_GCSendCreateTeamSystemChatRET& reply) {
            if (reply.result() != 0) return ServerDataManager::ShowError(reply.result());
            if (ServerDataManager::showText) ServerDataManager::showText(LocalizedDataTool::GetString("CHAT_AFTER_SEND_TEAM"));
        },
        "GameMessageDispatcher.OnGCSendCreateTeamSystemChatRET");
}

// With `friendSwitch` on anybody may write, otherwise friends. The player's own guid passes too,
// or his own private lines would be dropped when they come back from the server.
bool ServerChatData::MayWrite(int64_t guid) {
    const GameEngine* engine = GameEngine::Instance();
    if (!engine || engine->clientData.friendSwitch || guid == OwnGuid()) return true;
    // Nothing is thrown away before the server has told who the friends are.
    const auto& friends = ServerData<ServerFriendList>();
    return !friends.known || friends.IsFriend(guid);
}

// Fills the line completely before filing it, because the lists share it as const. A private line
// without a sender, or from somebody who may not write, ends here without an event.
void ServerChatData::Add(const GameMessage_GCChatRET& reply) {
    auto line = std::make_shared<ChatMessage>();
    line->channel = static_cast<ChatChannel>(reply.chattype());
    line->kind = line->channel == ChatChannel::System ? ChatMessage::TableLine : ChatMessage::Ordinary;
    line->content = reply.content();
    line->preRoomId = reply.preroomid();
    line->privateGuid = reply.privateguid();
    line->params = {reply.params().begin(), reply.params().end()};
    if (reply.has_playerinfo()) {
        line->sender = BriefOf(reply.playerinfo());
        line->guildRole = line->channel == ChatChannel::Guild && reply.playerinfo().guildguid() ? reply.playerinfo().guildrole() : 0;
        line->fromMe = line->sender->guid == OwnGuid();
        // Refreshes only those already met, so that strangers in the public channels don't fill
        // the map.
        if (auto known = people.find(line->sender->guid); known != people.end()) known->second.player = *line->sender;
    }
    switch (line->channel) {
        case ChatChannel::System: {
            Add(ChatChannel::System, line);
            // Text that is no number looks up id 0; without a row the line stays in the system
            // channel.
            const SystemChatTableData* row = Tables::Get<SystemChatDataSet>().SystemChatList.Find(line->TableId());
            for (int other : row ? row->showchannel : std::vector<int>()) {
                // Append instead of Add, since `everything` has the line already. With showchannel
                // 1, 3 and 5 it goes to World, Guild and the horns, yet stands once in
                // `everything`.
                if (other >= 1 && other <= 3) Append(channels[static_cast<size_t>(other)], line);
                // A horn of the game itself takes its time, but nobody sees it.
                if (other == static_cast<int>(ChatChannel::Horn)) AddHorn(line);
            }
            break;
        }
        case ChatChannel::World:
        case ChatChannel::Team:
        case ChatChannel::Guild: Add(line->channel, line); break;
        case ChatChannel::Private:
            if (!line->sender) return;
            if (!MayWrite(line->sender->guid)) return LogSystem::Debug("drop msg {0}", line->content);
            if (!line->fromMe) SetChatPlayerData(*line->sender);
            // Files the line under the other person. When player 10 writes to 20, the sender is 10
            // and privateGuid is 20, so it goes to 20, where the answers of 20 go as well.
            AddPrivate(line->fromMe ? line->privateGuid : line->sender->guid, line);
            break;
        case ChatChannel::Horn: AddHorn(line); break;
        default: break;
    }
    Post(MessageDefine::OnRevcChat, std::make_shared<ChatArgs>(line));
}

void ServerChatData::Add(ChatChannel channel, const ChatLine& line) {
    Append(channels[static_cast<size_t>(channel)], line);
    Append(everything, line);
}

void ServerChatData::AddChatMsg(const guildHistory& event) {
    auto line = std::make_shared<ChatMessage>();
    line->channel = ChatChannel::Guild;
    line->kind = ChatMessage::GuildEvent;
    // Type 4 becomes "3004", which TableId reads back as the number of the table's line.
    line->content = std::to_string(event.type() + 3000);
    line->params = {event.parameters().begin(), event.parameters().end()};
    constexpr int newRole = 4;
    // Here the last parameter is a role's number. It is replaced by the role's title, or by
    // nothing when the role is unknown.
    if (event.type() == newRole && !line->params.empty()) {
        const auto* role = Tables::Get<GuildDataSet>().GetGuildPowerConfigDataTable(std::atoi(line->params.back().c_str()));
        line->params.back() = role ? role->title : "";
    }
    Add(ChatChannel::Guild, line);
    Post(MessageDefine::OnRevcChat, std::make_shared<ChatArgs>(line));
}

// The content is the text itself and no table number, hence the kind Notice. World gets the line
// by Append, so that the combined list holds it once.
void ServerChatData::OnPlayMarquee(EventArgs* args) {
    auto* notice = As<MarqueeArgs>(args);
    if (!notice) return;
    auto line = std::make_shared<ChatMessage>();
    line->kind = ChatMessage::Notice;
    line->content = notice->data.content;
    Add(ChatChannel::System, line);
    Append(channels[static_cast<size_t>(ChatChannel::World)], line);
    Post(MessageDefine::OnRevcChat, std::make_shared<ChatArgs>(line));
}

// --- Private conversations

const ServerChatData::Lines& ServerChatData::Conversation(int64_t partner) const {
    // One empty list for all who have none, so that a reference can be returned without making an
    // entry.
    static const Lines none;
    auto found = conversations.find(partner);
    return found == conversations.end() ? none : found->second;
}

// The line is kept for any guid, but only somebody in `people` other than the player himself moves
// up among the recent.
void ServerChatData::AddPrivate(int64_t guid, const ChatLine& line) {
    Append(conversations[guid], line);
    history.AddChatMessage(guid, *line);
    auto partner = people.find(guid);
    if (partner == people.end() || guid == OwnGuid()) return;
    Meet(partner->second.player);
    // A line of the player's own leaves the red point as it was; one from the partner sets it.
    partner->second.redPoint = !line->fromMe || partner->second.redPoint;
    partner->second.lastChatTime = TimeDataTool::GetCurrentTimeAsLong();
}

void ServerChatData::Meet(const PlayerBrief& partner) {
    history.AddChatPlayerData(partner);
    // Erasing first keeps each guid single: 5, 8, 3 becomes 3, 5, 8 after a line with 3.
    std::erase(recent, partner.guid);
    recent.insert(recent.begin(), partner.guid);
    if (guest == partner.guid) guest = 0;
}

const ServerChatData::Partner* ServerChatData::GetChatPlayerData(int64_t guid) const {
    auto found = people.find(guid);
    return found == people.end() ? nullptr : &found->second;
}

void ServerChatData::SetRedPointState(int64_t guid, bool show) {
    if (auto found = people.find(guid); found != people.end()) found->second.redPoint = show;
}

int64_t ServerChatData::LastUnread() const {
    // Starting at -1 lets an unread partner with time 0 count. Of equal times the lowest guid
    // wins, as the map runs upwards.
    int64_t last = 0, when = -1;
    for (const auto& [guid, partner] : people)
        if (partner.redPoint && partner.lastChatTime > when) last = guid, when = partner.lastChatTime;
    return last;
}

// The pointers lead into `people`. They stay valid while others are added, but not after Restore
// clears the map for another player.
std::vector<const ServerChatData::Partner*> ServerChatData::RecentlyList() const {
    std::vector<const Partner*> list;
    for (int64_t guid : recent)
        if (const Partner* partner = GetChatPlayerData(guid)) list.push_back(partner);
    std::ranges::stable_sort(list, [](const Partner* a, const Partner* b) {
        // Smaller ranks stand first, hence the minus signs: the higher status, then, for those
        // online, the later chat and the higher level. Others of equal status tie, and the stable
        // sort leaves them in the order of `recent`.
        auto rank = [](const Partner& one) {
            bool online = one.player.status == PLAYER_ONLINE;
            return std::tuple(-one.player.status, online ? -one.lastChatTime : 0, online ? -one.player.level : 0);
        };
        return rank(*a) < rank(*b);
    });
    if (const Partner* first = guest ? GetChatPlayerData(guest) : nullptr) list.insert(list.begin(), first);
    return list;
}

std::vector<const ServerChatData::Partner*> ServerChatData::Friends() const {
    std::vector<const Partner*> list;
    for (const FriendPtr& one : ServerData<ServerFriendList>().friendList) {
        // Makes an entry for a friend who has none yet, which is why const is cast away. An
        // existing one keeps its red point and time.
        Partner& partner = const_cast<ServerChatData*>(this)->people[one->Guid()];
        partner.player = one->Brief();
        list.push_back(&partner);
    }
    std::ranges::stable_sort(list, [](const Partner* a, const Partner* b) { return a->player.status > b->player.status; });
    return list;
}

void ServerChatData::AddTempPlayer(int64_t guid) {
    const Partner* partner = GetChatPlayerData(guid);
    if (!partner || guid == OwnGuid()) return;
    // Somebody in `recent` already has a place and would be listed twice as a guest. Choosing him
    // also drops an earlier guest.
    guest = std::ranges::find(recent, guid) == recent.end() ? guid : 0;
    history.AddChatPlayerData(partner->player);
}

bool ServerChatData::RemoveTempPlayer() {
    // True only when there was a guest, so the caller can tell whether the list has changed.
    return std::exchange(guest, 0) != 0;
}

void ServerChatData::DeleteRecent(int64_t guid) {
    // A guest stands only in this object and can go at once. For others the server is asked, and
    // its reply brings the new list to SetRecent.
    if (guid != guest) return SendDeleteRecentRecord(guid);
    guest = 0;
    Post(MessageDefine::OnRefreshRecentlyRecord);
}

template <class Guids, class States>
void ServerChatData::SetRecent(const Guids& guids, const States& states) {
    // The server's list replaces the old one. Each guid is put in front, so 7, 8, 9 ends as 9, 8,
    // 7.
    const auto before = std::exchange(recent, {});
    std::set<int64_t> known;
    for (int i = 0; i < guids.size(); ++i) {
        int64_t guid = guids.Get(i);
        if (guid == OwnGuid()) continue;
        // The partner's data comes from the saved history, so Restore has to load it before this
        // list arrives; a guid that isn't there is skipped.
        auto saved = history.partners.find(guid);
        if (saved == history.partners.end()) {
            LogSystem::Warn("not find recently chat data guid {0}", guid);
            continue;
        }
        // Somebody already in `people` keeps his red point and time; only his status is renewed.
        Partner& partner = people.try_emplace(guid, Partner{saved->second}).first->second;
        if (i < states.size()) partner.player.status = states.Get(i);
        recent.insert(recent.begin(), guid);
        known.insert(guid);
        if (guest == guid) guest = 0;
    }
    // The guest isn't in the server's list and would otherwise be left out of the partners to
    // keep.
    if (guest) known.insert(guest);
    // Whoever is struck off has nothing to say any more.
    for (int64_t guid : before)
        if (!known.contains(guid)) SetRedPointState(guid, false);
    history.KeepPartners(known);
}

// A second call for the same player does nothing, and the first one keeps what has come before it.
// For another player the old history is saved before it is replaced.
void ServerChatData::Restore(int64_t playerGuid) {
    if (playerGuid == restoredFor) return;
    if (restoredFor) {
        history.SaveNow();
        history = {};
        conversations.clear();
        people.clear();
        recent.clear();
        guest = 0;
        DraftText.clear();
    }
    restoredFor = playerGuid;
    history.Load(playerGuid);
    for (const auto& [guid, partner] : history.partners) {
        if (guid == playerGuid) continue;
        // Whoever was met before the loading keeps his newer entry and his place in `recent`; the
        // saved partners follow behind.
        people.try_emplace(guid, Partner{partner});
        if (std::ranges::find(recent, guid) == recent.end()) recent.push_back(guid);
        auto kept = history.lines.find(guid);
        if (kept == history.lines.end()) continue;
        // The file's lines and what has come meanwhile, in one piece.
        Lines& conversation = conversations[guid];
        conversation.clear();
        for (const ChatMessage& line : kept->second) conversation.push_back(std::make_shared<ChatMessage>(line));
    }
}

// --- Horns

void ServerChatData::AddHorn(const ChatLine& line) {
    // Goes into the queue even when the screen is free, as GetHornData takes from there. If
    // horn_time_shortest were 3, a horn with 8 seconds left would be cut to 3, and one with 2 left
    // would keep its 2.
    horns.push_back(line);
    // Whoever is heard makes room when others wait.
    if (horn) countDown = std::min(countDown, ConstantDataTool::GetFloatVal("horn_time_shortest"));
    else GetHornData();
    Post(MessageDefine::OnRefreshHorn);
}

// More than a getter: with no horn on the screen it takes the next from the queue and starts its
// time. Null when none waits.
ChatLine ServerChatData::GetHornData() {
    if (horn || horns.empty()) return horn;
    horn = horns.front();
    horns.pop_front();
    // Asked after the pop, so it tells whether another horn waits behind this one.
    countDown = ConstantDataTool::GetFloatVal(horns.empty() ? "horn_time_longest" : "horn_time_shortest");
    return horn;
}

void ServerChatData::Update() {
    // Stands before the early return, so that saving goes on while no horn is shown.
    history.SaveChanges();
    if (!horn) return;
    countDown -= Clock::Delta();
    if (countDown > 0) return;
    // Only frees the screen; the next call of GetHornData takes whichever horn waits.
    horn = nullptr;
    Post(MessageDefine::OnRefreshHorn);
}

// --- Rules

bool ServerChatData::IsChatOpen() {
    auto* hub = ServerDataManager::Instance();
    // Without player data the chat is closed; reaching chat_level exactly is enough.
    return hub && hub->playerData.Exists() && hub->playerData.Level() >= ConstantDataTool::GetIntVal("chat_level");
}

bool ServerChatData::IsInGuild() {
    auto* hub = ServerDataManager::Instance();
    return hub && hub->playerData.IsInGuild();
}

int ServerChatData::LongestLine() {
    return ConstantDataTool::GetIntVal("top_number_of_horn") / 2;
}

void ServerChatData::InviteToTeam() {
    int64_t now = TimeDataTool::GetCurrentTimeAsLong();
    // The limit itself still refuses: if it were 10, a second try after 10 would show the text and
    // one after 11 would be sent.
    if (now - lastInvitation <= ConstantDataTool::GetIntVal("send_invitation")) {
        if (ServerDataManager::showText) ServerDataManager::showText(LocalizedDataTool::GetString("CHAT_TEAM"));
        return;
    }
    lastInvitation = now;
    SendTeamInvitation();
}

SCRIPT_VALUE(PlayerBrief, name, guid, guildid, portrait, portraitFrame, level, status)
SCRIPT_VALUE(ChatMessage, channel, kind, content, preRoomId, privateGuid, params, sender, guildRole, fromMe)
template <>
struct ScriptType<ChatLine> {
    // A null line is nil in scripts, both ways. Reading makes a new message, so a line that comes
    // back from a script isn't the same object as the one in the lists.
    static void Push(lua_State* state, const ChatLine& line) { line ? PushValue(state, *line) : lua_pushnil(state); }
    static ChatLine Read(lua_State* state, int index) {
        return lua_isnoneornil(state, index) ? nullptr : std::make_shared<ChatMessage>(ReadValue<ChatMessage>(state, index));
    }
};
SCRIPT_ARGS(ChatArgs, data)
SCRIPT_VALUE(MarqueeData, index, priority, content, repeatCount, repeatTimes, curRepeatTimes)
SCRIPT_ARGS(OpenChatWindowArgs, chatType, targetGuid)
SCRIPT_ARGS(MarqueeArgs, data)

}  // namespace Orvane
