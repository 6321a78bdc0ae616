/*
 * Lets a script module supply the behaviour of windows, pages, pop-ups and toolkit components.
 * ScriptedPart loads the module and makes a table for the object, which Call and Ask pass as the
 * first argument, while Number passes nothing. Until Load has succeeded, calls are skipped and
 * answers are false or 0. Release cuts the link and leaves the part as empty as it was before
 * Load.
 */
#include "ui/lua_windows.h"

#include "engine/script/class.h"
#include "engine/script/script_host.h"
#include "platform/log.h"
#include "ui/ui_manager.h"

namespace Orvane {
bool ScriptedPart::Load(const std::string& name, Component& cself) {
    ScriptHost* host = ScriptHost::Instance();
    if (!host) return false;
    ScriptRef loaded = host->Require(name);
    lua_State* state = host->State();
    loaded.Push(state);
    if (lua_istable(state, -1)) module = ScriptTable(state, -1);
    else if (loaded) LogSystem::Error("the script {0} gives no module: it ends with \"return\" and its table", name);
    lua_pop(state, 1);
    if (!module) return false;
    lua_newtable(state);
    PushValue(state, &cself);
    lua_setfield(state, -2, "cself");
    // The table is new on each Load, so two windows that run the same module don't share their
    // state.
    data = ScriptTable(state, -1);
    lua_pop(state, 1);
    return true;
}

bool ScriptedPart::Ask(const char* function) const {
    ScriptFunction call = Function(function);
    return call && call.Call<bool>(data).value_or(false);
}

int ScriptedPart::Number(const char* function) const {
    ScriptFunction call = Function(function);
    return call ? call.Call<int>().value_or(0) : 0;
}

void ScriptedPart::Release() {
    if (!module) return;
    // Dispose must run while module and data are still set, and the manager gets the table while
    // cself is still in it. Emptying module makes a second Release return at the top.
    Call("Dispose");
    if (auto* manager = UIManager::Instance()) manager->ReleaseCSTable(data);
    if (lua_State* state = data.State()) {
        // The data table knows its object and the object its table: this ends it.
        data.Push(state);
        lua_pushnil(state);
        lua_setfield(state, -2, "cself");
        lua_pop(state, 1);
    }
    data = {};
    module = {};
    registeredEvent.clear();
}

void ScriptedPart::RegisterEvent(int id, const ScriptFunction& handler) {
    if (!registeredEvent.emplace(id, handler).second)
        throw std::invalid_argument("the window has a handler for the event " + std::to_string(id) + " already");
}

void ScriptedPart::Listen(EventScope& events) const {
    // The closures hold copies of the table and the handler, so they don't depend on this part.
    // ScriptedWindow calls this on every showing, and hiding clears the scope, so handlers don't
    // double.
    for (const auto& [id, handler] : registeredEvent)
        events.On(id, EventSystem::EventHandler([data = data, handler = handler](EventArgs* args) { handler(data, args); }));
}

bool LuaWindow::InitLuaFile(const std::string& module) {
    file = name = module;
    return script.Load(module, *this);
}

void LuaWindow::SetData(const std::vector<ScriptRef>& values) {
    if (!script.Has("SetData")) return;
    script.Call("SetData", values);
    if (script.Ask("luaIsNeedOpenAnim")) OpenAnim();
    if (script.Ask("luaIsNeedOpenAnimAsyn")) later.Start(OpenAnimLater());
}

Routine LuaWindow::OpenAnimLater() {
    co_await NextFrame();
    OpenAnim();
}

LuaPageWindow::LuaPageWindow(const std::string& windowName) {
    name = windowName;
    std::string module = "UI.PageWindow." + windowName;
    // The checks run left to right, so the two functions are looked up only in a module that has
    // loaded.
    usable = script.Load(module, *this) && script.Has("OnInit") && script.Has("GetPageType");
    if (!usable) LogSystem::Error("Creating LuaPageWindow {0} fail: it needs OnInit and GetPageType", module);
}

void LuaPageWindow::InitData(EventArgs* args) {
    auto* values = As<LuaPageWindowArgs>(args);
    script.Call("InitData", values ? std::optional(values->param) : std::nullopt);
}

LuaEnforceWindow::LuaEnforceWindow(const std::string& windowName) {
    name = windowName;
    std::string module = "UI.EnforceWindow." + windowName;
    usable = script.Load(module, *this) && script.Has("OnInit") && script.Has("GetEnforceType");
    if (!usable) LogSystem::Error("Creating LuaEnforceWindow {0} fail: it needs OnInit and GetEnforceType", module);
}

void LuaEnforceWindow::SetData(EventArgs* args) {
    auto* values = As<LuaEnforceWindowArgs>(args);
    script.Call("SetData", values ? std::optional(values->param) : std::nullopt);
}

void LuaEnforceWindow::OnShown() {
    // This comes before the base step, which may dispose the window when it has no content.
    if (script.Ask("luaIsNeedOpenAnim")) OpenAnim();
    ScriptedOverlay::OnShown();
}

template <class Base>
void LuaPart<Base>::OnConstruct() {
    Base::OnConstruct();
    if (!script.Load(luaFile, *this)) return;
    script.Call("ConstructFromXML");
    if (script.Has("OnUpdate")) this->WantUpdate();
}
// The body of OnConstruct is in this file, so a LuaPart over another base needs its own line here
// to link.
template class LuaPart<Component>;
template class LuaPart<Button>;
template class LuaPart<ComboBox>;
template class LuaPart<Label>;
template class LuaPart<ProgressBar>;
template class LuaPart<Slider>;

}  // namespace Orvane
