#pragma once

#include <string>
#include <vector>

#include "data/room/room_requests.h"
#include "data/team/team_draft.h"

namespace Orvane {

namespace GameMessage {
class GameMessage_RCUpdateSelectHeroInfoRET;
class TeamDetailInfo;
}  // namespace GameMessage

/// Several players put one team together before their fight. Each fills places of his own, the leader of the room also chooses the
/// leader and the god beast. A room server merges what they choose, and tells everybody at each change and once a second.
class SharedChoice {
public:
    struct Player {
        int64_t guid = 0;
        bool ready = false;
    };
    /// Heroes' places, without the last.
    struct Places {
        int begin = Team::NORMAL_HERO_POS, end = Team::MAX_TEAMMATE;
        bool Has(int place) const { return begin <= place && place < end; }
    };
    /// Whose they are: the leader of the room is player 0.
    static Places PlacesOf(int player, int players);
    /// The same for all places; whoever leads also chooses the leader and the god beast.
    static bool IsPlaceOf(int place, int player, int players, bool leads);
    /// Everybody in a team by his place, as others see him.
    static std::vector<TeamGuest> GuestsOf(const GameMessage::TeamDetailInfo& detail);
    /// Whom a player brings who hasn't chosen yet: his main team, with somebody to lead it.
    static Team DefaultTeam();

    /// `players` in the order of their places, the leader first. `leads` is the player himself.
    /// `newRules` are the fight's own.
    void Begin(const BattleRoom& newRoom, const std::vector<int64_t>& newPlayers, bool leads, const TeamSeats& newRules = {});
    /// What the room server says.
    struct News {
        bool team = false, players = false;
    };
    News Take(const GameMessage::GameMessage_RCUpdateSelectHeroInfoRET& push);

    const BattleRoom& Room() const { return room; }
    const std::vector<Player>& Players() const { return players; }
    bool Leads() const { return leads; }
    bool IsReady() const;
    bool OthersAreReady() const;
    int SecondsLeft() const;

    /// The own heroes, and over them those of the others, as guests.
    const TeamDraft& Draft() const { return draft; }
    bool Owns(int place) const;
    bool HasChosen() const;

    // What the player does. The room hears it at once.
    /// False in places of others.
    bool Put(int place, int64_t unit);
    /// The first heroes of a team take the own places. The team itself stays as it is.
    void Offer(const Team& team);
    void SetReady(bool ready) const;

private:
    int OwnNumber() const;
    void ShowPartners();
    bool Differs() const;

    BattleRoom room;
    std::vector<Player> players;
    bool leads = false;
    TeamSeats rules;
    TeamDraft draft;
    std::vector<TeamGuest> shown;  ///< who stands where, as the room server says
    std::string lastTeam;          ///< as it came last, to see what changes
    int patience = 0;              ///< so many messages may have left before the room knew the last choice
    double endsAt = 0;             ///< on the machine's clock
};

}  // namespace Orvane
