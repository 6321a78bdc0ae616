#pragma once

#include <array>
#include <memory>

#include "hero/hero_panel.h"
#include "ui/fight_end.h"
#include "ui/smart_res_window.h"

namespace Orvane {

class Figure;
class Graph;
class HeroEquipPanel;
class HeroListPanel;
class HeroTrainPanel;
class HeroPiecePanel;

/// The page on which the player looks after his heroes: the list on the left, the chosen hero in the middle. From there he goes
/// on to the panels that tell all about it and raise it.
class HeroDevelopWindow final : public PageWindow, public HeroPage {
public:
    enum Tab { Browse, Info, Train, Equipment, Awake };

    HeroDevelopWindow();
    ~HeroDevelopWindow() override;
    WindowPage SelfPage() const override { return WindowPage::HeroDevelopWindow; }
    void OnInit() override;
    void OnShown() override;
    void Refresh() override;
    void InitData(EventArgs* args) override;

    Ref<NormalHero> Hero() const override;
    void ShowHero(int64_t guid);
    void Redraw() override;
    Object& Self() override { return *this; }
    void RunPanelStep(std::string_view step, const std::function<void()>& body) override { RunStep(step, body); }
    /// A tap in the list, which means something else while the hero is trained.
    void Tapped(const Ref<NormalHero>& hero);
    HeroTrainPanel* Training() const { return tab == Train ? training : nullptr; }
    HeroListPanel& Heroes() const { return *heroes; }
    void Choose(int newTab);
    void ShowHeroes();

    Ref<Graph> EffectPlace() const;
    void React(const std::vector<std::string>& animations) override;
    /// Whoever stands in this holder does one of these once, unless it is busy.
    static void React(Graph& holder, std::vector<std::string> animations);
    static constexpr float figureScale = 110;
    /// Somebody with a figure: in its place of this holder, as large as it is drawn.
    static void ShowFigure(Graph& holder, Vec2 place, const HeroMainTableData& row, int fashion, float scale);
    static void ShowStars(Component& stars, int star, bool awake, float middle);

private:
    void OnTab(EventContext& context);
    void OnBack();
    void OnNext();
    void OnPrevious();
    void OnTouchHero();
    void OnLock();
    void OnAssist();
    void OnSwitch();
    void OnMore();
    void OnLess();
    void OnComment();
    void OnCommon();
    void OnGear();
    void OnHelp();
    void OnExplain();
    void OnFashion();
    void OnFashionClosed(EventArgs* args);
    void OnFashionTurned(EventArgs* args);
    std::shared_ptr<EventArgs> WhoIsDressed() const;
    void ShowUnit();
    /// How large the figure stands here.
    float Zoom() const;
    static Figure* Standing(Graph& holder);
    Figure* Standing() const;
    void OnLocked();
    void OnSynchronised();
    void LeavePage();

    int64_t shown = 0;
    int tab = Browse;
    std::string figure;  ///< who is shown, and in which dress
    Vec2 figurePlace;
    bool enters = true;   ///< the first figure after the page has opened comes slowly
    bool toShop = false;  ///< the player left the wardrobe for the shop, and finds it open again
    std::unique_ptr<HeroListPanel> heroes;
    std::unique_ptr<HeroPiecePanel> pieces;
    std::array<std::unique_ptr<HeroPanel>, 5> panels;
    HeroTrainPanel* training = nullptr;
};

}  // namespace Orvane
