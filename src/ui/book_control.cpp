/*
 * Turns a drag across the root, or a call of Begin, into a page turn between two windows. Begin
 * notes both windows and starts Turn, which takes a picture of the one and then of the other,
 * waiting for the end of a frame before each, and gives them to the book. With both windows hidden
 * the book plays the turn, and its callbacks lead to OnFlip or OnCancelFlip. Both end in HideBook,
 * which clears the windows for the next turn.
 */
#include "ui/book_control.h"

#include "platform/frame_loop.h"
#include "toolkit/stage.h"
#include "ui/ui_manager.h"

namespace Orvane {

BookControl::BookControl(UIManager& uiManager) : uiManager(uiManager) {
    // Above the pages, below the pop-ups.
    book->SetSortingOrder(900);
    book->flipped = [this] { OnFlip(); };
    book->cancelled = [this] { OnCancelFlip(); };
    Component* root = Stage::Root();
    root->On(UIEvent::TouchBegin).Add(EventCallback(this, &BookControl::OnMouseDragBegin));
    root->On(UIEvent::TouchMove).Add(EventCallback(this, &BookControl::OnMouseDrag));
    root->On(UIEvent::TouchEnd).Add(EventCallback(this, &BookControl::OnMouseRelease));
    developerKey = FrameLoop::Join(FramePhase::Regular, 0, [this] {
        if (Stage::KeyWentDown(Key::Q)) this->uiManager.OpenEnforceWindow(EnforceWindowPage::DebugEnforceWindow);
    });
}

BookControl::~BookControl() {
    // Stopped first, so that Turn can't go on with a control that is being destroyed.
    routines.StopAll();
    if (IsFlipping()) OnCancelFlip();
    book->Dispose();
    Component* root = Stage::Root();
    if (!root) return;
    root->On(UIEvent::TouchBegin).Remove(EventCallback(this, &BookControl::OnMouseDragBegin));
    root->On(UIEvent::TouchMove).Remove(EventCallback(this, &BookControl::OnMouseDrag));
    root->On(UIEvent::TouchEnd).Remove(EventCallback(this, &BookControl::OnMouseRelease));
}

void BookControl::OnMouseDragBegin(EventContext& touch) {
    finger = touch.position;
    if (!uiManager.EnableDrag() || IsFlipping()) return;
    flipDragBegin = false;
    leftPage = finger.x < Stage::Root()->Width() / 2;
}

void BookControl::OnMouseDrag(EventContext& touch) {
    // The finger is noted even while no drag is accepted or the pictures are still being taken,
    // because Turn lifts the page at the newest place.
    float moved = touch.position.x - std::exchange(finger, touch.position).x;
    if (!uiManager.EnableDrag()) return;
    if (flipDragValid) return book->Follow(finger);
    // The left page goes to the right, the right one to the left.
    float way = leftPage ? 1 : -1;
    if (IsFlipping() || moved * way <= 0) return;
    Vec2 pixel = finger * Stage::Instance()->Zoom();
    if (!std::exchange(flipDragBegin, true)) dragBeginPos = pixel;
    if ((pixel.x - dragBeginPos.x) * way < DRAG_VALID_PIXEL) return;
    flipDragValid = true;
    Begin(!leftPage, true);
}

void BookControl::OnMouseRelease() {
    // The book ignores Release until it has been lifted. Clearing flipDragValid here tells Turn to
    // let go of the page then.
    if (!uiManager.EnableDrag() || !std::exchange(flipDragValid, false)) return;
    book->Release();
}

void BookControl::Begin(bool next, bool byFinger) {
    if (IsFlipping()) return;
    Ref<PageWindow> current = uiManager.GetCurPageWindow(), target = next ? uiManager.NextWindow() : uiManager.PreWindow();
    if (!current || !target || target == current || target->IsDisposed()) return;
    curWindow = current;
    nextShowWindow = target;
    flipNext = next;
    EventSystem::Instance()->InvokeEvent(MessageDefine::ShowUIRTTCamera);
    routines.Start(Turn(byFinger));
}

Routine BookControl::Turn(bool byFinger) {
    co_await EndOfFrame();
    // The manager may have changed pages during the wait, so this is asked again after each one.
    if (!StillCurrent()) co_return OnCancelFlip();
    book->SetPicture(Book::CurPage, Stage::Instance()->Picture(book->SortingOrder()));
    // The book hides that the other page shows itself for its picture.
    book->MakeFullScreen();
    Stage::Root()->AddChild(book);
    curWindow->HideImmediately();
    nextShowWindow->Show();
    co_await EndOfFrame();
    if (!StillCurrent()) co_return OnCancelFlip();
    book->SetPicture(flipNext ? Book::NextPage : Book::PrePage, Stage::Instance()->Picture(book->SortingOrder()));
    nextShowWindow->HideImmediately();
    if (!byFinger) co_return book->Flip(flipNext);
    book->Lift(flipNext, finger);
    // The finger may have gone before the pictures were there.
    if (!flipDragValid) book->Release();
}

bool BookControl::StillCurrent() const {
    // Both windows are set and cleared together, so the check of curWindow covers nextShowWindow
    // too.
    return curWindow && curWindow == uiManager.GetCurPageWindow() && !nextShowWindow->IsDisposed();
}

void BookControl::OnFlip() {
    if (!StillCurrent()) return OnCancelFlip();
    uiManager.SetCurWindow(nextShowWindow);
    HideBook();
}

void BookControl::OnCancelFlip() {
    // The turn may have stopped at any step, and the manager may have moved on: the old window
    // comes back only if it is still the current one, and the target goes unless it has become
    // that.
    if (curWindow == uiManager.GetCurPageWindow()) curWindow->Show();
    if (nextShowWindow != uiManager.GetCurPageWindow()) nextShowWindow->HideImmediately();
    HideBook();
}

void BookControl::HideBook() {
    book->RemoveFromParent();
    book->Close();
    curWindow = nextShowWindow = nullptr;
}

}  // namespace Orvane
