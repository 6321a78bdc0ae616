--[[ What skills, buffs, passives and talents may say. An operation is written "name:first,second"; several stand one after the
other with ";" between them. It acts on each unit that the row selects: a skill's targets, or who carries the buff. Percents of
"attack" mean the attack of the unit that uses the skill or gave the buff.

  operation                 does
  damage:120                a hit of 120 % attack, shared among the skill's blows; as a tick of a buff: its damage over time
  hurt:5                    takes 5 % of the unit's MaxHp, whatever its defence (what weathers do)
  heal:80  restore:20       heals 80 % attack; 20 % of the own MaxHp
  revive:50                 a fallen unit stands up with 50 % of its MaxHp, at the end of the turn
  buff:1002,60,2            gives buff 1002 with a chance of 60 %, two layers at once (chance 100 and one layer may be left out)
  unbuff:1002  unbuff:1002,1  takes it away; one layer of it
  dispel:bad,2              takes away two bad buffs ("good", "bad", "all"; else all)
  sp:1  energy:20           for the unit's team    charge:10                 fills the unit's gauge
  cooldown:-1  cooldown:2,3 changes the running cool-downs of all skills, or of the one in slot 3 alone
  push:30                   moves forward on the turn bar by 30 % of its length (negative: back)
  summon:9110,60            calls this hero to the team's free place, with 60 % of the summoner's strength (else 50)
  transform:5011  transform the unit becomes this hero; without one it turns back (both kinds of heroes have issummoned 1 in their row)
  attack:501010             one more attack with this skill after the turn's own: on the unit selected, by who uses the operation
  mark:88000002             this text pops up over the unit             notice      shows the players the text "THUNDER"
 Lasting, for buffs (addOps, and levelUpOps for each further layer); they end with the buff or the layer:
  attr:Attack,20%           any of Attack, Defence, MaxHp, Speed, CriRate, CriDamage, ExceptionRate, ExceptionResist; "20" adds 20
  state:frozen              frozen, stunned, palsy: no turn; chaos: attacks anybody; silent: slot 1 only; forgetful: no passives
  shield:150,88000002       takes the next damage, up to 150 % attack; what it took shows with this text
  share:50                  who gave the buff takes 50 % of the damage
  freeskills  dearskills:2  the team's skills cost nothing, or twice as much, in this unit's turns
  spmax:2  gauge:100        two more SP for the team; the unit gets a gauge of that length

A skill's row
  AtkLogic                  empty, or "branch": the skill has two forms (actions "_1" and "_2"); the second one if AtkLogicParams_2,
                            a condition, with its value AtkLogicParams_3, holds. Effect group 1 then serves form 1, group 2 form 2
  AtkLogicParams_1          how many hit clips its action has (1 if empty)
  selectArmy_g              1 enemies, 2 own side, 3 everybody
  selectLogic_g             0 the chosen unit, 1 all, 2 the acting unit, 3 all others, 4 the weakest, 5 by chance, 6 the fallen;
                            selectParams_g: how many of them (else 1; all for 1, 3 and 6)
  effectOps_g_1, _2, _3     with every blow; with the last one; at the end of the turn
  boomID_n, boomSkillID_n   if the target carries buff boomID, the blow sets it off: the buff goes and this skill follows
  aiskillcondition          0 always; 1 a friend below n % hit points; 2 itself below n %; 3 an enemy without buff n; 4 n enemies or more;
                            5 a friend has fallen; 6 from round n on (n: aiskillcondition_param)
  aiskilltarget, _2         0 the weakest; 1 the strongest attack; 2 by chance; 3 who lacks buff n; 4 the lowest defence; 5 a boss.
                            The second one decides among equals. focus 1: the player's focus doesn't matter

A talent's row changes the skills of its skillGroupId: coolDown and gainSp are added, the effect groups and the boom come on top.

A buff's row
  addtype                   given again: 0 starts anew, 1 one more layer and starts anew, 2 stands beside the first, 3 one more layer
  addOps, levelUpOps        with the buff; with each further layer          tickOps_Start, _End    at the start and end of the unit's turn
  removeOps, levelDownOps   when it goes ("revert" or nothing: no more than the end of what lasts); with each layer lost
  fuseOps                   when it comes by a fusion (after addOps)

A passive's row
  when                      battlestart, wavestart; of the unit's own: turnstart, turnend, attack, crit, hit, kill, death; frienddeath,
                            enemydeath, friendhit; rage: once, when the boss's initialCooldown rounds are over (its frenzy)
  preconditions_n           hpbelow 30, hpabove 50, chance 25, buff 1002, nobuff 1002, slot 2 (of the skill used), round 5, alone, enemies 3,
                            side 1; with "target " before it: of the other unit, who strikes or is struck
  effectLogic, effectParams an operation of above; first whom it acts on (self, target, friends, enemies, weakest, fallen), then its values
                            ("attack" with [target, 501010] is a counter-attack)

A weather's row: it sets in after initialforecast rounds and uses weatherSkillId_1, lasts weatherforecast rounds and uses
weatherSkillId_2 every skillforecast rounds. Each time chance picks a number between the two bounds. ]]

