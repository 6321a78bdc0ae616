/*
 * Keeps the player's local choices and seen marks in one file per player and answers questions
 * about them. Load must come first, as it sets the path that Save writes to; before that, changes
 * live in memory only. Most updates save at once, and several skip the write if nothing changed.
 * Ids serve as text keys in the maps, so numbers are turned into strings on the way in and on
 * lookup.
 */
#include "data/user_client_data.h"

#include <fmt/format.h>

#include <algorithm>
#include <nlohmann/json.hpp>

#include "data/server_data_manager.h"
#include "engine/save_helper.h"
#include "engine/script/class.h"
#include "platform/files.h"
#include "platform/log.h"

namespace Orvane {

// The member names are the keys in the file, so renaming one loses its stored value. A key absent
// from the file gets the default, which lets older files load after a field is added. The path in
// `file` isn't listed and so isn't stored.
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(ThumbUp, ID, HeroID, PlayerGuid, Time, serverId)
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(UserClientData, storyRecord, teamAutoReady, localTeam, updataLocalTeam, secretAreaLevel,
                                                tunmUpList, tunmUpListString, chapterDifficulty, viewBoxList, tipsFlag, annocementReadSet,
                                                exchangeRedSet, searchGodsNewRegionSet, updataHeroOyiReleaseRecord, annocementVersion,
                                                animPlay, battleAuto, battleSpeed, gachaNewActivityPool, lastRival)

void UserClientData::Load(int64_t playerGuid) {
    file = DeviceFolders::Current().persistent / (std::to_string(playerGuid) + "UserClient.data");
    std::error_code ignored;
    // The path is already set here, so a player without a file gets one at the first Save.
    if (!std::filesystem::exists(file, ignored)) return;
    auto path = file;
    try {
        auto json = SaveHelper::GetData(file, true);
        if (!json) throw std::runtime_error("not readable");
        // Older files write an empty map or list as null.
        for (auto entry = json->begin(); entry != json->end();) entry = entry->is_null() ? json->erase(entry) : std::next(entry);
        *this = json->get<UserClientData>();
    } catch (const std::exception&) {
        LogSystem::Error("{0}", "用户本地存储数据解析失败，重置为默认");
        std::filesystem::remove(path, ignored);
    }
    // The assignment above replaces the whole object, and the path with it. Without this line Save
    // would find it empty and write nothing.
    file = path;
}

void UserClientData::Save() const {
    if (!file.empty()) SaveHelper::SetData(file, *this, true);
}

void UserClientData::UpdateStoryRecord(int storyId) {
    // The record only rises; an equal or lower id is ignored.
    if (storyId > storyRecord) Update(storyRecord, storyId);
}

bool UserClientData::UpdateAnnocementRead(int id) {
    // True only for the first reading of an id; a repeat writes nothing.
    if (!annocementReadSet.emplace(std::to_string(id), id).second) return false;
    Save();
    return true;
}

bool UserClientData::UpdateExchangeRedDic(const std::map<int, int>& changes) {
    bool changed = false;
    for (auto [id, value] : changes) {
        std::string key = std::to_string(id);
        // A value other than 0 sets the mark and 0 removes it. With 5 and 7 already marked, {5: 1,
        // 7: 0} counts as a change only because of 7. The |= matters: || would skip the remaining
        // edits after the first change.
        changed |= value ? exchangeRedSet.emplace(key, true).second : exchangeRedSet.erase(key) > 0;
    }
    if (changed) Save();
    return changed;
}

void UserClientData::UpdateSearchGodsNewRegion(int level) {
    if (searchGodsNewRegionSet.emplace(std::to_string(level), true).second) Save();
}

void UserClientData::ClearSearchGodsNewRegion() {
    searchGodsNewRegionSet.clear();
    Save();
}

// Collects edits without saving; UpdateLocalTeam for the same room carries them into localTeam and
// writes the file. A guid of 0 enters a new place as emptySlot, while a place already recorded
// changes only for a guid above 0.
void UserClientData::UpdateLocalTeamByPos(int roomId, int pos, int64_t guid) {
    auto [slot, fresh] = updataLocalTeam[std::to_string(roomId)].emplace(std::to_string(pos), guid ? guid : emptySlot);
    if (!fresh && guid > 0) slot->second = guid;
}

void UserClientData::UpdateLocalTeam(int roomId) {
    auto edited = updataLocalTeam.find(std::to_string(roomId));
    if (edited == updataLocalTeam.end()) return;
    // By place, not by how the places are written.
    std::map<int, int64_t> slots;
    // As text "10" would sort before "2"; as numbers the places come out 0, 2, 10.
    for (const auto& [pos, guid] : edited->second) slots[std::atoi(pos.c_str())] = guid;
    auto& team = localTeam[edited->first];
    team.clear();
    for (const auto& [pos, guid] : slots) team.push_back(guid);
    Save();
}

void UserClientData::UpdateLocalTeam(const std::string& key, std::vector<int64_t> guids) {
    // Empty places get the same mark as in UpdateLocalTeamByPos.
    std::ranges::replace(guids, int64_t(0), emptySlot);
    localTeam[key] = std::move(guids);
    Save();
}

void UserClientData::UpdateCommentTump() {
    // The text copy is renewed before saving, so that it agrees with the list in the file.
    tunmUpListString = nlohmann::json(tunmUpList).dump();
    Save();
}

void UserClientData::UpdateChapterDifficulty(int chapter, int difficulty) {
    // A negative chapter would become a huge index in the cast below.
    if (chapter < 0) return;
    auto place = static_cast<size_t>(chapter);
    // Chapters skipped over get difficulty 1: setting chapter 3 in an empty list makes four
    // entries, the first three of them 1. GetChapterDifficulty gives the same 1 beyond the end.
    if (chapterDifficulty.size() <= place) chapterDifficulty.resize(place + 1, 1);
    chapterDifficulty[place] = difficulty;
    Save();
}

int UserClientData::GetChapterDifficulty(int chapter) const {
    auto place = static_cast<size_t>(chapter);
    return place < chapterDifficulty.size() ? chapterDifficulty[place] : 1;
}

bool UserClientData::GetViewBox(int levelId) const {
    return std::ranges::find(viewBoxList, levelId) != viewBoxList.end();
}

void UserClientData::UpdateViewBox(int levelId) {
    if (GetViewBox(levelId)) return;
    viewBoxList.push_back(levelId);
    Save();
}

// A flag never set reads the same as one set to false.
bool UserClientData::GetTipsFlag(const std::string& name) const {
    auto flag = tipsFlag.find(name);
    return flag != tipsFlag.end() && flag->second;
}

void UserClientData::UpdateTipsFlag(const std::string& name, bool flag) {
    tipsFlag[name] = flag;
    Save();
}

void UserClientData::UpdateHeroOyiReleaseRecord(int configId) {
    if (!configId) return;
    // Stored as text in whole seconds; GetHeroOyiReleaseRecord answers "0" where there is no
    // record.
    updataHeroOyiReleaseRecord[std::to_string(configId)] = std::to_string(TimeDataTool::GetCurrentTimeAsLong());
    Save();
}

std::string UserClientData::GetHeroOyiReleaseRecord(int configId) const {
    auto record = updataHeroOyiReleaseRecord.find(std::to_string(configId));
    return record == updataHeroOyiReleaseRecord.end() ? "0" : record->second;
}

void UserClientData::UpdateGachaNewActivityPool(int poolId) {
    // Milliseconds are dropped first, so the parts below are whole numbers, as in "2026-03-05
    // 07:04:09".
    auto now = std::chrono::floor<std::chrono::seconds>(TimeDataTool::GetCurrentTime());
    auto day = std::chrono::floor<std::chrono::days>(now);
    std::chrono::year_month_day date(day);
    std::chrono::hh_mm_ss time(now - day);
    gachaNewActivityPool[std::to_string(poolId)] =
        fmt::format("{}-{:02}-{:02} {:02}:{:02}:{:02}", static_cast<int>(date.year()), static_cast<unsigned>(date.month()),
                    static_cast<unsigned>(date.day()), time.hours().count(), time.minutes().count(), time.seconds().count());
    Save();
}

TimeDataTool::Moment UserClientData::GetGachaNewActivityPool(int poolId) const {
    auto shown = gachaNewActivityPool.find(std::to_string(poolId));
    // No record, like an unreadable one, gives the earliest possible moment, so it lies before any
    // real opening time.
    if (shown == gachaNewActivityPool.end()) return TimeDataTool::Moment::min();
    try {
        return TimeDataTool::TransfromStr(shown->second);
    } catch (const std::invalid_argument&) {
        return TimeDataTool::Moment::min();
    }
}

static const auto binding = ScriptModule("UserClientData")
                                .Function(
                                    "GetTipsFlag", +[](const std::string& name) {
                                        auto* hub = ServerDataManager::Instance();
                                        // False as long as there is no manager, so a script may
                                        // ask early.
                                        return hub && hub->userClientData.GetTipsFlag(name);
                                    });

}  // namespace Orvane
