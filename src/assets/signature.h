#pragma once

#include <string_view>

namespace Orvane {

/// Whether the owner of this key (Ed25519, as it stands in a PEM file, without that file's first and last line) has signed
/// the bytes.
bool IsSignedBy(std::string_view publicKey, std::string_view bytes, std::string_view signature);

}  // namespace Orvane
