#pragma once

#include <functional>
#include <set>
#include <string>
#include <vector>

#include "platform/frame_loop.h"
#include "platform/input.h"
#include "platform/screen.h"
#include "toolkit/component.h"

namespace Orvane {

class NativeObject;
class TextInput;

/// Looks at the root, which is 10 units high, from in front of its middle. The flat look shows the root as it is; the other
/// one comes nearer, draws back and tilts.
struct StageCamera {
    Vec3 position{0, -5, -10};
    Vec3 rotation;  ///< degrees
    bool orthographic = true;
    float fieldOfView = 60;

    /// From the root to what is seen of it.
    Affine View(Vec2 root) const;
    bool operator==(const StageCamera&) const = default;
};

/// Brings the scene and the root above it to the screen, and the player's taps to the objects. Screens are designed at
/// 1280 x 720; the root is wider or higher where the screen is.
class Stage {
public:
    static constexpr float designWidth = 1280, designHeight = 720;

    explicit Stage(Screen& screen);
    ~Stage();
    Stage(const Stage&) = delete;
    Stage& operator=(const Stage&) = delete;

    static Stage* Instance() { return instance; }
    /// Windows stand on it. Untouchable, it takes no input at all.
    static Component* Root() { return instance ? instance->root.Get() : nullptr; }
    Screen& GetScreen() { return screen; }
    /// Pixels of the screen for one of the root.
    float Zoom() const { return zoom; }

    /// Takes part in the frames from now on.
    void JoinFrameLoop();
    void TakeInput();
    void UpdateObjects();
    void Draw();
    /// What the screen shows without what has this order on the root or a higher one.
    void Record(Canvas& picture, int belowOrder);
    Ref<Texture> Picture(int belowOrder);
    StageCamera camera;
    /// Blurs what lies below this order on the root; 0 is off.
    void SetBlur(float radius, int belowOrder);

    static void SetFocus(TextInput* input);
    static TextInput* Focused();
    /// To the next field of its window, as the layout lists them, and round again.
    static void FocusNext();
    /// As if the player tapped it: nothing happens where he couldn't.
    static void TapOn(Object& object);

    /// Shows an object over everything, below or above a target; a tap elsewhere closes it.
    static void ShowPopup(const Ref<Object>& popup, Object* target = nullptr, bool above = false);
    static void HidePopup(Object* popup = nullptr);
    static bool HasPopup();

    /// A finger is down.
    static bool IsTouched() { return instance && instance->pressing; }
    /// The finger moves the content of a pane, and so presses nothing.
    static bool IsScrolling() { return instance && instance->scrolling; }

    /// Click sounds go through one switch and one volume, which the game sets here.
    static std::function<void(const std::string&)> soundPlayer;
    static void PlaySound(const std::string& name) {
        if (soundPlayer) soundPlayer(name);
    }

    /// In this frame; for any number of readers.
    static bool KeyWentDown(Key key) { return instance && instance->keysDown.contains(key); }
    static bool KeyWentUp(Key key) { return instance && instance->keysUp.contains(key); }

    static void StartUpdating(Object* object);
    static void StopUpdating(Object* object);

private:
    void Handle(const InputEvent& event);
    void TouchBegin(Vec2 position, int newFinger);
    void TouchMove(Vec2 position);
    void TouchEnd(Vec2 position, bool secondary);
    void Tap(const std::vector<Ref<Object>>& chain, Vec2 position);
    std::vector<Ref<Object>> ChainAt(Vec2 position) const;
    void Fit();
    /// Forgets what has left the root by other ways, and takes away what belongs to something that has.
    void TidyPopups();

    static inline Stage* instance = nullptr;

    Screen& screen;
    Ref<Component> root;
    Canvas canvas;
    float zoom = 1, blurRadius = 0;
    int blurBelow = 0;
    StageCamera drawnCamera;
    uint64_t drawnChanges = ~uint64_t(0), drawnScene = 0;
    std::vector<FrameLoop::Seat> seats;

    std::vector<Ref<Object>> touched;  ///< what the finger went down on, innermost first
    Ref<Component> scrolling;
    Vec2 began, last;
    bool pressing = false;
    int finger = 0;  ///< the one that presses; others wait for their turn
    std::set<Key> keysDown, keysUp;
    Ref<TextInput> focused;
    struct Popup {
        Ref<Object> object;
        WeakRef<Object> target;
    };
    std::vector<Popup> popups;  ///< the last one lies on top
};

}  // namespace Orvane
