#include "data/data_manager.h"

#include "data/constant_table.h"
#include "data/hero_table.h"
#include "data/level_table.h"
#include "data/localization_path.h"
#include "data/mask_words.h"
#include "data/material_table.h"
#include "data/player_head_table.h"
#include "data/small_tables.h"
#include "data/text_table.h"
#include "engine/game_engine.h"
#include "platform/content.h"
#include "platform/log.h"

namespace Orvane {

CallbackScriptableObject* ConfigLoader::GetData(const std::string& assetFileName,
                                                std::unique_ptr<CallbackScriptableObject> (*make)()) {
    if (auto loaded = dictData.find(assetFileName); loaded != dictData.end()) return loaded->second.get();

    std::string file = assetFileName + ".json";
    // This one is the same in every language.
    auto text = assetFileName == "DomainData" ? ContentSource::Current().Read("Data/" + file)
                                              : LocalizationPath::ReadGameData(file);
    auto table = make();
    if (table->Overlays() && LocalizationPath::GetLocationType() != LocationType::China_CN) {
        std::string common = "GameData/" + LocalizationPath::GetLocalizationSubPathByType(LocationType::China_CN) + file;
        if (auto rows = ContentSource::Current().Read(common)) ReadTable(*rows, common, table->Lists());
    }
    if (!text || !ReadTable(*text, file, table->Lists())) {
        LogSystem::Error("can not load asset with dir:{0}", assetFileName);
        return nullptr;
    }
    table->OnLoadFinished();
    return (dictData[assetFileName] = std::move(table)).get();
}

void ConfigLoader::ClearTinyData() {
    for (auto& [name, table] : dictData) table->Release();
}

void ConfigLoader::Release() {
    ClearTinyData();
    dictData.clear();
    if (instance == this) instance = nullptr;
}

DataManager::DataManager() = default;

DataManager::~DataManager() {
    if (instance == this) instance = nullptr;
}

void DataManager::Init() {
    if (!instance) instance = this;
}

void DataManager::LoadAsset() {
    auto load = [](auto*& table, const char* name) {
        table = ConfigLoader::Instance()->GetData<std::remove_pointer_t<std::remove_reference_t<decltype(table)>>>(name);
    };
    // The constants come first: others read them while they prepare themselves.
    load(constantDataSet, "ConstantData");
    load(descriptionDataSet, "DescriptionData");
    load(windowPageDataSet, "WindowPageData");
    load(levelDataSet, "LevelData");
    load(materialDataSet, "MaterialData");
    load(serverErrorDataSet, "ServerErrorData");
    load(staminaDataSet, "StaminaData");
    load(constDataSet, "GameConstData");
    load(heroDataSet, "HeroData");
    load(playerHeadDataSet, "PlayerHeadData");
    maskwordDataSet = std::make_unique<MaskWordDataSet>(GameEngine::LowMemory());
    maskwordDataSet->LoadAsset();
}

void DataManager::Release() {
    if (instance == this) instance = nullptr;
    constantDataSet = nullptr;
    descriptionDataSet = nullptr;
    windowPageDataSet = nullptr;
    levelDataSet = nullptr;
    materialDataSet = nullptr;
    serverErrorDataSet = nullptr;
    staminaDataSet = nullptr;
    constDataSet = nullptr;
    heroDataSet = nullptr;
    playerHeadDataSet = nullptr;
    maskwordDataSet = nullptr;
}

}  // namespace Orvane
