#pragma once

#include <vector>

#include "data/hero/units.h"
#include "toolkit/button.h"
#include "toolkit/list.h"

namespace Orvane {

/// One of the player's heroes; whom his friends may borrow now bears a mark.
class FriendHeroHead final : public Button {
public:
    void OnConstruct() override;
    void Init(const Ref<NormalHero>& hero, bool assist);
    void SetChosen(bool chosen);
};

/// The player's heroes, to choose the one whom his friends may borrow.
class LendPanel {
public:
    explicit LendPanel(Ref<List> list);
    /// The lent one first, then the mightiest.
    void Refresh();
    /// The player has opened it.
    void Open() { picked = 0, list->FromTop(); }
    void Confirm() const;

private:
    void Draw(int index, Component& row) const;
    void OnHero(EventContext& context);

    Ref<List> list;
    std::vector<Ref<NormalHero>> heroes;
    int64_t picked = 0;  ///< the hero himself: the list may be sorted anew meanwhile
};

}  // namespace Orvane
