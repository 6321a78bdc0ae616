#include "platform/painter.h"

#include <cmath>
#include <cstring>
#include <vector>

#ifdef __SSE2__
#include <emmintrin.h>
#endif

namespace Orvane {
namespace {

/// Every channel times `by` / 255.
inline uint32_t Scale(uint32_t pixel, uint32_t by) {
    uint32_t rb = (pixel & 0xff00ff) * by + 0x800080;
    uint32_t ag = (pixel >> 8 & 0xff00ff) * by + 0x800080;
    rb = (rb + (rb >> 8 & 0xff00ff)) >> 8 & 0xff00ff;
    ag = (ag + (ag >> 8 & 0xff00ff)) & 0xff00ff00;
    return rb | ag;
}

inline uint32_t Saturated(uint32_t a, uint32_t b) {
    uint32_t rb = (a & 0xff00ff) + (b & 0xff00ff), ag = (a >> 8 & 0xff00ff) + (b >> 8 & 0xff00ff);
    rb |= 0x1000100 - (rb >> 8 & 0x10001);
    ag |= 0x1000100 - (ag >> 8 & 0x10001);
    return (rb & 0xff00ff) | (ag & 0xff00ff) << 8;
}

inline uint32_t Over(uint32_t below, uint32_t above) {
    return above + Scale(below, 255 - (above >> 24));
}

inline uint32_t Gray(uint32_t pixel) {
    uint32_t light = ((pixel >> 16 & 255) * 77 + (pixel >> 8 & 255) * 151 + (pixel & 255) * 28) >> 8;
    return (pixel & 0xff000000) | light * 0x010101;
}

/// The channels of a tint, already multiplied with its alpha.
struct Tint {
    uint32_t a, r, g, b;
    bool white, plain;

    explicit Tint(Color color)
        : a(color.a),
          r((color.r * a + 127) / 255),
          g((color.g * a + 127) / 255),
          b((color.b * a + 127) / 255),
          white(color.r == 255 && color.g == 255 && color.b == 255),
          plain(white && a == 255) {}

    uint32_t operator()(uint32_t pixel) const {
        if (plain) return pixel;
        if (white) return Scale(pixel, a);
        auto scale = [](uint32_t channel, uint32_t by) {
            uint32_t product = channel * by + 128;
            return (product + (product >> 8)) >> 8;
        };
        return scale(pixel >> 24, a) << 24 | scale(pixel >> 16 & 255, r) << 16 | scale(pixel >> 8 & 255, g) << 8 |
               scale(pixel & 255, b);
    }
};

void BlendRow(uint32_t* to, const uint32_t* from, int count) {
    int i = 0;
#ifdef __SSE2__
    const __m128i zero = _mm_setzero_si128(), half = _mm_set1_epi16(128), full = _mm_set1_epi16(255);
    for (; i + 4 <= count; i += 4) {
        __m128i above = _mm_loadu_si128(reinterpret_cast<const __m128i*>(from + i));
        __m128i alpha = _mm_srli_epi32(above, 24);
        int clear = _mm_movemask_epi8(_mm_cmpeq_epi32(alpha, zero));
        if (clear == 0xffff) continue;
        int solid = _mm_movemask_epi8(_mm_cmpeq_epi32(alpha, _mm_set1_epi32(255)));
        auto* place = reinterpret_cast<__m128i*>(to + i);
        if (solid == 0xffff) {
            _mm_storeu_si128(place, above);
            continue;
        }
        __m128i below = _mm_loadu_si128(place);
        // 255 - alpha, once for each channel of a pixel
        __m128i rest = _mm_or_si128(alpha, _mm_slli_epi32(alpha, 16));
        __m128i restLow = _mm_sub_epi16(full, _mm_unpacklo_epi32(rest, rest));
        __m128i restHigh = _mm_sub_epi16(full, _mm_unpackhi_epi32(rest, rest));
        __m128i low = _mm_add_epi16(_mm_mullo_epi16(_mm_unpacklo_epi8(below, zero), restLow), half);
        __m128i high = _mm_add_epi16(_mm_mullo_epi16(_mm_unpackhi_epi8(below, zero), restHigh), half);
        low = _mm_srli_epi16(_mm_add_epi16(low, _mm_srli_epi16(low, 8)), 8);
        high = _mm_srli_epi16(_mm_add_epi16(high, _mm_srli_epi16(high, 8)), 8);
        _mm_storeu_si128(place, _mm_add_epi8(above, _mm_packus_epi16(low, high)));
    }
#endif
    for (; i < count; ++i) to[i] = Over(to[i], from[i]);
}

/// Puts a row of finished pixels into the picture.
void PutRow(uint32_t* to, const uint32_t* from, int count, Blend blend) {
    if (blend != Blend::Add) return BlendRow(to, from, count);
    for (int i = 0; i < count; ++i) to[i] = Saturated(to[i], from[i]);
}

/// Reads a texture between its pixels, inside a part of it. Positions are 16.16 numbers.
struct Sampler {
    const uint32_t* pixels;
    int width;
    int left, top, right, bottom;  ///< the last readable pixel is right, bottom

