/*
 * Joins the server's messages about matches, duels and rankings to the game's data, windows and
 * scripts. Where a message brings match data, it goes into ServerPVPData first, and only then does
 * a window open or an event go out, so whoever hears the event reads the new values. Challenges
 * and the wait for a rival are left to Duels. The room in ServerPVPData ties a match together: it
 * is set when a rival is found or the choice of heroes is resumed, it is what the player enters,
 * and a guid of 0 counts as no match. The static block at the end gives scripts the same data and
 * requests.
 */
#include "pvp/pvp.h"

#include "data/granted.h"
#include "data/hero/server_hero_data.h"
#include "data/pvp/server_pvp_data.h"
#include "data/room/battle_door.h"
#include "data/room/shared_choice.h"
#include "data/server_data.h"
#include "data/server_data_manager.h"
#include "data/social/server_friend_list.h"
#include "data/team/server_team_data.h"
#include "engine/network/message_dispatcher.h"
#include "engine/script/class.h"
#include "protocol/pvp.pb.h"
#include "protocol/room.pb.h"
#include "protocol/shared.pb.h"
#include "pvp/duels.h"
#include "pvp/pvp_loading_window.h"
#include "pvp/ranking_list_window.h"
#include "ui/lua_windows.h"
#include "ui/ui_manager.h"

