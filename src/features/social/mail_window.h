/*
 * Declares the window for the player's letters and the button that stands for one letter in its
 * list. The window keeps its own vector of letter pointers beside the list widget, and its private
 * handlers are set up for filtering, taking rewards and deleting.
 */
#pragma once

#include "data/social/server_mail_list.h"
#include "toolkit/button.h"
#include "toolkit/list.h"
#include "ui/smart_res_window.h"

namespace Orvane {

/// A letter in the list.
class MailItem final : public Button {
public:
    void Init(const ServerMailData& mail);
};

/// The player's letters, and what is in them.
class MailWindow final : public EnforceWindow {
public:
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::MailWindow; }
    void SetData(EventArgs* args) override;

protected:
    void OnInit() override;
    void OnShown() override;

private:
    MailPtr Chosen() const;
    void Choose(int index);
    void UpdateList();
    void ShowContext();
    void DrawRow(int index, Component& row);

    void OnFilter();
    void OnMailBox();
    void OnRewardTaken(EventArgs* args);
    void OnDeleted();
    void OnReward();
    void OnDelete();
    void OnDeleteAllRead();

    std::vector<MailPtr> shown;
    Ref<List> list;
};

}  // namespace Orvane
