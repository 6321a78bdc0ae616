#pragma once

#include "data/hero/units.h"
#include "toolkit/component.h"

namespace Orvane {

class LeaderDevelopWindow;

/// The cards of all leaders, to choose who goes first.
class LeaderChoice {
public:
    LeaderChoice(LeaderDevelopWindow& page, Ref<Component> pane);
    void Open();
    void Close();
    bool IsOpen() const;
    void SetRedDot(int leader, bool visible);

private:
    void ShowMain();
    void OnCard(EventContext& context);

    LeaderDevelopWindow& page;
    Ref<Component> pane;
};

}  // namespace Orvane
