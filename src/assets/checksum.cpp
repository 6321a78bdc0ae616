/*
 * Hashes bytes through OpenSSL, where a null context stands for an unknown kind and turns Add into
 * nothing, Digits into an empty string and Matches into true.
 */
#include "assets/checksum.h"

#include <fmt/format.h>
#include <openssl/evp.h>

#include <algorithm>
#include <fstream>
#include <vector>

namespace Orvane {

Checksum::Kind Checksum::KindOf(std::string_view digits) {
    if (!std::ranges::all_of(digits, [](unsigned char digit) { return std::isxdigit(digit); })) return Unknown;
    // Two digits make a byte: 64 digits are the 32 bytes of SHA-256. An empty string passes the
    // test above and ends as Unknown.
    return digits.size() == 64 ? Sha256 : digits.size() == 40 ? Sha1 : digits.size() == 32 ? Md5 : Unknown;
}

Checksum::Checksum(Kind kind) : context(kind == Unknown ? nullptr : EVP_MD_CTX_new(), EVP_MD_CTX_free) {
    if (context) EVP_DigestInit_ex(context.get(), kind == Sha256 ? EVP_sha256() : kind == Sha1 ? EVP_sha1() : EVP_md5(), nullptr);
}

void Checksum::Add(std::string_view bytes) {
    if (context) EVP_DigestUpdate(context.get(), bytes.data(), bytes.size());
}

std::string Checksum::Digits() {
    unsigned char hash[EVP_MAX_MD_SIZE];
    unsigned length = 0;
    if (context) EVP_DigestFinal_ex(context.get(), hash, &length);
    std::string digits;
    for (unsigned i = 0; i < length; ++i) digits += fmt::format("{:02x}", hash[i]);
    return digits;
}

bool Checksum::Matches(std::string_view wanted) {
    // Only `wanted` is lowered, as Digits writes small letters. It also finishes the hash, so ask
    // once.
    return !context || std::ranges::equal(Digits(), wanted, {}, {}, [](unsigned char digit) { return std::tolower(digit); });
}

bool Checksum::FileMatches(const std::filesystem::path& file, std::string_view wanted) {
    std::ifstream in(file, std::ios::binary);
    if (!in) return false;
    Checksum hash(KindOf(wanted));
    std::vector<char> piece(1 << 18);
    // The last, short piece sets the stream's fail state, so the count decides: 600000 bytes come
    // as 262144, 262144 and 75712.
    while (hash.context && (in.read(piece.data(), static_cast<std::streamsize>(piece.size())), in.gcount() > 0))
        hash.Add({piece.data(), static_cast<size_t>(in.gcount())});
    return !in.bad() && hash.Matches(wanted);
}

}  // namespace Orvane
