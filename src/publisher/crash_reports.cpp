#include "publisher/crash_reports.h"

#include "engine/system_config.h"
#include "platform/files.h"
#include "platform/log.h"
#include "publisher/native_sdk.h"

namespace Orvane {

CrashReports::CrashReports(const SystemConfig& config, DevicePlatform platform, NativeSdk& native) {
    if (config.useSdk && platform != DevicePlatform::Desktop) {
        bool own = platform == DevicePlatform::Android && (config.sdktype == SdkType::Zarvek || config.sdktype == SdkType::Dravel);
        const char* edition = !own ? "CrashReports" : config.sdktype == SdkType::Zarvek ? "CrashReportsZarvek" : "CrashReportsDravel";
        native.Call("initCrashReports", {SdkSettings::Load(edition).app_id});
        native.Call("enableCrashHandler", {});
        return;
    }
    running = DeviceFolders::Current().persistent / "running";
    if (std::filesystem::exists(running)) LogSystem::Warn("the last run broke off");
    if (!WriteFile(running, "")) running.clear();
}

CrashReports::~CrashReports() {
    std::error_code failed;
    if (!running.empty()) std::filesystem::remove(running, failed);
}

}  // namespace Orvane
