#pragma once

#include "data/hero/units.h"
#include "data/team/team_args.h"

namespace Orvane {

struct LevelInfoData;

/// A team while it is put together: what all screens of teams show and change, until it is saved. The fight's own rules, guests
/// and places that nobody may take, lie over it and are never saved.
class TeamDraft {
public:
    static constexpr int heroPlaces = Team::MAX_TEAMMATE - Team::NORMAL_HERO_POS;

    /// One of the player's teams, as it was saved last.
    void Take(TeamTag tag);
    void Take(const Team& other) { team = other; }
    const Team& Shown() const { return team; }

    /// What the level decides: a place for its own hero, and whether god beasts may come.
    void SetLevel(const LevelInfoData* level);
    void SetSeats(const TeamSeats& newSeats) { seats = newSeats; }
    void SetResting(std::set<int64_t> heroes) { seats.resting = std::move(heroes); }
    const TeamSeats& Seats() const { return seats; }
    const TeamGuest* GuestAt(int place) const;
    /// A guest brings only himself: who came in the same way before leaves.
    void Invite(int place, const TeamGuest& guest);
    void Dismiss(TeamGuest::Kind kind);
    void DismissAt(int place);
    /// None when there is no such guest; else where he stands.
    int PlaceOf(TeamGuest::Kind kind) const;

    /// The player's own, if no guest has taken the place.
    int64_t At(int place) const { return seats.guests.contains(place) ? 0 : team.heroes[static_cast<size_t>(place)]; }
    int PlaceOf(int64_t guid) const;
    bool Has(int64_t guid) const { return PlaceOf(guid) >= 0; }
    bool IsFixed(int place) const { return seats.IsFixed(place); }
    bool IsBarred(int place) const { return seats.barred.contains(place); }
    bool Rests(int64_t guid) const { return seats.resting.contains(guid) || seats.refused.contains(guid); }
    /// What the player reads who asks somebody that rests.
    std::string WhyNot(int64_t guid) const;
    /// In the team, but not in this fight.
    bool StaysOutside(int place) const;
    /// The first hero's place that is free; -1 when the team is full.
    int FreePlace() const;

    /// In place of whoever was there. He leaves his own place if he had one. False where the level's hero stands.
    bool Put(int place, int64_t guid);
    void Rename(const std::string& name) { team.name = name; }

    /// Something would be lost.
    bool Changed() const;
    /// Keeps it, and tells the server what it doesn't know yet. `answer` comes at once when it knows all.
    void Save(ServerTeamData::Answer answer = nullptr);

private:
    Team team;
    TeamSeats seats;
};

}  // namespace Orvane
