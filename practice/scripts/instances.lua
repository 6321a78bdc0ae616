-- Battles that a room server runs (rooms.lua).
local TOWER, INSTANCE = 1, 3  -- kinds of battles, as their start message names them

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

-- --- The tower: two ladders, the hard one never ahead of the easy one.
local EASY, HARD = InfiniteTowerDifficulty.ITD_EASY, InfiniteTowerDifficulty.ITD_HARD
local function tower(role)
    role.tower = role.tower or { easy = 1, hard = math.max(1, constant('Infinitetower_hard_stage')), hired = {} }
    return role.tower
end
local function stages(role)
    return { easy_stage = tower(role).easy, hard_stage = math.min(tower(role).hard, tower(role).easy) }
end

answer('CGGetInfiniteTowerInfo', function(role)
    local reply = stages(role)
    reply.hirelist = {}
    for i, row in ipairs(tables.InfiniteTowerData.InfiniteTowerHeroList.rows) do
        reply.hirelist[i] = { heroid = row.id, hiretimes = tower(role).hired[row.id] or 0 }
    end
    return reply
end)

answer('CGFightInfiniteTower', function(role, request)
    local hard = request.difficulty == HARD
    local stage = stages(role)[hard and 'hard_stage' or 'easy_stage']
    local floor = need(tables.InfiniteTowerData.InfiniteTowerLevelList[stage], codes.limit)
    local row = need(tables.LevelData.levelInfoList[hard and floor.battlegroup_hard or floor.battlegroup_easy], codes.unknown)
    local costs, team, help = entry(row), fightingTeam(role, true), request.teamherodata
    local hired = help and help.hireheroid ~= 0 and need(tables.InfiniteTowerData.InfiniteTowerHeroList[help.hireheroid], codes.unknown)
    if hired then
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
    return { stage = request.stage, totalusenum = 100, statistics = { { heroid = 501, usetimes = 61 }, { heroid = 301, usetimes = 27 }, { heroid = 602, usetimes = 12 } } }
end)

-- --- Challenge and awakening instances.
answer('CGEnterChallengeInstance', function(role, request)
    local instance = need(tables.ChallengeInstanceData.ChallengeInstanceList[request.instanceId], codes.unknown)
    local row = need(tables.LevelData.levelInfoList[request.levelInfoId], codes.unknown)
    need(row.groupId == instance.levelgroup, codes.unknown)
    checkLevel(role, row)
    local battle = { level = row.id, costs = entry(row), team = fightingTeam(role, true) }
    mayBorrow(role, request.teamherodata)
    payAside(role, battle.costs)
    local help = borrow(role, request.teamherodata)
    local guid, server = startRoom { type = INSTANCE, level = row, players = { role }, teams = { battle.team }, finished = function(_, victory, stat)
        push(role, function()
            local scene, result = bookBattle(role, battle, victory, stat, InstanceFinishMod.INSTANCE_FINISH_SINGLE)
            tellAfter('GameMessage_GCInstanceFightResultRET', { result = 0, sceneinfo = scene, scenerewardinfo = result })
        end)
    end }
    return { instanceId = instance.id, levelInfoId = row.id, stamina = role.stamina, teamherodata = help, roomguid = guid, room_server_id = server }
end)
