-- The search for the gods: a way through three regions. Where there are two fights, whoever has won one rests in the other. One lost fight
-- ends it.
local SEARCH, FIRST_HERO = 8, 3  -- the kind of battle, and the place of a team's first hero
local START, GIVE_UP = 1, 2
local data = tables.SearchGodsData

answer('CGGetSearchGodsInfo', function(role)
    local search = role.search
    if not search then return { mapid = 0 } end
    return { mapid = search.map, sglevelid = search.level, passid = search.passed, restingheroes = search.resting }
end)

answer('CGSearchGodsCtrl', function(role, request)
    if request.cmd == GIVE_UP then
        need(role.search, codes.closed)
        role.search = nil
        return { data = -1 }
    end
    need(request.cmd == START and not role.search, codes.taken)
    local items = pay(role, { { constant('searchgods_ticket'), 1 } })
    local maps = data.SearchGodsMainList.rows
    local map = maps[settings.searchMap or math.random(#maps)]
    role.search = { map = map.id, level = -1, passed = -1, resting = {} }  -- nobody has fought yet
    return { data = map.id, items = items }
end)

local function goOn(role, fought, team, stop)
    local search = role.search
    local other = stop.levelid1 == fought and stop.levelid2 or stop.levelid1
    if other ~= 0 and search.passed ~= other then
        search.level, search.passed = stop.id, fought
        for i = FIRST_HERO, #team.heroes do
            if team.heroes[i] ~= 0 then table.insert(search.resting, team.heroes[i]) end
        end
        return stop.id
    end
    search.level, search.passed, search.resting = stop.nextlevel, -1, {}
    if stop.nextlevel ~= -1 then return stop.nextlevel end
    role.search = nil
    return 0
end

answer('CGFightSearchGods', function(role, request)
    local team, search = teamForFight(role), need(role.search, codes.closed)
    local stop = need(data.SearchGodsLevelList[search.level ~= -1 and search.level or data.SearchGodsMainList[search.map].firstlevel], codes.unknown)
    local fought = request.levelid
    need(fought ~= 0 and (fought == stop.levelid1 or fought == stop.levelid2), codes.unknown)
    need(fought ~= search.passed, codes.taken)
    for _, tired in ipairs(search.resting) do
        for _, guid in ipairs(team.heroes) do need(guid ~= tired, codes.inUse) end
    end
    local row = need(tables.LevelData.levelInfoList[fought], codes.unknown)
    local costs = entry(row)
    payAside(role, costs)
    local guid, server = startRoom { type = SEARCH, level = row, players = { role }, teams = { team }, finished = function(_, victory, _, battle)
        push(role, function()
            local rewards, units, going, resting = gain(role, 0, 0), { heroes = {} }, 0, {}
            if victory then
                rewards, units = levelRewards(role, row, team, 0, false, false)
                for i = 1, 6 do gain(role, stop['rewarditem' .. i], stop['itemnum' .. i], rewards) end
                going = goOn(role, fought, team, stop)
                resting = role.search and role.search.resting or {}
            else
                refund(role, costs)
                feedTeam(role, team, { leader = 0, hero = 0, beast = 0 }, rewards, units)
                role.search = nil
            end
            tellAfter('GameMessage_GCSearchGodsFightResultRET', {
                result = 0, succeed = victory and 0 or 1, rewards = { normal = rewards }, nextsglevel = going, heroattrinfo = units,
                curstate = battle and battle.wave or 1, maxstage = battle and #battle.waves or 1, restingheroes = resting,
            })
        end)
    end }
    return { roomguid = guid, room_server_id = server }
end)

-- The board for dice: it lies there, and nobody has moved.
answer('CGGetMonopolyData', function()
    local board, cells = tables.RichManData.RichManBoardList.rows[1], {}
    for i, row in ipairs(tables.RichManData.RichManCellList.rows) do cells[i] = { id = row.id, counter = 0 } end
    return { boardid = board.id, curcell = board.startPointID, boxstate = 0, celllist = cells }
end)
