#include "assets/resource_loader.h"

#include <algorithm>
#include <unordered_map>

#include "platform/content.h"
#include "platform/content_texture.h"

namespace Orvane {
namespace {

template <class T>
using Pool = std::unordered_map<std::string, Ref<T>>;

Pool<AudioClip>& Sounds() {
    static Pool<AudioClip> sounds;
    return sounds;
}

/// What is kept of the scene's content.
struct Kept {
    Pool<FigureData> spines;
    Pool<ObjectTemplate> templates;
    Pool<Sequence> timeLines;
    Pool<Texture> backgrounds;
};
Kept& kept() {
    static Kept all;
    return all;
}

/// From the pool, or loaded into it. What isn't there is looked for again the next time.
template <class T, class Load>
Ref<T> Get(Pool<T>& pool, const std::string& path, Load load) {
    auto known = pool.find(path);
    if (known != pool.end()) return known->second;
    Ref<T> loaded = load(path);
    if (loaded) pool.emplace(path, loaded);
    return loaded;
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

Ref<Texture> ResourceLoader::GetBackgrounTexture(const std::string& name) {
    return Get(kept().backgrounds, "Res/Background_Res/" + name, &ContentTexture);
}

Ref<FigureData> ResourceLoader::GetSpine(const std::string& form) {
    return Get(kept().spines, "Spine/" + form, &FigureData::Load);
}

Ref<FigureData> ResourceLoader::Pooled(const std::string& form) {
    auto known = kept().spines.find("Spine/" + form);
    return known == kept().spines.end() ? nullptr : known->second;
}

Ref<FigureData> ResourceLoader::GetBattleSpine(const std::string& name, int fashion) {
    if (Ref<FigureData> known = Pooled(BattleSpine(name, fashion))) return known;
    Ref<FigureData> loaded = GetSpine(BattleSpine(name, fashion));
    if (loaded) loaded->scale = 1;
    return loaded;
}

Routine ResourceLoader::LoadSpineAsyn(std::string form) {
    if (Pooled(form)) co_return;
    Ref<FigureData> figure = GetSpine(form);
    if (!figure) co_return;
    for (size_t part = 0; part < figure->parts.size(); ++part) {
        figure->PictureOf(part);
        if (part % 4 == 3) co_await NextFrame();
    }
}

Routine ResourceLoader::LoadBattleSpineAsyn(std::string name, int fashion) {
    if (Pooled(BattleSpine(name, fashion))) co_return;
    co_await LoadSpineAsyn(BattleSpine(name, fashion));
    if (Ref<FigureData> loaded = Pooled(BattleSpine(name, fashion))) loaded->scale = 1;
}

void ResourceLoader::ReleaseSpine(const std::string& form) {
    kept().spines.erase("Spine/" + form);
}

Ref<ObjectTemplate> ResourceLoader::Template(const std::string& path) {
    return Get(kept().templates, path, [](const std::string& file) {
        return ContentSource::Current().Has(file + ".json") ? ObjectTemplate::Load(file) : nullptr;
    });
}

Ref<Sequence> ResourceLoader::TimeLine(const std::string& path) {
    return Get(kept().timeLines, path, &Sequence::Load);
}

Ref<Sequence> ResourceLoader::GetSkillEffectTimeLine(const std::string& avatarName, const std::string& skillName) {
    Ref<Sequence> own = TimeLine("Avatar/" + avatarName + "/" + skillName);
    return own ? own : GetSkillEffectTimeLine(skillName);
}

void ResourceLoader::ClearAll() {
    Sounds().clear();
    kept() = {};
}

}  // namespace Orvane
