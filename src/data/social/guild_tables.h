#pragma once

#include "data/table.h"

namespace Orvane {

struct GuildConstanDataTable {
    int id = 0;
    std::string name, value;
};

/// What a guild's role may do. A smaller number is a higher rank; a right over others reaches all members from its value on,
/// and 0 is none.
struct GuildPowerConfigDataTable {
    int id = 0;
    std::string title;
    int num1 = 0, num2 = 0, num3 = 0, num4 = 0, num5 = 0;  ///< how many may have it, by the guild's level
    int appoint = 0, banword = 0, kickout = 0;             ///< rights over others
    int allowin = 0, demand = 0, an = 0, purpose = 0;      ///< 1: judges applications, sets terms, writes to members, and to all
    int display = 0;                                       ///< 1: the title stands before the name in chats
    int autoHours = 0;                                     ///< after which he may follow an absent president

    int GetRoleNum(int guildlevel) const;
    static bool Reaches(int right, int role) { return right != 0 && role >= right; }
};

struct GuildIconDataTable {
    int id = 0;
    std::string picID;
    int name = 0, description = 0;  ///< text ids
};

/// Something that membership brings.
struct GuildWelfareViewDataTable {
    int id = 0;
    int name = 0, description = 0;  ///< text ids
    std::string pic;
};

class GuildDataSet final : public TableSet {
public:
    static constexpr std::string_view file = "GuildData";

    const GuildPowerConfigDataTable* GetGuildPowerConfigDataTable(int role) const { return GuildPowerConfigList.Find(role); }
    /// -1 when there is none, 0 when it is no number.
    int GetGuildConstInt(const std::string& name) const;
    std::string GetGuildConstStr(const std::string& name) const;

    Rows<GuildConstanDataTable, std::string> GuildConstanList{this, "GuildConstanList", &GuildConstanDataTable::name};
    Rows<GuildPowerConfigDataTable> GuildPowerConfigList{this, "GuildPowerConfigList", &GuildPowerConfigDataTable::id};
    Rows<GuildIconDataTable> GuildIconList{this, "GuildIconList", &GuildIconDataTable::id};
    Rows<GuildWelfareViewDataTable> GuildWelfareViewList{this, "GuildWelfareViewList"};
};

}  // namespace Orvane
