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

private:
    void RefreshCur();
    void ShowList();
    void DrawPlayer(int index, Component& row);
    void OnInvitation(EventArgs* args);
    void OnClose() { CloseSelf(); }

    std::vector<PlayerBrief> players;
    std::map<int64_t, InvitaState> asked;  ///< what became of each invitation
    int64_t lastAsked = 0;
};

}  // namespace Orvane
