#pragma once

#include <functional>
#include <string>

#include "ui/smart_res_window.h"

namespace Orvane {

struct GuideTarget;

/// Base of what points at something on the screen: a marker stays on it wherever it moves, the rest darkens, and an effect may
/// play there. The layout's children for it: "touch", the marker; "touch2", in its place until the thing has come to rest;
/// "shade", a Spotlight; "lit", over the place; "effect". Whatever it waits for, after a while it shows itself without.
class GuideOverlay : public EnforceWindow {
public:
    GuideOverlay() { isProtectWindow = true; }

protected:
    /// The thing, as long as it can be seen.
    using Find = std::function<Object*()>;
    static Find FindIn(const GuideTarget& target);

    void PointAt(Find thing, const std::string& effect);
    Object* Thing() const { return find ? find() : nullptr; }
    /// The thing is still to come, or comes in: a tap now would miss it.
    bool Waits() const;
    /// The marker stands there now, at the lit place.
    virtual void OnPlaced(const Rect&) {}
    void Update() override;
    void OnHide() override;

private:
    void Place(const Rect& thing, Vec2 point);
    void Light(const Rect& lit);

    Find find;
    float waited = 0;  ///< seconds without the thing
};

}  // namespace Orvane
