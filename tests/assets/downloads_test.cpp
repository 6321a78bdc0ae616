/*
 * Runs Downloads against two local servers that share one folder and looks at what arrives, what
 * is counted and what stays on disk. The fixture writes nine equal files, Files() lists each with
 * the first server's address before the second's, and End() asks until the download says it has
 * ended. The tests then spoil one or both servers, destroy a running download, or leave the size
 * of a file unstated. Look-ups of host names go through the replacement below, so that one name
 * can hang.
 */
#include "assets/downloads.h"

#include <dlfcn.h>
#include <gtest/gtest.h>
#include <netdb.h>

#include <cstring>
#include <thread>

#include "assets/checksum.h"
#include "practice/bundle_server.h"
#include "support/temporary_folder.h"

// A name that takes its time to be found: all look-ups pass here.
extern "C" int getaddrinfo(const char* name, const char* service, const addrinfo* hints, addrinfo** found) {
    // The wait is twice the 10 seconds that StopAtOnce allows, so a destructor that waited for
    // this look-up would fail there.
    if (name && std::strcmp(name, "slow.test") == 0) {
        std::this_thread::sleep_for(std::chrono::seconds(20));
        return EAI_NONAME;
    }
    // RTLD_NEXT finds the system's function behind this one; calling getaddrinfo by name here
    // would recurse for ever. Being static, the pointer is fetched once, even with several threads
    // asking.
    static auto real = reinterpret_cast<decltype(&getaddrinfo)>(dlsym(RTLD_NEXT, "getaddrinfo"));
    return real(name, service, hints, found);
}

namespace Orvane {
namespace {

struct DownloadsTest : testing::Test {
    // Declared first because the members below are built from its path; it is also destroyed last,
    // after both servers.
    TemporaryFolder device;
    std::filesystem::path target = device.path / "new";
    BundleServer first{device.path / "served"}, second{device.path / "served"};
    std::string bytes = std::string(300'000, 'b');

    // All nine have the same contents, so one digest and one size fit every entry that Files()
    // makes.
    DownloadsTest() {
        for (int i = 0; i < 9; ++i) WriteFile(device.path / "served" / Name(i), bytes);
    }
    static std::string Name(int i) { return "folder/" + std::to_string(i) + ".ab"; }

    std::vector<Downloads::File> Files(int count = 9) {
        Checksum hash(Checksum::Sha256);
        hash.Add(bytes);
        std::vector<Downloads::File> files;
        // Counts down: with 9 the body sees 8 to 0, so "8.ab" is first in the list and "0.ab"
        // last.
        for (std::string digits = hash.Digits(); count-- > 0;) {
            std::string name = Name(count);
            files.push_back({{first.Address() + "/" + name, second.Address() + "/" + name}, target / name, digits, bytes.size()});
        }
        return files;
    }
    // Sums the finished files over all answers, since one answer need not name them all. There is
    // no time limit: it returns only once ended is set.
    static Downloads::Progress End(Downloads& downloads) {
        size_t finished = 0;
        for (;;) {
            Downloads::Progress progress = downloads.Ask();
            finished += progress.finished.size();
            if (progress.ended) {
                // Only the size of this list means something to the callers; entries added here
                // are blank.
                progress.finished.resize(finished);
                return progress;
            }
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
    }
};

TEST_F(DownloadsTest, TakeTheNextServerForWhatTheFirstSpoils) {
    struct Case {
        const char* name;
        std::function<void()> spoil, mend;
    };
    for (const Case& c : {
             Case{"fails", [&] { first.SetFailing(true); }, [&] { first.SetFailing(false); }},
             Case{"lies", [&] { first.SetLying("3.ab"); }, [&] { first.SetLying(""); }},
             Case{"breaks off", [&] { first.SetCuttingOff("3.ab"); }, [&] { first.SetCuttingOff(""); }},
         }) {
        c.spoil();
        Downloads downloads(Files());
        Downloads::Progress progress = End(downloads);
        EXPECT_EQ(progress.error, "") << c.name;
        EXPECT_EQ(progress.finished.size(), 9u) << c.name;
        // Exactly 9 * 300,000 = 2,700,000: what came in spoiled attempts must not be left in the
        // sum.
        EXPECT_EQ(progress.received, 9 * bytes.size()) << c.name;
        // Counted from 0, so 1 is the second address in each file's list.
        EXPECT_EQ(progress.server, 1u) << c.name;
        EXPECT_EQ(ReadFile(target / Name(3)), bytes) << c.name;
        // Without this the next case would find the files already in place.
        std::filesystem::remove_all(target);
        c.mend();
    }
}

TEST_F(DownloadsTest, AFileThatNobodySendsRightLeavesNothing) {
    first.SetLying("3.ab");
    second.SetCuttingOff("3.ab");
    Downloads downloads(Files());
    Downloads::Progress progress = End(downloads);
    EXPECT_NE(progress.error.find("3.ab"), std::string::npos) << progress.error;
    EXPECT_FALSE(progress.noSpace);
    // The iterator throws if the folder is missing, so the good files must have made it. Any other
    // extension would be a leftover of an unfinished file.
    for (const auto& entry : std::filesystem::directory_iterator(target / "folder")) {
        EXPECT_EQ(entry.path().extension(), ".ab");
        EXPECT_NE(entry.path().filename(), "3.ab");
    }
}

TEST_F(DownloadsTest, StopAtOnce) {
    for (const char* url : {"http://192.0.2.1/never", "http://slow.test/never"}) {
        auto files = Files();
        for (auto& file : files) file.urls = {url};
        auto downloads = std::make_unique<Downloads>(files);
        // Time for the transfers to get as far as connecting or looking up the name, which is
        // where the destructor has to interrupt them.
        std::this_thread::sleep_for(std::chrono::milliseconds(100));
        auto start = std::chrono::steady_clock::now();
        downloads = nullptr;
        EXPECT_LT(std::chrono::steady_clock::now() - start, std::chrono::seconds(10)) << url;
    }
}

TEST_F(DownloadsTest, WhatNobodyKnowsTheSizeOfHasALimit) {
    // Grows the served file to one byte over the limit; the entries below give no size that could
    // warn of it.
    std::filesystem::resize_file(device.path / "served" / Name(0), Downloads::mostBytes + 1);
    std::vector<Downloads::File> files{{{first.Address() + "/" + Name(0)}, target / "huge", ""},
                                       {{first.Address() + "/" + Name(1)}, target / "small", ""}};
    Downloads downloads(files);
    Downloads::Progress progress = End(downloads);
    // Only the small file's 300,000 bytes count, though the download as a whole ends with an
    // error.
    EXPECT_EQ(progress.received, bytes.size());
    EXPECT_FALSE(std::filesystem::exists(target / "huge"));
    EXPECT_NE(progress.error, "");
}

}  // namespace
}  // namespace Orvane
