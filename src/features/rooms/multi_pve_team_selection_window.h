#pragma once

#include <memory>
#include <set>

#include "data/room/shared_choice.h"
#include "ui/smart_res_window.h"

namespace Orvane {

class EnemyPanel;
class HeroPicker;
class MessageDispatcher;
class TeamBoard;
class UnitPicker;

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
    void ShowTeam();
    void ShowPlayers();
    void Take(const GameMessage::GameMessage_RCUpdateSelectHeroInfoRET& push);
    void OnPush(EventArgs* args);
    void OnRoom();

    bool MayChange(int place) const;
    void OnPlace(int place);
    void OnPicked();
    void OnHeroes() { Pages("choose")->SetPage("heroes"); }
    void OnEnemies() { Pages("choose")->SetPage("enemies"); }
    void Put(int place, int64_t unit);
    void OnSelectTeam(EventContext& context);
    void OnPrepared();
    void OnStart();
    void OnClose();

    SharedChoice choice;
    int instanceId = 0, levelId = 0, shownSeconds = -1;
    bool drawn = false, expecting = false;
    std::unique_ptr<TeamBoard> board;
    std::unique_ptr<EnemyPanel> enemies;
    std::unique_ptr<HeroPicker> heroes;
    std::unique_ptr<UnitPicker> leaders, beasts;
};

}  // namespace Orvane
