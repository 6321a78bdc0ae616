/*
 * Turns package folders into JSON trees and builds objects from them. Add reads a package.json,
 * keeps the parsed tree as source and makes items that point into it, so the tree must stay
 * unchanged while the package is loaded. Creation goes from a url through FindItem to Create and
 * BuildComponent, and CreateChild leads back there for components inside components. The package
 * registry, the bindings and the list of components under construction are shared between
 * packages. A package must be added before its urls resolve, and a binding affects only components
 * built after it.
 */
#include "toolkit/package.h"

#include <algorithm>
#include <set>

#include "platform/content.h"
#include "platform/log.h"
#include "toolkit/button.h"
#include "toolkit/combo_box.h"
#include "toolkit/component.h"
#include "toolkit/graph.h"
#include "toolkit/group.h"
#include "toolkit/image.h"
#include "toolkit/link_text.h"
#include "toolkit/list.h"
#include "toolkit/loader.h"
#include "toolkit/progress_bar.h"
#include "toolkit/slider.h"
#include "toolkit/text_field.h"
#include "toolkit/text_input.h"

namespace Orvane {

std::function<std::string(const std::string&)> Package::localize;
std::function<void(Component&, const std::function<void()>&)> Package::construct;

namespace {

// A static inside a function exists from the first call on, so code that runs during static
// initialization can use it already. The packages are held by pointer because their items keep the
// package's address.
std::map<std::string, std::unique_ptr<Package>, std::less<>>& Packages() {
    static std::map<std::string, std::unique_ptr<Package>, std::less<>> all;
    return all;
}

// BuildComponent asks first, then usual, and takes the first object it gets; a creator may return
// null to pass.
struct Binding {
    Package::Creator first, usual;
};
std::map<std::string, Binding, std::less<>>& Bindings() {
    static std::map<std::string, Binding, std::less<>> all;
    return all;
}

// The cast to unsigned char matters: where char is signed, bytes above 127, as in UTF-8 names,
// would be negative, and tolower doesn't accept those.
std::string Lower(std::string_view text) {
    std::string lower(text);
    std::ranges::transform(lower, lower.begin(), [](unsigned char c) { return std::tolower(c); });
    return lower;
}

size_t LineOf(std::string_view text, size_t position) {
    return 1 + static_cast<size_t>(std::ranges::count(text.substr(0, std::min(position, text.size())), '\n'));
}

// Gives the constructors one common function type, so that the table below can hold them as plain
// pointers.
template <class T>
Ref<Object> Make() {
    return new T();
}

/// What a child can be, by its key in layouts.
const std::map<std::string, Ref<Object> (*)(), std::less<>> kinds = {
    {"image", Make<Image>}, {"text", Make<TextField>}, {"rich", Make<RichText>}, {"input", Make<TextInput>}, {"loader", Make<Loader>},
    {"graph", Make<Graph>}, {"group", Make<Group>},    {"list", Make<List>},     {"links", Make<LinkText>},
};

// No kind at all is normal and gives a plain component. Null is kept for an unknown name, so that
// BuildComponent can complain about it.
Ref<Component> CreateExtension(const std::string& kind) {
    if (kind == "button") return new Button();
    if (kind == "label") return new Label();
    if (kind == "combo") return new ComboBox();
    if (kind == "progress") return new ProgressBar();
    if (kind == "slider") return new Slider();
    return kind.empty() || kind == "component" ? new Component() : nullptr;
}

/// Counts the lines while the text is read.
struct LineCounter {
    using iterator_category = std::forward_iterator_tag;
    using value_type = char;
    using difference_type = std::ptrdiff_t;
    using pointer = const char*;
    using reference = const char&;

    reference operator*() const { return *at; }
    LineCounter& operator++() {
        *line += *at++ == '\n';
        return *this;
    }
    // Goes through the prefix form, so that a newline is counted once here too.
    LineCounter operator++(int) {
        LineCounter before = *this;
        ++*this;
        return before;
    }
    bool operator==(const LineCounter& other) const { return at == other.at; }