local Effects = {}

-- What happens at once. `self` is the battle, `by` who causes it, `unit` whom it acts on.
local atOnce = {}

function atOnce:damage(by, unit, percent) self:Strike(by, unit, percent) end
function atOnce:hurt(by, unit, percent) self:Hurt(by, unit, unit.attr.MaxHp * percent / 100) end
function atOnce:heal(by, unit, percent) self:Heal(by, unit, by.attr.Attack * percent / 100) end
function atOnce:restore(by, unit, percent) self:Heal(by, unit, unit.attr.MaxHp * percent / 100) end
function atOnce:revive(by, unit, percent) self:Revive(by, unit, percent or 50) end
function atOnce:buff(by, unit, id, chance, layers) self:GiveBuff(by, unit, id, chance or 100, layers or 1) end
function atOnce:unbuff(by, unit, id, layers) self:LoseLayers(by, unit, id, layers or math.huge) end
function atOnce:sp(_, unit, count) self:AddSp(unit, count) end
function atOnce:energy(_, unit, count) self:AddEnergy(unit.team, count) end
function atOnce:charge(_, unit, count) self:Charge(unit, count) end
function atOnce:push(_, unit, percent) self:Push(unit, percent) end
function atOnce:summon(by, _, id, percent) self:Summon(by, id, percent or 50) end
function atOnce:transform(_, unit, id) self:Later(function() self:Transform(unit, id) end) end
function atOnce:attack(by, unit, skill) self:FollowUp(by, skill, unit) end
function atOnce:mark(_, unit, text) self:Tell('SkillEvent_SpecialMark', { targetPos = unit.pos, markList = { text } }) end
function atOnce:notice() self:Tell('SkillEvent_BattleNotice', { noticeType = 1 }) end

function atOnce:dispel(by, unit, which, count)
    local left = count or math.huge
    self:RemoveBuffs(by, unit, function(buff)
        local mark = buff.row.mark
        local meant = which == 'all' or which == 'good' and mark > 0 or which ~= 'good' and mark < 0
        if not meant or not buff.row.canDispel or left < 1 then return false end
        left = left - 1
        return true
    end, true)
end

function atOnce:cooldown(_, unit, change, slot)
    for _, id in ipairs(unit.skills) do
        local running = unit.coolDowns[id]
        if running and (not slot or self.SlotOf(id) == slot) then
            unit.coolDowns[id] = math.max(0, running + change)
            if unit.coolDowns[id] ~= running then
                self:Tell('SkillEvent_ChangeCD', { sourcePos = unit.pos, skillId = id, curCD = unit.coolDowns[id] })
            end
        end
    end
end

-- What a buff does as long as it lasts; Units.lua adds it up.
local lasting = { attr = true, state = true, shield = true, share = true, freeskills = true, dearskills = true, spmax = true, gauge = true }

-- What may give a unit another pose, or takes it away: while it plays its own skill that would cut the skill short.
local disturbs = { damage = true, hurt = true, revive = true, buff = true, unbuff = true, dispel = true, transform = true }

function Effects.Known(name) return atOnce[name] ~= nil or lasting[name] == true end

--[[ Runs operations on a unit. `cause` tells where they come from: the skill with its blows, or the buff; what they lead to
inherits it. ]]
function Effects:Run(operations, by, unit, cause)
    if not self:IsThere(unit) then return end
    for _, operation in ipairs(operations) do
        local name = operation.name
        if lasting[name] then
            if cause.buff then self:AddLasting(unit, by, cause.buff, operation) end
        elseif unit == self.acting and disturbs[name] then
            self:Later(function() self:Run({ operation }, by, unit, cause) end)
        else
            local before = self.cause
            self.cause = cause
            atOnce[name](self, by, unit, table.unpack(operation))
            self.cause = before
        end
    end
end

return Effects
