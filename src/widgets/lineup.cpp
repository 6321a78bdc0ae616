/*
 * Fills one row of heads from three sources: the player's own roster, another player's detailed
 * team, or an attack record that knows only ids, levels and stars. The first two build unit
 * objects and meet in ShowUnits, while the third writes table rows straight into the heads.
 * OnConstruct must have run first, since it puts the hero heads into the list that Hero looks them
 * up in.
 */
#include "widgets/lineup.h"

#include "data/hero/hero_tables.h"
#include "data/hero/server_hero_data.h"
#include "data/server_data.h"
#include "data/team/server_team_data.h"
#include "protocol/arena.pb.h"
#include "toolkit/list.h"
#include "widgets/beast_heads.h"
#include "widgets/hero_heads.h"
#include "widgets/leader_heads.h"

namespace Orvane {
namespace {

constexpr int heroes = Team::MAX_TEAMMATE - Team::NORMAL_HERO_POS;

// A config_id of 0 marks an empty place and gives null, which ShowUnits takes as nobody there.
template <class Unit, class Record, class... More>
Ref<Unit> Make(const Record& record, More... more) {
    return record.config_id() ? MakeRef<Unit>(record, more...) : nullptr;
}

template <class Head>
void ShowLooks(Head& head, const HeroMainTableData* row, int level) {
    head.SetVisible(row != nullptr);
    head.SetTouchable(false);
    if (row) head.Init(*row, level);
}

}  // namespace

void DefenceHeroList::OnConstruct() {
    Get("leader")->SetClick([this](EventContext&) { Get<LeaderHead>("leader")->ShowSLeaderTip(); });
    Get("godBeast")->SetClick([this](EventContext&) { Get<GodbeastHead>("godBeast")->ShowGodBeastMsgTip(); });
    auto list = Get<List>("heroList");
    for (int slot = 0; slot < heroes; ++slot) {
        Ref<Component> item = list->AddItemFromPool();
        // The flag is read at the tap, not here, so a handler set once follows later changes of
        // _isSimple.
        if (auto* head = dynamic_cast<HeroHead*>(item.Get())) head->SetClick([this, head](EventContext&) { head->ShowHeroTip(_isSimple); });
    }
}

HeroHead* DefenceHeroList::Hero(int slot) const {
    return dynamic_cast<HeroHead*>(Get<List>("heroList")->GetChildAt(slot));
}

void DefenceHeroList::ShowUnits(const Ref<LeaderHero>& leader, const Ref<GodBeast>& beast, std::vector<Ref<NormalHero>> normalHero) {
    // Pads a short team with nulls and cuts a long one, so each slot below has an entry: three
    // fighters for four places get one null at the end.
    normalHero.resize(heroes);
    Get("leader")->SetVisible(leader != nullptr);
    Get<LeaderHead>("leader")->Init(leader);
    Get("godBeast")->SetVisible(beast != nullptr);
    Get<GodbeastHead>("godBeast")->Init(beast);
    for (int slot = 0; slot < heroes; ++slot)
        if (HeroHead* head = Hero(slot)) head->Init(normalHero[static_cast<size_t>(slot)]);
}

void DefenceHeroList::SetDefenceInfo(const Team& team) {
    _isSimple = false;
    const auto& roster = ServerData<ServerHeroData>();
    std::vector<Ref<NormalHero>> fighters;
    for (int place = Team::NORMAL_HERO_POS; place < Team::MAX_TEAMMATE; ++place)
        fighters.push_back(roster.GetNormalHero(team.heroes[static_cast<size_t>(place)]));
    ShowUnits(roster.GetLeaderHero(team.heroes[Team::LEADER_POS]), roster.GetGodBeast(team.heroes[Team::GODBEAST_POS]), fighters);
}

void DefenceHeroList::SetDefenceInfo(const GameMessage::TeamDetailInfo& detail) {
    _isSimple = true;
    std::vector<Ref<NormalHero>> fighters;
    // An entry without a hero still adds a null, so that those after it keep their slots.
    for (const GameMessage::HeroInfo& hero : detail.heroes()) fighters.push_back(Make<NormalHero>(hero, NormalHero::Whose::Other));
    ShowUnits(Make<LeaderHero>(detail.leader()), Make<GodBeast>(detail.godbeast()), fighters);
    HideLimits();
}

/// How far somebody else can still raise his heroes is his affair.
void DefenceHeroList::HideLimits() {
    for (int slot = 0; slot < heroes; ++slot)
        if (HeroHead* head = Hero(slot)) head->Get("max")->SetVisible(false);
}

void DefenceHeroList::SetDefenceInfo(const GameMessage::PVCAttack& attack) {
    auto row = [&](int place) -> const HeroMainTableData* {
        // A place beyond the end of the message counts as id 0 and so has no row.
        int id = place < attack.heroes_size() ? attack.heroes(place).configid() : 0;
        return id ? Tables::Get<HeroDataSet>().heroMainlist.Find(id) : nullptr;
    };
    auto level = [&](int place) { return place < attack.heroes_size() ? attack.heroes(place).level() : 0; };
    ShowLooks(*Get<LeaderHead>("leader"), row(Team::LEADER_POS), level(Team::LEADER_POS));
    ShowLooks(*Get<GodbeastHead>("godBeast"), row(Team::GODBEAST_POS), level(Team::GODBEAST_POS));
    for (int slot = 0; slot < heroes; ++slot) {
        HeroHead* head = Hero(slot);
        int place = Team::NORMAL_HERO_POS + slot;
        if (!head) continue;
        // Empties the head first; otherwise a place without a row would keep the hero of a team
        // shown earlier.
        head->Init(Ref<NormalHero>());
        // A row is found only for a place inside the message, so star() needs no range check of
        // its own.
        if (row(place)) head->Init(row(place), level(place), attack.heroes(place).star());
    }
    HideLimits();
}

}  // namespace Orvane
