/*
 * Runs the page where the player picks a chapter, starts or continues its story, or chooses its
 * levels by difficulty. curChapterIndex is the state that the parts share: Refresh and
 * RecoverBackup settle it, and SelectIndex then shows either the story cover, page 0 of "type", or
 * the level map on the page of the difficulty. A newly opened chapter takes precedence over both.
 * The effects routines play the unlocking and the start of a story; unlocking and beginning mark
 * them as under way, and OnHide clears these marks if the page closes first.
 */
#include "story/story_main_window.h"

#include <algorithm>

#include "data/equip/equip_tables.h"
#include "data/item/items.h"
#include "data/item/material_table.h"
#include "data/level/server_scene_data.h"
#include "data/localized_data_tool.h"
#include "data/server_data.h"
#include "data/server_data_manager.h"
#include "data/story/guide_args.h"
#include "data/unlock/unlock_rules.h"
#include "engine/script/class.h"
#include "media/ui_texture_manager.h"
#include "story/level_map.h"
#include "story/locks.h"
#include "story/scenes.h"
#include "story/story_main_combo_box.h"
#include "story/story_windows.h"
#include "toolkit/button.h"
#include "toolkit/graph.h"
#include "toolkit/list.h"
#include "toolkit/loader.h"
#include "toolkit/transition.h"
#include "ui/ui_manager.h"
#include "ui/ui_tool.h"
#include "widgets/resource_bar.h"
#include "widgets/reward_windows.h"

