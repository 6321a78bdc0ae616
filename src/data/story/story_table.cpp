/*
 * Binds the story rows and groups the lines by dialog, so that GetStoryData finds a whole dialog
 * with one look-up.
 */
#include "data/story/story_table.h"

#include "data/table_binding.h"

namespace Orvane {

TABLE_FIELDS(StoryData, id, dialogId, align, x, y, character, characterAniIn, spineAni, frame, text, textAniIn, textAniOut, voice, align1,
             x1, y1, character1, align2, x2, y2, character2)
TABLE_FIELDS(StoryCharacter, id, spine, pic, faceLeft, scale, name, frame)
TABLE_SET(StoryDataSet)

std::vector<StoryData::DialogTarget> StoryData::DialogTargets() const {
    std::vector<DialogTarget> targets;
    // Character 0 means nobody, so the result holds none, one or two figures.
    if (character1) targets.push_back({align1, x1, y1, character1});
    if (character2) targets.push_back({align2, x2, y2, character2});
    return targets;
}

void StoryDataSet::OnLoadFinished() {
    // Keeps the file's order within a dialog. The pointers lead into storyList, which must not
    // grow afterwards.
    for (const StoryData& line : storyList) storyDict[line.dialogId].push_back(&line);
}

const StoryDataSet::Lines* StoryDataSet::GetStoryData(int dialogId) const {
    auto found = storyDict.find(dialogId);
    return found == storyDict.end() ? nullptr : &found->second;
}

}  // namespace Orvane
