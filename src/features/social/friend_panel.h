#pragma once

#include "engine/event_system.h"
#include "toolkit/component.h"
#include "toolkit/list.h"

namespace Orvane {

/// The friends' tab: who they are, who might become one, and who asks.
class FriendPanel {
public:
    explicit FriendPanel(Ref<Component> pane);

    /// From its first page, with what the server says now.
    void Prepare();
    /// Where the player has left it.
    void Renew();
    void Show();
    void Hide() { events.Clear(); }

private:
    enum Page { Friends, Search, Applications };
    Page Shown() const;
    void Open();
    void Refresh();
    void ShowFriends();
    void ShowSearch();
    void ShowApplications();
    void ShowPoints(int64_t guid);
    void ClearSearchText();

    void OnSearch();
    void OnOthers();
    void OnRefuseAllAlways();
    void OnOperated(EventArgs* args);
    void OnFound(const char* title);
    void OnPointSent(EventArgs* args);
    void OnPointTaken(EventArgs* args);

    Ref<Component> pane;
    Ref<List> friends, found, applicants;
    double lastFound = 0;  ///< when the last list of new people came
    EventScope events;
};

}  // namespace Orvane
