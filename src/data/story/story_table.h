#pragma once

#include "data/table.h"

namespace Orvane {

/// One line of a dialog. A line without a character is the narrator's.
struct StoryData {
    int id = 0;
    int dialogId = 0;
    int align = 0;     ///< where the speaker stands, 0 to 2
    int x = 0, y = 0;  ///< from there, or of the narrator's text
    int character = 0;
    int characterAniIn = 0;  ///< how the speaker enters
    std::string spineAni;    ///< animations one after the other, with commas; the last one goes on
    std::string frame;
    std::string text;
    int textAniIn = 0;   ///< 0 at once, 1 fades in, 2 letter by letter
    int textAniOut = 0;  ///< 1 fades out before the next line
    std::string voice;
    int align1 = 0, x1 = 0, y1 = 0, character1 = 0, align2 = 0, x2 = 0, y2 = 0, character2 = 0;

    struct DialogTarget {
        int align, x, y, character;
    };
    /// Who else is to be seen.
    std::vector<DialogTarget> DialogTargets() const;
};

struct StoryCharacter {
    int id = 0;
    std::string spine;  ///< a figure, or
    std::string pic;    ///< a large picture
    int faceLeft = 1;   ///< -1 mirrors it
    float scale = 1;
    std::string name, frame;
};

class StoryDataSet final : public TableSet {
public:
    static constexpr std::string_view file = "StoryData";

    void OnLoadFinished() override;
    using Lines = std::vector<const StoryData*>;
    /// A dialog's lines in their order; none when there is no such dialog.
    const Lines* GetStoryData(int dialogId) const;
    const StoryCharacter* GetStoryCharacter(int id) const { return storyCharList.Find(id); }

    Rows<StoryData> storyList{this, "storyList", &StoryData::id};
    Rows<StoryCharacter> storyCharList{this, "storyCharList", &StoryCharacter::id};

private:
    std::unordered_map<int, Lines> storyDict;
};

}  // namespace Orvane
