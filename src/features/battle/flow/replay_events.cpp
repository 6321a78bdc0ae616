/*
 * Turns one serialized battle event into a call on the unit or the field it concerns.
 * PlaySkillEvent offers the event to the listed payload types in turn; the first whose message id
 * matches parses the bytes and passes the payload through Hooks::Run to the matching operator of
 * Player. Most operators look up a unit by its position and hand the payload to it, while summons,
 * transformations and the queue go to the field. Nothing is kept between calls but the ids and
 * hook names, worked out once per type.
 */
#include "battle/flow/replay_events.h"

#include "battle/field/avatar.h"
#include "battle/field/battle_field.h"
#include "battle/flow/battle_side.h"
#include "data/common_args.h"
#include "engine/hooks.h"
#include "platform/log.h"
#include "protocol/battle.pb.h"
#include "protocol/battle_event.pb.h"
#include "protocol/codec.h"
#include "ui/ui_manager.h"

namespace Orvane {
namespace {

using namespace GameBattleMsg;

constexpr int thunder = 1;  ///< a kind of notice
constexpr float queueUpdateTime = 0.5f;

/// One operator for each kind of event.
struct Player {
    BattleField& field;

    // An empty position is no error: the change is dropped and nothing is logged, as a unit may
    // have gone before its event is played.
    template <class Change>
    void At(int pos, Change change) const {
        if (Ref<Avatar> unit = field.GetAvatarByPos(pos)) change(*unit);
    }

    void operator()(const SkillEvent_Act& act) const {
        At(act.sourcepos(), [&](Avatar& unit) {
            unit.acts.Release();  // what it still held would strike the wrong targets later
            unit.acts.SetActEvent(act);
        });
    }
    void operator()(const SkillEvent_Damage& damage) const {
        At(damage.targetpos(), [&](Avatar& unit) { unit.events.OnDamage(damage); });
    }
    void operator()(const SkillEvent_Heal& heal) const {
        At(heal.targetpos(), [&](Avatar& unit) { unit.events.OnHeal(heal); });
    }
    void operator()(const SkillEvent_Relive& relive) const {
        At(relive.targetpos(), [&](Avatar& unit) { unit.events.OnRelive(relive); });
    }
    void operator()(const SkillEvent_AddBuff& buff) const {
        At(buff.targetpos(), [&](Avatar& unit) { unit.events.OnAddBuff(buff); });
    }
    void operator()(const SkillEvent_RemoveBuff& buff) const {
        At(buff.targetpos(), [&](Avatar& unit) { unit.events.OnRemoveBuff(buff); });
    }
    void operator()(const SkillEvent_BuffLayerChange& change) const {
        At(change.ownerpos(), [&](Avatar& unit) { unit.events.OnBuffLayerChange(change); });
    }
    void operator()(const SkillEvent_UpdateBuff& change) const {
        At(change.ownerpos(), [&](Avatar& unit) { unit.events.UpdateBuff(change); });
    }
    void operator()(const SkillEvent_SpecialMark& marks) const {
        At(marks.targetpos(), [&](Avatar& unit) { unit.events.OnSpecialMarkList(marks.marklist()); });
    }
    void operator()(const SkillEvent_TriggerPassiveSkill& passive) const {
        At(passive.sourcepos(), [&](Avatar& unit) { unit.events.OnTriggerPassiveSkill(passive.skillid()); });
    }
    void operator()(const SkillEvent_AddProgress& progress) const {
        At(progress.sourcepos(), [&](Avatar& unit) { unit.events.OnAddProcess(progress); });
    }
    void operator()(const SkillEvent_ChangeCD& change) const {
        At(change.sourcepos(), [&](Avatar& unit) { unit.events.OnChangeCD(change); });
    }
    void operator()(const SkillEvent_SummonerHero& summons) const { field.OnNewAvatar(summons.summonedhero()); }
    void operator()(const SkillEvent_TransformHero& change) const { field.OnNewAvatar(change.transformhero()); }
    void operator()(const SkillEvent_UpdateQueue& queue) const { field.RefreshAvatarsSpeedLine(queue.heroque(), queueUpdateTime); }
    /// Only the player's own team has a bar.
    void operator()(const SkillEvent_AddSP& points) const {
        // The first unit found of the team settles it, because the owner is read from that unit
        // alone. Returning after it, own team or not, keeps OnSpAdd to one post per event however
        // many units share the team. A team without units posts nothing.
        for (const auto& unit : field.Avatars()) {
            if (unit->TeamId() != points.teamid()) continue;
            if (unit->BattleHeroInfo().owner() == SelfGuid())
                EventSystem::Instance()->PostEvent(MessageDefine::OnSpAdd, std::make_shared<IntArg>(points.cur()));
            return;
        }
    }
    void operator()(const SkillEvent_BattleNotice& notice) const {
        if (notice.noticetype() == thunder && UIManager::Instance()) UIManager::Instance()->ShowPromptByDesId("THUNDER");
    }
};

// Tells whether the event is of this type, not whether it could be played: an unreadable payload
// is logged and still gives true, so that the search ends there.
template <class Event>
bool PlayAs(const Player& player, const SkillEvent& event) {
    static const int id = MessageIdOf(*Event::descriptor());
    if (event.msgtype() != id) return false;
    Event payload;
    if (payload.ParseFromString(event.eventmsg())) {
        // Prefix and message name together make the hook's name, such as
        // SkillEvents.SkillEvent_Damage, so renaming a message also renames its hook.
        static const std::string name = "SkillEvents." + Event::descriptor()->name();
        Hooks::Run(
            name, [&player](const Event& shown) { player(shown); }, std::move(payload));
    } else {
        LogSystem::Error("the battle's event {0} can't be read", id);
    }
    return true;
}

// The fold over || tries the types from left to right and stops at the first that takes the event.
// If none does, the event is dropped without a log entry.
template <class... Events>
void Play(const Player& player, const SkillEvent& event) {
    (void)(PlayAs<Events>(player, event) || ...);
}

}  // namespace

void PlaySkillEvent(BattleField& field, const SkillEvent& event) {
    // A new kind of event needs both an operator in Player and an entry here; without the entry
    // its id matches nothing.
    Play<SkillEvent_Act, SkillEvent_Damage, SkillEvent_AddBuff, SkillEvent_RemoveBuff, SkillEvent_Heal, SkillEvent_BuffLayerChange,
         SkillEvent_UpdateBuff, SkillEvent_SpecialMark, SkillEvent_TriggerPassiveSkill, SkillEvent_AddSP, SkillEvent_AddProgress,
         SkillEvent_ChangeCD, SkillEvent_UpdateQueue, SkillEvent_Relive, SkillEvent_SummonerHero, SkillEvent_TransformHero,
         SkillEvent_BattleNotice>(Player{field}, event);
}

}  // namespace Orvane
