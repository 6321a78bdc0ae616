#pragma once

#include <set>
#include <string>
#include <vector>

#include "data/common_args.h"
#include "data/hero/hero_requests.h"
#include "data/hero/units.h"

namespace Orvane {

// What the windows of collecting heroes are opened with, for whoever leads there.

/// From where the wardrobe was opened. In the shop it sells, elsewhere it dresses.
enum class FormSysEnum { HeroDevelop = 0, LeaderDevelop = 1, GodBeastDevelop = 2, Shop = 3 };

/// Opens HeroFashionWindow. While it is open, On_Change_HeroFashion brings the costume that is looked at (IntArg), and
/// On_Change_HeroInFashionWin asks for the next unit (BoolArg true) or the one before. On_Exit_HeroFashionWin ends it, with an
/// argument when the player went to the shop.
struct HeroFashionArgs final : EventArgs {
    HeroTypeEnum heroType = HeroTypeEnum::Normal;
    FormSysEnum from = FormSysEnum::HeroDevelop;
    Ref<HeroBase> heroBase;               ///< who is dressed; none in the shop
    int fasionId = 0;                     ///< what to show first; 0 for what is worn
    int heroGroup = 0;                    ///< whose costumes, where there is no unit
    bool previous = false, next = false;  ///< whether the page has another unit on this side
};

/// Opens HeroCommentWindow; `GetHeroComment` does it.
struct HeroStrategyArgs final : EventArgs {
    int heroID = 0;
    Ref<HeroBase> heroBase;  ///< the player's own, if it is about one
    std::string from;        ///< the name of the pop-up that asked, if it was one
};

/// Comes with OnGachaRet: who has been summoned.
struct GachaRetArgs final : EventArgs {
    std::vector<Ref<NormalHero>> heroes;
    std::set<int> newGroups;  ///< hero groups that the player had never owned before
};

/// Opens GachaResultWindow: shows heroes one by one. They are units of the roster, so that a lock is seen at once.
struct GachaResultWindowArg final : EventArgs {
    bool guide = false;  ///< drawn in the lesson about summoning
    int id = 0;          ///< the pool; 0 for heroes that were combined
    GachaNum opt = GachaNum::One;
    std::vector<Ref<NormalHero>> heroList;
    std::set<int> newGroups;  ///< as in GachaRetArgs
};

}  // namespace Orvane
