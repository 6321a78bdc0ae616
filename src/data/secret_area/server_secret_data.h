#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

namespace google::protobuf {
template <typename T>
class RepeatedPtrField;
}

namespace Orvane {

class MessageDispatcher;
struct SecretareaHalidomAndCurseTableData;
struct SecretareaMapResTableData;
namespace GameMessage {
class GameMessage_GCSecretAreaInfoRET;
class HalidomData;
}  // namespace GameMessage
using HalidomRecords = google::protobuf::RepeatedPtrField<GameMessage::HalidomData>;

/// A halidom that somebody has.
struct ServerHalidomData {
    const SecretareaHalidomAndCurseTableData* rawData = nullptr;  ///< always there
    int level = 0, exp = 0;

    /// None when no row has its id: the place of an empty slot.
    static std::optional<ServerHalidomData> Of(const GameMessage::HalidomData& record);
    bool Is(const ServerHalidomData& other) const { return rawData == other.rawData; }
};

/// What copies of one halidom, bought or drawn, have brought.
struct HalidomProcessRes {
    int id = 0;
    bool isUp = false, isNew = false;
    int moneyAdd = 0;  ///< gold, for copies that teach nothing any more
    int expAdd = 0;
    int startLevel = 0, startExp = 0, endLevel = 0, endExp = 0;
    ServerHalidomData data;  ///< as it is now
};

/// What the player has reached in the secret area, and the halidoms that he takes there.
class ServerSecretData {
public:
    static void Register(MessageDispatcher& dispatcher);
    ServerSecretData();

    static void RequireData();
    void InitDataFromServer(const GameMessage::GameMessage_GCSecretAreaInfoRET& reply);
    void UpdateEquipedHalidom(const HalidomRecords& box);
    void UpdateHalidomBag(const HalidomRecords& list);
    void AddHalidomToBag(const GameMessage::HalidomData& record);
    /// Copies that were drawn or bought: each record is the halidom as that copy left it.
    std::vector<HalidomProcessRes> UpdateLuckyDrawHaliDom(const HalidomRecords& copies);

    const ServerHalidomData* GetHalidomInBag(int id) const;
    bool halidomInBag(int id) const { return GetHalidomInBag(id) != nullptr; }

    // Levels count from 1 as difficulties, from 0 in lists.
    bool LevelIsLock(int diff) const { return difficulty < diff - 1; }
    bool ChallengeIsLock(int diff) const { return difficulty < diff; }
    /// The race is run today.
    static bool ChallengeTimeIsUp(int limitId);
    const SecretareaMapResTableData* GetMapId(int level) const;
    std::vector<const SecretareaHalidomAndCurseTableData*> GetCurseList(int level) const;

    std::vector<std::optional<ServerHalidomData>> equipedHalidomList;  ///< by slot
    std::vector<ServerHalidomData> halidomBag;
    int difficulty = 0;  ///< the highest that was cleared
    int MapId = 0;       ///< of the way that the player is on
    int secretarea_battle_moneyid;
    std::vector<const SecretareaHalidomAndCurseTableData*> curseList;  ///< of the season, without row: none
    std::vector<int> mapList;                                          ///< by level

private:
    void RefreshEquipHalidom(const ServerHalidomData& now);
    int classes[3];  ///< levels that add a curse
};

/// A way has ended: nobody is hurt or out exploring any more.
void ForgetSecretWounds();

/// "Attack +5%" and so on, a line for each, of a halidom at a level; empty when no row has it.
std::string GetHalidomAttr(int property, int level);

}  // namespace Orvane
