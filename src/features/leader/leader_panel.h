#pragma once

#include "data/hero/units.h"
#include "toolkit/component.h"

namespace Orvane {

class LeaderDevelopWindow;

/// A part of the leaders' page. It owns its piece of the layout and shows whoever leads.
class LeaderPanel {
public:
    LeaderPanel(LeaderDevelopWindow& page, Ref<Component> pane) : page(page), pane(std::move(pane)) {}
    virtual ~LeaderPanel() = default;
    virtual void Show(const LeaderHero& leader) = 0;
    /// Another tab or another page comes; what was begun here is dropped.
    virtual void Leave() {}

protected:
    template <class T = Object>
    Ref<T> Get(std::string_view path) const {
        return pane->Get<T>(path);
    }

    LeaderDevelopWindow& page;
    const Ref<Component> pane;
};

}  // namespace Orvane
