#pragma once

#include <vector>

#include "data/instances/instance_tables.h"
#include "toolkit/component.h"
#include "ui/smart_res_window.h"

namespace Orvane {

struct LevelInfoData;

/// One festival: small among the others, or alone with its levels.
class CmptInstance final : public Component {
public:
    void OnConstruct() override;
    void Init(const ActivityInstanceTableData& row);
    /// What the player may do there now. The level that he chose stays.
    void DefaultOpen();
    void SetDetail(bool open);
    void Animate();
    void Choose(int level);

    const ActivityInstanceTableData& Row() const { return *row; }
    const std::vector<const LevelInfoData*>& Levels() const { return levels; }

private:
    void ShowLevel();
    void ShowLocks();
    void OnStart();
    void OnAdd();

    const ActivityInstanceTableData* row = nullptr;
    std::vector<const LevelInfoData*> levels;
    const LevelInfoData* current = nullptr;
};

/// All festivals side by side.
class ActivityInstanceWindow final : public PageWindow {
public:
    WindowPage SelfPage() const override { return WindowPage::ActivityInstanceWindow; }
    void InitData(EventArgs* args) override;
    void Refresh() override;
    /// With the id of a level that is to be fought again.
    void SetData(EventArgs* args) override;
    /// To the team that shall go there.
    static void Fight(const ActivityInstanceTableData& row, const LevelInfoData& level);

protected:
    void OnInit() override;
    void OnShown() override;

private:
    void Open(CmptInstance& card);
    void OnCard(EventContext& context);
    void OnBack();
    void OnHelp();

    std::vector<Ref<CmptInstance>> cards;  ///< in the table's order
    Ref<CmptInstance> opened;
};

}  // namespace Orvane
