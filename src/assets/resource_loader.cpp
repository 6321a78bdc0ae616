/*
 * Turns asset names into content paths, loads what stands there and keeps most of it in one pool,
 * by path. Get is the way into the pool; scripts, movies and large images go past it and are read
 * each time. Releasing drops the pool's reference and tells the content source to let go of the
 * folder, so a later request loads the asset again. The two coroutines spread a figure's pictures
 * over several frames.
 */
#include "assets/resource_loader.h"

#include <algorithm>
#include <unordered_map>

#include "assets/bundle_folders.h"
#include "platform/clock.h"
#include "platform/content.h"
#include "platform/content_texture.h"

namespace Orvane {
namespace {

/// All that is kept, by its path. One path is one thing: asked for as another kind, it isn't there.
using Pool = std::unordered_map<std::string, Ref<RefCounted>>;
Pool& pool() {
    static Pool kept;
    return kept;
}

std::string_view FolderOf(std::string_view path) {
    return path.substr(0, path.rfind('/'));
}

/// From the pool, or loaded into it. What isn't there is looked for again the next time.
template <class T, class Load>
Ref<T> Get(const std::string& path, Load load) {
    // An entry of another kind gives null from the cast, and nothing is loaded in its place.
    if (auto known = pool().find(path); known != pool().end()) return dynamic_cast<T*>(known->second.Get());
    Ref<T> loaded = load(path);
    // A failed load leaves no entry, so the path isn't blocked for later.
    if (loaded) pool().emplace(path, loaded);
    return loaded;
}

/// Pictures are read for so long in one frame.
constexpr double secondsAFrame = 0.004;

}  // namespace

Ref<RefCounted> ResourceLoader::Pooled(const std::string& path) {
    auto known = pool().find(path);
    return known == pool().end() ? nullptr : known->second;
}

void ResourceLoader::ReleaseObject(const std::string& path) {
    // The folder is released only if the path was in the pool. For "Avatar/mira/mira" that is
    // "Avatar/mira".
    if (pool().erase(path)) ContentSource::Current().Release(FolderOf(path));
}

bool ResourceLoader::ReleasePkg(std::string_view keyword, const std::vector<Ref<RefCounted>>& inUse) {
    return std::erase_if(pool(), [&](const auto& entry) {
               // The word may stand anywhere in the path, and an empty one fits all. "Audio" takes
               // "Audio/click" but leaves "BGM/theme".
               if (entry.first.find(keyword) == std::string::npos || std::ranges::find(inUse, entry.second) != inUse.end()) return false;
               ContentSource::Current().Release(FolderOf(entry.first));
               return true;
           }) > 0;
}

void ResourceLoader::ClearAll() {
    pool().clear();
    ContentSource::Current().ReleaseAll();
}

Ref<AudioClip> ResourceLoader::Sound(const std::string& path) {
    return Get<AudioClip>(path, [](const std::string& file) {
        auto bytes = ContentSource::Current().Read(file + ".ogg");
        // The clip is named after the last part of its path; without a slash, npos + 1 is 0 and
        // the whole path is the name.
        return bytes ? AudioClip::FromFile(file.substr(file.rfind('/') + 1), std::move(*bytes)) : nullptr;
    });
}

Ref<Texture> ResourceLoader::GetLargeImage(const std::string& name) {
    for (const char* ending : {".png", ".jpg"}) {
        // The first file found decides: the .jpg is looked for only when there is no .png.
        if (auto bytes = ContentSource::Current().Read("LargeImage/" + name + ending)) return Texture::FromFile(*bytes);
    }
    return nullptr;
}

std::optional<std::string> ResourceLoader::GetScript(const std::string& module) {
    return ContentSource::Current().Read("Scripts/" + module + ".lua");
}

std::optional<std::string> ResourceLoader::GetMovie(const std::string& name) {
    return ContentSource::Current().Read("Video/" + name + ".mp4");
}

std::filesystem::path ResourceLoader::GetVideoPath(const std::string& file) {
    // Checked before joining, because joining an absolute path to a folder would drop the folder.
    if (!IsInnerPath(file)) return {};
    for (const auto& folder : {BundleFolders::Downloaded(), BundleFolders::Shipped()}) {
        std::error_code ignored;
        auto path = folder / BundleFolders::videoPath / file;
        if (std::filesystem::is_regular_file(path, ignored)) return path;
    }
    return {};
}

Ref<Texture> ResourceLoader::GetBackgrounTexture(const std::string& name) {
    return Get<Texture>("Res/Background_Res/" + name, &ContentTexture);
}

Ref<FigureData> ResourceLoader::GetSpine(const std::string& form) {
    return Get<FigureData>("Spine/" + form, &FigureData::Load);
}

Ref<FigureData> ResourceLoader::GetBattleSpine(const std::string& name, int fashion) {
    // The pool is asked first so that the scale is set only on loading. The figure is shared: a
    // scale set later by a holder isn't overwritten here.
    if (Ref<FigureData> known = GetBattleSpineFromPool(name, fashion)) return known;
    Ref<FigureData> loaded = GetSpine(BattleSpine(name, fashion));
    if (loaded) loaded->scale = 1;
    return loaded;
}

// Takes its text by value, since the caller's string may be gone when the routine goes on in a
// later frame. The reference to the figure keeps it alive even if the pool lets go meanwhile.
Routine ResourceLoader::LoadSpineAsyn(std::string form) {
    Ref<FigureData> figure = GetSpine(form);
    if (!figure) co_return;
    // Whoever asks for the same figure meanwhile shares what is there, and waits for the rest too.
    double pause = Clock::RealTime() + secondsAFrame;
    for (size_t part = 0; part < figure->parts.size(); ++part) {
        figure->PictureOf(part);
        // The time is looked at after each picture, so every frame gets at least one. With
        // pictures of 3 ms, two are read (6 ms) before it waits.
        if (Clock::RealTime() < pause) continue;
        co_await NextFrame();
        pause = Clock::RealTime() + secondsAFrame;
    }
}

Routine ResourceLoader::LoadBattleSpineAsyn(std::string name, int fashion) {
    // Called for its effect: the figure enters the pool with its battle scale before the first
    // wait, and LoadSpineAsyn then finds it there.
    GetBattleSpine(name, fashion);
    co_await LoadSpineAsyn(BattleSpine(name, fashion));
}

Ref<ObjectTemplate> ResourceLoader::Template(const std::string& path) {
    return Get<ObjectTemplate>(path, [](const std::string& file) -> Ref<ObjectTemplate> {
        // Load is called only for a template whose .json exists.
        return ContentSource::Current().Has(file + ".json") ? ObjectTemplate::Load(file) : nullptr;
    });
}

Ref<Sequence> ResourceLoader::TimeLine(const std::string& path) {
    return Get<Sequence>(path, &Sequence::Load);
}

Ref<Sequence> ResourceLoader::GetSkillEffectTimeLine(const std::string& avatarName, const std::string& skillName) {
    // For "mira" and "slash" this tries "Avatar/mira/slash", then
    // "Effect/SkillEffect/SkillTimeLine/slash". A miss isn't remembered, so the first path is
    // tried again on each call.
    Ref<Sequence> own = TimeLine("Avatar/" + avatarName + "/" + skillName);
    return own ? own : GetSkillEffectTimeLine(skillName);
}

}  // namespace Orvane
