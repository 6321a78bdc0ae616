/*
 * Builds the developers' panes above the game and ties them to the console, the recorder and the
 * frame loop. The constructor registers the commands, loads the package, and only then makes the
 * panels that look up their parts in it. After that Update runs each frame for the keys and the
 * memory figures, while Inspect is called from outside to record a unit and show it. The
 * destructor resets the recorder, disposes the panes and gives the package back.
 */
#include "devtools/dev_tools.h"

#include "data/hero/hero_tables.h"
#include "devtools/memory_debug.h"
#include "devtools/spine_check.h"
#include "engine/event_system.h"
#include "platform/clock.h"
#include "platform/log.h"
#include "toolkit/package.h"
#include "toolkit/stage.h"
#include "ui/ui_manager.h"
#include "ui/ui_packages.h"

namespace Orvane {
namespace {

constexpr const char* package = "UIRes/DevTools";
constexpr int overAll = 30000;

}  // namespace

DevTools::DevTools() {
    console.Add({"MergeSpineResFunc", {}, "", [](Console::Numbers) { MergeSpineResFunc(); }});
    UIPackages::Add(package);
    panes = dynamic_cast<Component*>(Package::CreateObject("DevTools", "DevTools").Get());
    // Without panes or a stage the constructor ends here: no panels are made and Update never
    // joins the frame loop, which is why Inspect tests attTestWindow and the destructor tests
    // panes.
    if (!panes || !Stage::Root()) return;
    panes->name = "DevTools";
    Stage::Root()->AddChild(panes);
    panes->SetSortingOrder(overAll);
    panes->MakeFullScreen();
    TestInfoManager::Instance().isUse = true;
    consolePanel = std::make_unique<ConsolePanel>(*panes->Get<Component>("console"), console);
    attTestWindow = std::make_unique<AttTestWindow>(*panes, TestInfoManager::Instance());
    BindTeams();
    // Joined last, because Update uses panes without a test.
    seat = FrameLoop::Join(FramePhase::Regular, 0, [this] { Update(); });
}

DevTools::~DevTools() {
    TestInfoManager::Instance() = {};  // its rows go with the tables
    if (panes) panes->Dispose();
    UIPackages::Remove(package);
}

void DevTools::Update() {
    if (Stage::KeyWentDown(Key::Q)) UIManager::Instance()->OpenEnforceWindow(EnforceWindowPage::DebugEnforceWindow);
    if (Stage::KeyWentDown(Key::Home)) {
        Ref<Object> teams = panes->Get("teams");
        teams->SetVisible(!teams->Visible());
        LogSystem::Debug("isOpenTeamEditor : {0}", teams->Visible());
    }
    constexpr double refreshSeconds = 1;
    Ref<Object> figures = panes->Get("figures");
    // The figures are renewed only while they're shown, and at most once a second: after 12.0, a
    // frame at 12.9 returns and one at 13.0 writes them again.
    if (!figures->Shown() || Clock::RealTime() - figuresAt < refreshSeconds) return;
    figuresAt = Clock::RealTime();
    figures->SetText(MemoryFigures());
}

/// For the windows that edit teams.
void DevTools::BindTeams() {
    Ref<Component> teams = panes->Get<Component>("teams");
    teams->SetVisible(false);
    // Each handler copies its team, so the four buttons post 1 to 4 and not the loop's last value.
    for (int team = 1; team <= 4; ++team)
        teams->Get("team" + std::to_string(team))->OnClick([team] {
            LogSystem::Debug("Change to team {0} : ", team);
            EventSystem::Instance()->PostEvent(MessageDefine::OnChangeMainTeam, std::make_shared<IntArg>(team));
        });
    teams->Get("submit")->OnClick([] {
        LogSystem::Debug("Submit");
        EventSystem::Instance()->PostEvent(MessageDefine::OnSubmitEditorTeam);
    });
}

void DevTools::Inspect(const HeroMainTableData* hero, const GameBattleMsg::BattleHeroInfo& unit, int beforeTimeLine) {
    if (!attTestWindow) return;
    TestInfoManager& checks = TestInfoManager::Instance();
    // Opens the panel again if it was closed. The values have to be recorded before Refresh, which
    // only reads them.
    checks.isShowMainWin = true;
    // Without a hero row only this step is skipped; the unit's values are still recorded.
    if (hero) checks.SetHeroMainTable(unit.id(), hero);
    checks.SetTestInfo(unit.id(), unit, unit, unit.bufflist(), beforeTimeLine);
    attTestWindow->Refresh();
}

}  // namespace Orvane
