/*
 * Draws a recorded canvas with OpenGL ES into a picture that lasts between frames, then copies
 * that picture to the window. CardPainter keeps the size and whether the picture is complete, and
 * makes a new Card when the context is lost. Card turns commands into convex shapes cut to the
 * changed area, gathers them in runs that share a sheet of textures, and sends them in Flush.
 * Whatever reads the picture or changes the sheets must flush first. The GL calls need the context
 * to be current, which Find and IsLost see to.
 */
#include "platform/card_painter.h"

#include <SDL.h>
#include <epoxy/gl.h>

#include <array>
#include <cstddef>
#include <string>
#include <vector>

#include "platform/card_pictures.h"
#include "platform/log.h"

namespace Orvane {
namespace {

using Command = Canvas::Command;

/// What the card is told of each corner. Colours have blue first, as our pixels do.
struct Corner {
    // The order and types of these fields are told to the card in Card's constructor; change both
    // together.
    Vec2 position;                   ///< pixels of the picture
    Vec2 at;                         ///< pixels of the sheet
    std::array<uint16_t, 4> part{};  ///< first and last pixels of the sheet that may be read
    std::array<uint8_t, 4> color{}, tint{};
    std::array<uint8_t, 4> ways{};  ///< only the shape; grey; added; no sheet at all
};

// Row 0 of the picture goes to -1, the first row in GL's count, so the picture is stored top row
// first. The limits are the centres of the outermost pixels, which keeps smoothed readings from
// mixing in a neighbour on the sheet.
constexpr const char* cornerShader = R"(
attribute vec2 position, at;
attribute vec4 part, color, tint, ways;
uniform vec2 pictureSize, sheetSize;
varying vec2 place;
varying vec4 limits, shade, cover, way;

void main() {
    gl_Position = vec4(position / pictureSize * 2. - 1., 0., 1.);
    place = at / sheetSize;
    limits = (part + .5) / sheetSize.xyxy;
    shade = color;
    cover = tint;
    way = ways;
})";

// Works on colours already multiplied by their alpha. Grey comes after the corner's colour and
// before the tint, so a tint still colours a grey picture; its weights add up to 256 / 256, which
// leaves white white. What is added goes out with alpha 0, so the blending keeps all that lies
// beneath. The #error makes Compile fail on cards without high precision, and For then gives no
// painter.
constexpr const char* pixelShader = R"(
#ifndef GL_FRAGMENT_PRECISION_HIGH
#error places on a sheet have more digits than this card counts with
#endif
precision highp float;
varying vec2 place;
varying vec4 limits, shade, cover, way;
uniform sampler2D sheet;

void main() {
    vec4 pixel = texture2D(sheet, clamp(place, limits.xy, limits.zw));
    pixel = mix(mix(pixel, pixel.aaaa, way.x), vec4(1.), way.w);
    pixel *= vec4(shade.rgb * shade.a, shade.a);
    pixel.rgb = mix(pixel.rgb, vec3(dot(pixel.rgb, vec3(28., 151., 77.) / 256.)), way.y);
    pixel *= vec4(cover.rgb * cover.a, cover.a);
    gl_FragColor = vec4(pixel.rgb, pixel.a * (1. - way.z));
})";

/// Takes whole pictures from one place to another: smaller, softer, larger, or to the window.
constexpr const char* copyShader = R"(
precision highp float;
varying vec2 place;
uniform sampler2D sheet;
uniform vec2 pace;    // from one reading to the next
uniform float reach;  // readings to each side
uniform vec3 sharp;   // a centre around which nothing shows, and how soon it does
uniform float shown;  // the window has red first

void main() {
    vec4 sum = vec4(0.);
    for (int i = 0; i <= 256; ++i) {  // for pictures of up to 2048 lines; see BlurReach
        float away = float(i) - reach;
        if (away > reach) break;
        sum += texture2D(sheet, place + pace * away);
    }
    vec4 pixel = sum / (2. * reach + 1.);
    vec2 way = gl_FragCoord.xy - .5 - sharp.xy;
    gl_FragColor = mix(pixel, pixel.bgra, shown) * min(1., dot(way, way) * sharp.z);
})";

