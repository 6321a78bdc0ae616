#pragma once

#include <map>
#include <string>
#include <vector>

#include "data/table.h"
#include "ui/window_pages.h"

namespace Orvane {

struct WindowMusicData {
    int id = 0;
    std::string windowName;  ///< of a page or a pop-up
    std::string music1, music2, music3;
    std::vector<std::string> musicList;  ///< those that are set
};

/// The music of each window: one track, or one of up to three.
class WindowMusicDataSet final : public TableSet {
public:
    static constexpr std::string_view file = "WindowMusicData";
    void OnLoadFinished() override;

    /// Empty when the window has none.
    std::string GetWindowMusicData(WindowPage window) const { return OneOf(windowMusicDict, window); }
    std::string GetWindowMusicData(EnforceWindowPage window) const { return OneOf(enforceWindowMusicDict, window); }
    bool IsMainCityMusic(const std::string& musicName) const;

    Rows<WindowMusicData> windowMusicData{this, "windowMusicData"};

private:
    template <class Id>
    static std::string OneOf(const std::map<Id, const WindowMusicData*>& rows, Id window);

    std::map<WindowPage, const WindowMusicData*> windowMusicDict;
    std::map<EnforceWindowPage, const WindowMusicData*> enforceWindowMusicDict;
};

}  // namespace Orvane
