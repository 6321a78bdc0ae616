#pragma once

#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <type_traits>

#include "platform/fields.h"
#include "platform/ref.h"
#include "platform/routine.h"

namespace Orvane {

class FieldReader;
class SceneObject;

/// Something that a scene object does or shows. Calls come in this order: OnCreated once, with all fields set;
/// OnEnabled and OnDisabled as its object comes and goes; OnStarted once, before its first frame; OnUpdate and
/// OnLateUpdate each frame; OnDestroyed. Only what a kind overrides is called, so quiet kinds cost nothing each frame.
/// Kinds with a `static constexpr int lateOrder` above 0 have their OnLateUpdate after the others, by that order.
class Behaviour : public RefCounted {
public:
    virtual void OnCreated() {}
    virtual void OnEnabled() {}
    virtual void OnStarted() {}
    virtual void OnUpdate() {}
    virtual void OnLateUpdate() {}
    virtual void OnDisabled() {}
    virtual void OnDestroyed() {}
    /// An operation that content or the device calls by its name, with one text. False when this kind has none like it.
    virtual bool OnCall(std::string_view, const std::string&) { return false; }

    /// Stays valid after the end of the object, which then ignores calls.
    SceneObject& Owner() const { return *owner; }
    bool Enabled() const { return enabled; }
    void SetEnabled(bool value);
    /// Enabled, on an object that is active in the scene.
    bool Running() const { return running; }
    bool IsAlive() const override { return !destroyed; }

    /// Ends with this behaviour, and rests while its object is inactive. An inactive object starts none.
    RoutineHandle StartRoutine(Routine routine);

    /// Makes a kind known by the name that templates call it by.
    template <class T>
    static void Register(std::string kind);

protected:
    Behaviour() = default;
    ~Behaviour() override = default;

private:
    friend class SceneObject;
    friend class ObjectTemplate;
    friend class Scene;

    struct Calls {
        bool started = false, update = false, late = false;
        int lateOrder = 0;
    };
    template <class T>
    static constexpr Calls CallsOf() {
        Calls calls{!std::is_same_v<decltype(&T::OnStarted), void (Behaviour::*)()>,
                    !std::is_same_v<decltype(&T::OnUpdate), void (Behaviour::*)()>,
                    !std::is_same_v<decltype(&T::OnLateUpdate), void (Behaviour::*)()>};
        if constexpr (requires { T::lateOrder; }) calls.lateOrder = T::lateOrder;
        return calls;
    }
    struct Kind {
        Ref<Behaviour> (*make)();
        void (*read)(Behaviour&, FieldReader&);
    };
    static std::map<std::string, Kind, std::less<>>& Kinds();
    static void Register(std::string name, Kind kind);
    static const Kind* Find(std::string_view name);
    template <class T>
    static Ref<T> Make() {
        Ref<T> made = new T();
        made->calls = CallsOf<T>();
        return made;
    }

    void Create();
    void Follow(bool ownerActive);
    void Step(bool lateStep);
    void Destroy();

    Ref<SceneObject> owner;
    Routines routines;
    Calls calls;
    bool enabled = true, created = false, running = false, destroyed = false;
    bool begun = false;   ///< had its first frame
    bool listed = false;  ///< the scene calls it each frame
};

}  // namespace Orvane
