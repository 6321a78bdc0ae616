/*
 * Moves JSON values into the fields that a kind names through its EachField, which calls the
 * reader once per field. The field's type picks the Read overload, and parts, lists and maps lead
 * back into the reader. The Register templates at the end tie a kind's name to code that makes the
 * object and fills it this way.
 */
#pragma once

#include <map>
#include <nlohmann/json.hpp>
#include <string>
#include <string_view>
#include <vector>

#include "platform/clip.h"
#include "platform/geometry.h"
#include "platform/log.h"
#include "platform/scene_object.h"

namespace Orvane {

/// Fills the public fields of a content kind from its file. A missing field keeps its default; one that holds something
/// else than it should is named in the log and keeps it, too.
class FieldReader {
public:
    /// References are paths below `root`.
    FieldReader(const nlohmann::json& values, std::string_view where, SceneObject* root = nullptr)
        : values(values), where(where), root(root) {}

    template <class T>
    void operator()(const char* name, T& field) {
        auto value = values.find(name);
        if (value == values.end() || value->is_null()) return;
        // Each field is caught by itself, so a bad one doesn't keep the others from being read.
        try {
            Read(*value, field);
        } catch (const std::exception&) {
            LogSystem::Error("{0}: {1} can not be {2}", where, name, value->dump());
        }
    }

private:
    using Json = nlohmann::json;

    template <class T>
    static void Read(const Json& value, T& field) {
        if constexpr (std::is_enum_v<T>) field = static_cast<T>(value.get<int>());
        else value.get_to(field);
    }
    /// A part with fields of its own.
    template <class T>
    requires requires(T& part, FieldReader& reader) { part.EachField(reader); }
    void Read(const Json& value, T& field) {
        // The part gets a reader of its own, so a bad field inside it costs only that field, not
        // the whole part.
        FieldReader reader(value, where, root);
        field.EachField(reader);
    }
    static void Read(const Json& value, Vec2& field) { field = {value.at(0), value.at(1)}; }
    static void Read(const Json& value, Vec3& field) {
        field = {value.at(0), value.at(1), value.size() > 2 ? value.at(2).get<float>() : 0};
    }
    static void Read(const Json& value, Rect& field) { field = {value.at(0), value.at(1), value.at(2), value.at(3)}; }
    static void Read(const Json& value, Color& field);
    template <class T>
    void Read(const Json& value, std::vector<T>& field) {
        // Built aside: when one element throws, the field still has its old list.
        std::vector<T> all(value.size());
        for (size_t i = 0; i < all.size(); ++i) {
            // A vector of bool has no real references to its elements, so they can't go through
            // Read.
            if constexpr (std::is_same_v<T, bool>) all[i] = value.at(i).get<bool>();
            else Read(value.at(i), all[i]);
        }
        field = std::move(all);
    }
    template <class T>
    void Read(const Json& value, std::map<std::string, T>& field) {
        // Entries go straight into the map, so defaults under other keys stay.
        for (const auto& [key, one] : value.items()) Read(one, field[key]);
    }
    /// An object, or its behaviour of that kind.
    template <class T>
    void Read(const Json& value, Ref<T>& field) {
        const auto& path = value.get_ref<const std::string&>();
        // An empty path means the root itself; without a root nothing is found.
        SceneObject* found = !root ? nullptr : path.empty() ? root : root->Find(path);
        if constexpr (std::is_same_v<T, SceneObject>) field = found;
        else field = found ? found->Get<T>() : nullptr;
        // Unlike other fields, a reference that leads nowhere has lost its default by now and is
        // null.
        if (!field) LogSystem::Error("{0}: there is nothing at \"{1}\"", where, path);
    }

    // Only referred to, like the text behind `where`, so both must outlive the reader.
    const Json& values;
    std::string_view where;
    SceneObject* root;
};

template <class T>
void Clip::Register(std::string kind) {
    // A later registration under the same name replaces the earlier one.
    Kinds().insert_or_assign(std::move(kind), Kind{[](FieldReader& reader) -> std::unique_ptr<Clip> {
                                 auto clip = std::make_unique<T>();
                                 // Kinds without fields are made just as they are.
                                 if constexpr (requires { clip->EachField(reader); }) clip->EachField(reader);
                                 return clip;
                             }});
}

template <class T>
void Behaviour::Register(std::string kind) {
    Register(std::move(kind), {[]() -> Ref<Behaviour> { return Make<T>(); },
                               [](Behaviour& made, FieldReader& reader) {
                                   // The cast holds only for an object of this very kind, as the
                                   // function beside it makes.
                                   if constexpr (requires(T & one) { one.EachField(reader); }) static_cast<T&>(made).EachField(reader);
                               }});
}

}  // namespace Orvane
