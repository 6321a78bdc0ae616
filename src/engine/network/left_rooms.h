#pragma once

#include <cstdint>
#include <set>

namespace google::protobuf {
class Message;
}

namespace Orvane {

/// The rooms that the player has left. What they still say, or say again, reaches nobody until he enters them anew.
class LeftRooms {
public:
    void Leave(int64_t room);
    /// Sees from what goes out where the player enters and leaves.
    void Follow(const google::protobuf::Message& request);
    bool Silence(const google::protobuf::Message& message) const { return rooms.contains(RoomOf(message)); }
    /// The room that a message names, or 0.
    static int64_t RoomOf(const google::protobuf::Message& message);
    /// Grows with each room that is entered: whatever a room says at its beginning may come once for each time.
    int Entered() const { return entered; }

private:
    std::set<int64_t> rooms;
    int entered = 0;
};

}  // namespace Orvane
