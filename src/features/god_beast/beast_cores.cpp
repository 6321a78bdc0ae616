/*
 * Shows the god beast's cores and passive skills, and the details of the one selected. Show
 * refreshes the icon of the core in use and both lists; a click leads to ShowCore or ShowPassive,
 * and both fill the text through ShowSkill. The member shown ties them together: it holds the core
 * on view, which OnUse asks the server to select. Nothing here changes the beast itself; the
 * widgets follow its data at the next Show.
 */
#include "god_beast/beast_cores.h"

#include "data/god_beast/god_beast_tables.h"
#include "data/hero/hero_requests.h"
#include "data/localized_data_tool.h"
#include "data/skill/skill_table.h"
#include "god_beast/beast_tables.h"
#include "god_beast/god_beast_window.h"
#include "platform/log.h"
#include "toolkit/button.h"
#include "ui/ui_tool.h"
#include "widgets/skill_tips.h"
#include "widgets/words.h"

namespace Orvane {

BeastCores::BeastCores(SpiritAnimalNewMainWindow& page, Ref<List> newIcons, Ref<Component> pane)
    : page(page), icons(std::move(newIcons)), cores(pane->Get<List>("activeList")), passives(pane->Find<List>("passiveList")),
      detail(pane->Get<Component>("CoreList")) {
    icons->OnClickItem([this](EventContext&) { this->page.Look(SpiritAnimalNewMainWindow::View::Core); });
    cores->OnClickItem([this](EventContext& context) { ShowCore(cores->ChildIndex(context.item.Get())); });
    // The list may be absent, so it is tested before use. ShowPassive can do without the test
    // because only this handler calls it.
    if (passives) passives->OnClickItem([this](EventContext& context) { ShowPassive(passives->ChildIndex(context.item.Get())); });
    detail->Get("CoreButton")->SetClick([this](EventContext&) { OnUse(); });
}

void BeastCores::Show(const GodBeast& beast) {
    int used = CoreInUse(beast);
    // If the core in use has no row, the list gets no entry, which is why the callback may use the
    // row untested.
    icons->Fill(CoreRow(beast, used) ? 1 : 0, [&](Component& icon, int) {
        icon.Get("Icon")->SetIcon(UITool::GetGodBeastIcon(CoreRow(beast, used)->icon));
        icon.Get("Lv")->SetText(std::to_string(CoreLevel(beast, used)));
        icon.Get("lock")->SetVisible(CoreLevel(beast, used) <= 0);
    });
    cores->Fill(beast.godBeastMain->godbeastCore.size(), [&](Component& entry, int core) {
        const GodbeastCoreTableData* row = CoreRow(beast, core);
        // Level 0 means locked: the icon is grey, the lock shows, and the level is hidden.
        int level = CoreLevel(beast, core);
        entry.Get("Icon")->SetIcon(row ? UITool::GetGodBeastIcon(row->icon) : "");
        entry.Get("Icon")->SetGrayed(level <= 0);
        entry.Get("Lock")->SetVisible(level <= 0);
        entry.Get("LvGroup")->SetVisible(level > 0);
        entry.Get("Lv")->SetText(std::to_string(level));
        entry.Get("Inuse")->SetVisible(level > 0 && core == used);
        entry.GetController("puton")->SetIndex(core == used);
    });
    if (passives)
        passives->Fill(beast.godBeastMain->showSkillID, [](Component& entry, int id) {
            const ISkill* skill = FindSkill(id);
            entry.Get("Icon")->SetIcon(skill ? UITool::GetSkillIcon(skill->GetIcon()) : "");
            entry.Get("Lv")->SetText("∞");
        });
    // A refresh goes back to the core in use, even if the player was reading about another. In
    // other views the details wait for Open.
    if (page.CurrentView() == SpiritAnimalNewMainWindow::View::Core) ShowCore(used);
}

void BeastCores::Open() {
    if (const Ref<GodBeast>& beast = page.Beast()) ShowCore(CoreInUse(*beast));
}

void BeastCores::ShowCore(int core) {
    const Ref<GodBeast>& beast = page.Beast();
    const GodbeastCoreTableData* row = beast ? CoreRow(*beast, core) : nullptr;
    if (!row) return;
    // Scrolls back only when another core is chosen, so a refresh of the same one leaves the
    // reader's place alone.
    if (std::exchange(shown, core) != core) detail->Get<List>("CoreUpgrade/n9/ActiveList")->FromTop();
    cores->SetSelectedIndex(core);
    if (passives) passives->ClearSelection();
    const ISkill* skill = FindSkill(row->coreSkillID);
    // An unknown skill is logged but doesn't stop the rest: ShowSkill then empties the texts, and
    // the lock and button are still set.
    if (!skill) LogSystem::Error("the core {0} has an unknown skill {1}", row->id, row->coreSkillID);
    int level = CoreLevel(*beast, core);
    ShowSkill(skill, level);
    bool open = level > 0, used = open && core == CoreInUse(*beast);
    detail->GetController("skill")->SetPage("active");
    detail->GetController("lock")->SetPage(open ? "normal" : "lock");
    detail->Get("textlock")->SetText(LocalizedDataTool::GetStringWithFormat("GODBEASTCORELOCK", row->unLockLv));
    auto use = detail->Get<Button>("CoreButton");
    use->SetVisible(open);
    use->SetSelected(used);
    // The core in use keeps its button as a pressed mark that can't be clicked; a locked core has
    // no button at all.
    use->SetTouchable(!used);
}

void BeastCores::ShowPassive(int place) {
    const Ref<GodBeast>& beast = page.Beast();
    if (!beast || place < 0 || place >= static_cast<int>(beast->godBeastMain->showSkillID.size())) return;
    // With -1 OnUse sends nothing, and the next ShowCore counts as a change and scrolls to the
    // top.
    shown = -1;
    detail->Get<List>("CoreUpgrade/n9/ActiveList")->FromTop();
    passives->SetSelectedIndex(place);
    // Has to stay above the count of cores, a local of the same name that hides this list.
    cores->ClearSelection();
    // Behind the cores' levels the record may have those of the passive skills.
    int cores = static_cast<int>(beast->godBeastMain->godbeastCore.size());
    // With 3 cores, the passive skill at place 1 has its level at index 4.
    ShowSkill(FindSkill(beast->godBeastMain->showSkillID[static_cast<size_t>(place)]), CoreLevel(*beast, cores + place));
    detail->GetController("skill")->SetPage("passive");
    detail->GetController("lock")->SetPage("normal");
}

void BeastCores::ShowSkill(const ISkill* skill, int level) {
    auto words = detail->Get<Component>("CoreUpgrade");
    words->Get("CoreSkillIconInfoList/Icon")->SetIcon(skill ? UITool::GetSkillIcon(skill->GetIcon()) : "");
    words->Get("Name")->SetText(skill ? Describe(skill->GetName()) : "");
    words->Get("Describe")->SetText(skill ? Describe(skill->GetDes()) : "");
    auto lines = words->Get<List>("n9/ActiveList");
    // Without a skill the rows of the one before must go, or they would stand under an empty name.
    skill ? ShowSkillLevels(*lines, *skill, level) : lines->RemoveChildrenToPool();
}

void BeastCores::OnUse() {
    const Ref<GodBeast>& beast = page.Beast();
    // The server says when it has happened.
    detail->Get<Button>("CoreButton")->SetSelected(false);
    // Leaves out a passive skill, a locked core and the one already in use, so only a real change
    // is sent.
    if (beast && shown >= 0 && CoreLevel(*beast, shown) > 0 && shown != CoreInUse(*beast)) SendMsgSelectCore(shown, beast->GetGUID());
}

}  // namespace Orvane
