--[[ The players of a battle: what they command, and what each of them is sent. ]]
local Players = {}

local speeds = { 1, 1.5 }  -- by the button's setting

function Players:InitPlayers()
    local function join(guid, team)
        self.players[guid] = { guid = guid, team = team, auto = false, jumpAll = false, focus = 0, item = 0, items = {},
            away = self.init.libType == 2 }  -- a room's players come in by themselves
        self.order[#self.order + 1] = guid
    end
    for _, unit in self:Each() do
        if not unit.ownWill and not self.players[unit.owner] then join(unit.owner, unit.team) end
    end
    if #self.order == 0 then join(0, 1) end  -- somebody watches
    for i = 0, self.init.players.Count - 1 do
        local known = self.init.players[i]
        local player = self.players[known.playerguid]
        for k = 0, player and known.itemList.Count - 1 or -1 do player.items[k + 1] = known.itemList[k] end
    end
    if #self.order > 1 then self.limit = self.tables.Constant('battle_pvp_countdown', 15) end
end

-- The first player of a side is its master.
function Players:MasterOf(team)
    for _, guid in ipairs(self.order) do
        if self.players[guid].team == team then return self.players[guid] end
    end
end

function Players:ItemSkill(player, index)
    return self.tables.skills[self.tables.items[player.items[index] or 0] or 0]
end

function Players:EverybodyLoaded()
    for _, player in pairs(self.players) do
        if not player.loaded then return false end
    end
    return true
end

-- Movies take their time as soon as one player watches them.
function Players:SkipsMovies()
    for _, player in pairs(self.players) do
        if not player.jumpAll then return false end
    end
    return true
end

-- ---------------------------------------------------------------------------------------------- commands

local commands = {}

function commands:GameBattle_Start(player)
    player.loaded = true
    if self.begun then self:Resume(player) end
end

function commands:GameBattle_SelectSkill(player, command)
    local unit = self.turnOf
    if self.commander ~= player or self.choice or command.curRound ~= self.round then return end
    if command.heroPos ~= unit.pos or command.heroId ~= unit.id then return end
    local item = command.useItemIndex
    local skill = self.tables.skills[command.skillId]
    if not skill then return end
    if item > 0 then
        if self:ItemSkill(player, item) ~= skill then return end
    else
        local knows = false
        for _, id in ipairs(unit.skills) do knows = knows or id == skill.id end
        if not knows or not self:CanUse(unit, skill) then return end
    end
    for _, target in ipairs(self:ChoicesOf(unit, skill)) do
        if target.pos == command.targetPos then self.choice = { skill = skill, target = target, item = item > 0 and item or nil } end
    end
end

function commands:GameBattle_ChangeAI(player, command)
    player.auto = command.aiType > 0
    if self.opens and not self.commander then self.commander = self:CommanderOf(self.turnOf) end
end

function commands:GameBattle_GodBeastSkill(player)
    local beast = self:MasterOf(player.team) == player and self:CallBeast(player.team)
    if not beast then return end
    local answer = { roomGuid = self.guid, heroId = beast.id, heroPos = beast.pos, skillId = self.tables.cores[beast.record.beastInfo.godbeastCore],
        beastEnergy = { self.teams[player.team].energy, self.teams[3 - player.team].energy } }
    for _, other in pairs(self.players) do
        if other.team == player.team then self.send(other.guid, 'GameBattle_GodBeastSkillRet', answer) end
    end
end

-- Several players share one clock: nobody hurries the others.
function commands:GameBattle_ChangeTimeScale(player, command)
    local speed = speeds[command.timeEnum]
    if not speed or #self.order > 1 then return end
    self.scale = speed
    self.send(player.guid, 'GameBattle_ChangeTimeScaleRet',
        { roomGuid = self.guid, playerGuid = player.guid, timeScale = speed, timeEnum = command.timeEnum })
end

function commands:GameBattle_JumpMovie(_, command)
    if #self.order == 1 and not self.commander then self.rest = self.rest - math.max(0, command.jumpTime) / 1000 end
end

function commands:GameBattle_JumpAllMovie(player, command)
    player.jumpAll = command.jumpAll
    self.send(player.guid, 'GameBattle_JumpAllMovieRet', { roomGuid = self.guid, jumpAll = player.jumpAll })
end

function commands:GameBattle_ForceEndBattle(player, command) self:EndFor(command.isWin and player.team or 3 - player.team) end

-- A developer makes his side stronger or weaker.
function commands:GameBattle_GMBattle(player, command)
    local by = command.param.Count > 0 and tonumber(command.param[0]) or 0
    if command.command == 'DecAtk' then by = -by elseif command.command ~= 'AddAtk' then return end
    for _, unit in self:Each() do
        if unit.team == player.team then
            unit.base.Attack = math.max(0, unit.base.Attack + by)
            self:Refresh(unit)
        end
    end
end

function commands:GameBattle_AutoUseItem(player, command)
    player.item = self:ItemSkill(player, command.index) and command.index or 0
end

function commands:GameBattle_SetFocus(player, command)
    local unit = self.units[command.focusPos]
    player.focus = unit and unit.team ~= player.team and unit.hp > 0 and unit.pos or 0
end

function commands:GameBattle_SetAutoSkill(player, command)
    local unit, index = self.units[command.heroPos], command.autoSkillIndex
    if not unit or unit.owner ~= player.guid or index < 0 or index > #unit.skills then return end
    unit.autoSkill = index
    self.send(player.guid, 'GameBattle_SetAutoSkillRet', { playerguid = player.guid, heroPos = unit.pos, autoSkillIndex = index })
end

--[[ Something a player sends, by its number. Without a player it comes from the only one. ]]
function Players:Message(guid, id, record)
    local player = self.players[guid or self.order[1]] or #self.order == 1 and self.players[self.order[1]]
    local command = commands[self.NameOf(id)]
    if player and command and (not self.over or command == commands.GameBattle_Start) then command(self, player, record) end
end

local names = {}
for name, id in pairs(BattleMsgDefine) do names[id] = name end
function Players.NameOf(id) return names[id] end

-- ---------------------------------------------------------------------------------------------- what they are sent

-- Who still loads gets the battle as it then stands.
function Players:SendAll(name, record)
    for _, guid in ipairs(self.order) do
        if self.players[guid].loaded then self.send(guid, name, record) end
    end
end

--[[ Messages of a turn carry the receiver's own settings. ]]
function Players:SendRound(name, message)
    message = NewRecord(name, message)
    local opens = name == 'GameBattle_RoundStart'
    for _, guid in ipairs(self.order) do
        local player = self.players[guid]
        message.jumpAllMovie = player.jumpAll
        if opens then
            local focus = self.units[player.focus]
            if not focus or focus.hp < 1 then player.focus = 0 end
            message.itemList, message.focusPos, message.autoItemIndex = player.items, player.focus, player.item
        end
        if player.loaded then self.send(guid, name, message) end
    end
end

function Players:SendInit(player)
    local message = NewRecord('GameBattle_Init', self.init)
    message.heros = self:Records()
    self.send(player.guid, 'GameBattle_Init', message)
end

-- ---------------------------------------------------------------------------------------------- leaving and coming back

--[[ A player is gone: the battle plays for him until he returns. ]]
function Players:Leave(guid)
    local player = self.players[guid]
    if player then player.away, player.loaded = true, false end
end

--[[ A player gives up: the other side has won. ]]
function Players:GiveUp(guid)
    if not self.over then self:EndFor(3 - self.players[guid].team) end
end

function Players:EndFor(team)
    self.winner = team
    self:Finish()
end

--[[ He is back and loads the battle as it stands; once he has loaded, it goes on for him, or he sees how it ended. ]]
function Players:Return(guid)
    local player = self.players[guid]
    if not player then return end
    player.away, player.loaded = false, false
    self:SendInit(player)
end

function Players:Resume(player)
    self.send(player.guid, 'GameBattle_BattleStart',
        { roomGuid = self.guid, heros = self:Records(), maxTimeline = self.barLength, timeScale = self.scale })
    if self.over then return self.send(player.guid, 'GameBattle_BattleEnd', self.ending) end
    if not self.turnOf then return end
    local message = self:RoundRecord(0)
    message.noSPCheck, message.multSPSpend = self.free, self.dearness
    if self.commander and self.chooseUntil then message.countDown = math.max(1, math.ceil(self.chooseUntil - self.now)) end
    self:TellWhoChooses(message, self.turnOf)
    message.jumpAllMovie, message.itemList, message.focusPos = player.jumpAll, player.items, player.focus
    self.send(player.guid, 'GameBattle_RoundStart', message)
end

return Players
