#pragma once

#include <algorithm>
#include <optional>
#include <utility>

namespace Orvane {

/// Finds places for small pictures on a large one, row by row.
class Rows {
public:
    Rows() = default;
    Rows(int width, int height) : width(width), height(height) {}

    /// Left and top. None when it is full.
    std::optional<std::pair<int, int>> Place(int itsWidth, int itsHeight) {
        bool fits = x + itsWidth <= width;
        int left = fits ? x : 0, top = fits ? y : y + rowHeight;
        if (itsWidth > width || top + itsHeight > height) return std::nullopt;
        rowHeight = fits ? std::max(rowHeight, itsHeight) : itsHeight;
        x = left + itsWidth, y = top;
        return std::pair(left, top);
    }

private:
    int width = 0, height = 0, x = 0, y = 0, rowHeight = 0;
};

}  // namespace Orvane
