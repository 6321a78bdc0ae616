-- Teams: leader, god beast and four heroes by position, 0 for an empty one. Four to choose from, the fifth defends in the arena.
local DEFENCE = 5

function leaveTeams(role, guid)
    for _, team in pairs(role.teams) do
        for i, member in ipairs(team.heroes) do
            if member == guid then team.heroes[i] = 0 end
        end
    end
end

-- What the client sent, checked. The hero of a level's story stands for itself, by a number that isn't a guid.
function readTeam(role, info)
    local heroes, seen, fighters = {}, {}, 0
    need(#info.heroes <= 6, codes.unknown)
    for i = 1, 6 do
        local guid = info.heroes[i - 1] or 0
        if tables.HeroData.heroMainlist[guid] then guid = 0 end
        if guid ~= 0 then
            local owned = i == 1 and role.leaders or i == 2 and role.beasts or role.heroes
            need(owned[guid] and not seen[guid], codes.unknown)
            seen[guid] = true
        end
        heroes[i] = guid
    end
    need(heroes[1] ~= 0, codes.unknown)
    return { tag = info.tag, name = info.name, heroes = heroes }
end

answer('CGSubmitTeam', function(role, request)
    local info = need(request.team_info, codes.unknown)
    need(info.tag >= 0 and info.tag <= DEFENCE, codes.unknown)
    local team = readTeam(role, info)
    if team.tag == 0 then  -- for the next fight only, and nobody waits for an answer
        role.nextTeam = team
        return false
    end
    role.teams[team.tag] = team
    return {}
end)

-- Who fights now: what the window of this fight sent, or else the main team.
function fightingTeam(role, forRoom)
    local team = forRoom and role.nextTeam or role.teams[role.mainteam] or role.teams[1]
    if forRoom then role.nextTeam = nil end
    return team
end

answer('CGSetMainTeamTag', function(role, request)
    need(request.tag >= 1 and request.tag < DEFENCE, codes.unknown)
    role.mainteam = request.tag
    return {}
end)

answer('CGFetchTeam', function(role) return { mainteamtag = role.mainteam, team_info_list = inOrder(role.teams, true) } end)
