#pragma once

#include <array>
#include <deque>
#include <map>
#include <vector>

#include "data/social/chat_message.h"
#include "data/social/user_chat_data.h"

namespace Orvane {

class MessageDispatcher;

namespace GameMessage {
class GameMessage_GCChatRET;
class guildHistory;
}  // namespace GameMessage

/// All that is said: the channels, the horns that wait for their turn, and the player's private conversations.
class ServerChatData {
public:
    using Lines = std::deque<ChatLine>;

    /// Somebody whom the player has met in a chat, or is about to talk to.
    struct Partner {
        PlayerBrief player;
        bool redPoint = false;  ///< something from him hasn't been looked at
        int64_t lastChatTime = 0;
    };

    ServerChatData();
    ~ServerChatData() { history.SaveNow(); }
    static void Register(MessageDispatcher& dispatcher);
    /// Each frame.
    void Update();

    /// Of a public channel, the oldest first. The latest few hundred are kept.
    const Lines& Channel(ChatChannel channel) const { return channels[static_cast<size_t>(channel)]; }
    const Lines& AllMsgExceptPrivate() const { return everything; }
    const Lines& Conversation(int64_t partner) const;

    /// The horn line on the screen; the next one takes its place when none is.
    ChatLine GetHornData();

    void SetChatPlayerData(const PlayerBrief& player) { people[player.guid].player = player; }
    const Partner* GetChatPlayerData(int64_t guid) const;
    void SetRedPointState(int64_t guid, bool show);
    /// Who has written last and isn't read yet; 0 when all is read.
    int64_t LastUnread() const;
    bool HasUnread() const { return LastUnread() != 0; }
    /// With whom the player talked lately: who is online first, among them the last one. Before them stands whom he is about to
    /// talk to for the first time.
    std::vector<const Partner*> RecentlyList() const;
    std::vector<const Partner*> Friends() const;
    void AddTempPlayer(int64_t guid);
    bool RemoveTempPlayer();
    void DeleteRecent(int64_t guid);

    /// At the beginning of the game, and for another player anew.
    void Restore(int64_t playerGuid);
    void AddChatMsg(const GameMessage::guildHistory& history);
    void InviteToTeam();

    static bool IsChatOpen();
    static bool IsInGuild();
    /// Half of a horn's length, in UTF-16 units.
    static int LongestLine();

    bool known = false;     ///< the lines that the server kept for the player have come
    std::string DraftText;  ///< what the player hadn't sent when the window closed
    int64_t LastSendWorldTime = 0, LastSendPersonTime = 0;

private:
    void Add(const GameMessage::GameMessage_GCChatRET& reply);
    void Add(ChatChannel channel, const ChatLine& line);
    void AddPrivate(int64_t partner, const ChatLine& line);
    void AddHorn(const ChatLine& line);
    /// Strangers may write unless the player has said no.
    static bool MayWrite(int64_t guid);
    void Meet(const PlayerBrief& partner);
    template <class Guids, class States>
    void SetRecent(const Guids& guids, const States& states);
    void OnPlayMarquee(EventArgs* args);
    void OnPreRoomCreated() { lastInvitation = 0; }

    std::array<Lines, 4> channels;
    Lines everything, horns;
    std::map<int64_t, Lines> conversations;
    std::map<int64_t, Partner> people;
    std::vector<int64_t> recent;  ///< the latest first
    int64_t guest = 0;            ///< no partner yet
    ChatLine horn;                ///< on the screen
    float countDown = 0;
    int64_t lastInvitation = 0, restoredFor = 0;
    UserChatData history;
    EventScope events;
};

}  // namespace Orvane
