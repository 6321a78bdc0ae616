#pragma once

#include <functional>
#include <memory>

#include "engine/awaited.h"
#include "ui/smart_res_window.h"

namespace Orvane {

struct PreRoomMember;
struct ServerMyRoomData;
struct TeamRoomTableData;
struct WarningWindowArg;

/// The room in which a team gathers: who is there, who is ready, and what they are about to do.
class PreRoomWindow final : public EnforceWindow {
public:
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::PreRoomWindow; }
    void SetData(EventArgs* args) override;

protected:
    void OnInit() override;
    void OnShown() override;
    void OnHide() override;
    void Update() override;

private:
    void RefreshMember();
    void RefreshTypeInfo();
    void ShowMember(Component& slot, const PreRoomMember& member, bool leads);
    void ShowCountDown();
    void AwaitFight();

    void OnChanged();
    void OnUpdated();
    void OnKicked();
    void OnTimeOut();
    void OnLeft() { CloseSelf(); }
    void Ask(const char* words, std::function<void()> yes);

    /// Runs it if the room's kind is open today, after the question about full bags.
    void Begin(void (PreRoomWindow::*next)());
    void OnReady() { Begin(&PreRoomWindow::Ready); }
    void OnStart() { Begin(&PreRoomWindow::Start); }
    void Ready();
    void Start();
    void OnAutoReady();
    void OnLeave();
    void OnInvite();
    void OnChange();
    void OnRecruit();
    void OnChat();
    void OnChatLine(EventArgs* args);

    std::shared_ptr<ServerMyRoomData> shown;
    int shownSeconds = -1;
    Awaited fight;
    std::weak_ptr<WarningWindowArg> asked;  ///< while the player thinks about it
    WeakRef<EnforceWindow> question;
};

}  // namespace Orvane
