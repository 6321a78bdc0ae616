#pragma once

#include <set>
#include <vector>

#include "data/item/player_head_table.h"
#include "toolkit/button.h"
#include "toolkit/list.h"
#include "ui/smart_res_window.h"

namespace Orvane {

/// A portrait or a frame to choose.
class PlayerPortraitItem final : public Button {
public:
    void Init(const PlayerHeadTableData& row, bool unlock, bool current, bool isNew);
};

/// How the player shows himself: his portrait, and the frame around it.
class PlayerHeadChangeWindow final : public EnforceWindow {
public:
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::PlayerHeadChangeWindow; }
    void SetData(EventArgs* args) override;

protected:
    void OnInit() override;
    void OnShown() override;

private:
    /// One of the two tabs.
    struct Shelf {
        std::vector<const PlayerHeadTableData*> rows;  ///< what the player has comes first
        std::set<int> owned, fresh;
        const PlayerHeadTableData* chosen = nullptr;
    };
    bool Frames() const;
    Shelf& Open() { return shelves[Frames()]; }
    int Worn() const;
    void FillShelf(bool frames);
    void ShowPreview();
    void RefreshList();
    void DrawRow(int index, Component& row);
    void Describe();
    void OnTab();
    void OnSelect();
    void OnChange();
    void OnChanged();

    Shelf shelves[2];
    Ref<List> list;
    double lastSaveTime = -1;
};

}  // namespace Orvane
