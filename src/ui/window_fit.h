#pragma once

namespace Orvane {

class Component;

/// Fits what was designed for 1280 x 720 to the real screen.
class WindowFit {
public:
    /// The content fills the screen, and the designed panel stands in its middle. Its children follow the rule in the second
    /// part of their name ("bg_FullScreen", "menu_ToSide").
    static void SetWinContentScaler(Component* contentPane, Component* curOpContentPane);
    /// "x_FullScreen" fills the screen; "x_OnlyScreenWidth" gives the members of a group the screen's width; the groups
    /// "x_ToSide", "x_ToBottomOrTop" and "x_ToScreenHeight" go to the nearest edges or take the screen's height.
    static void CheckScreenWidth(Component& panel);
};

}  // namespace Orvane
