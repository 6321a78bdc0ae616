/*
 * Turns link tags in a text into underlined words and remembers which characters lead to which
 * address. `SetText` rewrites the markup and fills `links`; `LinkAt` finds the link at a point,
 * which `HitTest` uses to take touches on links only and `OnTap` to open the address.
 */
#include "toolkit/link_text.h"

#include <cmath>

#include "platform/device.h"

namespace Orvane {

std::function<bool(const std::string& address)> LinkText::open = Device::OpenUrl;

void LinkText::SetText(const std::string& newText) {
    links.clear();
    std::string shown;
    bool inside = false;
    // Counts the characters as laid out so far, without the markup, since `LinkAt` compares with
    // places in the layout.
    auto characters = [&] {
        TextLayout layout;
        layout.Set(shown, Style(), true, 0);
        return layout.CharacterCount();
    };
    for (std::string_view rest = newText; !rest.empty();) {
        char close = rest[0] == '[' ? ']' : '>';
        size_t end = rest[0] == '[' || rest[0] == '<' ? rest.find(close) : rest.npos;
        std::string_view tag = end == rest.npos ? "" : rest.substr(1, end - 1);
        if (tag.starts_with("url=") || tag.starts_with("a href=")) {
            std::string address(tag.substr(tag.find('=') + 1));
            std::erase_if(address, [](char c) { return c == '\'' || c == '"'; });
            // For any other address the tag is dropped and its words stay plain; the closing tag
            // then finds `inside` false.
            if (Device::IsWebAddress(address)) {
                // The open end makes a link that is never closed reach to the end of the text.
                links.push_back({characters(), SIZE_MAX, address});
                shown += "[u]";
                inside = true;
            }
        } else if (tag == "/url" || tag == "/a") {
            if (inside) links.back().to = characters(), shown += "[/u]";
            inside = false;
        } else {
            // What others have written stands behind a mark, and is never a tag.
            size_t taken = rest[0] == '\1' && rest.size() > 1 ? 2 : 1;
            shown += rest.substr(0, taken);
            rest.remove_prefix(taken);
            continue;
        }
        rest.remove_prefix(end + 1);
    }
    TextField::SetText(shown);
}

const LinkText::Link* LinkText::LinkAt(Vec2 point) const {
    if (links.empty() || !Area().Contains(point)) return nullptr;
    size_t at = Layout().CharacterAt(point, Area(), align, vertical);
    constexpr float finger = 16;
    // With a font size of 20, a tap may be up to 36 to the side of the character found.
    if (std::abs(Layout().PlaceOf(at, Area(), align, vertical).x - point.x) > finger + static_cast<float>(FontSize())) return nullptr;
    for (const Link& link : links)
        if (at >= link.from && at <= link.to) return &link;
    return nullptr;
}

Object* LinkText::HitTest(Vec2 point) {
    if (!LinkAt(point)) return nullptr;
    On(UIEvent::Click).Add({this, &LinkText::OnTap});
    return this;
}

void LinkText::OnTap(EventContext& context) {
    // Opens a copy of the address, as a handler that sets a new text clears `links`.
    if (const Link* link = LinkAt(RootToLocal(context.position))) open(std::string(link->address));
}

}  // namespace Orvane
