/*
 * Owns the tables and the mask words between LoadAsset and Release. The first manager to call Init
 * becomes the shared instance, and only that one clears it again, so the end of another manager
 * leaves it in place.
 */
#include "data/data_manager.h"

#include "data/constant_table.h"
#include "data/mask_words.h"
#include "data/text_table.h"
#include "engine/game_engine.h"

namespace Orvane {

DataManager::DataManager() = default;

DataManager::~DataManager() {
    if (instance == this) instance = nullptr;
}

void DataManager::Init() {
    if (!instance) instance = this;
}

void DataManager::LoadAsset() {
    tables = std::make_unique<Tables>();
    Tables::Get<ConstantDataSet>();
    Tables::Get<DescriptionDataSet>();
    maskwordDataSet = std::make_unique<MaskWordDataSet>(GameEngine::LowMemory());
    maskwordDataSet->LoadAsset();
}

void DataManager::Release() {
    if (instance == this) instance = nullptr;
    tables = nullptr;
    maskwordDataSet = nullptr;
}

}  // namespace Orvane
