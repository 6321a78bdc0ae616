#include <gtest/gtest.h>

#include "account/server_list.h"
#include "engine/script/script_host.h"
#include "support/world.h"
#include "ui/explain_windows.h"
#include "ui/help_window.h"
#include "ui/turning_wait_window.h"
#include "ui/ui_manager.h"
#include "ui/warning_window.h"

namespace Orvane {
namespace {

/// What a window is opened with when nobody says otherwise.
EventArgsPtr SampleArguments(EnforceWindowPage page) {
    switch (page) {
        case EnforceWindowPage::WarningWindow:
        case EnforceWindowPage::PopWarningWindow:
            return std::make_shared<WarningWindowArg>("Somebody has left a lantern at your door. It still burns, and there is a letter under it. Read it now?");
        case EnforceWindowPage::PropsConfirmationWindow: {
            auto args = std::make_shared<WarningContainIconWindowArg>();
            args->text = "The ferryman takes you over the lake.";
            args->icon = "gold";
            args->num = "250";
            return args;
        }
        case EnforceWindowPage::PromptWindow: return std::make_shared<PromptWindowArgs>("The bridge is open again.");
        case EnforceWindowPage::ExplainTipWindow: return std::make_shared<ExplainTipWindowArg>("HELP_COINS");
        case EnforceWindowPage::PicExplainWindow: return std::make_shared<PicExplainWindowArgs>(std::vector<std::string>{"4200000,Equip", "4200001,EquipUp"});
        case EnforceWindowPage::HelpWindow: return std::make_shared<HelpWindowArgs>("Hero");
        case EnforceWindowPage::TurningWaitWindow: return std::make_shared<TurningWaitWindowArg>(TurningStyle::ReconnectTurning);
        default: return nullptr;
    }
}

/// Windows join this by being registered.
TEST(Journey, EveryWindowOpensAndCloses) {
    World world("accounts.mira = {name='mira', password='lantern', guid=7, roles={}, recent={}, level=0, role={guid=8, charname='Mira', level=3, checkpoint=1000}}");
    ASSERT_TRUE(world.LogIn());
    world.Tap("beginButton");
    ASSERT_TRUE(world.InCity());
    UIManager& ui = *UIManager::Instance();
    for (EnforceWindowPage page : ui.RegisteredEnforces()) {
        std::string name = NameOf(page);
        if (!ScriptHost::HasModule("UI/EnforceWindow/" + name) && name.starts_with("PVP") && name != "PVPDuanWindow") continue;
        EnforceWindow* window = ui.OpenEnforceWindow(page, SampleArguments(page));
        ASSERT_TRUE(window) << name;
        ASSERT_TRUE(window->ContentPane()) << name;
        world.player.Wait(0.5f);
        world.player.Picture("window-" + name);
        ui.CloseEnforceWindow(window);
        world.player.Wait(0.1f);
        EXPECT_TRUE(ui.EnableDrag() || name == "PromptWindow") << name;
    }
    for (WindowPage page : ui.RegisteredPages()) {
        std::string name = NameOf(page);
        if (page == WindowPage::LoginWindow || (name.starts_with("PVP") && !ScriptHost::HasModule("UI/PageWindow/" + name))) continue;
        ASSERT_TRUE(ui.GoToPage(page)) << name;
        world.player.Wait(0.3f);
        world.player.Picture("window-" + name);
        if (page != WindowPage::MainCityWindow) ui.OpenBackWindowPage();
    }
    ASSERT_TRUE(ui.OpenLuaWindow("UI/LuaWindow/SginInWindow", {}));
    world.player.Wait(0.5f);
    world.player.Picture("window-SginInWindow");
    world.Tap("take");
    EXPECT_EQ(ui.GetCurTopWindow(), ui.GetCurPageWindow());
    for (const std::string& line : world.log.lines) ADD_FAILURE() << line;
}

}  // namespace
}  // namespace Orvane
