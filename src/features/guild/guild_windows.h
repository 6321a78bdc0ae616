#pragma once

#include "toolkit/component.h"
#include "ui/smart_res_window.h"

namespace Orvane {

class UIManager;

void RegisterGuildWindows(UIManager& ui);

/// The guild's tab: the player's own one, or all that he may join.
class GuildPages {
public:
    GuildPages(SmartResWindow& frame, Ref<Component> pane) : frame(frame), pane(std::move(pane)) {}
    /// With what the server says now.
    void Prepare();
    void Show();
    void Hide();

private:
    void Open(bool mine);

    SmartResWindow& frame;
    Ref<Component> pane;
    EventScope events;
};

}  // namespace Orvane
