#pragma once

#include <functional>
#include <vector>

#include "data/hero/units.h"
#include "ui/smart_res_window.h"

namespace Orvane {

using FeedingAnswer = std::function<void()>;
using FedHeroes = std::vector<Ref<NormalHero>>;

/// Rare heroes are about to be used up: goes on with `confirm`, or with `otherwise` when none is rare.
void ShowHeroRareWarning(const FedHeroes& feedHeros, FeedingAnswer confirm, FeedingAnswer cancel, FeedingAnswer otherwise);
/// Some wear equipment: it is lost with them, or taken off for gold. Without any, `otherwise`.
void ShowHeroEquiReplaceWarning(const FedHeroes& feedHeros, FeedingAnswer destroy, FeedingAnswer uninstall, FeedingAnswer otherwise);

struct WarningHeroEquiReplaceWindowArg final : EventArgs {
    FedHeroes deveHeros;
    bool isEquip = true;
    int64_t num = 0;  ///< gold for taking the equipment off
    FeedingAnswer confirmCall, cancelCall;
};

/// Asks before heroes are used up who are rare, or who wear something.
class HeroEquiReplaceWindow final : public EnforceWindow {
public:
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::HeroEquiReplaceWindow; }
    void OnInit() override;
    void SetData(EventArgs* args) override;

private:
    void OnDestroy();
    void OnUninstall();
    void Answer(FeedingAnswer WarningHeroEquiReplaceWindowArg::*call);

    std::shared_ptr<WarningHeroEquiReplaceWindowArg> arg;
};

}  // namespace Orvane
