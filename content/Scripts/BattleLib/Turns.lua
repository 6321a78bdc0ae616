--[[ Whose turn it is, and how a turn goes: it opens, somebody chooses, the unit acts, it ends. ]]
local Turns = {}

local queueTime = 0.3   -- seconds in which the turn bar moves
local readTime = 0.6    -- for the numbers that appear as a turn opens
local restTime = 0.8    -- of a turn in which nobody strikes
local endurance = 120   -- turns of a wave; then everybody tires, more with each turn, so that no battle lasts forever

-- ---------------------------------------------------------------------------------------------- the turn bar

--[[ The unit that acts next. Everybody moves on the bar by speed; who reaches its end has the turn. ]]
function Turns:NextUnit()
    for team = 1, 2 do
        local beast = self:BeastOf(team)
        if beast and (beast.ownWill or self:IsAutomatic(beast)) then self:CallBeast(team) end
        if beast and beast.called then
            beast.called = false
            if beast.hp > 0 then
                beast.usesCore, beast.timeline = true, self.barLength
                return beast
            end
        end
    end
    if self:WeatherActs() then return self.weather.unit end
    while true do
        local first, soonest
        for _, unit in self:Each() do
            if unit.hp > 0 or unit.isBeast then
                local time = math.max(0, self.barLength - unit.timeline) / unit.attr.Speed
                if not soonest or time < soonest then first, soonest = unit, time end
            end
        end
        for _, unit in self:Each() do
            if unit.hp > 0 or unit.isBeast then unit.timeline = unit.timeline + soonest * unit.attr.Speed end
        end
        first.timeline = self.barLength
        if first.hp > 0 then return first end
        -- A fallen god beast comes back by itself, as somebody else's turn opens.
        first.timeline, first.returns = 0, true
    end
end

