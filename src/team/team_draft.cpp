/*
 * Holds an editable copy of one team, so that taps don't touch the saved data before Save().
 * Places are indexes into `heroes`, and guid 0 means an empty place. A level may reserve one place
 * for its own hero, which is skipped when fighters are counted or a free place is sought.
 */
#include "team/team_draft.h"

#include <algorithm>

#include "data/level/level_table.h"
#include "data/server_data.h"

namespace Orvane {
namespace {

constexpr int mostHeroesWithoutBeast = 3;

}  // namespace

void TeamDraft::Take(TeamTag tag) {
    auto& teams = ServerData<ServerTeamData>();
    const Team* saved = teams.GetTeamInfoByTag(tag);
    // An unknown tag falls back to the first team, so Shown().tag can differ from the tag asked
    // for.
    if (!saved) saved = teams.GetTeamInfoByTag(TeamTag::One);
    team = saved ? *saved : Team();
}

void TeamDraft::SetLevel(const LevelInfoData* level) {
    // The level counts positions from 1: position 3 becomes place 2.
    fixPos = level && level->storyhero > 0 ? level->storyheroposition - 1 : -1;
    noBeasts = level && level->nogodbeast > 0;
}

int TeamDraft::PlaceOf(int64_t guid) const {
    auto found = std::ranges::find(team.heroes, guid);
    return guid == 0 || found == team.heroes.end() ? -1 : static_cast<int>(found - team.heroes.begin());
}

int TeamDraft::FreePlace() const {
    for (int place = Team::NORMAL_HERO_POS; place < Team::MAX_TEAMMATE; ++place)
        if (At(place) == 0 && !IsFixed(place)) return place;
    return -1;
}

int TeamDraft::Fighters() const {
    int count = 0;
    for (int place = Team::NORMAL_HERO_POS; place < Team::MAX_TEAMMATE; ++place) count += At(place) != 0 && !IsFixed(place) ? 1 : 0;
    return noBeasts ? std::min(count, mostHeroesWithoutBeast) : count;
}

bool TeamDraft::Put(const HeroBase& unit, int place) {
    if (unit.GetType() == HeroTypeEnum::Leader) place = Team::LEADER_POS;
    else if (unit.GetType() == HeroTypeEnum::GodBeast) place = Team::GODBEAST_POS;
    else if (place < Team::NORMAL_HERO_POS || IsFixed(place)) place = FreePlace();
    if (place < 0) return false;
    int before = PlaceOf(unit.GetGUID());
    // Whoever stood in the new place gets the unit's old one: a hero going from place 2 to 4 sends
    // the one at 4 to 2.
    if (before >= 0) team.heroes[static_cast<size_t>(before)] = At(place);
    team.heroes[static_cast<size_t>(place)] = unit.GetGUID();
    return true;
}

void TeamDraft::Remove(int64_t guid) {
    // A leader can't be taken out, only replaced through Put().
    if (int place = PlaceOf(guid); place > Team::LEADER_POS) team.heroes[static_cast<size_t>(place)] = 0;
}

bool TeamDraft::Changed() const {
    const Team* saved = ServerData<ServerTeamData>().GetTeamInfoByTag(team.tag);
    return !saved || *saved != team;
}

void TeamDraft::Save() {
    auto& teams = ServerData<ServerTeamData>();
    // Compares with the server's copy, unlike Changed(), so a team can be sent even when the
    // player changed nothing.
    const Team* known = teams.GetServerTeamInfoByTag(team.tag);
    if (!known || *known != team) teams.Submit(team);
}

}  // namespace Orvane
