#pragma once

#include <span>
#include <string>

namespace Orvane {

class SmartResWindow;

/// The faces that players write with, as letters.
std::span<const char32_t> ChatEmoji();
std::string EmojiUrl(char32_t emoji);
/// From now on texts show them as pictures, here and wherever players' words are read.
void AddEmojiPackages(SmartResWindow& window);

}  // namespace Orvane
