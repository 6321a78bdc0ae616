/*
 * Starts the client again and again on one device folder, against two local content servers, and
 * checks what it downloads, installs and tells the player. Each Start is one run, and what it
 * leaves on disk is all that the next one finds. Between runs the tests damage files, cut a server
 * short or let it lie. Requests are counted over all runs of a test, which shows whether something
 * was fetched twice. Most journeys end by comparing the installed set with its version file.
 */
#include <gtest/gtest.h>

#include <set>

#include "assets/bundle_folders.h"
#include "assets/version_file.h"
#include "engine/question.h"
#include "loading/res_update_window.h"
#include "practice/bundle_server.h"
#include "support/world.h"

namespace Orvane {
namespace {

namespace fs = std::filesystem;

/// A device with the installed client's bundles, and a server that has newer ones.
struct JourneyUpdate : testing::Test {
    // Must stay above the folders: members are initialised in the order they are declared, and
    // folders and folder are built from this path.
    TemporaryFolder device;
    // Both serve the same content, so either can replace the other. Start names files first and
    // spare second.
    BundleServer files{BuildFolder() / "served"}, spare{BuildFolder() / "served"};

    /// One start of the client, up to where it stops by itself.
    struct Start : World {
        // The version is what the login server announces: 101 calls for an update, 100 doesn't.
        // servers is the inside of a Lua list; left empty it means both servers, and nil makes a
        // list with none.
        explicit Start(JourneyUpdate& test, int version = 101, const std::string& servers = "")
            : World("settings.bundleversion = " + std::to_string(version) + "; settings.resurl = {" +
                        (servers.empty() ? "'" + test.files.Address() + "', '" + test.spare.Address() + "'" : servers) + "}",
                    [&test](SystemConfig& config) {
                        // Every start finds what the last one has left.
                        DeviceFolders::Current() = test.folders;
                        config.fromBundle = true;
                        // With signs off the key is left as the config has it.
                        if (test.signs) config.updateKey = ReadFile(BuildFolder() / "content/update.pub").value_or("none");
                    }) {}
        bool Arrives() { return WaitForObject("AnnouncementWindow"); }
    };
    DeviceFolders folders{device.path / "persistent", BuildFolder() / "shipped", device.path / "cache"};
    fs::path folder = folders.persistent;
    bool signs = true;  ///< the client takes only what has been signed

