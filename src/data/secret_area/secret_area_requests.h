#pragma once

#include <cstdint>
#include <optional>
#include <span>

namespace Orvane {

struct ServerHalidomData;
namespace GameMessage {
class GameMessage_RCStartSecretAreaRoomRET;
}

// --- To the game server.
void SendMsgEnterSecterScene(int diff);
void SendRequireSecretLuckyDraw(int wheel);
/// What is to be worn, by slots; empty ones too.
void SendSecretAreaEquipHalidom(std::span<const std::optional<ServerHalidomData>> slots);

// --- To the room server that leads the way.

/// The player has nothing more to do in this room.
void SendReadyStartSecretArea(int server);
void SendSecretAreaEquipHalidomInroom(std::span<const std::optional<ServerHalidomData>> slots, int server);
/// `option` counts from 1.
void SendSelectSecretEvent(int server, int event, int option);
void SendSecretAreaExpedition(int server, int64_t hero, int expedition, int option);
void SendSecretAreaBuyHalidom(int server, int halidom);
/// `replaces` is the slot, from 1, whose thing makes room; none when there is room.
void SendSecretAreaBuyItem(int server, int item, std::optional<int> replaces = {});
void SendSecretAreaRefreshShop(int server, int cost);

/// A room of the way, for requests that name it.
struct SecretRoom {
    int server = 0;
    int64_t guid = 0;
    int origin = 0;  ///< its place on the map

    SecretRoom() = default;
    explicit SecretRoom(const GameMessage::GameMessage_RCStartSecretAreaRoomRET& start);
};
void SendSelectRoad(const SecretRoom& room, int next);
/// Heals all of the player's heroes.
void SendSelectSecretRestRoom(const SecretRoom& room);
/// The new team has been sent before.
void SendSecretAreaChangeHero(const SecretRoom& room);
void SendSecretAreaOpenBox(const SecretRoom& room);
void SendSecretAreaConfirmEquip(const SecretRoom& room, bool sell, int64_t equip);
/// The blessing on offer goes to a hero, or raises the one that he has.
void SendSecretAreaSelectItem(const SecretRoom& room, int64_t hero, bool raise);

}  // namespace Orvane
