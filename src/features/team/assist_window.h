#pragma once

#include <memory>

#include "data/team/team_draft.h"
#include "ui/smart_res_window.h"

namespace Orvane {

class GuestPicker;
class LendPanel;
class TeamBoard;

/// Who helps whom. For one fight: the player picks a hero of somebody else's, and then the place where he shall stand; the team's page
/// follows each step. Opened without a team: which of the player's heroes his friends may borrow.
class SelectAssistWindow final : public EnforceWindow {
public:
    SelectAssistWindow();
    ~SelectAssistWindow() override;
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::SelectAssistWindow; }
    bool IsOpaqueFullScreen() override { return true; }
    void SetData(EventArgs* args) override;

protected:
    void OnInit() override;
    void OnShown() override;

private:
    enum class For { Friends, Tower, Lending };
    TeamGuest::Kind Kind() const { return use == For::Tower ? TeamGuest::Kind::Hired : TeamGuest::Kind::Friend; }
    void Refresh();
    void Redraw();
    void OnPlace(int place);
    void OnSubmit();
    void Dismiss();
    void Report(int place);

    For use = For::Friends;
    TeamDraft draft;
    std::unique_ptr<TeamBoard> board;
    std::unique_ptr<GuestPicker> guests;
    std::unique_ptr<LendPanel> lend;
};

}  // namespace Orvane
