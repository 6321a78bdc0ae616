#pragma once

#include <memory>
#include <nlohmann/json_fwd.hpp>
#include <string>
#include <string_view>

#include "platform/scene_object.h"

namespace Orvane {

/// What scene objects are copied from: a tree of objects with their behaviours, as the content describes it.
class ObjectTemplate final : public RefCounted {
public:
    /// None, with a log line, when the text is damaged.
    static Ref<ObjectTemplate> FromText(std::string name, std::string_view text);
    /// The content file "<path>.json", read at every call. None, with a log line, when it is missing or damaged.
    static Ref<ObjectTemplate> Load(const std::string& path);

    const std::string& Name() const { return name; }
    Vec3 Position() const;
    Vec3 Scale() const;
    /// A new object, ready: all its behaviours have been created.
    Ref<SceneObject> Copy(SceneObject* parent = nullptr) const;

private:
    explicit ObjectTemplate(std::string name);
    ~ObjectTemplate() override;
    struct Builder;

    std::string name;
    std::unique_ptr<nlohmann::json> root;
};

}  // namespace Orvane
