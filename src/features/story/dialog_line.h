#pragma once

#include <string>

#include "platform/routine.h"
#include "platform/tween.h"
#include "toolkit/component.h"

namespace Orvane {

class TextField;
class Transition;
struct StoryCharacter;
struct StoryData;

/// Shows the lines of a dialog: who speaks, and what is said.
class DialogLine {
public:
    explicit DialogLine(Component& pane);
    ~DialogLine();

    /// With its voice.
    void Show(const StoryData& line);
    void Close();
    /// True when the rest of the words had still to come.
    bool SkipText();
    /// The words go slowly, where the line wants it.
    Routine FadeOut(const StoryData& line);
    /// Milliseconds that its voice takes, once it speaks; 0 without one.
    static int VoiceTime(const StoryData& line);
    /// Seconds until everybody has heard and read it.
    static float ReadingTime(const StoryData& line);

private:
    void ShowSpeaker(const StoryData& line);
    void ShowWords(TextField& text, const StoryData& line);
    /// What stands there now; none for somebody without a picture.
    Ref<Object> ShowFigure(const StoryCharacter& who, int align, Vec2 offset);
    Routine Enter(const StoryData& line, Ref<Object> shown);

    Component& pane;
    Ref<TextField> curText;
    Ref<Tween> fading;
    Ref<Transition> movement;
    std::string figure;  ///< who stands there already
    Routines entry;
};

}  // namespace Orvane
