/*
 * Holds which page of a component is current and passes each accepted change on. Accept stores the
 * index and lets the owner adjust its children; SetIndex then calls the handlers, while
 * SetIndexSilently stops before that.
 */
#include "toolkit/controller.h"

#include <algorithm>

#include "platform/log.h"
#include "toolkit/component.h"
#include "toolkit/reaction.h"

namespace Orvane {

bool Controller::Accept(int newIndex) {
    if (newIndex == index) return false;
    // The range runs from -1, for no page, to the last page: with three pages 2 is taken and 3 is
    // refused.
    if (newIndex >= PageCount() || newIndex < -1) {
        ReportUnknown(std::to_string(newIndex));
        return false;
    }
    // Stored before the owner is told, as the children's PageChanged reads it back through Index.
    index = newIndex;
    if (owner) owner->ControllerChanged(*this);
    return true;
}

void Controller::SetIndex(int newIndex) {
    // A handler may drop the last reference to this controller while its list is being called.
    Ref<Controller> keep = this;
    if (!Accept(newIndex)) return;
    EventContext context{UIEvent::Changed, owner, owner, nullptr, {}};
    if (changed.Empty()) return;
    if (owner) Reaction{*owner, name + ".Changed"}.Run([&] { changed.Call(context); });
    else changed.Call(context);
}

void Controller::SetIndexSilently(int newIndex) {
    Accept(newIndex);
}

std::string Controller::Page() const {
    return PageName(index);
}

std::string Controller::PageName(int page) const {
    return page >= 0 && page < PageCount() ? pages[static_cast<size_t>(page)] : std::string();
}

int Controller::IndexOf(std::string_view page) const {
    auto found = std::ranges::find(pages, page);
    return found == pages.end() ? -1 : static_cast<int>(found - pages.begin());
}

void Controller::SetPage(std::string_view page) {
    int wanted = IndexOf(page);
    wanted < 0 ? ReportUnknown(std::string(page)) : SetIndex(wanted);
}

void Controller::ReportUnknown(const std::string& page) {
    // One that the layout lacks as a whole has been reported already.
    if (owner && reported.insert(page).second) LogSystem::Warn("the controller {0} of {1} has no page {2}", name, owner->ItemName(), page);
}

}  // namespace Orvane
