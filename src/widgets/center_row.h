#pragma once

#include <initializer_list>

namespace Orvane {

class Component;
class List;

/// A row that doesn't fill its room stands in the middle; more than one are about as long.
void CenterRow(List& list, float left, float room);
/// The room is the list's own place in the layout.
void CenterRow(List& list);

/// What is read as one line, by its names: all that shows stands side by side, in the middle of the room. Texts become as wide as their
/// words, all else keeps its size.
void CenterLine(const Component& parent, std::initializer_list<const char*> parts, float left, float room, float space = 6);
/// The same, from the left on.
void LineUp(const Component& parent, std::initializer_list<const char*> parts, float left, float room, float space = 6);

}  // namespace Orvane
