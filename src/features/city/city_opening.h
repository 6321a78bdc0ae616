#pragma once

#include "platform/routine.h"
#include "platform/tween.h"
#include "toolkit/component.h"
#include "ui/tilted_look.h"

namespace Orvane {

class Town;

/// The first sight of the city after the start: its gate opens, the player comes nearer, and the names of all places turn
/// into view. Nothing can be tapped meanwhile. However it ends, with it the city stands there and takes taps.
class CityOpening {
public:
    CityOpening(Component& pane, Town& town);
    ~CityOpening();
    CityOpening(const CityOpening&) = delete;
    CityOpening& operator=(const CityOpening&) = delete;

    bool IsOver() const { return over; }

private:
    Routine Play();
    void OpenGate();

    Ref<Component> pane;
    Town& town;
    TiltedLook look;
    Ref<Tween> coming;
    Routines routines;
    bool over = false;
};

}  // namespace Orvane