/// Whether the card has taken a shader or a program.
bool Taken(GLuint its, GLenum status, PFNGLGETSHADERIVPROC ask, PFNGLGETSHADERINFOLOGPROC explain) {
    // Shaders and programs are asked by functions of the same form; the caller passes the pair
    // that fits.
    GLint good = 0;
    ask(its, status, &good);
    if (good) return true;
    // Filled with zeros, so it is a proper text even if the driver writes nothing.
    std::array<char, 500> why{};
    explain(its, static_cast<GLsizei>(why.size()) - 1, nullptr, why.data());
    LogSystem::Warn("the graphics card can't be told how to draw: {0}", why.data());
    return false;
}

// Gives 0 when a shader or the linking fails, which Good then notices.
GLuint Compile(const char* pixels) {
    GLuint program = glCreateProgram();
    for (auto [kind, text] : {std::pair(GL_VERTEX_SHADER, cornerShader), std::pair(GL_FRAGMENT_SHADER, pixels)}) {
        GLuint shader = glCreateShader(static_cast<GLenum>(kind));
        glShaderSource(shader, 1, &text, nullptr);
        glCompileShader(shader);
        if (!Taken(shader, GL_COMPILE_STATUS, glGetShaderiv, glGetShaderInfoLog)) return 0;
        glAttachShader(program, shader);
        // This only marks it: the shader lives on as long as it is attached to the program.
        glDeleteShader(shader);
    }
    GLuint index = 0;
    // Has to happen before linking. Both programs get the same numbers 0 to 5, in the order of the
    // field calls in Card's constructor, so one description of the corners serves both.
    for (const char* name : {"position", "at", "part", "color", "tint", "ways"}) glBindAttribLocation(program, index++, name);
    glLinkProgram(program);
    return Taken(program, GL_LINK_STATUS, glGetProgramiv, glGetProgramInfoLog) ? program : 0;
}

std::array<uint8_t, 4> Channels(Color color) {
    return {color.b, color.g, color.r, color.a};
}

std::array<uint8_t, 4> Ways(const Command& command, bool shape, bool plain) {
    // The card reads these bytes as parts of 255, so 255 arrives in the shader as 1.
    auto when = [](bool is) { return static_cast<uint8_t>(is ? 255 : 0); };
    return {when(shape), when(command.gray), when(command.blend == Blend::Add), when(plain)};
}

// The readable part, the tint and the ways come from a: they are the same at all corners of one
// shape.
Corner Between(const Corner& a, const Corner& b, float share) {
    Corner corner = a;
    corner.position = Lerp(a.position, b.position, share);
    corner.at = Lerp(a.at, b.at, share);
    for (size_t i = 0; i < 4; ++i) corner.color[i] = static_cast<uint8_t>(Lerp(a.color[i], b.color[i], share) + 0.5f);
    return corner;
}

/// Leaves of a shape what lies inside the area.
void Cut(std::vector<Corner>& shape, const PixelRect& area) {
    // Cuts with one edge after another, each time walking round the outline: corners inside stay,
    // and where a side crosses the edge a new corner is put in. The shape must be convex. It may
    // end with more corners than before, or with none, which Add then ignores.
    std::vector<Corner> left;
    auto cut = [&](auto inside) {
        left.clear();
        for (size_t i = 0; i < shape.size(); ++i) {
            const Corner &here = shape[i], &next = shape[(i + 1) % shape.size()];
            float from = inside(here.position), to = inside(next.position);
            if (from >= 0) left.push_back(here);
            // The distances have different signs here, so the divisor isn't 0. From 3 inside to 1
            // outside, the cut is at 3 / (3 + 1), three quarters of the way.
            if ((from < 0) != (to < 0)) left.push_back(Between(here, next, from / (from - to)));
        }
        std::swap(shape, left);
    };
    cut([&](Vec2 p) { return p.x - static_cast<float>(area.left); });
    cut([&](Vec2 p) { return p.y - static_cast<float>(area.top); });
    cut([&](Vec2 p) { return static_cast<float>(area.right) - p.x; });
    cut([&](Vec2 p) { return static_cast<float>(area.bottom) - p.y; });
}

}  // namespace

/// One that works, with all that stands on it. What it held when it is lost needn't be tidied up.
class CardPainter::Card {
public:
    explicit Card(SDL_GLContext context);
    // The textures, buffers and programs go with the context.
    ~Card() { SDL_GL_DeleteContext(context); }

