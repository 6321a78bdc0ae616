#pragma once

#include <functional>
#include <vector>

#include "data/hero/units.h"
#include "toolkit/list.h"

namespace Orvane {

class TeamDraft;

/// The heroes who could join a team. A tap picks one, who then waits for a place; who is in the team already is taken out.
class HeroPicker {
public:
    HeroPicker(Ref<List> list, const TeamDraft& draft, std::function<void(int64_t hero)> takeOut, std::function<void()> picked);

    /// The player has opened it: it begins with the mightiest, and nobody waits.
    void Open() { picked = 0, list->FromTop(); }
    void Refresh();
    /// Only those of this quality from now on; 0 for all.
    void ShowQuality(int quality);
    /// The one who waits; 0 for none.
    int64_t Picked() const { return picked; }
    void Unpick() { picked = 0; }

private:
    void Draw(int index, Component& item);
    void OnClick(EventContext& context);

    Ref<List> list;
    const TeamDraft& draft;
    std::function<void(int64_t)> takeOut;
    std::function<void()> changed;
    std::vector<Ref<NormalHero>> heroes;
    int64_t picked = 0;
    int onlyQuality = 0;
};

}  // namespace Orvane
