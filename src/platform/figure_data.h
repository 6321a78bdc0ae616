#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "platform/curve.h"
#include "platform/geometry.h"
#include "platform/ref.h"
#include "platform/texture.h"

namespace Orvane {

/// How a figure is put together, and how it moves. Many figures share one; the pictures come with the first drawing.
class FigureData final : public RefCounted {
public:
    /// A part of the body. It turns around its joint; its picture is drawn around that, too.
    struct Part {
        std::string name, picture;
        int parent = -1;
        Vec2 at;     ///< the joint, as seen from the parent's joint; y downward, as in pictures
        Vec2 pivot;  ///< the joint, as seen from the picture's corner
    };
    enum class Change { Turn, MoveX, MoveY, ScaleX, ScaleY, Alpha };
    struct Track {
        int part;
        Change change;
        Curve curve;
    };
    struct Animation {
        std::string name;
        float length = 0;
        std::vector<Track> tracks;
    };

    /// None, with a log line, when it is damaged.
    static Ref<FigureData> FromText(std::string name, std::string_view text);
    /// The content file "<path>.json"; none when there is none.
    static Ref<FigureData> Load(const std::string& path);

    const std::string name;
    float scale = 1;          ///< units of the scene for one pixel of the pictures
    float mix = 0.12f;        ///< seconds from one animation's pose to the next one's
    std::vector<Part> parts;  ///< parents first
    std::vector<int> drawOrder;
    std::vector<Animation> animations;

    const Animation* Find(std::string_view animation) const;
    int FindPart(std::string_view part) const;
    struct Picture {
        Ref<Texture> texture;  ///< none for a joint without one
        Rect inked;            ///< what isn't clear of it
    };
    const Picture& PictureOf(size_t part) const;

private:
    explicit FigureData(std::string name) : name(std::move(name)) {}
    struct Reader;
    mutable std::vector<Picture> pictures;
};

}  // namespace Orvane
