#include "platform/card_pictures.h"

#include <epoxy/gl.h>

#include <set>

#include "platform/brush.h"

namespace Orvane {
namespace {

/// Few sheets of this size hold what a screen shows, so it takes few calls.
constexpr int sheetSide = 2048;
/// What is larger would take too much of a sheet.
constexpr int smallSide = 512;
/// It is tidied up each time after so many frames.
constexpr int often = 64;

Ref<Texture> Shrunk(const Texture& picture, float scale) {
    auto width = static_cast<float>(picture.Width()), height = static_cast<float>(picture.Height());
    Ref<Texture> small = Texture::Blank(std::max(1, static_cast<int>(width * scale)), std::max(1, static_cast<int>(height * scale)));
    Rect whole{0, 0, static_cast<float>(small->Width()), static_cast<float>(small->Height())};
    Canvas canvas;
    canvas.SetSize(whole.width, whole.height);
    canvas.Image(const_cast<Texture*>(&picture), {0, 0, width, height}, whole, {});
    Paint(canvas, *small);
    return small;
}

}  // namespace

uint32_t NewCardTexture(int width, int height) {
    // Some that are lost never run out of errors.
    for (int old = 0; old < 8 && glGetError() != GL_NO_ERROR;) ++old;
    GLuint name = 0;
    glGenTextures(1, &name);
    glBindTexture(GL_TEXTURE_2D, name);
    for (GLenum way : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T}) glTexParameteri(GL_TEXTURE_2D, way, GL_CLAMP_TO_EDGE);
    for (GLenum way : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER}) glTexParameteri(GL_TEXTURE_2D, way, GL_LINEAR);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA, width, height, 0, GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
    if (glGetError() == GL_NO_ERROR) return name;
    glDeleteTextures(1, &name);
    return 0;
}

CardPictures::CardPictures() {
    glGetIntegerv(GL_MAX_TEXTURE_SIZE, &largest);
}

template <class Condition>
void CardPictures::Forget(Condition over) {
    std::erase_if(entries, [&](const auto& known) {
        const Entry& entry = known.second;
        if (!over(entry)) return false;
        sheets[entry.place.sheet].living -= entry.pixels;
        sheets[entry.place.sheet].gone += entry.pixels;
        return true;
    });
    for (Sheet& sheet : sheets)
        if (sheet.name && sheet.living == 0) {
            glDeleteTextures(1, &sheet.name);
            sheet = {};
        }
}

void CardPictures::Tidy(size_t calls) {
    constexpr int64_t much = int64_t(sheetSide) * sheetSide;
    if (++frame % often != 0 && taken < much) return;
    taken = 0;
    Forget([](const Entry& entry) { return !entry.picture; });
    // Where half of a sheet lies waste, the rest moves: it's sent again when it is drawn.
    Forget([this](const Entry& entry) {
        const Sheet& sheet = sheets[entry.place.sheet];
        return sheet.gone * 2 > int64_t(sheet.width) * sheet.height;
    });
    constexpr size_t many = 32;
    if (calls > many) Gather();
}

/// What a battle shows has come to several sheets, among what the city has left there. On one of its own, it takes few calls.
void CardPictures::Gather() {
    auto shown = [this](const Entry& entry) { return sheets[entry.place.sheet].shared && frame - entry.shown < often / 2; };
    int64_t pixels = 0, side = std::min(sheetSide, largest);
    std::set<size_t> on;
    std::vector<const Texture*> all;
    for (const auto& [texture, entry] : entries) {
        if (!shown(entry)) continue;
        pixels += entry.pixels;
        on.insert(entry.place.sheet);
        all.push_back(texture);
    }
    if (on.size() < 2 || pixels * 5 > side * side * 3) return;
    for (Sheet& sheet : sheets) {
        sheet.rows = Rows();
        sheet.gone = int64_t(sheet.width) * sheet.height - sheet.living;  // no newcomer gets it
    }
    Forget(shown);
    std::ranges::sort(all, std::greater(), &Texture::Height);  // rows of one height waste little
    for (const Texture* texture : all) Find(*texture);
}

void CardPictures::Clear() {
    entries.clear();
    for (const Sheet& sheet : sheets) glDeleteTextures(1, &sheet.name);
    sheets.clear();
}

const CardPictures::Place* CardPictures::Find(const Texture& picture) {
    auto known = entries.find(&picture);
    Entry* entry = known != entries.end() ? &known->second : nullptr;
    if (entry && entry->picture.Get() != &picture) {  // another one stood at this address
        Forget([](const Entry& entry) { return !entry.picture; });
        entry = nullptr;
    }
    if (!entry || entry->version != picture.Version()) entry = Send(picture, entry);
    if (!entry) return nullptr;
    entry->shown = frame;
    return &entry->place;
}

CardPictures::Entry* CardPictures::Send(const Texture& picture, Entry* entry) {
    float scale = std::min(1.f, static_cast<float>(largest) / static_cast<float>(std::max(picture.Width(), picture.Height())));
    Ref<Texture> shrunk = scale < 1 ? Shrunk(picture, scale) : nullptr;
    const Texture& sent = shrunk ? *shrunk : picture;
    if (!entry) {
        auto place = PlaceFor(sent.Width(), sent.Height());
        if (!place) return nullptr;
        place->scale = scale;
        int64_t pixels = int64_t(sent.Width()) * sent.Height();
        sheets[place->sheet].living += pixels;
        taken += pixels;
        entry = &entries.insert_or_assign(&picture, Entry{&picture, 0, pixels, *place, frame}).first->second;
    }
    entry->version = picture.Version();
    glBindTexture(GL_TEXTURE_2D, sheets[entry->place.sheet].name);
    // The card takes our order of channels for its own; the window's last step puts it right.
    glTexSubImage2D(GL_TEXTURE_2D, 0, static_cast<int>(entry->place.x), static_cast<int>(entry->place.y), sent.Width(), sent.Height(),
                    GL_RGBA, GL_UNSIGNED_BYTE, sent.Pixels());
    return entry;
}

std::optional<CardPictures::Place> CardPictures::PlaceFor(int width, int height) {
    if (width > smallSide || height > smallSide) {
        auto sheet = NewSheet(width, height, false);
        return sheet ? std::optional(Place{*sheet, 0, 0, 1}) : std::nullopt;
    }
    if (auto place = PlaceAmongOthers(width, height)) return place;
    int side = std::min(sheetSide, largest);
    return NewSheet(side, side, true) ? PlaceAmongOthers(width, height) : std::nullopt;
}

std::optional<CardPictures::Place> CardPictures::PlaceAmongOthers(int width, int height) {
    for (size_t i = 0; i < sheets.size(); ++i)
        if (auto place = sheets[i].rows.Place(width, height))
            return Place{i, static_cast<float>(place->first), static_cast<float>(place->second), 1};
    return std::nullopt;
}

std::optional<size_t> CardPictures::NewSheet(int width, int height, bool shared) {
    uint32_t name = NewCardTexture(width, height);
    if (!name) return std::nullopt;
    auto free = std::ranges::find(sheets, 0u, &Sheet::name);
    if (free == sheets.end()) free = sheets.insert(free, Sheet());
    *free = {name, width, height, shared, shared ? Rows(width, height) : Rows()};
    return free - sheets.begin();
}

}  // namespace Orvane
