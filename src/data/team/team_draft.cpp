/*
 * Holds one team while it is edited, with the fight's seats laid over it. Take copies a stored
 * team, SetLevel or SetSeats sets the rules of the fight, and Put changes the copy. Reads through
 * At hide a unit whose place a guest has taken, but the unit stays in the team. Save hands over
 * the team without the seats.
 */
#include "data/team/team_draft.h"

#include <algorithm>

#include "data/battle_setup.h"
#include "data/level/level_table.h"
#include "data/localized_data_tool.h"
#include "data/server_data.h"

namespace Orvane {

/// Who hasn't chosen a defence for the arena yet begins with the first team.
void TeamDraft::Take(TeamTag tag) {
    auto& teams = ServerData<ServerTeamData>();
    const Team* saved = teams.GetTeamInfoByTag(tag);
    const Team* found = saved ? saved : teams.GetTeamInfoByTag(TeamTag::One);
    team = found ? *found : Team();
    // The defence gets its own tag, so saving it doesn't overwrite the first team. Another tag
    // that isn't stored keeps the tag One, and its changes go to the first team.
    if (!saved && found && tag == TeamTag::PvcDefense) team.tag = tag;
}

void TeamDraft::SetLevel(const LevelInfoData* level) {
    // Resting heroes are cleared too, so SetResting has to come after this call.
    seats = {};
    if (!level) return;
    if (level->nogodbeast > 0) seats.barred.insert(Team::GODBEAST_POS);
    if (level->storyhero <= 0) return;
    const EnemyPropertyData* property = Tables::Get<LevelDataSet>().GetEnemyProperty(level->storyheroproperty);
    // The level counts positions from 1: position 3 is place 2, the first hero's.
    seats.guests[level->storyheroposition - 1] = {.kind = TeamGuest::Kind::Story,
                                                  .hero = level->storyhero,
                                                  .level = property ? property->level : 0,
                                                  .star = property ? property->star : 0};
}

const TeamGuest* TeamDraft::GuestAt(int place) const {
    auto found = seats.guests.find(place);
    return found == seats.guests.end() ? nullptr : &found->second;
}

void TeamDraft::Invite(int place, const TeamGuest& guest) {
    if (place < Team::NORMAL_HERO_POS || place >= Team::MAX_TEAMMATE || IsFixed(place)) return;
    // Comes after the checks, so an invitation that fails doesn't send the earlier guest of this
    // kind away.
    Dismiss(guest.kind);
    seats.guests[place] = guest;
}

void TeamDraft::Dismiss(TeamGuest::Kind kind) {
    std::erase_if(seats.guests, [kind](const auto& entry) { return entry.second.kind == kind; });
}

void TeamDraft::DismissAt(int place) {
    if (!IsFixed(place)) seats.guests.erase(place);
}

std::string TeamDraft::WhyNot(int64_t guid) const {
    auto refused = seats.refused.find(guid);
    return refused != seats.refused.end() ? refused->second : LocalizedDataTool::GetString("SEARCH_GOD_HERO_USED");
}

int TeamDraft::PlaceOf(TeamGuest::Kind kind) const {
    auto found = std::ranges::find_if(seats.guests, [kind](const auto& entry) { return entry.second.kind == kind; });
    return found == seats.guests.end() ? -1 : found->first;
}

int TeamDraft::PlaceOf(int64_t guid) const {
    // Guid 0 is nowhere, and a unit under a guest isn't found.
    for (int place = 0; guid != 0 && place < Team::MAX_TEAMMATE; ++place)
        if (At(place) == guid) return place;
    return -1;
}

bool TeamDraft::StaysOutside(int place) const {
    if (At(place) == 0 || IsBarred(place) || Rests(At(place))) return At(place) != 0;
    int before = 0;
    // Without god beasts the number of heroes is limited, and the first places go first. If the
    // limit were 3 and places 2 to 5 were full, the hero in place 5 would have three before him
    // and stay outside.
    for (int other = Team::NORMAL_HERO_POS; other < place; ++other) before += At(other) != 0 ? 1 : 0;
    return IsBarred(Team::GODBEAST_POS) && before >= mostHeroesWithoutBeast;
}

int TeamDraft::FreePlace() const {
    for (int place = Team::NORMAL_HERO_POS; place < Team::MAX_TEAMMATE; ++place)
        if (At(place) == 0 && !GuestAt(place) && !IsBarred(place)) return place;
    return -1;
}

bool TeamDraft::Put(int place, int64_t guid) {
    if (place < 0 || place >= Team::MAX_TEAMMATE || IsFixed(place)) return false;
    DismissAt(place);
    // Clears the old place before the new one is written; the other way round it would erase the
    // unit just put. It searches the team itself, so a place under a guest is cleared too.
    if (guid != 0) std::ranges::replace(team.heroes, guid, int64_t{0});
    team.heroes[static_cast<size_t>(place)] = guid;
    return true;
}

bool TeamDraft::Changed() const {
    const auto& teams = ServerData<ServerTeamData>();
    const Team* saved = teams.GetTeamInfoByTag(team.tag);
    if (!saved) saved = teams.GetTeamInfoByTag(TeamTag::One);
    // Tags aren't compared, because a new defence is measured against the first team.
    return !saved || saved->name != team.name || saved->heroes != team.heroes;
}

void TeamDraft::Save(ServerTeamData::Answer answer) {
    auto& teams = ServerData<ServerTeamData>();
    const Team* known = teams.GetServerTeamInfoByTag(team.tag);
    // Compared with the confirmed copy, not the edited one, since a prepared team may be unknown
    // to the server.
    if (!known || *known != team) return teams.Submit(team, std::move(answer));
    teams.UpdateTeam(team);
    if (answer) answer(true);
}

}  // namespace Orvane
