/*
 * Runs the older god beast page on top of the newer one's code, adding a synthesis pane that the
 * SynthesisState controller turns on and off. The base class does the setting up, drawing and
 * going back; the overrides here add the pane's part before or after it.
 */
#include "god_beast/old_god_beast_window.h"

#include "data/hero/server_hero_data.h"
#include "data/server_data.h"
#include "god_beast/material_synthesis.h"
#include "protocol/develop.pb.h"
#include "toolkit/controller.h"

namespace Orvane {

void SpiritAnimalOldMainWindow::OnInit() {
    AddPackage("UIRes/NewGodBeastWindow");  // most of what the two pages show
    Furnish("UIRes/SpiritAnimalMainWindow", false);
    Get("SynthesisEntranceButton")->SetClick([this](EventContext&) { Pages("SynthesisState")->SetPage("on"); });
    OnTap("SpiritAnimalSynthesis/closeButton", &SpiritAnimalOldMainWindow::OnBack, "OnReturnButton");
}

void SpiritAnimalOldMainWindow::InitData(EventArgs* args) {
    // The pane is closed before the base sets up its data, so a page left with it open starts on
    // the beast again.
    Pages("SynthesisState")->SetPage("off");
    SpiritAnimalNewMainWindow::InitData(args);
}

void SpiritAnimalOldMainWindow::Redraw() {
    SpiritAnimalNewMainWindow::Redraw();
    // Each redraw runs Init on both panes, so chosen counts return to 1.
    ShowBothSteps(*Get<Component>("SpiritAnimalSynthesis"));
}

void SpiritAnimalOldMainWindow::OnBack() {
    // The first step back only closes the pane; the next one leaves through the base class.
    if (Pages("SynthesisState")->Page() == "on") return Pages("SynthesisState")->SetPage("off");
    SpiritAnimalNewMainWindow::OnBack();
}

/// Here the beast's own level comes with the same answer as a part's.
void SpiritAnimalOldMainWindow::OnCoreUnlock(EventArgs* args) {
    using namespace GameMessage;
    auto* raised = As<ReplyArgs<GameMessage_GCGodBeastLevelUpRET>>(args);
    if (!raised) return;
    // An answer without beast info is taken to be about the beast on show.
    Ref<GodBeast> grown = raised->msg.has_info() ? ServerData<ServerHeroData>().GetGodBeast(raised->msg.info().guid()) : Beast();
    TellUnlocked(grown, raised->msg.unlockcoreslot());
}

}  // namespace Orvane
