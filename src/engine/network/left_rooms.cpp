/*
 * Keeps the set of rooms whose messages are to be silenced, by watching the player's own requests.
 * Follow adds a room when a leave request goes out and removes it when the player enters or
 * re-enters. Silence then looks up the room that RoomOf finds in an incoming message. RoomOf works
 * through protobuf reflection, so it needs no list of message types.
 */
#include "engine/network/left_rooms.h"

#include <google/protobuf/message.h>

#include "protocol/battle.pb.h"
#include "protocol/room.pb.h"

namespace Orvane {

using namespace GameMessage;

int64_t LeftRooms::RoomOf(const google::protobuf::Message& message) {
    const auto* type = message.GetDescriptor();
    // The lookup uses the lowercased name, so a field matches however its capitals are written.
    const auto* room = type->FindFieldByLowercaseName("roomguid");
    // Only messages defined in the same .proto file as GameBattle_Init name their room with a
    // plain "guid"; in others that field isn't taken for a room.
    if (!room && type->file() == GameBattleMsg::GameBattle_Init::descriptor()->file()) room = type->FindFieldByLowercaseName("guid");
    // GetInt64 aborts on a repeated field or one of another type, hence the checks. An unset field
    // reads as its default value.
    return room && !room->is_repeated() && room->cpp_type() == room->CPPTYPE_INT64 ? message.GetReflection()->GetInt64(message, room) : 0;
}

void LeftRooms::Leave(int64_t room) {
    // 0 must stay out of the set: RoomOf returns it for messages that name no room, and Silence
    // would then drop every one of them.
    if (room > 0) rooms.insert(room);
}

void LeftRooms::Follow(const google::protobuf::Message& request) {
    const auto* type = request.GetDescriptor();
    if (type == GameMessage_CREnterRoom::descriptor() || type == GameMessage_CRReEnterRoom::descriptor()) {
        // Has to happen as the request goes out, so that the room is heard again from its first
        // answer on. Erasing a room that was never left does nothing.
        rooms.erase(RoomOf(request));
        // Counts each request to enter, also for a room that wasn't in the set.
        ++entered;
    } else if (auto* leave = dynamic_cast<const GameMessage_CRLeaveRoom*>(&request);
               leave && !leave->isclientbattle() && !leave->isactivequit()) {
        Leave(leave->roomguid());  // whoever gives up may still wait for the end
    }
}

}  // namespace Orvane
