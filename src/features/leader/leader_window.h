#pragma once

#include <memory>
#include <vector>

#include "data/hero/units.h"
#include "ui/smart_res_window.h"

namespace Orvane {

class ArtifactView;
class Figure;
class LeaderChoice;
class LeaderPanel;
class LeaderSkills;

/// The leaders: who goes first, what he can do, his skills, his weapon, and the points that the player gives him.
class LeaderDevelopWindow final : public PageWindow {
public:
    LeaderDevelopWindow();
    ~LeaderDevelopWindow() override;
    WindowPage SelfPage() const override { return WindowPage::LeaderDevelopWindow; }
    void OnInit() override;
    void InitData(EventArgs* args) override;
    void OnShown() override;
    void OnHide() override;
    void Refresh() override;

    /// Who leads; none before the player's record has come.
    Ref<LeaderHero> Leader() const;
    /// Opens a tab as if it had been tapped.
    void ShowTab(const char* tab);

private:
    void RegisterDots();
    void Redraw();
    void ShowModel(int fashion);
    void GrantTab(EventContext& context);
    void OnTouch();
    void OnFashion();
    void OnFashionLooked(EventArgs* args);
    void OnFashionLeft(EventArgs* args);
    void OnSynchronised();
    void OnChanged();
    void OnSkills();
    void OnTalent();
    void OnReset();
    void OnSacrificed();
    void OnHelp();
    void OnBack();
    bool WeaponLocked() const;

    std::vector<std::unique_ptr<LeaderPanel>> panels;
    LeaderSkills* skills = nullptr;
    std::unique_ptr<LeaderChoice> choice;
    std::unique_ptr<ArtifactView> artifact;
    int64_t shown = 0;  ///< whose figure stands there
    int shownFashion = 0;
    Vec2 figurePlace;
    bool inShop = false;  ///< the player went there from the wardrobe, which opens again afterwards
};

}  // namespace Orvane
