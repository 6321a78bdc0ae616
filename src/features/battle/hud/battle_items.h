#pragma once

#include <functional>
#include <vector>

#include "toolkit/list.h"

namespace Orvane {

struct SecretareaItemTableData;

/// What the player has brought into a battle of the secret area, each for one use. A tap chooses a thing in place of a skill;
/// while the battle plays by itself, it is what the next hero uses.
class BattleItems {
public:
    explicit BattleItems(Component& content);

    /// Ids by slot; what no table knows is an empty one.
    void Show(std::vector<int> items);
    /// The thing in this slot, from 1, was used.
    void Remove(int slot);
    /// Marks what is chosen now.
    void Refresh();
    void SetVisible(bool visible) { list->SetVisible(visible); }
    std::function<void()> onChosen;

private:
    void OnTap(int slot, const SecretareaItemTableData& item);

    Ref<List> list;
    int autoSlot = 0;  ///< what the next hero uses by himself
};

}  // namespace Orvane
