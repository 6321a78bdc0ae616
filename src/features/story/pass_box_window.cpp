/*
 * Fills a popup that previews what a chapter's box holds. SetData finds the drop box by its id,
 * picks the page and texts for the given difficulty from the chapter's lists, then fills the
 * reward list. If the chosen page is the one called "hero", ShowHero adds the name, stars and
 * figure of the first reward. A missing box, chapter or page number ends the filling early.
 */
#include "story/pass_box_window.h"

#include <array>

#include "data/hero/hero_tables.h"
#include "data/item/drop_tables.h"
#include "data/level/level_table.h"
#include "data/localized_data_tool.h"
#include "data/script_values.h"
#include "toolkit/graph.h"
#include "toolkit/list.h"
#include "ui/ui_tool.h"
#include "widgets/center_row.h"
#include "widgets/item_icons.h"

namespace Orvane {

void PassBoxShowWindow::OnInit() {
    for (const char* package : {"UIRes/EquipIcon", "UIRes/MaterialIcon", "UIRes/HeroIcon"}) AddPackage(package);
    Build("UIRes/StoryMainWindow", "PassBoxShowWindow");
    OnTap("btnClose", &PassBoxShowWindow::CloseSelf, "OnClose");
}

void PassBoxShowWindow::SetData(EventArgs* args) {
    auto* given = As<PassBoxShowWindowArgs>(args);
    const DropBoxTableData* box = given ? Tables::Get<DropDataSet>().dropBoxlist.Find(given->dropId) : nullptr;
    if (!box || !given->chapterData) return;
    const LevelChapterData& chapter = *given->chapterData;
    // Reads a list that has one value for each difficulty, with -1 for no entry. For {4, 7},
    // difficulty 1 gives 7 and difficulty 2 gives -1. A negative difficulty turns into a huge
    // size_t and gives -1 too.
    auto at = [&](const std::vector<int>& values) {
        return static_cast<size_t>(given->difficulty) < values.size() ? values[static_cast<size_t>(given->difficulty)] : -1;
    };
    int look = at(chapter.boxshowType);
    if (look < 0) return;
    Pages("type")->SetIndex(look);
    Get("explain")->SetText(
        LocalizedDataTool::GetStringWithFormat("LEVEL_PASS_BOX_EXPLAIN", LocalizedDataTool::GetString(chapter.chapterName)));
    const LevelInfoData* level = Tables::Get<LevelDataSet>().GetLevelInfo(given->level);
    // A level that isn't found only leaves the name empty; the texts are still shown.
    std::string name = level ? LocalizedDataTool::GetString(level->Name) : "";
    for (const auto& [child, text] : {std::pair{"des1", at(chapter.boxshowdes1)}, {"des2", at(chapter.boxshowdes2)}})
        Get(child)->SetText(text < 0 ? "" : LocalizedDataTool::Fill(LocalizedDataTool::GetString(text), std::array{name}));
    UITool::CreatEffect(*Get<Graph>("effectPos"), "ui_jiesuanjiemian_texiao_2");
    IconBase::Fill(*Get<List>("itemList"), ClientRewardListTool::GetShowItemList(box->showList), true, true);
    CenterRow(*Get<List>("itemList"));
    // Page() reads what SetIndex chose above, so the page must be set first.
    if (Pages("type")->Page() == "hero" && !box->showList.empty()) ShowHero(box->showList.front().showItem);
}

void PassBoxShowWindow::ShowHero(int cardId) {
    const auto* card = Tables::Get<HeroDataSet>().heroCardlist.Find(cardId);
    const HeroMainTableData* hero = card ? Tables::Get<HeroDataSet>().heroMainlist.Find(card->heroID) : nullptr;
    // Without a card the hero stays null as well, so this one check covers both pointers.
    if (!hero) return;
    constexpr int drawingScale = 30;
    Pages("star")->SetIndex(card->bornStar);
    Pages("awake")->SetIndex(hero->IsAwakened() ? 1 : 0);
    Get("name")->SetText(LocalizedDataTool::GetString(hero->name));
    UITool::CreateHeroSprine(*Get<Graph>("spine"), hero->id, hero->animID, 0, drawingScale, 0);
}

SCRIPT_ROW(LevelChapterData, Tables::Get<LevelDataSet>().chapterList.Find(id))
SCRIPT_ARGS(PassBoxShowWindowArgs, chapterData, difficulty, dropId, level)

}  // namespace Orvane
