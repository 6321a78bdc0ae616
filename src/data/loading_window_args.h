#pragma once

#include "engine/event_system.h"

namespace Orvane {

/// The steps of the questions that fill the client's copy of the player's state after a login.
enum class ServerDataType {
    ServerDataStart = 0,
    HeroData = 1,
    SceneData = 2,
    ChapterData = 3,
    TeamData = 4,
    BagData = 5,
    SecretAreaData = 6,
    MissionData = 7,
    AnnouncementData = 8,
    ActivityData = 9,
    GuildData = 10,
    HeroCollection = 11,
    HeroSkinData = 12,
    MounthCardData = 13,
    GiftShopData = 14,
    AccumulateRechargeData = 15,
    ServerDataMax = 16,
    BuffData = 17,
};

enum class LoadingBattleStateEnum { LoadingStart = 1, LoadBackground = 2, LoadUI = 3, LoadAvatar = 4, LoadEnd = 5 };

/// How far the loading has come, for the loading screen.
struct LoadingWindowArgs final : EventArgs {
    enum class LoadinProcessType { ProcessType_Battle = 0, ProcessType_Login = 1 };
    LoadinProcessType processType = LoadinProcessType::ProcessType_Battle;
    LoadingBattleStateEnum loadingState = LoadingBattleStateEnum::LoadingStart;
    ServerDataType fetchServerDataState = ServerDataType::ServerDataStart;

    LoadingWindowArgs() = default;
    explicit LoadingWindowArgs(LoadingBattleStateEnum state) : loadingState(state) {}
    explicit LoadingWindowArgs(ServerDataType state) : processType(LoadinProcessType::ProcessType_Login), fetchServerDataState(state) {}
};

}  // namespace Orvane
