#include "engine/script/engine_binding.h"

#include "engine/convert_tool.h"
#include "engine/game_engine.h"
#include "engine/record_system.h"
#include "engine/save_helper.h"
#include "engine/script/class.h"
#include "engine/script/message_record.h"
#include "engine/script/script_host.h"
#include "engine/script/script_object.h"
#include "platform/content.h"
#include "platform/field_reader.h"

namespace Orvane {
namespace {

EventSystem& Bus() {
    if (auto* bus = EventSystem::Instance()) return *bus;
    throw std::runtime_error("there is no event bus");
}

/// Scripts register a table {method = function(target, args), target = table}. The same pair is the same handler, for
/// as many events as it likes.
EventSystem::EventHandler HandlerOf(const ScriptTable& registration) {
    ScriptFunction method(registration.Field("method"));
    if (!method) throw std::invalid_argument("an event's handler needs a function 'method'");
    ScriptRef target = registration.Field("target");
    return {const_cast<void*>(method.Identity()), reinterpret_cast<uintptr_t>(target.Identity()),
            [method, target](EventArgs* args) { method(target, args); }};
}

/// An event argument, or a table, which travels inside one.
EventArgsPtr ArgsOf(const ScriptRef& value) {
    lua_State* state = value.State();
    if (!state) return nullptr;
    value.Push(state);
    EventArgsPtr args;
    if (lua_istable(state, -1)) {
        auto wrapped = std::make_shared<TableArgs>();
        wrapped->table = ScriptTable(state, -1);
        args = wrapped;
    } else {
        args = ReadValue<EventArgsPtr>(state, -1);
    }
    lua_pop(state, 1);
    return args;
}

void BindEventSystem() {
    ScriptClass<EventArgs>("EventArgs");
    ScriptClass<TableArgs>("TableArgs").Field("table", &TableArgs::table);
    ScriptClass<EventModTransmitArgs>("EventModTransmitArgs")
        .New()
        .Field("transmitType", &EventModTransmitArgs::transmitType)
        .Field("type", &EventModTransmitArgs::type)
        .Field("fromType", &EventModTransmitArgs::fromType)
        .Field("args", &EventModTransmitArgs::args);

    ScriptModule("EventSystem")
        .Function(
            "RegisterEvent", +[](int id, const ScriptTable& handler) { Bus().RegisterEvent(id, HandlerOf(handler)); })
        .Function(
            "UnRegisterEvent",
            +[](int id, const ScriptTable& handler) { Bus().UnRegisterEvent(id, HandlerOf(handler)); })
        .Function(
            "PostEvent", +[](int id, const ScriptRef& args) { Bus().PostEvent(id, ArgsOf(args)); })
        .Function(
            "InvokeEvent", +[](int id, const ScriptRef& args) { Bus().InvokeEvent(id, ArgsOf(args)); })
        .Function(
            "RegisterClockEvent", +[](int id, const ScriptTable& handler, double interval,
                                      bool once) { Bus().RegisterClockEvent(id, HandlerOf(handler), interval, once); })
        .Function(
            "UnRegisterClockEvent",
            +[](int id, const ScriptTable& handler) { Bus().UnRegisterClockEvent(id, HandlerOf(handler)); })
        .Function(
            "RegisterDateEvent", +[](int id, const ScriptTable& handler,
                                     double time) { Bus().RegisterDateEvent(id, HandlerOf(handler), time); })
        .Function(
            "UnRegisterDateEvent",
            +[](int id, const ScriptTable& handler) { Bus().UnRegisterDateEvent(id, HandlerOf(handler)); })
        .Function("GetUTCNow", EventSystem::GetUTCNow)
        .Function("GetServerTime", EventSystem::GetServerTime)
        .Function("SetServerTime", EventSystem::SetServerTime);
}

GameEngine& Game() {
    if (auto* engine = GameEngine::Instance()) return *engine;
    throw std::runtime_error("the game's engine doesn't run");
}

void BindGameEngine() {
    ScriptModule("GameEngine")
        .Function(
            "DoLuaFile", +[](const std::string& module) { return ScriptHost::Instance()->Require(module); })
        .Function(
            "LoadByteFile",
            +[](const std::string& name) { return ContentSource::Current().Read("Scripts/BattleLib/" + name); })
        .Function(
            "Send",
            +[](int id, const ScriptRef& record, bool reply) {
                const auto* type = MessageType(id);
                lua_State* state = ScriptHost::Instance()->State();
                if (!type) throw std::invalid_argument("there is no message " + std::to_string(id));
                MessagePtr message = NewMessage(*type);
                record.Push(state);
                if (!lua_isnil(state, -1)) FillFromScript(state, -1, *message);
                lua_pop(state, 1);
                GameEngine::Send(*message, reply ? Reply::Expected : Reply::None);
            })
        .Function("PauseProcessNetEvent", GameEngine::PauseProcessNetEvent)
        .Function(
            "IsInMainCity", +[] { return Game().IsInMainCity(); })
        .Function(
            "GetCurrentType", +[] { return Game().CurrentType(); })
        .Function("BattleFinish", GameEngine::BattleFinish)
        .Function("DebugMode", GameEngine::DebugMode)
        .Function("LowMemory", GameEngine::LowMemory)
        .Function(
            "SetUIFps", +[] { Game().SetUIFps(); })
        .Function(
            "SetBattleFps", +[] { Game().SetBattleFps(); })
        .Function(
            "SetMaincityFps", +[] { Game().SetMaincityFps(); });
}

void BindScene() {
    ScriptClass<SceneObject>("SceneObject")
        .Field("name", &SceneObject::name)
        .Property("active", &SceneObject::ActiveSelf, &SceneObject::SetActive)
        .Property("parent", &SceneObject::Parent)
        .Method(
            "Find", +[](SceneObject& object, const std::string& path) { return object.Find(path); })
        .Method(
            "SetPosition",
            +[](SceneObject& object, float x, float y, float z) {
                object.SetPosition({x, y, z});
            })
        .Method(
            "GetPosition",
            +[](SceneObject& object) {
                return std::vector{object.Position().x, object.Position().y, object.Position().z};
            })
        .Method(
            "SetScale",
            +[](SceneObject& object, float x, float y) {
                object.SetScale({x, y, 1});
            })
        .Method("Destroy", &SceneObject::Destroy);
    Behaviour::Register<OrvaneBehaviour>("OrvaneBehaviour");
    Behaviour::Register<RecordSystem>("RecordSystem");
    ScriptClass<RecordSystem>("RecordSystem")
        .Static(
            "Of", +[](SceneObject* object) { return object ? object->Get<RecordSystem>() : nullptr; })
        .Method("SetEnable", &RecordSystem::SetEnable)
        .Method("IsEnable", &RecordSystem::IsEnable)
        .Method("RecoreEvent", &RecordSystem::RecoreEvent)
        .Method("Play", &RecordSystem::Play)
        .Method("Stop", &RecordSystem::Stop);
}

/// Scripts have one name for several conversions and give whatever they have.
int ToInt(const ScriptRef& value) {
    lua_State* state = ScriptHost::Instance()->State();
    value.Push(state);
    if (lua_isinteger(state, -1)) return ConvertTool::ToInt(ReadValue<int64_t>(state, -1));
    if (lua_type(state, -1) == LUA_TNUMBER) return ConvertTool::ToInt(ReadValue<double>(state, -1));
    return ConvertTool::ToInt(ReadValue<std::string>(state, -1));
}

std::string ToString(const ScriptRef& value, const ScriptRef& argument) {
    lua_State* state = ScriptHost::Instance()->State();
    value.Push(state);
    if (lua_isinteger(state, -1)) return ConvertTool::ToString(ReadValue<int64_t>(state, -1));
    if (lua_type(state, -1) == LUA_TNUMBER) return ConvertTool::ToString(ReadValue<float>(state, -1));
    auto format = ReadValue<std::string>(state, -1);
    argument.Push(state);
    return ConvertTool::ToString(format, luaL_tolstring(state, -1, nullptr));
}

void BindTools() {
    ScriptModule("ConvertTool")
        .Function("ToInt", ToInt)
        .Function("ToFloat", ConvertTool::ToFloat)
        .Function("ToFloatToInt", ConvertTool::ToFloatToInt)
        .Function("ToString", ToString)
        .Function("GetDivisionResult", ConvertTool::GetDivisionResult)
        .Function("TimeNoSecond", ConvertTool::TimeNoSecond)
        .Function("CheckLongByteOne", ConvertTool::CheckLongByteOne);
    ScriptModule("UtilsTool").Function("GetMD5", GetMD5);
    ScriptModule("ChineseStringUtility")
        .Function("ContainsChinese", ChineseStringUtility::ContainsChinese)
        .Function(
            "ToTraditional", +[](const std::string& text) { return text; })
        .Function("traditionalized", ChineseStringUtility::Traditionalized);
}

using Names = std::vector<std::pair<std::string, int64_t>>;

void BindNames() {
    Names events;
    for (int id = static_cast<int>(MessageDefine::Start); id <= static_cast<int>(MessageDefine::OnUpdateBuffUp); ++id)
        events.emplace_back(EventName(id), id);
    BindEnum("MessageDefine", std::move(events));
    BindEnum("MessageInternal", {{"Transmit_Mod", 0}, {"OnPlayRecordFinish", 1}});
    BindEnum("ModType",
             {{"ResourceUpdate", 80}, {"Login", 90}, {"FetchData", 92}, {"MiniGame", 95}, {"MainCity", 100}});
}

}  // namespace

void BindEngine() {
    BindEventSystem();
    BindGameEngine();
    BindTools();
    BindScene();
    BindNames();
}

}  // namespace Orvane
