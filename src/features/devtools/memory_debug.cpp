/*
 * Turns glibc's heap statistics and the script host's memory into six labelled lines in megabytes;
 * without glibc the heap figures are zero.
 */
#include "devtools/memory_debug.h"

#include <fmt/format.h>

#if defined(__GLIBC__)
#include <malloc.h>
#endif

#include <algorithm>

#include "engine/script/script_host.h"

namespace Orvane {
namespace {

struct Heap {
    double reserved = 0, allocated = 0, unused = 0;
};

Heap ReadHeap() {
#if defined(__GLIBC__)
    // hblkhd counts the blocks mapped on their own, which lie outside arena and uordblks, so both
    // sums add it.
    struct mallinfo2 info = mallinfo2();
    return {static_cast<double>(info.arena + info.hblkhd), static_cast<double>(info.uordblks + info.hblkhd),
            static_cast<double>(info.fordblks)};
#else
    return {};
#endif
}

}  // namespace

std::string MemoryFigures() {
    Heap heap = ReadHeap();
    double scripts = ScriptHost::Instance() ? static_cast<double>(ScriptHost::Instance()->Memory()) : 0;
    // The peak is the highest value seen at a call of this function; what happens between two
    // calls isn't noticed.
    static double mostScripts = 0;
    mostScripts = std::max(mostScripts, scripts);
    const std::pair<const char*, double> figures[] = {
        {"总内存：          ", heap.reserved}, {"已占用内存：      ", heap.allocated}, {"脚本以外占用：      ", heap.allocated - scripts},
        {"空闲中内存：      ", heap.unused},   {"脚本内存峰值：    ", mostScripts},    {"脚本内存：", scripts}};
    constexpr double megabyte = 1'000'000;
    std::string lines;
    for (const auto& [label, bytes] : figures) lines += fmt::format("{}{:.3g}MB\n", label, bytes / megabyte);
    // Drops the newline after the last figure.
    lines.pop_back();
    return lines;
}

}  // namespace Orvane
