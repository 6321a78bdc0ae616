--[[ Units: what they are, what they lose and win. Positions: 1 to 10 are team 1, 11 to 20 team 2; 1 and 11 the leaders, 2 and 12
the god beasts, 3 to 6 and 13 to 16 heroes, 7 and 17 who was summoned. ]]
local Units = {}

local attributes = { 'Attack', 'Defence', 'MaxHp', 'Speed', 'CriRate', 'CriDamage', 'ExceptionRate', 'ExceptionResist' }
local stateCodes = { frozen = 1, stunned = 2, forgetful = 4, chaos = 6, silent = 9, palsy = 11 }
local damageOfBuff = 88000001  -- the text beside damage over time
local leastChance = 15         -- percent, with which any harmful buff lands

local function round(number) return math.floor(number + 0.5) end

-- A skill's last digit before the level is its slot.
function Units.SlotOf(skill) return skill % 1000 // 100 end

local function readSkills(record)
    local skills, passives = {}, {}
    for i = 0, record.skills.Count - 1 do skills[i + 1] = record.skills[i] end
    for i = 0, record.passiveSkills.Count - 1 do passives[i + 1] = record.passiveSkills[i] end
    -- Passives beyond the slots follow the slots, however many of those there are.
    while #skills < 4 do
        skills[#skills + 1] = 0
        table.insert(passives, math.min(#passives + 1, #skills), 0)
    end
    return skills, passives
end

--[[ Learns its skills anew: for a new unit, and for one that has become another. ]]
function Units:Learn(unit)
    local record = unit.record
    local skills, passives = readSkills(record)
    record.skills, record.passiveSkills = skills, passives
    unit.skills, unit.passives, unit.coolDowns, unit.slots = skills, {}, {}, {}
    local function know(id, slot)
        local row = id > 0 and self.tables.passives[id]
        if not row then return end
        unit.passives[#unit.passives + 1] = { row = row, slot = slot, used = 0 }
        unit.coolDowns[id] = row.firstCoolDown
    end
    for slot, id in ipairs(passives) do know(id, slot <= 4 and slot or nil) end
    for _, id in ipairs(self.scenePassives) do know(id) end
    for slot = 1, 4 do
        local id = skills[slot] > 0 and skills[slot] or passives[slot] or 0
        if id > 0 then
            unit.slots[#unit.slots + 1] = id
            local row = self.tables.skills[id]
            unit.coolDowns[id] = row and row.firstCoolDown or unit.coolDowns[id] or 0
            if self.init.isIntroBattle then unit.coolDowns[id] = 0 end  -- who plays his first battle sees the great skills at once
        end
    end
    unit.talents = {}
    for i = 0, record.talents.Count - 1 do unit.talents[i + 1] = self.tables.talents[record.talents[i]] end
end

--[[ Places a unit of the start message. `changes` are fields that differ. ]]
function Units:AddUnit(hero, changes)
    local record = NewRecord('BattleHeroInfo', hero)
    for field, value in pairs(changes or {}) do record[field] = value end
    self.lastGuid = self.lastGuid + 1
    record.heroGuid = self.lastGuid
    local start = record.attrInit
    local unit = {
        record = record, id = record.id, pos = record.pos, team = record.pos <= 10 and 1 or 2, guid = self.lastGuid, owner = record.owner,
        ownWill = record.aiType > 0, isBoss = record.isBoss, isBeast = record.beastInfo ~= nil and record.beastInfo.id > 0, summoned = record.isSummoned,
        base = {}, attr = {}, states = {}, buffs = {}, timeline = 0, gauge = 0, deaths = 0, skillsUsed = {}, autoSkill = 0,
    }
    for _, name in ipairs(attributes) do
        local detail = start and start[name]
        unit.base[name] = detail and detail.baseVal + detail.equipVal or 0
    end
    unit.base.MaxHp = math.max(1, unit.base.MaxHp)
    self:Learn(unit)
    self:Refresh(unit)
    local left = start and start.initHp or 0  -- below 0 dead, 0 unhurt
    unit.hp = left == 0 and unit.attr.MaxHp or math.max(0, math.min(left, unit.attr.MaxHp))
    self.units[unit.pos] = unit
    if self.begun then record.attrInit = nil end  -- only the start message carries what a unit began with
    return unit
end

--[[ Adds up what the unit's buffs do as long as they last. ]]
function Units:Refresh(unit)
    local add, percent = {}, {}
    unit.states, unit.freeSkills, unit.dearness, unit.gaugeMax, unit.moreSp = {}, false, 1, 0, 0
    for _, buff in ipairs(unit.buffs) do
        for _, effect in ipairs(buff.lasting) do
            local name, first = effect.name, effect[1]
            if name == 'attr' then
                local share = tostring(effect[2]):match('^%s*(-?[%d.]+)%s*%%')
                if share then percent[first] = (percent[first] or 0) + tonumber(share) else add[first] = (add[first] or 0) + (tonumber(effect[2]) or 0) end
            elseif name == 'state' then unit.states[first] = true
            elseif name == 'freeskills' then unit.freeSkills = true
            elseif name == 'dearskills' then unit.dearness = math.max(unit.dearness, first)
            elseif name == 'gauge' then unit.gaugeMax = math.max(unit.gaugeMax, first)
            elseif name == 'spmax' then unit.moreSp = unit.moreSp + first end
        end
    end
    for _, name in ipairs(attributes) do
        local value = unit.base[name] * (1 + (percent[name] or 0) / 100) + (add[name] or 0)
        unit.attr[name] = name:find('Cri') and value or name:find('Exception') and value or math.max(0, round(value))
    end
    unit.attr.MaxHp, unit.attr.Speed = math.max(1, unit.attr.MaxHp), math.max(1, unit.attr.Speed)
    if unit.hp then unit.hp = math.min(unit.hp, unit.attr.MaxHp) end
    local team = self.teams[unit.team]
    if team then team.sp = math.min(team.sp, self:SpMax(unit.team)) end
end

--[[ The unit's record as it stands now. It is the unit's own: put it into a message at once. ]]
function Units:RecordOf(unit)
    local record, attr = unit.record, {}
    if not unit.team then return record end  -- the weather's never changes
    for name, value in pairs(unit.attr) do attr[name] = value end
    attr.hp, attr.originMaxHp = unit.hp, math.max(round(unit.base.MaxHp), unit.attr.MaxHp)
    attr.progress, attr.progressMax = unit.gauge, unit.gaugeMax
    record.attr = attr
    local buffs, coolDowns, states = {}, {}, {}
    for i, buff in ipairs(unit.buffs) do
        buffs[i] = { id = buff.id, buffGuid = buff.guid, layer = buff.layers, life = buff.life, sourceGuid = buff.by.guid }
    end
    for i, id in ipairs(unit.slots) do coolDowns[i] = { skillId = id, cooldown = unit.coolDowns[id] } end
    for name in pairs(unit.states) do states[#states + 1] = stateCodes[name] end
    table.sort(states)
    record.buffList, record.coolDownList, record.heroState = buffs, coolDowns, states
    record.timeline, record.autoSkillIndex = math.floor(unit.timeline), unit.autoSkill
    if not unit.ownWill then record.aiType = self:IsAutomatic(unit) and 1 or 0 end
    return record
end

function Units:Records()
    local records = {}
    for _, unit in self:Each() do records[#records + 1] = self:RecordOf(unit) end
    return records
end

--[[ All units by position: `for _, unit in self:Each() do`. With a team, only its units. ]]
function Units:Each(team)
    local pos, last = team == 2 and 10 or 0, team == 1 and 10 or 20
    return function()
        repeat pos = pos + 1 until pos > last or self.units[pos]
        if pos <= last then return pos, self.units[pos] end
    end
end

function Units:Living(team, without)
    local result = {}
    for _, unit in self:Each(team) do
        if unit.hp > 0 and unit ~= without then result[#result + 1] = unit end
    end
    return result
end

function Units:BeastOf(team)
    local unit = self.units[team == 1 and 2 or 12]
    return unit and unit.isBeast and unit or nil
end

-- Somebody else may have taken its place.
function Units:IsThere(unit) return self.units[unit.pos] == unit end

-- A side is down when neither its leader nor a hero stands.
function Units:IsDown(team)
    for _, unit in self:Each(team) do
        if unit.hp > 0 and not unit.isBeast and not unit.summoned then return false end
    end
    return true
end

-- ---------------------------------------------------------------------------------------------- hit points

function Units:Strike(by, unit, percent)
    local cause, attack = self.cause, by.attr
    local amount = attack.Attack * percent / 100 / (cause.blows or 1) * 1000 / (1000 + unit.attr.Defence)
    local critical = cause.skill ~= nil and math.random(100) <= attack.CriRate
    if critical then
        amount = amount * (1 + attack.CriDamage / 100)
        cause.critical = unit
    end
    if cause.struck and unit.hp > 0 then
        if not cause.struck[unit] then self:AddEnergy(unit.team, 10) end
        cause.struck[unit] = true
    end
    self:Hurt(by, unit, amount, critical)
end

--[[ Who takes a part of the unit's damage, and how many percent. ]]
local function guardOf(self, unit)
    for _, buff in ipairs(unit.buffs) do
        local guard = buff.by
        for _, effect in ipairs(buff.lasting) do
            if effect.name == 'share' and guard ~= unit and guard ~= self.acting and guard.hp > 0 and self:IsThere(guard) then
                return guard, math.min(100, effect[1])
            end
        end
    end
end

local function absorb(unit, damage)
    local absorbed, text = 0, nil
    for _, buff in ipairs(unit.buffs) do
        for _, effect in ipairs(buff.lasting) do
            if effect.name == 'shield' and effect.left > 0 and damage > absorbed then
                local part = math.min(effect.left, damage - absorbed)
                effect.left, absorbed, text = effect.left - part, absorbed + part, effect[2]
            end
        end
    end
    return absorbed, text
end

function Units:Hurt(by, unit, amount, critical)
    if unit.hp < 1 then return end
    local damage = math.max(1, round(amount))
    local buff = self.cause and self.cause.buff
    local function take(who, part, event)
        local shield, text = absorb(who, part)
        event.damage, event.shield, event.sourcePos, event.targetPos = part - shield, shield, by.pos, who.pos
        if text then event.specialMark = { text } end
        if buff then event.buffId, event.specialMark = buff.id, { damageOfBuff } end
        who.hp = math.max(0, who.hp - event.damage)
        event.hp = who.hp
        self:Tell('SkillEvent_Damage', event)
        if who.hp < 1 then self:Fall(by, who) end
    end
    local guard, rate = guardOf(self, unit)
    if not guard then
        take(unit, damage, { isCri = critical })
    elseif rate == 100 then  -- the guard steps in front of the unit
        take(guard, damage, { isCri = critical, shareDamagePos = unit.pos, shareDamageRate = rate })
    else
        local part = damage * rate // 100
        take(unit, damage - part, { isCri = critical, shareDamagePos = guard.pos, shareDamageRate = rate })
        if part > 0 and guard.hp > 0 then take(guard, part, {}) end
    end
end

function Units:Heal(by, unit, amount)
    if unit.hp < 1 then return end
    local heal = math.max(0, round(amount))
    unit.hp = math.min(unit.attr.MaxHp, unit.hp + heal)
    if by.team and self.cause and self.cause.skill then self.stat.healed[by.team] = true end
    self:Tell('SkillEvent_Heal', { sourcePos = by.pos, targetPos = unit.pos, heal = heal, hp = unit.hp })
end

function Units:Fall(by, unit)
    unit.deaths = unit.deaths + 1
    unit.timeline = 0
    self:RemoveBuffs(by, unit, function(buff) return buff.row.goesWithDeath end)
    self:CountKill(by, unit)
    self:Trigger('death', unit, by)
    if by.team and by ~= unit then self:Trigger('kill', by, unit) end
    for _, other in ipairs(self:Living()) do
        self:Trigger(other.team == unit.team and 'frienddeath' or 'enemydeath', other, unit)
    end
end

-- Only after all blows and follow-ups: the fallen lie down first.
function Units:Revive(by, unit, percent)
    self:Later(function()
        if unit.hp > 0 or not self:IsThere(unit) then return end
        unit.hp = math.max(1, round(unit.attr.MaxHp * percent / 100))
        self:Tell('SkillEvent_Relive', { sourcePos = by.pos, targetPos = unit.pos, hp = unit.hp })
    end)
end

function Units:Charge(unit, count)
    if unit.hp < 1 then return end
    unit.gauge = math.max(0, math.min(unit.gaugeMax, unit.gauge + count))
    self:Tell('SkillEvent_AddProgress',
        { sourcePos = unit.pos, teamId = unit.team, addProgress = count, curProgress = unit.gauge, maxProgress = unit.gaugeMax })
end

-- ---------------------------------------------------------------------------------------------- SP and energy

function Units:SpMax(team)
    local most = self.teams[team].spMax
    for _, unit in self:Each(team) do most = most + (unit.moreSp or 0) end
    return most
end

function Units:AddSp(unit, count)
    local team = self.teams[unit.team]
    if not team then return end
    team.sp = math.max(0, math.min(self:SpMax(unit.team), team.sp + count))
    self:Tell('SkillEvent_AddSP', { sourcePos = unit.pos, teamId = unit.team, add = count, cur = team.sp })
end

function Units:AddEnergy(team, count)
    if self:BeastOf(team) then self.teams[team].energy = math.max(0, math.min(100, self.teams[team].energy + count)) end
end

-- ---------------------------------------------------------------------------------------------- newcomers and other forms

function Units:Summon(by, id, percent)
    local form = self:RowOf('summoned', id)
    if not form or not by.team then return end
    local pos = by.team == 1 and 7 or 17
    if self.units[pos] and self.units[pos] == self.acting then return self:Later(function() self:Summon(by, id, percent) end) end
    local strength = {}
    for _, name in ipairs(attributes) do
        local share = name:find('Cri') or name:find('Exception') or name == 'Speed'
        strength[name] = { baseVal = by.base[name] * (share and 1 or percent / 100) }
    end
    local unit = self:AddUnit(form, { pos = pos, owner = by.owner, aiType = by.ownWill and by.record.aiType or 0, isSummoned = true,
        level = by.record.level, attrInit = strength })
    self:Tell('SkillEvent_SummonerHero', { sourcePos = by.pos, teamId = by.team, summonedHero = self:RecordOf(unit) })
end

function Units:Transform(unit, id)
    if unit.hp < 1 then return end
    local before, back = unit.record, not id
    local form = unit.firstForm
    if not back then form = self:RowOf('summoned', id) end
    if not form or form.id == unit.id then return end
    unit.firstForm = unit.firstForm or NewRecord('BattleHeroInfo', before)
    local record = NewRecord('BattleHeroInfo', before)
    record.id, record.skills, record.passiveSkills, record.fashionid = form.id, form.skills, form.passiveSkills, form.fashionid
    record.originHeroInfo = not back and { id = unit.firstForm.id, fashionid = unit.firstForm.fashionid } or nil
    unit.record, unit.id = record, form.id
    if back then unit.firstForm = nil end
    self:Learn(unit)
    self:Tell('SkillEvent_TransformHero', { sourcePos = unit.pos, transBack = back, transformHero = self:RecordOf(unit) })
end

function Units.ChanceOf(by, unit, chance)
    return math.max(leastChance, chance + by.attr.ExceptionRate - unit.attr.ExceptionResist)
end

return Units
