/*
 * Covers what is kept on the device: enciphered text, the player's data file and the settings with
 * their overrides. The tests write damaged files into the folder that `DeviceFolders` names and
 * check what loading makes of them.
 */
#include "engine/save_helper.h"

#include <gtest/gtest.h>

#include <nlohmann/json.hpp>

#include "engine/client_data.h"
#include "engine/system_config.h"
#include "platform/files.h"
#include "support/log_capture.h"
#include "support/memory_content.h"
#include "support/temporary_folder.h"

namespace Orvane {
namespace {

TEST(SaveHelper, EnciphersAndBack) {
    std::string key = "0123456789abcdef0123456789abcdef";
    EXPECT_EQ(SaveHelper::Encrypt("", key).size(), 24u);
    for (std::string text : {"", "x", "sixteen letters!", "英雄"}) {
        std::string secret = SaveHelper::Encrypt(text, key);
        EXPECT_EQ(SaveHelper::Decrypt(secret, key), text);
        // A wrong key may give nothing or other text, but not the original.
        EXPECT_NE(SaveHelper::Decrypt(secret, "another key of 32 characters ...."), text);
        // The star is no Base64 character, so there is nothing to decipher and the result is
        // empty.
        secret[0] = '*';
        EXPECT_FALSE(SaveHelper::Decrypt(secret, key));
    }
    EXPECT_EQ(GetMD5("abc"), "900150983cd24fb0d6963f7d28e17f72");
}

TEST(ClientData, SurvivesDamage) {
    TemporaryFolder folder;
    auto file = DeviceFolders::Current().persistent / "Client.data";
    ClientData data = ClientData::Load();
    EXPECT_FALSE(std::filesystem::exists(file)) << "reading writes nothing";
    data.UpdateLastUser("mira");
    data.UpdateMusicVolume(0.999f);
    EXPECT_EQ(ClientData::Load().lastUser, "mira");
    // Cut to two decimals and not rounded, which would give 1.
    EXPECT_FLOAT_EQ(ClientData::Load().GetMusicVolume(), 0.99f);
    // The name must not be readable in the file.
    EXPECT_EQ(ReadFile(file)->find("mira"), std::string::npos);
    for (std::string damaged : {"", "not base64", "AAAA", "{}"}) {
        LogCapture log;
        WriteFile(file, damaged);
        EXPECT_EQ(ClientData::Load().lastUser, "");
        EXPECT_TRUE(log.Has("Client.data"));
        // A file that can't be read is logged and removed, so the next load starts afresh.
        EXPECT_FALSE(std::filesystem::exists(file));
    }
}

TEST(SystemConfig, TakesOverridesUpToTheFirstWrongOne) {
    TemporaryFolder folder;
    MemoryContent content(MemoryContent::Files{{"Data/SystemConfig.json", R"({"LoginIP": "10.0.0.1", "LoginPort": 1, "tag": 5})"}});
    auto load = [](const std::string& overrides) {
        WriteFile(DeviceFolders::Current().persistent / "extraLoginData.json", overrides);
        return SystemConfig::Load().value();
    };
    // The override keys are not all spelled like the settings they change: LoginIp sets LoginIP
    // and serverListTag sets tag.
    SystemConfig whole =
        load(R"({"LoginIp":"127.0.0.1","LoginPort":9,"CdnUrl":"http://x","serverListTag":3,"AccountLevel":2,"debugConsole":1})");
    EXPECT_EQ(std::tuple(whole.LoginIP, whole.LoginPort, whole.cdnUrl, whole.tag, whole.accountLevel, whole.debugConsole),
              std::tuple("127.0.0.1", 9, "http://x", 3, 2, true));
    // Overrides apply in turn until one has the wrong type. The address is taken, "nine" is no
    // port, so the port stays 1 and the tag after it stays 5.
    SystemConfig partly = load(R"({"LoginIp":"127.0.0.1","LoginPort":"nine","serverListTag":3})");
    EXPECT_EQ(std::tuple(partly.LoginIP, partly.LoginPort, partly.tag), std::tuple("127.0.0.1", 1, 5));
    // Broken overrides are ignored as a whole, while a broken main file below makes loading fail.
    EXPECT_EQ(load("{broken").LoginIP, "10.0.0.1");

    LogCapture log;
    content.files["Data/SystemConfig.json"] = "{broken";
    EXPECT_FALSE(SystemConfig::Load()) << "its keys are needed for the player's files";
    EXPECT_TRUE(log.Has("Data/SystemConfig.json"));
}

}  // namespace
}  // namespace Orvane