    bool Good() const { return drawing.name && copying.name; }
    bool IsLost(SDL_Window* window);
    void Resize(int width, int height);
    /// False when it has no room for all that the frame shows.
    bool Draw(const Canvas& canvas, const PixelRect& area);
    void ShowIn(SDL_Window* window);
    Ref<Texture> Read() const;
    Ref<Texture> DrawAside(const Canvas& canvas);

private:
    /// A picture that can be drawn into.
    struct Target {
        // Bare names without an owner: a copied Target means the same picture, and it is freed
        // only by Remove. DrawAside relies on that when it swaps pictures.
        GLuint texture = 0, frame = 0;
        int width = 0, height = 0;
        Target() = default;
        Target(int width, int height);
        void Remove();
        Rect Whole() const { return {0, 0, static_cast<float>(width), static_cast<float>(height)}; }
    };
    struct Program {
        GLuint name = 0;
        GLint pictureSize = 0, sheetSize = 0, pace = 0, reach = 0, sharp = 0, shown = 0;
        explicit Program(const char* pixels);
    };
    struct Sheet {
        GLuint name = 0;
        // Not 0, because the shader divides by the size even for shapes without a sheet.
        int width = 1, height = 1;
    };
    /// Triangles that go out together.
    struct Run {
        Sheet sheet;
        // Counted in entries of order, not in corners or bytes.
        size_t first, count;
    };
    struct Copying {
        Vec2 pace;
        // With 0, each pixel is read once: a plain copy.
        float reach = 0;
        Focus sharp;
        bool shown = false;
    };

    void Image(const Command& command, const PixelRect& inner);
    void Fill(const Command& command, const PixelRect& inner);
    void Mesh(const Canvas& canvas, const Command& command, const PixelRect& inner);
    void Blur(const Command& command);
    /// From a texture to where it stands on a sheet. None when the card is full.
    const CardPictures::Place* Find(const Texture& texture);
    void Add(const Sheet& sheet, std::span<const Corner> shape);
    /// Sends all that has been added.
    void Flush();
    static void Use(const Program& program, const Target& target);
    static void ReadFrom(const Program& program, const Sheet& sheet);
    void Copy(const Sheet& from, const Rect& source, const Target& to, const Copying& how);

    SDL_GLContext context;
    // Compiled before the constructor's body runs, so the context must already be current when a
    // Card is made. SDL_GL_CreateContext leaves it so.
    Program drawing{pixelShader}, copying{copyShader};
    Target picture, soft, softer;
    GLint window = 0;
    bool tellsOfLoss = epoxy_has_gl_extension("GL_EXT_robustness"), lost = false;
    CardPictures pictures;
    // Both are for one frame: full says that the sheets have been emptied once already, gaveUp
    // that even this wasn't enough.
    bool full = false, gaveUp = false;
    std::vector<Corner> corners, shape;
    std::vector<uint16_t> order;
    std::vector<Run> runs;
    size_t calls = 0;  ///< that this frame has taken
};

CardPainter::Card::Program::Program(const char* pixels) : name(Compile(pixels)) {
    // A uniform that a program lacks gives -1, and GL ignores values set there. So Use and
    // ReadFrom can serve both programs.
    auto find = [this](const char* uniform) { return glGetUniformLocation(name, uniform); };
    pictureSize = find("pictureSize"), sheetSize = find("sheetSize"), pace = find("pace");
    reach = find("reach"), sharp = find("sharp"), shown = find("shown");
}

CardPainter::Card::Card(SDL_GLContext context) : context(context) {
    // The window's own frame isn't 0 on every platform. It is asked for here, before a Target
    // binds a frame of its own.
    glGetIntegerv(GL_FRAMEBUFFER_BINDING, &window);
    std::array<GLuint, 2> buffers{};
    glGenBuffers(2, buffers.data());
    // The fields below refer to the buffer bound at that moment. Both stay bound for good, so
    // Flush and Copy only have to fill them.
    glBindBuffer(GL_ARRAY_BUFFER, buffers[0]);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, buffers[1]);
    GLuint index = 0;
    auto field = [&](int count, GLenum type, bool parts, size_t offset) {
        // With parts set, bytes arrive as 0 to 1; the pixel numbers in part must arrive unchanged.
        glEnableVertexAttribArray(index);
        glVertexAttribPointer(index++, count, type, parts, sizeof(Corner), reinterpret_cast<const void*>(offset));
    };
    field(2, GL_FLOAT, false, offsetof(Corner, position));
    field(2, GL_FLOAT, false, offsetof(Corner, at));
    field(4, GL_UNSIGNED_SHORT, false, offsetof(Corner, part));
    field(4, GL_UNSIGNED_BYTE, true, offsetof(Corner, color));
    field(4, GL_UNSIGNED_BYTE, true, offsetof(Corner, tint));
    field(4, GL_UNSIGNED_BYTE, true, offsetof(Corner, ways));
    glEnable(GL_BLEND);
    // For what is added, too: that comes without an alpha.
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    // On by default in GL; it could make the same colour differ from one pixel to the next.
    glDisable(GL_DITHER);
}

