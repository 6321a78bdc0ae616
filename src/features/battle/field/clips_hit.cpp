/*
 * Holds the clips by which a sequence lands blows, fires bullets and stages duels, and the
 * preloading of what a sequence needs. Unit clips pass their settings to the unit's acts, while
 * BulletAttack sits in a bullet's own sequence and drives that Bullet directly. OneOnOneHit builds
 * a second sequence, fits its clips to its own length and plays it on a separate Director until it
 * stops. PreloadSequence walks the same clip kinds ahead of time and requests their assets.
 */
#include <algorithm>
#include <limits>

#include "assets/resource_loader.h"
#include "battle/field/bullet.h"
#include "battle/field/clips.h"
#include "battle/field/field_kinds.h"
#include "data/constant_table.h"
#include "data/hero/hero_tables.h"
#include "data/skill/effect_table.h"
#include "media/media_clips.h"
#include "platform/device.h"
#include "platform/field_reader.h"
#include "protocol/battle_event.pb.h"

namespace Orvane {
namespace {

/// Looks like a hit; the real one comes later.
class SimulateAtkHit final : public UnitClip<SimulateAtkHit> {
public:
    AttackInfo attackInfo;
    FIELDS(attackInfo)
    void OnStart() override {
        // The same call as AttackPlayable makes, with the flag set that marks the hit as
        // simulated.
        if (Unit()) Unit()->acts.Attack(attackInfo, true);
    }
};

/// In a bullet's own sequence: it hits, or ends.
class BulletAttack final : public ClipKind<BulletAttack> {
public:
    AttackInfo attackInfo;
    bool bulletEnd = false;
    FIELDS(attackInfo, bulletEnd)
    void OnBuild(SceneObject& owner) override { event = owner.Get<BulletEvent>(); }
    void OnStart() override {
        // The event is found when the clip is built, but its bullet only now, because InitBullet
        // sets bulletScript later. The strong reference keeps the bullet alive through BulletEnd,
        // which destroys its object.
        Ref<Bullet> bullet = event ? event.Get()->bulletScript.Get() : nullptr;
        if (!bullet) return;
        if (bulletEnd) {
            bullet->BulletEnd();
        } else {
            bullet->BulletHit(attackInfo, false);
        }
    }

private:
    WeakRef<BulletEvent> event;
};

/// How two meet alone, unless the content has a sequence of its own for it.
constexpr const char* usualDuel = R"({"tracks": [
    {"name": "Move", "clips": [{"kind": "MoveToCenter", "duration": 0.1}, {"kind": "MoveToCenter", "duration": 0.1, "moveBack": true}]},
    {"name": "Background", "clips": [{"kind": "ChangeBackgroundColor", "duration": 0.1, "color": "#ffffff"}]},
    {"name": "Camera", "clips": [{"kind": "CameraControl", "duration": 0.2, "cameraFOV": 0}, {"kind": "CameraControl", "duration": 0.2, "cameraFOV": 0}]}
]})";

/// A duel: attacker and target meet in the middle, in a sequence of their own, while this clip plays.
class OneOnOneHit final : public UnitClip<OneOnOneHit> {
public:
    // OnStart copies these into the duel's clips. The colour and tween fields count only with
    // setBackgroundColor, and cameraFOV only with setCamera; otherwise those clips keep what their
    // sequence says.
    float interval = 0;
    Color color;
    bool isTween = false, setBackgroundColor = false, isChangeWeatherColor = false;
    float tweenDeal = 0;
    bool setCamera = false;
    int cameraFOV = 0;
    FIELDS(interval, color, isTween, setBackgroundColor, isChangeWeatherColor, tweenDeal, setCamera, cameraFOV)

