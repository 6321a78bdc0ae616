/*
 * Lets a test play single skills on a battlefield with no battle running. A test puts units down
 * and describes a skill by source, targets and number of acts; this is packed into nested
 * serialized events and given to the course. The course takes events out of the period one after
 * the other, decodes each and hands it to the unit at the position it names. Acts come one at a
 * time, and the rest wait in the period until the course is asked to go on. Time passes here as a
 * test runs frames.
 */
#pragma once

#include <algorithm>
#include <cmath>
#include <stdexcept>
#include <string>
#include <vector>

#include "battle/field/avatar.h"
#include "battle/field/background_manager.h"
#include "battle/field/battle_field.h"
#include "battle/field/camera_z.h"
#include "battle/field/clips.h"
#include "data/level/background_table.h"
#include "data/skill/buff_table.h"
#include "data/skill/skill_table.h"
#include "data/table.h"
#include "media/media_clips.h"
#include "platform/camera.h"
#include "platform/clock.h"
#include "platform/common_clips.h"
#include "platform/frame_loop.h"
#include "platform/scene.h"
#include "protocol/battle.pb.h"
#include "protocol/battle_event.pb.h"
#include "support/log_capture.h"

namespace Orvane {

using namespace GameBattleMsg;

/// What a skill does, written as a test wants it.
template <class Event>
void Add(SkillPeriod& period, const Event& event, int type) {
    // The payload is stored as bytes, so `type` has to be the number under which Parse decodes
    // this very message: 5507 goes with SkillEvent_Damage, 5503 with SkillEvent_Heal.
    SkillEvent& added = *period.add_events();
    added.set_msgtype(type);
    added.set_eventmsg(event.SerializeAsString());
}

/// Just enough of a battle to let units act: one skill after the other.
struct TestCourse final : BattleCourse {
    // Set by FieldWorld once the field exists. Tell goes through it, so no event may be parsed
    // earlier.
    BattleField* field = nullptr;
    GameBattle_RoundStart round;
    GameBattle_RoundLogic logic;
    float speed = 1;
    bool automatic = false;
    std::vector<int> focused;

    // Goes on with what is left of the current skill: Parse removes what it handles, so each call
    // begins where the last one stopped.
    void ContinueParseSkillPeriod(bool bOnlyParseAct) override { Parse(*logic.mutable_onskill(), bOnlyParseAct); }
    void ParsePeriod(SkillPeriod& period) override { Parse(period, false); }
    GameBattle_RoundStart* GetCurRoundInfo() override { return &round; }
    const GameBattle_RoundLogic* GetCurRoundLogic() const override { return &logic; }
    float GetBaseTimeScale() const override { return speed; }
    // Keeps the scale for GetBaseTimeScale and gives the same value to the clock.
    void SetBaseTimeScale(float scale) override { Clock::SetTimeScale(speed = scale); }
    bool IsAuto() const override { return automatic; }
    void SetFocus(FieldPosition target) override { focused.push_back(target.Number()); }

    // Event must be named by the caller, since the bytes don't tell their type. `position` is a
    // plain function pointer, so only lambdas without captures fit there. An event for an empty
    // position is dropped silently; bytes that don't decode throw.
    template <class Event, class Handler>
    void Tell(const SkillEvent& event, int position(const Event&), Handler handler) {
        Event payload;
        if (!payload.ParseFromString(event.eventmsg())) throw std::runtime_error("an event that can't be read");
        if (Avatar* unit = field->GetAvatarByPos(position(payload))) handler(*unit, payload);
    }
    // Stops after one act or at the end of the period. With `onlyAct` other events stay where they
    // are: from heal, act, act it starts the first act and leaves heal, act.
    void Parse(SkillPeriod& period, bool onlyAct) {
        for (int i = 0; i < period.events_size();) {
            // A copy, because the original is deleted before its payload is read.
            SkillEvent event = period.events(i);
            if (onlyAct && event.msgtype() != 5501) {
                ++i;
                continue;
            }
            // Removed before it is handled, so a handler that leads back into Parse can't meet the
            // same event twice. The next event moves into place i, which is why i stays as it is.
            period.mutable_events()->DeleteSubrange(i, 1);
            auto target = [](const auto& one) { return one.targetpos(); };
            switch (event.msgtype()) {
                case 5501:
                    // Leaves the loop: later events, further acts among them, wait for the next
                    // call.
                    return Tell<SkillEvent_Act>(
                        event, [](const auto& one) { return one.sourcepos(); },
                        [](Avatar& unit, const auto& act) { unit.acts.SetActEvent(act); });
                case 5503: Tell<SkillEvent_Heal>(event, target, [](Avatar& unit, const auto& one) { unit.events.OnHeal(one); }); break;
                case 5504:
                    Tell<SkillEvent_AddBuff>(event, target, [](Avatar& unit, const auto& one) { unit.events.OnAddBuff(one); });
                    break;
                case 5505:
                    Tell<SkillEvent_RemoveBuff>(event, target, [](Avatar& unit, const auto& one) { unit.events.OnRemoveBuff(one); });
                    break;
                case 5507: Tell<SkillEvent_Damage>(event, target, [](Avatar& unit, const auto& one) { unit.events.OnDamage(one); }); break;
                case 5508: Tell<SkillEvent_Relive>(event, target, [](Avatar& unit, const auto& one) { unit.events.OnRelive(one); }); break;
                default: throw std::runtime_error("an event of an unknown kind: " + std::to_string(event.msgtype()));
            }
        }
    }
};

/// A battlefield with all that it stands on, but no battle, no server and no window.
struct FieldWorld {
    // Declared first, so it is built before the other members and destroyed after them.
    LogCapture log;
    GameEventSystem events;
    Tables tables;
    Scene scene;
    TestCourse course;
    std::unique_ptr<BattleField> field;
    // Declared last, so it is destroyed before the members that its callback reaches.
    FrameLoop::Seat seat;

