/*
 * Reads JSON table files straight into typed rows and hands them out as sets. Load makes a set,
 * whose row lists have entered themselves in it, and Read lets the parser drive a RowReader, which
 * keeps a stack of places and writes each cell at its field's address. Finish then builds the
 * indexes and derived data. The current holder of each thread owns its sets, and a generation
 * count tells Held when its cached pointer is out of date. Scripts take another path and get the
 * files as Lua tables.
 */
#include "data/table.h"

#include <rapidjson/error/en.h>
#include <rapidjson/reader.h>

#include <algorithm>
#include <map>
#include <utility>

#include "data/localization_path.h"
#include "data/script_tables.h"
#include "engine/script/class.h"
#include "engine/script/script_host.h"
#include "platform/content.h"
#include "platform/log.h"

namespace Orvane {
namespace {

/// Puts what the parser meets straight into the rows, without a tree in between.
class RowReader {
public:
    RowReader(std::string_view file, const std::vector<RowList*>& lists) : file(file), lists(lists) {}

    /// Nothing there: the field keeps its default.
    bool Null() { return true; }
    bool Bool(bool value) { return Cell(value); }
    bool Int(int value) { return Cell(int64_t{value}); }
    bool Uint(unsigned value) { return Cell(int64_t{value}); }
    bool Int64(int64_t value) { return Cell(value); }
    // RapidJSON brings positive numbers beyond 32 bits here and negative ones to Int64, so both go
    // on as int64_t.
    bool Uint64(uint64_t value) { return Cell(static_cast<int64_t>(value)); }
    bool Double(double value) { return Cell(value); }
    bool RawNumber(const char*, size_t, bool) { return false; }
    bool String(const char* text, size_t length, bool) { return Cell(std::string_view(text, length)); }

    bool StartObject() {
        if (skip) return ++skip;
        if (places.empty()) return Enter({Place::File});
        if (places.back().is != Place::List) return Pass("a row is not expected");
        Place& list = places.back();
        ++list.number;
        // Appending may move the list's earlier rows, but none of them is open now. The new row's
        // address holds until it is closed, since only lists inside it grow meanwhile.
        return Enter({.is = Place::Row, .fields = list.rows.fields(), .target = list.rows.append(list.target)});
    }
    bool StartArray() {
        if (skip) return ++skip;
        // A file must begin with an object: false stops the parser, and Read fails.
        if (places.empty()) return false;
        Place& place = places.back();
        if (place.is == Place::File && list) return Enter({.is = Place::List, .rows = list->kind, .target = list->all});
        if (place.is == Place::Row && place.field) {
            void* target = place.field->in(place.target);
            if (place.field->kind == TableField::Kind::Rows)
                return Enter({.is = Place::List, .rows = place.field->nested, .target = target});
            // Relies on the order of Kind: the lists of plain values come last, before Rows, which
            // has been dealt with above.
            if (place.field->kind >= TableField::Kind::IntList) {
                Empty(place.field->kind, target);
                return Enter({.is = Place::Cells, .target = target, .field = place.field});
            }
        }
        return Pass("a list is not expected");
    }
    bool EndObject(size_t) { return Leave(); }
    bool EndArray(size_t) { return Leave(); }

    bool Key(const char* text, size_t length, bool) {
        if (skip) return true;
        std::string_view name(text, length);
        Place& place = places.back();
        if (place.is == Place::File) {
            auto found = std::ranges::find(lists, name, &RowList::name);
            list = found == lists.end() ? nullptr : *found;
            return true;
        }
        // Rows mostly name their fields in the same order, so the next one is tried first.
        auto fields = place.fields;
        // An unknown name leaves next at the end, so the following key is searched from the start
        // and the quick way works again after it.
        if (place.next >= fields.size() || fields[place.next].name != name)
            place.next = static_cast<size_t>(std::ranges::find(fields, name, &TableField::name) - fields.begin());
        place.field = place.next < fields.size() ? &fields[place.next++] : nullptr;
        return true;
    }

