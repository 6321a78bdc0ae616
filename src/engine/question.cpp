#include "engine/question.h"

#include "engine/game_engine.h"

namespace Orvane {

bool Question::Ask(const google::protobuf::Message& request, Attachment attached) {
    if (IsOpen()) return false;
    if (!attached) attached = std::make_shared<char>();
    waiting = attached;
    GameEngine::Send(request, Reply::Expected, std::move(attached));
    return true;
}

}  // namespace Orvane
