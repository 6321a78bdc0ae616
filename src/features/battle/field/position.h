#pragma once

namespace Orvane {

/// A place of the battlefield, by its number in messages: 1 to 10 belong to the first team, 11 to 20 to the second, and
/// the weather has one of its own. This is the only place that counts places and tells sides.
class FieldPosition {
public:
    static constexpr int perTeam = 10;
    static constexpr int weather = 102;

    constexpr FieldPosition() = default;
    /// Numbers that the battlefield hasn't are no place.
    constexpr explicit FieldPosition(int number) : number(number >= 0 && number <= weather ? number : 0) {}
    /// The place with this seat (1 to 10) in a team.
    static constexpr FieldPosition Of(int team, int seat) { return FieldPosition((team - 1) * perTeam + seat); }

    constexpr int Number() const { return number; }
    constexpr bool IsSet() const { return number > 0; }
    /// Whom a unit there belongs to: 1, 2, or 3 for the weather.
    constexpr int Team() const { return number <= perTeam ? 1 : number <= perTeam * 2 ? 2 : 3; }
    /// Of a place where a unit is drawn: the side that looks to the left.
    constexpr bool OnRight() const { return Team() == 2; }

    /// Within its team; 0 for the weather.
    constexpr int Seat() const { return Team() == 3 ? 0 : number - (Team() - 1) * perTeam; }
    constexpr bool IsLeader() const { return Seat() == 1; }
    constexpr bool IsGodBeast() const { return Seat() == 2; }
    constexpr bool IsSummoned() const { return Seat() == 7; }
    constexpr bool IsWeather() const { return number == weather; }

    /// The same seat of the other team. The weather stays where it is.
    constexpr FieldPosition Opposite() const { return Team() == 3 ? *this : Of(3 - Team(), Seat()); }

    constexpr bool operator==(const FieldPosition&) const = default;

private:
    int number = 0;
};

}  // namespace Orvane
