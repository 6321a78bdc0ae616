#pragma once

#include <memory>
#include <vector>

#include "rooms/shared_team_panel.h"
#include "ui/smart_res_window.h"

namespace Orvane {

class MessageDispatcher;

/// The page on which a team of several players chooses its heroes.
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
    void Update() override { panel->Update(); }

private:
    void OnClose();

    std::unique_ptr<SharedTeamPanel> panel;
};

/// The same above another page. Scripts open it, and say which room it is for.
class MultiTeamSelectionWindow final : public EnforceWindow {
public:
    MultiTeamSelectionWindow();
    ~MultiTeamSelectionWindow() override;
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::MultiTeamSelectionWindow; }
    bool IsOpaqueFullScreen() override { return true; }
    /// `allFighter` are the players, the leader first; `isLeaderRe` counts where they aren't known.
    void InitShow(int instanceId, int sceneId, const std::vector<int64_t>& allFighter, int64_t roomGUID, int roomServerId, TeamTag tag,
                  bool isLeaderRe);

protected:
    void OnInit() override;
    void OnShown() override;
    void Update() override { panel->Update(); }

private:
    std::unique_ptr<SharedTeamPanel> panel;
};

}  // namespace Orvane
