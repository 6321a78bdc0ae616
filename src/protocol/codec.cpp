#include "protocol/codec.h"

#include <google/protobuf/descriptor.h>
#include <google/protobuf/unknown_field_set.h>

#include <algorithm>
#include <unordered_map>

#include "protocol/account.pb.h"
#include "protocol/arena.pb.h"
#include "protocol/battle.pb.h"
#include "protocol/battle_event.pb.h"
#include "protocol/battle_rules.pb.h"
#include "protocol/commerce.pb.h"
#include "protocol/develop.pb.h"
#include "protocol/mission.pb.h"
#include "protocol/options.pb.h"
#include "protocol/pve.pb.h"
#include "protocol/pvp.pb.h"
#include "protocol/room.pb.h"
#include "protocol/secret_area.pb.h"
#include "protocol/shared.pb.h"
#include "protocol/social.pb.h"

namespace Orvane {
namespace {

using google::protobuf::Descriptor;
using google::protobuf::FieldDescriptor;
using google::protobuf::Message;
using google::protobuf::Reflection;

/// These have a number of their own, but never travel in a frame.
constexpr int unregistered[] = {5016, 5027};

struct Registry {
    std::vector<std::pair<int, const Descriptor*>> types;
    std::unordered_map<int, const Descriptor*> byId;
    std::unordered_map<std::string_view, const Descriptor*> byName;

    Registry() {
        for (const Descriptor* any :
             {GameMessage::GameMessage_CLLogin::descriptor(), GameMessage::GameMessage_CGHeroLevelUp::descriptor(),
              GameMessage::GameMessage_CREnterRoom::descriptor(), GameMessage::GameMessage_CGEnterScene::descriptor(),
              GameMessage::GameMessage_CGSecretAreaInfo::descriptor(), GameMessage::GameMessage_CGPVCGetTrainInfo::descriptor(),
              GameMessage::GameMessage_CGMatchingRET::descriptor(), GameMessage::GameMessage_CGGuildInfo::descriptor(),
              GameMessage::GameMessage_CGShopInfo::descriptor(), GameMessage::GameMessage_CGMissionData::descriptor(),
              GameMessage::HeroInfo::descriptor(), GameBattleMsg::BattleHeroInfo::descriptor(),
              GameBattleMsg::GameBattle_Init::descriptor(), GameBattleMsg::GameBattle_InitSkill::descriptor(),
              GameBattleMsg::SkillEvent_Act::descriptor()})
            Add(*any->file());
        std::ranges::sort(types);
    }
    void Add(const google::protobuf::FileDescriptor& file) {
        for (int i = 0; i < file.message_type_count(); ++i) {
            const Descriptor* type = file.message_type(i);
            byName.emplace(type->name(), type);
            int id = MessageIdOf(*type);
            if (id == 0 || std::ranges::count(unregistered, id)) continue;
            types.emplace_back(id, type);
            byId.emplace(id, type);
        }
    }
};

const Registry& registry() {
    static const Registry all;
    return all;
}

/// Calls `visit` for every message inside this one that is set.
template <class Visit>
bool EachInner(const Message& message, Visit visit) {
    std::vector<const FieldDescriptor*> set;
    const Reflection& reflection = *message.GetReflection();
    reflection.ListFields(message, &set);
    for (const FieldDescriptor* field : set) {
        if (field->cpp_type() != FieldDescriptor::CPPTYPE_MESSAGE) continue;
        if (!field->is_repeated()) {
            if (!visit(reflection.GetMessage(message, field))) return false;
            continue;
        }
        for (int i = 0; i < reflection.FieldSize(message, field); ++i)
            if (!visit(reflection.GetRepeatedMessage(message, field, i))) return false;
    }
    return true;
}

/// A number that its enumeration doesn't know ends up among the unknown fields, under a number that the type declares.
bool HasOnlyKnownValues(const Message& message) {
    const auto& unknown = message.GetReflection()->GetUnknownFields(message);
    for (int i = 0; i < unknown.field_count(); ++i)
        if (message.GetDescriptor()->FindFieldByNumber(unknown.field(i).number())) return false;
    return EachInner(message, HasOnlyKnownValues);
}

void SetRequired(Message& message) {
    const Descriptor& type = *message.GetDescriptor();
    const Reflection& reflection = *message.GetReflection();
    for (int i = 0; i < type.field_count(); ++i) {
        const FieldDescriptor* field = type.field(i);
        if (!field->is_required() || reflection.HasField(message, field)) continue;
        switch (field->cpp_type()) {
            case FieldDescriptor::CPPTYPE_INT32: reflection.SetInt32(&message, field, field->default_value_int32()); break;
            case FieldDescriptor::CPPTYPE_INT64: reflection.SetInt64(&message, field, field->default_value_int64()); break;
            case FieldDescriptor::CPPTYPE_BOOL: reflection.SetBool(&message, field, field->default_value_bool()); break;
            case FieldDescriptor::CPPTYPE_STRING: reflection.SetString(&message, field, ""); break;
            default: break;
        }
    }
    // The message is this function's own copy, so its parts may be changed too.
    EachInner(message, [](const Message& inner) {
        SetRequired(const_cast<Message&>(inner));
        return true;
    });
}

}  // namespace

int MessageIdOf(const Descriptor& type) {
    return type.options().GetExtension(message_id);
}

int MessageId(const Message& message) {
    return MessageIdOf(*message.GetDescriptor());
}

const Descriptor* MessageType(int id) {
    auto found = registry().byId.find(id);
    return found == registry().byId.end() ? nullptr : found->second;
}

const Descriptor* MessageType(std::string_view name) {
    auto found = registry().byName.find(name);
    return found == registry().byName.end() ? nullptr : found->second;
}

std::string MessageName(int id) {
    const Descriptor* type = MessageType(id);
    return type ? type->name() : std::to_string(id);
}

const std::vector<std::pair<int, const Descriptor*>>& MessageTypes() {
    return registry().types;
}

MessagePtr NewMessage(const Descriptor& type) {
    return MessagePtr(google::protobuf::MessageFactory::generated_factory()->GetPrototype(&type)->New());
}

MessagePtr NewMessage(int id) {
    const Descriptor* type = MessageType(id);
    return type ? NewMessage(*type) : nullptr;
}

bool EncodeMessage(const Message& message, std::string& out) {
    if (message.IsInitialized()) return message.AppendPartialToString(&out);
    std::unique_ptr<Message> whole(message.New());
    whole->CopyFrom(message);
    SetRequired(*whole);
    return whole->AppendPartialToString(&out);
}

bool DecodeInto(Message& message, std::string_view bytes) {
    if (!message.ParsePartialFromArray(bytes.data(), static_cast<int>(bytes.size()))) return false;
    return HasOnlyKnownValues(message);
}

MessagePtr DecodeMessage(int id, std::string_view bytes) {
    MessagePtr message = NewMessage(id);
    return message && DecodeInto(*message, bytes) ? message : nullptr;
}

}  // namespace Orvane
