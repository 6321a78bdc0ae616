/*
 * Keeps a tree of objects as JSON and builds scene objects from it. Each Copy walks the JSON anew
 * with a Builder, which collects the behaviours together with their values. The order of the steps
 * matters: the whole tree is made, its root joins the scene, the fields are read, the behaviours
 * are created, and at last the active state is passed on.
 */
#include "platform/object_template.h"

#include "platform/content.h"
#include "platform/field_reader.h"
#include "platform/scene.h"

namespace Orvane {
namespace {

using Json = nlohmann::json;

// A list of two numbers keeps the z of the fallback: a scale of [2, 3] gives 2, 3, 1. A shorter
// list throws.
Vec3 ReadVec3(const Json& values, const char* name, Vec3 otherwise) {
    auto found = values.find(name);
    if (found == values.end()) return otherwise;
    return {found->at(0), found->at(1), found->size() > 2 ? found->at(2).get<float>() : otherwise.z};
}

Vec3 ReadScale(const Json& values) {
    auto found = values.find("scale");
    // A single number scales x and y alike and leaves z at 1.
    if (found != values.end() && found->is_number()) {
        float all = *found;
        return {all, all, 1};
    }
    return ReadVec3(values, "scale", {1, 1, 1});
}

}  // namespace

/// Makes all objects and behaviours first, so that fields can refer to any of them; then the fields are read, and then
/// all is created, from the root down.
struct ObjectTemplate::Builder {
    const std::string& name;
    // The pointers lead into the template's JSON, which has to outlive the builder.
    std::vector<std::pair<Ref<Behaviour>, const Json*>> made;

    // An object's behaviours are listed before those of its children; Read and the creation later
    // follow this order.
    Ref<SceneObject> Make(const Json& values, SceneObject* parent) {
        Ref<SceneObject> object = new SceneObject();
        object->name = values.value("name", "");
        object->parent = parent;
        object->activeSelf = values.value("active", true);
        object->position = ReadVec3(values, "at", {});
        object->scale = ReadScale(values);
        if (auto turn = values.find("turn"); turn != values.end())
            object->rotation = turn->is_number() ? Vec3{0, 0, *turn} : ReadVec3(values, "turn", {});
        if (auto all = values.find("does"); all != values.end())
            for (const Json& one : *all) AddBehaviour(one, *object);
        if (auto all = values.find("children"); all != values.end())
            for (const Json& one : *all) object->children.push_back(Make(one, object.Get()));
        return object;
    }

    void AddBehaviour(const Json& values, SceneObject& object) {
        const auto& kind = values.at("kind").get_ref<const std::string&>();
        const Behaviour::Kind* known = Behaviour::Find(kind);
        // An unknown kind costs only this behaviour, while a missing one throws and ends the whole
        // copy.
        if (!known) {
            LogSystem::Error("{0}: there is no kind {1}", name, kind);
            return;
        }
        Ref<Behaviour> behaviour = known->make();
        behaviour->owner = &object;
        behaviour->enabled = values.value("enabled", true);
        object.behaviours.push_back(behaviour);
        made.emplace_back(std::move(behaviour), &values);
    }

    void Read(SceneObject& root) {
        for (const auto& [behaviour, values] : made) {
            FieldReader reader(*values, name, &root);
            // Find can't fail here, because only behaviours of a known kind were listed.
            Behaviour::Find(values->at("kind").get_ref<const std::string&>())->read(*behaviour, reader);
        }
    }
};

ObjectTemplate::ObjectTemplate(std::string name) : name(std::move(name)), root(std::make_unique<Json>()) {}
ObjectTemplate::~ObjectTemplate() = default;

Ref<ObjectTemplate> ObjectTemplate::FromText(std::string name, std::string_view text) {
    Ref<ObjectTemplate> made = new ObjectTemplate(std::move(name));
    *made->root = Json::parse(text, nullptr, false, true);
    // Damaged text doesn't throw in this parse but gives a value that is no object, so it ends in
    // the same log line as a bare list or number. Comments in the text are allowed.
    if (made->root->is_object()) return made;
    LogSystem::Error("the object {0} is damaged", made->name);
    return nullptr;
}

Ref<ObjectTemplate> ObjectTemplate::Load(const std::string& path) {
    auto text = ContentSource::Current().Read(path + ".json");
    if (text) return FromText(path, *text);
    LogSystem::Error("there is no object {0}", path);
    return nullptr;
}

Vec3 ObjectTemplate::Position() const {
    return ReadVec3(*root, "at", {});
}

Vec3 ObjectTemplate::Scale() const {
    return ReadScale(*root);
}

Ref<SceneObject> ObjectTemplate::Copy(SceneObject* parent) const {
    Builder builder{name, {}};
    Ref<SceneObject> object;
    try {
        // Made without a parent at first, so a failure here leaves the scene untouched.
        object = builder.Make(*root, nullptr);
    } catch (const Json::exception& failure) {
        LogSystem::Error("the object {0} is damaged: {1}", name, failure.what());
        return nullptr;
    }
    // The last part of the path serves as the name: "menu/Title" gives "Title", and a name without
    // a slash stays whole.
    if (object->name.empty()) object->name = name.substr(name.rfind('/') + 1);
    // A parent that is no longer alive counts as none, and the object joins the roots.
    if (parent && !parent->IsAlive()) parent = nullptr;
    object->parent = parent;
    (parent ? parent->children : Scene::roots).push_back(object);
    builder.Read(*object);
    // Runs only after all fields have been read, so a behaviour finds the others filled in.
    for (const auto& [behaviour, values] : builder.made) behaviour->Create();
    object->Follow(!object->parent || object->parent->active);
    Scene::Redraw();
    return object;
}

}  // namespace Orvane
