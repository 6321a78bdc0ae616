#include "ui/window_fit.h"

#include <cmath>
#include <string>
#include <vector>

#include "toolkit/group.h"
#include "toolkit/list.h"
#include "toolkit/stage.h"
#include "toolkit/transition.h"

namespace Orvane {
namespace {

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
        Object* marker = panel.GetChild(target + "_pos");
        float top = marker ? marker->Y() : 0;
        if (auto* list = dynamic_cast<List*>(panel.GetChild(target))) {
            Ref<Component> item = list->AddItemFromPool();
            float height = item ? item->Height() : 0;
            if (item) list->RemoveChildToPool(item.Get());
            list->SetHeight(screen.y - height);
            list->SetY(corner.y + top);
        } else {
            group.SetHeight(screen.y - 1.5f * top);
            group.SetY(corner.y + top);
        }
        // Once: the panel's animations pass through the new place from now on.
        if (group.data.has_value()) return;
        group.data = true;
        for (const auto& transition : panel.Transitions()) transition->ShiftKeyFrames(&group, {0, corner.y});
    }
};

}  // namespace

void WindowFit::SetWinContentScaler(Component* contentPane, Component* panel) {
    Component* root = Stage::Root();
    if (!contentPane || !root) return;
    if (contentPane != panel) contentPane->MakeFullScreen();
    if (!panel) return;
    panel->SetPosition(std::trunc((root->Width() - Stage::designWidth) * 0.5f), (root->Height() - Stage::designHeight) * 0.5f);
    CheckScreenWidth(*panel);
}

void WindowFit::CheckScreenWidth(Component& panel) {
    Component* root = Stage::Root();
    if (!root) return;
    // Where the panel will stand, also while it still grows into its place.
    Vec2 corner;
    for (const Object* part = &panel; part && part != root; part = part->Parent()) corner = corner - part->TopLeft();
    Fitter fitter{panel, root->Size(), corner};
    for (const auto& child : std::vector(panel.Children())) {
        auto parts = Parts(child->name);
        if (parts.size() < 2) continue;
        auto* group = dynamic_cast<Group*>(child.Get());
        if (parts[1] == "FullScreen") fitter.FullScreen(*child, parts.size() > 2);
        if (parts[1] == "OnlyScreenWidth") fitter.OnlyScreenWidth(*child);
        if (!group) continue;
        if (parts[1] == "ToSide") fitter.ToSide(*group);
        if (parts[1] == "ToBottomOrTop") fitter.ToBottomOrTop(*group);
        if (parts[1] == "ToScreenHeight") fitter.ToScreenHeight(*group, parts[0]);
    }
}

}  // namespace Orvane
