#pragma once

#include "toolkit/component.h"

namespace Orvane {

struct LevelInfoData;

/// Who waits in a level, and what earns its stars.
class EnemyPanel {
public:
    explicit EnemyPanel(Ref<Component> pane) : pane(std::move(pane)) {}
    void Show(const LevelInfoData& level);

private:
    void ShowEnemies(int battleGroup);
    void ShowStars(const LevelInfoData& level);

    Ref<Component> pane;
};

}  // namespace Orvane
