/*
 * Keeps the lines of this run in memory and writes all of them to the file each time SetInfo adds
 * one. Reading and clearing go through SavePath too, which makes the folder and an empty file
 * first if needed.
 */
#include "devtools/creat_log_manager.h"

#include <ctime>

#include "platform/files.h"
#include "platform/log.h"

namespace Orvane {

CreatLogManager& CreatLogManager::Instance() {
    static CreatLogManager log;
    return log;
}

std::string CreatLogManager::LocalTime() {
    std::time_t now = std::time(nullptr);
    std::tm parts{};
    localtime_r(&now, &parts);
    char text[64];
    // strftime returns the length it wrote, or 0 when the text doesn't fit, which gives an empty
    // string.
    return {text, std::strftime(text, sizeof text, "%x %X", &parts)};
}

std::filesystem::path CreatLogManager::SavePath() const {
    std::filesystem::path folder = DeviceFolders::Current().persistent / "Kelmo", file = folder / "info";
    std::error_code failed;
    // With an error_code, a failure here doesn't throw; it shows up when the file can't be
    // written.
    std::filesystem::create_directories(folder, failed);
    if (!std::filesystem::exists(file, failed) && !WriteFile(file, "")) LogSystem::Error("the battle checks have no log");
    return file;
}

void CreatLogManager::SetInfo(std::string_view line) {
    written += "【" + LocalTime() + "】";
    written += line;
    written += '\n';
    if (!WriteFile(SavePath(), written)) LogSystem::Error("the battle checks can't write their log");
}

std::string CreatLogManager::Reader() const {
    return ReadFile(SavePath()).value_or("");
}

void CreatLogManager::ClearAll() const {
    std::error_code failed;
    // Only the file goes; the lines in memory stay.
    std::filesystem::remove(SavePath(), failed);
}

}  // namespace Orvane
