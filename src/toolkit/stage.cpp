/*
 * Runs the user interface through each frame: it turns input events into touches, taps, scrolling,
 * keys and focus, updates the objects that asked for it, and puts the scene and the root on the
 * screen. JoinFrameLoop seats these three steps in their phases. Drawing and touching share zoom
 * and camera: Record multiplies them, Handle undoes them, so a touch meets what is seen there. A
 * touch keeps its chain of objects from beginning to end, innermost first, unless a pane or an
 * open popup takes the finger. The static methods work on the current instance.
 */
#include "toolkit/stage.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "platform/clock.h"
#include "platform/scene.h"
#include "toolkit/graph.h"
#include "toolkit/list.h"
#include "toolkit/scroll_pane.h"
#include "toolkit/text_input.h"
#include "toolkit/ui_panel.h"

namespace Orvane {
namespace {

// Collects depth first, in the order of the children, which becomes the order of FocusNext. A
// hidden child is left out with everything inside it.
void AddFields(const Component& within, std::vector<TextInput*>& fields) {
    for (const auto& child : within.Children()) {
        if (!child->Shown()) continue;
        if (auto* field = dynamic_cast<TextInput*>(child.Get())) fields.push_back(field);
        if (auto* component = dynamic_cast<Component*>(child.Get())) AddFields(*component, fields);
    }
}

/// The one on the root that it belongs to.
const Object* WindowOf(const Object* object) {
    while (object && object->Parent() && object->Parent() != Stage::Root()) object = object->Parent();
    // Null stays null, and an object that isn't on the root gives the top of its own tree.
    return object;
}

/// Objects that want a call each frame. They outlive the stage and each other in any order.
std::vector<Object*> updatingObjects;
// While this is set, StopUpdating only empties an entry, because erasing it would shift the ones
// behind it under the running index of UpdateObjects.
bool updatingNow = false;

}  // namespace

// One unit is a tenth of the root's height, and y counts upward from its top: at a height of 720
// the default y of -5 meets the root at 5 * 72 = 360, its middle. A distance of 10 with a field of
// view of 60 scales by 5 / (10 * 0.577), about 0.87. A z of 0 or more would leave no distance to
// divide by, so it gets the flat look.
Affine StageCamera::View(Vec2 root) const {
    if (orthographic || position.z >= 0) return {};
    constexpr float degree = 3.14159265f / 180;
    float distance = -position.z, unit = root.y / 10;
    float nearer = 5 / (distance * std::tan(fieldOfView * degree / 2));
    // A tilted look meets the root further down.
    Vec2 met{root.x / 2 + (position.x + distance * std::tan(rotation.y * degree)) * unit,
             (distance * std::tan(rotation.x * degree) - position.y) * unit};
    // Read from the right: the met point goes to the origin, is turned and scaled there, and then
    // lands in the middle of the root.
    return Affine::Move(root.x / 2, root.y / 2) * Affine::Scale(nearer, nearer) * Affine::Rotate(rotation.z) * Affine::Move(-met.x, -met.y);
}

std::function<void(const std::string&)> Stage::soundPlayer;

// The newest stage becomes the instance. Fit gives the root its size at once, before the first
// frame.
Stage::Stage(Screen& screen) : screen(screen), root(new Component()) {
    instance = this;
    root->name = "root";
    Fit();
}

// The seats go first, as their callbacks hold this stage. Focus is dropped without telling the
// field. The instance stays until the root is disposed, since text inputs ask it for the focus on
// their way out, and it is cleared only if no later stage has taken the place.
Stage::~Stage() {
    seats.clear();
    focused = nullptr;
    root->Dispose();
    if (instance == this) instance = nullptr;
}

// The tighter side decides the zoom and the other gets more root: 2560 x 1080 gives min(2, 1.5) =
// 1.5 and a root of 1707 x 720.
void Stage::Fit() {
    auto width = static_cast<float>(screen.Width()), height = static_cast<float>(screen.Height());
    zoom = std::min(width / designWidth, height / designHeight);
    root->SetSize(std::round(width / zoom), std::round(height / zoom));
}

void Stage::JoinFrameLoop() {
    seats = {FrameLoop::Join(FramePhase::Input, 0, [this] { TakeInput(); }),
             FrameLoop::Join(FramePhase::Late, 0, [this] { UpdateObjects(); }), FrameLoop::Join(FramePhase::Draw, 0, [this] { Draw(); })};
}

// Doesn't look for an entry that is already there: an object started twice is updated twice and
// needs two stops. One that is added during the updates still gets its turn in the same frame.
void Stage::StartUpdating(Object* object) {
    updatingObjects.push_back(object);
}

void Stage::StopUpdating(Object* object) {
    auto found = std::ranges::find(updatingObjects, object);
    if (found == updatingObjects.end()) return;
    if (updatingNow) {
        *found = nullptr;
    } else {
        updatingObjects.erase(found);
    }
}

void Stage::UpdateObjects() {
    if (!popups.empty()) TidyPopups();
    Graph::UpdateSeen();
    updatingNow = true;
    // Index and size are read anew each time because OnUpdate may add objects and so move the
    // vector. The Ref holds the object through its own update. Objects off the stage keep their
    // entry but get no call.
    for (size_t i = 0; i < updatingObjects.size(); ++i)
        if (Ref<Object> object = updatingObjects[i]; object && object->OnStage()) object->OnUpdate();
    updatingNow = false;
    std::erase(updatingObjects, nullptr);
}

void Stage::SetBlur(float radius, int belowOrder) {
    blurRadius = radius;
    blurBelow = belowOrder;
    Object::Redraw();
}

// Relies on the root's children being sorted by rising order, as it stops at the first one that
// reaches belowOrder. The blur covers what has been drawn so far, so it comes once, right before
// the first child at blurBelow or higher, or at the end if there is none.
void Stage::Record(Canvas& picture, int belowOrder) {
    Vec2 size{static_cast<float>(screen.Width()), static_cast<float>(screen.Height())};
    picture.Clear();
    picture.SetSize(size.x, size.y);
    DrawState state{Affine::Scale(zoom, zoom) * camera.View(root->Size()), 1, false};
    Scene::Draw(picture, size);
    bool blurred = blurRadius <= 0;
    for (const auto& child : root->Children()) {
        if (child->SortingOrder() >= belowOrder) break;
        if (!blurred && child->SortingOrder() >= blurBelow) {
            picture.Blur(blurRadius);
            blurred = true;
        }
        if (child->Shown()) child->Draw(picture, state);
    }
    if (!blurred) picture.Blur(blurRadius);
}

// Records into a canvas of its own, so the one that Draw shows stays untouched.
Ref<Texture> Stage::Picture(int belowOrder) {
    Canvas recorded;
    Record(recorded, belowOrder);
    return screen.Picture(recorded);
}

void Stage::Draw() {
    // Taken before Fit, so that a resized screen counts as a change below.
    Vec2 before = root->Size();
    Fit();
    List::DrawPostponed();
    // The camera is a plain field that counts no change when it is set, and the scene has a
    // counter of its own. Either one, or a screen that wants a frame, makes the remembered count
    // invalid and so forces a recording.
    if (drawnScene != Scene::Changes() || drawnCamera != camera || screen.WantsFrame()) drawnChanges = ~uint64_t(0);
    drawnCamera = camera;
    // Lists fill themselves while they are drawn, and may so change once more.
    for (int round = 0; round < 3 && (drawnChanges != Object::Changes() || root->Size() != before); ++round) {
        // Noted before recording, so that a change made during it shows up as a difference and
        // leads to another round.
        drawnChanges = Object::Changes();
        before = root->Size();
        drawnScene = Scene::Changes();
        Record(canvas, std::numeric_limits<int>::max());
        if (drawnChanges == Object::Changes()) screen.Show(canvas);
    }
    // After three rounds that each changed something, the last picture is shown anyway. If nothing
    // had changed, neither this nor the loop shows anything.
    if (drawnChanges != Object::Changes()) screen.Show(canvas);
}

void Stage::TakeInput() {
    // Cleared each time, so a key counts as gone down or up for one round of input only.
    keysDown.clear();
    keysUp.clear();
    // Before the events are handled, so that keys don't go into a field that is no longer seen.
    if (focused && !focused->Seen()) SetFocus(nullptr);
    for (const InputEvent& event : screen.TakeInput()) Handle(event);
}

void Stage::Handle(const InputEvent& event) {
    // From pixels to the root: at a zoom of 1.5 with the flat camera, (960, 540) becomes (640,
    // 360).
    Vec2 position = camera.View(root->Size()).Inverse() * (event.position * (1 / zoom));
    bool hotkey = !focused || event.key == Key::Escape;  // what goes into a text does nothing else
    switch (event.kind) {
        case InputKind::TouchBegin:
            if (!event.secondary) TouchBegin(position, event.finger);
            break;
        case InputKind::TouchMove:
            if (event.finger == finger) TouchMove(position);
            break;
        case InputKind::TouchEnd:
            if (event.secondary || event.finger == finger) TouchEnd(position, event.secondary);
            break;
        case InputKind::Wheel:
            // The innermost pane under the pointer takes the wheel alone; those around it get
            // nothing.
            for (const auto& object : ChainAt(position))
                if (auto* component = dynamic_cast<Component*>(object.Get()); component && component->Scroll())
                    return component->Scroll()->Wheel(event.wheel);
            break;
        case InputKind::KeyDown:
            // A key falls through to the focused field too, so Escape reaches both the readers of
            // keys and the field.
            if (hotkey) keysDown.insert(event.key);
            [[fallthrough]];
        case InputKind::Text:
            if (Ref<TextInput> writing = focused) writing->TakeKey(event);
            break;
        case InputKind::KeyUp:
            if (hotkey) keysUp.insert(event.key);
            break;
    }
}

// From the innermost object up through its parents. UIPanel is asked only where nothing on the
// root was hit. An untouchable root gives an empty chain.
std::vector<Ref<Object>> Stage::ChainAt(Vec2 position) const {
    std::vector<Ref<Object>> chain;
    if (!root->Touchable()) return chain;
    Object* hit = root->HitTest(position);
    for (hit = hit ? hit : UIPanel::HitTest(position); hit; hit = hit->Parent()) chain.emplace_back(hit);
    return chain;
}

void Stage::TouchBegin(Vec2 position, int newFinger) {
    // A second finger is ignored while the first one presses, but a new beginning of the same
    // finger starts over.
    if (pressing && finger != newFinger) return;
    finger = newFinger;
    for (const auto& object : touched) object->ShowPressed(false);
    touched = ChainAt(position);
    began = last = position;
    pressing = true;
    scrolling = nullptr;

    // A tap outside closes what has popped up, and does nothing else. What lies over that, a question say, takes its taps.
    TidyPopups();
    if (!popups.empty()) {
        Object* top = popups.back().object.Get();
        // The chain ends with the root, so the last but one is the window: in label, button,
        // window, root it is index 2. A higher child index means that it lies over the popup.
        bool over = touched.size() > 1 && root->ChildIndex(touched[touched.size() - 2].Get()) > root->ChildIndex(top);
        if (!over && std::ranges::find(touched, top) == touched.end()) {
            HidePopup(top);
            // With an empty chain the rest of this touch sends no events and makes no tap.
            touched.clear();
            return;
        }
    }
    for (const auto& object : touched)
        if (auto* component = dynamic_cast<Component*>(object.Get()); component && component->Scroll() && component->Scroll()->Catch()) {
            // A pane that catches the finger has it at once, without the slack of TouchMove, and
            // nothing is pressed.
            scrolling = component;
            touched.clear();
            return;
        }
    // The innermost field gets the focus. A touch outside of fields leaves this null, which takes
    // the focus away.
    Ref<TextInput> writing;
    for (const auto& object : touched)
        if (!writing) writing = dynamic_cast<TextInput*>(object.Get());
    SetFocus(writing.Get());
    // Goes over a copy, so that handlers may change the chain meanwhile.
    for (const auto& object : std::vector(touched)) {
        object->ShowPressed(true);
        object->Emit(UIEvent::TouchBegin, touched.empty() ? nullptr : touched[0].Get(), position);
    }
}

void Stage::TouchMove(Vec2 position) {
    if (!pressing) return;
    Vec2 moved = position - last, way = position - began;
    if (scrolling) {
        last = position;
        if (scrolling->Scroll() && !scrolling->IsDisposed()) scrolling->Scroll()->Drag(moved, Clock::UnscaledNow());
        return;
    }
    // In units of the root, from where the finger went down: (6, 8) is exactly 10 and still counts
    // as a tap.
    constexpr float slack = 10;
    if (std::hypot(way.x, way.y) > slack)
        for (const auto& object : touched) {
            // Ends the search, so panes further out aren't asked. A Slider inside a pane keeps a
            // way of (12, 3) but leaves (3, 12) to the pane.
            if (object->FollowsFinger(way)) break;
            auto* component = dynamic_cast<Component*>(object.Get());
            if (!component || !component->Scroll() || !component->Scroll()->Wants(way)) continue;
            scrolling = component;
            for (const auto& pressed : touched) pressed->ShowPressed(false);
            component->Scroll()->DragBegin();
            // Hands over the whole way since the beginning, so that the content catches up with
            // the finger.
            component->Scroll()->Drag(way, Clock::UnscaledNow());
            last = position;
            return;
        }
    last = position;
    for (const auto& object : std::vector(touched)) object->Emit(UIEvent::TouchMove, touched[0].Get(), position);
}

void Stage::TouchEnd(Vec2 position, bool secondary) {
    if (secondary) {
        for (const auto& object : ChainAt(position)) object->Emit(UIEvent::RightClick, nullptr, position);
        return;
    }
    // An end without a beginning does nothing. The state moves into locals first, so handlers
    // already find the finger up.
    if (!std::exchange(pressing, false)) return;
    auto chain = std::exchange(touched, {});
    auto scrolled = std::exchange(scrolling, nullptr);
    for (const auto& object : chain) object->ShowPressed(false);
    // The end goes to whatever had the beginning, also when something else lies over it by now.
    for (const auto& object : chain) object->Emit(UIEvent::TouchEnd, chain[0].Get(), position);
    if (scrolled) {
        if (scrolled->Scroll() && !scrolled->IsDisposed()) scrolled->Scroll()->DragEnd(Clock::UnscaledNow());
        return;
    }
    // A tap starts at the innermost object that was under the finger both times. Down on an icon
    // in a button and up on the button's label taps the button and what holds it.
    auto now = ChainAt(position);
    auto both = std::ranges::find_if(chain, [&](const auto& object) { return std::ranges::find(now, object) != now.end(); });
    if (both != chain.end()) Tap({both, chain.end()}, position);
}

void Stage::Tap(const std::vector<Ref<Object>>& chain, Vec2 position) {
    // First all states, then what tells of their change, then the clicks, last the item clicks of lists.
    std::vector<Ref<Object>> changed, parents;
    // Noted now, because the handlers below may take an object out of its list.
    for (const auto& object : chain) parents.emplace_back(object->Parent());
    for (size_t i = 0; i < chain.size(); ++i)
        if (chain[i]->TakeTap(i > 0 ? chain[i - 1].Get() : nullptr)) changed.push_back(chain[i]);
    for (const auto& object : changed) object->Emit(UIEvent::Changed, chain[0].Get(), position);
    for (const auto& object : chain) object->Emit(UIEvent::Click, chain[0].Get(), position);
    for (size_t i = 0; i < chain.size(); ++i)
        if (parents[i] && !parents[i]->IsDisposed()) parents[i]->ItemTapped(chain[i].Get());
}

// A field that can't be edited counts as none, so asking for it takes the focus away.
void Stage::SetFocus(TextInput* input) {
    if (input && !input->editable) input = nullptr;
    if (!instance || instance->focused == input) return;
    // The switch comes before either field is told, since both ask the stage for the focus when
    // they show themselves anew. The Ref holds the old one until it has been told.
    Ref<TextInput> before = std::exchange(instance->focused, input);
    if (input) {
        Rect place = input->LocalToRoot(Rect{0, 0, input->Width(), input->Height()});
        instance->screen.BeginWriting(Affine::Scale(instance->zoom, instance->zoom).Bounds(place));
    } else {
        instance->screen.EndWriting();
    }
    if (before && !before->IsDisposed()) before->FocusChanged(false);
    if (input) input->FocusChanged(true);
}

TextInput* Stage::Focused() {
    return instance ? instance->focused.Get() : nullptr;
}

// From the last field it goes back to the first. Without a focused field there is no window, hence
// no fields, and nothing happens.
void Stage::FocusNext() {
    std::vector<TextInput*> fields;
    if (auto* window = dynamic_cast<const Component*>(WindowOf(Focused()))) AddFields(*window, fields);
    // SetFocus would drop the focus on such a field instead of moving on.
    std::erase_if(fields, [](const TextInput* field) { return !field->editable; });
    auto now = std::ranges::find(fields, Focused());
    if (now != fields.end()) SetFocus(now + 1 == fields.end() ? fields.front() : now[1]);
}

// Tests the middle of the object. The tap starts at the object itself, even if something inside it
// was hit, and sends no touch events.
void Stage::TapOn(Object& object) {
    if (!instance) return;
    Vec2 middle = object.LocalToRoot(Vec2{object.Width() / 2, object.Height() / 2});
    auto chain = instance->ChainAt(middle);
    auto reached = std::ranges::find(chain, &object);
    if (reached != chain.end()) instance->Tap({reached, chain.end()}, middle);
}

void Stage::ShowPopup(const Ref<Object>& popup, Object* target, bool above) {
    if (!instance || !popup) return;
    // Over the window that it belongs to, whatever the order of that.
    constexpr int usual = 2000;
    const Object* window = WindowOf(target);
    popup->SetSortingOrder(std::max({popup->SortingOrder(), usual, window ? window->SortingOrder() : 0}));
    instance->root->AddChild(popup);
    // A popup that is shown again moves to the end of the list instead of standing in it twice.
    std::erase_if(instance->popups, [&](const Popup& shown) { return shown.object == popup; });
    instance->popups.push_back({popup, target});
    if (!target) return popup->Center();
    Rect around = target->LocalToRoot(Rect{0, 0, target->Width(), target->Height()});
    // Kept inside the root: at x 1200 a popup 200 wide moves to 1080 on a root of 1280. One that
    // is wider than the root starts at 0.
    float x = std::clamp(around.x, 0.f, std::max(0.f, instance->root->Width() - popup->Width()));
    // With a target at y 600, 40 high, a popup of 100 would end at 740 on a root of 720, so it
    // goes over the target, to 500.
    float below = around.Bottom(), over = around.y - popup->Height();
    // On the other side when there is no room on the wanted one.
    float y = above ? (over >= 0 ? over : below) : (below + popup->Height() <= instance->root->Height() ? below : std::max(over, 0.f));
    popup->SetTopLeft(x, y);
}

void Stage::TidyPopups() {
    for (const Popup& popup : std::vector(popups)) {
        Object* target = popup.target.Get();
        // WasSet tells a popup whose target is gone, which has to go too, from one that was shown
        // without a target.
        if (popup.target.WasSet() && (!target || !target->OnStage())) popup.object->RemoveFromParent();
    }
    std::erase_if(popups, [this](const Popup& popup) { return popup.object->Parent() != root.Get(); });
}

void Stage::HidePopup(Object* popup) {
    // This also tidies, so that the list has a last entry to take below.
    if (!HasPopup()) return;
    Ref<Object> hidden = popup ? Ref<Object>(popup) : instance->popups.back().object;
    // An object that isn't among the popups stays where it is.
    if (std::erase_if(instance->popups, [&](const Popup& shown) { return shown.object == hidden; })) hidden->RemoveFromParent();
}

bool Stage::HasPopup() {
    if (!instance) return false;
    instance->TidyPopups();
    return !instance->popups.empty();
}

}  // namespace Orvane
