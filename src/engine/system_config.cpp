/*
 * Turns two JSON files into one SystemConfig. Shipped() parses the file in the content and gives
 * nothing when it is missing or damaged; Load() then lays the developer's overrides over the
 * result. Overrides never stand alone: without a readable shipped file, Load() returns none and
 * does not look at them.
 */
#include "engine/system_config.h"

#include <nlohmann/json.hpp>

#include "platform/content.h"
#include "platform/files.h"
#include "platform/log.h"

namespace Orvane {

// A key absent from the JSON keeps the struct's default. cdnUrl, accountLevel and debugConsole are
// not listed, so the shipped file cannot set them.
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(SystemConfig, gameVersion, fromBundle, LoginUrl, LoginIP, LoginPort, useSdk, sdktype, tag,
                                                Debug, Warning, Error, ToTraditional, languageType, obb, saveKey, scriptKey, frameKey,
                                                updateKey)

namespace {

/// Keys count in this order; the first one that is missing or of the wrong kind ends it, and those before it stay.
void ApplyOverrides(SystemConfig& config) {
    auto text = ReadFile(DeviceFolders::Current().persistent / "extraLoginData.json");
    if (!text) return;
    auto json = nlohmann::json::parse(*text, nullptr, false);
    if (!json.is_object()) {
        LogSystem::Warn("{0}", "extraLoginData.json can not be read and is ignored");
        return;
    }
    // Says whether the key was there as an integer, so that the caller can stop: 7300 counts,
    // "7300" and 7300.0 do not.
    auto integer = [&](const char* key, auto set) {
        auto value = json.find(key);
        if (value == json.end() || !value->is_number_integer()) return false;
        set(value->get<int>());
        return true;
    };
    auto asText = [](const nlohmann::json& value) { return value.is_string() ? value.get<std::string>() : value.dump(); };
    if (!json.contains("LoginIp")) return;
    config.LoginIP = asText(json["LoginIp"]);
    if (json.contains("LoginUrl")) config.LoginUrl = asText(json["LoginUrl"]);
    if (!integer("LoginPort", [&](int value) { config.LoginPort = value; })) return;
    if (!json.contains("CdnUrl")) return;
    config.cdnUrl = asText(json["CdnUrl"]);
    // && stops at the first failure: without serverListTag, accountLevel stays -1 and debugConsole
    // stays off, whatever the file says of them.
    integer("serverListTag", [&](int value) { config.tag = value; }) &&
        integer("AccountLevel", [&](int value) { config.accountLevel = value; }) &&
        integer("debugConsole", [&](int value) { config.debugConsole = value > 0; });
}

}  // namespace

std::optional<SystemConfig> SystemConfig::Shipped() {
    constexpr const char* file = "Data/SystemConfig.json";
    auto text = ContentSource::Current().Read(file);
    if (!text) {
        LogSystem::Error("{0} is missing", file);
        return std::nullopt;
    }
    try {
        // Exceptions are on and comments in the file are skipped; a syntax error or a value of the
        // wrong kind lands in the catch below.
        return nlohmann::json::parse(*text, nullptr, true, true).get<SystemConfig>();
    } catch (const std::exception& failure) {
        LogSystem::Error("{0} can not be read: {1}", file, failure.what());
        return std::nullopt;
    }
}

std::optional<SystemConfig> SystemConfig::Load() {
    auto config = Shipped();
    if (config) ApplyOverrides(*config);
    return config;
}

}  // namespace Orvane
