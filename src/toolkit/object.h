#pragma once

#include <any>
#include <array>
#include <functional>
#include <map>
#include <memory>
#include <nlohmann/json_fwd.hpp>
#include <string>
#include <string_view>
#include <vector>

#include "platform/canvas.h"
#include "platform/geometry.h"
#include "platform/ref.h"
#include "platform/tween.h"
#include "toolkit/event.h"

namespace Orvane {

class Component;
class Controller;
class Group;
class Package;
class PackageItem;

/// How an object follows its parent when that grows: in size, or with an edge, or with the middle.
enum class Keep : uint8_t { Width, Height, Right, Bottom, Center, Middle };

/// How an object is shown: where, how solid, and whether gray.
struct DrawState {
    Affine transform;
    float alpha = 1;
    bool gray = false;
};

/// Base of all that a screen is made of. Y grows downward. A disposed object stays valid memory that ignores calls.
class Object : public RefCounted {
public:
    Object();
    ~Object() override;

    std::string name;
    std::any data;  ///< whatever the screen keeps with it: a row, an id

    float X() const { return position.x; }
    float Y() const { return position.y; }
    Vec2 Position() const { return {position.x, position.y}; }
    float Z() const { return position.z; }
    void SetX(float x) { SetPosition(x, position.y); }
    void SetY(float y) { SetPosition(position.x, y); }
    void SetPosition(float x, float y);
    void SetPosition(float x, float y, float z);
    void SetPosition(Vec2 p) { SetPosition(p.x, p.y); }
    /// The top left corner, whatever the pivot.
    void SetTopLeft(float x, float y);
    Vec2 TopLeft() const;

    float Width() const { return size.x; }
    float Height() const { return size.y; }
    Vec2 Size() const { return size; }
    void SetWidth(float width) { SetSize(width, size.y); }
    void SetHeight(float height) { SetSize(size.x, height); }
    void SetSize(float width, float height);

    Vec2 Scale() const { return scale; }
    void SetScale(float x, float y);
    float Rotation() const { return rotation; }
    void SetRotation(float degrees);
    float Alpha() const { return alpha; }
    void SetAlpha(float value);
    /// Turns and scales happen around the pivot, a part of the size. As anchor it is also the point that has the position.
    Vec2 Pivot() const { return pivot; }
    void SetPivot(float x, float y, bool asAnchor = false);

    bool Visible() const { return visible; }
    void SetVisible(bool value);
    /// Visible, and shown by its group and its controllers too.
    bool Shown() const;
    bool Touchable() const { return touchable; }
    void SetTouchable(bool value);
    /// Gray looks, but still takes taps.
    bool Grayed() const { return grayed; }
    void SetGrayed(bool value);
    /// Not enabled is gray and untouchable in one.
    bool Enabled() const { return !grayed && touchable; }
    void SetEnabled(bool value);
    /// Above 0 it lies over its siblings with lower ones.
    int SortingOrder() const { return sortingOrder; }
    void SetSortingOrder(int order);

    Component* Parent() const { return parent; }
    Group* GetGroup() const;
    void SetGroup(Group* newGroup);
    /// From now on it follows its parent so.
    void AddRelation(Keep kind);
    /// What it was made from: the item's name, and its package.
    std::string ItemName() const;
    std::string ResourceUrl() const;

    virtual std::string Text() const { return {}; }
    virtual void SetText(const std::string&) {}
    virtual std::string Icon() const { return {}; }
    virtual void SetIcon(const std::string&) {}
    virtual Color GetColor() const { return {}; }
    virtual void SetColor(Color) {}

    void RemoveFromParent();
    virtual void Dispose();
    bool IsAlive() const override { return !disposed; }
    bool IsDisposed() const { return disposed; }
    /// On the root, so that the player can see it if all is visible.
    bool OnStage() const;
    /// On the root, and neither it nor anything above it is hidden.
    bool Seen() const;
    void Center();
    void MakeFullScreen();
    /// To another place for good: positions that belong to a controller's pages move along.
    void Shift(Vec2 by);

    Affine LocalTransform() const;
    Affine ToRootTransform() const;
    Vec2 LocalToRoot(Vec2 point) const { return ToRootTransform() * point; }
    Vec2 RootToLocal(Vec2 point) const { return ToRootTransform().Inverse() * point; }
    Rect LocalToRoot(const Rect& rect) const { return ToRootTransform().Bounds(rect); }
    /// Of a point of another object's space.
    Vec2 FromOther(const Object& other, Vec2 point) const { return RootToLocal(other.LocalToRoot(point)); }

