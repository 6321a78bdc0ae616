/*
 * Feeds chosen pieces and materials to one piece of equipment and shows beforehand what that will
 * bring. A tap in the bag redraws the strip of chosen entries and the preview; OnUpgrade sends the
 * choice, and OnReply either refreshes or lets ShowGrowth run the bar first. `shown` is the piece
 * as last drawn and is replaced in Refresh, so it can be compared with the current one when a
 * reply comes. Refresh also follows a synchronisation, and leaves the window when the piece no
 * longer exists.
 */
#include "hero/equip_strengthen_window.h"

#include <algorithm>
#include <map>

#include "data/equip/equip_args.h"
#include "data/equip/equip_tables.h"
#include "data/hero/hero_requests.h"
#include "data/item/items.h"
#include "data/item/server_bag_data.h"
#include "data/localized_data_tool.h"
#include "data/server_data.h"
#include "engine/script/class.h"
#include "hero/equip_growth.h"
#include "hero/hero_panel.h"
#include "media/audio_manager.h"
#include "toolkit/combo_box.h"
#include "toolkit/graph.h"
#include "toolkit/list.h"
#include "toolkit/progress_bar.h"
#include "ui/ui_manager.h"
#include "ui/ui_tool.h"
#include "widgets/center_row.h"
#include "widgets/equip_item.h"
#include "widgets/equip_sell_bag.h"
#include "widgets/experience_bar.h"
#include "widgets/holding.h"
#include "widgets/material_check.h"
#include "widgets/property_item.h"
#include "widgets/resource_bar.h"

