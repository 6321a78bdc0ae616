#pragma once

#include <memory>

#include "toolkit/object.h"

namespace Orvane {

/// Something that the toolkit doesn't draw itself: a figure, an effect, a movie. It stands in a graph.
class NativeObject {
public:
    virtual ~NativeObject() = default;
    /// The graph's own corner is the origin. Only what lies inside the canvas's clip is seen.
    virtual void Draw(Canvas& canvas, const DrawState& state) = 0;
    /// It moves by itself and wants to be drawn in every frame.
    virtual bool Moves() const { return true; }
    /// Whether its graph can be seen now. It rests meanwhile.
    virtual void SetSeen(bool) {}
};

/// A plain shape, an area that takes taps, a marked place, or the holder of one native object.
class Graph final : public Object {
public:
    ~Graph() override { SetNativeObject(nullptr); }
    enum class Shape { None, Rectangle, Ellipse };

    void DrawRectangle(Color color) { SetShape(Shape::Rectangle, color); }
    void SetShape(Shape newShape, Color newColor);
    void SetNativeObject(std::shared_ptr<NativeObject> object);
    const std::shared_ptr<NativeObject>& GetNativeObject() const { return native; }
    bool IsEmpty() const { return !native; }
    /// Tells all native objects whether they can be seen.
    static void UpdateSeen();

    Color GetColor() const override { return color; }
    void SetColor(Color newColor) override;
    void SetProperty(std::string_view key, const nlohmann::json& value) override;
    void Dispose() override;
    void OnUpdate() override;
    Object* HitTest(Vec2 point) override { return Area().Contains(point) ? this : nullptr; }

protected:
    void DrawSelf(Canvas& canvas, const DrawState& state) override;

private:
    Shape shape = Shape::None;
    Color color;
    float corner = 0;  ///< radius of round corners
    std::shared_ptr<NativeObject> native;
};

}  // namespace Orvane
