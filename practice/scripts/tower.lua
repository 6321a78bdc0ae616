-- The tower: two ladders, anew each month. The hard one begins at a stage of its own, and never gets ahead of the easy one.
local TOWER = 1  -- the kind of battle, as its start message names it
local HARD = InfiniteTowerDifficulty.ITD_HARD
local data = tables.InfiniteTowerData

local function tower(role)
    local month = os.date('!%Y-%m', calendarDay() * 86400)
    if not role.tower or role.tower.month ~= month then
        role.tower = { month = month, easy = 1, hard = math.max(1, constant('Infinitetower_hard_stage')), hired = {} }
    end
    return role.tower
end
local function stages(role)
    return { easy_stage = tower(role).easy, hard_stage = math.min(tower(role).hard, tower(role).easy) }
end

answer('CGGetInfiniteTowerInfo', function(role)
    local reply = stages(role)
    reply.hirelist = {}
    for i, row in ipairs(data.InfiniteTowerHeroList.rows) do reply.hirelist[i] = { heroid = row.id, hiretimes = tower(role).hired[row.id] or 0 } end
    return reply
end)

-- Players fight the next stage of a ladder and no other; a hard one only after its easy form.
answer('CGFightInfiniteTower', function(role, request)
    local team, help = teamForFight(role), request.teamherodata
    local hard = request.difficulty == HARD
    local stage = tower(role)[hard and 'hard' or 'easy']
    local floor = need(data.InfiniteTowerLevelList[stage], codes.limit)
    need(not hard or stage < tower(role).easy, codes.closed)
    local row = need(tables.LevelData.levelInfoList[hard and floor.battlegroup_hard or floor.battlegroup_easy], codes.unknown)
    local costs = entry(row)
    local hired = help and help.hireheroid ~= 0 and need(data.InfiniteTowerHeroList[help.hireheroid], codes.unknown)
    if hired then
        need(help.hireheropos >= 2 and help.hireheropos <= 5, codes.unknown)
        need((tower(role).hired[hired.id] or 0) < hired.workcount, codes.limit)
        costs[3] = { 17000000, hired.assistantprice }
    end
    payAside(role, costs)
    if hired then tower(role).hired[hired.id] = (tower(role).hired[hired.id] or 0) + 1 end
    local guests = hired and { { hero = hired.assistantid, property = hired.assistantvalueid, pos = help.hireheropos + 1 } }
    local guid, server = startRoom { type = TOWER, level = row, players = { role }, teams = { team }, guests = guests, finished = function(_, victory)
        push(role, function()
            local rewards = gain(role, 0, 0)
            if victory then
                gain(role, 17000000, hard and floor.rewardqty_hard or floor.rewardqty_easy, rewards)
                if not hard and floor.viplevel == 1 then gainAll(role, contents(floor.levelrewardid), rewards) end
                tower(role)[hard and 'hard' or 'easy'] = stage + 1
            else refund(role, costs) end
            tellAfter('GameMessage_GCInfiniteTowerFightResultRET', {
                result = 0, succeed = victory and 0 or 1, rewards = { normal = rewards }, heroattrinfo = {}, difficulty = request.difficulty,
            })
        end)
    end }
    local reply = stages(role)
    reply.difficulty, reply.roomguid, reply.room_server_id = request.difficulty, guid, server
    return reply
end)

answer('CGGetInfiniteTowerStatistics', function(_, request)
    local statistics, times = {}, 61
    for _, row in ipairs(tables.HeroData.heroMainlist.rows) do
        if row.heroType == 2 and row.id % 10 == 0 and #statistics < 10 then
            statistics[#statistics + 1] = { heroid = row.id // 10, usetimes = times }
            times = times * 3 // 4
        end
    end
    return { stage = request.stage, totalusenum = 100, statistics = statistics }
end)
