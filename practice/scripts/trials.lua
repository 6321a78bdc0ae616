-- Trials: for practice, and for what awakens heroes. The latter open at their hours, for a key, or on the day of the lot.
local INSTANCE, AWAKENING = 3, 3  -- the kind of battle, and of trial
local data = tables.ChallengeInstanceData

-- A friend's hero stands in place of the own one there.
local function assistant(role, help)
    mayBorrow(role, help)
    if not help or help.assistfriend == 0 then return end
    need(help.assistheropos >= 2 and help.assistheropos <= 5, codes.unknown)
    return { friend = everyRole()[help.assistfriend], guid = help.assistheroguid, pos = help.assistheropos + 1 }
end

local function drawnToday()
    if weekday() ~= constant('awake_instance_roll') then return 0 end
    local maps = {}
    for _, row in ipairs(data.ChallengeInstanceList.rows) do
        if row.instancetype == AWAKENING then maps[#maps + 1] = row.id end
    end
    return #maps > 0 and maps[today() // 7 % #maps + 1] or 0
end

local function isOpen(role, id, row)
    return isScheduled(row) or drawnToday() == id or ((role.openings or {})[id] or 0) > now()
end

answer('CGEnterChallengeInstance', function(role, request)
    local team = teamForFight(role)
    local instance = need(data.ChallengeInstanceList[request.instanceId], codes.unknown)
    local row = need(tables.LevelData.levelInfoList[request.levelInfoId], codes.unknown)
    need(row.groupId == instance.levelgroup and instance.instancemod == 1, codes.unknown)
    local opening = checkOpening(role, instance.limitid)
    need(not opening or instance.instancetype ~= AWAKENING or isOpen(role, instance.id, opening), codes.closed)
    need(row.Unlock == 0 or won(role, row.Unlock), codes.before)
    local help = request.teamherodata
    local guest = assistant(role, help)
    local battle = { level = row.id, costs = entry(row), team = team }
    payAside(role, battle.costs)
    borrow(role, help)
    local guid, server = startRoom { type = INSTANCE, level = row, players = { role }, teams = { team }, guests = guest and { guest }, finished = function(_, victory, stat)
        push(role, function()
            local scene, result = bookBattle(role, battle, victory, stat, InstanceFinishMod.INSTANCE_FINISH_SINGLE)
            tellAfter('GameMessage_GCInstanceFightResultRET', { result = 0, sceneinfo = scene, scenerewardinfo = result })
        end)
    end }
    return { instanceId = instance.id, levelInfoId = row.id, stamina = role.stamina, teamherodata = help, roomguid = guid, room_server_id = server }
end)

answer('CGAwakeInstanceInfo', function(role)
    local list = {}
    for _, id in ipairs(inOrder(role.openings or {})) do list[#list + 1] = { mapid = id, endtime = role.openings[id] } end
    return { mapid = drawnToday(), buytimeinfo = list }
end)

answer('CGAwakeInstanceBuyTime', function(role, request)
    local instance = need(data.ChallengeInstanceList[request.mapid], codes.unknown)
    local opening = need(instance.instancetype == AWAKENING and tables.InstanceUnlockData.InstanceUnlockList[instance.limitid], codes.unknown)
    need(opening.openmaterial ~= 0, codes.unknown)
    needLevel(role, opening.unlocklv)
    need(not isOpen(role, instance.id, opening), codes.taken)
    local items = pay(role, { { opening.openmaterial, opening.num } })
    role.openings = role.openings or {}
    role.openings[instance.id] = now() + opening.buytime * 60
    return { mapid = instance.id, endtime = role.openings[instance.id], items = items[1] }
end)
