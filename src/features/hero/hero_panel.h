#pragma once

#include <functional>

#include "data/hero/units.h"
#include "toolkit/component.h"

namespace Orvane {

class HeroDevelopWindow;

/// A page is there at once; the large picture behind it takes a moment, and then somebody lights the lamps.
void LightHall(Component& page, const std::string& picture);

/// A page that shows one hero, as its panels know it.
class HeroPage {
public:
    /// None while there is no hero.
    virtual Ref<NormalHero> Hero() const = 0;
    /// Redraws what the roster's or the bag's change touched.
    virtual void Redraw() = 0;
    /// The hero's figure, where one stands, does one of these once.
    virtual void React(const std::vector<std::string>&) {}
    virtual Object& Self() = 0;
    /// Scripts may take the place of a panel's step, as of the window's own.
    virtual void RunPanelStep(std::string_view step, const std::function<void()>& body) = 0;

protected:
    ~HeroPage() = default;
};

/// A part of such a page. It owns its piece of the layout and shows the page's hero.
class HeroPanel {
public:
    HeroPanel(HeroPage& page, Ref<Component> pane) : page(page), pane(std::move(pane)) {}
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

    HeroPage& page;
    const Ref<Component> pane;
};

/// A part of the heroes' own page only.
class DevelopPanel : public HeroPanel {
public:
    DevelopPanel(HeroDevelopWindow& frame, Ref<Component> pane);

protected:
    HeroDevelopWindow& frame;
};

}  // namespace Orvane
