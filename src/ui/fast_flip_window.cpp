/*
 * Plays a page turn made of two pictures of the screen and then hands over to the target page. The
 * turning transition stands in front of the usual show animation; after it, OnShown tells the
 * target that it is current and hides this window at once. OnHide then lets go of both pictures.
 */
#include "ui/fast_flip_window.h"

#include "toolkit/stage.h"
#include "toolkit/transition.h"

namespace Orvane {

FastFlipWindow::FastFlipWindow(std::string windowName, std::string component, std::string transition)
    : component(std::move(component)), transition(std::move(transition)) {
    name = std::move(windowName);
}

void FastFlipWindow::Play(const Ref<PageWindow>& newTarget, const Ref<Texture>& curTex, const Ref<Texture>& nextTex) {
    target = newTarget;
    // Show comes before the pictures because OnInit replaces the empty loaders with those of the
    // layout; pictures set earlier would go to loaders that nobody sees.
    Show();
    SetPictures(curTex, nextTex);
}

void FastFlipWindow::OnInit() {
    SetSortingOrder(2000);
    Build("UIRes/" + component, component);
    curLoader = Get<Loader>("page/BookBackA01");
    nextLoaderAni = Get<Loader>("back/BookBackA07B");
    nextLoaderStatic = Get<Loader>("BookBackA00B");
}

void FastFlipWindow::SetPictures(const Ref<Texture>& cur, const Ref<Texture>& next) {
    curLoader->SetTexture(cur);
    nextLoaderAni->SetTexture(next);
    nextLoaderStatic->SetTexture(next);
}

/// The pictures have the screen's shape.
void FastFlipWindow::FitScreen() {
    if (ContentPane()) ContentPane()->SetScale(Stage::Root()->Width() / Stage::designWidth, Stage::Root()->Height() / Stage::designHeight);
}

void FastFlipWindow::DoShowAnimation() {
    if (!ContentPane()) return SmartResWindow::DoShowAnimation();
    // Held weakly, so the callback neither keeps the window alive nor touches one that is gone.
    ContentPane()->GetTransition(transition)->Play([self = WeakRef<FastFlipWindow>(this)] {
        if (Ref<FastFlipWindow> window = self.Get()) window->SmartResWindow::DoShowAnimation();
    });
}

void FastFlipWindow::OnShown() {
    // The target is emptied before the call, so it is told only once.
    if (Ref<PageWindow> page = std::exchange(target, nullptr)) page->Step("OnCurrent", &PageWindow::OnCurrent);
    HideImmediately();
}

void FastFlipWindow::OnHide() {
    SmartResWindow::OnHide();
    SetPictures(nullptr, nullptr);
}

}  // namespace Orvane
