#pragma once

#include <string>

#include "toolkit/component.h"

namespace Orvane {

class TextField;
struct StoryData;

/// Shows the lines of a dialog: who speaks, and what is said.
class DialogLine {
public:
    explicit DialogLine(Component& pane);
    ~DialogLine();

    void Show(const StoryData& line);
    void Close();
    /// True when the rest of the words had still to come.
    bool SkipText();
    /// Seconds until everybody has read it.
    static float ReadingTime(const StoryData& line);

private:
    void ShowSpeaker(const StoryData& line);
    void ShowWords(TextField& text, const StoryData& line);

    Component& pane;
    Ref<TextField> curText;
    std::string figure;  ///< who stands there already
};

}  // namespace Orvane
