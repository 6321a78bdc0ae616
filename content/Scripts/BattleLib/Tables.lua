--[[ The game's tables as the battle reads them. The host hands them over once, in the two records that carry the rows of skills,
buffs, passives and weathers, and the units that may be summoned. Rows are put into shape when a battle first asks for them. ]]
local Effects = require 'BattleLib/Effects'

local Tables = {}

local function list(records, shape)
    local result = {}
    for i = 0, records.Count - 1 do result[i + 1] = shape and shape(records[i]) or records[i] end
    return result
end

-- Parameters are texts; most mean numbers.
local function value(text) return math.tointeger(tonumber(text)) or tonumber(text) or text end

local function byId(records, shape)
    local found = {}
    for i = 0, records.Count - 1 do found[records[i].id] = records[i] end
    return setmetatable({}, { __index = function(rows, id)
        local record = found[id]
        if not record then return nil end
        rows[id] = shape(record)
        return rows[id]
    end })
end

local function operations(record)
    local result = {}
    for _, operation in ipairs(record and list(record.effectOps) or {}) do
        local name = operation.effectLogicName
        if Effects.Known(name) then
            local entry = list(operation.effectLogicParams, value)
            entry.name = name
            result[#result + 1] = entry
        elseif name ~= '' and name ~= 'revert' then
            Tables.Log('battle rules: there is no operation ' .. name)
        end
    end
    return result
end

local function condition(text, values)
    local name = text:lower()
    local other = name:match('^target%s+(.*)')
    return { name = other or name, ofTarget = other ~= nil, table.unpack(values) }
end

local function effectGroup(record)
    local group = { army = record.selectArmy, pick = record.targetSelect, count = value(record.targetParams[0] or '') }
    for i, ops in ipairs(list(record.effectOpsList)) do group[i] = operations(ops) end
    return group
end

local function skill(record)
    local values = list(record.logicParams, value)
    local row = {
        id = record.id, kind = record.skillType, coolDown = record.coolDown, firstCoolDown = record.initCoolDown, hpState = record.hpState,
        gainSp = record.gainSp, choose = record.chooseLogic, blows = math.max(1, tonumber(values[1]) or 1),
        time = record.skillTime / 1000, movieTime = record.animTime / 1000, extraTime = record.extraTime / 1000,
        groups = list(record.effectGroups, effectGroup),
        booms = list(record.boomInfos, function(boom) return { buff = boom.boomID, skill = boom.boomSkillID } end),
        ai = {
            condition = record.aiSkillCondition, value = value(record.aiSkillConditionParams[0] or ''), ignoresFocus = record.aiSkillFocus > 0,
            targets = { { record.aiSkillTarget, value(record.aiSkillTargetParams[0] or '') },
                { record.aiSkillTarget_2, value(record.aiSkillTargetParams_2[0] or '') } },
        },
    }
    if record.skillCondition == 3 then
        row.needsBuff = { id = value(record.skillConditionParams[0] or ''), count = value(record.skillConditionParams[1] or '') }
    end
    if record.skillLogic:lower() == 'branch' then row.branch = condition(tostring(values[2] or ''), { values[3] }) end
    return row
end

local function buff(record)
    return {
        id = record.id, life = record.lifeTime, endless = record.endless > 0 or record.lifeTime < 1, onDead = record.addOnDead > 0,
        canDispel = record.canDispel > 0, goesWithDeath = record.removeDead > 0, countsThisTurn = record.curRoundDecLife > 0,
        mostLayers = math.max(1, record.layerMax), adding = record.addtype, mark = record.buffMark, always = record.musthit > 0,
        silentDispel = record.dispelNotOps > 0, goesWithWave = record.removeOnStageEnd > 0,
        add = operations(record.addOps), remove = operations(record.removeOps), tickStart = operations(record.tickOps_Start),
        tickEnd = operations(record.tickOps_End), layerUp = operations(record.levelUpOps), layerDown = operations(record.levelDownOps),
        fuse = operations(record.fuseOps),
    }
end

local function passive(record)
    local row = {
        id = record.id, when = record.when:lower(), coolDown = record.coolDown, firstCoolDown = record.initCoolDown,
        time = record.skillTime / 1000, oftenest = record.roundEffectCount, mustLive = record.mustAlive,
        conditions = list(record.preconditions, function(entry) return condition(entry.precondition, list(entry.preParams, value)) end),
        effects = {},
    }
    for _, entry in ipairs(list(record.effectLogics)) do
        local name, values = entry.effectLogic:lower(), list(entry.effectParams, value)
        if Effects.Known(name) then
            row.effects[#row.effects + 1] = { whom = values[1], operations = { { name = name, table.unpack(values, 2) } } }
        elseif name ~= '' then
            Tables.Log('battle rules: there is no operation ' .. name)
        end
    end
    return row
end

local function talent(record)
    return { group = record.skillGroupId, coolDown = record.coolDown, gainSp = record.gainSp, groups = list(record.effectGroups, effectGroup),
        boom = { buff = record.boomID, skill = record.boomSkillID } }
end

-- `skills` and `summoned` are the records; `constants` the game's constants by name, as texts.
function Tables.New(skills, summoned, constants)
    local tables = {
        skills = byId(skills.skillInfos, skill), buffs = byId(skills.buffInfos, buff), passives = byId(skills.passiveSkillInfos, passive),
        talents = byId(skills.talentInfos, talent), cores = byId(skills.coreInfos, function(core) return core.coreSkillId end),
        items = byId(skills.itemInfos, function(item) return item.skillId end),
        summoned = byId(summoned.defaultSummoned, function(unit) return unit end), fusions = {},
    }
    for _, fusion in ipairs(list(skills.buffFusions)) do
        tables.fusions[fusion.basebuffid .. '+' .. fusion.addbuffid] = { id = fusion.id, result = fusion.outputbuffid }
    end
    function tables.Constant(name, otherwise) return tonumber(constants[name]) or otherwise end
    return tables
end

function Tables.Log(text) print(text) end

return Tables
