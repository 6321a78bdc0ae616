#pragma once

#include <limits>
#include <string_view>
#include <type_traits>
#include <vector>

#include "toolkit/controller.h"
#include "toolkit/object.h"

namespace Orvane {

class ScrollPane;
class Transition;

/// An object with children, controllers and transitions.
class Component : public Object {
public:
    Component();
    ~Component() override;

    void AddChild(Ref<Object> child) { AddChildAt(std::move(child), std::numeric_limits<int>::max()); }
    void AddChildAt(Ref<Object> child, int index);
    void RemoveChild(Object* child, bool dispose = false);
    void RemoveChildren(int from = 0, int to = -1, bool dispose = false);
    void SetChildIndex(Object* child, int index);
    int ChildIndex(const Object* child) const;
    int ChildCount() const { return static_cast<int>(Children().size()); }
    Object* GetChildAt(int index) const;
    const std::vector<Ref<Object>>& Children() const {
        if (pending) const_cast<Component*>(this)->DrawPending();
        return children;
    }

    /// The first child of that name, or none. "a/b" looks inside a.
    Object* GetChild(std::string_view path) const;
    /// A child of this kind, or none when there is no such one.
    template <class T>
    Ref<T> Find(std::string_view path) const {
        return dynamic_cast<T*>(GetChild(path));
    }
    /// Always a usable object: one that the layout lacks is logged once, and what is done to it shows nowhere.
    template <class T = Object>
    Ref<T> Get(std::string_view path) const {
        if (auto* found = dynamic_cast<T*>(GetChild(path))) return found;
        ReportMissing("child", path);
        return MakeRef<T>();
    }

    Ref<Controller> FindController(std::string_view controller) const;
    Ref<Controller> GetController(std::string_view controller) const;
    const std::vector<Ref<Controller>>& Controllers() const { return controllers; }
    void AddController(Ref<Controller> controller);
    Ref<Transition> FindTransition(std::string_view transition) const;
    Ref<Transition> GetTransition(std::string_view transition) const;
    const std::vector<Ref<Transition>>& Transitions() const { return transitions; }

    /// Takes taps on its whole area, also between its children.
    bool Opaque() const { return opaque; }
    void SetOpaque(bool value) { opaque = value; }
    ScrollPane* Scroll() const {
        Children();
        return scroll.get();
    }

    /// A list decides itself what a tap chooses. False when the child does.
    virtual bool ChooseTapped(Object&) { return false; }

    /// The component has been built from its package: look up children here.
    virtual void OnConstruct() {}

    void Dispose() override;
    void Draw(Canvas& canvas, const DrawState& state) override;
    Object* HitTest(Vec2 point) override;
    void SetProperty(std::string_view key, const nlohmann::json& value) override;
    void Setup(const nlohmann::json& node, Package& package) override;

protected:
    friend class Package;
    friend class Object;
    friend class Controller;
    friend class ScrollPane;

    /// Reads the component's own description: children, controllers, transitions.
    virtual void Build(const nlohmann::json& description, Package& package);
    /// All that the description says besides.
    void TakeProperties(const nlohmann::json& description, Package& package);
    virtual void OnChildrenChanged() {}
    /// A child has come, gone, or changed its size.
    virtual void OnChildLooksChanged() {}
    /// The content has moved under the window.
    virtual void Scrolled() {}
    /// A list that still has to draw its items does it before anybody looks at them.
    virtual void DrawPending() {}
    void OnSizeChanged() override;
    void ControllerChanged(Controller& controller);
    void ReportMissing(const char* what, std::string_view name) const;
    /// Where children stand when the content has been scrolled.
    virtual Vec2 ContentOffset() const;
    void SortChild(Object* child);

    std::vector<Ref<Object>> children;
    std::vector<Ref<Controller>> controllers;
    std::vector<Ref<Transition>> transitions;
    std::unique_ptr<ScrollPane> scroll;
    bool opaque = false, clipping = false, pending = false;

private:
    void BuildChildren(const nlohmann::json& lines, Package& package);

    Vec2 builtSize;  ///< as of the last resize, from which children count their way
};

/// A child that shows or sets a page of its parent's controller.
class PageLinked {
public:
    virtual void PageChanged(Controller& controller) = 0;

protected:
    ~PageLinked() = default;
};

}  // namespace Orvane
