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

/// The fields of a row type. Its .cpp gives them, with TABLE_FIELDS.
template <class Row>
std::span<const TableField> TableFieldsOf();

class TableSet;

/// One list of rows of a table file.
class RowList {
public:
    RowList(TableSet* set, std::string_view name, RowKind kind, void* all);
    RowList(const RowList&) = delete;
    RowList& operator=(const RowList&) = delete;
    virtual ~RowList() = default;

    /// Rows no longer move: they can be found by their keys.
    virtual void BuildIndex() = 0;

    const std::string_view name;
    const RowKind kind;
    void* const all;  ///< the vector of rows
};

/// The rows of one list with their index, members of a `TableSet`:
///     Rows<HeroStarTableData> heroStarlist{this, "heroStarlist", &HeroStarTableData::id};
/// Rows stay where they are for the whole run. Of several with one key, `Find` gives the last.
template <class Row, class Key = int>
class Rows final : public RowList {
public:
    using KeyOf = std::function<Key(const Row&)>;
    Rows(TableSet* set, std::string_view name, KeyOf keyOf = nullptr);

    /// None when no row has this key.
    const Row* Find(const Key& key) const {
        auto found = byKey.find(key);
        return found == byKey.end() ? nullptr : &rows[found->second];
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

    void BuildIndex() override;

private:
    KeyOf keyOf;
    std::vector<Row> rows;
    std::unordered_map<Key, size_t> byKey;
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
/// A set names its file: `static constexpr std::string_view file = "HeroData";`. Its .cpp binds it: see "data/table_binding.h".
class Tables {
public:
    using ReadFile = std::function<std::optional<std::string>(const std::string& file)>;
    /// From the client's content, unless somebody else reads the files. Each thread has tables of its own.
    explicit Tables(ReadFile read = nullptr);
    ~Tables();
    Tables(const Tables&) = delete;
    Tables& operator=(const Tables&) = delete;

    template <class Set>
    static const Set& Get();

    /// Reads one more of the sets that somebody may ask for. False when all are there.
    static bool LoadNext();

    using Make = std::unique_ptr<TableSet> (*)();

private:
    static const TableSet* Load(std::string_view file);
    static bool Know(std::string_view file, Make make);
    template <class Set>
    static const Set& Held();
    template <class Set>
    static inline const bool known = Know(Set::file, []() -> std::unique_ptr<TableSet> { return std::make_unique<Set>(); });

    static inline thread_local Tables* instance = nullptr;
    static inline thread_local int generation = 0;  ///< grows with every new holder, so that nobody keeps rows of the one before
    std::unordered_map<std::string_view, std::unique_ptr<TableSet>> sets;
    ReadFile read;
};

}  // namespace Orvane
