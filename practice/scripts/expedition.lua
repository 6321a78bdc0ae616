-- The expedition: five islands in a row. Whoever is hurt stays hurt until it begins anew; so do those who wait there.
local EXPEDITION, COMMON = 4, 0  -- the kind of battle, and islands where a blessing comes first
local NEXT_FIGHT = AnabasisBuffType.AnabasisBuffType_NextFight
local FIRST_FOE = 11             -- enemies' places count from there
local HOURGLASS, MOONSTONE, PRICE = 30000003, 13000000, 50
local data = tables.AnabasisInstanceData

local function run(role)
    role.expedition = role.expedition or { buffs = {}, levels = {}, awards = {}, offers = {}, foes = {} }
    return role.expedition
end

local function has(list, value)
    for _, one in ipairs(list) do
        if one == value then return true end
    end
    return false
end

local function state(role, reply)
    local journey = run(role)
    reply.bufflist, reply.levellist, reply.awardlist, reply.monsterbloodlist = journey.buffs, journey.levels, journey.awards, {}
    for _, pos in ipairs(inOrder(journey.foes)) do table.insert(reply.monsterbloodlist, { pos = pos - FIRST_FOE, blood = journey.foes[pos] }) end
    return reply
end

answer('CGGetAnabasisInstanceInfo', function(role) return state(role, {}) end)

-- What an island offers, drawn once.
local function offer(role, id)
    local island, offers = need(data.AnabasisInstanceList[id], codes.unknown), run(role).offers
    if not offers[id] then
        offers[id] = {}
        for _, row in ipairs(data.AnabasisBuffPoolList.rows) do
            if row.buffpoolid == island.buffpoolid and #offers[id] < 3 then table.insert(offers[id], { buffid = row.buffid, status = false }) end
        end
    end
    return offers[id]
end

local function isBlessed(role, id)
    for _, one in ipairs(offer(role, id)) do
        if one.status then return true end
    end
    return false
end

answer('CGAnabasisInstanceGetBuff', function(role, request) return { islandid = request.islandid, buffstatuslist = offer(role, request.islandid) } end)

answer('CGAnabasisInstanceAddBuff', function(role, request)
    local offered = offer(role, request.islandid)
    need(not isBlessed(role, request.islandid), codes.taken)
    local chosen = false
    for _, one in ipairs(offered) do
        if one.buffid == request.buffid then one.status, chosen = true, true end
    end
    need(chosen, codes.unknown)
    table.insert(run(role).buffs, request.buffid)
    return { islandid = request.islandid, buffstatuslist = offered, bufflist = run(role).buffs }
end)

-- Whoever can still stand and is strong enough. An exhausted leader or god beast stays behind.
local function standing(role, team)
    local able = { tag = team.tag, name = team.name, heroes = {} }
    local number = 0
    for i, guid in ipairs(team.heroes) do
        local unit = role.leaders[guid] or role.beasts[guid] or role.heroes[guid]
        local fit = unit and canStand(unit, 'hp')
        need(i <= 2 or guid == 0 or fit and unit.level >= constant('anabasis_limit_hero_level'), codes.tooLow)
        able.heroes[i] = fit and guid or 0
        number = number + (fit and 1 or 0)
    end
    need(number >= 2, codes.tooLow)
    return able
end

local function wounds(role, team)
    local list = {}
    for _, guid in ipairs(team.heroes) do
        local unit = role.leaders[guid] or role.beasts[guid] or role.heroes[guid]
        if unit then list[#list + 1] = { heroguid = guid, blood = unit.hp or 0 } end
    end
    return list
end

answer('CGAnabasisInstanceFight', function(role, request)
    local sent, journey = teamForFight(role), run(role)
    local island, level = need(data.AnabasisInstanceList[request.islandid], codes.unknown), need(data.AnabasisLevelList[request.levelid], codes.unknown)
    need(level.level_team == island.level_team, codes.unknown)
    needLevel(role, constant('anabasis_limit_player_level'))
    need(not has(journey.levels, level.id), codes.taken)
    local row = need(tables.LevelData.levelInfoList[level.levelid], codes.unknown)
    local before = row.Unlock ~= 0 and find(data.AnabasisLevelList, { levelid = row.Unlock })
    need(row.Unlock == 0 or before and has(journey.levels, before.id), codes.before)
    need(island.type ~= COMMON or isBlessed(role, island.id), codes.closed)
    local team, costs, blessings = standing(role, sent), entry(row), {}
    payAside(role, costs)
    for i, id in ipairs(journey.buffs) do blessings[i] = data.AnabasisBuffList[id].buffid end
    local guid, server = startRoom { type = EXPEDITION, level = row, players = { role }, teams = { team }, hp = woundsOf(role, 'hp'), foes = journey.foes, init = { AnabasisBuff = blessings }, finished = function(_, victory, _, battle)
        push(role, function()
            for i = #journey.buffs, 1, -1 do
                if data.AnabasisBuffList[journey.buffs[i]].type == NEXT_FIGHT then table.remove(journey.buffs, i) end
            end
            local foes = keepWounds(role, 'hp', battle)
            for pos, left in pairs(journey.foes) do  -- who had fallen before wasn't there
                if left < 0 then foes[pos] = left end
            end
            journey.foes = victory and {} or foes
            local rewards, units = gain(role, 0, 0), { heroes = {} }
            if victory then
                table.insert(journey.levels, level.id)
                rewards, units = levelRewards(role, row, team, 0, false, false)
            else
                refund(role, costs)
                feedTeam(role, team, { leader = 0, hero = 0, beast = 0 }, rewards, units)
            end
            tellAfter('GameMessage_GCAnabasisInstanceFightResultRET', state(role, {
                result = 0, playerGuid = role.guid, levelid = level.id, herobloodlist = wounds(role, team),
                scenerewardinfo = { succeed = victory and 0 or 1, rewards = { normal = rewards }, heroattrinfo = units },
            }))
        end)
    end }
    return { islandid = island.id, levelid = level.id, playerGuid = role.guid, roomGuid = guid, roomServerId = server }
end)

answer('CGAnabasisInstanceGetAward', function(role, request)
    local island, journey = need(find(data.AnabasisInstanceList, { chest1 = request.awardid }), codes.unknown), run(role)
    need(not has(journey.awards, island.chest1), codes.taken)
    need(has(journey.levels, island.unlock), codes.closed)
    table.insert(journey.awards, island.chest1)
    return { rewards = { normal = gainAll(role, contents(island.chest1)) }, awardlist = journey.awards }
end)

answer('CGAnabasisInstanceReset', function(role)
    local items = pay(role, { { HOURGLASS, 1 } })
    role.expedition = nil
    healAll(role, 'hp')
    return state(role, { items = items })
end)

answer('CGAnabasisInstanceBuy', function(role)
    payAside(role, { { MOONSTONE, PRICE } })
    return { rewards = { normal = gain(role, HOURGLASS, 1) } }
end)
