#pragma once

#include <functional>

#include "data/equip/server_equip_data.h"
#include "data/hero/units.h"
#include "toolkit/button.h"
#include "widgets/tip_window.h"

namespace Orvane {

/// Which buttons a tip offers: none, or none because another piece is compared with this one, or all that apply.
enum class EquipMenu { Information = 0, Compared = 1, Actions = 2 };

/// Everything about one piece of equipment. Who shows it says what its buttons do; selling is the tip's own.
class EquipTip final : public Component {
public:
    static Ref<EquipTip> Create();
    /// With `replace` the hero wears another piece in that place.
    void Init(const Ref<ServerEquipData>& equip, EquipMenu menu, bool replace = false);
    const Ref<ServerEquipData>& Equip() const { return curEquip; }

    std::function<void()> onPuton, onUninst, onUpgrade, onReplace, onQuickOnSell;

    void OnConstruct() override;

private:
    void ShowAccessory();
    void ShowSuit();
    void QuickOnSell();
    void OnSell();

    Ref<ServerEquipData> curEquip;
};

struct EquipTipWindowArgs final : EventArgs {
    Ref<ServerEquipData> equip;
    Ref<NormalHero> hero;  ///< for whom it is meant; none to look at it only
    EquipMenu menu = EquipMenu::Information;
    Ref<Button> btn;            ///< what opened it; it is unselected at the end
    bool isSecretShow = false;  ///< alone in its place, as a reward

    EquipTipWindowArgs() = default;
    EquipTipWindowArgs(Ref<ServerEquipData> equip, Ref<NormalHero> hero, EquipMenu menu, Ref<Button> btn = nullptr,
                       bool isSecretShow = false)
        : equip(std::move(equip)), hero(std::move(hero)), menu(menu), btn(std::move(btn)), isSecretShow(isSecretShow) {}
};

/// A piece of equipment, beside the one that it would replace: put on, take off, strengthen, sell.
class EquipTipWindow final : public TipWindow {
public:
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::EquipTipWindow; }
    void SetData(EventArgs* args) override;
    const Ref<EquipTip>& GetCurEquipTip() const { return curEquipTip; }

protected:
    void OnInit() override;
    void OnShown() override;
    void OnHide() override;
    void OnClickBackButton(EventContext& context) override;

private:
    void OnPuton();
    void OnReplace();
    void OnUninst();
    void OnUpgrade();

    Ref<EquipTip> curEquipTip, comparedEquipTip;
    Vec2 initPos;
    Ref<ServerEquipData> curEquip;
    Ref<NormalHero> curHero;
    Ref<Button> curEquipBtn;
};

/// A piece that somebody else has, or that was just won. Scripts open it.
class TipEquipWindow final : public TipWindow {
public:
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::TipEquipWindow; }
    void SetData(EventArgs* args) override;

protected:
    void OnInit() override;
};

}  // namespace Orvane
