#include "engine/message_define.h"

#include <iterator>

namespace Orvane {

std::string EventName(int id) {
    static constexpr const char* names[] = {
#define X(name) #name,
        ORVANE_EVENTS(X)
#undef X
    };
    constexpr int first = static_cast<int>(MessageDefine::Start);
    return id >= first && id < first + static_cast<int>(std::size(names)) ? names[id - first] : std::to_string(id);
}

}  // namespace Orvane
