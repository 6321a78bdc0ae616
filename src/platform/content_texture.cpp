/*
 * Tries the path with .png and then .jpg, and hands out one and the same texture while somebody
 * still holds it.
 */
#include "platform/content_texture.h"

#include <unordered_map>

#include "platform/content.h"
#include "platform/log.h"

namespace Orvane {

Ref<Texture> ContentTexture(const std::string& path) {
    static std::unordered_map<std::string, WeakRef<Texture>> shared;
    // Weak, so the map keeps no texture alive; an entry that has run empty is read again.
    WeakRef<Texture>& known = shared[path];
    if (Texture* texture = known.Get()) return texture;
    for (const char* ending : {".png", ".jpg"}) {
        auto bytes = ContentSource::Current().Read(path + ending);
        if (!bytes) continue;
        Ref<Texture> texture = Texture::FromFile(*bytes);
        if (!texture) LogSystem::Error("the picture {0} can not be read", path);
        known = texture;
        return texture;
    }
    LogSystem::Error("there is no picture {0}", path);
    return nullptr;
}

}  // namespace Orvane
