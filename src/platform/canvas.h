#pragma once

#include <span>
#include <vector>

#include "platform/geometry.h"
#include "platform/texture.h"

namespace Orvane {

struct Vertex {
    Vec2 position;
    Vec2 uv;  ///< pixels of the texture
    Color color;

    bool operator==(const Vertex&) const = default;
};

/// Shape draws only a picture's outline, filled with the tint.
enum class Blend : uint8_t { Normal, Add, Shape };

/// A place of the screen that a blur leaves sharp.
struct Focus {
    Vec2 center;
    float radius = 0;
};

/// Takes down what a frame shows, in drawing order. The screen compares it with the frame before and draws again only
/// what changed, so a still picture costs next to nothing: record everything each frame, and record it the same way.
class Canvas {
public:
    /// A part of a texture into a rectangle of the local space.
    void Image(const Ref<Texture>& texture, const Rect& source, const Rect& target, const Affine& transform, Color tint = {},
               bool gray = false, Blend blend = Blend::Normal);
    void Fill(const Rect& target, const Affine& transform, Color color);
    /// Triangles, with or without a texture. Positions are in the local space.
    void Mesh(const Ref<Texture>& texture, std::span<const Vertex> vertices, std::span<const uint16_t> indices, const Affine& transform,
              Color tint = {}, bool gray = false, Blend blend = Blend::Normal);
    /// Blurs all that has been recorded before it.
    void Blur(float radius, const Focus& focus = Focus());

    /// What follows shows only inside this rectangle of the screen (and inside the clips around it).
    void PushClip(const Rect& screen);
    void PopClip();
    /// What is visible at all; things outside needn't be recorded.
    const Rect& Clip() const { return clips.empty() ? everything : clips.back(); }

    void Clear();
    void SetSize(float width, float height) { everything = {0, 0, width, height}; }

    struct Command {
        enum class Kind : uint8_t { Image, Fill, Mesh, Blur } kind;
        Blend blend;
        bool gray;
        Color tint;
        const Texture* texture;  ///< kept by the canvas
        uint32_t version;
        uint32_t firstVertex, vertexCount, firstIndex, indexCount;
        Rect source, target;
        Affine transform;
        Rect clip;    ///< in pixels of the screen
        Rect bounds;  ///< what it covers of the screen, clipped
        uint64_t hash;
    };
    std::span<const Command> Commands() const { return commands; }
    std::span<const Vertex> Vertices(const Command& c) const { return {vertices.data() + c.firstVertex, c.vertexCount}; }
    std::span<const uint16_t> Indices(const Command& c) const { return {indices.data() + c.firstIndex, c.indexCount}; }

private:
    void Add(Command& command, const Rect& local);

    std::vector<Command> commands;
    std::vector<Ref<Texture>> textures;
    std::vector<Vertex> vertices;
    std::vector<uint16_t> indices;
    std::vector<Rect> clips;
    Rect everything{0, 0, 1280, 720};
};

}  // namespace Orvane
