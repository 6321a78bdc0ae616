/*
 * Takes the servers' secret area replies and turns them into stored data, closed windows and
 * posted events. RegisterSecretArea ties message types to the handlers above it, and both the game
 * server's and the room server's replies pass through the same dispatcher. Where a handler stores
 * something and posts an event, it stores first, because listeners may read the shared ServerData
 * as soon as the event arrives. Some replies are only passed on as event arguments, so their
 * content has to be taken from the event.
 */
#include "data/constant_table.h"
#include "data/granted.h"
#include "data/hero/hero_tables.h"
#include "data/hero/server_hero_data.h"
#include "data/item/items.h"
#include "data/item/server_bag_data.h"
#include "data/localized_data_tool.h"
#include "data/room/battle_door.h"
#include "data/secret_area/room_questions.h"
#include "data/secret_area/secret_area_args.h"
#include "data/server_data_manager.h"
#include "engine/game_engine.h"
#include "engine/network/message_dispatcher.h"
#include "protocol/shared.pb.h"
#include "secret_area/secret_area.h"
#include "ui/ui_manager.h"

namespace Orvane {
namespace {

using namespace GameMessage;
using Event = MessageDefine;

void Post(Event event, EventArgsPtr args = nullptr) {
    EventSystem::Instance()->PostEvent(event, std::move(args));
}
void Close(EnforceWindowPage page) {
    UIManager::Instance()->CloseEnforceWindow(page);
}

/// What the handler stores is known to whoever hears the event.
template <class Reply>
void Tell(MessageDispatcher& dispatcher, const char* name, Event event) {
    // The event is captured by value, because the dispatcher holds the handler after Tell has
    // returned. The reply type can't be deduced from the arguments and has to be named at the
    // call.
    dispatcher.On(
        [event](const Reply& reply) {
            // A result other than 0 ends in the error display, and no event is posted, so
            // listeners never have to check the result themselves.
            if (reply.result() != 0) return ServerDataManager::ShowError(reply.result());
            PostReply(event, reply);
        },
        name);
}

void OnEnter(const GameMessage_GCEnterSecretAreaRET& reply) {
    ServerData<ServerSecretData>().MapId = reply.mapid();
    // The map is stored even when no enter function is set. In that case nothing is entered, and
    // the backup page stays as it was.
    if (!BattleDoor::enter) return;
    BattleDoor::enter({reply.roomguid(), reply.room_server_id()});
    UIManager::Instance()->backuPageWindows = WindowPage::SecretAreaEntranceWindow;
}

/// The players put their team together first.
void OnEnterTogether(const GameMessage_GCEnterMultiSecretAreaRET& reply) {
    ServerData<ServerSecretData>().MapId = reply.mapid();
    // The room is asked for before the window opens. The window gets the whole reply, since its
    // SetData reads the room, its server and the order of the players from it.
    SendMsgEnterRoom({reply.roomguid(), reply.room_server_id()});
    UIManager::Instance()->OpenEnforceWindow(EnforceWindowPage::SecretAreaMultiTeamSelectionWindow,
                                             std::make_shared<ReplyArgs<GameMessage_GCEnterMultiSecretAreaRET>>(reply), true);
}

void OnFightResult(const GameMessage_GCSecretAreaFightResultRET& reply) {
    ServerData<ServerSecretData>().difficulty = reply.difficulty();
    // A reply without hero attributes leaves the stored heroes untouched; updating from the unset
    // field would hand over an empty message.
    if (reply.has_heroattrinfo()) ServerData<ServerHeroData>().Update(reply.heroattrinfo());
}

void OnLuckyDraw(const GameMessage_GCRandomHalidomRET& reply) {
    auto args = std::make_shared<LuckDrawRETAgs>();
    args->rewards = reply.rewards().normal();
    args->type = reply.type();
    args->count = reply.qty();
    AddReward(args->rewards);
    // The key's total comes last: keys may have been won, too.
    if (reply.has_items()) ServerData<ServerBagData>().SetItem(reply.items());
    // The return value of this update travels in the event as process, so the records have to be
    // updated before the event is posted.
    args->process = ServerData<ServerSecretData>().UpdateLuckyDrawHaliDom(reply.halidomlist());
    Post(Event::OnSecretAreaLuckDrawRET, args);
}

void OnEvent(const GameMessage_RCSecretEvenRET& reply) {
    // A follow-up event ends the handling here: with neweventid 7, only 7 is posted and the dialog
    // stays open. With neweventid 0 and gaintoken 30, the dialog closes, the reply is posted, and
    // then 30 is posted for the reward display.
    if (reply.neweventid() >= 1) return Post(Event::OnUpdateSecretAreaEventNewEvent, std::make_shared<IntArg>(reply.neweventid()));
    Close(EnforceWindowPage::DialogRoomWindow);
    PostReply(Event::OnUpdateSecretAreaEvent, reply);
    Post(Event::OnUpdateSecretAreaEventShowRward, std::make_shared<IntArg>(reply.gaintoken()));
}

void OnHeal(const GameMessage_RCSecretAreaHealRET& reply) {
    Close(EnforceWindowPage::RestRoomWindow);
    constexpr int whole = 0;  // as is everybody of whom nothing else is said
    // The two lists run side by side, and the list of hit points may be the shorter one. With
    // three guids and the single value 40, the first hero gets 40 and the other two get 0, which
    // stands for whole. Guids that the roster doesn't know are skipped.
    for (int i = 0; i < reply.healheroguid_size(); ++i)
        if (auto unit = ServerData<ServerHeroData>().GetHeroBaseByGuid(reply.healheroguid(i)))
            unit->SetSecretAreaHeroBlood(i < reply.healherohp_size() ? reply.healherohp(i) : whole);
    PostReply(Event::OnUpdateSecretAreaAllRecoverHero, reply);
}

/// The fire is left when it was the player who sent others on.
void OnChangeHero(const GameMessage_RCSecretAreaChangeHeroRET& reply) {
    // The reply may concern another player. Then the windows here stay open and only the last
    // event is posted, so that the change can still be shown.
    if (reply.playerguid() == ServerDataManager::Instance()->playerData.Guid()) {
        Close(EnforceWindowPage::SecretAreaRestRoomiTeamSelectionWindow);
        Close(EnforceWindowPage::RestRoomWindow);
        // The team window posts this same event when it is closed by its own button, so the bar is
        // told on both ways out.
        Post(Event::OnSecretAreaSwitchBar, std::make_shared<BoolArg>(true));
    }
    PostReply(Event::OnUpdateSecretAreaChangeHero, reply);
}

void OnBuy(const GameMessage_RCSecretAreaBuyHalidomRET& reply) {
    auto& secret = ServerData<ServerSecretData>();
    auto args = std::make_shared<SecretAreaBuyHalidomArgs>();
    // The update takes a list, so the one halidom bought is wrapped in a list of its own. Without
    // a halidom, process keeps the default value of the arguments.
    if (reply.has_halidom()) {
        HalidomRecords copies;
        *copies.Add() = reply.halidom();
        args->process = secret.UpdateLuckyDrawHaliDom(copies);
    }
    // A repeated field can't tell "empty" from "not sent". An empty box is therefore read as no
    // news, and what is equipped stays.
    if (!reply.halidombox().empty()) secret.UpdateEquipedHalidom(reply.halidombox());
    args->itemid = reply.itemid();
    args->newindex = reply.newindex();
    Post(Event::OnSecretAreaBuyHalidomRET, args);
}

/// What he brings is counted by the next refresh of the player's record; here it is only told.
void OnExpedition(const GameMessage_RCSecretAreaExpeditionRET& reply) {
    // Without a hero there is nothing to update or to name, and the explore window stays open.
    if (!reply.has_opthero()) return;
    // The hero is stored first, because his name is looked up in the same data a few lines below.
    ServerData<ServerHeroData>().Update(reply.opthero());
    const auto* row = Tables::Get<SecretareaDataSet>().GetSecretareaExpeditionInfo(reply.expedition());
    // An expedition without a table row brings 0, and the prompt is still shown.
    int brings = row ? row->RewardOf(reply.selectparam()) : 0;
    auto hero = ServerData<ServerHeroData>().GetNormalHero(reply.opthero().guid());
    std::string name = hero && hero->heroMain ? LocalizedDataTool::GetString(hero->heroMain->name) : "";
    const IItem* shells = ItemSetMsgCtrl::GetItemTableData(CommonEnum::SecretAreaCurrency);
    // Reaching the limit already counts as full. With a limit of 1000, holding 950 and bringing 50
    // gives 1000 < 1000, which is false, so the other text is shown; bringing 49 still has room.
    bool hasRoom = ServerData<ServerBagData>().GetItemCount(CommonEnum::SecretAreaCurrency) + brings <
                   ConstantDataTool::GetIntVal("secretarea_battle_money_limit");
    UIManager& ui = *UIManager::Instance();
    Close(EnforceWindowPage::ExploreRoomWindow);
    if (!hasRoom) return ui.ShowPromptByDesId("SECRETAREA_DISPATCH_SUCCESS_MONEYMAX", {name});
    // The order of the values matters, as the text takes them by position: hero, currency, amount.
    // An unknown hero or currency leaves an empty string in its position.
    ui.ShowPromptByDesId("SECRETAREA_DISPATCH_SUCCESS",
                         {name, shells ? LocalizedDataTool::GetString(shells->GetName()) : "", std::to_string(brings)});
}

}  // namespace

void RegisterSecretArea(MessageDispatcher& dispatcher) {
    // What the way brings, and what the others on it choose.
    dispatcher.LeadIntoRooms<GameMessage_GCEnterMultiSecretAreaRET>();
    dispatcher.ComeUnasked<GameMessage_RCStartSecretAreaLogicRET, GameMessage_RCStartSelectRoadRET, GameMessage_RCHalidomBoxUpdateRET,
                           GameMessage_RCSecretAreaLogicReadyRET, GameMessage_RCSecretAreaStartItemRET, GameMessage_RCSelectRoadRET,
                           GameMessage_RCSecretAreaChangeHeroRET>();
    // RoomQuestions listens to some of the same answers as the handlers below, to mark their
    // requests as answered. It keeps its own hooks and needs nothing from these handlers.
    RoomQuestions::Register(dispatcher);
    // Of the game server.
    OnGranted(dispatcher, "GameMessageDispatcher.OnEnterSecterBattle", OnEnter);
    OnGranted(dispatcher, "GameMessageDispatcher.OnEnterSecterBattleTeamSelect", OnEnterTogether);
    OnGranted(dispatcher, "GameMessageDispatcher.OnFightResultRET", OnFightResult);
    OnGranted(dispatcher, "GameMessageDispatcher.OnSecretAreaLuckyDraw", OnLuckyDraw);
    OnGranted<GameMessage_GCSecretAreaEquipHalidomRET>(dispatcher, "GameMessageDispatcher.OnSecretAreaEquipHalidomRET",
                                                       [](const auto& reply) {
                                                           // The event carries no arguments, so listeners
                                                           // depend on the box being stored by now. Unlike in
                                                           // OnBuy, an empty box is passed on to the update as
                                                           // well.
                                                           ServerData<ServerSecretData>().UpdateEquipedHalidom(reply.halidombox());
                                                           Post(Event::OnSecretAreaEquipHalidomRET);
                                                       });
    OnGranted<GameMessage_GCBuySecretAreaTimesRET>(dispatcher, "GameMessageDispatcher.OnBuySecretAreaTimesRET", [](const auto& reply) {
        // The number of times is not stored here; it reaches listeners only through the event.
        Post(Event::OnBuySecretAreaTimesRET, std::make_shared<IntArg>(reply.secretareatimes()));
    });
    // Of the room server. Those that begin something are taken as they come.
    dispatcher.On([](const GameMessage_RCStartSecretAreaLogicRET& push) { PostReply(Event::OnStartSecretRoomLogic, push); },
                  "GameMessageDispatcher.OnStartSecretAreaLogic");
    dispatcher.On([](const GameMessage_RCStartSelectRoadRET& push) { PostReply(Event::OnStartSelectRoad, push); },
                  "GameMessageDispatcher.OnStartSelectRoad");
    Tell<GameMessage_RCHalidomBoxUpdateRET>(dispatcher, "GameMessageDispatcher.OSecretAreaHalidomBoxUpdate", Event::OnSecretAreaBoxUpdata);
    Tell<GameMessage_RCSecretAreaLogicReadyRET>(dispatcher, "GameMessageDispatcher.OSecretAreaLogicReadySecterBattleTeamSelect",
                                                Event::OnSecretAreaReadyRET);
    OnGranted(dispatcher, "GameMessageDispatcher.OnSecretAreaEventRET", OnEvent);
    OnGranted<GameMessage_RCSelectRoadRET>(dispatcher, "GameMessageDispatcher.OnSelectRoadRET", [](const auto& reply) {
        Post(Event::OnSelectRoadRET, std::make_shared<SecretSelectRoad>(reply.select()));
    });
    OnGranted(dispatcher, "GameMessageDispatcher.OnSecretAreaAllRecoverHeroRET", OnHeal);
    OnGranted(dispatcher, "GameMessageDispatcher.OnSecretAreaChangeHeroRET", OnChangeHero);
    OnGranted<GameMessage_RCSecretAreaOpenBoxRET>(dispatcher, "GameMessageDispatcher.OnSecretAreaOpenBoxtRET", [](const auto& reply) {
        // The rewards are added before the event, so whoever shows the opened box finds them
        // already counted.
        AddReward(reply.rewards().normal());
        PostReply(Event::OnSecretAreaOpenBox, reply);
    });
    OnGranted<GameMessage_RCSecretAreaConfirmEquipRET>(dispatcher, "GameMessageDispatcher.OnSecretAreaComfirmBoxRET",
                                                       [](const auto& reply) {
                                                           // The tip closes before the event goes out, so a
                                                           // window that a listener opens in answer is not
                                                           // opened while the tip is still up.
                                                           Close(EnforceWindowPage::EquipTipWindow);
                                                           PostReply(Event::OnSecretAreaComfirmBox, reply);
                                                       });
    Tell<GameMessage_RCSecretAreaStartItemRET>(dispatcher, "GameMessageDispatcher.SecretAreaStartItem", Event::OnSecretAreaStartItem);
    Tell<GameMessage_RCSecretAreaSelectItemRET>(dispatcher, "GameMessageDispatcher.SecretAreaGetItem", Event::OnSecretAreaSelectItem);
    OnGranted(dispatcher, "GameMessageDispatcher.OnSecretAreaBuyHalidomRET", OnBuy);
    OnGranted(dispatcher, "GameMessageDispatcher.OnSecretAreaExpeditionRET", OnExpedition);
    // The money of the way is a currency, whose total has come before.
    OnGranted<GameMessage_RCSecretAreaRefreshShopRET>(
        dispatcher, "GameMessageDispatcher.OnSecretAreaRefreshShopRET",
        [](const auto& reply) { Post(Event::OnSecretAreaRefreshShopRET, std::make_shared<SecretAreaShopInfoArgs>(reply.shopinfo())); });
}

}  // namespace Orvane
