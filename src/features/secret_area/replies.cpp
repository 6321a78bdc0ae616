#include "engine/network/message_dispatcher.h"
#include "secret_area/secret_area.h"

namespace Orvane {

void RegisterSecretArea(MessageDispatcher&) {}

}  // namespace Orvane
