#pragma once

#include <memory>
#include <utility>
#include <vector>

#include "data/common_args.h"
#include "data/secret_area/secret_area_tables.h"
#include "data/secret_area/server_secret_data.h"
#include "data/server_data.h"
#include "protocol/secret_area.pb.h"

// What the secret area's events bring, and what its windows are opened with.
//
//   OnSecretAreaInfoRET            none            the player's record has come
//   OnSecretAreaEquipHalidomRET    none            other halidoms are worn
//   OnSecretAreaLuckDrawRET        LuckDrawRETAgs
//   OnBuySecretAreaTimesRET        IntArg          entries left
//   OnStartSecretRoomLogic         ReplyArgs       of GameMessage_RCStartSecretAreaLogicRET: a room begins
//   OnStartSelectRoad              ReplyArgs       of GameMessage_RCStartSelectRoadRET: its roads are open
//   OnSelectRoadRET                SecretSelectRoad
//   OnSecretAreaBattleEndRET       SecretAreaFightResult
//   OnSecretAreaReadyRET           SecretAreaLogicReady
//   OnSecretAreaBoxUpdata          HalidomBoxUpdate
//   OnUpdateSecretAreaEvent        SecretAreaEvent; OnUpdateSecretAreaEventShowRward with an IntArg follows
//   OnUpdateSecretAreaEventNewEvent IntArg         the event that follows
//   OnUpdateSecretAreaAllRecoverHero ReplyArgs     of GameMessage_RCSecretAreaHealRET
//   OnUpdateSecretAreaChangeHero   SecretAreaChangeHero
//   OnSecretAreaOpenBox            SecretAreaOpenBox
//   OnSecretAreaComfirmBox         SecretAreaComfirmBox
//   OnSecretAreaStartItem          SecretAreaStartItem
//   OnSecretAreaSelectItem         SecretAreaAreaSelectItem
//   OnSecretAreaRefreshShopRET     SecretAreaShopInfoArgs
//   OnSecretAreaBuyHalidomRET      SecretAreaBuyHalidomArgs
//
// Windows of a room get a SecretAreaRoomData: SecretAreaPrepareRoomWindow, TeamMemberWindow, BarWindow, DialogRoomWindow,
// ExploreDialogRoomWindow, ExploreRoomWindow, RestRoomWindow, SecretAreaRestRoomiTeamSelectionWindow, BlessWindow. The others:
//
//   SecretAreaMapWindow            SecretAreaMapWindowArgs
//   SecretAreaShopWindow           SecretAreaShopWindowArgs
//   DrawBattleItemWindow           SecretAreaStartItem
//   HalidomBagWindow               HalidomBagWindowArgs; none outside of a way
//   HalidomRewardWindow            HalidomRewardArgs
//   SecretAreaMultiTeamSelectionWindow  ReplyArgs of GameMessage_GCEnterMultiSecretAreaRET

