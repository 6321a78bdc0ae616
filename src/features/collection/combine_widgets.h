#pragma once

#include <functional>
#include <vector>

#include "data/hero/combine_table.h"
#include "data/hero/units.h"
#include "data/item/client_item_data.h"
#include "toolkit/button.h"

namespace Orvane {

/// A hero of whom nobody needs to exist: one that a recipe asks for, or makes.
struct SampleCardData {
    int cardId = 0, cardLevel = 0, cardStar = 0;
    bool userhave = false;  ///< the player owns one of that kind; others are gray
};

/// A hero's card in a combination. A tap on one that isn't a place to fill tells who it is.
class CmptCombineItem final : public Component {
public:
    void OnConstruct() override;
    void Init(const HeroCombineTableData& recipe, bool showTip);
    void Init(const NormalHero& hero);
    void Init(const SampleCardData& sample, bool showTip);
    /// An empty place.
    void Reset();

private:
    void Show(int hero, int star, int level, bool owned, bool showTip);

    Ref<ClientItemData> data;
    bool tip = false;
};

/// A recipe that makes a material of another one, with its own materials.
class CmptComposeGroup final : public Component {
public:
    /// None leaves the group empty.
    void Init(const SampleCardData* target, const HeroCombineTableData* recipe);
};

/// Whether the player owns a hero of this kind, at any star and level.
bool HaveHero(int hero);

/// Somebody of the player's who may become material, and what speaks against it.
struct MetarialHero {
    MetarialHero() = default;
    MetarialHero(const Ref<NormalHero>& hero, const HeroCombineTableData::Material& need);

    Ref<NormalHero> data;
    int levelsum = 0;              ///< of all skills
    const char* reason = nullptr;  ///< key of the text that tells why not; none for a suitable one

    bool IsSuitable() const { return !reason; }
};

/// The player's heroes of the kind that a recipe asks for. Whom he would miss least comes first, whom he can't give away last.
std::vector<MetarialHero> MaterialsFor(const HeroCombineTableData::Material& need);

/// One of them, with skills, to choose from.
class CmptMaterialCard final : public Button {
public:
    void Init(const MetarialHero& hero);
};

}  // namespace Orvane
