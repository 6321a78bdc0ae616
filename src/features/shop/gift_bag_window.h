#pragma once

#include "engine/question.h"
#include "ui/smart_res_window.h"

namespace Orvane {

class MessageDispatcher;

struct GiftBagArg final : EventArgs {
    bool getSuccess = false;
    explicit GiftBagArg(bool accepted = false) : getSuccess(accepted) {}
};

/// Takes a code of letters and digits, and brings what it is worth.
class GiftBagWindow final : public EnforceWindow {
public:
    static void Register(MessageDispatcher& dispatcher);
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::GiftBagWindow; }

protected:
    void OnInit() override;
    void OnShown() override;

private:
    void OnWritten();
    void OnSend();
    void OnAnswer(EventArgs* args);
    void Empty();

    std::string accepted;  ///< what was written last without other signs
    Question redeeming;
};

}  // namespace Orvane
