-- Missions count what happens to a player, by the number in their column `missionlogic`; `missionparams` may name a level or an item.
-- Whoever makes something happen says so: happened(role, 'won', 1). What a player is or has (`states`) is seen by itself.
local logics = {
    'won', 'level', 'heroFed', 'heroLevels', 'heroStars', 'awakened', 'combined', 'equipped', 'strengthened', 'beastLevels', 'beastParts', 'talents',
    'drawn', 'bought', 'spent', 'heroes', 'sacrificed', 'commitments',
}
local numbers = {}
for number, name in ipairs(logics) do numbers[name] = number end
local DAILY, GUIDE, ACTIVITY, WEEKLY = 1, 3, 4, 5
local WAITING, CLAIMED, RUNNING, DONE = 0, 1, 2, 3
local data = tables.MissionData

local function record(mission) return { id = mission.id, parameters = { mission.count }, status = mission.status } end
local function mark(mission) changed.missions[mission.id] = record(mission) end

local function highest(units)
    local level = 0
    for _, unit in pairs(units) do level = math.max(level, unit.level) end
    return level
end
-- What a player is or has counts whenever he came to it; of all else, only what happens while the mission runs.
local states = {
    level = function(role) return role.level end,
    heroes = function(role) return #inOrder(role.heroes) end,
    heroLevels = function(role) return highest(role.heroes) end,
    beastLevels = function(role) return highest(role.beasts) end,
}

-- How far a new mission is already: stages that were won before count too.
local function already(role, row, logic)
    if states[logic] then return states[logic](role) end
    if logic ~= 'won' or type(row.missionparams) ~= 'table' or #row.missionparams == 0 then return 0 end
    return won(role, row.missionparams[1]) and 1 or 0
end

local function advance(role, mission, row, to)
    mission.count = math.min(to, math.max(1, row.targetval))
    if mission.count >= math.max(1, row.targetval) then mission.status = DONE end
end

-- Missions open by level, and when those before them have been claimed.
local function openMissions(role)
    for _, row in ipairs(data.MissionList.rows) do
        local mission = role.missions[row.id]
        if not mission then
            mission = { id = row.id, count = 0, status = WAITING }
            role.missions[row.id] = mission
        end
        if mission.status == WAITING and role.level >= row.levelunlock then
            local open = true
            for _, id in each(row.frontmissionid) do open = open and (id == 0 or role.missions[id] ~= nil and role.missions[id].status == CLAIMED) end
            if open then
                mission.status = RUNNING
                advance(role, mission, row, already(role, row, logics[row.missionlogic]))
                mark(mission)
            end
        end
    end
end

local function count(role, what, detail, step)
    local logic = assert(numbers[what], ("no task can count '%s'; `logics` lists what can be counted"):format(what))
    if not role.missions then return end
    for _, mission in pairs(role.missions) do
        local row = mission.status == RUNNING and data.MissionList[mission.id]
        if row and row.missionlogic == logic then
            local wanted = type(row.missionparams) == 'table' and row.missionparams[1] or 0
            if wanted == 0 or wanted == detail then
                advance(role, mission, row, step(mission.count))
                mark(mission)
            end
        end
    end
end
function happened(role, what, times, detail)
    if times > 0 then count(role, what, detail, function(before) return before + times end) end
end
function levelReached(role)
    openMissions(role)
    activitiesMoved(role)
end
-- Before the player is told anything: what he has come to by now.
function weighMissions(role)
    for _, mission in pairs(role.missions or {}) do
        local row = mission.status == RUNNING and data.MissionList[mission.id]
        local state = row and states[logics[row.missionlogic]]
        local value = state and state(role) or 0
        if value > mission.count then
            advance(role, mission, row, value)
            mark(mission)
        end
    end
end

-- The boxes of the day open by activity points, which begin anew with it.
local function boxes(role, markThem)
    local list = {}
    for i, row in ipairs(data.ActiveBoxList.rows) do
        local status = role.boxes[row.id] and 3 or role.level < row.unlocklv and 0 or role.token_3 >= row.costactivevalue and 2 or 1
        list[i] = { id = row.id, status = status }
        if markThem then changed.boxes[row.id] = list[i] end
    end
    return list
