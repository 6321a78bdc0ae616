#pragma once

#include <memory>

#include "toolkit/button.h"
#include "toolkit/graph.h"
#include "toolkit/long_press.h"

namespace Orvane {

struct SecretareaItemTableData;

/// A slot for a thing that is used up in battle. A finger that stays on it reads what the thing does.
class BattleItemBox final : public Button {
public:
    /// None empties it.
    void Init(const SecretareaItemTableData* item);
    const SecretareaItemTableData* Item() const { return item; }
    Ref<Graph> GetEffectPos() { return Get<Graph>("effectPos"); }

private:
    void OnItemTouchBegin();

    const SecretareaItemTableData* item = nullptr;
    std::unique_ptr<LongPress> press;
};

}  // namespace Orvane
