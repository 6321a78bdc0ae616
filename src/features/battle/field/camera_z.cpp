/*
 * Steers the main camera in battle and holds the clips that zoom, blur and shake it. The camera
 * follows a target object of its own: Focus moves that object, and OnLateUpdate keeps it beside
 * whatever is being followed. The zoom and blur clips reach the controller through CameraZ::Main
 * and hand it their tweens, so that ResetView can kill what still runs before it restores the
 * view. Fields of view are scaled to the shape of the screen.
 */
#include "battle/field/camera_z.h"

#include <algorithm>

#include "battle/field/clips.h"
#include "battle/field/field_kinds.h"
#include "platform/field_reader.h"
#include "toolkit/stage.h"

namespace Orvane {
namespace {

constexpr float smooth = 0.1f, narrowField = 34, narrow = 1.6f;

// Falls back on the design size while there is no stage.
Vec2 ViewSize() {
    const Stage* stage = Stage::Instance();
    if (!stage) return Camera::designSize;
    Screen& screen = const_cast<Stage*>(stage)->GetScreen();
    return {static_cast<float>(screen.Width()), static_cast<float>(screen.Height())};
}

/// All but one place out of focus.
class CameraBlur final : public UnitClip<CameraBlur> {
public:
    bool focusSelf = false, focusTarget = false;
    float size = 0.5f, eyes = 1.2f, changeTime = 0.2f;
    Vec3 focusPos;  ///< at (0, 0, 0) the centre stays where it was
    FIELDS(focusSelf, focusTarget, size, eyes, changeTime, focusPos)