// Also makes the context current, which its callers count on before they use GL. Once lost, a card
// stays lost.
bool CardPainter::Card::IsLost(SDL_Window* shownIn) {
    // Cards tell of it only once.
    lost = lost || SDL_GL_MakeCurrent(shownIn, context) != 0 || (tellsOfLoss && glGetGraphicsResetStatusEXT() != GL_NO_ERROR);
    return lost;
}

CardPainter::Card::Target::Target(int width, int height) : texture(NewCardTexture(width, height)), width(width), height(height) {
    glGenFramebuffers(1, &frame);
    glBindFramebuffer(GL_FRAMEBUFFER, frame);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture, 0);
}

void CardPainter::Card::Target::Remove() {
    // GL passes over the name 0, so a Target that was never filled can be removed too.
    glDeleteFramebuffers(1, &frame);
    glDeleteTextures(1, &texture);
    *this = {};
}

void CardPainter::Card::Resize(int width, int height) {
    // The old ones go first, so that the card needn't hold both sizes at once.
    for (Target* old : {&picture, &soft, &softer}) old->Remove();
    picture = Target(width, height);
    // A quarter each way, rounded up: 1282 by 720 gives 321 by 180.
    for (Target* small : {&soft, &softer}) *small = Target((width + 3) / 4, (height + 3) / 4);
}

bool CardPainter::Card::Draw(const Canvas& canvas, const PixelRect& area) {
    auto commands = canvas.Commands();
    // Searches from the end for the last command that covers the whole area. What comes before it
    // can't be seen, so drawing starts there; without one, the area is first made black.
    size_t first = commands.size();
    while (first > 0 && !Covers(commands[first - 1], area)) --first;
    // Hands over how many draw calls the frame before took, and starts counting anew.
    pictures.Tidy(std::exchange(calls, 0));
    full = gaveUp = false;
    if (first > 0) {
        --first;
    } else {
        glBindFramebuffer(GL_FRAMEBUFFER, picture.frame);
        glEnable(GL_SCISSOR_TEST);
        // Rows are stored from the top, so the area needs no turning over here.
        glScissor(area.left, area.top, area.right - area.left, area.bottom - area.top);
        glClearColor(0, 0, 0, 1);
        glClear(GL_COLOR_BUFFER_BIT);
        glDisable(GL_SCISSOR_TEST);
    }
    for (size_t i = first; i < commands.size() && !gaveUp; ++i) {
        const Command& command = commands[i];
        // The texture may have ended since it was recorded; Find mustn't be asked for it.
        if (command.texture && !command.texture->IsAlive()) continue;
        PixelRect inner = Touched(command.bounds).Intersect(Touched(command.clip)).Intersect(area);
        if (inner.Empty()) continue;
        switch (command.kind) {
            case Command::Kind::Image: Image(command, inner); break;
            case Command::Kind::Fill: Fill(command, inner); break;
            case Command::Kind::Mesh: Mesh(canvas, command, inner); break;
            case Command::Kind::Blur: Blur(command); break;
        }
    }
    Flush();
    // An error from GL counts as a failed frame as well.
    return !gaveUp && glGetError() == GL_NO_ERROR;
}

const CardPictures::Place* CardPainter::Card::Find(const Texture& texture) {
    const CardPictures::Place* place = pictures.Find(texture);
    if (place) return place;
    // Once a frame it may throw out all, and take again what is still needed. More often, it would be slower than no card.
    if (!full) {
        // The waiting triangles refer to places on the sheets that are about to be emptied, so
        // they must be drawn before that.
        Flush();
        pictures.Clear();
        place = pictures.Find(texture);
    }
    // At the first miss of a frame the place is sought again after emptying; at the second it is
    // still null, and Draw stops and returns false.
    full = true;
    gaveUp = !place;
    return place;
}

