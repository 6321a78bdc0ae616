#pragma once

#include <string>
#include <vector>

#include "data/table.h"
#include "toolkit/button.h"
#include "toolkit/list.h"
#include "ui/smart_res_window.h"

namespace Orvane {

struct HelpConfigTableData {
    int id = 0;
    int maintitle = 0;        ///< text id of the topic
    int subtitle = 0;         ///< text id of the entry; 0 for the topic's own text
    int masterplatetype = 0;  ///< page of the text panel
    std::string path;         ///< the screen that opens the help here
};

class HelpConfigDataSet final : public TableSet {
public:
    static constexpr std::string_view file = "HelpConfigData";
    Rows<HelpConfigTableData> HelpConfigList{this, "HelpConfigList", &HelpConfigTableData::id};
};

/// One topic with its rows.
struct HelpData {
    int id = 0;
    std::vector<const HelpConfigTableData*> data;
};

struct HelpWindowArgs final : EventArgs {
    const HelpConfigTableData* tableData = nullptr;  ///< where to open
    std::vector<HelpData> helpData;

    explicit HelpWindowArgs(const std::string& page);
};

class HelpItem;
struct HelpItemArgs final : EventArgs {
    const HelpConfigTableData* tableData = nullptr;
    Ref<HelpItem> item;
};

/// One topic in the list; opened, it shows its entries.
class HelpItem final : public Component {
public:
    void OnConstruct() override;
    void Init(const HelpData& topic);
    void CloseList();
    int Topic() const { return help.id; }
    /// As if the player had tapped the title, and then the entry.
    void OnClickTitle(int subtitle);

private:
    void RenderItem();
    void TapTitle();
    void TapEntry(EventContext& context);
    static void Tell(const HelpConfigTableData* row);

    Ref<Button> btnTitle;
    Ref<List> list;
    HelpData help;
    bool isOpen = false;
    float btnHeight = 0;
};

/// The whole help, topic by topic.
class HelpWindow final : public EnforceWindow {
public:
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::HelpWindow; }
    void SetData(EventArgs* args) override;

protected:
    void OnInit() override;
    void OnShown() override;

private:
    void OnRefreshHelpItem(EventArgs* args);
    void OnRefreshHelpMenu(EventArgs* args);

    Ref<List> titleList;
    Ref<HelpItem> curItem;
};

}  // namespace Orvane
