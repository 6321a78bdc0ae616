/*
 * Describes to Lua what scripts may call in the engine: events, messages to send, count-downs,
 * scene objects, conversions and named constants. The entries are mostly thin functions whose
 * parameter types decide how the script's values are read. Helpers in front of them turn script
 * tables into event handlers, event arguments and protobuf messages. BindEngine runs the binders,
 * while the records at the end describe themselves during static initialization. A new script
 * environment takes the classes described so far as its globals, so BindEngine has to run before
 * the environment that needs them is made.
 */
#include "engine/script/engine_binding.h"

#include "engine/convert_tool.h"
#include "engine/game_engine.h"
#include "engine/record_system.h"
#include "engine/save_helper.h"
#include "engine/script/class.h"
#include "engine/script/date_time.h"
#include "engine/script/message_record.h"
#include "engine/script/script_host.h"
#include "engine/script/script_object.h"
#include "platform/content.h"
#include "platform/device.h"
#include "platform/field_reader.h"
#include "toolkit/object.h"

namespace Orvane {

/// What a script gives to be converted: nothing is refused.
struct Anything {
    // Whole numbers and fractions are kept apart, as they take different ways into text.
    std::variant<std::string, int64_t, double> value;

    // A fraction is narrowed to float first, so digits beyond a float's precision don't reach the
    // text. The other conversions that start from Text inherit this.
    std::string Text() const {
        if (auto* text = std::get_if<std::string>(&value)) return *text;
        if (auto* whole = std::get_if<int64_t>(&value)) return ConvertTool::ToString(*whole);
        return ConvertTool::ToString(static_cast<float>(std::get<double>(value)));
    }
    // The visitor is generic, so the type held picks the overload of ToInt.
    int Int() const {
        return std::visit([](const auto& given) { return ConvertTool::ToInt(given); }, value);
    }
};
template <>
struct ScriptType<Anything> {
    // The order of the tests matters. An integer is a number too, so it is asked for first: 3
    // stays whole, while 3.0 is held as a double. The type is compared instead of using
    // lua_isnumber, which also accepts a string such as "10". Nil or a missing argument becomes
    // empty text, and other values become the name of their type, so a table reads as "table".
    static Anything Read(lua_State* state, int index) {
        if (lua_isinteger(state, index)) return {ReadValue<int64_t>(state, index)};
        if (lua_type(state, index) == LUA_TNUMBER) return {ReadValue<double>(state, index)};
        if (lua_type(state, index) == LUA_TSTRING) return {ReadValue<std::string>(state, index)};
        return {lua_isnoneornil(state, index) ? std::string() : std::string(luaL_typename(state, index))};
    }
};

namespace {

// Looks the bus up at each call and throws when there is none, so callers can use the result
// without a check.
EventSystem& Bus() {
    if (auto* bus = EventSystem::Instance()) return *bus;
    throw std::runtime_error("there is no event bus");
}

/// Scripts register a table {method = function(target, args), target = table}. The same pair is the same handler, for
/// as many events as it likes.
EventSystem::EventHandler HandlerOf(const ScriptTable& registration) {
    // Checked at registration, so that a table without a function fails here and not later, when
    // the event is posted.
    ScriptFunction method(registration.Field("method"));
    if (!method) throw std::invalid_argument("an event's handler needs a function 'method'");
    ScriptRef target = registration.Field("target");
    // The closure is new at each call, so two tables with the same pair agree only in the two
    // identities in front of it. It captures method and target themselves, not the table, and so
    // doesn't depend on the table's fields staying as they were.
    return {const_cast<void*>(method.Identity()), reinterpret_cast<uintptr_t>(target.Identity()),
            [method, target](EventArgs* args) { method(target, args); }};
}

/// Which handler a script takes back. Without a target the function alone says it.
template <auto find>
EventSystem::EventHandler Registered(int id, const ScriptTable& registration) {
    // The handler is built first in either case, so a table without 'method' throws here as well.
    // With a target the pair is complete and serves as it is; without one, the bus is asked for
    // the handler under this id by the lookup given as template argument.
    EventSystem::EventHandler handler = HandlerOf(registration);
    return registration.Field("target") ? handler : (Bus().*find)(id, handler.Target());
}

void UnRegisterEvent(int id, const ScriptTable& handler) {
    Bus().UnRegisterEvent(id, Registered<&EventSystem::HandlerFor>(id, handler));
}

// Clock events and date events are both taken back here: four script names lead to this function,
// among them the two that end in Directly. It has to search with ClockHandlerFor, where plain
// events use HandlerFor.
void UnRegisterClockEvent(int id, const ScriptTable& handler) {
    Bus().UnRegisterClockEvent(id, Registered<&EventSystem::ClockHandlerFor>(id, handler));
}

/// Milliseconds since 1970 to a date and time, whatever zone that is in.
double GetUTCTime(DateTime time) {
    // DateTime counts in milliseconds already, so its count is the result: midnight on 2 January
    // 1970 gives 86400000.
    return static_cast<double>(time.time_since_epoch().count());
}

/// An event argument, or a table, which travels inside one.
EventArgsPtr ArgsOf(const ScriptRef& value) {
    // A reference without a Lua state holds nothing to push, and the event then goes out with null
    // arguments.
    lua_State* state = value.State();
    if (!state) return nullptr;
    value.Push(state);
    EventArgsPtr args;
    if (lua_istable(state, -1)) {
        // Handlers receive EventArgs, which a bare table is not. The wrapper carries it, and a
        // handler finds it again as args.table.
        auto wrapped = std::make_shared<TableArgs>();
        wrapped->table = ScriptTable(state, -1);
        args = wrapped;
    } else {
        args = ReadValue<EventArgsPtr>(state, -1);
    }
    // Takes away the value pushed above, on both paths. It comes after the branches because they
    // read from the top of the stack.
    lua_pop(state, 1);
    return args;
}

void BindEventSystem() {
    // Gives the root of the records its name. With it, Depth is 0 for EventArgs and 1 for a record
    // directly on it; without it, they would be -1 and 0.
    ScriptClass<EventArgs>("EventArgs");

    // The plus in front of a lambda turns it into a plain function pointer. FunctionOf needs that
    // to deduce the result and argument types, so a lambda registered here can't capture anything.
    ScriptModule("EventSystem")
        .Function(
            "RegisterEvent", +[](int id, const ScriptTable& handler) { Bus().RegisterEvent(id, HandlerOf(handler)); })
        .Function("UnRegisterEvent", UnRegisterEvent)
        .Function(
            "PostEvent", +[](int id, const ScriptRef& args) { Bus().PostEvent(id, ArgsOf(args)); })
        .Function(
            "InvokeEvent", +[](int id, const ScriptRef& args) { Bus().InvokeEvent(id, ArgsOf(args)); })
        .Function(
            "RegisterClockEvent", +[](int id, const ScriptTable& handler, double interval,
                                      bool once) { Bus().RegisterClockEvent(id, HandlerOf(handler), interval, once); })
        .Function("UnRegisterClockEvent", UnRegisterClockEvent)
        .Function("UnRegisterClockEventDirectly", UnRegisterClockEvent)
        .Function(
            "RegisterDateEvent",
            +[](int id, const ScriptTable& handler, const std::variant<double, DateTime>& time) {
                // A script may give milliseconds or a date table. Both reach the bus as
                // milliseconds since 1970, the table by way of GetUTCTime.
                auto* date = std::get_if<DateTime>(&time);
                Bus().RegisterDateEvent(id, HandlerOf(handler), date ? GetUTCTime(*date) : std::get<double>(time));
            })
        .Function("UnRegisterDateEvent", UnRegisterClockEvent)
        .Function("UnRegisterDateEventDirectly", UnRegisterClockEvent)
        .Function("GetUTCTime", GetUTCTime)
        .Function("GetUTCNow", EventSystem::GetUTCNow)
        .Function("GetServerTime", EventSystem::GetServerTime)
        .Function("SetServerTime", EventSystem::SetServerTime);
}

// The counterpart of Bus for the engine: it throws instead of giving null.
GameEngine& Game() {
    if (auto* engine = GameEngine::Instance()) return *engine;
    throw std::runtime_error("the game's engine doesn't run");
}

// The part that Send and SendRoom share. The id selects the message type, the script's record
// fills a new message of that type, and the callback decides where it goes. The callback runs
// before this returns, and it gets a reference to a message that is held only here.
void SendFromScript(int id, const ScriptRef& record, const std::function<void(const google::protobuf::Message&)>& send) {
    const auto* type = MessageType(id);
    lua_State* state = ScriptHost::Instance()->State();
    // Tested before anything is pushed, so the throw leaves the Lua stack as it was.
    if (!type) throw std::invalid_argument("there is no message " + std::to_string(id));
    MessagePtr message = NewMessage(*type);
    record.Push(state);
    // Nil is allowed and sends the message as it was created, which suits messages without fields.
    if (!lua_isnil(state, -1)) FillFromScript(state, -1, *message);
    lua_pop(state, 1);
    send(*message);
}

/// A text on the screen, or a number.
using CountDownOwner = std::variant<int, Ref<Object>>;

// A number goes to the overload for ids, an object to the one for texts on the screen. An empty
// object reference starts no count-down, so neither end nor step is ever called for it.
void AddCountDown(const CountDownOwner& owner, int64_t time, bool selfCounting, const CountDown::End& end, const CountDown::Step& step) {
    if (auto* id = std::get_if<int>(&owner)) return Game().countDowns.Add(*id, time, selfCounting, end, step);
    if (Object* text = std::get<Ref<Object>>(owner).Get()) Game().countDowns.Add(*text, time, selfCounting, end, step);
}

// Having no owner is not an error here, so a script can clean up without first checking whether it
// has one.
void RemoveCountDown(const std::optional<CountDownOwner>& owner) {
    if (!owner) return;
    if (auto* id = std::get_if<int>(&*owner)) Game().countDowns.Remove(*id);
    else Game().countDowns.Remove(std::get<Ref<Object>>(*owner).Get());
}

/// Lets go of what nobody needs whenever the device runs out of memory, also where its system doesn't tell.
Routine WatchMemory() {
    constexpr float first = 8, next = 3;
    constexpr int leastMegabytes = 300;
    // Waits 8 seconds, then looks every 3 while there is enough memory. After a low reading it
    // waits 8 again, so that a lasting shortage isn't reported every 3 seconds. With 500 MB free
    // the next look comes after 3 seconds; with 250 it reports and waits 8. Exactly 300 is not
    // low. The loop has no end of its own and runs until its handle is stopped.
    for (float pause = first;;) {
        co_await Seconds(pause);
        bool isLow = Device::FreeMemoryMegabytes() < leastMegabytes;
        if (isLow) Device::NoteLowMemory();
        pause = isLow ? first : next;
    }
}

// Shared by the two script functions that start and stop the watch. It lives outside them because
// they are plain function pointers and can't capture it.
RoutineHandle memoryWatch;

// Game() is called inside the lambdas, when a script calls, so binding itself needs no running
// engine. Members of GameEngine that are passed directly have to be static, as FunctionOf takes
// plain functions only.
void BindGameEngine() {
    ScriptModule("GameEngine")
        .Function(
            "DoLuaFile", +[](const std::string& module) { return ScriptHost::Instance()->Require(module); })
        .Function(
            "LoadByteFile", +[](const std::string& name) { return ContentSource::Current().Read("Scripts/BattleLib/" + name); })
        .Function(
            "Send",
            +[](int id, const ScriptRef& record, bool reply) {
                // Capturing reply by reference is enough, since SendFromScript calls the lambda
                // before it returns.
                SendFromScript(id, record, [&](const auto& message) { GameEngine::Send(message, reply ? Reply::Expected : Reply::None); });
            })
        .Function(
            "SendRoom",
            +[](int id, const ScriptRef& record, int room, bool reply) {
                SendFromScript(id, record,
                               [&](const auto& message) { GameEngine::SendRoom(message, room, reply ? Reply::Expected : Reply::None); });
            })
        .Function("AddCountDown", AddCountDown)
        .Function("RemoveCountDown", RemoveCountDown)
        .Function(
            "StarUpdataMemoryStatus",
            +[] {
                // The earlier routine is stopped before its handle is overwritten. Starting twice
                // therefore leaves one watch running, and it is the one that the stop function
                // reaches.
                memoryWatch.Stop();
                memoryWatch = Game().routines.Start(WatchMemory());
            })
        .Function(
            "StopUpdataMemoryStatus", +[] { memoryWatch.Stop(); })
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
    // Methods here are members or free functions that take the object as their first parameter.
    // The latter adapt signatures: scripts pass separate numbers where the engine takes a vector.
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
                // Invoke pushes a single value or a pair, so three coordinates have to go back as
                // one list, in the order x, y, z.
                return std::vector{object.Position().x, object.Position().y, object.Position().z};
            })
        .Method(
            "SetScale",
            +[](SceneObject& object, float x, float y) {
                // Scripts scale in two dimensions; each call sets the third back to 1.
                object.SetScale({x, y, 1});
            })
        .Method("Destroy", &SceneObject::Destroy);
    Behaviour::Register<OrvaneBehaviour>("OrvaneBehaviour");
    Behaviour::Register<RecordSystem>("RecordSystem");
    // Of takes a pointer, not a reference, because Argument raises an error for a missing object
    // that is taken by reference. With a pointer, no object simply gives no RecordSystem.
    ScriptClass<RecordSystem>("RecordSystem")
        .Static(
            "Of", +[](SceneObject* object) { return object ? object->Get<RecordSystem>() : nullptr; })
        .Method("SetEnable", &RecordSystem::SetEnable)
        .Method("IsEnable", &RecordSystem::IsEnable)
        .Method("RecoreEvent", &RecordSystem::RecoreEvent)
        .Method("Play", &RecordSystem::Play)
        .Method("Stop", &RecordSystem::Stop)
        .Method(
            "Serialize", +[](RecordSystem& records, int id) { return records.Serialize(id).dump(); })
        .Method(
            "Deserialize", +[](RecordSystem& records, const std::string& item) {
                // Parsing with exceptions off hands Deserialize a discarded value when the text is
                // not JSON, so this line doesn't throw for broken text.
                return records.Deserialize(nlohmann::json::parse(item, nullptr, false));
            });
}

