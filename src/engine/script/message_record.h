#pragma once

#include "engine/script/value.h"
#include "protocol/codec.h"

namespace Orvane {

/// How scripts see messages: records with the schema's own field names. `record.levelSpecified` asks whether a field is
/// set; a nested record that isn't set is nil; lists have Count, entries from 0, Add and Clear. Plain tables may stand
/// for records wherever one is assigned.
template <>
struct ScriptType<MessagePtr> {
    static void Push(lua_State* state, const MessagePtr& message);
    /// A record, or none for nil.
    static MessagePtr Read(lua_State* state, int index);
};

/// Fills a message from a script's table or record. Fails as a script error that names the field.
void FillFromScript(lua_State* state, int index, google::protobuf::Message& message);

/// A message of a known type, by value or shared, is the same to scripts.
template <class T>
struct ScriptType<T, std::enable_if_t<std::is_base_of_v<google::protobuf::Message, T>>> {
    static void Push(lua_State* state, const T& message) { PushValue(state, MessagePtr(std::make_shared<T>(message))); }
    static T Read(lua_State* state, int index) {
        T message;
        if (!lua_isnoneornil(state, index)) FillFromScript(state, index, message);
        return message;
    }
};
template <class T>
struct ScriptType<std::shared_ptr<T>, std::enable_if_t<std::is_base_of_v<google::protobuf::Message, std::remove_const_t<T>>>> {
    using Plain = std::remove_const_t<T>;
    static void Push(lua_State* state, const std::shared_ptr<T>& message) {
        PushValue(state, MessagePtr(std::const_pointer_cast<Plain>(message)));
    }
    static std::shared_ptr<T> Read(lua_State* state, int index) {
        if (lua_isnoneornil(state, index)) return nullptr;
        return std::make_shared<Plain>(ReadValue<Plain>(state, index));
    }
};

/// Gives an environment the functions NewRecord(name or id [, table]), EncodeRecord(id, record) and DecodeRecord(id,
/// bytes), the protocol's enumerations as tables, and the ids of all messages in GameMessageDefine and BattleMsgDefine.
void BindMessageRecords(lua_State* state);

}  // namespace Orvane
