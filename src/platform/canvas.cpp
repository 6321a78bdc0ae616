/*
 * Records a frame as a list of commands, each with the screen area it covers and a hash of what it
 * shows. Image, Fill, Mesh and Blur drop what can't be seen, fill in a Command and hand it to Add,
 * which takes the current clip, works out the bounds and hashes. Meshes keep their corners in
 * lists shared by the whole frame, and textures are held until Clear, since the commands carry
 * bare pointers.
 */
#include "platform/canvas.h"

#include <cmath>
#include <cstring>

namespace Orvane {
namespace {

uint64_t Mix(uint64_t hash, uint64_t value) {
    hash = (hash ^ value) * 0x9e3779b97f4a7c15ull;
    // A product carries changes only towards the higher bits; the shift brings them back down to
    // the lower ones.
    return hash ^ hash >> 29;
}

uint64_t HashBytes(uint64_t hash, const void* data, size_t size) {
    auto* bytes = static_cast<const unsigned char*>(data);
    for (; size >= 8; size -= 8, bytes += 8) {
        uint64_t part;
        std::memcpy(&part, bytes, 8);
        hash = Mix(hash, part);
    }
    // The last 0 to 7 bytes are filled up with zeros. Copying instead of casting lets the data
    // start at any address.
    uint64_t rest = 0;
    std::memcpy(&rest, bytes, size);
    return Mix(hash, rest);
}

}  // namespace

void Canvas::Add(Command& command, const Rect& local) {
    command.clip = Clip();
    Rect covered = command.transform.Bounds(local);
    // Whole pixels, with room for soft edges.
    float left = std::floor(covered.x - 0.5f), top = std::floor(covered.y - 0.5f);
    // A left edge at 10.2 gives 9 and a right edge at 20.3 gives 21.
    command.bounds =
        Rect{left, top, std::ceil(covered.Right() + 0.5f) - left, std::ceil(covered.Bottom() + 0.5f) - top}.Intersect(command.clip);
    if (command.bounds.Empty()) return;
    // The version changes the hash although the pointer stays the same, so new pixels in an old
    // texture count as a change.
    uint64_t hash = Mix(reinterpret_cast<uintptr_t>(command.texture),
                        uint64_t(command.version) << 32 | uint64_t(command.kind) << 16 | uint64_t(command.blend) << 8 | command.gray);
    uint32_t tint;
    std::memcpy(&tint, &command.tint, 4);
    hash = Mix(hash, tint);
    // Reads source, target, transform and clip in one go, so these four must stay next to each
    // other in Command, in this order and without gaps. The bounds follow from them and are left
    // out.
    hash = HashBytes(hash, &command.source, sizeof(Rect) * 2 + sizeof(Affine) + sizeof(Rect));
    if (command.kind == Command::Kind::Mesh) {
        // The corners themselves are hashed, not where they start in the list: a mesh keeps its
        // hash when one before it grows.
        hash = HashBytes(hash, vertices.data() + command.firstVertex, command.vertexCount * sizeof(Vertex));
        hash = HashBytes(hash, indices.data() + command.firstIndex, command.indexCount * sizeof(uint16_t));
    }
    command.hash = hash;
    commands.push_back(command);
}

namespace {

/// A picture at its own size stands on whole pixels: that is sharp, and by far the quickest to draw.
Affine OnWholePixels(Affine transform, const Rect& source, const Rect& target) {
    // The absolute values let mirrored pictures count as their own size too.
    bool ownSize = transform.b == 0 && transform.c == 0 && std::abs(std::abs(transform.a) * target.width - source.width) < 0.01f &&
                   std::abs(std::abs(transform.d) * target.height - source.height) < 0.01f;
    if (!ownSize) return transform;
    Vec2 corner = transform * Vec2{target.x, target.y};
    // Halves go down, as where a stretched neighbour ends.
    auto whole = [](float at) { return std::ceil(at - 0.5f - 1e-4f); };
    transform.tx += whole(corner.x) - corner.x;
    transform.ty += whole(corner.y) - corner.y;
    return transform;
}

}  // namespace

void Canvas::Image(const Ref<Texture>& texture, const Rect& source, const Rect& target, const Affine& transform, Color tint, bool gray,
                   Blend blend) {
    if (!texture || !texture->IsAlive() || tint.a == 0 || target.Empty() || source.Empty()) return;
    Command command{Command::Kind::Image,
                    blend,
                    gray,
                    tint,
                    texture.Get(),
                    texture->Version(),
                    0,
                    0,
                    0,
                    0,
                    source,
                    target,
                    OnWholePixels(transform, source, target),
                    {},
                    {},
                    0};
    size_t before = commands.size();
    Add(command, target);
    // Held only if Add kept the command. Pictures in a row from one texture need a single
    // reference.
    if (commands.size() > before && (textures.empty() || textures.back() != texture)) textures.push_back(texture);
}

void Canvas::Fill(const Rect& target, const Affine& transform, Color color) {
    if (color.a == 0 || target.Empty()) return;
    Command command{Command::Kind::Fill, Blend::Normal, false, color, nullptr, 0, 0, 0, 0, 0, {}, target, transform, {}, {}, 0};
    Add(command, target);
}

void Canvas::Mesh(const Ref<Texture>& texture, std::span<const Vertex> newVertices, std::span<const uint16_t> newIndices,
                  const Affine& transform, Color tint, bool gray, Blend blend) {
    if (newVertices.empty() || tint.a == 0 || (texture && !texture->IsAlive())) return;
    Vec2 least = newVertices[0].position, most = least;
    for (const Vertex& vertex : newVertices) {
        least = {std::min(least.x, vertex.position.x), std::min(least.y, vertex.position.y)};
        most = {std::max(most.x, vertex.position.x), std::max(most.y, vertex.position.y)};
    }
    Rect local{least.x, least.y, most.x - least.x, most.y - least.y};
    Command command{Command::Kind::Mesh,
                    blend,
                    gray,
                    tint,
                    texture.Get(),
                    texture ? texture->Version() : 0,
                    static_cast<uint32_t>(vertices.size()),
                    static_cast<uint32_t>(newVertices.size()),
                    static_cast<uint32_t>(indices.size()),
                    static_cast<uint32_t>(newIndices.size()),
                    {},
                    local,
                    transform,
                    {},
                    {},
                    0};
    // Must come before Add, which hashes the corners from these lists. The indices stay relative
    // to the mesh's own first vertex.
    vertices.insert(vertices.end(), newVertices.begin(), newVertices.end());
    indices.insert(indices.end(), newIndices.begin(), newIndices.end());
    if (texture) textures.push_back(texture);
    Add(command, local);
}

void Canvas::Blur(float radius, const Focus& focus) {
    if (radius <= 0) return;
    // A blur has no source, so that rectangle carries its settings: centre in x and y, blur radius
    // as width, focus radius as height. There they get into the hash as well.
    Command command{Command::Kind::Blur,
                    Blend::Normal,
                    false,
                    {},
                    nullptr,
                    0,
                    0,
                    0,
                    0,
                    0,
                    {focus.center.x, focus.center.y, radius, focus.radius},
                    everything,
                    {},
                    {},
                    {},
                    0};
    Add(command, everything);
}

void Canvas::PushClip(const Rect& screen) {
    // Cut by the clip around it, so a nested clip can only shrink what is visible.
    clips.push_back(screen.Intersect(Clip()));
}

void Canvas::PopClip() {
    if (!clips.empty()) clips.pop_back();
}

void Canvas::Clear() {
    commands.clear();
    textures.clear();
    vertices.clear();
    indices.clear();
    clips.clear();
}

}  // namespace Orvane
