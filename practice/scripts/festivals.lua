-- Festivals: a class with seats for heroes who only watch, and a boss who pays for every blow.
local ACTIVITY, EXPERIENCE, COINS = 9, 6, 7  -- the kind of battle, and kinds of festivals
local BY_LEVEL = 1
local data = tables.ActivityInstanceData

local function seats(role)
    role.seats = role.seats or {}
    local list, open = {}, 0
    for i, row in ipairs(data.WatchPositionList.rows) do
        list[i] = { id = row.id, status = role.seats[row.id] and 1 or 0 }
        open = open + list[i].status
    end
    return list, open
end

answer('CGGetActivityInstanceExpInfo', function(role) return { buyinfo = seats(role) } end)

answer('CGOpenActivityInstanceExp', function(role, request)
    local row = need(data.WatchPositionList[request.index], codes.unknown)
    seats(role)
    need(not role.seats[row.id], codes.taken)
    local items = {}
    if row.locktype == BY_LEVEL then needLevel(role, row.level)
    else items = pay(role, { { row.itemid, row.itemnum } }) end
    role.seats[row.id] = true
    return { buyinfo = seats(role), items = items }
end)

-- Own heroes who don't fight, one for each open seat.
local function watchers(role, help, team)
    local list, seen = {}, {}
    for _, guid in ipairs(team.heroes) do seen[guid] = true end
    for i = 0, (help and #help.expheroguidlist or 0) - 1 do
        local guid = help.expheroguidlist[i]
        if guid ~= 0 then
            need(role.heroes[guid] and not seen[guid], codes.unknown)
            seen[guid] = true
            list[#list + 1] = guid
        end
    end
    local _, open = seats(role)
    need(#list <= open, codes.limit)
    return list
end

-- Whatever the boss has lost pays: so much for taking part, and more at each mark on his bar.
local function coinsFor(row, lost)
    local coins, marks = row.goldbasedrop, {}
    for mark in tostring(constant('gold_boss_hprate')):gmatch('%d+') do marks[#marks + 1] = tonumber(mark) end
    for i, more in each(row.goldspecialdrop) do
        if marks[i] and 100 - lost <= marks[i] then coins = coins + more end
    end
    return coins
end

local function bookCoins(role, battle, row, ending)
    local lost = 100 - ending.bossHpRate
    local known = role.levels[row.id]
    role.levels[row.id] = known or { config_id = row.id, star = 0, finish_mod = 1, box_state = 0, scene_state = SceneStateEnum.SCENE_STATE_FINISH }
    happened(role, 'won', 1, row.id)
    local rewards = gain(role, GOLD, coinsFor(row, lost))
    feedTeam(role, battle.team, { leader = 0, hero = 0, beast = 0 }, rewards, { heroes = {} })
    return role.levels[row.id], { succeed = 0, rewards = { normal = rewards } }, lost
end

answer('CGEnterActivityInstance', function(role, request)
    local team = teamForFight(role)
    local festival = need(data.ActivityInstanceList[request.instanceId], codes.unknown)
    local kind = festival.instancetype
    need(kind == EXPERIENCE or kind == COINS, codes.closed)
    local row = need(tables.LevelData.levelInfoList[request.levelInfoId], codes.unknown)
    need(row.groupId == festival.levelgroup, codes.unknown)
    checkOpening(role, festival.limitid)
    checkLevel(role, row)
    local seated = kind == EXPERIENCE and watchers(role, request.teamherodata, team) or {}
    local battle = { level = row.id, costs = entry(row), team = team }
    local ticket = battle.costs[2][1]
    payAside(role, battle.costs)
    local guid, server = startRoom { type = ACTIVITY, level = row, players = { role }, teams = { team }, init = { sceneType = kind }, finished = function(_, victory, stat, room)
        push(role, function()
            local reply = { result = 0, scenetype = kind }
            if kind == COINS and room and room.ending then
                reply.sceneinfo, reply.scenerewardinfo, reply.bossblood = bookCoins(role, battle, row, room.ending)
            else
                reply.sceneinfo, reply.scenerewardinfo = bookBattle(role, battle, victory, stat)
            end
            if victory and kind == EXPERIENCE then
                local rewards, units = gain(role, 0, 0), reply.scenerewardinfo.heroattrinfo
                for _, hero in ipairs(seated) do
                    if role.heroes[hero] then
                        table.insert(rewards.exp, feed(role.heroes[hero], row.expHero))
                        table.insert(units.heroes, heroRecord(role, role.heroes[hero]))
                    end
                end
                reply.rewards = { normal = rewards }
            end
            changed.items[ticket] = nil  -- they stand in the reply
            reply.items = ticket ~= 0 and totals(role, { [ticket] = true }) or {}
            tellAfter('GameMessage_GCActivityInstanceFightResultRET', reply)
        end)
    end }
    return { instanceId = festival.id, levelInfoId = row.id, stamina = role.stamina, scenetype = kind, roomguid = guid, room_server_id = server }
end)
