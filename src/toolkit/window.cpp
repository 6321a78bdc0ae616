/*
 * Takes a window onto the root and off again, running its overridable steps on the way, and keeps
 * two extras: a waiting pane and a stack of actions for the back key. Show and Hide lead to
 * DoShowAnimation and DoHideAnimation, whose defaults finish at once. A step may drop or hide the
 * window, so Show holds a reference to it and looks again after OnInit whether it is still on the
 * stage.
 */
#include "toolkit/window.h"

#include "toolkit/graph.h"
#include "toolkit/package.h"
#include "toolkit/stage.h"

namespace Orvane {

std::string Window::modalWaitUrl;

void Window::SetContentPane(Ref<Component> pane) {
    if (contentPane == pane) return;
    if (contentPane) contentPane->RemoveFromParent();
    contentPane = std::move(pane);
    if (!contentPane) return;
    SetSize(contentPane->Width(), contentPane->Height());
    // At the bottom, so that a waiting pane already there stays above it.
    AddChildAt(contentPane, 0);
}

void Window::Show() {
    if (IsDisposed() || !Stage::Root()) return;
    if (OnStage()) return;
    Ref<Window> keep = this;
    Stage::Root()->AddChild(this);
    if (!std::exchange(inited, true)) RunStep("OnInit", [this] { OnInit(); });
    if (!OnStage()) return;
    FitScreen();
    Graph::UpdateSeen();  // figures wake before the window plays them
    DoShowAnimation();
}

void Window::Hide() {
    if (!IsShowing()) return;
    Ref<Window> keep = this;
    // An override has to end in HideImmediately, or the window stays on the root and OnHide
    // doesn't come.
    DoHideAnimation();
}

void Window::HideImmediately() {
    if (!IsShowing()) return;
    Ref<Window> keep = this;
    RemoveFromParent();
    RunStep("OnHide", [this] { OnHide(); });
}

void Window::DoShowAnimation() {
    RunStep("OnShown", [this] { OnShown(); });
}

void Window::RunStep(std::string_view, const std::function<void()>& body) {
    body();
}

void Window::AddBackwardCallEventStack(Delegate<> action) {
    PushBackAction({std::move(action), {}});
}

void Window::AddBackwardCallEventStackByBtn(Object* button) {
    if (button) PushBackAction({Delegate<>(button, &Object::Click), button});
}

void Window::PushBackAction(BackAction action) {
    std::erase_if(backwardCallEventStack, std::mem_fn(&BackAction::Gone));
    // Compares with the newest alone: A, A is kept as A, but A, B, A as three.
    if (backwardCallEventStack.empty() || !(backwardCallEventStack.back().call == action.call))
        backwardCallEventStack.push_back(std::move(action));
}

void Window::RemoveBackwardCallEventStack() {
    if (!backwardCallEventStack.empty()) backwardCallEventStack.pop_back();
}

bool Window::RunBackwardCallEvent() {
    std::erase_if(backwardCallEventStack, std::mem_fn(&BackAction::Gone));
    if (backwardCallEventStack.empty()) return false;
    // A copy, since the action may change the stack while it runs.
    BackAction action = backwardCallEventStack.back();
    action.call();
    return true;
}

void Window::ShowModalWait() {
    if (!modalWait) {
        modalWait = Package::CreateObject(modalWaitUrl);
        if (!modalWait) return;
    }
    LayoutModalWaitPane(*modalWait);
    AddChild(modalWait);
}

void Window::CloseModalWait() {
    if (modalWait) modalWait->RemoveFromParent();
}

void Window::LayoutModalWaitPane(Object& pane) {
    pane.SetSize(Width(), Height());
}

void Window::OnSizeChanged() {
    Component::OnSizeChanged();
    if (modalWait) LayoutModalWaitPane(*modalWait);
}

void Window::Dispose() {
    if (IsDisposed()) return;
    // A window that is disposed while it shows has been hidden too, for whatever it gives back then.
    HideImmediately();
    // Once closed, the pane is no child of the window, so it is disposed by itself.
    if (modalWait) modalWait->Dispose();
    Component::Dispose();
}

}  // namespace Orvane
