#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/event_system.h"
#include "engine/hooks.h"
#include "platform/routine.h"
#include "toolkit/window.h"
#include "data/common_args.h"
#include "data/notice/notice_center.h"
#include "ui/window_pages.h"

namespace Orvane {

/// Base of every window of the game: keeps the UI packages that it took, its bus handlers and its red dots.
class SmartResWindow : public Window {
public:
    SmartResWindow();

    /// It hides what lies under it.
    virtual bool IsOpaqueFullScreen() { return false; }
    /// A window that covered it has closed.
    virtual void ShowAgain() { Show(); }
    /// What `events` takes in here stays while the window waits behind others, until it closes; what it takes in OnShown
    /// leaves whenever the window hides.
    virtual void RegisterEvent() {}
    virtual void UnRegisterEvent() {}
    /// Drops what must not outlive a battle or the window.
    virtual void DisposeData() {}

    /// The panel that was designed for 1280 x 720. It is centred, and its children follow the screen's edges by name.
    Component* curOpContentPane = nullptr;

    void AddPackage(const std::string& path);
    /// Once, however often it is asked for.
    void AddPackageToPool(const std::string& path);
    void RemovePackage(const std::string& path);

    void RegNotice(NoticeNode::Receiver callback, int type, const std::vector<int>& params = {});
    /// Shows the child "redDot" of a component while there is something to see.
    void RegNoticeDot(Component* component, int type, const std::vector<int>& params = {});
    void RegNoticeNew(Component* component, int type, const std::vector<int>& params = {});
    void ClearNotice();
    static void SetUpdateNotice() { NoticeCenter::Instance().SetUpdate(); }

    /// The usual way to appear: grows a little and settles.
    void OpenAnim();

    // The manager's part of opening and closing: the steps RegisterEvent and UnRegisterEvent, and what the first has taken.
    void StartEvents();
    void EndEvents();
    void DropEvents() { lastingEvents.Clear(); }

    void FitScreen() override;
    void OnUpdate() override;
    void Dispose() override;
    /// One step with its name; scripts may replace "LoginWindow.OnShown".
    void RunStep(std::string_view step, const std::function<void()>& body) override;
    void RunStep(std::string_view step, EventArgs* args, const std::function<void(EventArgs*)>& body);

protected:
    virtual void Update() {}
    void OnHide() override;
    /// Off the screen, and out of all lists of the manager: what disposes itself is not to be shown again.
    void Leave();

    /// Builds the content from a component of a package ("UIRes/LoginWindow", "LoginWindow"). False when there is none.
    bool Build(const std::string& packagePath, const std::string& component);
    /// A child of the content.
    template <class T = Object>
    Ref<T> Get(std::string_view path) const {
        return ContentPane() ? ContentPane()->Get<T>(path) : MakeRef<T>();
    }
    Ref<Controller> Pages(std::string_view controller) const;

    /// Wires a tap on a child to a method. The method's name lets scripts take its place.
    template <class T, class Method>
    void OnTap(std::string_view child, Method T::*method, std::string_view methodName) {
        Get<Object>(child)->SetClick(Named(method, methodName));
    }
    /// Any widget's event, wired the same way.
    template <class T, class Method>
    EventCallback Named(Method T::*method, std::string_view methodName) {
        auto* self = static_cast<T*>(this);
        return EventCallback([self, call = EventCallback(self, method), key = std::string(methodName)](EventContext& context) {
            Ref<T> keep = self;
            self->RunStep(key, [&] { call(context); });
        });
    }

    /// What the window hears; see RegisterEvent.
    EventScope events;

private:
    Routine PlayOpenAnim();

    std::vector<std::string> packList;
    std::vector<std::pair<Ref<NoticeNode>, NoticeNode::Receiver>> regList;
    Routines routines;
    EventScope lastingEvents;
};

/// How a battle ended, for the page that it was entered from.
enum class FightEndParam { WIN = 0, LOSE = 1, AGAIN = 2, NEXT = 3, EXIT = 4, ENTER_OTHERSYS = 5 };

/// A full-screen page; one is current.
class PageWindow : public SmartResWindow {
public:
    virtual WindowPage SelfPage() const { return WindowPage::Null; }
    bool IsOpaqueFullScreen() override { return true; }
    void ShowAgain() override;
    /// A page that closes itself when the battle begins.
    virtual bool StaysForBattle() const { return false; }
    virtual void OnCurrent() {}
    virtual void InitData(EventArgs*) {}
    /// It is the current page again.
    virtual void Refresh() {}
    virtual void RecoverBackup(FightEndParam) {}
    /// True when the page has dealt with the new connection itself.
    virtual bool OnReconnectFinish() { return false; }
    virtual void OnReconnect(EventArgs*) {}
    virtual void SetData(EventArgs*) {}
    virtual void AfterInitEnd(EventArgs*) {}

protected:
    void OnShown() override;
};

/// A pop-up above the pages.
class EnforceWindow : public SmartResWindow {
public:
    EnforceWindow() { SetSortingOrder(1000); }
    virtual EnforceWindowPage SelfPage() const { return EnforceWindowPage::Null; }
    /// What it was opened with; comes after OnShown, and again when it is asked for while open.
    virtual void SetData(EventArgs*) {}

protected:
    /// Closes itself, back into the pool.
    void CloseSelf();
};

struct GuideOpenWindowArgs final : EventArgs {
    WindowPage window;
    explicit GuideOpenWindowArgs(WindowPage window) : window(window) {}
};
struct GuideOpenEnforceWindowArgs final : EventArgs {
    EnforceWindowPage window;
    explicit GuideOpenEnforceWindowArgs(EnforceWindowPage window) : window(window) {}
};

}  // namespace Orvane
