/*
 * Keeps the ids of requests that wait for an answer in one set for the whole program: Begin adds
 * an id, a heard answer removes it, and Forget drops them all.
 */
#include "secret_area/room_questions.h"

#include <set>

#include "engine/network/message_dispatcher.h"
#include "protocol/secret_area.pb.h"

namespace Orvane {
namespace {

std::set<int> open;

// An answer's id is taken to be one above its request's, so answer 508 removes 507. A message pair
// numbered otherwise must not be listed here.
template <class... Answers>
void Hear(MessageDispatcher& dispatcher) {
    (dispatcher.After(MessageIdOf(*Answers::descriptor()), [](const ReceivedMessage& answer) { open.erase(answer.id - 1); }), ...);
}

}  // namespace

void RoomQuestions::Register(MessageDispatcher& dispatcher) {
    using namespace GameMessage;
    Forget();
    Hear<GameMessage_RCSecretEvenRET, GameMessage_RCSecretAreaExpeditionRET, GameMessage_RCSecretAreaHealRET,
         GameMessage_RCSecretAreaBuyHalidomRET, GameMessage_RCSecretAreaRefreshShopRET, GameMessage_RCSecretAreaSelectItemRET,
         GameMessage_RCSelectRoadRET>(dispatcher);
    // Each room begins with nothing open.
    dispatcher.After(MessageIdOf(*GameMessage_RCStartSecretAreaRoomRET::descriptor()), [](const ReceivedMessage&) { Forget(); });
}

void RoomQuestions::Forget() {
    open.clear();
}

bool RoomQuestions::Begin(int request) {
    // Asking also marks: insert reports false when the id is already there.
    return open.insert(request).second;
}

}  // namespace Orvane
