/*
 * Draws one row for each player in the shared choice, taking readiness from the choice and name,
 * portrait and level from the room they gathered in.
 */
#include "widgets/room_players.h"

#include "data/room/server_pre_room_list.h"
#include "data/room/shared_choice.h"
#include "data/server_data.h"
#include "toolkit/list.h"
#include "widgets/player_head.h"

namespace Orvane {

void PreRoomPlayerIcon::Init(const PreRoomMember& member) {
    Get<IconPlayerHead>("playerIcon")->Init(member.portrait, member.level, member.portraitFrame);
    // The bool serves as page index: 1 for the leader, 0 for the others.
    GetController("type")->SetIndex(member.isMaster);
}

void ShowRoomPlayers(List& list, const SharedChoice& choice) {
    const auto& room = ServerData<ServerPreRoomList>().myRoom;
    if (!room) return list.RemoveChildrenToPool();  // nobody's name is known yet
    list.Fill(choice.Players(), [&](Component& row, const SharedChoice::Player& player) {
        const PreRoomMember* known = room->Find(player.guid);
        // A player the room doesn't know still gets a row, with default values.
        PreRoomMember member = known ? *known : PreRoomMember();
        // Whoever stands first in the choice leads, whatever the room's copy says. Addresses are
        // compared, so player must refer into that same list.
        member.isMaster = &player == &choice.Players().front();
        row.Get<PreRoomPlayerIcon>("playerIcon")->Init(member);
        row.Get("playerIcon")->SetTouchable(false);
        row.Get("playerName")->SetText(member.name);
        row.GetController("state")->SetPage(player.ready ? "prepared" : "noprepare");
    });
}

}  // namespace Orvane