void CardPainter::Card::Image(const Command& command, const PixelRect& inner) {
    const CardPictures::Place* place = Find(*command.texture);
    if (!place) return;
    const auto& sheet = pictures.SheetOf(*place);
    PixelRect part = Readable(*command.texture, command.source);
    // From a pixel of the texture to the sheet, where it may be stored smaller: with x 100 and
    // scale 0.5, pixel 40 is at 120.
    auto onSheet = [&](float x, float y) { return Vec2{place->x + x * place->scale, place->y + y * place->scale}; };
    Vec2 low = onSheet(static_cast<float>(part.left), static_cast<float>(part.top)),
         high = onSheet(static_cast<float>(part.right), static_cast<float>(part.bottom));
    Corner corner;
    // The last pixel is the one before the end: an end at 120.5 gives 120, one at 120 gives 119.
    corner.part = {static_cast<uint16_t>(low.x), static_cast<uint16_t>(low.y), static_cast<uint16_t>(std::ceil(high.x) - 1),
                   static_cast<uint16_t>(std::ceil(high.y) - 1)};
    corner.color.fill(255);
    corner.tint = Channels(command.tint);
    corner.ways = Ways(command, command.blend == Blend::Shape, false);
    const Rect &source = command.source, &target = command.target;
    const Affine& transform = command.transform;
    shape.assign(4, corner);
    if (transform.b == 0 && transform.c == 0) {
        // Whole pixels, as the processor chooses them.
        PixelRect covered = Inside(transform.Bounds(target)).Intersect(inner);
        if (covered.Empty()) return;
        double across = double(source.width) / target.width, down = double(source.height) / target.height;
        // The corners go round from the top left: 0 and 3 are on the left, 0 and 1 at the top. Add
        // needs them in such an order.
        for (size_t i = 0; i < 4; ++i) {
            int x = i == 0 || i == 3 ? covered.left : covered.right, y = i < 2 ? covered.top : covered.bottom;
            shape[i].position = {static_cast<float>(x), static_cast<float>(y)};
            // Takes the chosen pixel edge back through the transform, so cutting doesn't shift the
            // picture. With a 1, tx 10 and a 50 wide source on a 100 wide target from 0, x 30
            // gives (30 - 10) * 0.5 = 10. A negative a mirrors by itself.
            shape[i].at = onSheet(static_cast<float>(source.x + ((x - double(transform.tx)) / transform.a - target.x) * across),
                                  static_cast<float>(source.y + ((y - double(transform.ty)) / transform.d - target.y) * down));
        }
    } else {
        for (size_t i = 0; i < 4; ++i) {
            bool left = i == 0 || i == 3, top = i < 2;
            shape[i].position = transform * Vec2{left ? target.x : target.Right(), top ? target.y : target.Bottom()};
            shape[i].at = onSheet(left ? source.x : source.Right(), top ? source.y : source.Bottom());
        }
        // Cutting is spared when the turned picture lies wholly inside.
        if (!inner.Holds(Touched(transform.Bounds(target)))) Cut(shape, inner);
    }
    Add({sheet.name, sheet.width, sheet.height}, shape);
}

void CardPainter::Card::Fill(const Command& command, const PixelRect& inner) {
    Corner corner;
    corner.color.fill(255);
    corner.tint = Channels(command.tint);
    // Without a sheet the shader starts from white, so the tint alone gives the colour.
    corner.ways = Ways(command, false, true);
    shape.assign(4, corner);
    const Affine& transform = command.transform;
    Rect place = command.target;
    bool upright = transform.b == 0 && transform.c == 0;
    if (upright) {
        PixelRect covered = Inside(transform.Bounds(place)).Intersect(inner);
        if (covered.Empty()) return;
        // From here on the place is in pixels of the picture, which is why the upright corners
        // below aren't transformed again.
        place = {static_cast<float>(covered.left), static_cast<float>(covered.top), static_cast<float>(covered.right - covered.left),
                 static_cast<float>(covered.bottom - covered.top)};
    }
    Vec2 ends[] = {{place.x, place.y}, {place.Right(), place.y}, {place.Right(), place.Bottom()}, {place.x, place.Bottom()}};
    for (size_t i = 0; i < 4; ++i) shape[i].position = upright ? ends[i] : transform * ends[i];
    if (!upright) Cut(shape, inner);
    // Any sheet will do, so it takes that of the last run and needs no draw call of its own. It is
    // a copy, as Add may flush and empty the runs.
    Add(runs.empty() ? Sheet() : runs.back().sheet, shape);
}

