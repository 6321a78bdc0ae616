#pragma once

#include <zip.h>

#include <optional>
#include <string>

namespace Orvane {

/// A file in an archive, whole and with the right checksum, or none.
std::optional<std::string> ReadEntry(zip_t* zip, zip_uint64_t place);

}  // namespace Orvane
