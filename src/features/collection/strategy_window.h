#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "data/hero/collection_args.h"
#include "toolkit/component.h"
#include "ui/smart_res_window.h"

namespace Orvane {

struct HeroStrategyTableData;
struct RecBattleTableData;
struct TestStagegMsg;

/// A team that goes well with the hero, and a battle that shows it.
class HeroStragegRecommend final : public Component {
public:
    void OnConstruct() override;
    /// None of a formation empties it.
    void Init(const HeroStrategyTableData* strategy, const RecBattleTableData* formation, const HeroStrategyArgs& args);

    /// Starts a demonstration, which leads back to where `returns` says. Whoever has the battles sets it.
    static inline std::function<void(const std::string& name, std::shared_ptr<TestStagegMsg> returns)> startTestBattle;

private:
    void OnPlay();
    void OnMore();

    const RecBattleTableData* recBattle = nullptr;
    std::string more;  ///< an address
    int heroId = 0;
    int64_t heroGuid = 0;
};

/// How to play a hero: what he is good at, what he should wear, who should stand beside him.
class HeroStrategyWindow final : public Component {
public:
    void OnConstruct() override;
    void Init(const HeroStrategyArgs& args);

private:
    void ShowAbility(const HeroStrategyTableData& row);
    void ShowFormation(size_t index);

    HeroStrategyArgs given;
    const HeroStrategyTableData* strategy = nullptr;
    std::vector<const RecBattleTableData*> formations;
};

/// Advice on one hero. Opened by GetHeroComment.
class HeroCommentWindow final : public EnforceWindow {
public:
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::HeroCommentWindow; }
    void SetData(EventArgs* args) override;

protected:
    void OnInit() override;
    void OnShown() override;
    void OnHide() override;
};

}  // namespace Orvane
