/*
 * Stages one dialog line at a time: Show starts the voice, places the speaker's figure and brings
 * in the words, and Close takes all of it away again. Movements that take time run as the Enter
 * routine, as tweens or as a layout transition, and Close has to stop each kind separately.
 * curText and fading remember which words are still coming, and SkipText uses them to finish
 * early. One holder serves animated figures and one serves pictures, so Close belongs between two
 * lines, or the last speaker may stay on stage.
 */
#include "story/dialog_line.h"

#include <algorithm>
#include <sstream>
#include <utility>

#include "data/constant_table.h"
#include "data/story/story_table.h"
#include "media/audio_manager.h"
#include "media/ui_texture_manager.h"
#include "platform/figure.h"
#include "platform/scene_object.h"
#include "toolkit/graph.h"
#include "toolkit/loader.h"
#include "toolkit/material_go_wrapper.h"
#include "toolkit/text_field.h"
#include "toolkit/transition.h"
#include "ui/ui_manager.h"

namespace Orvane {
namespace {

constexpr float secondsPerLetter = 0.05f, fadeTime = 0.5f;
enum TextEntry { AtOnce, FadesIn, LetterByLetter };
/// How somebody enters. The others are movements of the layout, "ani2" and so on.
enum Entry { Appears = 1, Shakes = 3, ShakesAndGoes = 7, AnotherFollows = 8 };

/// Three bursts, each weaker than the one before.
Routine Shake(Ref<Object> shown) {
    // Seconds cover the whole burst: 0.64 s over 16 moves is 0.04 s a move, and the other two
    // bursts come to the same pace. The full shake takes 1.04 s.
    struct Burst {
        float seconds, strength;
        int times;
    };
    // Every move is measured from this place, so the offsets don't add up, and the figure ends
    // where it began.
    Vec2 place = shown->Position();
    for (const Burst& burst : {Burst{0.64f, 6, 16}, {0.24f, 4, 6}, {0.16f, 2, 4}}) {
        for (int i = 0; i < burst.times; ++i) {
            shown->SetPosition(place + Vec2{i % 2 ? burst.strength : -burst.strength, 0});
            co_await Seconds(burst.seconds / static_cast<float>(burst.times));
        }
    }
    shown->SetPosition(place);
}

/// "b,a": the first ones once, the last one goes on.
void Animate(SceneObject& object, const std::string& names) {
    auto* figure = object.Get<Figure>();
    if (!figure) return;
    std::istringstream list(names);
    bool first = true;
    for (std::string name; std::getline(list, name, ','); first = false) {
        // The end of the text is reached only when no comma follows the name. For "b,a", "b" is
        // played once and "a" is queued to repeat; for "a" alone the first name is also the last.
        bool last = list.eof();
        // A single animation that is already running goes on without a jump back to its start.
        if (first && last && figure->Playing() == name) return;
        if (first) figure->Play(name, last);
        else figure->Queue(name, last);
    }
}

}  // namespace

DialogLine::DialogLine(Component& pane) : pane(pane) {}
DialogLine::~DialogLine() = default;

// A character of 0 means the narrator, whose words stand at the line's own x and y. For a speaker
// the same x and y shift the figure instead.
void DialogLine::Show(const StoryData& line) {
    if (auto* audio = AudioManager::Instance()) audio->PlayChatVoice(line.voice);
    pane.GetController("line")->SetPage(line.character ? "speaker" : "narrator");
    if (line.character) {
        ShowSpeaker(line);
        ShowWords(*pane.Get<TextField>("words/dialog"), line);
    } else {
        auto aside = pane.Get<TextField>("aside");
        aside->SetPosition(Vec2{static_cast<float>(line.x), static_cast<float>(line.y)});
        ShowWords(*aside, line);
    }
}

void DialogLine::ShowSpeaker(const StoryData& line) {
    const StoryCharacter* who = Tables::Get<StoryDataSet>().GetStoryCharacter(line.character);
    pane.Get("words/heroName")->SetText(who ? who->name : "");
    pane.Get("words/dialogBack")->SetIcon(line.frame);
    // An unknown character still gets the frame and an empty name, but no figure and no entry.
    if (!who) return;
    Ref<Object> shown = ShowFigure(*who, line.align, Vec2{static_cast<float>(line.x), static_cast<float>(line.y)});
    if (!shown) return;
    // Only the animated figure has animations to play; a picture from "charpic" gives null here.
    if (auto* spine = dynamic_cast<MaterialGoWrapper*>(
            shown == pane.Get("heroSpine") ? pane.Get<Graph>("heroSpine")->GetNativeObject().get() : nullptr))
        if (spine->Target()) Animate(*spine->Target(), line.spineAni);
    entry.StopAll();
    entry.Start(Enter(line, shown));
}

// The layout's markers give place and size: align 0 uses "heroSpine1", align 1 "heroSpine2". A
// spine is preferred, and a picture is used only for a character without one.
Ref<Object> DialogLine::ShowFigure(const StoryCharacter& who, int align, Vec2 offset) {
    Ref<Object> marker = pane.Get("heroSpine" + std::to_string(align + 1));
    Vec2 place = marker->Position() + offset, scale = marker->Scale() * who.scale;
    // A faceLeft of -1 mirrors the figure, and 1 leaves it as drawn.
    scale.x *= static_cast<float>(who.faceLeft);
    if (!who.spine.empty()) {
        auto holder = pane.Get<Graph>("heroSpine");
        holder->SetVisible(true);
        holder->SetAlpha(1);
        holder->SetPosition(place);
        // The same speaker keeps his figure from line to line, which also lets Animate see what is
        // already playing.
        if (figure != who.spine) {
            figure = who.spine;
            holder->SetNativeObject(std::make_shared<MaterialGoWrapper>(UIManager::Instance()->CreateHeroUISpine(who.spine, 0)));
        }
        auto* spine = dynamic_cast<MaterialGoWrapper*>(holder->GetNativeObject().get());
        if (spine && spine->Target()) spine->Target()->SetScale(Vec3{scale.x, scale.y, 1});
        return holder;
    }
    if (who.pic.empty()) return nullptr;
    auto picture = pane.Get<Loader>("charpic");
    picture->SetVisible(true);
    picture->SetAlpha(1);
    picture->SetTexture(UITextureManager::Instance().GetTexture(UITextureManager::HeroPath, who.pic));
    picture->SetScale(scale.x, scale.y);
    // The marker stands for the picture's bottom middle: 400 by 600 at (500, 700) is placed at
    // (300, 100).
    picture->SetPosition(place - Vec2{picture->Width() / 2, picture->Height()});
    return picture;
}

// The line is held by reference across the waits, so it must outlive the routine, as rows of the
// story table do. Close stops the routine through entry.
Routine DialogLine::Enter(const StoryData& line, Ref<Object> shown) {
    constexpr float before = 0.67f, appearing = 1.75f, leaving = 2;
    int how = line.characterAniIn;
    if (how == Appears) {
        pane.Get("fire")->SetPosition(shown->name == "charpic" ? shown->Position() + shown->Size() * 0.5f : shown->Position());
        // Hidden first, or the figure would be seen during the delay. It is fully there after 0.67
        // + 1.75 = 2.42 s.
        shown->SetAlpha(0);
        shown->TweenFade(1, appearing)->Delay(before);
    }
    // Layouts need not have a movement for each number; without one nothing is played.
    movement = pane.FindTransition("ani" + std::to_string(how));
    if (movement) movement->Play();
    if (how == Shakes || how == ShakesAndGoes) co_await Shake(shown);
    if (how == ShakesAndGoes) {
        co_await Seconds(1);
        shown->TweenFade(0, leaving)->Delay(before);
    }
    if (how == AnotherFollows) {
        co_await Seconds(1);
        auto others = line.DialogTargets();
        // After a second the first dialog target comes on. It replaces the speaker if both use the
        // same holder, and otherwise stands beside him.
        const StoryCharacter* other = others.empty() ? nullptr : Tables::Get<StoryDataSet>().GetStoryCharacter(others.front().character);
        if (other)
            ShowFigure(*other, others.front().align, Vec2{static_cast<float>(others.front().x), static_cast<float>(others.front().y)});
    }
}

void DialogLine::ShowWords(TextField& text, const StoryData& line) {
    curText = &text;
    Ref<Object> marker = pane.Get("words/nextDialogTip");
    // The marker that invites a tap waits until the words are complete; the two slow ways show it
    // from their callbacks.
    marker->SetVisible(line.textAniIn == AtOnce);
    text.SetText(line.text);
    // Undoes the 0 that FadeOut may have left on the same field.
    text.SetAlpha(1);
    if (line.textAniIn == LetterByLetter) text.Type(secondsPerLetter, [marker] { marker->SetVisible(true); });
    if (line.textAniIn == FadesIn) {
        text.SetAlpha(0);
        fading = text.TweenFade(1, fadeTime);
        fading->OnComplete([marker] { marker->SetVisible(true); });
    }
}

// A fade is finished first, then typing. False means that nothing was left to finish, so the
// caller may go on to the next line.
bool DialogLine::SkipText() {
    if (fading && fading->IsPlaying()) {
        fading->Complete();
        return true;
    }
    if (!curText || !curText->IsTyping()) return false;
    curText->ShowAll();
    return true;
}

Routine DialogLine::FadeOut(const StoryData& line) {
    if (line.textAniOut != 1 || !curText) co_return;
    curText->TweenFade(0, fadeTime);
    co_await Seconds(fadeTime);
}

void DialogLine::Close() {
    // What this line has begun ends with it: the next speaker stands in the same place.
    entry.StopAll();
    if (auto moving = std::exchange(movement, nullptr)) moving->Stop();
    // Stopping the routine doesn't stop the fades it has started, so they are killed on their
    // objects.
    for (const Ref<Object>& part : {pane.Get("heroSpine"), pane.Get("charpic"), Ref<Object>(curText)})
        if (part) Tweens::KillOf(part.Get());
    if (auto* audio = AudioManager::Instance()) audio->StopVoice();
    // A fade-in killed halfway would leave the field half transparent.
    if (std::exchange(fading, nullptr) && curText) curText->SetAlpha(1);
    if (curText) {
        curText->StopTyping();
        curText->SetText("");
    }
    curText = nullptr;
    pane.Get("heroSpine")->SetVisible(false);
    pane.Get("charpic")->SetVisible(false);
    pane.GetController("line")->SetPage("none");
}

// Reads the length of the voice now playing, so Show must come first; the line only tells whether
// there is one.
int DialogLine::VoiceTime(const StoryData& line) {
    auto* audio = AudioManager::Instance();
    return line.voice.empty() || !audio ? 0 : static_cast<int>(audio->CurVoiceLength() * 1000);
}

float DialogLine::ReadingTime(const StoryData& line) {
    auto constant = [](const char* name) { return static_cast<float>(ConstantDataTool::GetIntVal(name)) / 1000; };
    float heard = static_cast<float>(VoiceTime(line)) / 1000;
    // Counts characters, not bytes: in UTF-8 the bytes after a character's first have the form
    // 10xxxxxx and are passed over.
    auto letters = static_cast<float>(std::ranges::count_if(line.text, [](char byte) { return (byte & 0xC0) != 0x80; }));
    float read = line.textAniIn == LetterByLetter ? letters * secondsPerLetter
                 : line.textAniIn == FadesIn      ? fadeTime
                 : heard > 0                      ? 0
                                                  : constant("story_default_wait");
    // The slower of ear and eye decides: 40 typed letters take 2 s, so with a voice of 3 s the
    // wait is 3 s plus the interval.
    return std::max(heard, read) + constant("story_time_interval");
}

}  // namespace Orvane
