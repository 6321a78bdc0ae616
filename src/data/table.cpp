#include "data/table.h"

#include <rapidjson/error/en.h>
#include <rapidjson/reader.h>

#include <algorithm>
#include <utility>

#include "platform/log.h"

namespace Orvane {
namespace {

/// Puts what the parser meets straight into the rows, without a tree in between.
class RowReader {
public:
    RowReader(std::string_view file, const std::vector<TableList>& lists) : file(file), lists(lists) {}

    /// Nothing there: the field keeps its default.
    bool Null() {
        Skipping();
        return true;
    }
    bool Bool(bool value) {
        if (Skipping()) return true;
        if (InRow() && field && field->kind == TableField::Kind::Bool) return Set(value);
        return Number(value);
    }
    bool Int(int value) { return Number(value); }
    bool Uint(unsigned value) { return Number(value); }
    bool Int64(int64_t value) { return Number(value); }
    bool Uint64(uint64_t value) { return Number(static_cast<int64_t>(value)); }
    bool Double(double value) {
        if (Skipping()) return true;
        if (!InRow()) return Fail("a number stands outside a row");
        if (!field) return true;
        if (field->kind == TableField::Kind::Float && !inList) return Set(static_cast<float>(value));
        if (field->kind == TableField::Kind::FloatList && inList) return Append(static_cast<float>(value));
        return Fail("a broken number is not expected");
    }
    bool RawNumber(const char*, size_t, bool) { return false; }
    bool String(const char* text, size_t length, bool) {
        if (Skipping()) return true;
        if (!InRow()) return Fail("a text stands outside a row");
        if (!field) return true;
        if (field->kind == TableField::Kind::Text && !inList) return Set(std::string(text, length));
        if (field->kind == TableField::Kind::TextList && inList) return Append(std::string(text, length));
        return Fail("a text is not expected");
    }

    bool StartObject() {
        ++depth;
        if (skip) return true;
        if (depth == 1) return true;
        if (depth != 3 || !list) return Fail("a row is not expected");
        row = list->append(list->rows);
        ++rowNumber;
        nextField = 0;
        field = nullptr;
        return true;
    }
    bool Key(const char* text, size_t length, bool) {
        if (skip) return true;
        std::string_view name(text, length);
        if (depth == 1) {
            auto found = std::ranges::find(lists, name, &TableList::name);
            list = found == lists.end() ? nullptr : &*found;
            rowNumber = 0;
            // An unknown list is passed over, with all that stands in it.
            if (!list) skip = depth + 1;
            return true;
        }
        FindField(name);
        if (!field) skip = depth + 1;
        return true;
    }
    bool EndObject(size_t) {
        Leave();
        return true;
    }
    bool StartArray() {
        ++depth;
        if (skip) return true;
        if (depth == 2) return true;
        if (depth != 4) return Fail("a list is not expected");
        inList = true;
        if (field && field->kind < TableField::Kind::IntList) return Fail("a list is not expected");
        return true;
    }
    bool EndArray(size_t) {
        Leave();
        inList = false;
        return true;
    }

    void Broken(const rapidjson::ParseResult& result) {
        if (!failed) Report(fmt::format("{} (at byte {})", rapidjson::GetParseError_En(result.Code()), result.Offset()));
    }

private:
    /// A single value in the place of an unknown list ends what is passed over.
    bool Skipping() {
        if (!skip) return false;
        if (depth < skip) skip = 0;
        return true;
    }
    bool InRow() const { return depth >= 3; }

    void Leave() {
        if (skip == depth) skip = 0;
        --depth;
    }

    void FindField(std::string_view name) {
        // Rows mostly name their fields in the same order, so the next one is tried first.
        auto fields = list->fields;
        if (nextField >= fields.size() || fields[nextField].name != name) {
            auto found = std::ranges::find(fields, name, &TableField::name);
            nextField = static_cast<size_t>(found - fields.begin());
        }
        field = nextField < fields.size() ? &fields[nextField++] : nullptr;
    }

    bool Number(int64_t value) {
        if (Skipping()) return true;
        if (!InRow()) return Fail("a number stands outside a row");
        if (!field) return true;
        using Kind = TableField::Kind;
        if (inList) {
            if (field->kind == Kind::FloatList) return Append(static_cast<float>(value));
            if (field->kind != Kind::IntList) return Fail("a number is not expected");
            return std::in_range<int>(value) ? Append(static_cast<int>(value)) : Fail("the number is too large");
        }
        switch (field->kind) {
            case Kind::Bool: return Set(value != 0);
            case Kind::Int: return std::in_range<int>(value) ? Set(static_cast<int>(value)) : Fail("the number is too large");
            case Kind::Int64: return Set(value);
            case Kind::Float: return Set(static_cast<float>(value));
            default: return Fail("a number is not expected");
        }
    }

    template <class T>
    bool Set(T value) {
        *static_cast<T*>(field->in(row)) = std::move(value);
        return true;
    }
    template <class T>
    bool Append(T value) {
        static_cast<std::vector<T>*>(field->in(row))->push_back(std::move(value));
        return true;
    }

    bool Fail(std::string_view what) {
        Report(what);
        failed = true;
        return false;
    }
    void Report(std::string_view what) {
        LogSystem::Error("table {0}, list {1}, row {2}, field {3}: {4}", file, list ? list->name : "?", rowNumber,
                         field ? field->name : "?", what);
    }

    std::string_view file;
    const std::vector<TableList>& lists;
    const TableList* list = nullptr;
    const TableField* field = nullptr;
    void* row = nullptr;
    size_t nextField = 0;
    int rowNumber = 0, depth = 0, skip = 0;
    bool inList = false, failed = false;
};

}  // namespace

bool ReadTable(std::string_view text, std::string_view file, const std::vector<TableList>& lists) {
    RowReader rows(file, lists);
    if (text.starts_with("\xEF\xBB\xBF")) text.remove_prefix(3);  // editors like to mark their files so
    std::string editable(text);  // the parser takes texts apart where they stand
    rapidjson::InsituStringStream stream(editable.data());
    constexpr auto flags = rapidjson::kParseInsituFlag | rapidjson::kParseCommentsFlag |
                           rapidjson::kParseValidateEncodingFlag | rapidjson::kParseFullPrecisionFlag;
    auto result = rapidjson::Reader().Parse<flags>(stream, rows);
    if (result.IsError()) rows.Broken(result);
    return !result.IsError();
}

}  // namespace Orvane
