/*
 * A fixed table of battle kinds, searched by the number in a start message or by module; the first
 * search can fail, the second always yields a row.
 */
#include "battle/flow/battle_mode.h"

#include <algorithm>

namespace Orvane {
namespace {

using End = BattleMode::End;
constexpr int noType = -1;  // the secret area has a start message of its own

// The story has to stay first, as Of falls back on that row.
constexpr BattleMode modes[] = {
    {0, ModType::Battle_Story, End::Report},       {1, ModType::Battle_PVETower, End::Result},
    {2, ModType::Battle_PVP, End::Result},         {3, ModType::Battle_PVEInstance, End::Result},
    {4, ModType::Battle_PVEAnabasis, End::Result}, {5, ModType::Battle_PVCClass, End::Result},
    {6, ModType::Battle_PVCTrain, End::Result},    {noType, ModType::Battle_SecretArea, End::Result},
    {8, ModType::Battle_SearchGods, End::Result},  {9, ModType::Battle_PVEActivity, End::Result},
    {1000, ModType::Battle_Test, End::Nothing},
};

}  // namespace

const BattleMode* BattleMode::OfType(int battleType) {
    auto found = std::ranges::find(modes, battleType, &BattleMode::battleType);
    // The test for negative numbers keeps -1 from finding the secret area's row; 7 is in no row
    // and gives null too.
    return battleType < 0 || found == std::end(modes) ? nullptr : found;
}

const BattleMode& BattleMode::Of(ModType module) {
    auto found = std::ranges::find(modes, module, &BattleMode::module);
    return found == std::end(modes) ? modes[0] : *found;
}

}  // namespace Orvane
