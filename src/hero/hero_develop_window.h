#pragma once

#include <array>
#include <memory>

#include "hero/hero_panel.h"
#include "ui/smart_res_window.h"

namespace Orvane {

class HeroListPanel;
class HeroTrainPanel;
class HeroPiecePanel;

/// The page on which the player looks after his heroes: the list on the left, the chosen hero in the middle, and on the right
/// one of the panels that raise it.
class HeroDevelopWindow final : public PageWindow {
public:
    enum Tab { Info, Train, Equipment, Awake };

    HeroDevelopWindow();
    ~HeroDevelopWindow() override;
    WindowPage SelfPage() const override { return WindowPage::HeroDevelopWindow; }
    void OnInit() override;
    void OnShown() override;
    void Refresh() override;
    void InitData(EventArgs* args) override;

    /// None while the player has no hero.
    Ref<NormalHero> Hero() const;
    void ShowHero(int64_t guid);
    /// Redraws what the roster's or the bag's change touched.
    void Redraw();
    /// A tap in the list, which means something else while the hero is trained.
    void Tapped(const Ref<NormalHero>& hero);
    HeroTrainPanel* Training() const { return tab == Train ? training : nullptr; }
    HeroListPanel& Heroes() const { return *heroes; }
    /// An effect over the hero.
    void Celebrate(const std::string& effect);

private:
    void Choose(int newTab);
    void OnTab(EventContext& context);
    void OnBack();
    void OnNext();
    void OnPrevious();
    void OnLock();
    void OnAssist();
    void OnSwitch();
    void OnFashion();
    void ShowUnit();
    void ShowFigure(const HeroMainTableData& row, int fashion);
    void OnLocked();

    int64_t shown = 0;
    int tab = Info;
    std::string figure;  ///< who is shown, and in which dress
    Vec2 figurePlace;
    std::unique_ptr<HeroListPanel> heroes;
    std::unique_ptr<HeroPiecePanel> pieces;
    std::array<std::unique_ptr<HeroPanel>, 4> panels;
    HeroTrainPanel* training = nullptr;
};

}  // namespace Orvane
