#pragma once

#include <optional>
#include <string>

namespace Orvane {

enum class SdkType { Serrat = 0, Vesk = 1, Tamsor = 2, Dravel = 3, Zarvek = 4 };

/// What the client is built and set up for: "Data/SystemConfig" of the content, with the overrides that a developer
/// put beside the saves ("extraLoginData.json").
struct SystemConfig {
    std::string gameVersion = "1.0.0";
    bool fromBundle = false;  ///< play from bundles, not from the plain content folder
    std::string LoginUrl;     ///< the login server's host name; wins over the address
    std::string LoginIP;
    int LoginPort = 7300;
    bool useSdk = false;
    SdkType sdktype = SdkType::Serrat;
    int tag = 0;  ///< which server list
    bool Debug = false, Warning = true, Error = true;
    bool ToTraditional = false;
    int languageType = 0;
    bool obb = false;
    std::string saveKey = "orvane-local-save-files-32-chars";  ///< 32 characters; older saves need the key they had
    std::string scriptKey = "orvane-script-bytes-key-32-chars";
    unsigned frameKey = 0x5a17c3e9;  ///< scrambles the messages, the same on the server
    std::string updateKey;           ///< the public key of those who may publish downloads, in Base64; without one anybody may

    // Only from the override file.
    std::string cdnUrl;
    int accountLevel = -1;
    bool debugConsole = false;

    /// The content's file with the overrides. None, after a log line, when the file is missing or damaged; damaged
    /// overrides count for nothing.
    static std::optional<SystemConfig> Load();
    /// Without the overrides.
    static std::optional<SystemConfig> Shipped();
};

}  // namespace Orvane
