#pragma once

#include "toolkit/component.h"

namespace Orvane {

/// Who waits on a stage of the tower, and whom others took along.
class TowerStrategy {
public:
    explicit TowerStrategy(Ref<Component> pane);
    /// Asks for it; the answer shows it.
    void Ask(int stage);
    void Show();

private:
    void ShowEnemies();
    void ShowRanking();

    Ref<Component> pane;
    int stage = 0;
};

}  // namespace Orvane
