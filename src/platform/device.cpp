/*
 * Answers questions about the machine through SDL, uname and /proc, and keeps small settings in
 * one JSON file in the persistent folder. Each access to a setting reads that file anew, and a
 * change writes it back whole, so nothing is cached between calls.
 */
#include "platform/device.h"

#include <SDL.h>
#include <sys/utsname.h>

#include <algorithm>
#include <fstream>
#include <nlohmann/json.hpp>
#include <random>

#include "platform/files.h"
#include "platform/log.h"

namespace Orvane {
namespace {

std::filesystem::path SettingsFile() {
    return DeviceFolders::Current().persistent / "settings.json";
}

nlohmann::json ReadSettings() {
    auto text = ReadFile(SettingsFile());
    // Parsing without exceptions: a missing, damaged or differently shaped file counts as an empty
    // object.
    auto json = text ? nlohmann::json::parse(*text, nullptr, false) : nlohmann::json();
    return json.is_object() ? json : nlohmann::json::object();
}

utsname System() {
    utsname system{};
    uname(&system);
    return system;
}

}  // namespace

int Device::MemoryMegabytes() {
    return SDL_GetSystemRAM();
}

int Device::FreeMemoryMegabytes() {
    std::ifstream lines("/proc/meminfo");
    for (std::string name, rest; lines >> name && std::getline(lines, rest);)
        if (name == "MemAvailable:") return static_cast<int>(std::atoll(rest.c_str()) / 1024);
    return MemoryMegabytes();
}

int Device::GraphicsMemoryMegabytes() {
    return 0;  // shared with the system on machines without a card of their own
}

std::string Device::Model() {
    return System().machine;
}

std::string Device::OperatingSystem() {
    utsname system = System();
    return std::string(system.sysname) + " " + system.release;
}

std::string Device::UniqueId() {
    nlohmann::json settings = ReadSettings();
    // The id shares the file with the numbers of SetInt, so the key "deviceId" is taken.
    if (auto id = settings.find("deviceId"); id != settings.end() && id->is_string()) return *id;
    std::random_device random;
    std::string id;
    // Four numbers of eight hex digits each, padded with zeros, make an id of 32 digits.
    for (int i = 0; i < 4; ++i) id += fmt::format("{:08x}", random());
    settings["deviceId"] = id;
    WriteFile(SettingsFile(), settings.dump());
    return id;
}

std::string Device::Language() {
    std::string language = "en-US";
    if (SDL_Locale* locales = SDL_GetPreferredLocales()) {
        // The first entry is the one the user prefers most. Its country may be null, and then "en"
        // stands alone.
        if (locales->language) language = locales->language + (locales->country ? std::string("-") + locales->country : "");
        SDL_free(locales);
    }
    return language;
}

void Device::KeepAwake() {
    SDL_DisableScreenSaver();
}

bool Device::IsWebAddress(const std::string& url) {
    std::string start = url.substr(0, 8);
    std::ranges::transform(start, start.begin(), [](unsigned char c) { return std::tolower(c); });
    return (start.starts_with("http://") || start.starts_with("https://")) &&
           std::ranges::none_of(url, [](unsigned char c) { return c <= ' ' || c == 0x7f; });
}

bool Device::OpenUrl(const std::string& url) {
    if (IsWebAddress(url)) return SDL_OpenURL(url.c_str()) == 0;
    LogSystem::Warn("{0} is no web address and is not opened", url);
    return false;
}

int Device::GetInt(const std::string& key, int otherwise) {
    nlohmann::json settings = ReadSettings();
    auto value = settings.find(key);
    return value != settings.end() && value->is_number_integer() ? value->get<int>() : otherwise;
}

void Device::SetInt(const std::string& key, int value) {
    // The whole object is read first, so that the other settings survive the write.
    nlohmann::json settings = ReadSettings();
    settings[key] = value;
    WriteFile(SettingsFile(), settings.dump());
}

}  // namespace Orvane
