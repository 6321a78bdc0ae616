#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "battle/field/avatar.h"
#include "battle/field/battle_course.h"
#include "battle/field/position.h"
#include "battle/field/weather.h"
#include "platform/object_template.h"

namespace google::protobuf {
template <class Element>
class RepeatedPtrField;
}

namespace Orvane {

class UnitDisplay;

/// The units of a battle and their places. Whoever runs the battle owns it, and tells it what the messages say.
class BattleField {
public:
    using Record = GameBattleMsg::BattleHeroInfo;
    using Records = google::protobuf::RepeatedPtrField<Record>;

    struct Rules {
        int config_id = 0;           ///< the level; some have places of their own
        bool isPVP = false;          ///< the player's own units stand on the left, whichever team he has
        int64_t player = 0;          ///< his guid
        bool noBeast = false;        ///< the left side's leader stands behind the others, not on a beast
        bool isMultiPlayer = false;  ///< several players share the left side
    };
    BattleField(BattleCourse& course, const Rules& rules);
    ~BattleField();
    BattleField(const BattleField&) = delete;
    BattleField& operator=(const BattleField&) = delete;
    /// The one of the running battle; none outside battles.
    static BattleField* Current() { return current; }

    BattleCourse& course;
    const Rules rules;
    Weather weather;
    UnitDisplay* display = nullptr;  ///< the battle's window, while it is open

    // Seats. They count for units that come; those that stand stay.
    void InitAvatarPos(const Records& heroes);
    void ResetAvatarInitPos(const std::vector<const Record*>& heroes);
    void AfterInitAvatarPos(const std::vector<const Record*>& heroes, int stage);
    /// A wave begins: places for those who come with it.
    void SetStage(const Records& heroes, int newStage);
    Vec3 SeatOf(FieldPosition pos) const;
    /// A leader on his beast, high above the others.
    bool Rides(FieldPosition pos) const { return pos.IsLeader() && !(rules.noBeast && pos.Team() == 1); }

    // Units.
    void AddAvatars(const Records& heroes);
    Avatar* AddAvatar(const Record& hero, bool bSummonedNew = false);
    /// In the place of the unit that stands there, if any: summoned, transformed, or new in a list.
    Avatar* OnNewAvatar(const Record& hero);
    /// All units as a message lists them: new ones come, those that are missing go.
    void UpdateAvatarData(const Records& heroes);
    void SetBattleHeroInfo(const Record& hero);
    void InitWeatherAvatar();
    void RemoveAvatar(Avatar* avatar);
    void ClearAvatarByTeamId(int teamId);
    void ClearAvatar();

    const std::vector<Ref<Avatar>>& Avatars() const { return avatars; }
    Avatar* GetAvatarByPos(FieldPosition pos) const;
    Avatar* GetAvatarByPos(int pos) const { return GetAvatarByPos(FieldPosition(pos)); }
    Avatar* GetAvatarByGuid(int guid) const;
    Avatar* GetGodBeastAvatar(int teamId) const;
    bool IsGodBeast(FieldPosition pos) const;
    /// Those that live.
    std::vector<Ref<Avatar>> GetAllAvatar() const;
    /// Living opponents of the unit at this position, without god beasts and weather.
    std::vector<Ref<Avatar>> GetEnemyAvatarByPos(FieldPosition pos) const;
    /// A team without its god beast, the fallen too.
    std::vector<Ref<Avatar>> GetTeamAvatar(int teamId) const;
    Avatar* BossAvatar() const { return bossAvatar.Get(); }

    /// The middle of the side that the unit drawn there fights against.
    static Vec3 GetTargetCenterPos(FieldPosition realPos);
    static Vec3 GetSideCenterPos(FieldPosition realPos);
    static Vec3 GetCenterPos();
    static Vec3 GetMidCenterPos();

    // The course of a round, for all units.
    void ResetAvatarsPos();
    /// Acts that no sequence has shown, and bullets on their way: what they carry happens now. Before a round's own end.
    void FinishActs();
    void CheckAvatarsDead();
    void RefreshAvatarsSpeedLine(const google::protobuf::RepeatedPtrField<GameBattleMsg::HeroQueueInfo>& heroque, float time);

    // While a skill has the stage: only who takes part in it shows.
    void HideOtherAvatar();
    void ShowOtherAvatar();
    void HideTargetAvatar();

    void SetCurAvatarMark(FieldPosition pos);
    /// Whom a skill may choose, by its row's `chooseLogic`.
    void SetTargetAvatarMark(FieldPosition curHeroPos, int chooseLogic);
    void ClearTargetAvatarMark();
    void ClearAllAvatarMark();

    /// The leader stands on its god beast, and may leave it for a skill.
    void BindHero(Avatar& leader) { SetBound(leader, true); }
    void UnBindHero(Avatar& leader) { SetBound(leader, false); }
    bool IsCarried(const Avatar& leader) const;

    /// Whom automatic play attacks first.
    void ToggleFocus(Avatar& enemy);
    void SetFocus(Avatar* enemy);
    Avatar* Focus() const { return focus.Get(); }

    /// The clock runs at the battle's speed times this.
    void MultiTimeScale(float factor);

private:
    FieldPosition ShownAt(const Record& hero) const;
    void SeatWithoutBeast(const std::vector<const Record*>& heroes);
    std::optional<Vec3> SpecialSeat(FieldPosition pos, int stage) const;
    Ref<ObjectTemplate> TemplateOf(const Record& hero, const HeroMainTableData& row);
    void BindLeaders();
    void SetBound(Avatar& leader, bool bound);
    template <class Condition>
    std::vector<Ref<Avatar>> Choose(Condition condition) const;

    static inline BattleField* current = nullptr;
    std::vector<Ref<Avatar>> avatars;
    std::map<int, Vec3> seats;  ///< other than the usual ones, by position
    WeakRef<Avatar> bossAvatar, focus;
    int stage = 1;
    bool seated = false;  ///< the other side got its places from its first list
};

}  // namespace Orvane
