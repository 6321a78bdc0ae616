/*
 * Plays one line of a story dialog on a pane that it borrows: either a speaker with name, picture
 * and words, or a narrator's aside. Show picks the page and the text field, ShowSpeaker places the
 * figure, and ShowWords starts the text and remembers its field in curText. SkipText and Close act
 * on that field, so they have nothing to finish before the first Show or after a Close. The name
 * of the spine on display is kept between lines so that the same speaker isn't built again.
 */
#include "story/dialog_line.h"

#include <algorithm>
#include <sstream>

#include "data/constant_table.h"
#include "data/story/story_table.h"
#include "media/ui_texture_manager.h"
#include "platform/figure.h"
#include "platform/scene_object.h"
#include "platform/tween.h"
#include "toolkit/graph.h"
#include "toolkit/loader.h"
#include "toolkit/material_go_wrapper.h"
#include "toolkit/text_field.h"
#include "toolkit/transition.h"
#include "ui/ui_manager.h"

namespace Orvane {
namespace {

constexpr float secondsPerLetter = 0.05f, fadeTime = 0.5f;
// The order matters: textAniIn from the story data is compared with these values, 0, 1 and 2.
enum TextEntry { AtOnce, FadesIn, LetterByLetter };

/// "b,a": the first ones once, the last one goes on.
void Animate(SceneObject& object, const std::string& names) {
    auto* figure = object.Get<Figure>();
    if (!figure) return;
    std::istringstream list(names);
    bool first = true;
    for (std::string name; std::getline(list, name, ','); first = false) {
        // Reading the last name reaches the end of the stream, which marks it as the one that
        // repeats. With "b,a", b plays once and a is queued to go on; "b," plays b once and
        // nothing after it.
        bool last = list.eof();
        // A single animation that is already playing goes on undisturbed, instead of jumping to
        // its start with each new line.
        if (first && last && figure->Playing() == name) return;
        if (first) figure->Play(name, last);
        else figure->Queue(name, last);
    }
}

}  // namespace

DialogLine::DialogLine(Component& pane) : pane(pane) {}
DialogLine::~DialogLine() = default;

void DialogLine::Show(const StoryData& line) {
    pane.GetController("line")->SetPage(line.character ? "speaker" : "narrator");
    if (line.character) {
        ShowSpeaker(line);
        ShowWords(*pane.Get<TextField>("words/dialog"), line);
    } else {
        ShowWords(*pane.Get<TextField>("aside"), line);
    }
}

void DialogLine::ShowSpeaker(const StoryData& line) {
    const StoryCharacter* who = Tables::Get<StoryDataSet>().GetStoryCharacter(line.character);
    pane.Get("words/heroName")->SetText(who ? who->name : "");
    // For an unknown character the name is blank and the figure stays as it was.
    if (!who) return;
    // Alignment counts from 0 and the markers from 1: align 0 takes "heroSpine1". The line's x and
    // y shift the figure from there.
    Ref<Object> marker = pane.Get("heroSpine" + std::to_string(line.align + 1));
    Vec2 place = marker->Position() + Vec2{static_cast<float>(line.x), static_cast<float>(line.y)};
    auto holder = pane.Get<Graph>("heroSpine");
    auto picture = pane.Get<Loader>("charpic");
    if (!who->spine.empty()) {
        holder->SetVisible(true);
        holder->SetPosition(place);
        // The same spine is only moved and animated anew. Close hides the holder without clearing
        // this name, so a later line can show the figure again.
        if (figure != who->spine) {
            figure = who->spine;
            Ref<SceneObject> object = UIManager::Instance()->CreateHeroUISpine(who->spine, 0);
            // A negative faceLeft mirrors the figure, since it multiplies the x scale alone.
            if (object) object->SetScale(Vec3{who->scale * static_cast<float>(who->faceLeft), who->scale, 1});
            holder->SetNativeObject(std::make_shared<MaterialGoWrapper>(object));
        }
        auto* shown = dynamic_cast<MaterialGoWrapper*>(holder->GetNativeObject().get());
        // The wrapper is set even when no object could be created, so its target is tested before
        // use.
        if (shown && shown->Target()) Animate(*shown->Target(), line.spineAni);
    } else if (!who->pic.empty()) {
        picture->SetVisible(true);
        picture->SetTexture(UITextureManager::Instance().GetTexture(UITextureManager::HeroPath, who->pic));
        // `place` is the middle of the picture's lower edge: 400 by 600 at (500, 700) puts the
        // corner at (300, 100).
        picture->SetPosition(place - Vec2{picture->Width() / 2, picture->Height()});
    }
    if (auto entry = pane.FindTransition("ani" + std::to_string(line.characterAniIn))) entry->Play();
}

void DialogLine::ShowWords(TextField& text, const StoryData& line) {
    curText = &text;
    Ref<Object> marker = pane.Get("words/nextDialogTip");
    marker->SetVisible(line.textAniIn == AtOnce);
    text.SetText(line.text);
    // The field is used for many lines, and an earlier fade may have left it partly transparent.
    text.SetAlpha(1);
    if (line.textAniIn == LetterByLetter) text.Type(secondsPerLetter, [marker] { marker->SetVisible(true); });
    if (line.textAniIn == FadesIn) {
        text.SetAlpha(0);
        text.TweenFade(1, fadeTime);
    }
}

// True means that this call completed the text, false that there was nothing to complete. A fade
// doesn't count as typing and runs on.
bool DialogLine::SkipText() {
    if (!curText || !curText->IsTyping()) return false;
    curText->ShowAll();
    return true;
}

void DialogLine::Close() {
    if (curText) {
        curText->StopTyping();
        curText->SetText("");
    }
    curText = nullptr;
    pane.Get("heroSpine")->SetVisible(false);
    pane.Get("charpic")->SetVisible(false);
    pane.GetController("line")->SetPage("none");
}

float DialogLine::ReadingTime(const StoryData& line) {
    // Bytes of the form 10xxxxxx continue a UTF-8 character, so only the others are counted: "añb"
    // has four bytes and three letters.
    auto letters = static_cast<float>(std::ranges::count_if(line.text, [](char byte) { return (byte & 0xC0) != 0x80; }));
    // Twenty typed letters take 20 * 0.05 = 1 second; with a wait of 2000 milliseconds the result
    // is 3 seconds. Text that isn't typed gets the wait alone.
    float shown = line.textAniIn == LetterByLetter ? letters * secondsPerLetter : 0;
    return shown + static_cast<float>(ConstantDataTool::GetIntVal("story_default_wait")) / 1000;
}

}  // namespace Orvane
