/*
 * Turns a line of text into a call: the first word picks a command, and each further word becomes
 * a number. Run collects the numbers, and calls the command only when their count and ranges fit
 * its parameters; otherwise it returns the usage. Find and Matching compare names without regard
 * to case, and both hand out pointers into the command vector, which a later Add can invalidate.
 */
#include "devtools/console.h"

#include <algorithm>
#include <charconv>
#include <limits>
#include <sstream>

namespace Orvane {
namespace {

bool SameLetter(char a, char b) {
    return std::tolower(static_cast<unsigned char>(a)) == std::tolower(static_cast<unsigned char>(b));
}

// The size test comes first, so substr always has enough to take. An empty beginning fits every
// text, so Matching gives all commands for it.
bool BeginsWith(std::string_view text, std::string_view begin) {
    return text.size() >= begin.size() && std::ranges::equal(text.substr(0, begin.size()), begin, SameLetter);
}

// A word counts only if it's used up to its end: "12x" stops at the x and is refused, as is a
// leading plus. 2147483648 passes only where isLong is set, and what overflows int64_t fails in
// from_chars.
bool ReadNumber(const std::string& word, bool isLong, int64_t& number) {
    auto [end, error] = std::from_chars(word.data(), word.data() + word.size(), number);
    if (error != std::errc() || end != word.data() + word.size()) return false;
    using Small = std::numeric_limits<int32_t>;
    return isLong || (number >= Small::min() && number <= Small::max());
}

}  // namespace

std::string Console::Command::Usage() const {
    std::string usage = name;
    for (const Parameter& parameter : parameters) usage += std::string(" ") + parameter.name;
    return usage;
}

const Console::Command* Console::Find(std::string_view name) const {
    auto found = std::ranges::find_if(commands, [name](const Command& one) { return std::ranges::equal(one.name, name, SameLetter); });
    return found == commands.end() ? nullptr : &*found;
}

std::vector<const Console::Command*> Console::Matching(std::string_view written) const {
    std::vector<const Command*> matching;
    for (const Command& command : commands)
        if (BeginsWith(command.name, written)) matching.push_back(&command);
    return matching;
}

std::string Console::Run(std::string_view line) const {
    std::istringstream words{std::string(line)};
    std::string name, word;
    words >> name;
    const Command* command = Find(name);
    if (!command) return "there is no command " + name;
    std::vector<int64_t> numbers;
    while (words >> word) {
        int64_t number = 0;
        // Tested before the parameter is looked up, so one word too many gives the usage and
        // doesn't index past the end.
        bool known = numbers.size() < command->parameters.size();
        if (!known || !ReadNumber(word, command->parameters[numbers.size()].isLong, number)) return command->Usage();
        numbers.push_back(number);
    }
    if (numbers.size() != command->parameters.size()) return command->Usage();
    // From here a command can index its numbers unchecked, since there is one for each parameter.
    command->run(numbers);
    return "";
}

}  // namespace Orvane
