#pragma once

#include <optional>
#include <vector>

#include "data/day_turn.h"
#include "data/instances/instance_tables.h"
#include "data/instances/opening.h"
#include "toolkit/button.h"
#include "toolkit/list.h"
#include "ui/smart_res_window.h"
#include "widgets/opening_clocks.h"

namespace Orvane {

struct LevelInfoData;
enum class SceneTypeEnum;

/// One of a trial's levels: what it takes, and whether it may be fought yet.
class TrialLevelButton : public Button {
public:
    void Init(const ChallengeInstanceTableData& trial, const LevelInfoData& level);
    /// To the team that shall fight, or with `several` to the rooms where others wait. The player reads why not.
    void Enter(bool several) const;
    bool IsOpen() const { return GetController("state")->Page() != "lock"; }
    const LevelInfoData* Level() const { return level; }

private:
    const ChallengeInstanceTableData* trial = nullptr;
    const LevelInfoData* level = nullptr;
    int cost = 0;  ///< in stamina, as the room takes it where several play
};

/// Trials to choose from: who waits there, what he drops, and how hard it shall be.
class TrialWindow : public PageWindow {
public:
    void InitData(EventArgs* args) override;
    /// With the id of a level that is to be fought again.
    void SetData(EventArgs* args) override;
    void RecoverBackup(FightEndParam) override { InitData(nullptr); }

protected:
    using Row = ChallengeInstanceTableData;
    struct State {
        bool open = false;
        std::optional<TimeDataTool::Moment> end;
    };

    void OnInit() override;
    void OnHide() override;
    void Update() override;
    /// Names in the window's package.
    void Bind(const char* help);
    virtual std::vector<const Row*> Trials() const = 0;
    virtual State StateOf(const Row& row) const = 0;
    virtual void ShowItem(Component& item, const Row& row, const State& state) = 0;
    virtual void ExplainLock(const Row& row) const = 0;
    virtual void ShowDetails(const Row& row);
    /// Where this window remembers what was chosen.
    virtual int& Chosen() const = 0;
    /// Something closes, or another day opens other trials.
    virtual void OnClockEnded() { Rebuild(); }
    /// Whether a level that is fought again leads to the rooms.
    virtual bool LeadsToRooms() const { return false; }
    void Rebuild();
    const Row* Shown() const { return shown; }
    TrialLevelButton* ChosenLevel() const { return chosenLevel.Get(); }

private:
    void Select(int index);
    void ShowLevels();
    void SelectLevel(TrialLevelButton& level);
    void OnItem(EventContext& context);
    void OnLevel(EventContext& context);
    void OnClose();
    void OnHelp();

    std::vector<const Row*> rows;
    const Row* shown = nullptr;
    Ref<TrialLevelButton> chosenLevel;
    int again = 0;  ///< a level to fight at once
    const char* help = "";
    DayTurn newDay;
    OpeningClocks clocks{[this] { OnClockEnded(); }};
};

/// For practice: on all days, on odd ones, or on even ones.
class ChallengeInstanceWindow final : public TrialWindow {
public:
    WindowPage SelfPage() const override { return WindowPage::ChallengeInstanceWindow; }

protected:
    void OnInit() override;
    std::vector<const Row*> Trials() const override;
    State StateOf(const Row& row) const override;
    void ShowItem(Component& item, const Row& row, const State& state) override;
    void ExplainLock(const Row& row) const override;
    int& Chosen() const override;

private:
    void OnStartOne();
    void OnStartMultiple();
};

/// For what awakens heroes: at certain hours, or whenever somebody pays for it.
class AwakeWindow final : public TrialWindow {
public:
    WindowPage SelfPage() const override { return WindowPage::AwakeWindow; }
    void InitData(EventArgs* args) override;

protected:
    void OnInit() override;
    void OnShown() override;
    std::vector<const Row*> Trials() const override;
    State StateOf(const Row& row) const override;
    void ShowItem(Component& item, const Row& row, const State& state) override;
    void ExplainLock(const Row& row) const override;
    void ShowDetails(const Row& row) override;
    int& Chosen() const override;
    void OnClockEnded() override;
    bool LeadsToRooms() const override;

private:
    void OnStart();
    /// Whether a key would open it.
    bool IsForSale(const Row& row) const;
    void OfferOpening(const Row& row);
};

}  // namespace Orvane
