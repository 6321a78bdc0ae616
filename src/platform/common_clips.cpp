/*
 * Gives sequences their common clips: they pose or mirror a figure, create an object, or switch
 * one on. Each looks up its target through the director or the object that plays, and does nothing
 * when there is none. RegisterSceneKinds makes them known, along with the scene's behaviours.
 */
#include "platform/common_clips.h"

#include "platform/animation_player.h"
#include "platform/camera.h"
#include "platform/director.h"
#include "platform/field_reader.h"
#include "platform/log.h"
#include "platform/particles.h"
#include "platform/sprite.h"

namespace Orvane {
namespace {

Figure* FigureOf(SceneObject& owner) {
    auto all = owner.GetAll<Figure>();
    return all.empty() ? nullptr : all.front();
}

}  // namespace

void PlaySpineAnim::OnBuild(SceneObject& owner) {
    if (isAvatar) {
        figure = FigureOf(owner);
    } else if (SceneObject* object = GetDirector().Find(skeletonAnimation)) {
        figure = FigureOf(*object);
    }
}

void PlaySpineAnim::OnSequenceStart() {
    const auto* animation = figure && figure->GetData() ? figure->GetData()->Find(animName) : nullptr;
    if (!animation) {
        if (figure) LogSystem::Warn("{0} has no animation {1}", figure->Owner().name, animName);
        // Without its animation the clip lets the figure go, so that OnFrame leaves it alone.
        figure = nullptr;
        return;
    }
    length = animation->length;
    // A clip at the very beginning shows its first pose already here, before OnStart.
    if (start == 0) figure->Pose(animName, 0);
}

void PlaySpineAnim::OnFrame() {
    // The animation is stretched to the clip: 1 s into a clip of 2 s, one of 3 s stands at 1.5 s.
    // A clip without duration shows the end, and nothing is divided by zero.
    if (figure) figure->Pose(animName, duration > 0 ? length * static_cast<float>(Time() / duration) : length);
}

void CreateObjPlayable::OnStart() {
    made = GetDirector().Copy(objPrefeb, &GetDirector().Owner());
    if (made) made->SetPosition({});
}

void CreateObjPlayable::OnStop() {
    // Emptied before the object goes, so another stop finds nothing to destroy.
    if (auto ended = std::exchange(made, nullptr)) ended->DestroyNow();
}

void ActivateChild::Switch(bool on) {
    if (SceneObject* object = GetDirector().Find(child)) object->SetActive(on);
}

void FlipSkeleton::OnBuild(SceneObject& owner) {
    figure = FigureOf(owner);
}

void FlipSkeleton::OnStart() {
    if (figure) figure->SetFlip(flipX, flipY);
}

void FlipSkeleton::OnStop() {
    if (figure) figure->SetFlip(false, false);
}

void RegisterSceneKinds() {
    Behaviour::Register<Sprite>("Sprite");
    Behaviour::Register<Camera>("Camera");
    Behaviour::Register<Director>("Director");
    Behaviour::Register<Figure>("Figure");
    Behaviour::Register<AnimationPlayer>("AnimationPlayer");
    Behaviour::Register<Particles>("Particles");
    Clip::Register<PlaySpineAnim>("PlaySpineAnim");
    Clip::Register<CreateObjPlayable>("CreateObjPlayable");
    Clip::Register<ActivateChild>("ActivateChild");
    Clip::Register<FlipSkeleton>("FlipSkeleton");
}

}  // namespace Orvane
