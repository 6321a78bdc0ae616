#pragma once

namespace Orvane {

class List;

/// A single row that doesn't fill its room stands in the middle.
void CenterRow(List& list, float left, float room);
/// The room is the list's own place in the layout.
void CenterRow(List& list);

}  // namespace Orvane
