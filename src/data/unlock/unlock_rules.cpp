/*
 * Works out from the tables and the server's data what the player may enter, draw, level up or
 * collect. Nothing is cached: each call reads level, won levels, bag and clock afresh, so an
 * answer holds only for that moment. The checks share a few small helpers, in which a required
 * level of 0 means no such rule. Window and shop locks pass through Hooks::Run under their own
 * names, and scripts reach the window check through the binding at the end.
 */
#include "data/unlock/unlock_rules.h"

#include <algorithm>

#include "data/god_beast/god_beast_tables.h"
#include "data/hero/hero_tables.h"
#include "data/hero/server_hero_data.h"
#include "data/item/items.h"
#include "data/item/server_bag_data.h"
#include "data/level/server_scene_data.h"
#include "data/localized_data_tool.h"
#include "data/server_data.h"
#include "data/server_data_manager.h"
#include "data/shop/gacha_tables.h"
#include "data/shop/shop_tables.h"
#include "data/unlock/entrance_tables.h"
#include "engine/hooks.h"
#include "engine/script/class.h"
#include "protocol/shared.pb.h"

namespace Orvane {
namespace {

// Null until the manager exists. PlayerLevel then gives 0, so a rule that asks for a higher level
// stays locked.
const ServerPlayerData* Player() {
    return ServerDataManager::Instance() ? &ServerDataManager::Instance()->playerData : nullptr;
}
int PlayerLevel() {
    return Player() ? Player()->Level() : 0;
}
bool Won(int level) {
    return level == 0 || ServerData<ServerSceneData>().LevelIsFinish(level, 1);
}
bool Holds(int item, int64_t count) {
    return ServerData<ServerBagData>().GetItemCount(item) >= count;
}

}  // namespace

/// Entrances may open each other; a chain that leads back to itself opens nobody.
bool UnlockRules::IsLock(const EntranceUnlockTableData* rule, int depth) {
    // A missing rule counts as locked, so an id in unlockfunction without a row opens nothing. If
    // A needs only B and B only A, the calls alternate until depth 9 and answer locked, which
    // passes back up to A.
    if (!rule || depth > 8 || PlayerLevel() < rule->unlocklv || !Won(rule->unlocklevel)) return true;
    const auto& rules = Tables::Get<EntranceUnlockDataSet>().EntranceUnlockList;
    // Level and won level must both be met, but one open function is enough. It is locked only if
    // every listed one is.
    return !rule->unlockfunction.empty() &&
           std::ranges::all_of(rule->unlockfunction, [&](int function) { return IsLock(rules.Find(function), depth + 1); });
}

bool UnlockRules::WindowIsLock(std::string_view window, bool warning) {
    const EntranceUnlockTableData* rule = Tables::Get<EntranceUnlockDataSet>().GetEntranceUnlockData(window);
    bool lock = Hooks::Run(
        "UnlockRules.WindowIsLock", [rule](const std::string&) { return IsLock(rule, 0); }, std::string(window));
    // The text follows the result that came out of Hooks::Run. A window without a rule is locked
    // silently, since there is no prompt_des to show.
    if (lock && warning && rule && ServerDataManager::showText) ServerDataManager::showText(LocalizedDataTool::GetString(rule->prompt_des));
    return lock;
}

bool UnlockRules::ShopIsLock(const ShopData& shop) {
    return Hooks::Run(
        "UnlockRules.ShopIsLock", [&shop](int) { return PlayerLevel() < shop.playerlvlimit || !Won(shop.battlelvlimit); }, shop.id);
}

bool UnlockRules::CheckGachaEnable(const GachaPoolManager& pool) {
    constexpr int timed = 2, byItem = 3;
    if (pool.gachatype == timed) return pool.IsOpenAt(TimeDataTool::GetCurrentTime());
    // Pools of other types are open to all, and so is one of this type that names no item.
    // Otherwise one piece of either named item will do; an id of 0 is skipped.
    if (pool.gachatype != byItem || (!pool.openitem1 && !pool.openitem2)) return true;
    return (pool.openitem1 && Holds(pool.openitem1, 1)) || (pool.openitem2 && Holds(pool.openitem2, 1));
}

bool UnlockRules::GachaIsEnough(int poolId) {
    const GachaPoolManager* pool = Tables::Get<GachaDataSet>().GachaPoolManagerList.Find(poolId);
    if (!pool || !CheckGachaEnable(*pool)) return false;
    // Drawing several at once counts only if the pool gives both a number of draws and a cost
    // item. Either price in the bag is enough.
    bool several = pool->repeatedlytime != 0 && pool->repeatedlycostid != 0;
    return Holds(pool->oncecostid, pool->oncecostnum) || (several && Holds(pool->repeatedlycostid, pool->Repeatedlycostnum));
}

bool UnlockRules::GachaNewActivityOpen(int poolId) {
    const GachaPoolManager* pool = Tables::Get<GachaDataSet>().GachaPoolManagerList.Find(poolId);
    auto* hub = ServerDataManager::Instance();
    // If no earlier look is recorded, the moment passed on is Moment::min().
    return pool && hub && pool->IsNewAt(TimeDataTool::GetCurrentTime(), hub->userClientData.GetGachaNewActivityPool(poolId));
}

bool UnlockRules::GodBeastEquipLevelUp(int equipId, int godId) {
    Ref<GodBeast> beast = ServerData<ServerHeroData>().GetGodBeastById(godId);
    if (!beast || !beast->godBeastMain || !Player()) return false;
    const auto& parts = beast->godBeastMain->godbeastEquip;
    // The place in the list decides where the level is read: place 0 is the body with
    // info.level(), place 2 reads equip_levels(1), and a place the server sent no level for counts
    // as 0.
    auto slot = static_cast<int>(std::ranges::find(parts, equipId) - parts.begin());
    if (slot == static_cast<int>(parts.size())) return false;
    const auto& info = beast->Info();
    int level = slot == 0 ? info.level() : slot <= info.equip_levels_size() ? info.equip_levels(slot - 1) : 0;
    const auto& tables = Tables::Get<GodbeastDataSet>();
    // The price stands in the row of the level to be reached: a part at level 4 looks up 5. No
    // such row means it can't rise further.
    const GodbeastExpData* row = tables.GetGodbeastExpData(equipId, level + 1);
    if (!row || !Holds(CommonEnum::GoldId, row->goldNum)) return false;
    if (slot == 0) {
        const GodbeastExpConfigData* next = tables.GodbeastExpConfigList.Find(level);
        // Only the missing experience must be held: with 500 needed and 380 gained, 120. At least
        // 1 is asked even if nothing is missing.
        return next && level < beast->godBeastMain->levelMax &&
               Holds(CommonEnum::GodBeastExpCurrency, std::max<int64_t>(next->expNum - info.exp(), 1));
    }
    // The other parts can't overtake the body; at equal level the body has to rise first.
    if (level >= info.level()) return false;
    for (auto [material, count] : {std::pair{row->upMaterial_1, row->upMaterialNum_1},
                                   {row->upMaterial_2, row->upMaterialNum_2},
                                   {row->upMaterial_3, row->upMaterialNum_3},
                                   {row->upMaterial_4, row->upMaterialNum_4}})
        if (material && !Holds(material, count)) return false;
    return true;
}

// Tells only whether the skill is in this leader's list; an unknown leader gives false.
bool UnlockRules::LeaderSkillChange(int skillId, int leaderId) {
    Ref<LeaderHero> leader = ServerData<ServerHeroData>().GetLeaderHeroById(leaderId);
    return leader && std::ranges::find(leader->changSkillList, skillId) != leader->changSkillList.end();
}

bool UnlockRules::HaveEnoughHeroPiece() {
    return std::ranges::any_of(Tables::Get<HeroDataSet>().heroPiecelist,
                               [](const HeroPieceTableData& piece) { return Holds(piece.id, piece.needNum); });
}

// Levels without a passbox are passed over, and a chapter without a level list has nothing ready.
bool UnlockRules::ChapterBoxIsReady(int chapter, int difficulty) {
    const auto* levels = Tables::Get<LevelDataSet>().GetChapterLevelList(chapter, difficulty);
    return levels && std::ranges::any_of(*levels, [](const LevelInfoData* level) {
               return level->passbox && ServerData<ServerSceneData>().BoxIsReady(level->id);
           });
}

bool UnlockRules::ChapterBoxIsReady(int chapter) {
    return ChapterBoxIsReady(chapter, 1) || ChapterBoxIsReady(chapter, 2) || ChapterBoxIsReady(chapter, 3);
}

bool UnlockRules::NewChapterUnlock() {
    const auto& levels = Tables::Get<LevelDataSet>();
    const LevelStoryData* story = Player() ? levels.GetNextStoryData(Player()->Checkpoint()) : nullptr;
    const LevelChapterData* next =
        story && story->storyType == static_cast<int>(StoryType::End) ? levels.GetNextChapter(story->chapterId) : nullptr;
    const auto& scenes = ServerData<ServerSceneData>();
    // A found chapter implies that Player() wasn't null above, so testing `next` first also guards
    // the call to Checkpoint().
    return next && scenes.StoryIsOver(Player()->Checkpoint()) && scenes.ChapterIsLock(*next) == ServerSceneLockErr::Unlock;
}

static const auto binding =
    ScriptModule("ServerDataManager")
        .Function(
            "WindowIsLock", +[](const std::string& window, bool warning) { return UnlockRules::WindowIsLock(window, warning); });

}  // namespace Orvane
