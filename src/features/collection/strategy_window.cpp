/*
 * Shows advice on one hero, with scores, equipment and recommended formations, next to a comment
 * panel. HeroCommentWindow passes its argument to both panes. HeroStrategyWindow looks up the
 * hero's strategy, gathers the formations that belong to it and hands the selected one to
 * HeroStragegRecommend, which shows its heroes and can start a test battle with it. The argument
 * is kept as a copy, since each change of formation passes it on again.
 */
#include "collection/strategy_window.h"

#include <sstream>

#include "collection/comment_window.h"
#include "data/constant_table.h"
#include "data/hero/archive_tables.h"
#include "data/hero/fashion_tables.h"
#include "data/hero/hero_tables.h"
#include "data/item/client_item_data.h"
#include "engine/script/class.h"
#include "platform/device.h"
#include "toolkit/list.h"
#include "ui/fight_end.h"
#include "ui/ui_manager.h"
#include "ui/ui_tool.h"
#include "widgets/beast_heads.h"
#include "widgets/hero_heads.h"
#include "widgets/item_icons.h"
#include "widgets/leader_heads.h"
#include "widgets/tips.h"
#include "widgets/words.h"

namespace Orvane {

void HeroStragegRecommend::OnConstruct() {
    Get("btnPlay")->SetClick([this](EventContext&) { OnPlay(); });
    Get("btnMore")->SetClick([this](EventContext&) { OnMore(); });
}

// Runs again for every formation chosen, so each part is set anew. Either row may be null; the
// texts are then empty and the matching buttons hidden.
void HeroStragegRecommend::Init(const HeroStrategyTableData* strategy, const RecBattleTableData* formation, const HeroStrategyArgs& args) {
    recBattle = formation;
    more = strategy ? strategy->more : "";
    heroId = args.heroID;
    heroGuid = args.heroBase ? args.heroBase->GetGUID() : 0;
    Get("btnMore")->SetVisible(!more.empty());
    Get("btnPlay")->SetVisible(formation && !formation->testBattle.empty());
    Get("skillDes")->SetText(formation ? Describe(formation->battleDes) : "");

    // The heads show heroes at the highest star and at the level limit that belongs to it, not at
    // the player's own progress.
    const int star = ConstantDataTool::GetIntVal("hero_star_max"), level = Tables::Get<ConstantDataSet>().GetConststar_limit(star);
    const auto& tables = Tables::Get<HeroDataSet>();
    std::vector<const HeroMainTableData*> others;  // the leader, then the god beast
    Get<List>("listHero")->Fill(formation ? formation->battleHero : std::vector<int>{}, [&](HeroHead& head, int id) {
        const HeroMainTableData* row = tables.heroMainlist.Find(id);
        // The list mixes normal heroes with others. Those others are set aside without a head, and
        // their order in the list decides who is taken as the leader and who as the god beast.
        if (row && row->heroType != static_cast<int>(HeroTypeEnum::Normal)) {
            others.push_back(row);
            return false;
        }
        // An id may name a hero or a card. If a hero row exists, its card is looked up; otherwise
        // the id is tried as a card, and the hero comes from there.
        const HeroCardTableData* card = row ? tables.GetHeroCardDataByHeroId(id) : tables.heroCardlist.Find(id);
        const HeroMainTableData* hero = card ? tables.heroMainlist.Find(card->heroID) : nullptr;
        if (!hero) return false;
        head.Init(hero, level, star);
        // Captures by value, because the tap comes after this call has returned.
        head.SetClick([card, level, star](EventContext&) {
            ItemBriefInfo item = ItemBriefInfo::Create(card->id, 1);
            item.level = item.levelMax = level;
            item.starLevel = star;
            Tips::ShowHeroAndCardTip(ClientItemData::Create(item));
        });
        return true;
    });
    // Must follow the filling of the list, which collects the others. With one only the leader
    // appears; anyone after the second is ignored.
    Get("leaderHead")->SetVisible(!others.empty());
    Get("godbeast")->SetVisible(others.size() > 1);
    for (const char* level : {"leaderHead/levelBar", "godbeast/levelBar"}) Get(level)->SetVisible(false);
    if (!others.empty()) Get<LeaderHead>("leaderHead")->Init(*others[0]);
    if (others.size() > 1) Get<GodbeastHead>("godbeast")->Init(*others[1]);
}

// Needs a formation with a test battle, a current page and a startTestBattle that has been set.
// The message gathers where the player was, so that this is known after the battle.
void HeroStragegRecommend::OnPlay() {
    UIManager& ui = *UIManager::Instance();
    PageWindow* page = ui.GetCurPageWindow();
    if (!recBattle || recBattle->testBattle.empty() || !page || !startTestBattle) return;
    auto returns = std::make_shared<TestStagegMsg>();
    returns->Form = page->SelfPage();
    returns->heroConfig = heroId;
    returns->heroGuid = heroGuid;
    // No guid means the advice was opened without a hero of the player's own.
    returns->isImmediate = heroGuid == 0;
    // The page says by which of its buttons the player came here.
    Ref<Controller> path = page->curOpContentPane ? page->curOpContentPane->FindController("path") : nullptr;
    // A path page of "a,b" gives two entries. Without the controller the text is empty and so is
    // the list.
    std::istringstream buttons(path ? path->Page() : "");
    for (std::string button; std::getline(buttons, button, ',');) returns->btnsCall.push_back(button);
    startTestBattle(recBattle->testBattle, returns);
}

void HeroStragegRecommend::OnMore() {
    // The address comes with the content; only a browser may be asked.
    if (more.starts_with("https://") || more.starts_with("http://")) Device::OpenUrl(more);
}

void HeroStrategyWindow::OnConstruct() {
    Get<List>("btnList")->OnClickItem(
        [this](EventContext& context) { ShowFormation(static_cast<size_t>(Get<List>("btnList")->ChildIndex(context.item.Get()))); });
}

void HeroStrategyWindow::Init(const HeroStrategyArgs& args) {
    given = args;
    Get<Component>("cmptRecommend")->GetController("play")->SetIndex(!args.from.empty());
    // Cleared before the lookup, so a hero without a strategy doesn't keep the formations of the
    // one before.
    formations.clear();
    Ref<List> buttons = Get<List>("btnList");
    const HeroMainTableData* hero = Tables::Get<HeroDataSet>().heroMainlist.Find(args.heroID);
    const auto& tables = Tables::Get<StrategyDataSet>();
    strategy = hero ? tables.HeroStrategyList.Find(hero->id) : nullptr;
    GetController("state")->SetPage(strategy ? "normal" : "noStrategy");
    if (!strategy) return buttons->RemoveChildrenToPool();
    // The pages start at quality 3: quality 5 selects page 2.
    GetController("quality")->SetIndex(hero->colorQuality - 3);
    Get("heroName")->SetText(Describe(hero->name));
    const HeroFashionMainTableData* costume = Tables::Get<HeroFashionDataSet>().HeroFashionMainList.Find(hero->fashionId);
    Get("loader")->SetIcon(costume ? UITool::GetFashionPic(costume->picname) : "");
    ShowAbility(*strategy);
    std::vector<int> equipment{strategy->equip1, strategy->equip2, strategy->equip3, strategy->equip4};
    // A 0 stands for an empty slot: 11, 0, 12, 0 leaves two items.
    std::erase(equipment, 0);
    Get<CommonItemList>("listSuit")->Init(equipment, false);

    // Several rows may share the strategy's formation number. Table order becomes button order, so
    // a button's index is also the index into formations.
    for (const RecBattleTableData& row : tables.RecBattleList)
        if (row.formation == strategy->formation) formations.push_back(&row);
    buttons->FromTop().Fill(
        formations, [](Component& button, const RecBattleTableData* row) { button.Get("title")->SetText(Describe(row->battleName)); });
    GetController("noFormation")->SetIndex(!formations.empty());
    buttons->SetSelectedIndex(0);
    // Called even when no formation was found; the panel then gets null and clears itself.
    ShowFormation(0);
}

void HeroStrategyWindow::ShowAbility(const HeroStrategyTableData& row) {
    // Each entry holds the page of the title, the score and the id of the describing text.
    const std::array scores{std::tuple{0, row.attackScore, row.attackDes}, std::tuple{1, row.viabilityScore, row.viabilityDes},
                            std::tuple{2, row.skillScore, row.skillDes}};
    Get<List>("listAbility")->Fill(scores, [](Component& item, const auto& score) {
        auto [title, value, words] = score;
        item.GetController("title")->SetIndex(title);
        item.Get("num")->SetText(std::to_string(value));
        item.Get("des")->SetText(Describe(words));
    });
}

void HeroStrategyWindow::ShowFormation(size_t index) {
    // An index out of range becomes null, including the -1 of an unknown child, which turns into a
    // huge number when cast to size_t.
    Get<HeroStragegRecommend>("cmptRecommend")->Init(strategy, index < formations.size() ? formations[index] : nullptr, given);
}

void HeroCommentWindow::OnInit() {
    for (const char* package :
         {"UIRes/HeroIcon", "UIRes/FashionPicture", "UIRes/LevelIcon", "UIRes/GodBeastIcon", "UIRes/leaderCard", "UIRes/EquipIcon"})
        AddPackage(package);
    Build("UIRes/CommentWindow", "HeroCommentWindow");
    OnTap("btnClose", &HeroCommentWindow::CloseSelf, "CloseWindow");
}

void HeroCommentWindow::OnShown() {
    Get<CommentWindow>("comment")->OnShow();
    OpenAnim();
}

// The comment panel is told by hand, as in OnShown, and before the window's own hiding.
void HeroCommentWindow::OnHide() {
    Get<CommentWindow>("comment")->OnHide();
    EnforceWindow::OnHide();
}

void HeroCommentWindow::SetData(EventArgs* args) {
    auto* given = As<HeroStrategyArgs>(args);
    Pages("type")->SetPage("strategy");
    // Without an argument the strategy pane is still reset with default values, while the comment
    // panel is left alone.
    Get<HeroStrategyWindow>("strategy")->Init(given ? *given : HeroStrategyArgs());
    if (given) Get<CommentWindow>("comment")->Init(*given);
}

SCRIPT_ARGS(HeroStrategyArgs, heroID, heroBase, from)

}  // namespace Orvane
