/*
 * Checks the version list, the reading of assets from bundles and the zip helper, all on small
 * archives written by the tests themselves. The bundle tests put archives and a manifest into the
 * downloaded and shipped folders, then follow which copy answers and how many archives stay open.
 * The zip tests make round trips and then damage an archive on purpose.
 */
#include <gtest/gtest.h>

#include "assets/bundle_folders.h"
#include "assets/bundles.h"
#include "assets/resource_loader.h"
#include "assets/version_file.h"
#include "assets/zip_helper.h"
#include "support/log_capture.h"
#include "support/memory_content.h"
#include "support/temporary_folder.h"

namespace Orvane {
namespace {

namespace fs = std::filesystem;

// The first line is the version, with blanks around it allowed; each further line is key, hash and
// size. Empty lines are skipped, but a line holding just a carriage return is an error. Keys that
// lead out of the folder and negative sizes are refused. A bad bundle line still leaves the
// version read before it, hence 3 and not 0 in those cases.
TEST(VersionFile, ReadsOneBundleALine) {
    struct Case {
        const char *text, *error;
        int version;
        size_t bundles;
    };
    for (const Case& c : {
             Case{"3\n", "", 3, 0},
             Case{"3", "", 3, 0},
             Case{" 3 \r\na|h|10\r\n", "", 3, 1},
             Case{"3\n\na|h|10\n", "", 3, 1},
             Case{"3\na|h1|10\na|h2|20\n", "", 3, 1},
             Case{"x\n", "无效的version号", 0, 0},
             Case{"", "无效的version号", 0, 0},
             Case{"3\na|h\n", "无效的BundleInfo[a|h]", 3, 0},
             Case{"3\na|h|1|2", "无效的BundleInfo[a|h|1|2]", 3, 0},
             Case{"3\n\r\n", "无效的BundleInfo[\r]", 3, 0},
             Case{"3\n../x|h|1", "无效的BundleInfo[../x|h|1]", 3, 0},
             Case{"3\n/x|h|1", "无效的BundleInfo[/x|h|1]", 3, 0},
             Case{"3\na|h|-1", "无效的BundleInfo[a|h|-1]", 3, 0},
         }) {
        VersionFile file;
        std::string error;
        // Loading has to succeed exactly when no error text is expected.
        EXPECT_EQ(file.Load(c.text, error), !*c.error) << c.text;
        EXPECT_EQ(error, c.error);
        EXPECT_EQ(file.version, c.version) << c.text;
        EXPECT_EQ(file.Bundles().size(), c.bundles) << c.text;
    }
    VersionFile file;
    file.version = 3;
    file.AddBundleVerison("b", {"k", 0});
    file.AddBundleVerison("a", {"h", 10});
    file.AddBundleVerison("b", {"m", 5});
    // Adding b again replaces its hash and size but keeps its place before a, so the order is that
    // of the first adding.
    EXPECT_EQ(file.Save(), "3\nb|m|5\na|h|10\n");
}

struct BundlesTest : testing::Test {
    TemporaryFolder folder;
    MemoryContent builtIn{{{"Data/own.txt", "built in"}, {"UIRes/Login/extra.txt", "built in"}}};

