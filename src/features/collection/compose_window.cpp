/*
 * Draws the tree of materials behind a top recipe. InitData collects the top recipes and lists
 * their heroes; the first one, or whichever is tapped, goes to ShowTree. There RecipeFor decides
 * whether a material is itself combined, and so which part of the tree it goes to.
 */
#include "collection/compose_window.h"

#include "collection/combine_widgets.h"
#include "data/hero/hero_tables.h"
#include "platform/log.h"
#include "protocol/shared.pb.h"
#include "toolkit/list.h"
#include "ui/ui_manager.h"
#include "widgets/item_icons.h"
#include "widgets/words.h"

namespace Orvane {
namespace {

/// The recipe that makes a material of another one. It names the form below the hero whom it makes.
const HeroCombineTableData* RecipeFor(const HeroCombineTableData::Material& material, const HeroCombineTableData& top) {
    // The row must share the group and must not be the top recipe itself. A material with
    // recipeHero 1204 finds the row that makes 1205; null means that it isn't made by combining.
    for (const HeroCombineTableData& row : Tables::Get<HeroCombineDataSet>().HeroCombineList)
        if (row.combinegroup == top.combinegroup && row.id != top.id && row.targethero_id == material.recipeHero + 1) return &row;
    return nullptr;
}

}  // namespace

void HeroComposeWindow::OnInit() {
    AddPackage("UIRes/HeroIcon");
    Build("UIRes/CompositeWindow", "ComposeWindow");
    OnTap("btnClose", &HeroComposeWindow::OnBack, "OnClickBackButton");
    Get<List>("heroList")->OnClickItem(Named(&HeroComposeWindow::OnHero, "OnClickHeroItem"));
}

void HeroComposeWindow::InitData(EventArgs*) {
    tops.clear();
    for (const HeroCombineTableData& row : Tables::Get<HeroCombineDataSet>().HeroCombineList)
        if (row.istopcombine == 1) tops.push_back(&row);
    Ref<List> list = Get<List>("heroList");
    list->FromTop().Fill(tops, [](Component& item, const HeroCombineTableData* row) {
        GameMessage::HeroInfo info;
        info.set_config_id(row->targethero_id);
        info.set_star_level(row->targethero_star);
        info.set_level(row->targethero_level);
        item.Get<IconHeroCard>("heroCard")->Init(new HeroItemData(ItemBriefInfo::Create(row->targethero_id, 1), info), true, false);
        const HeroMainTableData* hero = Tables::Get<HeroDataSet>().heroMainlist.Find(row->targethero_id);
        item.Get("tltle")->SetText(hero ? Describe(hero->name) : "");
    });
    // Page 1 shows the tree, page 0 stands for a table without top recipes, where tops[0] must not
    // be read.
    Pages("tree")->SetIndex(!tops.empty());
    if (tops.empty()) return;
    list->SetSelectedIndex(0);
    ShowTree(*tops[0]);
}

void HeroComposeWindow::OnHero(EventContext& context) {
    auto index = static_cast<size_t>(Get<List>("heroList")->ChildIndex(context.item.Get()));
    // A negative index becomes a huge size_t and fails the same test as one past the end.
    if (index < tops.size()) ShowTree(*tops[index]);
}

void HeroComposeWindow::ShowTree(const HeroCombineTableData& top) {
    Get<CmptCombineItem>("composeHero")->Init(top, true);
    std::vector<SampleCardData> plain, made;
    std::vector<const HeroCombineTableData*> recipes;
    for (const auto& material : top.Materials()) {
        SampleCardData card{material.hero, material.level, material.star, HaveHero(material.hero)};
        const HeroCombineTableData* recipe = RecipeFor(material, top);
        (recipe ? made : plain).push_back(card);
        // Pushed together with the card in made, so that made[i] and recipes[i] belong to the same
        // material.
        if (recipe) recipes.push_back(recipe);
    }
    // The tree has one place for a plain material. More are logged as a table error, and the first
    // is still drawn.
    if (plain.size() > 1) LogSystem::Error("元神组合材料填写错误，ID:{0}", top.id);
    Ref<CmptCombineItem> last = Get<CmptCombineItem>("heroTop");
    if (plain.empty()) last->Reset();
    else last->Init(plain[0], true);
    constexpr const char* groups[] = {"materialComposeLeft", "MaterialComposeBottom", "materialComposeRight"};
    for (size_t i = 0; i < std::size(groups); ++i) {
        // Groups without a recipe get two nulls, which replaces what the hero shown before had
        // there. A fourth recipe would have no group.
        bool filled = i < recipes.size();
        Get<CmptComposeGroup>(groups[i])->Init(filled ? &made[i] : nullptr, filled ? recipes[i] : nullptr);
    }
}

void HeroComposeWindow::OnBack() {
    UIManager::Instance()->OpenBackWindowPage(this);
}

}  // namespace Orvane