    // Leaves out the version file and its signature, whose name contains the same text. As a set
    // it drops repeats, which lets a test compare it with the full list. Only the first server is
    // counted.
    std::set<std::string> Fetched() const {
        std::set<std::string> names;
        for (const std::string& name : files.Served())
            if (name.find("version.txt") == name.npos) names.insert(name);
        return names;
    }
    // The error is dropped on purpose: without a version file the number keeps its starting value,
    // which the tests expect to be 0.
    int InstalledVersion() const {
        VersionFile version;
        std::string error;
        version.ReadFrom(folder / "AssetBundles/version.txt", error);
        return version.version;
    }
    void ExpectWhole() const {
        VersionFile version;
        std::string error;
        ASSERT_TRUE(version.ReadFrom(folder / "AssetBundles/version.txt", error)) << error;
        EXPECT_EQ(version.version, 101);
        // A downloaded bundle goes before the shipped one of the same name. Sizes are compared,
        // not contents, and file_size throws if neither file exists.
        for (const auto& [key, info] : version.Bundles()) {
            fs::path own = folder / "AssetBundles" / key, shipped = folders.shipped / "AssetBundles" / key;
            EXPECT_EQ(fs::file_size(fs::exists(own) ? own : shipped), info.size) << key;
        }
        // A finished update leaves no folder of waiting files behind.
        EXPECT_FALSE(fs::exists(folder / "AssetBundles.update"));
    }
};

TEST(UpdateSizes, ReadAsTheDeviceWritesNumbers) {
    struct Case {
        uint64_t bytes;
        const char *language, *text;
    };
    // Kilobytes are cut to whole numbers: 1536 reads 1.00KB, and 1048575, one byte short of a
    // megabyte, reads 1,023.00KB. Megabytes keep their fraction, so 1572864 reads 1.50MB. The
    // language decides the separators.
    for (const Case& c : {Case{0, "en-US", "0.00B"}, Case{512, "en-US", "512.00B"}, Case{1536, "en-US", "1.00KB"},
                          Case{1048575, "en-US", "1,023.00KB"}, Case{1572864, "en-US", "1.50MB"}, Case{1048575, "de-DE", "1.023,00KB"}})
        EXPECT_EQ(ResUpdateWindow::ConvertByte(c.bytes, c.language), c.text);
}

TEST_F(JourneyUpdate, NothingNewNeedsNoDownload) {
    Start start(*this, 100);
    EXPECT_TRUE(start.Arrives());
    // Not even the version file is asked for.
    EXPECT_TRUE(files.Served().empty());
}

TEST_F(JourneyUpdate, BringsWhatIsNewAndOnlyThat) {
    {
        // The braces end this run before the next begins, so two clients never share the folder.
        Start start(*this);
        ASSERT_TRUE(start.WaitForObject("update"));
        start.player.Wait(0.2f);
        start.player.Picture("update-question");
        start.Tap("update/btnOk");
        EXPECT_TRUE(start.Arrives());
    }
    ExpectWhole();
    EXPECT_GE(Fetched().size(), 5u);
    EXPECT_LT(Fetched().size(), 20u);
    size_t before = files.Served().size();
    Start again(*this);
    EXPECT_TRUE(again.Arrives());
    EXPECT_EQ(files.Served().size(), before);
}

TEST_F(JourneyUpdate, GoesOnWhereItBrokeOff) {
    // The first server gives out three files and then fails, and the spare fails from the start,
    // so the update has to break off halfway.
    files.SetFilesLeft(3);
    spare.SetFailing(true);
    {
        Start start(*this);
        start.Tap("update/btnOk");
        ASSERT_TRUE(start.WaitForObject("warning"));
        // The version file is put in place only at the end, so a broken update still counts as not
        // installed.
        EXPECT_EQ(InstalledVersion(), 0);
    }
    auto first = Fetched();
    EXPECT_EQ(first.size(), 3u);
    files.SetFilesLeft(-1);
    Start again(*this);
    again.Tap("update/btnOk");
    EXPECT_TRUE(again.Arrives());
    ExpectWhole();
    // Each of the two runs asks for the version and its signature, which makes the 4. What remains
    // must match the set of names, where a file sent twice counts once.
    EXPECT_EQ(Fetched().size(), files.Served().size() - 4) << "some files came twice";
}

TEST_F(JourneyUpdate, TakesTheNextServerWhenOneFailsOrLies) {
    files.SetLying("scripts/ui.ab");
    Start start(*this);
    start.Tap("update/btnOk");
    EXPECT_TRUE(start.Arrives());
    ExpectWhole();
    EXPECT_GE(spare.Served().size(), 1u);
    // The spare server made up for the false file, so no failed download may be logged.
    EXPECT_FALSE(start.log.Has("文件下载失败"));
}

TEST_F(JourneyUpdate, StaysWithTheServerThatWorks) {
    files.SetFailing(true);
    Start start(*this);
    start.Tap("update/btnOk");
    EXPECT_TRUE(start.Arrives());
    ExpectWhole();
    EXPECT_LE(files.Asked(), 2) << "for the version and its signature, which come side by side";
}

TEST_F(JourneyUpdate, TellsThePlayerWhatItCantDo) {
    struct Case {
        const char *name, *servers, *text;
    };
    // The first case leaves the client without any server, the second with an address where nobody
    // answers. Both must end in the same message.
    for (const Case& c :
         {Case{"no server", "nil", "list of new files"}, Case{"dead server", "'http://127.0.0.1:1'", "list of new files"}}) {
        Start start(*this, 101, c.servers);
        ASSERT_TRUE(start.WaitForObject("warning")) << c.name;
        EXPECT_NE(start.TextOf("warning/textNum").find(c.text), std::string::npos) << start.TextOf("warning/textNum");
    }
    Start old(*this);
    old.server.Run("settings.gameversion = '2.0.0'");
    // The first run had its answer before the setting changed, so the client has to start again to
    // hear of it.
    old.client.Stop();
    old.client.Start();
    ASSERT_TRUE(old.WaitForObject("warning"));
    EXPECT_NE(old.TextOf("warning/textNum").find("new version"), std::string::npos);
}

/// The login server takes the connection, and then says nothing.
TEST_F(JourneyUpdate, ASilentServerIsToldOf) {
    Start start(*this, 100);
    start.client.Stop();
    start.server.SetTrouble("GameMessage_CLCheckUpdate", PracticeServer::Trouble::Silence);
    // The longest wait is shared by all questions. It is shortened before the client starts and
    // put back before the tap that lets it try again.
    const double usual = std::exchange(Question::longestWait, 1.5);
    start.client.Start();
    ASSERT_TRUE(start.WaitForObject("warning"));
    start.player.Wait(0.2f);
    start.player.Picture("update-silence");
    Question::longestWait = usual;
    start.Tap("warning/btnOk");
    EXPECT_TRUE(start.Arrives());
}

/// Somebody in between answers for the content server, with scripts of his own.
TEST_F(JourneyUpdate, NobodyElseBringsAnUpdate) {
    TemporaryFolder forged;
    const fs::path honest = BuildFolder() / "served/Linux101/AssetBundles", place = forged.path / "Linux101/AssetBundles";
    std::string version = ReadFile(honest / "version.txt").value();
    // Only the first line, the number, is replaced, by the largest a 32-bit int can hold. The
    // signature is copied unchanged and so no longer fits the text.
    WriteFile(place / "version.txt", "2147483647" + version.substr(version.find('\n')));
    WriteFile(place / "version.txt.sig", ReadFile(honest / "version.txt.sig").value());
    BundleServer liar(forged.path);
    const std::string both = "'" + liar.Address() + "', '" + files.Address() + "'";
    {
        Start start(*this, 101, "'" + liar.Address() + "'");
        ASSERT_TRUE(start.WaitForObject("warning"));
        EXPECT_TRUE(start.log.Has("签名无效"));
        EXPECT_EQ(InstalledVersion(), 0);
    }
    {
        Start start(*this, 101, both);
        start.Tap("update/btnOk");
        EXPECT_TRUE(start.Arrives()) << "the next server is honest";
    }
    ExpectWhole();

    // Clients without a key take what comes, but not for ever.
    fs::remove_all(folder);
    signs = false;
    {
        Start start(*this, 101, both);
        start.Tap("update/btnOk");
        EXPECT_TRUE(start.Arrives());
    }
    EXPECT_EQ(InstalledVersion(), 101) << "no set is newer than the login server says";
    const fs::path installed = folder / "AssetBundles";
    VersionFile poisoned;
    std::string error;
    ASSERT_TRUE(poisoned.ReadFrom(installed / "version.txt", error));
    // The number claims to be newer than any set, and 6 is the length of the word written below,
    // so the size fits too. What gives it away is that the login server announces 101.
    poisoned.version = 2147483647;
    poisoned.AddBundleVerison("scripts/ui.ab", {"whatever", 6});
    poisoned.WriteTo(installed / "version.txt");
    WriteFile(installed / "scripts/ui.ab", "poison");
    Start start(*this);
    start.Tap("update/btnOk");
    EXPECT_TRUE(start.Arrives());
    ExpectWhole();
}

TEST_F(JourneyUpdate, SaysThatTheDiskIsFull) {
    // A file where the folder for new files should be: nothing can be written there.
    WriteFile(folder / "AssetBundles.update", "");
    {
        Start start(*this);
        start.Tap("update/btnOk");
        ASSERT_TRUE(start.WaitForObject("warning"));
        EXPECT_NE(start.TextOf("warning/textNum").find("space"), std::string::npos) << start.TextOf("warning/textNum");
        EXPECT_EQ(InstalledVersion(), 0);
    }
    fs::remove(folder / "AssetBundles.update");
    Start again(*this);
    again.Tap("update/btnOk");
    EXPECT_TRUE(again.Arrives());
    ExpectWhole();
}

TEST_F(JourneyUpdate, SurvivesACrashWhileInstalling) {
    {
        Start start(*this);
        start.Tap("update/btnOk");
        ASSERT_TRUE(start.Arrives());
    }
    // As it looks when half of the files have moved.
    fs::path installed = folder / "AssetBundles", staging = folder / "AssetBundles.update";
    fs::create_directories(staging / "scripts");
    fs::rename(installed / "scripts/ui.ab", staging / "scripts/ui.ab");
    // Under this name the version file marks an installation that has begun. The next start
    // finishes the moves from what lies on the disk, without a question or a request.
    fs::rename(installed / "version.txt", folder / "AssetBundles.update.install");
    size_t before = files.Served().size();
    Start again(*this);
    EXPECT_TRUE(again.Arrives());
    ExpectWhole();
    EXPECT_EQ(files.Served().size(), before);
}

TEST_F(JourneyUpdate, BringsDamagedFilesAgain) {
    {
        Start start(*this);
        start.Tap("update/btnOk");
        ASSERT_TRUE(start.Arrives());
    }
    // Four bytes no longer fit the size in the version file, which is how the client notices.
    WriteFile(folder / "AssetBundles/scripts/ui.ab", "half");
    size_t before = files.Served().size();
    {
        Start again(*this);
        again.Tap("update/btnOk");
        EXPECT_TRUE(again.Arrives());
    }
    ExpectWhole();
    EXPECT_EQ(files.Served().size(), before + 3) << "the version, its signature and one file";

    // Nothing can be read without this one: the player is told once, then the client starts afresh.
    fs::path manifest = folder / "AssetBundles/AssetBundles";
    // Keeps the size and changes only the content, so comparing sizes finds nothing and the damage
    // shows when the file is read.
    WriteFile(manifest, std::string(fs::file_size(manifest), 'x'));
    {
        Start broken(*this);
        ASSERT_TRUE(broken.WaitForObject("warning"));
    }
    {
        Start afresh(*this);
        afresh.Tap("update/btnOk");
        EXPECT_TRUE(afresh.Arrives());
        ExpectWhole();
    }

    // What has been installed by half, and which half nobody knows any more.
    WriteFile(folder / "AssetBundles.update.install", "half");
    // The mark holds no readable version, so the moves can't be finished from it and the client
    // asks to update again.
    Start unknown(*this);
    unknown.Tap("update/btnOk");
    EXPECT_TRUE(unknown.Arrives());
    ExpectWhole();
}

}  // namespace
}  // namespace Orvane
