#pragma once

#include <filesystem>
#include <string>

#include "platform/device.h"
#include "platform/files.h"

namespace Orvane {

/// Where bundles lie on the device, each folder with its "version.txt".
struct BundleFolders {
    /// Came with the installed client; read-only.
    static std::filesystem::path Shipped() { return DeviceFolders::Current().shipped / "AssetBundles"; }
    /// Downloaded since; wins over the shipped one.
    static std::filesystem::path Downloaded() { return DeviceFolders::Current().persistent / "AssetBundles"; }
    /// What a running update has brought so far. Beside the downloaded ones, so that installing only renames.
    static std::filesystem::path Staging() { return DeviceFolders::Current().persistent / "AssetBundles.update"; }

    static constexpr const char* versionFileName = "version.txt";
    static constexpr const char* signatureFileName = "version.txt.sig";
    static constexpr const char* manifestName = "AssetBundles";
    static constexpr const char* videoPath = "video/";
    /// Part of the download address: each device has bundles of its own.
    static constexpr const char* PlatformName(DevicePlatform platform = devicePlatform) {
        return platform == DevicePlatform::Android ? "Android" : platform == DevicePlatform::Ios ? "iOS" : "Linux";
    }
};

}  // namespace Orvane
