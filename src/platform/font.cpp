#include "platform/font.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_STROKER_H

#include <cmath>
#include <map>
#include <unordered_map>
#include <vector>

#include "platform/log.h"
#include "platform/rows.h"

namespace Orvane {
namespace {

struct Library {
    FT_Library handle = nullptr;
    Library() { FT_Init_FreeType(&handle); }
    ~Library() { FT_Done_FreeType(handle); }
};

/// Stands before the fonts, so that it outlives their faces.
Library opened;

FT_Library library() {
    return opened.handle;
}

/// Pages that glyphs of all fonts share, filled row by row.
class Pages {
public:
    static constexpr int size = 512;

    std::pair<Ref<Texture>, Vec2> Place(int width, int height) {
        if (width > size || height > size) {
            pixels += width * height;
            return {Texture::Blank(width, height), {}};
        }
        auto place = rows.Place(width, height);
        if (!place) {
            page = Texture::Blank(size, size);
            pixels += size * size;
            rows = Rows(size, size);
            place = rows.Place(width, height);
        }
        return {page, {static_cast<float>(place->first), static_cast<float>(place->second)}};
    }
    void Clear() { *this = Pages(); }
    /// Whole screens of small print take a fifth of this. Rare letters and sizes would add up without end.
    bool Full() const { return pixels > 6'000'000; }

private:
    Ref<Texture> page;
    Rows rows;
    int pixels = 0;
};

Pages pages;

/// Control letters, marks that steer the writing's direction, and what only joins or varies others.
bool IsInvisible(char32_t c) {
    return c < 0x20 || (c >= 0x7f && c < 0xa0) || (c >= 0x200b && c <= 0x200f) || (c >= 0x2028 && c <= 0x202e) ||
           (c >= 0x2060 && c <= 0x206f) || (c >= 0xfe00 && c <= 0xfe0f) || c == 0xfeff;
}

struct Known {
    std::string file;
    int face = 0;
    std::shared_ptr<const std::string> bytes;  ///< in place of the file
    Ref<Font> font;
};
std::map<std::string, Known, std::less<>>& Fonts() {
    library();  // made first, so that it outlives them
    static std::map<std::string, Known, std::less<>> fonts;
    return fonts;
}
std::string defaultName;

}  // namespace

struct Font::Face {
    FT_Face handle = nullptr;
    std::shared_ptr<const std::string> bytes;  ///< read from as long as the face lives
    int size = 0;
    int quarters = 0;  ///< of a pixel, by which it draws further right
    std::unordered_map<uint64_t, Glyph> glyphs;

