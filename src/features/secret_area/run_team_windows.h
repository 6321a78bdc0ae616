#pragma once

#include <map>
#include <memory>

#include "data/secret_area/secret_area_args.h"
#include "data/team/team_args.h"
#include "ui/smart_res_window.h"

namespace Orvane {

class SharedTeam;
class TeamChoice;
struct TeamRoomTableData;

/// Teams for the way through the islands. Whoever goes there is remembered on this device, and the player's own teams stay as they are.
namespace RunTeam {
/// Who went there last, or the player's first team, with somebody to lead it.
Team Default();
/// Wounds count. Who has fallen rests, and who does somebody a favour is away.
TeamSeats Rules();
void Remember(const Team& team);
inline constexpr const char* savedAs = "200001";
}  // namespace RunTeam

/// The level that a way is chosen for.
struct SecretRunArgs final : EventArgs {
    int difficulty, name;
    explicit SecretRunArgs(const TeamRoomTableData& level);
};

/// Who goes there alone.
class SecretAreaSingleTeamSelectionWindow final : public EnforceWindow {
public:
    SecretAreaSingleTeamSelectionWindow();
    ~SecretAreaSingleTeamSelectionWindow() override;
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::SecretAreaSingleTeamSelectionWindow; }
    bool IsOpaqueFullScreen() override { return true; }
    void SetData(EventArgs* args) override;

protected:
    void OnInit() override;

private:
    void OnCloseButton() { CloseSelf(); }
    void OnStartButton();

    int diff = 0, curPhysical = 0;
    std::unique_ptr<TeamChoice> choice;
};

/// Several players put their team together. Opened with the answer that has brought them to the room.
class SecretAreaMultiTeamSelectionWindow final : public EnforceWindow {
public:
    SecretAreaMultiTeamSelectionWindow();
    ~SecretAreaMultiTeamSelectionWindow() override;
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::SecretAreaMultiTeamSelectionWindow; }
    bool IsOpaqueFullScreen() override { return true; }
    void SetData(EventArgs* args) override;
    void RegisterEvent() override;

protected:
    void OnInit() override;
    void Update() override;

private:
    void OnPush(EventArgs* args);
    void OnReadyButton();
    void OnStartButton();
    void OnCloseButton() { CloseSelf(); }

    std::unique_ptr<SharedTeam> team;
};

/// By a fire on the way, where the player may send others on from his places.
class SecretAreaRestRoomiTeamSelectionWindow final : public EnforceWindow {
public:
    SecretAreaRestRoomiTeamSelectionWindow();
    ~SecretAreaRestRoomiTeamSelectionWindow() override;
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::SecretAreaRestRoomiTeamSelectionWindow; }
    bool IsOpaqueFullScreen() override { return true; }
    void SetData(EventArgs* args) override;

protected:
    void OnInit() override;
    void Update() override;

private:
    void ShowBlessings();
    void OnChange();
    void OnCloseButton();

    std::shared_ptr<const GameMessage::GameMessage_RCStartSecretAreaRoomRET> room;
    std::map<int64_t, int> blessings;  ///< by heroes
    double endsAt = 0;
    int shownSeconds = -1;
    std::unique_ptr<TeamChoice> choice;
};

}  // namespace Orvane