// With one argument this is a plain conversion; with two, the first is a format for the second. A
// format that can't be filled is logged and handed back as it stands, so the script still gets a
// string to show.
std::string ToString(const Anything& value, const std::optional<Anything>& argument) {
    if (!argument) return value.Text();
    std::string format = value.Text();
    try {
        return ConvertTool::ToString(format, argument->Text());
    } catch (const std::exception& failure) {
        LogSystem::Error("the format {0} can not be filled: {1}", format, failure.what());
        return format;
    }
}

void BindTools() {
    // Parameters are Anything, so a number and its text are both accepted, and a value of the
    // wrong type is converted instead of refused. ToFloat and ToFloatToInt go through the text
    // even for numbers.
    ScriptModule("ConvertTool")
        .Function(
            "ToInt", +[](const Anything& value) { return value.Int(); })
        .Function(
            "ToFloat", +[](const Anything& value) { return ConvertTool::ToFloat(value.Text()); })
        .Function(
            "ToFloatToInt", +[](const Anything& value) { return ConvertTool::ToFloatToInt(value.Text()); })
        .Function("ToString", ToString)
        .Function(
            "GetDivisionResult", +[](const Anything& a, const Anything& b) { return ConvertTool::GetDivisionResult(a.Int(), b.Int()); })
        .Function(
            "TimeNoSecond", +[](const Anything& time) { return ConvertTool::TimeNoSecond(time.Text()); })
        .Function(
            "CheckLongByteOne", +[](const Anything& value, const Anything& index) {
                // A whole number is taken with its full 64 bits, because Int would narrow it to an
                // int: 1099511627776, which is bit 40 alone, doesn't fit there. Text and fractions
                // still go through Int.
                auto* whole = std::get_if<int64_t>(&value.value);
                return ConvertTool::CheckLongByteOne(whole ? *whole : value.Int(), index.Int());
            });
    // Lists take any values and are checked where they are handed over; maps are tables. A type stands for itself.
    auto sameType = +[](const ScriptRef& type) { return type; };
    // The type arguments are accepted and ignored. A list starts out empty and holds references to
    // whatever script values are added, and a dictionary starts out empty too, whatever types the
    // script named.
    ScriptModule("LuaUtils")
        .Function(
            "CreateListInstance", +[](const ScriptRef&) { return std::vector<ScriptRef>(); })
        .Function("MakeGenericListType", sameType)
        .Function(
            "CreateDictionaryInstance", +[](const ScriptRef&, const ScriptRef&) { return std::map<int, int>(); })
        .Function("MakeGenericDictionaryType", sameType);
    ScriptModule("UtilsTool").Function("GetMD5", GetMD5);
    ScriptModule("ChineseStringUtility")
        .Function("ContainsChinese", ChineseStringUtility::ContainsChinese)
        .Function(
            "ToTraditional", +[](const std::string& text) { return text; })
        .Function("traditionalized", ChineseStringUtility::Traditionalized);
}

