/*
 * Shows a leader's weapon: its name, model, level bar and the attributes it gives. The values are
 * looked up in the tables at each call, by ids from the leader's data. The panel keeps only the id
 * of the leader whose model it holds, so that a refresh doesn't build the same model again. The
 * lookups, ShowModel() and ShowLevel() are static and work on the components they are given, so
 * another view can use them for its own.
 */
#include "leader/leader_weapon.h"

#include <cstdlib>

#include "data/hero/property.h"
#include "data/localized_data_tool.h"
#include "protocol/shared.pb.h"
#include "toolkit/graph.h"
#include "toolkit/list.h"
#include "toolkit/progress_bar.h"
#include "ui/ui_tool.h"
#include "widgets/words.h"

namespace Orvane {
namespace {

constexpr int firstPercentage = GameMessage::ATE_CRIRATE;  ///< the attributes from here on are percentages

}  // namespace

LeaderWeapon::LeaderWeapon(LeaderDevelopWindow& page, Ref<Component> newPane) : LeaderPanel(page, std::move(newPane)) {}

const LeaderMainTableData* LeaderWeapon::RowOf(const LeaderHero& leader) {
    return Tables::Get<LeaderMainDataSet>().LeaderMainList.Find(leader.GetConfigId());
}

const LeaderFabaoProperty* LeaderWeapon::LevelOf(const LeaderHero& leader) {
    return Tables::Get<LeaderMainDataSet>().GetLeaderFabaoPropertyData(leader.Info().fabao_id(), leader.Info().fabao_level());
}

bool LeaderWeapon::IsFull(const LeaderHero& leader) {
    const LeaderMainTableData* row = RowOf(leader);
    // Without a table row the highest level is unknown, and the weapon doesn't count as full.
    return row && leader.Info().fabao_level() >= row->fabaomaxlevel;
}

void LeaderWeapon::ShowModel(Graph& holder, const LeaderHero& leader, float size) {
    const LeaderMainTableData* row = RowOf(leader);
    if (!row) return;
    holder.SetScale(size, size);
    holder.SetNativeObject(std::make_shared<MaterialGoWrapper>(UITool::CreateSpine(row->fabaospine, -1)));
}

void LeaderWeapon::ShowLevel(Component& pane, const LeaderHero& leader) {
    const LeaderMainTableData* row = RowOf(leader);
    const LeaderFabaoProperty* level = LevelOf(leader);
    pane.Get("CurrentValue")->SetText(std::to_string(leader.Info().fabao_level()));
    pane.Get("MaxValue")->SetText(std::to_string(row ? row->fabaomaxlevel : 0));
    auto bar = pane.Get<ProgressBar>("n6");
    // The null test must come before level->exp is read, and the lines below read `level` only
    // when `full` is false. A step of 0 experience is also drawn as a full bar, 1 of 1.
    bool full = IsFull(leader) || !level || level->exp <= 0;
    bar->SetMax(full ? 1 : level->exp);
    bar->SetValue(full ? 1 : static_cast<double>(leader.Info().fabao_exp()));
    if (full) bar->Get("title")->SetText(LocalizedDataTool::GetString("FULL_LV"));
}

void LeaderWeapon::Show(const LeaderHero& leader) {
    if (const LeaderMainTableData* row = RowOf(leader)) Get("n31")->SetText(Describe(row->fabaoname));
    if (model != leader.GetConfigId()) ShowModel(*Get<Graph>("WeaponPic"), leader, 23);
    model = leader.GetConfigId();
    ShowLevel(*Get<Component>("LevelComponent"), leader);
    auto lines = Get<List>("PropertyList");
    const LeaderFabaoProperty* level = LevelOf(leader);
    // Empties the list, or the lines of the leader shown before would remain.
    if (!level) return lines->RemoveChildrenToPool();
    lines->Fill(PropertyManageCtrl::Order, [&](Component& line, int attribute) {
        int value = level->AttrList()[static_cast<size_t>(attribute)];
        const char* unit = attribute >= firstPercentage ? "%" : "";
        // What else the leader has on top of his own: his talents.
        std::string all =
            PropertyManageCtrl::SplitHeroPropertyValue(PropertyManageCtrl::GetHeroAttrValue(attribute, &leader.Attr())).second;
        // The leader's extra is taken to include the weapon's share, which has its own column and
        // is subtracted here: an extra of 120 and a weapon value of 80 leave 40. atoi stops at a
        // unit, so "12%" reads as 12.
        int more = std::atoi(all.c_str()) - value;
        line.Get("title")->SetText(PropertyManageCtrl::GetName(attribute));
        line.Get("BaseProperty")->SetText(std::to_string(value) + unit);
        line.Get("plusProperty")->SetText("+" + std::to_string(more) + unit);
        line.GetController("property")->SetPage(more > 0 ? "plus" : "base");
    });
}

}  // namespace Orvane
