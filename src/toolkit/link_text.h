#pragma once

#include <functional>
#include <vector>

#include "toolkit/text_field.h"

namespace Orvane {

/// A text with markup in which "[url=https://...]words[/url]" and "<a href='https://...'>words</a>" lead to the web. Other
/// addresses than web pages are words like all others.
class LinkText final : public TextField {
public:
    LinkText() { SetMarkup(true); }
    void SetText(const std::string& newText) override;
    Object* HitTest(Vec2 point) override;

    static std::function<bool(const std::string& address)> open;

private:
    struct Link {
        size_t from, to;  ///< characters
        std::string address;
    };
    const Link* LinkAt(Vec2 point) const;
    void OnTap(EventContext& context);

    std::vector<Link> links;
};

}  // namespace Orvane
