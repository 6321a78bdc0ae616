#pragma once

namespace Orvane {

struct LevelChapterData;
struct LevelInfoData;

/// True for what is still locked, after the player has read what it waits for.
bool WarnIfLocked(const LevelInfoData& level);
bool WarnIfLocked(const LevelChapterData& chapter);

}  // namespace Orvane
