/*
 * Tests that installing or discarding bundles can be interrupted at any change to the disk. The
 * test program defines the system's file functions itself and counts the calls; at a chosen one it
 * ends the process or reports a full disk. Each attempt runs in a forked child, and the parent
 * then looks at the folders like the next start of the program would. The step moves on by one
 * until a child gets through without meeting its fault. Two further tests check which staged files
 * may be kept.
 */
#include "assets/bundle_install.h"

#include <gtest/gtest.h>
#include <sys/syscall.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cerrno>
#include <map>

#include "assets/bundle_folders.h"
#include "assets/checksum.h"
#include "support/temporary_folder.h"

namespace {

/// Stops the program at its n-th change to the disk, or lets that one and all later ones fail.
enum class Fault { None, Crash, FullDisk } fault = Fault::None;
// Set in the child after the fork, so the parent's own file work is never disturbed.
int stepsLeft = 0;
// The exit code by which the parent tells a stopped or failed child from one that finished.
constexpr int crashed = 77;

// Counts down and lets the call through until zero. With 3 steps left the first two calls pass and
// the third fails; on a full disk the count goes on below zero, so all later ones fail too. The
// crash uses _exit, which runs no destructors and flushes no buffers.
bool Happens() {
    if (fault == Fault::None || --stepsLeft > 0) return true;
    if (fault == Fault::Crash) _exit(crashed);
    errno = ENOSPC;
    return false;
}

}  // namespace

// Every library's changes to the disk pass here.
extern "C" {
ssize_t write(int file, const void* bytes, size_t count) {
    // The failing write still leaves half of its bytes behind, 4 of 9 for example, as a real
    // interruption may. The direct system call keeps this function from calling itself.
    if (fault != Fault::None && stepsLeft == 1) syscall(SYS_write, file, bytes, count / 2);
    return Happens() ? syscall(SYS_write, file, bytes, count) : -1;
}
int rename(const char* from, const char* to) noexcept {
    return Happens() ? static_cast<int>(syscall(SYS_rename, from, to)) : -1;
}
int mkdir(const char* path, mode_t mode) noexcept {
    return Happens() ? static_cast<int>(syscall(SYS_mkdir, path, mode)) : -1;
}
int unlinkat(int folder, const char* path, int flags) noexcept {
    return Happens() ? static_cast<int>(syscall(SYS_unlinkat, folder, path, flags)) : -1;
}
int remove(const char* path) noexcept {
    // The C function removes files and empty folders alike, so both are tried.
    return Happens() ? (unlink(path) == 0 || rmdir(path) == 0 ? 0 : -1) : -1;
}
}

