#pragma once

#include "data/table.h"

namespace Orvane {

/// A trial: alone or with others, for practice or for what awakens heroes.
struct ChallengeInstanceTableData {
    int id = 0, name = 0;
    std::string icon, backpic;
    int instancetype = 0;  ///< a SceneTypeEnum
    int instancemod = 0;   ///< above 1 for several players
    int limitid = 0;       ///< when it is open
    int levelgroup = 0;    ///< the `groupId` of its levels
    std::string bosspicture;
    int bossname = 0, bossdescription = 0;
    int dropmaterial1 = 0, dropmaterial2 = 0, dropmaterial3 = 0, dropmaterial4 = 0, dropmaterial5 = 0;
    std::string bufficon;
    int buffdes = 0, buffinfo = 0;

    std::vector<int> GetDropList() const;
};

class ChallengeInstanceDataSet final : public TableSet {
public:
    static constexpr std::string_view file = "ChallengeInstanceData";

    Rows<ChallengeInstanceTableData> ChallengeInstanceList{this, "ChallengeInstanceList", &ChallengeInstanceTableData::id};
};

/// A festival: one card on its page.
struct ActivityInstanceTableData {
    int id = 0, name = 0, info = 0;
    int tag = 0;  ///< how the card looks
    int explain = 0;
    int instancetype = 0;  ///< a SceneTypeEnum, or one that stays closed
    int limitid = 0;
    std::string opentips;
    int levelgroup = 0;
    std::string spine, titlepicture, catalogpic, picture;
    int dropmaterial1 = 0, dropmaterial2 = 0, dropmaterial3 = 0, dropmaterial4 = 0;

    static constexpr int closedType = 8;
    std::vector<int> drops;  ///< those that there are
};

/// A seat for a hero who only watches, and learns all the same.
struct WatchPositionTableData {
    enum LockType { ByLevel = 1, ByPrice = 2 };
    int id = 0, locktype = 0, level = 0, itemid = 0, itemnum = 0;
};

class ActivityInstanceDataSet final : public TableSet {
public:
    static constexpr std::string_view file = "ActivityInstanceData";

    void OnLoadFinished() override;

    Rows<ActivityInstanceTableData> ActivityInstanceList{this, "ActivityInstanceList", &ActivityInstanceTableData::id};
    Rows<WatchPositionTableData> WatchPositionList{this, "WatchPositionList", &WatchPositionTableData::id};
};

}  // namespace Orvane
