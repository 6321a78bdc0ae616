#pragma once

#include <memory>
#include <vector>

#include "battle/mini_game/enemy_launcher.h"
#include "battle/mini_game/mini_avatar.h"
#include "battle/mini_game/mini_shots.h"
#include "engine/game_engine.h"
#include "engine/messages_wait.h"
#include "toolkit/component.h"

namespace Orvane {

/// Three lanes, an archer on the left, and enemies who come from the right. Scripts lead here; the player leaves by the back
/// key or the button. Nothing but the score ever comes of it, and no server hears of it.
class ModMiniGame final : public IMod {
public:
    void Init(EventArgs* args) override;
    void Release() override;
    void Tick() override;

    /// One lane on, at most the last; 0 is the lowest.
    void TryMoveUp() { Move(1); }
    void TryMoveDown() { Move(-1); }
    void AddScore(int score);
    int TotalScore() const { return totalScore; }
    const MiniAvatar* MainAvatar() const { return mainAvatar.get(); }

private:
    Routine LoadResAsync();
    void LoadBackGround();
    void OnLoadResourcesFinished();
    void ShowScore();
    void Start();
    void PlayMusic();

    void CheckKeyDown();
    void CheckTap(EventContext& tap);
    void Move(int lanes);
    void Leave();

    void TickBullets();
    void TickEnemies();
    void OnEnemyDead(MiniAvatar& enemy);
    void TickBombs();
    void TickLaunchers();
    void TickMainAvatar();

    std::unique_ptr<MessagesWait> loading;
    bool packages = false, bStart = false, leaving = false;
    std::unique_ptr<MiniAvatar> mainAvatar;
    std::vector<std::unique_ptr<MiniAvatar>> enemyList;
    std::vector<Ref<MiniBullet>> bulletList;
    std::vector<Ref<MiniBomb>> bombList;
    std::vector<EnemyLauncher> enemyLauncher;  ///< one a lane
    float startBulletTime = 0;                 ///< until the next shot
    Ref<Component> scoreUI;
    Ref<Object> scoreText;
    Ref<Tween> scoreTween;
    int totalScore = 0;
};

}  // namespace Orvane
