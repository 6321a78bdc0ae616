#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

namespace Orvane {

struct TableField;

/// How rows get into a list of them, whatever their type.
struct RowKind {
    std::span<const TableField> (*fields)();
    void* (*append)(void* rows);
};

/// One field of a table row: its name in the file, and how a value gets into a row.
struct TableField {
    enum class Kind : uint8_t { Bool, Int, Int64, Float, Text, IntList, FloatList, TextList, Rows };

    std::string_view name;
    Kind kind;
    void* (*in)(void* row);  ///< where the field stands in a row
    RowKind nested;          ///< of `Rows` only
};

namespace detail {

template <class Row>
constexpr RowKind rowKind = {[] { return TableFieldsOf(static_cast<const Row*>(nullptr)); },
                             [](void* all) -> void* { return &static_cast<std::vector<Row>*>(all)->emplace_back(); }};

template <class T>
struct FieldType {
    static constexpr TableField::Kind kind = [] {
        using Kind = TableField::Kind;
        if constexpr (std::is_same_v<T, bool>) return Kind::Bool;
        else if constexpr (std::is_same_v<T, int>) return Kind::Int;
        else if constexpr (std::is_same_v<T, int64_t>) return Kind::Int64;
        else if constexpr (std::is_same_v<T, float>) return Kind::Float;
        else if constexpr (std::is_same_v<T, std::string>) return Kind::Text;
        else static_assert(sizeof(T) == 0, "table rows hold numbers, texts, flags, and lists of them or of other rows");
    }();
    static constexpr RowKind nested = {};
};
template <class T>
struct FieldType<std::vector<T>> {
    static constexpr TableField::Kind kind = [] {
        using Kind = TableField::Kind;
        if constexpr (std::is_same_v<T, int>) return Kind::IntList;
        else if constexpr (std::is_same_v<T, float>) return Kind::FloatList;
        else if constexpr (std::is_same_v<T, std::string>) return Kind::TextList;
        else return Kind::Rows;
    }();
    static constexpr RowKind nested = [] {
        if constexpr (kind == TableField::Kind::Rows) return rowKind<T>;
        else return RowKind{};
    }();
};

/// `Row` is the row's own type, also where the member belongs to a base of it.
template <class Row, auto Member>
constexpr TableField FieldOf(std::string_view name) {
    using T = std::remove_cvref_t<decltype(std::declval<Row&>().*Member)>;
    return {name, FieldType<T>::kind, [](void* row) -> void* { return &(static_cast<Row*>(row)->*Member); }, FieldType<T>::nested};
}

}  // namespace detail

/// Binds a row type to its file: TABLE_FIELDS(HeroTableData, id, name, quality). Fields keep the names of the file. A field
/// may be a list of other rows, whose fields are bound before.
#define TABLE_FIELDS(Row, ...) \
    inline std::span<const TableField> TableFieldsOf(const Row*) { \
        static constexpr TableField fields[] = {TABLE_EACH(Row, __VA_ARGS__)}; \
        return fields; \
    }
#define TABLE_FIELD(Row, name) ::Orvane::detail::FieldOf<Row, &Row::name>(#name),

// Walks an argument list of up to 340 names.
#define TABLE_PARENS ()
#define TABLE_EXPAND(...) TABLE_EXPAND4(TABLE_EXPAND4(TABLE_EXPAND4(TABLE_EXPAND4(__VA_ARGS__))))
#define TABLE_EXPAND4(...) TABLE_EXPAND3(TABLE_EXPAND3(TABLE_EXPAND3(TABLE_EXPAND3(__VA_ARGS__))))
#define TABLE_EXPAND3(...) TABLE_EXPAND2(TABLE_EXPAND2(TABLE_EXPAND2(TABLE_EXPAND2(__VA_ARGS__))))
#define TABLE_EXPAND2(...) TABLE_EXPAND1(TABLE_EXPAND1(TABLE_EXPAND1(TABLE_EXPAND1(__VA_ARGS__))))
#define TABLE_EXPAND1(...) __VA_ARGS__
#define TABLE_EACH(Row, ...) __VA_OPT__(TABLE_EXPAND(TABLE_NEXT(Row, __VA_ARGS__)))
#define TABLE_NEXT(Row, name, ...) TABLE_FIELD(Row, name) __VA_OPT__(TABLE_AGAIN TABLE_PARENS(Row, __VA_ARGS__))
#define TABLE_AGAIN() TABLE_NEXT

class TableSet;

/// One list of rows of a table file.
class RowList {
public:
    RowList(TableSet* set, std::string_view name);
    RowList(const RowList&) = delete;
    RowList& operator=(const RowList&) = delete;
    virtual ~RowList() = default;

