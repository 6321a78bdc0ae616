#pragma once

#include <filesystem>
#include <functional>
#include <optional>
#include <string>
#include <unordered_map>
#include <vector>

#include "platform/routine.h"
#include "platform/texture.h"

namespace Orvane {

/// Pictures from web addresses, which scripts show: banners, notices. Main thread only; each callback is called once,
/// with none when there is nothing to give.
class NetLoadManager {
public:
    using TextureLoaded = std::function<void(const Ref<Texture>&)>;
    using Received = std::function<void(const std::optional<std::string>&)>;

    static NetLoadManager& Instance();

    /// What stands at an address, over HTTP only.
    void CSLoadUrl(const std::string& url, Received received);
    /// Known pictures come at once. With `savelocal`, the device keeps a copy for this player, which serves from then on.
    void LoadTexture(const std::string& url, TextureLoaded loaded, bool savelocal);
    /// What still shows it draws nothing; whoever asks for its address again gets a new one.
    static void UnLoadTexture(const Ref<Texture>& texture) {
        if (texture) texture->Dispose();
    }
    /// All of them. What is still on its way comes none the less.
    void ReleaseUrlTextureCache();
    /// What is on its way isn't heard of any more.
    void Stop();

private:
    struct Request {
        std::vector<TextureLoaded> loaded;
        std::filesystem::path copy;  ///< where it is to be kept, if at all
    };
    Routine LoadFunc(std::string url, Received received);
    void OnReceived(const std::string& url, const std::optional<std::string>& bytes);

    std::unordered_map<std::string, Ref<Texture>> mUrlTextureCache;
    std::unordered_map<std::string, Request> requests;
    int running = 0;
    Routines routines;
};

}  // namespace Orvane
