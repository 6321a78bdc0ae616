#pragma once

#include <vector>

#include "data/common_args.h"
#include "data/hero/hero_tables.h"
#include "toolkit/button.h"
#include "ui/smart_res_window.h"

namespace Orvane {

class List;

/// The qualities of heroes, from the commonest; controllers have a page for each, by these names.
constexpr int firstQuality = 3, lastQuality = 7;
std::string QualityName(int quality);

/// All heroes of a quality who have a page in the archives, in the order in which they are shown.
std::vector<const HeroMainTableData*> ArchivedHeroes(int quality);

/// The tab to open, from 0.
struct HeroAchivesPageArgs final : WinPageArgs {
    int rankType = 0;
    explicit HeroAchivesPageArgs(int rank = 0) : rankType(rank) {}
};

/// Whom to show, and among whom the player turns the pages.
struct HeroAchivesWinPageArgs final : WinPageArgs {
    const HeroMainTableData* heroMainTableData = nullptr;
    std::vector<const HeroMainTableData*> heroMainTableDatas;
};

/// The quality whose heroes stand together in the picture.
struct HeroAchivesRankArgs final : WinPageArgs {
    int heroQuality = firstQuality;
    explicit HeroAchivesRankArgs(int quality = firstQuality) : heroQuality(quality) {}
};

/// One hero in the archives: gray until the player has owned him.
class HeroAchivesCard final : public Button {
public:
    void Init(const HeroMainTableData& hero);
};

/// All heroes that there are, by quality.
class HeroAchivesWindow final : public PageWindow {
public:
    WindowPage SelfPage() const override { return WindowPage::HeroAchivesWindow; }
    void InitData(EventArgs* args) override;

protected:
    void OnInit() override;
    void OnShown() override;

private:
    int Quality() const { return firstQuality + curOpContentPane->GetController("rank")->Index(); }
    Ref<List> Cards() const;
    void ShowQuality();
    void OnCard(EventContext& context);
    void OnPhoto();
    void OnBack();

    std::vector<const HeroMainTableData*> heroList;
};

}  // namespace Orvane
