/*
 * Shows the archive record of one hero and lets the player leaf through the others of a list.
 * InitData settles on the hero and the list, and Show then refills the whole window, including the
 * ability page and, for a collected hero, the personal page. The same components serve one hero
 * after another, so what the last one left has to be overwritten or cleared. Show also sets
 * `isLock`, which the figure and the tab rely on afterwards.
 */
#include "collection/record_window.h"

#include <algorithm>
#include <sstream>

#include "data/constant_table.h"
#include "data/hero/archive_tables.h"
#include "data/hero/awake_tables.h"
#include "data/hero/server_hero_data.h"
#include "data/server_data.h"
#include "data/skill/skill_table.h"
#include "media/audio_manager.h"
#include "media/ui_texture_manager.h"
#include "platform/random.h"
#include "toolkit/graph.h"
#include "toolkit/list.h"
#include "toolkit/loader.h"
#include "ui/fight_end.h"
#include "ui/ui_manager.h"
#include "ui/ui_tool.h"
#include "widgets/hero_comment.h"
#include "widgets/skill_icon.h"
#include "widgets/words.h"

namespace Orvane {
namespace {

// Null for a hero without an archive row; Show and both pages have to cope with that.
const HeroAchivesTableData* PageOf(const HeroMainTableData& hero) {
    return Tables::Get<HeroAchivesDataSet>().HeroAchivesList.Find(hero.idgroup);
}

/// Texts that say nothing are left out.
void FillWords(List& list, const std::vector<int>& ids) {
    // Returning false from the callback is what leaves an entry out, here one whose words are
    // empty or only blanks.
    list.Fill(ids, [](Component& item, int id) {
        std::string words = Describe(id);
        item.Get("title")->SetText(words);
        return words.find_first_not_of(" \t\n") != std::string::npos;
    });
}

/// Nobody has learned it, so it shows no level; its tip begins with the first.
void ShowSkill(SkillIcon& icon, const ISkill* skill) {
    // The skill may be null: ShowAwakening passes that for a hero without an awakening.
    icon.Init(skill, 1);
    for (const char* part : {"Lv", "Circle"}) icon.Get(part)->SetVisible(false);
}

/// Once, and then again what it does all the time.
void PlayOnce(const Ref<Figure>& figure, const std::string& animation, const std::string& then) {
    figure->Play(animation, false);
    figure->Queue(then, true);
}

}  // namespace

// Set once, while Init runs for each hero; the click therefore reads the figure and row current at
// that time.
void HeroAchivesRecordPage::OnConstruct() {
    Get("btnSpine")->SetClick([this](EventContext&) { OnFigure(); });
}

// Also called for heroes not yet collected, who show their skills and origin too but don't answer
// a tap on the figure. Without a row the list of origins is filled with nothing, which clears the
// last hero's.
void HeroAchivesRecordPage::Init(const HeroMainTableData& hero, const HeroAchivesTableData* row, bool owned) {
    page = row;
    isHad = owned;
    FillWords(*Get<List>("ListObtain"), page ? page->obtain : std::vector<int>{});
    FillWords(*Get<List>("ListProperty"), hero.tag);

    figure = UITool::CreateSpine(UIManager::Instance()->GetBattleHeroSpine(hero.animID, 0));
    if (figure) {
        figure->Play("stand", true);
        float scale = ConstantDataTool::GetFloatVal("hero_spine_select_scale");
        figure->Owner().SetScale({scale, scale, scale});
    }
    // A null object is handed over when there is no figure, so the previous hero's doesn't stay in
    // the holder.
    Get<Graph>("spine")->SetNativeObject(figure ? std::make_shared<MaterialGoWrapper>(&figure->Owner()) : nullptr);

    Get<List>("ListSkill")->Fill(hero.Skills(), [](SkillIcon& icon, int group) {
        // The hero lists skill groups, and the first level is the group times 100 plus 1: group
        // 1203 gives skill 120301. Empty slots and unknown skills are left out.
        const ISkill* skill = group > 0 ? FindSkill(group * 100 + 1) : nullptr;
        if (!skill) return false;
        ShowSkill(icon, skill);
        icon.SetClick([&icon](EventContext&) { icon.ShowSkillMsgTip(); });
        return true;
    });
    ShowAwakening(hero);
}

// A strengthened skill takes precedence: with `isskillup` and `newskill` both 1 the page is
// "strengthen". `awakeskill` is looked up as it stands, not as a group like the skills in Init.
void HeroAchivesRecordPage::ShowAwakening(const HeroMainTableData& hero) {
    const HeroAwakeDataTable* awake = hero.awakechange > 0 ? Tables::Get<HeroAwakeDataSet>().heroAwakeList.Find(hero.awakechange) : nullptr;
    GetController("evolution")
        ->SetPage(awake && awake->isskillup >= 1  ? "strengthen"
                  : awake && awake->newskill >= 1 ? "newskill"
                                                  : "noEvolution");
    Ref<SkillIcon> icon = Get<SkillIcon>("skillIcon4");
    ShowSkill(*icon, awake ? FindSkill(awake->awakeskill) : nullptr);
    icon->SetClick([icon](EventContext&) { icon->ShowSkillMsgTip(); });
}

// Picks one animation at random from a list parted by "|", skipping empty parts: "b||c" offers b
// and c. The figure then returns to standing.
void HeroAchivesRecordPage::OnFigure() {
    if (!figure || !isHad || !page) return;
    std::vector<std::string> names;
    std::istringstream text(page->animeList);
    for (std::string name; std::getline(text, name, '|');)
        if (!name.empty()) names.push_back(name);
    if (!names.empty()) PlayOnce(figure, Random::OneOf(names), "stand");
}

void HeroAchivesInfoPage::OnConstruct() {
    Get("heroInfo/textGroup_2/btnLines")->SetClick([this](EventContext&) {
        // `voice` is read at the click, so it is the present hero's; it is empty for one without a
        // row.
        if (auto* audio = AudioManager::Instance(); audio && !voice.empty()) audio->PlayChatVoice(voice);
    });
}

// The friend lists are filled before the early return, so they are emptied even for a hero without
// a row. The page goes back to the top because it may have been scrolled for the last hero.
void HeroAchivesInfoPage::Init(const HeroMainTableData& hero, const HeroAchivesTableData* page) {
    Ref<Component> info = Get<Component>("heroInfo");
    if (info->Scroll()) info->Scroll()->ScrollTop();
    voice = page ? page->voice : "";
    ShowFriends("ListLike", "like", page ? page->like : std::vector<int>{});
    ShowFriends("ListHate", "dislike", page ? page->dislike : std::vector<int>{});
    if (!page) return;
    Ref<Object> about = info->Get("textGroup_1/cmptInfo/title"), actor = info->Get("textGroup_1/CVName"),
                line = info->Get("textGroup_2/btnLines/title");
    about->SetText(Describe(page->intro));
    actor->SetText(page->CV ? Describe(page->CV) : "");
    info->Get("heightText")->SetText(Describe(page->height));
    info->Get("factionText")->SetText(Describe(hero.faction));
    info->Get("statusText")->SetText(Describe(page->status));
    info->Get("hobbyText")->SetText(Describe(page->hobby));
    info->Get("personalityText")->SetText(Describe(page->personality));
    line->SetText(Describe(page->lines));
    // The introduction is as long as its words.
    constexpr float gap = 18;
    // Needs the texts set above, since it measures them. With the first group at 100, the
    // introduction at 40 in it and 200 high, and an actor line of 30, the second group starts at
    // 100 + 40 + 200 + 30 + 18 = 388; without an actor at 358.
    info->Get("textGroup_2")
        ->SetY(info->Get("textGroup_1")->Y() + info->Get("textGroup_1/cmptInfo")->Y() + about->Height() + (page->CV ? actor->Height() : 0) +
               gap);
}

// Groups with no hero in the tables are left out. The lock goes by the heroes in GetAllHeroBase,
// not by IsCollected as in Show.
void HeroAchivesInfoPage::ShowFriends(const char* name, const char* empty, const std::vector<int>& groups) {
    Ref<List> list = Get<List>("heroInfo/" + std::string(name));
    auto mine = ServerData<ServerHeroData>().GetAllHeroBase();
    list->Fill(groups, [&](Component& item, int group) {
        const HeroMainTableData* other = Tables::Get<HeroDataSet>().GetHeroDataByGroupId(group);
        if (!other) return false;
        item.Get("heroLikeHead/Icon")->SetIcon(UITool::GetHeroIconPVP(other->Icon));
        bool owned = std::ranges::any_of(mine, [group](const auto& unit) { return unit->heroMain && unit->heroMain->idgroup == group; });
        item.GetController("lock")->SetPage(owned ? "no" : "lock");
        return true;
    });
    // Counted after filling, so a list whose heroes were all unknown also shows the empty state,
    // index 1.
    Get<Component>("heroInfo")->GetController(empty)->SetIndex(list->ChildCount() == 0);
}

void HeroAchiveRecordWindow::OnInit() {
    for (const char* package : {"UIRes/HeroIcon", "UIRes/SkillIcon", "UIRes/HeroIconPVP", "UIRes/MaterialIcon"}) AddPackage(package);
    Build("UIRes/HeroAchives", "RecordWindow");
    panel = curOpContentPane;
    OnTap("RecordWindow/btnReturn", &HeroAchiveRecordWindow::OnBack, "OnCloseButton");
    OnTap("RecordWindow/btnLeft", &HeroAchiveRecordWindow::OnLeft, "MoveLeft");
    OnTap("RecordWindow/btnRight", &HeroAchiveRecordWindow::OnRight, "MoveRight");
    OnTap("RecordWindow/btnComment", &HeroAchiveRecordWindow::OnComment, "OpenComment");
    // The large figure of the window; the record page has a `btnSpine` of its own with other
    // animations.
    OnTap("RecordWindow/btnSpine", &HeroAchiveRecordWindow::OnFigure, "OnClickBigSpine");
    OnTap("RecordWindow/btnInfoPage", &HeroAchiveRecordWindow::OnInfoPage, "OnClickInfoPage");
}

void HeroAchiveRecordWindow::OnShown() {
    PageWindow::OnShown();
    Get<Loader>("backLoader")->SetTexture(UITextureManager::Instance().GetTexture(UITextureManager::HeroPhotoBackground, "UIBack"));
    // Makes the back key act as the return button, so both leave through OnBack.
    InitBackwardCallEventStack();
    AddBackwardCallEventStackByBtn(panel->Get("btnReturn").Get());
}

// HeroAchivesWinPageArgs brings the hero along with the list to leaf through. TestStagegMsg has
// only the hero's number, so the list is rebuilt from all archived heroes of his quality.
void HeroAchiveRecordWindow::InitData(EventArgs* args) {
    hero = nullptr;
    if (auto* chosen = As<HeroAchivesWinPageArgs>(args)) {
        hero = chosen->heroMainTableData;
        heroes = chosen->heroMainTableDatas;
    } else if (auto* returns = As<TestStagegMsg>(args)) {
        hero = Tables::Get<HeroDataSet>().heroMainlist.Find(returns->heroConfig);
        heroes = hero ? ArchivedHeroes(hero->colorQuality) : std::vector<const HeroMainTableData*>{};
    }
    if (hero) return Show(*hero);
    Dispose();  // nobody to show
}

// Keeps the address of the row, so it must be a table row that outlives the window's use of it,
// not a temporary.
void HeroAchiveRecordWindow::Show(const HeroMainTableData& row) {
    hero = &row;
    const HeroAchivesTableData* page = PageOf(row);
    // Back to the abilities for each hero: leafing from a collected to a locked one must not leave
    // the personal page open.
    panel->GetController("page")->SetPage("ability");
    panel->GetController("heroRank")->SetIndex(row.colorQuality - firstQuality);
    panel->Get("heroName")->SetText(Describe(row.name));
    panel->Get("job")->SetText(page ? Describe(page->job) : "");
    auto credit = [&](const char* name, const char* tag, int id) {
        std::string words = id ? Describe(id) : "";
        // A text of "0" counts as no name, just like an empty one; the name and its tag then
        // vanish together.
        bool known = !words.empty() && words != "0";
        panel->Get(name)->SetText(words);
        for (const char* part : {name, tag}) panel->Get(part)->SetVisible(known);
    };
    credit("CVName", "CVtag", page ? page->CV : 0);
    credit("drawerName", "drawertag", page ? page->drawer : 0);

    // Must come before ShowFigure, which chooses the animation by it.
    isLock = !ServerData<ServerHeroData>().IsCollected(row.idgroup);
    panel->GetController("lock")->SetPage(isLock ? "lock" : "own");
    Ref<Button> tab = panel->Get<Button>("btnInfoPage");
    tab->GetController("lock")->SetIndex(isLock);
    // A locked tab stays unpressed when clicked, and OnInfoPage tells the player why.
    tab->SetChangeStateOnClick(!isLock);
    panel->Get<HeroAchivesRecordPage>("recordPage")->Init(row, page, !isLock);
    if (!isLock) panel->Get<HeroAchivesInfoPage>("infoPage")->Init(row, page);
    ShowFigure();

    // The arrows vanish at the ends: of three heroes, the first has only the right one. A hero who
    // isn't in the list gets neither.
    auto place = std::ranges::find(heroes, hero);
    panel->Get("btnLeft")->SetVisible(place != heroes.end() && place != heroes.begin());
    panel->Get("btnRight")->SetVisible(place != heroes.end() && place + 1 != heroes.end());
}

// Clears the holder when no figure could be made. A locked hero plays the animation named by a
// constant instead of "a".
void HeroAchiveRecordWindow::ShowFigure() {
    Ref<Graph> holder = panel->Get<Graph>("spine");
    figure = UITool::CreateSpine(UIManager::Instance()->GetHeroUISpine(hero->animID, 0));
    holder->SetNativeObject(figure ? std::make_shared<MaterialGoWrapper>(&figure->Owner()) : nullptr);
    if (!figure) return;
    figure->Play(isLock ? ConstantDataTool::GetStrVal("hero_piece_spine") : "a", true);
    // Only the final size takes the hero's own scale: with 0.5 and 1.0 in the constants and a
    // `drawingScale` of 1.2, the figure grows from 0.5 to 1.2 in a tenth of a second.
    float first = ConstantDataTool::GetFloatVal("archives_spine_default"),
          last = ConstantDataTool::GetFloatVal("archives_spine_final") * hero->drawingScale;
    holder->SetScale(first, first);
    holder->TweenScale({last, last}, 0.1f);
}

// The index is signed, so a step left of the first hero gives -1 and is refused; from the last of
// three, 2 + 1 = 3 is refused as well.
void HeroAchiveRecordWindow::Turn(int by) {
    auto index = std::ranges::find(heroes, hero) - heroes.begin() + by;
    if (index >= 0 && index < static_cast<std::ptrdiff_t>(heroes.size())) Show(*heroes[static_cast<size_t>(index)]);
}

void HeroAchiveRecordWindow::OnFigure() {
    if (figure && !isLock) PlayOnce(figure, "b", "a");
}

// Nothing to do for a collected hero, whose tab changes state by itself.
void HeroAchiveRecordWindow::OnInfoPage() {
    if (isLock) UIManager::Instance()->ShowPopWarningByIndex("HERO_INFO_LOCK");
}

void HeroAchiveRecordWindow::OnComment() {
    if (hero) GetHeroComment(hero->id);
}

// Returns to the quality of the hero shown last, as an index counted from `firstQuality`, or to
// the first without a hero.
void HeroAchiveRecordWindow::OnBack() {
    UIManager::Instance()->OpenWindow(WindowPage::HeroAchivesWindow,
                                      std::make_shared<HeroAchivesPageArgs>(hero ? hero->colorQuality - firstQuality : 0));
    if (auto* audio = AudioManager::Instance()) audio->StopVoice();
}

}  // namespace Orvane
