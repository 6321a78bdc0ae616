#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "data/shop/money_type.h"
#include "engine/event_system.h"
#include "platform/device.h"
#include "publisher/login_info.h"

namespace Orvane {

struct SDKLoginArgs final : EventArgs {
    LoginType loginType = LoginType::LOGIN_PWD;
    std::string uid, token, productCode, channel, sessionid, appid;
};
struct SDKLoginFailArgs final : EventArgs {
    int errorCode = 0;
    std::string errorMsg;
};
struct SDKPaySuccess final : EventArgs {
    std::string identifier, cpOrderId, orderNo;
};
struct SDKPayFail final : EventArgs {
    std::string identifier, cpOrderId, errorCode, errorMsg;
};

/// How the game reaches the publisher: its login, payments and notices. One bridge exists per run; the game never knows
/// which publisher it is.
class SDKUtil {
public:
    SDKUtil();
    virtual ~SDKUtil();
    SDKUtil(const SDKUtil&) = delete;
    SDKUtil& operator=(const SDKUtil&) = delete;

    static SDKUtil* Instance() { return instance; }

    // What the game asks for.
    virtual void Splash() {}
    virtual void Login() = 0;
    virtual void CheckLogin() {}
    virtual void Logout() = 0;
    virtual void SwitchAccount() = 0;
    virtual void NotifyZone(int64_t, const std::string&) {}
    /// Takes an order as `OrderInfo::ToJson` writes it. A bridge that can't pay says so at once.
    virtual void Pay(const std::string& payData);
    virtual void GetUserInfo() {}
    virtual void SetRoleInfo(int64_t roleid, const std::string& rolename, int level, int64_t serverid, const std::string& servername,
                             const std::string& createTime) = 0;
    virtual void CreateRole(int64_t, const std::string&) {}
    virtual void RoleLevelUp(int, const std::string&) {}
    virtual void RealNameAuth() {}
    virtual void CheckRealNameAuth() {}
    virtual int GetChannelID() const = 0;
    virtual void Register() {}
    virtual void ExitGame() {}
    virtual void UserCenter(const std::string&, const std::string&) {}
    virtual void CustomerServiceCenter(const std::string&, const std::string&) {}
    virtual bool IsSDKLogin() const { return true; }

    virtual void OnAppResume() {}
    virtual void OnAppStop() {}
    virtual void OnAppDestroy() {}
    virtual void InitPushService() {}
    virtual void PushLocal(const std::vector<std::string>&) {}
    virtual void ClearLocalMessage() {}
    /// The app store editions whose login page has buttons of its own.
    virtual bool IsMOLT() const { return false; }
    /// Which of those buttons the player took: 1 or 2.
    virtual void ChooseLoginKind(int) {}
    virtual int GetPayPlatformId() const { return 0; }
    /// In which money its players see prices before they choose.
    virtual MoneyType UsualMoney() const { return MoneyType::RMB; }
    /// Publisher B's editions: another share card, and events for great moments.
    virtual bool IsOverseas() const { return false; }
    virtual void TutorialComplete() {}
    /// The profile offers the publisher's user centre and customer service.
    virtual bool HasUserCenter() const { return false; }
    /// The game asks for the name and password itself.
    virtual bool HasPasswordLogin() const { return false; }
    static void Log(const std::string& text);

    // What the publisher answers.
    void LoginCB(const SDKLoginArgs& login);
    void LoginFailCB(int code, const std::string& message);
    void LogoutCB();
    void PaySuccessCB(const SDKPaySuccess& payment);
    void PayFailCB(const SDKPayFail& payment);
    void PayCancel();
    void ExitGameCB();

    /// The shop that keeps the open order; none before the player's state is there.
    std::function<void(const SDKPaySuccess&)> paid;
    std::function<void(const SDKPayFail&)> payFailed;
    std::function<void()> payCancelled;

    void SetLoginInfo(int64_t playerGuid, int serverID);
    /// The role, as publishers want to know it.
    void ReportRole(int64_t guid, const std::string& name, int level, int64_t createtime);
    /// What the servers learn of the device, as JSON text.
    std::string GetDeviceInfo() const;
    /// Publisher C's number for the login server that the client was shipped with; empty for one that it doesn't know.
    static std::string GetServerID();
    /// The engine stops: the login is forgotten.
    void Release() { loginInfo = {}; }

    LoginInfo loginInfo;

private:
    static inline SDKUtil* instance = nullptr;
};

/// No publisher: accounts have a name and a password.
class EditorSDK final : public SDKUtil {
public:
    void Login() override {}
    void Logout() override;
    void SwitchAccount() override { Logout(); }
    void SetRoleInfo(int64_t, const std::string&, int, int64_t, const std::string&, const std::string&) override {}
    int GetChannelID() const override { return -1; }
    bool HasPasswordLogin() const override { return true; }
    bool HasUserCenter() const override { return true; }
};

class NativeSdk;
struct SystemConfig;
/// The bridge for this edition and device; the login by name, after a log line, where there is none.
std::unique_ptr<SDKUtil> CreateSdk(const SystemConfig& config, DevicePlatform platform, NativeSdk& native);

}  // namespace Orvane
