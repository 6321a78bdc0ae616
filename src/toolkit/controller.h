#pragma once

#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "toolkit/event.h"

namespace Orvane {

class Component;

/// A component's state, as one of several pages. A change moves all that depends on it at once, then tells its handlers.
class Controller final : public RefCounted {
public:
    Controller(std::string name, std::vector<std::string> pages) : name(std::move(name)), pages(std::move(pages)) {}

    const std::string name;

    /// -1 is no page.
    int Index() const { return index; }
    /// The same index again does nothing; one beyond the pages keeps the page.
    void SetIndex(int newIndex);
    /// Without telling the handlers.
    void SetIndexSilently(int newIndex);
    std::string Page() const;
    void SetPage(std::string_view page);
    bool HasPage(std::string_view page) const { return IndexOf(page) >= 0; }
    int IndexOf(std::string_view page) const;
    int PageCount() const { return static_cast<int>(pages.size()); }
    std::string PageName(int page) const;

    template <class... Handler>
    void OnChanged(Handler... handler) {
        changed.Add(EventCallback(handler...));
    }
    Listeners& Changed() { return changed; }

private:
    friend class Component;
    bool Accept(int newIndex);
    void ReportUnknown(const std::string& page);

    std::vector<std::string> pages;
    int index = 0;
    Component* owner = nullptr;
    Listeners changed;
    std::set<std::string> reported;  ///< pages that were asked for and don't exist
};

}  // namespace Orvane
