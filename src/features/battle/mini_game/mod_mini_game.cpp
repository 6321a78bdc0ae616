/*
 * Runs the mini game from loading to release. Init starts a routine that loads in steps, builds
 * the archer, the launchers and the score display, and at last lets Tick work. Each frame then
 * goes in a fixed order: input, bullets, enemies, bombs, launchers, archer, so that a kill by a
 * bullet counts in the same frame and a bomb bursts in the frame that left it. The game owns the
 * figures by pointer and holds the shots by reference, and Release takes it all apart, also when
 * loading was cut short.
 */
#include "battle/mini_game/mod_mini_game.h"

#include <charconv>

#include "assets/resource_loader.h"
#include "battle/field/background_manager.h"
#include "battle/field/camera_z.h"
#include "battle/mini_game/numbers.h"
#include "data/level/background_table.h"
#include "data/level/mini_game_table.h"
#include "data/loading_window_args.h"
#include "media/audio_manager.h"
#include "platform/camera.h"
#include "platform/clock.h"
#include "platform/log.h"
#include "toolkit/package.h"
#include "toolkit/stage.h"
#include "ui/ui_manager.h"
#include "ui/ui_packages.h"

namespace Orvane {
namespace {

constexpr const char* archer = "sylva";
constexpr const char *package = "UIRes/MiniGame", *unitBars = "UIRes/BattleUI";
constexpr int lanes = 3;
constexpr double loadingProgressTime = 0.3;  ///< between two steps, so that the loading bar can follow
constexpr float countSeconds = 0.4f;         ///< that the shown score needs to reach the new one

Vec3 EnemyLaunchPos(int lane) {
    return {1400, 114 + 200 * static_cast<float>(lane), 0};
}
Vec3 MainAvatarPos(int lane) {
    return {200, 130 + 200 * static_cast<float>(lane), 0};
}

void Announce(LoadingBattleStateEnum state) {
    EventSystem::Instance()->InvokeEvent(MessageDefine::ChangeLoadingState, std::make_shared<LoadingWindowArgs>(state));
}

/// A step of each, and away with those that are over. The last come first.
template <class Things, class Step>
void EachFromBehind(Things& things, Step isOver) {
    // Going backwards, an erasure moves only things that have had their step, so nobody is
    // skipped.
    for (size_t i = things.size(); i-- > 0;)
        if (isOver(*things[i])) things.erase(things.begin() + static_cast<std::ptrdiff_t>(i));
}

template <class Shots>
void DestroyAll(Shots& shots) {
    for (const auto& shot : shots)
        if (shot->IsAlive()) shot->Owner().Destroy();
    shots.clear();
}

}  // namespace

// ------------------------------------------------------------------------------------------------ coming and going

void ModMiniGame::Init(EventArgs*) {
    loading = std::make_unique<MessagesWait>();
    routines.Start(LoadResAsync());
}

Routine ModMiniGame::LoadResAsync() {
    Announce(LoadingBattleStateEnum::LoadingStart);
    co_await NextFrame();
    Announce(LoadingBattleStateEnum::LoadBackground);
    co_await Seconds(loadingProgressTime);
    LoadBackGround();
    Announce(LoadingBattleStateEnum::LoadUI);
    co_await Seconds(loadingProgressTime);
    OnLoadResourcesFinished();
    loading = nullptr;
}

void ModMiniGame::LoadBackGround() {
    auto* scene = Tables::Get<GameBackGroundData>().backGroundData.Find(Numbers().GetIntVal("background"));
    if (scene) BackGroundManager::Instance()->Init(*scene);
}

void ModMiniGame::OnLoadResourcesFinished() {
    // Noted here so that Release removes the packages just when they were added. The archer comes
    // after them because his bar needs one.
    packages = true;
    for (const char* one : {unitBars, package}) UIPackages::Add(one);
    mainAvatar = MiniAvatar::Create(archer, MiniAvatar::Type::MainRole);
    if (mainAvatar) {
        mainAvatar->SetPosition(MainAvatarPos(0));
        mainAvatar->ChangeState(MiniAvatar::State::Shot);
    }
    for (int lane = 0; lane < lanes; ++lane) enemyLauncher.emplace_back(EnemyLaunchPos(lane), lane);
    if (CameraZ* camera = CameraZ::Main()) camera->ResetView();
    ShowScore();
    Start();
}

/// Below all windows, as what it covers is the scene.
void ModMiniGame::ShowScore() {
    scoreUI = dynamic_cast<Component*>(Package::CreateObject("MiniGame", "MiniGameScore").Get());
    // Without this display the game still runs, but it can't be tapped or show a score.
    if (!scoreUI || !Stage::Root()) return;
    scoreUI->name = "MiniGameScore";
    Stage::Root()->AddChildAt(scoreUI, 0);
    scoreUI->MakeFullScreen();
    scoreText = scoreUI->Get("Canvas/Score");
    scoreUI->OnTouchBegin([this](EventContext& tap) { CheckTap(tap); });
    scoreUI->Get("back")->OnClick([this] { Leave(); });
}

void ModMiniGame::Start() {
    EventSystem::Instance()->PostEvent(MessageDefine::TransmitModEnd);
    bStart = true;
    for (EnemyLauncher& launcher : enemyLauncher) launcher.Start();
    PlayMusic();
}

void ModMiniGame::PlayMusic() {
    std::string music = Numbers().GetStrVal("bgm");
    if (AudioManager* audio = AudioManager::Instance(); audio && !music.empty()) audio->PlayMusic(music);
}

void ModMiniGame::Leave() {
    // The key and the button may both come, or come again, before the end is carried out; the
    // first one counts.
    if (!std::exchange(leaving, true)) GameEngine::BattleFinish();
}

void ModMiniGame::Release() {
    bStart = false;
    // The routine must stop first, or it could go on building what is taken away below.
    routines.StopAll();
    loading = nullptr;
    if (scoreTween) scoreTween->Kill();
    DestroyAll(bulletList);
    DestroyAll(bombList);
    // The figures destroy their units themselves, and do so before the package of their bars goes.
    enemyList.clear();
    enemyLauncher.clear();
    mainAvatar = nullptr;
    if (scoreUI) scoreUI->Dispose();
    BackGroundManager::Instance()->CleanBackGround();
    if (std::exchange(packages, false))
        for (const char* one : {unitBars, package}) UIPackages::Remove(one);
    if (AudioManager* audio = AudioManager::Instance()) audio->StopAllExceptMusic();
    ResourceLoader::ClearAll();
}

// ------------------------------------------------------------------------------------------------ the player

/// One move a frame. Up wins, and a key that has just come up holds the other one back.
void ModMiniGame::CheckKeyDown() {
    if (Stage::KeyWentUp(Key::Escape) && UIManager::EnableInput()) return Leave();
    if (Stage::KeyWentDown(Key::W)) {
        TryMoveUp();
    } else if (!Stage::KeyWentUp(Key::W) && Stage::KeyWentDown(Key::S)) {
        TryMoveDown();
    }
}

/// Above the archer or below him.
void ModMiniGame::CheckTap(EventContext& tap) {
    Camera* camera = Camera::Main();
    Component* root = Stage::Root();
    // A tap counts if it began on the display itself, not on a part of it such as the back button.
    if (!bStart || !mainAvatar || !camera || !root || tap.initiator.Get() != scoreUI.Get()) return;
    constexpr float half = 100;  // of a lane; he stands at its lower edge
    float middle = mainAvatar->GetPosition().y + half;
    float tapped = camera->ToWorld(tap.position, 0, root->Size()).y;
    // In lane 1 he stands at 330, so the middle is 430: above 530 he goes up, below 330 down. The
    // middle is taken before he moves, so a tap moves him by one lane at most.
    if (tapped > middle + half) TryMoveUp();
    if (tapped < middle - half) TryMoveDown();
}

void ModMiniGame::Move(int by) {
    if (!mainAvatar || mainAvatar->IsDead()) return;
    int lane = mainAvatar->CurIndex() + by;
    // A step past the outer lanes is dropped, not wrapped round.
    if (lane < 0 || lane >= lanes) return;
    mainAvatar->SetCurIndex(lane);
    mainAvatar->SetPosition(MainAvatarPos(lane));
}

void ModMiniGame::AddScore(int score) {
    totalScore += score;
    if (!scoreText) return;
    if (scoreTween) scoreTween->Kill();
    int shown = 0;
    std::string text = scoreText->Text();
    // Counting goes on from what is shown: if 20 of 50 was reached and 30 more come, it runs from
    // 20 to 80. A text that isn't a number leaves 0 as the start.
    std::from_chars(text.data(), text.data() + text.size(), shown);
    scoreTween = Tweens::FromTo<float>(static_cast<float>(shown), static_cast<float>(totalScore), countSeconds,
                                       [text = scoreText](float value) { text->SetText(std::to_string(static_cast<int>(value))); });
    scoreTween->For(scoreText.Get());
}

// ------------------------------------------------------------------------------------------------ each frame

void ModMiniGame::Tick() {
    if (!bStart) return;
    CheckKeyDown();
    TickBullets();
    TickEnemies();
    TickBombs();
    TickLaunchers();
    TickMainAvatar();
}

void ModMiniGame::TickBullets() {
    EachFromBehind(bulletList, [this](MiniBullet& bullet) {
        bullet.Tick();
        for (const auto& enemy : enemyList) {
            if (!bullet.CheckHit(*enemy)) continue;
            enemy->OnHit(bullet.GetType() == MiniBullet::Type::Super ? MiniAvatar::HitType::SuperBullet
                                                                     : MiniAvatar::HitType::NormalBullet);
            // One bullet, one enemy: the first of its lane in the list that is near enough takes
            // it.
            break;
        }
        if (bullet.IsEnd()) bullet.Owner().Destroy();
        return bullet.IsEnd();
    });
}

void ModMiniGame::TickEnemies() {
    EachFromBehind(enemyList, [this](MiniAvatar& enemy) {
        enemy.Tick();
        if (enemy.IsDead()) {
            // The dead stay in the list for a while; the mark makes each one's score count once.
            if (!std::exchange(enemy.bCheckDead, true)) OnEnemyDead(enemy);
        } else if (enemy.CheckOutOfView() && mainAvatar) {
            // The test before this also marks the enemy for removal, so it must come first:
            // without an archer the enemy still has to go.
            mainAvatar->OnMissEnemy(enemy.GetCostHp());
        }
        return enemy.NeedDestroy();
    });
}

// Runs while enemyList is being walked, so it mustn't add to or take from that list.
void ModMiniGame::OnEnemyDead(MiniAvatar& enemy) {
    AddScore(enemy.GetScore());
    if (enemy.GetType() == MiniAvatar::Type::Enemy_YellowSangShi && mainAvatar) mainAvatar->StartSuperBullet();
    if (enemy.GetType() != MiniAvatar::Type::Enemy_RedSangShi) return;
    if (MiniBomb* bomb = enemy.CreateBomb()) bombList.emplace_back(bomb);
    // The bomb takes the place of the body, which goes at once.
    enemy.SetNeedDestroy();
}

void ModMiniGame::TickBombs() {
    EachFromBehind(bombList, [this](MiniBomb& bomb) {
        if (!bomb.IsBoomed()) {
            // It bursts before its first Tick and hits once; what it kills is counted by
            // TickEnemies in the next frame, and may leave bombs of its own.
            bomb.Boom();
            for (const auto& enemy : enemyList)
                if (bomb.CheckHit(*enemy)) enemy->OnHit(MiniAvatar::HitType::Bomb);
        }
        bomb.Tick();
        if (bomb.NeedDestroy()) bomb.Owner().Destroy();
        return bomb.NeedDestroy();
    });
}

void ModMiniGame::TickLaunchers() {
    for (EnemyLauncher& launcher : enemyLauncher) {
        launcher.Tick();
        if (!launcher.NeedCreateEnemy()) continue;
        // Added after TickEnemies, it takes its first step in the next frame.
        if (auto enemy = launcher.CreateEnemy()) enemyList.push_back(std::move(enemy));
    }
}

void ModMiniGame::TickMainAvatar() {
    if (!mainAvatar) return;
    mainAvatar->Tick();
    if (mainAvatar->GetState() != MiniAvatar::State::Shot) return;
    startBulletTime -= Clock::Delta();
    // The time starts at 0, so the first shot falls in the first frame in which time passes.
    if (startBulletTime >= 0) return;
    if (MiniBullet* bullet = mainAvatar->CreateBullet()) bulletList.emplace_back(bullet);
    // Set even if no bullet came, so a missing prefab is tried once an interval, not in each
    // frame.
    startBulletTime = Numbers().GetFloatVal("bullet_interval");
}

}  // namespace Orvane