    const char* at = nullptr;
    // Shared by all copies of the iterator, since the parser works on copies. The count is right
    // only as long as the text is passed over once.
    int* line = nullptr;
};

/// Builds the tree of a package's text and takes down the line of each object. A text that breaks off leaves what stands
/// before that place.
class SourceReader final : public nlohmann::json_sax<nlohmann::json> {
public:
    SourceReader(nlohmann::json& root, std::unordered_map<const void*, int>& lines, const int& line)
        : root(root), lines(lines), line(line) {}

    // Stays empty when the text was read to its end.
    std::string failure;

    bool null() override { return Put(nullptr); }
    bool boolean(bool value) override { return Put(value); }
    bool number_integer(number_integer_t value) override { return Put(value); }
    bool number_unsigned(number_unsigned_t value) override { return Put(value); }
    bool number_float(number_float_t value, const string_t&) override { return Put(value); }
    bool string(string_t& value) override { return Put(std::move(value)); }
    bool binary(binary_t&) override { return true; }
    bool start_object(size_t) override {
        Open(nlohmann::json::object());
        // The key is the address of the object's content on the heap, not that of the json value:
        // values move when the array around them grows, the content doesn't. A copy of a node has
        // another address and so no line.
        lines[open.back()->get_ptr<nlohmann::json::object_t*>()] = line;
        return true;
    }
    bool key(string_t& value) override {
        name = std::move(value);
        return true;
    }
    bool start_array(size_t) override { return Open(nlohmann::json::array()); }
    bool end_object() override { return Close(); }
    bool end_array() override { return Close(); }
    bool parse_error(size_t, const std::string&, const nlohmann::detail::exception& problem) override {
        failure = problem.what();
        return false;
    }

private:
    // A value is hung into the tree as soon as it begins, not when it is complete, which is why a
    // broken text keeps its first part. The pointers in open stay good because an array grows only
    // after its previous element has been closed. A key that appears twice in an object keeps the
    // later value.
    nlohmann::json* Add(nlohmann::json value) {
        if (open.empty()) return &(root = std::move(value));
        nlohmann::json& above = *open.back();
        return &(above.is_array() ? above.emplace_back(std::move(value)) : above[name] = std::move(value));
    }
    // The pointer is never null, so this is true and the parser goes on.
    bool Put(nlohmann::json value) { return Add(std::move(value)); }
    bool Open(nlohmann::json value) {
        open.push_back(Add(std::move(value)));
        return true;
    }
    bool Close() {
        open.pop_back();
        return true;
    }

