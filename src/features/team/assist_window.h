#pragma once

#include <memory>

#include "data/social/server_friend_list.h"
#include "data/team/team_draft.h"
#include "toolkit/button.h"
#include "toolkit/list.h"
#include "ui/smart_res_window.h"

namespace Orvane {

class TeamBoard;

/// A friend's hero who may come along once a day.
class TeamEditHelpHeroHead final : public Button {
public:
    void Init(const FriendPtr& lender, bool placed, bool picked, bool barred);
    void OnConstruct() override;

private:
    FriendPtr lender;
};

/// Friends' heroes for one fight: the player picks one, and then the place where he shall stand. The team's page follows each step.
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
    void Refresh();
    void Redraw();
    void DrawRow(int index, Component& row);
    void OnLender(EventContext& context);
    void OnPlace(int place);
    void Dismiss();
    void Report(int place);

    TeamDraft draft;
    std::unique_ptr<TeamBoard> board;
    Ref<List> list;
    std::vector<FriendPtr> lenders;
    FriendPtr picked;
};

}  // namespace Orvane