namespace Orvane {
namespace {

namespace fs = std::filesystem;
using Files = std::map<std::string, std::string>;

// Hashes and sizes are computed from the real bytes, so the version fits the files exactly.
VersionFile Describe(int number, const Files& files) {
    VersionFile version;
    version.version = number;
    for (const auto& [key, bytes] : files) {
        Checksum hash(Checksum::Sha256);
        hash.Add(bytes);
        version.AddBundleVerison(key, {hash.Digits(), bytes.size()});
    }
    return version;
}

// Together the two sets cover a changed, an unchanged, a dropped and an added bundle, the last in
// a folder that has to be made first.
const Files before{{"a.ab", "old a"}, {"ui/b.ab", "the same b"}, {"gone.ab", "old"}};
const Files after{{"a.ab", "new a"}, {"ui/b.ab", "the same b"}, {"ui/new/c.ab", "new c"}};

TEST(BundleInstall, LeavesOneWholeSetWhereverItStops) {
    for (Fault kind : {Fault::Crash, Fault::FullDisk}) {
        int step = 1, oldSets = 0;
        for (bool reachedEnd = false; !reachedEnd; ++step) {
            TemporaryFolder device;
            for (const auto& [key, bytes] : before) WriteFile(BundleFolders::Downloaded() / key, bytes);
            Describe(1, before).WriteTo(BundleFolders::Downloaded() / "version.txt");
            // Only what differs is staged; the unchanged bundle has to come from the files already
            // there.
            for (const char* key : {"a.ab", "ui/new/c.ab"}) WriteFile(BundleFolders::Staging() / key, after.at(key));

            pid_t child = fork();
            if (child == 0) {
                fault = kind;
                stepsLeft = step;
                bool installed = InstallBundles(Describe(2, after));
                // 0 means that the fault was never reached, 1 that the install succeeded in spite
                // of it, and the crash code that it failed. Leaving by _exit also keeps the child
                // from removing the temporary folder, which the parent still needs.
                _exit(stepsLeft > 0 ? 0 : installed ? 1 : crashed);
            }
            int status = 0;
            waitpid(child, &status, 0);
            ASSERT_TRUE(WIFEXITED(status)) << "step " << step;
            reachedEnd = WEXITSTATUS(status) == 0;

            // Runs without a fault and completes or drops what the child left half done.
            ASSERT_TRUE(FinishInstall()) << "step " << step;
            VersionFile here;
            std::string error;
            ASSERT_TRUE(here.ReadFrom(BundleFolders::Downloaded() / "version.txt", error)) << error;
            if (here.version == 1) ++oldSets;
            // The version found decides which set must be there, so files of both sets side by
            // side can't pass.
            for (const auto& [key, bytes] : here.version == 1 ? before : after)
                EXPECT_EQ(ReadFile(BundleFolders::Downloaded() / key), bytes)
                    << key << " after step " << step << " of version " << here.version;
            // Once the install has reported success, the old version may no longer appear.
            bool saidDone = WEXITSTATUS(status) != crashed;
            EXPECT_TRUE(!saidDone || here.version == 2) << "step " << step;
        }
        EXPECT_GT(oldSets, 0);
        // Guards the test itself: if the calls weren't counted, the first child would finish
        // undisturbed and the step would end at 2.
        EXPECT_GT(step, 10);
    }
}

TEST(BundleInstall, KeepsOnlyWhatAnEarlierUpdateHasBroughtWhole) {
    TemporaryFolder device;
    Files staged{{"whole.ab", "whole"}, {"torn.ab", "to"}, {"damaged.ab", "xamaged"}, {"back.ab", "newer than wanted"}};
    for (const auto& [key, bytes] : staged) WriteFile(BundleFolders::Staging() / key, bytes);
    VersionFile here = Describe(1, {{"back.ab", "as before"}, {"changed.ab", "old"}});
    VersionFile wanted = Describe(
        2, {{"whole.ab", "whole"}, {"torn.ab", "torn"}, {"damaged.ab", "damaged"}, {"back.ab", "as before"}, {"changed.ab", "new"}});
    // One file is too short, 2 bytes instead of 4, and one has the right length but other bytes,
    // so size and hash are both needed. The fourth staged file is not missing, as the device
    // already has the wanted one; its staged copy has to go. The result follows the order of the
    // wanted version.
    EXPECT_EQ(MissingBundles(here, wanted), (std::vector<std::string>{"changed.ab", "damaged.ab", "torn.ab"}));
    EXPECT_TRUE(fs::exists(BundleFolders::Staging() / "whole.ab"));
    for (const char* key : {"torn.ab", "damaged.ab", "back.ab"}) EXPECT_FALSE(fs::exists(BundleFolders::Staging() / key)) << key;
}

TEST(BundleInstall, HashesMayHaveAnyForm) {
    TemporaryFolder device;
    Checksum hash(Checksum::Md5), longer(Checksum::Sha1);
    hash.Add("whole");
    longer.Add("whole");
    VersionFile wanted;
    wanted.AddBundleVerison("md5.ab", {hash.Digits(), 5});
    wanted.AddBundleVerison("sha1.ab", {longer.Digits(), 5});
    // Has the length of an MD5 hash but doesn't fit the bytes, so the file counts as missing.
    wanted.AddBundleVerison("wrong.ab", {std::string(32, 'A'), 5});
    wanted.AddBundleVerison("own.ab", {"build-77", 5});
    wanted.AddBundleVerison("older.ab", {"build-78", 5});
    for (const auto& entry : wanted.Bundles()) WriteFile(BundleFolders::Staging() / entry.key, "whole");
    VersionFile earlier;
    earlier.AddBundleVerison("own.ab", {"build-77", 5});
    earlier.AddBundleVerison("older.ab", {"build-77", 5});
    // A hash like build-77 can't be computed from the bytes. What was noted when staging decides
    // instead: 77 meets the wanted 77 for one file, but not the wanted 78 for the other.
    NoteStagedBundles(earlier, {"own.ab", "older.ab"});
    EXPECT_EQ(MissingBundles({}, wanted), (std::vector<std::string>{"wrong.ab", "older.ab"}));
    // What the device has is compared as text, whatever it means.
    EXPECT_TRUE(MissingBundles(wanted, wanted).empty());
}

TEST(BundleInstall, DiscardingLeavesNoMixtureWhereverItStops) {
    int step = 1;
    for (bool reachedEnd = false; !reachedEnd; ++step) {
        TemporaryFolder device;
        for (const auto& [key, bytes] : before) WriteFile(BundleFolders::Downloaded() / key, bytes);
        Describe(1, before).WriteTo(BundleFolders::Downloaded() / "version.txt");
        WriteFile(BundleFolders::Staging() / "a.ab", "new a");
        pid_t child = fork();
        if (child == 0) {
            fault = Fault::Crash;
            stepsLeft = step;
            // Nothing but a crash can end the child early here, so any code other than 0 means it
            // was stopped.
            DiscardDownloadedBundles();
            _exit(0);
        }
        int status = 0;
        waitpid(child, &status, 0);
        reachedEnd = WEXITSTATUS(status) == 0;
        // The next start sees the old version, and discards the rest.
        bool known = fs::exists(BundleFolders::Downloaded() / "version.txt");
        // The version file must be the last to go: once it is missing, nothing else may be left in
        // the folder.
        EXPECT_TRUE(known || !fs::exists(BundleFolders::Downloaded()) || fs::is_empty(BundleFolders::Downloaded())) << "step " << step;
        // Losing the version file within the first five steps would mean that it went too early.
        EXPECT_TRUE(known || step > 5);
    }
    EXPECT_GT(step, 6);
}

}  // namespace
}  // namespace Orvane
