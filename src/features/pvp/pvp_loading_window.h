#pragma once

#include "ui/smart_res_window.h"

namespace Orvane {

namespace GameMessage {
class TeamDetailInfo;
}

/// Both teams of a match, before their battle. It goes with the other windows when that begins, or by itself when nothing does.
class PVPLoadingWindow final : public SmartResWindow {
public:
    bool IsOpaqueFullScreen() override { return true; }

protected:
    void OnInit() override;
    void Update() override;

private:
    /// `looks` to the right at 1, to the left at -1.
    void ShowSide(const char* leader, const char* lineup, const GameMessage::TeamDetailInfo& team, float looks);

    float left = 13;  ///< seconds: three to look at the teams, ten for the battle to come
};

}  // namespace Orvane
