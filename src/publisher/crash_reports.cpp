/*
 * Starts the native crash service, or else keeps a marker file whose survival shows that a run
 * didn't end normally. Each running game holds a shared lock on the marker, and the destructor
 * removes it when no other game holds one.
 */
#include "publisher/crash_reports.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include "engine/system_config.h"
#include "platform/files.h"
#include "platform/log.h"
#include "publisher/native_sdk.h"

namespace Orvane {

CrashReports::CrashReports(const SystemConfig& config, DevicePlatform platform, NativeSdk& native) {
    if (config.useSdk && platform != DevicePlatform::Desktop) {
        // Two Android editions have their own settings entry; all other phone builds, iOS
        // included, use "CrashReports".
        bool own = platform == DevicePlatform::Android && (config.sdktype == SdkType::Zarvek || config.sdktype == SdkType::Dravel);
        const char* edition = !own ? "CrashReports" : config.sdktype == SdkType::Zarvek ? "CrashReportsZarvek" : "CrashReportsDravel";
        native.Call("initCrashReports", {SdkSettings::Load(edition).app_id});
        native.Call("enableCrashHandler", {});
        // Leaves `file` at -1, which makes the destructor do nothing.
        return;
    }
    running = DeviceFolders::Current().persistent / "running";
    std::error_code failed;
    std::filesystem::create_directories(running.parent_path(), failed);
    // Must come before open, because O_CREAT makes the file and the check would then be true each
    // time.
    bool before = std::filesystem::exists(running, failed);
    file = ::open(running.c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
    // A file that was there may belong to a second game still running, so the lock is tried before
    // the log speaks of a broken run.
    if (before && IsAlone()) LogSystem::Warn("the last run broke off");
    ::flock(file, LOCK_SH);
}

CrashReports::~CrashReports() {
    if (file < 0) return;
    std::error_code failed;
    if (IsAlone()) std::filesystem::remove(running, failed);
    ::close(file);
}

/// No other game that runs holds the file.
bool CrashReports::IsAlone() const {
    // LOCK_NB makes this return at once instead of waiting while another game holds its shared
    // lock.
    return ::flock(file, LOCK_EX | LOCK_NB) == 0;
}

}  // namespace Orvane
