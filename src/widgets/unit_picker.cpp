/*
 * Offers the leaders or the god beasts for one place of a team and passes the tapped one on.
 * Opening collects the candidates and fills the list from them; a tap is turned back into a
 * candidate by its position in the list, so both must keep the same order. The draft is only read
 * here: the change is left to the callback, and the draft is asked afterwards whether it happened.
 */
#include "widgets/unit_picker.h"

#include <algorithm>

#include "data/god_beast/god_beast_tables.h"
#include "data/hero/hero_tables.h"
#include "data/hero/server_hero_data.h"
#include "data/leader/leader_tables.h"
#include "data/localized_data_tool.h"
#include "data/server_data.h"
#include "data/short_words.h"
#include "data/team/team_draft.h"
#include "toolkit/list.h"
#include "ui/ui_manager.h"
#include "widgets/beast_heads.h"

namespace Orvane {

UnitPicker::UnitPicker(Ref<Component> given, int place, const TeamDraft& draft, std::function<void(int64_t)> choose)
    : pane(std::move(given)), place(place), draft(draft), choose(std::move(choose)) {
    // The handler holds the picker's address, so the picker must stay where it is for as long as
    // the list can be tapped. The constructor's parameters hide the members of the same name,
    // hence the explicit access through this.
    pane->Get<List>("selectionList")->OnClickItem([this](EventContext& context) {
        int index = pane->Get<List>("selectionList")->ChildIndex(context.item.Get());
        if (index < 0 || index >= static_cast<int>(candidates.size())) return;
        const Candidate& candidate = candidates[static_cast<size_t>(index)];
        if (candidate.unit && this->draft.Rests(candidate.unit->GetGUID()))
            return UIManager::Instance()->ShowPopWarning(this->draft.WhyNot(candidate.unit->GetGUID()));
        if (!candidate.unit) return UIManager::Instance()->ShowPopWarning(candidate.condition);
        this->choose(candidate.unit->GetGUID());
        // The callback may leave the draft as it was, so success is announced only when the unit
        // really stands there now.
        if (this->draft.At(this->place) == candidate.unit->GetGUID()) ShowWords("SELECT_CHANGE_SUCCESS");
    });
}

void UnitPicker::Collect() {
    candidates.clear();
    const auto& roster = ServerData<ServerHeroData>();
    const auto& heroes = Tables::Get<HeroDataSet>().heroMainlist;
    auto add = [&](const auto& owned, const auto& table, auto condition) {
        for (const auto& unit : owned)
            if (unit->heroMain) candidates.push_back({unit->heroMain, unit.Get(), ""});
        // Marks the end of the owned ones, so that rows are compared with those alone. With 1 and
        // 2 owned and 1, 2 and 3 open in the table, this is 2 and only 3 is added as locked.
        size_t here = candidates.size();
        for (const auto& row : table) {
            const HeroMainTableData* hero = row.whetherOpen ? heroes.Find(row.id) : nullptr;
            bool known = std::any_of(candidates.begin(), candidates.begin() + static_cast<std::ptrdiff_t>(here),
                                     [&](const Candidate& other) { return other.row->id == row.id; });
            if (hero && !known) candidates.push_back({hero, nullptr, condition(row)});
        }
    };
    if (place == Team::LEADER_POS) add(roster.GetLeaderHeroList(), Tables::Get<LeaderMainDataSet>().LeaderMainList, UnlockPrompt);
    else
        add(roster.GetGodBeastList(), Tables::Get<GodbeastDataSet>().godbeastList,
            [](const GodbeastTableData& row) { return LocalizedDataTool::GetString(row.unlockprompt); });
}

void UnitPicker::Open() {
    Collect();
    pane->Get<List>("selectionList")->FromTop().Fill(candidates, [&](Button& card, const Candidate& candidate) {
        ShowHeadPicture(card, *candidate.row, HeadPicture::Card);
        bool fights = candidate.unit && draft.At(place) == candidate.unit->GetGUID();
        // The one standing at this place comes first in the choice, since it is owned as well and
        // would otherwise show as merely unlocked.
        card.GetController("state")->SetPage(fights ? "battle" : candidate.unit ? "unlock" : "lock");
        card.Get("level")->SetText(candidate.unit ? std::to_string(candidate.unit->GetLevel()) : "");
        card.Get("name")->SetText(LocalizedDataTool::GetString(candidate.row->name));
        card.Get("unlcokCondition")->SetText(candidate.condition);
    });
}

}  // namespace Orvane
