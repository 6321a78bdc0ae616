/*
 * Makes the notice from its package and fills it from one row of the core table. A tap disposes of
 * it. Create also gives null when the package object is of another class.
 */
#include "god_beast/core_unlock.h"

#include "data/god_beast/god_beast_tables.h"
#include "toolkit/package.h"
#include "ui/ui_tool.h"
#include "widgets/words.h"

namespace Orvane {

Ref<CoreUnlock> CoreUnlock::Create() {
    return dynamic_cast<CoreUnlock*>(Package::CreateObject("NewGodBeastWindow", "CoreUnlock").Get());
}

void CoreUnlock::OnConstruct() {
    Get("TriggerComponent/n1")->SetClick([this](EventContext&) { Dispose(); });
}

void CoreUnlock::Init(const GodbeastCoreTableData& core) {
    Get("Name")->SetText(Describe(core.godbeastCoreName));
    Get("Describe")->SetText(Describe(core.godbeastCoreDes));
    Get("icon")->SetIcon(UITool::GetGodBeastIcon(core.icon));
}

}  // namespace Orvane
