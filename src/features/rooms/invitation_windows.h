#pragma once

#include "protocol/room.pb.h"
#include "ui/smart_res_window.h"

namespace Orvane {

/// Somebody invites the player into his room, and waits a moment for the answer.
class ReceivePreRoomInvitationWindow final : public EnforceWindow {
public:
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::ReceivePreRoomInvitationWindow; }
    void SetData(EventArgs* args) override;

protected:
    void OnInit() override;
    void OnShown() override;
    void OnHide() override;
    void Update() override;

private:
    void OnAnswered();
    void OnAgree();
    void OnRefuse();

    GameMessage::GameMessage_GCPreRoomBeInvitedRET invitation;
    float left = 0;
};

/// What can be done with another player in the room.
class PreRoomPlayerMenuWindow final : public EnforceWindow {
public:
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::PreRoomPlayerMenuWindow; }
    void SetData(EventArgs* args) override;

protected:
    void OnInit() override;

private:
    void OnChoose(EventContext& context);
    void OnClose() { CloseSelf(); }

    int64_t player = 0;
};

}  // namespace Orvane
