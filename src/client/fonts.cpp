/*
 * Maps a location to two font files and a face number, then registers each font under a fixed
 * name.
 */
#include "client/fonts.h"

#include "platform/content.h"
#include "platform/font.h"

namespace Orvane {
namespace {

struct Letters {
    const char *title, *body;
    int face;  ///< in the system's files, which have one for each country
};

Letters LettersOf(LocationType location) {
    switch (location) {
        case LocationType::China_TW: return {"PingFang Heavy", "SimHei", 3};
        case LocationType::Korea: return {"KR_HSBB", "KR_IBM", 1};
        default: return {"FZCHY_GBK", "SimHei", 2};
    }
}

// The first ending that is found wins, in the order given, and returns at once; system and face
// count only when none is there. For Korea's texts, Fonts/KR_IBM.ttf is tried before the .otf and
// the .ttc.
void Use(const char* name, const char* own, const char* system, int face) {
    for (const char* ending : {".ttf", ".otf", ".ttc"})
        if (auto bytes = ContentSource::Current().Read(std::string("Fonts/") + own + ending))
            return Font::RegisterBytes(name, std::move(*bytes));
    Font::Register(name, system, face);
}

}  // namespace

void UseFonts(LocationType location) {
    Letters letters = LettersOf(location);
    Use("SimHei", letters.body, "/usr/share/fonts/opentype/noto/NotoSansCJK-Regular.ttc", letters.face);
    Use("FZCuHuoYi-M25", letters.title, "/usr/share/fonts/opentype/noto/NotoSansCJK-Bold.ttc", letters.face);
}

}  // namespace Orvane
