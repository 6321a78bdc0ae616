#pragma once

#include <cstdint>

#include "toolkit/button.h"

namespace Orvane {

class ISkill;

/// A blessing is a skill that a hero has while the way lasts; its id ends with its level.
constexpr int BlessingLevel(int skill) {
    return skill % 100;
}
bool IsHighestBlessing(int skill);

/// A blessing's picture and level.
class ItemBless final : public Component {
public:
    static Ref<ItemBless> Create();
    /// One that the tables lack changes nothing.
    void Init(int skill);
};

/// A hero and the blessing that he has.
class CmptBlessSelect final : public Button {
public:
    static Ref<CmptBlessSelect> Create();
    /// Nobody with `hero` 0, no blessing with `skill` below 1.
    void Init(int skill, int64_t hero);
    void ShowEffect();
    int64_t Hero() const { return hero; }
    bool IsHave() const { return GetController("state")->Page() == "have"; }
    bool IsLimitLV() const { return isLimitLV; }

private:
    int64_t hero = 0;
    bool isLimitLV = false;
};

}  // namespace Orvane
