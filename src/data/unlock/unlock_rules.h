#pragma once

#include <string_view>

namespace Orvane {

struct EntranceUnlockTableData;
struct GachaPoolManager;
struct ShopData;

/// What is open to the player, and what can be done right now. Most red dots ask here.
class UnlockRules {
public:
    /// A page or a pop-up by its name. With `warning` a locked out player reads why.
    static bool WindowIsLock(std::string_view window, bool warning = false);
    static bool ShopIsLock(const ShopData& shop);

    static bool CheckGachaEnable(const GachaPoolManager& pool);
    /// Open, and a draw is paid for.
    static bool GachaIsEnough(int poolId);
    /// Opened since the player last looked.
    static bool GachaNewActivityOpen(int poolId);

    /// A part of a god beast can be levelled up. The first is its body.
    static bool GodBeastEquipLevelUp(int equipId, int godId);
    static bool LeaderSkillChange(int skillId, int leaderId);
    static bool HaveEnoughHeroPiece();

    static bool ChapterBoxIsReady(int chapter, int difficulty);
    static bool ChapterBoxIsReady(int chapter);
    /// The player stands at the end of a chapter, and the next one is open.
    static bool NewChapterUnlock();

private:
    static bool IsLock(const EntranceUnlockTableData* rule, int depth);
};

}  // namespace Orvane