    nlohmann::json& root;
    std::unordered_map<const void*, int>& lines;
    // A reference to the running count, so each callback sees the line that the parser has
    // reached.
    const int& line;
    std::vector<nlohmann::json*> open;
    // One name is enough for all depths: a value is put under its key before keys further inside
    // overwrite the name.
    std::string name;
};

/// Components that are being built now; one that needs itself would never end.
std::vector<const nlohmann::json*> building;

}  // namespace

// The url reads the member, as newName has been moved from by then. So name must be declared
// before url in the class.
PackageItem::PackageItem(Package& package, std::string newName)
    : name(std::move(newName)), url("ui://" + package.Name() + "/" + name), package(&package) {}

const Ref<Texture>& PackageItem::Picture() {
    // Without a file, tried stays false, so a file set later is still read.
    if (tried || file.empty()) return texture;
    // Set before reading, so that a missing or broken picture is read and reported once and not at
    // each call.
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
    // "ui/Main" gives "Main". Without a slash rfind gives npos, which plus 1 is 0, so the whole
    // path is the name.
    std::string name = path.substr(path.rfind('/') + 1);
    // Only the last part of the path counts: a second path with the same ending gets the package
    // that is already loaded, whatever its language path.
    if (Package* known = Find(name)) return known;
    auto package = std::make_unique<Package>();
    package->name = name;
    // The package is registered only after it was read, so a failed one leaves no trace and can be
    // added again.
    if (!package->Read(path, languagePath)) return nullptr;
    return (Packages()[name] = std::move(package)).get();
}

bool Package::Read(const std::string& path, const std::string& languagePath) {
    ContentSource& content = ContentSource::Current();
    std::optional<std::string> text;
    // The language comes first. Its package.json replaces the other one as a whole, while pictures
    // are looked up one by one in both folders, so a language needs to bring only those that
    // differ.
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
    int line = 1;
    SourceReader reader(source, lines, line);
    // The last two arguments demand that nothing follows the JSON value and allow comments in the
    // text.
    nlohmann::json::sax_parse(LineCounter{text->data(), &line}, LineCounter{text->data() + text->size(), &line}, &reader,
                              nlohmann::json::input_format_t::json, true, true);
    if (!reader.failure.empty()) LogSystem::Error("{0}:{1}: {2}", file, line, reader.failure);
    // A text that broke off inside the outermost object still passes here, as that object is
    // already in the tree.
    if (!source.is_object()) return false;
    AddItems();
    return true;
}

void Package::AddItems() {
    Expect(source, std::array{"id", "pictures", "components"});
    Try("id", [&] { id = source.value("id", ""); });
    auto described = source.find("components");
    if (described != source.end() && described->is_object())
        for (auto& [item, description] : described->items())
            if (description.is_object()) {
                // Found by small letters, but the item keeps its written name. Of two names that
                // differ only in case, the one later in byte order wins: "button" replaces
                // "Button".
                Ref<PackageItem>& made = components[Lower(item)] = MakeRef<PackageItem>(*this, item);
                // Points into source and is also what BuildComponent recognizes a component by, so
                // a copy would not do.
                made->component = &description;
                Try("id", [&] { made->id = description.value("id", ""); });
            }
    described = source.find("pictures");
    if (described == source.end() || !described->is_object()) return;
    for (auto& [item, description] : described->items()) {
        // The list only describes pictures; an entry without a file is passed over.
        PackageItem* known = Picture(Lower(item), item);
        if (!known || !description.is_object()) continue;
        Reading reading(*this, description);
        Expect(description, std::array{"id", "slice", "tile"});
        Try(item, [&] {
            // The id and tile are set before slice, whose values may throw when there are fewer
            // than four or one is no number.
            known->id = description.value("id", "");
            known->tile = description.value("tile", false);
            auto slice = description.find("slice");
            if (slice == description.end()) return;
            if (slice->is_array()) {
                known->slice = {slice->at(0), slice->at(1), slice->at(2), slice->at(3)};
            } else {
                auto all = slice->get<float>();
                // A single 8 stands for 8, 8, 8, 8.
                known->slice = {all, all, all, all};
            }
        });
    }
}

std::vector<std::string> Package::Components() const {
    std::vector<std::string> names;
    for (const auto& [key, item] : components) names.push_back(item->name);
    return names;
}

// The flag only decides who goes first when a component and a picture share a name. Without it the
// picture wins; with it a picture is still returned when there is no such component.
PackageItem* Package::Item(std::string_view item, bool component) {
    std::string key = Lower(item);
    auto found = components.find(key);
    PackageItem* made = found == components.end() ? nullptr : found->second.Get();
    if (made && component) return made;
    PackageItem* picture = Picture(key, item);
    return picture ? picture : made;
}

// The key must be in small letters, the item as it was written. Folder goes before spelling and
// spelling before ending: for "Coin", de/Main/coin.jpg is taken before Main/Coin.png if de/Main/
// is the first folder. A find is kept under the key, a miss is searched again next time.
PackageItem* Package::Picture(const std::string& key, std::string_view item) {
    if (auto found = pictures.find(key); found != pictures.end()) return found->second.Get();
    // Pictures needn't be listed: a file of that name will do, as it is written or in small letters.
    for (const std::string& folderOfPictures : pictureFolders)
        for (const std::string& spelling : {std::string(item), key})
            for (const char* ending : {".png", ".jpg"}) {
                std::string picture = folderOfPictures + spelling + ending;
                if (!ContentSource::Current().Has(picture)) continue;
                // Named after the spelling that was found, so its url can differ in case from what
                // was asked for.
                Ref<PackageItem>& made = pictures[key] = MakeRef<PackageItem>(*this, spelling);
                made->file = picture;
                return made.Get();
            }
    return nullptr;
}

// Unlike item names, package names must match in case.
Package* Package::Find(std::string_view name) {
    auto found = Packages().find(name);
    return found == Packages().end() ? nullptr : found->second.get();
}

void Package::Remove(std::string_view name) {
    auto found = Packages().find(name);
    if (found == Packages().end()) return;
    for (auto* all : {&found->second->components, &found->second->pictures})
        for (auto& [key, item] : *all) {
            // Objects may still hold references to these items. They outlive the package, so their
            // pointers to it and into its tree are cleared before both go.
            if (item->texture) item->texture->Dispose();
            item->package = nullptr;
            item->component = nullptr;
        }
    Packages().erase(found);
    Object::Redraw();
}

// Starts from the beginning each time, since Remove erases the entry. The name is copied because
// the key goes with it.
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
        // Any text starts with an empty id, so packages without one are left out. One id may be
        // the beginning of another, so a package that has no such item doesn't end the search.
        if (package->id.empty() || !url.starts_with(package->id)) continue;
        for (auto* all : {&package->components, &package->pictures})
            for (auto& [key, item] : *all)
                if (!item->id.empty() && url.substr(package->id.size()) == item->id) return item.Get();
    }
    return nullptr;
}

