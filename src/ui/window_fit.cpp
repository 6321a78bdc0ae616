/*
 * Fits windows to screens that differ from the design size. Children of a panel carry their rule
 * in their name, after the first underscore, and the code moves or resizes them accordingly.
 * Positions are set in the panel's own coordinates, so each pass first works out where the
 * screen's top left corner lies as the panel sees it; the panel must stand in its place before
 * that. SetWinContentScaler and ChangeUIFix are two separate ways in, with different rules for the
 * sides. The language functions use names in the same manner to switch controllers.
 */
#include "ui/window_fit.h"

#include <cmath>
#include <string>
#include <vector>

#include "data/localization_path.h"
#include "toolkit/controller.h"
#include "toolkit/group.h"
#include "toolkit/list.h"
#include "toolkit/stage.h"
#include "toolkit/transition.h"

namespace Orvane {
namespace {

// Gives at least one part, even for an empty name: "list_ToScreenHeight" becomes "list" and
// "ToScreenHeight", and "bg_FullScreen_y" has three parts.
std::vector<std::string> Parts(const std::string& name) {
    std::vector<std::string> parts{""};
    for (char letter : name) {
        if (letter == '_') {
            parts.emplace_back();
        } else {
            parts.back() += letter;
        }
    }
    return parts;
}

struct Fitter {
    Component& panel;
    Vec2 screen;  ///< the root's size
    Vec2 corner;  ///< the screen's top left, as the panel sees it

    // A group is filled member by member. keepY, set by a third part in the name, leaves the
    // height on screen where the design put it.
    void FullScreen(Object& child, bool keepY) {
        auto fill = [&](Object& object) {
            object.SetSize(screen.x, screen.y);
            object.SetPosition(corner.x, keepY ? object.Y() : corner.y);
        };
        if (auto* group = dynamic_cast<Group*>(&child)) {
            for (const auto& member : group->Members())
                if (Object* object = member.Get()) fill(*object);
        } else {
            fill(child);
        }
    }

    void OnlyScreenWidth(Object& child) {
        auto* group = dynamic_cast<Group*>(&child);
        for (const auto& member : panel.Children())
            if (member->GetGroup() == group) member->SetWidth(screen.x);
        child.SetX(corner.x);
    }

    void ToSide(Group& group) {
        // Measured before the group moves, so the second test still sees the old place. With a
        // panel 1280 wide, a screen 1600 wide and corner.x at -160, a group 200 wide at 1000 has
        // its middle at 1100, beyond 640, and goes to 1240. A middle exactly on the panel's centre
        // leaves x unchanged.
        float middle = group.X() + group.Width() / 2;
        if (middle > panel.Width() / 2) group.SetX(corner.x + screen.x - group.Width());
        if (middle < panel.Width() / 2) group.SetX(corner.x);
        ToBottomOrTop(group);
    }

    void ToBottomOrTop(Group& group) {
        float middle = group.Y() + group.Height() / 2;
        if (middle > panel.Height() / 2) group.SetY(corner.y + screen.y - group.Height());
        if (middle < panel.Height() / 2) group.SetY(corner.y);
    }

