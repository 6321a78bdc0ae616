#pragma once

#include <memory>
#include <vector>

#include "data/table.h"

namespace Orvane {

class MaskWordDataSet;

/// Holds the game's tables and words from the end of the update to the engine's stop.
class DataManager {
public:
    DataManager();
    ~DataManager();

    static DataManager* Instance() { return instance; }
    /// Makes this holder the one in use, unless there is one.
    void Init();
    /// Reads what the first screens need. The other tables come when they are asked for, or with `Tables::LoadNext`.
    void LoadAsset();
    void Release();

    /// The game servers that the account entered last, as the login server told.
    std::vector<int> lastLoginServer;
    std::unique_ptr<MaskWordDataSet> maskwordDataSet;

private:
    static inline DataManager* instance = nullptr;
    std::unique_ptr<Tables> tables;
};

}  // namespace Orvane
