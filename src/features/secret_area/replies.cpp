#include "engine/network/message_dispatcher.h"
#include "secret_area/room_questions.h"
#include "secret_area/secret_area.h"

namespace Orvane {

void RegisterSecretArea(MessageDispatcher& dispatcher) {
    RoomQuestions::Register(dispatcher);
}

}  // namespace Orvane
