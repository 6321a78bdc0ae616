#pragma once

#include <memory>

#include "platform/routine.h"
#include "toolkit/event.h"
#include "ui/book.h"

namespace Orvane {

class PageWindow;
class UIManager;

/// Turns the change of the current page into a turned page of a book. The player drags a half of the screen over to the
/// other side, or a button flips it; the window manager knows what lies next to the current page. While this lives, taps
/// that meet no widget of the root end there.
class BookControl {
public:
    /// How far a drag must go before it counts, in pixels of the screen.
    static constexpr int DRAG_VALID_PIXEL = 20;

    explicit BookControl(UIManager& uiManager);
    ~BookControl();
    BookControl(const BookControl&) = delete;
    BookControl& operator=(const BookControl&) = delete;

    void FlipNextPage() { Begin(true, false); }
    void FlipPrePage() { Begin(false, false); }
    /// From the first picture to the end of the flip or its cancel.
    bool IsFlipping() const { return nextShowWindow != nullptr; }

private:
    void OnMouseDragBegin(EventContext& touch);
    void OnMouseDrag(EventContext& touch);
    void OnMouseRelease();
    void Begin(bool next, bool byFinger);
    Routine Turn(bool byFinger);
    void OnFlip();
    void OnCancelFlip();
    /// Nobody else has changed the page meanwhile.
    bool StillCurrent() const;
    void HideBook();

    UIManager& uiManager;
    Ref<Book> book = new Book();
    Ref<PageWindow> curWindow, nextShowWindow;
    bool flipNext = true;
    bool leftPage = false, flipDragBegin = false, flipDragValid = false;
    Vec2 dragBeginPos, finger;
    std::shared_ptr<void> developerKey;  ///< Q opens the way into the test battle
    Routines routines;
};

}  // namespace Orvane
