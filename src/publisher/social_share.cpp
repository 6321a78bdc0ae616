/*
 * Hands pictures to the phone's sharing SDK by named native calls, or on a desktop copies them
 * into a folder; CreateShare chooses between the two by the device.
 */
#include "publisher/social_share.h"

#include "platform/device.h"
#include "platform/files.h"
#include "publisher/native_sdk.h"
#include "ui/ui_manager.h"

namespace Orvane {

bool NativeShare::HasClient(SharePlatform platform) {
    return native.CallInt("IsClientValid", {int64_t(platform)}) == 1;
}

void NativeShare::ShareImage(SharePlatform platform, const std::string& title, const std::string& text, const std::string& file) {
    native.Call("ShareContent", {int64_t(platform), title, text, file});
}

// The native call's outcome isn't known here, so true means handed over, not saved. The success
// text goes along for the native side.
bool NativeShare::SaveToAlbum(const std::string& file, const std::string& name, const std::string& success) {
    native.Call("SaveImage", {file, name, success, std::string()});
    return true;
}

// A failed read or write returns before the message, so the player reads of success only when the
// copy exists.
bool DesktopShare::SaveToAlbum(const std::string& file, const std::string& name, const std::string& success) {
    auto bytes = ReadFile(file);
    if (!bytes || !WriteFile(DeviceFolders::Current().persistent / "Pictures" / name, *bytes)) return false;
    UIManager::Instance()->ShowPopWarning(success);
    return true;
}

std::unique_ptr<SocialShare> CreateShare(NativeSdk& native) {
    if (devicePlatform == DevicePlatform::Desktop) return std::make_unique<DesktopShare>();
    return std::make_unique<NativeShare>(native);
}

}  // namespace Orvane