    bool Use(int wanted) {
        if (!handle) return false;
        if (size != wanted) FT_Set_Pixel_Sizes(handle, 0, static_cast<FT_UInt>(wanted));
        size = wanted;
        return true;
    }
    ~Face() {
        if (handle) FT_Done_Face(handle);
    }
};

Font::Font() : face(std::make_unique<Face>()) {}
Font::~Font() = default;

void Font::Register(std::string_view name, std::string_view file, int index) {
    Fonts().insert_or_assign(std::string(name), Known{std::string(file), index});
    if (defaultName.empty()) defaultName = name;
}

void Font::RegisterBytes(std::string_view name, std::string bytes) {
    Register(name, name);
    Fonts().find(name)->second.bytes = std::make_shared<const std::string>(std::move(bytes));
}

Ref<Font> Font::Named(std::string_view name) {
    auto found = Fonts().find(name);
    int quarters = 0;
    if (found == Fonts().end() && name.size() > 2 && name[name.size() - 2] == '+') {
        // The same letters for places between two pixels.
        quarters = name.back() - '0';
        auto plain = Fonts().find(name.substr(0, name.size() - 2));
        if (plain == Fonts().end()) plain = Fonts().find(defaultName);
        if (plain != Fonts().end()) found = Fonts().emplace(name, Known{plain->second.file, plain->second.face, plain->second.bytes}).first;
    }
    if (found == Fonts().end()) found = Fonts().find(defaultName);
    if (found == Fonts().end()) {
        static Ref<Font> none = new Font();
        return none;
    }
    Known& known = found->second;
    if (!known.font) {
        // Two names for one file share its characters.
        for (auto& [other, font] : Fonts())
            if (font.font && !font.bytes && !known.bytes && font.file == known.file && font.face == known.face &&
                font.font->face->quarters == quarters)
                return known.font = font.font;
        known.font = new Font();
        Face& face = *known.font->face;
        face.bytes = known.bytes;
        face.quarters = quarters;
        int failed = known.bytes ? FT_New_Memory_Face(library(), reinterpret_cast<const FT_Byte*>(known.bytes->data()),
                                                      static_cast<FT_Long>(known.bytes->size()), 0, &face.handle)
                                 : FT_New_Face(library(), known.file.c_str(), known.face, &face.handle);
        if (failed != 0) LogSystem::Error("the font {0} can not be opened", known.file);
    }
    return known.font;
}

void Font::Clear() {
    Fonts().clear();
    defaultName.clear();
    pages.Clear();
}

float Font::LineHeight(int size) {
    if (!face->handle) return static_cast<float>(size);
    // Fonts for all the world's letters leave much room above and below; lines of play text stand closer.
    return std::ceil(static_cast<float>(size) * 1.28f);
}

float Font::Ascent(int size) {
    return std::round(static_cast<float>(size) * 1.02f);
}

const Glyph& Font::Get(char32_t character, int size, int outline, bool bold) {
    if (pages.Full()) {
        // Texts on the screen ask for theirs again.
        for (auto& [name, known] : Fonts())
            if (known.font) known.font->face->glyphs.clear();
        pages.Clear();
    }
    size = std::clamp(size, 4, 300);
    uint64_t key = uint64_t(character) << 32 | uint64_t(size) << 12 | uint64_t(std::clamp(outline, 0, 31)) << 4 | bold;
    auto [entry, fresh] = face->glyphs.try_emplace(key);
    Glyph& glyph = entry->second;
    if (!fresh || IsInvisible(character)) return glyph;
    if (!face->Use(size) || FT_Load_Char(face->handle, character, FT_LOAD_NO_BITMAP | FT_LOAD_TARGET_LIGHT) != 0) {
        glyph.advance = static_cast<float>(size) / 2;
        return glyph;
    }
    FT_GlyphSlot slot = face->handle->glyph;
    // With its fractions: whoever sets letters rounds their places, not the widths that add up.
    glyph.advance = static_cast<float>(slot->linearHoriAdvance) / 65536;
    if (bold) FT_Outline_Embolden(&slot->outline, size * 64 / 28);
    FT_Outline_Translate(&slot->outline, face->quarters * 16, 0);

    FT_Glyph shape = nullptr;
    FT_Get_Glyph(slot, &shape);
    if (outline > 0) {
        FT_Stroker stroker = nullptr;
        FT_Stroker_New(library(), &stroker);
        FT_Stroker_Set(stroker, outline * 64, FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
        FT_Glyph_StrokeBorder(&shape, stroker, false, true);
        FT_Stroker_Done(stroker);
    }
    if (FT_Glyph_To_Bitmap(&shape, FT_RENDER_MODE_NORMAL, nullptr, true) == 0) {
        auto* drawn = reinterpret_cast<FT_BitmapGlyph>(shape);
        const FT_Bitmap& bitmap = drawn->bitmap;
        int width = static_cast<int>(bitmap.width), height = static_cast<int>(bitmap.rows);
        if (width > 0 && height > 0) {
            auto [page, at] = pages.Place(width + 1, height + 1);
            for (int y = 0; y < height; ++y) {
                uint32_t* row =
                    page->Pixels() + static_cast<ptrdiff_t>(at.y + static_cast<float>(y)) * page->Width() + static_cast<ptrdiff_t>(at.x);
                for (int x = 0; x < width; ++x) row[x] = bitmap.buffer[y * bitmap.pitch + x] * 0x01010101u;
            }
            page->Changed();
            glyph.page = page;
            glyph.source = {at.x, at.y, static_cast<float>(width), static_cast<float>(height)};
            glyph.offset = {static_cast<float>(drawn->left), Ascent(size) - static_cast<float>(drawn->top)};
        }
    }
    FT_Done_Glyph(shape);
    return glyph;
}

}  // namespace Orvane
