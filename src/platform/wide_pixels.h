#pragma once

#include "platform/pixels.h"

/// The same with eight pixels at a time. Each gives how many it has done: none where the processor can't.
namespace Orvane::wide {

int BlendRow(uint32_t* to, const uint32_t* from, int count);
int MixRows(const uint32_t* a, const uint32_t* b, int share, uint32_t* to, int count, uint32_t& any);
int ReadRow(const uint32_t* from, const Reading* readings, uint32_t* to, int count);

}  // namespace Orvane::wide