--[[ With a full gauge the god beast takes the very next turn, and uses its core's skill. Gives it if it will. ]]
function Turns:CallBeast(team)
    local beast = self:BeastOf(team)
    if not beast or beast.hp < 1 or beast.called or self.teams[team].energy < 100 then return nil end
    self.teams[team].energy, beast.called = 0, true
    return beast
end

--[[ The living in the order of their turns, first the one who acts. ]]
function Turns:Queue()
    local queue = {}
    if self.turnOf == self.weather.unit then queue[1] = { heroPos = self.weather.unit.pos, timeline = self.barLength } end
    local units = self:Living()
    local function time(unit) return unit == self.turnOf and -1 or (self.barLength - unit.timeline) / unit.attr.Speed end
    table.sort(units, function(one, other)
        local first, second = time(one), time(other)
        return first < second or first == second and one.pos < other.pos
    end)
    for _, unit in ipairs(units) do queue[#queue + 1] = { heroPos = unit.pos, timeline = math.floor(unit.timeline) } end
    return queue
end

function Turns:Push(unit, percent)
    if unit.hp < 1 then return end
    local way = self.barLength * percent / 100
    if unit == self.turnOf then
        unit.headStart = (unit.headStart or 0) + way  -- it starts from there when its turn is over
    else
        unit.timeline = math.max(0, math.min(self.barLength - 1, unit.timeline + way))
        self:Tell('SkillEvent_UpdateQueue', { heroque = self:Queue() })
    end
end

-- ---------------------------------------------------------------------------------------------- opening

-- SP comes with the turns of the god beast; a team without one gets it with its first unit's.
local function isKeeper(self, unit)
    if not unit.team then return false end
    return unit == (self:BeastOf(unit.team) or self:Living(unit.team)[1])
end

local function nextRecovery(self, team)
    local steps = self.teams[team].recovery
    return steps[math.min(self.teams[team].recovered + 1, #steps)]
end

local function open(self, unit)
    for _, beast in self:Each() do
        if beast.returns then
            beast.returns, beast.hp = nil, beast.attr.MaxHp
            self:Tell('SkillEvent_Relive', { sourcePos = beast.pos, targetPos = beast.pos, hp = beast.hp })
        end
    end
    if self.waveOpens then
        self.waveOpens = false
        for _, other in ipairs(self:Living()) do self:Trigger('wavestart', other) end
    end
    if not unit.team then return end
    local tired = self.round - self.waveRound - endurance
    if tired > 0 and not unit.isBeast then self:Hurt(unit, unit, unit.attr.MaxHp * tired / 400) end
    self:Trigger('turnstart', unit)
    self:TickBuffs(unit, 'tickStart')
end

--[[ Opens the unit's turn and tells the players. Gives the seconds until it may act. ]]
function Turns:OpenTurn(unit)
    self.round, self.turnOf, self.showTime = self.round + 1, unit, 0
    local gain = 0
    if isKeeper(self, unit) then
        local team = self.teams[unit.team]
        local before = team.sp
        team.sp = math.min(self:SpMax(unit.team), team.sp + nextRecovery(self, unit.team))
        team.recovered, gain = team.recovered + 1, team.sp - before
    end
    -- The lists tell how things stood before the turn's events; the players' games add those themselves.
    local message = self:RoundRecord(gain)
    local events = self:During(function()
        local left, now = self:Rage()
        message.bossCreazyRemainingRounds, message.isBossCreazy = left, now
        open(self, unit)
    end)
    local time = #events > 0 and math.max(readTime, self.showTime) or 0
    self.free, self.dearness = unit.freeSkills or false, unit.dearness or 1
    message.noSPCheck, message.multSPSpend = self.free, self.dearness
    message.OnRoundStart, message.passiveSkillTime = { events = events }, time
    self.commander = self:CommanderOf(unit)
    self:TellWhoChooses(message, unit)
    self:SendRound('GameBattle_RoundStart', message)
    return (queueTime + time) / self.scale + 0.3
end

function Turns:RoundRecord(gain)
    local unit = self.turnOf
    local function both(value) return { value(1), value(2) } end
    return NewRecord('GameBattle_RoundStart', {
        roomGuid = self.guid, curRound = self.round, heroList = self:Records(), hero = self:RecordOf(unit), heroque = self:Queue(),
        teamSp = both(function(team) return self.teams[team].sp end), teamSpMax = both(function(team) return self:SpMax(team) end),
        nextSpRecover = both(function(team) return nextRecovery(self, team) end), gainSp = gain,
        beastEnergy = both(function(team) return self.teams[team].energy end), beastEnergyMax = { 100, 100 },
        weatherInfo = self:WeatherRecord(), countDown = self.limit, curStage = self.wave, maxStage = #self.waves, queTime = queueTime,
        timeScale = self.scale,
    })
end

--[[ The player who chooses for the unit; nobody if it acts by itself. ]]
function Turns:CommanderOf(unit)
    if not unit.team or unit.ownWill or unit.isBeast or unit.hp < 1 or self:IsAutomatic(unit) then return nil end
    if not self:CanMove(unit) or unit.states.chaos or #self:UsableSkills(unit) == 0 then return nil end
    return self.players[unit.owner]
end

-- The record of a unit that its player won't command this time says so, or his buttons would wait for him.
function Turns:TellWhoChooses(message, unit)
    if unit.ownWill or not unit.team or self.commander then return end
    message.hero.aiType = 1
    for i = 0, message.heroList.Count - 1 do
        if message.heroList[i].pos == unit.pos then message.heroList[i].aiType = 1 end
    end
end

function Turns.CanMove(_, unit)
    return not (unit.states.frozen or unit.states.stunned or unit.states.palsy)
end

function Turns:IsAutomatic(unit)
    local player = self.players[unit.owner]
    return not player or player.auto or not player.loaded
end

-- ---------------------------------------------------------------------------------------------- acting

--[[ What a unit does that nobody commands: { skill, target }, or nothing. ]]
function Turns:OwnChoice(unit)
    if not unit.team or unit.hp < 1 or not self:CanMove(unit) then return nil end
    if unit.isBeast then
        local core = unit.usesCore and self.tables.skills[self.tables.cores[unit.record.beastInfo.godbeastCore] or 0]
        unit.usesCore = nil
        local target = core and self:TargetFor(unit, core)
        return target and { skill = core, target = target }
    end
    if unit.states.chaos then return self:ChooseInChaos(unit) end
    return self:ChooseFor(unit)
end

local function pay(self, unit, choice)
    if unit.isBeast then return 0 end
    if choice.item then
        local player = self.players[unit.owner]
        player.items[choice.item], player.item = -1, 0
    end
    local skill, team = choice.skill, self.teams[unit.team]
    local gain = skill.gainSp
    local coolDown = skill.coolDown
    for _, talent in pairs(self:TalentsFor(unit, skill)) do gain, coolDown = gain + talent.gainSp, coolDown + talent.coolDown end
    if gain < 0 then gain = self.free and 0 or gain * math.max(1, self.dearness) end
    team.sp = math.max(0, math.min(self:SpMax(unit.team), team.sp + gain))
    if coolDown > 0 and unit.coolDowns[skill.id] then unit.coolDowns[skill.id] = coolDown + 1 end  -- this turn's end takes one off
    self:AddEnergy(unit.team, 10)
    return math.max(0, gain)
end

-- A hero's ultimate is seen in full the first time, even by players who skip the movies.
local function isFirstShow(self, unit, skill)
    if skill.kind ~= 3 or self.moviesSeen[unit.id] then return false end
    self.moviesSeen[unit.id] = true
    return true
end

--[[ The unit acts and its turn ends. Gives the seconds that the players watch. ]]
function Turns:Act(unit, choice)
    local message, time = { roomGuid = self.guid, curRound = self.round, curStage = self.wave, sourcePos = unit.pos, skillId = 0 }, 0
    self.showTime = 0
    if unit == self.weather.unit then
        local skill = self.tables.skills[self.weather.skill]
        message.skillId, message.OnSkillStart = skill.id, { events = self:During(function() self:ActWeather(skill) end) }
        time = skill.time / self.scale
    elseif choice then
        local skill = choice.skill
        message.skillId, message.useItemIndex = skill.id, choice.item or 0
        message.skillGainSp = pay(self, unit, choice)
        message.noJumpMovieCurRound = isFirstShow(self, unit, skill)
        message.OnSkill = { events = self:During(function()
            message.mainTargets, message.skillBranch = self:Perform(unit, skill, choice.target)
            message.boomId = self:SetOff(unit, skill, choice.target)
        end) }
        local movie = (message.noJumpMovieCurRound or not self:SkipsMovies()) and skill.movieTime or 0
        time = (skill.time - skill.movieTime) / self.scale + movie
    end
    local followTime
    message.OnExtraAttack, followTime = self:PerformFollowUps()
    message.OnRoundEnd = { events = self:During(function() self:EndTurn(unit) end) }
    message.teamSp = { self.teams[1].sp, self.teams[2].sp }
    message.heroFinalHp = {}
    for _, other in self:Each() do table.insert(message.heroFinalHp, { pos = other.pos, hp = other.hp }) end
    message.timeScale = self.scale
    self:SendRound('GameBattle_RoundLogic', message)
    return time + (followTime + math.max(self.showTime, choice and 0 or restTime)) / self.scale
end

function Turns:EndTurn(unit)
    self:RunLater()
    if self:IsThere(unit) then
        if unit.hp > 0 then self:Trigger('turnend', unit) end
        self:TickBuffs(unit, 'tickEnd')
        self:AgeBuffs(unit)
        for id, left in pairs(unit.coolDowns) do unit.coolDowns[id] = math.max(0, left - 1) end
        unit.timeline, unit.headStart = math.max(0, math.min(self.barLength - 1, unit.headStart or 0)), nil
    end
    self:RunLater()
    self.turnOf = nil
    self:LayDownTheRest()
end

return Turns