    void OnStart() override {
        CameraZ* camera = CameraZ::Main();
        if (!camera) return;
        camera->View().focusBlur.on = true;
        const Avatar* unit = Unit();
        // The fixed centre serves a clip that follows neither, and also one with a focus flag but
        // no unit.
        if (!unit || (!focusSelf && !focusTarget)) {
            if (focusPos != Vec3{}) Center(*camera, focusPos);
        }
        OnFrame();
        Change(*camera, size, eyes, false);
    }
    /// Unit and camera may both move.
    void OnFrame() override {
        CameraZ* camera = CameraZ::Main();
        const Avatar* unit = Unit();
        if (!camera || !unit) return;
        if (focusSelf) Center(*camera, unit->BodyCenter());
        else if (focusTarget) Center(*camera, unit->target ? unit->target.Get()->BodyCenter() : unit->moveTargetPos);
    }
    void OnStop() override {
        if (CameraZ* camera = CameraZ::Main()) Change(*camera, 0, 0, true);
    }

private:
    static void Center(CameraZ& camera, Vec3 place) {
        Vec2 view = ViewSize(), seen = camera.View().ToScreen(place, view);
        // The centre is a fraction of the view with y turned over: (480, 270) in a view of 1920 by
        // 1080 gives (0.25, 0.75).
        camera.View().focusBlur.center = {seen.x / view.x, 1 - seen.y / view.y};
    }
    void Change(CameraZ& camera, float toSize, float toStrength, bool thenOff) const {
        Camera::FocusBlur& blur = camera.View().focusBlur;
        camera.AddCameraTween(
            Tweens::To<float>([&blur] { return blur.size; }, [&blur](float value) { blur.size = value; }, toSize, changeTime));
        Ref<Tween> second =
            Tweens::To<float>([&blur] { return blur.strength; }, [&blur](float value) { blur.strength = value; }, toStrength, changeTime);
        // Switched off only after fading to 0; doing it in OnStop would cut the fade short.
        if (thenOff) second->OnComplete([&blur] { blur.on = false; });
        camera.AddCameraTween(second);
    }
};

class CameraShake final : public ClipKind<CameraShake> {
public:
    std::string shakeName;
    FIELDS(shakeName)
    void OnStart() override {
        if (Camera* camera = Camera::Main()) camera->Shake(shakeName);
    }
};

}  // namespace

void CameraControl::OnStart() {
    CameraZ* camera = CameraZ::Main();
    Avatar* unit = Unit();
    if (!camera || !unit) return;
    Camera& view = camera->View();
    view.smoothness = immediate ? Vec2{} : Vec2{smooth, smooth};
    Vec3 offset = unit->Sided(cameraOffset);
    view.offset = {offset.x, offset.y};
    // Only one flag counts, in this order; with none set the camera keeps its present focus.
    if (focusTarget) {
        unit->look.CameraFocusTarget();
    } else if (focusSelf) {
        unit->look.CameraFocusSelf();
    } else if (resetFocusTarget) {
        camera->Reset();
    }
    // Below 1 the zoom stays. Otherwise it is scaled: half of standardField becomes 17 on a narrow
    // screen, where the usual field is 34, and stays as it is on a wide one.
    if (cameraFOV < 1) return;
    // Clips are made for wide screens; narrow ones see more of the height.
    float field = static_cast<float>(cameraFOV) * CameraZ::FixFieldOfView() / Camera::standardField;
    if (field == view.fieldOfView) return;
    camera->AddCameraTween(Tweens::To<float>([&view] { return view.fieldOfView; }, [&view](float value) { view.fieldOfView = value; },
                                             field, static_cast<float>(duration)));
}

// The first call adds the controller to the camera's object and later calls find it there, so no
// template has to carry one.
CameraZ* CameraZ::Main() {
    Camera* camera = Camera::Main();
    if (!camera) return nullptr;
    auto* known = camera->Owner().Get<CameraZ>();
    return known ? known : camera->Owner().Add<CameraZ>();
}

// 1024 by 768 is about 1.33 and gets 34; 1920 by 1080 is about 1.78 and gets standardField.
float CameraZ::FixFieldOfView() {
    Vec2 view = ViewSize();
    return view.x / view.y < narrow ? narrowField : Camera::standardField;
}

void CameraZ::OnCreated() {
    targetObj = SceneObject::Create("CameraTarget");
    // Since it outlives a change of scene, OnDestroyed has to remove it.
    targetObj->survivesSceneChange = true;
    targetObj->SetPosition(defaultPos);
    View().followed = targetObj;
}

void CameraZ::OnDestroyed() {
    targetObj->Destroy();
}

void CameraZ::OnLateUpdate() {
    // Also when the window changes its shape in the middle of a battle.
    float usual = FixFieldOfView();
    // Scaling by the ratio keeps a clip's zoom: a view at half the old usual field ends up at half
    // the new one.
    if (float before = std::exchange(usualField, usual); before != usual) View().fieldOfView *= usual / before;
    if (SceneObject* object = followObj.Get()) Focus(object->WorldPosition() + beside, object);
}

/// Only sideways and up: the scene's pictures fill the view from home's distance.
void CameraZ::Focus(Vec3 place, SceneObject* follow) {
    followObj = follow;
    // With the object at (100, 50) and place (120, 90) this is (20, 40); when the object gets to
    // (300, 50), the target goes to (320, 90).
    if (follow) beside = place - follow->WorldPosition();
    targetObj->SetPosition({place.x, place.y, 0});
}

void CameraZ::Reset() {
    // Passing no object also lets go of the one followed, or the next OnLateUpdate would pull the
    // target back to it.
    Focus(defaultPos);
}

void CameraZ::ResetView() {
    // Comes first, as a tween left running would write over the values set below.
    CleanCameraTween();
    Reset();
    Camera& view = View();
    view.smoothness = {smooth, smooth};
    view.offset = {};
    // usualField is set along with the view, so the next OnLateUpdate sees no change of shape and
    // doesn't scale the fresh value again.
    view.fieldOfView = usualField = FixFieldOfView();
    view.focusBlur = {};
    view.movieBlur = false;
    view.StopShake();
}

void CameraZ::AddCameraTween(const Ref<Tween>& tween) {
    // Drops the finished ones here, so the list doesn't grow through a long battle.
    std::erase_if(cameraTween, [](const auto& one) { return !one->IsPlaying(); });
    tween->For(this);
    cameraTween.push_back(tween);
}

void CameraZ::CleanCameraTween() {
    // The list is emptied before the first Kill, so a tween added meanwhile can't disturb this
    // loop.
    for (const auto& tween : std::exchange(cameraTween, {})) tween->Kill();
}

void FollowCamera::OnLateUpdate() {
    if (Camera* camera = Camera::Main()) Owner().SetWorldPosition(camera->Owner().WorldPosition());
}

// Clips are known to sequences by these strings; the built-in duel, for one, names
// "CameraControl". Renaming one here breaks content that uses it.
void RegisterCameraKinds() {
    Behaviour::Register<CameraZ>("CameraZ");
    Behaviour::Register<FollowCamera>("FollowCamera");
    Clip::Register<CameraControl>("CameraControl");
    Clip::Register<CameraBlur>("CameraBlur");
    Clip::Register<CameraShake>("CameraShake");
}

}  // namespace Orvane
