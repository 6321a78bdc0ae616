#pragma once

#include <functional>
#include <vector>

#include "data/hero/units.h"
#include "ui/warning_window.h"

namespace Orvane {

class UIManager;

/// Questions before heroes are used up, and before something is won that has no room.
class HeroWarnings {
public:
    using Heroes = std::vector<Ref<NormalHero>>;
    using Call = std::function<void()>;

    /// When rare ones are among them. Otherwise `defaultCall` runs at once.
    static void ShowHeroRareWarning(const Heroes& feedHeros, Call confirmCall, Call cancelCall, Call defaultCall);
    /// When some wear equipment: destroy it (`confirmCall`), or pay to keep it (`cancelCall`), on top of the gold that the rest costs.
    static void ShowHeroEquiReplaceWarning(const Heroes& feedHeros, Call confirmCall, Call cancelCall, Call defaultCall,
                                           int64_t restCosts = 0);
    /// The bag is full: go on all the same (`confirmCall`), or make it larger (`cancelCall`).
    enum class BagType { None = 0, Heroes = 1, Equipment = 2 };
    static void ShowHeroEquiBagExtendWarning(BagType bag, Call confirmCall, Call cancelCall);

    static void Register(UIManager& ui);
};

struct WarningHeroEquiReplaceWindowArg final : WarningWindowArg {
    int64_t num = 0;        ///< gold to keep the equipment
    int64_t restCosts = 0;  ///< gold that is paid in any case
    HeroWarnings::Heroes deveHeros;
    bool isEquip = true;  ///< else it warns of rare heroes
};

class HeroEquiReplaceWindow final : public EnforceWindow {
public:
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::HeroEquiReplaceWindow; }
    void SetData(EventArgs* args) override;
    void UnRegisterEvent() override { warningArg = nullptr; }  // closed, nobody answers it any more

protected:
    void OnInit() override;
    void OnShown() override { OpenAnim(); }

private:
    std::shared_ptr<WarningHeroEquiReplaceWindowArg> warningArg;
};

struct WarningHeroEquiBagExtendWindowArg final : WarningWindowArg {
    HeroWarnings::BagType bagType = HeroWarnings::BagType::None;
};

class HeroEquiBagExtendWindow final : public EnforceWindow {
public:
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::HeroEquiBagExtendWindow; }
    void SetData(EventArgs* args) override;
    void UnRegisterEvent() override { warningArg = nullptr; }  // closed, nobody answers it any more

protected:
    void OnInit() override;
    void OnShown() override { OpenAnim(); }

private:
    std::shared_ptr<WarningHeroEquiBagExtendWindowArg> warningArg;
};

/// The same question with an amount of any item. Scripts open it.
class WarningEquipReplaceWindow final : public EnforceWindow {
public:
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::WarningEquipReplaceWindow; }
    void SetData(EventArgs* args) override;
    void UnRegisterEvent() override { warningArg = nullptr; }  // closed, nobody answers it any more

protected:
    void OnInit() override;
    void OnShown() override { OpenAnim(); }

private:
    std::shared_ptr<WarningContainIconWindowArg> warningArg;
};

}  // namespace Orvane
