#pragma once

#include <functional>

#include "data/hero/units.h"
#include "toolkit/component.h"

namespace Orvane {

class HeroDevelopWindow;

/// A page is there at once; the large picture behind it takes a moment, and then somebody lights the lamps.
void LightHall(Component& page, const std::string& picture);

/// A part of the hero screen. It owns its piece of the layout and shows the hero that the screen shows.
class HeroPanel {
public:
    HeroPanel(HeroDevelopWindow& frame, Ref<Component> pane) : frame(frame), pane(std::move(pane)) {}
    virtual ~HeroPanel() = default;

    virtual void Open() {}
    virtual void Close() {}
    /// The back key leads through what lies above the panel first. False when there is nothing like that.
    virtual bool Back() { return false; }
    virtual void Show(const Ref<NormalHero>& hero) = 0;

protected:
    template <class T = Object>
    Ref<T> Get(std::string_view path) const {
        return pane->Get<T>(path);
    }

    /// Scripts may replace what a tap does by this name, as those of the window's own buttons.
    void OnTap(const Ref<Object>& button, std::string_view step, std::function<void()> action);

    HeroDevelopWindow& frame;
    const Ref<Component> pane;
};

}  // namespace Orvane
