#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/network/message_dispatcher.h"

namespace Orvane::GameMessage {
class GameMessage_GCAttrRefresh;
class GameMessage_CGGetBuffListRET;
class buffInfo;
class summonerInfo;
}  // namespace Orvane::GameMessage

namespace Orvane {

enum class BattleSpeedType { BattleSpeed_1 = 1, BattleSpeed_2 = 2, BattleSpeed_Max = 3 };

/// Where the currencies stand among the item ids.
namespace CurrencyId {
inline constexpr int Exp = 11000000, Stamina = 12000000, Currency1 = 13000000, Currency2 = 14000000, Gold = 15000000;
}

/// The client's copy of the player's record. The server sends it at login, and then what has changed.
class ServerPlayerData {
public:
    ServerPlayerData();
    ~ServerPlayerData();

    /// None until the first login.
    const GameMessage::summonerInfo* Record() const { return playerData.get(); }
    bool Exists() const { return playerData != nullptr; }

    std::string Name() const;
    int64_t Guid() const;
    int Portrait() const;
    int PortraitFrame() const;
    int Level() const;
    int64_t GuildId() const;
    int64_t CreateTime() const;  ///< seconds
    bool IsInGuild() const { return GuildId() != 0; }
    int Checkpoint() const;
    bool IsReviewSwitch() const;
    int64_t AssistHero() const;  ///< the hero that friends may borrow
    /// Extensions of the hero bag and of the equipment bag that have been bought.
    void SetBagExtendTimes(std::optional<int> heroes, std::optional<int> equips);
    /// For features that learn a part of the record in an answer of their own.
    GameMessage::summonerInfo* Edit() { return playerData.get(); }
    int MaxStamina() const;
    int64_t GetCurrenyCount(int id) const;
    /// -1 before there is a record.
    int GetCurrenyBuyTimes(int id) const;

    void InitDataFromServer(const GameMessage::summonerInfo& record);
    void OnDataRefresh(const GameMessage::GameMessage_GCAttrRefresh& refresh);
    /// Stamina comes back by itself, a step a frame at most.
    void Update();

    /// Steps of the tutorial that the player has done.
    void SetNewBie(int id);
    bool CheckNewBie(int id) const;
    void UpdateNewBie(const std::vector<int>& ids);
    /// The story's step that the player has reached; it only grows.
    void SaveCheckpoint(int storyId);
    bool AchieveCheckpoint(int storyId) const { return Exists() && Checkpoint() >= storyId; }
    void AddFirstExchange(int chargeid);

    BattleSpeedType FightSpeed = BattleSpeedType::BattleSpeed_1;
    bool IsAuto = false;

    /// For whoever reports it to a publisher, and whoever reminds the player of it.
    std::function<void(int oldLevel, int newLevel)> levelUp;
    std::function<void()> staminaChanged;

private:
    std::unique_ptr<GameMessage::summonerInfo> playerData;
    int manual_overtime = 0, manual_overtime_num = 0;
};

/// The player's buffs that end by time or by use.
class ServerBuffData {
public:
    ServerBuffData();
    ~ServerBuffData();

    void RequireData();
    void InitBuffFromServer(const GameMessage::GameMessage_CGGetBuffListRET& reply);
    const std::vector<GameMessage::buffInfo>& Infos() const { return infos; }
    const GameMessage::buffInfo* GetBuffInfoByGUID(int64_t guid) const;
    const GameMessage::buffInfo* GetBuffInfoById(int id) const;

private:
    std::vector<GameMessage::buffInfo> infos;
};

}  // namespace Orvane
