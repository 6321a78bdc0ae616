#pragma once

#include <array>
#include <cstdint>
#include <deque>
#include <functional>
#include <map>
#include <string>
#include <utility>

namespace Orvane {

class MessageDispatcher;

namespace GameMessage {
class TeamDetailInfo;
class TeamInfo;
}  // namespace GameMessage

enum class TeamTag { None = 0, One = 1, Two = 2, Three = 3, Four = 4, PvcDefense = 5 };

/// A leader, a god beast and four heroes, by their guids; 0 leaves a place empty.
struct Team {
    static constexpr int MAX_TEAMMATE = 6, LEADER_POS = 0, GODBEAST_POS = 1, NORMAL_HERO_POS = 2;

    TeamTag tag = TeamTag::None;
    std::string name;
    std::array<int64_t, MAX_TEAMMATE> heroes{};

    Team() = default;
    explicit Team(const GameMessage::TeamInfo& info);
    GameMessage::TeamInfo Info() const;
    bool operator==(const Team&) const = default;
    int HeroCount() const;  ///< without leader and god beast
};

/// The player's four teams and the arena's defence, as the client edits them, and as the server has confirmed them.
class ServerTeamData {
public:
    static void Register(MessageDispatcher& dispatcher);

    const Team* GetTeamInfoByTag(TeamTag tag) const;
    const Team* GetServerTeamInfoByTag(TeamTag tag) const;
    void UpdateTeam(const Team& team) { dicTeam[team.tag] = team; }
    void UpdateServerTeam(const Team& team) { serverTeamInfos[team.tag] = team; }
    using Answer = std::function<void(bool accepted)>;
    /// Stores the team and sends it. What the server refuses is taken back. The answer doesn't come when the connection is lost.
    void Submit(const Team& team, Answer answer = nullptr);
    /// Who fights from now on, once the server agrees. It is told only what it doesn't know yet.
    void ChooseMainTeam(TeamTag tag);
    /// The main team, or the one that the server has still to agree to.
    TeamTag NextMainTeam() const { return chosen.empty() ? curTeamTag : chosen.back(); }
    /// Gives it somebody to lead it and a god beast: those of the first team, or else the player's first.
    void Complete(Team& team) const;
    /// A team with whole units, which are updated too. It keeps the name that the player gave it.
    void UpdataTeamDetailInfo(const GameMessage::TeamDetailInfo& detail);
    /// Only how its units are now, not who stands where.
    static void UpdateUnits(const GameMessage::TeamDetailInfo& detail);
    /// A hero is gone: its places are empty.
    void RemoveHero(int64_t guid);
    bool IsInTeam(int64_t guid) const;
    /// The first team gets a name in the player's language, once.
    void FirstTimeChangeOneTeamName();
    int GetOneTeamLeaderConfigID() const;
    /// Who fought last in one kind of fight, as this device remembers it; empty places for those who are gone.
    static Team GetLocalTeam(const std::string& key);
    static std::string DefaultName(TeamTag tag);

    TeamTag curTeamTag = TeamTag::One;  ///< the main team

private:
    void CheckTeamMsg();

    std::map<TeamTag, Team> dicTeam, serverTeamInfos;
    // Answers name no team; they come in the order of the questions.
    std::deque<std::pair<Team, Answer>> submitted;
    std::deque<TeamTag> chosen;
    bool noneChosen = false;  ///< the server knows no main team yet
};

}  // namespace Orvane
