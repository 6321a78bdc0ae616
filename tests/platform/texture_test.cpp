#include "platform/texture.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include "platform/files.h"
#include "support/memory_use.h"

namespace Orvane {
namespace {

std::string Bytes(std::initializer_list<int> values, size_t more = 0, int filler = 0) {
    std::string bytes;
    for (int value : values) bytes += static_cast<char>(value);
    return bytes + std::string(more, static_cast<char>(filler));
}

/// A grey picture of 12000 x 12000 in 200 bytes.
std::string HugeJpeg(const std::string& first) {
    std::string codes = Bytes({0xff, 0xc4, 0, 20});
    return Bytes({0xff, 0xd8}) + first + Bytes({0xff, 0xdb, 0, 67, 0}, 64, 1) +
           Bytes({0xff, 0xc0, 0, 11, 8, 12000 >> 8, 12000 & 255, 12000 >> 8, 12000 & 255, 1, 1, 0x11, 0}) + codes + Bytes({0, 1}, 16) +
           codes + Bytes({0x10, 1}, 16) + Bytes({0xff, 0xda, 0, 8, 1, 1, 0, 0, 63, 0, 0, 0xff, 0xd9});
}

/// Banners come from anywhere. What says its size nowhere, or hides a huge one behind what is no marker, costs nothing.
TEST(Texture, TinyFilesBecomeNoHugePictures) {
    std::string small = Bytes({0xff, 0xc0, 0, 11, 8, 0, 8, 0, 8, 1, 1, 0x11, 0}, 20);
    auto hidden = static_cast<int>(HugeJpeg("").size());
    for (const std::string& file :
         {HugeJpeg(""), HugeJpeg(Bytes({0xff, 0, 0, hidden})) + small, HugeJpeg(Bytes({0xff, 0})) + small, HugeJpeg("  ") + small}) {
        Ref<Texture> texture;
        EXPECT_LT(MegabytesAtMost([&] { texture = Texture::FromFile(file); }), 50);
        EXPECT_EQ(texture, nullptr);
    }
}

/// The size stands in a PNG's first part. Whoever puts another one before it may say any size there.
TEST(Texture, PicturesTellTheirSizeFirst) {
    const std::string mark = Bytes({0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a}),
                      other = Bytes({0, 0, 0, 8, 0x74, 0x65, 0x53, 0x74, 0, 0, 0, 8, 0, 0, 0, 8, 0xbc, 0xdd, 0x2a, 0xff});
    const std::string dot =
        Bytes({0, 0,    0,    0x0d, 0x49, 0x48, 0x44, 0x52, 0,    0,    0,    1,    0,    0,    0,    1,    8,    0,    0,   0,
               0, 0x3a, 0x7e, 0x9b, 0x55, 0,    0,    0,    0x0a, 0x49, 0x44, 0x41, 0x54, 0x78, 0xda, 0x63, 0x60, 0,    0,   0,
               2, 0,    1,    0xe5, 0x27, 0xde, 0xfc, 0,    0,    0,    0,    0x49, 0x45, 0x4e, 0x44, 0xae, 0x42, 0x60, 0x82});
    EXPECT_TRUE(Texture::FromFile(mark + dot));
    EXPECT_FALSE(Texture::FromFile(mark + other + dot));
}

/// The picture library would wait for the rest until the alarm ends the test.
TEST(Texture, BrokenOffPicturesAreRefused) {
    const std::string whole = ReadFile(BuildFolder() / "content/UIRes/Common/icon_chat.png").value_or("");
    ASSERT_TRUE(Texture::FromFile(whole));
    alarm(60);
    for (size_t length = 0; length < whole.size(); ++length) ASSERT_FALSE(Texture::FromFile(whole.substr(0, length))) << length;
    const std::string background = Bytes({0, 0, 0, 2, 0x62, 0x4b, 0x47, 0x44, 0, 0});  // the part that follows the head, cut off
    EXPECT_FALSE(Texture::FromFile(whole.substr(0, 33) + background));
    for (size_t part = 8; part < whole.size();) {
        size_t length = 0;
        for (size_t i = 0; i < 4; ++i) length = length << 8 | static_cast<uint8_t>(whole[part + i]);
        std::string longer = whole;
        longer[part + 1] = 1;
        EXPECT_FALSE(Texture::FromFile(longer)) << "the part at " << part;
        part += 12 + length;
    }
    alarm(0);
}

}  // namespace
}  // namespace Orvane