    explicit FieldWorld(const BattleField::Rules& rules = {}, int background = 1) {
        RegisterSceneKinds();
        RegisterMediaKinds();
        RegisterFieldKinds();
        events.Init();
        // The callback keeps `this`, so a world has to stay where it was built.
        seat = FrameLoop::Join(FramePhase::Regular, -1000, [this] { events.Update(); });
        Camera::Create();
        CameraZ::Main()->ResetView();
        // An id that the table lacks skips Init, and the field is built all the same.
        if (const BackGroundData* data = Tables::Get<GameBackGroundData>().backGroundData.Find(background))
            BackGroundManager::Instance()->Init(*data);
        field = std::make_unique<BattleField>(course, rules);
        course.field = field.get();
    }
    ~FieldWorld() {
        // The time scale is shared by the whole process and would otherwise carry over into the
        // next test.
        Clock::SetTimeScale(1);
        // The field goes by hand, since as a member it would outlive this body and with it the
        // release of the events.
        field = nullptr;
        events.Release();
    }

    // The position serves as guid too, so units on different positions never share one. Positions
    // up to 10 belong to owner 1, those above to 999. The maximum stays 1000, so an `hp` of 300
    // makes a wounded unit.
    static BattleHeroInfo Hero(int id, int pos, int hp = 1000) {
        BattleHeroInfo hero;
        hero.set_id(id);
        hero.set_pos(pos);
        hero.set_heroguid(pos);
        hero.set_owner(pos <= 10 ? 1 : 999);
        auto& attr = *hero.mutable_attr();
        attr.set_hp(hp);
        attr.set_maxhp(1000);
        attr.set_originmaxhp(1000);
        return hero;
    }
    Avatar& Put(int id, int pos, int hp = 1000) {
        Avatar* unit = field->AddAvatar(Hero(id, pos, hp));
        if (!unit) throw std::runtime_error("no unit for hero " + std::to_string(id));
        return *unit;
    }
    // The position must be taken, as the pointer is followed at once.
    Avatar& At(int pos) { return *field->GetAvatarByPos(pos); }

    /// A skill with so many blows; each takes `damage` from every target, or gives it to friends.
    void Use(int source, int skill, std::vector<int> targets, int acts = 1, int damage = 100, int branch = 0) {
        // Targets and acts are appended below, so those of the last skill have to go first.
        course.logic.Clear();
        course.logic.set_sourcepos(source);
        course.logic.set_skillid(skill);
        for (int target : targets) course.logic.add_maintargets(target);
        for (int i = 0; i < acts; ++i) {
            SkillEvent_Act act;
            act.set_sourcepos(source);
            // The first target decides for all of them, so a list should hold one side only and
            // must not be empty.
            act.set_isatk(FieldPosition(source).Team() != FieldPosition(targets.front()).Team());
            for (int target : targets) {
                SkillEvent_Hit& hit = *act.add_hitlist();
                hit.set_sourcepos(source);
                hit.set_targetpos(target);
                if (act.isatk()) {
                    SkillEvent_Damage blow;
                    blow.set_sourcepos(source);
                    blow.set_targetpos(target);
                    blow.set_damage(damage);
                    Add(*hit.mutable_hitperiod(), blow, 5507);
                } else if (At(target).IsDead()) {
                    // Whether the target is dead is asked while the skill is being built, before
                    // any act plays. With two acts, a dead target therefore gets a revival in
                    // both.
                    SkillEvent_Relive revival;
                    revival.set_targetpos(target);
                    revival.set_hp(damage);
                    Add(*hit.mutable_hitperiod(), revival, 5508);
                } else {
                    SkillEvent_Heal help;
                    help.set_targetpos(target);
                    help.set_heal(damage);
                    Add(*hit.mutable_hitperiod(), help, 5503);
                }
            }
            Add(*course.logic.mutable_onskill(), act, 5501);
        }
        At(source).states.StartSkill(skill, course.logic.maintargets(), branch, false);
        // Hands over the first act only. With three acts, two are still in the period when this
        // returns.
        course.ParsePeriod(*course.logic.mutable_onskill());
    }
    /// True when it came to its end in time.
    bool Finish(int source, float most = 15) {
        // The state is asked after each frame, so at least one frame runs even if the skill is
        // over already. The default of 15 seconds makes about 450 frames.
        for (float passed = 0; passed < most; passed += frame) {
            Run(frame);
            if (At(source).states.IsSkillTimelinePlayEnd()) return true;
        }
        return false;
    }
    void Run(float seconds) {
        // Rounds to whole frames, at least one, and then fits their length so that they add up to
        // `seconds`: 0.07 becomes two frames of 0.035, and 0.01 a single one of 0.01.
        int frames = std::max(1, static_cast<int>(std::lround(seconds / frame)));
        for (int i = 0; i < frames; ++i) FrameLoop::Run(seconds / static_cast<float>(frames));
    }
    float frame = 1 / 30.f;
};

}  // namespace Orvane
