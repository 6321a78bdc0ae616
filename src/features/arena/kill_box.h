#pragma once

#include "toolkit/component.h"

namespace Orvane {

/// The wins of today, and the box that enough of them open.
class KillBoxUI final : public Component {
public:
    void OnConstruct() override;
    void SetInfo();

private:
    void OnBoxBtnClick();
};

}  // namespace Orvane
