#pragma once

#include <filesystem>
#include <nlohmann/json_fwd.hpp>
#include <optional>
#include <string>
#include <string_view>

namespace Orvane {

/// The small files on the device: JSON, and for settings enciphered (AES-256, Base64) under a key of the configuration.
class SaveHelper {
public:
    static void SetKeys(std::string saveKey, std::string scriptKey);

    /// Writes whole or not at all. False after a log line.
    static bool SetData(const std::filesystem::path& file, const nlohmann::json& data, bool encrypt);
    /// None when the file can not be read, deciphered or parsed.
    static std::optional<nlohmann::json> GetData(const std::filesystem::path& file, bool encrypted);

    /// Base64 text of the enciphered text, and back. None when it was not made with this key.
    static std::string Encrypt(std::string_view text, std::string_view key);
    static std::optional<std::string> Decrypt(std::string_view text, std::string_view key);
    static std::string EncryptBytes(std::string_view bytes, std::string_view key);
    static std::optional<std::string> DecryptBytes(std::string_view bytes, std::string_view key);
    static std::string EncryptScript(std::string_view bytes);
    static std::optional<std::string> DecryptScript(std::string_view bytes);
};

std::string ToBase64(std::string_view bytes);
std::optional<std::string> FromBase64(std::string_view text);
/// 32 lower-case hexadecimal digits.
std::string GetMD5(std::string_view bytes);

}  // namespace Orvane
