#pragma once

#include "toolkit/window.h"

namespace Orvane {

/// A full-screen logo that can be skipped; the resource update follows it. Scripts show it.
class LogoWindow final : public Window {
protected:
    void OnInit() override;

private:
    void OnSkip();
};

}  // namespace Orvane
