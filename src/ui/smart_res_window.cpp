/*
 * Carries a window from building its content to giving back what it took. Build fills the content
 * pane and the inner panel, which FitScreen later hands on together. Handlers live in two scopes:
 * `events` is emptied on hiding, `lastingEvents` when the window closes. Notices go on hiding too,
 * while packages stay until Dispose. Overridable steps pass through Step or RunStep, where hooks
 * may replace them under a name such as "MailWindow.Refresh".
 */
#include "ui/smart_res_window.h"

#include <algorithm>

#include "data/login_state.h"
#include "engine/script/class.h"
#include "platform/log.h"
#include "toolkit/package.h"
#include "toolkit/stage.h"
#include "ui/ui_manager.h"
#include "ui/window_fit.h"

namespace Orvane {

SmartResWindow::SmartResWindow() {
    WantUpdate();
}

bool SmartResWindow::Build(const std::string& packagePath, const std::string& component) {
    AddPackage(packagePath);
    // The package name is what follows the last slash: "UIRes/LoginWindow" gives "LoginWindow".
    // Without a slash, rfind gives npos, adding 1 wraps to 0, and the whole path is used.
    Ref<Object> pane = Package::CreateObject(packagePath.substr(packagePath.rfind('/') + 1), component);
    Ref<Component> content = dynamic_cast<Component*>(pane.Get());
    bool found = content != nullptr;
    if (!found) {
        LogSystem::Error("the window {0} has no content {1}", name, component);
        content = new Component();
    }
    SetContentPane(content.Get());
    // A component of the same name inside the content is the panel to fit; without one the content
    // serves as its own panel.
    curOpContentPane = content->Find<Component>(component);
    if (!curOpContentPane) curOpContentPane = content;
    return found;
}

Ref<Controller> SmartResWindow::Pages(std::string_view controller) const {
    return ContentPane() ? ContentPane()->GetController(controller) : Ref<Controller>(new Controller("", {}));
}

void SmartResWindow::AddPackage(const std::string& path) {
    UIPackages::Add(path);
    // A path added twice is listed twice, and Dispose then calls Remove twice, so adds and removes
    // stay paired.
    packList.push_back(path);
}

void SmartResWindow::AddPackageToPool(const std::string& path) {
    if (std::ranges::find(packList, path) == packList.end()) AddPackage(path);
}

void SmartResWindow::RemovePackage(const std::string& path) {
    auto held = std::ranges::find(packList, path);
    if (held == packList.end()) return;
    packList.erase(held);
    UIPackages::Remove(path);
}

void SmartResWindow::RegNotice(NoticeNode::Receiver callback, int type, const std::vector<int>& params) {
    // The receiver is kept beside its node because ClearNotice needs both to unregister it.
    if (auto node = NoticeCenter::Instance().RegisterReceiver(callback, type, params)) regList.emplace_back(node, std::move(callback));
}

void SmartResWindow::RegNoticeDot(Component* component, int type, const std::vector<int>& params) {
    if (!component) return LogSystem::Error("RegNoticeDot : obj is null");
    Ref<Object> dot = component->GetChild("redDot");
    if (!dot) return LogSystem::Error("there is no redDot for notice {0}", type);
    RegNotice([dot](bool visible, NoticeNode&) { dot->SetVisible(visible); }, type, params);
}

void SmartResWindow::RegNoticeNew(Component* component, int type, const std::vector<int>& params) {
    if (!component) return LogSystem::Error("RegNoticeNew : obj is null");
    RegNotice(
        [owner = Ref<Component>(component)](bool visible, NoticeNode&) {
            // The child is looked up at each change, so it may be missing or replaced, unlike the
            // dot in RegNoticeDot, which is held from the start.
            if (Object* mark = owner->GetChild("new")) mark->SetVisible(visible);
        },
        type, params);
}

void SmartResWindow::ClearNotice() {
    for (auto& [node, receiver] : regList) NoticeCenter::Instance().UnRegisterReceiver(*node, receiver);
    regList.clear();
}

void SmartResWindow::OpenAnim() {
    if (ContentPane()) routines.Start(PlayOpenAnim());
}

Routine SmartResWindow::PlayOpenAnim() {
    Ref<Component> pane = ContentPane();
    if (Ref<Object> black = pane->GetChild("bgBlack")) {
        // The shade behind the panel stays where it is while the panel grows.
        Vec2 at = FromOther(*pane, black->Position());
        // The position was converted to the window's space beforehand, since the move to another
        // parent changes what the coordinates refer to.
        AddChildAt(black, 0);
        black->SetPosition(at);
        pane->SetOpaque(false);
    }
    pane->SetPivot(0.5f, 0.5f);
    pane->SetScale(0.95f, 0.95f);
    pane->SetAlpha(0.9f);
    // Centres the panel: a root 1400 wide and a pane 1280 wide give 700 - 640 = 60 as the left
    // edge.
    if (Component* root = Stage::Root()) pane->SetTopLeft(root->Width() / 2 - pane->Width() / 2, root->Height() / 2 - pane->Height() / 2);
    co_await NextFrame();
    pane->TweenScale({1.02f, 1.02f}, 0.1f);
    pane->TweenFade(1, 0.1f);
    co_await Seconds(0.15);
    pane->SetScale(1, 1);
}

void SmartResWindow::StartEvents() {
    if (IsDisposed()) return;
    lastingEvents.Clear();
    // After this swap RegisterEvent fills an empty scope through `events`, and the second swap
    // moves that catch to lastingEvents and brings the earlier handlers back. Without the pair,
    // hiding would drop what should last.
    events.Swap(lastingEvents);
    Step("RegisterEvent", &SmartResWindow::RegisterEvent);
    events.Swap(lastingEvents);
}

void SmartResWindow::EndEvents() {
    Step("UnRegisterEvent", &SmartResWindow::UnRegisterEvent);
    DropEvents();
}

void SmartResWindow::FitScreen() {
    if (IsDisposed()) return;
    WindowFit::SetWinContentScaler(ContentPane(), curOpContentPane.Get());
}

void SmartResWindow::OnUpdate() {
    Window::OnUpdate();
    Step("Update", &SmartResWindow::Update);
}

void SmartResWindow::OnHide() {
    events.Clear();
    ClearNotice();
}

void SmartResWindow::Dispose() {
    if (IsDisposed()) return;
    // Leave makes the manager forget the window, which could drop the last reference while this
    // method still runs.
    Ref<SmartResWindow> keep = this;
    Leave();
    EndEvents();
    Step("DisposeData", &SmartResWindow::DisposeData);
    Window::Dispose();
    ClearNotice();  // a script may stand in the place of the step that does it
    events.Clear();
    routines.StopAll();
    // The list is emptied before the first Remove, so no path in it can be given back twice.
    for (const auto& path : std::exchange(packList, {})) UIPackages::Remove(path);
}

void SmartResWindow::Leave() {
    HideImmediately();
    if (auto* manager = UIManager::Instance()) manager->Forget(this);
}

std::string SmartResWindow::StepName(std::string_view step) const {
    return (name.empty() ? Hooks::NameOf(typeid(*this)) : name) + "." + std::string(step);
}

void SmartResWindow::RunStep(std::string_view step, const std::function<void()>& body) {
    if (!Hooks::Active()) return body();
    bool ran = false;
    auto original = [&] {
        // Set only when the original is reached, so a hook that skips OnInit is told apart from
        // one that calls it, and the body doesn't run twice.
        ran = true;
        body();
    };
    Hooks::RunFor(this, StepName(step), original);
    // What a window is made of is there whatever a repair leaves out, since the other steps count on it.
    if (!ran && step == "OnInit") body();
}

void PageWindow::OnShown() {
    if (LoginManager::State() == LoginState::LoginAllSuccess)
        EventSystem::Instance()->PostEvent(MessageDefine::GuideOpenWindow, std::make_shared<GuideOpenWindowArgs>(SelfPage()));
}

void PageWindow::ShowAgain() {
    Show();
    Step("Refresh", &PageWindow::Refresh);
}

void EnforceWindow::CloseSelf() {
    if (auto* manager = UIManager::Instance()) {
        manager->CloseEnforceWindow(this);
    } else {
        HideImmediately();
    }
}

SCRIPT_ARGS(GuideOpenWindowArgs, window)
SCRIPT_ARGS(GuideOpenEnforceWindowArgs, window)

}  // namespace Orvane
