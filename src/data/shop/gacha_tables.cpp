/*
 * Decides when a summoning pool is open or new, and draws music and comments for the summoning.
 * The times come as text and are read afresh on each call through TimeOf. The draws look only at
 * rows of the group that is asked for.
 */
#include "data/shop/gacha_tables.h"

#include <algorithm>
#include <optional>
#include <stdexcept>

#include "data/localized_data_tool.h"
#include "data/table_binding.h"
#include "platform/log.h"
#include "platform/random.h"

namespace Orvane {

TABLE_FIELDS(GachaPoolManager, id, name_des, showperform, gachatype, priority, pic, background, showHero, showHeroStar, rarityshow, type,
             heropic, namepic, explain, extrapic, briefIntroduction, starttime, endtime, weekopen, openitem1, openitem2, oncecostid,
             oncecostnum, oncepool, repeatedlytime, repeatedlycostid, Repeatedlycostnum, Repeatedlypool, isfirstshot, firstshotpool,
             musicpoolid)
TABLE_FIELDS(GachaMusic, id, name_des, musicpool, music, musictime, Musicpic, musicweight)
TABLE_FIELDS(GachaMusicComment, id, commenttype, comment_des)
TABLE_SET(GachaDataSet)

namespace {

// Empty and unreadable text both give none, and only the second is logged. A caller that must tell
// them apart has to look at the text itself.
std::optional<TimeDataTool::Moment> TimeOf(const std::string& text) {
    if (text.empty()) return std::nullopt;
    try {
        return TimeDataTool::TransfromStr(text);
    } catch (const std::invalid_argument& e) {
        LogSystem::Error("a summoning pool has no such time: {0}", e.what());
        return std::nullopt;
    }
}

}  // namespace

bool GachaPoolManager::IsOpenAt(TimeDataTool::Moment now) const {
    auto start = TimeOf(starttime), end = TimeOf(endtime);
    // Both ends belong to the period, and a side without a time is unlimited. The weekday must fit
    // as well.
    return (!start || *start <= now) && (!end || now <= *end) &&
           (weekopen.empty() || std::ranges::find(weekopen, TimeDataTool::GetDayOfWeek(now)) != weekopen.end());
}

bool GachaPoolManager::IsNewAt(TimeDataTool::Moment now, TimeDataTool::Moment lastLook) const {
    auto start = TimeOf(starttime), end = TimeOf(endtime);
    // An empty end never closes the pool here, but an end that can't be read counts as over,
    // whereas IsOpenAt ignores it.
    bool isOver = end ? *end < now : !endtime.empty();
    return start && *start <= now && !isOver && lastLook < *start;
}

const GachaMusic* GachaDataSet::GetRandomMusic(int group) const {
    int sum = 0;
    for (const GachaMusic& music : GachaMusicList)
        if (music.musicpool == group) sum += music.musicweight;
    int rest = Random::Int(0, sum);
    // With weights 2 and 3, a draw of 0 or 1 gives the first piece and 2 to 4 the second. A piece
    // of weight 0 can't bring the rest below zero, so it is passed over.
    for (const GachaMusic& music : GachaMusicList)
        if (music.musicpool == group && (rest -= music.musicweight) < 0) return &music;
    return nullptr;
}

std::string GachaDataSet::GetRandomComment(int group) const {
    std::vector<int> lines;
    for (const GachaMusicComment& line : GachaMusicCommentList)
        if (line.commenttype == group) lines.push_back(line.comment_des);
    return lines.empty() ? "" : LocalizedDataTool::GetString(Random::OneOf(lines));
}

std::string GachaDataSet::GetRandomComment() const {
    return GetRandomComment(Random::Int(1, 4));
}

}  // namespace Orvane
