/*
 * Inserts commas from the right end and stops at the sign, so that -100 doesn't become -,100.
 */
#include "widgets/amounts.h"

namespace Orvane {

std::string Grouped(int64_t number) {
    std::string text = std::to_string(number);
    for (int at = static_cast<int>(text.size()) - 3, first = number < 0 ? 1 : 0; at > first; at -= 3)
        text.insert(static_cast<size_t>(at), ",");
    return text;
}

}  // namespace Orvane
