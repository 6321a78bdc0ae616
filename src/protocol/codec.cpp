/*
 * Turns protobuf messages into bytes and back, and finds their types by number or name. The
 * lookups share one registry, built on first use from the compiled-in schemas and not changed
 * afterwards. Decoding creates an empty message of the type, parses it, parses it again with
 * joined payloads if a battle message came in pieces, and finally refuses undeclared enumeration
 * values. Encoding fills in unset required fields on a copy, so the caller's message stays as it
 * was.
 */
#include "protocol/codec.h"

#include <google/protobuf/descriptor.h>
#include <google/protobuf/io/coded_stream.h>
#include <google/protobuf/unknown_field_set.h>
#include <google/protobuf/wire_format_lite.h>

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
// Only types of this package get the second look for split payloads in DecodeInto.
constexpr std::string_view battlePackage = "Orvane.GameBattleMsg";

struct Registry {
    std::vector<const google::protobuf::FileDescriptor*> files;
    std::vector<std::pair<int, const Descriptor*>> types;
    std::unordered_map<int, const Descriptor*> byId;
    std::unordered_map<std::string_view, const Descriptor*> byName;

    // One message per schema file is enough to reach the file and with it all its other messages.
    // A second one from the same file would enter its types twice in the sorted list.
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
            files.push_back(any->file());
        for (const auto* file : files) Add(*file);
        std::ranges::sort(types);
    }
    void Add(const google::protobuf::FileDescriptor& file) {
        for (int i = 0; i < file.message_type_count(); ++i) {
            const Descriptor* type = file.message_type(i);
            // The key is the short name without the package, and it points into the descriptor,
            // which lives as long as the program. When two files use the same name, emplace keeps
            // the one from the earlier file.
            byName.emplace(type->name(), type);
            int id = MessageIdOf(*type);
            // Records without a number and the unregistered ones can still be found by name.
            if (id == 0 || std::ranges::count(unregistered, id)) continue;
            types.emplace_back(id, type);
            byId.emplace(id, type);
        }
    }
};

// Built at the first call rather than at start-up, when the generated descriptors of other files
// might not be ready yet.
const Registry& registry() {
    static const Registry all;
    return all;
}

/// Calls `visit` for every message inside this one that is set, until one says no.
template <class Visit>
bool EachInner(const Message& message, Visit visit) {
    const Descriptor& type = *message.GetDescriptor();
    const Reflection& reflection = *message.GetReflection();
    for (int i = 0; i < type.field_count(); ++i) {
        const FieldDescriptor* field = type.field(i);
        if (field->cpp_type() != FieldDescriptor::CPPTYPE_MESSAGE) continue;
        // Repeated fields need their own branch, since reflection's HasField doesn't accept them.
        if (field->is_repeated()) {
            for (int entry = 0; entry < reflection.FieldSize(message, field); ++entry)
                if (!visit(reflection.GetRepeatedMessage(message, field, entry))) return false;
        } else if (reflection.HasField(message, field) && !visit(reflection.GetMessage(message, field))) {
            return false;
        }
    }
    return true;
}

/// A number that its enumeration doesn't know ends up among the unknown fields, under a number that the type declares.
bool HasOnlyKnownValues(const Message& message) {
    // If field 3 is an enumeration and 9 isn't one of its values, the 9 is kept as unknown field
    // 3. The type declares 3, so the message is refused. Field numbers that the type doesn't
    // declare pass, which lets a peer with a newer schema add fields.
    const auto& unknown = message.GetReflection()->GetUnknownFields(message);
    for (int i = 0; i < unknown.field_count(); ++i)
        if (message.GetDescriptor()->FindFieldByNumber(unknown.field(i).number())) return false;
    return EachInner(message, HasOnlyKnownValues);
}

/// Whether a skill event's payload comes in several pieces; of those the runtime keeps only the last.
bool HasPieces(const Descriptor& type, google::protobuf::io::CodedInputStream& in) {
    using google::protobuf::internal::WireFormatLite;
    // Counts for one message, not for one field number: each nested message starts anew, and two
    // different bytes fields in the same message would also count as pieces.
    bool seen = false;
    while (uint32_t tag = in.ReadTag()) {
        const FieldDescriptor* field = WireFormatLite::GetTagWireType(tag) == WireFormatLite::WIRETYPE_LENGTH_DELIMITED
                                           ? type.FindFieldByNumber(WireFormatLite::GetTagFieldNumber(tag))
                                           : nullptr;
        // The exchange gives the old value, so the first bytes field only sets the flag and is
        // then skipped below; the second one answers.
        if (field && field->type() == FieldDescriptor::TYPE_BYTES && std::exchange(seen, true)) return true;
        if (field && field->type() == FieldDescriptor::TYPE_MESSAGE) {
            // The limit makes ReadTag return 0 at the end of the nested message, which ends the
            // inner loop; popping it lets the outer one go on.
            auto outer = in.ReadLengthAndPushLimit();
            if (HasPieces(*field->message_type(), in)) return true;
            in.PopLimit(outer);
        } else if (!WireFormatLite::SkipField(&in, tag)) {
            return false;
        }
    }
    return false;
}