namespace Orvane {
namespace {

ServerPlayerData& Player() {
    return ServerDataManager::Instance()->playerData;
}
std::string Words(int id) {
    return LocalizedDataTool::GetString(id);
}

bool Is(const LevelStoryData* step, StoryType type) {
    return step && step->storyType == static_cast<int>(type);
}

/// Where "Continue" begins: the battle that isn't won yet, or what comes after the last one that is.
int ContinueAt(int chapter) {
    const LevelStoryData* start = Table().GetStoryData(Player().Checkpoint());
    // Walks back from the checkpoint within the chapter, moving start to each battle that isn't
    // won and stopping at the first won one. With battle 3 won, battle 5 not won and the
    // checkpoint at 6, it passes 6, takes 5, passes 4, stops at 3 and returns 5. With no battle
    // between 3 and 6, it returns 6.
    for (const LevelStoryData* step = start; step && step->chapterId == chapter; step = Table().GetPreStoryData(step->id)) {
        if (!Is(step, StoryType::Level)) continue;
        if (Scenes().LevelIsFinish(step->levelId, storyWin)) break;
        start = step;
    }
    return start ? start->id : 0;
}

}  // namespace

StoryMainWindow::StoryMainWindow() = default;
StoryMainWindow::~StoryMainWindow() = default;

void StoryMainWindow::OnInit() {
    for (const char* package : {"UIRes/MaterialIcon", "UIRes/LevelIcon", "UIRes/EquipIcon"}) AddPackage(package);
    Build("UIRes/StoryMainWindow", "StoryMainWindow");
    levels = std::make_unique<LevelMap>(*this, Get<Component>("levels"));
    auto chapters = Get<List>("chapterList");
    // A virtual list has items only for the rows in view, which is why other methods convert
    // between child and item indices.
    chapters->SetVirtual();
    chapters->OnDraw([this](int index, Component& item) { RenderChapterItem(index, item); });
    chapters->OnClickItem(Named(&StoryMainWindow::OnClickItem, "OnClickItem"));
    OnTap("returnButton", &StoryMainWindow::OnBackButton, "OnBackButton");
    OnTap("backToMain", &StoryMainWindow::OnMainCityWindow, "OnMainCityWindow");
    OnTap("helpBtn", &StoryMainWindow::OnHelp, "OnHelp");
    OnTap("reviewButton", &StoryMainWindow::OnReview, "OnReview");
    OnTap("btnDropExplain", &StoryMainWindow::OnShowDrop, "OnShowDrop");
    OnTap("storyComponent/start", &StoryMainWindow::OnStartStory, "OnStartStory");
    Get<StoryMainComboBox>("dfficulty")->OnChanged(Named(&StoryMainWindow::OnSelectDifficulty, "OnSelectDifficulty"));
    Get<ResourceBar>("resourceBar")->Add(CommonEnum::StaminaId);
}

void StoryMainWindow::OnShown() {
    PageWindow::OnShown();
    InitBackwardCallEventStack();
    AddBackwardCallEventStack(Delegate<>(this, &StoryMainWindow::OnBackButton));
    // Both events can change the state of the boxes, so the map and the difficulty list are drawn
    // again.
    for (auto event : {MessageDefine::OnReqSceneBoxRET, MessageDefine::OnChapterBoxInfoPushRet})
        events.On(event, this, &StoryMainWindow::RefreshLevels, "StoryMainWindow.RefreshLevelList");
    // One notice for each chapter, yet any of them redraws the whole list.
    for (const LevelChapterData& chapter : Table().chapterList)
        RegNotice([this](bool, NoticeNode&) { RedrawChapters(); }, LDotChapterBox, {chapter.id});
    SetUpdateNotice();
    Get("storyBGBlack")->SetAlpha(0);
}

void StoryMainWindow::OnHide() {
    PageWindow::OnHide();
    // This may cut UnlockEffect or BeginStory off halfway, so what they would have left behind is
    // put right below.
    effects.StopAll();
    // However the player leaves: the cover that came near stands in its place again.
    if (std::exchange(beginning, false))
        if (auto cover = Get<Component>("storyComponent")->FindTransition("start")) cover->Reset();
    // Nobody waits for the light any more: the next visit finds the chapter open.
    if (std::exchange(unlocking, -1) >= 0 && Chapter()) RefreshStoryState();
    UITextureManager::Instance().UnloadPath(UITextureManager::StoryCover);
}

void StoryMainWindow::InitData(EventArgs* args) {
    // -1 stands for no choice, here and for the level, so nothing from an earlier visit carries
    // over.
    curChapterIndex = -1;
    levels->selectLevel = -1;
    if (auto* wanted = As<StroyMainWindowArgs>(args)) {
        const auto& chapters = Table().chapterList;
        // An id that isn't in the table leaves -1, and Refresh picks the chapter.
        auto found = std::ranges::find(chapters, wanted->chapterId, &LevelChapterData::id);
        if (found != chapters.end()) curChapterIndex = static_cast<int>(found - chapters.begin());
    }
    Refresh();
}

void StoryMainWindow::Refresh() {
    // When a chapter has just opened, NewChapterUnlock chooses and draws it, so the usual
    // selection must not follow.
    if (!ContentPane() || NewChapterUnlock()) return;
    const auto& chapters = Table().chapterList;
    if (curChapterIndex < 0) {
        auto locked = std::ranges::find_if(
            chapters, [](const LevelChapterData& chapter) { return Scenes().ChapterIsLock(chapter) != ServerSceneLockErr::Unlock; });
        // Takes the chapter before the first locked one: if index 3 is locked, the choice is 2.
        // With nothing locked, the end of the list gives the last chapter, and max keeps 0 when
        // even the first is locked.
        curChapterIndex = std::max(0, static_cast<int>(locked - chapters.begin()) - 1);
    }
    RedrawChapters();
    Get<List>("chapterList")->ScrollToView(curChapterIndex);
    SelectIndex();
    if (auto open = ContentPane()->FindTransition("open")) open->Play();
}

void StoryMainWindow::RecoverBackup(FightEndParam end) {
    if (NewChapterUnlock()) return;
    RedrawChapters();
    SelectIndex();
    const LevelInfoData* again = Table().GetLevelInfo(levels->selectLevel);
    // NEXT means the level after the one last selected and AGAIN the same one. For other results
    // the player simply stays on the map.
    const LevelInfoData* next = end == FightEndParam::NEXT    ? levels->After(levels->selectLevel)
                                : end == FightEndParam::AGAIN ? again
                                                              : nullptr;
    // Winning doesn't have to open the next level, so its lock is checked before entering.
    if (!next || Scenes().LevelIsLock(next->id) != ServerSceneLockErr::Unlock) return;
    levels->selectLevel = next->id;
    LevelMap::Enter(*next);
}

// The chosen chapter, or null while the index is -1 or past the table. The pointer leads into the
// table and isn't owned.
const LevelChapterData* StoryMainWindow::Chapter() const {
    const auto& chapters = Table().chapterList;
    return curChapterIndex >= 0 && curChapterIndex < static_cast<int>(chapters.size()) ? &chapters[static_cast<size_t>(curChapterIndex)]
                                                                                       : nullptr;
}

int StoryMainWindow::Difficulties() const {
    const LevelChapterData* chapter = Chapter();
    const auto* lists = chapter ? Table().GetChapterLevelList(chapter->id) : nullptr;
    // The first list isn't counted, since tiers begin at 1: three lists give 2. 0 means that there
    // is nothing to choose.
    return lists ? static_cast<int>(lists->size()) - 1 : 0;
}

// Shows a chapter that the story has just opened and returns true if it did, in which case the
// callers stop. The chapter is first drawn as locked, and UnlockEffect opens it, after a guide
// dialog if it has one.
bool StoryMainWindow::NewChapterUnlock() {
    const LevelStoryData* end = Table().GetNextStoryData(Player().Checkpoint());
    if (!UnlockRules::NewChapterUnlock()) return false;
    // From here on the rule's yes has to mean that a step follows the checkpoint and a chapter
    // follows that step's.
    const LevelChapterData* next = Table().GetNextChapter(end->chapterId);
    // The distance from the first row is the index, which holds because next points into the same
    // table.
    curChapterIndex = static_cast<int>(next - &Table().chapterList.front());
    // Set before anything is drawn: RenderChapterItem and RefreshStoryState show this chapter as
    // locked while the mark stands.
    unlocking = curChapterIndex;
    RedrawChapters();
    Get<List>("chapterList")->ScrollToView(curChapterIndex);
    Pages("type")->SetIndex(0);
    Get("boxDot")->SetVisible(false);
    ShowBackground();
    RefreshStoryState();
    Player().SaveCheckpoint(end->id);  // so that it happens once
    // The Ref keeps the window alive for as long as the dialog holds this callback.
    auto unlock = [self = Ref(this)] { self->effects.Start(self->UnlockEffect()); };
    // With a story of its own, the chapter is unlocked by the dialog's callback; with 0 it happens
    // at once.
    if (next->story)
        UIManager::Instance()->OpenEnforceWindow(EnforceWindowPage::GuideDialogWindow,
                                                 std::make_shared<GuideDialogWindowArgs>(next->story, unlock));
    else unlock();
    return true;
}

Routine StoryMainWindow::UnlockEffect() {
    auto story = Get<Component>("storyComponent");
    co_await Seconds(0.6f);
    if (auto flash = ContentPane()->FindTransition("chapterunlock")) flash->Play();
    story->GetController("state")->SetIndex(0);
    if (auto show = story->FindTransition("chapterunlock")) show->Play();
    // Cleared before the redraw, or the row would still be drawn as locked. From now on
    // OnStartStory accepts taps again.
    unlocking = -1;
    RedrawChapters();
    auto list = Get<List>("chapterList");
    // The row may be out of view and have no item; then the routine ends without the glow.
    auto* item = dynamic_cast<Component*>(list->GetChildAt(list->ItemIndexToChildIndex(curChapterIndex)));
    Ref<Transition> glow = item ? item->FindTransition("chapterunlock") : nullptr;
    if (!glow) co_return;
    glow->Play();
    UITool::CreatEffect(*item->Get<Graph>("pos"), "ui_guanqia_jiesuo", glow->Duration());
}

void StoryMainWindow::RedrawChapters() {
    auto list = Get<List>("chapterList");
    list->SetItemCount(static_cast<int>(Table().chapterList.size()));
    list->RefreshList();
}

void StoryMainWindow::RenderChapterItem(int index, Component& item) {
    const LevelChapterData& chapter = Table().chapterList[static_cast<size_t>(index)];
    ServerSceneLockErr lock = Scenes().ChapterIsLock(chapter);
    // A chapter waiting for its light looks locked although its lock is already gone.
    bool locked = index == unlocking || lock != ServerSceneLockErr::Unlock;
    if (Ref<Transition> warning = item.FindTransition("unlockwarning")) {
        // The warning is for chapters held back by something other than the story itself, so
        // StoryLimit doesn't count.
        bool readOn = lock != ServerSceneLockErr::Unlock && lock != ServerSceneLockErr::StoryLimit;
        if (!readOn) warning->Stop();
        else if (!warning->Playing()) warning->Play();
    }
    item.GetController("type")->SetIndex(locked ? 1 : 0);
    item.GetController("difficulty")->SetIndex(Scenes().GetChapterDiffculty(chapter));
    item.Get("chapterNum")->SetText(Words(chapter.chapterNum));
    item.Get("chapterName")->SetText(Words(chapter.chapterName));
    item.Get("redDot")->SetVisible(!locked && UnlockRules::ChapterBoxIsReady(chapter.id));
    if (auto* button = dynamic_cast<Button*>(&item)) button->SetSelected(index == curChapterIndex);
}

void StoryMainWindow::OnClickItem(EventContext& context) {
    auto list = Get<List>("chapterList");
    // The clicked item gives its place among the visible children, which scrolling shifts against
    // the chapter's index.
    int index = list->ChildIndexToItemIndex(list->ChildIndex(context.item.Get()));
    const auto& chapters = Table().chapterList;
    // The range is checked before the row is read. WarnIfLocked returns true for a locked chapter,
    // and the choice then stays as it was.
    if (index >= 0 && index < static_cast<int>(chapters.size()) && !WarnIfLocked(chapters[static_cast<size_t>(index)])) {
        curChapterIndex = index;
        SelectIndex();
    }
    // Runs after a refused click too, so that the list marks the chapter that is really shown.
    list->SetSelectedIndex(curChapterIndex);
    RedrawChapters();
}

void StoryMainWindow::SelectIndex() {
    const LevelChapterData* chapter = Chapter();
    if (!chapter) return;
    ShowBackground();
    // Chapter difficulty 0, or a chapter without tiers, gets the story cover instead of the level
    // map.
    if (Scenes().GetChapterDiffculty(*chapter) == 0 || Difficulties() < 1) {
        Pages("type")->SetIndex(0);
        Get("boxDot")->SetVisible(false);
        return RefreshStoryState();
    }
    // Brings the remembered difficulty into range: with 3 tiers, 0 becomes 1 and 5 becomes 3. The
    // check above ensures at least one tier, which std::clamp needs for its bounds.
    int difficulty = std::clamp(ServerDataManager::Instance()->userClientData.GetChapterDifficulty(curChapterIndex), 1, Difficulties());
    // Has to come before RefreshDifficulty, which reads the selected tier from this page.
    Pages("type")->SetIndex(difficulty);
    RefreshDifficulty();
    ShowFinds();
    levels->Show(*chapter, difficulty);
}

/// The place that the chapter leads to.
void StoryMainWindow::ShowBackground() {
    // Needs a chosen chapter. If its end step names no picture, the background stays as it was.
    const LevelStoryData* step = Table().GetChapterEndStory(Chapter()->id);
    if (step && !step->backgroundPicture.empty())
        Get<Loader>("background_FullScreen")
            ->SetTexture(UITextureManager::Instance().GetTexture(UITextureManager::StoryPath, step->backgroundPicture));
}

// Fills the story cover. Like ShowBackground, it needs a chosen chapter, as nothing here checks
// for null.
void StoryMainWindow::RefreshStoryState() {
    const LevelChapterData* chapter = Chapter();
    auto story = Get<Component>("storyComponent");
    story->GetController("state")->SetIndex(curChapterIndex == unlocking ? 1 : 0);
    story->Get("chapterName")->SetIcon(chapter->icon);
    story->Get("title")->SetText(Words(chapter->chapterName));
    story->Get("words")->SetText(Words(chapter->chapterDescribe));
    story->Get<Loader>("chapterCover")->SetTexture(UITextureManager::Instance().GetTexture(UITextureManager::StoryCover, chapter->picture));
    const LevelStoryData* step = Table().GetStoryData(Player().Checkpoint());
    // The chapter counts as begun while the checkpoint lies within it. OnStartStory later reads
    // this from the button's state to tell "Continue" from a first start.
    bool begun = step && step->chapterId == chapter->id;
    story->Get<Component>("start")->GetController("state")->SetIndex(begun ? 1 : 0);
}

void StoryMainWindow::RefreshDifficulty() {
    std::vector<std::string> names;
    auto combo = Get<StoryMainComboBox>("dfficulty");
    // Tiers and names are rebuilt together in one order, because the drop-down matches them by
    // position.
    combo->tiers.clear();
    for (int tier = 1; tier <= Difficulties(); ++tier) {
        const auto* list = Table().GetChapterLevelList(Chapter()->id, tier);
        // The first level stands for the whole tier: if it is open, so is the tier.
        bool open = list && !list->empty() && Scenes().LevelIsLock(list->front()->id) == ServerSceneLockErr::Unlock;
        combo->tiers.push_back({.unlock = open, .redDot = UnlockRules::ChapterBoxIsReady(Chapter()->id, tier)});
        names.push_back(LocalizedDataTool::GetString("STORY_DIFFICULTY" + std::to_string(tier)));
    }
    combo->SetItems(names);
    // Pages count tiers from 1 and the box counts from 0, so page 2 selects entry 1.
    combo->SetSelectedIndex(Pages("type")->Index() - 1);
    Get("boxDot")->SetVisible(UnlockRules::ChapterBoxIsReady(Chapter()->id));
}

void StoryMainWindow::OnSelectDifficulty() {
    auto combo = Get<StoryMainComboBox>("dfficulty");
    int tier = combo->SelectedIndex() + 1;
    const LevelChapterData* chapter = Chapter();
    const auto* list = chapter ? Table().GetChapterLevelList(chapter->id, tier) : nullptr;
    // For an empty or locked tier the box returns to the one being shown, and nothing is stored.
    if (!list || list->empty() || WarnIfLocked(*list->front())) return combo->SetSelectedIndex(Pages("type")->Index() - 1);
    Pages("type")->SetIndex(tier);
    // Kept for each chapter, so that SelectIndex opens the same tier next time.
    ServerDataManager::Instance()->userClientData.UpdateChapterDifficulty(curChapterIndex, tier);
    levels->Show(*chapter, tier);
}

/// What can be found here: the suit whose pieces these are, or a material.
void StoryMainWindow::ShowFinds() {
    const auto& pieces = Chapter()->dropsuitshow;
    const auto& equipment = Tables::Get<EquipDataSet>();
    // Only the first id counts. It is tried as an equipment card, whose suit is shown, and as a
    // material; if both are found, the suit wins.
    const EquipCardData* piece = pieces.empty() ? nullptr : equipment.equipCardList.Find(pieces.front());
    const EquipSuitData* suit = piece ? equipment.equipSuitList.Find(piece->suitid) : nullptr;
    const MaterialTableData* material = pieces.empty() ? nullptr : Tables::Get<MaterialDataSet>().materiallist.Find(pieces.front());
    auto button = Get<Component>("btnDropExplain");
    button->GetController("suit")->SetIndex(suit || material ? 1 : 0);
    if (!suit && !material) return;
    button->Get("suitItem/icon")->SetIcon(suit ? UITool::GetEquipIcon(suit->suiticon) : UITool::GetItemIcon(material->icon));
    button->Get("suitItem/title")->SetText(Words(suit ? suit->suittypedes : material->materialName));
}

void StoryMainWindow::RefreshLevels() {
    // On the story cover there is no level map to bring up to date.
    if (Pages("type")->Index() < 1) return;
    levels->Refresh();
    RefreshDifficulty();
}

void StoryMainWindow::OnStartStory() {
    const LevelChapterData* chapter = Chapter();
    // Ignores taps while the chapter waits for its light or the opening is already playing, which
    // would otherwise start twice.
    if (!chapter || unlocking >= 0 || beginning) return;
    if (Get<Component>("storyComponent/start")->GetController("state")->Index() == 1) {
        UIManager::Instance()->GoToPage(WindowPage::StoryDialogWindow,
                                        std::make_shared<StoryDialogWindowArgs>(ContinueAt(chapter->id), false));
    } else if (const LevelStoryData* first = Table().GetChapterFirstStory(chapter->id)) {
        effects.Start(BeginStory(first->id));
    }
}

Routine StoryMainWindow::BeginStory(int step) {
    // Not cleared here, because going to the other page ends the routine; OnHide does it and puts
    // the cover back.
    beginning = true;
    auto cover = Get<Component>("storyComponent")->FindTransition("start"), light = ContentPane()->FindTransition("chapterunStart");
    if (cover) cover->Play();
    if (light) light->Play();
    // Waits for the cover only, not for the light; without a cover the page changes with no delay.
    co_await Seconds(cover ? cover->Duration() : 0);
    // Leaving the page ends this routine.
    UIManager::Instance()->GoToPage(WindowPage::StoryDialogWindow, std::make_shared<StoryDialogWindowArgs>(step, true));
}

void StoryMainWindow::OnReview() {
    const LevelStoryData* first = Chapter() ? Table().GetChapterFirstStory(Chapter()->id) : nullptr;
    UIManager& ui = *UIManager::Instance();
    if (!first) return ui.ShowPopWarningByIndex("FUNCTION_NOT_OPEN");
    // Starts at the chapter's first step wherever the checkpoint stands. firstIn is false here, so
    // the opening transition plays, unlike after BeginStory.
    ui.GoToPage(WindowPage::StoryDialogWindow, std::make_shared<StoryDialogWindowArgs>(first->id, false));
}

void StoryMainWindow::OnShowDrop() {
    if (Chapter())
        UIManager::Instance()->OpenEnforceWindow(EnforceWindowPage::DropExplainWindow,
                                                 std::make_shared<DropExplainWindowArgs>(Chapter()->id));
}

void StoryMainWindow::OnBackButton() {
    UIManager::Instance()->OpenBackWindowPage(this);
}
void StoryMainWindow::OnMainCityWindow() {
    UIManager::Instance()->BackMainCity();
}
void StoryMainWindow::OnHelp() {
    UIManager::Instance()->OpenHelpWindow("Story");
}

SCRIPT_ARGS_OF(WinPageArgs, StroyMainWindowArgs, chapterId)

}  // namespace Orvane
