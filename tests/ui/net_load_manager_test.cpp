/*
 * Checks how scripts load pictures by address: sharing one download, keeping copies on the device,
 * and failing cleanly. Load() starts a request through a script, whose handler appends the size of
 * the picture, or "none", to a string; Heard() waits for that string and empties it. The server
 * counts the requests it answers, which tells a download from an answer out of memory or off the
 * device. The loader is one shared instance, so the fixture stops and empties it after each test.
 */
#include "media/net_load_manager.h"

#include <gtest/gtest.h>

#include "data/server_data_manager.h"
#include "platform/clock.h"
#include "practice/bundle_server.h"
#include "protocol/shared.pb.h"
#include "support/log_capture.h"
#include "support/ui_world.h"

namespace Orvane {
namespace {

/// Scripts ask for pictures of a web server that runs beside the test.
struct NetLoadTest : testing::Test {
    // Order matters here: the web folder lies within the world's folder, and the server is made
    // from the web folder.
    UIWorld world;
    std::filesystem::path web = world.folder.path / "web";
    BundleServer server{web};
    LogCapture log;

    NetLoadTest() {
        WriteFile(web / "spring/notice/banner", Picture("button_gold"));
        WriteFile(web / "autumn/notice/banner", Picture("spinner"));
        WriteFile(web / "broken", "no picture");
        // A few bytes that would fill the memory: 60000 x 60000 pixels.
        std::string huge = Picture("spinner");
        // A PNG keeps its width and height as two big-endian 32-bit numbers at offsets 16 to 23,
        // and 0xea60 is 60000. The length 8 is passed because the literal begins with a zero byte,
        // where a plain C string would end.
        huge.replace(16, 8, std::string("\x00\x00\xea\x60\x00\x00\xea\x60", 8));
        WriteFile(web / "huge", huge);
        GameMessage::summonerInfo record;
        // The copies on the device lie in a folder named after this number, which the tests below
        // look for.
        record.set_guid(7);
        world.hub.playerData.InitDataFromServer(record);
        // Each call of the handler adds exactly one space, so the spaces count the calls. The
        // assert makes sure that the owner comes back as the same table with a single argument,
        // and last keeps the newest texture for a script to throw away.
        world.scripts->Run(R"(
            heard, owner = '', {}
            function Heard() return heard end
            function Load(url, keep)
                NetLoadManager.LuaLoadTexture(url, owner, function(table, args)
                    assert(table == owner and #args == 1)
                    last = args[0]
                    heard = heard .. (last and last.width .. 'x' .. last.height or 'none') .. ' '
                end, keep)
            end)",
                           "load");
    }
    ~NetLoadTest() override {
        // The body runs before the members are destroyed, so the loader stops while the server and
        // the scripts still exist.
        NetLoadManager::Instance().Stop();
        NetLoadManager::Instance().ReleaseUrlTextureCache();
    }

