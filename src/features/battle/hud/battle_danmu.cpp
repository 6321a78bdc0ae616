#include "battle/hud/battle_danmu.h"

#include <algorithm>

#include "battle/flow/battle_mode.h"
#include "battle/flow/battle_starts.h"
#include "battle/flow/mod_battle.h"
#include "battle/hud/banners.h"
#include "data/level/level_table.h"
#include "data/server_data.h"
#include "toolkit/stage.h"
#include "widgets/danmu.h"

namespace Orvane {
namespace {

constexpr int openingLevel = -1;  ///< of the story's row for the opening battle, which other tests share

/// Whose comments pass over this battle; none for most.
const LevelStoryData* StoryOf(const ModBattle& battle) {
    const bool isTest = battle.mode.module == ModType::Battle_Test;
    if (isTest && CurTestBattle().isTestPlay) return nullptr;
    return Tables::Get<LevelDataSet>().GetStoryDataByLevel(isTest ? openingLevel : battle.ConfigId());
}

}  // namespace

BattleDanmu::BattleDanmu(Component& content) {
    ModBattle* battle = ModBattle::Current();
    const LevelStoryData* story = battle ? StoryOf(*battle) : nullptr;
    storyId = story ? story->id : 0;
    Ref<Object> button = content.Get("danmuButton");
    button->SetVisible(storyId != 0);
    if (!storyId) return;
    button->SetClick([] { EventSystem::Instance()->PostEvent(MessageDefine::OpenBattleSendDanmu); });
    events.On(MessageDefine::OpenBattleSendDanmu, [this](EventArgs*) { ServerData<DanmuManager>().OpenSendWindow(storyId, 0); });
    for (auto event : {MessageDefine::OnFightEnd, MessageDefine::OnNextStage, MessageDefine::EnableDanmu})
        events.On(event, [this](EventArgs*) { Show(); });
    for (auto event : {MessageDefine::OnBattleEndMsg, MessageDefine::OnSelfLeaveBattle})
        events.On(event, [](EventArgs*) { ServerData<DanmuManager>().Close(); });
}

/// A count-down tells itself when it is over; a first turn that came sooner has spared it.
void BattleDanmu::OnFirstRound() {
    auto countsDown = [](const auto& window) { return dynamic_cast<const CountDownWindow*>(window.Get()) != nullptr; };
    if (std::ranges::none_of(Stage::Root()->Children(), countsDown)) Show();
}

void BattleDanmu::Show() {
    if (storyId) ServerData<DanmuManager>().Show(DanmuType::Battle, storyId, 0);
}

}  // namespace Orvane
