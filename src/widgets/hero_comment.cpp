/*
 * Opens the comment window for one hero, handing over its id, the player's unit and the asking
 * pop-up; an id below 1 is logged and opens nothing.
 */
#include "widgets/hero_comment.h"

#include "data/hero/collection_args.h"
#include "platform/log.h"
#include "ui/ui_manager.h"

namespace Orvane {

void GetHeroComment(int heroId, const Ref<HeroBase>& heroBase, const std::string& from) {
    if (heroId < 1) return LogSystem::Error("Hero ID is null");
    auto args = std::make_shared<HeroStrategyArgs>();
    args->heroID = heroId;
    args->heroBase = heroBase;
    args->from = from;
    UIManager::Instance()->OpenEnforceWindow(EnforceWindowPage::HeroCommentWindow, args);
}

}  // namespace Orvane