    void ToScreenHeight(Group& group, const std::string& target) {
        // The marker "list_pos" tells how far below the screen's top "list" begins; without it
        // that is 0.
        Object* marker = panel.GetChild(target + "_pos");
        float top = marker ? marker->Y() : 0;
        if (auto* list = dynamic_cast<List*>(panel.GetChild(target))) {
            // An item is borrowed from the pool just to learn its height and goes straight back,
            // so the list's content stays as it was. On a screen 900 high with items of 120 the
            // list becomes 780 high.
            Ref<Component> item = list->AddItemFromPool();
            float height = item ? item->Height() : 0;
            if (item) list->RemoveChildToPool(item.Get());
            list->SetHeight(screen.y - height);
            list->SetY(corner.y + top);
        } else {
            // With the marker at 100 and a screen 900 high, the group becomes 750 high.
            group.SetHeight(screen.y - 1.5f * top);
            group.SetY(corner.y + top);
        }
        // Once: the panel's animations pass through the new place from now on.
        if (group.data.has_value()) return;
        // The mark lives in the group's data, so that fitting the panel again doesn't shift the
        // key frames a second time. Code that puts its own value there before the first fit
        // prevents the shift.
        group.data = true;
        for (const auto& transition : panel.Transitions()) transition->ShiftKeyFrames(&group, {0, corner.y});
    }
};

}  // namespace

void WindowFit::SetWinContentScaler(Component* contentPane, Component* panel) {
    Component* root = Stage::Root();
    if (!contentPane || !root) return;
    // When the pane is itself the panel, it must keep its size and is only placed below.
    if (contentPane != panel) contentPane->MakeFullScreen();
    if (!panel) return;
    // Centres a panel of the design size. x is cut to whole units: a root 101 wider than the
    // design gives 50, not 50.5. The children are fitted afterwards, since their corner depends on
    // this position.
    panel->SetPosition(std::trunc((root->Width() - Stage::designWidth) * 0.5f), (root->Height() - Stage::designHeight) * 0.5f);
    CheckScreenWidth(*panel);
}

void WindowFit::CheckScreenWidth(Component& panel) {
    Component* root = Stage::Root();
    if (!root) return;
    // Where the panel will stand, also while it still grows into its place.
    Vec2 corner;
    // Adds up the positions on the way to the root: a panel at (100, 20) in a pane at (0, 0) sees
    // the screen's corner at (-100, -20).
    for (const Object* part = &panel; part && part != root; part = part->Parent()) corner = corner - part->TopLeft();
    Fitter fitter{panel, root->Size(), corner};
    for (const auto& child : std::vector(panel.Children())) {
        auto parts = Parts(child->name);
        // A name without an underscore carries no rule, and the child stays as designed.
        if (parts.size() < 2) continue;
        auto* group = dynamic_cast<Group*>(child.Get());
        if (parts[1] == "FullScreen") fitter.FullScreen(*child, parts.size() > 2);
        if (parts[1] == "OnlyScreenWidth") fitter.OnlyScreenWidth(*child);
        // The remaining rules apply to groups; a single object with such a name is left alone.
        if (!group) continue;
        if (parts[1] == "ToSide") fitter.ToSide(*group);
        if (parts[1] == "ToBottomOrTop") fitter.ToBottomOrTop(*group);
        if (parts[1] == "ToScreenHeight") fitter.ToScreenHeight(*group, parts[0]);
    }
}

namespace {

/// Where the root's top left lies, as the panel sees it.
Vec2 CornerOf(const Component& panel) {
    // Takes the root's origin back through the whole transform, so scaling counts too, unlike the
    // sum of positions in CheckScreenWidth.
    return panel.ToRootTransform().Inverse() * Vec2{};
}

/// All children whose name has this second part.
template <class Act>
void EachRule(Component& panel, const char* rule, Act act) {
    for (const auto& child : std::vector(panel.Children()))
        if (auto parts = Parts(child->name); parts.size() > 1 && parts[1] == rule) act(*child);
}

/// A group stands for its members.
template <class Act>
void EachMember(Object& child, Act act) {
    auto* group = dynamic_cast<Group*>(&child);
    if (!group) return act(child);
    for (const auto& member : std::vector(group->Members()))
        if (Object* object = member.Get()) act(*object);
}

}  // namespace

void WindowFit::ChangeUIFix(Component& panel) {
    Component* root = Stage::Root();
    if (!root) return;
    // The inverse of the stage's zoom: a zoom of 2 gives 0.5.
    curFixRate = 1 / Stage::Instance()->Zoom();
    panel.SetPosition(std::trunc((root->Width() - panel.Width()) * 0.5f), 0);
    panel.AddRelation(Keep::Center);
    panel.AddRelation(Keep::Middle);
    CheckFixFullScreen(panel);
    // Has to come after the panel has been placed, as the corner is relative to it.
    Vec2 corner = CornerOf(panel);
    EachRule(panel, "OnlyScreenWidth", [&](Object& child) { child.SetX(corner.x); });
    EachRule(panel, "ToSide", [&](Object& child) {
        if (!dynamic_cast<Group*>(&child)) return;
        // The side decides the height as well: a group on the right goes to the bottom right
        // corner, one on the left to the top left. Its left edge is what is tested, not its
        // middle.
        bool right = child.X() > root->Width() / 2;
        child.SetPosition(right ? corner.x + root->Width() - child.Width() : corner.x,
                          right ? corner.y + root->Height() - child.Height() : corner.y);
    });
    CheckFullScreen(panel);
}

void WindowFit::CheckFullScreen(Component& panel) {
    Vec2 corner = CornerOf(panel);
    EachRule(panel, "FullScreen", [&](Object& child) {
        // Sets x alone and passes over groups; CheckFixFullScreen is the one that resizes and
        // reaches a group's members.
        if (!dynamic_cast<Group*>(&child)) child.SetX(corner.x);
    });
}

void WindowFit::CheckFixFullScreen(Component& panel) {
    Vec2 corner = CornerOf(panel);
    EachRule(panel, "FullScreen", [&](Object& child) {
        EachMember(child, [&](Object& object) {
            object.MakeFullScreen();
            // Comes after MakeFullScreen so that this x is the one that stays.
            object.SetX(corner.x);
        });
    });
}

void WindowFit::CheckFixToSideScreen(Component& panel) {
    Component* root = Stage::Root();
    if (!root) return;
    Vec2 corner = CornerOf(panel);
    EachRule(panel, "ToSide", [&](Object& child) {
        float middle = child.X() + child.Width() / 2;
        // A group exactly in the middle belongs to neither side and stays. The others go to the
        // top of the screen on their side, whereas ChangeUIFix sends right-hand groups to the
        // bottom.
        if (!dynamic_cast<Group*>(&child) || middle == panel.Width() / 2) return;
        child.SetPosition(middle > panel.Width() / 2 ? corner.x + root->Width() - child.Width() : corner.x, corner.y);
    });
}

bool WindowFit::IsSafeArea() {
    Stage* stage = Stage::Instance();
    if (!stage) return false;
    // Compares exact sizes, width first: 2436 by 1125 matches, 1125 by 2436 doesn't. Without a
    // stage the answer is false.
    for (auto [width, height] : {std::pair(2436, 1125), {2688, 1242}, {1792, 828}})
        if (stage->GetScreen().Width() == width && stage->GetScreen().Height() == height) return true;
    return false;
}

void WindowFit::ChangeLanguageType(Component* contentPane, Component* curOpContentPane) {
    for (Component* pane : {contentPane, curOpContentPane})
        if (pane)
            if (auto language = pane->FindController("languageType")) language->SetPage(LocalizationPath::GetLocalizationType());
    // Both panes get their own controller switched, but the search through the children starts in
    // one: the inner pane if there is one, otherwise the content pane.
    Component* inner = curOpContentPane ? curOpContentPane : contentPane;
    if (inner) RecursionCheckLanguage(*inner);
}

void WindowFit::RecursionCheckLanguage(Component& root) {
    for (const auto& child : std::vector(root.Children())) {
        auto parts = Parts(child->name);
        if (parts.size() < 2 || child->name.find("LanguageType") == std::string::npos) continue;
        // The child is just a marker: "title_LanguageType" stands for its sibling "title", whose
        // controller is switched. The search goes deeper only through parts marked this way, so a
        // marker inside an unmarked part isn't reached.
        auto* part = dynamic_cast<Component*>(root.GetChild(parts[0]));
        if (!part) continue;
        if (auto language = part->FindController("languageType")) language->SetPage(LocalizationPath::GetLocalizationType());
        RecursionCheckLanguage(*part);
    }
}

}  // namespace Orvane