    void Report(std::string_view what) const {
        // The path follows the open places, for instance ", row 3, field id". Rows count from 1,
        // and a list inside a row adds its own part.
        std::string where;
        for (const Place& place : places) {
            if (place.is == Place::List) where += fmt::format(", row {}", place.number);
            if (place.is == Place::Row && place.field) where += fmt::format(", field {}", place.field->name);
        }
        LogSystem::Error("table {0}, list {1}{2}: {3}", file, list ? list->name : "?", where, what);
    }

private:
    /// Where the parser stands.
    struct Place {
        enum { File, List, Row, Cells } is;
        std::span<const TableField> fields = {};  ///< of a row
        RowKind rows = {};                        ///< of a list
        void* target = nullptr;                   ///< the row, or the list that is filled
        const TableField* field = nullptr;        ///< the one that is read
        size_t next = 0;
        int number = 0;  ///< of the row in its list
    };

    bool Enter(Place place) {
        places.push_back(place);
        return true;
    }
    bool Leave() {
        if (skip) --skip;
        else places.pop_back();
        return true;
    }
    /// Nothing inside counts. What belongs to an unknown list or field isn't worth a word.
    bool Pass(std::string_view what) {
        if (Wanted()) Report(what);
        // Counts the opening just met. StartObject and StartArray add to it and Leave takes away,
        // so an unknown [[1]] goes 1, 2, 1, 0 and places stays untouched.
        skip = 1;
        return true;
    }
    bool Wanted() const {
        const Place& place = places.back();
        return place.is == Place::File ? list != nullptr : place.is != Place::Row || place.field;
    }

    template <class T>
    bool Cell(T value) {
        if (skip) return true;
        if (places.empty()) return false;
        const Place& place = places.back();
        if (!Wanted()) return true;
        // A bad value is reported and the parse goes on. A single value for a list field ends here
        // as well, since Put matches no list kind outside of Cells.
        if (place.is == Place::File || place.is == Place::List) Report("a row is expected");
        else if (!(place.is == Place::Cells ? Put(place.field->kind, place.target, value, true)
                                            : Put(place.field->kind, place.field->in(place.target), value, false)))
            Report("the value doesn't fit");
        return true;
    }

    /// What the file says takes the place of a list's default.
    static void Empty(TableField::Kind kind, void* list) {
        if (kind == TableField::Kind::IntList) static_cast<std::vector<int>*>(list)->clear();
        else if (kind == TableField::Kind::FloatList) static_cast<std::vector<float>*>(list)->clear();
        else static_cast<std::vector<std::string>*>(list)->clear();
    }
    template <class T>
    static bool Put(TableField::Kind kind, void* to, T value, bool inList) {
        using Kind = TableField::Kind;
        auto set = [&]<class Value>(Value read) {
            if (inList) static_cast<std::vector<Value>*>(to)->push_back(std::move(read));
            else *static_cast<Value*>(to) = std::move(read);
            return true;
        };
        // Inside a list the kind of its elements decides, and set appends instead of assigning.
        if (inList) kind = kind == Kind::IntList ? Kind::Int : kind == Kind::FloatList ? Kind::Float : Kind::Text;
        if constexpr (std::is_same_v<T, std::string_view>) return kind == Kind::Text && set(std::string(value));
        else if constexpr (std::is_same_v<T, double>) return kind == Kind::Float && set(static_cast<float>(value));
        else {
            if (kind == Kind::Bool) return *static_cast<bool*>(to) = value != 0, true;
            // Whole numbers must fit: 3000000000 is refused for an int. A 1.0 arrives as a double
            // and is refused too, while a float field takes 7.
            if (kind == Kind::Int) return std::in_range<int>(static_cast<int64_t>(value)) && set(static_cast<int>(value));
            if (kind == Kind::Int64) return *static_cast<int64_t*>(to) = value, true;
            return kind == Kind::Float && set(static_cast<float>(value));
        }
    }

