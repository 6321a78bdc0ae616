/*
 * Runs the god beasts' page: it holds the beast on show and passes it to the panels for model,
 * parts, growth and cores. Choose and QuickRefresh change the beast, Look switches between the
 * views, and Redraw fills the panels and records the beast's levels and experience. After growth
 * OnGrown compares the former record with the new one to say what has risen. Events subscribed to
 * in OnShown lead to a redraw or to a core pop-up, of which `news` holds one at a time.
 */
#include "god_beast/god_beast_window.h"

#include <algorithm>

#include "data/god_beast/god_beast_tables.h"
#include "data/hero/hero_requests.h"
#include "data/hero/hero_tables.h"
#include "data/hero/property.h"
#include "data/hero/server_hero_data.h"
#include "data/item/items.h"
#include "data/localized_data_tool.h"
#include "data/notice/notice_center.h"
#include "data/server_data.h"
#include "god_beast/beast_cores.h"
#include "god_beast/beast_growth.h"
#include "god_beast/beast_model.h"
#include "god_beast/beast_parts.h"
#include "god_beast/beast_tables.h"
#include "god_beast/core_news.h"
#include "media/audio_manager.h"
#include "protocol/develop.pb.h"
#include "toolkit/graph.h"
#include "toolkit/list.h"
#include "toolkit/package.h"
#include "toolkit/stage.h"
#include "ui/ui_manager.h"
#include "ui/ui_tool.h"
#include "widgets/resource_bar.h"