    Sampler(const Texture& texture, const Rect& source)
        : pixels(texture.Pixels()),
          width(texture.Width()),
          left(std::clamp(static_cast<int>(std::floor(source.x)), 0, texture.Width() - 1)),
          top(std::clamp(static_cast<int>(std::floor(source.y)), 0, texture.Height() - 1)),
          right(std::clamp(static_cast<int>(std::ceil(source.Right())) - 1, left, texture.Width() - 1)),
          bottom(std::clamp(static_cast<int>(std::ceil(source.Bottom())) - 1, top, texture.Height() - 1)) {}

    uint32_t At(int x, int y) const { return pixels[static_cast<ptrdiff_t>(y) * width + x]; }

    static uint32_t Between(uint32_t a, uint32_t b, uint32_t t) {  // t: 0 to 255
        uint32_t rb = ((a & 0xff00ff) * (256 - t) + (b & 0xff00ff) * t) >> 8 & 0xff00ff;
        uint32_t ag = ((a >> 8 & 0xff00ff) * (256 - t) + (b >> 8 & 0xff00ff) * t) & 0xff00ff00;
        return rb | ag;
    }

    uint32_t operator()(int u, int v) const {
        u -= 0x8000, v -= 0x8000;
        int x = u >> 16, y = v >> 16;
        int x0 = std::clamp(x, left, right), x1 = std::clamp(x + 1, left, right);
        int y0 = std::clamp(y, top, bottom), y1 = std::clamp(y + 1, top, bottom);
        uint32_t fx = u >> 8 & 255, fy = v >> 8 & 255;
        const uint32_t *upper = pixels + static_cast<ptrdiff_t>(y0) * width,
                       *lower = pixels + static_cast<ptrdiff_t>(y1) * width;
        uint32_t above = fx ? Between(upper[x0], upper[x1], fx) : upper[x0];
        if (!fy) return above;
        return Between(above, fx ? Between(lower[x0], lower[x1], fx) : lower[x0], fy);
    }
};

/// A row of samples, from (u, v) on by fixed steps.
void SampleRow(const Sampler& sample, uint32_t* row, int count, int u, int v, int stepU, int stepV) {
#ifdef __SSE2__
    // Inside the picture all four neighbours exist; only its rim needs the careful way.
    const auto inX = static_cast<uint32_t>(sample.right - sample.left),
               inY = static_cast<uint32_t>(sample.bottom - sample.top);
    const __m128i zero = _mm_setzero_si128();
    for (int i = 0; i < count; ++i, u += stepU, v += stepV) {
        int x = (u - 0x8000) >> 16, y = (v - 0x8000) >> 16;
        if (static_cast<uint32_t>(x - sample.left) >= inX || static_cast<uint32_t>(y - sample.top) >= inY) {
            row[i] = sample(u, v);
            continue;
        }
        const uint32_t* corner = sample.pixels + static_cast<ptrdiff_t>(y) * sample.width + x;
        uint64_t upper, lower;
        std::memcpy(&upper, corner, 8);
        std::memcpy(&lower, corner + sample.width, 8);
        if ((upper | lower) == 0) {
            row[i] = 0;
            continue;
        }
        auto fx = static_cast<short>((u - 0x8000) >> 8 & 255), fy = static_cast<short>((v - 0x8000) >> 8 & 255);
        __m128i above = _mm_unpacklo_epi8(_mm_cvtsi64_si128(static_cast<int64_t>(upper)), zero);
        __m128i below = _mm_unpacklo_epi8(_mm_cvtsi64_si128(static_cast<int64_t>(lower)), zero);
        __m128i both =
            _mm_srli_epi16(_mm_add_epi16(_mm_mullo_epi16(above, _mm_set1_epi16(static_cast<short>(256 - fy))),
                                         _mm_mullo_epi16(below, _mm_set1_epi16(fy))),
                           8);
        __m128i left = _mm_mullo_epi16(both, _mm_set1_epi16(static_cast<short>(256 - fx)));
        __m128i right = _mm_mullo_epi16(_mm_unpackhi_epi64(both, both), _mm_set1_epi16(fx));
        __m128i whole = _mm_srli_epi16(_mm_add_epi16(left, right), 8);
        row[i] = static_cast<uint32_t>(_mm_cvtsi128_si32(_mm_packus_epi16(whole, whole)));
    }
#else
    for (int i = 0; i < count; ++i) row[i] = sample(u + i * stepU, v + i * stepV);
#endif
}

int ToFixed(float value) {
    return static_cast<int>(std::lround(static_cast<double>(value) * 65536));
}

PixelRect Whole(const Rect& r) {
    return {static_cast<int>(std::floor(r.x)), static_cast<int>(std::floor(r.y)),
            static_cast<int>(std::ceil(r.Right())), static_cast<int>(std::ceil(r.Bottom()))};
}

/// The pixels whose centres lie inside.
PixelRect Inside(const Rect& r) {
    auto edge = [](float value) { return static_cast<int>(std::ceil(value - 0.5f - 1e-4f)); };
    return {edge(r.x), edge(r.y), edge(r.Right()), edge(r.Bottom())};
}

thread_local std::vector<uint32_t> line;

uint32_t* Line(int count) {
    if (line.size() < static_cast<size_t>(count)) line.resize(static_cast<size_t>(count));
    return line.data();
}

}  // namespace

void Painter::Draw(const Canvas& canvas, const Canvas::Command& command, const PixelRect& area) {
    PixelRect inner = Whole(command.clip).Intersect(area).Intersect({0, 0, width, height});
    if (inner.Empty()) return;
    switch (command.kind) {
        case Canvas::Command::Kind::Image:
            return DrawImage(command, inner);
        case Canvas::Command::Kind::Fill:
            return DrawFill(command, inner);
        case Canvas::Command::Kind::Mesh:
            return DrawMesh(canvas, command, inner);
        case Canvas::Command::Kind::Blur:
            return Blur(static_cast<int>(command.source.width),
                        {{command.source.x, command.source.y}, command.source.height});
    }
}

bool Painter::Covers(const Canvas::Command& command, const PixelRect& area) {
    if (command.tint.a != 255 || command.blend != Blend::Normal || !command.transform.IsUpright()) return false;
    if (command.kind == Canvas::Command::Kind::Image ? !command.texture->IsOpaque()
                                                     : command.kind != Canvas::Command::Kind::Fill)
        return false;
    PixelRect covered = Inside(command.transform.Bounds(command.target)).Intersect(Whole(command.clip));
    return covered.left <= area.left && covered.top <= area.top && covered.right >= area.right &&
           covered.bottom >= area.bottom;
}

void Painter::DrawFill(const Canvas::Command& command, const PixelRect& area) {
    const Affine& transform = command.transform;
    const Rect& target = command.target;
    uint32_t color = Premultiplied(command.tint.r, command.tint.g, command.tint.b, command.tint.a);
    if (transform.b == 0 && transform.c == 0) {
        PixelRect covered = Inside(transform.Bounds(target)).Intersect(area);
        if (covered.Empty()) return;
        for (int y = covered.top; y < covered.bottom; ++y) {
            uint32_t* row = Row(y);
            if (command.tint.a == 255) {
                std::fill(row + covered.left, row + covered.right, color);
            } else {
                uint32_t rest = 255 - (color >> 24);
                for (int x = covered.left; x < covered.right; ++x) row[x] = color + Scale(row[x], rest);
            }
        }
        return;
    }
    Affine back = transform.Inverse();
    PixelRect covered = Whole(transform.Bounds(target)).Intersect(area);
    for (int y = covered.top; y < covered.bottom; ++y)
        for (int x = covered.left; x < covered.right; ++x)
            if (target.Contains(back * Vec2{static_cast<float>(x) + 0.5f, static_cast<float>(y) + 0.5f}))
                Row(y)[x] = Over(Row(y)[x], color);
}

void Painter::DrawImage(const Canvas::Command& command, const PixelRect& area) {
    const Texture& texture = *command.texture;
    if (!texture.IsAlive()) return;
    const Affine& transform = command.transform;
    const Rect &source = command.source, &target = command.target;
    Tint tint(command.tint);
    Sampler sample(texture, source);
    // From the screen to the texture.
    Affine back = Affine{source.width / target.width, 0, 0, source.height / target.height, source.x, source.y} *
                  Affine::Move(-target.x, -target.y) * transform.Inverse();

    bool upright = transform.b == 0 && transform.c == 0;
    PixelRect covered = (upright ? Inside(transform.Bounds(target)) : Whole(transform.Bounds(target))).Intersect(area);
    if (covered.Empty()) return;
    int count = covered.right - covered.left;
    uint32_t* row = Line(count);

    auto finish = [&](int y, int from, int to) {
        if (command.blend == Blend::Shape)
            for (int i = from; i < to; ++i) row[i] = (row[i] >> 24) * 0x01010101u;
        if (command.gray)
            for (int i = from; i < to; ++i) row[i] = Gray(row[i]);
        if (!tint.plain)
            for (int i = from; i < to; ++i) row[i] = tint(row[i]);
        PutRow(Row(y) + covered.left + from, row + from, to - from, command.blend);
    };

    int stepU = ToFixed(back.a), stepV = ToFixed(back.b);
    if (upright && stepU == 0x10000 && std::abs(back.d - 1) < 1e-5f) {
        // As large as it is, on whole pixels: the common case, a plain copy.
        float u = back.a * (static_cast<float>(covered.left) + 0.5f) + back.tx;
        float v = back.d * (static_cast<float>(covered.top) + 0.5f) + back.ty;
        float offU = u - 0.5f - std::round(u - 0.5f), offV = v - 0.5f - std::round(v - 0.5f);
        if (std::abs(offU) < 0.02f && std::abs(offV) < 0.02f) {
            int x = static_cast<int>(std::lround(u - 0.5f)), y = static_cast<int>(std::lround(v - 0.5f));
            bool inside = x >= sample.left && x + count - 1 <= sample.right;
            for (int line = covered.top; line < covered.bottom; ++line, ++y) {
                const uint32_t* from =
                    texture.Pixels() +
                    static_cast<ptrdiff_t>(std::clamp(y, sample.top, sample.bottom)) * texture.Width();
                if (inside && tint.plain && !command.gray && command.blend != Blend::Shape) {
                    if (texture.IsOpaque() && command.blend == Blend::Normal) {
                        std::copy(from + x, from + x + count, Row(line) + covered.left);
                    } else {
                        PutRow(Row(line) + covered.left, from + x, count, command.blend);
                    }
                    continue;
                }
                for (int i = 0; i < count; ++i) row[i] = from[std::clamp(x + i, sample.left, sample.right)];
                finish(line, 0, count);
            }
            return;
        }
    }
    for (int y = covered.top; y < covered.bottom; ++y) {
        Vec2 start = back * Vec2{static_cast<float>(covered.left) + 0.5f, static_cast<float>(y) + 0.5f};
        int u = ToFixed(start.x), v = ToFixed(start.y);
        int from = 0, to = count;
        if (!upright) {
            // Only where the line crosses the picture.
            auto narrow = [&](float at, float step, float low, float high) {
                if (std::abs(step) < 1e-7f) {
                    if (at < low || at >= high) to = 0;
                    return;
                }
                float first = (low - at) / step, last = (high - at) / step;
                if (first > last) std::swap(first, last);
                from = std::max(from, static_cast<int>(std::ceil(std::max(first, 0.f))));
                to = std::min(to, static_cast<int>(std::ceil(std::min(last, static_cast<float>(count)))));
            };
            narrow(start.x, back.a, source.x, source.Right());
            narrow(start.y, back.b, source.y, source.Bottom());
            if (from >= to) continue;
        }
        SampleRow(sample, row + from, to - from, u + from * stepU, v + from * stepV, stepU, stepV);
        finish(y, from, to);
    }
}

void Painter::DrawMesh(const Canvas& canvas, const Canvas::Command& command, const PixelRect& area) {
    auto vertices = canvas.Vertices(command);
    auto indices = canvas.Indices(command);
    const Texture* texture = command.texture;
    if (texture && !texture->IsAlive()) return;
    Tint tint(command.tint);
    for (size_t i = 0; i + 2 < indices.size(); i += 3) {
        const Vertex* corner[3];
        Vec2 p[3];
        bool known = true;
        for (int k = 0; k < 3; ++k) {
            known &= indices[i + static_cast<size_t>(k)] < vertices.size();
            if (!known) break;
            corner[k] = &vertices[indices[i + static_cast<size_t>(k)]];
            p[k] = command.transform * corner[k]->position;
        }
        if (!known) continue;
        float whole = (p[1].x - p[0].x) * (p[2].y - p[0].y) - (p[2].x - p[0].x) * (p[1].y - p[0].y);
        if (std::abs(whole) < 1e-6f) continue;
        PixelRect covered = PixelRect{static_cast<int>(std::floor(std::min({p[0].x, p[1].x, p[2].x}))),
                                      static_cast<int>(std::floor(std::min({p[0].y, p[1].y, p[2].y}))),
                                      static_cast<int>(std::ceil(std::max({p[0].x, p[1].x, p[2].x}))),
                                      static_cast<int>(std::ceil(std::max({p[0].y, p[1].y, p[2].y})))}
                                .Intersect(area);
        bool oneColor = corner[0]->color == corner[1]->color && corner[0]->color == corner[2]->color;
        for (int y = covered.top; y < covered.bottom; ++y) {
            uint32_t* row = Row(y);
            for (int x = covered.left; x < covered.right; ++x) {
                Vec2 at{static_cast<float>(x) + 0.5f, static_cast<float>(y) + 0.5f};
                float second = ((at.x - p[0].x) * (p[2].y - p[0].y) - (p[2].x - p[0].x) * (at.y - p[0].y)) / whole;
                float third = ((p[1].x - p[0].x) * (at.y - p[0].y) - (at.x - p[0].x) * (p[1].y - p[0].y)) / whole;
                float first = 1 - second - third;
                if (first < 0 || second < 0 || third < 0) continue;
                Color color = corner[0]->color;
                if (!oneColor) {
                    auto mix = [&](uint8_t Color::*channel) {
                        return static_cast<uint8_t>(corner[0]->color.*channel * first +
                                                    corner[1]->color.*channel * second +
                                                    corner[2]->color.*channel * third);
                    };
                    color = {mix(&Color::r), mix(&Color::g), mix(&Color::b), mix(&Color::a)};
                }
                uint32_t pixel = Premultiplied(color.r, color.g, color.b, color.a);
                if (texture) {
                    Vec2 uv = corner[0]->uv * first + corner[1]->uv * second + corner[2]->uv * third;
                    Sampler sample(*texture,
                                   {0, 0, static_cast<float>(texture->Width()), static_cast<float>(texture->Height())});
                    pixel = Tint(color)(sample(ToFixed(uv.x), ToFixed(uv.y)));
                }
                if (command.gray) pixel = Gray(pixel);
                pixel = tint(pixel);
                row[x] = command.blend != Blend::Add ? Over(row[x], pixel) : Saturated(row[x], pixel);
            }
        }
    }
}

void Painter::Blur(int radius, const Focus& focus) {
    radius = std::clamp(radius, 1, std::min(width, height) / 4);
    // Two passes of running averages each way, at a quarter of the size: soft, and cheap.
    int w = (width + 3) / 4, h = (height + 3) / 4, reach = std::max(1, radius / 4);
    std::vector<uint32_t> small(static_cast<size_t>(w * h)), other(small.size());
    for (int y = 0; y < h; ++y)
        for (int x = 0; x < w; ++x)
            small[static_cast<size_t>(y * w + x)] =
                Row(std::min(y * 4 + 2, height - 1))[std::min(x * 4 + 2, width - 1)];
    auto pass = [reach](const uint32_t* from, uint32_t* to, int count, int stride) {
        int sum[3] = {};
        auto add = [&](int at, int sign) {
            uint32_t pixel = from[static_cast<ptrdiff_t>(std::clamp(at, 0, count - 1)) * stride];
            for (int k = 0; k < 3; ++k) sum[k] += sign * static_cast<int>(pixel >> (8 * k) & 255);
        };
        for (int i = -reach; i <= reach; ++i) add(i, 1);
        int size = 2 * reach + 1;
        for (int i = 0; i < count; ++i) {
            to[static_cast<ptrdiff_t>(i) * stride] = 0xff000000u | static_cast<uint32_t>(sum[2] / size) << 16 |
                                                     static_cast<uint32_t>(sum[1] / size) << 8 |
                                                     static_cast<uint32_t>(sum[0] / size);
            add(i + reach + 1, 1);
            add(i - reach, -1);
        }
    };
    for (int round = 0; round < 2; ++round) {
        for (int y = 0; y < h; ++y) pass(&small[static_cast<size_t>(y * w)], &other[static_cast<size_t>(y * w)], w, 1);
        for (int x = 0; x < w; ++x) pass(&other[static_cast<size_t>(x)], &small[static_cast<size_t>(x)], h, w);
    }
    Ref<Texture> soft = Texture::Blank(w, h);
    std::ranges::copy(small, soft->Pixels());
    Sampler sample(*soft, {0, 0, static_cast<float>(w), static_cast<float>(h)});
    float reachSquared = focus.radius * focus.radius;
    uint32_t* row = Line(width);
    for (int y = 0; y < height; ++y) {
        SampleRow(sample, row, width, 0x8000 / 4, (y * 65536 + 32768) / 4, 65536 / 4, 0);
        float dy = static_cast<float>(y) - focus.center.y;
        for (int x = 0; dy * dy < reachSquared && x < width; ++x) {
            float dx = static_cast<float>(x) - focus.center.x, away = dx * dx + dy * dy;
            if (away < reachSquared)
                row[x] = Sampler::Between(Row(y)[x], row[x], static_cast<uint32_t>(away * 255 / reachSquared));
        }
        std::copy_n(row, width, Row(y));
    }
}

void Paint(const Canvas& canvas, Texture& target) {
    Painter painter(target.Pixels(), target.Width(), target.Height());
    for (const auto& command : canvas.Commands())
        painter.Draw(canvas, command, {0, 0, target.Width(), target.Height()});
    target.Changed();
}

}  // namespace Orvane
