/*
 * Shows the god beast's name, level and attributes, and a panel for its next level. The flag eats,
 * fixed at construction, picks one of two ways to grow: by food, handled here, or by materials,
 * left to BeastParts with the beast as part 0. Show refreshes everything from the beast, while
 * Open and TakeUp only switch the layout. Clicks change no data here: they ask the page for
 * another view, or start a level-up through a request or BeastParts.
 */
#include "god_beast/beast_growth.h"

#include <algorithm>

#include "data/god_beast/god_beast_tables.h"
#include "data/hero/hero_requests.h"
#include "data/hero/hero_tables.h"
#include "data/hero/property.h"
#include "data/item/items.h"
#include "data/item/server_bag_data.h"
#include "data/localized_data_tool.h"
#include "data/server_data.h"
#include "god_beast/beast_parts.h"
#include "god_beast/beast_tables.h"
#include "god_beast/god_beast_window.h"
#include "protocol/shared.pb.h"
#include "toolkit/button.h"
#include "toolkit/graph.h"
#include "toolkit/list.h"
#include "toolkit/progress_bar.h"
#include "ui/ui_manager.h"
#include "ui/ui_tool.h"
#include "widgets/amounts.h"

namespace Orvane {
namespace {

constexpr int shortRows = 5;  ///< the others stand in a list of their own

// Gives 0 for a level without a row, so whoever uses it as a bar's maximum has to raise it to 1.
int64_t ExpToNext(const GodBeast& beast) {
    const GodbeastExpConfigData* row = Tables::Get<GodbeastDataSet>().GodbeastExpConfigList.Find(beast.GetLevel());
    return row ? row->expNum : 0;
}

bool IsGrownUp(const GodBeast& beast) {
    return beast.GetLevel() >= beast.godBeastMain->levelMax;
}

}  // namespace

BeastGrowth::BeastGrowth(SpiritAnimalNewMainWindow& page, Ref<Component> newPane, bool eats)
    : page(page), pane(std::move(newPane)), info(pane->Get<Component>("PropertiesInfo")),
      panel(pane->Get<Component>("SpiritAnimalUpgrade")), eats(eats) {
    using View = SpiritAnimalNewMainWindow::View;
    // The same click opens and closes: from the level view it leads back to the resting one, from
    // elsewhere to the level view.
    info->SetClick([this](EventContext&) { this->page.Look(this->page.CurrentView() == View::Level ? View::Rest : View::Level); });
    panel->Get("UpgradeButton")->SetClick([this](EventContext&) {
        if (this->eats) return OnFeed();
        if (const Ref<GodBeast>& beast = this->page.Beast()) BeastParts::Raise(*beast, 0, *panel);
    });
}

void BeastGrowth::Show(const GodBeast& beast) {
    info->Get("Name")->SetText(LocalizedDataTool::GetString(beast.heroMain->name));
    info->Get("Value")->SetText(std::to_string(beast.GetLevel()));
    info->GetController("Grade")->SetPage(IsGrownUp(beast) ? "max" : "normal");
    ShowAttributes(beast);
    if (eats) return ShowFood(beast);
    BeastParts::ShowNextLevel(beast, 0, *panel);
    // The dot follows the panel's state page, so it is read after ShowNextLevel has worked on the
    // panel.
    ShowDots(panel->GetController("state")->Page() == "normal");
}

void BeastGrowth::ShowAttributes(const GodBeast& beast) {
    auto first = info->Get<List>("PropertyValueList/FixList"), more = info->Get<List>("PropertyValueList/FixListMore");
    const GodbeastEquipmentData* body =
        beast.godBeastMain->godbeastEquip.empty()
            ? nullptr
            : Tables::Get<GodbeastDataSet>().GodbeastEquipmentList.Find(beast.godBeastMain->godbeastEquip[0]);
    // A beast without a body row gets an empty span, so both lists are filled with nothing and
    // keep no rows from another beast.
    std::span<const int> places(body ? body->Property : std::span<const int>());
    // Eight places split into 5 and 3; three places all stand in the first list, and the second
    // stays empty.
    size_t some = std::min<size_t>(places.size(), shortRows);
    auto show = [&](Component& row, int place) {
        int attribute = PropertyManageCtrl::AttributeAt(place);
        row.Get("Name")->SetText(PropertyManageCtrl::GetName(attribute));
        row.Get("Value")->SetText(PropertyManageCtrl::GetHeroAttrValue(attribute, &beast.Attr()));
        // Places count from 1 here and the controller's pages from 0: place 4 takes page 3. The
        // limit keeps place 0 from giving -1.
        row.GetController("type")->SetIndex(std::max(place - 1, 0));
    };
    first->Fill(places.first(some), show);
    more->Fill(places.subspan(some), show);
}

void BeastGrowth::ShowFood(const GodBeast& beast) {
    auto eaten = info->Get<ProgressBar>("expBar");
    eaten->SetMax(static_cast<double>(std::max<int64_t>(ExpToNext(beast), 1)));
    eaten->SetValue(static_cast<double>(beast.Info().exp()));

    int level = beast.GetLevel();
    // Either row may be missing, for instance the next one at the last level; its value is then
    // shown as 0.
    const GodbeastExpData *now = PartRow(beast, 0, level), *next = PartRow(beast, 0, level + 1);
    int attribute = GrownAttribute(beast, level);
    auto value = [&](const GodbeastExpData* row) { return std::to_string(row ? row->AttrList()[static_cast<size_t>(attribute)] : 0); };
    panel->Get("Value1")->SetText(std::to_string(level + 1));
    panel->Get("Value2")->SetText(std::to_string(level));
    panel->Get("Property")->SetText(PropertyManageCtrl::GetName(attribute));
    panel->Get("CurrentValue")->SetText(value(now));
    panel->Get("NextValue")->SetText(value(next));

    // The lower bar shows how far the food would reach, the upper one what has been eaten.
    int64_t held = ServerData<ServerBagData>().GetItemCount(CommonEnum::GodBeastExpCurrency), whole = ExpToNext(beast),
            missing = std::max<int64_t>(whole - beast.Info().exp(), 0);
    // With 1000 needed, 300 eaten and 500 held, 700 are missing, the lower bar stands at 800 and
    // the upper at 300. With 900 held the lower one would reach 1200 and is cut to 1000.
    for (auto [name, filled] : {std::pair{"barDown", held + beast.Info().exp()}, {"barUp", beast.Info().exp()}}) {
        auto bar = panel->Get<ProgressBar>(std::string("expProgressBar/") + name);
        bar->SetMax(static_cast<double>(std::max<int64_t>(whole, 1)));
        bar->SetValue(static_cast<double>(std::min(filled, whole)));
    }
    panel->Get("needNum")->SetText(Grouped(missing));
    ShowCosts(*panel->Get<Component>("SyntheticMaterialList"), {{CommonEnum::GodBeastExpCurrency, missing}});
    panel->GetController("state")->SetPage(IsGrownUp(beast) ? "max" : "normal");

    // The level limit has to be tested too: without a row for the next step nothing is missing,
    // and any stock would seem enough.
    bool enough = !IsGrownUp(beast) && held >= missing;
    auto effect = panel->Get<Graph>("effeect");
    // The effect is created only when the food becomes enough, so further refreshes don't start it
    // anew. It is removed as soon as the food falls short or the beast is fully grown.
    if (enough && !reminded) UITool::CreatEffect(*effect, "ui_lingshoushengji_tixing");
    if (!enough) effect->SetNativeObject(nullptr);
    reminded = enough;
}

// Keeps the pane and its toggle button in step; the button's red page is 0 while open and 1 while
// closed.
void BeastGrowth::Open(bool open) {
    pane->GetController("position")->SetPage(open ? "open" : "close");
    auto toggle = info->Get<Button>("upgradeButton");
    toggle->SetSelected(open);
    toggle->GetController("open")->SetPage(open ? "open" : "close");
    toggle->GetController("red")->SetIndex(open ? 0 : 1);
}

void BeastGrowth::TakeUp(bool small) {
    info->GetController("TakeUp")->SetPage(small ? "small" : "normal");
}

void BeastGrowth::SetRedDot(bool visible) {
    // Ignored for a beast that grows by materials, whose dots Show sets from the panel's state.
    if (eats) ShowDots(visible);
}

void BeastGrowth::ShowDots(bool visible) {
    info->Get("upgradeButton/redDot")->SetVisible(visible);
    // Two buttons carry the dot, the one that opens the panel and the one in it, and both must
    // agree.
    panel->Get("UpgradeButton/redDot")->SetVisible(visible);
}

void BeastGrowth::OnFeed() {
    const Ref<GodBeast>& beast = page.Beast();
    if (!beast) return;
    // Without the currency the player gets a warning and nothing is sent. The amount missing for
    // the level isn't compared here, so a smaller stock still leads to a request.
    if (!ServerData<ServerBagData>().HasItem(CommonEnum::GodBeastExpCurrency))
        return UIManager::Instance()->ShowPopWarningByIndex("GBAE_TOKEN7_EMPTY");
    SendMsgSelfGodBeastLevelUp(beast->GetGUID());
}

}  // namespace Orvane
