/*
 * Loads ahead what a battle is going to show. For every unit of the init message, the player
 * side's and each wave's, it asks the loader for the avatar, the timelines of its skills, and the
 * hit effects and bullet prefabs that those timelines name. BattlePackages keeps the UI packages
 * for as long as it lives, adding them when it is made and removing the same list when it goes.
 */
#include "battle/flow/battle_loading.h"

#include <set>

#include "assets/resource_loader.h"
#include "battle/field/clips.h"
#include "data/hero/hero_tables.h"
#include "data/skill/effect_table.h"
#include "data/skill/skill_table.h"
#include "platform/sequence.h"
#include "protocol/battle.pb.h"
#include "ui/ui_packages.h"

namespace Orvane {
namespace {

constexpr const char* packages[] = {"UIRes/BattleUI", "UIRes/SkillIcon", "UIRes/Weather", "UIRes/HeroIcon", "UIRes/MaterialIcon", "UIRes/GuildPic"};

void PreloadSequence(const Sequence& sequence) {
    for (const auto& track : sequence.tracks)
        for (const auto& clip : track.clips) {
            if (auto* attack = dynamic_cast<const AttackPlayable*>(clip.get()); attack && !attack->attackInfo.hitEffectName.empty())
                ResourceLoader::GetHitEffect(attack->attackInfo.hitEffectName);
            // Null for a clip of another class; such a clip is passed over, as is a bullet without
            // a table row.
            auto* shot = dynamic_cast<const CreateBullet*>(clip.get());
            if (const BulletTableData* row = shot ? Tables::Get<BulletDataSet>().bulletList.Find(shot->bulletID) : nullptr)
                ResourceLoader::GetSkillEffectPrefab(row->prefabName);
        }
}

}  // namespace

void PreloadUnits(const GameBattleMsg::GameBattle_Init& init) {
    // Holds avatar names and avatar names joined with an action, so that units alike are loaded
    // once. Two units with the prefab "x" share "Avatar_x_0", and the second insert answers false.
    std::set<std::string> known;
    auto preload = [&](const GameBattleMsg::BattleHeroInfo& unit) {
        const HeroMainTableData* row = Tables::Get<HeroDataSet>().heroMainlist.Find(unit.id());
        if (!row) return;
        std::string avatar = "Avatar_" + row->prefabName + "_0";
        if (known.insert(avatar).second) ResourceLoader::GetAvatar(avatar);
        for (int id : unit.skills()) {
            const SkillTableData* skill = Tables::Get<SkillDataSet>().skillList.Find(id);
            // The avatar is part of the key because a timeline is fetched by avatar and action
            // together: the same action on another avatar is loaded separately.
            if (!skill || !known.insert(avatar + skill->actionName).second) continue;
            if (Ref<Sequence> sequence = ResourceLoader::GetSkillEffectTimeLine(avatar, skill->actionName)) PreloadSequence(*sequence);
        }
    };
    for (const auto& unit : init.heros()) preload(unit);
    for (const auto& wave : init.enemygroups())
        for (const auto& unit : wave.heros()) preload(unit);
}

BattlePackages::BattlePackages() {
    for (const char* package : packages) UIPackages::Add(package);
}

BattlePackages::~BattlePackages() {
    for (const char* package : packages) UIPackages::Remove(package);
}

}  // namespace Orvane
