/*
 * Keeps two views of one team: `draft` with what the player chose himself, and `shown` with what
 * the room server last said. Begin resets both, Put and Offer change the draft and send the
 * change, and Take brings in the server's view. ShowPartners then lays the others into the draft
 * as guests. Right after a choice the two views may differ, so `patience` lets a few messages pass
 * before the server's view replaces the own one. Who may fill a place follows from the player's
 * number in `players`, their count and who leads.
 */
#include "data/room/shared_choice.h"

#include <algorithm>
#include <cmath>
#include <tuple>

#include "data/own_guid.h"
#include "data/server_data.h"
#include "platform/clock.h"
#include "protocol/room.pb.h"
#include "protocol/shared.pb.h"

namespace Orvane {
namespace {

constexpr int leaderPlaces = Team::NORMAL_HERO_POS;

// A missing unit, or one without its table row, gives a guest that has only its kind, which stands
// for an empty place.
TeamGuest Partner(Ref<HeroBase> unit) {
    TeamGuest guest{.kind = TeamGuest::Kind::Partner};
    if (!unit || !unit->heroMain) return guest;
    guest.hero = unit->GetConfigId();
    guest.level = unit->GetLevel();
    guest.star = unit->GetStar();
    guest.fashion = unit->GetFashionId();
    guest.heroGuid = unit->GetGUID();
    guest.unit = std::move(unit);
    return guest;
}

/// Who stands there still is the same to those who show him.
void KeepUnits(std::vector<TeamGuest>& guests, const std::vector<TeamGuest>& before) {
    // The unit itself is left out of the comparison, because GuestsOf makes a new object for each
    // message even when nothing about the hero has changed.
    auto looks = [](const TeamGuest& one) { return std::tuple(one.heroGuid, one.hero, one.level, one.star, one.fashion); };
    for (size_t place = 0; place < guests.size() && place < before.size(); ++place)
        if (looks(guests[place]) == looks(before[place])) guests[place].unit = before[place].unit;
}

}  // namespace

// Two players get two places each: player 0 the first two for heroes, player 1 the next two. With
// more players each gets one. Somebody alone has all of them. Both ends are capped, so a number
// that is too high gives an empty range.
SharedChoice::Places SharedChoice::PlacesOf(int player, int players) {
    if (players <= 1) return {};
    int each = players == 2 ? 2 : 1, begin = Team::NORMAL_HERO_POS + std::max(player, 0) * each;
    return {std::min<int>(begin, Team::MAX_TEAMMATE), std::min<int>(begin + each, Team::MAX_TEAMMATE)};
}

std::vector<TeamGuest> SharedChoice::GuestsOf(const GameMessage::TeamDetailInfo& detail) {
    std::vector<TeamGuest> guests(Team::MAX_TEAMMATE, Partner(nullptr));
    if (detail.leader().config_id()) guests[Team::LEADER_POS] = Partner(MakeRef<LeaderHero>(detail.leader()));
    if (detail.godbeast().config_id()) guests[Team::GODBEAST_POS] = Partner(MakeRef<GodBeast>(detail.godbeast()));
    size_t place = Team::NORMAL_HERO_POS;
    for (const GameMessage::HeroInfo& hero : detail.heroes()) {
        if (place == guests.size()) break;
        if (hero.config_id()) guests[place] = Partner(MakeRef<NormalHero>(hero, NormalHero::Whose::Other));
        // An empty entry still takes its place, so the heroes after it don't move up.
        ++place;
    }
    return guests;
}

bool SharedChoice::IsPlaceOf(int place, int player, int players, bool leads) {
    return place < leaderPlaces ? leads || players <= 1 : PlacesOf(player, players).Has(place);
}

// The first of the three teams that has a hero is taken. It is copied, so completing it leaves the
// saved team alone.
Team SharedChoice::DefaultTeam() {
    const auto& teams = ServerData<ServerTeamData>();
    const Team* found = nullptr;
    for (TeamTag tag : {teams.NextMainTeam(), TeamTag::None, TeamTag::One}) {
        const Team* candidate = teams.GetTeamInfoByTag(tag);
        if (!found && candidate && candidate->HeroCount() > 0) found = candidate;
    }
    Team team = found ? *found : Team();
    teams.Complete(team);
    return team;
}

// Everything is reset before the arguments are read, so they mustn't refer to this object's own
// members, such as what Room() returns.
void SharedChoice::Begin(const BattleRoom& newRoom, const std::vector<int64_t>& newPlayers, bool leading, const TeamSeats& newRules) {
    *this = {};
    rules = newRules;
    room = newRoom;
    leads = leading;
    for (int64_t guid : newPlayers) players.push_back({guid, false});
    if (players.empty() && room.guid) {  // somebody is there, or nobody would choose together
        players = {{OwnGuid()}, {}};
        if (!leads) std::ranges::reverse(players);
    }
    shown.assign(Team::MAX_TEAMMATE, Partner(nullptr));
    ShowPartners();
}

int SharedChoice::OwnNumber() const {
    auto self = std::ranges::find(players, OwnGuid(), &Player::guid);
    if (self != players.end()) return static_cast<int>(self - players.begin());
    return leads ? 0 : 1;
}

bool SharedChoice::Owns(int place) const {
    return IsPlaceOf(place, OwnNumber(), static_cast<int>(players.size()), leads);
}

// Starts from the fight's rules each time, so a guest doesn't linger in a place that has become
// the player's own.
void SharedChoice::ShowPartners() {
    TeamSeats seats = rules;
    for (int place = 0; place < Team::MAX_TEAMMATE; ++place)
        if (!Owns(place)) seats.guests[place] = shown[static_cast<size_t>(place)];
    draft.SetSeats(seats);
}

/// The room's view of the own heroes is another one than the player's.
bool SharedChoice::Differs() const {
    for (int place = 0; place < Team::MAX_TEAMMATE; ++place)
        if (Owns(place) && draft.At(place) != shown[static_cast<size_t>(place)].heroGuid) return true;
    return false;
}

SharedChoice::News SharedChoice::Take(const GameMessage::GameMessage_RCUpdateSelectHeroInfoRET& push) {
    News news;
    endsAt = Clock::RealTime() + push.remainsecs();
    auto isReady = [&push](int seat) { return seat < push.readystatus_size() && push.readystatus(seat); };
    std::vector<Player> now;
    // Ready flags go by the seat in the message, not by the place in the shortened list: from
    // guids 7, 0, 9 the second player is 9, with the flag of seat 2.
    for (int seat = 0; seat < push.playerguids_size(); ++seat)
        if (push.playerguids(seat) > 0) now.push_back({push.playerguids(seat), isReady(seat)});  // others are empty
    // Without names they are those who are known, in the same order.
    if (now.empty())
        for (const Player& player : players) now.push_back({player.guid, isReady(static_cast<int>(now.size()))});
    auto same = [](const Player& a, const Player& b) { return a.guid == b.guid && a.ready == b.ready; };
    if (!now.empty() && !std::ranges::equal(now, players, same)) {
        news.players = true;
        // The number of players decides how the places are divided, so the team must be laid out
        // again when it changes.
        news.team = now.size() != players.size();
        players = std::move(now);
    }
    // Messages also come when nothing has changed. Comparing the serialised team avoids building
    // all units again for those.
    if (std::string team = push.team_detail().SerializeAsString(); team != lastTeam) {
        lastTeam = std::move(team);
        auto guests = GuestsOf(push.team_detail());
        KeepUnits(guests, shown);
        shown = std::move(guests);
        news.team = true;
    }
    // After a choice `patience` is 2: two messages that differ are let pass, and the third
    // replaces the own heroes with the room's. Messages that agree use none of it up.
    if (Differs() && patience-- <= 0) {
        Team own = draft.Shown();
        // Places of others are set to 0 here, as ShowPartners brings them in as guests.
        for (int place = 0; place < Team::MAX_TEAMMATE; ++place)
            own.heroes[static_cast<size_t>(place)] = Owns(place) ? shown[static_cast<size_t>(place)].heroGuid : 0;
        draft.Take(own);
        news.team = true;
    }
    if (news.team) ShowPartners();
    return news;
}

bool SharedChoice::IsReady() const {
    return std::ranges::any_of(players, [](const Player& one) { return one.guid == OwnGuid() && one.ready; });
}

bool SharedChoice::OthersAreReady() const {
    return std::ranges::all_of(players, [](const Player& one) { return one.guid == OwnGuid() || one.ready; });
}

// Rounded up, so 0.2 seconds still show as 1, and 0 appears only when the time is over.
int SharedChoice::SecondsLeft() const {
    return std::max(0, static_cast<int>(std::ceil(endsAt - Clock::RealTime())));
}

bool SharedChoice::HasChosen() const {
    return std::ranges::any_of(draft.Shown().heroes, [](int64_t unit) { return unit != 0; });
}

bool SharedChoice::Put(int place, int64_t unit) {
    if (!Owns(place)) return false;
    // Who comes from another of the own places leaves it.
    int before = draft.PlaceOf(unit);
    if (!draft.Put(place, unit)) return false;
    patience = 2;
    // The old place is emptied first, so that the room isn't told of the same unit in two places.
    // Moving from place 4 to 3 sends 0 for 4, then the unit for 3.
    if (before >= 0 && before != place) SendMsgSelectBattleHero(room, 0, before);
    SendMsgSelectBattleHero(room, unit, place);
    return true;
}

// With several players gaps are closed first: from heroes A, none, B somebody with two places
// brings A and B. Alone, the gap stays where it was.
void SharedChoice::Offer(const Team& team) {
    std::vector<int64_t> heroes;
    for (size_t place = Team::NORMAL_HERO_POS; place < team.heroes.size(); ++place)
        if (players.size() <= 1 || team.heroes[place]) heroes.push_back(team.heroes[place]);
    Team own;
    own.tag = team.tag;
    own.name = team.name;
    auto next = heroes.begin();
    for (int place = 0; place < Team::MAX_TEAMMATE; ++place) {
        int64_t& unit = own.heroes[static_cast<size_t>(place)];
        if (!Owns(place)) continue;
        if (place < leaderPlaces) unit = team.heroes[static_cast<size_t>(place)];
        else if (next != heroes.end()) unit = *next++;
    }
    draft.Take(own);
    patience = 2;
    if (lastTeam.empty()) return SendMsgSelectBattleHero(room, own);  // the room's first word comes after it
    std::vector<int> places;
    for (int place = 0; place < Team::MAX_TEAMMATE; ++place)
        if (Owns(place)) places.push_back(place);
    // Units and places are matched by index. An own place that got no hero is sent with 0.
    std::vector<int64_t> units;
    for (int place : places) units.push_back(own.heroes[static_cast<size_t>(place)]);
    SendMsgSelectBattleHero(room, units, places);
}

// Only tells the room. IsReady changes once Take hears it back.
void SharedChoice::SetReady(bool ready) const {
    if (ready) SendMsgSelectBattleHeroReady(room);
    else SendMsgCancelSelectHeroReady(room);
}

}  // namespace Orvane
