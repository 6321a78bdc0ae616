/*
 * Holds the requests that still wait for an answer, at most one for each message id. Begin opens
 * an entry, and it goes when the answer comes, when the wait runs out or when a new room starts.
 * The first two report a failure through `refused`, while Forget drops the entries without calling
 * anything.
 */
#include "data/secret_area/room_questions.h"

#include <map>

#include "engine/event_system.h"
#include "engine/question.h"
#include "protocol/secret_area.pb.h"

namespace Orvane {
namespace {

struct Open {
    std::function<void()> refused;
    Awaited answer;
};
std::map<int, Open> open;  // by requests

/// An answer that can't be read is as good as a refusal.
template <class Answer>
void HearOne(MessageDispatcher& dispatcher) {
    dispatcher.After(MessageIdOf(*Answer::descriptor()), [](const ReceivedMessage& received) {
        // An answer's id is one above its request's: 1201 would close 1200. The entry is taken out
        // before `refused` runs, so that it may ask again at once.
        auto question = open.extract(received.id - 1);
        auto* answer = dynamic_cast<const Answer*>(received.message.get());
        if (question && question.mapped().refused && (!answer || answer->result() != 0)) question.mapped().refused();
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
    // A request whose answer isn't listed here stays open until its wait runs out or the room
    // changes.
    Hear<GameMessage_RCSecretEvenRET, GameMessage_RCSecretAreaExpeditionRET, GameMessage_RCSecretAreaHealRET,
         GameMessage_RCSecretAreaBuyHalidomRET, GameMessage_RCSecretAreaRefreshShopRET, GameMessage_RCSecretAreaSelectItemRET,
         GameMessage_RCSelectRoadRET, GameMessage_RCSecretAreaChangeHeroRET, GameMessage_RCSecretAreaOpenBoxRET,
         GameMessage_RCSecretAreaConfirmEquipRET, GameMessage_RCSecretAreaLogicReadyRET>(dispatcher);
    // Each room begins with nothing open.
    dispatcher.After(MessageIdOf(*GameMessage_RCStartSecretAreaRoomRET::descriptor()), [](const ReceivedMessage&) { Forget(); });
}

void RoomQuestions::Forget() {
    open.clear();
}

bool RoomQuestions::Begin(int request, std::function<void()> refused) {
    // If the entry exists, it keeps its own `refused`, and the new one is dropped uncalled.
    auto [question, asks] = open.try_emplace(request);
    if (!asks) return false;
    question->second.refused = std::move(refused);
    question->second.answer.Expect(Question::longestWait, [request] {
        auto silent = open.extract(request);
        if (silent.mapped().refused) return silent.mapped().refused();
        // Reached only when the asker left no `refused` to handle the silence.
        EventSystem::Instance()->PostEvent(MessageDefine::TurningWaitOverTime);
    });
    return true;
}

}  // namespace Orvane
