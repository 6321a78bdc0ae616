/*
 * Turns the game's account, role, payment and push requests into calls by name on a NativeSdk,
 * with one class per publisher edition. AndriodSDK holds the shared calls, the settings and the
 * user name, and the final classes below it replace the parts where their SDK differs. Much of
 * that happens through protected virtual hooks: a request enters by a public method, and OnLogin,
 * Lifecycle or PayValues supplies the edition's own part. An empty override matters here, since it
 * keeps the base class's call from being sent.
 */
#pragma once

#include <memory>
#include <string>

#include "publisher/native_sdk.h"
#include "publisher/sdk_util.h"

namespace Orvane {

/// Publisher A on Android, and what all bridges on Android have in common. The SDK answers with one JSON text at a time.
class AndriodSDK : public SDKUtil {
public:
    explicit AndriodSDK(NativeSdk& native, const std::string& settings = "AndriodSDK");
    /// To be called once, after the bridge has been made.
    virtual void Begin();

    void OnVessikGameSdkCallback(const std::string& message);

    void Login() override;
    // Only asks the native side to log out; the game's own logout callback isn't run from here.
    void Logout() override { native.Call("logout", {}); }
    // Calls Logout through the virtual table, so an edition with its own Logout, such as
    // AndroidZarvekSDK, uses that one here too.
    void SwitchAccount() override { Logout(); }
    void CheckLogin() override { native.Call("checkLogin", {}); }
    void CheckRealNameAuth() override { native.Call("isRealNameAuth", {}); }
    void GetUserInfo() override { native.Call("getUserInfo", {}); }
    void CreateRole(int64_t roleid, const std::string& rolename) override;
    void NotifyZone(int64_t roleid, const std::string& rolename) override;
    // The values are dropped at this level; of the editions in this header, AndroidUnionSDK alone
    // overrides it.
    void SetRoleInfo(int64_t, const std::string&, int, int64_t, const std::string&, const std::string&) override {}
    void Pay(const std::string& payData) override;
    void InitPushService() override { native.Call("initPushService", {}); }
    // The whole list travels as one SdkValue, followed by a separate bool. RecordingSdk would note
    // {"a", "b"} as "PushLocal|a|b true".
    void PushLocal(const std::vector<std::string>& message) override { native.Call("PushLocal", {message, true}); }
    void ClearLocalMessage() override { native.Call("ClearPushLocal", {}); }
    void ExitGame() override { native.Call("exit", {}); }
    int GetChannelID() const override { return 24; }
    int GetPayPlatformId() const override { return 1; }
    // The three app events pass through the virtual Lifecycle, so an edition can reroute them all
    // with one override, as AndroidUnionSDK does.
    void OnAppResume() override { Lifecycle("appOnline"); }
    void OnAppStop() override { Lifecycle("appOffline"); }
    void OnAppDestroy() override { Lifecycle("appDestory"); }

protected:
    virtual void OnInit(int code, const std::string& data);
    // Each edition below overrides this, so a change here doesn't reach their logins unless their
    // versions call it.
    virtual void OnLogin(int code, const std::string& data);
    virtual void Lifecycle(const std::string& step);
    /// The arguments of "pay" for an order, in the order that the SDK wants.
    virtual SdkValues PayValues(const struct OrderInfo& order, int price, int count) const;
    /// The collection of data begins with the first login.
    void InitDataSDK(const std::string& uid);
    void CallData(const std::string& step);
    void Accept(LoginType type, const std::string& uid, const std::string& token, const std::string& session = "");

    // Held by reference and not owned: the NativeSdk must outlive the bridge.
    NativeSdk& native;
    SdkSettings settings;
    std::string userName;

private:
    bool dataReady = false;
};

/// The edition of the app stores: it logs in through their union, and two of them offer a choice.
class AndroidUnionSDK final : public AndriodSDK {
public:
    explicit AndroidUnionSDK(NativeSdk& native) : AndriodSDK(native, "AndroidUnionSDK") {}
    // Deliberately empty, so that AndriodSDK::Begin doesn't run for this edition.
    void Begin() override {}

