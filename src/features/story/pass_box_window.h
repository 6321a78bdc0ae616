/*
 * Declares the popup for a chapter's box and the arguments it reads: which chapter, difficulty,
 * drop box and level.
 */
#pragma once

#include "ui/smart_res_window.h"

namespace Orvane {

struct LevelChapterData;

struct PassBoxShowWindowArgs final : EventArgs {
    // Borrowed, so the row must outlive these arguments. While it is null, SetData fills nothing.
    const LevelChapterData* chapterData = nullptr;
    int difficulty = 0;  ///< from 0
    // Looked up in the drop box list; an unknown id leaves the window unfilled.
    int dropId = 0;
    int level = 0;  ///< that opens it
    PassBoxShowWindowArgs() = default;
    PassBoxShowWindowArgs(const LevelChapterData& chapter, int difficulty, int dropId, int level = 0)
        : chapterData(&chapter), difficulty(difficulty), dropId(dropId), level(level) {}
};

/// What waits in a box of the story's map.
class PassBoxShowWindow final : public EnforceWindow {
public:
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::PassBoxShowWindow; }
    void SetData(EventArgs* args) override;

protected:
    void OnInit() override;
    void OnShown() override { OpenAnim(); }

private:
    void ShowHero(int card);
};

}  // namespace Orvane
