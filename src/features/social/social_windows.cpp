/*
 * Connects the social features to the rest of the program: one function binds layout items and
 * window pages to their classes, the other gives the dispatcher its handlers for server messages.
 * A duel passes through several of these: an invitation arrives, the answer goes back, and the
 * reply that starts the fight leads into the battle room. Handlers that check a result take 0 as
 * success and hand any other value to ShowError.
 */
#include "social/social_windows.h"

#include "data/item/server_bag_data.h"
#include "data/localized_data_tool.h"
#include "data/player_brief.h"
#include "data/room/battle_door.h"
#include "data/server_data.h"
#include "data/server_data_manager.h"
#include "data/social/social_requests.h"
#include "engine/game_engine.h"
#include "engine/network/message_dispatcher.h"
#include "protocol/account.pb.h"
#include "protocol/pvp.pb.h"
#include "social/chat_player_list.h"
#include "social/chat_popups.h"
#include "social/chat_rows.h"
#include "social/chat_window.h"
#include "social/friend_rows.h"
#include "social/mail_window.h"
#include "social/marquee_manager.h"
#include "social/marquee_window.h"
#include "social/personal_window.h"
#include "social/picture_windows.h"
#include "social/player_info_window.h"
#include "social/social_window.h"
#include "toolkit/package.h"
#include "toolkit/plain_words.h"
#include "ui/ui_manager.h"
#include "ui/warning_window.h"

