#include "widgets/hero_comment.h"

#include "data/hero/collection_args.h"
#include "platform/log.h"
#include "ui/ui_manager.h"

namespace Orvane {

void GetHeroComment(int heroId, const Ref<HeroBase>& heroBase, const std::string& from) {
    UIManager& ui = *UIManager::Instance();
    if (heroId < 1) return LogSystem::Error("Hero ID is null");
    if (!ui.IsRegistered(EnforceWindowPage::HeroCommentWindow)) return ui.ShowPopWarningByIndex("FUNCTION_NOT_OPEN");
    auto args = std::make_shared<HeroStrategyArgs>();
    args->heroID = heroId;
    args->heroBase = heroBase;
    args->from = from;
    ui.OpenEnforceWindow(EnforceWindowPage::HeroCommentWindow, args);
}

}  // namespace Orvane
