/*
 * Measures bundle reading, repeated sound loading and downloading. Two of the three benchmarks do
 * the same work a second time with the bare library inside each iteration, add up both times and
 * report their ratio, so that the result depends little on the machine. They work on bundles
 * prepared in the build folder; downloads come from a local server that serves them.
 */
#include <benchmark/benchmark.h>
#include <curl/curl.h>
#include <zip.h>

#include <thread>

#include "assets/bundles.h"
#include "assets/downloads.h"
#include "assets/resource_loader.h"
#include "assets/version_file.h"
#include "platform/clock.h"
#include "practice/bundle_server.h"
#include "support/memory_content.h"
#include "support/temporary_folder.h"

namespace Orvane {
namespace {

const char* const names[] = {"package.json", "dialog.png", "button_gold.png", "spinner.png", "head_mira.png"};

// Only ratios of these times are reported, so the unit cancels out.
double Now() {
    return Clock::RealTime();
}

// Asks for the size first, so that one buffer of the right length takes the whole file in a single
// read.
void ReadWithLibzipAlone(zip_t* zip) {
    for (const char* name : names) {
        zip_stat_t about;
        zip_stat(zip, name, 0, &about);
        zip_file_t* file = zip_fopen(zip, name, 0);
        std::string bytes(about.size, '\0');
        zip_fread(file, bytes.data(), about.size);
        zip_fclose(file);
        benchmark::DoNotOptimize(bytes);
    }
}

/// Reading assets from a bundle, against libzip with the same ones.
void LoadFromBundle(benchmark::State& state) {
    TemporaryFolder folder;
    DeviceFolders::Current().shipped = BuildFolder() / "shipped";
    // Nothing is built in, so a name missing from the bundle can't be answered from elsewhere and
    // shows up as an error.
    MemoryContent nothing({});
    BundleContent content(nothing);
    content.InitManifest();
    zip_t* zip = zip_open((BuildFolder() / "shipped/AssetBundles/uires/common.ab").c_str(), ZIP_RDONLY, nullptr);
    double ours = 0, plain = 0;
    for (auto _ : state) {
        double start = Now();
        for (const char* name : names)
            if (!content.Read(std::string("UIRes/Common/") + name)) state.SkipWithError("missing");
        double between = Now();
        ReadWithLibzipAlone(zip);
        // The middle time ends one measurement and starts the other. With 3 ms for ours and 2 ms
        // for libzip the ratio is 1.5, just at the limit in the counter's name.
        ours += between - start;
        plain += Now() - between;
    }
    zip_discard(zip);
    state.counters["ratio(at most 1.5)"] = ours / plain;
}
BENCHMARK(LoadFromBundle);

void CachedSound(benchmark::State& state) {
    // The first load happens before the timed loop, which leaves only repeated requests to
    // measure.
    ResourceLoader::GetAudio("UiVoice/click");
    for (auto _ : state) benchmark::DoNotOptimize(ResourceLoader::GetAudio("UiVoice/click"));
}
BENCHMARK(CachedSound);

/// The whole set, as an update would bring it.
std::vector<Downloads::File> AllFiles(const std::string& address, const std::filesystem::path& to) {
    // The served version list says what there is: a key such as uires/common.ab is appended to the
    // server's folder for the address and to the target folder for the file.
    VersionFile version;
    std::string error;
    version.ReadFrom(BuildFolder() / "served/Linux101/AssetBundles/version.txt", error);
    std::vector<Downloads::File> files;
    for (const auto& [key, info] : version.Bundles())
        files.push_back({{address + "/Linux101/AssetBundles/" + key}, to / key, info.hash, info.size});
    return files;
}

void DownloadWithCurlAlone(const std::vector<Downloads::File>& files) {
    CURLM* multi = curl_multi_init();
    curl_multi_setopt(multi, CURLMOPT_MAX_TOTAL_CONNECTIONS, 6L);
    std::vector<std::pair<CURL*, FILE*>> transfers;
    for (const auto& file : files) {
        CURL* curl = curl_easy_init();
        FILE* out = std::fopen(file.target.c_str(), "wb");
        curl_easy_setopt(curl, CURLOPT_URL, file.urls[0].c_str());
        // Without a write callback of its own, curl writes to this FILE with fwrite.
        curl_easy_setopt(curl, CURLOPT_WRITEDATA, out);
        curl_multi_add_handle(multi, curl);
        transfers.emplace_back(curl, out);
    }
    // Starts at 1 so that the transfers are driven at least once; afterwards curl sets it to the
    // number still running. The poll sleeps until something arrives, for 100 ms at most.
    for (int active = 1; active;) {
        curl_multi_perform(multi, &active);
        if (active) curl_multi_poll(multi, nullptr, 0, 100, nullptr);
    }
    for (auto [curl, out] : transfers) {
        curl_multi_remove_handle(multi, curl);
        curl_easy_cleanup(curl);
        // Closing flushes what is still buffered, so it belongs to the measured work.
        std::fclose(out);
    }
    curl_multi_cleanup(multi);
}

/// Downloads with their checks, against the curl library with the same files and as many connections.
void Update(benchmark::State& state) {
    TemporaryFolder folder;
    BundleServer server(BuildFolder() / "served");
    auto files = AllFiles(server.Address(), folder.path / "new");
    double ours = 0, plain = 0;
    for (auto _ : state) {
        // Each round starts without files or folders, and clearing them stays outside of the
        // measured time.
        std::filesystem::remove_all(folder.path / "new");
        double start = Now();
        {
            Downloads downloads(files);
            while (!downloads.Ask().ended) std::this_thread::sleep_for(std::chrono::microseconds(200));
            if (!downloads.Ask().error.empty()) state.SkipWithError("failed");
        }
        ours += Now() - start;
        // Into the same folders, which are there now.
        for (const auto& file : files) std::filesystem::remove(file.target);
        // The plain version opens its files with fopen, which makes no folders, so it has to run
        // after ours.
        start = Now();
        DownloadWithCurlAlone(files);
        plain += Now() - start;
    }
    state.counters["ratio(at most 1.1)"] = ours / plain;
}
// The measuring thread mostly sleeps while the transfers run, so its CPU time would say little;
// wall time counts.
BENCHMARK(Update)->Unit(benchmark::kMillisecond)->UseRealTime();

}  // namespace
}  // namespace Orvane
