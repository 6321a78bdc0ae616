-- Rules for the tests: one skill, buff or passive for each thing that battles can do, and battles put together by chance.

local function operations(text)
    if text == 'revert' then return { isRevert = true } end
    local list = {}
    for piece in ((text or '') .. ';'):gmatch('([^;]*);') do
        local name, rest = piece:match('^%s*([^:]*):?(.*)$')
        local params = {}
        for param in rest:gmatch('[^,]+') do params[#params + 1] = param end
        list[#list + 1] = { effectLogicName = name, effectLogicParams = params }
    end
    return { effectOps = list }
end

-- Groups are { army, pick, operations with each blow, with the last, at the end; count = n }.
local function groups(list)
    local result = {}
    for i = 1, 3 do
        local group = list[i] or {}
        result[i] = { selectArmy = group[1], targetSelect = group[2], targetParams = { tostring(group.count or '') },
            effectOpsList = { operations(group[3]), operations(group[4]), operations(group[5]) } }
    end
    return result
end

local skills = {
    -- slot 1: blows
    [10101] = { { { 1, 0, 'damage:100' } }, gainSp = 1 },
    [10102] = { { { 1, 0, 'damage:110' } }, blows = 3 },
    [10103] = { { { 1, 0, 'damage:90', 'unbuff:7,1;push:-20' } }, branch = { 'target hpbelow', '50' } },
    -- slot 2
    [10201] = { { { 1, 1, 'damage:70', 'buff:1,60;buff:2,40' } }, gainSp = -2 },
    [10202] = { { { 2, 1, 'heal:120' } }, choose = 2, coolDown = 2 },
    [10203] = { { { 2, 0, '', '', 'revive:40' } }, choose = 3, gainSp = -1 },
    [10204] = { { { 1, 5, 'damage:60', 'dispel:good,1', count = 2 }, { 2, 3, 'heal:20;buff:6' } }, blows = 2, booms = { { 1, 10101 } } },
    [10205] = { { { 2, 2, 'restore:20', 'buff:5;push:30' } }, choose = 4, initCoolDown = 1 },
    [10206] = { { { 2, 0, '', 'buff:4;buff:8;dispel:bad' } }, choose = 5 },
    [10207] = { { { 2, 0, '', 'cooldown:-1;charge:30;mark:5' } }, choose = 6 },
    -- slot 3
    [10301] = { { { 1, 1, 'damage:160', 'buff:3,50' } }, skillType = 3, gainSp = -3, coolDown = 3, animTime = 1500, skillTime = 4000 },
    [10302] = { { { 1, 0, 'damage:200;notice' } }, hpState = 50 },
    [10303] = { { { 1, 0, 'damage:150', '', 'summon:9110' } }, hpState = -50, gainSp = -1 },
    [10304] = { { { 2, 2, '', '', 'transform:5011' } }, choose = 4, coolDown = 5 },
    [10305] = { { { 1, 0, 'damage:250', 'unbuff:5' } }, needs = { '5', '1' } },
    [10306] = { { { 2, 0, 'heal:50', 'buff:9;sp:1;energy:20' } }, choose = 7 },
    [10307] = { { { 1, 0, 'damage:80', 'buff:7;buff:10,100,2' } } },
    -- a god beast's, an item's, a weather's
    [20101] = { { { 1, 1, 'damage:200', 'buff:2,30' } }, skillType = 1 },
    [30101] = { { { 2, 1, 'restore:30' } }, choose = 2, skillType = 5 },
    [40101] = { { { 3, 1, 'buff:11' } } },
    [40201] = { { { 3, 5, 'hurt:5', count = 3 } } },
    -- the second form's
    [50101] = { { { 1, 1, 'damage:60' } } }, [50201] = { { { 2, 2, '', '', 'transform' } }, choose = 4 },
}

local buffs = {
    [1] = { 'burning', mark = -1, life = 2, addtype = 3, layers = 3, tickStart = 'damage:20' },
    [2] = { 'frozen', mark = -1, life = 1, add = 'state:frozen', remove = 'revert' },
    [3] = { 'chaos', mark = -1, life = 1, add = 'state:chaos' },
    [4] = { 'guarded', mark = 1, life = 2, add = 'share:50' },
    [5] = { 'strong', mark = 1, life = 3, addtype = 1, layers = 5, add = 'attr:Attack,20%', layerUp = 'attr:Attack,20%', remove = 'heal:10' },
    [6] = { 'shield', mark = 1, life = 2, addtype = 2, add = 'shield:80,5;attr:Speed,15' },
    [7] = { 'weak', mark = -1, life = 4, addtype = 1, layers = 4, add = 'attr:MaxHp,-10%;attr:Defence,-50%', layerUp = 'attr:MaxHp,-10%' },
    [8] = { 'behind the shield', mark = 1, life = 1, add = 'share:100', tickEnd = 'restore:3' },
    [9] = { 'free', mark = 0, life = 2, add = 'freeskills;spmax:2;gauge:100' },
    [10] = { 'silent', mark = -1, life = 2, addtype = 1, layers = 2, add = 'state:silent;dearskills:3', layerUp = 'state:forgetful' },
    [11] = { 'wet', mark = 0, endless = 1, add = 'attr:Speed,-10%' },
    [12] = { 'steam', mark = -1, life = 3, add = 'state:stunned' },  -- fire on what is wet
}

local passives = {
    [10401] = { 'battlestart', { 'buff', 'friends', '5' } },
    [10402] = { 'turnstart', { 'restore', 'self', '5' }, { 'hpbelow', '60' } },
    [10403] = { 'hit', { 'attack', 'target', '10101' }, { 'chance', '40' }, time = 500 },
    [10404] = { 'death', { 'revive', 'self', '30' }, coolDown = 99, oftenest = 1 },
    [10405] = { 'kill', { 'sp', 'self', '1' }, second = { 'heal', 'weakest', '50' } },
    [10406] = { 'friendhit', { 'heal', 'target', '10' }, { 'target hpbelow', '50' }, oftenest = 1 },
    [10407] = { 'attack', { 'buff', 'self', '6' }, { 'slot', '1' } },
    [10408] = { 'wavestart', { 'summon', 'self', '9110' } },
    [10409] = { 'enemydeath', { 'push', 'self', '50' } },
    [19901] = { 'rage', { 'buff', 'self', '5', '100', '5' }, initCoolDown = 12 },
    [19902] = { 'turnend', { 'energy', 'self', '5' } },
}

local function keysOf(rows)
    local keys = {}
    for id in pairs(rows) do keys[#keys + 1] = id end
    table.sort(keys)
    return keys
end

function FixtureRules()
    local message = { skillInfos = {}, buffInfos = {}, passiveSkillInfos = {}, buffFusions = { { id = 1, basebuffid = 11, addbuffid = 1, outputbuffid = 12 } },
        coreInfos = { { id = 1, coreSkillId = 20101 } }, itemInfos = { { id = 7, skillId = 30101 } },
        talentInfos = { { id = 101, skillGroupId = 101, coolDown = 0, effectGroups = groups { { 2, 2, '', '', 'charge:10' } } } } }
    for _, id in ipairs(keysOf(skills)) do
        local row = skills[id]
        local params = { tostring(row.blows or ''), table.unpack(row.branch or {}) }
        local booms = {}
        for i, boom in ipairs(row.booms or {}) do booms[i] = { boomID = boom[1], boomSkillID = boom[2] } end
        table.insert(message.skillInfos, { id = id, skillType = row.skillType or 1, chooseLogic = row.choose or 1, gainSp = row.gainSp, coolDown = row.coolDown,
            initCoolDown = row.initCoolDown, hpState = row.hpState, skillTime = row.skillTime or 2000, extraTime = 1500, animTime = row.animTime,
            effectGroups = groups(row[1]), skillLogic = row.branch and 'branch' or '', logicParams = params, boomInfos = booms,
            skillCondition = row.needs and 3 or 0, skillConditionParams = row.needs })
    end
    for _, id in ipairs(keysOf(buffs)) do
        local row = buffs[id]
        table.insert(message.buffInfos, { id = id, buffMark = row.mark, lifeTime = row.life, endless = row.endless, canDispel = 1, removeDead = 1, layerMax = row.layers,
            addtype = row.addtype, addOps = operations(row.add), removeOps = operations(row.remove), tickOps_Start = operations(row.tickStart),
            tickOps_End = operations(row.tickEnd), levelUpOps = operations(row.layerUp), levelDownOps = operations(), fuseOps = operations(),
            removeOnStageEnd = id % 2 })
    end
    for _, id in ipairs(keysOf(passives)) do
        local row, effects, conditions = passives[id], {}, {}
        for i, effect in ipairs { row[2], row.second } do effects[i] = { effectLogic = effect[1], effectParams = { table.unpack(effect, 2) } } end
        if row[3] then conditions[1] = { precondition = row[3][1], preParams = { row[3][2] } } end
        table.insert(message.passiveSkillInfos, { id = id, when = row[1], coolDown = row.coolDown, initCoolDown = row.initCoolDown, roundEffectCount = row.oftenest,
            skillTime = row.time, effectLogics = effects, preconditions = conditions })
    end
    return EncodeRecord('GameBattle_InitSkill', message)
end

function FixtureSummoned()
    return EncodeRecord('GameBattle_InitSummoned', { defaultSummoned = {
        { id = 9110, skills = { 10101, 0, 0, 0 }, passiveSkills = { 0, 0, 0, 0 }, aiType = 3, owner = 999 },
        { id = 5011, skills = { 50101, 50201 }, passiveSkills = { 0, 0, 10403 } },
    } })
end

local function oneOf(list) return list[math.random(#list)] end

local function unit(pos, id, owner, more)
    local slots, passive = { 10101 + math.random(0, 2), 10201 + math.random(0, 6), 10301 + math.random(0, 6), 0 }, { 0, 0, 0, 10401 + math.random(0, 8) }
    if math.random(4) == 1 then slots[2], slots[3], slots[4], passive[2], passive[3], passive[4] = 0, nil, nil, 10405, nil, nil end
    passive[#passive + 1] = oneOf { 10401, 10403, 10409 }
    local record = { id = id, pos = pos, owner = owner, aiType = owner == 999 and 3 or 0, level = 10, star = 3, skills = slots, passiveSkills = passive, talents = { 101 },
        aiSkillPriority = oneOf { {}, { 3, 2, 1 }, { 2 }, { 10201, 10301 } },
        attrInit = { MaxHp = { baseVal = math.random(600, 1500), equipVal = 100 }, Attack = { baseVal = math.random(150, 400) }, Defence = { baseVal = math.random(0, 600) },
            Speed = { baseVal = math.random(80, 140) }, CriRate = { baseVal = 15 }, CriDamage = { baseVal = 50 }, ExceptionRate = { baseVal = 10 },
            ExceptionResist = { baseVal = 20 } } }
    for field, value in pairs(more or {}) do record[field] = value end
    return record
end

local function beast(pos, owner)
    return unit(pos, 2010, owner, { skills = { 0, 0, 0, 0 }, passiveSkills = { 0, 0, 0, 0 },
        beastInfo = { id = 2010, godbeastCore = 1, spMax = 6, spInit = 3, spRecover = { 1, 2, 2 } } })
end

-- A battle of the players with these guids: one or two, against enemies or each other.
function FixtureBattle(guid, winType, ...)
    local players, heroes, waves = { ... }, {}, {}
    for side, player in ipairs(players) do
        local first = (side - 1) * 10
        heroes[#heroes + 1] = unit(first + 1, 1010, player)
        if math.random(3) > 1 then heroes[#heroes + 1] = beast(first + 2, player) end
        for pos = 3, math.random(3, 6) do heroes[#heroes + 1] = unit(first + pos, 5000 + 10 * pos, player) end
    end
    for wave = 1, #players == 1 and math.random(1, 3) or 0 do
        waves[wave] = { heros = {} }
        for pos = 13, math.random(13, 16) do
            table.insert(waves[wave].heros, unit(pos, 9010, 999, wave == 2 and pos == 13 and { isBoss = true, id = 9030, passiveSkills = { 0, 0, 0, 0, 19901 } } or nil))
        end
    end
    return EncodeRecord('GameBattle_Init', { guid = guid, libType = 1, configId = 101, heros = heroes, enemyGroups = waves, winType = winType,
        winParams = { winType == 2 and 40 or 0 }, scenePassiveSkills = { oneOf { 0, 19902 } }, isStatistics = true, playedMovieHeros = { 5030 },
        players = { { playerguid = players[1], itemList = { 7, 7 } } },
        weatherSkillInfo = math.random(2) == 1 and { weatherId = 3, skillId_1 = 40101, skillId_2 = 40201, weatherChangeRound_1 = { 6, 10 },
            weatherChangeRound_2 = { 2, 4 }, initialWeatherChangeRound = { 1, 4 } } or nil })
end
