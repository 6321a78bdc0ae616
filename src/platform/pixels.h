#pragma once

#include <cstdint>

#include "platform/geometry.h"

namespace Orvane {

// Arithmetic on premultiplied pixels, one at a time and by rows. Both give the same result.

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

/// From a to b by `share` / 256.
inline uint32_t Between(uint32_t a, uint32_t b, uint32_t share) {
    uint32_t rb = ((a & 0xff00ff) * (256 - share) + (b & 0xff00ff) * share) >> 8 & 0xff00ff;
    uint32_t ag = ((a >> 8 & 0xff00ff) * (256 - share) + (b >> 8 & 0xff00ff) * share) & 0xff00ff00;
    return rb | ag;
}

/// The channels of a tint, already multiplied with its alpha.
struct Tint {
    uint32_t a, r, g, b;
    bool plain;

    explicit Tint(Color color)
        : a(color.a), r((color.r * a + 127) / 255), g((color.g * a + 127) / 255), b((color.b * a + 127) / 255), plain(color == Color{}) {}

    uint32_t operator()(uint32_t pixel) const {
        auto scale = [](uint32_t channel, uint32_t by) {
            uint32_t product = channel * by + 128;
            return (product + (product >> 8)) >> 8;
        };
        return scale(pixel >> 24, a) << 24 | scale(pixel >> 16 & 255, r) << 16 | scale(pixel >> 8 & 255, g) << 8 | scale(pixel & 255, b);
    }
};

void BlendRow(uint32_t* to, const uint32_t* from, int count);
void BlendColor(uint32_t* to, uint32_t color, int count);
void AddRow(uint32_t* to, const uint32_t* from, int count);
void TintRow(uint32_t* row, const Tint& tint, int count);

/// From one row to another by `share` / 256. False when there is nothing but clear pixels.
bool MixRows(const uint32_t* a, const uint32_t* b, int share, uint32_t* to, int count);

/// Where a row is read: between the pixels `at` and `at` + 1, `share` / 256 of the second.
struct Reading {
    uint16_t at, share;
};
void ReadRow(const uint32_t* from, const Reading* readings, uint32_t* to, int count);

/// Reads between four pixels each, along a line through a picture. Positions and steps count 1 / 2^32 pixels.
void ReadLine(const uint32_t* pixels, int width, int64_t u, int64_t v, int64_t stepU, int64_t stepV, uint32_t* to, int count);

}  // namespace Orvane
