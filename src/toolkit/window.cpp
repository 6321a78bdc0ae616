#include "toolkit/window.h"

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
    AddChildAt(contentPane, 0);
}

void Window::Show() {
    if (IsDisposed() || !Stage::Root()) return;
    if (OnStage()) return;
    Ref<Window> keep = this;
    Stage::Root()->AddChild(this);
    if (!std::exchange(inited, true)) OnInit();
    if (OnStage()) DoShowAnimation();
}

void Window::Hide() {
    if (!IsShowing()) return;
    Ref<Window> keep = this;
    DoHideAnimation();
}

void Window::HideImmediately() {
    if (!IsShowing()) return;
    Ref<Window> keep = this;
    RemoveFromParent();
    OnHide();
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
    if (modalWait) modalWait->Dispose();
    Component::Dispose();
}

}  // namespace Orvane
