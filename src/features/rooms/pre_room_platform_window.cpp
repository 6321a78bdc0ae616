/*
 * Lets the player find a room: a tree offers what can be played, and a list shows the rooms that
 * suit the choice. The nodes carry a Choice, made of an index row and a room row, either of which
 * may be missing. A tap goes to OnNode, which checks the locks, and on to Choose, which keeps the
 * choice and asks the server through OnRefresh; the reply event brings OnRooms, which fills the
 * list. From here the player joins a room, is put into one quickly or opens the window to create
 * one, and after entering he is taken to the room's own window.
 */
#include "rooms/pre_room_platform_window.h"

#include <algorithm>

#include "data/item/items.h"
#include "data/localized_data_tool.h"
#include "data/room/room_tables.h"
#include "data/room/server_pre_room_list.h"
#include "data/server_data.h"
#include "data/server_data_manager.h"
#include "data/short_words.h"
#include "rooms/room_args.h"
#include "toolkit/button.h"
#include "toolkit/list.h"
#include "ui/ui_manager.h"
#include "widgets/resource_bar.h"
#include "widgets/room_players.h"

namespace Orvane {
namespace {

constexpr const char *folderRow = "ui://PreRoom/PreRoomType", *allRow = "ui://PreRoom/PreRoomInstanceAll",
                     *roomRow = "ui://PreRoom/PreRoomInstance";
// The row component must have this many icons and names; members beyond it aren't shown.
constexpr int seats = 4;

}  // namespace

// Goes from narrow to wide: a room row sets three fields, an index row only the first two, and no
// choice at all gives the default filter.
PreRoomFilter PreRoomPlatformWindow::Choice::Filter() const {
    if (room) return {room->instanceid, room->preroomtype, room->id};
    return index ? PreRoomFilter{index->id, index->preroomtype} : PreRoomFilter();
}

std::string PreRoomPlatformWindow::Choice::Title() const {
    if (!index) return LocalizedDataTool::GetString("TEAM_ALL");
    std::string name = LocalizedDataTool::GetString(index->instance_des);
    return room ? name + " - " + LocalizedDataTool::GetString(room->difficulty_des) : name;
}

// The most exact row is asked, the room before the index, and the choice of everything is open.
// DrawNode asks without a warning, OnNode with one.
bool PreRoomPlatformWindow::Choice::IsOpen(bool warning) const {
    return room ? CheckInstanceUnlock(*room, warning) : !index || CheckInstanceUnlock(*index, warning);
}

// The reference points into the node's own data, or to the shared empty choice where there is
// none, so it must not be kept longer than the node. Choose makes a copy for that reason.
const PreRoomPlatformWindow::Choice& PreRoomPlatformWindow::ChoiceOf(const TreeNode& node) {
    static const Choice all;
    auto* choice = std::any_cast<Choice>(&node.data);
    return choice ? *choice : all;
}

void PreRoomPlatformWindow::OnInit() {
    for (const char* package : {"UIRes/MaterialIcon", "UIRes/PublicUI", "UIRes/PlayerHeadIcon"}) AddPackage(package);
    Build("UIRes/PreRoom", "PreRoomPlatformWindow");
    tree = std::make_unique<Tree>(*Get<List>("typeList"));
    tree->OnDraw(Named(&PreRoomPlatformWindow::DrawNode, "OnTypeNodeCellCreate"));
    tree->OnWillExpand(Named(&PreRoomPlatformWindow::Expand, "OnTypeNodeWillExpand"));
    tree->OnClickNode(Named(&PreRoomPlatformWindow::OnNode, "OnClickTypeNode"));
    auto rooms = Get<List>("roomList");
    rooms->SetVirtual();
    rooms->OnDraw(Named(&PreRoomPlatformWindow::DrawRoom, "DrawRoom"));
    OnTap("closeButton", &PreRoomPlatformWindow::OnClose, "OnClose");
    OnTap("createButton", &PreRoomPlatformWindow::OnCreate, "OnCreate");
    OnTap("fastJoinButton", &PreRoomPlatformWindow::OnFastJoin, "OnFastJoin");
    OnTap("refreshButton", &PreRoomPlatformWindow::OnRefresh, "OnRefresh");
    // Added once and kept: Choose clears the bar except for this entry. The maximum is the one
    // known when the window is built.
    Get<ResourceBar>("ResourceBar")->Add(CommonEnum::StaminaId, ServerDataManager::Instance()->playerData.MaxStamina());
}

void PreRoomPlatformWindow::OnShown() {
    events.On(MessageDefine::OnPreRoomInfoRET, this, &PreRoomPlatformWindow::OnRooms, "PreRoomPlatformWindow.OnPreRoomInfoRET");
    for (auto event : {MessageDefine::OnPreRoomEnterRET, MessageDefine::OnPreRoomOneKeyEnterRET})
        events.On(event, this, &PreRoomPlatformWindow::OnEntered, "PreRoomPlatformWindow.OnPreRoomEnterRET");
    OpenAnim();
}

void PreRoomPlatformWindow::SetData(EventArgs* args) {
    auto* given = As<PreRoomPlatformWindowArgs>(args);
    const TeamRoomTableData* wanted = given ? Tables::Get<TeamDataSet>().GetTeamRoomData(given->roomid) : nullptr;
    chosen = {};
    tree->Clear();
    Pages("teamNum")->SetPage("none");
    auto all = MakeRef<TreeNode>(false, folderRow);
    all->data = Choice();
    tree->Root().AddChild(all);
    // Without a wish the node for everything is the first choice. With one, this stays null until
    // the leaf is found, and if it isn't found no node is chosen.
    TreeNode* first = wanted ? nullptr : all.Get();
    for (const TeamIndexTableData& index : Tables::Get<TeamDataSet>().TeamIndexList) {
        if (!IsOffered(index)) continue;
        TreeNode& folder = AddFolder(index);
        if (!wanted || wanted->instanceid != index.id) continue;
        // Opening the folder runs Expand, which makes the leaves, so it has to come before the
        // search among them.
        folder.SetExpanded(true);
        for (const auto& leaf : folder.Children())
            if (ChoiceOf(*leaf).room == wanted) first = leaf.Get();
    }
    // Goes through OnNode and not straight to Choose, so a locked wish is turned down just as a
    // tap on it would be.
    if (first) OnNode(*first);
}

// Makes the folder without leaves; Expand adds them when it opens. The reference stays good
// because the tree holds the node.
TreeNode& PreRoomPlatformWindow::AddFolder(const TeamIndexTableData& index) {
    auto folder = MakeRef<TreeNode>(true, folderRow);
    folder->data = Choice{&index, nullptr};
    tree->Root().AddChild(folder);
    return *folder;
}

void PreRoomPlatformWindow::Expand(TreeNode& node, bool open) {
    const TeamIndexTableData* index = ChoiceOf(node).index;
    // Only the first opening fills a folder. Later ones find its children there and must not add
    // them again.
    if (!open || !index || !node.Children().empty()) return;
    auto all = MakeRef<TreeNode>(false, allRow);
    all->data = Choice{index, nullptr};
    node.AddChild(all);
    for (const TeamRoomTableData* room : Tables::Get<TeamDataSet>().GetTeamRoomList(index->id)) {
        auto leaf = MakeRef<TreeNode>(false, roomRow);
        leaf->data = Choice{index, room};
        node.AddChild(leaf);
    }
}

void PreRoomPlatformWindow::DrawNode(TreeNode& node, Component& row) {
    const Choice& choice = ChoiceOf(node);
    // This is the leaf for all rooms of a folder, which has a component of its own and needs
    // nothing filled in.
    if (choice.index && !node.IsFolder() && !choice.room) return;
    // Folders must pass a second check. The node for everything has no index, but as it is no
    // folder the index isn't read for it.
    bool open = choice.IsOpen(false) && (!node.IsFolder() || CheckInstanceUnlockByOddeven(*choice.index, false, false));
    row.GetController("state")->SetPage(open ? "open" : "closed");
    row.SetText(choice.room ? LocalizedDataTool::GetString(choice.room->difficulty_des) : choice.Title());
    if (choice.room) row.Get<ResourcesComponent>("physical")->Init(CommonEnum::StaminaId, choice.room->physical);
}

void PreRoomPlatformWindow::OnNode(TreeNode& node) {
    const Choice& choice = ChoiceOf(node);
    // The same checks as in DrawNode, now with warnings; a node that fails them loses its mark,
    // and the earlier choice stays in force.
    if (!choice.IsOpen(true) || (node.IsFolder() && !CheckInstanceUnlockByOddeven(*choice.index, true, true))) return tree->Deselect(node);
    if (!node.IsFolder()) return Choose(node);
    tree->ClearSelection();
    tree->Select(node);
    // A tap opens or closes the folder. Opened, it passes on to its first leaf, the one for all
    // its rooms; closed, it only marks the folder and leaves chosen as it was.
    node.SetExpanded(!node.Expanded());
    if (node.Expanded() && !node.Children().empty()) Choose(*node.Children().front());
}

void PreRoomPlatformWindow::Choose(TreeNode& node) {
    chosen = ChoiceOf(node);
    tree->ClearSelection();
    // The folder is marked together with its leaf. The node for everything has no index and no
    // folder to mark.
    if (chosen.index) tree->Select(*node.Parent());
    tree->Select(node, true);
    Get("title")->SetText(chosen.Title());
    auto bar = Get<ResourceBar>("ResourceBar");
    bar->ClearExceptStamina();
    const TeamRoomTableData* row = chosen.room;
    // For a whole folder the first of its rooms decides which item is shown beside the stamina.
    if (!row && chosen.index)
        if (const auto& rooms = Tables::Get<TeamDataSet>().GetTeamRoomList(chosen.index->id); !rooms.empty()) row = rooms.front();
    if (row && row->consumeitem) bar->Add(row->consumeitem);
    OnRefresh();
}

// An empty answer runs through as well, so that old rooms vanish from the list; only the scrolling
// needs a row.
void PreRoomPlatformWindow::OnRooms() {
    const auto& rooms = ServerData<ServerPreRoomList>().RoomList();
    Pages("teamNum")->SetPage(rooms.empty() ? "none" : "some");
    auto list = Get<List>("roomList");
    list->SetItemCount(static_cast<int>(rooms.size()));
    list->RefreshList();
    if (!rooms.empty()) list->ScrollToView(0);
}

void PreRoomPlatformWindow::DrawRoom(int index, Component& row) {
    const auto& rooms = ServerData<ServerPreRoomList>().RoomList();
    if (index >= static_cast<int>(rooms.size())) return;
    const ServerPreRoomData& room = rooms[static_cast<size_t>(index)];
    // The values serve as page numbers just as they are, so the pages of the row component must
    // keep their order.
    row.GetController("state")->SetIndex(room.state);
    row.GetController("num")->SetIndex(room.roomData->grouptype);
    row.Get("roomType")->SetText(LocalizedDataTool::GetString(room.indexData->instance_des));
    row.Get("dificulty")->SetText(LocalizedDataTool::GetString(room.roomData->difficulty_des));
    row.Get("level")->SetText(LocalizedDataTool::GetStringWithFormat("ROOM_LEVELS", room.limits.lvlLimitDown, room.limits.lvlLimitUp));
    // Seats count from 0, the parts from 1: seat 0 is playerIcon1 and playerName01. Empty seats
    // are set too, since a row used again may have shown a fuller room.
    for (size_t seat = 0; seat < seats; ++seat) {
        auto icon = row.Get<PreRoomPlayerIcon>("playerIcon" + std::to_string(seat + 1));
        auto name = row.Get("playerName0" + std::to_string(seat + 1));
        bool taken = seat < room.members.size();
        icon->SetVisible(taken);
        if (taken) icon->Init(room.members[seat]);
        name->SetText(taken ? room.members[seat].name : LocalizedDataTool::GetString("TEAM_NO_PLAYER"));
    }
    // The guid is copied, as the list of rooms may have been replaced by the time of the tap.
    row.Get("joinButton")->SetClick([guid = room.preRoomId](EventContext&) { SendMsgPreRoomEnter(guid); });
}

void PreRoomPlatformWindow::OnEntered() {
    CloseSelf();
    UIManager::Instance()->OpenEnforceWindow(EnforceWindowPage::PreRoomWindow, nullptr, true);
}

void PreRoomPlatformWindow::OnRefresh() {
    SendMsgPreRoomInfo(chosen.Filter());
}

void PreRoomPlatformWindow::OnFastJoin() {
    // Judged by the rooms last received: while none are known, only the words are shown and no
    // request goes out.
    if (ServerData<ServerPreRoomList>().RoomList().empty()) return ShowWords("TEAM_FASTJOIN_NOROOM");
    SendMsgPreRoomOneKeyEnter(chosen.Filter());
}

// The current choice goes along as a wish. Where a row is null, the other window finds no match
// for it and stays on its first entry.
void PreRoomPlatformWindow::OnCreate() {
    auto args = std::make_shared<CreatePreRoomArgs>();
    args->roomData = chosen.room;
    args->teamIndex = chosen.index;
    UIManager::Instance()->OpenEnforceWindow(EnforceWindowPage::CreatePreRoomWindow, args);
}

}  // namespace Orvane
