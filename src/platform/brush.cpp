/*
 * Draws a canvas's commands into a picture on the processor, as premultiplied 32-bit pixels.
 * Brush::Draw cuts the commands into runs at each blur, since a blur needs all below it finished.
 * A run is split into bands of rows for the threads, and a Band draws the commands in order within
 * each area. An image gets a Way, which maps screen pixels to fixed-point places in the texture,
 * then goes through Copy, Stretch or Turn and ends in Finish. Rows in between lie on a desk that
 * each thread has for itself.
 */
#include "platform/brush.h"

#include <cmath>
#include <vector>

#include "platform/crew.h"
#include "platform/pixels.h"

namespace Orvane {
namespace {

using Command = Canvas::Command;

/// The readable part of a texture; right and bottom are its last pixels.
struct Part {
    // Points into the texture's own memory, so the texture has to outlive the part.
    const uint32_t* pixels;
    int width;
    int left, top, right, bottom;

    Part(const Texture& texture, const Rect& source) : pixels(texture.Pixels()), width(texture.Width()) {
        PixelRect part = Readable(texture, source);
        left = part.left, top = part.top, right = part.right - 1, bottom = part.bottom - 1;
    }
    explicit Part(const Texture& texture)
        : Part(texture, {0, 0, static_cast<float>(texture.Width()), static_cast<float>(texture.Height())}) {}

    // A row outside the part is read as its nearest edge row, so callers may ask for the one after
    // the last.
    const uint32_t* Row(int64_t y) const { return pixels + std::clamp<int64_t>(y, top, bottom) * width; }
    uint32_t Read(int64_t u, int64_t v) const {
        // The upper 32 bits are the pixel, the next 8 the weight of its neighbour. The shift
        // rounds down below zero too: -0.25 is pixel -1 with weight 192, and in a part that begins
        // at 0 both columns are then clamped to 0.
        int64_t x = u >> 32, y = v >> 32, x0 = std::clamp<int64_t>(x, left, right), x1 = std::clamp<int64_t>(x + 1, left, right);
        const uint32_t *upper = Row(y), *lower = Row(y + 1);
        auto across = static_cast<uint32_t>(u >> 24 & 255), down = static_cast<uint32_t>(v >> 24 & 255);
        return Between(Between(upper[x0], lower[x0], down), Between(upper[x1], lower[x1], down), across);
    }
};

constexpr double one = 4294967296;  // a pixel of a texture, where positions are whole numbers

/// A position in a texture, measured from the centre of its first pixel, and rounded to what can be mixed.
int64_t ToFixed(double position) {
    // The 1/512 is half of the smallest weight, 1/256, so cutting off the lower bits later rounds
    // to the nearest weight. Position 2.5, the centre of the third pixel, gives pixel 2 with
    // weight 0; position 3 gives pixel 2 with weight 128.
    return std::llround((position - 0.5 + 1 / 512.) * one);
}

/// From the centres of the screen's pixels to a texture. Whole numbers, so that a pixel never depends on its
/// neighbours.
struct Way {
    int64_t u, v, uByX, vByX, uByY, vByY;
    bool good = false;