    std::string_view file;
    const std::vector<RowList*>& lists;
    RowList* list = nullptr;
    std::vector<Place> places;
    int skip = 0;  ///< how deep the parser stands in something that doesn't count
};

}  // namespace

// Runs while the set's members are built, when its base with lists already exists. The vector
// behind all isn't constructed yet, so only its address may be kept.
RowList::RowList(TableSet* set, std::string_view name, RowKind kind, void* all) : name(name), kind(kind), all(all) {
    set->lists.push_back(this);
}

bool TableSet::Read(std::string_view text, std::string_view file) {
    RowReader rows(file, lists);
    if (text.starts_with("\xEF\xBB\xBF")) text.remove_prefix(3);  // editors like to mark their files so
    std::string editable(text);                                   // the parser takes texts apart where they stand
    rapidjson::InsituStringStream stream(editable.data());
    constexpr auto flags = rapidjson::kParseInsituFlag | rapidjson::kParseCommentsFlag | rapidjson::kParseValidateEncodingFlag |
                           rapidjson::kParseFullPrecisionFlag;
    auto result = rapidjson::Reader().Parse<flags>(stream, rows);
    if (result.IsError()) rows.Report(fmt::format("{} (at byte {})", rapidjson::GetParseError_En(result.Code()), result.Offset()));
    // Rows read before an error stay in their lists, so the caller decides whether the set is
    // used.
    return !result.IsError();
}

void TableSet::Finish() {
    // The indexes come first because OnLoadFinished may call Find, as the guide tables do.
    for (RowList* list : lists) list->BuildIndex();
    OnLoadFinished();
}

/// Every set that the client can ask for, from the program's start.
static std::map<std::string_view, Tables::Make>& KnownSets() {
    // Local to the function, so that it exists for the first Know, which runs while statics are
    // set up across source files in no fixed order.
    static std::map<std::string_view, Tables::Make> sets;
    return sets;
}

bool Tables::Know(std::string_view file, Make make) {
    return KnownSets().try_emplace(file, make).second;
}

Tables::Tables(ReadFile read) : read(std::move(read)) {
    instance = this;
    // Makes Held load its sets anew instead of returning rows of the holder before.
    ++generation;
}

Tables::~Tables() {
    // A holder that a newer one has replaced must leave that one's instance and generation alone.
    if (instance != this) return;
    instance = nullptr;
    ++generation;
}

const TableSet* Tables::Load(std::string_view file) {
    if (!instance) return nullptr;
    // The empty entry is made before reading. A set that fails is therefore tried and logged once,
    // and later requests get null from here.
    auto [entry, fresh] = instance->sets.try_emplace(file);
    if (!fresh) return entry->second.get();

    auto make = KnownSets().at(file);
    auto set = make();
    std::string name = std::string(file) + ".json";
    if (!instance->read && set->Overlays() && LocalizationPath::GetLocationType() != LocationType::China_CN) {
        std::string common = "GameData/" + LocalizationPath::GetLocalizationSubPathByType(LocationType::China_CN) + name;
        // Read first, so that the local rows stand behind these. If both hold id 3, BuildIndex
        // lets the later one win in Find, while a loop over the list meets both.
        if (auto text = ContentSource::Current().Read(common)) set->Read(*text, common);
    }
    auto text = instance->read ? instance->read(name) : LocalizationPath::ReadGameData(name);
    if (text && set->Read(*text, name)) {
        set->Finish();
        // Looks the entry up again: OnLoadFinished may load further sets, and a rehash would make
        // the iterator invalid.
        return (instance->sets[file] = std::move(set)).get();
    }
    LogSystem::Error("can not load asset with dir:{0}", file);
    return nullptr;
}

bool Tables::LoadNext() {
    // Failed sets have entries too, so the sizes become equal in the end and a caller's loop
    // stops.
    if (!instance || instance->sets.size() == KnownSets().size()) return false;
    for (auto& [file, make] : KnownSets()) {
        if (instance->sets.contains(file)) continue;
        Load(file);
        return true;
    }
    return false;
}

/// Scripts read the files themselves: many lists are there for them alone. Tables.Get('ActivityData').MonthClockList.rows[1].day
static ScriptTable ForScripts(const std::string& file) {
    static std::map<std::string, ScriptTable> read;  // empty again when their environment closes
    ScriptTable& lists = read[file];
    if (lists) return lists;
    lua_State* state = ScriptHost::Instance()->State();
    if (auto text = LocalizationPath::ReadGameData(file + ".json")) {
        PushTableFile(state, *text, file);
    } else {
        LogSystem::Error("can not load asset with dir:{0}", file);
        lua_pushnil(state);
    }
    // Both branches leave their result on top of the Lua stack. A nil is replaced by an empty
    // table, so that a table is kept and returned either way.
    if (lua_isnil(state, -1)) {
        lua_pop(state, 1);
        lua_newtable(state);
    }
    lists = ScriptTable(state, -1);
    lua_pop(state, 1);
    return lists;
}
static const auto binding = ScriptModule("Tables").Function("Get", ForScripts);

}  // namespace Orvane
