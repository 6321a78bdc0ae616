/*
 * Turns the screen into text, so that a test can tell whether two moments look alike. AddToLook
 * walks down from the root and writes a line for each visible thing, LookAtScreen starts that
 * walk, and LongLook takes four such looks over about a second, to be set against those of a later
 * LongLook. What moves by itself in the earlier one is judged by whether it still moves, not by
 * where it is.
 */
#pragma once

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <map>
#include <string>
#include <vector>

#include "engine/event_system.h"
#include "platform/frame_loop.h"
#include "support/player.h"
#include "toolkit/graph.h"
#include "toolkit/image.h"
#include "toolkit/list.h"
#include "toolkit/stage.h"

namespace Orvane {

/// What a player sees: a line for each thing on the screen, by its way through the layout.
using Look = std::map<std::string, std::string>;

inline void AddToLook(Look& look, const Object& thing, const std::string& way) {
    // Ends the walk here, so what lies below a hidden or faded thing gets no line either.
    if (!thing.Shown() || thing.Alpha() < 0.01f) return;
    std::string line = fmt::format("{:.0f},{:.0f}", thing.X(), thing.Y());
    if (thing.Alpha() < 0.99f) line += fmt::format(" alpha {:.1f}", thing.Alpha());
    if (thing.Grayed()) line += " gray";
    if (std::string text = thing.Text(); !text.empty()) line += " \"" + text + "\"";
    if (auto* image = dynamic_cast<const Image*>(&thing)) {
        const Ref<Texture>& picture = image->GetTexture();
        line += !picture              ? " no picture"
                : !picture->IsAlive() ? " lost picture"
                                      : fmt::format(" {}x{}", picture->Width(), picture->Height());
        line += " " + image->Icon();
    }
    if (auto* graph = dynamic_cast<const Graph*>(&thing); graph && !graph->IsEmpty()) line += " figure";
    auto* component = dynamic_cast<const Component*>(&thing);
    if (!component) {
        look[way] = line;
        return;
    }
    const auto& children = component->Children();
    for (const auto& controller : component->Controllers()) line += " " + controller->name + "=" + controller->Page();
    if (ScrollPane* pane = component->Scroll()) line += fmt::format(" at {:.0f},{:.0f}", pane->Position().x, pane->Position().y);
    look[way] = line;
    auto* list = dynamic_cast<const List*>(component);
    std::map<std::string, int> namesakes;
    for (size_t i = 0; i < children.size(); ++i) {
        // A list's children go by the item they stand for, not by their place among the children,
        // so that lines of the same item are compared.
        std::string name = list ? std::to_string(list->ChildIndexToItemIndex(static_cast<int>(i))) : children[i]->name;
        // Namesakes would overwrite each other's line in the map: the first "icon" keeps its name,
        // the second becomes "icon#2", the third "icon#3".
        if (int earlier = namesakes[name]++) name += "#" + std::to_string(earlier + 1);
        AddToLook(look, *children[i], way + "/" + name);
    }
}

inline Look LookAtScreen() {
    Look look;
    AddToLook(look, *Stage::Root(), "");
    return look;
}

/// While it is held, the server's time stands, so that no count-down goes on between two looks.
[[nodiscard]] inline FrameLoop::Seat StopTime(int64_t now) {
    return FrameLoop::Join(FramePhase::Regular, -1001, [now] { EventSystem::SetServerTime(now * 1000 + 50); });
}

/// A second's look tells what moves by itself.
class LongLook {
public:
    explicit LongLook(Player& player) {
        // One would meet what swings in the same place again.
        for (float pause : {0.f, 0.17f, 0.3f, 0.53f}) {
            player.Wait(pause);
            looks.push_back(LookAtScreen());
        }
    }

    std::vector<std::string> Differences(const LongLook& later) const {
        // Only the ways matter here, those of both last looks together; the lines are looked up
        // again below.
        Look all = looks.back();
        all.insert(later.looks.back().begin(), later.looks.back().end());
        std::vector<std::string> differences;
        for (const auto& [way, ignored] : all) {
            const bool moved = Moves(way);
            const std::string before = Line(looks.back(), way), now = Line(later.looks.back(), way);
            // For what moved before, only standing still is a difference. What stood still must
            // end with the same line: "10,20" and then "10,24" is told as "10,20 -> 10,24".
            if (moved ? later.Moves(way) : before == now) continue;
            differences.push_back(way + (moved ? " stands still at " : ": " + before + " -> ") + now);
        }
        return differences;
    }

private:
    static std::string Line(const Look& look, const std::string& way) {
        auto found = look.find(way);
        // Absence counts as a line of its own, so what comes or goes between the four looks counts
        // as moving.
        return found == look.end() ? "nothing" : found->second;
    }
    bool Moves(const std::string& way) const {
        return std::ranges::any_of(looks, [&](const Look& look) { return Line(look, way) != Line(looks.front(), way); });
    }

    std::vector<Look> looks;
};

}  // namespace Orvane
