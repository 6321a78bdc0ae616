#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "platform/figure_data.h"
#include "platform/object_template.h"
#include "platform/routine.h"
#include "platform/sequence.h"
#include "platform/sound.h"
#include "platform/texture.h"

namespace Orvane {

/// Loads the game's assets by what they are and how they are called. A missing one is none.
class ResourceLoader {
public:
    /// Kept until released.
    static Ref<AudioClip> GetAudio(const std::string& name) { return Sound("Audio/" + name); }
    static Ref<AudioClip> GetBGM(const std::string& name) { return Sound("BGM/" + name); }
    /// Read anew each time: whoever shows it keeps it.
    static Ref<Texture> GetLargeImage(const std::string& name);
    static std::optional<std::string> GetScript(const std::string& module);
    /// The file of a short clip.
    static std::optional<std::string> GetMovie(const std::string& name);
    /// Where a film stands, which plays from the disk: downloaded or shipped. Empty when there is none.
    static std::filesystem::path GetVideoPath(const std::string& file);
    /// A layer of a scene. Kept until released.
    static Ref<Texture> GetBackgrounTexture(const std::string& name);

    /// How a figure looks and moves; kept until released. Names may begin with a language's folder ("Subdir_TW/mira").
    static Ref<FigureData> GetSpine(const std::string& form);
    static Ref<FigureData> GetUISpine(const std::string& name) { return GetSpine(UISpine(name)); }
    static Ref<FigureData> GetHeroUISpine(const std::string& name, int fashion) { return GetSpine(UISpine(name, fashion)); }
    /// At the size of the field.
    static Ref<FigureData> GetBattleSpine(const std::string& name, int fashion);

    /// Only what is loaded already.
    static Ref<FigureData> GetUISpineFromPool(const std::string& name) { return PooledSpine(UISpine(name)); }
    static Ref<FigureData> GetHeroUISpineFromPool(const std::string& name, int fashion) { return PooledSpine(UISpine(name, fashion)); }
    static Ref<FigureData> GetBattleSpineFromPool(const std::string& name, int fashion) { return PooledSpine(BattleSpine(name, fashion)); }
    /// With its pictures, some in each frame, so that it can be shown without a halt.
    static Routine LoadUISpineAsyn(const std::string& name) { return LoadSpineAsyn(UISpine(name)); }
    static Routine LoadHeroUISpineAsyn(const std::string& name, int fashion) { return LoadSpineAsyn(UISpine(name, fashion)); }
    static Routine LoadBattleSpineAsyn(std::string name, int fashion);
    static void ReleaseUISpine(const std::string& name) { ReleaseSpine(UISpine(name)); }
    static void ReleaseHeroUISpine(const std::string& name, int fashion) { ReleaseSpine(UISpine(name, fashion)); }
    static void ReleaseBattleSpine(const std::string& name, int fashion) { ReleaseSpine(BattleSpine(name, fashion)); }

    /// Templates; kept.
    static Ref<ObjectTemplate> GetAvatar(const std::string& name) { return Template("Avatar/" + name + "/" + name); }
    static Ref<ObjectTemplate> GetBattleEffect(const std::string& name) { return Template("Effect/BattleEffect/" + name); }
    static Ref<ObjectTemplate> GetHitEffect(const std::string& name) { return Template("Effect/HitEffect/" + name); }
    static Ref<ObjectTemplate> GetSceneEffect(const std::string& name) { return Template("Effect/SceneEffect/" + name); }
    static Ref<ObjectTemplate> GetSkillEffectPrefab(const std::string& name) { return Template("Effect/SkillEffect/Prefab/" + name); }
    static Ref<ObjectTemplate> GetUIEffect(const std::string& name) { return Template("Effect/UIEffect/" + name); }
    /// Other templates and sequences, by their whole path.
    static Ref<ObjectTemplate> Template(const std::string& path);
    static Ref<Sequence> TimeLine(const std::string& path);
    static Ref<Sequence> GetSkillEffectTimeLine(const std::string& name) { return TimeLine("Effect/SkillEffect/SkillTimeLine/" + name); }
    /// A unit brings its own; what it lacks is looked for among the common ones.
    static Ref<Sequence> GetSkillEffectTimeLine(const std::string& avatarName, const std::string& skillName);

    /// Lets go of the sounds that nobody holds any more, but for music. True when there were some.
    static bool ReleaseAudio(const std::vector<Ref<AudioClip>>& inUse) { return ReleasePkg("Audio", {inUse.begin(), inUse.end()}); }

    /// Anything by its whole path, only when it is loaded already and of this kind.
    template <class T>
    static Ref<T> GetObjectFromPool(const std::string& path) {
        return dynamic_cast<T*>(Pooled(path).Get());
    }
    /// Lets go of one thing and closes its bundle. Whoever still holds it keeps it.
    static void ReleaseObject(const std::string& path);
    /// The same for all whose path contains the word, but for what is in use. True when there were some.
    static bool ReleasePkg(std::string_view keyword, const std::vector<Ref<RefCounted>>& inUse = {});
    static void ClearAll();

private:
    static std::string UISpine(const std::string& name, int fashion = 0) {
        return name + "/BattleUISpine" + (fashion ? std::to_string(fashion) : "") + "/skeleton_SkeletonData";
    }
    static std::string BattleSpine(const std::string& name, int fashion) {
        return name + "/Anim" + std::to_string(fashion) + "/skeleton_SkeletonData";
    }
    static Ref<RefCounted> Pooled(const std::string& path);
    static Ref<FigureData> PooledSpine(const std::string& form) { return GetObjectFromPool<FigureData>("Spine/" + form); }
    static Routine LoadSpineAsyn(std::string form);
    static void ReleaseSpine(const std::string& form) { ReleaseObject("Spine/" + form); }
    static Ref<AudioClip> Sound(const std::string& path);
};

}  // namespace Orvane
