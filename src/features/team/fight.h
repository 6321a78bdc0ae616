#pragma once

#include <string>

#include "data/team/team_args.h"

namespace Orvane {

class TeamDraft;
struct LevelInfoData;

/// A fight that a team is prepared for: what it costs, and how the server is asked for it.
struct Fight {
    SceneTypeEnum sceneType = SceneTypeEnum::Normal;
    int levelId = 0;
    int instanceId = 0, difficulty = 0;  ///< of instances and of the tower
    bool raised = false;                 ///< more stamina for more reward

    const LevelInfoData* Level() const;
    int Physical() const;
    /// What its page is headed with.
    std::string Title() const;
    /// Whether the team becomes the player's main one, or fights only this time.
    enum class Keeps { Preset, Nothing };
    /// Asks for it, after the server has learned who fights. False when the stamina is short; the player has been told.
    bool Start(TeamDraft& draft, Keeps keeps = Keeps::Preset) const;
    /// The server takes the main team as it knows it, so it has to know this one.
    static void SendTeam(TeamDraft& draft);
    /// For the next fight only: the player's own teams stay as they are.
    static void SendTeamOnce(const TeamDraft& draft);
    /// Who fought last in one kind of fight; empty where the main team always goes.
    std::string LocalTeamKey() const;

private:
    void Request(const TeamDraft& draft) const;
};

}  // namespace Orvane
