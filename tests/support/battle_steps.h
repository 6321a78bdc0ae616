#pragma once

#include <gtest/gtest.h>

#include <initializer_list>

#include "battle/field/avatar.h"
#include "battle/field/avatar_bar.h"
#include "battle/field/battle_field.h"
#include "battle/flow/mod_battle.h"
#include "battle/flow/replay.h"
#include "battle/flow/turn.h"
#include "engine/game_engine.h"
#include "protocol/pve.pb.h"
#include "support/world.h"
#include "toolkit/button.h"

namespace Orvane {

// What journeys through battles do alike.

/// For servers: their battles' enemies fall at the first blow.
constexpr const char* enemiesFallAtOnce = R"(
    local usual = startRoom
    function startRoom(fields)
        local guid, server = usual(fields)
        local battle = fields.players[1].room.battle
        for _, wave in ipairs(battle.waves) do
            for _, hero in ipairs(wave) do hero.attrInit.MaxHp = { baseVal = 1 } end
        end
        for _, unit in battle:Each() do if unit.team == 2 then unit.hp = 1 end end
        return guid, server
    end)";

/// As if the player had begun it from the map.
inline void EnterLevel(int level) {
    GameMessage::GameMessage_CGEnterScene request;
    request.set_config_id(level);
    GameEngine::Send(request);
}

/// Somebody's act is being shown.
inline bool InTurn() {
    return ModBattle::Current() && ModBattle::Current()->replay->CurState() == Replay::Phase::RoundSkillLogic;
}

/// Taps on through what the battle has brought, as often as the result asks, and goes back.
inline bool LeaveResult(World& world) {
    auto asks = [] { return Player::Find("BattleEndNewWindow/continue") || Player::Find("BattleEndNewWindow/Return"); };
    while (world.WaitFor(asks, 60)) {
        if (Player::Find("BattleEndNewWindow/Return")) return world.Tap("BattleEndNewWindow/Return/BattleEnd");
        world.player.Tap("BattleEndNewWindow/continue");
    }
    return false;
}

/// The same after a match or a duel: taps on until its windows are gone.
inline bool LeaveMatch(World& world) {
    if (!world.WaitForObject("PVPBattleEndWindow/TriggerComponent", 60)) return false;
    world.player.Wait(1);
    return world.WaitFor(
        [&] {
            for (const char* next : {"PVPLevelPromoteWindow/close", "PVPBattleEndWindow/TriggerComponent"})
                if (Player::Find(next)) {
                    world.player.Tap(next);
                    return false;
                }
            return !ModBattle::Current();
        },
        30);
}

/// The player is asked for a skill.
inline bool Chooses() {
    ModBattle* battle = ModBattle::Current();
    return battle && Player::Find("Skill01") && battle->turn->IsChoosing() && battle->turn->CurSelectSkill() > 0;
}

inline bool Over() {
    ModBattle* battle = ModBattle::Current();
    return !battle || battle->IsRoomEnd();
}

/// The weakest of those whom the field marks for the chosen skill.
inline Avatar* Marked() {
    Avatar* target = nullptr;
    for (const auto& unit : ModBattle::Current()->field->Avatars())
        if (unit->look.IsMarkedAsTarget() && (!target || unit->Hp() < target->Hp())) target = unit.Get();
    return target;
}

/// Taps the weakest that the field marks for what is chosen.
inline bool Aim(World& world) {
    Avatar* target = Marked();
    if (!target) return false;
    Component& bar = target->avatarBarContr->UI();
    Object* body = Player::Find("Body", &bar);
    return world.player.Tap(body ? body : Player::Find("Bodygod", &bar)) && world.WaitFor([] { return !Chooses(); }, 1);
}

/// Strikes like a person: the first of these skills that can be used and has somebody to aim at.
inline bool Act(World& world, std::initializer_list<int> wishes = {4, 3, 2, 1}) {
    for (int i : wishes) {
        if (!Chooses()) break;
        auto* button = dynamic_cast<Button*>(Player::Find("Skill0" + std::to_string(i)));
        if (!world.player.Tap(button) || !button->Selected()) continue;
        if (Aim(world)) return true;
    }
    return !Chooses();
}

/// The sign over somebody who has something to say.
inline Object* SpeechSign() {
    if (!ModBattle::Current() || !ModBattle::Current()->field) return nullptr;
    for (const auto& unit : ModBattle::Current()->field->Avatars())
        if (Object* sign = unit->avatarBarContr ? Player::Find("dialogButton", &unit->avatarBarContr->UI()) : nullptr) return sign;
    return nullptr;
}

/// For journeys that lead through a battle: the heroes fight by themselves, as with the button for it.
inline void LetThemFight() {
    ModBattle* battle = ModBattle::Current();
    if (battle && battle->turn && battle->GetCurRoundInfo() && !battle->IsAuto()) battle->turn->SetAuto(true);
}

}  // namespace Orvane
