#pragma once

#include "toolkit/package.h"
#include "toolkit/window.h"

namespace Orvane {

/// Lies over a window and tells more about something that was tapped there. A tap on anything but its own buttons closes it,
/// the back key does, and it leaves with its window.
class TipPanel : public Component {
public:
    /// Over the window, or the tip, in which `from` stands.
    void ShowOver(Object& from);
    void OnUpdate() override;
    void Dispose() override;

protected:
    void Begin();
    /// It is about to go, in whatever way.
    virtual void OnClose() {}

private:
    void OnTap(EventContext& context);

    WeakRef<Window> window;
    bool began = false;  ///< not as the content of a window
};

/// There is one of each kind: who asks for another gets the open one, to fill it anew.
template <class T>
class SharedTip : public TipPanel {
public:
    /// None when the package lacks it.
    static Ref<T> Create() {
        if (Ref<T> open = current.Get()) return open;
        Ref<T> made = dynamic_cast<T*>(Package::CreateObject("CommonTools", T::component).Get());
        if (made) made->Begin();
        current = made;
        return made;
    }
    static bool IsShow() { return current && current.Get()->OnStage(); }
    /// False when there was none.
    static bool OnHideTip() {
        Ref<T> open = current.Get();
        if (open) open->Dispose();
        return open != nullptr;
    }

private:
    static inline WeakRef<T> current;
};

}  // namespace Orvane
