#pragma once

#include <array>
#include <memory>

#include "collection/combine_widgets.h"
#include "platform/routine.h"
#include "ui/smart_res_window.h"

namespace Orvane {

struct GachaResultWindowArg;

/// Makes one hero of up to four others. The places fill themselves with those whom the player would miss least.
class HeroCombineWindow final : public PageWindow {
public:
    WindowPage SelfPage() const override { return WindowPage::HeroCombineWindow; }
    void InitData(EventArgs* args) override;
    void Refresh() override;

protected:
    void OnInit() override;
    void OnShown() override;
    void OnHide() override;

private:
    static constexpr size_t places = 4;

    Ref<CmptCombineItem> Slot(size_t place) const;
    void Select(const HeroCombineTableData& row);
    /// Who may stand in each place, the strictest demand first.
    void Fill();
    void ShowSlots();
    void OnSlot(EventContext& context);
    void OnCombine();
    void OnCompose();
    void OnBack();
    void OnHelp();

    void OnHeroCombine(EventArgs* args);
    Routine Celebrate(std::shared_ptr<GachaResultWindowArg> result);
    void EndCelebration();

    Ref<Component> panel;
    const HeroCombineTableData* recipe = nullptr;
    std::array<Ref<NormalHero>, places> chosen;
    Routines routines;
};

/// Whom to take for one place. What is chosen when the window closes, by whichever way, is taken.
struct MaterialChooseArgs final : EventArgs {
    Ref<NormalHero> selected;
    std::vector<MetarialHero> heroes;
    std::function<void(const Ref<NormalHero>&)> SelectCallBack;
};

class MaterialChooseWindow final : public EnforceWindow {
public:
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::MaterialChooseWindow; }
    void SetData(EventArgs* args) override;

protected:
    void OnInit() override;
    void OnShown() override { OpenAnim(); }

private:
    void DrawCard(int index, Component& item);
    void OnCard(EventContext& context);
    void OnClose();

    std::shared_ptr<MaterialChooseArgs> given;
    int selected = -1;
};

}  // namespace Orvane
