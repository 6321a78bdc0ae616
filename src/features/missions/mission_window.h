#pragma once

#include <memory>

#include "data/mission/server_mission_data.h"
#include "ui/smart_res_window.h"
#include "widgets/remain_time_counter.h"

namespace Orvane {

class MissionMaps;

/// What there is to do: each day, while growing, and on the maps for beginners.
class MissionMainWindow final : public PageWindow {
public:
    MissionMainWindow();
    ~MissionMainWindow() override;

    WindowPage SelfPage() const override { return WindowPage::MissionWindow; }
    void InitData(EventArgs* args) override;
    void Refresh() override { Redraw(); }

protected:
    void OnInit() override;
    void OnShown() override;
    void Update() override;

private:
    void OnTab();
    /// All of the page that the player sees.
    void Redraw();
    void ShowDay();
    void ShowBoxes();
    void DrawRow(int index, Component& row);
    void OnBox(int id);
    void OnBack();
    void OnHome();

    ServerMissionDataList::List shown;
    std::unique_ptr<MissionMaps> maps;
    std::unique_ptr<RemainTimeCounter> untilTomorrow;
};

}  // namespace Orvane
