#pragma once

#include <filesystem>

#include "platform/device.h"

namespace Orvane {

class NativeSdk;
struct SystemConfig;

/// On phones a service of the publisher's learns of crashes. Elsewhere the next start says in the log that the last run broke
/// off: while the game runs, a file stands beside the saves.
class CrashReports {
public:
    CrashReports(const SystemConfig& config, DevicePlatform platform, NativeSdk& native);
    ~CrashReports();
    CrashReports(const CrashReports&) = delete;
    CrashReports& operator=(const CrashReports&) = delete;

private:
    bool IsAlone() const;

    std::filesystem::path running;
    int file = -1;
};

}  // namespace Orvane
