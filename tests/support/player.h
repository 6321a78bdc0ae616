#pragma once

#include <algorithm>
#include <filesystem>
#include <functional>
#include <string>
#include <thread>

#include "platform/clock.h"
#include "platform/files.h"
#include "platform/font.h"
#include "platform/frame_loop.h"
#include "platform/screen.h"
#include "toolkit/stage.h"

namespace Orvane {

/// Plays like a person: real input at real positions, found by the names in the layouts.
class Player {
public:
    explicit Player(Screen& screen) : screen(screen) {}

    /// Goes on for so long, frame by frame.
    void Wait(float seconds) {
        for (float passed = 0; passed < seconds; passed += frame) Frame();
    }
    /// Goes on until it is so. Answers come over a real connection, so this takes real time too; on a busy machine, where
    /// frames are slow, it is the game's time that counts.
    template <class Condition>
    bool WaitFor(Condition condition, double seconds = 10) {
        double end = Clock::RealTime() + seconds;
        for (double played = 0; played < seconds || Clock::RealTime() < end; played += frame) {
            if (condition()) return true;
            Frame();
            std::this_thread::sleep_for(std::chrono::microseconds(300));
        }
        return condition();
    }

    /// "window/child/inner": the last one that is shown, since that one lies on top.
    static Object* Find(const std::string& path, Component* within = Stage::Root()) {
        if (!within) return nullptr;
        const auto& children = within->Children();
        for (auto child = children.rbegin(); child != children.rend(); ++child) {
            if (!(*child)->Shown()) continue;
            auto* component = dynamic_cast<Component*>(child->Get());
            if ((*child)->name == path) return child->Get();
            if (!component) continue;
            if (path.starts_with((*child)->name + "/") && !(*child)->name.empty())
                if (Object* found = Find(path.substr((*child)->name.size() + 1), component)) return found;
            if (Object* found = Find(path, component)) return found;
        }
        return nullptr;
    }

    /// While the game waits for an answer, whose time nobody knows, touches and keys go into the void. Players wait too,
    /// before they tap, drag or press.
    bool Tap(const std::string& path) {
        // The answer may have made it anew.
        if (Ref<Object> wanted = Find(path)) AwaitAnswer(MiddleOf(*wanted));
        return Tap(Find(path));
    }
    bool Tap(Object* object) {
        Ref<Object> wanted = object;
        if (!wanted) return false;
        AwaitAnswer(MiddleOf(*wanted));
        TapAt(MiddleOf(*wanted));
        return true;
    }
    /// At once, whatever lies there.
    void TapAt(Vec2 root) {
        Send(InputKind::TouchBegin, root);
        FrameLoop::Run(frame);
        Send(InputKind::TouchEnd, root);
        FrameLoop::Run(frame);
        FrameLoop::Run(frame);
    }
    /// `meanwhile` comes before the finger leaves.
    void Hold(Object* object, float seconds, const std::function<void()>& meanwhile = nullptr) {
        Vec2 at = MiddleOf(*object);
        Send(InputKind::TouchBegin, at);
        Wait(seconds);
        if (meanwhile) meanwhile();
        Send(InputKind::TouchEnd, at);
        FrameLoop::Run(frame);
    }
    void Drag(Vec2 from, Vec2 to, float seconds = 0.2f) {
        AwaitAnswer(from);
        Send(InputKind::TouchBegin, from);
        FrameLoop::Run(frame);
        for (float passed = frame; passed <= seconds; passed += frame) {
            Send(InputKind::TouchMove, Lerp(from, to, std::min(1.f, passed / seconds)));
            FrameLoop::Run(frame);
        }
        Send(InputKind::TouchEnd, to);
        FrameLoop::Run(frame);
    }
    bool Type(const std::string& path, const std::string& text) {
        if (!Tap(path)) return false;
        Type(text);
        return true;
    }
    /// Into the field that has the caret.
    void Type(const std::string& text) {
        InputEvent event;
        event.kind = InputKind::Text;
        event.text = text;
        screen.Feed(event);
        FrameLoop::Run(frame);
    }
    void Press(Key key) {
        AwaitAnswer(Stage::Root()->Size() * 0.5f);
        for (InputKind kind : {InputKind::KeyDown, InputKind::KeyUp}) {
            InputEvent event;
            event.kind = kind;
            event.key = key;
            screen.Feed(event);
            FrameLoop::Run(frame);
        }
    }
    /// Leaves a picture for people to look at, in build/screens.
    bool Picture(const std::string& name) {
        FrameLoop::Run(frame);
        return screen.SavePicture((BuildFolder().parent_path() / "screens" / (name + ".png")).string());
    }

    static constexpr float frame = 1 / 30.f;

private:
    /// Frames are over at once, and servers need their time: while the game waits for an answer, it mustn't believe that none will come.
    static void Frame() {
        FrameLoop::Run(frame);
        if (std::ranges::any_of(Stage::Root()->Children(), [](const auto& window) { return window->name == "TurningWaitWindow"; }))
            std::this_thread::sleep_for(std::chrono::milliseconds(4));
    }
    static Vec2 MiddleOf(const Object& object) { return object.LocalToRoot(Vec2{object.Width() / 2, object.Height() / 2}); }
    void AwaitAnswer(Vec2 at) {
        WaitFor([&] {
            Object* hit = Stage::Root()->HitTest(at);
            while (hit && hit->name != "TurningWaitWindow") hit = hit->Parent();
            return !hit;
        });
    }
    void Send(InputKind kind, Vec2 root) {
        InputEvent event;
        event.kind = kind;
        // The finger goes where the thing is seen, also while the stage looks at it from below.
        event.position = Stage::Instance()->camera.View(Stage::Root()->Size()) * root * Stage::Instance()->Zoom();
        screen.Feed(event);
    }
    Screen& screen;
};

inline void UseGameFonts() {
    Font::Register("SimHei", "/usr/share/fonts/opentype/noto/NotoSansCJK-Regular.ttc", 2);
    Font::Register("FZCuHuoYi-M25", "/usr/share/fonts/opentype/noto/NotoSansCJK-Bold.ttc", 2);
}

}  // namespace Orvane
