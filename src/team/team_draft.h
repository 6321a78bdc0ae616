#pragma once

#include <functional>

#include "data/hero/units.h"
#include "data/team/server_team_data.h"

namespace Orvane {

struct LevelInfoData;

/// A team while it is put together: what the screens of a fight show and change, until it is saved.
class TeamDraft {
public:
    static constexpr int heroPlaces = Team::MAX_TEAMMATE - Team::NORMAL_HERO_POS;

    /// One of the player's teams, as it was saved last.
    void Take(TeamTag tag);
    /// What the level decides: a place for its own hero, and whether god beasts may come.
    void SetLevel(const LevelInfoData* level);

    const Team& Shown() const { return team; }
    int64_t At(int place) const { return team.heroes[static_cast<size_t>(place)]; }
    bool Has(int64_t guid) const { return PlaceOf(guid) >= 0; }
    int PlaceOf(int64_t guid) const;
    bool IsFixed(int place) const { return place >= 0 && place == fixPos; }
    /// The first hero's place that is free; -1 when the team is full.
    int FreePlace() const;
    /// Heroes who will fight, without the level's own.
    int Fighters() const;
    bool BeastsMayCome() const { return !noBeasts; }

    /// A leader or a god beast takes its one place, a hero this place or the first free one. Whoever was there goes, or changes
    /// places when both fight already. False when nobody has room.
    bool Put(const HeroBase& unit, int place = -1);
    void Remove(int64_t guid);
    void Rename(const std::string& name) { team.name = name; }

    bool Changed() const;
    /// Keeps it, and tells the server what it doesn't know yet.
    void Save();

private:
    Team team;
    int fixPos = -1;
    bool noBeasts = false;
};

}  // namespace Orvane
