#pragma once

#include "data/room/room_list_args.h"
#include "engine/event_system.h"
#include "protocol/room.pb.h"

namespace Orvane {

struct TeamIndexTableData;
struct TeamRoomTableData;

enum class RoomInfoState { Create = 0, Change = 1 };

/// A new room, with a choice to begin with, or other rules for the player's own.
struct CreatePreRoomArgs final : EventArgs {
    const TeamRoomTableData* roomData = nullptr;
    const TeamIndexTableData* teamIndex = nullptr;
    RoomInfoState state = RoomInfoState::Create;
};

struct ReceivePreRoomInvitationWindowArgs final : EventArgs {
    GameMessage::GameMessage_GCPreRoomBeInvitedRET msg;
    explicit ReceivePreRoomInvitationWindowArgs(GameMessage::GameMessage_GCPreRoomBeInvitedRET msg = {}) : msg(std::move(msg)) {}
};

struct PreRoomPlayerMenuWindowArgs final : EventArgs {
    int64_t guid;
    explicit PreRoomPlayerMenuWindowArgs(int64_t guid = 0) : guid(guid) {}
};

enum class InvitaState { Normal = 10000, Invited = 10001, Rejected = 10002 };

/// OnPreRoomRejectRefreshRET: what became of an invitation.
struct PreRoomRejectRefreshArgs final : EventArgs {
    InvitaState type;
    int64_t guid;
    explicit PreRoomRejectRefreshArgs(InvitaState type = InvitaState::Normal, int64_t guid = 0) : type(type), guid(guid) {}
};

}  // namespace Orvane
