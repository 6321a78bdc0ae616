/*
 * Connects interface items with the classes that drive them, and page identifiers with the windows
 * that they open. Both have to be known before a window of this feature is built or asked for, so
 * the registration belongs to the start-up. The two groups don't depend on each other's order.
 */
#include "collection/collection_windows.h"

#include "collection/archive_window.h"
#include "collection/combine_window.h"
#include "collection/comment_window.h"
#include "collection/compose_window.h"
#include "collection/fashion_window.h"
#include "collection/gacha_window.h"
#include "collection/photo_windows.h"
#include "collection/record_window.h"
#include "collection/result_windows.h"
#include "collection/skin_panel.h"
#include "collection/strategy_window.h"
#include "toolkit/package.h"
#include "ui/ui_manager.h"
#include "widgets/shop_price.h"
#include "widgets/skill_icon.h"

namespace Orvane {

void RegisterCollectionWindows(UIManager& ui) {
    // Callers fetch these items by their class. DrawCard() in the choice of materials, for one,
    // leaves a card blank if it isn't a CmptMaterialCard, without any message.
    Package::Bind<CmptCombineItem>("ui://CompositeWindow/HeroCardIcon");
    Package::Bind<CmptMaterialCard>("ui://CompositeWindow/HeroCard");
    Package::Bind<SkillIconWithLv>("ui://CompositeWindow/SmallSkill");
    // Three layouts, MaterialComposeLeft, MaterialComposeBottom and MaterialComposeRight, share
    // one class. A fourth would need its ending here.
    for (const char* side : {"Left", "Bottom", "Right"})
        Package::Bind<CmptComposeGroup>("ui://CompositeWindow/MaterialCompose" + std::string(side));
    Package::Bind<CmptSkinPanel>("ui://HeroFashionWindow/CmptSkin");
    Package::Bind<ShopResComponent>("ui://HeroFashionWindow/ResourcesComponent");
    Package::Bind<HeroAchivesCard>("ui://HeroAchives/CmptCard");
    Package::Bind<HeroAchivesRecordPage>("ui://HeroAchives/RecordPage");
    Package::Bind<HeroAchivesInfoPage>("ui://HeroAchives/InfoPage");
    Package::Bind<HeroStrategyWindow>("ui://CommentWindow/HeroStrategyWindow");
    Package::Bind<HeroStragegRecommend>("ui://CommentWindow/CmptRecommend");
    Package::Bind<CommentWindow>("ui://CommentWindow/CommentWindow");
    Package::Bind<ContentComponent>("ui://CommentWindow/ContentComponent");
    Package::Bind<IconHeroCardMid>("ui://CommonTools/GachaHead");
    // Windows under a WindowPage are full pages, opened with OpenWindow() or GoToPage().
    ui.Register<HeroCombineWindow>(WindowPage::HeroCombineWindow);
    ui.Register<HeroComposeWindow>(WindowPage::HeroComposeWindow);
    ui.Register<GachaMainWindow>(WindowPage::GachaMainWindow);
    ui.Register<HeroAchivesWindow>(WindowPage::HeroAchivesWindow);
    ui.Register<HeroAchiveRecordWindow>(WindowPage::HeroAchiveRecordWindow);
    ui.Register<HeroAchiecsPhotoWindow>(WindowPage::HeroAchiecsPhotoWindow);
    // Those under an EnforceWindowPage are opened with OpenEnforceWindow(), as the combination
    // page does for the choice of materials. The two enumerations are separate, so a window has to
    // be registered under the one by which its callers open it.
    ui.Register<MaterialChooseWindow>(EnforceWindowPage::MaterialChooseWindow);
    ui.Register<HeroFashionWindow>(EnforceWindowPage::HeroFashionWindow);
    ui.Register<HeroCommentWindow>(EnforceWindowPage::HeroCommentWindow);
    ui.Register<HeroAchiecsRankPhotoWindow>(EnforceWindowPage::HeroAchiecsRankPhotoWindow);
    ui.Register<GachaResultWindow>(EnforceWindowPage::GachaResultWindow);
    ui.Register<GachaMultResultWindow>(EnforceWindowPage::GachaMultResultWindow);
    ui.Register<GachaRecordWindow>(EnforceWindowPage::GachaRecordWindow);
}

}  // namespace Orvane
