/*
 * Draws one chapter's levels on a map layout and handles taps on levels, star boxes and pass
 * boxes. Show picks the chapter and its layout, which is loaded once and then kept, and Refresh
 * redraws from the server's data. RefreshLevels has to run before RefreshStars, because it counts
 * the stars that the bar and the star boxes are measured by. Star boxes are listed from the
 * highest threshold down, so their positions are turned round both when drawn and when tapped.
 */
#include "story/level_map.h"

#include <algorithm>

#include "data/level/server_scene_data.h"
#include "data/localized_data_tool.h"
#include "data/server_data.h"
#include "data/server_data_manager.h"
#include "data/team/team_args.h"
#include "story/locks.h"
#include "story/pass_box_window.h"
#include "story/scenes.h"
#include "toolkit/button.h"
#include "toolkit/list.h"
#include "toolkit/package.h"
#include "toolkit/progress_bar.h"
#include "ui/ui_manager.h"
#include "widgets/reward_windows.h"

namespace Orvane {
namespace {

constexpr int starsOfLevel = 3, expLevel = 7;
enum BoxState { Closed, Ready, Claimed };

/// "levelButton1", "levelButton2" ... as far as the map has them.
std::vector<Ref<Component>> Numbered(const Component& map, const std::string& name) {
    // The count of those found gives the next number, so the search ends at the first gap: with 1,
    // 2 and 4 only two are returned.
    std::vector<Ref<Component>> found;
    while (Ref<Component> next = map.Find<Component>(name + std::to_string(found.size() + 1))) found.push_back(next);
    return found;
}

}  // namespace

LevelMap::LevelMap(SmartResWindow& frame, Ref<Component> given) : frame(frame), pane(std::move(given)) {
    auto boxes = pane->Get<List>("starBox");
    boxes->OnClickItem([this, boxes](EventContext& context) { OnStarBox(boxes->ChildIndex(context.item.Get())); });
}

// Keeps a pointer to the chapter, which must therefore outlive its use here.
void LevelMap::Show(const LevelChapterData& shown, int tier) {
    chapter = &shown;
    difficulty = tier;
    // A reference into the dictionary, so filling layout below also stores it for the next time.
    // References into a std::map stay valid when others are added.
    Ref<Component>& layout = chapterLevelDict[shown.levelwindow];
    if (!layout) {
        frame.AddPackage("UIRes/" + shown.levelwindow);
        layout = dynamic_cast<Component*>(Package::CreateObject(shown.levelwindow, shown.levelwindow).Get());
        // An empty component stands in for a layout that can't be made; it has no buttons, and the
        // code below needs no null check.
        if (!layout) layout = MakeRef<Component>();
        pane->Get<Component>("levelComponent")->AddChild(layout);
        auto buttons = Numbered(*layout, "levelButton");
        // The handler keeps the button's place, not a level, because one layout may serve several
        // difficulties. OnLevel looks up the level when tapped.
        for (size_t place = 0; place < buttons.size(); ++place) buttons[place]->SetClick([this, place](EventContext&) { OnLevel(place); });
    }
    map = layout;
    for (const auto& [name, other] : chapterLevelDict) other->SetVisible(other == map);
    Refresh();
}

void LevelMap::Refresh() {
    // The three steps below use the level list without asking again whether it exists, so this
    // check has to stay in front of them.
    if (!chapter || !Table().GetChapterLevelList(chapter->id, difficulty)) return;
    RefreshLevels();
    RefreshStars();
    RefreshBoxes();
}

void LevelMap::RefreshLevels() {
    const auto& levels = *Table().GetChapterLevelList(chapter->id, difficulty);
    auto buttons = Numbered(*map, "levelButton");
    size_t finished = 0;
    getStarCount = 0;
    for (size_t i = 0; i < buttons.size(); ++i) {
        Component& button = *buttons[i];
        // Buttons beyond the chapter's last level get null and are hidden.
        const LevelInfoData* level = i < levels.size() ? levels[i] : nullptr;
        bool won = level && Scenes().LevelIsFinish(level->id, storyWin);
        int stars = level ? Scenes().LevelStarCount(level->id) : 0;
        finished += won ? 1 : 0;
        getStarCount += stars;
        button.SetVisible(level != nullptr);
        // 0 is won, 1 the next to fight, 2 still to come. With the first two levels won, finished
        // is 2 when i is 2, so the third button gets 1 and the fourth gets 2.
        button.GetController("state")->SetIndex(won ? 0 : i == finished ? 1 : 2);
        // The chapter's last level is marked as its boss.
        button.GetController("boss")->SetIndex(level && i + 1 == levels.size() ? 1 : 0);
        button.Get("number")->SetText(std::to_string(i + 1));
        button.Get("name")->SetText(level ? LocalizedDataTool::GetString(level->Name) : "");
        if (auto star = map->Find<Component>(std::to_string(i + 1) + "_star")) {
            star->SetVisible(won);
            star->GetController("star")->SetIndex(stars);
        }
        if (Ref<Object> exp = i + 1 == expLevel ? map->Find<Object>("exp") : nullptr) {
            exp->SetVisible(level != nullptr);
            // Stays grey until its level has all three stars.
            exp->SetGrayed(stars < starsOfLevel);
        }
    }
}

void LevelMap::RefreshStars() {
    int most = starsOfLevel * static_cast<int>(Table().GetChapterLevelList(chapter->id, difficulty)->size());
    // Whole percent, rounded down: 15 stars of 8 levels are 1500 / 24 = 62. A chapter without
    // levels gives 0 instead of a division by zero.
    pane->Get<ProgressBar>("starBar")->SetValue(most ? getStarCount * 100 / most : 0);
    pane->Get("allStar")->SetText("x" + std::to_string(getStarCount));
    auto boxes = pane->Get<List>("starBox");
    const ChapterStarData* row = Table().GetChapterStarData(chapter->id, difficulty);
    const ChapterStarReward* claimed = Scenes().GetChapterReward(chapter->id, difficulty);
    if (!row) return boxes->RemoveChildrenToPool();
    auto thresholds = row->StarList();
    boxes->Fill(thresholds.size(), [&](Component& box, int fromTheEnd) {
        // With thresholds 8, 16 and 24 the first box shown has place 2 and needs 24.
        int place = static_cast<int>(thresholds.size()) - 1 - fromTheEnd, needed = thresholds[static_cast<size_t>(place)];
        box.Get("starNum")->SetText(std::to_string(needed));
        // Too few stars come first, then the server's record; a missing record counts as nothing
        // claimed.
        box.GetController("state")->SetIndex(getStarCount < needed ? Closed : claimed && claimed->Get(place) ? Claimed : Ready);
    });
}

// Turns the position back into the threshold's place, so box 0 of 3 is place 2. A position outside
// the list, such as -1 for an item not found, is ignored.
void LevelMap::OnStarBox(int shown) {
    const ChapterStarData* row = Table().GetChapterStarData(chapter->id, difficulty);
    int boxes = row ? static_cast<int>(row->StarList().size()) : 0;
    if (shown < 0 || shown >= boxes) return;
    auto place = static_cast<size_t>(boxes - 1 - shown);
    const ChapterStarReward* claimed = Scenes().GetChapterReward(chapter->id, difficulty);
    bool ready = getStarCount >= row->StarList()[place] && !(claimed && claimed->Get(static_cast<int>(place)));
    // The server counts boxes from 1, the lists here from 0. A box that can't be claimed shows its
    // contents instead, if it has any.
    if (ready) return ServerSceneData::ClaimStarBox(row->id, static_cast<int>(place) + 1);
    if (int reward = row->RewardList()[place]) Rewards::ShowBox(reward);
}

/// The level that comes last has the first box. One that nobody has seen yet shows itself.
void LevelMap::RefreshBoxes() {
    // A copy, because it is reversed below and the table's own order must stay.
    auto levels = *Table().GetChapterLevelList(chapter->id, difficulty);
    auto& memory = ServerDataManager::Instance()->userClientData;
    auto boxes = Numbered(*map, "passBox");
    std::ranges::reverse(levels);
    size_t used = 0;
    bool previewed = false;
    for (const LevelInfoData* level : levels) {
        // Levels without a box use up none of the map's. If levels 3, 6 and 9 have one, "passBox1"
        // goes to 9 and "passBox2" to 6; once the map's boxes run out, earlier levels get none.
        if (!level->passbox || used == boxes.size()) continue;
        Component& box = *boxes[used++];
        int state = Scenes().BoxState(level->id);
        box.SetVisible(state != Claimed);
        box.GetController("state")->SetIndex(state == Ready ? Ready : Closed);
        box.SetClick([this, level](EventContext&) {
            // Asked again at the tap, so the answer doesn't depend on the state when the box was
            // drawn.
            if (Scenes().BoxIsReady(level->id)) ServerSceneData::ClaimBox(level->id);
            else ShowPassBox(*level);
        });
        bool hidden = std::ranges::find(chapter->noshowbox, level->id) != chapter->noshowbox.end();
        // At most one box opens by itself in a refresh, and only if it is closed, not listed in
        // noshowbox and not seen before.
        if (previewed || state != Closed || hidden || memory.GetViewBox(level->id)) continue;
        previewed = true;
        // Remembered before the window opens, so another refresh doesn't show it again.
        memory.UpdateViewBox(level->id);
        ShowPassBox(*level);
    }
    for (; used < boxes.size(); ++used) boxes[used]->SetVisible(false);
}

void LevelMap::ShowPassBox(const LevelInfoData& level) const {
    // The window's arguments count difficulties from 0, this class from 1.
    UIManager::Instance()->OpenEnforceWindow(EnforceWindowPage::PassBoxShowWindow,
                                             std::make_shared<PassBoxShowWindowArgs>(*chapter, difficulty - 1, level.passbox, level.id));
}

void LevelMap::OnLevel(size_t place) {
    const auto* levels = chapter ? Table().GetChapterLevelList(chapter->id, difficulty) : nullptr;
    // WarnIfLocked comes last, as it needs a valid place and also tells the player why a level is
    // closed.
    if (!levels || place >= levels->size() || WarnIfLocked(*(*levels)[place])) return;
    selectLevel = (*levels)[place]->id;
    Enter(*(*levels)[place]);
}

// Looks only in the current chapter at the current difficulty; a level not found there gives null,
// like the last one.
const LevelInfoData* LevelMap::After(int level) const {
    const auto* levels = chapter ? Table().GetChapterLevelList(chapter->id, difficulty) : nullptr;
    if (!levels) return nullptr;
    auto found = std::ranges::find(*levels, level, &LevelInfoData::id);
    return found == levels->end() || found + 1 == levels->end() ? nullptr : found[1];
}

void LevelMap::Enter(const LevelInfoData& level) {
    UIManager::Instance()->GoToPage(WindowPage::NormalPVETeamWindow, std::make_shared<TeamPageArgs>(level.id));
}

}  // namespace Orvane
