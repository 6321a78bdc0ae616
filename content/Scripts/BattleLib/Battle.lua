--[[ One battle, from its start message to its end. It knows neither client nor server: records come in by Message, time by Advance,
and what the players are to see goes out by `send`. Who wants to change the game finds its rules in the files beside this one. ]]
local Battle = {}
Battle.__index = Battle
for _, part in ipairs { 'Effects', 'Units', 'Buffs', 'Passives', 'Skills', 'AutoPlay', 'Turns', 'Weather', 'Results', 'Players' } do
    for name, method in pairs(require('BattleLib/' .. part)) do Battle[name] = method end
end

local entrance = 2.5      -- seconds from the start to the first turn; the start banner comes in between
local loadingLimit = 60   -- then the battle begins without those who still load
local wavePause = 2       -- between a wave's end and the next one, which then takes a second to stand

local begin, course

--[[ `tables` are the game's rules (Tables.New), `init` the start message. `send(player, name, record)` takes what a player is told. ]]
function Battle.New(tables, init, send)
    local self = setmetatable({
        tables = tables, init = init, send = send, guid = init.guid, units = {}, teams = {}, players = {}, order = {}, waves = {}, scenePassives = {},
        moviesSeen = {}, round = 0, wave = 1, now = 0, waveRound = 0, lastGuid = 0, lastBuff = 0, depth = 0, scale = 1, rest = 0, showTime = 0,
        followUps = {}, later = {}, events = {}, limit = 0, barLength = tables.Constant('battle_speed_length', 1000), Log = require('BattleLib/Tables').Log,
    }, Battle)
    for i = 0, init.scenePassiveSkills.Count - 1 do self.scenePassives[i + 1] = init.scenePassiveSkills[i] end
    for i = 0, init.playedMovieHeros.Count - 1 do self.moviesSeen[init.playedMovieHeros[i]] = true end
    for i = 0, init.enemyGroups.Count - 1 do
        local wave = {}
        for k = 0, init.enemyGroups[i].heros.Count - 1 do wave[k + 1] = init.enemyGroups[i].heros[k] end
        if #wave > 0 then self.waves[#self.waves + 1] = wave end
    end
    for i = 0, init.heros.Count - 1 do self:AddUnit(init.heros[i]) end
    for _, hero in ipairs(self.waves[1] or {}) do self:AddUnit(hero) end
    if #self.waves == 0 then self.waves[1] = {} end  -- both sides stood in the start message
    self:InitPlayers()
    self:InitTeam(1)
    self:InitTeam(2)
    self:InitWeather(init.weatherSkillInfo)
    self:InitStatistics()
    for _, player in pairs(self.players) do
        if not player.away then self:SendInit(player) end
    end
    self.routine = coroutine.create(course)
    return self
end

function Battle:InitTeam(team)
    local beast, rules = self:BeastOf(team), nil
    if beast then rules = beast.record.beastInfo end
    local recovery = {}
    for i = 0, rules and rules.spRecover.Count - 1 or -1 do recovery[i + 1] = rules.spRecover[i] end
    local most = rules and rules.spMax > 0 and rules.spMax or 5
    local first = self.init.initSp[team - 1] or rules and rules.spInit or 2
    local lesson = self.init.configId > 0 and self.init.configId == self.tables.Constant('guide_godbeast_skill')
    self.teams[team] = { sp = math.min(first, most), spMax = most, recovery = #recovery > 0 and recovery or { 1 }, recovered = 0,
        energy = lesson and team == 1 and 100 or 0 }
end

-- ---------------------------------------------------------------------------------------------- the course of a battle

function course(self)
    self:Until(function() return self:EverybodyLoaded() end, loadingLimit)
    self:Wait(begin(self))
    while not self.winner do
        local unit = self:NextUnit()
        self:PlayTurn(unit)
        self.winner = self:Winner()
        if not self.winner and self:IsDown(2) then
            self:EndWave()
            self:Wait(wavePause)
            self:StartWave()
            self:Wait(1)
        end
    end
    self:Finish()
end

function begin(self)
    for _, unit in self:Each() do unit.record.attrInit = nil end
    local heroes = self:Records()
    self.showTime = 0
    local events = self:During(function()
        for i = 0, self.init.AnabasisBuff.Count - 1 do  -- what an expedition has earned on its way
            for _, unit in ipairs(self:Living(1)) do self:GiveBuff(unit, unit, self.init.AnabasisBuff[i], 100, 1) end
        end
        for _, unit in ipairs(self:Living()) do self:Trigger('battlestart', unit) end
        for _, unit in ipairs(self:Living()) do self:Trigger('wavestart', unit) end
    end)
    self.begun = true
    self:SendAll('GameBattle_BattleStart', { roomGuid = self.guid, heros = heroes, maxTimeline = self.barLength, timeScale = self.scale,
        OnBattleStart = { events = events }, passiveSkillTime = self.showTime })
    return (entrance + self.showTime) / self.scale
end

function Battle:PlayTurn(unit)
    local opening = self:OpenTurn(unit)
    local opened = self.now
    self.choice, self.opens = nil, true
    -- Whoever ends his automatic play meanwhile still chooses for this unit.
    if not self.commander then self:Until(function() return self.commander end, opening) end
    self.opens = false
    if self.commander then
        self.chooseUntil = self.limit > 0 and self.now + self.limit or nil
        self:Until(function() return self.choice or self:IsAutomatic(unit) end, self.limit > 0 and self.limit or math.huge)
    end
    self:Wait(math.max(0, opening - (self.now - opened)))
    local choice = self.choice or self:OwnChoice(unit)
    self.commander, self.chooseUntil = nil, nil
    self:Wait(self:Act(unit, choice))
end

--[[ A row that another one names. The log tells of those that the tables lack. ]]
function Battle:RowOf(kind, id)
    local row = self.tables[kind][id]
    if not row then self.Log('battle rules: ' .. kind .. ' have no ' .. tostring(id)) end
    return row
end

-- ---------------------------------------------------------------------------------------------- time

function Battle:Wait(seconds)
    self.rest = self.rest + seconds
    while self.rest > 0 do coroutine.yield() end
end

function Battle:Until(holds, limit)
    local last = self.now + limit
    while not holds() and self.now < last do coroutine.yield() end
    self.rest = 0
end

--[[ Lets `seconds` pass. ]]
function Battle:Advance(seconds)
    self.now, self.rest = self.now + seconds, self.rest - seconds
    if self.over or self.rest > 0 then return end
    local fine, failure = coroutine.resume(self.routine, self)
    if fine then return end
    -- A fault in the rules ends the battle; the players aren't left on the field.
    self.Log(debug.traceback(self.routine, failure))
    self.winner = 2
    if not pcall(self.Finish, self) then
        self.ending = { roomGuid = self.guid, winTeam = 2 }
        self:SendAll('GameBattle_BattleEnd', self.ending)
    end
    self.over = true
end

-- ---------------------------------------------------------------------------------------------- what the players see

--[[ Adds an event to those that are being gathered, or a list of them. ]]
function Battle:Tell(event, fields)
    local events = self.events
    if fields then
        local id = BattleMsgDefine[event]
        events[#events + 1] = { msgType = id, eventMsg = EncodeRecord(id, fields) }
    else
        table.move(event, 1, #event, #events + 1, events)
    end
end

--[[ The events of what `happens`. ]]
function Battle:During(happens)
    local before, events = self.events, {}
    self.events = events
    happens()
    self.events = before
    return events
end

--[[ Puts something off until the acting unit and all follow-ups are through. ]]
function Battle:Later(happens) self.later[#self.later + 1] = happens end

function Battle:RunLater()
    while #self.later > 0 do
        local waiting = self.later
        self.later = {}
        for _, happens in ipairs(waiting) do happens() end
    end
end

return Battle
