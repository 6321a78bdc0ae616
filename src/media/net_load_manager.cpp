/*
 * Gets pictures by address from memory, then from the player's copy on the device, then from the
 * web. The first caller for an address starts a download; those who ask while it is on its way
 * join its request, and OnReceived answers them together. Downloads run as routines, a few at a
 * time, each through a file of its own that is removed after reading.
 */
#include "media/net_load_manager.h"

#include <unistd.h>

#include "assets/downloads.h"
#include "data/server_data_manager.h"
#include "engine/save_helper.h"
#include "platform/files.h"
#include "platform/log.h"

namespace Orvane {
namespace {

constexpr int atOnce = 4;

/// Named after the whole address, so that no two addresses share a file and none leaves the folder. Empty without a player.
std::filesystem::path SavePath(const std::string& url) {
    auto* hub = ServerDataManager::Instance();
    if (!hub || !hub->playerData.Exists()) return {};
    return DeviceFolders::Current().persistent / std::to_string(hub->playerData.Guid()) / "URLSAVEFile" / GetMD5(url);
}

// An exception from one callback is logged here, so that the callbacks after it are still told.
template <class Callback, class Value>
void Tell(const Callback& callback, const Value& value) {
    try {
        if (callback) callback(value);
    } catch (const std::exception& error) {
        LogSystem::Error("Load Url Callback error:{0}", error.what());
    }
}

/// A file that is gone when its reader is done with it.
struct PassingFile {
    std::filesystem::path path;
    int& running;

    PassingFile(std::filesystem::path path, int& running) : path(std::move(path)), running(running) { ++running; }
    // A copy would free the same slot twice and remove the file too early.
    PassingFile(const PassingFile&) = delete;
    PassingFile& operator=(const PassingFile&) = delete;
    ~PassingFile() {
        --running;
        std::error_code ignored;
        std::filesystem::remove(path, ignored);
    }
};

}  // namespace

NetLoadManager& NetLoadManager::Instance() {
    static NetLoadManager manager;
    return manager;
}

void NetLoadManager::CSLoadUrl(const std::string& url, Received received) {
    routines.Start(LoadFunc(url, std::move(received)));
}

Routine NetLoadManager::LoadFunc(std::string url, Received received) {
    while (running >= atOnce) co_await NextFrame();
    std::optional<std::string> bytes;
    {
        // Process and running number, such as 4711-3, keep downloads from writing to the same
        // file.
        static int count = 0;
        std::string name = std::to_string(getpid()) + "-" + std::to_string(++count);
        PassingFile file(DeviceFolders::Current().cache / "web" / name, running);
        // Declared after the file, so it is destroyed before the file is removed.
        Downloads download(std::vector{Downloads::File{{url}, file.path}});
        Downloads::Progress progress;
        do {
            co_await NextFrame();
            progress = download.Ask();
        } while (!progress.ended);
        if (progress.error.empty()) bytes = ReadFile(file.path);
        else LogSystem::Error("Can't load {0}", progress.error);
    }
    // By now the slot is free and the file gone; after an error, bytes holds none.
    Tell(received, bytes);
}

void NetLoadManager::LoadTexture(const std::string& url, TextureLoaded loaded, bool savelocal) {
    // A disposed texture may still be in the cache; the test for life lets it be loaded anew.
    if (auto known = mUrlTextureCache.find(url); known != mUrlTextureCache.end() && known->second->IsAlive())
        return Tell(loaded, Ref<Texture>(known->second));
    std::filesystem::path copy = savelocal ? SavePath(url) : std::filesystem::path();
    if (auto bytes = copy.empty() ? std::nullopt : ReadFile(copy)) {
        if (Ref<Texture> texture = Texture::FromFile(*bytes)) {
            mUrlTextureCache[url] = texture;
            return Tell(loaded, texture);
        }
        LogSystem::Error("The copy of {0} is damaged and is loaded again", url);
    }
    auto [request, first] = requests.try_emplace(url);
    request->second.loaded.push_back(std::move(loaded));
    // One caller who wants a copy is enough, even if the first didn't.
    if (!copy.empty()) request->second.copy = copy;
    if (first) CSLoadUrl(url, [this, url](const std::optional<std::string>& bytes) { OnReceived(url, bytes); });
}

void NetLoadManager::OnReceived(const std::string& url, const std::optional<std::string>& bytes) {
    // Taken out of the map first, so that a callback may ask for the same address again and start
    // a new request.
    Request request = std::move(requests.extract(url).mapped());
    Ref<Texture> texture = bytes ? Texture::FromFile(*bytes) : nullptr;
    if (texture) {
        mUrlTextureCache[url] = texture;
        if (!request.copy.empty() && !WriteFile(request.copy, *bytes)) LogSystem::Error("Can't keep a copy of {0}", url);
    } else if (bytes) {
        LogSystem::Error("{0} is no picture", url);
    }
    for (const TextureLoaded& loaded : request.loaded) Tell(loaded, texture);
}

void NetLoadManager::Stop() {
    // Routines go before their requests, as OnReceived counts on finding its request in the map.
    routines.StopAll();
    requests.clear();
}

void NetLoadManager::ReleaseUrlTextureCache() {
    for (const auto& [url, texture] : mUrlTextureCache) texture->Dispose();
    mUrlTextureCache.clear();
}

}  // namespace Orvane
