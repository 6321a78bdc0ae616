#pragma once

#include "toolkit/list.h"
#include "toolkit/progress_bar.h"

namespace Orvane {

class ModBattle;

/// A side's skill points: a flame for each. Those that the chosen skill would take are marked.
class SpBar {
public:
    explicit SpBar(Component& content);

    /// Little flames on the bar and on the skills' costs.
    void CreatFire();
    void OnRoundStart();
    void OnRoundStartPlay();
    /// The own team has so many now.
    void SetEnergy(int energy);
    /// Marks what the chosen skill takes.
    void RefreshSpendSp();
    /// So many have arrived.
    void ShowGain(int points);

private:
    /// Whose points show: in duels always the player's own, else those of the side whose turn it is. -1 for nobody's.
    int CurSide() const;
    void Draw(int energy, int maxEnergy);
    void UpDataSpFire(int energy, int maxEnergy);
    void FireUpToCur(int energy, int godSpmax, int seed);
    void FireDownToCur(int energy, int godSpmax, int seed);
    void CheckAllFireUp();

    Component& content;
    Ref<ProgressBar> energyBar;
    Ref<Object> energyNumLabel, addFire, spBubble;
    Ref<List> fireList;
    int curHadEnergy = 0, maxHadEnergy = 0;
    int curSeed = 0;  ///< flames that still come or go by an older one don't count any more
};

}  // namespace Orvane
