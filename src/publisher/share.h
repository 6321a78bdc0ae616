#pragma once

#include <functional>
#include <string>

#include "platform/routine.h"
#include "platform/texture.h"
#include "publisher/social_share.h"
#include "ui/smart_res_window.h"

namespace Orvane {

struct ShareWindowArg final : EventArgs {
    Ref<Texture> texture;
};

/// Turns what the screen shows into a card with the player's name, and gives it to the phone.
class ShareManager {
public:
    static ShareManager& Instance();

    /// Takes the picture of the screen at the end of this frame and opens the card; then calls back, so that the screen can
    /// show its buttons again.
    void OpenShareWindow(std::function<void()> opened = nullptr, int rendersort = 0);
    void OpenShareWindowEx(const Ref<Object>& button);
    void CaptureScreenAsyn(std::function<void(Ref<Texture>)> taken);
    /// A part of the screen, at once; it is also written to `path`. None for a place where pictures don't belong.
    static Ref<Texture> CaptureScreen(const Rect& area, const std::string& path);
    static void SaveScreenShot(const std::string& path = {});
    void ShareGame(SharePlatform platform);
    bool SaveCache();

    static std::string GetShareTitle(SharePlatform platform);
    static std::string GetShareText(SharePlatform platform);
    static std::string GetShareUrl(SharePlatform platform);
    static std::string GetDefaultImagePath();
    static std::string GetSaveName();
    /// A new name in the camera's folder.
    static std::string GetSaveImagePath();

    /// The device's; none before the client has begun.
    SocialShare* social = nullptr;

private:
    Routine Capture(std::function<void(Ref<Texture>)> taken);
};

class ShareWindow final : public EnforceWindow {
public:
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::ShareWindow; }
    void SetData(EventArgs* args) override;

protected:
    void OnInit() override;
    void OnShown() override;

private:
    void OnWeChat() { ShareManager::Instance().ShareGame(SharePlatform::WeChat); }
    void OnWeibo() { ShareManager::Instance().ShareGame(SharePlatform::SinaWeibo); }
    void OnFacebook() { ShareManager::Instance().ShareGame(SharePlatform::Facebook); }
    void OnKeep();
    void OnReturn();
};

}  // namespace Orvane
