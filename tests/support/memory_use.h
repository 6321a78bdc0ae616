#pragma once

#include <unistd.h>

#include <fstream>

namespace Orvane {

inline double MegabytesInUse() {
    long whole = 0, resident = 0;
    std::ifstream("/proc/self/statm") >> whole >> resident;
    return static_cast<double>(resident) * static_cast<double>(sysconf(_SC_PAGESIZE)) / 1e6;
}

}  // namespace Orvane
