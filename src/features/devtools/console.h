#pragma once

#include <cstdint>
#include <functional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace Orvane {

/// What developers can order by a line of text: a name and numbers, as "AddItem 1001 5".
class Console {
public:
    using Numbers = std::span<const int64_t>;
    struct Parameter {
        const char* name;
        bool isLong = false;  ///< guids; others have to fit an int
    };
    struct Command {
        std::string name;
        std::vector<Parameter> parameters;
        std::string help;
        std::function<void(Numbers)> run;

        /// "AddItem ItemID number"
        std::string Usage() const;
    };

    void Add(Command command) { commands.push_back(std::move(command)); }
    /// None when no command has this name; letters may be large or small.
    const Command* Find(std::string_view name) const;
    /// Those that begin with what has been written so far.
    std::vector<const Command*> Matching(std::string_view written) const;
    /// Runs a line. Gives what was wrong with it; empty when it has run.
    std::string Run(std::string_view line) const;

private:
    std::vector<Command> commands;
};

}  // namespace Orvane
