#pragma once

#include <functional>
#include <memory>
#include <optional>

#include "data/room/shared_choice.h"
#include "toolkit/component.h"

namespace Orvane {

class EnemyPanel;
class HeroPicker;
class TeamBoard;
class UnitPicker;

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
    void Take(const GameMessage::GameMessage_RCUpdateSelectHeroInfoRET& push);
    void OnPush(EventArgs* args);
    /// The players' names have come, or what is played.
    void OnRoom();
    void Update();
    const SharedChoice& Choice() const { return choice; }

private:
    template <class T = Object>
    Ref<T> Get(std::string_view path) const {
        return pane->Get<T>(path);
    }
    void ShowLevel();
    void ShowTeam();
    void ShowPlayers();

    bool MayChange(int place) const;
    void OnPlace(int place);
    void OnPicked();
    void OnHeroes() { pane->GetController("choose")->SetPage("heroes"); }
    void OnEnemies() { pane->GetController("choose")->SetPage("enemies"); }
    void Put(int place, int64_t unit);
    void OnSelectTeam();
    void OnPrepared();
    void OnStart();
    /// This device remembers whom the player brought.
    void Remember() const;

    const Ref<Component> pane;
    SharedChoice choice;
    int instanceId = 0, levelId = 0, shownSeconds = -1;
    bool drawn = false, expecting = false;
    std::unique_ptr<TeamBoard> board;
    std::unique_ptr<EnemyPanel> enemies;
    std::unique_ptr<HeroPicker> heroes;
    std::unique_ptr<UnitPicker> leaders, beasts;
};

}  // namespace Orvane
