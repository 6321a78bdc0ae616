#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "data/common_args.h"
#include "data/notice/notice_center.h"
#include "engine/event_system.h"
#include "engine/hooks.h"
#include "platform/routine.h"
#include "toolkit/window.h"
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
    Ref<Component> curOpContentPane;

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
    /// Calls one of its methods by name; scripts may take the place of "MailWindow.Refresh". A window that has disposed
    /// itself in an earlier step gets no further one.
    template <class T, class Result, class... Taken>
    Result Step(std::string_view step, Result (T::*method)(Taken...), std::type_identity_t<Taken>... args) {
        if (IsDisposed()) return Result();
        auto* self = static_cast<T*>(this);
        if (!Hooks::Active()) return (self->*method)(args...);
        return Hooks::Run(StepName(step), self, method, args...);
    }

protected:
    virtual void Update() {}
    void OnHide() override;
    void RunStep(std::string_view step, const std::function<void()>& body) override;
    /// Off the screen, and out of all lists of the manager: what disposes itself is not to be shown again.
    void Leave();

    using Component::Build;
    /// Builds the content from a component of a package ("UIRes/LoginWindow", "LoginWindow"). False when there is none; the
    /// window is empty then, and the way back still leads out.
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
    /// The same for all else that calls a method later: list->OnDraw(Named(&MailWindow::DrawRow, "DrawRow")), any widget's
    /// event, the end of a transition.
    template <class T, class Method>
    auto Named(Method T::*method, std::string_view methodName) {
        return Hooks::Bind(static_cast<T*>(this), method, StepName(methodName));
    }

    /// What the window hears; see RegisterEvent.
    EventScope events;

private:
    std::string StepName(std::string_view step) const;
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
    /// It tells something and goes by itself: the back key means the window below.
    virtual bool IsNotice() const { return false; }

protected:
    /// Closes itself, back into the pool.
    void CloseSelf();
};

struct GuideOpenWindowArgs final : EventArgs {
    WindowPage window;
    explicit GuideOpenWindowArgs(WindowPage window = WindowPage::Null) : window(window) {}
};
struct GuideOpenEnforceWindowArgs final : EventArgs {
    EnforceWindowPage window;
    explicit GuideOpenEnforceWindowArgs(EnforceWindowPage window = EnforceWindowPage::Null) : window(window) {}
};

}  // namespace Orvane
