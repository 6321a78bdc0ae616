/*
 * Pop-ups that tell of a core's opening or of its new level and dispose of themselves at a tap.
 * Create builds one from the package and Init fills it, with the name and icon set by the shared
 * Show.
 */
#include "god_beast/core_news.h"

#include "data/god_beast/god_beast_tables.h"
#include "toolkit/package.h"
#include "ui/ui_tool.h"
#include "widgets/words.h"

namespace Orvane {

void CoreNews::OnConstruct() {
    Get("TriggerComponent/n1")->SetClick([this](EventContext&) { Dispose(); });
}

void CoreNews::Show(const GodbeastCoreTableData& core) {
    Get("Name")->SetText(Describe(core.godbeastCoreName));
    Get("icon")->SetIcon(UITool::GetGodBeastIcon(core.icon));
}

Ref<CoreUnlock> CoreUnlock::Create() {
    return dynamic_cast<CoreUnlock*>(Package::CreateObject("NewGodBeastWindow", "CoreUnlock").Get());
}

void CoreUnlock::Init(const GodbeastCoreTableData& core) {
    Show(core);
    Get("Describe")->SetText(Describe(core.godbeastCoreDes));
}

Ref<CoreUpgrading> CoreUpgrading::Create() {
    return dynamic_cast<CoreUpgrading*>(Package::CreateObject("NewGodBeastWindow", "CoreUpgrading").Get());
}

void CoreUpgrading::Init(const GodbeastCoreTableData& core, int level) {
    Show(core);
    // The level passed in is the one already reached, so 3 reads as 2 to 3.
    Get("CurrentValue")->SetText(std::to_string(level - 1));
    Get("UpValue")->SetText(std::to_string(level));
}

}  // namespace Orvane
