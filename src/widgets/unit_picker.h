#pragma once

#include <functional>
#include <string>
#include <vector>

#include "data/hero/units.h"
#include "toolkit/component.h"

namespace Orvane {

class TeamDraft;

/// Leaders or god beasts to choose from: the player's own, then those who may still come, with what that takes.
class UnitPicker {
public:
    /// `place` says who is asked for; `choose` gets the one who shall stand there.
    UnitPicker(Ref<Component> pane, int place, const TeamDraft& draft, std::function<void(int64_t unit)> choose);
    void Open();

private:
    struct Candidate {
        const HeroMainTableData* row;
        Ref<HeroBase> unit;  ///< none for those who aren't here yet
        std::string condition;
    };
    void Collect();

    Ref<Component> pane;
    int place;
    const TeamDraft& draft;
    std::function<void(int64_t)> choose;
    std::vector<Candidate> candidates;
};

}  // namespace Orvane
