#pragma once

#include <memory>

#include "platform/routine.h"
#include "ui/smart_res_window.h"

namespace Orvane {

class DialogLine;
struct GuideDialogWindowArgs;
struct GuideTarget;

/// Somebody has a word with the player, above whatever is open.
class GuideDialogWindow final : public EnforceWindow {
public:
    GuideDialogWindow();
    ~GuideDialogWindow() override;
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::GuideDialogWindow; }
    void SetData(EventArgs* args) override;

protected:
    void OnInit() override;
    void OnHide() override;

private:
    Routine Tell(GuideDialogWindowArgs given);
    void OnTapped() { tapped = true; }

    std::unique_ptr<DialogLine> line;
    bool tapped = false;
    Routines telling;
};

/// Points at what to tap next, with a word about it.
class GuideBubbleWindow final : public EnforceWindow {
public:
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::GuideBubbleWindow; }
    void SetData(EventArgs* args) override;

protected:
    void OnInit() override;

private:
    void OnTouch();

    std::function<void()> touched;
};

}  // namespace Orvane
