#pragma once

#include <memory>
#include <vector>

#include "data/hero/units.h"
#include "ui/smart_res_window.h"

namespace Orvane {

class BeastCores;
class BeastGrowth;
class BeastModel;
class BeastParts;

/// The god beasts: one stands in the middle, with what it can do, its parts, and the core whose power it brings to battle.
class SpiritAnimalNewMainWindow : public PageWindow {
public:
    /// What the player looks at: the whole beast, its own next level, one of its parts, its cores.
    enum class View { Rest, Level, Part, Core };

    SpiritAnimalNewMainWindow();
    ~SpiritAnimalNewMainWindow() override;
    WindowPage SelfPage() const override { return WindowPage::SpiritAnimalMainWindow; }
    void OnInit() override;
    void InitData(EventArgs* args) override;
    void OnShown() override;
    void FitScreen() override;
    void OnHide() override;
    void Refresh() override;

    /// The one on show; none when the player owns none.
    const Ref<GodBeast>& Beast() const { return beast; }
    View CurrentView() const { return view; }
    void Look(View at, int part = -1);

protected:
    /// What the older page has too. The beast eats to grow, or takes materials.
    void Furnish(const std::string& package, bool eats);
    virtual void Redraw();
    virtual void OnBack();
    virtual void OnCoreUnlock(EventArgs* args);
    void TellUnlocked(const Ref<GodBeast>& grown, int slot);

private:
    /// How far a beast has grown, to tell the player what has changed.
    struct Growth {
        int level = 0;
        int64_t exp = 0;
        std::vector<int> parts;
    };

    void FillList();
    void ShowArrows();
    void Choose(const Ref<GodBeast>& chosen);
    void RegisterDots();
    void OnBeast(EventContext& context);
    void OnOneKey();
    void OnHelp();
    void OnGrown();
    void OnCoreUp(EventArgs* args);
    void Tell(const Ref<Component>& made, const char* called);
    void QuickRefresh();
    void TellGrowth(const Growth& before);

    Ref<GodBeast> beast;
    View view = View::Rest;
    Growth growth;
    std::unique_ptr<BeastModel> model;
    std::unique_ptr<BeastParts> parts;
    std::unique_ptr<BeastGrowth> levels;
    std::unique_ptr<BeastCores> cores;
    Ref<Component> news;  ///< tells of a core
};

}  // namespace Orvane
