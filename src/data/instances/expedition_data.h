#pragma once

#include <map>
#include <vector>

#include "data/instances/expedition_table.h"

namespace Orvane {

class MessageDispatcher;

/// An expedition: what has been won on its islands, what helps on the way, and how the enemies of the next fight were left.
/// How the own units were left stands in their records.
class ExpeditionData {
public:
    struct Offer {
        int buff = 0;
        bool chosen = false;
    };

    static void Register(MessageDispatcher& dispatcher);
    static void GetAnabasisInstanceInfo();
    void AskForBuffs(int island);
    static void TakeBuff(int buff, int island);
    static void ClaimChest(int chest);
    static void Reset();
    static void Fight(int island, int islandLevel);

    static std::vector<const AnabasisLevelDataTable*> LevelsOf(const AnabasisInstanceDataTable& island);
    enum class LevelState { Lock, Passed, Current };
    LevelState StateOf(const AnabasisLevelDataTable& level) const;
    bool IsPassed(int islandLevel) const;
    bool IsOpen(const AnabasisInstanceDataTable& island) const;
    enum class ChestState { Lock, Unlock, Received };
    ChestState ChestOf(const AnabasisInstanceDataTable& island) const;
    /// An island's levels want a blessing first, unless its lord waits there.
    bool MayFight(const AnabasisInstanceDataTable& island) const;
    bool HasChosen(int island) const;
    const std::vector<Offer>& OffersOf(int island) const;

    std::vector<int> buffList, sceneList, awardList;  ///< blessings held, fights won, chests claimed
    std::map<int, int> monsterBlood;                  ///< what enemies have left, by their place in the wave from 0

private:
    template <class Reply>
    void Take(const Reply& reply);

    std::map<int, std::vector<Offer>> offers;  ///< by island
    int curLand = 0;                           ///< whose offers were asked for
};

}  // namespace Orvane
