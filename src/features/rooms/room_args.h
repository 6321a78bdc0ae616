#pragma once

#include "data/room/room_list_args.h"
#include "engine/event_system.h"
#include "protocol/room.pb.h"

namespace Orvane {

struct TeamIndexTableData;
struct TeamRoomTableData;

/// A new room, with a choice to begin with, or other rules for the player's own.
struct CreatePreRoomArgs final : EventArgs {
    const TeamRoomTableData* roomData = nullptr;
    const TeamIndexTableData* teamIndex = nullptr;
    bool change = false;
};

struct ReceivePreRoomInvitationWindowArgs final : EventArgs {
    const GameMessage::GameMessage_GCPreRoomBeInvitedRET msg;
    explicit ReceivePreRoomInvitationWindowArgs(const GameMessage::GameMessage_GCPreRoomBeInvitedRET& msg) : msg(msg) {}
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
    PreRoomRejectRefreshArgs(InvitaState type, int64_t guid) : type(type), guid(guid) {}
};

}  // namespace Orvane
