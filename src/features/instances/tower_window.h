/*
 * Declares a tower window whose stages are grouped in layers of ten, and the button that stands
 * for one stage. Layer numbers are derived from stage numbers by rounding up, and the easy and
 * hard taps both lead into the same Fight, differing only in the difficulty they pass.
 */
#pragma once

#include "data/day_turn.h"
#include "data/instances/server_tower_data.h"
#include "platform/routine.h"
#include "toolkit/component.h"
#include "ui/smart_res_window.h"

namespace Orvane {

class TowerStrategy;

/// One stage among the ten of a layer.
class StageBtnComponent final : public Component {
public:
    void OnConstruct() override;
    void SetInfo(int stage, bool selected);
    // Empty until somebody assigns it; calling an empty std::function throws.
    std::function<void(int stage)> OnStageBtnClickCallback;

private:
    void ShowState();
    void ShowReward();
    void PlayUnlock();

    EventScope events;
    int stageNum = 0;
};

/// The tower: its stages, what the chosen one brings, and the ways up.
class InfiniteTowerWindow final : public PageWindow {
public:
    InfiniteTowerWindow();
    // Defined out of line because `strategy` is a unique_ptr to a type only forward-declared here,
    // and deleting it needs the full TowerStrategy.
    ~InfiniteTowerWindow() override;
    WindowPage SelfPage() const override { return WindowPage::InfiniteTowerWindow; }
    void InitData(EventArgs* args) override;
    /// From a result whose stage shall be tried again.
    void SetData(EventArgs*) override {}

protected:
    void OnInit() override;
    void OnShown() override;
    void OnHide() override;
    void Update() override;

private:
    static constexpr int OneLayerStageCount = 10;
    // Integer division that rounds up for stages counted from 1: stage 10 gives 19 / 10 = 1, stage
    // 11 gives 20 / 10 = 2.
    static int LayerOf(int stage) { return (stage + OneLayerStageCount - 1) / OneLayerStageCount; }
    // A last layer with fewer than ten stages still counts: 95 stages make 10 layers.
    static int MaxLayer() { return LayerOf(ServerInfiniteTowerData::MaxStageCount()); }

    void DrawLayer(int index, Component& item);
    void OnInfo(EventArgs* args);
    void RefreshTower();
    void ShowRewards();
    void ShowStage();
    void ShowWay(const std::string& panel, ServerInfiniteTowerData::Difficulty difficulty);
    void SelectStage(int stage);
    void ScrollTo(int stage, bool animated = false);
    Routine CelebrateStage(std::string state);

    void OnSwitch();
    void OnEasy() { Fight(ServerInfiniteTowerData::Easy); }
    void OnHard() { Fight(ServerInfiniteTowerData::Hard); }
    void Fight(ServerInfiniteTowerData::Difficulty difficulty);
    void OnStrategy();
    void OnChests();
    void OnClosePanel();
    void OnShop();
    void OnBack();
    void OnHelp();

    std::unique_ptr<TowerStrategy> strategy;
    DayTurn newDay;
    Routines routines;
};

}  // namespace Orvane
