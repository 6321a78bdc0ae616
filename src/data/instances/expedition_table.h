#pragma once

#include "data/table.h"

namespace Orvane {

/// An island of the expedition: its id is its place, from 1.
struct AnabasisInstanceDataTable {
    int id = 0, name_des = 0;
    int type = 0;        ///< above 0: its lord waits, and no blessing is needed
    int level_team = 0;  ///< the `level_team` of its fights
    int buffpoolid = 0, numbers = 0;
    int chest1 = 0, unlock = 0;  ///< its chest, and the fight that opens it
};

/// A fight of an island.
struct AnabasisLevelDataTable {
    int id = 0, level_team = 0;
    int order = 0;  ///< from 1
    int bosslevel = 0;
    int levelid = 0;  ///< what is fought; its `Unlock` is what must be won before
    int levellv = 0;
};

struct AnabasisBuffPoolDataTable {
    int id = 0, buffpoolid = 0, buffid = 0;
};

/// A blessing for the way; `buffid` is what it does in battle.
struct AnabasisBuffDataTable {
    int id = 0, name_des = 0, buffid = 0;
    int type = 0;  ///< 0 for the whole way, 1 for the next fight
};

class AnabasisInstanceDataSet final : public TableSet {
public:
    static constexpr std::string_view file = "AnabasisInstanceData";

    Rows<AnabasisInstanceDataTable> AnabasisInstanceList{this, "AnabasisInstanceList", &AnabasisInstanceDataTable::id};
    Rows<AnabasisLevelDataTable> AnabasisLevelList{this, "AnabasisLevelList", &AnabasisLevelDataTable::id};
    Rows<AnabasisBuffPoolDataTable> AnabasisBuffPoolList{this, "AnabasisBuffPoolList", &AnabasisBuffPoolDataTable::id};
    Rows<AnabasisBuffDataTable> AnabasisBuffList{this, "AnabasisBuffList", &AnabasisBuffDataTable::id};
};

}  // namespace Orvane
