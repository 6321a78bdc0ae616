#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "platform/geometry.h"
#include "platform/texture.h"

namespace Orvane {

/// One character, drawn into a page that it shares with others.
struct Glyph {
    Ref<Texture> page;
    Rect source;  ///< empty for blanks
    Vec2 offset;  ///< from the pen at the top of the line to the picture's top left
    float advance = 0;
};

/// A font under the name that layouts use. Characters are drawn white, once a size, and tinted when shown.
class Font final : public RefCounted {
public:
    /// Makes a font known; an unknown name gives the default one. "NAME+1" to "NAME+3" draw quarters of a pixel further right.
    static void Register(std::string_view name, std::string_view file, int face = 0);
    /// From a font file's bytes.
    static void RegisterBytes(std::string_view name, std::string bytes);
    static Ref<Font> Named(std::string_view name);
    /// Drops all fonts and their pages.
    static void Clear();

    /// `outline` is the outline's width in pixels; 0 gives the plain character.
    const Glyph& Get(char32_t character, int size, int outline = 0, bool bold = false);
    float LineHeight(int size);
    float Ascent(int size);

private:
    Font();
    ~Font() override;
    struct Face;
    std::unique_ptr<Face> face;
};

}  // namespace Orvane
