/*
 * Reads a battle's assets ahead of time and holds its shared UI packages. PreloadUnits hands the
 * listed heroes and then each enemy wave to one Preload object, whose set of keys spans the whole
 * call, so that later units skip what earlier ones have brought. BattlePackages works apart from
 * that: it takes its packages when built and gives the same ones back when destroyed.
 */
#include "battle/flow/battle_loading.h"

#include <set>

#include "assets/resource_loader.h"
#include "battle/field/clips.h"
#include "data/hero/fashion_tables.h"
#include "data/hero/hero_tables.h"
#include "data/skill/skill_table.h"
#include "platform/content.h"
#include "platform/sequence.h"
#include "protocol/battle.pb.h"
#include "ui/ui_packages.h"

namespace Orvane {
namespace {

constexpr const char* shared[] = {"UIRes/BattleUISpeedLine", "UIRes/BattleUI",    "UIRes/SkillIcon",  "UIRes/Weather", "UIRes/HeroIcon",
                                  "UIRes/MaterialIcon",      "UIRes/DigitalFont", "UIRes/ChatWindow", "UIRes/GuildPic"};

/// Each template and each sequence once, however many units share them.
struct Preload {
    // Holds three kinds of keys: for prefab "wolf" in form 2 they are "Avatar_wolf_0",
    // "Avatar_wolf_0/2/" and, with the action "bite", "Avatar_wolf_0/2/bite".
    std::set<std::string> known;

    void operator()(const GameBattleMsg::BattleHeroInfo& unit) {
        const HeroMainTableData* row = Tables::Get<HeroDataSet>().heroMainlist.Find(unit.id());
        if (!row) return;
        const auto& fashions = Tables::Get<HeroFashionDataSet>().HeroFashionMainList;
        const HeroFashionMainTableData* fashion = fashions.Find(unit.fashionid());
        // A fashion that the table lacks gives way to the one in the hero's own row; without
        // either, the form is 0.
        if (!fashion) fashion = fashions.Find(row->fashionId);
        int form = fashion ? fashion->fashionSort : 0;
        std::string avatar = "Avatar_" + row->prefabName + "_0", worn = avatar + "/" + std::to_string(form) + "/";
        if (known.insert(avatar).second) ResourceLoader::GetAvatar(avatar);
        if (known.insert(worn).second) ResourceLoader::GetBattleSpine(row->animID, form);
        for (int id : unit.skills()) {
            const SkillTableData* skill = Tables::Get<SkillDataSet>().skillList.Find(id);
            // The key contains the form, so a hero in another form has the same action read again.
            if (!skill || !known.insert(worn + skill->actionName).second) continue;
            if (Ref<Sequence> sequence = ResourceLoader::GetSkillEffectTimeLine(avatar, skill->actionName))
                PreloadSequence(*sequence, *row, fashion ? fashion->spineSort : 0);
        }
    }
};

}  // namespace

void PreloadUnits(const GameBattleMsg::GameBattle_Init& init) {
    Preload preload;
    for (const auto& unit : init.heros()) preload(unit);
    for (const auto& wave : init.enemygroups())
        for (const auto& unit : wave.heros()) preload(unit);
}

BattlePackages::BattlePackages() {
    // A game without a chat has no package for it.
    for (const char* package : shared)
        if (ContentSource::Current().Has(std::string(package) + "/package.json")) packages.push_back(package);
    // Only packages that were found are in the list, so the destructor removes no others.
    for (const std::string& package : packages) UIPackages::Add(package);
    ResourceLoader::GetSkillEffectPrefab("ui_zhan_texiao");  // "fight!"
}

BattlePackages::~BattlePackages() {
    for (const std::string& package : packages) UIPackages::Remove(package);
}

}  // namespace Orvane
