#pragma once

#include "team/team_selection_window.h"

namespace Orvane {

/// The team for a festival. Where heroes also learn by watching, they are chosen here too.
class ActivityInstanceTeamWindow final : public TeamSelectionWindow {
public:
    ActivityInstanceTeamWindow();
    ~ActivityInstanceTeamWindow() override;
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::ActivityInstanceTeamWindow; }
    void RegisterEvent() override;

protected:
    void OnInit() override;
    void OnPrepared() override;
    void Redraw() override;
    bool Start() override;

private:
    bool IsClass() const { return Prepared().sceneType == SceneTypeEnum::ActivityExp; }
    void ShowSeats();
    void OnSeat(EventContext& context);
    void OnWatcher();

    TeamDraft audience;  ///< heroes by their seats
    std::unique_ptr<HeroPicker> watchers;
};

}  // namespace Orvane
