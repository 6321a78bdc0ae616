#pragma once

#include <cstdint>
#include <vector>

namespace Orvane {

class MessageDispatcher;

enum class ESearchState { Normal = 0, Complete = 1, Lose = 2 };

/// A search for the gods, from its ticket to its last fight. The server leads it; this is what its pages know.
struct ServerSearchData {
    static constexpr int notYet = -1;

    int currentMapId = 0;         ///< 0 without a search
    int searchLevelId = 0;        ///< `notYet` until somebody has fought
    int passedBattleLevelId = 0;  ///< the fight of two that is won
    std::vector<int64_t> restheros;
    ESearchState progressState = ESearchState::Normal;
};

class SearchGodsData {
public:
    static void Register(MessageDispatcher& dispatcher);
    /// The answer opens the page that fits.
    static void RequireData();
    enum Command { Start = 1, GiveUp = 2 };
    static void RequireCtrlGods(Command command);
    void RequireFightGods(int battleLevel);

    /// How far a lost search has come, from 0 to 1.
    float LostProgress() const;

    ServerSearchData searchData;
    int fightingBattleLevelId = 0;
    float currPassedPersent = 0;  ///< of the fight that was lost
    int lastSearchLevelId = 0;    ///< the page showed it last

private:
    void InitSearchData(int map, int level, int passed, std::vector<int64_t> resting);
    void UpdateSearchData(int next, float share, bool won, std::vector<int64_t> resting);
};

}  // namespace Orvane
