#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "platform/delegate.h"
#include "platform/drawable.h"
#include "platform/figure_data.h"

namespace Orvane {

/// A figure that moves by its animations. Its feet stand at its object's position; it looks to the right.
class Figure final : public Drawable {
public:
    using Handler = Delegate<Figure&>;

    void OnCreated() override;
    void OnUpdate() override;
    void Draw(Canvas& canvas, const DrawPlace& place) override;

    /// Begins anew with these parts, at rest.
    void SetData(Ref<FigureData> newData);
    const Ref<FigureData>& GetData() const { return figure; }

    /// Instead of what plays now. An unknown name is logged, and over with the next frame.
    void Play(const std::string& name, bool repeats);
    /// After what plays now has come to its end (of a pass, if it repeats).
    void Queue(const std::string& name, bool repeats);
    const std::string& Playing() const { return playing; }
    /// Nothing plays any more; the pose stays.
    void StopPlaying();

    /// Called after each pass of an animation, in the frame after its end; never inside a call that starts one.
    void OnPassed(Handler handler);
    void RemoveOnPassed(const Handler& handler);

    float TimeScale() const { return timeScale; }
    void SetTimeScale(float scale) { timeScale = scale; }
    void SetAlpha(float value);
    float Alpha() const { return alpha; }
    void SetFlip(bool x, bool y);
    /// Covers it with one colour, from not at all (0) to wholly (1): a flash, a shadow of itself.
    void SetFill(Color color, float phase);

    /// By hand, also while it isn't shown.
    void SetupPose();
    void Pose(std::string_view animation, float time);
    /// Of a part's joint, in its object's space.
    std::optional<Vec2> JointPosition(std::string_view part) const;

    std::string data, animation;  ///< what it begins with
    bool loop = true;
    FIELDS_AFTER(Drawable, data, animation, loop, timeScale)

private:
    struct PartPose {
        float turn = 0;
        Vec2 move, scale{1, 1};
        float alpha = 1;
    };
    struct Next {
        std::string name;
        bool repeats;
    };
    void Begin(const std::string& name, bool repeats);
    void Apply(const FigureData::Animation& animation, float time);
    void Place();
    void FinishPass();

    Ref<FigureData> figure;
    std::vector<PartPose> pose, before;  ///< `before` is where the last animation left it
    std::vector<Affine> places;          ///< of the joints, y downward
    const FigureData::Animation* current = nullptr;
    std::string playing;
    std::vector<Next> queue;
    std::vector<Handler> handlers;
    float time = 0, sinceBegin = 0, timeScale = 1, alpha = 1, fillPhase = 0;
    Color fill;
    bool repeats = false, flipX = false, flipY = false;
    bool passed = false;  ///< a pass has ended, and the next frame tells so
};

}  // namespace Orvane
