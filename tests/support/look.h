#pragma once

#include <fmt/format.h>

#include <cmath>
#include <map>
#include <string>
#include <vector>

#include "toolkit/graph.h"
#include "toolkit/image.h"
#include "toolkit/list.h"
#include "toolkit/stage.h"

namespace Orvane {

/// What a player sees: a line for each thing on the screen, by its way through the layout.
using Look = std::map<std::string, std::string>;

inline void AddToLook(Look& look, const Object& thing, const std::string& way) {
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
        std::string name = list ? std::to_string(list->ChildIndexToItemIndex(static_cast<int>(i))) : children[i]->name;
        if (int earlier = namesakes[name]++) name += "#" + std::to_string(earlier + 1);
        AddToLook(look, *children[i], way + "/" + name);
    }
}

inline Look LookAtScreen() {
    Look look;
    AddToLook(look, *Stage::Root(), "");
    return look;
}

/// Two looks a second apart tell what moves by itself.
struct LongLook {
    Look first, second;

    std::vector<std::string> Differences(const LongLook& later) const {
        auto line = [](const Look& look, const std::string& way) {
            auto found = look.find(way);
            return found == look.end() ? "nothing" : found->second;
        };
        Look all = second;
        all.insert(later.second.begin(), later.second.end());
        std::vector<std::string> differences;
        for (const auto& [way, ignored] : all) {
            bool moved = line(first, way) != line(second, way), moves = line(later.first, way) != line(later.second, way);
            if (moved ? moves : line(second, way) == line(later.second, way)) continue;
            differences.push_back(way + (moved ? " stands still at " : ": " + line(second, way) + " -> ") + line(later.second, way));
        }
        return differences;
    }
};

}  // namespace Orvane
