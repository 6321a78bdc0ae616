#pragma once

#include <functional>
#include <vector>

#include "platform/behaviour.h"
#include "platform/scene_object.h"

namespace Orvane {

/// Lays out one thing of a scene's layer: once, or side by side as far as the camera sees at its depth. While the camera
/// moves, copies change their places; new ones are only made when the view grows.
class LayerTiler final : public Behaviour {
public:
    static constexpr int lateOrder = 30;  ///< once the layers stand

    struct Row {
        bool loop = false;
        float width = 0, spacing = 0;      ///< of one copy, and between two
        float left = 0;                    ///< from a copy's place to its left edge
        int startLoopX = 0, endLoopX = 0;  ///< of the world; above 0 nothing repeats beyond
        std::function<Ref<SceneObject>(SceneObject& parent)> make;
    };
    void Load(Row newRow);
    void OnLateUpdate() override;

private:
    Row row;
    std::vector<Ref<SceneObject>> copies;
};

}  // namespace Orvane
