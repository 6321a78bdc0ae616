#pragma once

#include "data/story/guide_args.h"
#include "support/world.h"

namespace Orvane {

/// Does what a lesson asks for, as somebody who trusts it. False when none asks.
inline bool FollowLesson(World& world) {
    if (Player::Find("TurningWaitWindow") || !Stage::Root()->Touchable()) return false;
    for (const char* asked :
         {"GuideDialogWindow/tap", "BattleGuideBubbleWindow/touch", "GuideBubbleWindow/touch", "ForceGuildMainCitySysWIndow/triggerButton",
          "ForceGuildBattleFinishWIndow/triggerButton", "PicExplainWindow/btnClose", "GachaResultWindow/Confirm"})
        if (Player::Find(asked)) return world.player.Tap(asked);
    bool alone = Player::Find("GachaMainWindow/LuckydrawButton") && !Player::Find("GachaMainWindow/fanhui");
    return alone && world.player.Tap("GachaMainWindow/LuckydrawButton");
}

}  // namespace Orvane
