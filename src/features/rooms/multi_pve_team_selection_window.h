#pragma once

#include <memory>

#include "data/room/shared_choice.h"
#include "ui/smart_res_window.h"

namespace Orvane {

class EnemyPanel;
class MessageDispatcher;
class SharedTeam;

/// The fight that a team chooses its heroes for.
struct SharedChoiceArgs final : WinPageArgs {
    BattleRoom room;
    std::vector<int64_t> players;  ///< the leader first; none when the player comes back, and the room will tell
    int instanceId = 0, levelId = 0;
    bool leads = false;
    std::shared_ptr<const GameMessage::GameMessage_RCUpdateSelectHeroInfoRET> state;  ///< what had been chosen before
};

/// A team of several players chooses its heroes: each sees at once what the others do, and the leader begins the fight.
class MultiPVETeamSelectionWindow final : public PageWindow {
public:
    MultiPVETeamSelectionWindow();
    ~MultiPVETeamSelectionWindow() override;
    static void Register(MessageDispatcher& dispatcher);

    WindowPage SelfPage() const override { return WindowPage::MultiPVETeamSelectionWindow; }
    void InitData(EventArgs* args) override;
    bool OnReconnectFinish() override;

protected:
    void OnInit() override;
    void OnShown() override;
    void Update() override;

private:
    void ShowLevel();
    void ShowTeams();
    void OnPush(EventArgs* args);
    void OnRoom();

    void OnHeroes() { Pages("choose")->SetPage("heroes"); }
    void OnEnemies() { Pages("choose")->SetPage("enemies"); }
    void OnSelectTeam(EventContext& context);
    void OnPrepared();
    void OnStart();
    void OnClose();

    int instanceId = 0, levelId = 0;
    std::unique_ptr<SharedTeam> team;
    std::unique_ptr<EnemyPanel> enemies;
};

}  // namespace Orvane
