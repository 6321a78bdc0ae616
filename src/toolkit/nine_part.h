#pragma once

#include "platform/canvas.h"

namespace Orvane {

/// Draws a picture whose borders (left, top, right, bottom) keep their size while the middle stretches.
void DrawNinePart(Canvas& canvas, const Ref<Texture>& texture, const Rect& source, const Rect& borders, const Rect& target,
                  const Affine& transform, Color tint, bool gray, float borderScale = 1);

}  // namespace Orvane
