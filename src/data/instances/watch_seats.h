#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "data/instances/instance_tables.h"

namespace Orvane {

class MessageDispatcher;
struct Team;

/// The seats of those who only watch a class: open by a level, or for money. Who sits where is remembered on this device, as a
/// team whose heroes' places are the seats.
class WatchSeats {
public:
    enum class ExpStatus { EmptyOpen = 1, AbleOpen = 2, LevelClosed = 3, ResourcesClosed = 4 };
    struct Seat {
        const WatchPositionTableData* row;
        ExpStatus status;
    };

    static void Register(MessageDispatcher& dispatcher);
    static void Ask();
    /// Asks the server to open a seat; they count from 1.
    static void Open(int seat);

    const std::vector<Seat>& All() const { return seats; }
    /// None for one that the server doesn't know.
    const Seat* Find(int seat) const;
    /// Those that nobody can take, by the team's places, and why.
    std::map<int, std::string> Closed() const;

    static Team Audience(int instance);
    static void SaveAudience(int instance, const Team& watchers);
    /// Who learns: one for each open seat that is taken.
    std::vector<int64_t> Watching(int instance) const;

private:
    std::vector<Seat> seats;
};

}  // namespace Orvane
