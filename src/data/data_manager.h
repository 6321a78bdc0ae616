#pragma once

#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "data/table.h"

namespace Orvane {

class ConstantDataSet;
class ConstDataSet;
class DescriptionDataSet;
class HeroDataSet;
class LevelDataSet;
class MaskWordDataSet;
class MaterialDataSet;
class PlayerHeadDataSet;
class ServerErrorDataSet;
class StaminaDataSet;
class WindowPageDataSet;

/// Finds a table by its file name, reads it once and keeps it for the run.
class ConfigLoader {
public:
    ~ConfigLoader() { Release(); }

    static ConfigLoader* Instance() { return instance; }
    /// Makes this loader the one in use.
    void Init() { instance = this; }

    /// None, after a log line, when the file is missing or damaged.
    template <class Table>
    Table* GetData(const std::string& assetFileName) {
        return dynamic_cast<Table*>(GetData(
            assetFileName, []() -> std::unique_ptr<CallbackScriptableObject> { return std::make_unique<Table>(); }));
    }

    void ClearTinyData();
    void Release();

private:
    CallbackScriptableObject* GetData(const std::string& assetFileName,
                                      std::unique_ptr<CallbackScriptableObject> (*make)());

    static inline ConfigLoader* instance = nullptr;
    std::unordered_map<std::string, std::unique_ptr<CallbackScriptableObject>> dictData;
};

/// Holds the game's tables. A table that could not be read is none, and its users meet nothing.
class DataManager {
public:
    DataManager();
    ~DataManager();

    static DataManager* Instance() { return instance; }
    /// Makes this holder the one in use, unless there is one.
    void Init();
    void LoadAsset();
    void Release();

    /// The game servers that the account entered last, as the login server told.
    std::vector<int> lastLoginServer;

    ConstantDataSet* constantDataSet = nullptr;
    DescriptionDataSet* descriptionDataSet = nullptr;
    WindowPageDataSet* windowPageDataSet = nullptr;
    LevelDataSet* levelDataSet = nullptr;
    MaterialDataSet* materialDataSet = nullptr;
    ServerErrorDataSet* serverErrorDataSet = nullptr;
    StaminaDataSet* staminaDataSet = nullptr;
    ConstDataSet* constDataSet = nullptr;
    HeroDataSet* heroDataSet = nullptr;
    PlayerHeadDataSet* playerHeadDataSet = nullptr;
    std::unique_ptr<MaskWordDataSet> maskwordDataSet;

private:
    static inline DataManager* instance = nullptr;
};

}  // namespace Orvane
