-- The story and its map: what may be entered, what a battle costs and brings, stars and boxes.
local WON, LOST = SceneStateEnum.SCENE_STATE_FINISH, SceneStateEnum.SCENE_STATE_FAIL
local data = tables.LevelData

function won(role, level)
    local record = role.levels[level]
    return record ~= nil and record.scene_state == WON
end

answer('FetchScene', function(role) return { scene_info = inOrder(role.levels, true) } end)

-- Who may enter, in the order in which the map says why not.
function checkLevel(role, row)
    if won(role, row.id) then return end
    needLevel(role, row.lvLimit, row.gameplayType == 1 and row.difficultyType == 0)
    if row.Unlock ~= 0 then
        local before = role.levels[row.Unlock]
        need(won(role, row.Unlock) and row.scenecheckmod & ~before.finish_mod == 0, codes.before)
    end
end

-- What entering takes, and what comes back after a loss: all stamina but one, and one item.
function entry(row, double)
    return { { STAMINA, double and row.raisephysical or row.physical }, { row.consumeProp1, row.propNum1 } }
end
function refund(role, costs)
    gain(role, STAMINA, costs[1][2] - 1)
    if costs[2][1] ~= 0 and costs[2][2] > 0 then
        gain(role, costs[2][1], 1)
        if not currencies[costs[2][1]] then changed.items[costs[2][1]] = true end
    end
end

answer('CGEnterScene', function(role, request)
    local team = teamForFight(role)
    local row = need(data.levelInfoList[request.config_id], codes.unknown)
    need(row.gameplayType == 1, codes.closed)
    checkLevel(role, row)
    local double = request.multiplicity
    need(not double or row.is7stage > 0 and won(role, row.id) and role.levels[row.id].star >= 3, codes.tooLow)
    local costs, left = entry(row, double), role.battle
    mayBorrow(role, request.teamherodata)
    payAside(role, costs)
    if left then refund(role, left.costs) end  -- a battle that nobody finished counts as given up
    role.battle = { level = row.id, double = double, costs = costs, team = team }
    role.lastResult = nil
    return { config_id = row.id, stamina = role.stamina, multiplicity = double, team_info = role.battle.team, teamherodata = borrow(role, request.teamherodata) }
end)

-- Stars: each condition of a level with its numbers, by what the battle reports of the player's own side.
-- `mine` are the heroes of the report with their rows; parameters are [value] or [value, how many].
local function heroesWith(test)
    return function(battle, value, number)
        local fit = 0
        for _, hero in ipairs(battle.mine) do fit = fit + (test(hero, value) and 1 or 0) end
        return fit >= (number or 1)
    end
end
local function everyHero(test)
    return function(battle, value)
        for _, hero in ipairs(battle.mine) do
            if not test(hero, value) then return false end
        end
        return true
    end
end
local conditions = {
    [LevelStarCondition.LSC_WIN] = function() return true end,
    [LevelStarCondition.LSC_HP_RATE_OF_ALL] = function(battle, value)
        local sum = 0
        for _, hero in ipairs(battle.mine) do sum = sum + hero.stat.hpRate end
        return sum >= value * #battle.mine
    end,
    [LevelStarCondition.LSC_HERO_NOT_SURVIVE_LE] = function(battle, value) return battle.dead <= value end,
    [LevelStarCondition.LSC_ZERO_DIE] = function(battle) return battle.dead == 0 end,
    [LevelStarCondition.LSC_HERO_FACTION] = heroesWith(function(hero, value) return hero.row.faction == value end),
    [LevelStarCondition.LSC_HERO_QUALITY] = heroesWith(function(hero, value) return hero.row.colorQuality == value end),
    [LevelStarCondition.LSC_HERO_COUNT] = function(battle, value) return #battle.mine <= value end,
    [LevelStarCondition.LSC_NO_HERO_FACTION] = everyHero(function(hero, value) return hero.row.faction ~= value end),
    [LevelStarCondition.LSC_HERO_STAR_LE] = everyHero(function(hero, value) return hero.stat.star <= value end),
    [LevelStarCondition.LSC_HERO_STAR_GE] = everyHero(function(hero, value) return hero.stat.star >= value end),
    [LevelStarCondition.LSC_HERO_LV_LE] = everyHero(function(hero, value) return hero.stat.level <= value end),
    [LevelStarCondition.LSC_HERO_LV_GE] = everyHero(function(hero, value) return hero.stat.level >= value end),
    [LevelStarCondition.LSC_GODBEAST_MP_ALWAYS_GE] = function(battle, value) return battle.player.lowEnergy >= value end,
    [LevelStarCondition.LSC_NO_MULTI_ATK] = function(battle) return not battle.player.multiAtk end,
    [LevelStarCondition.LSC_WITH_AWAKED_HERO] = heroesWith(function(hero) return hero.row.beforechange ~= 0 end),
    [LevelStarCondition.LSC_NOT_USE_RECOVER_SKILL] = function(battle) return not battle.player.healBlood end,
    [LevelStarCondition.LSC_WITHOUT_HERO_SEX] = everyHero(function(hero, value) return hero.row.sex ~= value end),
    [LevelStarCondition.LSC_ONLY_KILL_BOSS] = function(battle) return battle.onlyKillBoss end,
    [LevelStarCondition.LSC_NOT_USE_THE_SKILL] = everyHero(function(hero, value)
        for i = 0, #hero.stat.useSkillIndex - 1 do
            if hero.stat.useSkillIndex[i] == value then return false end
        end
        return true
    end),
    [LevelStarCondition.LSC_FINAL_ATK_BY_THE_SKILL] = function(battle, value) return battle.player.finalSkillIndex == value end,
}