namespace Orvane {
namespace {

ServerHeroData& Roster() {
    return ServerData<ServerHeroData>();
}

/// Those of whom the tables know everything that the page shows.
bool IsKnown(const GodBeast& beast) {
    return beast.heroMain && beast.godBeastMain;
}

}  // namespace

// Both are defined here, after the panels' headers, because destroying a unique_ptr needs the
// complete type.
SpiritAnimalNewMainWindow::SpiritAnimalNewMainWindow() = default;
SpiritAnimalNewMainWindow::~SpiritAnimalNewMainWindow() = default;

void SpiritAnimalNewMainWindow::OnInit() {
    Furnish("UIRes/NewGodBeastWindow", true);
    OnTap("helpBtn", &SpiritAnimalNewMainWindow::OnHelp, "OpenHelpWindow");
    OnTap("Glist/onekey", &SpiritAnimalNewMainWindow::OnOneKey, "OneKey");
    Get("Glist/SynthesisEntranceButton")->SetClick([](EventContext&) {
        UIManager::Instance()->OpenEnforceWindow(EnforceWindowPage::SpiritAnimalSynthesisWindow);
    });
}

void SpiritAnimalNewMainWindow::Furnish(const std::string& package, bool eats) {
    for (const char* icons : {"UIRes/MaterialIcon", "UIRes/HeroIcon", "UIRes/GodBeastIcon", "UIRes/SkillIcon"}) AddPackage(icons);
    Build(package, "SpiritAnimalMainWindow");
    // The panels take their components out of the finished page, so Build has to come before them.
    model = std::make_unique<BeastModel>(Get<Component>("SpiritAnimalComponent"));
    parts = std::make_unique<BeastParts>(*this, Get<Component>("Glist"));
    levels = std::make_unique<BeastGrowth>(*this, Get<Component>("PropertiesComponent"), eats);
    cores = std::make_unique<BeastCores>(*this, Get<List>("CoreIconList/FixList"), Get<Component>("coreWindow"));
    OnTap("closeButton", &SpiritAnimalNewMainWindow::OnBack, "OnReturnButton");
    Get("TriggerComponent/n1")->SetClick([this](EventContext&) { Look(View::Rest); });
    auto list = Get<List>("SpiritAnimalSelectionList/FixList");
    list->OnClickItem([this](EventContext& context) { OnBeast(context); });
    list->On(UIEvent::Scroll).Add(EventCallback([this](EventContext&) { ShowArrows(); }));
    // The fourth resource depends on what the beast grows with: its own experience currency when
    // it eats, gold otherwise.
    for (int item : {46001001, 46001002, 46001003, eats ? CommonEnum::GodBeastExpCurrency : CommonEnum::GoldId})
        Get<ResourceBar>("resourceBar")->Add(item);
}

void SpiritAnimalNewMainWindow::InitData(EventArgs*) {
    InitBackwardCallEventStack();
    AddBackwardCallEventStack(Delegate<>(this, &SpiritAnimalNewMainWindow::OnBack));
    // The beast is cleared before FillList so that no entry is marked yet, and the model forgets
    // its own so that the same beast steps in again when the page is reopened.
    beast = nullptr;
    model->Forget();
    FillList();
    Get<List>("SpiritAnimalSelectionList/FixList")->ScrollToView(0);
    // This is the fallback for when the first entry of the list is not an owned beast. If nothing
    // is found either way, Choose gets null and the page shows "none".
    auto owned = std::ranges::find_if(Roster().GetGodBeastList(), [](const Ref<GodBeast>& one) { return IsKnown(*one); });
    auto first = Get<List>("SpiritAnimalSelectionList/FixList")->ChildCount()
                     ? Get<List>("SpiritAnimalSelectionList/FixList")->GetChildAt(0)
                     : nullptr;
    const auto* row = first ? std::any_cast<const GodbeastTableData*>(&first->data) : nullptr;
    Ref<GodBeast> shown = row ? Roster().GetGodBeastById((*row)->id) : nullptr;
    Choose(shown ? shown : owned != Roster().GetGodBeastList().end() ? *owned : nullptr);
}

void SpiritAnimalNewMainWindow::OnShown() {
    PageWindow::OnShown();
    for (auto event : {MessageDefine::Refresh_GodBeastLevelUp, MessageDefine::GodBeast_AddSelfGodExp, MessageDefine::GodBeast_OneKeyUI})
        events.On(event, this, &SpiritAnimalNewMainWindow::OnGrown, "SpiritAnimalNewMainWindow.OnGodBeastLeveUp");
    for (auto event : {MessageDefine::Refresh_GodBeastMaterialCombine, MessageDefine::Refresh_GodBeastSelectCore})
        events.On(event, this, &SpiritAnimalNewMainWindow::Redraw, "SpiritAnimalNewMainWindow.RefreashGodBeastUI");
    events.On(MessageDefine::Refresh_GodBeastCoreUnlock, this, &SpiritAnimalNewMainWindow::OnCoreUnlock,
              "SpiritAnimalNewMainWindow.OnGodBeastCoreUnlock");
    events.On(MessageDefine::Refresh_GodBeastCoreUp, this, &SpiritAnimalNewMainWindow::OnCoreUp,
              "SpiritAnimalNewMainWindow.OnGodBeastCoreUp");
    events.On(MessageDefine::Synchronization_UI, this, &SpiritAnimalNewMainWindow::QuickRefresh, "SpiritAnimalNewMainWindow.QuickRefresh");
    RegisterDots();
}

/// The parts stay beside the beast, the two buttons below them go to the screen's edge.
void SpiritAnimalNewMainWindow::FitScreen() {
    PageWindow::FitScreen();
    // The rest measures the content pane, so it must exist and the page must still be alive.
    if (IsDisposed() || !ContentPane()) return;
    constexpr float edge = 16;
    Ref<Object> column = Get("Glist");
    // The screen's lower end is turned into the pane's own coordinates first. If it lies at 1280
    // and the column starts at 200, the height becomes 1280 - 16 - 200 = 1064.
    column->SetHeight(ContentPane()->RootToLocal(Stage::Root()->Size()).y - edge - column->Y());
}

void SpiritAnimalNewMainWindow::OnHide() {
    if (news) news->Dispose();
    PageWindow::OnHide();
}

void SpiritAnimalNewMainWindow::Refresh() {
    // Another page may have changed what there is to grow with.
    Redraw();
}

void SpiritAnimalNewMainWindow::RegisterDots() {
    // Of all beasts: one may come while the player looks.
    for (const GodbeastTableData& one : Tables::Get<GodbeastDataSet>().godbeastList) {
        // The id is copied for the handlers, which outlive this loop.
        int id = one.id;
        RegNotice(
            [this, id](bool visible, NoticeNode&) {
                // The entry is looked up by id at each notice, because FillList may have put the
                // beast elsewhere since.
                for (const Ref<Object>& entry : Get<List>("SpiritAnimalSelectionList/FixList")->Children()) {
                    const auto* row = std::any_cast<const GodbeastTableData*>(&entry->data);
                    if (row && (*row)->id == id) dynamic_cast<Component&>(*entry).Get("redDot")->SetVisible(visible);
                }
            },
            TBDotGodBeastUpgrade, {id});
        for (int slot = 0; slot < static_cast<int>(one.godbeastEquip.size()); ++slot)
            RegNotice(
                [this, id, slot](bool visible, NoticeNode&) {
                    // The panels show one beast at a time, so a notice about another must not
                    // touch their dots.
                    if (!beast || beast->GetConfigId() != id) return;
                    // Slot 0 is the body and belongs to the growth panel. Slot 2 is part 1 for the
                    // parts panel, which counts without the body.
                    if (slot == 0) levels->SetRedDot(visible);
                    else parts->SetRedDot(slot - 1, visible);
                },
                LDotGodBeastEquipLevel, {one.godbeastEquip[static_cast<size_t>(slot)], id});
    }
    SetUpdateNotice();
}

/// Those that the player owns stand first.
void SpiritAnimalNewMainWindow::FillList() {
    std::vector<std::pair<const GodbeastTableData*, Ref<GodBeast>>> all;
    // The first pass takes the owned beasts whether or not their row is marked open. The second
    // adds those not owned, and only if whetherOpen is 1.
    for (bool owned : {true, false})
        for (const GodbeastTableData& row : Tables::Get<GodbeastDataSet>().godbeastList)
            if (Ref<GodBeast> one = Roster().GetGodBeastById(row.id); (one != nullptr) == owned && (owned || row.whetherOpen == 1))
                all.emplace_back(&row, one);
    auto list = Get<List>("SpiritAnimalSelectionList/FixList");
    list->Fill(all, [this](Button& entry, const auto& shown) {
        const auto& [row, one] = shown;
        const HeroMainTableData* hero = Tables::Get<HeroDataSet>().heroMainlist.Find(row->id);
        if (!hero) return false;
        // The row's pointer is what the other methods read back to tell which beast an entry
        // stands for. They ask any_cast for exactly this pointer type; with another one they would
        // get null and pass the entry over.
        entry.data = row;
        entry.GetController("state")->SetPage(one ? "unlock" : "lock");
        entry.Get("Icon")->SetIcon(UITool::GetHeroIcon(hero->bigicon));
        entry.Get("new")->SetVisible(one && Roster().IsNewGodBeast(one->GetGUID()));
        entry.Get("redDot")->SetVisible(false);
        entry.SetSelected(one && beast && beast->GetConfigId() == row->id);
        return true;
    });
    // Few beasts stand in the middle of their bar.
    float bar = Get("SpiritAnimalSelectionList")->Width(), needed = -list->ColumnGap();
    for (const Ref<Object>& entry : list->Children()) needed += entry->Width() + list->ColumnGap();
    // In a bar of 600 with a list 560 wide, a need of 320 gives x = 140. A need of 1000 would give
    // -200, so the centred list's own 20 is taken and the entries scroll.
    list->SetX(std::max((bar - needed) / 2, (bar - list->Width()) / 2));
    ShowArrows();
}

void SpiritAnimalNewMainWindow::ShowArrows() {
    auto bar = Get<Component>("SpiritAnimalSelectionList");
    // Without a scroll pane both arrows stay hidden.
    const ScrollPane* scroll = bar->Get<List>("FixList")->Scroll();
    bar->Get("arrowLeft")->SetVisible(scroll && scroll->PercX() > 0);
    bar->Get("arrowRight")->SetVisible(scroll && !scroll->IsRightMost());
}

void SpiritAnimalNewMainWindow::Choose(const Ref<GodBeast>& chosen) {
    beast = chosen;
    Pages("beast")->SetPage(beast ? "some" : "none");
    // The view goes back to rest before the panels are redrawn, so that a part left open for the
    // former beast is closed and not filled for the new one.
    Look(View::Rest);
    if (!beast) return;
    model->Show(*beast);
    UITool::PlayHeroVoice(beast->GetConfigId());
    Redraw();
    // The choice may come from the code and not from a tap, so the marks are set here for all
    // entries.
    for (const Ref<Object>& entry : Get<List>("SpiritAnimalSelectionList/FixList")->Children()) {
        const auto* row = std::any_cast<const GodbeastTableData*>(&entry->data);
        dynamic_cast<Button&>(*entry).SetSelected(row && (*row)->id == beast->GetConfigId());
    }
}

void SpiritAnimalNewMainWindow::Redraw() {
    if (!beast) return;
    // The part levels are copied, so this record stays as it is until the next redraw, whatever
    // becomes of the beast's data. TellGrowth depends on that.
    growth = {beast->GetLevel(), beast->Info().exp(), {beast->Info().equip_levels().begin(), beast->Info().equip_levels().end()}};
    parts->Show(*beast);
    levels->Show(*beast);
    cores->Show(*beast);
    SetUpdateNotice();
}

// All changes of view come through here, which keeps the panels, the page controllers and the
// model in step. `part` counts from 0 and matters only for View::Part. Without a beast the
// controls are still set, and only the model, the pointer and the cores are left alone.
void SpiritAnimalNewMainWindow::Look(View at, int part) {
    view = at;
    parts->Open(at == View::Part ? part : -1);
    levels->Open(at == View::Level);
    levels->TakeUp(at == View::Part);
    bool core = at == View::Core;
    Pages("line")->SetIndex(at == View::Part ? part + 1 : at == View::Level ? 4 : 0);
    Pages("state")->SetPage(core ? "core" : "main");
    Get<Component>("SpiritAnimalComponent")->GetController("state")->SetPage(core ? "core" : "main");
    for (const char* rest : {"PropertiesComponent", "Glist", "resourceBar"}) Get(rest)->SetVisible(!core);
    Get("CoreIconList")->SetVisible(!core);
    if (!beast) return;
    if (at == View::Rest || at == View::Level) model->Rest();
    if (at == View::Part) {
        model->LookAt("Equip" + std::to_string(part + 1));
        Get("pointer")->SetIcon(Package::ItemUrl("NewGodBeastWindow", "line_" + beast->heroMain->animID + "_" + std::to_string(part + 1)));
    }
    // This follows Rest on purpose: Rest has started the way back to the resting place and size,
    // and this replaces only the size. The beast therefore grows where it stands. Without a
    // close-up for it, LookAt does nothing and the resting size holds.
    if (at == View::Level) model->LookAt("Core", false);
    if (core) {
        model->LookAt("Core");
        cores->Open();
    }
}

void SpiritAnimalNewMainWindow::OnBeast(EventContext& context) {
    const auto* row = std::any_cast<const GodbeastTableData*>(&context.item->data);
    if (!row) return;
    Ref<GodBeast> chosen = Roster().GetGodBeastById((*row)->id);
    // A beast that is not owned cannot be chosen; its row names the warning that tells why.
    if (!chosen) UIManager::Instance()->ShowPopWarningByIndex((*row)->unlockprompt);
    if (!chosen || !IsKnown(*chosen) || chosen == beast) {
        // The tap has marked another one than the one that stays.
        for (const Ref<Object>& entry : Get<List>("SpiritAnimalSelectionList/FixList")->Children()) {
            const auto* its = std::any_cast<const GodbeastTableData*>(&entry->data);
            dynamic_cast<Button&>(*entry).SetSelected(its && beast && (*its)->id == beast->GetConfigId());
        }
        return;
    }
    dynamic_cast<Component&>(*context.item).Get("new")->SetVisible(false);
    // Looking at a beast ends its being new, in the roster as well as on the entry, or the next
    // FillList would bring the mark back.
    Roster().RemoveNewGodBeast(chosen->GetGUID());
    Choose(chosen);
}

void SpiritAnimalNewMainWindow::OnBack() {
    // Each call goes back one step: first it closes a pop-up, then it leaves the core view, and
    // only then does it close the page.
    if (news && news->IsAlive()) return news->Dispose();
    if (view == View::Core) return Look(View::Rest);
    Look(View::Rest);
    if (beast) Roster().RemoveNewGodBeast(beast->GetGUID());
    if (auto* audio = AudioManager::Instance()) audio->StopVoice();
    UIManager::Instance()->OpenBackWindowPage(this);
}

void SpiritAnimalNewMainWindow::OnOneKey() {
    if (!beast) return;
    const auto& levelsOfParts = beast->Info().equip_levels();
    // Parts cannot rise above the beast's level. With the beast at 10, parts at 10, 9 and 10 leave
    // one to raise, while 10, 10 and 10 end in the first warning. This is asked before the
    // materials so that the player hears the real obstacle.
    bool all = std::ranges::all_of(levelsOfParts, [&](int level) { return level >= beast->GetLevel(); });
    if (all) return UIManager::Instance()->ShowPopWarningByIndex("GBAE_ALL_LEVEL_IS_GODBEASTLEVEL");
    if (!BeastParts::CanRaiseAny(*beast)) return UIManager::Instance()->ShowPopWarningByIndex("GBAE_NOT_ENOUGH_MATERIAL");
    SendMsgOneKeyGodBeastLevelUp(beast->GetGUID());
}

void SpiritAnimalNewMainWindow::OnHelp() {
    UIManager::Instance()->OpenHelpWindow("GodBeast");
}

void SpiritAnimalNewMainWindow::OnGrown() {
    // Redraw overwrites the record, so the former one has to be copied first.
    Growth before = growth;
    Redraw();
    TellGrowth(before);
    UITool::CreatEffect(*Get<Graph>("effectCenterpos"), "ui_lingshoushengji", 2);
}

// Tells one thing at most, the weightiest first: the parts that have risen, else the beast's new
// level, else the experience still wanting.
void SpiritAnimalNewMainWindow::TellGrowth(const Growth& before) {
    if (!beast || (news && news->IsAlive())) return;  // what has become of a core says more
    auto words = [](int id) { return LocalizedDataTool::GetString(id); };
    UIManager& ui = *UIManager::Instance();
    std::string name = words(beast->heroMain->name), raised;
    // Part 0 in the record is entry 1 of godbeastEquip, so the loop ends where either of the two
    // lists does.
    for (size_t part = 0; part < growth.parts.size() && part + 1 < beast->godBeastMain->godbeastEquip.size(); ++part) {
        const GodbeastEquipmentData* row =
            Tables::Get<GodbeastDataSet>().GodbeastEquipmentList.Find(beast->godBeastMain->godbeastEquip[part + 1]);
        // From {3, 3} to {4, 3} only the first part is named. A part that the former record did
        // not have counts as raised.
        if (row && (part >= before.parts.size() || growth.parts[part] > before.parts[part]))
            raised += (raised.empty() ? "" : ", ") + words(row->godbeastEquipName);
    }
    if (!raised.empty()) return ui.ShowPopWarning(LocalizedDataTool::GetStringWithFormat("GODBEAST_PARTS_UPGRADE", raised));
    if (growth.level > before.level) {
        // The attribute is the one that the step up from the former level raises. Its values are
        // then read at both levels, so a jump over several levels is told as one.
        int attribute = GrownAttribute(*beast, before.level);
        auto value = [&](int level) {
            const GodbeastExpData* row = PartRow(*beast, 0, level);
            return row ? row->AttrList()[static_cast<size_t>(attribute)] : 0;
        };
        return ui.ShowPopWarning(LocalizedDataTool::GetStringWithFormat(
            "GODBEAST_CORE_UPGRADE", name, PropertyManageCtrl::GetName(attribute), value(before.level), value(growth.level)));
    }
    const GodbeastExpConfigData* next = Tables::Get<GodbeastDataSet>().GodbeastExpConfigList.Find(growth.level);
    // With 500 needed and 120 gathered, 380 is told.
    if (next && growth.exp > before.exp)
        ui.ShowPopWarning(LocalizedDataTool::GetStringWithFormat("GBAE_NOENOUGH_EXP", next->expNum - beast->Info().exp()));
}

/// Cores open with the beast's own level, so only feeding tells of them.
void SpiritAnimalNewMainWindow::OnCoreUnlock(EventArgs* args) {
    using namespace GameMessage;
    auto* fed = As<ReplyArgs<GameMessage_GCAddGodBeastExpRET>>(args);
    if (!fed) return;
    // The fed beast may not be the one on show, so the reply's guid decides when it carries one.
    Ref<GodBeast> grown =
        fed->msg.heroattrinfo().godbeasts_size() ? Roster().GetGodBeast(fed->msg.heroattrinfo().godbeasts(0).guid()) : beast;
    TellUnlocked(grown, fed->msg.unlockcoreslot());
}

void SpiritAnimalNewMainWindow::TellUnlocked(const Ref<GodBeast>& grown, int slot) {
    // The reply counts core slots from 1. A slot of 0 becomes -1, for which CoreRow gives null,
    // and so nothing is told.
    const GodbeastCoreTableData* core = grown && grown->godBeastMain ? CoreRow(*grown, slot - 1) : nullptr;
    if (Ref<CoreUnlock> made = core ? CoreUnlock::Create() : nullptr) {
        Tell(made, "CoreUnlock");
        made->Init(*core);
    }
}

/// A part may raise a core.
void SpiritAnimalNewMainWindow::OnCoreUp(EventArgs* args) {
    using namespace GameMessage;
    auto* raised = As<ReplyArgs<GameMessage_GCGodBeastLevelUpRET>>(args);
    if (!raised) return;
    // As with feeding, the reply names the beast if it can, and the one on show stands in
    // otherwise.
    Ref<GodBeast> grown = raised->msg.has_info() ? Roster().GetGodBeast(raised->msg.info().guid()) : beast;
    int slot = raised->msg.corelvlupslot() - 1;
    const GodbeastCoreTableData* core = grown && grown->godBeastMain ? CoreRow(*grown, slot) : nullptr;
    if (Ref<CoreUpgrading> made = core ? CoreUpgrading::Create() : nullptr) {
        Tell(made, "CoreUpgrading");
        // The level comes from the roster and not from the reply, so the roster must already hold
        // the new one.
        made->Init(*core, CoreLevel(*grown, slot));
    }
}

void SpiritAnimalNewMainWindow::Tell(const Ref<Component>& made, const char* called) {
    // The former pop-up is disposed of before the reference to it is replaced, or it would stay on
    // the page with nothing to close it but a tap.
    if (news) news->Dispose();
    UIManager::Instance()->CloseEnforceWindow(EnforceWindowPage::PopWarningWindow);  // an older word would hide it
    news = made;
    made->name = called;
    AddChild(made);
    made->MakeFullScreen();
}

void SpiritAnimalNewMainWindow::QuickRefresh() {
    // The beast is looked up again by its guid, since the roster may hold another object for it
    // now. If it is gone, the roster's first takes its place, and one without its table rows
    // leaves the page at "none".
    Ref<GodBeast> still = beast ? Roster().GetGodBeast(beast->GetGUID()) : nullptr;
    if (!still && !Roster().GetGodBeastList().empty()) still = Roster().GetGodBeastList().front();
    if (still && !IsKnown(*still)) still = nullptr;
    beast = still;
    // This needs the new `beast`, because it marks the entry that is selected.
    FillList();
    // If the beast is still the same, its guid matches and the model does not step in anew.
    if (beast) model->Show(*beast);
    Pages("beast")->SetPage(beast ? "some" : "none");
    // With no beast this still closes the open panels, and Redraw then returns at once.
    Look(View::Rest);
    Redraw();
}

}  // namespace Orvane
