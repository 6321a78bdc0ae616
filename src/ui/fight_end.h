#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "data/common_args.h"
#include "ui/smart_res_window.h"

namespace Orvane {

/// Where a hero's demonstration battle was started, so that the player finds himself there again.
struct TestStagegMsg final : WinPageArgs {
    WindowPage Form = WindowPage::Null;
    std::vector<std::string> btnsCall;  ///< buttons that lead to the same tab, pressed in order
    int64_t heroGuid = 0;               ///< 0 for a hero that the player doesn't have
    int heroConfig = 0;
    bool isImmediate = true;  ///< pressed as soon as the page is open; otherwise the page does it when it has its data

    void SetOfUIProcess(PageWindow& page) const;
};

/// What the running battle took from the player.
struct InBattleCost {
    int phy = 0, itemId = 0;

    /// Whoever loses gets most of it back: items and their counts.
    std::vector<std::pair<int, int>> Refund() const;
};
inline std::optional<InBattleCost> inBattleCost;

// What the city gets when the player comes back from a battle.

/// To a page or a pop-up.
struct FightEndToSystemArgs final : EventArgs {
    FightEndParam end = FightEndParam::AGAIN;
    WindowPage windowPage = WindowPage::Null;
    EnforceWindowPage enforceWindowPage = EnforceWindowPage::Null;
    int levelId = 0;
    std::shared_ptr<TestStagegMsg> stagegMsg;
};
/// To where the battle was entered.
struct StoryFightEndArgs final : EventArgs {
    FightEndParam end = FightEndParam::WIN;
    WindowPage windowPage = WindowPage::Null;
    EnforceWindowPage enforceWindowPage = EnforceWindowPage::Null;
};

}  // namespace Orvane