namespace Orvane {

using SecretAreaFightResult = ReplyArgs<GameMessage::GameMessage_GCSecretAreaFightResultRET>;
using SecretAreaLogicReady = ReplyArgs<GameMessage::GameMessage_RCSecretAreaLogicReadyRET>;
using SecretAreaChangeHero = ReplyArgs<GameMessage::GameMessage_RCSecretAreaChangeHeroRET>;
using SecretAreaEvent = ReplyArgs<GameMessage::GameMessage_RCSecretEvenRET>;
using SecretAreaOpenBox = ReplyArgs<GameMessage::GameMessage_RCSecretAreaOpenBoxRET>;
using SecretAreaComfirmBox = ReplyArgs<GameMessage::GameMessage_RCSecretAreaConfirmEquipRET>;
using SecretAreaStartItem = ReplyArgs<GameMessage::GameMessage_RCSecretAreaStartItemRET>;
using SecretAreaAreaSelectItem = ReplyArgs<GameMessage::GameMessage_RCSecretAreaSelectItemRET>;
using HalidomBoxUpdate = ReplyArgs<GameMessage::GameMessage_RCHalidomBoxUpdateRET>;

/// The road that was chosen: the room it leads to.
struct SecretSelectRoad final : EventArgs {
    int select;
    explicit SecretSelectRoad(int select = 0) : select(select) {}
};

struct SecretAreaShopInfoArgs final : EventArgs {
    GameMessage::SecretAreaShopInfo shopinfo;
    explicit SecretAreaShopInfoArgs(GameMessage::SecretAreaShopInfo info = {}) : shopinfo(std::move(info)) {}
};

/// Either a thing for battles and the slot that it took, from 1, or a halidom.
struct SecretAreaBuyHalidomArgs final : EventArgs {
    int itemid = 0, newindex = 0;
    std::vector<HalidomProcessRes> process;
};

/// What a wheel gave: a kind of prize and how much of it, which is the sector.
struct LuckDrawRETAgs final : EventArgs {
    std::vector<HalidomProcessRes> process;
    GameMessage::rewardsInfo rewards;
    int type = 0, count = 0;
};

/// The room that the player is in, as its windows get it. They share the room's messages, and keep them up to date.
struct SecretAreaRoomData final : EventArgs {
    const SecretareaMapInfoTableData* secretData = nullptr;
    std::shared_ptr<GameMessage::GameMessage_RCStartSecretAreaLogicRET> msg_StartSecretAreaLogic;  ///< `countdown`: seconds left now
    std::shared_ptr<GameMessage::GameMessage_RCStartSecretAreaRoomRET> msgStartRoom;
    std::shared_ptr<SecretAreaStartItem> secretAreaStartItem;
    bool isSelectMap = false;  ///< its roads are open
    SelecetParams selecetParams;
    int curOriginSecretRoomid = 0;
    bool showBarExit = false;
};

struct SecretAreaShopWindowArgs final : EventArgs {
    int serverId = 0;
    GameMessage::SecretAreaShopInfo shopinfo;
    std::vector<int> itemList;  ///< what the player carries, by slot
    float remainTime = 0;
    SecretAreaShopWindowArgs() = default;
    SecretAreaShopWindowArgs(int serverId, GameMessage::SecretAreaShopInfo info, std::vector<int> items, float time)
        : serverId(serverId), shopinfo(std::move(info)), itemList(std::move(items)), remainTime(time) {}
};

struct SecretAreaMapWindowArgs final : EventArgs {
    std::shared_ptr<const GameMessage::GameMessage_RCStartSecretAreaRoomRET> msg;
    bool show = false;          ///< to look at only
    std::vector<int> nextList;  ///< where the roads lead; none while nobody chooses
    float remainTime = 0;
    SecretAreaMapWindowArgs() = default;
    SecretAreaMapWindowArgs(std::shared_ptr<const GameMessage::GameMessage_RCStartSecretAreaRoomRET> msg, bool show, std::vector<int> next,
                            float time)
        : msg(std::move(msg)), show(show), nextList(std::move(next)), remainTime(time) {}
};

/// For changing halidoms on the way; without it the change goes to the game server.
struct HalidomBagWindowArgs final : EventArgs {
    int serverId = 0;
    float remainTime = 0;
    explicit HalidomBagWindowArgs(int serverId = 0, float remainTime = 0) : serverId(serverId), remainTime(remainTime) {}
};

/// What halidoms have learned.
struct HalidomRewardArgs final : EventArgs {
    std::vector<HalidomProcessRes> process;
    explicit HalidomRewardArgs(std::vector<HalidomProcessRes> process = {}) : process(std::move(process)) {}
};

/// The player's units in a room, by their places: leader and god beast first, then the heroes. 0 where nobody stands.
std::vector<int64_t> OwnUnits(const GameMessage::GameMessage_RCStartSecretAreaRoomRET& room);

}  // namespace Orvane
