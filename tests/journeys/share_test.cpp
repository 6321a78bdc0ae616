/*
 * Shares a player's card and keeps its picture, first through a social layer that merely writes
 * down its calls and then through the desktop's. At the end a script captures parts of the screen.
 * ShareManager reaches the layer through a bare pointer, so each object must live as long as it is
 * set there.
 */
#include "publisher/share.h"

#include <gtest/gtest.h>

#include "engine/script/script_host.h"
#include "support/world.h"
#include "toolkit/loader.h"

namespace Orvane {
namespace {

// Turns each call into a line of text, so that one comparison checks number, order and content.
// The file is read during the call, which proves that the picture exists by then.
struct Album final : SocialShare {
    bool client = false;
    std::vector<std::string> calls;
    bool HasClient(SharePlatform) override { return client; }
    void ShareImage(SharePlatform platform, const std::string& title, const std::string&, const std::string& file) override {
        calls.push_back(std::to_string(static_cast<int>(platform)) + " " + title + (ReadFile(file) ? " with picture" : ""));
    }
    bool SaveToAlbum(const std::string& file, const std::string&, const std::string& success) override {
        calls.push_back("saved: " + success);
        return ReadFile(file).has_value();
    }
};

TEST(Journey, SharesACard) {
    World world(
        "accounts.mira = {name='mira', password='lantern', guid=7, roles={}, recent={}, level=0, role={guid=8, charname='Mira', level=3, "
        "checkpoint=1000}}");
    ASSERT_TRUE(EnterCity(world));
    // Each reported action is appended to one text: a single 3 gives "3", a second would give
    // "33".
    world.server.Run("on.GameMessage_CGClientAction = function(_, request) actions = (actions or '') .. request.action end");
    Album album;
    ShareManager& share = ShareManager::Instance();
    // Album is a local, so the pointer has to be changed before the test ends.
    share.social = &album;
    share.OpenShareWindowEx(Player::Find("PlayerInformation"));
    ASSERT_TRUE(world.WaitForObject("btnShare01"));
    world.player.Wait(0.2f);
    EXPECT_TRUE(Player::Find("PlayerInformation") || !Player::Find("MainCityWindow"));
    world.player.Picture("share-card");
    EXPECT_EQ(world.TextOf("ShareWindow/playerName"), "Mira");
    for (const char* picture : {"palyHead/head", "palyHead/frame", "QRcode"})
        EXPECT_TRUE(dynamic_cast<Loader*>(Player::Find(std::string("ShareWindow/") + picture))->GetTexture()) << picture;
    // Without the platform's app this tap must end in the warning; the list of calls below shows
    // that nothing was passed on.
    world.Tap("btnShare01");
    EXPECT_EQ(world.TextOf("WarningText"), "This app is not on your device.");
    album.client = true;
    world.player.Wait(2);
    world.Tap("btnShare01");
    world.Tap("keep");
    EXPECT_EQ(album.calls, (std::vector<std::string>{"22 Orvane with picture", "saved: The picture is in your album."}));
    // The report travels to the server, so it is waited for.
    EXPECT_TRUE(world.WaitFor([&] { return world.server.Run("return actions") == "3"; })) << "only the one that was shared";
    world.Tap("btnReturn");
    EXPECT_FALSE(Player::Find("ShareWindow"));
    // A desktop has a folder of pictures.
    DesktopShare desktop;
    share.social = &desktop;
    EXPECT_TRUE(share.SaveCache());
    EXPECT_EQ(world.TextOf("WarningText"), "The picture is in your album.");
    EXPECT_FALSE(std::filesystem::is_empty(DeviceFolders::Current().persistent / "Pictures"));
    share.social = nullptr;
    // The capture must have the size asked for, and paths that climb out of the picture folder
    // must give nil.
    EXPECT_TRUE(ScriptHost::Instance()->Run(R"(
        local picture = ShareManager.CaptureScreen({x = 10, y = 20, width = 100, height = 50}, ShareManager.GetSaveImagePath())
        assert(picture.width == 100 and picture.height == 50)
        for _, place in ipairs({'/../../other.png', '/../Client.data'}) do
            assert(ShareManager.CaptureScreen({width = 9, height = 9}, ShareManager.GetDefaultImagePath() .. place) == nil)
        end
    )",
                                            "pictures"))
        << world.log.lines.back();
    EXPECT_FALSE(std::filesystem::is_empty(DeviceFolders::Current().persistent / "DCIM" / "Camera"));
}

}  // namespace
}  // namespace Orvane
