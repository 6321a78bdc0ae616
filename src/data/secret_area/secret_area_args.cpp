/*
 * Lists the player's own units of a room by place, and names the fields of the secret area's
 * arguments for scripts.
 */
#include "data/secret_area/secret_area_args.h"

#include "data/own_guid.h"
#include "engine/script/class.h"
#include "engine/script/message_record.h"
#include "protocol/battle.pb.h"

namespace Orvane {

std::vector<int64_t> OwnUnits(const GameMessage::GameMessage_RCStartSecretAreaRoomRET& room) {
    constexpr int places = 6;
    std::vector<int64_t> units(places);
    // Places count from 1 in the message: 1 goes to index 0, 6 to index 5. Units of others or
    // outside this range are skipped.
    for (const auto& unit : room.battleinit().heros())
        if (unit.owner() == OwnGuid() && unit.pos() >= 1 && unit.pos() <= places)
            units[static_cast<size_t>(unit.pos()) - 1] = unit.ownerheroguid();
    return units;
}

SCRIPT_ARGS(SecretSelectRoad, select)
SCRIPT_ARGS(SecretAreaShopInfoArgs, shopinfo)
SCRIPT_ARGS(LuckDrawRETAgs, rewards, type, count)
SCRIPT_ARGS(SecretAreaBuyHalidomArgs, itemid, newindex)
SCRIPT_ARGS(SecretAreaRoomData, msg_StartSecretAreaLogic, msgStartRoom, isSelectMap, curOriginSecretRoomid, showBarExit)
SCRIPT_ARGS(HalidomBagWindowArgs, serverId, remainTime)

}  // namespace Orvane
