#pragma once

#include "toolkit/button.h"

namespace Orvane {

class List;
class SharedChoice;
struct PreRoomMember;

/// A member of a team's room: head, and whether he leads.
class PreRoomPlayerIcon final : public Button {
public:
    void Init(const PreRoomMember& member);
};

/// Those who choose their heroes together, and who is ready. Names come from the room that they gathered in.
void ShowRoomPlayers(List& list, const SharedChoice& choice);

}  // namespace Orvane
