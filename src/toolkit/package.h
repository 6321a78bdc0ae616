#pragma once

#include <algorithm>
#include <array>
#include <functional>
#include <map>
#include <memory>
#include <nlohmann/json.hpp>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "toolkit/object.h"

namespace Orvane {

class Component;

/// One thing in a package: a picture or a component. What was made from it keeps it when the package goes.
class PackageItem final : public RefCounted {
public:
    PackageItem(Package& package, std::string name);

    const std::string name, url;
    std::string id;                             ///< for addresses by id
    Package* package;                           ///< none once that has been removed
    const nlohmann::json* component = nullptr;  ///< its description; none for pictures
    std::string file;                           ///< a picture's path in the content
    Rect slice;                                 ///< borders left, top, right, bottom that keep their size when the picture is stretched
    bool tile = false;                          ///< repeated instead of stretched

    /// Loaded when it is first asked for; none when the file is missing or broken.
    const Ref<Texture>& Picture();

private:
    friend class Package;
    Ref<Texture> texture;  ///< as far as loaded
    bool tried = false;
};

/// A set of layouts and pictures, read from one text file and the pictures beside it. The format is described in
/// ARCHITECTURE.md.
class Package {
public:
    /// Reads the package in this folder of the content ("UIRes/Login"), or says what is wrong with it.
    static Package* Add(const std::string& path);
    /// With a variant for a language: its folder comes first, the common one serves for what it lacks.
    static Package* Add(const std::string& path, const std::string& languagePath);
    static bool Has(std::string_view name) { return Find(name) != nullptr; }
    static Package* Find(std::string_view name);
    /// Its pictures are gone; what still shows them draws nothing.
    static void Remove(std::string_view name);
    static void RemoveAll();

    /// None when there is no such package or component.
    static Ref<Object> CreateObject(std::string_view package, std::string_view component);
    static Ref<Object> CreateObject(std::string_view url);
    /// "ui://Package/Item", or an empty text when there is no such one.
    static std::string ItemUrl(std::string_view package, std::string_view item);
    /// By "ui://Package/Item" or "ui://" and both ids.
    static PackageItem* FindItem(std::string_view url, bool component = false);

    /// Objects made of this component are of this class from now on; none makes it a plain one again.
    using Creator = std::function<Ref<Component>()>;
    static void Bind(std::string_view url, Creator creator);
    template <class T>
    static void Bind(std::string_view url) {
        Bind(url, [] { return Ref<Component>(new T()); });
    }
    /// Before all classes, whenever those are bound: for scripts that take a component's place.
    static void BindFirst(std::string_view url, Creator creator);
    static void ClearBindings();
    /// Gets each component of a bound class with the call that ends its making, and makes that call.
    static std::function<void(Component& made, const std::function<void()>& finish)> construct;

    /// Texts in layouts that begin with "@" are keys; this gives the words.
    static std::function<std::string(const std::string& key)> localize;
    static std::string Words(const std::string& text) {
        return localize && text.size() > 1 && text[0] == '@' ? localize(text.substr(1)) : text;
    }

    /// Keys of a child's line that are no properties of the child itself.
    static bool KnowsKey(std::string_view key);

    const std::string& Name() const { return name; }
    std::vector<std::string> Components() const;
    /// A picture and a component may share a name; `component` says which one comes first.
    PackageItem* Item(std::string_view item, bool component = false);
    Ref<Object> Create(PackageItem& item);
    /// An object from a layout's line; none after a log line when it can't be made.
    Ref<Object> CreateChild(const nlohmann::json& node);
    /// "Item" of this package, or a whole address.
    std::string Resolve(const std::string& reference) const;
    /// A log line that names the package's file, and the line where `about` stands in the node that is being read.
    void Complain(const std::string& what, const std::string& about) const;
    void Complain(const std::string& what, const nlohmann::json& node, const std::string& about) const;
    /// Complains of every other key in the node, as nobody reads it.
    void Expect(const nlohmann::json& given, const auto& keys) const {
        if (given.is_object())
            for (auto& [key, value] : given.items())
                if (std::ranges::find(keys, key) == std::end(keys)) Complain("nothing here has " + key, given, key);
    }
    /// Reads a part of a node. Values that make no sense give a log line, and the rest goes on.
    template <class Read>
    void Try(const std::string& key, Read&& read) const {
        try {
            read();
        } catch (const nlohmann::json::exception& failure) {
            Complain(failure.what(), key);
        }
    }

private:
    /// The node that is being read, for complaints.
    struct Reading {
        Reading(Package& package, const nlohmann::json& node) : package(package), before(std::exchange(package.node, &node)) {}
        ~Reading() { package.node = before; }
        Package& package;
        const nlohmann::json* before;
    };
    bool Read(const std::string& path, const std::string& languagePath);
    void AddItems();
    PackageItem* Picture(const std::string& key, std::string_view item);
    Ref<Component> BuildComponent(const nlohmann::json& description, PackageItem* item);

    std::string name, id, file;
    std::vector<std::string> pictureFolders;
    nlohmann::json source;
    const nlohmann::json* node = &source;
    std::unordered_map<const void*, int> lines;                                 ///< where each object of the source begins
    std::map<std::string, Ref<PackageItem>, std::less<>> components, pictures;  ///< by name in lower case
};

/// The short forms that layouts use.
namespace layout {
Vec2 ReadVec2(const nlohmann::json& value, Vec2 otherwise = {});
/// "#rrggbb" or "#rrggbbaa".
Color ReadColor(const nlohmann::json& value, Color otherwise = {});
}  // namespace layout

}  // namespace Orvane
