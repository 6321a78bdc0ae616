/*
 * Points the device's folders at a fresh directory under the system's temporary one, and on
 * destruction puts the former folders back before it deletes the directory with all that was
 * written there.
 */
#pragma once

#include <filesystem>
#include <string>

#include "platform/files.h"

namespace Orvane {

/// The device's folders for one test, gone with it.
struct TemporaryFolder {
    std::filesystem::path path;
    // Copied before the constructor's body overwrites the current folders, so that the destructor
    // has something to go back to.
    DeviceFolders before = DeviceFolders::Current();

    TemporaryFolder() {
        std::string name = (std::filesystem::temp_directory_path() / "orvane-XXXXXX").string();
        path = mkdtemp(name.data());
        DeviceFolders::Current() = {path / "persistent", path / "shipped", path / "cache"};
        for (const auto& folder : {path / "persistent", path / "shipped", path / "cache"}) std::filesystem::create_directories(folder);
    }
    ~TemporaryFolder() {
        DeviceFolders::Current() = before;
        std::error_code ignored;
        std::filesystem::remove_all(path, ignored);
    }
};

}  // namespace Orvane