end

-- What everybody finds in the morning, as long as it fits.
function findGifts(role)
    for item, number in tostring(constant('morning_gifts')):gmatch('(%d+),(%d+)') do
        item, number = math.tointeger(item), math.tointeger(number)
        local row = tables.MaterialData.materiallist[item]
        gain(role, item, row and math.min(number, row.max - (role.items[item] or 0)) or 0)
        changed.items[item] = true
    end
end

function passDay(role)
    if role.day == today() then return end
    local before, week = role.day, (role.day + 3) // 7 ~= (today() + 3) // 7
    role.day, role.boxes, role.token_3 = today(), {}, 0
    changed.attr.token_3 = true
    role.secretareatimes = math.max(role.secretareatimes, constant('secretarea_time_limit'))
    changed.attr.secretareatimes = true
    role.buytimeslist = { list = {} }
    changed.attr.buytimeslist = true
    findGifts(role)
    for _, row in ipairs(data.MissionList.rows) do
        if role.missions[row.id] and (row.missiontype == DAILY or week and row.missiontype == WEEKLY) then
            role.missions[row.id] = nil
        end
    end
    if week then payArena(role) end
    payRankings(role, before)
    openMissions(role)
    boxes(role, true)
    activitiesMoved(role)
end

-- Whether something on the page of missions can be claimed: a mission whose map is open, or a box.
function missionsWait(role)
    for _, mission in pairs(role.missions) do
        local row = data.MissionList[mission.id]
        local guide = row.missiontype == GUIDE and data.GuideMissionTableList[row.missiongroupid]
        local before = guide and role.missions[guide.unlockmission]
        local locked = guide and (role.level < guide.unlocklv or before and before.status ~= CLAIMED)
        if mission.status == DONE and row.missiontype ~= ACTIVITY and not locked then return true end
    end
    for _, box in ipairs(boxes(role)) do if box.status == 2 then return true end end
    return false
end

answer('CGMissionData', function(role)
    openMissions(role)
    changed.missions = {}
    local list = {}
    for i, mission in ipairs(inOrder(role.missions, true)) do list[i] = record(mission) end
    return { missionInfo = list, boxopen = boxes(role) }
end)

answer('CGCommitMission', function(role, request)
    local mission, row = role.missions[request.missionid], need(data.MissionList[request.missionid], codes.unknown)
    need(mission and mission.status ~= CLAIMED, codes.taken)
    need(mission.status == DONE, codes.closed)
    local items = {}
    for i = 1, 6 do
        if row['rewarditem' .. i] ~= 0 then items[#items + 1] = { row['rewarditem' .. i], row['itemnum' .. i] } end
    end
    mission.status = CLAIMED
    if row.missiontype == ACTIVITY then activitiesMoved(role) end
    local reply = { missionid = row.id, parameter = { mission.count } }
    if hasRoom(role, items) then reply.rewards = { normal = gainAll(role, items) } else
        reply.mailid = math.max(1, row.rewardmailid)
        addMail(role, { title = row.name, context = row.des, rewards = items })
    end
    if row.leaderexp > 0 and addExp(role, row.leaderexp) then reply.heroattrinfo = { leaders = leaderRecords(role) } end
    if row.activevalue > 0 then
        role.token_3 = role.token_3 + row.activevalue
        changed.attr.token_3 = true
    end
    reply.missionpoint, reply.boxopen = row.activevalue, boxes(role)
    happened(role, 'commitments', 1)
    openMissions(role)
    return reply
end)

answer('CGOpenMissionBox', function(role, request)
    local row = need(data.ActiveBoxList[request.boxindex], codes.unknown)
    need(not role.boxes[row.id], codes.taken)
    needLevel(role, row.unlocklv)
    need(role.token_3 >= row.costactivevalue, codes.closed)
    need(hasRoom(role, contents(row.dropbox)), codes.bagFull)
    role.boxes[row.id] = true
    return { boxindex = row.id, rewards = { normal = gainAll(role, contents(row.dropbox)) } }
end)
