#include "media/ui_texture_manager.h"

#include "assets/resource_loader.h"
#include "data/localization_path.h"

namespace Orvane {

UITextureManager& UITextureManager::Instance() {
    static UITextureManager manager;
    return manager;
}

Ref<Texture> UITextureManager::GetTexture(const std::string& path) {
    auto known = dictTexture.find(path);
    if (known == dictTexture.end()) {
        Ref<Texture> loaded = ResourceLoader::GetLargeImage(path);
        if (!loaded) return nullptr;
        known = dictTexture.emplace(path, std::move(loaded)).first;
    }
    lastTex = path;
    return known->second;
}

Ref<Texture> UITextureManager::GetLocalizationTexture(const std::string& prefix, const std::string& name) {
    Ref<Texture> own = GetTexture(prefix + LocalizationPath::GetLocalizationSubPath(name));
    return own ? own : GetTexture(prefix + name);
}

void UITextureManager::UnloadPath(const std::string& prefix) {
    std::erase_if(dictTexture, [&](const auto& entry) {
        if (!entry.first.starts_with(prefix)) return false;
        entry.second->Dispose();
        return true;
    });
    if (lastTex.starts_with(prefix)) lastTex.clear();
}

bool UITextureManager::FreeMemory() {
    return std::erase_if(dictTexture, [&](const auto& entry) {
               if (entry.first == lastTex) return false;
               entry.second->Dispose();
               return true;
           }) > 0;
}

}  // namespace Orvane
