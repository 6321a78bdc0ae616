/*
 * Turns JSON into the text of a small file and back. Writing dumps the value, enciphers and
 * Base64-encodes it on request, and hands it to WriteFile; reading takes these steps backwards and
 * stops with an empty optional at the first one that fails. Saved files and scripts share one AES
 * routine, each with a key of its own. Both keys are globals of this file, so SetKeys has to run
 * before data made under other keys is read.
 */
#include "engine/save_helper.h"

#include <fmt/format.h>
#include <openssl/evp.h>

#include <memory>
#include <nlohmann/json.hpp>

#include "platform/files.h"
#include "platform/log.h"

namespace Orvane {
namespace {

std::string saveKey = "orvane-local-save-files-32-chars";
std::string scriptKey = "orvane-script-bytes-key-32-chars";

// The flag picks the direction. AES-256 takes exactly 32 bytes of key, so another length gives
// nothing. Encrypting pads even when the input ends on a full block of 16: 0 bytes become 16, and
// 16 become 32.
std::optional<std::string> Cipher(std::string_view in, std::string_view key, bool encrypt) {
    std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> context(EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free);
    auto bytes = [](std::string_view text) { return reinterpret_cast<const unsigned char*>(text.data()); };
    if (key.size() != 32 || EVP_CipherInit_ex(context.get(), EVP_aes_256_ecb(), nullptr, bytes(key), nullptr, encrypt) != 1)
        return std::nullopt;
    std::string out(in.size() + 32, '\0');
    auto* to = reinterpret_cast<unsigned char*>(out.data());
    int length = 0, rest = 0;
    if (EVP_CipherUpdate(context.get(), to, &length, bytes(in), static_cast<int>(in.size())) != 1 ||
        EVP_CipherFinal_ex(context.get(), to + length, &rest) != 1)
        return std::nullopt;
    out.resize(static_cast<size_t>(length + rest));
    return out;
}

}  // namespace

std::string ToBase64(std::string_view bytes) {
    // Four characters for each started group of three bytes, and one more for the zero that
    // EVP_EncodeBlock appends: 4 bytes need 8 + 1.
    std::string text(4 * ((bytes.size() + 2) / 3) + 1, '\0');
    int length = EVP_EncodeBlock(reinterpret_cast<unsigned char*>(text.data()), reinterpret_cast<const unsigned char*>(bytes.data()),
                                 static_cast<int>(bytes.size()));
    text.resize(static_cast<size_t>(length));
    return text;
}

std::optional<std::string> FromBase64(std::string_view text) {
    if (text.size() % 4 != 0) return std::nullopt;
    std::string bytes(text.size() / 4 * 3 + 1, '\0');
    int length = EVP_DecodeBlock(reinterpret_cast<unsigned char*>(bytes.data()), reinterpret_cast<const unsigned char*>(text.data()),
                                 static_cast<int>(text.size()));
    if (length < 0) return std::nullopt;
    // EVP_DecodeBlock counts padding as zero bytes: TQ== gives a length of 3, of which 2 are cut
    // to leave the single byte.
    int padding = text.ends_with("==") ? 2 : text.ends_with("=") ? 1 : 0;
    bytes.resize(static_cast<size_t>(length - padding));
    return bytes;
}

std::string GetMD5(std::string_view bytes) {
    unsigned char digest[EVP_MAX_MD_SIZE];
    unsigned length = 0;
    EVP_Digest(bytes.data(), bytes.size(), digest, &length, EVP_md5(), nullptr);
    std::string text;
    for (unsigned i = 0; i < length; ++i) text += fmt::format("{:02x}", digest[i]);
    return text;
}

void SaveHelper::SetKeys(std::string newSaveKey, std::string newScriptKey) {
    saveKey = std::move(newSaveKey);
    scriptKey = std::move(newScriptKey);
}

// A failed cipher becomes an empty string. That can't be mistaken for a result, since padding
// makes even empty input 16 bytes long.
std::string SaveHelper::EncryptBytes(std::string_view bytes, std::string_view key) {
    return Cipher(bytes, key, true).value_or(std::string());
}

std::optional<std::string> SaveHelper::DecryptBytes(std::string_view bytes, std::string_view key) {
    return Cipher(bytes, key, false);
}

std::string SaveHelper::Encrypt(std::string_view text, std::string_view key) {
    return ToBase64(EncryptBytes(text, key));
}

std::optional<std::string> SaveHelper::Decrypt(std::string_view text, std::string_view key) {
    auto bytes = FromBase64(text);
    return bytes ? DecryptBytes(*bytes, key) : std::nullopt;
}

std::string SaveHelper::EncryptScript(std::string_view bytes) {
    return EncryptBytes(bytes, scriptKey);
}

std::optional<std::string> SaveHelper::DecryptScript(std::string_view bytes) {
    return DecryptBytes(bytes, scriptKey);
}

bool SaveHelper::SetData(const std::filesystem::path& file, const nlohmann::json& data, bool encrypt) {
    // Bytes that are not UTF-8 are replaced here; the default handler would throw.
    std::string text = data.dump(-1, ' ', false, nlohmann::json::error_handler_t::replace);
    if (encrypt) text = Encrypt(text, saveKey);
    // A dump has at least one character, so empty text means that enciphering failed, and the file
    // is not touched.
    if (!text.empty() && WriteFile(file, text)) return true;
    LogSystem::Debug("{0} can not be written", file.filename().string());
    return false;
}

// Nulls are dropped from the top level only; one inside a nested object or an array stays.
std::optional<nlohmann::json> SaveHelper::GetData(const std::filesystem::path& file, bool encrypted) {
    auto text = ReadFile(file);
    if (text && encrypted) text = Decrypt(*text, saveKey);
    if (!text) return std::nullopt;
    std::string_view plain = *text;
    if (plain.starts_with("\xef\xbb\xbf")) plain.remove_prefix(3);
    auto json = nlohmann::json::parse(plain, nullptr, false);
    if (json.is_discarded()) return std::nullopt;
    // An empty member keeps its default.
    if (json.is_object())
        for (auto member = json.begin(); member != json.end();) member = member->is_null() ? json.erase(member) : ++member;
    return json;
}

}  // namespace Orvane
