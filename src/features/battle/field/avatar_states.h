#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "platform/routine.h"

namespace google::protobuf {
template <class Element>
class RepeatedField;
}

namespace Orvane {

class Avatar;
class Director;

/// What a unit may be doing. The numbers stand in content.
enum class StateType {
    none = 0,
    Born = 1,
    Stand = 2,
    Atked = 3,
    Skill = 4,
    Floated = 5,
    FloatedAttacked = 6,
    Atked_Light = 7,
    Fall = 8,
    FallEnd = 9,
    GetUp = 10,
    Swim = 11,
    Stiff = 12,
    Accumulat_Force = 13,
    BeastRecover = 14,
    BeastReady_Start = 15,
    BeastReady_Loop = 16,
    WinStart = 17,
    WinEnd = 18,
    Protect = 19,
    UseItem = 20,
    Dead = 21,
    Thanatos = 22,
};

/// Every state is one sequence, "Skill_<unit>_<animationName>", with a state that follows it.
struct AvatarState {
    StateType stateType, endStateType;
    std::string_view animationName;
    bool replay;  ///< again and again
};
/// None for the state `none`.
const AvatarState* GetAvatarState(StateType state);
/// "stiff,..." of a buff's row: the pose in which it makes units stand; none for other texts.
std::optional<StateType> StandStateOf(std::string_view timelinetostand);

/// A unit's poses and skills, played one after the other by its director. Only a revival takes a dead unit out of `Dead`.
class AvatarStates {
public:
    explicit AvatarStates(Avatar& avatar) : avatar(avatar) {}

    /// A pose that the unit has no sequence for is `Stand`; buffs may put another one in the place of that.
    void ChangeAvatarState(StateType state, int skillId = 0, int skillBranch = 0);
    StateType Current() const { return current ? current->stateType : StateType::none; }
    /// Stands up again.
    void Revive();

    /// Against these positions, the chosen one first; nothing happens without any. `needWait` leaves time for its name.
    void StartSkill(int skillId, const google::protobuf::RepeatedField<int32_t>& targetPos, int skillBranch, bool needWait);
    /// Its skill has begun and is over, and so is all that flies.
    bool IsSkillTimelinePlayEnd() const;
    /// The skill's name is shown; it hasn't begun.
    bool curSkillNeedWait = false;

    /// A sequence of the weather's, without a state.
    void PlaySpecialAction(const std::string& directorName);
    void CheckWin(bool isWin);
    /// After a change of its buffs: it stands as they have it, unless it acts or still comes in.
    void CheckState();

    /// Ignores all changes until a sequence lets go of it, or the round ends.
    bool endStadyState = false;
    /// Ends what takes time: a skill that hasn't begun, a pose that is held.
    void CutOff();

    /// When a sequence has stopped, the state that follows it begins. After the frame's directors.
    void CheckEnd();

private:
    void StartSkillShow(int skillId, int chosen, int skillBranch);
    Routine StartLater(int skillId, int chosen, int skillBranch);
    StateType ChangeStandState() const;
    /// Standing, or the pose in its place.
    const AvatarState& Rest() const;
    bool HasPose(const AvatarState& state) const;
    std::string SequenceName(const AvatarState& state, int skillId, int skillBranch) const;
    std::string Group() const;
    void Enter(const AvatarState& state, int skillId, int skillBranch);

    Avatar& avatar;
    const AvatarState* current = nullptr;
    bool playsSpecialAction = false;
    RoutineHandle starting;
};

}  // namespace Orvane
