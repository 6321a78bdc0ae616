#pragma once

#include <cstdint>
#include <functional>
#include <span>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

namespace Orvane {

/// One field of a table row: its name in the file, and how a value gets into a row.
struct TableField {
    enum class Kind : uint8_t { Bool, Int, Int64, Float, Text, IntList, FloatList, TextList };

    std::string_view name;
    Kind kind;
    void* (*in)(void* row);  ///< where the field stands in a row
};

namespace detail {

template <class T>
constexpr TableField::Kind kindOf() {
    using Kind = TableField::Kind;
    if constexpr (std::is_same_v<T, bool>) return Kind::Bool;
    else if constexpr (std::is_same_v<T, int>) return Kind::Int;
    else if constexpr (std::is_same_v<T, int64_t>) return Kind::Int64;
    else if constexpr (std::is_same_v<T, float>) return Kind::Float;
    else if constexpr (std::is_same_v<T, std::string>) return Kind::Text;
    else if constexpr (std::is_same_v<T, std::vector<int>>) return Kind::IntList;
    else if constexpr (std::is_same_v<T, std::vector<float>>) return Kind::FloatList;
    else if constexpr (std::is_same_v<T, std::vector<std::string>>) return Kind::TextList;
    else static_assert(sizeof(T) == 0, "table rows hold numbers, texts, flags and lists of them");
}

template <auto Member>
struct MemberOf;
template <class Row, class T, T Row::*Member>
struct MemberOf<Member> {
    static void* In(void* row) { return &(static_cast<Row*>(row)->*Member); }
    static constexpr TableField::Kind kind = kindOf<T>();
};

}  // namespace detail

/// Binds a row type to its file: TABLE_FIELDS(HeroTableData, id, name, quality). Fields keep the names of the file.
#define TABLE_FIELDS(Row, ...)                                               \
    inline std::span<const TableField> TableFieldsOf(const Row*) {           \
        static constexpr TableField fields[] = {TABLE_EACH(Row, __VA_ARGS__)}; \
        return fields;                                                       \
    }
#define TABLE_FIELD(Row, name) \
    TableField{#name, ::Orvane::detail::MemberOf<&Row::name>::kind, &::Orvane::detail::MemberOf<&Row::name>::In},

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

/// One list of rows in a table file, ready to be filled.
struct TableList {
    std::string_view name;
    std::span<const TableField> fields;
    void* rows;
    void* (*append)(void* rows);
};

template <class Row>
TableList ListOf(std::string_view name, std::vector<Row>& rows) {
    return {name, TableFieldsOf(static_cast<const Row*>(nullptr)), &rows,
            [](void* all) -> void* { return &static_cast<std::vector<Row>*>(all)->emplace_back(); }};
}

/// Base of every table: lists of rows from one file, and the look-up maps made of them once.
class CallbackScriptableObject {
public:
    virtual ~CallbackScriptableObject() = default;

    /// The lists that the file fills, by their names there.
    virtual std::vector<TableList> Lists() = 0;
    /// Called once, right after the rows have been read.
    virtual void OnLoadFinished() {}
    virtual void Release() {}
    /// Another language's file only holds what differs from the default one.
    virtual bool Overlays() const { return false; }
};

/// Reads a table's text (a JSON object of row lists). A damaged one names the file, the row and the field and gives
/// false; unknown lists and fields are passed over, missing fields keep their default.
bool ReadTable(std::string_view text, std::string_view file, const std::vector<TableList>& lists);

/// Rows by key, built once; rows stay where they are for the whole run. A later row with the same key wins.
template <class Row, class Key = int>
class TableIndex {
public:
    template <class KeyOf>
    void Build(const std::vector<Row>& rows, KeyOf keyOf) {
        byKey.clear();
        byKey.reserve(rows.size());
        for (const Row& row : rows) byKey[std::invoke(keyOf, row)] = &row;
    }
    const Row* Find(const Key& key) const {
        auto found = byKey.find(key);
        return found == byKey.end() ? nullptr : found->second;
    }
    bool Empty() const { return byKey.empty(); }

private:
    std::unordered_map<Key, const Row*> byKey;
};

}  // namespace Orvane
