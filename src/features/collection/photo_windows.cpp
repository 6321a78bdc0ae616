/*
 * Shows the group picture of one hero quality inside a page that switches between qualities and
 * shares the result. The page keeps its choice in the `heroRank` controller; ShowPhoto turns that
 * into a HeroQualityArgs and opens the picture as a separate window, closing the former one first.
 * The picture then loads its own package, tints its heroes and fetches its background.
 */
#include "collection/photo_windows.h"

#include <fmt/format.h>

#include "data/constant_table.h"
#include "data/hero/server_hero_data.h"
#include "data/server_data.h"
#include "engine/script/class.h"
#include "media/audio_manager.h"
#include "media/ui_texture_manager.h"
#include "platform/log.h"
#include "publisher/share.h"
#include "toolkit/loader.h"
#include "ui/ui_manager.h"

namespace Orvane {

// Closes itself when the arguments are missing or the quality has no name. For SSR it builds
// "SSRrankWindow" from "UIRes/HeroAchive_SSR"; the same quality again keeps what is built, another
// one first gives up the old package.
void HeroAchiecsRankPhotoWindow::SetData(EventArgs* args) {
    auto* given = As<HeroQualityArgs>(args);
    std::string quality = given ? QualityName(given->heroQuality) : "";
    if (quality.empty()) return CloseSelf();
    if (std::string path = "UIRes/HeroAchive_" + quality; path != package) {
        if (!package.empty()) RemovePackage(package);
        package = path;
        if (!Build(path, quality + "rankWindow")) return CloseSelf();
    }
    FitScreen();  // the window had nothing to fit when it was opened
    ShowHeroes(given->heroQuality);
    std::string picture = ConstantDataTool::GetStrVal("hero_groupphoto_url");
    // Only the first "{0}" is replaced, 3 being its length; a text without it is used unchanged.
    if (size_t place = picture.find("{0}"); place != std::string::npos) picture.replace(place, 3, quality);
    if (!picture.empty())
        Get<Loader>("bg")->SetTexture(UITextureManager::Instance().GetTexture(UITextureManager::HeroPhotoBackground, picture));
}

// A picture that is absent or of the wrong type is logged, and the others are still done. The
// colour is set either way, because a kept picture may show a hero who was dark before; 51 of 255
// is a fifth.
void HeroAchiecsRankPhotoWindow::ShowHeroes(int quality) {
    for (const HeroMainTableData* hero : ArchivedHeroes(quality)) {
        std::string name = "hero_" + std::to_string(hero->idgroup);
        Object* found = ContentPane()->GetChild(name);
        auto* picture = dynamic_cast<Loader*>(found);
        if (!found) LogSystem::Error("{0} is null", name);
        else if (!picture) LogSystem::Error("{0} not loader", name);
        else picture->SetColor(ServerData<ServerHeroData>().IsCollected(hero->idgroup) ? Color{} : Color{51, 51, 51, 255});
    }
}

void HeroAchiecsPhotoWindow::OnInit() {
    AddPackage("UIRes/HeroIcon");
    Build("UIRes/HeroAchives", "PhotoWindow");
    panel = ContentPane()->Get<Component>("PhotoWindow_Fit");
    curOpContentPane = panel.Get();
    SetSortingOrder(1500);  // its buttons lie above the picture
    OnTap("PhotoWindow_Fit/btnReturn", &HeroAchiecsPhotoWindow::OnBack, "OnCloseButton");
    OnTap("PhotoWindow_Fit/btnShare", &HeroAchiecsPhotoWindow::OnShare, "OnShare");
    // All these buttons share one handler without a quality: it reads the `heroRank` controller,
    // which must have switched by then.
    for (int quality = firstQuality; quality <= lastQuality; ++quality)
        OnTap("PhotoWindow_Fit/btn" + QualityName(quality), &HeroAchiecsPhotoWindow::ShowPhoto, "OnClickShowByQuality");
}

void HeroAchiecsPhotoWindow::OnHide() {
    PageWindow::OnHide();
    // ClosePhoto uses the manager unchecked, so it is skipped when the manager is already gone.
    if (UIManager::Instance()) ClosePhoto();
    UITextureManager::Instance().UnloadPath(UITextureManager::HeroPhotoBackground);
}

// Controller indices count from `firstQuality`, and without arguments the first is chosen. If this
// isn't the current page yet, the picture is left to AfterInitEnd.
void HeroAchiecsPhotoWindow::InitData(EventArgs* args) {
    auto* given = As<HeroAchivesRankArgs>(args);
    panel->GetController("heroRank")->SetIndex(given ? given->heroQuality - firstQuality : 0);
    if (UIManager::Instance()->GetCurPageWindow() == this) ShowPhoto();
}

void HeroAchiecsPhotoWindow::ShowPhoto() {
    UIManager& ui = *UIManager::Instance();
    ClosePhoto();
    auto args = std::make_shared<HeroQualityArgs>(firstQuality + panel->GetController("heroRank")->Index());
    EnforceWindow* photo = ui.OpenEnforceWindow(EnforceWindowPage::HeroAchiecsRankPhotoWindow, args);
    if (!photo) return;
    // The back key meets the picture first, and means this page.
    photo->InitBackwardCallEventStack();
    photo->AddBackwardCallEventStackByBtn(panel->Get("btnReturn").Get());
}

void HeroAchiecsPhotoWindow::ClosePhoto() {
    UIManager::Instance()->CloseEnforceWindow(EnforceWindowPage::HeroAchiecsRankPhotoWindow);
}

// The lambda holds its own reference to the panel, so the callback can bring the buttons back
// without going through this window. The share window is placed one above this page: 1501 over
// 1500.
void HeroAchiecsPhotoWindow::OnShare() {
    // The buttons are no part of the picture.
    auto show = [panel = panel](bool visible) {
        for (const char* button : {"btnReturn", "btnShare", "btnN", "btnR", "btnSR", "btnSSR", "btnUR"})
            panel->Get(button)->SetVisible(visible);
    };
    show(false);
    ShareManager::Instance().OpenShareWindow([show] { show(true); }, SortingOrder() + 1);
}

void HeroAchiecsPhotoWindow::OnBack() {
    UIManager::Instance()->OpenBackWindowPage(this);
    if (auto* audio = AudioManager::Instance()) audio->StopVoice();
}

SCRIPT_ARGS(HeroQualityArgs, heroQuality)

}  // namespace Orvane
