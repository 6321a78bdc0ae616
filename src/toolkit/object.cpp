/*
 * Keeps the place, look, group, listeners and gears of one thing on the screen, and draws it.
 * Setup feeds a layout node through SetupEntry and TakeProperty into SetProperty, which calls the
 * ordinary setters; ApplyGears later changes things by a controller's page. For drawing,
 * LocalTransform places the object in its parent, and Draw multiplies that onto the state handed
 * down before DrawSelf or DrawPainted takes over. A click goes through Press, which changes state,
 * and then RunClick, which tells listeners and the parent.
 */
#include "toolkit/object.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "platform/brush.h"
#include "platform/log.h"
#include "toolkit/component.h"
#include "toolkit/gear.h"
#include "toolkit/group.h"
#include "toolkit/package.h"
#include "toolkit/reaction.h"
#include "toolkit/stage.h"

namespace Orvane {

// Runs over a copy, as a handler may add or remove others. One that has been removed meanwhile is
// no longer called, and one added meanwhile waits for the next event.
void Listeners::Call(EventContext& context) const {
    Ref<Object> keep = context.sender;
    for (const EventCallback& handler : std::vector(handlers))
        if (std::ranges::find(handlers, handler) != handlers.end()) handler(context);
}

Object::Object() = default;

Object::~Object() {
    data.reset();  // it may listen to the object
    if (updating) Stage::StopUpdating(this);
}

void Object::SetPosition(float x, float y) {
    if (position.x == x && position.y == y) return;
    position.x = x, position.y = y;
    OnPositionChanged();
    Redraw();
}

void Object::SetPosition(float x, float y, float z) {
    position.z = z;
    SetPosition(x, y);
}

// With the pivot as anchor the position is that of the pivot: a 100 by 40 object with pivot (0.5,
// 0.5) and its top left at (10, 10) gets the position (60, 30). Scale and rotation don't count.
void Object::SetTopLeft(float x, float y) {
    if (pivotAsAnchor) x += pivot.x * size.x, y += pivot.y * size.y;
    SetPosition(x, y);
}

Vec2 Object::TopLeft() const {
    return pivotAsAnchor ? Vec2{position.x - pivot.x * size.x, position.y - pivot.y * size.y} : Position();
}

// Negative sizes become 0 before the comparison, so asking for -5 twice changes nothing the second
// time. The new size is stored before OnSizeChanged runs, so overrides read the new one.
void Object::SetSize(float width, float height) {
    width = std::max(width, 0.f), height = std::max(height, 0.f);
    if (size.x == width && size.y == height) return;
    size = {width, height};
    OnSizeChanged();
    if (parent) parent->OnChildLooksChanged();
    Redraw();
}

void Object::SetScale(float x, float y) {
    if (scale == Vec2{x, y}) return;
    scale = {x, y};
    Redraw();
}

void Object::SetRotation(float degrees) {
    if (rotation == degrees) return;
    rotation = degrees;
    Redraw();
}

void Object::SetAlpha(float value) {
    value = std::clamp(value, 0.f, 1.f);
    if (alpha == value) return;
    alpha = value;
    Redraw();
}

void Object::SetPivot(float x, float y, bool asAnchor) {
    pivot = {x, y};
    pivotAsAnchor = asAnchor;
    Redraw();
}

void Object::SetVisible(bool value) {
    if (visible == value) return;
    visible = value;
    if (parent) parent->OnChildLooksChanged();
    Redraw();
}

// Own switch, gears and group must all agree. Parents aren't asked here; Seen does that.
bool Object::Shown() const {
    if (!visible || !shownByGear) return false;
    Group* mate = group.Get();
    return !mate || mate->Shown();
}

void Object::SetTouchable(bool value) {
    touchable = value;
}

void Object::SetGrayed(bool value) {
    if (grayed == value) return;
    grayed = value;
    OnGrayedChanged();
    Redraw();
}

// Sets both flags whatever they were: enabling also takes away a gray that was set on its own.
void Object::SetEnabled(bool value) {
    SetGrayed(!value);
    SetTouchable(value);
}

void Object::SetSortingOrder(int order) {
    if (sortingOrder == order) return;
    sortingOrder = order;
    if (parent) parent->SetChildIndex(this, parent->ChildCount() - 1);  // over those with the same order, which were there before
}

Group* Object::GetGroup() const {
    return group.Get();
}

void Object::SetGroup(Group* newGroup) {
    Group* before = group.Get();
    if (before == newGroup) return;
    // Walks outward from the new group. If the walk meets this object, which then is a group
    // itself, joining would close a circle and walks like this one would not end.
    for (const Object* outer = newGroup; outer; outer = outer->GetGroup())
        if (outer == this) return;  // nothing is within itself
    if (before) std::erase_if(before->members, [this](const auto& member) { return member.Get() == this; });
    group = newGroup;
    if (newGroup) newGroup->members.emplace_back(this);
    Redraw();
}

std::string Object::ItemName() const {
    return item ? item->name : std::string();
}

std::string Object::ResourceUrl() const {
    return item ? item->url : std::string();
}

void Object::RemoveFromParent() {
    if (parent) parent->RemoveChild(this);
}

// May be called again, even from within, as the flag is set before anything else happens. The
// local reference keeps the object until the end, since the parent may hold the last one.
void Object::Dispose() {
    if (disposed) return;
    Ref<Object> keep = this;
    disposed = true;
    RemoveFromParent();
    WantUpdate(false);
    // Emptied, not erased: one of them may be running.
    for (auto& [event, handlers] : listeners) handlers.Clear();
    data.reset();
}

bool Object::OnStage() const {
    const Object* top = this;
    while (top->parent) top = top->parent;
    return top == Stage::Root() || top->OwnPlace();
}

bool Object::Seen() const {
    for (const Object* part = this; part; part = part->parent)
        if (!part->Shown()) return false;
    return OnStage();
}

void Object::Center() {
    Vec2 around = parent ? parent->Size() : Stage::Root() ? Stage::Root()->Size() : Vec2();
    SetTopLeft(std::trunc((around.x - size.x) / 2), std::trunc((around.y - size.y) / 2));
}

void Object::MakeFullScreen() {
    if (Stage::Root()) SetSize(Stage::Root()->Width(), Stage::Root()->Height());
}

// Scaling and turning go around the pivot p, which lands on the point at in the parent. Without an
// anchor, a 100 wide object at x = 0 with pivot 0.5 and scale 2 has p = 50 and at = 50, so it
// begins at 50 - 50 * 2 = -50 and ends at 150.
Affine Object::LocalTransform() const {
    Vec2 p{pivot.x * size.x, pivot.y * size.y};
    Vec2 at = pivotAsAnchor ? Position() : Vec2{position.x + p.x, position.y + p.y};
    if (rotation == 0) return {scale.x, 0, 0, scale.y, at.x - p.x * scale.x, at.y - p.y * scale.y};
    return Affine::Move(at.x, at.y) * Affine::Rotate(rotation) * Affine::Scale(scale.x, scale.y) * Affine::Move(-p.x, -p.y);
}

// Goes outward parent by parent, putting each one's content offset between its own transform and
// what is inside. It stops before a parent that is the root. If the topmost object reached has a
// place of its own, that is applied last.
Affine Object::ToRootTransform() const {
    Affine transform = LocalTransform();
    const Object* top = this;
    for (const Component* above = parent; above && above != Stage::Root(); above = above->parent) {
        Vec2 offset = above->ContentOffset();
        transform = above->LocalTransform() * Affine::Move(offset.x, offset.y) * transform;
        top = above;
    }
    const Affine* place = top->OwnPlace();
    return place ? *place * transform : transform;
}

// Noted in the gears for "at" too, not only in the position, so that a page applied later can
// count the move in.
void Object::Shift(Vec2 by) {
    for (auto& gear : gears)
        if (gear->property == "at") gear->shift = gear->shift + by;
    SetPosition(Position() + by);
}

void Object::Grow(Vec2 by) {
    for (auto& gear : gears)
        if (gear->property == "size") gear->shift = gear->shift + by;
    SetSize(size.x + by.x, size.y + by.y);
}

Ref<Tween> Object::TweenMove(Vec2 to, float seconds) {
    auto tween = Tweens::To<Vec2>([this] { return Position(); }, [this](Vec2 at) { SetPosition(at); }, to, seconds);
    tween->For(this);
    return tween;
}

Ref<Tween> Object::TweenScale(Vec2 to, float seconds) {
    auto tween = Tweens::To<Vec2>([this] { return scale; }, [this](Vec2 s) { SetScale(s.x, s.y); }, to, seconds);
    tween->For(this);
    return tween;
}

Ref<Tween> Object::TweenFade(float to, float seconds) {
    auto tween = Tweens::To<float>([this] { return alpha; }, [this](float a) { SetAlpha(a); }, to, seconds);
    tween->For(this);
    return tween;
}

Ref<Tween> Object::TweenRotate(float to, float seconds) {
    auto tween = Tweens::To<float>([this] { return rotation; }, [this](float r) { SetRotation(r); }, to, seconds);
    tween->For(this);
    return tween;
}

bool Object::HasListeners() const {
    return std::ranges::any_of(listeners, [](const auto& entry) { return !entry.second.Empty(); });
}

bool Object::Emit(UIEvent event, Object* initiator, Vec2 at, Object* clickedItem) {
    // In the order of UIEvent, since the event's number picks the name. The assertion below
    // compares only the counts, so the order has to be kept by hand.
    constexpr const char* names[] = {"Click",   "RightClick", "TouchBegin", "TouchMove", "TouchEnd",  "Changed",
                                     "FocusIn", "FocusOut",   "Scroll",     "ScrollEnd", "ClickItem", "Submit"};
    static_assert(std::size(names) == static_cast<size_t>(UIEvent::Count));
    auto found = listeners.find(event);
    if (found == listeners.end() || found->second.Empty()) return false;
    EventContext context{event, this, initiator ? initiator : this, clickedItem, at};
    Reaction{*this, names[static_cast<size_t>(event)], clickedItem}.Run([&] { listeners[event].Call(context); });
    return true;
}

// The half of a click that changes state. The object takes the tap first, then its parent, and
// Changed comes last, so its listeners find both up to date.
void Object::Press() {
    Ref<Object> keep = this, above = parent;
    ShowPressed(true);
    Tweens::After(0.1f, [this] { ShowPressed(false); })->For(this).RealTime();
    bool changed = TakeTap(nullptr);
    if (above) above->TakeTap(this);
    if (changed) Emit(UIEvent::Changed);
}

// Listeners of the object come first, then the parent, which is noted before the handlers run, as
// one of them may remove the object from it.
void Object::RunClick() {
    Ref<Object> keep = this, above = parent;
    Emit(UIEvent::Click);
    if (above) above->ItemTapped(this);
}

void Object::Click() {
    Ref<Object> keep = this;
    Press();
    RunClick();
}

void Object::WantUpdate(bool wanted) {
    if (updating == wanted) return;
    updating = wanted;
    wanted ? Stage::StartUpdating(this) : Stage::StopUpdating(this);
}

// Alpha multiplies on the way down, so 0.5 within 0.5 gives 0.25, and gray above grays what is
// below. A group is no parent, so its alpha is counted in separately.
void Object::Draw(Canvas& canvas, const DrawState& state) {
    DrawState mine{state.transform * LocalTransform(), state.alpha * alpha, state.gray || grayed};
    if (Group* mate = group.Get()) mine.alpha *= mate->TotalAlpha();
    if (mine.alpha <= 0) return;
    paintFilter ? DrawPainted(canvas, mine) : DrawSelf(canvas, mine);
}

void Object::SetPaintFilter(std::function<void(Texture&)> filter) {
    paintFilter = std::move(filter);
    Redraw();
}

// Draws into a picture of its own, lets the filter change its pixels, and puts that on the canvas.
// The zoom is the root of the transform's area factor: at scale 2 by 2 the factor is 4, the zoom
// 2, and a 100 by 50 object gets 200 by 100 pixels.
void Object::DrawPainted(Canvas& canvas, const DrawState& state) {
    // As many pixels as the screen will show of it.
    float zoom = std::clamp(std::sqrt(std::abs(state.transform.a * state.transform.d - state.transform.b * state.transform.c)), 0.1f, 4.f);
    Ref<Texture> picture = Texture::Blank(static_cast<int>(std::ceil(size.x * zoom)), static_cast<int>(std::ceil(size.y * zoom)));
    if (!picture) return;
    Rect whole{0, 0, static_cast<float>(picture->Width()), static_cast<float>(picture->Height())};
    Canvas own;
    own.SetSize(whole.width, whole.height);
    // Drawn at full alpha; the state's alpha is applied once, to the finished picture, so
    // overlapping parts don't shine through each other.
    DrawSelf(own, {Affine::Scale(zoom, zoom), 1, state.gray});
    Paint(own, *picture);
    paintFilter(*picture);
    picture->Changed();
    canvas.Image(picture, whole, {0, 0, whole.width / zoom, whole.height / zoom}, state.transform, Color().WithAlpha(state.alpha));
}

Object* Object::HitTest(Vec2 point) {
    return HasListeners() && Area().Contains(point) ? this : nullptr;
}

void Object::AddRelation(Keep kind) {
    if (std::ranges::find(relations, kind) == relations.end()) relations.push_back(kind);
}

// Works with the difference, not the new size, so moves made in between are kept. From 800 to 1000
// wide, Width grows by 200, Right shifts by 200 and Center by 100; several relations add up.
void Object::ParentResized(Vec2 before, Vec2 now) {
    float wider = now.x - before.x, higher = now.y - before.y;
    for (Keep relation : relations) {
        switch (relation) {
            case Keep::Width: Grow({wider, 0}); break;
            case Keep::Height: Grow({0, higher}); break;
            case Keep::Right: Shift({wider, 0}); break;
            case Keep::Bottom: Shift({0, higher}); break;
            case Keep::Center: Shift({wider / 2, 0}); break;
            case Keep::Middle: Shift({0, higher / 2}); break;
        }
    }
}

void Object::SetProperty(std::string_view key, const nlohmann::json& value) {
    if (key == "at") {
        SetPosition(layout::ReadVec2(value));
    } else if (key == "size") {
        Vec2 wanted = layout::ReadVec2(value, size);
        SetSize(wanted.x, wanted.y);
    } else if (key == "scale") {
        Vec2 wanted = layout::ReadVec2(value, {1, 1});
        SetScale(wanted.x, wanted.y);
    } else if (key == "rotation") {
        SetRotation(value.get<float>());
    } else if (key == "alpha") {
        SetAlpha(value.get<float>());
    } else if (key == "visible") {
        SetVisible(value.get<bool>());
    } else if (key == "touchable") {
        SetTouchable(value.get<bool>());
    } else if (key == "gray") {
        SetGrayed(value.get<bool>());
    } else if (key == "order") {
        SetSortingOrder(value.get<int>());
    } else if (key == "color") {
        SetColor(layout::ReadColor(value));
    } else if (key == "text" || key == "title") {
        SetText(Package::Words(value.get<std::string>()));
    } else if (key == "icon") {
        SetIcon(value.get<std::string>());
    } else {
        // An override takes its own keys first and passes on the rest, as Loader does, so what
        // arrives here is known to none of them.
        unknownProperty = true;
    }
}

void Object::Setup(const nlohmann::json& node, Package& package) {
    // The size first: a pivot that is the anchor, and relations, count from it.
    if (auto given = node.find("size"); given != node.end()) package.Try("size", [&] { SetProperty("size", *given); });
    for (auto entry = node.begin(); entry != node.end(); ++entry)
        if (entry.key() != "size") package.Try(entry.key(), [&] { SetupEntry(entry.key(), *entry, node, package); });
}

void Object::SetupEntry(const std::string& key, const nlohmann::json& value, const nlohmann::json& node, Package& package) {
    if (key == "name") {
        name = value.get<std::string>();
    } else if (key == "pivot" || key == "anchor") {
        Vec2 at = layout::ReadVec2(value);
        SetPivot(at.x, at.y, key == "anchor");
    } else if (key == "keep") {
        static const std::map<std::string, Keep, std::less<>> kinds = {{"width", Keep::Width},   {"height", Keep::Height},
                                                                       {"right", Keep::Right},   {"bottom", Keep::Bottom},
                                                                       {"center", Keep::Center}, {"middle", Keep::Middle}};
        for (const auto& kind : value) {
            auto known = kinds.find(kind.get<std::string>());
            if (known == kinds.end()) {
                package.Complain("there is no way to keep " + kind.dump(), kind.get<std::string>());
            } else {
                AddRelation(known->second);
            }
        }
    } else if (key == "on") {
        for (auto& [controller, properties] : value.items())
            for (auto& [property, pages] : properties.items())
                gears.push_back(std::make_unique<Gear>(*this, controller, property, pages, node, package));
    } else if (key == "icon") {
        // Resolved here, where the package is at hand; SetProperty takes the address as it is.
        SetIcon(package.Resolve(value.get<std::string>()));
    } else {
        TakeProperty(key, value, package);
    }
}

// SetProperty has no result, so it reports an unknown key through the flag, which must be cleared
// first. Keys that Package::KnowsKey accepts raise no complaint.
void Object::TakeProperty(const std::string& key, const nlohmann::json& value, const Package& package) {
    unknownProperty = false;
    SetProperty(key, value);
    if (unknownProperty && !Package::KnowsKey(key)) package.Complain("nothing here has " + key, key);
}

void Object::CheckGears(const Package& package) const {
    for (const auto& gear : gears) {
        if (!gear->reached) package.Complain("there is no controller " + gear->controller, gear->controller);
        if (gear->unknown) package.Complain("nothing here has " + gear->property, gear->property);
    }
}

// Only gears of this controller are applied, but all are asked whether they show the object, the
// others by their last answer. A single no hides it.
void Object::ApplyGears(Controller& controller) {
    bool shown = true;
    for (auto& gear : gears) {
        if (gear->controller == controller.name) {
            try {
                gear->Apply(*this, controller);
            } catch (const nlohmann::json::exception& failure) {
                LogSystem::Error("{0} of {1} on the pages of {2}: {3}", gear->property, name, controller.name, failure.what());
            }
        }
        shown &= gear->shown;
    }
    if (shown == shownByGear) return;
    shownByGear = shown;
    Redraw();
}

}  // namespace Orvane
