#pragma once

#include <string>

#include "toolkit/component.h"

namespace Orvane {

struct LevelInfoData;

namespace GameMessage {
class TeamDetailInfo;
}

/// Who waits in a level, and what earns its stars; or another player's team.
class EnemyPanel {
public:
    explicit EnemyPanel(Ref<Component> pane) : pane(std::move(pane)) {}
    void Show(const LevelInfoData& level);
    void Show(const std::string& name, const GameMessage::TeamDetailInfo& team);

private:
    void ShowEnemies(int battleGroup);
    void ShowStars(const LevelInfoData& level);

    Ref<Component> pane;
};

}  // namespace Orvane
