#pragma once

#include <functional>
#include <memory>
#include <string>

#include "platform/figure.h"
#include "toolkit/material_go_wrapper.h"
#include "toolkit/package.h"

namespace Orvane {

class ScriptFunction;
class ScriptTable;

/// What every window needs to show pictures, figures and effects.
class UITool {
public:
    // Where the pictures of each kind stand. An unknown one gives an empty address, which shows nothing.
    static std::string GetHeroIcon(const std::string& name) { return Package::ItemUrl("HeroIcon", name); }
    static std::string GetHeroIconPVP(const std::string& name) { return Package::ItemUrl("HeroIconPVP", name); }
    static std::string GetHeroPic(const std::string& name) { return Package::ItemUrl("HeroPicture", name); }
    static std::string GetAchivesHeroIcon(const std::string& name) { return GetFashionPic(name); }
    static std::string GetHeroAchiveIcon(const std::string& name) { return GetFashionPic(name); }
    static std::string GetFashionPic(const std::string& name) { return Package::ItemUrl("FashionPicture", name); }
    static std::string GetLeaderIcon(const std::string& name) { return Package::ItemUrl("leaderCard", name); }
    static std::string GetItemIcon(const std::string& name) { return Package::ItemUrl("MaterialIcon", name); }
    static std::string GetEquipIcon(const std::string& name) { return Package::ItemUrl("EquipIcon", name); }
    static std::string GetSkillIcon(const std::string& name) { return Package::ItemUrl("SkillIcon", name); }
    static std::string GetBuffIcon(const std::string& name) { return Package::ItemUrl("BattleUI", name); }
    static std::string GetGodBeastIcon(const std::string& name) { return Package::ItemUrl("GodBeastIcon", name); }
    static std::string GetDuanIcon(const std::string& name) { return GetUserIcon(name); }
    static std::string GetUserIcon(const std::string& name) { return Package::ItemUrl("UserHeadIcon", name); }
    static std::string GetPortraitIcon(const std::string& name) { return GetHeadOrFrameIcon(name); }
    static std::string GetHeadOrFrameIcon(const std::string& name) { return Package::ItemUrl("PlayerHeadIcon", name); }
    /// Of the portrait or frame with this id.
    static std::string GetHeadOrFrameIcon(int id);
    static std::string GetLevelIcon(const std::string& name) { return Package::ItemUrl("LevelIcon", name); }
    static std::string GetMissionIcon(const std::string& name) { return Package::ItemUrl("MissionWindow", name); }
    static std::string GetShopIcon(const std::string& name) { return Package::ItemUrl("ShopWindow", name); }
    static std::string GetHalidomIcon(const std::string& name) { return Package::ItemUrl("SecretAreaWindow", name); }
    static std::string GetPublicRes(const std::string& name) { return GetResourceIcon(name); }
    static std::string GetResourceIcon(const std::string& name) { return Package::ItemUrl("PublicUI", name); }

    // Figures, ready to be put into a graph. None when there is no such figure.
    /// A hero's in a costume, or with -1 any other one.
    static Ref<SceneObject> CreateSpine(const std::string& fileName, int fashionId);
    /// With `ChangeStat` 1 it fades in.
    static Ref<SceneObject> CreateSpineWithAnimForLua(const std::string& fileName, int fashionId, int ChangeStat);
    /// One that shows words, in the player's language.
    static Ref<SceneObject> CreateLocalizationSpine(const std::string& fileName, const std::string& aniName);
    static Ref<SceneObject> CreateSpine(const Ref<FigureData>& data, const std::string& aniName);
    /// At rest.
    static Ref<Figure> CreateSpine(const Ref<FigureData>& data);
    /// Into the holder, which moves by what the hero's row says.
    static void CreateHeroSprine(Graph& holder, int heroid, const std::string& spinename, int fashionid, int scal, int extY);
    /// Into the holder, as large as its scale says. With `switchAni` it appears with "b" and goes on with "a".
    static void CreateUISpine(const std::string& fileName, Graph& holder, bool switchAni, bool loop);
    /// One that shows words, into the holder: it comes in with `first` and goes on with `then`.
    static void ShowSign(Graph& holder, const std::string& fileName, const std::string& first, const std::string& then, float scale);
    /// The other way round: first "a", then "b".
    static void CreateUISpineRe(const std::string& fileName, Graph& holder, bool switchAni, bool loop);

    /// One of the hero's lines.
    static void PlayHeroVoice(int heroid);

    /// An effect in a holder. After `enddelay` seconds it goes and `cb` is called; with 0 it stays. None when there is no such effect.
    static std::shared_ptr<MaterialGoWrapper> CreatEffect(Graph& hold, const std::string& effectName, float enddelay = 0,
                                                          std::function<void()> cb = nullptr);
    static void CreatLuaEffect(Graph& hold, const std::string& effectName, float enddelay, const ScriptTable& table,
                               const ScriptFunction& cb);

    /// Gives a component the behaviour of a script module: what comes back is its data table, or nothing when the module gives no
    /// table. `table` becomes the module's own.
    static ScriptTable ConstructLuaComponet(Component& com, const std::string& file, ScriptTable* table = nullptr);
};

}  // namespace Orvane