namespace Orvane {

using namespace GameMessage;

// Items are tied to their classes by the text of the layout address, so an item renamed in its
// package needs its line here changed too. ChatTalkItem and ChatPlayerList each serve two layouts.
void RegisterSocialWindows(UIManager& ui) {
    for (const char* talk : {"ui://ChatWindow/ChatLeftItem", "ui://ChatWindow/ChatRightItem"}) Package::Bind<ChatTalkItem>(talk);
    for (const char* list : {"ui://ChatWindow/StrangeList", "ui://ChatWindow/FriendList"}) Package::Bind<ChatPlayerList>(list);
    Package::Bind<ChatSystemTalkItem>("ui://ChatWindow/ChatSystemItem");
    Package::Bind<ChatPlayerItem>("ui://ChatWindow/ChatPlayerItem");
    Package::Bind<ChatHornPopup>("ui://ChatWindow/HornPopup");
    Package::Bind<ChatBuyHornPopup>("ui://ChatWindow/BuyPromptPopUp");
    Package::Bind<ChatReportPopup>("ui://ChatWindow/ReportPopUp");
    Package::Bind<FriendItem>("ui://FriendWindow/FriendInfo");
    Package::Bind<FriendApplyItem>("ui://FriendWindow/ApplyFriendInfo");
    Package::Bind<FriendSearchItem>("ui://FriendWindow/AddFriendList");
    Package::Bind<MailItem>("ui://MailWindow/MailItem");
    Package::Bind<PlayerPortraitItem>("ui://PersonWindow/PortraitItem");

    ui.Register<SocialWindow>(WindowPage::SocialWindow);
    ui.Register<ChatWindow>(EnforceWindowPage::ChatWindow);
    ui.Register<MailWindow>(EnforceWindowPage::MailWindow);
    ui.Register<MarqueeWindow>(EnforceWindowPage::MarqueeWindow);
    ui.Register<PersonalWindow>(EnforceWindowPage::PersonalWindow);
    ui.Register<PlayerInfoWindow>(EnforceWindowPage::PlayerInfoWindow);
    ui.Register<PlayerHeadChangeWindow>(EnforceWindowPage::PlayerHeadChangeWindow);
}

namespace {

/// Another player wants a duel. Who is busy refuses by himself.
void OnChallenged(const GameMessage_GCBeInvitePVPRET& push) {
    // Copied out of the message, because the lambdas below run when the player answers, long after
    // this handler has returned.
    int64_t challenger = push.sourceguid();
    // Outside the main city the refusal goes out at once and no question is shown.
    if (!GameEngine::Instance()->IsInMainCity()) return SendMsgReplyInvitePVP(challenger, 1);
    auto question = std::make_shared<WarningWindowArg>(
        LocalizedDataTool::GetStringWithFormat("FRIEND_INVITE_PK", PlainWords(ShownName(push.playerinfo().friendname()))));
    question->style = WarningStyle::ConfirmCancel;
    question->mustAnswer = true;
    // In the reply 0 accepts and 1 refuses, the same 1 that is sent above for a busy player.
    question->confirmCall = [challenger] { SendMsgReplyInvitePVP(challenger, 0); };
    question->cancelCall = [challenger] { SendMsgReplyInvitePVP(challenger, 1); };
    UIManager::Instance()->ShowWarning(question);
}

// A start that failed shows its error and the player stays where he is. Otherwise the room's id
// and its server's id go to BattleDoor together.
void OnDuelReady(const GameMessage_GCInvitePVPStartFightRET& reply) {
    if (reply.result() != 0) return ServerDataManager::ShowError(reply.result());
    BattleDoor::enter({.guid = reply.roomguid(), .server = reply.room_server_id()});
}

}  // namespace

void RegisterSocialReplies(MessageDispatcher& dispatcher) {
    dispatcher.LeadIntoRooms<GameMessage_GCInvitePVPStartFightRET>();
    // Both of these are pushes, which answer no request of this client.
    dispatcher.ComeUnasked<GameMessage_GCBeInvitePVPRET, GameMessage_GCSyncSummonerFrameRET>();
    MarqueeManager::Register(dispatcher);
    dispatcher.On(OnChallenged, "GameMessageDispatcher.OnBeInvitePVPRet");
    dispatcher.On(OnDuelReady, "GameMessageDispatcher.OnInvitePVPStartFightRet");
    dispatcher.On(
        [](const GameMessage_GCInvitePVPRET& reply) {
            if (reply.result() != 0) return ServerDataManager::ShowError(reply.result());
            // Success here means only that the invitation is on its way. The fight begins later,
            // with the message that OnDuelReady handles.
            UIManager::Instance()->ShowPopWarningByIndex("FRIEND_INVITE_PK_SEND");
        },
        "GameMessageDispatcher.OnInvitePVPRet");
    dispatcher.On(
        [](const GameMessage_GCReplyInvitePVPRET& reply) {
            // Only a failure needs words: an accepted duel goes on in OnDuelReady.
            if (reply.result() != 0) ServerDataManager::ShowError(reply.result());
        },
        "GameMessageDispatcher.OnReplyInvitePVPRet");
    dispatcher.On(
        [](const GameMessage_GCAlterSummonerRET& reply) {
            if (reply.result() != 0) return ServerDataManager::ShowError(reply.result());
            // No data is changed here; the event tells the listeners that the server has agreed.
            EventSystem::Instance()->PostEvent(MessageDefine::OnAlterSummonerRET);
        },
        "GameMessageDispatcher.OnGCAlterSummonerRET");
    dispatcher.On(
        [](const GameMessage_GCAlterSummonerFrameRET& reply) {
            if (reply.result() != 0) return ServerDataManager::ShowError(reply.result());
            EventSystem::Instance()->PostEvent(MessageDefine::OnAlterSummonerFrameRET);
        },
        "GameMessageDispatcher.OnGCAlterSummonerFrameRET");
    dispatcher.On(
        [](const GameMessage_GCSyncSummonerFrameRET& push) {
            if (push.result() != 0) return ServerDataManager::ShowError(push.result());
            // Each picture listed costs one item of the bag, and an id listed twice costs two.
            // This comes before the event, so that listeners who look into the bag find the new
            // counts.
            for (int picture : push.portrait()) ServerData<ServerBagData>().RemoveItem(picture, 1);
            // The same event as after GCAlterSummonerRET, not the frame one, so its listeners
            // react to both messages.
            EventSystem::Instance()->PostEvent(MessageDefine::OnAlterSummonerRET);
        },
        "GameMessageDispatcher.OnGCSyncSummonerFrameRET");
}

}  // namespace Orvane