    // Writes the texts to a folder of their own and zips them from there. Bundle names contain
    // folders, as in uires/login.ab, so the parent has to exist before the archive is written.
    static void Pack(const fs::path& folder, const std::string& bundle, const std::map<std::string, std::string>& files) {
        TemporaryFolder work;
        std::vector<fs::path> paths;
        for (const auto& [name, text] : files) {
            paths.push_back(work.path / name);
            WriteFile(paths.back(), text);
        }
        fs::create_directories((folder / bundle).parent_path());
        EXPECT_TRUE(ZipHelper::ZipFiles(paths, folder / bundle));
    }
};

TEST_F(BundlesTest, DownloadedOnesWinAndBuiltInFilesServeTheRest) {
    Pack(BundleFolders::Shipped(), "uires/login.ab", {{"package.json", "old"}});
    Pack(BundleFolders::Shipped(), "uires/common.ab", {{"package.json", "common"}});
    Pack(BundleFolders::Downloaded(), "uires/login.ab", {{"package.json", "new"}});
    BundleContent content(builtIn);
    // Without a manifest the archives are left alone, although they are in place; only built-in
    // files answer.
    EXPECT_FALSE(content.InitManifest());
    EXPECT_EQ(content.Read("Data/own.txt"), "built in");
    EXPECT_FALSE(content.Has("UIRes/Login/package.json"));

    // Maps each bundle to those it needs. The last one is listed but has no archive yet.
    WriteFile(BundleFolders::Shipped() / "AssetBundles",
              R"({"uires/login.ab": ["uires/common.ab"], "uires/common.ab": [], "uires/lost.ab": []})");
    ASSERT_TRUE(content.InitManifest());
    EXPECT_EQ(content.Read("UIRes/Login/package.json"), "new");
    EXPECT_EQ(content.OpenCount(), 2u) << "with what it needs";
    EXPECT_EQ(content.Read("UIRes/Login/extra.txt"), "built in");
    // The path would lead to a built-in file that exists, so only a refusal of the dots explains
    // the failure.
    EXPECT_FALSE(content.Read("UIRes/Login/../../Data/own.txt"));
    content.Release("UIRes/Common");
    EXPECT_EQ(content.OpenCount(), 2u) << "others need it";
    content.Release("UIRes/Login");
    // Releasing login closes one archive, from 2 to 1; the one it needed isn't closed along with
    // it.
    EXPECT_EQ(content.OpenCount(), 1u);

    LogCapture log;
    EXPECT_FALSE(content.Read("UIRes/Lost/package.json"));
    EXPECT_TRUE(log.Has("uires/lost.ab"));
    Pack(BundleFolders::Downloaded(), "uires/lost.ab", {{"package.json", "found"}});
    EXPECT_EQ(content.Read("UIRes/Lost/package.json"), "found") << "the next load tries again";
    // Login was released above, so this read has to open its archive anew and meets the broken
    // one.
    WriteFile(BundleFolders::Downloaded() / "uires/login.ab", "no archive");
    EXPECT_EQ(content.Read("UIRes/Login/package.json"), "old") << "the shipped one still serves";
    WriteFile(BundleFolders::Downloaded() / "AssetBundles", "{broken");
    // The shipped manifest is still valid, yet it doesn't step in for a broken downloaded one,
    // unlike with the bundles.
    EXPECT_FALSE(content.InitManifest());
}

TEST_F(BundlesTest, OpenOnesFollowWhatIsLoaded) {
    Pack(BundleFolders::Downloaded(), "avatar/a.ab", {{"wave.json", R"({"tracks": []})"}});
    Pack(BundleFolders::Shipped(), "avatar/b.ab", {{"wave.json", R"({"tracks": []})"}});
    Pack(folder.path, "outside.ab", {{"wave.json", R"({"tracks": []})"}});
    // Two that need each other, and one outside of the folder.
    WriteFile(BundleFolders::Downloaded() / "AssetBundles", R"({"avatar/a.ab": ["avatar/b.ab"], "avatar/b.ab": ["avatar/a.ab"],
        "../../outside.ab": [], "effect/c.ab": []})");
    Pack(BundleFolders::Shipped(), "effect/c.ab", {{"wave.json", R"({"tracks": []})"}});
    BundleContent content(builtIn);
    ASSERT_TRUE(content.InitManifest());
    ContentSource& before = ContentSource::Current();
    // The loader reads from a global source, so the previous one has to be put back before the
    // local content goes out of scope.
    ContentSource::SetCurrent(&content);
    EXPECT_TRUE(ResourceLoader::TimeLine("Avatar/a/wave"));
    // Loading a opens b as well, and b needs a again; the search has to stop there, with each
    // counted once.
    EXPECT_EQ(content.OpenCount(), 2u);
    EXPECT_TRUE(ResourceLoader::TimeLine("Effect/c/wave"));
    EXPECT_FALSE(content.Has("../../outside/wave.json"));
    // The three are a, b and c; the bundle outside was listed in the manifest but never opened.
    EXPECT_EQ(content.OpenCount(), 3u);
    ResourceLoader::ReleaseObject("Effect/c/wave");
    // The released timeline was the only thing loaded from c, so its archive closes while a and b
    // stay.
    EXPECT_EQ(content.OpenCount(), 2u);
    ResourceLoader::ClearAll();
    // Even the two that need each other must close, which neither would if each waited for the
    // other.
    EXPECT_EQ(content.OpenCount(), 0u);
    EXPECT_TRUE(ResourceLoader::TimeLine("Avatar/a/wave")) << "read again";
    ResourceLoader::ClearAll();
    ContentSource::SetCurrent(&before);
}

TEST_F(BundlesTest, ArchivesStayInTheirFolder) {
    fs::path root = folder.path / "Root";
    WriteFile(root / "a", "1");
    WriteFile(root / "Sub/b", "2");
    WriteFile(root / "Sub/left.manifest", "3");
    for (const char* password : {"", "lantern"}) {
        ASSERT_TRUE(ZipHelper::Zip(root, folder.path / "all.zip", password));
        ASSERT_TRUE(ZipHelper::UnZip(folder.path / "all.zip", folder.path / "out", password));
        EXPECT_EQ(ReadFile(folder.path / "out/Root/Sub/b"), "2");
        EXPECT_FALSE(fs::exists(folder.path / "out/Root/Sub/left.manifest"));
        // Without this the second round could pass on files left by the first.
        fs::remove_all(folder.path / "out");
    }
    // The archive is the one from the last round, so it was made with the second password.
    EXPECT_FALSE(ZipHelper::UnZip(folder.path / "all.zip", folder.path / "out", "wrong"));
    EXPECT_FALSE(ZipHelper::Zip(folder.path / "nothing", folder.path / "no.zip"));
    EXPECT_FALSE(ZipHelper::UnZip(folder.path / "no.zip", folder.path / "out"));

    // One wrong bit of a file shows in its checksum.
    ASSERT_TRUE(ZipHelper::ZipFiles({root / "Sub/b"}, folder.path / "damaged.zip"));
    std::string damaged = *ReadFile(folder.path / "damaged.zip");
    // The two digits are 0x32 and 0x33, one bit apart, and the checksum stored in the archive
    // stays as it was.
    damaged[damaged.find('2')] = '3';
    WriteFile(folder.path / "damaged.zip", damaged);
    EXPECT_FALSE(ZipHelper::UnZip(folder.path / "damaged.zip", folder.path / "out"));

    // The same length, so that the archive stays whole but for the name.
    ASSERT_TRUE(ZipHelper::ZipFiles({root / "a"}, folder.path / "bad.zip"));
    fs::rename(root / "a", root / "xxxx");
    ASSERT_TRUE(ZipHelper::ZipFiles({root / "xxxx"}, folder.path / "bad.zip"));
    std::string bytes = *ReadFile(folder.path / "bad.zip");
    // A zip archive holds a name both before the file's data and in the directory at its end, so
    // every occurrence is replaced. Four bytes for four keep all offsets valid.
    for (size_t at; (at = bytes.find("xxxx")) != bytes.npos;) bytes.replace(at, 4, "../y");
    WriteFile(folder.path / "bad.zip", bytes);
    EXPECT_FALSE(ZipHelper::UnZip(folder.path / "bad.zip", folder.path / "in/side"));
    // From in/side the name ../y would lead here.
    EXPECT_FALSE(fs::exists(folder.path / "in/y"));
}

}  // namespace
}  // namespace Orvane
