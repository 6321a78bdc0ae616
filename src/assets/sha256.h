#pragma once

#include <filesystem>
#include <memory>
#include <string>
#include <string_view>

struct evp_md_ctx_st;

namespace Orvane {

/// SHA-256 of bytes that come piece by piece.
class Sha256 {
public:
    Sha256();
    void Add(std::string_view bytes);
    /// In lower-case hexadecimal digits. Nothing can be added afterwards.
    std::string Digits();

    /// Empty when the file can't be read.
    static std::string OfFile(const std::filesystem::path& file);

private:
    std::unique_ptr<evp_md_ctx_st, void (*)(evp_md_ctx_st*)> context;
};

}  // namespace Orvane
