#pragma once

#include <string>
#include <vector>

namespace Orvane::GameBattleMsg {
class GameBattle_Init;
}

namespace Orvane {

/// Reads what the units of all waves will need, so that no skill halts the battle: their templates, figures and sequences, hit
/// effects and bullets; and voices and cut-ins, where the device has memory for them.
void PreloadUnits(const GameBattleMsg::GameBattle_Init& init);

/// The UI packages that units and windows of a battle share. Taken for as long as this exists.
class BattlePackages {
public:
    BattlePackages();
    ~BattlePackages();
    BattlePackages(const BattlePackages&) = delete;
    BattlePackages& operator=(const BattlePackages&) = delete;

private:
    std::vector<std::string> packages;
};

}  // namespace Orvane
