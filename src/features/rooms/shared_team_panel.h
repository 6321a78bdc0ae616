#pragma once

#include <functional>
#include <memory>
#include <optional>

#include "data/room/shared_choice.h"
#include "toolkit/component.h"

namespace Orvane {

class EnemyPanel;
class SharedTeam;

/// The fight that a team chooses its heroes for.
struct SharedChoiceArgs final : WinPageArgs {
    BattleRoom room;
    std::vector<int64_t> players;  ///< the leader first; none when the player comes back, and the room will tell
    int instanceId = 0, levelId = 0;
    bool leads = false;
    std::optional<Team> team;                                                         ///< whom the player offers first; else his main team
    std::shared_ptr<const GameMessage::GameMessage_RCUpdateSelectHeroInfoRET> state;  ///< what had been chosen before
};

/// A team of several players chooses its heroes: each sees at once what the others do, and the leader begins the fight.
class SharedTeamPanel {
public:
    /// Runs what a tap does by its name, so that scripts may take its place.
    using Step = std::function<void(std::string_view name, const std::function<void()>& body)>;
    SharedTeamPanel(Ref<Component> pane, const Step& step);
    ~SharedTeamPanel();

    void Begin(const SharedChoiceArgs& fight);
    /// What the room says.
    void OnPush(EventArgs* args);
    /// The players' names have come, or what is played.
    void OnRoom();
    void Update();
    const SharedChoice& Choice() const;

private:
    void ShowLevel();
    void ShowTeams();
    void OnHeroes() { pane->GetController("choose")->SetPage("heroes"); }
    void OnEnemies() { pane->GetController("choose")->SetPage("enemies"); }
    void OnSelectTeam();
    void OnPrepared();
    void OnStart();
    /// This device remembers whom the player brought.
    void Remember() const;

    const Ref<Component> pane;
    int instanceId = 0, levelId = 0;
    std::unique_ptr<SharedTeam> team;
    std::unique_ptr<EnemyPanel> enemies;
};

}  // namespace Orvane
