#pragma once

#include <map>

#include "data/table.h"

namespace Orvane {

/// One difficulty of something that several players can do together.
struct TeamRoomTableData {
    int id = 0;
    int instanceid = 0;   ///< what is played: a TeamIndexTableData
    int preroomtype = 0;  ///< GameMessage::PreRoomType
    int difficulty = 0, difficulty_des = 0;
    int grouptype = 0;  ///< 0 for two players, 1 for four
    int admittancenum = 0;
    int limitid = 0;                   ///< when and to whom it opens
    int physical = 0;                  ///< stamina that each pays
    int consumeitem = 0, itemnum = 0;  ///< the ticket, 0 for none
    int levelid = 0, israce = 0;
    std::string lockprompt;

    int Places() const { return grouptype == 0 ? 2 : grouptype == 1 ? 4 : 0; }
};

/// What several players can do together.
struct TeamIndexTableData {
    int id = 0, preroomtype = 0, priority = 0;
    int instance_des = 0;  ///< text id of its name
    std::string instancepic;
    int limitid = 0;  ///< on which days and at what hours it is offered
};

class TeamDataSet final : public TableSet {
public:
    static constexpr std::string_view file = "TeamData";

    Rows<TeamRoomTableData> TeamRoomList{this, "TeamRoomList", &TeamRoomTableData::id};
    Rows<TeamIndexTableData> TeamIndexList{this, "TeamIndexList", &TeamIndexTableData::id};

    const TeamRoomTableData* GetTeamRoomData(int id) const { return TeamRoomList.Find(id); }
    const TeamIndexTableData* GetTeamIndexData(int id) const { return TeamIndexList.Find(id); }
    /// Its difficulties, in the order of the table.
    const std::vector<const TeamRoomTableData*>& GetTeamRoomList(int index) const;

    void OnLoadFinished() override;

private:
    std::map<int, std::vector<const TeamRoomTableData*>> byIndex;
};

/// Whether a difficulty is open to the player. With `warning` he reads why not.
bool CheckInstanceUnlock(const TeamRoomTableData& room, bool warning);
/// The first difficulty decides.
bool CheckInstanceUnlock(const TeamIndexTableData& index, bool warning);
/// Some are open on odd or on even days only, those without an opening on none. With `daySpecific` the player reads which.
bool CheckInstanceUnlockByOddeven(const TeamIndexTableData& index, bool warning, bool daySpecific);
/// Its weekday and hour have come. Others aren't even listed.
bool IsOffered(const TeamIndexTableData& index);

}  // namespace Orvane