// Rebuilds the bytes without parsing them into the type, because that would already lose the
// earlier pieces. Pieces "ab" and "cd" of field 2 with a field 1 between them become field 2 with
// "abcd", then field 1. Nested messages are rebuilt the same way, and all else is copied
// unchanged.
std::string JoinPieces(const Descriptor& type, const std::string& bytes) {
    using google::protobuf::UnknownField;
    google::protobuf::UnknownFieldSet pieces, joined;
    // Bytes that don't parse go back as they came.
    if (!pieces.ParseFromString(bytes)) return bytes;
    std::string* payload = nullptr;
    for (int i = 0; i < pieces.field_count(); ++i) {
        const UnknownField& piece = pieces.field(i);
        const FieldDescriptor* field = type.FindFieldByNumber(piece.number());
        if (!field || piece.type() != UnknownField::TYPE_LENGTH_DELIMITED) {
            joined.AddField(piece);
        } else if (field->type() == FieldDescriptor::TYPE_BYTES) {
            // The set holds this string by pointer, so it stays in place while more fields are
            // added behind it.
            if (!payload) payload = joined.AddLengthDelimited(piece.number());
            *payload += piece.length_delimited();
        } else if (const Descriptor* inner = field->message_type()) {
            joined.AddLengthDelimited(piece.number(), JoinPieces(*inner, piece.length_delimited()));
        } else {
            joined.AddField(piece);
        }
    }
    std::string whole;
    joined.SerializeToString(&whole);
    return whole;
}

// Setting a field to its default also marks it as present, and only then is it written. The
// function goes down into nested messages that are set, but doesn't create missing ones.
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
            // This kind covers both string and bytes fields.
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
    // For a type without the option this gives the option's default; the registry takes 0 as
    // having no number.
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
    // Unregistered types show up as their number too, since this lookup goes by number.
    return type ? type->name() : std::to_string(id);
}

const std::vector<std::pair<int, const Descriptor*>>& MessageTypes() {
    return registry().types;
}

const std::vector<const google::protobuf::FileDescriptor*>& MessageSchemas() {
    return registry().files;
}

MessagePtr NewMessage(const Descriptor& type) {
    // The generated factory knows only compiled-in types; a descriptor built at run time has no
    // prototype there.
    return MessagePtr(google::protobuf::MessageFactory::generated_factory()->GetPrototype(&type)->New());
}

MessagePtr NewMessage(int id) {
    const Descriptor* type = MessageType(id);
    return type ? NewMessage(*type) : nullptr;
}

bool EncodeMessage(const Message& message, std::string& out) {
    // The usual case needs no copy. Whatever out already holds is kept in front of the new bytes.
    if (message.IsInitialized()) return message.AppendPartialToString(&out);
    std::unique_ptr<Message> whole(message.New());
    whole->CopyFrom(message);
    SetRequired(*whole);
    return whole->AppendPartialToString(&out);
}

bool DecodeInto(Message& message, std::string_view bytes) {
    // A partial parse accepts missing required fields and fails only on broken bytes. After a
    // false result the message may already be partly filled.
    if (!message.ParsePartialFromArray(bytes.data(), static_cast<int>(bytes.size()))) return false;
    const Descriptor& type = *message.GetDescriptor();
    if (type.file()->package() == battlePackage) {
        google::protobuf::io::CodedInputStream in(reinterpret_cast<const uint8_t*>(bytes.data()), static_cast<int>(bytes.size()));
        // The walk over the raw bytes spares ordinary messages the rebuild. The second parse
        // clears the message first, so nothing of the first one remains.
        if (HasPieces(type, in)) message.ParsePartialFromString(JoinPieces(type, std::string(bytes)));
    }
    // Runs last, so that it judges the message as the caller will get it.
    return HasOnlyKnownValues(message);
}

MessagePtr DecodeMessage(int id, std::string_view bytes) {
    MessagePtr message = NewMessage(id);
    return message && DecodeInto(*message, bytes) ? message : nullptr;
}

}  // namespace Orvane
