#pragma once

#include <unistd.h>

#include <fstream>
#include <string>

namespace Orvane {

inline double MegabytesInUse() {
    long whole = 0, resident = 0;
    std::ifstream("/proc/self/statm") >> whole >> resident;
    return static_cast<double>(resident) * static_cast<double>(sysconf(_SC_PAGESIZE)) / 1e6;
}

/// How much more than before was in use at most while it ran.
template <class Run>
double MegabytesAtMost(Run run) {
    std::ofstream("/proc/self/clear_refs") << 5;
    double before = MegabytesInUse();
    run();
    std::ifstream status("/proc/self/status");
    for (std::string line; std::getline(status, line);)
        if (line.starts_with("VmHWM:")) return std::stod(line.substr(6)) * 1024 / 1e6 - before;
    return -1;
}

}  // namespace Orvane
