--[[ Skills: who may use which on whom, and what the blows do. ]]
local Skills = {}

-- Whom a skill may choose (chooseLogic), as the battle window marks them.
local choices = {
    function(actor, unit) return unit.team ~= actor.team and unit.hp > 0 end,
    function(actor, unit) return unit.team == actor.team and unit.hp > 0 end,
    function(actor, unit) return unit.team == actor.team and unit.hp < 1 end,
    function(actor, unit) return unit == actor end,
    function(actor, unit) return unit.team == actor.team and unit.hp > 0 and not unit.isBeast and unit ~= actor end,
    function(actor, unit) return unit.team == actor.team and unit.hp > 0 and unit ~= actor end,
    function(actor, unit) return unit.team == actor.team and unit.hp > 0 and not unit.isBeast end,
}

function Skills:ChoicesOf(actor, skill)
    local result, fits = {}, choices[skill.choose]
    for _, unit in self:Each() do
        if fits and fits(actor, unit) then result[#result + 1] = unit end
    end
    return result
end

function Skills:CostOf(unit, skill)
    return -skill.gainSp * (unit.dearness > 1 and unit.dearness or 1)
end

--[[ Whether the unit can use the skill now; the battle window offers it by the same rules. ]]
function Skills:CanUse(unit, skill)
    local cost = self:CostOf(unit, skill)
    local free = unit.freeSkills and cost ~= 0
    if not free and ((unit.coolDowns[skill.id] or 0) > 0 or cost > self.teams[unit.team].sp) then return false end
    local slot = self.SlotOf(skill.id)
    if unit.states.silent and slot >= 2 and slot <= 4 then return false end
    local left, bound = unit.hp * 100 / unit.attr.MaxHp, skill.hpState
    if bound > 0 and left > bound or bound < 0 and left < 100 + bound then return false end
    if skill.needsBuff then
        local count = 0
        for _, buff in ipairs(unit.buffs) do
            if buff.id == skill.needsBuff.id then count = count + 1 end
        end
        if count < (tonumber(skill.needsBuff.count) or math.huge) then return false end
    end
    return #self:ChoicesOf(unit, skill) > 0
end

function Skills:UsableSkills(unit)
    local result = {}
    for _, id in ipairs(unit.skills) do
        local skill = id > 0 and self.tables.skills[id]
        if skill and self:CanUse(unit, skill) then result[#result + 1] = skill end
    end
    return result
end

function Skills:Weakest(units)
    local weakest
    for _, unit in ipairs(units) do
        if not weakest or unit.hp < weakest.hp then weakest = unit end
    end
    return weakest
end

-- The units of an effect group. Chance draws once a skill, not at each blow.
function Skills:TargetsOf(actor, group, chosen)
    if group.pick == 0 then return { chosen } end
    if group.pick == 2 then return { actor } end
    local side = group.army == 1 and 3 - (actor.team or 1) or group.army == 2 and (actor.team or 1) or nil
    if group.pick == 6 then
        local fallen = {}
        for _, unit in self:Each(side) do
            if unit.hp < 1 then fallen[#fallen + 1] = unit end
        end
        return fallen
    end
    local units = self:Living(side, group.pick == 3 and actor or nil)
    if group.pick == 1 or group.pick == 3 then return units end
    local result = {}
    for _ = 1, tonumber(group.count) or 1 do
        local next = group.pick == 4 and self:Weakest(units) or units[math.random(math.max(1, #units))]
        if not next then break end
        result[#result + 1] = next
        for i, unit in ipairs(units) do
            if unit == next then table.remove(units, i) break end
        end
    end
    return result
end

local function hasWork(group) return #group[1] + #group[2] + #group[3] > 0 end

-- What the skill and the actor's talents do to whom, and which of its two forms a skill takes (0: it has one).
local function prepare(self, actor, skill, chosen)
    local form = skill.branch and (self:Holds(skill.branch, actor, chosen, skill) and 2 or 1) or 0
    local parts = {}
    local function add(groups, only)
        for i, group in ipairs(groups) do
            if hasWork(group) and (only == 0 or i == 3 or i == only) then
                parts[#parts + 1] = { group = group, targets = self:TargetsOf(actor, group, chosen) }
            end
        end
    end
    add(skill.groups, form)
    for _, talent in pairs(self:TalentsFor(actor, skill)) do add(talent.groups, 0) end
    return parts, form
end

function Skills:TalentsFor(unit, skill)
    local result = {}
    for _, talent in pairs(unit.talents or {}) do
        if talent.group == skill.id // 100 then result[#result + 1] = talent end
    end
    return result
end

-- One blow: who is struck plays its reaction as it lands. What happens to others follows right after it.
local function blow(self, actor, parts, cause, last)
    local hits, aside = {}, {}
    for _, part in ipairs(parts) do
        for _, target in ipairs(part.targets) do
            local events = self:During(function()
                self:Run(part.group[1], actor, target, cause)
                if last then self:Run(part.group[2], actor, target, cause) end
            end)
            hits[#hits + 1] = { target = target, events = events }
        end
    end
    local isAttack, list = next(cause.struck) ~= nil, {}
    for _, hit in ipairs(hits) do
        local target = hit.target
        if target == actor or isAttack and not cause.struck[target] or not isAttack and target.hp < 1 then
            table.move(hit.events, 1, #hit.events, #aside + 1, aside)
        else
            list[#list + 1] = { sourcePos = actor.pos, targetPos = target.pos, isCri = cause.critical == target, hitPeriod = { events = hit.events } }
        end
    end
    self:Tell('SkillEvent_Act', { sourcePos = actor.pos, skill = cause.skill.id, isAtk = isAttack, hitList = list })
    self:Tell(aside)
end

--[[ Plays a skill into the current events. Gives the positions it aims at, first the chosen one, and its form. ]]
function Skills:Perform(actor, skill, chosen)
    local parts, form = prepare(self, actor, skill, chosen)
    local cause = { skill = skill, blows = skill.blows, struck = {} }
    self.acting = actor
    for i = 1, skill.blows do blow(self, actor, parts, cause, i == skill.blows) end
    for _, unit in self:Each() do
        if cause.struck[unit] then
            self:Trigger('hit', unit, actor, skill)
            for _, friend in ipairs(self:Living(unit.team, unit)) do self:Trigger('friendhit', friend, unit, skill) end
        end
    end
    if cause.critical then self:Trigger('crit', actor, cause.critical, skill) end
    if next(cause.struck) then self:Trigger('attack', actor, chosen, skill) end
    self.acting = nil

    local aims, seen = { chosen.pos }, { [chosen] = true, [actor] = true }
    for _, part in ipairs(parts) do
        for _, target in ipairs(part.targets) do
            if not seen[target] then aims[#aims + 1] = target.pos end
            seen[target] = true
            if #part.group[3] > 0 then
                self:Later(function() self:Run(part.group[3], actor, target, { skill = skill, blows = 1, struck = {} }) end)
            end
        end
    end
    self:CountSkill(actor, skill, cause.struck)
    return aims, form
end

--[[ A buff that the skill sets off: it goes, and another attack follows. Gives its id. ]]
function Skills:SetOff(actor, skill, chosen)
    local booms = { table.unpack(skill.booms) }
    for _, talent in pairs(self:TalentsFor(actor, skill)) do booms[#booms + 1] = talent.boom end
    for _, boom in ipairs(booms) do
        for _, buff in ipairs(boom.buff > 0 and chosen ~= actor and chosen.buffs or {}) do
            if buff.id == boom.buff then
                self:RemoveBuffs(actor, chosen, function(other) return other == buff end)
                self:FollowUp(actor, boom.skill, chosen)
                return boom.buff
            end
        end
    end
    return 0
end

--[[ One more attack after the turn's own. Follow-ups cause no further ones. ]]
function Skills:FollowUp(by, skill, target)
    local row = self:RowOf('skills', skill)
    if row and by.team and not self.followingUp then
        self.followUps[#self.followUps + 1] = { by = by, skill = row, target = target }
    end
end

--[[ Plays the follow-ups. Gives their records and how long they take. ]]
function Skills:PerformFollowUps()
    local records, time = {}, 0
    self.followingUp = true
    for _, next in ipairs(self.followUps) do
        local by, target = next.by, next.target
        local choices = by.hp > 0 and self:IsThere(by) and self:CanMove(by) and self:ChoicesOf(by, next.skill) or {}
        local fits = false
        for _, unit in ipairs(choices) do fits = fits or unit == target end
        if not fits then target = choices[1] end
        if target then
            local aims
            local events = self:During(function() aims = self:Perform(by, next.skill, target) end)
            records[#records + 1] = { sourcePos = by.pos, skillId = next.skill.id, mainTargets = aims, extraPeriod = { events = events } }
            time = time + (next.skill.extraTime > 0 and next.skill.extraTime or next.skill.time)
        end
    end
    self.followUps, self.followingUp = {}, false
    return records, time
end

return Skills
