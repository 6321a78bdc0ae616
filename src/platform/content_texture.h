#pragma once

#include <string>

#include "platform/texture.h"

namespace Orvane {

/// The content's picture with this path, without its ending. It is shared as long as somebody holds it. None, with a
/// log line, when there is none.
Ref<Texture> ContentTexture(const std::string& path);

}  // namespace Orvane
