#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/script/function.h"
#include "engine/script/script_host.h"
#include "toolkit/button.h"
#include "toolkit/combo_box.h"
#include "toolkit/progress_bar.h"
#include "toolkit/slider.h"
#include "ui/smart_res_window.h"

namespace Orvane {

/// What a scripted window or component has of its script: the module's functions, and a table of its own for its state, in
/// which `cself` is the client's object.
class ScriptedPart {
public:
    /// False when the module gives no table.
    bool Load(const std::string& module, Component& cself);
    const ScriptTable& Module() const { return module; }
    const ScriptTable& Data() const { return data; }
    bool Has(const char* function) const { return module && module.Field(function); }
    template <class... Args>
    void Call(const char* function, const Args&... args) const {
        if (ScriptFunction call = Function(function)) call(data, args...);
    }
    bool Ask(const char* function) const;
    int Number(const char* function) const;
    /// Hands the data table back to the scripts.
    void Release();

    void RegisterEvent(int id, const ScriptFunction& handler);
    void Listen(EventScope& events) const;

private:
    ScriptFunction Function(const char* name) const { return module ? ScriptFunction(module.Field(name)) : ScriptFunction(); }
    ScriptTable module, data;
    std::map<int, ScriptFunction> registeredEvent;
};

/// What scripts hand to a scripted page or pop-up, unchanged.
struct LuaPageWindowArgs final : WinPageArgs {
    std::vector<ScriptRef> param;
    explicit LuaPageWindowArgs(std::vector<ScriptRef> param = {}) : param(std::move(param)) {}
};
struct LuaEnforceWindowArgs final : EventArgs {
    std::vector<ScriptRef> param;
    explicit LuaEnforceWindowArgs(std::vector<ScriptRef> param = {}) : param(std::move(param)) {}
};

/// Values of the client for a scripted window: OpenLuaWindow(file, ScriptValues(announcements)).
template <class... Values>
std::vector<ScriptRef> ScriptValues(const Values&... values) {
    std::vector<ScriptRef> given;
    ScriptHost* host = ScriptHost::Instance();
    auto take = [&](const auto& value) {
        PushValue(host->State(), value);
        given.emplace_back(host->State(), -1);
        lua_pop(host->State(), 1);
    };
    if (host) (take(values), ...);
    return given;
}
/// The same for a pop-up: OpenEnforceWindow(page, LuaEnforceValues(reply, 1)).
template <class... Values>
EventArgsPtr LuaEnforceValues(const Values&... values) {
    return std::make_shared<LuaEnforceWindowArgs>(ScriptValues(values...));
}

/// Any number of values, for scripts' own events. Past the end there is nothing.
struct CommonEventArgs final : EventArgs {
    std::vector<ScriptRef> objects;
    explicit CommonEventArgs(std::vector<ScriptRef> objects = {}) : objects(std::move(objects)) {}
    ScriptRef At(size_t index) const { return index < objects.size() ? objects[index] : ScriptRef(); }
};
struct GetPageEditorArgs final : EventArgs {
    int id = 0;
    ScriptRef obj;
};

/// What all scripted windows share: each step of the window is a function of its module.
template <class Base>
class ScriptedWindow : public Base {
public:
    void LuaRegisterEvent(int id, const ScriptFunction& handler) { script.RegisterEvent(id, handler); }
    void Dispose() override {
        if (this->IsDisposed()) return;
        Ref<ScriptedWindow> keep = this;
        this->Leave();
        script.Release();
        Base::Dispose();
    }

protected:
    void OnInit() override { script.Call("OnInit"); }
    void OnShown() override {
        // Its OnInit has failed: nothing would lead out of a black screen.
        if (!this->ContentPane() && this->IsOpaqueFullScreen()) return Dispose();
        Base::OnShown();
        script.Call("OnShown");
        script.Listen(this->events);
    }
    void OnHide() override {
        Base::OnHide();
        script.Call("OnHide");
    }
    void Update() override { script.Call("Update"); }

    ScriptedPart script;
};

/// A scripted window that lies above a page, and is told when it comes to light again.
template <class Base>
class ScriptedOverlay : public ScriptedWindow<Base> {
public:
    bool IsOpaqueFullScreen() override { return this->script.Ask("IsOpaqueFullScreen"); }
    void ShowAgain() override {
        this->Show();
        this->script.Call("ShowAgain");
    }
};

/// A free window whose behaviour is a script module.
class LuaWindow final : public ScriptedOverlay<SmartResWindow> {
public:
    std::string file;

    bool InitLuaFile(const std::string& module);
    void SetData(const std::vector<ScriptRef>& values);

private:
    Routine OpenAnimLater();
    Routines later;
};

/// A page whose behaviour is the module "UI.PageWindow.<name>".
class LuaPageWindow final : public ScriptedWindow<PageWindow> {
public:
    explicit LuaPageWindow(const std::string& name);
    /// Without its module, or without what it must define, it can't open.
    bool IsUsable() const { return usable; }
    WindowPage SelfPage() const override { return static_cast<WindowPage>(script.Number("GetPageType")); }
    void InitData(EventArgs* args) override;
    void Refresh() override { script.Call("Refresh"); }
    void RecoverBackup(FightEndParam param) override { script.Call("RecoverBackup", param); }
    bool OnReconnectFinish() override { return script.Ask("OnReconnectFinish"); }

private:
    bool usable = false;
};

/// A pop-up whose behaviour is the module "UI.EnforceWindow.<name>".
class LuaEnforceWindow final : public ScriptedOverlay<EnforceWindow> {
public:
    explicit LuaEnforceWindow(const std::string& name);
    bool IsUsable() const { return usable; }
    EnforceWindowPage SelfPage() const override { return static_cast<EnforceWindowPage>(script.Number("GetEnforceType")); }
    void SetData(EventArgs* args) override;

protected:
    void OnShown() override;

private:
    bool usable = false;
};

/// A toolkit component whose behaviour is a script module.
template <class Base>
class LuaPart final : public Base {
public:
    explicit LuaPart(std::string luaFile) : luaFile(std::move(luaFile)) {}

    void OnConstruct() override;
    void OnUpdate() override {
        Base::OnUpdate();
        script.Call("OnUpdate");
    }
    void Dispose() override {
        if (this->IsDisposed()) return;
        script.Release();
        Base::Dispose();
    }

private:
    std::string luaFile;
    ScriptedPart script;
};
using LuaComponent = LuaPart<Component>;
using LuaButton = LuaPart<Button>;
using LuaComboBox = LuaPart<ComboBox>;
using LuaLabel = LuaPart<Label>;
using LuaProgressBar = LuaPart<ProgressBar>;
using LuaSlider = LuaPart<Slider>;

}  // namespace Orvane
