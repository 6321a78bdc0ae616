#pragma once

#include <string>

#include "engine/script/function.h"
#include "platform/fields.h"
#include "platform/scene_object.h"

namespace Orvane {

/// An object whose class a script has written: a global table with a function "new".
class ScriptObject {
public:
    /// Makes the object; stays empty after a log line when there is no such class or it makes nothing.
    void Construct(const std::string& name);
    explicit operator bool() const { return static_cast<bool>(instance); }

    bool Has(const std::string& function) const { return static_cast<bool>(type.Field(function.c_str())); }
    /// Calls a function of the class with the object in front. A failure is logged.
    template <class... Args>
    void Call(const std::string& function, const Args&... args) const {
        ScriptRef method = type.Field(function.c_str());
        lua_State* state = instance.State();
        if (!state || !method) return;
        script::Try(state, className + "." + function, [&](lua_State* inner) {
            method.Push(inner);
            instance.Push(inner);
            (PushValue(inner, args), ...);
            lua_call(inner, 1 + sizeof...(Args), 0);
        });
    }

private:
    std::string className;
    ScriptTable type, instance;
};

/// What a scene object does when a script's class says it. Templates name the class, and which of its functions are
/// wanted.
class OrvaneBehaviour final : public Behaviour {
public:
    std::string ClassName;
    std::string InvokeFunctionName;  ///< takes the objects of `passObject`
    std::vector<Ref<SceneObject>> passObject;
    bool NeedUpdate = false, NeedLateUpdate = false, usePassObject = false, useOnEnable = false, useOnDisable = false;
    bool useOnDestroy = false, useRegistEvent = false, useAwake = false;
    FIELDS(ClassName, InvokeFunctionName, passObject, NeedUpdate, NeedLateUpdate, usePassObject, useOnEnable, useOnDisable, useOnDestroy,
           useRegistEvent, useAwake)

    void Init(const EventArgsPtr& args) { script.Call("Init", args); }
    void SetData(const EventArgsPtr& args) { script.Call("SetData", args); }
    void Release() { script.Call("Release"); }
    void RegistEvent() { Run(useRegistEvent, "RegistEvent"); }
    void UnRegistEvent() { Run(useRegistEvent, "UnRegistEvent"); }

    void OnCreated() override;
    void OnEnabled() override { Run(useOnEnable, "OnEnable"); }
    void OnUpdate() override { Run(NeedUpdate, "Update"); }
    void OnLateUpdate() override { Run(NeedLateUpdate, "LateUpdate"); }
    void OnDisabled() override { Run(useOnDisable, "OnDisable"); }
    void OnDestroyed() override { Run(useOnDestroy, "OnDestroy"); }

private:
    void Run(bool wanted, const char* function) const {
        if (wanted) script.Call(function);
    }
    ScriptObject script;
};

}  // namespace Orvane