    void OnStart() override {
        Ref<Sequence> duel = Unit() ? Sequence::Load("TimeLineTemplate/OneOnOneTemplate") : nullptr;
        // The built-in duel steps in only when the template can't be loaded, so a unit's duel
        // doesn't depend on the content having one.
        if (Unit() && !duel) duel = Sequence::FromText("duel", usualDuel);
        if (!duel) return;
        EachClip<MoveToCenter>(*duel, "Move", [&](MoveToCenter& clip, size_t index) {
            if (index > 1) return;
            clip.moveBack = index == 1;
            if (index == 0) clip.interval = interval;
            // Moves the way back to the end of this clip: with a duration of 2 and a move of 0.1
            // it starts at 1.9. If the move is longer than the whole clip, it starts at 0.
            if (index == 1) clip.start = std::max(0.0, duration - clip.duration);
        });
        if (setBackgroundColor)
            EachClip<ChangeBackgroundColor>(*duel, "Background", [&](ChangeBackgroundColor& clip, size_t) {
                clip.duration = duration;
                clip.color = color;
                clip.isTween = isTween;
                clip.isChangeWeatherColor = isChangeWeatherColor;
                clip.tweenDeal = tweenDeal;
            });
        if (setCamera)
            EachClip<CameraControl>(*duel, "Camera", [&](CameraControl& clip, size_t index) {
                if (index > 1) return;
                // The first clip zooms and the second, at the end, returns to the standard field.
                // Without setCamera the built-in duel's value of 0 makes CameraControl leave the
                // zoom alone.
                clip.cameraFOV = index == 0 ? cameraFOV : static_cast<int>(Camera::standardField);
                if (index == 1) clip.start = std::max(0.0, duration - clip.duration);
            });
        stage = SceneObject::Create("Duel", &Unit()->Owner());
        auto* director = stage->Add<Director>();
        // The clips are adjusted before the director gets the sequence, so it starts with the
        // final times and values.
        director->SetSequence(duel);
        director->Play();
    }
    void OnStop() override {
        // Ends the duel together with this clip, even if its sequence isn't through. stage is null
        // when OnStart found no unit or sequence, and after a first stop, so there is nothing to
        // do then.
        if (auto over = std::exchange(stage, nullptr)) over->DestroyNow();
    }

private:
    // The index is the place in the whole track, counting clips of other kinds too, so a foreign
    // clip put in front of the two moves shifts their roles. A missing track is skipped.
    template <class Kind, class Change>
    static void EachClip(Sequence& sequence, std::string_view track, Change change) {
        Sequence::Track* found = sequence.Find(track);
        if (!found) return;
        for (size_t i = 0; i < found->clips.size(); ++i)
            if (auto* clip = dynamic_cast<Kind*>(found->clips[i].get())) change(*clip, i);
    }
    Ref<SceneObject> stage;
};

}  // namespace

void CreateBullet::OnStart() {
    if (!Field()) return;
    auto* act = Unit()->acts.ActEvent();
    // For a listed bullet, a dead first target stops the whole sequence, not just this shot. With
    // no act, no hits or no avatar at that place the bullet is fired as usual.
    if (std::ranges::find(checkWeatherBulletList, bulletID) != checkWeatherBulletList.end() && act && act->hitlist_size() > 0) {
        const Avatar* first = Field()->GetAvatarByPos(act->hitlist(0).targetpos());
        if (first && first->IsDead()) return GetDirector().Stop();
    }
    // The values are matched by position, so their order has to follow the fields of Shot.
    Unit()->acts.CreateBullet({bulletID, Unit()->Sided(offset), needAutoRotation, isMultBullet, isOnlyShowBullet});
}

// The bullet comes from the course, which knows the item in use; the clip's own bulletID serves
// PreloadSequence alone.
void ItemBullet::OnStart() {
    if (!Field()) return;
    Unit()->acts.CreateBullet({Field()->course.ItemBulletId(), Unit()->Sided(offset), needAutoRotation, isMultBullet, isOnlyShowBullet});
}

void PreloadSequence(const Sequence& sequence, const HeroMainTableData& row, int fashion) {
    // The device must have more memory than the limit; an equal amount isn't enough. Only sounds
    // and cut-in figures depend on this, while hit effects and bullets are requested on every
    // device.
    auto fits = [](const char* limit) { return Device::MemoryMegabytes() > ConstantDataTool::GetIntVal(limit); };
    bool voices = fits("battle_preloading_voice_limit"), figures = fits("battle_preloading_spine_limit");
    auto bullet = [](int id) {
        // An id without a row is passed over. The returned prefab is dropped, as the call is made
        // only to get it loaded.
        if (const BulletTableData* known = Tables::Get<BulletDataSet>().bulletList.Find(id))
            ResourceLoader::GetSkillEffectPrefab(known->prefabName);
    };
    for (const Sequence::Track& track : sequence.tracks)
        for (const auto& clip : track.clips) {
            if (const auto* sound = dynamic_cast<const PlaySound*>(clip.get()); sound && voices)
                for (const std::string& name : sound->musicNameList)
                    if (!name.empty()) ResourceLoader::GetAudio(name);
            // Covers AttackPlayable alone; the effects named by SimulateAtkHit and BulletAttack
            // clips aren't requested here.
            if (const auto* hit = dynamic_cast<const AttackPlayable*>(clip.get()); hit && !hit->attackInfo.hitEffectName.empty())
                ResourceLoader::GetHitEffect(hit->attackInfo.hitEffectName);
            if (const auto* shot = dynamic_cast<const CreateBullet*>(clip.get())) bullet(shot->bulletID);
            if (const auto* shot = dynamic_cast<const ItemBullet*>(clip.get())) bullet(shot->bulletID);
            if (dynamic_cast<const BattleUISpine*>(clip.get()) && figures) ResourceLoader::GetHeroUISpine(row.animID, fashion);
        }
}

// Sequences use these strings as their "kind". ItemBullet goes by "ItemCreateBullet", so the class
// name can't be used to look for it in content.
void RegisterHitClips() {
    Clip::Register<AttackPlayable>("AttackPlayable");
    Clip::Register<SimulateAtkHit>("SimulateAtkHit");
    Clip::Register<BulletAttack>("BulletAttack");
    Clip::Register<CreateBullet>("CreateBullet");
    Clip::Register<ItemBullet>("ItemCreateBullet");
    Clip::Register<OneOnOneHit>("OneOnOneHit");
}

}  // namespace Orvane
