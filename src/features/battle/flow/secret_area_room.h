#pragma once

#include <memory>
#include <string>

#include "battle/field/avatar.h"
#include "data/secret_area/secret_area_args.h"

namespace Orvane {

class ModBattle;
class ServerEquipData;

/// One room of a way through the secret area: what stands in it, which windows it opens, and whether the way ends there. If
/// somebody has to be beaten, that is an ordinary battle. The next room is another module.
class SecretAreaRoom {
public:
    using Start = GameMessage::GameMessage_RCStartSecretAreaRoomRET;

    SecretAreaRoom(ModBattle& battle, const Start& start);
    ~SecretAreaRoom();
    SecretAreaRoom(const SecretAreaRoom&) = delete;
    SecretAreaRoom& operator=(const SecretAreaRoom&) = delete;

    /// What the room looks and sounds like; none in rooms that have a level.
    const SecretareaMapInfoTableData* Scene() const { return IsBattleRoom() ? nullptr : row; }
    bool IsBattleRoom() const { return row && row->IsBattle(); }
    bool IsLords() const { return row && row->roomtype == GameMessage::SECRETAREA_TYPE_ENEMY_BOSS; }
    /// The way has come to its end: from here on its result is the way out.
    bool IsOver() const { return isOver; }
    bool HasBegun() const { return logic != nullptr; }
    bool IsFighting() const { return logic && IsBattleRoom() && !fought; }
    /// What comes next comes by itself: the room's beginning, its roads, or the next room.
    bool OnlyListens() const { return !logic || leadsOn || (allReady && !selectsRoad); }
    /// Its end will be told. Whoever comes back after a fight hears nothing of it but the result.
    bool ShowsFight() const;
    /// The result may be that of this room.
    bool Awaits(const GameMessage::GameMessage_GCSecretAreaFightResultRET& message) const;
    /// The way leads on before the fight's result has come.
    bool MissesResult(const Start& next) const;
    /// What the player carries, by slot.
    std::vector<int> Items() const;

    /// Once the room has loaded.
    void RegistEvent();

private:
    // Its course.
    void OnStartLogic(EventArgs* args);
    // False when nothing and nobody waits there.
    bool OpenByKind(const std::shared_ptr<SecretAreaRoomData>& data);
    bool OpenShop();
    void OnStartSelectRoad(EventArgs* args);
    void ShowQuickMap();
    void LeavesFight();
    void ShowFightResult(EventArgs* args);
    std::shared_ptr<SecretAreaRoomData> Data() const;

    // Who and what stands there.
    bool LoadSecretNPCAvatar(int hero);
    void OpenSelectPage();
    void OpenBox();
    void ShutBox();
    void ShowOpenBox(EventArgs* args);
    void ComfirmBox(EventArgs* args);
    void ShowChangeHeroes(EventArgs* args);
    void ShowAllHeroesRecover(EventArgs* args);
    Routine WaitShowSelectItem();
    static void ShowReward(int item, int64_t amount);
    static Routine ShowRewards(GameMessage::rewardsInfo rewards);

    ModBattle& battle;
    const std::shared_ptr<Start> start;  ///< shared with the room's windows
    std::shared_ptr<GameMessage::GameMessage_RCStartSecretAreaLogicRET> logic;
    std::shared_ptr<SecretAreaStartItem> startItems;
    const SecretareaMapInfoTableData* row;
    WeakRef<Avatar> figure;
    Ref<ServerEquipData> found;  ///< in the box
    bool selectsRoad = false, fought = false, isOver = false;
    bool isJudged = false;    ///< the fight's result has come
    bool allReady = false;    ///< nobody has anything left to do here
    bool leadsOn = false;     ///< the road is chosen
    bool triedAgain = false;  ///< to open the box
    int countDown = 0;        ///< the engine's number for the one that this room started
    RoutineHandle gifts;
    EventScope events;
};

}  // namespace Orvane
