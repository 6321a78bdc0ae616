#pragma once

#include <memory>
#include <string>

namespace Orvane {

class NativeSdk;

/// Where a picture can be shared, by the numbers of the sharing SDK.
enum class SharePlatform { SinaWeibo = 1, Facebook = 10, WeChat = 22, FacebookMessenger = 46, FacebookAccount = 58 };

/// The device's side of sharing: its networks and its photo album.
class SocialShare {
public:
    virtual ~SocialShare() = default;
    virtual bool HasClient(SharePlatform platform) = 0;
    virtual void ShareImage(SharePlatform platform, const std::string& title, const std::string& text, const std::string& file) = 0;
    /// False when it could not be handed over. The album itself shows the player that the picture is there.
    virtual bool SaveToAlbum(const std::string& file, const std::string& name, const std::string& success) = 0;
};

/// A phone's, through its SDK.
class NativeShare final : public SocialShare {
public:
    explicit NativeShare(NativeSdk& native) : native(native) {}
    bool HasClient(SharePlatform platform) override;
    void ShareImage(SharePlatform platform, const std::string& title, const std::string& text, const std::string& file) override;
    bool SaveToAlbum(const std::string& file, const std::string& name, const std::string& success) override;

private:
    NativeSdk& native;
};

/// A desktop's: no networks, and a folder of pictures beside the saves.
class DesktopShare final : public SocialShare {
public:
    bool HasClient(SharePlatform) override { return false; }
    void ShareImage(SharePlatform, const std::string&, const std::string&, const std::string&) override {}
    bool SaveToAlbum(const std::string& file, const std::string& name, const std::string& success) override;
};

std::unique_ptr<SocialShare> CreateShare(NativeSdk& native);

}  // namespace Orvane
