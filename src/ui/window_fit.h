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

    // For scripts that arrange a panel themselves: other ways to fit it and its children.
    /// In the middle from left to right, at the top, its "ToSide" groups in the corners.
    static void ChangeUIFix(Component& panel);
    /// Units of the root for a pixel, as of the last ChangeUIFix.
    static inline float curFixRate = 1;
    static void CheckFullScreen(Component& panel);
    static void CheckFixFullScreen(Component& panel);
    static void CheckFixToSideScreen(Component& panel);
    /// The screen has a notch.
    static bool IsSafeArea();

    /// Shows the pages of the player's language, in all parts that have some.
    static void ChangeLanguageType(Component* contentPane, Component* curOpContentPane);
    static void RecursionCheckLanguage(Component& root);
};

}  // namespace Orvane
