#include "toolkit/package.h"

#include <algorithm>

#include "platform/content.h"
#include "platform/log.h"
#include "toolkit/button.h"
#include "toolkit/combo_box.h"
#include "toolkit/component.h"
#include "toolkit/graph.h"
#include "toolkit/group.h"
#include "toolkit/image.h"
#include "toolkit/list.h"
#include "toolkit/loader.h"
#include "toolkit/progress_bar.h"
#include "toolkit/slider.h"
#include "toolkit/text_field.h"
#include "toolkit/text_input.h"

namespace Orvane {

std::function<std::string(const std::string&)> Package::localize;

namespace {

std::map<std::string, std::unique_ptr<Package>, std::less<>>& Packages() {
    static std::map<std::string, std::unique_ptr<Package>, std::less<>> all;
    return all;
}

std::map<std::string, Package::Creator, std::less<>>& Bindings() {
    static std::map<std::string, Package::Creator, std::less<>> all;
    return all;
}

std::string Lower(std::string_view text) {
    std::string lower(text);
    std::ranges::transform(lower, lower.begin(), [](unsigned char c) { return std::tolower(c); });
    return lower;
}

size_t LineOf(std::string_view text, size_t position) {
    return 1 + static_cast<size_t>(std::ranges::count(text.substr(0, std::min(position, text.size())), '\n'));
}

template <class T>
Package::Kind Plain() {
    return [](const nlohmann::json&, Package&) { return Ref<Object>(new T()); };
}

std::map<std::string, Package::Kind, std::less<>>& Kinds() {
    static std::map<std::string, Package::Kind, std::less<>> all = {
        {"image", Plain<Image>()},     {"text", Plain<TextField>()},  {"rich", Plain<RichText>()},
        {"input", Plain<TextInput>()}, {"loader", Plain<Loader>()},   {"graph", Plain<Graph>()},
        {"group", Plain<Group>()},     {"list", Plain<List>()},
    };
    return all;
}

Ref<Component> CreateExtension(const std::string& kind) {
    if (kind == "button") return new Button();
    if (kind == "label") return new Label();
    if (kind == "combo") return new ComboBox();
    if (kind == "progress") return new ProgressBar();
    if (kind == "slider") return new Slider();
    return kind.empty() || kind == "component" ? new Component() : nullptr;
}

/// Builds the tree, and remembers where the text stopped making sense.
struct PartialReader : nlohmann::detail::json_sax_dom_parser<nlohmann::json> {
    using Base = nlohmann::detail::json_sax_dom_parser<nlohmann::json>;
    explicit PartialReader(nlohmann::json& root) : Base(root, false) {}
    template <class Failure>
    bool parse_error(size_t position, const std::string& token, const Failure& failure) {
        failedAt = position;
        why = failure.what();
        return Base::parse_error(position, token, failure);
    }
    size_t failedAt = std::string::npos;
    std::string why;
};

/// Components that are being built now; one that needs itself would never end.
std::vector<const nlohmann::json*> building;

}  // namespace

const Ref<Texture>& PackageItem::Picture() {
    if (tried || file.empty()) return texture;
    tried = true;
    auto bytes = ContentSource::Current().Read(file);
    if (bytes) texture = Texture::FromFile(*bytes);
    if (!texture) LogSystem::Error("the picture {0} is missing or broken", file);
    return texture;
}

Package* Package::Add(const std::string& path) {
    return Add(path, "");
}

Package* Package::Add(const std::string& path, const std::string& languagePath) {
    std::string name = path.substr(path.rfind('/') + 1);
    if (Package* known = Find(name)) return known;
    auto package = std::make_unique<Package>();
    package->name = name;
    if (!package->Read(path, languagePath)) return nullptr;
    return (Packages()[name] = std::move(package)).get();
}

bool Package::Read(const std::string& path, const std::string& languagePath) {
    ContentSource& content = ContentSource::Current();
    std::optional<std::string> text;
    for (const std::string& candidate : {languagePath, path}) {
        if (candidate.empty()) continue;
        pictureFolders.push_back(candidate + "/");
        if (!text && (text = content.Read(candidate + "/package.json"))) file = candidate + "/package.json";
    }
    if (!text) {
        LogSystem::Error("the package {0} is not in the content", path);
        return false;
    }
    // A package that is cut off or broken somewhere keeps what stands before that place.
    PartialReader reader(source);
    nlohmann::json::sax_parse(*text, &reader, nlohmann::json::input_format_t::json, true, true);
    if (reader.failedAt != std::string::npos)
        LogSystem::Error("{0}:{1}: {2}", file, LineOf(*text, reader.failedAt), reader.why);
    if (!source.is_object()) return false;
    AddItems();
    return true;
}

void Package::AddItems() {
    id = source.value("id", "");
    auto described = source.find("components");
    if (described != source.end() && described->is_object())
        for (auto& [item, description] : described->items())
            if (description.is_object())
                components[Lower(item)] = {item, description.value("id", ""), this, &description, "", {}, false, nullptr, false};
    described = source.find("pictures");
    if (described == source.end() || !described->is_object()) return;
    for (auto& [item, description] : described->items()) {
        PackageItem* known = Picture(Lower(item), item);
        if (!known || !description.is_object()) continue;
        known->id = description.value("id", "");
        known->tile = description.value("tile", false);
        if (auto slice = description.find("slice"); slice != description.end()) {
            if (slice->is_number()) {
                float all = slice->get<float>();
                known->slice = {all, all, all, all};
            } else if (slice->is_array() && slice->size() == 4) {
                known->slice = {(*slice)[0], (*slice)[1], (*slice)[2], (*slice)[3]};
            }
        }
    }
}

PackageItem* Package::Item(std::string_view item, bool component) {
    std::string key = Lower(item);
    auto found = components.find(key);
    PackageItem* made = found == components.end() ? nullptr : &found->second;
    if (made && component) return made;
    PackageItem* picture = Picture(key, item);
    return picture ? picture : made;
}

PackageItem* Package::Picture(const std::string& key, std::string_view item) {
    if (auto found = pictures.find(key); found != pictures.end()) return &found->second;
    // Pictures needn't be listed: a file of that name will do.
    for (const std::string& folderOfPictures : pictureFolders) {
        std::string picture = folderOfPictures + std::string(item) + ".png";
        if (ContentSource::Current().Has(picture))
            return &(pictures[key] = {std::string(item), "", this, nullptr, picture, {}, false, nullptr, false});
    }
    return nullptr;
}

Package* Package::Find(std::string_view name) {
    auto found = Packages().find(name);
    return found == Packages().end() ? nullptr : found->second.get();
}

void Package::Remove(std::string_view name) {
    auto found = Packages().find(name);
    if (found == Packages().end()) return;
    for (auto& [key, item] : found->second->pictures)
        if (item.texture) item.texture->Dispose();
    Packages().erase(found);
    Object::Redraw();
}

void Package::RemoveAll() {
    while (!Packages().empty()) Remove(std::string(Packages().begin()->first));
}

std::string Package::ItemUrl(std::string_view package, std::string_view item) {
    Package* found = Find(package);
    PackageItem* known = found ? found->Item(item) : nullptr;
    return known ? "ui://" + found->name + "/" + known->name : std::string();
}

PackageItem* Package::FindItem(std::string_view url, bool component) {
    constexpr std::string_view scheme = "ui://";
    if (!url.starts_with(scheme)) return nullptr;
    url.remove_prefix(scheme.size());
    if (size_t slash = url.find('/'); slash != url.npos) {
        Package* package = Find(url.substr(0, slash));
        return package ? package->Item(url.substr(slash + 1), component) : nullptr;
    }
    for (auto& [name, package] : Packages()) {
        if (package->id.empty() || !url.starts_with(package->id)) continue;
        for (auto* all : {&package->components, &package->pictures})
            for (auto& [key, item] : *all)
                if (!item.id.empty() && url.substr(package->id.size()) == item.id) return &item;
    }
    return nullptr;
}

Ref<Object> Package::CreateObject(std::string_view package, std::string_view component) {
    Package* found = Find(package);
    PackageItem* item = found ? found->Item(component, true) : nullptr;
    return item ? found->Create(*item) : nullptr;
}

Ref<Object> Package::CreateObject(std::string_view url) {
    PackageItem* item = FindItem(url, true);
    return item ? item->package->Create(*item) : nullptr;
}

void Package::Bind(std::string_view url, Creator creator) {
    Bindings()[Lower(url)] = std::move(creator);
}

void Package::ClearBindings() {
    Bindings().clear();
}

void Package::AddKind(std::string key, Kind kind) {
    Kinds()[std::move(key)] = std::move(kind);
}

Ref<Object> Package::Create(PackageItem& item) {
    if (!item.component) {
        Ref<Image> image = new Image();
        image->item = &item;
        image->SetIcon("ui://" + name + "/" + item.name);
        return image;
    }
    if (std::ranges::find(building, item.component) != building.end()) {
        Complain("the component " + item.name + " needs itself", item.name);
        return nullptr;
    }
    Ref<Component> made;
    auto bound = Bindings().find(Lower("ui://" + name + "/" + item.name));
    if (bound != Bindings().end() && bound->second) made = bound->second();
    if (!made) made = CreateExtension(item.component->value("kind", ""));
    if (!made) {
        Complain("there is no kind " + item.component->value("kind", ""), item.component->value("kind", ""));
        made = new Component();
    }
    made->item = &item;
    building.push_back(item.component);
    made->Build(*item.component, *this);
    building.pop_back();
    made->OnConstruct();
    return made;
}

Ref<Object> Package::CreateChild(const nlohmann::json& node) {
    if (!node.is_object()) {
        Complain("a child is no object", node.dump());
        return nullptr;
    }
    Ref<Object> child;
    const std::string* kind = nullptr;
    if (auto component = node.find("component"); component != node.end()) {
        if (component->is_object()) {
            Ref<Component> made = CreateExtension(component->value("kind", ""));
            if (!made) made = new Component();
            made->Build(*component, *this);
            made->OnConstruct();
            child = made;
        } else {
            std::string reference = component->is_string() ? component->get<std::string>() : "";
            child = CreateObject(Resolve(reference));
            if (!child) {
                Complain("there is no component " + reference, reference);
                child = new Component();
            }
        }
    } else {
        for (auto entry = node.begin(); entry != node.end() && !child; ++entry)
            if (auto known = Kinds().find(entry.key()); known != Kinds().end()) {
                kind = &known->first;
                child = known->second(*entry, *this);
            }
    }
    if (!child) {
        Complain("a child has no known kind", node.value("name", node.begin() == node.end() ? "" : node.begin().key()));
        return nullptr;
    }
    try {
        child->Setup(node, *this);
    } catch (const nlohmann::json::exception& failure) {
        Complain(failure.what(), node.value("name", kind ? *kind : "component"));
    }
    return child;
}

std::string Package::Resolve(const std::string& reference) const {
    return reference.empty() || reference.starts_with("ui://") ? reference : "ui://" + name + "/" + reference;
}

void Package::Complain(const std::string& what, const std::string& about) const {
    auto text = ContentSource::Current().Read(file);
    size_t position = text && !about.empty() ? text->find("\"" + about + "\"") : std::string::npos;
    LogSystem::Error("{0}:{1}: {2}", file, position == std::string::npos ? 0 : LineOf(*text, position), what);
}

namespace layout {

Vec2 ReadVec2(const nlohmann::json& value, Vec2 otherwise) {
    if (value.is_number()) return {value.get<float>(), value.get<float>()};
    return value.is_array() && value.size() >= 2 ? Vec2{value[0].get<float>(), value[1].get<float>()} : otherwise;
}

Color ReadColor(const nlohmann::json& value, Color otherwise) {
    if (!value.is_string()) return otherwise;
    const std::string& text = value.get_ref<const std::string&>();
    if ((text.size() != 7 && text.size() != 9) || text[0] != '#') return otherwise;
    auto channel = [&](size_t at) { return static_cast<uint8_t>(std::strtoul(text.substr(at, 2).c_str(), nullptr, 16)); };
    return {channel(1), channel(3), channel(5), text.size() == 9 ? channel(7) : uint8_t(255)};
}

}  // namespace layout

}  // namespace Orvane
