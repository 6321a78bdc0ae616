/*
 * Groups the rows of the help table into topics and shows them as a folding list beside a text
 * panel. The items know nothing of the window: a tap on a title or an entry posts an event, and
 * HelpWindow answers by closing the topic opened before or by turning the panel to the row's page.
 * Opening the help at a given row goes the same way, through clicks made by the code.
 */
#include "ui/help_window.h"

#include <algorithm>

#include "data/data_manager.h"
#include "data/localized_data_tool.h"
#include "data/script_values.h"
#include "data/table_binding.h"

namespace Orvane {

TABLE_FIELDS(HelpConfigTableData, id, maintitle, subtitle, masterplatetype, path)
TABLE_SET(HelpConfigDataSet)

HelpWindowArgs::HelpWindowArgs(const std::string& page) {
    int previous = -1;
    for (const auto& row : Tables::Get<HelpConfigDataSet>().HelpConfigList) {
        // The first row with this path wins. Here and in the topics only pointers into the table
        // are kept, so its rows must outlive these args.
        if (!tableData && row.path == page) tableData = &row;
        // Compares with the row before only, so a topic's rows have to stand together: titles 10,
        // 10, 20 make two topics, while 10, 20, 10 would make three, with topic 10 twice.
        if (row.maintitle == std::exchange(previous, row.maintitle)) continue;
        HelpData topic{row.maintitle, {}};
        for (const auto& other : Tables::Get<HelpConfigDataSet>().HelpConfigList)
            if (other.maintitle == row.maintitle) topic.data.push_back(&other);
        helpData.push_back(std::move(topic));
    }
}

void HelpItem::OnConstruct() {
    btnTitle = Get<Button>("btnTitle");
    btnTitle->SetClick(this, &HelpItem::TapTitle);
    // Taken before the list has ever been resized; from here on it is the height of a closed item.
    btnHeight = Height();
    list = Get<List>("list");
    list->OnClickItem(this, &HelpItem::TapEntry);
}

void HelpItem::Init(const HelpData& topic) {
    help = topic;
    // Closes first, so that an item filled before doesn't keep its old entries or height.
    CloseList();
    btnTitle->SetTitle(LocalizedDataTool::GetString(topic.id));
}

void HelpItem::CloseList() {
    list->RemoveChildrenToPool();
    list->SetHeight(0);
    SetHeight(btnHeight);
    isOpen = false;
    btnTitle->SetSelected(false);
}

void HelpItem::RenderItem() {
    list->Fill(help.data, [](Component& entry, const HelpConfigTableData* row) {
        // The topic's own row has no subtitle and gets no entry; TapTitle tells it instead.
        if (!row->subtitle) return false;
        entry.SetText(LocalizedDataTool::GetString(row->subtitle));
        // TapEntry and OnClickTitle read this back with any_cast, which finds it only under this
        // exact pointer type.
        entry.data = row;
        return true;
    });
    list->ResizeToFit();
}

void HelpItem::TapTitle() {
    if (isOpen) {
        list->RemoveChildrenToPool();
        list->SetHeight(0);
        SetHeight(btnHeight);
    } else if (!help.data.empty()) {
        RenderItem();
        // The height is set before the event goes out, because the window may scroll to this item
        // while handling it.
        SetHeight(btnHeight + list->Height());
        auto opened = std::make_shared<HelpItemArgs>();
        opened->item = this;
        EventSystem::Instance()->PostEvent(MessageDefine::OnRefreshHelp, opened);
    }
    // Only the first row is looked at, so a topic's own text has to come first among its rows. It
    // is told on closing as well as on opening.
    if (!help.data.empty() && !help.data[0]->subtitle) Tell(help.data[0]);
    isOpen = !isOpen;
}

void HelpItem::TapEntry(EventContext& context) {
    if (auto* row = context.item ? std::any_cast<const HelpConfigTableData*>(&context.item->data) : nullptr) Tell(*row);
}

void HelpItem::Tell(const HelpConfigTableData* row) {
    auto args = std::make_shared<HelpItemArgs>();
    args->tableData = row;
    EventSystem::Instance()->PostEvent(MessageDefine::OnRefreshHelpItem, args);
}

// The click on the title toggles, so this expects a closed item, as Init leaves it. The entries
// exist only after that click, which is why it comes first. A subtitle of 0 matches no entry.
void HelpItem::OnClickTitle(int subtitle) {
    btnTitle->Click();
    // Walks over a copy, since a click may change the list's children.
    for (const auto& entry : std::vector(list->Children())) {
        auto* row = std::any_cast<const HelpConfigTableData*>(&entry->data);
        if (row && (*row)->subtitle == subtitle) entry->Click();
    }
}

void HelpWindow::OnInit() {
    Build("UIRes/HelpWindow", "HelpWindow");
    titleList = Get<List>("titleList");
    titleList->SetScrollItemToViewOnClick(false);
    titleList->SetFoldInvisibleItems(true);
    OnTap("btnClose", &HelpWindow::CloseSelf, "CloseSelf");
}

void HelpWindow::OnShown() {
    events.On(MessageDefine::OnRefreshHelpItem, this, &HelpWindow::OnRefreshHelpItem, "HelpWindow.OnRefreshHelpItem");
    events.On(MessageDefine::OnRefreshHelp, this, &HelpWindow::OnRefreshHelpMenu, "HelpWindow.OnRefreshHelpMenu");
    OpenAnim();
}

void HelpWindow::SetData(EventArgs* args) {
    auto* help = As<HelpWindowArgs>(args);
    if (!help) return;
    // Refilled items start closed, so none counts as the open one until the next event.
    curItem = nullptr;
    if (!help->helpData.empty()) titleList->FromTop().Fill(help->helpData, [](HelpItem& item, const HelpData& topic) { item.Init(topic); });
    if (!help->tableData) return;
    for (const auto& child : std::vector(titleList->Children())) {
        auto* item = dynamic_cast<HelpItem*>(child.Get());
        if (!item || item->Topic() != help->tableData->maintitle) continue;
        item->OnClickTitle(help->tableData->subtitle);
        // Scrolls after the click, when the item has its opened height.
        if (titleList->Scroll()) titleList->Scroll()->ScrollToView(*item);
    }
}

void HelpWindow::OnRefreshHelpItem(EventArgs* args) {
    auto* chosen = As<HelpItemArgs>(args);
    if (chosen && chosen->tableData)
        Get<Component>("cmptText")->GetController("Name")->SetIndexSilently(chosen->tableData->masterplatetype);
}

// Keeps one topic open at a time. Opening the same topic again changes nothing here, and the first
// one opened has no other to close.
void HelpWindow::OnRefreshHelpMenu(EventArgs* args) {
    auto* opened = As<HelpItemArgs>(args);
    if (!opened || !opened->item || opened->item == curItem) return;
    Ref<HelpItem> before = std::exchange(curItem, opened->item);
    if (!before) return;
    // Closing the earlier topic shortens the list and can shift the new one, so the scroll comes
    // after it. If a tap had already closed that topic, closing it again does no harm.
    before->CloseList();
    if (titleList->Scroll()) titleList->Scroll()->ScrollToView(*curItem);
}

static const auto helpArgs = ScriptClass<HelpWindowArgs>("HelpWindowArgs").Base<EventArgs>().New<std::string>();
SCRIPT_ROW(HelpConfigTableData, Tables::Get<HelpConfigDataSet>().HelpConfigList.Find(id))
SCRIPT_ARGS(HelpItemArgs, tableData, item)

}  // namespace Orvane
