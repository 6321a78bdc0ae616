#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace Orvane {

/// A game server, as the login server lists it.
struct ServerInfo {
    int64_t id = 0;
    std::string name, url, ip;
    int port = 0;
    int status = 0;  ///< 0 offline, then free, busy, very busy, full
    bool isnew = false, isrecommend = false;
    int displaylevel = 0;
};

/// The kinds of accounts, as the login server knows them.
enum class LoginType {
    LOGIN_PWD = 0,
    LOGIN_VEMMGAME = 1,
    LOGIN_VEMMUO = 2,
    LOGIN_VEMMIOS = 3,
    LOGIN_DRAVEL_IOS = 4,
    LOGIN_DRAVEL_ANDROID = 5,
    LOGIN_KR_IOS = 6,
    LOGIN_KR_ANDROID = 7,
};

/// What the publisher's SDK and the servers have given out for one login.
struct LoginInfo {
    LoginType loginType = LoginType::LOGIN_PWD;
    int serverID = 0;
    std::string productCode, uid, token, channel, sessionid, sdkAccount, appid;
    int64_t accountGuid = 0, verifyCode = 0, playerGuid = 0;
    int accessLevel = 0;  ///< above 0 for accounts that skip queues and may enter closed servers
    std::vector<int> last_Serverids;
    ServerInfo choosedServer;
    bool isAutoLogin = false;  ///< came while the login page wasn't there, and waits for it
};

}  // namespace Orvane
