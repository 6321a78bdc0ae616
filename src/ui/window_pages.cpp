/*
 * Turns the numbers of pages and pop-ups into names and back, and gives both lists to the scripts.
 * The name arrays are built from the same macros as the enums, so an index in an array is the
 * value of the enumerator.
 */
#include "ui/window_pages.h"

#include <algorithm>
#include <iterator>

#include "engine/script/script_host.h"

namespace Orvane {
namespace {

constexpr const char* pageNames[] = {"Null",
#define X(name) #name,
                                     ORVANE_PAGES(X)
#undef X
};
constexpr const char* enforceNames[] = {"Null",
#define X(name) #name,
                                        ORVANE_POPUPS(X)
#undef X
};

template <size_t Count>
std::string NameIn(const char* const (&names)[Count], int value) {
    // A value without a name, such as Length or one below zero, comes out as its digits.
    return value >= 0 && static_cast<size_t>(value) < Count ? names[value] : std::to_string(value);
}

template <size_t Count>
int IndexIn(const char* const (&names)[Count], std::string_view name) {
    // Compares text, not addresses, because name is a string_view. Both an unknown name and "Null"
    // give 0.
    auto found = std::ranges::find(names, name);
    return found == std::end(names) ? 0 : static_cast<int>(found - std::begin(names));
}

template <size_t Count>
bool Bind(const char* name, const char* const (&names)[Count]) {
    std::vector<std::pair<std::string, int64_t>> values;
    for (size_t i = 0; i < Count; ++i) values.emplace_back(names[i], static_cast<int64_t>(i));
    BindEnum(name, std::move(values));
    return true;
}
// Exists for its initialiser, which registers both enums during static initialisation. Bind
// returns true so that && goes on to the second.
const bool bound = Bind("WindowPage", pageNames) && Bind("EnforceWindowPage", enforceNames);

}  // namespace

std::string NameOf(WindowPage page) {
    return NameIn(pageNames, static_cast<int>(page));
}
std::string NameOf(EnforceWindowPage page) {
    return NameIn(enforceNames, static_cast<int>(page));
}
WindowPage PageNamed(std::string_view name) {
    return static_cast<WindowPage>(IndexIn(pageNames, name));
}
EnforceWindowPage EnforcePageNamed(std::string_view name) {
    return static_cast<EnforceWindowPage>(IndexIn(enforceNames, name));
}

}  // namespace Orvane