    void Login() override;
    // Only stores the choice and sends nothing. The value is static, so it also holds for a bridge
    // made later in the same run.
    void ChooseLoginKind(int kind) override { platform = kind; }
    // This and the next two are empty to suppress the base's "checkLogin", "isRealNameAuth" and
    // "getUserInfo" calls.
    void CheckLogin() override {}
    void CheckRealNameAuth() override {}
    void GetUserInfo() override {}
    // Skips AndriodSDK::Pay and goes straight to the implementation in SDKUtil.
    void Pay(const std::string& payData) override { SDKUtil::Pay(payData); }
    // Role id and name are left out, here and in NotifyZone: the native side gets just the name of
    // the event.
    void CreateRole(int64_t, const std::string&) override { native.Call("createRole", {}); }
    void NotifyZone(int64_t, const std::string&) override { native.Call("chooseServer", {}); }
    void SetRoleInfo(int64_t roleid, const std::string& rolename, int level, int64_t serverid, const std::string& servername,
                     const std::string& createTime) override;
    void RoleLevelUp(int, const std::string& levelupTime) override { native.Call("levelUp", {levelupTime}); }
    // Asked of the native side at each call, where the other bridges return a constant. With
    // RecordingSdk it is 0 unless an answer has been set.
    int GetChannelID() const override { return native.CallInt("GetChannelID", {}); }
    bool IsMOLT() const override;
    // Exactly 1 counts as logged in; 0 and other numbers count as not.
    bool IsSDKLogin() const override { return native.CallInt("isLogin", {}) == 1; }
    int GetPayPlatformId() const override { return 7; }

protected:
    void OnLogin(int code, const std::string& data) override;
    // Hands the step directly to CallData in place of the base's handling.
    void Lifecycle(const std::string& step) override { CallData(step); }

private:
    static inline int platform = 0;  ///< 0 the union's own login, 1 and 2 the two buttons; kept for the run
};

/// Publisher B, overseas: it wants to know of some great moments.
class AndroidDRAVELSDK final : public AndriodSDK {
public:
    explicit AndroidDRAVELSDK(NativeSdk& native) : AndriodSDK(native, "AndroidDRAVELSDK") {}
    void Begin() override;

    void NotifyZone(int64_t roleid, const std::string& rolename) override;
    void CreateRole(int64_t roleid, const std::string& rolename) override;
    void RoleLevelUp(int rolelvl, const std::string&) override;
    void TutorialComplete() override { native.Call("eventTutorial", {}); }
    int GetChannelID() const override { return 2001; }
    int GetPayPlatformId() const override { return 8; }
    MoneyType UsualMoney() const override { return MoneyType::TWD; }
    bool IsOverseas() const override { return true; }

protected:
    void OnLogin(int code, const std::string& data) override;
    // Changes just the argument list of a payment; the hook gets the order, price and count from
    // its caller and must return the values in this SDK's order.
    SdkValues PayValues(const OrderInfo& order, int price, int count) const override;
};

/// Publisher C.
class AndroidZarvekSDK final : public AndriodSDK {
public:
    explicit AndroidZarvekSDK(NativeSdk& native) : AndriodSDK(native, "AndroidZarvekSDK") {}
    void Begin() override;

    void Logout() override;
    void UserCenter(const std::string& nickname, const std::string& version) override;
    void CustomerServiceCenter(const std::string& nickname, const std::string& version) override;
    bool HasUserCenter() const override { return true; }
    int GetChannelID() const override { return 3001; }
    // The same number as AndroidDRAVELSDK, so it can't tell the two apart; the channel IDs, 2001
    // and 3001, can.
    int GetPayPlatformId() const override { return 8; }
    MoneyType UsualMoney() const override { return MoneyType::KRW; }

protected:
    void OnLogin(int code, const std::string& data) override;
    SdkValues PayValues(const OrderInfo& order, int price, int count) const override;
};

}  // namespace Orvane
