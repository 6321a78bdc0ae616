#pragma once

#include <map>

#include "data/table.h"
#include "data/time_data_tool.h"

namespace Orvane {

/// A pool that heroes are summoned from.
struct GachaPoolManager {
    int id = 0, name_des = 0;
    int showperform = 0;  ///< 1: a movie plays before the result
    int gachatype = 0;    ///< GachaType
    int priority = 0;     ///< the order of the tabs
    std::string pic, background;
    int showHero = 0, showHeroStar = 0;
    int rarityshow = 0, type = 0;  ///< pages of the controllers "show" and "heroNumber"
    std::string heropic;
    std::vector<std::string> namepic;
    std::string explain;  ///< text key
    std::string extrapic;
    int briefIntroduction = 0;
    std::string starttime, endtime;  ///< empty without
    std::vector<int> weekopen;       ///< weekdays, 1 to 7; none for every day
    int openitem1 = 0, openitem2 = 0;
    int oncecostid = 0, oncecostnum = 0, oncepool = 0;
    int repeatedlytime = 0, repeatedlycostid = 0, Repeatedlycostnum = 0, Repeatedlypool = 0;
    int isfirstshot = 0, firstshotpool = 0, musicpoolid = 0;

    /// Whether a timed pool is open. An unreadable time counts as none.
    bool IsOpenAt(TimeDataTool::Moment now) const;
    /// Whether it opened since the player last looked. Only pools with a start and an end are ever new.
    bool IsNewAt(TimeDataTool::Moment now, TimeDataTool::Moment lastLook) const;
};

struct GachaMusic {
    int id = 0, name_des = 0, musicpool = 0;
    std::string music;
    int musictime = 0;
    std::string Musicpic;
    int musicweight = 0;
};

struct GachaMusicComment {
    int id = 0, commenttype = 0, comment_des = 0;
};

/// The server draws by three more lists of this file, which only it reads.
class GachaDataSet final : public TableSet {
public:
    static constexpr std::string_view file = "GachaData";

    Rows<GachaPoolManager> GachaPoolManagerList{this, "GachaPoolManagerList", &GachaPoolManager::id};
    Rows<GachaMusic> GachaMusicList{this, "GachaMusicList", &GachaMusic::id};
    Rows<GachaMusicComment> GachaMusicCommentList{this, "GachaMusicCommentList", &GachaMusicComment::id};

    /// A piece of music of the group, by weight; none when nothing there weighs anything.
    const GachaMusic* GetRandomMusic(int group) const;
    /// A line of the group, or "".
    std::string GetRandomComment(int group) const;
    std::string GetRandomComment() const;
};

}  // namespace Orvane
