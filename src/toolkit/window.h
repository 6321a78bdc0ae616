#pragma once

#include <string>

#include "toolkit/component.h"

namespace Orvane {

/// Something that opens over the game and closes again. First showing: OnInit, DoShowAnimation, OnShown; later ones
/// without OnInit. Hiding: DoHideAnimation, off the root, OnHide.
class Window : public Component {
public:
    Component* ContentPane() const { return contentPane.Get(); }
    void SetContentPane(Ref<Component> pane);

    void Show();
    void Hide();
    void HideImmediately();
    /// On the root, whether or not another window covers it.
    bool IsShowing() const { return OnStage(); }

    /// Blocks this window's input under a pane of the configured kind. Showing it twice shows one.
    void ShowModalWait();
    void CloseModalWait();
    static std::string modalWaitUrl;

    void Dispose() override;

protected:
    virtual void OnInit() {}
    virtual void DoShowAnimation() { OnShown(); }
    virtual void OnShown() {}
    virtual void DoHideAnimation() { HideImmediately(); }
    virtual void OnHide() {}
    virtual void LayoutModalWaitPane(Object& pane);
    void OnSizeChanged() override;

private:
    Ref<Component> contentPane;
    Ref<Object> modalWait;
    bool inited = false;
};

}  // namespace Orvane
