/*
 * Makes up content for message types it knows nothing about: it walks the descriptor and sets
 * fields through reflection, calling itself for messages inside messages. Values are drawn in
 * field order from the caller's generator, so the same type and generator state give the same
 * content.
 */
#pragma once

#include <google/protobuf/descriptor.h>
#include <google/protobuf/message.h>

#include <random>
#include <string>

namespace Orvane {

/// Fills every field of a message, lists with two entries, with values from a seeded source.
inline void FillMessage(google::protobuf::Message& message, std::mt19937_64& random, int depth = 0) {
    using google::protobuf::FieldDescriptor;
    using R = google::protobuf::Reflection;
    const auto& type = *message.GetDescriptor();
    const auto& reflection = *message.GetReflection();
    for (int i = 0; i < type.field_count(); ++i) {
        const FieldDescriptor* field = type.field(i);
        bool list = field->is_repeated();
        // Both pointers have the same signature, so one call serves single fields and lists; the
        // adder appends, hence two rounds below make two entries.
        auto set = [&](auto single, auto add, auto value) { (reflection.*(list ? add : single))(&message, field, value); };
        for (int entry = 0; entry < (list ? 2 : 1); ++entry) {
            switch (field->cpp_type()) {
                case FieldDescriptor::CPPTYPE_INT32: set(&R::SetInt32, &R::AddInt32, static_cast<int32_t>(random())); break;
                case FieldDescriptor::CPPTYPE_INT64: set(&R::SetInt64, &R::AddInt64, static_cast<int64_t>(random())); break;
                case FieldDescriptor::CPPTYPE_BOOL: set(&R::SetBool, &R::AddBool, random() % 2 == 0); break;
                // Eighths below 12500 fit a float exactly, as 99999 / 8 = 12499.875, so no
                // rounding creeps in.
                case FieldDescriptor::CPPTYPE_FLOAT: set(&R::SetFloat, &R::AddFloat, static_cast<float>(random() % 100000) / 8); break;
                case FieldDescriptor::CPPTYPE_DOUBLE: set(&R::SetDouble, &R::AddDouble, static_cast<double>(random() % 100000) / 8); break;
                case FieldDescriptor::CPPTYPE_STRING: {
                    size_t length = random() % 20;
                    std::string text(length, static_cast<char>('a' + random() % 26));
                    list ? reflection.AddString(&message, field, text) : reflection.SetString(&message, field, text);
                    break;
                }
                case FieldDescriptor::CPPTYPE_ENUM: {
                    const auto& type = *field->enum_type();
                    // Picked by position among the declared values, so gaps in their numbers do no
                    // harm.
                    const auto* value = type.value(static_cast<int>(random() % static_cast<size_t>(type.value_count())));
                    list ? reflection.AddEnum(&message, field, value) : reflection.SetEnum(&message, field, value);
                    break;
                }
                case FieldDescriptor::CPPTYPE_MESSAGE:
                    // Ends the recursion for types that contain themselves: messages at depth 6
                    // get no further messages. One list of its own type makes 2 + 4 + ... + 64 =
                    // 126 inner messages.
                    if (depth < 6)
                        FillMessage(*(list ? reflection.AddMessage(&message, field) : reflection.MutableMessage(&message, field)), random,
                                    depth + 1);
                    break;
                default: break;
            }
        }
    }
}

}  // namespace Orvane
