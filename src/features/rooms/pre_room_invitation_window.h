#pragma once

#include <map>
#include <vector>

#include "data/player_brief.h"
#include "rooms/room_args.h"
#include "ui/smart_res_window.h"

namespace Orvane {

/// Whom the player asks into his room: friends, or those with whom he played lately.
class PreRoomInvitationWindow final : public EnforceWindow {
public:
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::PreRoomInvitationWindow; }
    void SetData(EventArgs* args) override;

protected:
    void OnInit() override;
    void OnShown() override;
    void Update() override;

private:
    struct Invitation {
        InvitaState state = InvitaState::Normal;
        double end = 0;  ///< nobody answers any more
    };
    void RefreshCur();
    void ShowList();
    void DrawPlayer(int index, Component& row);
    void OnInvitation(EventArgs* args);
    void OnClose() { CloseSelf(); }

    std::vector<PlayerBrief> players;
    std::map<int64_t, Invitation> asked;
    int64_t lastAsked = 0;
};

}  // namespace Orvane
