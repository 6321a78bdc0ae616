/*
 * Lists the archived heroes of one quality as cards and leads on to a single hero's record or to
 * the photograph of the whole quality. The "rank" controller alone holds the chosen tab: Quality()
 * adds it to firstQuality, ShowQuality() turns that into heroList, and the card list draws by
 * index into heroList. The vector and the list's item count therefore have to change together.
 * OnInit() sets the pane and the handlers, InitData() picks the tab, and OnShown() ties the marks
 * for new heroes to their notices.
 */
#include "collection/archive_window.h"

#include <algorithm>
#include <array>

#include "data/hero/archive_tables.h"
#include "data/hero/hero_tables.h"
#include "data/hero/server_hero_data.h"
#include "data/script_values.h"
#include "data/server_data.h"
#include "media/audio_manager.h"
#include "media/ui_texture_manager.h"
#include "toolkit/list.h"
#include "toolkit/loader.h"
#include "ui/ui_manager.h"
#include "ui/ui_tool.h"
#include "widgets/words.h"

namespace Orvane {

// Quality 3 becomes place 0 and gives "N", 7 becomes place 4 and gives "UR". A number outside the
// range gives an empty name instead of a read beyond the array. The tab buttons are found by these
// names, so the texts must match the layout.
std::string QualityName(int quality) {
    constexpr std::array names{"N", "R", "SR", "SSR", "UR"};
    return quality >= firstQuality && quality <= lastQuality ? names[static_cast<size_t>(quality - firstQuality)] : "";
}

// The outer loop sets the order: heroes of faction 2 come first, those of faction 0 last, and
// within a faction the order of the table stays. A faction that isn't listed here drops out
// altogether. The result points into the hero table and copies nothing.
std::vector<const HeroMainTableData*> ArchivedHeroes(int quality) {
    constexpr std::array factions{2, 4, 1, 3, 5, 0};
    const auto& archive = Tables::Get<HeroAchivesDataSet>().HeroAchivesList;
    std::vector<const HeroMainTableData*> heroes;
    for (int faction : factions)
        for (const HeroMainTableData& hero : Tables::Get<HeroDataSet>().heroMainlist)
            if (hero.faction == faction && hero.colorQuality == quality && hero.heroType == static_cast<int>(HeroTypeEnum::Normal) &&
                !hero.IsAwakened() && hero.idgroup == hero.id / 10 && archive.Find(hero.idgroup))
                heroes.push_back(&hero);
    return heroes;
}

// A hero without an archive row gets an empty job and picture, so that a card drawn before for
// somebody else keeps nothing of him.
void HeroAchivesCard::Init(const HeroMainTableData& hero) {
    const HeroAchivesTableData* page = Tables::Get<HeroAchivesDataSet>().HeroAchivesList.Find(hero.idgroup);
    const auto& roster = ServerData<ServerHeroData>();
    Get("name")->SetText(Describe(hero.name));
    Get("job")->SetText(page ? Describe(page->job) : "");
    Get("draw")->SetIcon(page ? UITool::GetHeroAchiveIcon(page->charIcon) : "");
    GetController("color")->SetIndex(hero.colorQuality);
    GetController("Own")->SetPage(roster.IsCollected(hero.idgroup) ? "Own" : "Not");
    GetController("new")->SetPage(roster.IsNewCollected(hero.idgroup) ? "new" : "no");
}

void HeroAchivesWindow::OnInit() {
    for (const char* package : {"UIRes/HeroIcon", "UIRes/FashionPicture"}) AddPackage(package);
    Build("UIRes/HeroAchives", "AchivesWindow");
    OnTap("AchivesWindow_Fit/btnReturn", &HeroAchivesWindow::OnBack, "OnCloseButton");
    OnTap("AchivesWindow_Fit/btnPhoto", &HeroAchivesWindow::OnPhoto, "OnClickStartPhoto");
    // Cards() and Quality() look inside this pane, so it must be set before either is called.
    curOpContentPane = ContentPane()->Get<Component>("AchivesWindow_Fit").Get();
    // Quality 3 belongs to "btnN", 7 to "btnUR". The handler isn't told which button was tapped;
    // it reads the quality from the "rank" controller.
    for (int quality = firstQuality; quality <= lastQuality; ++quality)
        OnTap("AchivesWindow_Fit/btn" + QualityName(quality), &HeroAchivesWindow::ShowQuality, "OnClickShowByQuality");
    Cards()->OnDraw([this](int index, Component& item) {
        if (auto* card = dynamic_cast<HeroAchivesCard*>(&item)) card->Init(*heroList[static_cast<size_t>(index)]);
    });
    Cards()->OnClickItem(Named(&HeroAchivesWindow::OnCard, "OnClickShowHeroDetial"));
}

Ref<List> HeroAchivesWindow::Cards() const {
    return curOpContentPane->Get<List>("AchivesPage/cardList");
}

// Missing arguments or a tab that the controller doesn't have lead to tab 0; tab 2 means quality
// 5. The controller has to turn before ShowQuality() reads it.
void HeroAchivesWindow::InitData(EventArgs* args) {
    auto* wanted = As<HeroAchivesPageArgs>(args);
    Ref<Controller> rank = curOpContentPane->GetController("rank");
    rank->SetIndex(wanted && wanted->rankType >= 0 && wanted->rankType < rank->PageCount() ? wanted->rankType : 0);
    ShowQuality();
}

void HeroAchivesWindow::OnShown() {
    PageWindow::OnShown();
    // The photographs let go of all pictures of their kind.
    Get<Loader>("backLoader")->SetTexture(UITextureManager::Instance().GetTexture(UITextureManager::HeroPhotoBackground, "UIBack"));
    InitBackwardCallEventStack();
    AddBackwardCallEventStackByBtn(curOpContentPane->Get("btnReturn").Get());
    // Whichever hero's notice changes, the cards are drawn again and ask the roster anew who is
    // owned and who is new.
    for (const HeroAchivesTableData& page : Tables::Get<HeroAchivesDataSet>().HeroAchivesList)
        RegNotice([this](bool, NoticeNode&) { Cards()->RefreshList(); }, LDotHeroAchives, {page.id});
    for (int quality = firstQuality; quality <= lastQuality; ++quality)
        RegNotice([button = curOpContentPane->Get<Component>("btn" + QualityName(quality))](
                      bool visible, NoticeNode&) { button->GetController("new")->SetPage(visible ? "new" : "no"); },
                  LDotHeroAchivesClass, {quality});
    SetUpdateNotice();
}

// The vector is replaced before the count is set, since drawing a card looks up its hero there.
void HeroAchivesWindow::ShowQuality() {
    heroList = ArchivedHeroes(Quality());
    Cards()->SetItemCount(static_cast<int>(heroList.size()));
    Cards()->ScrollToView(0);
    SetUpdateNotice();
}

// The place among the list's children isn't necessarily the place in heroList, hence the
// conversion before the check of the range. The record page receives its own copy of the list, so
// a later change of tab here doesn't alter whom it turns through.
void HeroAchivesWindow::OnCard(EventContext& context) {
    int index = Cards()->ChildIndexToItemIndex(Cards()->ChildIndex(context.item.Get()));
    if (index < 0 || index >= static_cast<int>(heroList.size())) return;
    auto args = std::make_shared<HeroAchivesWinPageArgs>();
    args->heroMainTableData = heroList[static_cast<size_t>(index)];
    args->heroMainTableDatas = heroList;
    ServerData<ServerHeroData>().RemoveNewCollected(args->heroMainTableData->idgroup);
    // In place of this page, as the way back is: turning from one to the other leaves no pages behind.
    UIManager::Instance()->OpenWindow(WindowPage::HeroAchiveRecordWindow, args);
}

// Hands over the quality, from 3 on, and not the index of the tab.
void HeroAchivesWindow::OnPhoto() {
    UIManager::Instance()->GoToPage(WindowPage::HeroAchiecsPhotoWindow, std::make_shared<HeroAchivesRankArgs>(Quality()));
}

void HeroAchivesWindow::OnBack() {
    // After a battle nobody remembers the way here; it leads through the circles.
    UIManager& ui = *UIManager::Instance();
    if (ui.CheckBackWindowPage()) ui.OpenBackWindowPage(this);
    else ui.OpenWindow(WindowPage::GachaMainWindow);
    if (auto* audio = AudioManager::Instance()) audio->StopVoice();
}

SCRIPT_ROW(HeroMainTableData, Tables::Get<HeroDataSet>().heroMainlist.Find(id))
SCRIPT_ARGS_OF(WinPageArgs, HeroAchivesPageArgs, rankType)
SCRIPT_ARGS_OF(WinPageArgs, HeroAchivesWinPageArgs, heroMainTableData, heroMainTableDatas)
SCRIPT_ARGS_OF(WinPageArgs, HeroAchivesRankArgs, heroQuality)

}  // namespace Orvane
