/*
 * Declares the iOS bridges: a common base that speaks to the plug-in through NativeSdk, and two
 * final classes for the other publishers. Begin sets up the listener, requests then go out as
 * named calls, and answers come back through OnMessage. The virtual Type and GetChannelID let the
 * shared login code in the base label a login for the right edition.
 */
#pragma once

#include <string>

#include "publisher/native_sdk.h"
#include "publisher/sdk_util.h"

namespace Orvane {

/// Publisher A on iOS, and what all bridges there have in common. The native plug-in answers with named messages, each with
/// one text.
class IOSSDK : public SDKUtil {
public:
    // The text names the entry of the settings file to load, so each subclass passes its own.
    explicit IOSSDK(NativeSdk& native, const std::string& settings = "IOSSDK");
    virtual void Begin();

    /// "onLoginSuccess", "onPayFailed" ...
    virtual void OnMessage(const std::string& name, const std::string& payload);

    void Login() override;
    void Logout() override { native.Call("Logout", {}); }
    // Uses the virtual Logout, so for IOSZarvekSDK a switch also runs LogoutCB straight away.
    void SwitchAccount() override { Logout(); }
    void NotifyZone(int64_t roleid, const std::string& rolename) override;
    void CreateRole(int64_t roleid, const std::string& rolename) override;
    void SetRoleInfo(int64_t, const std::string&, int, int64_t, const std::string&, const std::string&) override {}
    // The list goes out as one value, not one value per text, and without the extra bool that the
    // Android bridge adds.
    void PushLocal(const std::vector<std::string>& message) override { native.Call("SDKPushLocal", {message}); }
    void ClearLocalMessage() override { native.Call("ClearLocalMessage", {}); }
    void OnAppResume() override { native.Call("AppBecameActive", {}); }
    void OnAppStop() override { native.Call("AppBackGround", {}); }
    int GetChannelID() const override { return 1000; }
    int GetPayPlatformId() const override { return 2; }

protected:
    // Goes into the login arguments and also decides whether a logout stops the data SDK. A new
    // edition has to override it, or it logs in as LOGIN_VEMMIOS.
    virtual LoginType Type() const { return LoginType::LOGIN_VEMMIOS; }

    // Not owned; it must outlive the bridge.
    NativeSdk& native;
    // Filled in the constructor, though IOSZarvekSDK overwrites server_id in its Begin.
    SdkSettings settings;
};

/// Publisher B on iOS.
class IOSDravelSDK final : public IOSSDK {
public:
    explicit IOSDravelSDK(NativeSdk& native) : IOSSDK(native, "IOSDravelSDK") {}

    void NotifyZone(int64_t roleid, const std::string& rolename) override;
    void CreateRole(int64_t roleid, const std::string& rolename) override;
    void RoleLevelUp(int rolelvl, const std::string&) override;
    void TutorialComplete() override { Track("tutorial", 0); }
    // Sends the pay data alone, where IOSZarvekSDK adds the server and the player's level.
    void Pay(const std::string& payData) override { native.Call("Pay", {payData}); }
    int GetChannelID() const override { return 2000; }
    int GetPayPlatformId() const override { return 9; }
    MoneyType UsualMoney() const override { return MoneyType::TWD; }
    bool IsOverseas() const override { return true; }

protected:
    LoginType Type() const override { return LoginType::LOGIN_DRAVEL_IOS; }

private:
    // The call always has three values, with an empty text in the middle. Events without a number
    // of their own, such as "tutorial", pass 0.
    void Track(const std::string& event, int value) { native.Call("AppsTrackEvent", {event, std::string(), int64_t(value)}); }
};

/// Publisher C on iOS.
class IOSZarvekSDK final : public IOSSDK {
public:
    explicit IOSZarvekSDK(NativeSdk& native) : IOSSDK(native, "IOSZarvekSDK") {}
    void Begin() override;

    void Logout() override;
    void Pay(const std::string& payData) override;
    void UserCenter(const std::string& nickname, const std::string& version) override;
    void CustomerServiceCenter(const std::string& nickname, const std::string& version) override;
    bool HasUserCenter() const override { return true; }
    int GetChannelID() const override { return 3000; }
    // Equal to IOSDravelSDK's number; the channel IDs, 2000 and 3000, keep the two apart.
    int GetPayPlatformId() const override { return 9; }
    MoneyType UsualMoney() const override { return MoneyType::KRW; }

protected:
    LoginType Type() const override { return LoginType::LOGIN_KR_IOS; }
};

}  // namespace Orvane
