/*
 * Large pictures are held in one map and, once let go, only watched weakly in a second one.
 * GetTexture moves a picture that is still shown back into the first instead of loading it again,
 * and remembers its path as the last; Release does the reverse and spares that path.
 */
#include "media/ui_texture_manager.h"

#include "assets/resource_loader.h"
#include "data/localization_path.h"

namespace Orvane {

UITextureManager& UITextureManager::Instance() {
    static UITextureManager manager;
    return manager;
}

Ref<Texture> UITextureManager::GetTexture(const std::string& path) {
    Ref<Texture>& texture = dictTexture[path];
    if (!texture) texture = released[path].Get();  // somebody may still show it
    if (!texture) texture = ResourceLoader::GetLargeImage(path);
    released.erase(path);
    if (!texture) {
        // No empty entry stays, so the next call asks the loader again.
        dictTexture.erase(path);
        return nullptr;
    }
    lastTex = path;
    return texture;
}

Ref<Texture> UITextureManager::GetLocalizationTexture(const std::string& prefix, const std::string& name) {
    Ref<Texture> own = GetTexture(prefix + LocalizationPath::GetLocalizationSubPath(name));
    return own ? own : GetTexture(prefix + name);
}

void UITextureManager::UnloadPath(const std::string& prefix) {
    // Forgotten first, as Release would spare it.
    if (lastTex.starts_with(prefix)) lastTex.clear();
    Release(prefix);
}

bool UITextureManager::FreeMemory() {
    return Release("");
}

bool UITextureManager::Release(const std::string& prefix) {
    std::erase_if(released, [](const auto& entry) { return !entry.second; });
    return std::erase_if(dictTexture, [&](const auto& entry) {
               if (entry.first == lastTex || !entry.first.starts_with(prefix)) return false;
               // Noted before the erasing drops the strong reference.
               released[entry.first] = entry.second;
               return true;
           }) > 0;
}

}  // namespace Orvane
