-- Battles that a room server runs (rooms.lua).

-- A quitting player of a story battle says so here, and nowhere else.
function on.GameMessage_CRLeaveRoom(player, request)
    local role = player.account and player.account.role
    if not role then return end
    if not request.isClientBattle then return leaveRoom(role, request) end
    if request.isActiveQuit and role.battle then
        push(role, function()
            refund(role, role.battle.costs)
            role.battle = nil
        end)
    end
end

-- The units of a team as whole records, for other players.
function teamDetail(role, team)
    local detail = { tag = team.tag, name = team.name, heroes = {} }
    for _, guid in ipairs(team.heroes) do
        if role.leaders[guid] then detail.leader = leaderRecord(role, role.leaders[guid])
        elseif role.beasts[guid] then detail.godbeast = beastRecord(role, role.beasts[guid])
        elseif role.heroes[guid] then detail.heroes[#detail.heroes + 1] = heroRecord(role, role.heroes[guid]) end
    end
    return detail
end

