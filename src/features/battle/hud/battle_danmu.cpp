#include "battle/hud/battle_danmu.h"

#include "battle/flow/mod_battle.h"
#include "data/level/level_table.h"
#include "data/server_data.h"
#include "widgets/danmu.h"

namespace Orvane {

BattleDanmu::BattleDanmu(Component& content) {
    ModBattle* battle = ModBattle::Current();
    const LevelStoryData* story = battle ? Tables::Get<LevelDataSet>().GetStoryDataByLevel(battle->ConfigId()) : nullptr;
    storyId = story ? story->id : 0;
    Ref<Object> button = content.Get("danmuButton");
    button->SetVisible(storyId != 0);
    if (!storyId) return;
    button->SetClick([] { EventSystem::Instance()->PostEvent(MessageDefine::OpenBattleSendDanmu); });
    events.On(MessageDefine::OpenBattleSendDanmu, [this](EventArgs*) { ServerData<DanmuManager>().OpenSendWindow(storyId, 0); });
    for (auto event : {MessageDefine::OnFightEnd, MessageDefine::EnableDanmu}) events.On(event, [this](EventArgs*) { Show(); });
    for (auto event : {MessageDefine::OnBattleEndMsg, MessageDefine::OnSelfLeaveBattle})
        events.On(event, [](EventArgs*) { ServerData<DanmuManager>().Close(); });
}

/// The first wave begins with its count-down, which tells when it is over.
void BattleDanmu::OnFirstRound() {
    if (ModBattle* battle = ModBattle::Current(); battle && battle->CurStage() > 1) Show();
}

void BattleDanmu::Show() {
    if (storyId) ServerData<DanmuManager>().Show(DanmuType::Battle, storyId, 0);
}

}  // namespace Orvane
