/*
 * Keeps the device's settings in one JSON file, which SaveHelper reads and writes. Load gives
 * default settings when there is no file or it can't be used, and Save writes the whole object.
 */
#include "engine/client_data.h"

#include <nlohmann/json.hpp>

#include "engine/save_helper.h"
#include "platform/files.h"
#include "platform/log.h"

namespace Orvane {

// A key missing from the file keeps its default, so older files still load. The member names are
// the keys: renaming one loses its stored value.
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(ClientData, danmuEnable, lastUser, musicVolume, effectVolume, voiceVolume, musicSwitch,
                                                effectSwitch, voiceSwitch, autoPlayStory, friendSwitch, installObb)

namespace {

std::filesystem::path File() {
    return DeviceFolders::Current().persistent / "Client.data";
}

}  // namespace

ClientData ClientData::Load() {
    std::error_code failed;
    if (!std::filesystem::exists(File(), failed)) return {};
    try {
        if (auto json = SaveHelper::GetData(File(), true)) return json->get<ClientData>();
    } catch (const nlohmann::json::exception&) {
        // a field of the wrong kind: as damaged as the rest
    }
    // Reached when GetData yields nothing as well as after the exception.
    LogSystem::Error("本地存储数据解析失败，重置为默认: {0}", "Client.data");
    std::filesystem::remove(File(), failed);
    return {};
}

void ClientData::Save() const {
    SaveHelper::SetData(File(), *this, true);
}

}  // namespace Orvane
