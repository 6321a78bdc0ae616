/*
 * Routes the making of components and the reactions of widgets through Hooks, under names that
 * scripts can refer to. LetScriptsRepairWidgets installs two global callbacks in the toolkit;
 * while no hooks are active they run the original code directly, without building a name.
 */
#include "ui/widget_repairs.h"

#include "engine/hooks.h"
#include "toolkit/package.h"
#include "toolkit/reaction.h"
#include "toolkit/stage.h"
#include "toolkit/window.h"

namespace Orvane {
namespace {

std::string NameOf(const Object& object) {
    // An unnamed object goes by its type's name.
    return object.name.empty() ? Hooks::NameOf(typeid(object)) : object.name;
}

/// The window and the named parts on the way to the widget; rows of a list have none of their own.
std::string NameOf(const Reaction& reaction) {
    std::string path;
    const Object* part = &reaction.widget;
    for (; part->Parent() && part->Parent() != Stage::Root() && !dynamic_cast<const Window*>(part); part = part->Parent()) {
        auto* above = dynamic_cast<const Window*>(part->Parent());
        // Climbing from the widget, each name goes in front: "/btnTake", then "/letters/btnTake".
        // The window's content pane is left out, as the window's code doesn't name it either.
        if (!part->name.empty() && !(above && above->ContentPane() == part)) path = "/" + part->name + path;
    }
    return NameOf(*part) + path + "." + std::string(reaction.name);
}

}  // namespace

void LetScriptsRepairWidgets() {
    Package::construct = [](Component& made, const std::function<void()>& finish) {
        Hooks::Active() ? Hooks::RunFor(&made, Hooks::NameOf(typeid(made)) + ".OnConstruct", finish) : finish();
    };
    Reaction::around = [](const Reaction& reaction, const std::function<void()>& run) {
        if (!Hooks::Active()) return run();
        Hooks::RunFor(
            &reaction.widget, NameOf(reaction), [&run](const Ref<Object>&, int) { run(); }, Ref<Object>(reaction.item), reaction.index);
    };
}

}  // namespace Orvane
