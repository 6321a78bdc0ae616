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

    const int score = result.score(), change = score - result.oldscore();
    Pages("type")->SetPage(result.succeed() != 0 ? "lose" : result.oldduan() != result.duan() ? "Promote" : "get");
    Get("levelicon")->SetIcon(UITool::GetDuanIcon(grade->classicon));
    Get("levelName")->SetText(Describe(grade->classname));
    auto bar = Get<ProgressBar>("expBar");
    bar->SetMax(grade->classend - grade->classstart + 1);
    bar->SetValue(score - grade->classstart);
    Get("Fraction/numFraction")->SetText(std::to_string(result.oldscore()));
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
