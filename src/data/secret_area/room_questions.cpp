#include "data/secret_area/room_questions.h"

#include <map>

#include "engine/network/message_dispatcher.h"
#include "protocol/secret_area.pb.h"

namespace Orvane {
namespace {

std::map<int, std::function<void()>> open;  // what a refusal calls, by requests

/// An answer that can't be read is as good as none.
template <class Answer>
void HearOne(MessageDispatcher& dispatcher) {
    dispatcher.After(MessageIdOf(*Answer::descriptor()), [](const ReceivedMessage& received) {
        auto question = open.extract(received.id - 1);
        auto* answer = dynamic_cast<const Answer*>(received.message.get());
        if (question && question.mapped() && (!answer || answer->result() != 0)) question.mapped()();
    });
}

template <class... Answers>
void Hear(MessageDispatcher& dispatcher) {
    (HearOne<Answers>(dispatcher), ...);
}

}  // namespace

void RoomQuestions::Register(MessageDispatcher& dispatcher) {
    using namespace GameMessage;
    Forget();
    Hear<GameMessage_RCSecretEvenRET, GameMessage_RCSecretAreaExpeditionRET, GameMessage_RCSecretAreaHealRET,
         GameMessage_RCSecretAreaBuyHalidomRET, GameMessage_RCSecretAreaRefreshShopRET, GameMessage_RCSecretAreaSelectItemRET,
         GameMessage_RCSelectRoadRET, GameMessage_RCSecretAreaChangeHeroRET, GameMessage_RCSecretAreaOpenBoxRET,
         GameMessage_RCSecretAreaConfirmEquipRET>(dispatcher);
    // Each room begins with nothing open.
    dispatcher.After(MessageIdOf(*GameMessage_RCStartSecretAreaRoomRET::descriptor()), [](const ReceivedMessage&) { Forget(); });
}

void RoomQuestions::Forget() {
    open.clear();
}

bool RoomQuestions::Begin(int request, std::function<void()> refused) {
    return open.try_emplace(request, std::move(refused)).second;
}

}  // namespace Orvane
