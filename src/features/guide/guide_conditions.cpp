/*
 * Decides whether a lesson's condition is met. Holds picks an entry from a table by the
 * condition's type and runs its check through a script hook. Some checks compare the parameters
 * with what has just happened and need that value; the others ignore it and read the player's
 * progress from server data and tables.
 */
#include "guide/guide_conditions.h"

#include "data/instances/server_tower_data.h"
#include "data/level/server_scene_data.h"
#include "data/server_data.h"
#include "data/server_data_manager.h"
#include "data/story/guide_table.h"
#include "data/unlock/entrance_tables.h"
#include "engine/convert_tool.h"
#include "engine/hooks.h"
#include "ui/window_pages.h"

namespace Orvane {
namespace {

int Number(const std::string& text) {
    return ConvertTool::ToInt(std::string_view(text));
}

/// By its name or its number.
template <class Page>
int PageOf(const std::string& text, Page (*named)(std::string_view)) {
    // A known page name wins; only when the lookup gives Null is the text read as a number.
    Page page = named(text);
    return page != Page::Null ? static_cast<int>(page) : Number(text);
}

const ServerSceneData& Scenes() {
    return ServerData<ServerSceneData>();
}

// What has just happened.
bool EndStory(const GuideCondition& condition, int what) {
    return what == Number(condition.param1);
}
bool OpenWindow(const GuideCondition& condition, int what) {
    return what == PageOf(condition.param1, PageNamed);
}
bool OpenEfWindow(const GuideCondition& condition, int what) {
    return what == PageOf(condition.param1, EnforcePageNamed);
}
bool LevelEndLeave(const GuideCondition& condition, int what) {
    // The number alone isn't enough: the level must also exist in the level table.
    return what == Number(condition.param1) && Tables::Get<LevelDataSet>().GetLevelInfo(what);
}
bool SearchGod(const GuideCondition& condition, int what) {
    // Goes through a comma-separated list. With "3,7" the first piece is 0 to 1, the second 2 to
    // 3, and begin then becomes 4, past the size of 3. Capping end at the size lets the last piece
    // finish without a comma.
    for (size_t begin = 0; begin <= condition.param1.size();) {
        size_t end = std::min(condition.param1.find(',', begin), condition.param1.size());
        if (Number(condition.param1.substr(begin, end - begin)) == what) return true;
        begin = end + 1;
    }
    return false;
}

// How far the player is.
/// The furthest that he has come in its chapter.
bool FirstOpenWindow(const GuideCondition& condition, int) {
    const LevelInfoData* level = Tables::Get<LevelDataSet>().GetLevelInfo(Number(condition.param1));
    // Compares with the last level reached in the same group and difficulty, so the condition
    // stops holding once the player gets further.
    return level && Scenes().GetChapterLastLevel(level->groupId, level->difficultyType) == level->id;
}
bool LevelUp(const GuideCondition& condition, int) {
    auto* hub = ServerDataManager::Instance();
    // Without a hub or loaded player data the answer is no, not an error.
    return hub && hub->playerData.Exists() && hub->playerData.Level() >= Number(condition.param1);
}
bool TowerFinish(const GuideCondition& condition, int) {
    const auto& tower = ServerData<ServerInfiniteTowerData>();
    // The stage must be exactly one above the parameter: with "5" it holds at stage 6, and no
    // longer at 7. Any param2 other than "hard" means the easy tower.
    return (condition.param2 == "hard" ? tower.HardStage : tower.EasyStage) == Number(condition.param1) + 1;
}
bool LevelPass(const GuideCondition& condition, int) {
    int level = Number(condition.param1);
    return Tables::Get<LevelDataSet>().GetLevelInfo(level) && Scenes().LevelIsFinish(level, 1);
}
bool SystemOpen(const GuideCondition& condition, int) {
    int system = Number(condition.param1);
    // Numbers below 1 name no system to wait for, so they hold at once.
    return system < 1 || !Tables::Get<EntranceUnlockDataSet>().IsInCloseTime(system);
}

struct Kind {
    const char* call;  ///< by which scripts take its place
    bool (*check)(const GuideCondition& condition, int what);
    bool happens;  ///< and holds only in that moment
};
/// By their numbers.
constexpr Kind kinds[] = {{},
                          {"GuideEndStory.Check", EndStory, true},
                          {"GuideOpenWindow.Check", OpenWindow, true},
                          {"GuideOpenEfWindow.Check", OpenEfWindow, true},
                          {"GuideLevelEndLeave.Check", LevelEndLeave, true},
                          {"GuideFirstOpenWindow.Check", FirstOpenWindow, false},
                          {"GuideLevelUp.Check", LevelUp, false},
                          {"GuideTowerFinish.Check", TowerFinish, false},
                          {"GuideLevelPass.Check", LevelPass, false},
                          {"GuideSearchGod.Check", SearchGod, true},
                          {"GuideSystemOpen.Check", SystemOpen, false}};

}  // namespace

// The type is used directly as an index, so the table must keep the order of the enum. Entry 0 has
// no check and never holds. A condition about a moment fails here, before any script is asked, if
// nothing has happened.
bool Holds(const GuideCondition& condition, std::optional<int> what) {
    const Kind& kind = kinds[static_cast<size_t>(condition.type)];
    if (!kind.check || (kind.happens && !what)) return false;
    // Progress checks ignore the value, so 0 can stand in when there is none.
    return Hooks::Run(
        kind.call, [&](int happened) { return kind.check(condition, happened); }, what.value_or(0));
}

}  // namespace Orvane
