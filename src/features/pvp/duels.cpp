#include "pvp/duels.h"

#include "data/constant_table.h"
#include "data/localized_data_tool.h"
#include "data/own_guid.h"
#include "data/pvp/server_pvp_data.h"
#include "data/room/battle_door.h"
#include "data/room/room_requests.h"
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

constexpr double patience = 10;                        ///< seconds beyond those that the server takes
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

bool IsAsked() {
    return UIManager::Instance()->IsEnforceWindowOpen(EnforceWindowPage::PVPInviteAgreeWindow);
}
void CloseQuestion() {
    UIManager::Instance()->CloseEnforceWindow(EnforceWindowPage::PVPInviteAgreeWindow);
}

void DropExpired() {
    std::erase_if(Data().inviteList, [](const PVPFriendInviteData& invite) { return invite.startTime <= Now() - WaitTime(); });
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
    bool free = !GameEngine::IsInBattle() && !Lessons::IsGuiding() && !ServerData<ServerPreRoomList>().myRoom &&
                !(page && (page->SelfPage() == WindowPage::GachaMainWindow || page->SelfPage() == WindowPage::PVPChooseHeroWindow)) &&
                !(data.isInviting && Now() < data.friendCompareEndTime);
    if (!free && showPop) ShowWords("COMPARE_UNABLE");
    return free;
}

void Duels::Search(int seconds) {
    Data().isInviting = false;  // whoever looks for anybody doesn't wait for a friend
    fight.Expect(seconds + patience, [this] { AskForFight(); });
}

/// Nobody has said that it begins, nor that it doesn't. If there is one, the player is asked whether he wants to go there.
void Duels::AskForFight() {
    SendMsgPreRoomReqPreRoomID();
    if (Data().isInviting) {
        ShowWords("COMPARE_INVITE_TIME_OUT");
        EndOwn();
    } else if (UIManager::Instance()->IsEnforceWindowOpen(EnforceWindowPage::PVPSearchWindow)) {
        Search(static_cast<int>(WaitTime()));
    }
}

/// A new connection leads back to the city, where nobody would see that a rival has been found.
void Duels::StopWaiting() {
    fight.Came();
    Data().answering.clear();  // what was on its way is lost
    Data().isWithdrawing = false;
    if (!UIManager::Instance()->IsEnforceWindowOpen(EnforceWindowPage::PVPSearchWindow)) return;
    if (Data().isInviting) Data().SendFriendPVPCancel();
    else ServerPVPData::SendLeaveMatching();
}

void Duels::OnInvite(const GameMessage_GCFriendPVPInviteRET& msg) {
    UIManager& ui = *UIManager::Instance();
    ServerPVPData& data = Data();
    if (msg.invite()) {
        data.isInviting = true;
        data.lastFriendBattleTime = Now();
        data.friendCompareEndTime = Now() + WaitTime();
        fight.Expect(static_cast<double>(WaitTime()) + patience, [this] { AskForFight(); });
        ui.CloseEnforceWindow(EnforceWindowPage::PVPFriendInviteWindow);
        CloseQuestion();
        ui.OpenEnforceWindow(EnforceWindowPage::PVPSearchWindow, LuaEnforceValues(msg, 2), true);
        return;
    }
    if (!IsAsked()) DropExpired();
    data.inviteList.push_back({std::make_shared<const GameMessage_GCFriendPVPInviteRET>(msg), Now()});
    if (data.inviteList.size() == 1) TryShowNextPKInvite();
}

void Duels::TryShowNextPKInvite() {
    if (IsAsked()) return;
    DropExpired();
    ServerPVPData& data = Data();
    if (data.inviteList.empty() || !IsCanBeInvited(false)) return;
    const PVPFriendInviteData& next = data.inviteList.front();
    data.friendCompareEndTime = next.startTime + WaitTime();
    UIManager::Instance()->OpenEnforceWindow(EnforceWindowPage::PVPInviteAgreeWindow, LuaEnforceValues(next.msg));
}

