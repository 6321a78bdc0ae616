#pragma once

#include "toolkit/transition.h"
#include "ui/smart_res_window.h"

namespace Orvane {

/// A cover for scripts that change the whole screen: they play its transition.
class TransformWindow final : public SmartResWindow {
public:
    TransformWindow() { name = "TransformWindow"; }
    const Ref<Transition>& Start() const { return start; }

protected:
    void OnInit() override {
        AddPackage("UIRes/TransformWindow");
        Build("UIRes/LoadingWindow", "LoadingWindow");
        if (ContentPane()) start = ContentPane()->FindTransition("start");
    }

private:
    Ref<Transition> start;
};

}  // namespace Orvane
