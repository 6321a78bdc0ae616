#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "toolkit/component.h"

namespace Orvane {

/// Something that opens over the game and closes again. First showing: OnInit, FitScreen, DoShowAnimation, OnShown; later
/// ones without OnInit. Hiding: DoHideAnimation, off the root, OnHide.
class Window : public Component {
public:
    Component* ContentPane() const { return contentPane.Get(); }
    void SetContentPane(Ref<Component> pane);

    void Show();
    void Hide();
    void HideImmediately();
    /// On the root, whether or not another window covers it.
    bool IsShowing() const { return OnStage(); }
    /// Takes its place on a screen of any shape, each time before it appears.
    virtual void FitScreen() {}

    /// Blocks this window's input under a pane of the configured kind. Showing it twice shows one.
    void ShowModalWait();
    void CloseModalWait();
    static std::string modalWaitUrl;

    // What the device's back key does while this window lies on top. The newest action runs, and stays until the window
    // takes it back.
    void InitBackwardCallEventStack() { backwardCallEventStack.clear(); }
    /// The same action twice in a row is kept once.
    void AddBackwardCallEventStack(Delegate<> action);
    /// The key taps this button, for as long as there is one.
    void AddBackwardCallEventStackByBtn(Object* button);
    void RemoveBackwardCallEventStack();
    /// False when there is none.
    bool RunBackwardCallEvent();
    bool isProtectWindow = false;  ///< the back key does nothing

    void Dispose() override;

protected:
    /// Runs one step of the window's life. The game lets scripts take a step's place.
    virtual void RunStep(std::string_view step, const std::function<void()>& body);
    virtual void OnInit() {}
    virtual void DoShowAnimation();
    virtual void OnShown() {}
    virtual void DoHideAnimation() { HideImmediately(); }
    virtual void OnHide() {}
    virtual void LayoutModalWaitPane(Object& pane);
    void OnSizeChanged() override;

private:
    Ref<Component> contentPane;
    Ref<Object> modalWait;
    struct BackAction {
        Delegate<> call;
        WeakRef<Object> button;
        bool Gone() const { return button.WasSet() && !button; }
    };
    void PushBackAction(BackAction action);
    std::vector<BackAction> backwardCallEventStack;  ///< newest last
    bool inited = false;
};

}  // namespace Orvane
