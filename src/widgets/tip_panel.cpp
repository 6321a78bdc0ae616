/*
 * Lays a tip over what was tapped and closes it again. ShowOver ties it to the window found above
 * the tapped thing; OnUpdate watches that window, and OnTap spares taps on buttons. Both end in
 * Dispose, which gives back the packages that Begin took.
 */
#include "widgets/tip_panel.h"

#include "toolkit/button.h"
#include "toolkit/stage.h"
#include "ui/ui_manager.h"
#include "ui/ui_packages.h"

namespace Orvane {
namespace {

/// The pictures of whatever a unit can have.
constexpr const char* packages[] = {"UIRes/HeroIcon", "UIRes/EquipIcon", "UIRes/SkillIcon", "UIRes/GodBeastIcon"};

}  // namespace

void TipPanel::Begin() {
    began = true;
    for (const char* package : packages) UIPackages::Add(package);
    On(UIEvent::Click).Add(EventCallback(this, &TipPanel::OnTap));
    WantUpdate();
}

void TipPanel::ShowOver(Object& from) {
    constexpr int popups = 1000;
    int order = popups;
    window = nullptr;
    for (Object* at = &from; at; at = at->Parent()) {
        auto* tip = dynamic_cast<TipPanel*>(at);
        auto* owner = dynamic_cast<Window*>(at);
        if (tip && !tip->began) tip = nullptr;  // a window's content, and that window's concern
        if (!tip && !owner) continue;
        // A tip opened from a tip takes over its window. If the climb finds neither, window stays
        // unset and OnUpdate never closes the tip.
        window = tip ? tip->window : WeakRef<Window>(owner);
        order = at->SortingOrder();
        break;
    }
    SetSortingOrder(order);
    Stage::Root()->AddChild(this);
    MakeFullScreen();
}

bool TipPanel::OnTop() const {
    auto* ui = UIManager::Instance();
    Window* top = ui ? ui->GetCurTopWindow() : nullptr;
    return !top || top == window.Get();
}

void TipPanel::OnUpdate() {
    if (window.WasSet() && !(window && window.Get()->OnStage() && window.Get()->Visible())) Dispose();
}

void TipPanel::OnTap(EventContext& context) {
    for (Object* at = context.initiator.Get(); at && at != this; at = at->Parent())
        if (dynamic_cast<Button*>(at)) return;
    Dispose();
}

void TipPanel::Dispose() {
    if (IsDisposed()) return;
    // Removal can drop the last other reference, and the object is still needed until the packages
    // are returned.
    Ref<TipPanel> keep = this;
    OnClose();
    Component::Dispose();
    if (began)
        for (const char* package : packages) UIPackages::Remove(package);
}

}  // namespace Orvane
