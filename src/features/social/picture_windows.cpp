/*
 * Lets the player look through portraits and frames and ask the server to wear one. Each tab has a
 * shelf with its rows, the owned and new ids and the chosen picture; SetData fills both shelves,
 * and the tab's page index decides which one the list and the description use. Choosing a row
 * changes just the preview. OnChange sends the request, and the reply event redraws the marks.
 */
#include "social/picture_windows.h"

#include <algorithm>
#include <tuple>

#include "data/item/server_bag_data.h"
#include "data/player_brief.h"
#include "data/server_data.h"
#include "data/social/social_requests.h"
#include "platform/clock.h"
#include "toolkit/list.h"
#include "ui/ui_manager.h"
#include "ui/ui_tool.h"
#include "widgets/words.h"

namespace Orvane {

void PlayerPortraitItem::Init(const PlayerHeadTableData& row, bool unlock, bool current, bool isNew) {
    SetIcon(UITool::GetHeadOrFrameIcon(row.icon));
    // The flag is turned round: page 1 of the lock controller stands for a picture the player does
    // not have.
    GetController("lock")->SetIndex(!unlock);
    GetController("save")->SetIndex(current);
    GetController("new")->SetIndex(isNew);
}

void PlayerHeadChangeWindow::OnInit() {
    AddPackage("UIRes/PlayerHeadIcon");
    Build("UIRes/PersonWindow", "HeadChange");
    list = Get<List>("listHead");
    list->SetVirtual();
    list->OnDraw(Named(&PlayerHeadChangeWindow::DrawRow, "DrawRow"));
    list->OnClickItem(Named(&PlayerHeadChangeWindow::OnSelect, "OnSelect"));
    Pages("change")->OnChanged(Named(&PlayerHeadChangeWindow::OnTab, "OnTabChanged"));
    OnTap("btnClose", &PlayerHeadChangeWindow::CloseSelf, "OnClose");
    OnTap("headChange", &PlayerHeadChangeWindow::OnChange, "OnHeadChange");
}

void PlayerHeadChangeWindow::OnShown() {
    for (auto event : {MessageDefine::OnAlterSummonerRET, MessageDefine::OnAlterSummonerFrameRET})
        events.On(event, this, &PlayerHeadChangeWindow::OnChanged, "PlayerHeadChangeWindow.OnAlterSummonerRET");
    RegNoticeNew(Get<Component>("tagPortrait").Get(), LNewAllPortrait);
    RegNoticeNew(Get<Component>("tagFrame").Get(), LNewAllPortraitFrame);
    SetUpdateNotice();
    OpenAnim();
}

// Page 0 holds portraits and page 1 frames. The result also serves as the index into shelves, so
// the order of the pages and of the array must agree.
bool PlayerHeadChangeWindow::Frames() const {
    return Pages("change")->Index() == 1;
}

int PlayerHeadChangeWindow::Worn() const {
    PlayerBrief own = OwnBrief();
    return Frames() ? own.portraitFrame : own.portrait;
}

void PlayerHeadChangeWindow::FillShelf(bool frames) {
    const auto& table = Tables::Get<PlayerHeadDataSet>();
    const auto& bag = ServerData<ServerBagData>();
    Shelf& shelf = shelves[frames];
    shelf = {};
    // A copy, so the rows keep their new marks after the set in the bag has been cleared.
    shelf.fresh = frames ? bag.newPortraitFrameSet : bag.newPortraitSet;
    for (const PlayerHeadTableData& row : frames ? table.playerFrameList : table.playerHeadList) {
        shelf.rows.push_back(&row);
        if (bag.HasItem(row.id)) shelf.owned.insert(row.id);
    }
    // False sorts before true, so owned pictures come first, each group by id. Ids 1 to 4 with 2
    // and 4 owned give 2, 4, 1, 3.
    std::ranges::sort(shelf.rows, {}, [&](const auto* row) { return std::tuple(!shelf.owned.contains(row->id), row->id); });
    PlayerBrief own = OwnBrief();
    auto worn = std::ranges::find(shelf.rows, frames ? own.portraitFrame : own.portrait, [](const auto* row) { return row->id; });
    // If the worn id is not in the table, chosen stays null and the page shows no picture as
    // chosen.
    if (worn != shelf.rows.end()) shelf.chosen = *worn;
}

void PlayerHeadChangeWindow::SetData(EventArgs*) {
    for (bool frames : {false, true}) FillShelf(frames);
    Pages("change")->SetIndexSilently(0);
    // Done after the shelves have copied the set. The portrait tab is the one on view, so its news
    // counts as seen; that of the frames stays until their tab is opened.
    ServerData<ServerBagData>().newPortraitSet.clear();
    SetUpdateNotice();
    ShowPreview();
    RefreshList();
}

void PlayerHeadChangeWindow::ShowPreview() {
    // Both shelves are shown whichever tab is open, so a chosen portrait can be seen inside a
    // chosen frame.
    for (bool frames : {false, true})
        if (const auto* row = shelves[frames].chosen)
            Get(frames ? "preview/frame" : "preview/head")->SetIcon(UITool::GetHeadOrFrameIcon(row->icon));
}

void PlayerHeadChangeWindow::RefreshList() {
    const Shelf& shelf = Open();
    list->ClearSelection();
    list->SetItemCount(static_cast<int>(shelf.rows.size()));
    // Rows are compared by address, and a null choice matches none, which leaves the list without
    // a selection.
    auto chosen = std::ranges::find(shelf.rows, shelf.chosen);
    if (chosen != shelf.rows.end()) list->SetSelectedIndex(static_cast<int>(chosen - shelf.rows.begin()));
    Describe();
}

void PlayerHeadChangeWindow::DrawRow(int index, Component& row) {
    const Shelf& shelf = Open();
    auto* item = dynamic_cast<PlayerPortraitItem*>(&row);
    if (!item || index >= static_cast<int>(shelf.rows.size())) return;
    const PlayerHeadTableData& picture = *shelf.rows[static_cast<size_t>(index)];
    item->Init(picture, shelf.owned.contains(picture.id), picture.id == Worn(), shelf.fresh.contains(picture.id));
}

void PlayerHeadChangeWindow::Describe() {
    const Shelf& shelf = Open();
    const auto* row = shelf.chosen;
    Get("icon")->SetIcon(row ? UITool::GetHeadOrFrameIcon(row->icon) : "");
    // The full name is needed because the member Describe hides the free function.
    Get("texthead")->SetText(row ? ::Orvane::Describe(row->name) : "");
    Get("textdes")->SetText(row ? ::Orvane::Describe(row->describe) : "");
    // Page 2 is for no choice or a picture not owned, 1 for the one already worn, 0 for one that
    // can be put on.
    Pages("button")->SetIndex(!row || !shelf.owned.contains(row->id) ? 2 : row->id == Worn() ? 1 : 0);
}

void PlayerHeadChangeWindow::OnTab() {
    auto& bag = ServerData<ServerBagData>();
    (Frames() ? bag.newPortraitFrameSet : bag.newPortraitSet).clear();
    SetUpdateNotice();
    RefreshList();
}

void PlayerHeadChangeWindow::OnSelect() {
    Shelf& shelf = Open();
    int index = list->SelectedIndex();
    if (index < 0 || index >= static_cast<int>(shelf.rows.size())) return;
    shelf.chosen = shelf.rows[static_cast<size_t>(index)];
    // The list is redrawn just when a new mark was really removed.
    if (shelf.fresh.erase(shelf.chosen->id)) list->RefreshList();
    ShowPreview();
    Describe();
}

void PlayerHeadChangeWindow::OnChange() {
    if (!Open().chosen) return;
    double now = Clock::UnscaledNow();
    // One request a second: after one at 10.0, a tap at 10.6 is refused and one at 11.0 goes
    // through. A refused tap does not move the time, and the starting value of -1 lets the first
    // one pass.
    if (lastSaveTime >= 0 && now - lastSaveTime < 1) return UIManager::Instance()->ShowPopWarningByIndex("OPERATION_FREQUENTLY");
    lastSaveTime = now;
    Frames() ? SendAlterSummonerFrame(Open().chosen->id) : SendAlterSummoner(Open().chosen->id);
}

void PlayerHeadChangeWindow::OnChanged() {
    // The server may also have taken some back.
    for (Shelf& shelf : shelves) std::erase_if(shelf.owned, [](int id) { return !ServerData<ServerBagData>().HasItem(id); });
    list->RefreshList();
    Describe();
    UIManager::Instance()->ShowPopWarningByIndex("HEADICO_CHANGE");
}

}  // namespace Orvane
