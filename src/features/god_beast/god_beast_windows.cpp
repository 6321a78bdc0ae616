/*
 * Ties the god beast feature to the UI at start-up: component classes to their package resources,
 * then four windows to their page ids. It also sets the hook through which combined materials are
 * shown as a reward.
 */
#include "god_beast/god_beast_windows.h"

#include "data/god_beast/god_beast_replies.h"
#include "god_beast/core_news.h"
#include "god_beast/god_beast_window.h"
#include "god_beast/material_synthesis.h"
#include "god_beast/old_god_beast_window.h"
#include "toolkit/package.h"
#include "ui/ui_manager.h"
#include "widgets/item_icons.h"
#include "widgets/reward_windows.h"

namespace Orvane {

void RegisterGodBeastWindows(UIManager& ui) {
    // Panes fetched as SynthesisCom rely on this binding, since the class has to match the
    // resource that the package builds.
    Package::Bind<SynthesisCom>("ui://NewGodBeastWindow/Synthesis");
    Package::Bind<CoreUnlock>("ui://NewGodBeastWindow/CoreUnlock");
    Package::Bind<CoreUpgrading>("ui://NewGodBeastWindow/CoreUpgrading");
    Package::Bind<ItemIcon>("ui://NewGodBeastWindow/Cost");
    ui.Register<SpiritAnimalNewMainWindow>(WindowPage::SpiritAnimalMainWindow);
    ui.Register<SpiritAnimalOldMainWindow>(WindowPage::SpiritAnimalOldMainWindow);
    ui.Register<SpiritAnimalSynthesisWindow>(EnforceWindowPage::SpiritAnimalSynthesisWindow);
    ui.Register<SpiritSynthesisWindow>(EnforceWindowPage::SpiritSynthesisWindow);
    showCombinedMaterial = [](const GameMessage::rewardsInfo& made) { Rewards::Show(made); };
}

}  // namespace Orvane