Ref<Object> Package::CreateObject(std::string_view package, std::string_view component) {
    Package* found = Find(package);
    PackageItem* item = found ? found->Item(component, true) : nullptr;
    if (item) return found->Create(*item);
    if (found) LogSystem::Error("the package {0} has no component {1}", package, component);
    else LogSystem::Error("the package {0} isn't loaded, so {1} can't be made", package, component);
    return nullptr;
}

Ref<Object> Package::CreateObject(std::string_view url) {
    PackageItem* item = FindItem(url, true);
    // The item was found through a loaded package, so its pointer to that package is set. An
    // unknown url gives null without a message; the caller has to report it.
    return item ? item->package->Create(*item) : nullptr;
}

// The url must be of the form with names, in any case, since BuildComponent looks for the item's
// own url. Binding the same url again replaces the creator.
void Package::Bind(std::string_view url, Creator creator) {
    Bindings()[Lower(url)].usual = std::move(creator);
}

void Package::BindFirst(std::string_view url, Creator creator) {
    Bindings()[Lower(url)].first = std::move(creator);
}

void Package::ClearBindings() {
    Bindings().clear();
}

bool Package::KnowsKey(std::string_view key) {
    return key == "component" || key == "in" || kinds.contains(key);
}

Ref<Object> Package::Create(PackageItem& item) {
    // An item without a description is a picture and is shown by an image.
    if (item.component) return BuildComponent(*item.component, &item);
    Ref<Image> image = new Image();
    image->item = &item;
    image->SetIcon(item.url);
    return image;
}

Ref<Component> Package::BuildComponent(const nlohmann::json& description, PackageItem* item) {
    // Compares addresses. If A holds B and B holds A, the list is A, B when A is asked for again,
    // and the inner A is refused.
    if (std::ranges::find(building, &description) != building.end()) {
        Complain("the component " + item->name + " needs itself", item->name);
        return nullptr;
    }
    Reading reading(*this, description);
    Ref<Component> made;
    // Components written directly inside another have no item, so they can't be bound to a class.
    auto bound = item ? Bindings().find(Lower(item->url)) : Bindings().end();
    if (bound != Bindings().end())
        for (const Creator& creator : {bound->second.first, bound->second.usual})
            if (!made && creator) made = creator();
    // Must be taken before the fallback below fills made.
    bool ofOwnClass = made != nullptr;
    if (!made) {
        auto kind = description.find("kind");
        std::string wanted = kind != description.end() && kind->is_string() ? kind->get<std::string>() : "";
        made = CreateExtension(wanted);
        if (!made) {
            Complain("there is no kind " + wanted, wanted);
            // A plain component stands in, so that the children are still built.
            made = new Component();
        }
    }
    made->item = item;
    // Must be paired with the pop below: a description left on the list would be refused from then
    // on.
    building.push_back(&description);
    Try("", [&] { made->Build(description, *this); });
    made->TakeProperties(description, *this);
    // Done before OnConstruct, so that OnConstruct may itself make another component of the same
    // description.
    building.pop_back();
    if (ofOwnClass && construct) {
        // The hook has to call the function it gets, or OnConstruct doesn't run. It must do so
        // before it returns, as the function refers to the local made.
        construct(*made, [&] { made->OnConstruct(); });
    } else {
        made->OnConstruct();
    }
    return made;
}

