/*
 * Joins a text field, a list of proposals and a short log to the console. Each change of the text
 * goes through Propose, which stores the matching commands for DrawProposal to show by index. Run
 * echoes the line, hands it to the console and logs what was wrong, if anything. The stored
 * pointers lead into the console's commands, so none should be added while the panel is in use.
 */
#include "devtools/console_panel.h"

namespace Orvane {

ConsolePanel::ConsolePanel(Component& pane, const Console& console)
    : console(console), line(pane.Get<TextInput>("line")), proposals(pane.Get<List>("proposals")), log(pane.Get("log")) {
    line->On(UIEvent::Submit).Add(EventCallback(this, &ConsolePanel::Run));
    line->OnChanged(this, &ConsolePanel::Propose);
    pane.Get("run")->OnClick(this, &ConsolePanel::Run);
    proposals->SetVirtual();
    proposals->OnDraw(this, &ConsolePanel::DrawProposal);
    proposals->OnClickItem([this](EventContext& tapped) {
        // The name is read back from the row, where DrawProposal put it. The space lets the
        // numbers be typed straight away.
        line->SetText(tapped.item->name + " ");
        line->Focus();
        Propose();
    });
    Propose();
}

void ConsolePanel::Run() {
    std::string written = line->Text();
    if (written.find_first_not_of(' ') == std::string::npos) return;
    Say("> " + written);
    std::string wrong = console.Run(written);
    // A line that failed stays in the field to be corrected; only one that ran is cleared.
    if (!wrong.empty()) return Say(wrong);
    line->SetText("");
    Propose();
}

void ConsolePanel::Say(const std::string& words) {
    constexpr size_t shown = 9;
    said.push_back(words);
    // One line is added at a time, so dropping one is enough to keep the last nine.
    if (said.size() > shown) said.pop_front();
    std::string lines;
    for (const std::string& one : said) lines += one + "\n";
    log->SetText(lines);
}

/// By the first word; the rest are its numbers.
void ConsolePanel::Propose() {
    std::string written = line->Text();
    // Without a space, find gives npos and substr takes the whole text. "additem 10" is matched as
    // "additem", and a leading space leaves an empty word, which matches every command.
    matching = console.Matching(std::string_view(written).substr(0, written.find(' ')));
    proposals->SetItemCount(static_cast<int>(matching.size()));
    proposals->RefreshList();
}

void ConsolePanel::DrawProposal(int index, Component& row) {
    const Console::Command& command = *matching[static_cast<size_t>(index)];
    row.name = command.name;
    row.Get("usage")->SetText(command.Usage());
    row.Get("help")->SetText(command.help);
}

}  // namespace Orvane