    Way(const Affine& transform, const Rect& source, const Rect& target) {
        // Undoes the transform and scales from target to source in one go. A source 100 wide on a
        // target 200 wide, with no further transform, has ux = 0.5: each pixel of the screen goes
        // half a pixel on in the texture.
        double a = transform.a, b = transform.b, c = transform.c, d = transform.d, det = a * d - b * c;
        double across = source.width / target.width / det, down = source.height / target.height / det;
        double ux = d * across, uy = -c * across, vx = -b * down, vy = a * down;
        double x = 0.5 - transform.tx, y = 0.5 - transform.ty;
        double u0 = ux * x + uy * y + source.x - target.x * source.width / target.width;
        double v0 = vx * x + vy * y + source.y - target.y * source.height / target.height;
        constexpr double most = 1e8;
        // A determinant or target size of zero leads to infinity or NaN, and the negated test
        // catches both. A value below 1e8 is at most about 4.3e17 in fixed form, which fits in 64
        // bits. The whole numbers stay unset on this return, so `good` has to be checked before
        // they are used.
        for (double value : {ux, uy, vx, vy, u0, v0})
            if (!(std::abs(value) < most)) return;
        good = true;
        u = ToFixed(u0), v = ToFixed(v0);
        uByX = std::llround(ux * one), uByY = std::llround(uy * one);
        vByX = std::llround(vx * one), vByY = std::llround(vy * one);
    }
    int64_t U(int x, int y) const { return u + x * uByX + y * uByY; }
    int64_t V(int x, int y) const { return v + x * vByX + y * vByY; }
};

/// Leaves of the numbers from `first` to `end` those for which low <= at + number * step < high.
void Narrow(int64_t at, int64_t step, int64_t low, int64_t high, int& first, int& end) {
    if (step == 0) {
        // Without a step every number has the same value, so either all stay or none.
        if (at < low || at >= high) end = first;
        return;
    }
    // Rounds down, where C++ division rounds towards zero. It needs b above 0, which is why the
    // falling case passes -step.
    auto down = [](int64_t a, int64_t b) { return a / b - (a % b < 0); };
    int64_t from = 0, to = 0;
    if (step > 0) {
        // The -1 and +1 turn rounding down into rounding up. With at 0, step 3, low 4 and high 10,
        // from is 2 and to is 4, which leaves the values 6 and 9.
        from = down(low - at - 1, step) + 1, to = down(high - at - 1, step) + 1;
    } else {
        from = down(at - high, -step) + 1, to = down(at - low, -step) + 1;
    }
    first = static_cast<int>(std::clamp<int64_t>(from, first, end));
    // Clamped to the new first, so that an empty result is first == end and never a negative
    // count.
    end = static_cast<int>(std::clamp<int64_t>(to, first, end));
}

/// What a thread needs for the row it works on.
struct Desk {
    std::vector<uint32_t> line, mixed;
    std::vector<Reading> readings;

    template <class T>
    static T* Room(std::vector<T>& shelf, int count) {
        // Only grows, so it holds old values that callers must overwrite before they read. Growing
        // moves the memory: a pointer from an earlier call for the same shelf is then no longer
        // valid.
        if (shelf.size() < static_cast<size_t>(count)) shelf.resize(static_cast<size_t>(count));
        return shelf.data();
    }
};
thread_local Desk desk;

/// Reads an upright picture for an area of the screen and gives its rows, but for clear ones: two rows of the texture
/// become one, and that one is read along the way.
template <class Put>
void ReadRows(const Part& part, const Way& way, const PixelRect& covered, Put put) {
    // Needs a way that isn't turned: the columns are worked out for row 0 and used for all rows,
    // and each row has a single v.
    int count = covered.right - covered.left;
    // The rim is as the pixel inside it, so one column more on each side is enough.
    auto column = [&](int x) { return std::clamp<int64_t>(way.U(x, 0) >> 32, part.left - 1, part.right); };
    int64_t low = column(covered.left), high = column(covered.right - 1);
    // A mirrored picture runs from right to left, so its first column is the highest.
    if (low > high) std::swap(low, high);
    // Offsets count from low, as `mixed` does. Where a column was clamped its weight no longer
    // fits, but both neighbours there have the same colour, so it makes no difference.
    Reading* readings = Desk::Room(desk.readings, count);
    for (int i = 0; i < count; ++i)
        readings[i] = {static_cast<uint16_t>(column(covered.left + i) - low),
                       static_cast<uint16_t>(way.U(covered.left + i, 0) >> 24 & 255)};
    int64_t first = std::max<int64_t>(low, part.left), last = std::min<int64_t>(high + 1, part.right);
    // Has room for the columns low to high + 1, as the last pixel needs its right neighbour too.
    // Only those from first to last exist in the texture.
    uint32_t* mixed = Desk::Room(desk.mixed, static_cast<int>(high - low) + 2);
    uint32_t* row = Desk::Room(desk.line, count);
    for (int y = covered.top; y < covered.bottom; ++y) {
        int64_t v = way.V(0, y);
        const uint32_t *upper = part.Row(v >> 32), *lower = part.Row((v >> 32) + 1);
        if (!MixRows(upper + first, lower + first, static_cast<int>(v >> 24 & 255), mixed + (first - low),
                     static_cast<int>(last - first) + 1))
            continue;
        // Fills in the columns beyond the rim. For a part from 0 to 9 with low -1 and high 9, the
        // texture fills places 1 to 10 of `mixed`; place 0 then repeats 1, and place 11 repeats
        // 10.
        if (low < first) mixed[0] = mixed[1];
        if (high + 1 > last) mixed[high + 1 - low] = mixed[high - low];
        ReadRow(mixed, readings, row, count);
        put(y, row);
    }
}

/// One thread's view of the picture, and the area in which it draws.
class Band {
public:
    Band(Texture& picture, const PixelRect& area) : pixels(picture.Pixels()), width(picture.Width()), area(area) {}

