/*
 * Gives scripts access to protocol messages through protobuf reflection, so no message type needs
 * code of its own. A record is a shared pointer in a userdata and a list is the owning message
 * with a field, so both work on the message itself and keep it alive. Reads run from the
 * metamethods to PushSingle and PushEntry. Writes run through Assign, PutField and PutValue, and
 * FillFromScript leads nested tables back into PutField. BindMessageRecords must register both
 * metatables before a record is pushed.
 */
#include "engine/script/message_record.h"

#include <google/protobuf/descriptor.h>
#include <google/protobuf/message.h>

#include "engine/script/meta.h"

namespace Orvane {
namespace {

using google::protobuf::FieldDescriptor;
using google::protobuf::Message;

constexpr char recordMeta[] = "Orvane.record";
constexpr char listMeta[] = "Orvane.recordList";

// Holds neither a size nor pointers to entries: each access asks the owner again, so a list taken
// earlier sees later changes. The shared owner keeps the message alive after the script has
// dropped the record.
struct RecordList {
    MessagePtr owner;
    const FieldDescriptor* field;
};

// Raises a script error for anything but a record. The pointer inside isn't null: Push turns a
// null message into nil, and the finalizer takes the metatable away before it empties the value.
// The reference points into the userdata, which must stay on the stack meanwhile.
MessagePtr& RecordAt(lua_State* state, int index) {
    return *static_cast<MessagePtr*>(luaL_checkudata(state, index, recordMeta));
}

// This constructor of shared_ptr shares the owner's count but points at the inner message. Nothing
// is copied, so a write through the nested record changes the outer message.
void PushInner(lua_State* state, const MessagePtr& owner, const Message& inner) {
    // A nested record keeps the whole message that it stands in.
    PushValue(state, MessagePtr(owner, const_cast<Message*>(&inner)));
}

// Chooses the getter by the field's C++ type, since protobuf treats a getter of another type as a
// fatal error. An absent number, text or boolean gives the schema's default.
void PushSingle(lua_State* state, const MessagePtr& owner, const FieldDescriptor* field) {
    const Message& message = *owner;
    const auto& r = *message.GetReflection();
    switch (field->cpp_type()) {
        case FieldDescriptor::CPPTYPE_INT32: return PushValue(state, r.GetInt32(message, field));
        case FieldDescriptor::CPPTYPE_INT64: return PushValue(state, r.GetInt64(message, field));
        case FieldDescriptor::CPPTYPE_BOOL: return PushValue(state, r.GetBool(message, field));
        case FieldDescriptor::CPPTYPE_FLOAT: return PushValue(state, r.GetFloat(message, field));
        case FieldDescriptor::CPPTYPE_DOUBLE: return PushValue(state, r.GetDouble(message, field));
        case FieldDescriptor::CPPTYPE_STRING: return PushValue(state, r.GetString(message, field));
        // An absent one reads as 0, whatever the first declared value is.
        case FieldDescriptor::CPPTYPE_ENUM: return PushValue(state, r.HasField(message, field) ? r.GetEnumValue(message, field) : 0);
        // For an absent field GetMessage returns the shared default instance, which no script may
        // write to, so presence is checked first.
        case FieldDescriptor::CPPTYPE_MESSAGE:
            if (!r.HasField(message, field)) return lua_pushnil(state);
            return PushInner(state, owner, r.GetMessage(message, field));
        default: lua_pushnil(state);
    }
}

// `index` counts from 0 and must be below CountOf: reflection reports no error for an index out of
// range, so the callers keep within it.
void PushEntry(lua_State* state, const RecordList& list, int index) {
    const Message& message = *list.owner;
    const auto& r = *message.GetReflection();
    const FieldDescriptor* field = list.field;
    switch (field->cpp_type()) {
        case FieldDescriptor::CPPTYPE_INT32: return PushValue(state, r.GetRepeatedInt32(message, field, index));
        case FieldDescriptor::CPPTYPE_INT64: return PushValue(state, r.GetRepeatedInt64(message, field, index));
        case FieldDescriptor::CPPTYPE_BOOL: return PushValue(state, r.GetRepeatedBool(message, field, index));
        case FieldDescriptor::CPPTYPE_FLOAT: return PushValue(state, r.GetRepeatedFloat(message, field, index));
        case FieldDescriptor::CPPTYPE_DOUBLE: return PushValue(state, r.GetRepeatedDouble(message, field, index));
        case FieldDescriptor::CPPTYPE_STRING: return PushValue(state, r.GetRepeatedString(message, field, index));
        case FieldDescriptor::CPPTYPE_ENUM: return PushValue(state, r.GetRepeatedEnumValue(message, field, index));
        case FieldDescriptor::CPPTYPE_MESSAGE: return PushInner(state, list.owner, r.GetRepeatedMessage(message, field, index));
        default: lua_pushnil(state);
    }
}

/// Sets the field, or appends to it when it is a list. No script may reach the message yet: reading the value may run some.
void PutValue(lua_State* state, int index, Message& message, const FieldDescriptor* field) {
    // Plain values are read before anything is set, so a wrong one raises its error with the
    // message unchanged. A nested message is created first and then filled, and a failure leaves
    // it half done; for records, Assign and ListAdd therefore pass a separate message.
    const auto& r = *message.GetReflection();
    bool list = field->is_repeated();
    using R = google::protobuf::Reflection;
    // Both member pointers have the same signature, so one call serves either form: 7 for an int32
    // field becomes SetInt32(&message, field, 7), or AddInt32 when the field is a list.
    auto put = [&](auto single, auto add, auto value) { (r.*(list ? add : single))(&message, field, value); };
    switch (field->cpp_type()) {
        case FieldDescriptor::CPPTYPE_INT32: return put(&R::SetInt32, &R::AddInt32, ReadValue<int32_t>(state, index));
        case FieldDescriptor::CPPTYPE_INT64: return put(&R::SetInt64, &R::AddInt64, ReadValue<int64_t>(state, index));
        case FieldDescriptor::CPPTYPE_BOOL: return put(&R::SetBool, &R::AddBool, ReadValue<bool>(state, index));
        case FieldDescriptor::CPPTYPE_FLOAT: return put(&R::SetFloat, &R::AddFloat, ReadValue<float>(state, index));
        case FieldDescriptor::CPPTYPE_DOUBLE: return put(&R::SetDouble, &R::AddDouble, ReadValue<double>(state, index));
        case FieldDescriptor::CPPTYPE_STRING: {
            auto text = ReadValue<std::string>(state, index);
            return list ? r.AddString(&message, field, text) : r.SetString(&message, field, text);
        }
        case FieldDescriptor::CPPTYPE_ENUM: {
            // Only numbers that the schema declares pass. With values 0, 1 and 2, a 3 finds no
            // descriptor and raises the error.
            const auto* value = field->enum_type()->FindValueByNumber(ReadValue<int>(state, index));
            if (!value) script::Fail(state, field->full_name() + ": no such value");
            return list ? r.AddEnum(&message, field, value) : r.SetEnum(&message, field, value);
        }
        case FieldDescriptor::CPPTYPE_MESSAGE:
            return FillFromScript(state, index, *(list ? r.AddMessage(&message, field) : r.MutableMessage(&message, field)));
        default: return;
    }
}

int CountOf(const RecordList& list) {
    return list.owner->GetReflection()->FieldSize(*list.owner, list.field);
}

/// The same with all that a script may give for a field.
void PutField(lua_State* state, int index, Message& message, const FieldDescriptor* field) {
    index = lua_absindex(state, index);
    if (lua_isnil(state, index)) return;
    if (!field->is_repeated()) {
        PutValue(state, index, message, field);
    } else if (auto* list = static_cast<RecordList*>(luaL_testudata(state, index, listMeta))) {
        // The size is asked again in each round, because reading a value may run script code that
        // changes the source list.
        for (int i = 0; i < CountOf(*list); ++i) {
            PushEntry(state, *list, i);
            PutValue(state, -1, message, field);
            lua_pop(state, 1);
        }
    } else {
        luaL_checktype(state, index, LUA_TTABLE);
        // Stops at the first nil: {5, 6, nil, 8} adds 5 and 6. lua_geti leaves that nil on the
        // stack, hence the pop after the loop.
        for (lua_Integer i = 1; lua_geti(state, index, i) != LUA_TNIL; ++i) {
            PutValue(state, -1, message, field);
            lua_pop(state, 1);
        }
        lua_pop(state, 1);
    }
}

/// Appends copies of the records that stand there in another message.
void AddRecords(Message& message, const Message& from, const FieldDescriptor* field) {
    const auto& r = *message.GetReflection();
    for (int i = 0; i < r.FieldSize(from, field); ++i) r.AddMessage(&message, field)->CopyFrom(r.GetRepeatedMessage(from, field, i));
}

/// What a script assigns takes the place of what was there.
void Assign(lua_State* state, int index, Message& message, const FieldDescriptor* field) {
    const auto& r = *message.GetReflection();
    if (lua_isnil(state, index)) return r.ClearField(&message, field);
    bool records = field->cpp_type() == FieldDescriptor::CPPTYPE_MESSAGE;
    if (!field->is_repeated() && !records) return PutValue(state, index, message, field);
    // The new value may hold parts of the old one, so it is put together beside it. Then it is copied: scripts may hold the
    // old records, whose memory must stay where it is.
    std::unique_ptr<Message> made(message.New());
    // In `record.items = record.items` the entries are copied to `made` before the field is
    // cleared; clearing first would lose them.
    PutField(state, index, *made, field);
    // Scripts get plain entries by value, so here the storage may change hands: the old list goes
    // to `made` and is freed with it.
    if (!records) return r.SwapFields(&message, made.get(), {field});
    if (!field->is_repeated()) return r.MutableMessage(&message, field)->CopyFrom(r.GetMessage(*made, field));
    // Protobuf keeps cleared entries allocated and AddMessage uses them again, so a script's
    // handle to the old entry 0 then shows the new entry 0.
    r.ClearField(&message, field);
    AddRecords(message, *made, field);
}

const FieldDescriptor* FieldOf(const Message& message, std::string_view name) {
    return message.GetDescriptor()->FindFieldByName(std::string(name));
}

/// "levelSpecified" asks for the presence of "level".
const FieldDescriptor* PresenceOf(const Message& message, std::string_view key) {
    constexpr std::string_view ending = "Specified";
    if (!key.ends_with(ending)) return nullptr;
    // "levelSpecified" has 14 characters; without the 9 of the ending, "level" remains.
    const FieldDescriptor* field = FieldOf(message, key.substr(0, key.size() - ending.size()));
    return field && !field->is_repeated() ? field : nullptr;
}

// A real field is looked for first, so one whose own name ends in "Specified" stays readable. An
// unknown key raises an error, so a misspelt name can't pass for an absent value.
int RecordIndex(lua_State* state) {
    const MessagePtr& message = RecordAt(state, 1);
    auto key = ReadValue<std::string_view>(state, 2);
    if (const FieldDescriptor* field = FieldOf(*message, key)) {
        if (field->is_repeated()) {
            script::NewUserdata(state, RecordList{message, field}, listMeta);
        } else {
            PushSingle(state, message, field);
        }
    } else if (const FieldDescriptor* asked = PresenceOf(*message, key)) {
        PushValue(state, message->GetReflection()->HasField(*message, asked));
    } else {
        script::Fail(state, message->GetTypeName() + " has no field " + std::string(key));
    }
    return 1;
}

int RecordNewIndex(lua_State* state) {
    const MessagePtr& message = RecordAt(state, 1);
    auto key = ReadValue<std::string_view>(state, 2);
    if (const FieldDescriptor* field = FieldOf(*message, key)) {
        Assign(state, 3, *message, field);
    } else if (const FieldDescriptor* asked = PresenceOf(*message, key)) {
        bool present = message->GetReflection()->HasField(*message, asked);
        if (!lua_toboolean(state, 3)) {
            // Presence set to true gives an absent field its zero value: after
            // `record.levelSpecified = true` a missing level is there as 0, while a level of 5
            // stays 5. A nested record isn't created this way.
            message->GetReflection()->ClearField(message.get(), asked);
        } else if (!present && asked->cpp_type() != FieldDescriptor::CPPTYPE_MESSAGE) {
            if (asked->cpp_type() == FieldDescriptor::CPPTYPE_STRING) {
                lua_pushliteral(state, "");
            } else if (asked->cpp_type() == FieldDescriptor::CPPTYPE_BOOL) {
                lua_pushboolean(state, false);
            } else {
                lua_pushinteger(state, 0);
            }
            PutValue(state, -1, *message, asked);
        }
    } else {
        script::Fail(state, message->GetTypeName() + " has no field " + std::string(key));
    }
    return 0;
}

int RecordText(lua_State* state) {
    PushValue(state, RecordAt(state, 1)->GetDescriptor()->name());
    return 1;
}

RecordList& ListAt(lua_State* state) {
    return *static_cast<RecordList*>(luaL_checkudata(state, 1, listMeta));
}

// Returns the new entry, so a script can go on with what `list:Add()` gave it. For records, a
// missing value appends an empty one.
int ListAdd(lua_State* state) {
    const RecordList& list = ListAt(state);
    if (list.field->cpp_type() != FieldDescriptor::CPPTYPE_MESSAGE) {
        PutValue(state, 2, *list.owner, list.field);
    } else if (lua_isnoneornil(state, 2)) {
        list.owner->GetReflection()->AddMessage(list.owner.get(), list.field);
    } else {
        // Filled apart from the list, so a script error halfway leaves the list as it was.
        std::unique_ptr<Message> made(list.owner->New());
        PutValue(state, 2, *made, list.field);
        AddRecords(*list.owner, *made, list.field);
    }
    PushEntry(state, list, CountOf(list) - 1);
    return 1;
}

int ListClear(lua_State* state) {
    const RecordList& list = ListAt(state);
    list.owner->GetReflection()->ClearField(list.owner.get(), list.field);
    return 0;
}

int ListIndex(lua_State* state) {
    const RecordList& list = ListAt(state);
    // lua_isnumber would accept numeric text too; here `list["0"]` is a name and gives nil.
    if (lua_type(state, 2) == LUA_TNUMBER) {
        lua_Integer index = luaL_checkinteger(state, 2);
        // Compared before the cast to int, so a huge index can't wrap into the valid range. In a
        // list of 3, indexes 0 to 2 give entries; -1 and 3 give nil.
        if (index < 0 || index >= CountOf(list)) {
            lua_pushnil(state);
        } else {
            PushEntry(state, list, static_cast<int>(index));
        }
        return 1;
    }
    auto key = ReadValue<std::string_view>(state, 2);
    if (key == "Count") {
        PushValue(state, CountOf(list));
    } else if (key == "Add") {
        lua_pushcfunction(state, ListAdd);
    } else if (key == "Clear") {
        lua_pushcfunction(state, ListClear);
    } else {
        lua_pushnil(state);
    }
    return 1;
}

int ListLength(lua_State* state) {
    PushValue(state, CountOf(ListAt(state)));
    return 1;
}

const google::protobuf::Descriptor& TypeAt(lua_State* state, int index) {
    const google::protobuf::Descriptor* type = lua_type(state, index) == LUA_TNUMBER
                                                   ? MessageType(ReadValue<int>(state, index))
                                                   : MessageType(ReadValue<std::string_view>(state, index));
    if (!type) script::Fail(state, std::string("there is no message ") + luaL_tolstring(state, index, nullptr));
    return *type;
}

int NewRecord(lua_State* state) {
    MessagePtr message = NewMessage(TypeAt(state, 1));
    if (!lua_isnoneornil(state, 2)) FillFromScript(state, 2, *message);
    PushValue(state, message);
    return 1;
}

// The second argument is required here, unlike in NewRecord. A record is copied into a new message
// as well, which checks that its type fits the first argument.
int EncodeRecord(lua_State* state) {
    MessagePtr message = NewMessage(TypeAt(state, 1));
    FillFromScript(state, 2, *message);
    std::string bytes;
    EncodeMessage(*message, bytes);
    PushValue(state, bytes);
    return 1;
}

int DecodeRecord(lua_State* state) {
    MessagePtr message = NewMessage(TypeAt(state, 1));
    if (!DecodeInto(*message, ReadValue<std::string_view>(state, 2))) message = nullptr;
    PushValue(state, message);
    return 1;
}

void SetConstant(lua_State* state, const std::string& name, int value) {
    lua_pushinteger(state, value);
    lua_setfield(state, -2, name.c_str());
}

/// The numbers of the protocol by their names: a table for each enumeration, and one for the ids of each package.
void BindNumbers(lua_State* state) {
    for (const auto& [name, bounds] : std::initializer_list<std::pair<const char*, std::vector<std::pair<const char*, int>>>>{
             {"GameMessageDefine", {{"Start", 0}, {"Login_Start", 1000}, {"Login_End", 1879}, {"Length", 1880}}},
             {"BattleMsgDefine", {{"Start", 5000}, {"Length", 5522}}}}) {
        lua_newtable(state);
        for (const auto& [bound, value] : bounds) SetConstant(state, bound, value);
        lua_setglobal(state, name);
    }
    for (const google::protobuf::FileDescriptor* file : MessageSchemas()) {
        lua_getglobal(state, file->package() == "Orvane.GameBattleMsg" ? "BattleMsgDefine" : "GameMessageDefine");
        // A message with id 0 is left out. The file lists only its top-level types, so nested
        // messages and enumerations aren't visited.
        for (int i = 0; i < file->message_type_count(); ++i)
            if (int id = MessageIdOf(*file->message_type(i))) SetConstant(state, file->message_type(i)->name(), id);
        lua_pop(state, 1);
        for (int i = 0; i < file->enum_type_count(); ++i) {
            const google::protobuf::EnumDescriptor& type = *file->enum_type(i);
            lua_createtable(state, 0, type.value_count());
            for (int k = 0; k < type.value_count(); ++k) SetConstant(state, type.value(k)->name(), type.value(k)->number());
            // The global has the short name, so of two enumerations with the same name in
            // different packages the later one stays.
            lua_setglobal(state, type.name().c_str());
        }
    }
}

}  // namespace

// The userdata shares the message instead of copying it, so client and scripts see each other's
// changes.
void ScriptType<MessagePtr>::Push(lua_State* state, const MessagePtr& message) {
    if (!message) return lua_pushnil(state);
    script::NewUserdata(state, message, recordMeta);
}

MessagePtr ScriptType<MessagePtr>::Read(lua_State* state, int index) {
    return lua_isnoneornil(state, index) ? nullptr : RecordAt(state, index);
}

void FillFromScript(lua_State* state, int index, Message& message) {
    index = lua_absindex(state, index);
    // A record replaces the whole content, while a table sets just the fields that it names and
    // appends to lists.
    if (auto* record = static_cast<MessagePtr*>(luaL_testudata(state, index, recordMeta))) {
        if ((*record)->GetDescriptor() != message.GetDescriptor())
            script::Fail(state, "a " + message.GetTypeName() + " is expected, not a " + (*record)->GetTypeName());
        message.CopyFrom(**record);
        return;
    }
    luaL_checktype(state, index, LUA_TTABLE);
    // Lua grants a C function only 20 free slots, and each nested table keeps its key and value on
    // the stack while it is filled, so every level asks for room.
    luaL_checkstack(state, 8, "nested records");
    // lua_next needs the previous key on top, so the loop pops only the value, and PutField must
    // leave the stack as it found it.
    for (lua_pushnil(state); lua_next(state, index); lua_pop(state, 1)) {
        // The type is checked before the key is read as text, because converting a number key in
        // place would confuse lua_next.
        const FieldDescriptor* field =
            lua_type(state, -2) == LUA_TSTRING ? FieldOf(message, ReadValue<std::string_view>(state, -2)) : nullptr;
        if (!field) script::Fail(state, message.GetTypeName() + " has no field " + luaL_tolstring(state, -2, nullptr));
        PutField(state, -1, message, field);
    }
}

void BindMessageRecords(lua_State* state) {
    script::NewMeta<MessagePtr>(state, recordMeta, {{"__index", RecordIndex}, {"__newindex", RecordNewIndex}, {"__tostring", RecordText}});
    // Without __newindex, `list[0] = value` is a script error; a list changes through Add, Clear
    // or an assignment to the whole field.
    script::NewMeta<RecordList>(state, listMeta, {{"__index", ListIndex}, {"__len", ListLength}});
    lua_register(state, "NewRecord", NewRecord);
    lua_register(state, "EncodeRecord", EncodeRecord);
    lua_register(state, "DecodeRecord", DecodeRecord);
    BindNumbers(state);
}

}  // namespace Orvane
