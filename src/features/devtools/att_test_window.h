#pragma once

#include "toolkit/component.h"

namespace Orvane {

class TestInfoManager;

/// Two panels over the battle: the values of the unit that was recorded last, and one of its buffs.
class AttTestWindow {
public:
    /// `panes` has "attributes" and "buff".
    AttTestWindow(Component& panes, TestInfoManager& checks);

    /// As the recorder has it now.
    void Refresh();

private:
    void ShowBuff(int index);

    TestInfoManager& checks;
    Ref<Component> attributes, buff;
};

}  // namespace Orvane
