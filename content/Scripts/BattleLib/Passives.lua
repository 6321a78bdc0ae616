--[[ Passive skills: what units do by themselves when something happens. ]]
local Passives = {}

local function percentLeft(unit) return unit.hp * 100 / unit.attr.MaxHp end

local function carries(unit, id)
    for _, buff in ipairs(unit.buffs) do
        if buff.id == id then return true end
    end
    return false
end

-- Whether something holds for a unit. `skill` is what was used, if it is about one.
local conditions = {
    hpbelow = function(_, unit, percent) return percentLeft(unit) <= percent end,
    hpabove = function(_, unit, percent) return percentLeft(unit) >= percent end,
    chance = function(_, _, percent) return math.random(100) <= percent end,
    buff = function(_, unit, id) return carries(unit, id) end,
    nobuff = function(_, unit, id) return not carries(unit, id) end,
    slot = function(self, _, slot, skill) return skill ~= nil and self.SlotOf(skill.id) == slot end,
    round = function(self, _, round) return self.round >= round end,
    alone = function(self, unit) return #self:Living(unit.team) == 1 end,
    enemies = function(self, unit, count) return #self:Living(3 - unit.team) >= count end,
    side = function(_, unit, side) return unit.team == side end,
}

function Passives:Holds(condition, unit, other, skill)
    if condition.ofTarget then unit = other end
    local test = conditions[condition.name]
    if not test then
        self.Log('battle rules: there is no condition ' .. condition.name)
        return false
    end
    return unit ~= nil and unit.team ~= nil and test(self, unit, condition[1], skill)
end

local function whomOf(self, whom, unit, other)
    if whom == 'self' then return { unit } end
    if whom == 'target' then return { other } end
    if whom == 'friends' then return self:Living(unit.team) end
    if whom == 'enemies' then return self:Living(3 - unit.team) end
    if whom == 'weakest' then return { self:Weakest(self:Living(unit.team)) } end
    local fallen = {}
    for _, friend in self:Each(unit.team) do
        if friend.hp < 1 then fallen[#fallen + 1] = friend end
    end
    return fallen
end

local function ready(self, passive, unit, other, skill)
    local row = passive.row
    if unit.coolDowns[row.id] > 0 or row.mustLive and unit.hp < 1 then return false end
    if row.oftenest > 0 and passive.round == self.round and passive.used >= row.oftenest then return false end
    if passive.slot and passive.slot > 1 and unit.states.forgetful then return false end
    for _, condition in ipairs(row.conditions) do
        if not self:Holds(condition, unit, other, skill) then return false end
    end
    return true
end

local function act(self, passive, unit, other)
    local row = passive.row
    -- The fallen show nothing: an action would stand them up.
    if unit.hp > 0 then self:Tell('SkillEvent_TriggerPassiveSkill', { sourcePos = unit.pos, skillId = row.id }) end
    self.showTime = math.max(self.showTime, row.time)
    for _, effect in ipairs(row.effects) do
        for _, target in ipairs(whomOf(self, effect.whom, unit, other)) do
            self:Run(effect.operations, unit, target, { passive = row })
        end
    end
end

--[[ Something happened to a unit: its passives that wait for it do their part. `other` is who did it, or whom it did it to. ]]
function Passives:Trigger(when, unit, other, skill)
    if self.depth > 3 or not self:IsThere(unit) then return end  -- passives that set each other off come to an end
    for _, passive in ipairs(unit.passives) do
        if passive.row.when == when and ready(self, passive, unit, other, skill) then
            passive.used = passive.round == self.round and passive.used + 1 or 1
            passive.round = self.round
            local rest = passive.row.coolDown  -- the end of its own turn takes one off
            unit.coolDowns[passive.row.id] = rest > 0 and unit == self.turnOf and rest + 1 or rest
            local function perform()
                self.depth = self.depth + 1
                act(self, passive, unit, other)
                self.depth = self.depth - 1
            end
            -- A unit that plays its own skill finishes it first.
            if unit == self.acting then self:Later(perform) else perform() end
        end
    end
end

--[[ The boss loses its temper after a number of rounds. Gives the rounds left, and whether it happens now. ]]
function Passives:Rage()
    for _, unit in self:Each() do
        for _, passive in ipairs(unit.isBoss and unit.hp > 0 and unit.passives or {}) do
            if passive.row.when == 'rage' and not passive.raged then
                local left = passive.row.firstCoolDown - (self.round - self.waveRound)
                if left > 0 then return left, false end
                passive.raged, unit.coolDowns[passive.row.id] = true, 0
                self:Trigger('rage', unit)
                return 0, true
            end
        end
    end
    return 0, false
end

return Passives