    virtual RowKind Kind() const = 0;
    virtual void* All() = 0;
    /// Rows no longer move: they can be found by their keys.
    virtual void BuildIndex() = 0;
    virtual void Clear() = 0;

    const std::string_view name;
};

/// The rows of one list with their index, members of a `TableSet`:
///     Rows<HeroStarTableData> heroStarlist{this, "heroStarlist", &HeroStarTableData::id};
/// Rows stay where they are for the whole run. Of several with one key, `Find` gives the last.
template <class Row, class Key = int>
class Rows final : public RowList {
public:
    using KeyOf = std::function<Key(const Row&)>;
    Rows(TableSet* set, std::string_view name, KeyOf keyOf = nullptr) : RowList(set, name), keyOf(std::move(keyOf)) {}

    /// None when no row has this key.
    const Row* Find(const Key& key) const {
        auto found = byKey.find(key);
        return found == byKey.end() ? nullptr : found->second;
    }
    auto begin() const { return rows.begin(); }
    auto end() const { return rows.end(); }
    /// For values that `OnLoadFinished` derives.
    auto begin() { return rows.begin(); }
    auto end() { return rows.end(); }
    size_t size() const { return rows.size(); }
    bool empty() const { return rows.empty(); }
    const Row& operator[](size_t index) const { return rows[index]; }
    const Row& front() const { return rows.front(); }
    const Row& back() const { return rows.back(); }

    RowKind Kind() const override { return detail::rowKind<Row>; }
    void* All() override { return &rows; }
    void BuildIndex() override {
        byKey.clear();
        if (!keyOf) return;
        byKey.reserve(rows.size());
        for (const Row& row : rows) byKey[keyOf(row)] = &row;
    }
    void Clear() override {
        rows.clear();
        byKey.clear();
    }

private:
    KeyOf keyOf;
    std::vector<Row> rows;
    std::unordered_map<Key, const Row*> byKey;
};

/// A table file: its lists of rows, and what is derived from them once.
class TableSet {
public:
    TableSet() = default;
    TableSet(const TableSet&) = delete;
    TableSet& operator=(const TableSet&) = delete;
    virtual ~TableSet() = default;

    /// Called once, when all rows have been read and indexed. Prepares look-ups that need more than one key.
    virtual void OnLoadFinished() {}
    /// Another language's file only holds what differs from the default one.
    virtual bool Overlays() const { return false; }

    /// Reads one text (a JSON object of row lists) behind what stands there. A wrong cell or row costs itself and a log line
    /// with its place; unknown lists and fields are passed over. A text that is no JSON gives false.
    bool Read(std::string_view text, std::string_view file);
    void Finish();

private:
    friend RowList;
    std::vector<RowList*> lists;
};

/// All tables of the content. A set is read when it is first asked for and then stays for the run; one that is missing or
/// damaged is empty, after a log line.
///     const HeroStarTableData* star = Tables::Get<HeroDataSet>().heroStarlist.Find(3);
/// A set names its file: `static constexpr std::string_view file = "HeroData";`. Nothing else needs to know it.
class Tables {
public:
    using ReadFile = std::function<std::optional<std::string>(const std::string& file)>;
    /// From the client's content, unless somebody else reads the files. Each thread has tables of its own.
    explicit Tables(ReadFile read = nullptr);
    ~Tables();
    Tables(const Tables&) = delete;
    Tables& operator=(const Tables&) = delete;

    template <class Set>
    static const Set& Get() {
        static const Set none;
        static thread_local const Set* set = nullptr;
        static thread_local int from = -1;
        (void)known<Set>;
        if (from != generation) {
            set = static_cast<const Set*>(Load(Set::file));
            from = generation;
        }
        return set ? *set : none;
    }

    /// Reads one more of the sets that somebody may ask for. False when all are there.
    static bool LoadNext();

    using Make = std::unique_ptr<TableSet> (*)();

private:
    static const TableSet* Load(std::string_view file);
    static bool Know(std::string_view file, Make make);
    template <class Set>
    static inline const bool known = Know(Set::file, []() -> std::unique_ptr<TableSet> { return std::make_unique<Set>(); });

    static inline thread_local Tables* instance = nullptr;
    static inline thread_local int generation = 0;  ///< grows with every new holder, so that nobody keeps rows of the one before
    std::unordered_map<std::string_view, std::unique_ptr<TableSet>> sets;
    ReadFile read;
};

}  // namespace Orvane