function judgeStars(role, row, stat)
    if type(stat) == 'table' then stat = NewRecord('GameBattle_Statistics', stat) end  -- from a room of this server
    local battle = { mine = {}, dead = 0, player = { lowEnergy = 0 }, onlyKillBoss = stat and stat.onlyKillBoss }
    for i = 0, (stat and #stat.playerStats or 0) - 1 do
        local player = stat.playerStats[i]
        if player.playerGuid == role.guid or #stat.playerStats == 1 then
            battle.player, battle.dead = player, player.deadNum
            for k = 0, #player.heroStats - 1 do
                local hero = tables.HeroData.heroMainlist[player.heroStats[k].heroId]
                if hero and hero.heroType == 2 then battle.mine[#battle.mine + 1] = { stat = player.heroStats[k], row = hero } end
            end
        end
    end
    local met, stars = {}, 0
    for i = 1, 3 do
        local kind, numbers = row['require' .. i], row['parameter' .. i]
        if kind ~= 0 then
            local fits = conditions[kind] and conditions[kind](battle, table.unpack(type(numbers) == 'table' and numbers or { 0 }))
            met[#met + 1] = fits and kind or 0
            stars = stars + (fits and 1 or 0)
        end
    end
    return met, stars
end

-- Gives every unit of a team its experience. The result's rows show each of them, also when nothing came.
function feedTeam(role, team, exp, rewards, units)
    for i, guid in ipairs(team.heroes) do
        local change
        if i == 1 then  -- in a team of several players only one of them leads, but all learn
            change = addExp(role, exp.leader)
            change.heroguid = guid ~= 0 and guid or mainLeader(role).guid
            units.leaders = leaderRecords(role)
        elseif role.beasts[guid] then
            change = feedBeast(role.beasts[guid], exp.beast)
            units.godbeasts = { beastRecord(role, role.beasts[guid]) }
        elseif role.heroes[guid] then
            change = feed(role.heroes[guid], exp.hero)
            table.insert(units.heroes, heroRecord(role, role.heroes[guid]))
        end
        if change then table.insert(rewards.exp, change) end
    end
end

-- What a level gives: its columns, those for double stamina, or those for three stars where it has any.
function levelRewards(role, row, team, stars, double, first)
    local function column(name)
        local value = double and row['raise' .. name] or stars == 3 and row['threestar' .. name] or 0
        return value ~= 0 and value or row[name]
    end
    local rewards, units = gain(role, 0, 0), { heroes = {} }
    feedTeam(role, team, { leader = column('expLeader'), hero = column('expHero'), beast = column('expGodBeast') }, rewards, units)
    gain(role, 23000000, column('expGodBeastpool'), rewards)
    local gold = column('goldDrop')
    if type(gold) == 'table' and #gold > 0 then gain(role, GOLD, math.random(gold[1], math.max(gold[1], gold[2] or 0)), rewards) end
    if first then gainAll(role, contents(row.firsDrop), rewards) end
    gainAll(role, contents(column('dropId')), rewards)
    return rewards, units
end

-- Books the end of a level's battle, here or in a room: progress, rewards or the refund. `battle` is what entering it noted down.
-- Gives the fields that all results share.
function bookBattle(role, battle, victory, stat, mode)
    local row = data.levelInfoList[battle.level]
    local known, met = role.levels[row.id], {}
    if victory then
        local stars
        met, stars = judgeStars(role, row, stat)
        local record = known or { config_id = row.id, star = 0, finish_mod = 0, box_state = row.passbox ~= 0 and 1 or 0 }
        record.scene_state, record.finish_mod, record.star = WON, record.finish_mod | (mode or 1), math.max(record.star, stars)
        role.levels[row.id] = record
        local rewards, units = levelRewards(role, row, battle.team, stars, battle.double, not known)
        unlockLeaders(role)
        happened(role, 'won', 1, row.id)
        return record, { succeed = BattleResult.BATTLE_SUCESS, rewards = { normal = rewards }, heroattrinfo = units }, met
    end
    refund(role, battle.costs)
    local rewards = gain(role, 0, 0)
    feedTeam(role, battle.team, { leader = 0, hero = 0, beast = 0 }, rewards, { heroes = {} })
    for i = 1, 3 do
        if row['require' .. i] ~= 0 then met[#met + 1] = 0 end
    end
    return known or { config_id = row.id, scene_state = LOST, star = 0, box_state = 0, finish_mod = 0 },
        { succeed = BattleResult.BATTLE_FAIL, rewards = { normal = rewards } }, met
end

answer('CGLeaveScene', function(role, request)
    -- The report may come again after a lost connection. It is rewarded once and answered the same.
    local last = role.lastResult
    if not role.battle and last and last.sceneinfo.config_id == request.config_id then return last end
    local battle = need(role.battle and role.battle.level == request.config_id and role.battle, codes.unknown)
    role.battle = nil
    local scene, result, met = bookBattle(role, battle, request.result == WON, request.stat)
    role.lastResult = { sceneinfo = scene, scenerewardinfo = result, star_conditions = met, multiplicity = battle.double and 1 or 0 }
    return role.lastResult
end)

answer('CGReqSceneBox', function(role, request)
    local record = need(role.levels[request.levelid], codes.unknown)
    need(record.box_state ~= 2, codes.taken)
    need(record.box_state == 1, codes.closed)
    record.box_state = 2
    return { levelid = request.levelid, rewards = { normal = gainAll(role, contents(data.levelInfoList[request.levelid].passbox)) } }
end)

-- Three boxes for the stars of a chapter's tier.
local function starBoxes(role, row)
    local stars, boxes = 0, { chapterid = row.id }
    for _, level in ipairs(data.levelInfoList.rows) do
        if level.groupId == row.groupId and level.difficultyType == row.difficultyType and role.levels[level.id] then
            stars = stars + role.levels[level.id].star
        end
    end
    for i = 1, 3 do
        boxes['box' .. i] = role.starBoxes[row.id * 10 + i] and 2 or row['star' .. i] > 0 and stars >= row['star' .. i] and 1 or 0
    end
    return boxes
end

answer('CGFetchChapter', function(role)
    local list = {}
    for i, row in ipairs(data.chapterStarList.rows) do list[i] = starBoxes(role, row) end
    return { chapterstarboxinfo = list }
end)

answer('CGGetChapterStarBoxReward', function(role, request)
    local row, box = need(data.chapterStarList[request.chapterid], codes.unknown), request.starlvid
    local state = need(starBoxes(role, row)['box' .. box], codes.unknown)
    need(state ~= 2, codes.taken)
    need(state == 1, codes.closed)
    role.starBoxes[row.id * 10 + box] = true
    changed.starBoxes = { starBoxes(role, row) }
    return { rewards = { normal = gainAll(role, contents(row['reward' .. box])) } }
end)

answer('CGCheckPoint', function(role, request)
    role.checkpoint = math.max(role.checkpoint, request.checkpoint)
    return { checkpoint = role.checkpoint }
end)

function knowsLesson(role, lesson)
    for _, id in ipairs(role.newbiecomplete) do
        if id == lesson then return true end
    end
    return false
end

answer('CGNewbie', function(role, request)
    if not knowsLesson(role, request.id) then table.insert(role.newbiecomplete, request.id) end
    return { newbiecomplete = role.newbiecomplete }
end)

answer('CGClientAction', function() return {} end)
