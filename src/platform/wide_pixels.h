#pragma once

#include "platform/pixels.h"

/// The same with four or eight pixels at a time. Each gives how many it has done: none where the processor can't.
namespace Orvane::wide {

int BlendRow(uint32_t* to, const uint32_t* from, int count);
int MixRows(const uint32_t* a, const uint32_t* b, int share, uint32_t* to, int count, uint32_t& any);
int ReadLine(const uint32_t* pixels, int width, int64_t u, int64_t v, int64_t stepU, int64_t stepV, uint32_t* to, int count);
int ReadRow(const uint32_t* from, const Reading* readings, uint32_t* to, int count);
int TintRow(uint32_t* row, const Tint& tint, int count);

}  // namespace Orvane::wide
