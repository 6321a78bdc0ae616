/*
 * Replays a battle from its messages and writes down contradictions as texts in `faults`. Sent()
 * collects the rules, so it has to run before the battle; Received() sends a message on to the
 * Take() for its type. Events go through Play() to PlayEvent(), which changes the kept units one
 * by one, and TakeList() then compares a list from the server with them and puts it in their
 * place. The flags `started`, `between` and `acted` watch over the order: start, then turn and act
 * alternately, with a change of wave in between.
 */
#pragma once

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <map>
#include <set>
#include <string>
#include <vector>

#include "protocol/battle.pb.h"
#include "protocol/battle_event.pb.h"
#include "protocol/battle_rules.pb.h"
#include "protocol/codec.h"

namespace Orvane {

/// Watches a battle's messages from both directions and notes what the client couldn't replay: units that appear from
/// nowhere, events that nobody would see, lists that don't fit what was shown before. It keeps the units as the client
/// does, so `units` also tells how they stand.
class BattleContract {
public:
    // A unit as the last list showed it, with the events since then applied.
    struct Unit {
        GameBattleMsg::BattleHeroInfo record;
        bool changed = false;  ///< a buff may have changed its greatest hit points; the next list tells
        int Hp() const { return record.attr().hp(); }
    };
    std::map<int, Unit> units;  ///< by position
    // At most 20, each with the turn it was found in.
    std::vector<std::string> faults;
    std::set<int> seen;  ///< numbers of the messages and events that came by
    GameBattleMsg::GameBattle_RoundStart round;
    // The number of the latest turn as the server counts it. At 0 any first number is accepted.
    int rounds = 0;
    bool ended = false;
    int winner = 0;

    /// Forgets the last battle, but not the rules.
    void NewBattle() {
        // The rules are copied into a fresh object, and everything else falls back to its start
        // value. That includes `faults` and `seen`, so they have to be read before this call.
        BattleContract next;
        next.skills = skills, next.passives = passives, next.buffs = buffs, next.fusions = fusions;
        *this = std::move(next);
    }
    /// What the client sends, the rules included.
    void Sent(const google::protobuf::Message& message);
    /// What it receives.
    void Received(const google::protobuf::Message& message);

private:
    using Period = google::protobuf::RepeatedPtrField<GameBattleMsg::SkillEvent>;
    using Heroes = google::protobuf::RepeatedPtrField<GameBattleMsg::BattleHeroInfo>;
    // Where an event stands, which decides what it may do: an act only in Skill, a transformation
    // only in End, a revival in Opening or End. Hit is the period inside one blow of an act.
    enum class Place { Opening, Skill, Hit, End };

    // Notes a fault and goes on, so callers have to guard what they read afterwards. The arguments
    // are evaluated even if the check holds and must not touch a missing unit.
    template <class... Args>
    void Check(bool holds, fmt::format_string<Args...> text, Args&&... args) {
        if (!holds && faults.size() < 20)
            faults.push_back(fmt::format("round {}: {}", rounds, fmt::format(text, std::forward<Args>(args)...)));
    }
    // 1 to 10 is side 1, 11 to 100 side 2, and anything above is neither: 102 gives 3.
    static int TeamOf(int pos) { return pos > 100 ? 3 : pos > 10 ? 2 : 1; }
    // Seven seats on each side: 7 and 17 are seats, 8 and 102 are not.
    static bool IsSeat(int pos) { return (pos >= 1 && pos <= 7) || (pos >= 11 && pos <= 17); }

    void CheckUnit(const GameBattleMsg::BattleHeroInfo& record, bool placed);
    void TakeList(const Heroes& heroes, bool newWave = false);
    void Play(const Period& events, Place place, int actor);
    void PlayEvent(const GameBattleMsg::SkillEvent& event, Place place, int actor);
    void Buff(int pos, int buffId, int guid, int layers, int life, int type);

