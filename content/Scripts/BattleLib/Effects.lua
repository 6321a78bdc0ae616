--[[ What skills, buffs, passives and talents may say. An operation is written "name:first,second"; several stand one after the
other with ";" between them. It acts on each unit that the row selects: a skill's targets, or who carries the buff. Percents of
"attack" mean the attack of the unit that uses the skill or gave the buff.

  operation                 does
  damage:120                a hit of 120 % attack, shared among the skill's blows; as a tick of a buff: its damage over time
  heal:80  restore:20       heals 80 % attack; 20 % of the own MaxHp
  revive:50                 a fallen unit stands up with 50 % of its MaxHp, at the end of the turn
  buff:1002,60,2            gives buff 1002 with a chance of 60 %, two layers at once (chance 100 and one layer may be left out)
  unbuff:1002               takes it away          dispel:bad,2              takes away two bad buffs ("good", "bad", "all"; else all)
  sp:1  energy:20           for the unit's team    charge:10                 fills the unit's gauge
  cooldown:-1  cooldown:2,3 changes the running cool-downs of all skills, or of the one in slot 3 alone
  push:30                   moves forward on the turn bar by 30 % of its length (negative: back)
  summon:9110               calls this hero to the team's free place         leave      the summoned unit goes
  transform:5011  transform the unit becomes this hero; without one it turns back
  attack:501010             one more attack with this skill after the turn's own: on the unit selected, by who uses the operation
  notice                    shows the players the text "THUNDER"
 Lasting, for buffs (addOps; "revert" as removeOps ends them, and so does each lost layer for levelUpOps):
  attr:Attack,20%           any of Attack, Defence, MaxHp, Speed, CriRate, CriDamage, ExceptionRate, ExceptionResist; "20" adds 20
  state:frozen              frozen, stunned, palsy: no turn; chaos: attacks anybody; silent: slot 1 only; forgetful: no passives
  shield:150                takes the next damage, up to 150 % attack        share:50   who gave the buff takes 50 % of the damage
  freeskills  dearskills:2  the team's skills cost nothing, or twice as much, in this unit's turns
  spmax:2  gauge:100        two more SP for the team; the unit gets a gauge of that length

A skill's row
  AtkLogic                  empty, or "branch": the skill has two forms (actions "_1" and "_2"); the second one if AtkLogicParams_2,
                            a condition, with its value AtkLogicParams_3, holds. Effect group 1 then serves form 1, group 2 form 2
  AtkLogicParams_1          how many hit clips its action has (1 if empty)
  selectArmy_g              0 what was chosen, 1 enemies, 2 own side, 3 everybody
  selectLogic_g             0 the chosen unit, 1 all, 2 the acting unit, 3 all others, 4 the weakest, 5 by chance, 6 the fallen;
                            selectParams_g: how many of them (else 1; all for 1, 3 and 6)
  effectOps_g_1, _2, _3     with every blow; with the last one; at the end of the turn
  boomID_n, boomSkillID_n   if the target carries buff boomID, the blow sets it off: the buff goes and this skill follows
  aiskillcondition          0 always; 1 a friend below n % hit points; 2 itself below n %; 3 the enemies without buff n; 4 n enemies or more;
                            5 a friend has fallen; 6 from round n on (n: aiskillcondition_param)
  aiskilltarget, _2         0 the weakest; 1 the strongest attack; 2 by chance; 3 who lacks buff n; 4 the lowest defence; 5 a boss.
                            The second one decides among equals. focus 1: the player's focus doesn't matter

A buff's row
  addtype                   given again: 0 starts anew, 1 one more layer and starts anew, 2 stands beside the first, 3 one more layer
  addOps, levelUpOps        with the buff; with each further layer          tickOps_Start, _End    at the start and end of the unit's turn
  fuseOps                   when it comes by a fusion

A passive's row
  when                      battlestart, wavestart; of the unit's own: turnstart, turnend, attack, hit, hurt, crit, kill, death; frienddeath,
                            enemydeath, friendhit; rage: once, when the boss's initialCooldown rounds are over (its frenzy)
  preconditions_n           hpbelow 30, hpabove 50, chance 25, buff 1002, nobuff 1002, slot 2 (of the skill used), round 5, alone, enemies 3;
                            with "target " before it: of the other unit, who strikes or is struck
  effectLogic, effectParams an operation of above; first whom it acts on (self, target, friends, enemies, weakest, fallen), then its values
                            ("attack" with [target, 501010] is a counter-attack)
]]
return {}
