/*
 * Sorts the rows of the music table into one map for pages and one for pop-ups once the table has
 * loaded; after that, a window's track is drawn from its row's list. The maps hold pointers into
 * windowMusicData, so its rows must stay in place as long as the maps are used.
 */
#include "ui/window_music.h"

#include <algorithm>

#include "data/table_binding.h"
#include "platform/log.h"
#include "platform/random.h"

namespace Orvane {

TABLE_FIELDS(WindowMusicData, id, windowName, music1, music2, music3)
TABLE_SET(WindowMusicDataSet)

void WindowMusicDataSet::OnLoadFinished() {
    for (WindowMusicData& row : windowMusicData) {
        for (const auto& track : {row.music1, row.music2, row.music3})
            if (!track.empty()) row.musicList.push_back(track);
        // Pages are tried first, so a name that both lists have, such as BattleEndWindow, counts
        // as a page. A later row with the same name replaces the earlier one.
        if (auto page = PageNamed(row.windowName); page != WindowPage::Null) {
            windowMusicDict[page] = &row;
        } else if (auto popup = EnforcePageNamed(row.windowName); popup != EnforceWindowPage::Null) {
            enforceWindowMusicDict[popup] = &row;
        } else {
            LogSystem::Error("the music table's row {0} names no window: {1}", row.id, row.windowName);
        }
    }
}

template <class Id>
std::string WindowMusicDataSet::OneOf(const std::map<Id, const WindowMusicData*>& rows, Id window) {
    auto row = rows.find(window);
    // A row with no track set answers like no row, and Random::OneOf gets a list with something in
    // it.
    if (row == rows.end() || row->second->musicList.empty()) return {};
    const auto& tracks = row->second->musicList;
    return Random::OneOf(tracks);
}

bool WindowMusicDataSet::IsMainCityMusic(const std::string& musicName) const {
    auto row = windowMusicDict.find(WindowPage::MainCityWindow);
    return row != windowMusicDict.end() && std::ranges::find(row->second->musicList, musicName) != row->second->musicList.end();
}

// The header's inline callers need these instances, as the template's body is visible only here.
template std::string WindowMusicDataSet::OneOf(const std::map<WindowPage, const WindowMusicData*>&, WindowPage);
template std::string WindowMusicDataSet::OneOf(const std::map<EnforceWindowPage, const WindowMusicData*>&, EnforceWindowPage);

}  // namespace Orvane
