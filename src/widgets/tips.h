#pragma once

#include "platform/ref.h"

namespace Orvane {

class ClientItemData;
class UIManager;

/// What tells more about something that was tapped. A tap beside it or the back key closes it.
/// Heads and skills open theirs themselves (`HeroHead::ShowHeroTip`, `SkillIcon::ShowSkillTip`).
class Tips {
public:
    /// The tip that fits the item: a hero, a god beast, a costume, or any other.
    static void Show(const Ref<ClientItemData>& item);
    static void ShowItem(int item);
    /// The item's own words, even for a hero's card.
    static void ShowItemTip(const Ref<ClientItemData>& item);
    static void ShowHeroAndCardTip(const Ref<ClientItemData>& item);
    static void ShowFashionTip(const Ref<ClientItemData>& item);
    static void ShowEquipTip(const Ref<ClientItemData>& item);
    static void ShowGodBeastTip(const Ref<ClientItemData>& item);
    static void ShowMaterialNotEnough(int item);

    /// What the back key does first: all skill tips go, then one tip of a unit. True when that was all it had to do.
    static bool Close();
    static void Register(UIManager& ui);
};

}  // namespace Orvane
