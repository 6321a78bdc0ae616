#pragma once

#include <map>
#include <string>

#include "toolkit/component.h"

namespace Orvane {

class SmartResWindow;
struct LevelChapterData;
struct LevelInfoData;

/// The levels of a chapter at one difficulty, with their stars and boxes. Each chapter has a map of its own.
class LevelMap {
public:
    LevelMap(SmartResWindow& frame, Ref<Component> pane);

    void Show(const LevelChapterData& chapter, int difficulty);
    /// As the server holds it now.
    void Refresh();
    /// The one after this level; none after the last.
    const LevelInfoData* After(int level) const;
    static void Enter(const LevelInfoData& level);

    int selectLevel = -1;  ///< whose fight was prepared last

private:
    void RefreshLevels();
    void RefreshBoxes();
    void RefreshStars();
    void OnLevel(size_t place);
    void OnStarBox(int place);
    void ShowPassBox(const LevelInfoData& level) const;

    SmartResWindow& frame;  ///< keeps the maps' packages
    Ref<Component> pane;
    const LevelChapterData* chapter = nullptr;
    int difficulty = 1, getStarCount = 0;
    std::map<std::string, Ref<Component>> chapterLevelDict;  ///< maps by their package
    Ref<Component> map;
};

}  // namespace Orvane
