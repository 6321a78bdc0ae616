#pragma once

#include <memory>

#include "battle/field/unit_display.h"
#include "ui/smart_res_window.h"

namespace Orvane {

class AutoSkills;
class BattleDanmu;
class BattleDialogs;
class BattleGuide;
class BattleItems;
class BattleLessons;
class BattleShows;
class BattleSwitches;
class BossMessageBar;
class GodBeastGauge;
class ModBattle;
class SkillPanel;
class SpBar;
class TurnStrip;

/// What lies over a battle: whose turn it is, what the player may do, and how the battle goes on. The panels show; this opens
/// them, and tells them when a turn begins and ends.
class BattleUIWindow final : public SmartResWindow, private UnitDisplay {
public:
    BattleUIWindow();
    ~BattleUIWindow() override;
    void Dispose() override;

    /// All that the player uses goes while a skill has the stage.
    void SeastSkillHideBattletUI(bool isShow);
    void ShowChat(bool isShow);

protected:
    void OnInit() override;
    void OnShown() override;
    void OnHide() override;
    void Update() override;

private:
    // The units' part.
    void RefreshHpBar(Avatar& boss, bool bRoundRefresh) override;
    void UpdateAllBuff(Avatar& boss) override;
    void RefreshSpeedBar(const GameBattleMsg::HeroQueueInfo& info, float time) override;
    void RefreshBossOrder(int order) override;
    void AddEXFire() override;
    void SetGodBeastProcessBar(double value, int timeline, float time) override;
    void RefreshTimeLine(const google::protobuf::RepeatedPtrField<GameBattleMsg::HeroQueueInfo>& heroque, float time) override;

    void OnRoundStart();
    void OnRoundStartPlay();
    void OnRoundEnd();
    void OnFirstRound(const ModBattle& battle);
    void ChangeAutoState(EventArgs* args);
    void OnBattleEnd();
    void OnQuitButton();
    /// The first battle of all leads through its first choice.
    void GuideFirstChoice(ModBattle& battle);
    void ShowBoss(const ModBattle& battle);
    void TakeDisplay(bool take);
    /// What the player uses, unless a skill or a lesson has the stage.
    void ShowControls();

    void UpdataCountTime(const ModBattle& battle);
    void CloseCutTime();
    void UpdataCreazyTime(const ModBattle& battle);

    std::unique_ptr<TurnStrip> turnStrip;
    std::unique_ptr<BattleGuide> guide;
    std::unique_ptr<SkillPanel> skillPanel;
    std::unique_ptr<BattleItems> items;
    std::unique_ptr<SpBar> spBar;
    std::unique_ptr<BattleSwitches> switches;
    std::unique_ptr<GodBeastGauge> godBeast;
    std::unique_ptr<AutoSkills> autoSkills;
    std::unique_ptr<BattleDialogs> dialogs;
    std::unique_ptr<BattleShows> shows;
    std::unique_ptr<BattleDanmu> danmu;
    std::unique_ptr<BattleLessons> lessons;
    Ref<BossMessageBar> bossBar;
    bool isFirstTime = true, hidesLower = false;
    bool isOver = false;      ///< the battle has its end: nothing of this comes back
    double countDownEnd = 0;  ///< on the player's own clock; 0 when no time runs
    int countDownShown = 0;
};

}  // namespace Orvane