using Names = std::vector<std::pair<std::string, int64_t>>;

// The strings are the names that scripts use, so changing one breaks the scripts that mention it.
// The numbers of ModType come from the enum and follow it when it is renumbered, but a new
// enumerator needs a line here before scripts can see it. The other two tables carry their numbers
// as written.
void BindNames() {
    BindEnum("MessageInternal", {{"Transmit_Mod", 0}, {"OnPlayRecordFinish", 1}});
    Names modules;
    for (auto [name, type] : std::initializer_list<std::pair<const char*, ModType>>{{"Null", ModType::Null},
                                                                                    {"Any", ModType::Any},
                                                                                    {"ResourceUpdate", ModType::ResourceUpdate},
                                                                                    {"Login", ModType::Login},
                                                                                    {"FetchData", ModType::FetchData},
                                                                                    {"MiniGame", ModType::MiniGame},
                                                                                    {"MainCity", ModType::MainCity},
                                                                                    {"Battle_Story", ModType::Battle_Story},
                                                                                    {"Battle_PVETower", ModType::Battle_PVETower},
                                                                                    {"Battle_PVEInstance", ModType::Battle_PVEInstance},
                                                                                    {"Battle_PVEAnabasis", ModType::Battle_PVEAnabasis},
                                                                                    {"Battle_PVP", ModType::Battle_PVP},
                                                                                    {"Battle_PVCClass", ModType::Battle_PVCClass},
                                                                                    {"Battle_PVCTrain", ModType::Battle_PVCTrain},
                                                                                    {"Battle_Test", ModType::Battle_Test},
                                                                                    {"Battle_SecretArea", ModType::Battle_SecretArea},
                                                                                    {"Battle_SearchGods", ModType::Battle_SearchGods},
                                                                                    {"Battle_PVEActivity", ModType::Battle_PVEActivity}})
        modules.emplace_back(name, static_cast<int64_t>(type));
    BindEnum("ModType", std::move(modules));
    BindEnum("TransmitModType", {{"Unset", 0}, {"Normal", 1}, {"Intro", 2}});
}

}  // namespace

// Meant to run once: each ScriptClass made in the binders adds itself to the list of all classes,
// so a second run would list those classes twice.
void BindEngine() {
    BindEventSystem();
    BindGameEngine();
    BindTools();
    BindScene();
    BindNames();
}

// Each line defines a static object whose initializer describes one record, so no binder has to
// call it. The order of the names is the order of the values when a script makes one:
// EventModTransmitArgs(a, b) sets type and args and leaves the other two at their defaults. A
// derived record takes only its own fields that way, so ConnectArgs(x) sets connectType, and
// result has to be assigned afterwards. ConnectErrorArgs has no fields, and giving it a value is
// an error.
SCRIPT_ARGS(TableArgs, table)
SCRIPT_ARGS(EventModTransmitArgs, type, args, transmitType, fromType)
SCRIPT_ARGS(RecordFinishArgs, id, type)
SCRIPT_ARGS(AckArgs, result)
SCRIPT_ARGS_OF(AckArgs, ConnectArgs, connectType)
SCRIPT_ARGS(ConnectErrorArgs)

}  // namespace Orvane
