--[[ How waves and battles end, and what is told of them afterwards. ]]
local Results = {}

function Results:InitStatistics()
    self.stat = { healed = {}, many = {}, kills = { 0, 0 }, leastSp = { math.huge, math.huge }, finalSlot = {}, onlyBoss = true }
end

function Results:CountKill(by, unit)
    if by.team and by.team ~= unit.team then self.stat.kills[by.team] = self.stat.kills[by.team] + 1 end
    if unit.team == 2 and not unit.isBoss then self.stat.onlyBoss = false end
end

function Results:CountSkill(unit, skill, struck)
    if not unit.team then return end
    unit.skillsUsed[#unit.skillsUsed + 1] = skill.id
    self.stat.finalSlot[unit.team] = self.SlotOf(skill.id)
    if next(struck, next(struck)) then self.stat.many[unit.team] = true end
    self.stat.leastSp[unit.team] = math.min(self.stat.leastSp[unit.team], self.teams[unit.team].sp)
end

local function heroRecord(self, unit)
    local slots = {}
    for i, id in ipairs(unit.skillsUsed) do slots[i] = self.SlotOf(id) end
    return { heroGuid = unit.record.ownerHeroGuid, heroId = unit.id, isAssist = unit.record.isAssist, hpRate = unit.hp * 100 // unit.attr.MaxHp,
        deadNum = unit.deaths, star = unit.record.star, level = unit.record.level, useSkillList = unit.skillsUsed, useSkillIndex = slots }
end

--[[ What the game server judges a level's stars by. ]]
function Results:Statistics()
    local players = {}
    for guid, player in pairs(self.players) do
        local heroes, dead, team = {}, 0, 1
        for _, unit in self:Each() do
            if unit.owner == guid and not unit.summoned then
                team = unit.team
                if unit.hp < 1 then dead = dead + 1 end
                heroes[#heroes + 1] = heroRecord(self, unit)
            end
        end
        local stat = self.stat
        players[#players + 1] = { playerGuid = guid, killNum = stat.kills[team], isAuto = player.auto, deadNum = dead, heroStats = heroes,
            healBlood = stat.healed[team] or false, multiAtk = stat.many[team] or false, finalSkillIndex = stat.finalSlot[team] or 0,
            lowEnergy = math.min(stat.leastSp[team], self.teams[team].sp) }
    end
    return { isStatistics = self.init.isStatistics, levelId = self.init.configId, playerStats = players, winTeam = self.winner,
        onlyKillBoss = self.stat.onlyBoss }
end

-- ---------------------------------------------------------------------------------------------- the end

-- With a side's last hero go its god beast and whoever was summoned.
function Results:LayDownTheRest()
    for team = 1, 2 do
        if self:IsDown(team) then
            for _, unit in ipairs(self:Living(team)) do unit.hp, unit.timeline = 0, 0 end
        end
    end
end

local function bossOf(self)
    for _, unit in self:Each(2) do
        if unit.isBoss then return unit end
    end
end

--[[ The team that has won, if the battle is over. ]]
function Results:Winner()
    if self:IsDown(1) then return 2 end
    if self:IsDown(2) and self.wave >= #self.waves then return 1 end
    local kind, parameter = self.init.winType, self.init.winParams[0] or 0
    local boss = bossOf(self)
    if kind == 1 and boss and boss.hp < 1 then return 1 end
    if kind == 2 and parameter > 0 and self.round >= parameter then return 1 end
end

function Results:Finish()
    local boss = bossOf(self)
    self.ending = { roomGuid = self.guid, heros = self:Records(), winTeam = self.winner, stat = self:Statistics(), curStage = self.wave,
        maxStage = #self.waves, bossHpRate = boss and boss.hp * 100 // boss.attr.MaxHp or 0 }
    self:SendAll('GameBattle_BattleEnd', self.ending)
    self.over = true
end

-- ---------------------------------------------------------------------------------------------- waves

function Results:EndWave()
    local events = self:During(function()
        for _, unit in self:Each(1) do self:RemoveBuffs(unit, unit, function(buff) return buff.row.goesWithWave end) end
    end)
    self:SendAll('GameBattle_NextStage', { guid = self.guid, curStage = self.wave, OnStageEnd = { events = events } })
end

function Results:StartWave()
    self.wave, self.waveRound, self.waveOpens = self.wave + 1, self.round, true
    for pos in self:Each(2) do self.units[pos] = nil end
    for _, hero in ipairs(self.waves[self.wave]) do self:AddUnit(hero) end
    self:InitTeam(2)
    for _, player in pairs(self.players) do player.focus = 0 end
    self:SendAll('GameBattle_StageStart', { guid = self.guid, heros = self:Records(), curStage = self.wave })
end

return Results