namespace Orvane {
namespace {

using namespace GameMessage;

// PVPLoadingWindow counts these seconds into its own 13 (3 to look, 10 for the battle to come).
// Whoever changes this must change `left` there too, or the reserve for the battle shrinks or
// grows.
constexpr double shown = 3;  ///< seconds for both teams, before the battle

ServerPVPData& Data() {
    return ServerData<ServerPVPData>();
}
void Post(MessageDefine event) {
    EventSystem::Instance()->PostEvent(event);
}

/// The player's record in this season; none when the server sends none.
template <class Reply>
std::shared_ptr<const MatchingInfo> RecordIn(const Reply& reply) {
    // The record is copied into an object of its own, so it stays valid once the message is gone.
    // Callers assign the result as it is: a reply without a record therefore replaces the former
    // one with null, and readers of matchInfo have to expect that.
    return reply.has_matchinginfo() ? std::make_shared<const MatchingInfo>(reply.matchinginfo()) : nullptr;
}

/// What teams' rooms and matches share: the rooms have their handler first.
template <class Reply>
void After(MessageDispatcher& dispatcher, void (*handle)(const Reply&)) {
    // `handle` is a plain function pointer, so a lambda given here can't capture anything and has
    // to fetch its data through ServerData. A message of another type or with a result other than
    // 0 is dropped without a word; showing an error is not done here.
    dispatcher.After(MessageIdOf(*Reply::descriptor()), [handle](const ReceivedMessage& received) {
        auto* reply = dynamic_cast<const Reply*>(received.message.get());
        if (reply && reply->result() == 0) handle(*reply);
    });
}

/// Keeps the page for the time after the match. The city opens by itself.
void BackupPage() {
    UIManager& ui = *UIManager::Instance();
    // Nothing is kept when no page is open or when the city is the current one. As this looks at
    // the page that is open now, it has to run before the callers clear the UI or go to another
    // page.
    if (PageWindow* page = ui.GetCurPageWindow(); page && page->SelfPage() != WindowPage::MainCityWindow) ui.BackupPage();
}

/// A rival has been found: both choose their heroes, whatever else was open.
void OnMatching(const GameMessage_GCMatchingRET& msg) {
    // Ends the wait that Search began when matching was granted, so that it doesn't run on beside
    // a match that has been found.
    ServerData<Duels>().EndSearch();
    ServerPVPData& data = Data();
    // The room is needed by the last step here, which enters it, and by the handler of
    // RCPVPShowHeroRET, which ignores its message while the guid is 0.
    data.room = {msg.roomguid(), msg.roomserverid()};
    // A rival from the search is no friend. Scripts ask for this flag through IsFriendBattle, and
    // one left over from an earlier duel would still say true.
    data.isFriendBattle = false;
    data.TakePlayers(msg.pvpplayers());
    Duels::DeclineAll();
    // This takes PVPSearchWindow along, as that is opened as an enforce window; so it isn't closed
    // by name as it is when matching is cancelled.
    UIManager::Instance()->CloseAllEnforceWindow();
    // Before GoToPage, since afterwards the current page could be the choice of heroes itself, and
    // the player would be led back there after the match.
    BackupPage();
    UIManager::Instance()->GoToPage(WindowPage::PVPChooseHeroWindow);
    Post(MessageDefine::OnPVPMatchSuccess);
    SendMsgEnterRoom(data.room);
}

/// The player comes back while both choose their heroes.
void OnReEnterSelectHero(const GameMessage_GCReEnterSelectHeroRET& msg) {
    // The message serves other kinds of rooms too, and those are none of this handler's business.
    // Without players there would be no teams to choose for, so the data and pages stay as they
    // are.
    if (msg.roomtype() != ROOMTYPE_PVP || msg.pvpplayers().empty()) return;
    ServerPVPData& data = Data();
    data.room = {msg.roomguid(), msg.roomserverid()};
    data.TakePlayers(msg.pvpplayers());
    // The page has to be noted before ClearAllUI takes it away. OnMatching closes only the enforce
    // windows at this point; here the whole UI is cleared.
    BackupPage();
    UIManager::Instance()->ClearAllUI();
    UIManager::Instance()->GoToPage(WindowPage::PVPChooseHeroWindow);
    Post(MessageDefine::OnPVPMatchSuccess);
    SendMsgEnterRoom(data.room);
}

}  // namespace

// Handlers are registered in three ways. OnGranted is used where a reply brings data or opens
// something; dispatcher.On where a refusal matters too or the result isn't looked at, so those
// handlers check it themselves; After where the rooms' own handler has to run first. The strings
// are the names under which scripts know the handlers, so a renamed one no longer matches what a
// script refers to.
void RegisterPVP(MessageDispatcher& dispatcher) {
    // What rivals and friends do, and what the room tells both.
    dispatcher.LeadIntoRooms<GameMessage_GCMatchingRET, GameMessage_RCPVPShowHeroRET, GameMessage_GCFriendPVPRoomRET>();
    // A friend's agreement or withdrawal, a new season or the end of a search can come without a
    // request of the player's just before it.
    dispatcher.ComeUnasked<GameMessage_GCRequestNewSeasonRET, GameMessage_GCFightMatchingCancelRET, GameMessage_GCFriendPVPAgreeRET,
                           GameMessage_GCFriendPVPCancelRET>();
    // The same message type is used in two roles, so the type alone doesn't decide. Result 0 with
    // `invite` false counts as unasked; result 0 with `invite` true doesn't, and neither does any
    // refusal.
    dispatcher.ComeUnasked<GameMessage_GCFriendPVPInviteRET>([](const auto& msg) { return msg.result() == 0 && !msg.invite(); });
    OnGranted<GameMessage_GCRequestMatchingInfoRET>(dispatcher, "GameMessageDispatcher.OnGCRequestMatchingInfoRET", [](const auto& msg) {
        // Keeps a copy of the whole reply for GetMainData, and beside it the record alone for
        // GetMatchingInfo. Both are set before the event, because its listeners come back for
        // them.
        Data().mainData = std::make_shared<const GameMessage_GCRequestMatchingInfoRET>(msg);
        Data().matchInfo = RecordIn(msg);
        Post(MessageDefine::OnRecvPVPMainData);
    });
    // Replaces the record only; mainData keeps the last full reply until the next one arrives.
    // After a new season the current record is thus the one in matchInfo.
    OnGranted<GameMessage_GCRequestNewSeasonRET>(dispatcher, "GameMessageDispatcher.OnGCRequestNewSeasonRET", [](const auto& msg) {
        Data().matchInfo = RecordIn(msg);
        Post(MessageDefine::OnPVPRecvNewSeason);
    });
    OnGranted<GameMessage_GCPVPGetRecordRET>(dispatcher, "GameMessageDispatcher.OnGCPVPGetRecordRET", [](const auto& msg) {
        // Each reply replaces the list instead of adding to it, so asking twice doesn't show
        // fights twice. An empty reply leaves an empty list, and the event is posted all the same.
        Data().recordList.clear();
        for (const PVPRecordList& list : msg.recordlist()) Data().recordList.push_back(std::make_shared<const PVPRecordList>(list));
        Post(MessageDefine::OnRecvPVPRecord);
    });
    OnGranted<GameMessage_GCFightMatchingRET>(dispatcher, "GameMessageDispatcher.OnGCFightMatchingRET", [](const auto& msg) {
        // Comes first, so that in a battle neither the wait begins nor the search window opens;
        // the server is told to take the player out of the queue instead.
        if (GameEngine::IsInBattle()) return ServerPVPData::SendLeaveMatching();  // he couldn't follow
        // `waitsec` is the server's own estimate or limit in seconds and goes on to Duels
        // unchanged.
        ServerData<Duels>().Search(msg.waitsec());
        UIManager::Instance()->OpenEnforceWindow(EnforceWindowPage::PVPSearchWindow, LuaEnforceValues(msg, 1), true);
    });
    dispatcher.On(
        [](const GameMessage_GCFightMatchingCancelRET&) {
            // The result isn't looked at: the wait ends and the window closes whatever the server
            // says, so the player can't be stuck in a search.
            ServerData<Duels>().EndSearch();
            UIManager::Instance()->CloseEnforceWindow(EnforceWindowPage::PVPSearchWindow);
        },
        "GameMessageDispatcher.OnGCFightMatchingCancelRET");
    // The season has been confirmed already; scripts may want to know.
    dispatcher.On([](const GameMessage_GCConfirmNewSeasonRET&) {}, "GameMessageDispatcher.OnGCConfirmNewSeasonRET");
    OnGranted<GameMessage_GCMatchingRET>(dispatcher, "GameMessageDispatcher.OnGCMatchingRET", OnMatching);
    OnGranted<GameMessage_RCPVPShowHeroRET>(dispatcher, "GameMessageDispatcher.OnRCPVPShowHeroRET", [](const auto& msg) {
        // A late message would otherwise cover the screen with the loading window although no room
        // is left.
        if (Data().room.guid == 0) return;  // the match is over
        // Has to come before the window is made: PVPLoadingWindow reads both teams and names from
        // ServerPVPData once, when it is built, and doesn't follow later changes.
        Data().OnRCPVPShowHeroRET(msg);
        UIManager::Instance()->OpenWindow(MakeRef<PVPLoadingWindow>());
        BattleDoor::expect(shown);
    });
    OnGranted<GameMessage_GCFriendPVPInviteRET>(dispatcher, "GameMessageDispatcher.OnGCFriendPVPInviteRET",
                                                [](const auto& msg) { ServerData<Duels>().OnInvite(msg); });
    OnGranted<GameMessage_GCFriendPVPRoomRET>(dispatcher, "GameMessageDispatcher.OnGCFriendPVPRoomRET",
                                              [](const auto& msg) { ServerData<Duels>().OnRoom(msg); });
    // These end something also when they are refused.
    dispatcher.On(
        [](const GameMessage_GCFriendPVPAgreeRET& msg) {
            // The error is shown, but there is no return after it: Duels has to hear of a refusal
            // as well, or it would go on waiting for an answer that has come.
            if (msg.result() != 0) ServerDataManager::ShowError(msg.result());
            ServerData<Duels>().OnAgree(msg);
        },
        "GameMessageDispatcher.OnGCFriendPVPAgreeRET");
    dispatcher.On(
        [](const GameMessage_GCFriendPVPCancelRET& msg) {
            // As with the agreement, Duels is told in both cases and gets the message with its
            // result.
            if (msg.result() != 0) ServerDataManager::ShowError(msg.result());
            ServerData<Duels>().OnCancel(msg);
        },
        "GameMessageDispatcher.OnGCFriendPVPCancelRET");
    After<GameMessage_GCReEnterSelectHeroRET>(dispatcher, OnReEnterSelectHero);
    After<GameMessage_RCUpdateSelectHeroInfoRET>(dispatcher, [](const auto& msg) { Data().OnRCUpdateSelectHeroInfo(msg); });
    // Passes on the bare event, with nothing of the message in it.
    After<GameMessage_RCSelectBattleHeroReadyRET>(dispatcher, [](const auto&) { Post(MessageDefine::OnRecvPVPReady); });
    // Scripts hear of results; the battles' part shows them, and why there is none.
    dispatcher.On(
        [](const GameMessage_GCPVPFightResultRET& msg) {
            // Only a successful result is posted. A refusal ends here without an error window,
            // unlike the ranking reply below.
            if (msg.result() == 0) PostReply(MessageDefine::OnFetchPVPFightResult, msg);
        },
        "GameMessageDispatcher.GCFetchPVPFightResultRET");
    dispatcher.On(
        [](const GameMessage_GCInvitePVPFightResultRET& msg) {
            if (msg.result() == 0) PostReply(MessageDefine::OnInvitePVPFightResult, msg);
        },
        "GameMessageDispatcher.GCInvitePVPFightResultRET");
    dispatcher.On(
        [](const GameMessage_GCRequireRankRET& msg) {
            // The reply is posted even when refused, after the error has been shown:
            // RankingListWindow::OnAnswer needs it to call off the page it is waiting for.
            if (msg.result() != 0) ServerDataManager::ShowError(msg.result());
            PostReply(MessageDefine::OnAskRankList, msg);
        },
        "GameMessageDispatcher.GetRequireRankRET");
}

// PVPLoadingWindow isn't registered, because the handler of RCPVPShowHeroRET makes it directly.
void RegisterPVPWindows(UIManager& ui) {
    ui.Register<RankingListWindow>(EnforceWindowPage::RankingListWindow);
    (void)ServerData<Duels>();  // hears of the city from now on
}

// Runs during static initialisation, independently of RegisterPVP; the returned bool only gives
// the variable something to be initialised with. No game data is read at that time: the entries
// are functions that fetch it through ServerData whenever a script calls them. The names in quotes
// are what scripts call, so they have to stay when the C++ side is renamed.
static const bool binding = [] {
    ScriptClass<HeroBase>("HeroBase")
        .Property("guid", &HeroBase::GetGUID)
        .Property("id", &HeroBase::GetConfigId)
        .Property("level", &HeroBase::GetLevel)
        .Property("star", &HeroBase::GetStar)
        .Property("fashion", &HeroBase::GetFashionId);
    ScriptClass<NormalHero>("NormalHero").Base<HeroBase>();
    ScriptClass<LeaderHero>("LeaderHero").Base<HeroBase>();
    using Data = ServerPVPData;
    // Inside this block `Data` is the type ServerPVPData and hides the function Data() from above,
    // which is why the entries write ServerData<Data>().
    ScriptModule("ServerPVPData")
        .Function(
            "GetMainData", +[] { return ServerData<Data>().mainData; })
        .Function(
            "GetMatchingInfo", +[] { return ServerData<Data>().matchInfo; })
        .Function(
            "GetRecordData", +[] { return ServerData<Data>().recordList; })
        .Function(
            "GetSelfPlayerInfo", +[] { return ServerData<Data>().selfPlayerInfo; })
        .Function(
            "GetEnemyPlayerInfo", +[] { return ServerData<Data>().enemyPlayerInfo; })
        .Function(
            "GetSelfTeamDetailInfo", +[] { return ServerData<Data>().selfTeamDetail; })
        .Function(
            "GetEnemyTeamDetailInfo", +[] { return ServerData<Data>().GetEnemyTeamDetailInfo(); })
        .Function(
            "GetDefaultTeam", +[] { return std::make_shared<const TeamInfo>(SharedChoice::DefaultTeam().Info()); })
        .Function(
            "GetFriends",
            +[] {
                // Built anew on each call from copies, so a script keeps a snapshot: friends who
                // come or go later don't show up in a list it already holds.
                std::vector<std::shared_ptr<const FriendInfo>> friends;
                for (const FriendPtr& one : ServerData<ServerFriendList>().friendList)
                    friends.push_back(std::make_shared<const FriendInfo>(one->Info()));
                return friends;
            })
        .Function(
            "GetRoomGuid", +[] { return ServerData<Data>().room.guid; })
        .Function(
            "GetRoomServerId", +[] { return ServerData<Data>().room.server; })
        .Function(
            "GetFriendEndTime", +[] { return ServerData<Data>().friendCompareEndTime; })
        .Function(
            "GetSelfReadyStatus", +[] { return ServerData<Data>().selfStatus; })
        .Function(
            "GetEnemyReadyStatus", +[] { return ServerData<Data>().enemyStatus; })
        .Function(
            "IsFriendBattle", +[] { return ServerData<Data>().isFriendBattle; })
        .Function(
            "GetRemainSecs", +[] { return ServerData<Data>().GetRemainSecs(); })
        .Function(
            "GetMainLeader", +[] { return ServerData<ServerHeroData>().GetMainLeader(); })
        .Function(
            "GetNormalHeroList", +[](int quality) { return ServerData<Data>().GetNormalHeroList(quality); })
        .Function(
            "GetServerStartDays", +[] { return ServerData<Data>().GetServerStartDays(); })
        .Function("GetPVPConstantForInt", Data::GetPVPConstantForInt)
        .Function("GetPVPConstantForString", Data::GetPVPConstantForString)
        .Function("GetPVPOpenTime", Data::GetPVPOpenTime)
        .Function("GetPVPFunctionState", Data::GetPVPFunctionState)
        .Function("GetPVCFunctionState", Data::GetPVCFunctionState)
        .Function(
            "IsShowChooseAnim", +[] { return ServerData<Data>().isShowChooseAnim; })
        .Function(
            "SetShowChooseAnim", +[](bool show) { ServerData<Data>().isShowChooseAnim = show; })
        .Function("IsCanInvite", Data::IsCanInvite)
        .Function("isCanBeInvited", Duels::IsCanBeInvited)
        .Function("IsCouldBeInvitedPK", Data::IsCouldBeInvitedPK)
        .Function(
            "CheckFriendBattleCD", +[] { return ServerData<Data>().CheckFriendBattleCD(); })
        .Function(
            "TryShowNextPKInvite", +[] { ServerData<Duels>().TryShowNextPKInvite(); })
        .Function(
            "ClearData", +[] { ServerData<Data>().ClearData(); })
        .Function(
            "ClearInvite", +[] { ServerData<Data>().inviteList.clear(); })
        .Function(
            "EnterRoom", +[] { SendMsgEnterRoom(ServerData<Data>().room); })
        .Function("SendFightMatching", Data::SendFightMatching)
        .Function("SendLeaveMatching", Data::SendLeaveMatching)
        .Function("SendGetPVPMainData", Data::SendGetPVPMainData)
        .Function("SendGetPVPRecord", Data::SendGetPVPRecord)
        .Function("SendConfirmNewSeason", Data::SendConfirmNewSeason)
        .Function(
            "SelectBattleHero", +[](int64_t hero, int pos) { ServerData<Data>().SelectBattleHero(hero, pos); })
        .Function(
            "SendAllSelectHero", +[](const TeamInfo& team) { ServerData<Data>().SendAllSelectHero(Team(team)); })
        .Function(
            "SendSelectBattleHeroReady", +[] { ServerData<Data>().SendSelectBattleHeroReady(); })
        .Function(
            "SendFriendPVPInvite",
            +[](int64_t guid, int list) {
                // A script can pass any number, so it is checked before the cast, and an unknown
                // one throws instead of reaching the server. The check uses GameMessage's enum and
                // the cast Orvane's, so the numbers of both have to agree.
                if (!GameMessage::FListType_IsValid(list)) throw std::invalid_argument("there is no list " + std::to_string(list));
                ServerData<Data>().SendFriendPVPInvite(guid, static_cast<Orvane::FListType>(list));
            })
        .Function(
            "SendFriendPVPCancel", +[] { ServerData<Data>().SendFriendPVPCancel(); })
        .Function(
            "SendFriendPVPAgree", +[](int64_t source, bool agree) { ServerData<Data>().SendFriendPVPAgree(source, agree); });
    return true;
}();

}  // namespace Orvane
