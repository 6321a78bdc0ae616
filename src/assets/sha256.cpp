/*
 * Hashes bytes through one OpenSSL digest context, which the constructor starts, Add feeds and
 * Digits finishes, so Digits is called once and last.
 */
#include "assets/sha256.h"

#include <fmt/format.h>
#include <openssl/evp.h>

#include <fstream>
#include <vector>

namespace Orvane {

Sha256::Sha256() : context(EVP_MD_CTX_new(), EVP_MD_CTX_free) {
    EVP_DigestInit_ex(context.get(), EVP_sha256(), nullptr);
}

void Sha256::Add(std::string_view bytes) {
    EVP_DigestUpdate(context.get(), bytes.data(), bytes.size());
}

std::string Sha256::Digits() {
    unsigned char hash[EVP_MAX_MD_SIZE];
    unsigned length = 0;
    EVP_DigestFinal_ex(context.get(), hash, &length);
    std::string digits;
    for (unsigned i = 0; i < length; ++i) digits += fmt::format("{:02x}", hash[i]);
    return digits;
}

std::string Sha256::OfFile(const std::filesystem::path& file) {
    std::ifstream in(file, std::ios::binary);
    if (!in) return "";
    Sha256 hash;
    std::vector<char> piece(1 << 18);
    // A file's last read usually comes short and sets the stream's fail state, so gcount decides
    // whether bytes are left to hash.
    while (in.read(piece.data(), static_cast<std::streamsize>(piece.size())), in.gcount() > 0)
        hash.Add({piece.data(), static_cast<size_t>(in.gcount())});
    return in.bad() ? "" : hash.Digits();
}

}  // namespace Orvane
