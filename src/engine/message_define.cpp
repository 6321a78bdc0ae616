/*
 * Gives the event numbers their names at run time by expanding the one event list into an array of
 * strings. At program start the pairs of name and number go to the scripts' enum binding, and
 * EventName later reads the same array, so both always agree.
 */
#include "engine/message_define.h"

#include <iterator>

#include "engine/script/script_host.h"

namespace Orvane {
namespace {

constexpr const char* names[] = {
#define X(name) #name,
    ORVANE_EVENTS(X)
#undef X
};
// Start is 2, since BeforeStart holds 1; index 0 of the array therefore stands for event 2.
constexpr int first = static_cast<int>(MessageDefine::Start);

// The constant exists only so that its initializer runs before main; BindEnum must not need
// anything that is set up later.
const bool bound = [] {
    std::vector<std::pair<std::string, int64_t>> values;
    // The size is read before the pair is appended, so it is the index of the name: the first gets
    // 2 + 0, the second 2 + 1.
    for (const char* name : names) values.emplace_back(name, first + static_cast<int64_t>(values.size()));
    BindEnum("MessageDefine", std::move(values));
    return true;
}();

}  // namespace

std::string EventName(int id) {
    // Both ends are checked before indexing: 2 gives "Start", while 1 and numbers past the last
    // event come back as digits.
    return id >= first && id < first + static_cast<int>(std::size(names)) ? names[id - first] : std::to_string(id);
}

}  // namespace Orvane
