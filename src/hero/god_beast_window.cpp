/*
 * Shows the god beasts, with the parts and cores of the one chosen. The chosen beast is kept as a
 * config id and looked up again for each use. Taps on parts and cores are checked here and then
 * sent as requests; the levels on screen change only when an event leads back to Refresh, directly
 * or through OnGrown, which adds an effect.
 */
#include "hero/god_beast_window.h"

#include <algorithm>

#include "data/god_beast/god_beast_tables.h"
#include "data/hero/hero_requests.h"
#include "data/hero/hero_tables.h"
#include "data/hero/server_hero_data.h"
#include "data/item/items.h"
#include "data/item/server_bag_data.h"
#include "data/localized_data_tool.h"
#include "data/server_data.h"
#include "data/unlock/unlock_rules.h"
#include "protocol/shared.pb.h"
#include "toolkit/graph.h"
#include "toolkit/list.h"
#include "toolkit/progress_bar.h"
#include "ui/ui_manager.h"
#include "ui/ui_tool.h"
#include "widgets/beast_heads.h"
#include "widgets/resource_bar.h"

namespace Orvane {
namespace {

const GodbeastDataSet& BeastTables() { return Tables::Get<GodbeastDataSet>(); }
void Warn(const char* key) { UIManager::Instance()->ShowPopWarningByIndex(key); }

}  // namespace

void SpiritAnimalMainWindow::OnInit() {
    for (const char* package : {"UIRes/HeroIcon", "UIRes/GodBeastIcon", "UIRes/SkillIcon", "UIRes/MaterialIcon"}) AddPackage(package);
    Build("UIRes/HeroDevelopWindow", "SpiritAnimalMainWindow");
    // Remembered from the layout, so that Refresh can put the holder back there before it makes
    // another figure.
    figurePlace = Get("figure")->Position();
    OnTap("btnBack", &SpiritAnimalMainWindow::OnBack, "OnBack");
    OnTap("btnOneKey", &SpiritAnimalMainWindow::OnOneKey, "OnOneKey");
    // Names in the layout count from 1, indices from 0: part1 calls OnPart(0). The index is
    // captured by value, so each button keeps its own.
    for (int part = 0; part < parts; ++part) Get("part" + std::to_string(part + 1))->SetClick([this, part](EventContext&) { OnPart(part); });
    for (int core = 0; core < 3; ++core) Get("core" + std::to_string(core + 1))->SetClick([this, core](EventContext&) { OnCore(core); });
    Get<List>("beasts")->OnClickItem([this](EventContext& context) { OnBeast(context); });
    for (int item : {CommonEnum::GodBeastExpCurrency, CommonEnum::GoldId}) Get<ResourceBar>("resourceBar")->Add(item);
}

void SpiritAnimalMainWindow::OnShown() {
    PageWindow::OnShown();
    InitBackwardCallEventStack();
    AddBackwardCallEventStack(Delegate<>(this, &SpiritAnimalMainWindow::OnBack));
    // Growth plays the effect and refreshes. The events in the second loop only refresh.
    for (auto event : {MessageDefine::Refresh_GodBeastLevelUp, MessageDefine::GodBeast_AddSelfGodExp, MessageDefine::GodBeast_OneKeyUI})
        events.On(event, this, &SpiritAnimalMainWindow::OnGrown, "SpiritAnimalMainWindow.OnGrown");
    for (auto event : {MessageDefine::Refresh_GodBeastSelectCore, MessageDefine::Synchronization_UI})
        events.On(event, this, &SpiritAnimalMainWindow::Refresh, "SpiritAnimalMainWindow.Refresh");
    Refresh();
}

// Null when the player does not own the beast, so callers test it.
Ref<GodBeast> SpiritAnimalMainWindow::Beast() const {
    return ServerData<ServerHeroData>().GetGodBeastById(shown);
}

void SpiritAnimalMainWindow::Refresh() {
    if (!ContentPane()) return;
    auto& roster = ServerData<ServerHeroData>();
    // An id of 0 means that nothing has been chosen yet; the first owned beast is taken then.
    if (!shown && !roster.GetGodBeastList().empty()) shown = roster.GetGodBeastList().front()->GetConfigId();
    auto list = Get<List>("beasts");
    list->RemoveChildrenToPool();
    for (const GodbeastTableData& row : BeastTables().godbeastList) {
        Ref<GodBeast> beast = roster.GetGodBeastById(row.id);
        // A beast that is not open is still listed if the player owns it.
        if (row.whetherOpen != 1 && !beast) continue;
        auto* head = dynamic_cast<GodbeastHead*>(list->AddItemFromPool().Get());
        const HeroMainTableData* hero = Tables::Get<HeroDataSet>().heroMainlist.Find(row.id);
        if (!head || !hero) continue;
        if (beast) head->Init(beast);
        else head->Init(*hero);
        head->SetGrayed(!beast);
        head->SetSelected(row.id == shown);
        // OnBeast reads this back as an int, so the stored type must stay int.
        head->data = row.id;
    }
    Ref<GodBeast> beast = Beast();
    Pages("beast")->SetPage(beast ? "some" : "none");
    if (!beast || !beast->heroMain || !beast->godBeastMain) return;
    Get("name")->SetText(LocalizedDataTool::GetString(beast->heroMain->name));
    // The figure is made anew only when another beast is chosen; other refreshes leave the present
    // one alone.
    if (figure != shown) {
        figure = shown;
        auto holder = Get<Graph>("figure");
        holder->SetPosition(figurePlace);
        UITool::CreateHeroSprine(*holder, shown, beast->heroMain->animID, 0, 34, 0);
    }
    ShowParts(*beast);
    ShowCores(*beast);
    SetUpdateNotice();
}

void SpiritAnimalMainWindow::ShowParts(const GodBeast& beast) {
    const auto& info = beast.Info();
    const auto& ids = beast.godBeastMain->godbeastEquip;
    const auto& bag = ServerData<ServerBagData>();
    for (int part = 0; part < parts; ++part) {
        auto row = Get<Component>("part" + std::to_string(part + 1));
        bool there = part < static_cast<int>(ids.size());
        row->SetVisible(there);
        if (!there) continue;
        int id = ids[static_cast<size_t>(part)];
        // The first part stands for the beast itself and shows its level. The message lists only
        // the others, so part 2 reads equip_levels(1). A part the message does not mention yet has
        // level 0.
        int level = part == 0 ? info.level() : part <= info.equip_levels_size() ? info.equip_levels(part - 1) : 0;
        const GodbeastEquipmentData* equipment = BeastTables().GodbeastEquipmentList.Find(id);
        row->Get("icon")->SetIcon(equipment ? UITool::GetGodBeastIcon(equipment->icon) : "");
        row->Get("title")->SetText(equipment ? LocalizedDataTool::GetString(equipment->godbeastEquipName) : "");
        row->Get("level")->SetText(std::to_string(level));
        row->Get("red")->SetVisible(UnlockRules::GodBeastEquipLevelUp(id, beast.GetConfigId()));
        std::string cost;
        if (part == 0) {
            // Experience is looked up under the present level, the materials of the other parts
            // under the next one. At level 4 the first part reads row 4, another part reads row 5.
            const GodbeastExpConfigData* next = BeastTables().GodbeastExpConfigList.Find(level);
            if (next) cost = std::to_string(info.exp()) + "/" + std::to_string(next->expNum);
        } else if (const GodbeastExpData* next = BeastTables().GetGodbeastExpData(id, level + 1)) {
            // A row has up to four materials, and an id of 0 marks an unused place. Each is
            // written as owned/needed.
            for (auto [material, count] : {std::pair{next->upMaterial_1, next->upMaterialNum_1}, {next->upMaterial_2, next->upMaterialNum_2}, {next->upMaterial_3, next->upMaterialNum_3}, {next->upMaterial_4, next->upMaterialNum_4}}) {
                const IItem* item = material ? ItemSetMsgCtrl::GetItemTableData(material) : nullptr;
                if (item) cost += LocalizedDataTool::GetString(item->GetName()) + " " + std::to_string(bag.GetItemCount(material)) + "/" + std::to_string(count) + "  ";
            }
        }
        row->Get("cost")->SetText(cost);
    }
}

void SpiritAnimalMainWindow::ShowCores(const GodBeast& beast) {
    const auto& cores = beast.godBeastMain->godbeastCore;
    // The selected core counts from 1. When none has been selected the message gives 0, which is
    // raised to 1, so the first core is described.
    int chosen = std::max(beast.Info().select_core(), 1);
    for (int core = 0; core < 3; ++core) {
        auto button = Get<Button>("core" + std::to_string(core + 1));
        const GodbeastCoreTableData* row = core < static_cast<int>(cores.size()) ? Tables::Get<GodbeastCoreDataSet>().GodbeastCoreList.Find(cores[static_cast<size_t>(core)]) : nullptr;
        button->SetVisible(row != nullptr);
        if (!row) continue;
        int level = core < beast.Info().core_levels_size() ? beast.Info().core_levels(core) : 0;
        button->SetIcon(UITool::GetGodBeastIcon(row->icon));
        // A closed core shows the level that opens it instead of its own.
        button->SetTitle(level > 0 ? std::to_string(level) : LocalizedDataTool::GetStringWithFormat("BEAST_CORE_LOCKED", row->unLockLv));
        button->SetGrayed(level <= 0);
        // A closed core is never shown as selected, though its text still appears below when it is
        // the chosen one.
        button->SetSelected(core + 1 == chosen && level > 0);
        if (core + 1 == chosen) Get("coreText")->SetText(LocalizedDataTool::GetString(row->godbeastCoreName) + "\n" + LocalizedDataTool::GetString(row->godbeastCoreDes));
    }
}

void SpiritAnimalMainWindow::OnBeast(EventContext& context) {
    // The pointer form of any_cast gives null for another type instead of throwing.
    const auto* id = std::any_cast<int>(&context.item->data);
    if (!id) return;
    // A tap on a beast the player lacks only tells how to get it and leaves the choice alone. The
    // refresh at the end runs in both cases and sets the selection marks again.
    if (!ServerData<ServerHeroData>().GetGodBeastById(*id)) {
        const GodbeastTableData* row = BeastTables().godbeastList.Find(*id);
        if (row) Warn(row->unlockprompt.c_str());
    } else {
        shown = *id;
    }
    Refresh();
}

void SpiritAnimalMainWindow::OnPart(int part) {
    Ref<GodBeast> beast = Beast();
    if (!beast || !beast->godBeastMain || part >= static_cast<int>(beast->godBeastMain->godbeastEquip.size())) return;
    // The first part raises the beast itself and is paid in experience currency, so it has its own
    // checks and its own request.
    if (part == 0) {
        if (beast->GetLevel() >= beast->godBeastMain->levelMax) return Warn("BEAST_LEVEL_MAX");
        if (!ServerData<ServerBagData>().HasItem(CommonEnum::GodBeastExpCurrency)) return Warn("INSUFFICIENT_MATERIAL");
        return SendMsgSelfGodBeastLevelUp(beast->GetGUID());
    }
    // A part may not rise above the beast: at beast level 10 a part at 9 passes, one at 10 is
    // refused.
    if (part <= beast->Info().equip_levels_size() && beast->Info().equip_levels(part - 1) >= beast->GetLevel()) return Warn("BEAST_PART_LIMIT");
    if (!UnlockRules::GodBeastEquipLevelUp(beast->godBeastMain->godbeastEquip[static_cast<size_t>(part)], shown)) return Warn("INSUFFICIENT_MATERIAL");
    SendMsgGodBeastLevelUp(part, beast->GetGUID());
}

void SpiritAnimalMainWindow::OnCore(int core) {
    Ref<GodBeast> beast = Beast();
    if (!beast) return;
    // A core the message does not list counts as closed.
    bool open = core < beast->Info().core_levels_size() && beast->Info().core_levels(core) > 0;
    Refresh();  // the tap alone chooses nothing
    if (open) SendMsgSelectCore(core, beast->GetGUID());
    else Warn("BEAST_CORE_CLOSED");
}

void SpiritAnimalMainWindow::OnOneKey() {
    Ref<GodBeast> beast = Beast();
    if (!beast || !beast->godBeastMain) return;
    const auto& ids = beast->godBeastMain->godbeastEquip;
    // Leaves out the first entry, which is the beast itself. The size test comes first because
    // stepping past the beginning of an empty list is not allowed.
    bool can = ids.size() > 1 && std::any_of(ids.begin() + 1, ids.end(), [&](int part) { return UnlockRules::GodBeastEquipLevelUp(part, shown); });
    if (!can) return Warn("INSUFFICIENT_MATERIAL");
    SendMsgOneKeyGodBeastLevelUp(beast->GetGUID());
}

void SpiritAnimalMainWindow::OnGrown() {
    UITool::CreatEffect(*Get<Graph>("effect"), "ui_lingshoushengji", 2);
    Refresh();
}

void SpiritAnimalMainWindow::OnBack() {
    // Leaving the window clears the record of new beasts before the page changes.
    ServerData<ServerHeroData>().ClearNewGodBeast();
    UIManager::Instance()->OpenBackWindowPage(this);
}

}  // namespace Orvane
