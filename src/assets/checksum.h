#pragma once

#include <filesystem>
#include <memory>
#include <string>
#include <string_view>

struct evp_md_ctx_st;

namespace Orvane {

/// The hash of bytes that come piece by piece. Who made the bundles chose its form: the number of digits tells it.
class Checksum {
public:
    enum Kind { Unknown, Md5, Sha1, Sha256 };
    static Kind KindOf(std::string_view digits);

    explicit Checksum(Kind kind);
    void Add(std::string_view bytes);
    /// In lower-case hexadecimal digits; none for an unknown kind. Nothing can be added afterwards.
    std::string Digits();
    /// In small or capital digits. True for an unknown kind: nobody can say otherwise.
    bool Matches(std::string_view wanted);

    /// False when the file can't be read.
    static bool FileMatches(const std::filesystem::path& file, std::string_view wanted);

private:
    std::unique_ptr<evp_md_ctx_st, void (*)(evp_md_ctx_st*)> context;
};

}  // namespace Orvane
