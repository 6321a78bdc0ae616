#include "pvp/duels.h"

#include "data/constant_table.h"
#include "data/localized_data_tool.h"
#include "data/own_guid.h"
#include "data/pvp/server_pvp_data.h"
#include "data/room/battle_door.h"
#include "data/room/server_pre_room_list.h"
#include "data/server_data.h"
#include "data/server_data_manager.h"
#include "data/short_words.h"
#include "data/story/guide_args.h"
#include "engine/game_engine.h"
#include "protocol/pvp.pb.h"
#include "ui/lua_windows.h"
#include "ui/ui_manager.h"

namespace Orvane {
namespace {

using namespace GameMessage;

constexpr int inviterLeft = 6003, inviterBusy = 6004;  ///< answers that end the inviter's wait

ServerPVPData& Data() {
    return ServerData<ServerPVPData>();
}
int64_t Now() {
    return TimeDataTool::GetCurrentTimeAsLong();
}
int64_t WaitTime() {
    return ConstantDataTool::GetIntVal("compare_wait_time");
}

void ShowInvite(const PVPFriendInviteData& invite) {
    Data().friendCompareEndTime = invite.startTime + WaitTime();
    UIManager::Instance()->OpenEnforceWindow(EnforceWindowPage::PVPInviteAgreeWindow, LuaEnforceValues(invite.msg));
}

}  // namespace

Duels::Duels() {
    events.On(MessageDefine::OnMainCityWindowShow, this, &Duels::TryShowNextPKInvite, "ServerPVPData.OnMainCityWindowShow");
    events.On(MessageDefine::OnReconnectFinish, this, &Duels::StopWaiting, "ServerPVPData.OnReconnectFinish");
}

bool Duels::IsCanBeInvited(bool showPop) {
    const ServerPVPData& data = Data();
    if (Now() < data.matchEndTime) return false;
    PageWindow* page = UIManager::Instance()->GetCurPageWindow();
    bool free = !IsBattle(GameEngine::Instance()->CurrentType()) && !Lessons::IsGuiding() && !ServerData<ServerPreRoomList>().myRoom &&
                !(page && page->SelfPage() == WindowPage::GachaMainWindow) && !(data.isInviting && Now() < data.friendCompareEndTime);
    if (!free && showPop) ShowWords("COMPARE_UNABLE");
    return free;
}

/// A new connection leads back to the city, where nobody would see that a rival has been found.
void Duels::StopWaiting() {
    if (!UIManager::Instance()->IsEnforceWindowOpen(EnforceWindowPage::PVPSearchWindow)) return;
    if (Data().isInviting) ServerPVPData::SendFriendPVPCancel();
    else ServerPVPData::SendLeaveMatching();
}

void Duels::DropExpired() {
    std::erase_if(Data().inviteList, [](const PVPFriendInviteData& invite) { return invite.startTime <= Now() - WaitTime(); });
}

void Duels::OnInvite(const GameMessage_GCFriendPVPInviteRET& msg) {
    UIManager& ui = *UIManager::Instance();
    ServerPVPData& data = Data();
    if (msg.invite()) {
        data.isInviting = true;
        data.lastFriendBattleTime = Now();
        data.friendCompareEndTime = Now() + WaitTime();
        ui.CloseEnforceWindow(EnforceWindowPage::PVPFriendInviteWindow);
        ui.CloseEnforceWindow(EnforceWindowPage::PVPInviteAgreeWindow);
        ui.OpenEnforceWindow(EnforceWindowPage::PVPSearchWindow, LuaEnforceValues(msg, 2));
        return;
    }
    DropExpired();
    PVPFriendInviteData invite{std::make_shared<const GameMessage_GCFriendPVPInviteRET>(msg), Now()};
    if (!IsCanBeInvited(false) || !data.inviteList.empty() || ui.IsEnforceWindowOpen(EnforceWindowPage::PVPInviteAgreeWindow))
        data.inviteList.push_back(std::move(invite));
    else ShowInvite(invite);
}

void Duels::TryShowNextPKInvite() {
    DropExpired();
    auto& list = Data().inviteList;
    if (list.empty() || !IsCanBeInvited(false) || UIManager::Instance()->IsEnforceWindowOpen(EnforceWindowPage::PVPInviteAgreeWindow))
        return;
    PVPFriendInviteData next = std::move(list.front());
    list.pop_front();
    ShowInvite(next);
}

void Duels::OnAgree(const GameMessage_GCFriendPVPAgreeRET& msg) {
    UIManager& ui = *UIManager::Instance();
    ServerPVPData& data = Data();
    if (msg.result() == inviterLeft || msg.result() == inviterBusy) {
        ui.CloseEnforceWindow(EnforceWindowPage::PVPSearchWindow);
        data.isInviting = false;
        return;
    }
    if (msg.result() != 0) return ui.CloseEnforceWindow(EnforceWindowPage::PVPInviteAgreeWindow);
    bool refused = msg.reply() != 0;
    if (msg.playerguid() == OwnGuid()) {
        ui.CloseEnforceWindow(EnforceWindowPage::PVPInviteAgreeWindow);
        if (refused) {
            ShowWords("COMPARE_REFUSE");
            return TryShowNextPKInvite();
        }
        // Whoever else has asked needn't wait.
        for (const PVPFriendInviteData& other : std::exchange(data.inviteList, {}))
            ServerPVPData::SendFriendPVPAgree(other.msg->sourceguid(), false);
    } else if (refused) {
        ui.CloseEnforceWindow(EnforceWindowPage::PVPSearchWindow);
        ui.ShowPopWarning(LocalizedDataTool::GetStringWithFormat("COMPARE_REFUSE_PROMPT", msg.sourcename()));
        data.isInviting = false;
    }
}

/// The inviter has changed his mind, or time is up.
void Duels::OnCancel(const GameMessage_GCFriendPVPCancelRET& msg) {
    if (!msg.opt()) ShowWords("COMPARE_INVITE_TIME_OUT");
    UIManager& ui = *UIManager::Instance();
    ui.CloseEnforceWindow(EnforceWindowPage::PVPSearchWindow);
    ui.CloseEnforceWindow(EnforceWindowPage::PVPInviteAgreeWindow);
    Data().isInviting = false;
}

/// Nobody chooses anew for a duel: it begins at once.
void Duels::OnRoom(const GameMessage_GCFriendPVPRoomRET& msg) {
    ServerPVPData& data = Data();
    data.isFriendBattle = true;
    data.room = {msg.roomguid(), msg.roomserverid()};
    data.TakePlayers(msg.pvpplayers());
    data.isInviting = false;
    EventSystem::Instance()->PostEvent(MessageDefine::OnPVPMatchSuccess);
    BattleDoor::enter(data.room);
    UIManager::Instance()->OpenEnforceWindow(EnforceWindowPage::PVPSearchWindow, LuaEnforceValues(0, 3), true);
}

}  // namespace Orvane
