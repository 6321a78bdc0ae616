#pragma once

#include "toolkit/button.h"
#include "toolkit/graph.h"

namespace Orvane {

struct SecretareaItemTableData;

/// A slot for a thing that is used up in battle. A finger that stays on it reads what the thing does; that tap chooses nothing, so whoever
/// hears of it asks `Holding::Ended`.
class BattleItemBox final : public Button {
public:
    void OnConstruct() override;
    /// None empties it.
    void Init(const SecretareaItemTableData* item);
    const SecretareaItemTableData* Item() const { return item; }
    Ref<Graph> GetEffectPos() { return Get<Graph>("effectPos"); }

private:
    bool OnItemTouchBegin();

    const SecretareaItemTableData* item = nullptr;
};

}  // namespace Orvane
