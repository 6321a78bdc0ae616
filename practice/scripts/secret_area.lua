-- The way through the secret islands, for one or two players: rooms, roads, wounds, and the lord at the end.
--
-- A run has `level`, `map`, `room` (the row of the place where all stand, and `real`, the row that it turned out to be) and `members`,
-- the leader first: each has his `role`, `items` (what he carries, by slot, 0 for an empty one), `blessings` (skills by heroes' guids),
-- `offer` (the blessing that he may give away now) and `shop` (his goods, while he is in a shop).

-- The run that a player is on, and himself in it. Who answers for a room says which kinds of rooms he means.
function secretRun(role, ...)
    local run = need(role.secretRun, codes.closed)
    local kinds, fits = { ... }, select('#', ...) == 0
    for _, kind in ipairs(kinds) do fits = fits or run.real.roomtype == kind end
    need(fits, codes.closed)
    for _, member in ipairs(run.members) do
        if member.role == role then return run, member end
    end
    refuse(codes.closed)
end
