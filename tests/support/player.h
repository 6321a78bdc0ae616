#pragma once

#include <filesystem>
#include <functional>
#include <string>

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
        for (float passed = 0; passed < seconds; passed += frame) FrameLoop::Run(frame);
    }
    template <class Condition>
    bool WaitFor(Condition condition, float most = 20) {
        for (float passed = 0; passed < most; passed += frame) {
            if (condition()) return true;
            FrameLoop::Run(frame);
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

    bool Tap(const std::string& path) { return Tap(Find(path)); }
    bool Tap(Object* object) {
        if (!object) return false;
        TapAt(object->LocalToRoot(Vec2{object->Width() / 2, object->Height() / 2}));
        return true;
    }
    void TapAt(Vec2 root) {
        Send(InputKind::TouchBegin, root);
        FrameLoop::Run(frame);
        Send(InputKind::TouchEnd, root);
        FrameLoop::Run(frame);
        FrameLoop::Run(frame);
    }
    /// `meanwhile` comes before the finger leaves.
    void Hold(Object* object, float seconds, const std::function<void()>& meanwhile = nullptr) {
        Vec2 at = object->LocalToRoot(Vec2{object->Width() / 2, object->Height() / 2});
        Send(InputKind::TouchBegin, at);
        Wait(seconds);
        if (meanwhile) meanwhile();
        Send(InputKind::TouchEnd, at);
        FrameLoop::Run(frame);
    }
    void Drag(Vec2 from, Vec2 to, float seconds = 0.2f) {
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
        InputEvent event;
        event.kind = InputKind::Text;
        event.text = text;
        screen.Feed(event);
        FrameLoop::Run(frame);
        return true;
    }
    void Press(Key key) {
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