void CardPainter::Card::Mesh(const Canvas& canvas, const Command& command, const PixelRect& inner) {
    const CardPictures::Place* place = command.texture ? Find(*command.texture) : nullptr;
    if (command.texture && !place) return;
    Sheet sheet = runs.empty() ? Sheet() : runs.back().sheet;
    Corner corner;
    if (place) {
        const auto& its = pictures.SheetOf(*place);
        sheet = {its.name, its.width, its.height};
        // The last readable pixel, reckoned as in Image. Here the whole texture may be read,
        // wherever the corners point.
        auto end = [&](float from, int size) {
            return static_cast<uint16_t>(std::ceil(from + static_cast<float>(size) * place->scale) - 1);
        };
        corner.part = {static_cast<uint16_t>(place->x), static_cast<uint16_t>(place->y), end(place->x, command.texture->Width()),
                       end(place->y, command.texture->Height())};
    }
    corner.ways = Ways(command, false, !place);
    corner.tint = Channels(command.tint);
    auto vertices = canvas.Vertices(command);
    auto indices = canvas.Indices(command);
    // The target of a mesh is the box around all its vertices; if that fits, no triangle needs
    // cutting.
    bool whole = inner.Holds(Touched(command.transform.Bounds(command.target)));
    // One or two indices left over at the end are ignored: 7 give two triangles.
    for (size_t i = 0; i + 2 < indices.size(); i += 3) {
        shape.assign(3, corner);
        bool known = true;
        // An index beyond the mesh's vertices ends the loop with known false, and that triangle is
        // left out.
        for (size_t k = 0; k < 3 && (known = indices[i + k] < vertices.size()); ++k) {
            const Vertex& vertex = vertices[indices[i + k]];
            shape[k].position = command.transform * vertex.position;
            shape[k].color = Channels(vertex.color);
            if (place) shape[k].at = {place->x + vertex.uv.x * place->scale, place->y + vertex.uv.y * place->scale};
        }
        if (!known) continue;
        if (!whole) Cut(shape, inner);
        Add(sheet, shape);
    }
}

void CardPainter::Card::Add(const Sheet& sheet, std::span<const Corner> outline) {
    if (outline.size() < 3) return;
    constexpr size_t most = 65536;  // as many as two bytes can count
    // Flushing before the shape is added keeps it in one piece, and its corners then start again
    // from 0.
    if (corners.size() + outline.size() > most) Flush();
    // Only neighbours are joined. Gathering all shapes of a sheet would change which of them lies
    // on top.
    if (runs.empty() || runs.back().sheet.name != sheet.name) runs.push_back({sheet, order.size(), 0});
    size_t first = corners.size();
    corners.insert(corners.end(), outline.begin(), outline.end());
    // A fan round the first corner, right for convex shapes only: five corners give 0 1 2, 0 2 3
    // and 0 3 4.
    for (size_t i = 2; i < outline.size(); ++i)
        for (size_t corner : {first, first + i - 1, first + i}) order.push_back(static_cast<uint16_t>(corner));
    runs.back().count = order.size() - runs.back().first;
}

void CardPainter::Card::Use(const Program& program, const Target& target) {
    // Uniforms go to the program in use, so this comes before ReadFrom and all other settings.
    glUseProgram(program.name);
    glBindFramebuffer(GL_FRAMEBUFFER, target.frame);
    glViewport(0, 0, target.width, target.height);
    glUniform2f(program.pictureSize, static_cast<float>(target.width), static_cast<float>(target.height));
}

void CardPainter::Card::ReadFrom(const Program& program, const Sheet& sheet) {
    glBindTexture(GL_TEXTURE_2D, sheet.name);
    glUniform2f(program.sheetSize, static_cast<float>(sheet.width), static_cast<float>(sheet.height));
}

void CardPainter::Card::Flush() {
    if (runs.empty()) return;
    auto send = [](GLenum buffer, const auto& all) {
        // Replaces the whole store, so the driver needn't wait for earlier draws that still read
        // the old one.
        glBufferData(buffer, static_cast<GLsizeiptr>(all.size() * sizeof(all[0])), all.data(), GL_STREAM_DRAW);
    };
    send(GL_ARRAY_BUFFER, corners);
    send(GL_ELEMENT_ARRAY_BUFFER, order);
    Use(drawing, picture);
    for (const Run& run : runs) {
        ReadFrom(drawing, run.sheet);
        // The start is given in bytes: a run from index 6 begins at byte 12.
        glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(run.count), GL_UNSIGNED_SHORT,
                       reinterpret_cast<const void*>(run.first * sizeof(order[0])));
    }
    calls += runs.size();
    corners.clear();
    order.clear();
    runs.clear();
}

