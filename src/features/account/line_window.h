#pragma once

#include <functional>

#include "data/time_data_tool.h"
#include "ui/smart_res_window.h"

namespace Orvane {

/// A full server: how many players are ahead, and how many seconds that takes.
struct LineWindowAgrs final : EventArgs {
    std::function<void()> callback;  ///< enters once the time is up
    int playerNum = 0, waitTime = 0;
};

/// Shows the place in the queue and the time left.
class LineWindow final : public EnforceWindow {
public:
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::LineWindow; }
    void SetData(EventArgs* args) override;

protected:
    void OnInit() override;
    void OnShown() override { OpenAnim(); }
    void Update() override;

private:
    void RefreshRank();
    void OnHide() override;

    std::shared_ptr<LineWindowAgrs> mData;
    TimeDataTool::Moment mEndTime;
    float mCounter = 0, mIntervalTime = 0;
};

}  // namespace Orvane
