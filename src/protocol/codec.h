#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace google::protobuf {
class Descriptor;
class FileDescriptor;
class Message;
}  // namespace google::protobuf

namespace Orvane {

using MessagePtr = std::shared_ptr<google::protobuf::Message>;

/// The number under which a message travels; 0 for records that only travel inside others.
int MessageId(const google::protobuf::Message& message);
int MessageIdOf(const google::protobuf::Descriptor& type);
/// The type that travels under a number, or none.
const google::protobuf::Descriptor* MessageType(int id);
const google::protobuf::Descriptor* MessageType(std::string_view name);
/// For logs: the type's name, or the number.
std::string MessageName(int id);
/// All types that travel by themselves, by number.
const std::vector<std::pair<int, const google::protobuf::Descriptor*>>& MessageTypes();

/// The files that declare them, with the records and enumerations that they use.
const std::vector<const google::protobuf::FileDescriptor*>& MessageSchemas();

MessagePtr NewMessage(int id);
MessagePtr NewMessage(const google::protobuf::Descriptor& type);

/// Appends the message's bytes. Required fields that are unset go out with their default.
bool EncodeMessage(const google::protobuf::Message& message, std::string& out);

/// None when no type has this number or the bytes are broken. Missing required fields are fine; a number that an
/// enumeration doesn't declare is not.
MessagePtr DecodeMessage(int id, std::string_view bytes);
bool DecodeInto(google::protobuf::Message& message, std::string_view bytes);

}  // namespace Orvane
