#pragma once

#include <deque>
#include <string>

#include "devtools/console.h"
#include "toolkit/list.h"
#include "toolkit/text_input.h"

namespace Orvane {

/// Where developers write their orders. While they write it shows the commands that begin so.
class ConsolePanel {
public:
    ConsolePanel(Component& pane, const Console& console);

private:
    void Run();
    void Propose();
    void DrawProposal(int index, Component& row);
    void Say(const std::string& line);

    const Console& console;
    Ref<TextInput> line;
    Ref<List> proposals;
    Ref<Object> log;
    std::vector<const Console::Command*> matching;
    std::deque<std::string> said;
};

}  // namespace Orvane
