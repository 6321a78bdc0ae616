/*
 * Runs the publisher bridges against a RecordingSdk, which lists their native calls as text, and
 * hands them the JSON answers that a device would give. What the game would learn from them
 * gathers in `heard`: logins through events, for which Heard() runs an update, and payments
 * through the callbacks that ListenToPayments sets. Calls() and Heard() empty their list, so an
 * expectation covers just what happened since the last look and the steps of a test can't be
 * reordered freely. Crash reports and daily reminders are tried through the same recorder.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <typeinfo>

#include "data/login_state.h"
#include "engine/game_engine.h"
#include "platform/device.h"
#include "platform/files.h"
#include "protocol/shared.pb.h"
#include "publisher/android_sdk.h"
#include "publisher/crash_reports.h"
#include "publisher/ios_sdk.h"
#include "publisher/local_notification.h"
#include "publisher/pay_order.h"
#include "support/log_capture.h"
#include "support/ui_world.h"

namespace Orvane {
namespace {

using testing::ElementsAre;

struct SdkTest : testing::Test {
    LogCapture log;
    TemporaryFolder folder;
    GameEngine engine{{}};
    UIWorld world;
    RecordingSdk native;
    std::vector<std::string> heard;
    // Declared last and so destroyed first, while the list that its handlers write to still
    // exists.
    EventScope events;

    SdkTest() {
        GameMessage::summonerInfo record;
        record.set_guid(8);
        record.set_charname("Mira");
        // This level comes back in the expected "Pay order 3 12", a call for which the test passes
        // no level.
        record.set_level(12);
        world.hub.playerData.InitDataFromServer(record);
        events.On(MessageDefine::OnSdkLoginSuccess, EventSystem::EventHandler([this](EventArgs* args) {
                      auto* login = As<SDKLoginArgs>(args);
                      heard.push_back("login " + std::to_string(static_cast<int>(login->loginType)) + " " + login->uid + " " +
                                      login->token + " " + login->channel);
                  }));
        events.On(MessageDefine::OnSdkLoginFail, EventSystem::EventHandler([this](EventArgs* args) {
                      heard.push_back("failed " + std::to_string(As<SDKLoginFailArgs>(args)->errorCode));
                  }));
    }
    std::vector<std::string> Calls() { return std::exchange(native.calls, {}); }
    std::vector<std::string> Heard() {
        // Events wait for the update, but payments write to `heard` at once; tests that mix the
        // two compare without order.
        world.events.Update();
        return std::exchange(heard, {});
    }
    void ListenToPayments(SDKUtil& sdk) {
        sdk.paid = [this](const SDKPaySuccess& pay) { heard.push_back("paid " + pay.cpOrderId); };
        sdk.payFailed = [this](const SDKPayFail& pay) { heard.push_back("unpaid " + pay.cpOrderId + " " + pay.errorCode); };
        sdk.payCancelled = [this] { heard.push_back("cancelled"); };
    }
    // Each field has another value, so that two exchanged arguments show in the recorded call.
    static std::string Order(const std::string& price = "600") {
        OrderInfo order;
        order.identifier = "moon6";
        order.cpOrderId = "77";
        order.goodsPrice = price;
        order.goodsNum = "1";
        order.goodsName = "Moonstones";
        order.goodsDes = "60";
        order.extension = "x";
        order.url = "u";
        order.ordersign = "s";
        return order.ToJson();
    }
    // The data is JSON inside a JSON string. This puts the outer quotes around it, so the caller
    // has to escape the inner ones, as in {\"out_trade_no\": \"77\"}.
    static std::string Answer(const std::string& type, int code, const std::string& data) {
        return R"({"callbackType": ")" + type + R"(", "code": )" + std::to_string(code) + R"(, "data": ")" + data + "\"}";
    }
};

// A raw string, so the backslashes stay in it as Answer() needs them. The word secret stands for
// the token, and tests search the log for it.
constexpr const char* loginData =
    R"({\"uid\": \"u1\", \"username\": \"mira\", \"access_token\": \"secret\", \"userid\": \"u1\", \"channeltoken\": \"secret\", \"sessionid\": \"s1\"})";

TEST_F(SdkTest, TheConfigurationChoosesTheBridge) {
    struct Case {
        bool useSdk;
        SdkType type;
        DevicePlatform platform;
        const std::type_info& bridge;
    };
    // useSdk outweighs platform and type, and the desktop outweighs the type.
    const Case cases[] = {
        {false, SdkType::Vesk, DevicePlatform::Android, typeid(EditorSDK)},
        {true, SdkType::Vesk, DevicePlatform::Desktop, typeid(EditorSDK)},
        {true, SdkType::Serrat, DevicePlatform::Android, typeid(AndroidUnionSDK)},
        {true, SdkType::Vesk, DevicePlatform::Android, typeid(AndriodSDK)},
        {true, SdkType::Vesk, DevicePlatform::Ios, typeid(IOSSDK)},
        {true, SdkType::Dravel, DevicePlatform::Android, typeid(AndroidDRAVELSDK)},
        {true, SdkType::Dravel, DevicePlatform::Ios, typeid(IOSDravelSDK)},
        {true, SdkType::Zarvek, DevicePlatform::Android, typeid(AndroidZarvekSDK)},
        {true, SdkType::Zarvek, DevicePlatform::Ios, typeid(IOSZarvekSDK)},
    };
    for (const Case& c : cases) {
        SystemConfig config;
        config.useSdk = c.useSdk;
        config.sdktype = c.type;
        auto sdk = CreateSdk(config, c.platform, native);
        // typeid looks at the object behind a reference; of `sdk` itself it would give the
        // pointer's type.
        const auto& bridge = *sdk;
        EXPECT_EQ(typeid(bridge), c.bridge) << static_cast<int>(c.type) << " on " << static_cast<int>(c.platform);
    }
    EXPECT_FALSE(log.Has("sdktype"));
    // An edition without a bridge leaves the login by name, after a log line.
    SystemConfig config;
    config.useSdk = true;
    config.sdktype = SdkType::Tamsor;
    EXPECT_TRUE(CreateSdk(config, DevicePlatform::Android, native)->HasPasswordLogin());
    EXPECT_TRUE(log.Has("sdktype"));
}

TEST_F(SdkTest, ACrashIsToldToTheServiceOrTheLog) {
    SystemConfig config;
    config.useSdk = true;
    config.sdktype = SdkType::Zarvek;
    for (auto [platform, id] : {std::pair{DevicePlatform::Android, "0000000003"}, {DevicePlatform::Ios, "0000000001"}}) {
        CrashReports reports(config, platform, native);
        EXPECT_THAT(Calls(), ElementsAre(std::string("initCrashReports ") + id, "enableCrashHandler"));
    }
    {
        // Two games may run beside each other.
        CrashReports first(config, DevicePlatform::Desktop, native), second(config, DevicePlatform::Desktop, native);
    }
    { CrashReports reports(config, DevicePlatform::Desktop, native); }
    // All reports up to here were properly destroyed, so none counts as a crash.
    EXPECT_FALSE(log.Has("broke off"));
    // The marker file is put there by hand, as if an earlier run hadn't come to its end; the next
    // start has to log that.
    WriteFile(DeviceFolders::Current().persistent / "running", "");
    CrashReports reports(config, DevicePlatform::Desktop, native);
    EXPECT_TRUE(log.Has("broke off"));
}

TEST_F(SdkTest, EveryAndroidEditionSpeaksItsOwnWay) {
    struct Case {
        std::function<std::unique_ptr<AndriodSDK>(NativeSdk&)> make;
        std::vector<std::string> start, login, roles, pay, logout;
        const char* heard;
        bool restartsItself;
    };
    // The type travels as an empty argument, since a lambda's own template parameter is awkward to
    // name in a call. The inner lambda captures nothing and can outlive this one.
    auto make = []<class T>(std::type_identity<T>) {
        return [](NativeSdk& native) -> std::unique_ptr<AndriodSDK> { return std::make_unique<T>(native); };
    };
    const std::string key(32, '0');
    const Case cases[] = {
        {make(std::type_identity<AndriodSDK>()),
         {"init true 1 1001 2001 " + key, "initPushService"},
         {"login", "InitDataSdk u1 1 1001 2001 " + key},
         {"notifyZone 2001 Vessik区 8 Mira", "createRole Mira 8"},
         {"pay u1 mira Mira 2001 600 1 77 Moonstones 60 x u s"},
         {"logout"},
         "login 1 u1 secret 24",
         false},
        {make(std::type_identity<AndroidDRAVELSDK>()),
         {"init true 2 1003 2003 " + key + " 1"},
         {"login", "dCInit 2 1003 2003 u1"},
         {"notifyZone 2003 Dravel区 8 Mira", "eventLogin", "createRole Mira 8", "eventRegistration", "eventLevel 10"},
         {"pay u1 mira Mira 2003 600 1 77 Moonstones 60 x"},
         {"logout"},
         "login 5 u1 secret 2001",
         false},
        {make(std::type_identity<AndroidZarvekSDK>()),
         {"init true  100004  " + key},
         {"login"},
         {"notifyZone 3  8 Mira", "createRole Mira 8"},
         {"pay u1 moon6 12 3      x"},
         {"logout"},
         "login 7 u1 secret 3001",
         true},
    };
    for (const Case& c : cases) {
        auto sdk = c.make(native);
        ListenToPayments(*sdk);
        sdk->Begin();
        EXPECT_EQ(Calls(), c.start);
        sdk->Login();
        // The code 200 tells the game nothing yet; the login counts with 10010. The calls are
        // compared only after that, because InitDataSdk and dCInit follow with the uid from the
        // answer.
        sdk->OnVessikGameSdkCallback(Answer("Login", 200, loginData));
        EXPECT_TRUE(Heard().empty());
        sdk->OnVessikGameSdkCallback(Answer("LoginFail", 300, "no"));
        EXPECT_THAT(Heard(), ElementsAre("failed 300"));
        sdk->OnVessikGameSdkCallback(Answer("Login", 10010, loginData));
        EXPECT_THAT(Heard(), ElementsAre(c.heard));
        EXPECT_EQ(Calls(), c.login);
        sdk->loginInfo.uid = "u1";
        sdk->NotifyZone(8, "Mira");
        sdk->CreateRole(8, "Mira");
        // Of these levels only the Dravel bridge reports one, "eventLevel 10"; the others record
        // nothing.
        for (int level : {9, 10, 15}) sdk->RoleLevelUp(level, "1");
        EXPECT_EQ(Calls(), c.roles);
        sdk->Pay(Order());
        EXPECT_EQ(Calls(), c.pay);
        // A price with a fraction never reaches the native side. It fails at once instead, which
        // is the "unpaid 77 " without a code at the head of the next list.
        sdk->Pay(Order("6.50"));
        EXPECT_TRUE(Calls().empty());
        // 10010 means paid, -200 cancelled, and 300 is a failure that keeps its code.
        for (int code : {10010, -200, 300}) sdk->OnVessikGameSdkCallback(Answer("Pay", code, R"({\"out_trade_no\": \"77\"})"));
        EXPECT_THAT(Heard(), ElementsAre("unpaid 77 ", "paid 77", "cancelled", "unpaid 77 300"));
        sdk->SwitchAccount();
        EXPECT_EQ(Calls(), c.logout);
        // The data service stops when the logout is confirmed, not when it is asked for.
        sdk->OnVessikGameSdkCallback(Answer("Logout", 200, ""));
        EXPECT_THAT(Calls(), ElementsAre("StopDataSdk true"));
    }
    EXPECT_FALSE(log.Has("secret"));
}

TEST_F(SdkTest, TheUnionAsksForEverything) {
    AndroidUnionSDK sdk(native);
    native.answers = {{"GetChannelID", 33}, {"isLogin", 1}};
    EXPECT_TRUE(sdk.IsMOLT() && sdk.IsSDKLogin());
    // Drops the questions just asked, so that the next list begins with the login.
    Calls();
    sdk.ChooseLoginKind(2);
    sdk.Login();
    sdk.Pay(Order());
    sdk.OnAppResume();
    // Before the login neither the order nor the return of the app reaches the native side; the
    // log has a line instead.
    EXPECT_THAT(Calls(), ElementsAre("WXlogin"));
    EXPECT_TRUE(log.Has("data sdk not init yet!"));
    sdk.OnVessikGameSdkCallback(Answer("Login", -200, ""));
    EXPECT_THAT(Heard(), ElementsAre("failed -200")) << "the login page offers both ways again";
    sdk.OnVessikGameSdkCallback(Answer("Login", 10010, loginData));
    EXPECT_THAT(Heard(), ElementsAre("login 2 u1 secret 33"));
    EXPECT_TRUE(sdk.loginInfo.isAutoLogin) << "the login page isn't there: it will find the login later";
    Calls();
    sdk.SetRoleInfo(8, "Mira", 12, 1, "Moon Lake", "5000");
    sdk.OnAppResume();
    EXPECT_THAT(Calls(), ElementsAre("setRoleInfo 8 Mira 12 vip 2002 Vessik区 1 Moon Lake 5000", "data.appOnline"));
}

TEST_F(SdkTest, IosEditionsAnswerByMessage) {
    IOSSDK a(native);
    IOSDravelSDK b(native);
    IOSZarvekSDK c(native);
    for (auto [sdk, heard] :
         {std::pair<IOSSDK*, const char*>{&a, "login 3 u1 secret 1000"}, {&b, "login 4 u1 secret 2000"}, {&c, "login 6 u1 secret 3000"}}) {
        ListenToPayments(*sdk);
        sdk->Begin();
        sdk->OnMessage("onLoginSuccess", R"({"userId": "u1", "userToken": "secret"})");
        sdk->OnMessage("onLoginFailed", "no");
        sdk->OnMessage("onPaySuccess", R"({"cpOrderId": "5"})");
        sdk->OnMessage("onPayFailed", R"({"cpOrderId": "5", "errorCode": "9"})");
        sdk->OnMessage("onPayCancel", "");
        // No text, a text cut off, and a list where an object belongs: none may add to the five
        // lines expected below. The same holds for a message name that nobody knows.
        for (const char* broken : {"", "{", "[1]"}) sdk->OnMessage("onLoginSuccess", broken);
        sdk->OnMessage("somethingNew", "secret");
        EXPECT_THAT(Heard(), testing::UnorderedElementsAre(heard, "failed -1", "paid 5", "unpaid 5 9", "cancelled"));
    }
    Calls();
    b.CreateRole(8, "Mira");
    b.RoleLevelUp(20, "");
    c.Pay("order");
    EXPECT_THAT(Calls(), ElementsAre("CreateRole 8 Mira", "AppsTrackEvent registration  0", "AppsTrackEvent level  20", "Pay order 3 12"));
    EXPECT_FALSE(log.Has("secret"));
}

TEST_F(SdkTest, NumbersAreAsGoodAsTexts) {
    AndriodSDK android(native);
    ListenToPayments(android);
    // This uid doesn't fit into 32 bits, so a way through int would spoil it.
    android.OnVessikGameSdkCallback(Answer("Login", 10010, R"({\"uid\": 1234567890123, \"access_token\": \"t\"})"));
    android.OnVessikGameSdkCallback(Answer("Pay", 10010, R"({\"out_trade_no\": 77})"));
    IOSSDK ios(native);
    ios.OnMessage("onLoginSuccess", R"({"userId": 5, "userToken": "t"})");
    EXPECT_THAT(Heard(), testing::UnorderedElementsAre("login 1 1234567890123 t 24", "paid 77", "login 3 5 t 1000"));
}

TEST_F(SdkTest, DamagedAnswersChangeNothing) {
    AndriodSDK sdk(native);
    // Besides broken JSON there are whole objects with a part missing, with a code as text or with
    // an unknown type; each has to be dropped without a word to game or native side.
    for (const char* message :
         {"", "{", "[]", "null", R"({"code": 10010})", R"({"callbackType": 5})",
          R"({"callbackType": "Login", "code": 10010, "data": "not json secret"})", R"({"callbackType": "Login", "code": 10010})",
          R"({"callbackType": "Login", "code": "10010", "data": {}})", R"({"callbackType": "New", "code": 1})"})
        sdk.OnVessikGameSdkCallback(message);
    EXPECT_TRUE(Heard().empty());
    EXPECT_TRUE(Calls().empty());
    EXPECT_FALSE(log.Has("secret"));
    EXPECT_FALSE(Device::Quitting());
    // Of the two exits only NotPayExit ends the game.
    sdk.OnVessikGameSdkCallback(R"({"callbackType": "Exit", "code": 200})");
    EXPECT_FALSE(Device::Quitting());
    sdk.OnVessikGameSdkCallback(R"({"callbackType": "NotPayExit", "code": 200})");
    EXPECT_TRUE(Device::Quitting());
    // The flag is static and would otherwise still be set in the next test.
    Device::ClearQuit();
}

TEST_F(SdkTest, RemindersComeAtTheirTime) {
    using std::chrono::local_days;
    using namespace std::chrono_literals;
    auto day = local_days(2026y / 3 / 31);
    struct Case {
        std::chrono::seconds now;
        LocalNotificationManager::LocalTime next;
    };
    // Noon sharp still counts as today, half a minute later it is tomorrow: 36 hours from
    // midnight.
    for (const Case& c : {Case{11h + 59min, day + 12h}, Case{12h, day + 12h}, Case{12h + 30s, day + 36h}, Case{23h + 59min, day + 36h},
                          Case{0h, day + 12h}})
        EXPECT_EQ(LocalNotificationManager::NextDaily(day + c.now, "12:00"), c.next);

    AndriodSDK sdk(native);
    // In this notation the sign counts westward, so UTC-3 lies three hours east.
    setenv("TZ", "UTC-3", 1);
    tzset();
    // 23:30 on the last of March, three hours east of Greenwich.
    TimeDataTool::SetServerTime((std::chrono::sys_days(2026y / 3 / 31) + 20h + 30min).time_since_epoch() / 1s);
    LocalNotificationManager::ClearAll();
    LocalNotificationManager::PushAll();
    auto calls = Calls();
    // The clearing and five reminders; the indices below need all six, so the test stops here
    // otherwise.
    ASSERT_EQ(calls.size(), 6u);
    EXPECT_EQ(calls[0], "ClearPushLocal");
    // 84 points of stamina are missing, at five minutes each.
    EXPECT_THAT(calls[1], testing::EndsWith("|20260401|06|30 true"));
    // The 84 points take 420 minutes, from 23:30 to 06:30 on the next day. Noon has passed, so it
    // also falls on the first of April.
    EXPECT_THAT(calls[2], testing::AllOf(testing::StartsWith("PushLocal|0|1|Noon|"), testing::EndsWith("|20260401|12|00 true")));
    EXPECT_THAT(calls[3], testing::EndsWith("|20260401|19|30 true"));
    // Three and seven days after the 31st at the same time of day; the dates run over the end of
    // the month.
    EXPECT_THAT(calls[4], testing::EndsWith("|20260403|23|30 true"));
    EXPECT_THAT(calls[5], testing::EndsWith("|20260407|23|30 true"));
    // The zone and the server time belong to the whole process, so both are put back for the tests
    // that follow.
    unsetenv("TZ");
    tzset();
    EventSystem::SetServerTime(static_cast<int64_t>(EventSystem::GetUTCNow()));
}

}  // namespace
}  // namespace Orvane
