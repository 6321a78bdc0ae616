#pragma once

#include <cstdint>
#include <filesystem>
#include <map>
#include <string>
#include <vector>

#include "data/time_data_tool.h"

namespace Orvane {

struct ThumbUp {
    int ID = 0, HeroID = 0;
    std::string PlayerGuid;
    int64_t Time = 0;
    int serverId = 0;
};

/// What one player prefers on this device. Every change is saved at once, as soon as the player is known.
struct UserClientData {
    int storyRecord = 0;
    bool teamAutoReady = false;
    std::map<std::string, std::vector<int64_t>> localTeam;
    std::map<std::string, std::map<std::string, int64_t>> updataLocalTeam;
    int secretAreaLevel = 0;
    std::vector<ThumbUp> tunmUpList;
    std::string tunmUpListString;
    std::vector<int> chapterDifficulty, viewBoxList;
    std::map<std::string, bool> tipsFlag;
    std::map<std::string, int> annocementReadSet;
    std::map<std::string, bool> exchangeRedSet, searchGodsNewRegionSet;
    std::map<std::string, std::string> updataHeroOyiReleaseRecord;
    int annocementVersion = 0;
    bool animPlay = false, battleAuto = false;
    int battleSpeed = 1;
    std::map<std::string, std::string> gachaNewActivityPool;
    std::pair<int64_t, std::string> lastRival;  ///< a client that starts anew in the middle of a match hears no names

    static constexpr int64_t emptySlot = -9999999999;

    /// A damaged file is deleted after a log line, and what is in memory stands.
    void Load(int64_t playerGuid);
    void Save() const;

    void UpdateStoryRecord(int storyId);
    void UpdateTeamAutoReady(bool state) { Update(teamAutoReady, state); }
    /// False when it had been read before.
    bool UpdateAnnocementRead(int id);
    bool UpdateExchangeRedDic(const std::map<int, int>& changes);
    bool HaveExchangeRed(int id) const { return exchangeRedSet.contains(std::to_string(id)); }
    void UpdateSearchGodsNewRegion(int level);
    bool HaveSearchGodsNewRegion(int level) const { return searchGodsNewRegionSet.contains(std::to_string(level)); }
    void ClearSearchGodsNewRegion();
    void UpdateAnnocementVersion(int version) { Update(annocementVersion, version); }
    /// Edits one place of a room's team; saved with UpdateLocalTeam.
    void UpdateLocalTeamByPos(int roomId, int pos, int64_t guid);
    void UpdateLocalTeam(int roomId);
    void UpdateLocalTeam(const std::string& key, std::vector<int64_t> guids);
    void UpdateSecretAreaLevel(int level) { Update(secretAreaLevel, level); }
    void UpdateCommentTump();
    void UpdateChapterDifficulty(int chapter, int difficulty);
    int GetChapterDifficulty(int chapter) const;
    bool GetViewBox(int levelId) const;
    void UpdateViewBox(int levelId);
    bool GetTipsFlag(const std::string& name) const;
    void UpdateTipsFlag(const std::string& name, bool flag);
    void UpdateAnimPlay(bool state) { Update(animPlay, state); }
    void UpdateBattleAuto(bool state) { Update(battleAuto, state); }
    void UpdateBattleSpeed(int speed) { Update(battleSpeed, speed); }
    void UpdateLastRival(int64_t guid, const std::string& name) { Update(lastRival, {guid, name}); }
    void UpdateHeroOyiReleaseRecord(int configId);
    std::string GetHeroOyiReleaseRecord(int configId) const;
    void UpdateGachaNewActivityPool(int poolId);
    /// The earliest moment when it has never been shown.
    TimeDataTool::Moment GetGachaNewActivityPool(int poolId) const;

private:
    template <class T>
    void Update(T& field, const T& value) {
        if (field == value) return;
        field = value;
        Save();
    }
    std::filesystem::path file;
};

}  // namespace Orvane
