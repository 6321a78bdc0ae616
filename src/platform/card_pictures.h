#pragma once

#include <cstdint>
#include <unordered_map>
#include <vector>

#include "platform/rows.h"
#include "platform/texture.h"

namespace Orvane {

/// An empty one on the card. 0 when there is no room for it.
uint32_t NewCardTexture(int width, int height);

/// The pictures that the card holds. Each is sent when it is first drawn and when it has changed, and leaves with its texture.
/// Small ones share sheets, so that what lies side by side on the screen is drawn in one call.
class CardPictures {
public:
    struct Sheet {
        uint32_t name = 0;  ///< the card's own; 0 when there is none
        int width = 0, height = 0;
        bool shared = false;
        Rows rows;
        int64_t living = 0, gone = 0;  ///< pixels of its pictures that still exist, and that nothing will use any more
    };
    struct Place {
        size_t sheet;
        float x, y;   ///< pixels of the sheet
        float scale;  ///< less than 1 for what is larger than the card can hold
    };

    CardPictures();

    /// Between frames: lets go what is no more. The last frame has taken so many calls.
    void Tidy(size_t calls);
    /// None when the card has no room left.
    const Place* Find(const Texture& picture);
    const Sheet& SheetOf(const Place& place) const { return sheets[place.sheet]; }
    /// Lets all go. What is still drawn comes again.
    void Clear();

private:
    struct Entry {
        WeakRef<const Texture> picture;
        uint32_t version;
        int64_t pixels;
        Place place;
        int shown;  ///< the frame that drew it last
    };

    Entry* Send(const Texture& picture, Entry* entry);
    std::optional<Place> PlaceFor(int width, int height);
    std::optional<Place> PlaceAmongOthers(int width, int height);
    std::optional<size_t> NewSheet(int width, int height, bool shared);
    void Gather();
    /// Forgets the pictures of which this is true.
    template <class Condition>
    void Forget(Condition over);

    std::unordered_map<const Texture*, Entry> entries;
    std::vector<Sheet> sheets;
    int largest = 0;  ///< side of what the card can hold
    int frame = 0;
    int64_t taken = 0;  ///< pixels of what has come since it was tidied up
};

}  // namespace Orvane