Ref<Object> Package::CreateChild(const nlohmann::json& line) {
    if (!line.is_object()) {
        Complain("a child is no object", line.dump());
        return nullptr;
    }
    // After this the line is what gets read; a line that is no object was turned away above, since
    // only objects have a place in lines.
    Reading reading(*this, line);
    Ref<Object> child;
    // This key goes before all other kinds. Its value is either a whole description or a
    // reference.
    if (auto component = line.find("component"); component != line.end()) {
        if (component->is_object()) {
            child = BuildComponent(*component, nullptr);
        } else {
            // A reference that isn't text is looked up as it is written: 5 becomes "5".
            std::string reference = component->is_string() ? component->get<std::string>() : component->dump();
            child = CreateObject(Resolve(reference));
            if (!child) {
                Complain("there is no component " + reference, reference);
                // An empty component takes the place, so that Setup still applies the line to a
                // child.
                child = new Component();
            }
        }
    } else {
        // Keys come in alphabetical order, not as written: a line with both "text" and "image"
        // becomes an image.
        for (auto entry = line.begin(); entry != line.end() && !child; ++entry)
            if (auto known = kinds.find(entry.key()); known != kinds.end()) child = known->second();
    }
    if (!child) {
        Complain("a child has no known kind", "");
        return nullptr;
    }
    Try("", [&] { child->Setup(line, *this); });
    return child;
}

std::string Package::Resolve(const std::string& reference) const {
    return reference.empty() || reference.starts_with("ui://") ? reference : "ui://" + name + "/" + reference;
}

void Package::Complain(const std::string& what, const std::string& about) const {
    // Only for use while something is being read, as node must be set.
    Complain(what, *node, about);
}

void Package::Complain(const std::string& what, const nlohmann::json& about, const std::string& word) const {
    auto begins = lines.find(about.get_ptr<const nlohmann::json::object_t*>());
    int line = begins == lines.end() ? 1 : begins->second;
    // Long nodes go over several lines: from the node's beginning on, the word is the place.
    auto text = ContentSource::Current().Read(file);
    size_t start = 0;
    for (int skipped = 1; text && skipped < line; ++skipped) start = text->find('\n', start) + 1;
    size_t place = text && !word.empty() ? text->find("\"" + word + "\"", start) : std::string::npos;
    if (place != std::string::npos) line = LineOf(*text, place);
    LogSystem::Error("{0}:{1}: {2}", file, line, what);
}

namespace layout {

// A number 2 gives 2, 2. An array needs two entries and more are ignored; an entry that is no
// number throws.
Vec2 ReadVec2(const nlohmann::json& value, Vec2 otherwise) {
    if (value.is_number()) return {value.get<float>(), value.get<float>()};
    return value.is_array() && value.size() >= 2 ? Vec2{value[0].get<float>(), value[1].get<float>()} : otherwise;
}

Color ReadColor(const nlohmann::json& value, Color otherwise) {
    if (!value.is_string()) return otherwise;
    const std::string& text = value.get_ref<const std::string&>();
    if ((text.size() != 7 && text.size() != 9) || text[0] != '#') return otherwise;
    // Reads two hex digits; a pair that doesn't begin with one gives 0.
    auto channel = [&](size_t at) { return static_cast<uint8_t>(std::strtoul(text.substr(at, 2).c_str(), nullptr, 16)); };
    // "#ff800040" gives 255, 128, 0, 64. With only six digits the last value is 255.
    return {channel(1), channel(3), channel(5), text.size() == 9 ? channel(7) : uint8_t(255)};
}

}  // namespace layout

}  // namespace Orvane