void CardPainter::Card::Copy(const Sheet& from, const Rect& source, const Target& to, const Copying& how) {
    std::array<Corner, 4> all{};
    Rect whole = to.Whole();
    for (size_t i = 0; i < 4; ++i) {
        // The order of a strip: top left, top right, bottom left, bottom right.
        bool right = i % 2, bottom = i > 1;
        all[i].position = {right ? whole.width : 0, bottom ? whole.height : 0};
        all[i].at = {right ? source.Right() : source.x, bottom ? source.Bottom() : source.y};
    }
    glBufferData(GL_ARRAY_BUFFER, sizeof(all), all.data(), GL_STREAM_DRAW);
    Use(copying, to);
    ReadFrom(copying, from);
    glUniform2f(copying.pace, how.pace.x, how.pace.y);
    glUniform1f(copying.reach, how.reach);
    // Without a focus the centre lies far outside the picture, so each pixel is at full strength.
    Vec2 center = how.sharp.radius > 0 ? how.sharp.center : Vec2{-1000, -1000};
    float radius = std::max(how.sharp.radius, 1.f);
    // The strength grows with the square of the distance: with a radius of 216, a pixel 108 away
    // gets a quarter. The rest is what the target held, since blending stays on.
    glUniform3f(copying.sharp, center.x, center.y, 1 / (radius * radius));
    glUniform1f(copying.shown, how.shown ? 1 : 0);
    glDrawArrays(GL_TRIANGLE_STRIP, 0, 4);
}

void CardPainter::Card::Blur(const Command& command) {
    // What was recorded before the blur must be in the picture before it is read.
    Flush();
    auto sheetOf = [](const Target& target) { return Sheet{target.texture, target.width, target.height}; };
    // As the processor does it: every fourth pixel, running averages each way and once more, and back to its size.
    Rect small = soft.Whole();
    // The half hits pixel centres, so nothing is mixed: the first small pixel reads at 0.5 + 0.5 *
    // 4 = 2.5, the centre of pixel 2, the next at 6.5.
    Copy(sheetOf(picture), {0.5f, 0.5f, small.width * 4, small.height * 4}, soft, {});
    auto reach = static_cast<float>(BlurReach(command.source.width, picture.width, picture.height));
    // A texture can't be read while it is drawn into, so the two small pictures take turns. Each
    // round goes across and then down, and ends in soft.
    for (int round = 0; round < 2; ++round) {
        Copy(sheetOf(soft), small, softer, {.pace = {1 / small.width, 0}, .reach = reach});
        Copy(sheetOf(softer), small, soft, {.pace = {0, 1 / small.height}, .reach = reach});
    }
    Rect whole = picture.Whole();
    // Exact quarters, not the rounded size of soft: 1282 pixels read 320.5, so the picture comes
    // back at four times the size and doesn't shift.
    Copy(sheetOf(soft), {0, 0, whole.width / 4, whole.height / 4}, picture,
         {.sharp = {{command.source.x, command.source.y}, command.source.height}});
}

void CardPainter::Card::ShowIn(SDL_Window* shownIn) {
    Target its;
    // The window's frame is only borrowed, so it isn't removed afterwards.
    its.frame = static_cast<GLuint>(window);
    SDL_GL_GetDrawableSize(shownIn, &its.width, &its.height);
    // What it showed needn't be fetched for that.
    glBindFramebuffer(GL_FRAMEBUFFER, its.frame);
    glClear(GL_COLOR_BUFFER_BIT);
    // Windows begin at the bottom.
    Rect whole = picture.Whole();
    // Starts at the last row and goes up by a negative height. The colours also change from blue
    // first to red first here.
    Copy({picture.texture, picture.width, picture.height}, {0, whole.height, whole.width, -whole.height}, its, {.shown = true});
    SDL_GL_SwapWindow(shownIn);
}

