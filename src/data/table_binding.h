#pragma once

#include <utility>

#include "data/table.h"

// How tables are bound to their files. Only the .cpp of a table includes this:
//     TABLE_FIELDS(HeroStarTableData, id, lvLimit)
//     TABLE_SET(HeroDataSet)
// Whoever asks for rows needs none of it, and compiles in half the time.

namespace Orvane {

namespace detail {

template <class Row>
constexpr RowKind rowKind = {&TableFieldsOf<Row>, [](void* all) -> void* { return &static_cast<std::vector<Row>*>(all)->emplace_back(); }};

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
    template <> \
    std::span<const TableField> TableFieldsOf<Row>() { \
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

/// Makes a set known, so that `Tables::Get<Set>()` finds it everywhere.
#define TABLE_SET(Set) \
    template <> \
    const Set& Tables::Get<Set>() { \
        return Held<Set>(); \
    }

template <class Row, class Key>
Rows<Row, Key>::Rows(TableSet* set, std::string_view name, KeyOf keyOf)
    : RowList(set, name, detail::rowKind<Row>, &rows), keyOf(std::move(keyOf)) {}

template <class Row, class Key>
void Rows<Row, Key>::BuildIndex() {
    byKey.clear();
    if (!keyOf) return;
    byKey.reserve(rows.size());
    for (size_t i = 0; i < rows.size(); ++i) byKey[keyOf(rows[i])] = i;
}

template <class Set>
const Set& Tables::Held() {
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

}  // namespace Orvane
