#include "arena/level_promote_window.h"

#include <fmt/format.h>

#include "data/arena/arena_tables.h"
#include "data/server_data.h"
#include "engine/game_engine.h"
#include "media/audio_manager.h"
#include "platform/log.h"
#include "protocol/arena.pb.h"
#include "toolkit/progress_bar.h"
#include "ui/fight_end.h"
#include "ui/ui_tool.h"
#include "widgets/center_row.h"
#include "widgets/words.h"

namespace Orvane {
namespace {

struct Standing {
    int score, grade;
};

/// Where the player stood before the fight. Servers may leave it out; then it follows from what a victory brings.
Standing Before(const GameMessage::GameMessage_GCPVCFightResultRET& result, const PVCClassTableData& grade) {
    if (result.has_oldscore() && result.has_oldduan()) return {result.oldscore(), result.oldduan()};
    if (result.succeed() != 0) return {result.score(), grade.id};
    const PVCClassTableData* lower = Tables::Get<PVCClassDataSet>().GetPVPData(grade.id - 1);
    if (lower && result.score() - lower->scorewin <= lower->classend) return {result.score() - lower->scorewin, lower->id};
    return {result.score() - grade.scorewin, grade.id};
}

}  // namespace

void PVCLevelPromoteWindow::OnInit() {
    for (const char* package : {"UIRes/UserHeadIcon", "UIRes/ArenaWindow"}) AddPackage(package);
    Build("UIRes/SettlementWindow", "PVCLevelPromote");
    if (ContentPane()) ContentPane()->SetClick(Named(&PVCLevelPromoteWindow::OnCloseWindow, "OnCloseWindow"));
}

void PVCLevelPromoteWindow::SetData(EventArgs* args) {
    InitBackwardCallEventStack();
    AddBackwardCallEventStack(Delegate<>(this, &PVCLevelPromoteWindow::OnCloseWindow));
    auto* given = As<ReplyArgs<GameMessage::GameMessage_GCPVCFightResultRET>>(args);
    if (!given) return OnCloseWindow();
    const auto& result = given->msg;
    if (auto* audio = AudioManager::Instance()) audio->PlayUIEffectVoic("getIntegral");
    const auto& grades = Tables::Get<PVCClassDataSet>();
    const PVCClassTableData* grade = grades.GetPVPData(result.duan());
    if (!grade) return LogSystem::Error("invalid duan ={}", result.duan());

    const Standing before = Before(result, *grade);
    const int score = result.score(), change = score - before.score;
    Pages("type")->SetPage(result.succeed() != 0 ? "lose" : before.grade != grade->id ? "Promote" : "get");
    Get("levelicon")->SetIcon(UITool::GetDuanIcon(grade->classicon));
    Get("levelName")->SetText(Describe(grade->classname));
    auto bar = Get<ProgressBar>("expBar");
    bar->SetMax(grade->classend - grade->classstart + 1);
    bar->SetValue(score - grade->classstart);
    Get("Fraction/numFraction")->SetText(std::to_string(before.score));
    Get("Fraction/numAddFraction")->SetText(change ? fmt::format("{:+}", change) : "");
    const PVCClassTableData* next = grades.NextOfScore(score);
    const char* state = next && next->id != grade->id ? "normal" : "max";
    Pages("state")->SetPage(state);
    auto lines = Get<Component>("Fraction");
    lines->GetController("state")->SetPage(state);
    CenterLine(*lines, {"words", "numFraction", "numAddFraction"}, 30, 540);
    if (!next) return;
    Get("Fraction/level")->SetText(Describe(next->classname));
    Get("Fraction/numNeedFraction")->SetText(std::to_string(std::max(next->classstart - score, 0)));
    CenterLine(*lines, {"numNeedFraction", "points", "level"}, 0, 600);
}

/// From the battlefield it leads back.
void PVCLevelPromoteWindow::OnCloseWindow() {
    if (GameEngine::IsInBattle())
        EventSystem::Instance()->PostEvent(
            MessageDefine::TransmitMod, std::make_shared<EventModTransmitArgs>(ModType::MainCity, std::make_shared<StoryFightEndArgs>()));
    CloseSelf();
}

}  // namespace Orvane
