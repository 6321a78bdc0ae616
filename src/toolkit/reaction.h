#pragma once

#include <functional>
#include <string_view>

#include "toolkit/object.h"

namespace Orvane {

/// What runs because a widget was tapped, changed, shows a row or has ended a transition.
struct Reaction {
    Object& widget;
    std::string_view name;   ///< "Click", "ClickItem", "Draw"; with a controller or a transition "tab.Changed", "open.End"
    Object* item = nullptr;  ///< of a list
    int index = -1;          ///< of the row that is drawn

    /// Gets each of them and makes the call, or does something else.
    static inline std::function<void(const Reaction& reaction, const std::function<void()>& run)> around;

    template <class F>
    void Run(F&& run) const {
        Ref<Object> keep = &widget;
        around ? around(*this, [&run] { run(); }) : run();
    }
};

}  // namespace Orvane
