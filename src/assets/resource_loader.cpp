#include "assets/resource_loader.h"

#include <algorithm>
#include <unordered_map>

#include "platform/content.h"

namespace Orvane {
namespace {

std::unordered_map<std::string, Ref<AudioClip>>& Sounds() {
    static std::unordered_map<std::string, Ref<AudioClip>> sounds;
    return sounds;
}

}  // namespace

Ref<AudioClip> ResourceLoader::Sound(const std::string& path) {
    Ref<AudioClip>& clip = Sounds()[path];
    if (clip) return clip;
    auto bytes = ContentSource::Current().Read(path + ".ogg");
    if (!bytes) {
        Sounds().erase(path);
        return nullptr;
    }
    clip = AudioClip::FromFile(path.substr(path.rfind('/') + 1), std::move(*bytes));
    return clip;
}

Ref<Texture> ResourceLoader::GetLargeImage(const std::string& name) {
    for (const char* ending : {".png", ".jpg"}) {
        if (auto bytes = ContentSource::Current().Read("LargeImage/" + name + ending)) return Texture::FromFile(*bytes);
    }
    return nullptr;
}

std::optional<std::string> ResourceLoader::GetScript(const std::string& module) {
    return ContentSource::Current().Read("Scripts/" + module + ".lua");
}

bool ResourceLoader::ReleaseAudio(const std::vector<Ref<AudioClip>>& inUse) {
    return std::erase_if(Sounds(), [&](const auto& entry) {
               return entry.first.find("Audio") != std::string::npos && std::ranges::find(inUse, entry.second) == inUse.end();
           }) > 0;
}

void ResourceLoader::ClearAll() {
    Sounds().clear();
}

}  // namespace Orvane
