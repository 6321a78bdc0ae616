-- The arena: series of fights against other players' defences, revenge for attacks on one's own, and coaches.
local ARENA, TRAINING, RANKING = 5, 6, 5
local TICKET, MOONSTONE, DEFENCE = 30000004, 13000000, 5
local DAILY = 5                        -- tickets that everybody has again each morning
local RIVALS, REST, PRICE = 5, 600, 10 -- how many are offered; others come free after so many seconds, or for moonstones
local OPEN, WON, LOST, RUNS, CLOSED = 0, 1, 2, 3, 4 -- what has become of a revenge
local GONE, DONE, COUNTED = 4020, 4021, 4022        -- why there is none

local function gradeOf(score)
    local rows = tables.PVCClassData.PVCClassList.rows
    for _, row in ipairs(rows) do
        if row.classstart <= score and score <= row.classend then return row end
    end
    return rows[#rows]
end

-- The player's arena. A new day brings tickets, and wins count anew.
function arenaOf(role)
    role.arena = role.arena or { score = 0, records = {}, coaches = {} }
    local arena = role.arena
    if arena.day ~= today() then
        arena.day, arena.kills, arena.rewarded = today(), 0, false
        local missing = DAILY - count(role, TICKET)
        if missing > 0 then
            gain(role, TICKET, missing)
            changed.items[TICKET] = true
        end
    end
    return arena
end

-- Each week the arena pays whoever has fought there, by his grade.
function payArena(role)
    if role.arena and role.arena.score > 0 then addMail(role, { mailid = gradeOf(role.arena.score).classreward }) end
end

-- For an hour of the night the points are counted.
local function checkOpen() need((now() + 8 * 3600) % 86400 // 3600 ~= 4, codes.closed) end

-- --- Rivals: other players, and who stands in for them.
local standIns = {}  -- by guid
local names = { 'Aldis', 'Berit', 'Corvin', 'Dunja', 'Edda', 'Falk', 'Greta', 'Hale', 'Ida', 'Joris', 'Kaya', 'Levin' }
local made = 0

-- Somebody without an account, with four heroes of this level.
function standIn(level, score, name)
    local outer = changed  -- of a request that is being answered meanwhile: nobody hears of these units
    forgetChanges()
    made = made + 1
    local heroes = {}
    for _, row in ipairs(tables.HeroData.heroMainlist.rows) do
        if row.heroType == 2 and row.id % 10 == 0 then heroes[#heroes + 1] = row.id end
    end
    local role = complete { guid = newGuid(), charname = name or names[made % #names + 1], level = level, portrait = portraitOf(made) }
    local team = { tag = DEFENCE, name = '', heroes = { role.teams[1].heroes[1], role.teams[1].heroes[2] } }
    for i = 1, 4 do team.heroes[i + 2] = newHero(role, heroes[(made * 3 + i) % #heroes + 1], 1 + level // 6, level).guid end
    role.mainteam, role.standsIn = DEFENCE, true
    role.teams[DEFENCE], role.arena = team, { score = score, records = {}, coaches = {}, day = today() }
    standIns[role.guid], changed = role, outer
    return role
end

local function fighterOf(guid)
    if standIns[guid] then return standIns[guid] end
    for _, account in pairs(accounts) do
        if account.role and account.role.guid == guid then return complete(account.role) end
    end
end

local function defence(role) return role.teams[DEFENCE] or role.teams[1] end

local function standing(role, whole)
    local score = arenaOf(role).score
    return {
        guid = role.guid, name = role.charname, level = role.level, score = score, duan = gradeOf(score).id, portrait = role.portrait,
        portraitframe = role.portraitframe, team_detail = whole and teamDetail(role, defence(role)) or nil,
    }
end

-- --- Attacks on a defence, the last one first.
local function lineup(role, team)
    local heroes = {}
    for place = 1, 6 do
        local guid = team.heroes[place]
        local unit = role.leaders[guid] or role.beasts[guid] or role.heroes[guid]
        heroes[place] = unit and { configid = unit.config_id, level = unit.level or role.level, star = unit.star_level or 0 } or { configid = 0 }
    end
    return heroes
end

function attacked(role, attacker, team, victory)
    local records, who = arenaOf(role).records, standing(attacker)
    table.insert(records, 1, { guid = newGuid(), playerguid = role.guid, revenge = OPEN, time = now(), attackinfo = {
        playerguid = who.guid, name = who.name, level = who.level, score = who.score, duan = who.duan, portrait = who.portrait, portraitframe = who.portraitframe,
        victory = victory, heroes = lineup(attacker, team) } })
    records[21] = nil
    return records[1]
end

local function recordOf(role, guid)
    for _, record in ipairs(arenaOf(role).records) do
        if record.guid == guid then return record end
    end
end

answer('CGPVCGetRecord', function(role) return { recordlist = { records = arenaOf(role).records } } end)

-- --- A series: so many wins or defeats, and boxes for the wins.
local function running(role)
    local series = arenaOf(role).series
    return series and not series.over and series or nil
end

local function over(series)
    return series.win >= constant('pvc_wrestle_round_win') or series.lose >= constant('pvc_wrestle_round_lose')
end

-- Fills up with rivals who are about as good.
local function invite(role, rivals)
    local score, known = arenaOf(role).score, { [role.guid] = true }
    for _, rival in ipairs(rivals) do known[rival.role.guid] = true end
    for _, account in pairs(accounts) do
        local one = account.role
        if #rivals < RIVALS - 2 and one and one.heroes and one.arena and not known[one.guid] then rivals[#rivals + 1] = { role = one } end
    end
    while #rivals < RIVALS do
        rivals[#rivals + 1] = { role = standIn(math.max(1, role.level - 3 + #rivals), math.max(0, score - 20 + 10 * #rivals)) }
    end
    return rivals
end

local function enemies(series)
    local list = {}
    for i, rival in ipairs(series.rivals) do
        list[i] = standing(rival.role)
        list[i].victory = rival.beaten
    end
    return { enemylist = list }
end

answer('CGPVCGetBaseInfo', function(role)
    local arena = arenaOf(role)
    return {
        defense = standing(role), daily_kill = arena.kills, isreward = arena.rewarded and 1 or 0, isfighting = running(role) and 1 or 0,
        team_info = fightingTeam(role), team_info_defense = defence(role),
    }
end)

answer('CGPVCGetDetailInfo', function(role)
    local arena, series, items = arenaOf(role), running(role), nil
    if not series then
        checkOpen()
        items = pay(role, { { TICKET, constant('pvc_ticket_qty') } })
        series = { win = 0, lose = 0, rivals = invite(role, {}), others = 0, boxes = {} }
        for i = 1, 3 do series.boxes[i] = { boxid = i, rewardid = 60007200 + i, status = 0 } end
        arena.series = series
    end
    return {
        playerdefense = standing(role), enemylist = enemies(series), daily_kill = arena.kills, win = series.win, lose = series.lose, boxinfo = { boxlist = series.boxes },
        refreshenemycd = series.others > now() and series.others or 0, team_info = fightingTeam(role), isreward = arena.rewarded and 1 or 0, items = items, isfighting = 1,
    }
end)

answer('CGPVCChangeEnemy', function(role)
    local series, left = need(running(role), codes.closed), {}
    need(not over(series), codes.closed)
    if series.others > now() then payAside(role, { { MOONSTONE, PRICE } }) end
    for _, rival in ipairs(series.rivals) do
        if rival.beaten then left[#left + 1] = rival end
    end
    series.rivals, series.others = invite(role, left), now() + REST
    return { enemylist = enemies(series), refreshenemycd = series.others }
end)

answer('CGPVCChangeDefenseTeam', function(role, request)
    local team = readTeam(role, need(request.team_info_defense, codes.unknown))
    team.tag = DEFENCE
    role.teams[DEFENCE] = team
    return { team_info_defense = team }
end)

answer('CGPVCGetEnemyDetail', function(role, request)
    if request.revenge then
        local record = recordOf(role, request.revengeguid)
        if not record or record.revenge ~= OPEN then return { result = COUNTED, revenge = true } end
    end
    return { enemydefense = standing(need(fighterOf(request.enemyguid), codes.unknown), true), enemyguid = request.enemyguid, revenge = request.revenge }
end)

-- What a fight has done, told when the player has seen its end.
local function finished(role, enemy, team, victory, revenge)
    push(role, function()
        local arena, series = arenaOf(role), running(role)
        local old = standing(role)
        local row = gradeOf(old.score)
        if victory then
            arena.score, arena.kills = arena.score + row.scorewin, arena.kills + 1
        elseif not revenge then arena.score = math.max(0, arena.score - row.scorelose) end
        if revenge then revenge.revenge = victory and WON or LOST
        elseif series then
            series[victory and 'win' or 'lose'] = series[victory and 'win' or 'lose'] + 1
            for _, rival in ipairs(series.rivals) do rival.beaten = rival.beaten or victory and rival.role == enemy end
            local box = victory and series.boxes[series.win]
            if box then box.status = 1 end
        end
        if not standIns[enemy.guid] then attacked(enemy, role, team, victory) end
        local new = standing(role)
        role.scores, role.grades = role.scores or {}, role.grades or {}
        role.scores[RANKING], role.grades[RANKING] = new.score, new.duan
        tellAfter('GameMessage_GCPVCFightResultRET', {
            result = 0, succeed = victory and 0 or 1, daily_kill = arena.kills, win = series and series.win, lose = series and series.lose, playerGuid = role.guid,
            enemyGuid = enemy.guid, score = new.score, duan = new.duan, revenge = revenge ~= nil, revengeguid = revenge and revenge.guid,
        })
    end)
end

answer('CGPVCFight', function(role, request)
    local team = teamForFight(role)
    checkOpen()
    local enemy, revenge = need(fighterOf(request.enemyguid), codes.unknown), nil
    if request.revenge then
        revenge = recordOf(role, request.revengeguid)
        if not revenge or revenge.revenge == CLOSED then return { result = GONE, revenge = true } end
        if revenge.revenge ~= OPEN or revenge.attackinfo.playerguid ~= enemy.guid then return { result = DONE, revenge = true } end
    else
        local series, offered = need(running(role), codes.closed), false
        need(not over(series), codes.closed)
        for _, rival in ipairs(series.rivals) do offered = offered or rival.role == enemy and not rival.beaten end
        need(offered, codes.unknown)
    end
    local guid, server = startRoom { type = ARENA, players = { role }, teams = { team }, rival = { enemy, defence(enemy) }, finished = function(_, victory)
        finished(role, enemy, team, victory, revenge)
    end }
    if revenge then revenge.revenge = RUNS end
    return { playerGuid = role.guid, roomGuid = guid, roomServerId = server, revenge = request.revenge, revengeguid = request.revengeguid }
end)

-- --- Boxes and the end
answer('CGPVCGetBoxReward', function(role, request)
    local series = need(running(role), codes.closed)
    local box = need(series.boxes[request.boxid], codes.unknown)
    need(box.status ~= 2, codes.taken)
    need(box.status == 1, codes.closed)
    box.status = 2
    return { rewards = { normal = gainAll(role, contents(box.rewardid)) }, boxlistinfo = { boxlist = series.boxes } }
end)

answer('CGPVCGetAllRewardInfo', function(role) return { boxlistinfo = { boxlist = need(running(role), codes.closed).boxes } } end)

answer('CGPVCGetAllReward', function(role)
    local series, rewards = need(running(role), codes.closed), gain(role, 0, 0)
    for _, box in ipairs(series.boxes) do
        if box.status == 1 then
            gainAll(role, contents(box.rewardid), rewards)
            box.status = 2
        end
    end
    series.over = true
    return { rewards = { normal = rewards }, isallreward = true, boxlistinfo = { boxlist = series.boxes } }
end)

answer('CGPVCRewardDailyKill', function(role)
    local arena = arenaOf(role)
    need(not arena.rewarded, codes.taken)
    need(arena.kills >= constant('pvc_honor_reward_count'), codes.closed)
    arena.rewarded = true
    return { daily_kill = arena.kills, isreward = 1, rewards = { normal = gainAll(role, contents(constant('pvc_honor_reward_drop'))) } }
end)

-- --- Coaches: each win makes them stronger, each fight tires them.
local function coachOf(role, row)
    local arena = arenaOf(role)
    local state = arena.coaches[row.id]
    if not state then
        state = { win = 0, lose = 0, difficult = 0, rested = 0 }
        arena.coaches[row.id] = state
    end
    if not state.role or state.shown ~= state.difficult then
        state.role, state.shown = standIn(row.PVCTrainCellData[state.difficult + 1].npcleve, 0, row.coach), state.difficult
        state.role.portrait = row.portrait
    end
    return state
end

answer('CGPVCGetTrainInfo', function(role)
    local list = {}
    for i, row in ipairs(tables.PVCTrainData.PVCTrainList.rows) do
        local coach = coachOf(role, row)
        local who = coach.role
        list[i] = {
            trainid = row.id, win = coach.win, lose = coach.lose, difficult = coach.difficult, resetTime = coach.rested, unlock = role.level >= row.unlock and 1 or 0,
            enemy = { name = who.charname, level = who.level, portrait = who.portrait, portraitframe = who.portraitframe }, team_detail = teamDetail(who, defence(who)),
        }
    end
    return { TrainInfo = { TrainInfoList = list }, team_info = fightingTeam(role) }
end)

answer('CGPVCTrainFight', function(role, request)
    local team = teamForFight(role)
    local row = need(tables.PVCTrainData.PVCTrainList[request.trainid], codes.unknown)
    local coach = coachOf(role, row)
    needLevel(role, row.unlock)
    need(coach.rested <= now(), codes.notReady)
    local items = pay(role, { { TICKET, constant('pvc_ticket_qty') } })
    local guid, server = startRoom { type = TRAINING, players = { role }, teams = { team }, rival = { coach.role, defence(coach.role) }, finished = function(_, victory)
        push(role, function()
            local rewards = gain(role, 0, 0)
            if victory then gainAll(role, { { row.npcreward, row.npcreward_qty }, { row.npcreward2, row.npcreward_qty2 } }, rewards) end
            coach[victory and 'win' or 'lose'] = coach[victory and 'win' or 'lose'] + 1
            coach.rested = now() + row.npccd
            if victory then coach.difficult = math.min(coach.difficult + 1, #row.PVCTrainCellData - 1) end
            tellAfter('GameMessage_GCPVCTrainFightResultRET', {
                result = 0, trainid = row.id, succeed = victory and 0 or 1, win = coach.win, lose = coach.lose, rewards = { normal = rewards },
            })
        end)
    end }
    return { trainid = row.id, difficult = coach.difficult, playerGuid = role.guid, roomGuid = guid, roomServerId = server, items = items }
end)
