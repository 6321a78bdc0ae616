#pragma once

#include "ui/smart_res_window.h"

namespace Orvane {

enum class TurningStyle { SendTurning = 0, ReconnectTurning = 1 };

struct TurningWaitWindowArg final : EventArgs {
    TurningStyle style;
    explicit TurningWaitWindowArg(TurningStyle style = TurningStyle::SendTurning) : style(style) {}
};

/// Takes all touches while the client waits for the server. The turning mark comes at once when the connection is made
/// anew, and after a second when a reply is late. It gives up after a while and says so.
class TurningWaitWindow final : public EnforceWindow {
public:
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::TurningWaitWindow; }
    void SetData(EventArgs* args) override;
    bool IsShowTurning() const { return Get("spine")->Visible(); }

protected:
    void OnInit() override;
    void OnShown() override;
    void Update() override;

private:
    void ShowTurning(bool show);

    TurningStyle curStyle = TurningStyle::ReconnectTurning;
    float tickCount = 0, overTurningTime = 20;
};

}  // namespace Orvane
