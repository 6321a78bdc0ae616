/*
 * Blends, adds, tints, mixes and samples rows of premultiplied 32-bit pixels. All but BlendColor
 * and AddRow first hand the row to their namesake in `wide`, which returns how many pixels it did.
 * With SSE2 a loop goes on from that index, four pixels a step (two in ReadLine), and a plain loop
 * finishes the rest. A change of rounding in one stage has to be made in the others too, or a seam
 * shows where they meet.
 */
#include "platform/pixels.h"

#include "platform/wide_pixels.h"

#ifdef __SSE2__
#include <emmintrin.h>
#endif

namespace Orvane {
namespace {

#ifdef __SSE2__

const __m128i zero = _mm_setzero_si128();

__m128i Load(const uint32_t* from) {
    return _mm_loadu_si128(reinterpret_cast<const __m128i*>(from));
}
void Store(uint32_t* to, __m128i pixels) {
    _mm_storeu_si128(reinterpret_cast<__m128i*>(to), pixels);
}
/// Two neighbours, a number of 16 bits for each channel.
__m128i LoadPair(const uint32_t* from) {
    return _mm_unpacklo_epi8(_mm_loadl_epi64(reinterpret_cast<const __m128i*>(from)), zero);
}
/// 16-bit channels, times `by` / 255.
__m128i Times(__m128i channels, __m128i by) {
    // Divides by 255 and rounds, without a division: 200 times 128 plus 128 is 25728; adding its
    // upper byte, 100, gives 25828, and the shift leaves 100. The largest case, 255 times 255,
    // reaches 65407 and still fits 16 unsigned bits.
    __m128i product = _mm_add_epi16(_mm_mullo_epi16(channels, by), _mm_set1_epi16(128));
    return _mm_srli_epi16(_mm_add_epi16(product, _mm_srli_epi16(product, 8)), 8);
}
/// 16-bit channels, from a to b by `share` / 256. What overflows on the way comes back.
__m128i Mix(__m128i a, __m128i b, __m128i share) {
    // The steps wrap modulo 65536, but the true sum lies between 0 and 65280, so the result is
    // exact. From 200 to 100 by 64: 51200 - 6400 = 44800, and the shift gives 175. A share of 256
    // gives b itself.
    return _mm_srli_epi16(_mm_add_epi16(_mm_slli_epi16(a, 8), _mm_mullo_epi16(_mm_sub_epi16(b, a), share)), 8);
}

#endif

// Splits a position into the upper left of the four pixels to mix and two shares of 256: a `u` of
// 2.75 pixels gives column 2 and share 192. Nothing is clamped, and ReadLine also reads the next
// column and the next row, so both must lie in the picture.
struct Corner {
    const uint32_t* at;
    uint32_t u, v;
    Corner(const uint32_t* pixels, int width, int64_t u, int64_t v)
        : at(pixels + (v >> 32) * width + (u >> 32)), u(static_cast<uint32_t>(u >> 24 & 255)), v(static_cast<uint32_t>(v >> 24 & 255)) {}
};

}  // namespace

void BlendRow(uint32_t* to, const uint32_t* from, int count) {
    int i = wide::BlendRow(to, from, count);
#ifdef __SSE2__
    const __m128i full = _mm_set1_epi16(255);
    for (; i + 4 <= count; i += 4) {
        __m128i above = Load(from + i);
        __m128i alpha = _mm_srli_epi32(above, 24);
        // Compares whole pixels, not alpha alone: colour with alpha 0 would still be added to what
        // is below.
        if (_mm_movemask_epi8(_mm_cmpeq_epi32(above, zero)) == 0xffff) continue;
        if (_mm_movemask_epi8(_mm_cmpeq_epi32(alpha, _mm_set1_epi32(255))) == 0xffff) {
            Store(to + i, above);
            continue;
        }
        __m128i below = Load(to + i);
        // 255 - alpha, once for each channel of a pixel
        __m128i rest = _mm_or_si128(alpha, _mm_slli_epi32(alpha, 16));
        __m128i low = Times(_mm_unpacklo_epi8(below, zero), _mm_sub_epi16(full, _mm_unpacklo_epi32(rest, rest)));
        __m128i high = Times(_mm_unpackhi_epi8(below, zero), _mm_sub_epi16(full, _mm_unpackhi_epi32(rest, rest)));
        // The sum doesn't wrap as long as no channel of `above` exceeds its alpha: at alpha 128 at
        // most 127 of `below` is left, together 255.
        Store(to + i, _mm_add_epi8(above, _mm_packus_epi16(low, high)));
    }
#endif
    for (; i < count; ++i) to[i] = Over(to[i], from[i]);
}

void BlendColor(uint32_t* to, uint32_t color, int count) {
    int i = 0;
#ifdef __SSE2__
    const __m128i above = _mm_set1_epi32(static_cast<int>(color)), rest = _mm_set1_epi16(static_cast<short>(255 - (color >> 24)));
    for (; i + 4 <= count; i += 4) {
        __m128i below = Load(to + i);
        __m128i low = Times(_mm_unpacklo_epi8(below, zero), rest), high = Times(_mm_unpackhi_epi8(below, zero), rest);
        Store(to + i, _mm_add_epi8(above, _mm_packus_epi16(low, high)));
    }
#endif
    for (; i < count; ++i) to[i] = Over(to[i], color);
}

void AddRow(uint32_t* to, const uint32_t* from, int count) {
    int i = 0;
#ifdef __SSE2__
    for (; i + 4 <= count; i += 4) Store(to + i, _mm_adds_epu8(Load(to + i), Load(from + i)));
#endif
    for (; i < count; ++i) to[i] = Saturated(to[i], from[i]);
}

void TintRow(uint32_t* row, const Tint& tint, int count) {
    int i = wide::TintRow(row, tint, count);
#ifdef __SSE2__
    auto part = [](uint32_t value) { return static_cast<short>(value); };
    // _mm_set_epi16 takes the highest lane first, so this order puts blue lowest, where unpacking
    // a pixel leaves it.
    const __m128i by =
        _mm_set_epi16(part(tint.a), part(tint.r), part(tint.g), part(tint.b), part(tint.a), part(tint.r), part(tint.g), part(tint.b));
    for (; i + 4 <= count; i += 4) {
        __m128i pixels = Load(row + i);
        Store(row + i, _mm_packus_epi16(Times(_mm_unpacklo_epi8(pixels, zero), by), Times(_mm_unpackhi_epi8(pixels, zero), by)));
    }
#endif
    for (; i < count; ++i) row[i] = tint(row[i]);
}

bool MixRows(const uint32_t* a, const uint32_t* b, int share, uint32_t* to, int count) {
    uint32_t any = 0;
    int i = wide::MixRows(a, b, share, to, count, any);
#ifdef __SSE2__
    const __m128i by = _mm_set1_epi16(static_cast<short>(share));
    __m128i seen = zero;
    for (; i + 4 <= count; i += 4) {
        __m128i first = Load(a + i), second = Load(b + i);
        __m128i mixed = _mm_packus_epi16(Mix(_mm_unpacklo_epi8(first, zero), _mm_unpacklo_epi8(second, zero), by),
                                         Mix(_mm_unpackhi_epi8(first, zero), _mm_unpackhi_epi8(second, zero), by));
        seen = _mm_or_si128(seen, mixed);
        Store(to + i, mixed);
    }
    // `seen` has gathered the bits of all pixels stored above, so a single comparison tells
    // whether one wasn't clear.
    any |= _mm_movemask_epi8(_mm_cmpeq_epi8(seen, zero)) != 0xffff;
#endif
    for (; i < count; ++i) any |= to[i] = Between(a[i], b[i], static_cast<uint32_t>(share));
    return any != 0;
}

void ReadRow(const uint32_t* from, const Reading* readings, uint32_t* to, int count) {
    int i = wide::ReadRow(from, readings, to, count);
#ifdef __SSE2__
    for (; i + 4 <= count; i += 4) {
        const Reading* r = readings + i;
        // `share` is the upper half of each 32-bit Reading, so the shift isolates it and the next
        // line doubles it, ready for unpacking. This depends on the order of Reading's fields.
        __m128i share = _mm_srli_epi32(_mm_loadu_si128(reinterpret_cast<const __m128i*>(r)), 16);
        share = _mm_or_si128(share, _mm_slli_epi32(share, 16));
        __m128i a = LoadPair(from + r[0].at), b = LoadPair(from + r[1].at);
        __m128i c = LoadPair(from + r[2].at), d = LoadPair(from + r[3].at);
        __m128i low = Mix(_mm_unpacklo_epi64(a, b), _mm_unpackhi_epi64(a, b), _mm_unpacklo_epi32(share, share));
        __m128i high = Mix(_mm_unpacklo_epi64(c, d), _mm_unpackhi_epi64(c, d), _mm_unpackhi_epi32(share, share));
        Store(to + i, _mm_packus_epi16(low, high));
    }
#endif
    for (; i < count; ++i) to[i] = Between(from[readings[i].at], from[readings[i].at + 1], readings[i].share);
}

void ReadLine(const uint32_t* pixels, int width, int64_t u, int64_t v, int64_t stepU, int64_t stepV, uint32_t* to, int count) {
    int i = wide::ReadLine(pixels, width, u, v, stepU, stepV, to, count);
    u += i * stepU;
    v += i * stepV;
#ifdef __SSE2__
    // Gives four lanes of `a`, then four of `b`: one share for each channel of two pixels.
    auto spread = [](uint32_t a, uint32_t b) {
        __m128i both = _mm_unpacklo_epi16(_mm_cvtsi32_si128(static_cast<int>(a)), _mm_cvtsi32_si128(static_cast<int>(b)));
        both = _mm_unpacklo_epi16(both, both);
        return _mm_unpacklo_epi32(both, both);
    };
    for (; i + 2 <= count; i += 2, u += 2 * stepU, v += 2 * stepV) {
        Corner a(pixels, width, u, v), b(pixels, width, u + stepU, v + stepV);
        // Mixes downwards first, both columns at once, and then across. The plain loop below keeps
        // this order, because each mix cuts off its fraction and the other order could differ.
        __m128i first = Mix(LoadPair(a.at), LoadPair(a.at + width), _mm_set1_epi16(static_cast<short>(a.v)));
        __m128i second = Mix(LoadPair(b.at), LoadPair(b.at + width), _mm_set1_epi16(static_cast<short>(b.v)));
        __m128i both = Mix(_mm_unpacklo_epi64(first, second), _mm_unpackhi_epi64(first, second), spread(a.u, b.u));
        _mm_storel_epi64(reinterpret_cast<__m128i*>(to + i), _mm_packus_epi16(both, both));
    }
#endif
    for (; i < count; ++i, u += stepU, v += stepV) {
        Corner a(pixels, width, u, v);
        const uint32_t* below = a.at + width;
        to[i] = Between(Between(a.at[0], below[0], a.v), Between(a.at[1], below[1], a.v), a.u);
    }
}

}  // namespace Orvane
