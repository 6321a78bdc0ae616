/*
 * Checks an Ed25519 signature with OpenSSL: the key's base64 text becomes DER, then a public key,
 * which verifies the signature over all the bytes in one call.
 */
#include "assets/signature.h"

#include <openssl/evp.h>
#include <openssl/x509.h>

#include <memory>
#include <vector>

#include "platform/log.h"

namespace Orvane {
namespace {

template <class T>
using Owned = std::unique_ptr<T, void (*)(T*)>;

const unsigned char* Bytes(std::string_view text) {
    return reinterpret_cast<const unsigned char*>(text.data());
}

Owned<EVP_PKEY> ReadKey(std::string_view base64) {
    std::vector<unsigned char> der(base64.size());
    // Padding is decoded as zero bytes and counted: 60 characters with one "=" give 45 bytes for a
    // key of 44. d2i_PUBKEY stops where the key ends.
    int size = EVP_DecodeBlock(der.data(), Bytes(base64), static_cast<int>(base64.size()));
    const unsigned char* from = der.data();
    return {size > 0 ? d2i_PUBKEY(nullptr, &from, size) : nullptr, EVP_PKEY_free};
}

}  // namespace

bool IsSignedBy(std::string_view publicKey, std::string_view bytes, std::string_view signature) {
    Owned<EVP_PKEY> key = ReadKey(publicKey);
    if (!key || EVP_PKEY_get_base_id(key.get()) != EVP_PKEY_ED25519) {
        LogSystem::Error("the key for updates can not be read: {0}", publicKey);
        return false;
    }
    Owned<EVP_MD_CTX> check(EVP_MD_CTX_new(), EVP_MD_CTX_free);
    // Ed25519 hashes by itself, so no digest is named here.
    return EVP_DigestVerifyInit(check.get(), nullptr, nullptr, nullptr, key.get()) == 1 &&
           EVP_DigestVerify(check.get(), Bytes(signature), signature.size(), Bytes(bytes), bytes.size()) == 1;
}

}  // namespace Orvane