namespace Orvane {
namespace {

/// What an entry costs and gives.
const EquipLevelUpCostData* CostOf(const ServerEquipData& entry) {
    // Materials are looked up by id alone, equipment by type, part, stars and level. The result
    // may be null.
    const auto& tables = Tables::Get<EquipDataSet>();
    return entry.isMateri ? tables.GetLevelUpCostById(entry.id) : tables.GetLevelUpCost(entry.type, entry.part, entry.star, entry.level);
}

int ExpToPass(const ServerEquipData& piece) {
    return Tables::Get<EquipDataSet>().GetLevelUpCostByLvStar(piece.level, piece.star);
}

}  // namespace

void EquipmentStrengthenWindow::OnInit() {
    for (const char* package : {"UIRes/EquipIcon", "UIRes/MaterialIcon", "UIRes/HeroIcon", "UIRes/EquipmentWindow"}) AddPackage(package);
    Build("UIRes/HeroDevelopWindow", "EquipmentStrengthenWindow");
    OnTap("btnReturn", &EquipmentStrengthenWindow::OnReturn, "OnCloseButton");
    OnTap("btnStart", &EquipmentStrengthenWindow::OnUpgrade, "OnUpgrade");
    OnTap("helpBtn", &EquipmentStrengthenWindow::OnHelp, "OpenHelpWindow");
    OnTap("BtnOrder", &EquipmentStrengthenWindow::OnOrder, "OnOrder");
    Get<ComboBox>("btnChoose")->OnChanged([this](EventContext&) { OnOrder(); });
    Bag()->onClickEquip = [this](const Ref<ServerEquipData>&, bool) {
        // Until the first Refresh there is no piece to show, and ShowPreview dereferences it.
        if (!shown) return;
        ShowChosen();
        ShowPreview();
    };
    Get<List>("equiList")->OnClickItem([this](EventContext& context) {
        // The strip is filled from the chosen entries in their order, so a child's index is the
        // entry's index too. An index of -1 turns into a huge size_t and fails the range check
        // below.
        auto chosen = static_cast<size_t>(Get<List>("equiList")->ChildIndex(context.item.Get()));
        if (Holding::Ended(*context.item)) return;
        if (chosen < Bag()->GetSelectEquip().size()) Bag()->UnSelectEquip(Bag()->GetSelectEquip()[chosen]);
    });
    Get<ResourceBar>("resourcesComponent")->Add(CommonEnum::GoldId);
    LightHall(*ContentPane(), "ui://HeroDevelopWindow/forge");
}

void EquipmentStrengthenWindow::OnShown() {
    PageWindow::OnShown();
    InitBackwardCallEventStack();
    AddBackwardCallEventStack(Delegate<>(this, &EquipmentStrengthenWindow::OnReturn));
    events.On(MessageDefine::OnLevelEquipRet, this, &EquipmentStrengthenWindow::OnReply, "EquipmentStrengthenWindow.OnLevelUpEquipRET");
    events.On(MessageDefine::Synchronization_UI, this, &EquipmentStrengthenWindow::Refresh, "EquipmentStrengthenWindow.Refresh");
}

void EquipmentStrengthenWindow::InitData(EventArgs* args) {
    auto* opened = As<EquipStrengthWindowArgs>(args);
    guid = opened && opened->equip ? opened->equip->guid : 0;
    if (!Piece()) return Dispose();
    // The order goes back to stars ascending before Refresh, which reads these two controls
    // through Order.
    Get<ComboBox>("btnChoose")->SetSelectedIndex(0);
    Get<Button>("BtnOrder")->SetSelected(false);
    Bag()->FromTop();
    Refresh();
}

Ref<ServerEquipData> EquipmentStrengthenWindow::Piece() const {
    return ServerData<ServerBagData>().GetEquip(guid);
}
Ref<EquipSellBag> EquipmentStrengthenWindow::Bag() const {
    return Get<EquipSellBag>("equiBag");
}

ServerEquipData::Compare EquipmentStrengthenWindow::Order() const {
    bool down = Get<Button>("BtnOrder")->Selected();
    if (Get<ComboBox>("btnChoose")->SelectedIndex() == 0) return down ? ServerEquipData::StarCompareDes : ServerEquipData::StarCompareAsc;
    return down ? ServerEquipData::LevelCompareDes : ServerEquipData::LevelCompareAsc;
}

void EquipmentStrengthenWindow::OnOrder() {
    Bag()->FromTop();
    Bag()->OrderEquip(Order());
}

void EquipmentStrengthenWindow::Refresh() {
    if (!ContentPane()) return;
    shown = Piece();
    if (!shown) return OnReturn();  // it has gone meanwhile
    // Lifts the wait that ShowGrowth puts on the bag while the bar runs.
    Bag()->SetWait(false);
    // Numbers type and part in one sequence, six parts to a type: type 1 part 1 gives 0, type 1
    // part 6 gives 5, and type 2 part 1 gives 6.
    Bag()->SetFilter(shown->type * 6 + shown->part - 7, guid);
    Bag()->Refresh();
    Bag()->OrderEquip(Order());
    Get("haveNum")->SetText(std::to_string(Bag()->Listed().size()));
    ShowPiece();
    ShowChosen();
    ShowPreview();
}

void EquipmentStrengthenWindow::ShowLevel(int level) {
    Get("CurrentValue")->SetText(std::to_string(level));
    Get("MaxValue")->SetText("/ " + std::to_string(HighestEquipLevel()));
    LineUp(*ContentPane(), {"CurrentValue", "MaxValue"}, 170, 140);
}

void EquipmentStrengthenWindow::ShowPiece() {
    for (const char* place : {"equi", "equiFocus"}) Get<EquipItem>(place)->Init(shown, true);
    Get("name")->SetText(shown->ShowName());
    ShowLevel(shown->level);
    Get<PropertyItem>("attribute")->Init(shown->mainAttr);
    Get<List>("listAttribute")->Fill(shown->subAttr, [](PropertyItem& row, const EquipAttr& attribute) {
        row.Init(attribute);
        // Takes off the green that ShowGrowth gives to changed values, as a row may be used again.
        row.Get("value")->SetColor({});
    });
    std::string milestone = MilestoneAhead(*shown);
    // With a highest level of 16, a piece at 14 has its milestone at 15 and 14 + 2 reaches 16, so
    // the page is "top". One level further MilestoneAhead already says "none".
    bool last = milestone != "none" && shown->level + 2 >= HighestEquipLevel();
    Pages("AttributeStrengthen")->SetPage(last ? "top" : milestone);
    const EquipSuitData* suit = Tables::Get<EquipDataSet>().equipSuitList.Find(shown->suitId);
    // It stands before the pieces' own names, with a blank where the language has one.
    std::string name = suit ? LocalizedDataTool::GetString(suit->suitnamedes) : "";
    while (name.ends_with(' ')) name.pop_back();
    Get("suitTitle")->SetText(suit ? LocalizedDataTool::GetStringWithFormat("EQUIP_LEVELUP_SUIT", name, suit->suitnum1) : "");
    Get("suitText")->SetText(suit ? LocalizedDataTool::GetString(suit->suit1_skill_des) : "");
}

// Spends the experience level by level. At level 3 with 50, food worth 150, and needs of 100 and
// then 200, the sum is 200: 100 pays for level 4, and the other 100 of 200 leaves `rest` at 50.
// Entries without a cost row add neither experience nor gold.
EquipmentStrengthenWindow::Gain EquipmentStrengthenWindow::Preview(const ServerEquipData& piece) const {
    Gain gain;
    for (const auto& entry : Bag()->GetSelectEquip())
        if (const EquipLevelUpCostData* row = CostOf(*entry)) {
            gain.exp += row->exp;
            gain.gold += row->costnum;
        }
    int64_t exp = piece.exp + gain.exp;
    const auto& tables = Tables::Get<EquipDataSet>();
    for (gain.level = piece.level; gain.level < HighestEquipLevel(); ++gain.level) {
        int need = tables.GetLevelUpCostByLvStar(gain.level, piece.star);
        // A need of 0 or less means there is no further step to pay for; it also keeps the
        // division below from dividing by zero.
        if (need <= 0) break;
        gain.rest = static_cast<int>(exp * 100 / need);
        if (exp < need) return gain;
        exp -= need;
    }
    // Reached at the top or where the needs end. What is left over counts for nothing there, so
    // the percentage of the last step is cleared.
    gain.rest = 0;
    return gain;
}

void EquipmentStrengthenWindow::ShowPreview() {
    Gain gain = Preview(*shown);
    auto bar = Get<ProgressBar>("progress");
    int need = ExpToPass(*shown);
    bool top = shown->level >= HighestEquipLevel() || need <= 0;
    // With too little food for a level, the value of the next one shows, so the player sees what
    // he is working towards.
    Get("changeValue")->SetText(top ? "" : MainValueAt(*shown, std::max(gain.level, shown->level + 1)));
    bar->SetMax(top ? 1 : need);
    bar->SetValue(top ? 1 : static_cast<double>(shown->exp + gain.exp));
    // Each gained level counts as 100 percent: from level 3 to level 4 with a rest of 50 reads
    // 150%.
    bar->Get("title")->SetText(top ? LocalizedDataTool::GetString("FULL_LV")
                                   : std::to_string((gain.level - shown->level) * 100 + gain.rest) + "%");
    Get("after")->SetText(gain.level > shown->level ? "+" + std::to_string(shown->level) + "  →  +" + std::to_string(gain.level) : "");
    Get<ResourcesComponent>("cost")->Init(CommonEnum::GoldId, gain.gold, true);
    Get("btnStart")->SetGrayed(gain.gold == 0 || top);
}

/// The strip below the bag, from which the player takes back what he has chosen.
void EquipmentStrengthenWindow::ShowChosen() {
    const auto& chosen = Bag()->GetSelectEquip();
    Get<List>("equiList")->Fill(chosen, [](Component& place, const auto& entry) {
        place.Get<EquipItem>("item")->Init(entry);
        EquipSellBag::TellWhenHeld(place, *place.Get<EquipItem>("item"));
    });
    Get("chosenWords")->SetVisible(chosen.empty());
    Get("count")->SetText(std::to_string(chosen.size()) + "/" + std::to_string(EquipSellBag::mostFood));
}

void EquipmentStrengthenWindow::OnUpgrade() {
    UIManager& ui = *UIManager::Instance();
    if (!shown) return;
    if (shown->level >= HighestEquipLevel()) return ui.ShowPopWarningByIndex("EQUIP_LEVELUP_MAX");
    const auto& chosen = Bag()->GetSelectEquip();
    if (chosen.empty()) return ui.ShowPopWarningByIndex("EQUIP_LEVELUP_NOCHOOSE");
    // The price comes from the same Preview that fills the cost label, so the check agrees with
    // what the player has seen.
    if (!CheckMaterialIsFull(CommonEnum::GoldId, Preview(*shown).gold, true)) return;
    std::vector<int64_t> pieces;
    // Materials go out as one entry per id with a number, equipment by guid: three chosen units of
    // id 7 become a single {7, 3}.
    std::map<int, int> units;
    for (const auto& entry : chosen) {
        if (entry->isMateri) ++units[entry->id];
        else pieces.push_back(entry->guid);
    }
    std::vector<FeedMaterial> materials;
    for (auto [id, num] : units) materials.push_back({id, num});
    if (auto* audio = AudioManager::Instance()) audio->PlayUIEffectVoic("zhuangbeiqianghua");
    UITool::CreatEffect(*Get<Graph>("effectPos"), "ui_zhuangbeiqianghua", 1.5f);
    SendMsgLevelUpEquip(guid, pieces, materials);
}

void EquipmentStrengthenWindow::OnReply(EventArgs* args) {
    auto* reply = As<EquipLevelupArgs>(args);
    if (!reply || reply->error) return;  // what was chosen stays
    // `shown` still refers to the piece as it was drawn, while Piece() looks up the present one.
    // The comparison in ShowGrowth needs these to be two objects, so a new state must replace the
    // old one in the bag rather than overwrite it.
    Ref<ServerEquipData> before = shown, now = Piece();
    // A failed attempt, an answer about another piece, or a piece that has gone gets no animation,
    // only the present state.
    if (!reply->success || reply->equipGuid != guid || !before || !now) return Refresh();
    ShowGrowth(*before, *now);
}

/// The bar runs through the levels that were gained; then the new values show, and those that changed shine.
void EquipmentStrengthenWindow::ShowGrowth(const ServerEquipData& before, const ServerEquipData& now) {
    Bag()->Refresh();
    Bag()->OrderEquip(Order());
    // Stays on until Refresh at the end of the run switches it off, so this callback must reach
    // Refresh while the window lives.
    Bag()->SetWait(true);
    ShowChosen();
    std::vector<size_t> changed;
    // A row counts as changed when it lies beyond the old ones, or when its id or value differs.
    // With two attributes before and three now, index 2 is always among them.
    for (size_t i = 0; i < now.subAttr.size(); ++i)
        if (i >= before.subAttr.size() || before.subAttr[i].id != now.subAttr[i].id || before.subAttr[i].value != now.subAttr[i].value)
            changed.push_back(i);
    ShowLevel(now.level);  // room for as many digits
    Get("CurrentValue")->SetText(std::to_string(before.level));
    auto bar = Get<ProgressBar>("progress");
    // At the highest level there may be no need to pass, and the bar gets 1 instead of an empty
    // range.
    bar->SetMax(std::max(ExpToPass(now), 1));
    // The run covers the difference in levels, from the old experience to the new: from level 3 to
    // 5 that is 2, and 0 when only experience was gained.
    ProcessBarCtrl::CommonProcesssBarRun(*bar, 1, now.level - before.level, before.exp, now.exp, Get("CurrentValue"),
                                         [this, keep = Ref<Object>(this), changed] {
                                             // `keep` holds the object through the run but doesn't
                                             // stop the window from being disposed meanwhile, and
                                             // then its children must not be touched.
                                             if (IsDisposed()) return;
                                             // Has to come before the colouring, because ShowPiece
                                             // fills the list again and resets the colour of its
                                             // values.
                                             Refresh();
                                             auto list = Get<List>("listAttribute");
                                             for (size_t row : changed)
                                                 if (auto* item = dynamic_cast<PropertyItem*>(list->GetChildAt(static_cast<int>(row))))
                                                     item->Get("value")->SetColor({150, 240, 140, 255});
                                         });
}

void EquipmentStrengthenWindow::OnHelp() {
    UIManager::Instance()->OpenHelpWindow("equipStrengthen");
}

// Serves the return button, the backward call and a piece that has vanished alike, so the voice is
// stopped on each of these ways out.
void EquipmentStrengthenWindow::OnReturn() {
    if (auto* audio = AudioManager::Instance()) audio->StopVoice();
    UIManager::Instance()->OpenBackWindowPage(this);
}

SCRIPT_ARGS(EquipStrengthWindowArgs, equip)

}  // namespace Orvane