void Duels::DeclineAll() {
    CloseQuestion();
    for (const PVPFriendInviteData& other : std::exchange(Data().inviteList, {})) Data().SendFriendPVPAgree(other.msg->sourceguid(), false);
}

/// Replies come in the order of the answers.
void Duels::OnAnswered(const GameMessage_GCFriendPVPAgreeRET& reply) {
    ServerPVPData& data = Data();
    auto& list = data.inviteList;
    auto answered = list.begin();
    if (!data.answering.empty()) {
        auto is = [source = data.answering.front()](const PVPFriendInviteData& invite) { return invite.msg->sourceguid() == source; };
        answered = std::ranges::find_if(list, is);
        data.answering.pop_front();
    }
    bool byHimself = answered != list.end();
    if (answered == list.begin()) CloseQuestion();
    if (byHimself) list.erase(answered);
    if (reply.result() == 0 && reply.reply() == 0) {
        fight.Expect(patience, [this] { AskForFight(); });
        return DeclineAll();
    }
    if (reply.result() == 0 && byHimself) ShowWords("COMPARE_REFUSE");
    TryShowNextPKInvite();
}

/// The player no longer waits for a friend. The same window may show that he looks for anybody.
void Duels::EndOwn() {
    if (!std::exchange(Data().isInviting, false)) return;
    fight.Came();
    UIManager::Instance()->CloseEnforceWindow(EnforceWindowPage::PVPSearchWindow);
    TryShowNextPKInvite();
}

/// What the player has answered, or a friend has answered him.
void Duels::OnAgree(const GameMessage_GCFriendPVPAgreeRET& msg) {
    ServerPVPData& data = Data();
    bool failed = msg.result() != 0, endsWait = msg.result() == inviterLeft || msg.result() == inviterBusy;
    if (failed ? !data.answering.empty() || !endsWait : msg.playerguid() == OwnGuid()) return OnAnswered(msg);
    if (!data.isInviting || (!failed && msg.reply() == 0)) return;
    if (!failed) UIManager::Instance()->ShowPopWarning(LocalizedDataTool::GetStringWithFormat("COMPARE_REFUSE_PROMPT", msg.sourcename()));
    EndOwn();
}

/// A challenge was taken back, or its time is up. It isn't said whose: the player knows what he has taken back himself, and time
/// runs out for the oldest first.
void Duels::OnCancel(const GameMessage_GCFriendPVPCancelRET& msg) {
    ServerPVPData& data = Data();
    auto& list = data.inviteList;
    if (!msg.opt()) ShowWords("COMPARE_INVITE_TIME_OUT");
    if (data.isWithdrawing && (msg.opt() || msg.result() != 0 || !data.isInviting)) {
        data.isWithdrawing = false;
        return EndOwn();
    }
    if (!msg.opt() && data.isInviting && (list.empty() || data.lastFriendBattleTime <= list.front().startTime)) return EndOwn();
    if (list.empty() || (msg.opt() && list.size() > 1)) return;  // of several it may be any: who accepts that one is told so
    CloseQuestion();
    list.pop_front();
    TryShowNextPKInvite();
}

/// Nobody chooses anew for a duel: it begins at once.
void Duels::OnRoom(const GameMessage_GCFriendPVPRoomRET& msg) {
    ServerPVPData& data = Data();
    fight.Came();
    data.isFriendBattle = true;
    data.room = {msg.roomguid(), msg.roomserverid()};
    data.TakePlayers(msg.pvpplayers());
    data.isInviting = false;
    DeclineAll();
    EventSystem::Instance()->PostEvent(MessageDefine::OnPVPMatchSuccess);
    BattleDoor::enter(data.room);
    UIManager::Instance()->OpenEnforceWindow(EnforceWindowPage::PVPSearchWindow, LuaEnforceValues(0, 3), true);
}

}  // namespace Orvane
