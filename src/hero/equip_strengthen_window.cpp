/*
 * Lets the player feed materials and spare pieces to one piece of equipment. Refresh gathers the
 * food from the bag, forgets the choice and draws everything; a tap on food changes the choice and
 * redraws only the list and the preview. OnUpgrade sends the choice, and the answer comes back
 * through OnReply, which refreshes. The choice holds indices into the food, so it is valid only
 * until the food is gathered again.
 */
#include "hero/equip_strengthen_window.h"

#include <algorithm>
#include <map>

#include "data/constant_table.h"
#include "data/equip/equip_args.h"
#include "data/equip/equip_tables.h"
#include "data/hero/hero_requests.h"
#include "data/item/items.h"
#include "data/item/server_bag_data.h"
#include "data/localized_data_tool.h"
#include "data/server_data.h"
#include "media/audio_manager.h"
#include "toolkit/graph.h"
#include "toolkit/list.h"
#include "toolkit/progress_bar.h"
#include "ui/ui_manager.h"
#include "ui/ui_tool.h"
#include "widgets/equip_item.h"
#include "widgets/equip_tips.h"
#include "widgets/property_item.h"
#include "widgets/resource_bar.h"

namespace Orvane {
namespace {

int HighestLevel() { return ConstantDataTool::GetIntVal("equip_max_level"); }

/// What an entry costs and gives.
const EquipLevelUpCostData* CostOf(const ServerEquipData& entry) {
    // A material has its row under its id alone, a piece under type, part, star and level.
    // ShowPreview skips an entry that has no row.
    const auto& tables = Tables::Get<EquipDataSet>();
    return entry.isMateri ? tables.GetLevelUpCostById(entry.id) : tables.GetLevelUpCost(entry.type, entry.part, entry.star, entry.level);
}

}  // namespace

void EquipmentStrengthenWindow::OnInit() {
    for (const char* package : {"UIRes/EquipIcon", "UIRes/MaterialIcon", "UIRes/HeroIcon"}) AddPackage(package);
    Build("UIRes/HeroDevelopWindow", "EquipmentStrengthenWindow");
    OnTap("btnReturn", &EquipmentStrengthenWindow::OnReturn, "OnCloseButton");
    OnTap("btnStart", &EquipmentStrengthenWindow::OnUpgrade, "OnUpgrade");
    OnTap("btnOrder", &EquipmentStrengthenWindow::OnOrder, "OnOrder");
    auto list = Get<List>("food");
    // A virtual list reuses a few item objects for all entries, so Draw must set the whole look of
    // an item each time, and OnFood must turn a child index into an item index.
    list->SetVirtual();
    list->OnDraw([this](int index, Component& item) { Draw(index, item); });
    list->OnClickItem([this](EventContext& context) { OnFood(context); });
    Get<ResourceBar>("resourceBar")->Add(CommonEnum::GoldId);
}

void EquipmentStrengthenWindow::OnShown() {
    PageWindow::OnShown();
    InitBackwardCallEventStack();
    AddBackwardCallEventStack(Delegate<>(this, &EquipmentStrengthenWindow::OnReturn));
    events.On(MessageDefine::OnLevelEquipRet, this, &EquipmentStrengthenWindow::OnReply, "EquipmentStrengthenWindow.OnLevelUpEquipRET");
    events.On(MessageDefine::Synchronization_UI, this, &EquipmentStrengthenWindow::Refresh, "EquipmentStrengthenWindow.Refresh");
}

// Forgets the old attributes, or those of an earlier piece would be compared with the new one and
// marked as changed. Resetting the waiting flag keeps a request made for an earlier piece from
// blocking this one.
void EquipmentStrengthenWindow::InitData(EventArgs* args) {
    auto* opened = As<EquipStrengthWindowArgs>(args);
    guid = opened && opened->equip ? opened->equip->guid : 0;
    before.clear();
    waiting = false;
    Refresh();
}

// Looked up by guid at each call, so the window works with what the bag holds now. The result can
// be null, which Refresh and OnUpgrade test.
Ref<ServerEquipData> EquipmentStrengthenWindow::Piece() const {
    return ServerData<ServerBagData>().GetEquip(guid);
}

// The choice is dropped first because FindFood rebuilds the list it points into; a synchronisation
// therefore clears it too. The helpers below use the piece without testing it and rely on the
// check here.
void EquipmentStrengthenWindow::Refresh() {
    if (!ContentPane()) return;
    chosen.clear();
    if (!Piece()) return;
    FindFood();
    ShowPiece();
    ShowPreview();
}

void EquipmentStrengthenWindow::FindFood() {
    const auto& bag = ServerData<ServerBagData>();
    Ref<ServerEquipData> piece = Piece();
    food.clear();
    // One entry for each unit, but no more than can be chosen at a time: 25 units give 10 entries,
    // 3 units give 3.
    for (int material : {CommonEnum::PrimaryEquipMater, CommonEnum::MiddleEquipMater, CommonEnum::SeniorEquipMater})
        for (int64_t i = std::min<int64_t>(bag.GetItemCount(material), static_cast<int64_t>(most)); i > 0; --i) food.push_back(ServerEquipData::Material(material));
    // How many entries are materials. It is kept as a count, since adding pieces may move the
    // storage and invalidate an iterator. The sort starts behind them, so materials stay in front.
    auto pieces = food.end() - food.begin();
    // Leaves out the piece itself, whatever a hero wears, and pieces of another type or part.
    for (const Ref<ServerEquipData>& other : bag.GetAllEquip())
        if (other->guid != guid && !other->equippedHero && other->type == piece->type && other->part == piece->part) food.push_back(other);
    auto compare = lowFirst ? ServerEquipData::StarCompareAsc : ServerEquipData::StarCompareDes;
    std::sort(food.begin() + pieces, food.end(), [&](const auto& a, const auto& b) { return compare(*a, *b) < 0; });
    Get<List>("food")->SetItemCount(static_cast<int>(food.size()));
    Get<List>("food")->RefreshList();
    Get("empty")->SetVisible(food.empty());
}

void EquipmentStrengthenWindow::ShowPiece() {
    Ref<ServerEquipData> piece = Piece();
    Get<EquipItem>("piece")->Init(piece, true);
    Get("name")->SetText(piece->ShowName());
    Get("level")->SetText("+" + std::to_string(piece->level) + " / " + std::to_string(HighestLevel()));
    Get<PropertyItem>("main")->Init(piece->mainAttr);
    // What the main attribute gives at the next level. At the highest level it is 0, which leaves
    // the text empty.
    int next = piece->level < HighestLevel() ? Tables::Get<EquipDataSet>().GetEquipAttrLevelUp(piece->mainAttr.propertytype, piece->mainAttr.addtype, piece->level + 1, piece->star) : 0;
    Get("mainNext")->SetText(next ? "→ +" + std::to_string(next) + (piece->mainAttr.addtype == 1 ? "%" : "") : "");
    auto list = Get<List>("attributes");
    list->RemoveChildrenToPool();
    for (size_t i = 0; i < piece->subAttr.size(); ++i) {
        auto* row = dynamic_cast<PropertyItem*>(list->AddItemFromPool().Get());
        if (!row) continue;
        row->Init(piece->subAttr[i]);
        // Attributes are compared by position with those kept before the last upgrade. If there
        // were two and now there are three, the third is marked as new. Without a kept list
        // nothing is marked.
        bool changed = !before.empty() && (i >= before.size() || before[i].value != piece->subAttr[i].value || before[i].propertytype != piece->subAttr[i].propertytype);
        // Sets the plain colour as well, because a row from the pool may still have the marked
        // one.
        row->SetColor(changed ? Color{150, 240, 140, 255} : Color{});
    }
    // Every third level brings another attribute, or makes one better.
    int level = piece->level + 1;
    bool brings = level % 3 == 0 && level < HighestLevel();
    // An attribute is added while the limit for that level exceeds what the piece has. For a piece
    // at +5 the constant is equip_levelup_maxsubattr_6: a limit of 4 with 3 attributes means one
    // more, with 4 a stronger one.
    bool adds = brings && ConstantDataTool::GetIntVal("equip_levelup_maxsubattr_" + std::to_string(level)) > static_cast<int>(piece->subAttr.size());
    Get("milestone")->SetText(brings ? LocalizedDataTool::GetString(adds ? "EQUIP_NEXT_ADDS" : "EQUIP_NEXT_STRENGTHENS") : "");
}

void EquipmentStrengthenWindow::ShowPreview() {
    Ref<ServerEquipData> piece = Piece();
    const auto& tables = Tables::Get<EquipDataSet>();
    // Starts from the experience the piece already has, so the preview carries on from its present
    // bar.
    int64_t exp = piece->exp, gold = 0;
    for (size_t index : chosen)
        if (const EquipLevelUpCostData* row = CostOf(*food[index])) {
            exp += row->exp;
            gold += row->costnum;
        }
    int level = piece->level;
    int need = tables.GetLevelUpCostByLvStar(level, piece->star);
    // Pays for one level after another. With 180 experience at level 3, where level 3 needs 100
    // and level 4 needs 150, it ends at level 4 with 80 left, and the bar shows 80 of 150. A need
    // of 0 or less ends the climb, as does the highest level.
    for (; need > 0 && exp >= need && level < HighestLevel(); need = tables.GetLevelUpCostByLvStar(++level, piece->star)) exp -= need;
    bool top = level >= HighestLevel() || need <= 0;
    auto bar = Get<ProgressBar>("exp");
    // At the top there is no next need, so the bar is simply full, 1 of 1.
    bar->SetMax(top ? 1 : need);
    bar->SetValue(top ? 1 : static_cast<double>(exp));
    Get("after")->SetText(level > piece->level ? "+" + std::to_string(piece->level) + "  →  +" + std::to_string(level) : "");
    Get<ResourcesComponent>("cost")->Init(CommonEnum::GoldId, gold, true);
    Get("count")->SetText(std::to_string(chosen.size()) + "/" + std::to_string(most));
    // OnUpgrade tests the same two conditions again and tells the player which one failed.
    Get("btnStart")->SetGrayed(chosen.empty() || piece->level >= HighestLevel());
}

bool EquipmentStrengthenWindow::IsChosen(size_t index) const {
    return std::ranges::find(chosen, index) != chosen.end();
}

void EquipmentStrengthenWindow::Draw(int index, Component& item) {
    auto* entry = dynamic_cast<EquipItem*>(&item);
    if (!entry) return;
    entry->Init(food[static_cast<size_t>(index)]);
    entry->SetMultSelect(IsChosen(static_cast<size_t>(index)));
}

void EquipmentStrengthenWindow::OnFood(EventContext& context) {
    auto list = Get<List>("food");
    auto index = static_cast<size_t>(list->ChildIndexToItemIndex(list->ChildIndex(context.item.Get())));
    // A negative index becomes a huge number in the cast above, so this one test catches both
    // ends.
    if (index >= food.size()) return;
    // A second tap takes the entry out again, which works even when the choice is full.
    if (IsChosen(index)) std::erase(chosen, index);
    else if (chosen.size() < most) chosen.push_back(index);
    else return UIManager::Instance()->ShowPopWarningByIndex("MATERIAL_IS_FULL");
    list->RefreshList();
    ShowPreview();
}

void EquipmentStrengthenWindow::OnOrder() {
    lowFirst = !lowFirst;
    Refresh();
}

void EquipmentStrengthenWindow::OnUpgrade() {
    Ref<ServerEquipData> piece = Piece();
    if (!piece || waiting) return;
    UIManager& ui = *UIManager::Instance();
    if (piece->level >= HighestLevel()) return ui.ShowPopWarningByIndex("EQUIP_LEVELUP_MAX");
    if (chosen.empty()) return ui.ShowPopWarningByIndex("EQUIP_LEVELUP_NOCHOOSE");
    // Relies on the cost that ShowPreview last put into this component for the current choice.
    if (!Get<ResourcesComponent>("cost")->Enough()) return ui.ShowPopWarningByIndex("SHORTAGE_OF_GOLD");
    std::vector<int64_t> pieces;
    std::map<int, int> units;
    // Units of one material are sent as an id with a count, pieces by their guid. Three entries of
    // the same material become one record with the number 3.
    for (size_t index : chosen) {
        if (food[index]->isMateri) ++units[food[index]->id];
        else pieces.push_back(food[index]->guid);
    }
    std::vector<FeedMaterial> materials;
    for (auto [id, num] : units) materials.push_back({id, num});
    // Kept before the request goes out, so that the refresh after the answer can tell old
    // attributes from new.
    before = piece->subAttr;
    waiting = true;
    SendMsgLevelUpEquip(guid, pieces, materials);
}

void EquipmentStrengthenWindow::OnReply(EventArgs* args) {
    auto* reply = As<EquipLevelupArgs>(args);
    // Cleared for whatever answer comes, or the button would stay dead after an error. An error
    // leaves the choice as it was, since nothing is refreshed.
    waiting = false;
    if (!reply || reply->error) return;
    if (reply->success) {
        if (auto* audio = AudioManager::Instance()) audio->PlayEffect("UiVoice/zhuangbeiqianghua");
        UITool::CreatEffect(*Get<Graph>("effect"), "ui_zhuangbeiqianghua", 1.5f);
    }
    Refresh();
}

void EquipmentStrengthenWindow::OnReturn() {
    UIManager::Instance()->OpenBackWindowPage(this);
}

}  // namespace Orvane