    Ref<Tween> TweenMove(Vec2 to, float seconds);
    Ref<Tween> TweenScale(Vec2 to, float seconds);
    Ref<Tween> TweenFade(float to, float seconds);
    Ref<Tween> TweenRotate(float to, float seconds);

    Listeners& On(UIEvent event) { return listeners[event]; }
    template <class... Handler>
    void OnClick(Handler... handler) {
        On(UIEvent::Click).Add(EventCallback(handler...));
    }
    template <class... Handler>
    void SetClick(Handler... handler) {
        On(UIEvent::Click).Set(EventCallback(handler...));
    }
    template <class... Handler>
    void OnTouchBegin(Handler... handler) {
        On(UIEvent::TouchBegin).Add(EventCallback(handler...));
    }
    template <class... Handler>
    void OnTouchEnd(Handler... handler) {
        On(UIEvent::TouchEnd).Add(EventCallback(handler...));
    }
    bool HasListeners() const;
    /// Runs the listeners of an event on this object. False when there were none.
    bool Emit(UIEvent event, Object* initiator = nullptr, Vec2 position = {}, Object* item = nullptr);

    /// What a tap does besides its listeners: the sound, the state, a list's selection. Doesn't run the click listeners.
    void Press();
    /// The click listeners alone, and the item click of the list that it stands in.
    void RunClick();
    /// Both, as if the player had tapped; also while it is hidden, gray or out of reach.
    void Click();
    /// The state change of a tap on this object or on this child of it. True when Changed is to be told.
    virtual bool TakeTap(Object*) { return false; }
    virtual void ItemTapped(Object*) {}
    virtual void ShowPressed(bool) {}
    /// It follows a finger that moves this way, so that no pane around it scrolls.
    virtual bool FollowsFinger(Vec2) const { return false; }

    /// Seconds since the last frame have passed; called for objects that asked for it with WantUpdate, while on the stage.
    virtual void OnUpdate() {}
    void WantUpdate(bool wanted = true);

    virtual void Draw(Canvas& canvas, const DrawState& state);
    /// The topmost object there that takes a tap, or none. The point is in this object's space.
    virtual Object* HitTest(Vec2 point);

    /// One property by the name that layouts use.
    virtual void SetProperty(std::string_view key, const nlohmann::json& value);
    /// Reads what a package says of an object of this kind.
    virtual void Setup(const nlohmann::json& node, Package& package);

    /// Draws the object into a picture of its own, which the filter may change before it is shown. None ends that.
    void SetPaintFilter(std::function<void(Texture&)> filter);

    /// Something looks different from now on.
    static void Redraw() { ++changes; }
    static uint64_t Changes() { return changes; }

protected:
    /// Something without a parent that is shown outside the root tells its place on it.
    virtual const Affine* OwnPlace() const { return nullptr; }
    virtual void OnSizeChanged() {}
    virtual void OnPositionChanged() {}
    virtual void OnGrayedChanged() {}
    virtual void DrawSelf(Canvas&, const DrawState&) {}
    Rect Area() const { return {0, 0, size.x, size.y}; }

private:
    friend class Component;
    friend class Controller;
    friend class Group;
    friend class Package;
    friend class Stage;
    friend class Transition;

    /// Values of this object's properties by the page of a controller.
    struct Gear;
    void ApplyGears(Controller& controller);
    void DrawPainted(Canvas& canvas, const DrawState& state);
    void ParentResized(Vec2 before, Vec2 now);
    void Grow(Vec2 by);
    void TakeProperty(const std::string& key, const nlohmann::json& value, const Package& package);
    /// What the layout says "on" pages must mean something.
    void CheckGears(const Package& package) const;
    void SetupEntry(const std::string& key, const nlohmann::json& value, const nlohmann::json& node, Package& package);

    std::function<void(Texture&)> paintFilter;
    Vec3 position;
    Vec2 size, scale{1, 1}, pivot;
    float rotation = 0, alpha = 1;
    Component* parent = nullptr;
    WeakRef<Group> group;
    int sortingOrder = 0;
    bool visible = true, touchable = true, grayed = false, disposed = false, pivotAsAnchor = false, updating = false;
    bool shownByGear = true;
    Ref<PackageItem> item;
    std::vector<std::unique_ptr<Gear>> gears;
    std::vector<Keep> relations;
    std::map<UIEvent, Listeners> listeners;

    static inline uint64_t changes = 0;
    static inline bool unknownProperty = false;  ///< no kind has taken the last one that was set
};

}  // namespace Orvane
