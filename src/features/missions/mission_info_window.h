#pragma once

#include "data/mission/server_mission_data.h"
#include "ui/smart_res_window.h"

namespace Orvane {

/// How far a mission is, in the words and bars that rows and the window share.
void ShowMission(Component& view, const ServerMissionData& mission);

struct MissionInfoWindowArgs final : EventArgs {
    Ref<ServerMissionData> mission;
    explicit MissionInfoWindowArgs(Ref<ServerMissionData> mission = nullptr) : mission(std::move(mission)) {}
};

/// One mission of a map: what to do for it, and what it brings.
class MissionInfoWindow final : public EnforceWindow {
public:
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::MissionGuideInfoWindow; }
    void SetData(EventArgs* args) override;

protected:
    void OnInit() override;
    void OnShown() override { OpenAnim(); }

private:
    void OnClaim();

    Ref<ServerMissionData> mission;
};

}  // namespace Orvane
