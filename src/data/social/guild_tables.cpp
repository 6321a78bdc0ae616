/*
 * Binds the guild tables to their columns and answers lookups in them: how many members may hold a
 * role, and the named constants, which are stored as text.
 */
#include "data/social/guild_tables.h"

#include <charconv>

#include "data/table_binding.h"

namespace Orvane {

TABLE_FIELDS(GuildConstanDataTable, id, name, value)
TABLE_FIELDS(GuildIconDataTable, id, picID, name, description)
TABLE_FIELDS(GuildWelfareViewDataTable, id, name, description, pic)
TABLE_SET(GuildDataSet)

// "auto" is no name that a field could have.
template <>
std::span<const TableField> TableFieldsOf<GuildPowerConfigDataTable>() {
    using Row = GuildPowerConfigDataTable;
    // No comma stands before FieldOf because TABLE_EACH ends each field with its own. The array is
    // static, as the returned span only points to it.
    static constexpr TableField fields[] = {TABLE_EACH(Row, id, title, num1, num2, num3, num4, num5, appoint, banword, kickout, allowin,
                                                       demand, an, purpose, display) detail::FieldOf<Row, &Row::autoHours>("auto")};
    return fields;
}

// Level 3 gives num3; a level outside 1 to 5 gives 0.
int GuildPowerConfigDataTable::GetRoleNum(int guildlevel) const {
    const int numbers[] = {num1, num2, num3, num4, num5};
    return guildlevel >= 1 && guildlevel <= 5 ? numbers[guildlevel - 1] : 0;
}

int GuildDataSet::GetGuildConstInt(const std::string& name) const {
    const GuildConstanDataTable* row = GuildConstanList.Find(name);
    if (!row) return -1;
    int number = 0;
    // The number has to fill the whole text and fit an int, so "12h" counts as none.
    auto [end, error] = std::from_chars(row->value.data(), row->value.data() + row->value.size(), number);
    return error == std::errc() && end == row->value.data() + row->value.size() ? number : 0;
}

std::string GuildDataSet::GetGuildConstStr(const std::string& name) const {
    const GuildConstanDataTable* row = GuildConstanList.Find(name);
    return row ? row->value : "";
}

}  // namespace Orvane
