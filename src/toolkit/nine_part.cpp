#include "toolkit/nine_part.h"

#include <cmath>

namespace Orvane {

void DrawNinePart(Canvas& canvas, const Ref<Texture>& texture, const Rect& source, const Rect& borders, const Rect& target,
                  const Affine& transform, Color tint, bool gray, float borderScale) {
    // Borders: x left, y top, width right, height bottom. A target smaller than both borders shrinks them.
    float sides = (borders.x + borders.width) * borderScale, ends = (borders.y + borders.height) * borderScale;
    float fitX = sides > target.width && sides > 0 ? target.width / sides : 1;
    float fitY = ends > target.height && ends > 0 ? target.height / ends : 1;
    float fromX[] = {source.x, source.x + borders.x, source.Right() - borders.width, source.Right()};
    float fromY[] = {source.y, source.y + borders.y, source.Bottom() - borders.height, source.Bottom()};
    float toX[] = {target.x, target.x + borders.x * borderScale * fitX, target.Right() - borders.width * borderScale * fitX,
                   target.Right()};
    float toY[] = {target.y, target.y + borders.y * borderScale * fitY, target.Bottom() - borders.height * borderScale * fitY,
                   target.Bottom()};
    // Where two parts meet inside a pixel, both would cover it only partly, and what lies below would shine through.
    auto meet = [](float(&edges)[4], float scale, float offset, float parts) {
        if (scale == 0 || std::abs(std::abs(scale) * parts - 1) < 0.001f) return;  // at their own size the canvas does it
        for (int inner : {1, 2}) edges[inner] = (std::round(edges[inner] * scale + offset) - offset) / scale;
    };
    if (transform.b == 0 && transform.c == 0) {
        meet(toX, transform.a, transform.tx, borderScale * fitX);
        meet(toY, transform.d, transform.ty, borderScale * fitY);
    }
    for (int row = 0; row < 3; ++row)
        for (int column = 0; column < 3; ++column)
            canvas.Image(texture, {fromX[column], fromY[row], fromX[column + 1] - fromX[column], fromY[row + 1] - fromY[row]},
                         {toX[column], toY[row], toX[column + 1] - toX[column], toY[row + 1] - toY[row]}, transform, tint, gray);
}

}  // namespace Orvane
