#pragma once

#include <memory>

#include "data/common_args.h"
#include "data/server_player_data.h"
#include "engine/event_system.h"
#include "engine/network/network_system.h"
#include "protocol/codec.h"

namespace Orvane {

// What a battle tells its window, and what the window asks of it:
//
//   OnRoundStart            RoundStartArgs  a turn has opened; its unit waits for a command. In the first round it comes twice,
//                                           first while the turn's order still moves
//   OnRoundStartPlay                        the unit acts
//   OnRoundEnd                              all of the turn has been shown
//   OnGodStartSkill                         the acting unit is a god beast
//   OnAutoAttackState       BoolArg         automatic play went on or off; also at each wave
//   OnChangeScaleState      OnChangeScaleStateArgs  the speed that counts now
//   OnChangeJumpAllMovieState  BoolArg      all movies are skipped, or not
//   UpdateSummonBar         UpdateSummonBarArg  the god beast makes ready (GameBattle_GodBeastSkillRet)
//   OnRfreshAutoSkill                       the skill that a hero uses by itself
//   OnSpAdd                 IntArg          the own team's skill points
//   OnSkillGainSP, OnGodBeastGainSP         gained points have arrived at their bar
//   OnRfreshItemList        ListArg         items of the secret area
//   OnDeleteItemList        IntArg          one was used
//   OnSkillInfoChange                       a cool-down changed
//   OnBattleEndMsg          BattleMsgArgs   GameBattle_BattleEnd
//
// Commands are calls of Turn. OnAutoFight, OnChangeTimeScale, OnJumpMovie, OnJumpAllMovie and SelectAvatar do the same for
// scripts and for units that are tapped.

/// A message of whoever computes the battle.
struct BattleMsgArgs final : EventArgs {
    MessagePtr msg;
    const int line = NetworkSystem::Line();  ///< over which it came
    explicit BattleMsgArgs(MessagePtr msg = nullptr) : msg(std::move(msg)) {}
    template <class Message>
    const Message* As() const {
        return dynamic_cast<const Message*>(msg.get());
    }
};

struct RoundStartArgs final : EventArgs {
    bool isSelf = false;  ///< a unit of the player's
    explicit RoundStartArgs(bool isSelf = false) : isSelf(isSelf) {}
};

/// The god beast's answer.
struct UpdateSummonBarArg final : EventArgs {
    MessagePtr arg;
    explicit UpdateSummonBarArg(MessagePtr arg = nullptr) : arg(std::move(arg)) {}
};

/// The speed that the battle has taken over.
struct OnChangeScaleStateArgs final : EventArgs {
    BattleSpeedType speedType;
    explicit OnChangeScaleStateArgs(BattleSpeedType speedType = BattleSpeedType::BattleSpeed_1) : speedType(speedType) {}
};

/// The speed that the player wants.
struct OnChangeTimeScaleArgs final : EventArgs {
    BattleSpeedType speedType;
    explicit OnChangeTimeScaleArgs(BattleSpeedType speedType = BattleSpeedType::BattleSpeed_1) : speedType(speedType) {}
};

}  // namespace Orvane