    static std::string Picture(const std::string& name) {
        return ContentSource::Current().Read("UIRes/Common/" + name + ".png").value_or("");
    }
    // Ends in a space as the handler's entries do, so that sizes can be joined and compared with
    // Heard() directly.
    static std::string Size(const std::string& name) {
        Ref<Texture> texture = Texture::FromFile(Picture(name));
        return std::to_string(texture->Width()) + "x" + std::to_string(texture->Height()) + " ";
    }
    void Load(const std::string& url, bool keep = false) {
        world.scripts->Run("Load('" + url + "', " + (keep ? "true" : "false") + ")", "load");
    }
    /// What the handlers have got, once so many have been called, and a while later.
    std::string Heard(int count) {
        std::string heard;
        auto read = [&] { heard = world.scripts->Function("Heard").Call<std::string>().value_or(""); };
        // Ten seconds of real time bound the wait; after that the short string is returned and the
        // comparison fails instead of hanging.
        double end = Clock::RealTime() + 10;
        for (read(); std::ranges::count(heard, ' ') < count && Clock::RealTime() < end; read()) world.player.Wait(0.05f);
        // Gives a surplus call time to show up, so a handler called twice is noticed. With a count
        // of 0 this is the whole wait.
        world.player.Wait(0.2f);
        read();
        world.scripts->Run("heard = ''", "load");
        return heard;
    }
    size_t Served() const { return server.Served().size(); }
};

TEST_F(NetLoadTest, OneDownloadServesAllUntilTheRestart) {
    std::string gold = Size("button_gold"), url = server.Address() + "/spring/notice/banner";
    Load(url);
    Load(url);
    EXPECT_EQ(Heard(2), gold + gold);
    Load(url);
    EXPECT_EQ(Heard(0), gold);
    EXPECT_EQ(Served(), 1u);
    world.scripts->Run("NetLoadManager.UnLoadTexture(last)", "load");
    Load(url);
    EXPECT_EQ(Heard(1), gold) << "one that a script has thrown away comes anew";
    EXPECT_EQ(Served(), 2u);
    Load(server.Address() + "/autumn/notice/banner");
    // The third download is under way here. Emptying the cache must not cost it its handler, but
    // the gold picture is forgotten and its next load makes the fourth request.
    NetLoadManager::Instance().ReleaseUrlTextureCache();
    EXPECT_EQ(Heard(1), Size("spinner")) << "what was on its way then comes none the less";
    Load(url);
    EXPECT_EQ(Heard(1), gold);
    EXPECT_EQ(Served(), 4u);
    EXPECT_TRUE(log.lines.empty()) << log.lines.front();
}

TEST_F(NetLoadTest, CopiesOnTheDeviceServeThePlayer) {
    auto folder = DeviceFolders::Current().persistent / "7/URLSAVEFile";
    auto both = [&] {
        // With the memory emptied, only the copies on the device can spare a download.
        NetLoadManager::Instance().ReleaseUrlTextureCache();
        Load(server.Address() + "/spring/notice/banner", true);
        // Waiting for the first picture before asking for the second fixes the order of the sizes.
        std::string first = Heard(1);
        Load(server.Address() + "/autumn/notice/banner", true);
        return first + Heard(1);
    };
    std::string pictures = Size("button_gold") + Size("spinner");
    EXPECT_EQ(both(), pictures);
    EXPECT_EQ(both(), pictures);
    EXPECT_EQ(Served(), 2u);
    // Files that no longer decode have to count as absent: both pictures are fetched again, which
    // takes the requests from 2 to 4.
    for (const auto& file : std::filesystem::directory_iterator(folder)) WriteFile(file.path(), "damaged");
    EXPECT_EQ(both(), pictures);
    EXPECT_EQ(Served(), 4u);
    EXPECT_EQ(both(), pictures);
    EXPECT_EQ(Served(), 4u) << "the damaged copies have been replaced";
}

TEST_F(NetLoadTest, WhatIsNoPictureIsLoggedAndNotKept) {
    for (const std::string& url :
         {server.Address() + "/broken", server.Address() + "/huge", server.Address() + "/missing",
          "file://" + (web / "spring/notice/banner").string(), std::string("http://127.0.0.1:1/x"), std::string()}) {
        // Cleared for each address, since every failure must leave exactly one line and call the
        // handler once, with nil.
        log.lines.clear();
        Load(url, true);
        EXPECT_EQ(Heard(1), "none ") << url;
        EXPECT_EQ(log.lines.size(), 1u) << url;
    }
    EXPECT_FALSE(std::filesystem::exists(DeviceFolders::Current().persistent / "7/URLSAVEFile"));
    // is_empty() throws if the folder does not exist, so this also demands that it was created.
    EXPECT_TRUE(std::filesystem::is_empty(DeviceFolders::Current().cache / "web"));
}

}  // namespace
}  // namespace Orvane
