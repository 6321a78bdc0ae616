/*
 * Declares a guide window that tells a dialog as a routine, driven by taps.
 */
#pragma once

#include <memory>

#include "platform/routine.h"
#include "widgets/guide_overlay.h"

namespace Orvane {

class DialogLine;
struct GuideDialogWindowArgs;

/// Somebody has a word with the player, above whatever is open.
class GuideDialogWindow final : public GuideOverlay {
public:
    GuideDialogWindow();
    // Defined in the source file, where DialogLine is complete and unique_ptr can delete it.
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
    // Set by OnTapped, and cleared by Tell before each wait.
    bool tapped = false;
    Routines telling;
};

}  // namespace Orvane
