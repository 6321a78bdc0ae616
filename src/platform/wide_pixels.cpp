/*
 * Mixes, samples, blends and tints rows of 32-bit pixels with AVX2. Each row function works
 * through full groups of eight pixels, ReadLine through groups of four, and returns how many it
 * did; the rest of the row is left to the caller. Without AVX2 the result is 0 and nothing is
 * written. Channels are widened to 16 bits for the arithmetic, which Mix and Times do, and packed
 * back to bytes before the store.
 */
#include "platform/wide_pixels.h"

#if defined(__x86_64__) && defined(__GNUC__)

#include <immintrin.h>

// Only these functions use the newer instructions, so that the client still starts on processors without them.
#define WIDE __attribute__((target("avx2")))

namespace Orvane::wide {
namespace {

// Asked once at start-up; each row function tests it before its first wide instruction.
const bool able = __builtin_cpu_supports("avx2");

// Gives (a * (256 - share) + b * share) / 256 for a share from 0 to 256. A negative b - a wraps in
// 16 bits, but the sum is at most 255 * 256 and comes out right, provided that the shift is
// unsigned. With a 200, b 100 and share 64: 51200 - 6400 = 44800, which gives 175.
WIDE inline __m256i Mix(__m256i a, __m256i b, __m256i share) {
    return _mm256_srli_epi16(_mm256_add_epi16(_mm256_slli_epi16(a, 8), _mm256_mullo_epi16(_mm256_sub_epi16(b, a), share)), 8);
}
WIDE inline __m256i Load8(const uint32_t* from) {
    return _mm256_loadu_si256(reinterpret_cast<const __m256i*>(from));
}

// Puts the two neighbouring pixels at a into the lower half and the two at b into the upper half,
// with 16 bits per channel. It reads exactly eight bytes from each place, so the pixel after each
// place must be readable too.
WIDE inline __m256i Pairs(const uint32_t* a, const uint32_t* b) {
    __m128i both =
        _mm_unpacklo_epi64(_mm_loadl_epi64(reinterpret_cast<const __m128i*>(a)), _mm_loadl_epi64(reinterpret_cast<const __m128i*>(b)));
    return _mm256_cvtepu8_epi16(both);
}

// Divides the product by 255 with rounding and without a division. For 200 * 127, 25400 + 128 =
// 25528; adding its upper byte, 99, gives 25627, and the shift leaves 100. Both factors must be at
// most 255, or the 16 bits overflow.
WIDE inline __m256i Times(__m256i channels, __m256i by) {
    __m256i product = _mm256_add_epi16(_mm256_mullo_epi16(channels, by), _mm256_set1_epi16(128));
    return _mm256_srli_epi16(_mm256_add_epi16(product, _mm256_srli_epi16(product, 8)), 8);
}

}  // namespace

WIDE int MixRows(const uint32_t* a, const uint32_t* b, int share, uint32_t* to, int count, uint32_t& any) {
    if (!able) return 0;
    const __m256i none = _mm256_setzero_si256(), by = _mm256_set1_epi16(static_cast<short>(share));
    __m256i seen = none;
    int i = 0;
    for (; i + 8 <= count; i += 8) {
        __m256i first = Load8(a + i), second = Load8(b + i);
        // Unpacking and packing both work within the 128-bit halves, so the pixels come back in
        // their old order.
        __m256i mixed = _mm256_packus_epi16(Mix(_mm256_unpacklo_epi8(first, none), _mm256_unpacklo_epi8(second, none), by),
                                            Mix(_mm256_unpackhi_epi8(first, none), _mm256_unpackhi_epi8(second, none), by));
        seen = _mm256_or_si256(seen, mixed);
        _mm256_storeu_si256(reinterpret_cast<__m256i*>(to + i), mixed);
    }
    // This overwrites what the caller had in any, also when no full group fitted and the answer is
    // 0. It covers only the pixels done here.
    any = !_mm256_testz_si256(seen, seen);
    return i;
}

WIDE int ReadRow(const uint32_t* from, const Reading* readings, uint32_t* to, int count) {
    if (!able) return 0;
    // Packing joins the halves of two registers, so pixels 0 1 and 4 5 go together, as do 2 3 and 6 7.
    const __m256i spread0 =
        _mm256_setr_epi8(2, 3, 2, 3, 2, 3, 2, 3, 6, 7, 6, 7, 6, 7, 6, 7, 2, 3, 2, 3, 2, 3, 2, 3, 6, 7, 6, 7, 6, 7, 6, 7);
    // A share sits in bytes 2 and 3 of its four-byte Reading; these masks copy it to the four
    // channels of its pixel.
    const __m256i spread1 = _mm256_setr_epi8(10, 11, 10, 11, 10, 11, 10, 11, 14, 15, 14, 15, 14, 15, 14, 15, 10, 11, 10, 11, 10, 11, 10, 11,
                                             14, 15, 14, 15, 14, 15, 14, 15);
    int i = 0;
    for (; i + 8 <= count; i += 8) {
        const Reading* r = readings + i;
        __m256i all = Load8(reinterpret_cast<const uint32_t*>(r));  // 0 1 2 3 | 4 5 6 7
        // Each result mixes the pixel at its place with the next one, so that next pixel must
        // exist even for a share of 0.
        __m256i a = Pairs(from + r[0].at, from + r[4].at), b = Pairs(from + r[1].at, from + r[5].at);
        __m256i c = Pairs(from + r[2].at, from + r[6].at), d = Pairs(from + r[3].at, from + r[7].at);
        __m256i low = Mix(_mm256_unpacklo_epi64(a, b), _mm256_unpackhi_epi64(a, b), _mm256_shuffle_epi8(all, spread0));
        __m256i high = Mix(_mm256_unpacklo_epi64(c, d), _mm256_unpackhi_epi64(c, d), _mm256_shuffle_epi8(all, spread1));
        _mm256_storeu_si256(reinterpret_cast<__m256i*>(to + i), _mm256_packus_epi16(low, high));
    }
    return i;
}

/// Four pixels at a time: the first and the third in the lower halves, the others in the upper ones.
WIDE int ReadLine(const uint32_t* pixels, int width, int64_t u, int64_t v, int64_t stepU, int64_t stepV, uint32_t* to, int count) {
    if (!able) return 0;
    // Places are fixed-point numbers with 32 bits of fraction. The order 0, 2, 1, 3 puts the
    // places of pixels 0 and 2 in the lower half and those of 1 and 3 in the upper one.
    __m256i us = _mm256_setr_epi64x(u, u + 2 * stepU, u + stepU, u + 3 * stepU);
    __m256i vs = _mm256_setr_epi64x(v, v + 2 * stepV, v + stepV, v + 3 * stepV);
    const __m256i nextU = _mm256_set1_epi64x(4 * stepU), nextV = _mm256_set1_epi64x(4 * stepV), row = _mm256_set1_epi64x(width);
    // The fourth byte of a place is its share, for all channels of a pixel or of a pair.
    const __m256i first = _mm256_set1_epi16(static_cast<short>(0xff03)), second = _mm256_set1_epi16(static_cast<short>(0xff0b));
    const __m256i each = _mm256_blend_epi32(first, second, 0b11001100);
    int i = 0;
    for (; i + 4 <= count; i += 4) {
        // The shift and the multiplication are unsigned, so places must not be negative. Each one
        // also needs a readable neighbour to the right and in the row below.
        alignas(32) int64_t at[4];
        _mm256_store_si256(reinterpret_cast<__m256i*>(at),
                           _mm256_add_epi64(_mm256_mul_epu32(_mm256_srli_epi64(vs, 32), row), _mm256_srli_epi64(us, 32)));
        const uint32_t *a = pixels + at[0], *b = pixels + at[2], *c = pixels + at[1], *d = pixels + at[3];
        // First the two rows are mixed by the fraction of v, then the left and right pixels by
        // that of u. A fraction of one half is the byte 128, half of Mix's 256.
        __m256i early = Mix(Pairs(a, b), Pairs(a + width, b + width), _mm256_shuffle_epi8(vs, first));
        __m256i late = Mix(Pairs(c, d), Pairs(c + width, d + width), _mm256_shuffle_epi8(vs, second));
        __m256i mixed = Mix(_mm256_unpacklo_epi64(early, late), _mm256_unpackhi_epi64(early, late), _mm256_shuffle_epi8(us, each));
        __m256i packed = _mm256_packus_epi16(mixed, mixed);
        // The lower half holds pixels 0 and 2, the upper one 1 and 3; interleaving them restores
        // the order.
        _mm_storeu_si128(reinterpret_cast<__m128i*>(to + i),
                         _mm_unpacklo_epi32(_mm256_castsi256_si128(packed), _mm256_extracti128_si256(packed, 1)));
        us = _mm256_add_epi64(us, nextU);
        vs = _mm256_add_epi64(vs, nextV);
    }
    return i;
}

WIDE int BlendRow(uint32_t* to, const uint32_t* from, int count) {
    if (!able) return 0;
    const __m256i none = _mm256_setzero_si256(), full = _mm256_set1_epi16(255), solid = _mm256_set1_epi32(static_cast<int>(0xff000000));
    const __m256i alphaLow =
        _mm256_setr_epi8(3, -1, 3, -1, 3, -1, 3, -1, 7, -1, 7, -1, 7, -1, 7, -1, 3, -1, 3, -1, 3, -1, 3, -1, 7, -1, 7, -1, 7, -1, 7, -1);
    const __m256i alphaHigh = _mm256_setr_epi8(11, -1, 11, -1, 11, -1, 11, -1, 15, -1, 15, -1, 15, -1, 15, -1, 11, -1, 11, -1, 11, -1, 11,
                                               -1, 15, -1, 15, -1, 15, -1, 15, -1);
    int i = 0;
    for (; i + 8 <= count; i += 8) {
        __m256i above = Load8(from + i);
        // Eight pixels of zero change nothing below them, so not even a store is needed.
        if (_mm256_testz_si256(above, above)) continue;
        auto* place = reinterpret_cast<__m256i*>(to + i);
        // True when all eight alphas are 255, in which case nothing below shows through.
        if (_mm256_testc_si256(above, solid)) {
            _mm256_storeu_si256(place, above);
            continue;
        }
        __m256i below = _mm256_loadu_si256(place);
        // Colours must already be multiplied by their alpha: the later byte addition wraps, and
        // stays within 255 only while no channel is above its alpha. With channel 60, alpha 128
        // and 200 below, 200 * 127 / 255 gives 100, and the sum is 160.
        __m256i low = Times(_mm256_unpacklo_epi8(below, none), _mm256_sub_epi16(full, _mm256_shuffle_epi8(above, alphaLow)));
        __m256i high = Times(_mm256_unpackhi_epi8(below, none), _mm256_sub_epi16(full, _mm256_shuffle_epi8(above, alphaHigh)));
        _mm256_storeu_si256(place, _mm256_add_epi8(above, _mm256_packus_epi16(low, high)));
    }
    return i;
}

WIDE int TintRow(uint32_t* row, const Tint& tint, int count) {
    if (!able) return 0;
    const __m256i none = _mm256_setzero_si256();
    // One widened pixel fills 64 bits, with blue lowest and alpha on top; a factor of 255 leaves
    // its channel as it is.
    const __m256i by = _mm256_set1_epi64x(static_cast<int64_t>(uint64_t(tint.a) << 48 | uint64_t(tint.r) << 32 | tint.g << 16 | tint.b));
    int i = 0;
    for (; i + 8 <= count; i += 8) {
        __m256i pixels = Load8(row + i);
        _mm256_storeu_si256(reinterpret_cast<__m256i*>(row + i), _mm256_packus_epi16(Times(_mm256_unpacklo_epi8(pixels, none), by),
                                                                                     Times(_mm256_unpackhi_epi8(pixels, none), by)));
    }
    return i;
}

}  // namespace Orvane::wide

#else

namespace Orvane::wide {

// On other processors or compilers these report no pixels done, as the versions above do without
// AVX2.
int BlendRow(uint32_t*, const uint32_t*, int) {
    return 0;
}
int MixRows(const uint32_t*, const uint32_t*, int, uint32_t*, int, uint32_t&) {
    return 0;
}
int ReadLine(const uint32_t*, int, int64_t, int64_t, int64_t, int64_t, uint32_t*, int) {
    return 0;
}
int ReadRow(const uint32_t*, const Reading*, uint32_t*, int) {
    return 0;
}
int TintRow(uint32_t*, const Tint&, int) {
    return 0;
}

}  // namespace Orvane::wide

#endif
