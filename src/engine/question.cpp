/*
 * Sends a request only when the previous one's attachment is gone, taking that object's lifetime
 * as the sign of an open question.
 */
#include "engine/question.h"

#include "engine/game_engine.h"

namespace Orvane {

bool Question::Ask(const google::protobuf::Message& request, Attachment attached) {
    if (IsOpen()) {
        EventSystem::Instance()->InvokeEvent(MessageDefine::StartTurningWait);
        return false;
    }
    // A request without an attachment still needs an object whose lifetime can be watched.
    if (!attached) attached = std::make_shared<char>();
    waiting = attached;
    answer.Expect(longestWait, [asked = waiting] {
        if (!asked.expired()) EventSystem::Instance()->PostEvent(MessageDefine::TurningWaitOverTime);
    });
    GameEngine::Send(request, Reply::Expected, std::move(attached));
    return true;
}

}  // namespace Orvane