    /// The place is where the command can be seen.
    void Draw(const Canvas& canvas, const Command& command, const PixelRect& place);
    /// The same place of a picture as large as this one.
    void Copy(const PixelRect& place, const Texture& from);

private:
    void Fill(const PixelRect& place, uint32_t color);
    uint32_t* Row(int y) { return pixels + static_cast<ptrdiff_t>(y) * width; }
    void DrawFill(const Command& command, const PixelRect& inner);
    void DrawImage(const Command& command, const PixelRect& inner);
    bool Copy(const Command& command, const Part& part, const Way& way, const PixelRect& covered);
    void Stretch(const Command& command, const Part& part, const Way& way, const PixelRect& covered);
    void Turn(const Command& command, const Part& part, const Way& way, const PixelRect& covered);
    void DrawMesh(const Canvas& canvas, const Command& command, const PixelRect& inner);
    void Finish(const Command& command, uint32_t* row, uint32_t* to, int count);

    uint32_t* pixels;
    int width;
    PixelRect area;
};

void Band::Draw(const Canvas& canvas, const Command& command, const PixelRect& place) {
    // The methods below write without checking bounds, so they rely on this cut. It also keeps a
    // thread within the rows of its own band.
    PixelRect inner = place.Intersect(area);
    if (inner.Empty() || (command.texture && !command.texture->IsAlive())) return;
    if (command.kind == Command::Kind::Image) DrawImage(command, inner);
    if (command.kind == Command::Kind::Fill) DrawFill(command, inner);
    if (command.kind == Command::Kind::Mesh) DrawMesh(canvas, command, inner);
}

void Band::Fill(const PixelRect& place, uint32_t color) {
    for (int y = place.top; y < place.bottom; ++y)
        if (color >> 24 == 255) {
            std::fill(Row(y) + place.left, Row(y) + place.right, color);
        } else {
            BlendColor(Row(y) + place.left, color, place.right - place.left);
        }
}

void Band::Copy(const PixelRect& place, const Texture& from) {
    for (int y = place.top; y < place.bottom; ++y)
        std::copy_n(from.Pixels() + static_cast<ptrdiff_t>(y) * width + place.left, place.right - place.left, Row(y) + place.left);
}

void Band::DrawFill(const Command& command, const PixelRect& inner) {
    const Affine& transform = command.transform;
    const Rect& target = command.target;
    uint32_t color = Premultiplied(command.tint.r, command.tint.g, command.tint.b, command.tint.a);
    if (transform.b == 0 && transform.c == 0) {
        PixelRect covered = Inside(transform.Bounds(target)).Intersect(inner);
        if (!covered.Empty()) Fill(covered, color);
        return;
    }
    Affine back = transform.Inverse();
    // Takes the centre of each pixel back into the rectangle's own space. A pixel is either in or
    // out, so a turned edge isn't smoothed.
    for (int y = inner.top; y < inner.bottom; ++y)
        for (int x = inner.left; x < inner.right; ++x)
            if (target.Contains(back * Vec2{static_cast<float>(x) + 0.5f, static_cast<float>(y) + 0.5f}))
                Row(y)[x] = Over(Row(y)[x], color);
}

void Band::DrawImage(const Command& command, const PixelRect& inner) {
    Part part(*command.texture, command.source);
    Way way(command.transform, command.source, command.target);
    if (!way.good) return;
    // A quarter turn goes this way too: its texture rows don't run along those of the screen,
    // which ReadRows counts on.
    if (way.uByY != 0 || way.vByX != 0) return Turn(command, part, way, inner);
    PixelRect covered = Inside(command.transform.Bounds(command.target)).Intersect(inner);
    // Copy returns false before it has drawn anything, so another way can still do it all. The
    // choice between those looks only at the horizontal step: ReadRows mixes two texture rows for
    // each screen row at any height, but they get longer with each column that is left out.
    if (covered.Empty() || Copy(command, part, way, covered)) return;
    // Reading all that a much smaller picture leaves out would cost more than it brings.
    std::abs(way.uByX) <= 2 * one ? Stretch(command, part, way, covered) : Turn(command, part, way, covered);
}

/// Puts a row of pixels as they come from the texture into the picture.
void Band::Finish(const Command& command, uint32_t* row, uint32_t* to, int count) {
    // Puts the alpha into all four channels, so 0x80 becomes 0x80808080: premultiplied white,
    // which the tint then colours. Gray has to come before the tint, or it would take the tint's
    // colour away. The row is changed in place, so it must be a scratch row and not the texture's
    // own.
    if (command.blend == Blend::Shape)
        for (int i = 0; i < count; ++i) row[i] = (row[i] >> 24) * 0x01010101u;
    if (command.gray)
        for (int i = 0; i < count; ++i) row[i] = Gray(row[i]);
    if (Tint tint(command.tint); !tint.plain) TintRow(row, tint, count);
    command.blend == Blend::Add ? AddRow(to, row, count) : BlendRow(to, row, count);
}

/// As large as it is, on whole pixels: the common case, a plain copy.
bool Band::Copy(const Command& command, const Part& part, const Way& way, const PixelRect& covered) {
    // Over a screen's width this makes less than a pixel's fiftieth.
    constexpr int64_t slack = 40000, close = static_cast<int64_t>(one / 50), half = static_cast<int64_t>(one / 2);
    // A mirrored picture has a step of -1 and is turned away here as well.
    if (std::abs(way.uByX - static_cast<int64_t>(one)) > slack || std::abs(way.vByY - static_cast<int64_t>(one)) > slack) return false;
    // The place in the texture that belongs to the screen's pixel 0, rounded to the nearest. If
    // column 0 is drawn at column 10, u is 1/512 above -10 and x is -10, so screen column 10 reads
    // column 0. That 1/512 lies well within the fiftieth allowed below.
    int64_t x = (way.u + half) >> 32, y = (way.v + half) >> 32;
    if (std::abs(way.u - (x << 32)) > close || std::abs(way.v - (y << 32)) > close) return false;
    int count = covered.right - covered.left;
    int64_t first = x + covered.left;
    // If the run leaves the part, the slower loop clamps each column and so repeats the edge.
    bool inside = first >= part.left && first + count - 1 <= part.right;
    bool plain = Tint(command.tint).plain && !command.gray && command.blend != Blend::Shape;
    for (int line = covered.top; line < covered.bottom; ++line) {
        const uint32_t* from = part.Row(y + line);
        uint32_t* to = Row(line) + covered.left;
        // Nothing changes the pixels here, so they go straight from the texture to the picture.
        // Those of an opaque texture replace what is there without reading it.
        if (inside && plain && command.blend == Blend::Normal) {
            command.texture->IsOpaque() ? static_cast<void>(std::copy_n(from + first, count, to)) : BlendRow(to, from + first, count);
            continue;
        }
        uint32_t* row = Desk::Room(desk.line, count);
        for (int i = 0; i < count; ++i) row[i] = from[std::clamp<int64_t>(first + i, part.left, part.right)];
        Finish(command, row, to, count);
    }
    return true;
}

void Band::Stretch(const Command& command, const Part& part, const Way& way, const PixelRect& covered) {
    ReadRows(part, way, covered, [&](int y, uint32_t* row) { Finish(command, row, Row(y) + covered.left, covered.right - covered.left); });
}

void Band::Turn(const Command& command, const Part& part, const Way& way, const PixelRect& covered) {
    uint32_t* row = Desk::Room(desk.line, covered.right - covered.left);
    const Rect& source = command.source;
    // The edges go through ToFixed like the positions, so both carry the same shift and can be
    // compared. The left and top edges belong to the picture, the right and bottom ones don't.
    int64_t left = ToFixed(source.x), right = ToFixed(source.Right()), top = ToFixed(source.y), bottom = ToFixed(source.Bottom());
    bool turned = way.uByY != 0 || way.vByX != 0;  // else it's known which pixels are covered
    for (int y = covered.top; y < covered.bottom; ++y) {
        // Only where the line crosses the picture. Inside it all four neighbours exist; its rim needs the careful way.
        int first = covered.left, end = covered.right;
        int64_t u = way.U(0, y), v = way.V(0, y);
        if (turned) {
            // Along a row u and v change by fixed steps, so the covered pixels are one unbroken
            // stretch that can be worked out instead of testing each.
            Narrow(u, way.uByX, left, right, first, end);
            Narrow(v, way.vByX, top, bottom, first, end);
        }
        if (first >= end) continue;
        int inner = first, rim = end;
        // The last column and row are left out, as they have no further neighbour: in a part from
        // 0 to 9, u has to be below 9 so that the right one is at most 9.
        Narrow(u, way.uByX, int64_t(part.left) << 32, int64_t(part.right) << 32, inner, rim);
        Narrow(v, way.vByX, int64_t(part.top) << 32, int64_t(part.bottom) << 32, inner, rim);
        // As inner never passes rim, the three steps together write each pixel from first to end
        // once, even if none of them has all its neighbours.
        for (int x = first; x < inner; ++x) row[x - first] = part.Read(way.U(x, y), way.V(x, y));
        ReadLine(part.pixels, part.width, way.U(inner, y), way.V(inner, y), way.uByX, way.vByX, row + (inner - first), rim - inner);
        for (int x = rim; x < end; ++x) row[x - first] = part.Read(way.U(x, y), way.V(x, y));
        Finish(command, row, Row(y) + first, end - first);
    }
}

void Band::DrawMesh(const Canvas& canvas, const Command& command, const PixelRect& inner) {
    auto vertices = canvas.Vertices(command);
    auto indices = canvas.Indices(command);
    const Texture* texture = command.texture;
    std::optional<Part> part;
    if (texture) part.emplace(*texture);
    Tint tint(command.tint);
    // One or two indices left over at the end make no triangle and are ignored.
    for (size_t i = 0; i + 2 < indices.size(); i += 3) {
        const Vertex* corner[3];
        Vec2 p[3];
        bool known = true;
        for (int k = 0; k < 3; ++k) {
            // Checked before the vertex is read. One bad index leaves out its triangle, and the
            // others are still drawn.
            known &= indices[i + static_cast<size_t>(k)] < vertices.size();
            if (!known) break;
            corner[k] = &vertices[indices[i + static_cast<size_t>(k)]];
            p[k] = command.transform * corner[k]->position;
        }
        if (!known) continue;
        // Twice the area, with a sign for the direction of the corners. The sign cancels out in
        // the divisions below, so both directions are drawn. A triangle with next to no area is
        // dropped before anything is divided by it.
        float whole = (p[1].x - p[0].x) * (p[2].y - p[0].y) - (p[2].x - p[0].x) * (p[1].y - p[0].y);
        if (std::abs(whole) < 1e-6f) continue;
        PixelRect covered = PixelRect{static_cast<int>(std::floor(std::min({p[0].x, p[1].x, p[2].x}))),
                                      static_cast<int>(std::floor(std::min({p[0].y, p[1].y, p[2].y}))),
                                      static_cast<int>(std::ceil(std::max({p[0].x, p[1].x, p[2].x}))),
                                      static_cast<int>(std::ceil(std::max({p[0].y, p[1].y, p[2].y})))}
                                .Intersect(inner);
        // Saves the mixing, which also cuts off fractions and could make a shared colour one step
        // darker.
        bool oneColor = corner[0]->color == corner[1]->color && corner[0]->color == corner[2]->color;
        for (int y = covered.top; y < covered.bottom; ++y) {
            uint32_t* row = Row(y);
            for (int x = covered.left; x < covered.right; ++x) {
                Vec2 at{static_cast<float>(x) + 0.5f, static_cast<float>(y) + 0.5f};
                // The weights of the second and third corner; the first has the rest, and a
                // negative one means outside. For corners (0, 0), (4, 0) and (0, 4), `whole` is
                // 16, and the centre (0.5, 0.5) gives 0.125, 0.125 and 0.75.
                float second = ((at.x - p[0].x) * (p[2].y - p[0].y) - (p[2].x - p[0].x) * (at.y - p[0].y)) / whole;
                float third = ((p[1].x - p[0].x) * (at.y - p[0].y) - (at.x - p[0].x) * (p[1].y - p[0].y)) / whole;
                float first = 1 - second - third;
                if (first < 0 || second < 0 || third < 0) continue;
                Color color = corner[0]->color;
                if (!oneColor) {
                    auto mix = [&](uint8_t Color::*channel) {
                        return static_cast<uint8_t>(corner[0]->color.*channel * first + corner[1]->color.*channel * second +
                                                    corner[2]->color.*channel * third);
                    };
                    color = {mix(&Color::r), mix(&Color::g), mix(&Color::b), mix(&Color::a)};
                }
                uint32_t pixel = Premultiplied(color.r, color.g, color.b, color.a);
                if (texture) {
                    // Counted in pixels of the whole texture, not from 0 to 1, and clamped at its
                    // edges by Read.
                    Vec2 uv = corner[0]->uv * first + corner[1]->uv * second + corner[2]->uv * third;
                    pixel = Tint(color)(part->Read(ToFixed(uv.x), ToFixed(uv.y)));
                }
                // The colours of the corners are already in the pixel and turn gray with it, while
                // the command's tint comes after and keeps its colour, as in Finish.
                if (command.gray) pixel = Gray(pixel);
                pixel = tint(pixel);
                row[x] = command.blend != Blend::Add ? Over(row[x], pixel) : Saturated(row[x], pixel);
            }
        }
    }
}

/// The rows that one part of the work has. Few enough that all cores stay busy until the end, and that what a band
/// shows stays in its core's own memory.
constexpr int bandHeight = 24;

}  // namespace

void Brush::Draw(const Canvas& canvas, std::span<const PixelRect> areas, size_t first, size_t end, const Texture* ground) {
    auto commands = canvas.Commands();
    for (size_t i = first; i < end; ++i) {
        // With commands 0 to 5 and a blur at 2, this draws 0 and 1, blurs, and leaves 3 to 5 to
        // the last call.
        if (commands[i].kind != Command::Kind::Blur) continue;
        DrawRun(canvas, first, i, areas, ground);
        // A blur keeps its numbers in the source rectangle: width is the radius, x and y are the
        // centre of the focus, and height is the focus's radius.
        Blur(commands[i].source.width, {{commands[i].source.x, commands[i].source.y}, commands[i].source.height});
        first = i + 1;
        // The ground is already part of the blurred picture; laying it down again would hide that.
        ground = nullptr;
    }
    DrawRun(canvas, first, end, areas, ground);
}

void Brush::DrawRun(const Canvas& canvas, size_t first, size_t end, std::span<const PixelRect> areas, const Texture* ground) {
    if (first == end && !ground) return;
    auto commands = canvas.Commands();
    std::vector<PixelRect> bands;
    int64_t pixels = 0;
    for (int top = 0; top < picture.Height(); top += bandHeight) {
        PixelRect band{0, top, picture.Width(), std::min(top + bandHeight, picture.Height())};
        if (std::ranges::none_of(areas, [&](const PixelRect& area) { return !area.Intersect(band).Empty(); })) continue;
        bands.push_back(band);
        // Overlapping areas count more than once, as they are also drawn more than once.
        for (const PixelRect& area : areas) pixels += area.Intersect(band).Area();
    }
    std::vector<PixelRect> places;
    places.reserve(end - first);
    for (const Command& command : commands.subspan(first, end - first))
        places.push_back(Touched(command.bounds).Intersect(Touched(command.clip)));
    // Areas may overlap, so a band belongs to one thread with all that lies in it.
    auto draw = [&](int index) {
        for (const PixelRect& whole : areas) {
            PixelRect area = whole.Intersect(bands[static_cast<size_t>(index)]);
            if (area.Empty()) continue;
            Band band(picture, area);
            // Searches from the top for a command that hides all below it in this area, and starts
            // there. If command 3 of 0 to 4 does, the search stops at i = 4, one step back gives
            // 3, and only 3 and 4 are drawn.
            size_t i = end;
            while (i > first && !(places[i - 1 - first].Holds(area) && Covers(commands[i - 1], area))) --i;
            if (i > first) {
                --i;
            } else if (ground) {
                // Only needed where nothing covers the area. Without a ground, the commands go
                // over what the picture already holds.
                band.Copy(area, *ground);
            }
            for (; i < end; ++i) band.Draw(canvas, commands[i], places[i - first]);
        }
    };
    // Waking the others takes longer than a small area.
    constexpr int64_t small = 120000;
    if (pixels > small) return crew.Each(static_cast<int>(bands.size()), draw);
    // `draw` refers to this list rather than a copy, so it now finds a single band as high as the
    // picture. The calling thread does it all.
    bands = {{0, 0, picture.Width(), picture.Height()}};
    draw(0);
}

void Brush::Blur(float radius, const Focus& focus) {
    int width = picture.Width(), height = picture.Height();
    auto row = [&](int y) { return picture.Pixels() + static_cast<ptrdiff_t>(y) * width; };
    auto inBands = [&](int size, auto&& work) {
        // Rounded up, so that the last band takes the remaining rows or columns: 50 of them make
        // bands of 24, 24 and 2.
        crew.Each((size + bandHeight - 1) / bandHeight, [&](int band) {
            for (int i = band * bandHeight; i < std::min(size, (band + 1) * bandHeight); ++i) work(i);
        });
    };
    // Two passes of running averages each way, at a quarter of the size: soft, and cheap.
    int w = (width + 3) / 4, h = (height + 3) / 4, reach = BlurReach(radius, width, height);
    Ref<Texture> soft = Texture::Blank(w, h);
    uint32_t* small = soft->Pixels();
    std::vector<uint32_t> other(static_cast<size_t>(w) * static_cast<size_t>(h));
    inBands(h, [&](int y) {
        // Takes one pixel from near the middle of each 4 by 4 block. The size was rounded up, so
        // the last block may be incomplete and has to be clamped.
        for (int x = 0; x < w; ++x) small[y * w + x] = row(std::min(y * 4 + 2, height - 1))[std::min(x * 4 + 2, width - 1)];
    });
    // Averages 2 * reach + 1 pixels around each one, at the same cost for any reach, with the ends
    // repeated. `from` and `to` must be different memory, as pixels already passed are read again
    // to be taken out of the sum.
    auto pass = [reach](const uint32_t* from, uint32_t* to, int count, int stride) {
        int sum[3] = {};
        auto add = [&](int at, int sign) {
            uint32_t pixel = from[static_cast<ptrdiff_t>(std::clamp(at, 0, count - 1)) * stride];
            for (int k = 0; k < 3; ++k) sum[k] += sign * static_cast<int>(pixel >> (8 * k) & 255);
        };
        for (int i = -reach; i <= reach; ++i) add(i, 1);
        int size = 2 * reach + 1;
        for (int i = 0; i < count; ++i) {
            // Alpha is always set to full, so the result is opaque whatever the picture held.
            to[static_cast<ptrdiff_t>(i) * stride] = 0xff000000u | static_cast<uint32_t>(sum[2] / size) << 16 |
                                                     static_cast<uint32_t>(sum[1] / size) << 8 | static_cast<uint32_t>(sum[0] / size);
            // Moves the window on by one. With reach 2 it holds -2 to 2 for pixel 0; adding 3 and
            // taking out -2 leaves -1 to 3 for pixel 1.
            add(i + reach + 1, 1);
            add(i - reach, -1);
        }
    };
    for (int round = 0; round < 2; ++round) {
        // Rows go from `small` to `other`, columns back again, so each round ends in `small`. All
        // rows must be done before the columns start, since each column reads from every row.
        inBands(h, [&](int y) { pass(small + y * w, &other[static_cast<size_t>(y * w)], w, 1); });
        inBands(w, [&](int x) { pass(&other[static_cast<size_t>(x)], small + x, h, w); });
    }
    // Back to its size, and sharp again around the focus.
    float reachSquared = focus.radius * focus.radius;
    Part part(*soft);
    Rect quarter{0, 0, static_cast<float>(w), static_cast<float>(h)};
    // Source and target are the same, so only the scale counts: each pixel of the screen goes a
    // quarter of a pixel on in the small picture.
    Way way(Affine::Scale(4, 4), quarter, quarter);
    crew.Each((height + bandHeight - 1) / bandHeight, [&](int band) {
        PixelRect covered{0, band * bandHeight, width, std::min(height, (band + 1) * bandHeight)};
        ReadRows(part, way, covered, [&](int y, uint32_t* drawn) {
            float dy = static_cast<float>(y) - focus.center.y;
            // Rows outside the focus skip this loop, and with a radius of 0 all do.
            for (int x = 0; dy * dy < reachSquared && x < width; ++x) {
                float dx = static_cast<float>(x) - focus.center.x, away = dx * dx + dy * dy;
                // The share of the blur grows with the square of the distance: 50 pixels from the
                // centre of a focus of 100, it is 63 of 255, about a quarter.
                if (away < reachSquared) drawn[x] = Between(row(y)[x], drawn[x], static_cast<uint32_t>(away * 255 / reachSquared));
            }
            // Has to follow the mixing, which still needs the sharp pixels of this row. The blur
            // itself is read from `soft`, so overwriting the picture doesn't disturb other rows.
            std::copy_n(drawn, width, row(y));
        });
    });
}

void Paint(const Canvas& canvas, Texture& target) {
    PixelRect all{0, 0, target.Width(), target.Height()};
    // The whole target is one area and there is no ground, so what it held before stays wherever
    // the commands don't cover it.
    Brush(target, Crew::All()).Draw(canvas, {&all, 1}, 0, canvas.Commands().size());
    target.Changed();
}

}  // namespace Orvane
