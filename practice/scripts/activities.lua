-- What the city tells and offers besides its buildings. `parameters` of an activity are the rewards that can be taken just now,
-- `gotrewards` those that were taken.
local SIGN, CARNIVAL, FUND = 1, 2, 3
local FUND_PRICE = { { 13000000, 300 } }
local data = tables.ActivityData
local ENDED = 3

announcements = {
    { id = 1, name = 'The carnival is here', type = 3, desc = 'Boats come down the river with lanterns and songs. Look out for the balloon above the roofs.', opentime = '' },
    { id = 2, name = 'The floating market', type = 1, desc = 'Every trade of the city now has a boat at the quay. Nobody has to climb the hill for a new coat any more.' },
    { id = 3, name = 'New tasks every morning', type = 1, desc = 'At five the watch hangs out the tasks of the day. Whoever does most of them finds boxes beside the list.' },
}

answer('CGReqAnnouncement', function() return { version = settings.news and 1 or 0, datas = settings.news and announcements or {} } end)

local function state(role, id)
    role.activities = role.activities or {}
    role.activities[id] = role.activities[id] or { taken = {} }
    return role.activities[id]
end

local function has(list, value)
    for _, one in ipairs(list) do if one == value then return true end end
    return false
end

-- The lanterns that a player has earned for the carnival.
local function score(role)
    local done = 0
    for _, row in ipairs(data.CarnivalList.rows) do
        for _, mission in pairs(role.missions or {}) do
            local about = tables.MissionData.MissionList[mission.id]
            if about and about.missiongroupid == row.missiongroup and mission.status == 1 then done = done + 1 end
        end
    end
    return done
end

local function open(role, id)
    local mine, rewards = state(role, id), {}
    if id == SIGN then
        if #mine.taken == #data.MonthClockList.rows and mine.day ~= today() then mine.taken = {} end
        if mine.day ~= today() then rewards = { #mine.taken + 1 } end
    elseif id == CARNIVAL then
        for _, row in ipairs(data.CarnivalRewardList.rows) do if score(role) >= row.rewardid and not has(mine.taken, row.id) then rewards[#rewards + 1] = row.id end end
    elseif mine.bought then
        for _, row in ipairs(data.GrowthFundList.rows) do if role.level >= row.level and not has(mine.taken, row.id) then rewards[#rewards + 1] = row.id end end
    end
    return rewards
end

local function prizes(id)
    if id == SIGN then return data.MonthClockList.rows, function(row) return { confid = row.id, rewardid = row.rwardid, rewardnum = row.num, needscore = row.day } end end
    if id == CARNIVAL then return data.CarnivalRewardList.rows, function(row) return { confid = row.id, rewardid = row.itemid, rewardnum = row.num, needscore = row.rewardid } end end
    return data.GrowthFundList.rows, function(row) return { confid = row.id, rewardid = 13000000, rewardnum = row.reward, needscore = row.level } end
end

local function record(role, id, whole)
    local mine, row = state(role, id), data.ActivityCenterList[id]
    local info = { id = id, activityData = { id = id, status = 1, var1 = id == CARNIVAL and score(role) or mine.bought and 1 or 0, gotrewards = mine.taken, parameters = open(role, id), complete = 0 } }
    if whole then
        local rewards, tasks, rows, describe = {}, {}, prizes(id)
        for i, one in ipairs(rows) do rewards[i] = describe(one) end
        if id == CARNIVAL then for i, one in ipairs(data.CarnivalList.rows) do tasks[i] = { confid = one.id, missiongroup = one.missiongroup } end end
        info.activitySets = { id = id, name = row.name, priority = id, type = row.type, desc = row.des, explain = row.explain, tag = row.tag, activityRewards = rewards, activityTasks = tasks }
    end
    return info
end

local function running(role)
    local ids = settings.news and { SIGN, FUND } or {}
    if settings.news or role.carnival then table.insert(ids, CARNIVAL) end
    return ids
end

answer('CGActivityInfo', function(role)
    local infos = {}
    for i, id in ipairs(running(role)) do infos[i] = record(role, id, true) end
    return { activityInfo = infos }
end)

local function tellOf(role, id, whole) tellAfter('GameMessage_GCPushActivityDataRET', { activityInfo = { record(role, id, whole) } }) end

-- What somebody has done, or a new day, may bring him something to take: he sees it at once.
function activitiesMoved(role)
    if not role.inGame then return end
    for _, id in ipairs(running(role)) do tellOf(role, id) end
end

answer('CGGetActivityRewards', function(role, request)
    local id = request.activityid
    need(data.ActivityCenterList[id], codes.unknown)
    need(has(open(role, id), request.param), codes.taken)
    local rows, describe = prizes(id)
    local prize
    for _, row in ipairs(rows) do if row.id == request.param then prize = describe(row) end end
    local items = { { prize.rewardid, prize.rewardnum } }
    need(hasRoom(role, items), codes.bagFull)
    local mine = state(role, id)
    table.insert(mine.taken, request.param)
    if id == SIGN then mine.day = today() end
    tellOf(role, id)
    return { activityid = id, parameter = { request.param }, rewards = { normal = gainAll(role, items) } }
end)

answer('CGBuyFund', function(role)
    need(not state(role, FUND).bought, codes.taken)
    pay(role, FUND_PRICE)
    state(role, FUND).bought = true
    tellOf(role, FUND)
    return { buy = 1, rewards = { normal = gainAll(role, { { 15000000, 10000 } }) } }
end)

local function carnivalWaits(role)
    for _, row in ipairs(data.CarnivalList.rows) do
        for _, mission in pairs(role.missions) do
            if tables.MissionData.MissionList[mission.id].missiongroupid == row.missiongroup and mission.status == 3 then return true end
        end
    end
    return #open(role, CARNIVAL) > 0
end

-- Behind which doors of the city something can be claimed or read: waiting('mira') gives "MissionButton MailButton".
function waiting(name)
    local role, doors = roleOf(name), {}
    if missionsWait(role) then doors[1] = 'MissionButton' end
    for _, mail in pairs(role.mails) do if mail.readed == 0 and not has(doors, 'MailButton') then doors[#doors + 1] = 'MailButton' end end
    for _, id in ipairs(running(role)) do
        if id == CARNIVAL and carnivalWaits(role) then doors[#doors + 1] = 'CarnivalButton' end
    end
    return table.concat(doors, ' ')
end

-- The carnival comes, or it is over: carnival('mira', true)
function carnival(name, comes)
    local role = roleOf(name)
    push(role, function()
        role.carnival = comes
        if comes then return tellOf(role, CARNIVAL, true) end
        tellAfter('GameMessage_GCPushActivityDataRET', { activityInfo = { { id = CARNIVAL, activityData = { id = CARNIVAL, status = ENDED } } } })
    end)
end

-- A mission as if it had been done: finish('mira', 1001)
function finish(name, id)
    local role = roleOf(name)
    push(role, function()
        local mission = role.missions[id]
        mission.count, mission.status = math.max(1, tables.MissionData.MissionList[id].targetval), 3
        changed.missions[id] = { id = id, parameters = { mission.count }, status = mission.status }
    end)
end