Ref<Texture> CardPainter::Card::Read() const {
    Ref<Texture> copy = Texture::Blank(picture.width, picture.height);
    glBindFramebuffer(GL_FRAMEBUFFER, picture.frame);
    // The picture already holds blue where GL expects red, so the bytes arrive in our order. Four
    // bytes a pixel leave no padding between rows.
    glReadPixels(0, 0, picture.width, picture.height, GL_RGBA, GL_UNSIGNED_BYTE, copy->Pixels());
    copy->SetOpaque(true);
    return copy;
}

Ref<Texture> CardPainter::Card::DrawAside(const Canvas& canvas) {
    // Drawing goes to whatever picture is, so a fresh one takes its place for a while. The shown
    // one comes back untouched, even if drawing fails.
    Target shown = std::exchange(picture, Target(picture.width, picture.height));
    Ref<Texture> drawn = Draw(canvas, {0, 0, picture.width, picture.height}) ? Read() : nullptr;
    picture.Remove();
    picture = shown;
    return drawn;
}

// Call this before the window is made, and give the returned flag to its creation.
uint32_t CardPainter::PrepareWindow() {
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 2);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    // A reset then costs the context, which IsLost can ask about.
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_RESET_NOTIFICATION, SDL_GL_CONTEXT_RESET_LOSE_CONTEXT);
    // Not asked, some telephones give fewer colours, and room for depths.
    for (SDL_GLattr bits : {SDL_GL_RED_SIZE, SDL_GL_GREEN_SIZE, SDL_GL_BLUE_SIZE}) SDL_GL_SetAttribute(bits, 8);
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);
    return SDL_WINDOW_OPENGL;
}

std::unique_ptr<CardPainter> CardPainter::For(SDL_Window* window, bool evenPlayed) {
    std::unique_ptr<CardPainter> painter(new CardPainter(window));
    if (!painter->Find()) return nullptr;
    // The name can be asked because Find has just made the context current.
    auto* told = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
    std::string name = told ? told : "";
    for (const char* played : {"llvmpipe", "softpipe", "SwiftShader", "Software"})
        if (!evenPlayed && name.find(played) != std::string::npos) {
            LogSystem::Debug("no graphics card, only {0}", name);
            return nullptr;
        }
    LogSystem::Debug("the graphics card draws: {0}", name);
    return painter;
}

CardPainter::CardPainter(SDL_Window* window) : window(window) {}
// Stands here because Card is complete only in this file, and deleting it needs that.
CardPainter::~CardPainter() = default;

bool CardPainter::Find() {
    if (card && !card->IsLost(window)) return true;
    // A new card starts with an empty picture, so the next Draw must cover everything. The old
    // context goes before another is made.
    whole = false;
    card = nullptr;
    SDL_GLContext context = SDL_GL_CreateContext(window);
    if (!context) return false;
    card = std::make_unique<Card>(context);
    if (!card->Good()) {
        card = nullptr;
        return false;
    }
    // The size is kept outside the card and so outlives it.
    card->Resize(width, height);
    return true;
}

void CardPainter::Resize(int newWidth, int newHeight) {
    width = newWidth, height = newHeight;
    whole = false;
    // A lost card is left alone: Find makes the next one with the new size.
    if (card && !card->IsLost(window)) card->Resize(width, height);
}

bool CardPainter::Show(const Canvas& canvas, std::span<const PixelRect> areas) {
    // One that gets lost while it draws is worth another try.
    return Draw(canvas, areas) || (card && card->IsLost(window) && Draw(canvas, areas));
}

bool CardPainter::Draw(const Canvas& canvas, std::span<const PixelRect> areas) {
    if (!Find()) return false;
    // All areas become the one rectangle around them, since the card draws a single area. While
    // the picture is whole there must be at least one: from 10 to 20 and from 100 to 120 across,
    // it draws 10 to 120.
    PixelRect all{0, 0, width, height}, changed = whole ? areas.front() : all;
    for (const PixelRect& area : areas) changed = changed.Union(area);
    changed = changed.Intersect(all);
    if (changed.Empty()) return true;
    if (!card->Draw(canvas, changed)) return false;
    card->ShowIn(window);
    // Set only once everything has succeeded; until then each try draws the full picture.
    whole = true;
    return true;
}

Ref<Texture> CardPainter::Capture() {
    // Null while the picture isn't complete, for instance after a resize and before the next Draw.
    return whole && card && !card->IsLost(window) ? card->Read() : nullptr;
}

Ref<Texture> CardPainter::Picture(const Canvas& canvas) {
    return Find() ? card->DrawAside(canvas) : nullptr;
}

}  // namespace Orvane
