/*
 * Lets the player set the terms of a new room, or change those of the room he leads into play
 * already. SetData fills the choices and puts them on the wished values, and a new type refills
 * the difficulties through InitDiffCombo. The lists indexList and diffList run parallel to the
 * rows shown, so that a selected index can be turned back into a table row. OnOK reads the
 * controls and sends a creation or a change; the reply event then closes the window, and a change
 * that alters nothing closes it without a message.
 */
#include "rooms/create_pre_room_window.h"

#include <algorithm>

#include "data/constant_table.h"
#include "data/localized_data_tool.h"
#include "data/room/room_requests.h"
#include "data/room/room_tables.h"
#include "data/room/server_pre_room_list.h"
#include "data/server_data.h"
#include "rooms/room_args.h"
#include "toolkit/list.h"
#include "ui/ui_manager.h"

namespace Orvane {
namespace {

/// Fills a choice of rows; the first is chosen.
template <class Row, class Name>
void Fill(PreRoomComboBox& combo, const std::vector<const Row*>& rows, Name name) {
    std::vector<std::string> names;
    // The flags are gathered in the order of the rows, so that place i in the drop-down and
    // unlock[i] mean the same row.
    combo.unlock.clear();
    for (const Row* row : rows) {
        names.push_back(LocalizedDataTool::GetString(row->*name));
        combo.unlock.push_back(CheckInstanceUnlock(*row, false));
    }
    combo.SetItems(std::move(names));
    combo.SetSelectedIndex(0);
}

// A wanted row that isn't among the rows, null included, leaves the choice where Fill has put it,
// on the first.
template <class Row>
void Select(PreRoomComboBox& combo, const std::vector<const Row*>& rows, const Row* wanted) {
    if (auto found = std::ranges::find(rows, wanted); found != rows.end()) combo.SetSelectedIndex(static_cast<int>(found - rows.begin()));
}

template <class Row>
const Row* Selected(const ComboBox& combo, const std::vector<const Row*>& rows) {
    // An index of -1 turns into a huge number here, so the one comparison below catches both no
    // choice and an empty list.
    auto index = static_cast<size_t>(combo.SelectedIndex());
    return index < rows.size() ? rows[index] : nullptr;
}

}  // namespace

// The base has to make the rows first, as they are only greyed and blocked here. Open rows are set
// too, so that none keeps the look of an earlier filling.
void PreRoomComboBox::RenderDropDownList() {
    ComboBox::RenderDropDownList();
    Ref<List> list = DropDownList();
    for (size_t i = 0; i < static_cast<size_t>(list->ChildCount()); ++i) {
        // The size is asked before the flag is read, so a list longer than unlock isn't read past
        // its end.
        bool open = i >= unlock.size() || unlock[i];
        list->GetChildAt(static_cast<int>(i))->SetGrayed(!open);
        list->GetChildAt(static_cast<int>(i))->SetTouchable(open);
    }
}

void CreatePreRoomWindow::OnInit() {
    Build("UIRes/PreRoom", "CreatePreRoomWindow");
    Get<ComboBox>("typeCombo")->OnChanged(Named(&CreatePreRoomWindow::InitDiffCombo, "InitDiffCombo"));
    OnTap("cancel", &CreatePreRoomWindow::OnClose, "OnClose");
    OnTap("confirm", &CreatePreRoomWindow::OnOK, "OnOK");
    // The drop-downs are sorted one above the window, or they could open behind it.
    for (const char* combo : {"typeCombo", "difficultyCombo", "level1", "level2"})
        if (Component* down = Get<ComboBox>(combo)->DropDown()) down->SetSortingOrder(SortingOrder() + 1);
}

void CreatePreRoomWindow::OnShown() {
    events.On(MessageDefine::OnPreRoomCreateRET, this, &CreatePreRoomWindow::OnCreated, "CreatePreRoomWindow.OnPreRoomCreateRET");
    events.On(MessageDefine::OnPreRoomChangePreRoomTypeRET, this, &CreatePreRoomWindow::OnClose,
              "CreatePreRoomWindow.OnPreRoomChangePreRoomTypeRET");
    OpenAnim();
}

void CreatePreRoomWindow::SetData(EventArgs* args) {
    auto* given = As<CreatePreRoomArgs>(args);
    // A copy, because the wish is overwritten below with the rows of the player's own room when
    // that is to be changed.
    CreatePreRoomArgs wish = given ? *given : CreatePreRoomArgs();
    const auto& room = ServerData<ServerPreRoomList>().myRoom;
    changes = wish.state == RoomInfoState::Change;
    if (changes && room) {
        wish.teamIndex = room->indexData;
        wish.roomData = room->roomData;
    }
    indexList.clear();
    // The room's own kind is offered also outside its hours.
    for (const TeamIndexTableData& index : Tables::Get<TeamDataSet>().TeamIndexList)
        if (IsOffered(index) || (changes && &index == wish.teamIndex)) indexList.push_back(&index);
    auto types = Get<PreRoomComboBox>("typeCombo");
    Fill(*types, indexList, &TeamIndexTableData::instance_des);
    Select(*types, indexList, wish.teamIndex);
    // The difficulties must belong to the type just selected before the wished one is looked for
    // among them, so they are filled here without waiting for a change event.
    InitDiffCombo();
    Select(*Get<PreRoomComboBox>("difficultyCombo"), diffList, wish.roomData);

    int most = ConstantDataTool::GetIntVal("max_player_level");
    std::vector<std::string> levels;
    // Level n stands at index n - 1: with a most of 60, index 0 is level 1 and index 59 is level
    // 60. OnOK counts on this when it adds 1.
    for (int level = 1; level <= most; ++level) levels.push_back(std::to_string(level));
    bool own = changes && room;
    for (const auto& [combo, level] :
         {std::pair{"level1", own ? room->limits.lvlLimitDown : 1}, {"level2", own ? room->limits.lvlLimitUp : most}}) {
        Get<ComboBox>(combo)->SetItems(levels, levels);
        Get<ComboBox>(combo)->SetValue(std::to_string(level));
    }
    // The limits count the openness from 1, the pages from 0; OnOK adds the 1 again.
    Pages("openness")->SetIndex(own ? room->limits.openness - 1 : 0);
    Get("title")->SetText(LocalizedDataTool::GetString(changes ? "ROOM_CHANGE" : "ROOM_CREATE"));
}

// With no type selected the difficulties are empty too, and OnOK then finds no row and sends
// nothing.
void CreatePreRoomWindow::InitDiffCombo() {
    const TeamIndexTableData* index = Selected(*Get<ComboBox>("typeCombo"), indexList);
    diffList = index ? Tables::Get<TeamDataSet>().GetTeamRoomList(index->id) : std::vector<const TeamRoomTableData*>();
    Fill(*Get<PreRoomComboBox>("difficultyCombo"), diffList, &TeamRoomTableData::difficulty_des);
}

void CreatePreRoomWindow::OnCreated() {
    UIManager& ui = *UIManager::Instance();
    ui.CloseEnforceWindow(EnforceWindowPage::PreRoomPlatformWindow);
    CloseSelf();
    ui.OpenEnforceWindow(EnforceWindowPage::PreRoomWindow);
}

void CreatePreRoomWindow::OnOK() {
    const TeamRoomTableData* row = Selected(*Get<ComboBox>("difficultyCombo"), diffList);
    if (!row) return;
    int first = Get<ComboBox>("level1")->SelectedIndex() + 1, second = Get<ComboBox>("level2")->SelectedIndex() + 1;
    // The two levels may be picked in either order: 30 and 10 are sent as 10 to 30.
    PreRoomLimits limits{std::min(first, second), std::max(first, second), Pages("openness")->Index() + 1};
    if (!changes) return SendMsgPreRoomCreate(row->id, limits.lvlLimitDown, limits.lvlLimitUp, limits.openness);
    const auto& room = ServerData<ServerPreRoomList>().myRoom;
    if (!room) return;
    // Rows are compared by their address, which holds as long as both come from the same table.
    if (row == room->roomData && limits == room->limits) return CloseSelf();
    SendMsgPreRoomChangePreRoomType(row->id, limits.lvlLimitDown, limits.lvlLimitUp, limits.openness);
}

}  // namespace Orvane
