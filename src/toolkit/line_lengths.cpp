/*
 * Keeps the lengths of a list's lines as differences from a usual length, and sums these in a
 * binary indexed tree. `SetLength` updates the tree, `Start` adds up the differences before a
 * line, and `At` walks down the tree to find the line at a place. `SetUsual` forgets all
 * differences when the length or gap changes.
 */
#include "toolkit/line_lengths.h"

#include <algorithm>
#include <bit>
#include <utility>

namespace Orvane {

void LineLengths::SetUsual(float length, float newGap) {
    if (usual == length && gap == newGap) return;
    usual = length;
    gap = newGap;
    differences.clear();
    sums.clear();
}

void LineLengths::SetCount(int lines) {
    // What stood behind the end is unknown when the list grows again.
    for (int line = lines; line < std::min(count, static_cast<int>(differences.size())); ++line) SetLength(line, static_cast<float>(usual));
    count = lines;
}

void LineLengths::SetLength(int line, float length) {
    auto difference = static_cast<float>(length - usual);
    auto place = static_cast<size_t>(line);
    if (place >= differences.size()) {
        // Behind the tree's end each line counts as usual, so a list of equal lines needs no
        // memory.
        if (difference == 0) return;
        // The tree grows by doubling: the new half's sums are their own, but for the last, which holds all.
        size_t wanted = std::max<size_t>(std::bit_ceil(static_cast<size_t>(std::max(count, line + 1))), 64);
        double all = sums.empty() ? 0 : sums.back();
        differences.resize(wanted);
        for (size_t size = sums.size(); size < wanted; size = std::max<size_t>(size * 2, 1)) {
            sums.resize(std::max<size_t>(size * 2, 1));
            sums.back() = all;
        }
    }
    double change = difference - std::exchange(differences[place], difference);
    if (change == 0) return;
    for (size_t node = place + 1; node <= sums.size(); node += node & -node) sums[node - 1] += change;
}

float LineLengths::Length(int line) const {
    auto place = static_cast<size_t>(line);
    return static_cast<float>(usual + (place < differences.size() ? differences[place] : 0));
}

double LineLengths::DifferencesBefore(int line) const {
    double sum = 0;
    for (size_t node = std::min(static_cast<size_t>(line), sums.size()); node > 0; node &= node - 1) sum += sums[node - 1];
    return sum;
}

float LineLengths::Start(int line) const {
    return static_cast<float>(line * (usual + gap) + DifferencesBefore(line));
}

int LineLengths::At(float place) const {
    if (count == 0 || usual + gap <= 0) return 0;
    // Down the tree, as long as whole parts of the list lie before the place.
    double before = 0;
    size_t line = 0;
    for (size_t step = sums.size(); step > 0; step /= 2) {
        size_t next = line + step;
        if (next > sums.size()) continue;
        double start = static_cast<double>(next) * (usual + gap) + before + sums[next - 1];
        if (start > place) continue;
        line = next;
        before += sums[next - 1];
    }
    if (line == sums.size()) line = static_cast<size_t>(std::max((place - before) / (usual + gap), static_cast<double>(line)));
    return std::min(static_cast<int>(line), count - 1);
}

}  // namespace Orvane
