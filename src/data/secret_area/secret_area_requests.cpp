/*
 * Builds the player's secret-area requests and hands them to the network layer. The functions keep
 * no state: a call makes one protobuf message, fills it from its arguments and sends it. Requests
 * made during a run go through GameEngine::SendRoom with the number of the room server, the others
 * through GameEngine::Send or BattleDoor::Ask. Box and At fill the parts that several requests
 * have in common, and a SecretRoom carries the server, guid and origin from a room's start message
 * into the later requests about that room.
 */
#include "data/secret_area/secret_area_requests.h"

#include "data/room/battle_door.h"
#include "data/secret_area/secret_area_tables.h"
#include "data/secret_area/server_secret_data.h"
#include "engine/game_engine.h"
#include "engine/script/class.h"
#include "protocol/secret_area.pb.h"

namespace Orvane {

using namespace GameMessage;

namespace {

// The place of a record in the box is its slot, so an empty slot still adds a record. Slots {none,
// halidom 7} give two records, and only the second has an id.
GameMessage_CGSecretAreaEquipHalidom Box(std::span<const std::optional<ServerHalidomData>> slots) {
    GameMessage_CGSecretAreaEquipHalidom request;
    for (const auto& slot : slots) {
        // Added before the check for an empty slot; the other way round, later halidoms would move
        // forward a slot.
        HalidomData& record = *request.add_halidombox();
        if (!slot) continue;
        record.set_id(slot->rawData->id);
        record.set_level(slot->level);
        record.set_exp(slot->exp);
    }
    return request;
}

// Fits messages that have both a roomguid and an originsecretroomid. The server number isn't
// written into the message, so the caller passes room.server to SendRoom itself.
template <class Request>
Request At(const SecretRoom& room) {
    Request request;
    request.set_roomguid(room.guid);
    request.set_originsecretroomid(room.origin);
    return request;
}

}  // namespace

void SendMsgEnterSecterScene(int diff) {
    GameMessage_CGEnterSecretArea request;
    request.set_difficulty(diff);
    BattleDoor::Ask(request);
}

void SendSecretAreaEquipHalidom(std::span<const std::optional<ServerHalidomData>> slots) {
    GameEngine::Send(Box(slots));
}

void SendReadyStartSecretArea(int server) {
    GameEngine::SendRoom(GameMessage_CRSecretAreaLogicReady(), server, Reply::None);
}

void SendSecretAreaEquipHalidomInroom(std::span<const std::optional<ServerHalidomData>> slots, int server) {
    auto request = Box(slots);
    // The message is the one sent outside a run; this flag and the way it is sent tell the two
    // apart.
    request.set_inroom(true);
    GameEngine::SendRoom(request, server, Reply::None);
}

void SendSelectSecretEvent(int server, int event, int option) {
    GameMessage_CRSecretEvent request;
    request.set_eventid(event);
    request.set_select(option);
    GameEngine::SendRoom(request, server);
}

void SendSecretAreaExpedition(int server, int64_t hero, int expedition, int option) {
    GameMessage_CRSecretAreaExpedition request;
    request.set_heroguid(hero);
    request.set_expedition(expedition);
    request.set_selectparam(option);
    GameEngine::SendRoom(request, server);
}

void SendSecretAreaBuyHalidom(int server, int halidom) {
    GameMessage_CRSecretAreaBuyHalidom request;
    request.set_halidomid(halidom);
    GameEngine::SendRoom(request, server);
}

void SendSecretAreaBuyItem(int server, int item, std::optional<int> replaces) {
    // Shares its message with the purchase of a halidom; here itemid is filled and halidomid stays
    // unset.
    GameMessage_CRSecretAreaBuyHalidom request;
    request.set_itemid(item);
    // Stays unset when nothing has to go.
    if (replaces) request.set_delindex(*replaces);
    GameEngine::SendRoom(request, server);
}

void SendSecretAreaRefreshShop(int server, int cost) {
    GameMessage_CRSecretAreaRefreshShop request;
    request.set_shoprefreshcost(cost);
    GameEngine::SendRoom(request, server);
}

SecretRoom::SecretRoom(const GameMessage_RCStartSecretAreaRoomRET& start)
    : server(start.room_server_id()), guid(start.roomguid()), origin(start.originsecretroomid()) {}

void SendSelectRoad(const SecretRoom& room, int next) {
    auto request = At<GameMessage_CRSelectRoad>(room);
    request.set_select(next);
    GameEngine::SendRoom(request, room.server);
}

void SendSelectSecretRestRoom(const SecretRoom& room) {
    GameEngine::SendRoom(At<GameMessage_CRSecretAreaHeal>(room), room.server);
}

void SendSecretAreaChangeHero(const SecretRoom& room) {
    GameEngine::SendRoom(At<GameMessage_CRSecretAreaChangeHero>(room), room.server);
}

void SendSecretAreaOpenBox(const SecretRoom& room) {
    GameEngine::SendRoom(At<GameMessage_CRSecretAreaOpenBox>(room), room.server);
}

void SendSecretAreaConfirmEquip(const SecretRoom& room, bool sell, int64_t equip) {
    auto request = At<GameMessage_CRSecretAreaConfirmEquip>(room);
    request.set_sellitem(sell);
    request.set_equipguid(equip);
    GameEngine::SendRoom(request, room.server);
}

void SendSecretAreaSelectItem(const SecretRoom& room, int64_t hero, bool raise) {
    auto request = At<GameMessage_CRSecretAreaSelectItem>(room);
    request.set_selecthero(hero);
    request.set_islevelup(raise);
    GameEngine::SendRoom(request, room.server);
}

// Its initializer registers the function for scripts when the program's statics are set up, so
// nothing has to read the variable. The plus turns the lambda into a plain function pointer.
[[maybe_unused]] static const auto runBinding =
    ScriptModule("ServerDataManager")
        .Function(
            "SendEnterMultiSecretArea", +[] { GameEngine::Send(GameMessage_CGEnterMultiSecretArea()); });

}  // namespace Orvane
