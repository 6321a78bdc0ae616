#pragma once

#include <map>
#include <string>

#include "platform/object_template.h"
#include "platform/scene_object.h"

namespace Orvane {

class Avatar;

/// Keeps the lasting effects of a unit by their names: what buffs and states show on it.
class AvatarEffectCtrl {
public:
    explicit AvatarEffectCtrl(Avatar& avatar) : avatar(avatar) {}

    /// Where an effect stands.
    enum class Place { OnUnit = 0, BehindSide = 1, BeforeSide = 2 };
    struct How {
        bool fixToward = false;  ///< mirrored with the unit's side
        bool needReset = false;  ///< from its beginning, if it is there already
        Place place = Place::OnUnit;
    };
    /// A battle effect. One that lasts is there once, and begins anew when it comes again.
    void AddBuffEffects(const std::string& path, const How& how);
    void AddBuffEffects(const std::string& path) { AddBuffEffects(path, How()); }
    /// With its pulse, "<path>_tick".
    void RemoveAvatarEffect(const std::string& path);
    /// All that are there now, after half a second. What comes meanwhile stays.
    void RomoveAllAvaterEffect();
    bool Has(const std::string& path) const { return effects.contains(path); }

    /// A battle effect by its name; none, without a word, when the content has none.
    static Ref<ObjectTemplate> Find(const std::string& path);
    /// A copy, ready to be shown; none without a template.
    static Ref<SceneObject> EffectInit(const Ref<ObjectTemplate>& from);

private:
    void SetUp(SceneObject& effect, const How& how) const;

    Avatar& avatar;
    std::map<std::string, Ref<SceneObject>> effects;
};

}  // namespace Orvane
