#pragma once

#include <string>
#include <vector>

#include "platform/behaviour.h"
#include "platform/drawable.h"
#include "platform/figure.h"
#include "platform/particles.h"
#include "platform/scene_object.h"
#include "platform/sprite.h"

namespace Orvane {

class Avatar;

/// On the root of every effect's template: its draw order, its sounds and its end.
class PrefabEffect final : public Behaviour {
public:
    float autoDestroyTime = 0;       ///< seconds; 0 lasts
    bool needSeparateLayer = false;  ///< its parts keep their order among each other
    std::vector<Ref<Particles>> particle;
    FIELDS(autoDestroyTime, layer, needSeparateLayer, particle)

    void OnStarted() override;
    /// Draws it in this order from now on, and plays its sounds.
    void InitEffect(int newLayer);
    void InitEffect() { InitEffect(layer); }
    int Layer() const { return layer; }

private:
    int layer = 0;
    std::vector<std::pair<WeakRef<Drawable>, int>> parts;  ///< with their orders, as the template has them
};

/// Turns particles around for units that stand on the right.
class PrefabEffectReverse final : public Behaviour {
public:
    std::vector<Ref<Particles>> particle;
    FIELDS(particle)
    void OnStarted() override;
};

/// Parts of a unit's own template that stand before or behind it.
class EffectChangeLayer final : public Behaviour {
public:
    std::vector<Ref<Sprite>> BeforeAvatar_Renderer, AfterAvatar_Renderer;
    std::vector<Ref<Particles>> BeforeAvatar_Particle, AfterAvatar_Particle;
    FIELDS(BeforeAvatar_Renderer, AfterAvatar_Renderer, BeforeAvatar_Particle, AfterAvatar_Particle)
    void OnStarted() override;
};

/// Holds an object on a part of a figure: a leader on the god beast that carries it.
class BindSpineBone final : public Behaviour {
public:
    static constexpr int lateOrder = 20;  ///< once the figure has moved

    Vec3 offset;
    std::string boneName;
    Ref<Figure> skeletonAnimation;
    FIELDS(offset, boneName, skeletonAnimation)

    void InitBind(SceneObject* object) { bindObj = object; }
    SceneObject* Bound() const { return bindObj.Get(); }
    void OnLateUpdate() override;

    bool bindSwitch = true;

private:
    WeakRef<SceneObject> bindObj;
};

}  // namespace Orvane
