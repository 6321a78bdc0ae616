#pragma once

#include "protocol/arena.pb.h"
#include "ui/smart_res_window.h"

namespace Orvane {

/// Those who teach: each can be fought again after a rest.
class CoachWindow final : public EnforceWindow {
public:
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::CoachWindow; }
    void SetData(EventArgs* args) override;
    void UnRegisterEvent() override;

protected:
    void OnInit() override;
    void OnShown() override;

private:
    void RefreshUI();
    void OnCloseButton();

    bool open = false;
};

/// One of them: his team, what a win brings, and how long he still rests.
class TrainItem final : public Component {
public:
    void SetInfo(const GameMessage::PVCTrain& coach);
    void OnUpdate() override;

private:
    void SetReward();
    void UpdateCountDown();
    void OnClickPvcStart();

    GameMessage::PVCTrain _trainServerData;
    int64_t shownSeconds = -1;
};

}  // namespace Orvane
