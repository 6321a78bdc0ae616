#pragma once

struct lua_State;

namespace Orvane {

/// What the room server shares with the client: the rules of battles, and how units are made of what players own.
///     battleTables()         the two records with the tables' rules and the units that may be summoned
///     battleUnit(record)     a hero's, leader's or god beast's unit; or battleUnit(hero, property), one of the tables
///     battleLevel(init, id)  adds a level's enemies and conditions to a start message
///     seconds()              on a steady clock
void BindBattle(lua_State* lua);

}  // namespace Orvane
