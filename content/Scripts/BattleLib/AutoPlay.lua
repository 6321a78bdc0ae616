--[[ Automatic play: of enemies, of god beasts, and of players who leave it to the battle. ]]
local AutoPlay = {}

local function percentLeft(unit) return unit.hp * 100 / unit.attr.MaxHp end

local function lacks(unit, id)
    for _, buff in ipairs(unit.buffs) do
        if buff.id == id then return false end
    end
    return true
end

local function any(units, holds)
    for _, unit in ipairs(units) do
        if holds(unit) then return true end
    end
    return false
end

-- aiskillcondition: whether using the skill makes sense now.
local reasons = {
    function(self, unit, percent) return any(self:Living(unit.team), function(friend) return percentLeft(friend) < percent end) end,
    function(_, unit, percent) return percentLeft(unit) < percent end,
    function(self, unit, buff) return any(self:Living(3 - unit.team), function(enemy) return lacks(enemy, buff) end) end,
    function(self, unit, count) return #self:Living(3 - unit.team) >= count end,
    function(self, unit)
        for _, friend in self:Each(unit.team) do
            if friend.hp < 1 then return true end
        end
        return false
    end,
    function(self, _, round) return self.round >= round end,
}

-- aiskilltarget: the higher, the sooner.
local preferences = {
    [0] = function(unit) return -unit.hp end,
    function(unit) return unit.attr.Attack end,
    function() return math.random(1000) end,
    function(unit, buff) return lacks(unit, buff) and 1 or 0 end,
    function(unit) return -unit.attr.Defence end,
    function(unit) return unit.isBoss and 1 or 0 end,
}

local function makesSense(self, unit, skill)
    local reason = reasons[skill.ai.condition]
    return not reason or reason(self, unit, tonumber(skill.ai.value) or 0)
end

local function best(units, rule)
    local prefer = preferences[rule[1]] or preferences[0]
    local top, result = -math.huge, {}
    for _, unit in ipairs(units) do
        local value = prefer(unit, rule[2])
        if value > top then top, result = value, {} end
        if value == top then result[#result + 1] = unit end
    end
    return result
end

function AutoPlay:TargetFor(unit, skill)
    local choices = self:ChoicesOf(unit, skill)
    local player = self.players[unit.owner]
    for _, choice in ipairs(choices) do
        if player and not unit.ownWill and choice.pos == player.focus and not skill.ai.ignoresFocus then return choice end
    end
    return best(best(choices, skill.ai.targets[1]), skill.ai.targets[2])[1]
end

-- The hero's own order names skills by their slot or by their id.
local function wished(self, unit)
    local order = {}
    if unit.autoSkill > 0 then order[1] = unit.skills[unit.autoSkill] end
    local priority = unit.record.aiSkillPriority
    for i = 0, priority.Count - 1 do
        local wish = priority[i]
        order[#order + 1] = wish <= 4 and unit.skills[wish] or wish
    end
    return order, unit.autoSkill > 0
end

--[[ What the unit does by itself: { skill, target }, with `item` if it uses one; nothing if it can do nothing. ]]
function AutoPlay:ChooseFor(unit)
    local player = not unit.ownWill and self.players[unit.owner]
    if player and player.item > 0 then
        local skill = self:ItemSkill(player, player.item)
        local target = skill and self:TargetFor(unit, skill)
        if target then return { skill = skill, target = target, item = player.item } end
    end
    local usable = {}
    for _, skill in ipairs(self:UsableSkills(unit)) do usable[skill.id], usable[#usable + 1] = skill, skill end
    local order, isCommand = wished(self, unit)
    for i, id in ipairs(order) do
        local skill = usable[id]
        if skill and (i == 1 and isCommand or makesSense(self, unit, skill)) then return { skill = skill, target = self:TargetFor(unit, skill) } end
    end
    return usable[1] and { skill = usable[1], target = self:TargetFor(unit, usable[1]) }
end

-- A confused unit strikes at anybody.
function AutoPlay:ChooseInChaos(unit)
    local skill, others = self.tables.skills[unit.skills[1]], self:Living(nil, unit)
    if skill and #others > 0 then return { skill = skill, target = others[math.random(#others)] } end
end

return AutoPlay
