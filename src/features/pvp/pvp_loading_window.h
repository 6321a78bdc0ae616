#pragma once

#include "ui/smart_res_window.h"

namespace Orvane {

namespace GameMessage {
class TeamDetailInfo;
}

/// Both teams of a match, before their battle.
class PVPLoadingWindow final : public SmartResWindow {
public:
    bool IsOpaqueFullScreen() override { return true; }

protected:
    void OnInit() override;

private:
    void ShowSide(const char* leader, const char* lineup, const GameMessage::TeamDetailInfo& team);
};

}  // namespace Orvane
