/*
 * Runs the countdown for a full server. SetData takes the arguments and fixes the end time; Update
 * refreshes place and time at uneven intervals until then, closes the window and calls the
 * callback. mData doubles as the sign that the wait is still on, and OnHide reads it to tell
 * giving up from finishing.
 */
#include "account/line_window.h"

#include <algorithm>

#include "data/localized_data_tool.h"
#include "engine/script/class.h"
#include "platform/clock.h"
#include "platform/random.h"

namespace Orvane {

void LineWindow::OnInit() {
    Build("UIRes/LoginWindow", "LineWindow");
    OnTap("btnOk", &LineWindow::CloseSelf, "OnClose");
}

void LineWindow::SetData(EventArgs* args) {
    auto* line = As<LineWindowAgrs>(args);
    mData = line ? std::static_pointer_cast<LineWindowAgrs>(line->shared_from_this()) : nullptr;
    if (!mData) return;
    mEndTime = TimeDataTool::GetCurrentTime() + std::chrono::seconds(mData->waitTime);
    // Equal values make the first Update refresh at once.
    mCounter = mIntervalTime = 1;
}

void LineWindow::Update() {
    if (!mData || (mCounter += Clock::UnscaledDelta()) < mIntervalTime) return;
    mCounter = 0;
    mIntervalTime = Random::Float(1, 2.5f);
    RefreshRank();
    if (TimeDataTool::GetCurrentTime() < mEndTime) return Get("textTime")->SetText(TimeDataTool::RemainTimeShow(mEndTime));
    // Emptied before CloseSelf, or OnHide would report a failed login for a player whose turn has
    // come.
    auto enter = std::exchange(mData, nullptr)->callback;
    CloseSelf();
    if (enter) enter();
}

/// The place falls with the time, and wavers a little as a real queue does.
void LineWindow::RefreshRank() {
    float wait = static_cast<float>(std::max(mData->waitTime, 1));
    auto left = std::chrono::duration_cast<std::chrono::seconds>(mEndTime - TimeDataTool::GetCurrentTime());
    // With 60 s in all, 30 s left and 30 players, the share is 0.5 give or take 1/60, and the
    // place 14 or 15.
    float share = static_cast<float>(left.count()) / wait + Random::Float(-1 / wait, 1 / wait);
    int place = static_cast<int>(std::clamp(share, 0.f, wait) * static_cast<float>(mData->playerNum));
    Get("textLineNum")->SetText(LocalizedDataTool::GetStringWithFormat("LOGIN_LINEUP_RANK", place));
}

void LineWindow::OnHide() {
    EnforceWindow::OnHide();
    // Who gives up waiting, by the button or the back key, can choose another server.
    if (std::exchange(mData, nullptr) && EventSystem::Instance()) EventSystem::Instance()->PostEvent(MessageDefine::OnGameServerLoginFail);
}

SCRIPT_ARGS(LineWindowAgrs, playerNum, waitTime, callback)

}  // namespace Orvane