    void Take(const GameBattleMsg::GameBattle_Init& message);
    void Take(const GameBattleMsg::GameBattle_BattleStart& message);
    void Take(const GameBattleMsg::GameBattle_RoundStart& message);
    void Take(const GameBattleMsg::GameBattle_RoundLogic& message);
    void CheckOffered(const Unit& unit, int skillId);
    void Take(const GameBattleMsg::GameBattle_NextStage& message);
    void Take(const GameBattleMsg::GameBattle_StageStart& message);

    // The whole rows, because CheckOffered() needs price and hit point condition; of the other
    // rules the numbers are enough.
    std::map<int, GameBattleMsg::SkillInfo> skills;
    std::set<int> passives, buffs, fusions;
    // SP of sides 1 and 2 at index 0 and 1. A turn message sets them and event 5512 moves them, so
    // a skill is measured against what is left at that moment.
    std::array<int, 2> sp{};
    // `between` holds from the end of a wave to the start of the next. `acted` begins as true,
    // because the first turn has no act before it.
    bool started = false, between = false, acted = true;
    // A stage of 0 means that the wave isn't known yet; the first turn message sets it.
    int stage = 0, barLength = 0;
};

inline void BattleContract::Sent(const google::protobuf::Message& message) {
    // Other messages of the client are ignored. Rules that come again replace a skill of the same
    // number, while old numbers stay.
    if (auto* rules = dynamic_cast<const GameBattleMsg::GameBattle_InitSkill*>(&message)) {
        for (const auto& row : rules->skillinfos()) skills[row.id()] = row;
        for (const auto& row : rules->passiveskillinfos()) passives.insert(static_cast<int>(row.id()));
        for (const auto& row : rules->buffinfos()) buffs.insert(row.id());
        for (const auto& row : rules->bufffusions()) fusions.insert(row.id());
    }
}

inline void BattleContract::Received(const google::protobuf::Message& message) {
    using namespace GameBattleMsg;
    seen.insert(MessageId(message));
    Check(!ended, "{} after the end", message.GetTypeName());
    if (auto* init = dynamic_cast<const GameBattle_Init*>(&message)) Take(*init);
    if (auto* start = dynamic_cast<const GameBattle_BattleStart*>(&message)) Take(*start);
    if (auto* opens = dynamic_cast<const GameBattle_RoundStart*>(&message)) Take(*opens);
    if (auto* logic = dynamic_cast<const GameBattle_RoundLogic*>(&message)) Take(*logic);
    if (auto* next = dynamic_cast<const GameBattle_NextStage*>(&message)) Take(*next);
    if (auto* wave = dynamic_cast<const GameBattle_StageStart*>(&message)) Take(*wave);
    if (auto* end = dynamic_cast<const GameBattle_BattleEnd*>(&message)) {
        // The closing list is optional; an empty one would otherwise make all units vanish.
        if (end->heros_size()) TakeList(end->heros());
        Check(end->winteam() == 1 || end->winteam() == 2, "nobody wins");
        ended = true;
        winner = end->winteam();
    }
}

inline void BattleContract::CheckUnit(const GameBattleMsg::BattleHeroInfo& record, bool placed) {
    int pos = record.pos();
    Check(IsSeat(pos), "a unit at {}", pos);
    Check(record.id() > 0 && record.heroguid() > 0, "unit {} without a number", pos);
    const auto& attr = record.attr();
    Check(attr.maxhp() > 0 && attr.originmaxhp() >= attr.maxhp(), "unit {}: MaxHp {} of {}", pos, attr.maxhp(), attr.originmaxhp());
    Check(attr.hp() >= 0 && attr.hp() <= attr.maxhp(), "unit {}: {} of {} hit points", pos, attr.hp(), attr.maxhp());
    Check(record.skills_size() >= 4 && record.passiveskills_size() >= 4, "unit {} without four slots", pos);
    // The cool-down list has one entry for each filled slot, active or passive, without gaps. With
    // actives 11, 0, 13, 0 and a passive 12 in the second slot it has to start with 11, 12, 13;
    // `next` counts along.
    int next = 0;
    // Check() doesn't stop, so the sizes are asked again before the slots are read.
    for (int slot = 0; slot < 4 && record.skills_size() >= 4 && record.passiveskills_size() >= 4; ++slot) {
        int active = record.skills(slot), passive = record.passiveskills(slot);
        Check(!active || !passive, "unit {}: slot {} twice", pos, slot + 1);
        if (int id = active ? active : passive; id > 0) {
            Check(next < record.cooldownlist_size() && record.cooldownlist(next).skillid() == id, "unit {}: no cool-down of {}", pos, id);
            ++next;
        }
    }
    for (const auto& buff : record.bufflist()) Check(buffs.contains(buff.id()), "unit {}: no buff {}", pos, buff.id());
    // The length of the bar is known only from the battle's start on.
    Check(!placed || !started || (record.timeline() >= 0 && record.timeline() <= barLength), "unit {} at {} on the bar", pos,
          record.timeline());
}

/// A list names every unit, as the events before it left them.
inline void BattleContract::TakeList(const Heroes& heroes, bool newWave) {
    std::set<int> listed;
    for (const auto& record : heroes) {
        int pos = record.pos();
        Check(listed.insert(pos).second, "two units at {}", pos);
        CheckUnit(record, true);
        auto known = units.find(pos);
        // In a new wave side 2 is replaced without a comparison; only a unit with the number of
        // its predecessor on that seat is a fault.
        if (newWave && TeamOf(pos) == 2) {
            Check(known == units.end() || known->second.record.heroguid() != record.heroguid(), "the unit at {} is an old one", pos);
            units[pos] = {record};
            continue;
        }
        if (known == units.end()) {
            // Taken in all the same, or later messages would complain about this unit again.
            Check(false, "a unit at {} from nowhere", pos);
            units[pos] = {record};
            continue;
        }
        const auto& before = known->second.record;
        Check(before.heroguid() == record.heroguid() && before.id() == record.id(), "unit {} is rebuilt", pos);
        Check(before.attr().hp() == record.attr().hp() || known->second.changed, "unit {}: {} hit points shown, {} in the list", pos,
              before.attr().hp(), record.attr().hp());
        Check(before.attr().progress() == record.attr().progress(), "unit {}: another gauge", pos);
        auto buffsOf = [](const GameBattleMsg::BattleHeroInfo& unit) {
            std::string text;
            // Sorted by the buff's own number, so the order in the list doesn't matter. Buff 31
            // with 2 layers and life 3 becomes "31x2/3 ".
            std::map<int, std::string> byGuid;
            for (const auto& buff : unit.bufflist())
                byGuid[buff.buffguid()] = fmt::format("{}x{}/{} ", buff.id(), buff.layer(), buff.life());
            for (const auto& entry : byGuid) text += entry.second;
            return text;
        };
        Check(buffsOf(before) == buffsOf(record), "unit {}: buffs [{}] shown, [{}] in the list", pos, buffsOf(before), buffsOf(record));
        // The list counts from here on, and `changed` is false again.
        known->second = {record};
    }
    for (auto unit = units.begin(); unit != units.end();) {
        if (!listed.contains(unit->first)) {
            // Only side 2 may lose units this way, and only as a wave begins. The unit is removed
            // in either case, and erase() gives the next one to look at.
            Check(newWave && TeamOf(unit->first) == 2, "the unit at {} vanishes", unit->first);
            unit = units.erase(unit);
        } else {
            ++unit;
        }
    }
}

// Starts the replay over, also for a player who comes back. `ended` stays as it is, so after a
// finished battle NewBattle() has to come first or this message is already a fault.
inline void BattleContract::Take(const GameBattleMsg::GameBattle_Init& message) {
    Check(message.guid() > 0 && (message.libtype() == 1 || message.libtype() == 2), "a start message without its room");
    units.clear();
    started = between = false;
    acted = true;
    rounds = stage = 0;  // a player who comes back joins in the middle
    std::set<int> guids;
    for (const auto& record : message.heros()) {
        CheckUnit(record, true);
        Check(guids.insert(record.heroguid()).second, "unit number {} twice", record.heroguid());
        units[record.pos()] = {record};
    }
}

inline void BattleContract::Take(const GameBattleMsg::GameBattle_BattleStart& message) {
    Check(message.timescale() > 0 && message.maxtimeline() > 0, "the clock stands still");
    // Both are set before the list is taken, since CheckUnit() then holds each unit's place
    // against the bar.
    barLength = message.maxtimeline();
    started = true;
    TakeList(message.heros());
    Play(message.onbattlestart().events(), Place::Opening, 0);
}

inline void BattleContract::Take(const GameBattleMsg::GameBattle_RoundStart& message) {
    Check(started && !between, "a turn before the start");
    Check(acted, "a turn before the last one ended");
    Check(rounds == 0 || message.curround() == rounds + 1, "turn {} follows {}", message.curround(), rounds);
    acted = false;
    rounds = message.curround();
    round = message;
    Check(message.timescale() > 0 && message.quetime() > 0, "the clock stands still");
    if (!stage) stage = message.curstage();
    Check(message.curstage() == stage && message.maxstage() >= stage, "wave {} of {}", message.curstage(), message.maxstage());
    // The list comes first: the checks below compare the acting unit and the queue with the units
    // it leaves.
    TakeList(message.herolist());
    for (const auto* list :
         {&message.teamsp(), &message.teamspmax(), &message.beastenergy(), &message.beastenergymax(), &message.nextsprecover()})
        Check(list->size() == 2, "a list of sides with {} entries", list->size());
    for (int side = 0; side < 2 && message.teamsp_size() == 2; ++side)
        Check(message.teamsp(side) >= 0 && message.teamsp(side) <= message.teamspmax(side), "{} SP of {}", message.teamsp(side),
              message.teamspmax(side));
    const auto& hero = message.hero();
    // 102 is no seat, so this one isn't among the units and is known by its number alone.
    if (hero.pos() == 102) {
        Check(hero.id() == 10000, "the weather is {}", hero.id());
    } else {
        auto unit = units.find(hero.pos());
        Check(unit != units.end() && unit->second.record.SerializeAsString() == hero.SerializeAsString(),
              "the acting unit's two records differ");
        Check(hero.attr().hp() > 0, "a fallen unit has the turn");
    }
    std::set<int> queued;
    for (const auto& entry : message.heroque()) queued.insert(entry.heropos());
    Check(message.heroque_size() == static_cast<int>(queued.size()), "somebody waits twice");
    Check(message.heroque_size() && message.heroque(0).heropos() == hero.pos() && message.heroque(0).timeline() == barLength,
          "the acting unit isn't first");
    // Works both ways: a standing unit has to be in the queue, and a fallen one must not be.
    for (const auto& [pos, unit] : units) Check(queued.contains(pos) == (unit.Hp() > 0), "unit {} on the turn bar", pos);
    if (message.teamsp_size() == 2) sp = {message.teamsp(0), message.teamsp(1)};
    // contains() goes first here and in `stands`, because units[...] would create an empty unit.
    if (int focus = message.focuspos()) Check(units.contains(focus) && units[focus].Hp() > 0, "the focus on a fallen unit");
    Play(message.onroundstart().events(), Place::Opening, 0);
}

inline void BattleContract::Take(const GameBattleMsg::GameBattle_RoundLogic& message) {
    int actor = message.sourcepos();
    Check(started && !acted && message.curround() == rounds && actor == round.hero().pos(), "unit {} acts out of turn", actor);
    acted = true;
    Check(message.timescale() > 0 && message.teamsp_size() == 2, "an act without clock or SP");
    Check(!message.skillid() || skills.contains(message.skillid()), "no skill {}", message.skillid());
    auto stands = [&](int pos) { return units.contains(pos) && units[pos].Hp() > 0; };
    // No actor is named yet, so these events may touch the attacker. It can even fall here, which
    // is why it is looked at again afterwards.
    Play(message.onskillstart().events(), Place::Opening, 0);
    if (message.maintargets_size()) {
        Check(stands(actor), "the fallen unit {} attacks", actor);
        // CheckOffered() divides by the greatest hit points, which an empty record doesn't have.
        if (stands(actor)) CheckOffered(units[actor], message.skillid());
        for (int pos : message.maintargets()) Check(units.contains(pos), "nobody at {}", pos);
        Play(message.onskill().events(), Place::Skill, actor);
    } else {
        Check(message.onskill().events_size() == 0, "a skill without targets");
    }
    // Follow-ups have actors of their own. Each is looked at when its turn comes, after the events
    // of the one before.
    for (const auto& extra : message.onextraattack()) {
        Check(stands(extra.sourcepos()), "the fallen unit {} strikes back", extra.sourcepos());
        Check(skills.contains(extra.skillid()) && extra.maintargets_size(), "a follow-up without skill or target");
        Play(extra.extraperiod().events(), Place::Skill, extra.sourcepos());
    }
    Play(message.onroundend().events(), Place::End, 0);
    std::set<int> told;
    // The closing table has to name all units, fallen ones too, and its numbers become the new
    // state that the next list is compared with.
    for (const auto& entry : message.herofinalhp()) {
        told.insert(entry.pos());
        if (!units.contains(entry.pos())) {
            Check(false, "final hit points of nobody at {}", entry.pos());
            continue;
        }
        Unit& unit = units[entry.pos()];
        bool swept = entry.hp() == 0 && (unit.record.beastinfo().id() > 0 || unit.record.issummoned());  // goes with its side
        Check(unit.Hp() == entry.hp() || unit.changed || swept, "unit {}: {} hit points shown, {} at the end", entry.pos(), unit.Hp(),
              entry.hp());
        unit.record.mutable_attr()->set_hp(entry.hp());
    }
    Check(told.size() == units.size(), "final hit points of {} units of {}", told.size(), units.size());
}

/// The battle window would have offered the skill.
inline void BattleContract::CheckOffered(const Unit& unit, int skillId) {
    const auto& list = unit.record.skills();
    if (std::find(list.begin(), list.end(), skillId) == list.end()) return;  // an item's, or a god beast's
    const GameBattleMsg::SkillInfo& skill = skills[skillId];
    // A price is a negative gain: gainsp -3 with a factor of 2 costs 6, and a factor of 0 counts
    // as 1. A skill that gains SP gets a negative cost.
    int cost = -skill.gainsp() * std::max(1, round.multspspend());
    bool chaos = std::ranges::count(unit.record.herostate(), 6) > 0 || unit.changed;  // it doesn't ask
    // With `nospcheck` a skill whose cost isn't 0 skips the cool-down as well; a free one is still
    // held to it.
    if (!chaos && !(round.nospcheck() && cost)) {
        for (const auto& entry : unit.record.cooldownlist())
            Check(entry.skillid() != skillId || entry.cooldown() == 0, "skill {} rests for {} turns", skillId, entry.cooldown());
        int team = TeamOf(unit.record.pos());
        Check(cost <= sp[static_cast<size_t>(team - 1)], "skill {} costs {} of {} SP", skillId, cost, sp[static_cast<size_t>(team - 1)]);
    }
    // Rounded down: 299 of 1000 is 29 %. A bound of 30 asks for at most 30 %, one of -30 for at
    // least 70 %, and 0 asks for nothing.
    int percent = unit.Hp() * 100 / unit.record.attr().maxhp(), bound = skill.hpstate();
    Check(unit.changed || !bound || (bound > 0 ? percent <= bound : percent >= 100 + bound), "skill {} at {} % hit points", skillId,
          percent);
}

inline void BattleContract::Take(const GameBattleMsg::GameBattle_NextStage& message) {
    // Looked at before the closing events, so those can't make up for a unit that still stands.
    for (const auto& [pos, unit] : units) Check(TeamOf(pos) == 1 || unit.Hp() == 0, "the wave is over, but {} stands", pos);
    Play(message.onstageend().events(), Place::End, 0);
    // Until the next wave starts, a turn message is a fault.
    between = true;
}

inline void BattleContract::Take(const GameBattleMsg::GameBattle_StageStart& message) {
    Check(between && message.curstage() == stage + 1, "wave {} follows {}", message.curstage(), stage);
    stage = message.curstage();
    between = false;
    TakeList(message.heros(), true);
}

inline void BattleContract::Play(const Period& events, Place place, int actor) {
    for (const auto& event : events) PlayEvent(event, place, actor);
}

// Does the common part of four events; `type` is the number of the event. A buff is known by id
// and guid together, so a unit can carry the same one twice.
inline void BattleContract::Buff(int pos, int buffId, int guid, int layers, int life, int type) {
    if (!units.contains(pos)) return Check(false, "a buff for nobody at {}", pos);
    Unit& unit = units[pos];
    auto& list = *unit.record.mutable_bufflist();
    auto held = std::find_if(list.begin(), list.end(), [&](const auto& buff) { return buff.id() == buffId && buff.buffguid() == guid; });
    Check(buffs.contains(buffId), "no buff {}", buffId);
    unit.changed = true;
    if (type == 5504) {
        Check(held == list.end() && layers > 0, "buff {} of {} again", buffId, pos);
        auto* buff = list.Add();
        buff->set_id(buffId), buff->set_buffguid(guid), buff->set_layer(layers), buff->set_life(life);
        return;
    }
    if (held == list.end()) return Check(false, "unit {} doesn't carry buff {}", pos, buffId);
    // 5506 needs the buff to be there but changes nothing in the record's list; new layers and
    // life come with 5519.
    if (type == 5505) {
        list.erase(held);
    } else if (type == 5519) {
        held->set_layer(layers), held->set_life(life);
    }
}

inline void BattleContract::PlayEvent(const GameBattleMsg::SkillEvent& event, Place place, int actor) {
    using namespace GameBattleMsg;
    int type = event.msgtype();
    seen.insert(type);
    // The event's type is also the number of the message in its payload.
    auto payload = DecodeMessage(type, event.eventmsg());
    if (!payload) return Check(false, "event {} can't be read", type);
    // The pointer serves only to name the type and is never followed. The cast isn't checked, so
    // the number of a case and its type have to match.
    auto as = [&]<class T>(const T*) { return static_cast<const T&>(*payload); };
    // Notes a missing unit and gives null, so each caller has to test the result.
    auto unitAt = [&](int pos) -> Unit* {
        Check(units.contains(pos), "event {} for nobody at {}", type, pos);
        return units.contains(pos) ? &units[pos] : nullptr;
    };
    auto newUnit = [&](const BattleHeroInfo& record) {
        CheckUnit(record, true);
        Check(record.pos() != actor || place == Place::End, "the acting unit {} is replaced while it acts", actor);
        units[record.pos()] = {record};
    };
    // True among the blows of a skill or follow-up. Events of an opening or an end have actor 0,
    // so the limits on the acting unit fall away.
    bool acting = place != Place::End && actor;
    switch (type) {
        case 5501: {
            auto act = as((SkillEvent_Act*)nullptr);
            // An act inside the hit of another one would have the place Hit and is refused by
            // this.
            Check(place == Place::Skill && act.sourcepos() == actor, "an act of {} where it ends the replay", act.sourcepos());
            for (const auto& hit : act.hitlist()) {
                Check(units.contains(hit.targetpos()), "a hit on nobody at {}", hit.targetpos());
                // Only acts that are no attack may aim at the actor.
                Check(!act.isatk() || hit.targetpos() != actor, "unit {} strikes itself", actor);
                Play(hit.hitperiod().events(), Place::Hit, actor);
            }
            break;
        }
        case 5503: {
            auto heal = as((SkillEvent_Heal*)nullptr);
            if (Unit* unit = unitAt(heal.targetpos())) {
                Check(unit->Hp() > 0, "the fallen unit {} is healed", heal.targetpos());
                // Stops at the greatest hit points: 90 of 100 healed by 25 gives 100.
                unit->record.mutable_attr()->set_hp(std::min(unit->record.attr().maxhp(), unit->Hp() + heal.heal()));
            }
            break;
        }
        case 5504: {
            auto add = as((SkillEvent_AddBuff*)nullptr);
            Check(!acting || add.targetpos() != actor, "buff {} changes the acting unit's pose", add.buffid());
            Check(!add.fuseid() || fusions.contains(add.fuseid()), "no fusion {}", add.fuseid());
            Buff(add.targetpos(), add.buffid(), add.buffguid(), add.buffnum(), add.life(), type);
            break;
        }
        case 5505: {
            auto gone = as((SkillEvent_RemoveBuff*)nullptr);
            Check(!acting || gone.targetpos() != actor, "the end of buff {} changes the acting unit's pose", gone.buffid());
            Buff(gone.targetpos(), gone.buffid(), gone.buffguid(), 0, 0, type);
            break;
        }
        case 5506: {
            auto change = as((SkillEvent_BuffLayerChange*)nullptr);
            Buff(change.ownerpos(), change.buffid(), change.buffguid(), change.buffnum(), change.life(), type);
            break;
        }
        case 5519: {
            auto change = as((SkillEvent_UpdateBuff*)nullptr);
            Buff(change.ownerpos(), change.buffid(), change.buffguid(), change.buffnum(), change.life(), type);
            break;
        }
        case 5507: {
            auto damage = as((SkillEvent_Damage*)nullptr);
            Check(!acting || (damage.targetpos() != actor && damage.sharedamagepos() != actor), "unit {} is hurt while it acts", actor);
            Check(!damage.sharedamagepos() || units.contains(damage.sharedamagepos()), "damage shared with nobody");
            if (Unit* unit = unitAt(damage.targetpos())) {
                Check(unit->Hp() > 0, "the fallen unit {} is hurt", damage.targetpos());
                // A shield may take the whole blow, so damage 0 is accepted as long as the
                // shield's part is above 0.
                Check(damage.damage() > 0 || damage.shield() > 0, "no damage to {}", damage.targetpos());
                unit->record.mutable_attr()->set_hp(std::max(0, unit->Hp() - damage.damage()));
            }
            break;
        }
        case 5508: {
            auto relive = as((SkillEvent_Relive*)nullptr);
            if (Unit* unit = unitAt(relive.targetpos())) {
                Check(unit->Hp() == 0 && relive.hp() > 0, "unit {} stands up, but hadn't fallen", relive.targetpos());
                Check(place == Place::End || place == Place::Opening, "unit {} stands up among the blows", relive.targetpos());
                unit->record.mutable_attr()->set_hp(relive.hp());
            }
            break;
        }
        case 5514: newUnit(as((SkillEvent_SummonerHero*)nullptr).summonedhero()); break;
        case 5515:
            Check(place == Place::End, "a unit takes another form among the blows");
            newUnit(as((SkillEvent_TransformHero*)nullptr).transformhero());
            break;
        case 5516: {
            auto passive = as((SkillEvent_TriggerPassiveSkill*)nullptr);
            Unit* unit = unitAt(passive.sourcepos());
            // Null has been noted by unitAt() and counts as fallen here.
            Check(unit && unit->Hp() > 0, "the fallen unit {} shows a passive", passive.sourcepos());
            Check(!acting || passive.sourcepos() != actor, "passive {} cuts the skill of {} short", passive.skillid(), actor);
            Check(passives.contains(passive.skillid()), "no passive {}", passive.skillid());
            break;
        }
        case 5518: {
            auto progress = as((SkillEvent_AddProgress*)nullptr);
            if (Unit* unit = unitAt(progress.sourcepos())) unit->record.mutable_attr()->set_progress(progress.curprogress());
            break;
        }
        case 5512: {
            auto gain = as((SkillEvent_AddSP*)nullptr);
            // Any other side would lie outside the two entries.
            if (gain.teamid() == 1 || gain.teamid() == 2) sp[static_cast<size_t>(gain.teamid() - 1)] = gain.cur();
            break;
        }
        case 5521: {
            auto change = as((SkillEvent_ChangeCD*)nullptr);
            // A later skill is checked against this value until the next list brings its own.
            if (Unit* unit = unitAt(change.sourcepos()))
                for (auto& entry : *unit->record.mutable_cooldownlist())
                    if (entry.skillid() == change.skillid()) entry.set_cooldown(change.curcd());
            break;
        }
        // These are known and change nothing that is kept here.
        case 5509:
        case 5517:
        case 5520: break;
        default: Check(false, "event {} shows nothing", type);
    }
}

}  // namespace Orvane
