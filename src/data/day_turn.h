#pragma once

#include <cstdint>

namespace Orvane {

/// Notices, for whoever shows what a day brings, that another one has begun: at midnight, when other things open, and at five,
/// when limits begin anew.
class DayTurn {
public:
    /// Since it was made, or asked last.
    bool HasCome();

private:
    static int64_t Count();
    int64_t known = Count();
};

}  // namespace Orvane
