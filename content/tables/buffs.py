"""What can lie on a unit for a while, and the weather that brings some of it.

What the operations mean stands in Scripts/BattleLib/Effects.lua. Columns that a line leaves out: one layer, given again it
starts anew, it can be dispelled, goes with the unit's death, and shows in the unit's bar.
"""
from table import rows, table, text

# Texts that the client and the operations ask for by number.
text(88000001, "Wound")
text(88000002, "Absorbed")
text(88000014, "Back on their feet!")

buffs = {}


def buff(id, name, icon, words, life, mark, **columns):
    """`mark` 1 is good, -1 bad, 0 neither. A `life` of 0 never ends."""
    buffs[name] = id
    number = 6000000 + (id - 10000) * 10
    row = {"id": id, "buffName": text(number, name), "buffDes": text(number + 1, words), "effectId": id, "buffIcon": "buff_" + icon, "lifeTime": life,
           "endless": int(life == 0), "canDispel": 1, "removeDead": 1, "layerMax": 1, "buffMark": mark, "addPop": number, "display": 1, **columns}
    if row["display"] == 0:
        row["addPop"] = 0
    table("BuffData", buffList=[row])


GROWS, BESIDE, JOINS = 1, 2, 3  # given again: one more layer and anew, another one, one more layer

# Harm.
buff(10001, "Burning", "burn", "Takes damage at the start of its turns. Several fires burn side by side.", 2, -1, addtype=BESIDE, tickOps_Start="damage:25")
buff(10002, "Frozen", "freeze", "Stands still in the ice.", 1, -1, addOps="state:frozen", timelinetostand="stiff", fixToward=1)
buff(10003, "Stunned", "stun", "Sees stars and misses a turn.", 1, -1, addOps="state:stunned", timelinetostand="thanatos")
buff(10004, "Bewildered", "fear", "Strikes at whoever is near, friend or enemy.", 1, -1, addOps="state:chaos")
buff(10005, "Hushed", "magic_down", "Finds no words: only the first skill works.", 2, -1, addOps="state:silent")
buff(10006, "Forgetful", "curse", "Passive skills do nothing.", 2, -1, addOps="state:forgetful")
buff(10007, "Numb", "poison", "Arms and legs don't listen, and the poison goes on.", 1, -1, addOps="state:palsy", tickOps_End="damage:15")
buff(10008, "Slow", "speed_down", "Speed falls by 15 % with each layer.", 2, -1, addtype=GROWS, layerMax=3, addOps="attr:Speed,-15%", levelUpOps="attr:Speed,-15%", removeOps="revert")
buff(10009, "Cracked armour", "defense_down", "Defence falls by 20 % with each layer.", 3, -1, addtype=GROWS, layerMax=3, addOps="attr:Defence,-20%", levelUpOps="attr:Defence,-20%", removeOps="revert")
buff(10010, "Black wound", "curse", "A fifth of the hit points can't be healed.", 3, -1, addOps="attr:MaxHp,-20%", removeOps="revert")
buff(10011, "Heavy air", "magic_down", "Skills cost twice as much.", 2, -1, addOps="dearskills:2", specialposition=1)
buff(10012, "In a bubble", "stun", "Floats in a ball of water and misses a turn.", 1, -1, addOps="state:stunned", timelinetostand="swim")

# Help.
buff(10013, "Courage", "attack_up", "Attack rises by 20 % with each layer.", 2, 1, addtype=GROWS, layerMax=2, addOps="attr:Attack,20%", levelUpOps="attr:Attack,20%", removeOps="revert")
buff(10014, "Shell of light", "shield", "Takes the next blows in place of its bearer.", 2, 1, addOps="shield:75,88000002")
buff(10015, "Side by side", "blessing", "Half of the damage goes to the friend who stands by.", 2, 1, addOps="share:50")
buff(10016, "Behind the shield", "shield", "All damage goes to the friend in front.", 1, 1, addOps="share:100")
buff(10017, "Regrowth", "regeneration", "Heals at the end of its turns.", 3, 1, tickOps_End="heal:25")
buff(10018, "Tailwind", "speed_up", "Speed rises by 20 %.", 2, 1, addOps="attr:Speed,20%", removeOps="revert")
buff(10019, "Warm light", "regeneration", "Heals a tenth of the hit points at the end of its turn.", 1, 1, tickOps_End="restore:10")
buff(10020, "Held breath", "attack_up", "Attack rises by half for the next blow.", 1, 1, addOps="attr:Attack,50%", removeOps="revert", timelinetostand="accumulat_force")
buff(10021, "Payback", "attack_up", "Remembers a blow. Two of them are enough for an answer.", 0, 1, addtype=BESIDE)
buff(10022, "Moonlit path", "magic_up", "The team's skills cost nothing in this unit's turns.", 1, 1, addOps="freeskills", specialposition=2)
buff(10023, "Full moon", "magic_up", "The team can hold two more skill points.", 0, 1, canDispel=0, addOps="spmax:2", specialposition=1)

# Neither, or for the rules alone.
buff(10024, "Blood moon", "curse", "A gauge that fills with each blow taken.", 0, 0, canDispel=0, addOps="gauge:100")
buff(10025, "Wet", "speed_down", "Speed falls by a tenth. Fire turns the water into steam.", 3, 0, addOps="attr:Speed,-10%", removeOps="revert", tags="LIGHT")
buff(10026, "Steam", "fear", "Sees nothing and strikes at anybody.", 1, -1, addOps="state:chaos", fuseOps="damage:40")
buff(10027, "Fury", "attack_up", "Has had enough: attack and speed rise by half.", 0, 1, canDispel=0, display=2, addOps="attr:Attack,50%;attr:Speed,50%")
buff(10028, "On its guard", "defense_up", "Known to the rules only.", 0, 0, display=0, effectId=0, canDispel=0, addOps="attr:ExceptionResist,50")

table("BuffData", BuffTagList=rows("id tag", (1, "LIGHT")))
table("BuffFusionData", BuffFusionList=rows("id basebuffid addbuffid outputbuffid fusioneffect", (1, buffs["Wet"], buffs["Burning"], buffs["Steam"], "10026")))


def weather(id, name, icon, words, prompt, effect, sound, first, again):
    """`first` comes with the weather, `again` every few rounds while it lasts: ids of skills."""
    number = 6010000 + id * 10
    key = f"WEATHER_{effect.upper()}"
    table("WeatherData", WeatherList=[{
        "id": id, "weatherName": text(number, name), "weatherIcon_1": icon, "weatherdes": text(number + 1, words), "weatherDescription_1": text(key, prompt),
        "weathertype": 1, "initialforecastdown": 2, "initialforecastup": 4, "weatherforecastdown": 8, "weatherforecastup": 12, "weatherEffect_1": effect,
        "weatherSkillId_1": first, "bgm_1": sound, "skillforecastdown": 4, "skillforecastup": 6, "weatherSkillId_2": again}])


weather(1, "Rain", "rain", "Everybody gets wet, and wet people are slow. Fire turns the water into steam.", "It begins to rain.", "Weather_rain", "rain", 10000101, 10000101)
weather(2, "Thunderstorm", "thunder", "Now and then lightning strikes somebody, whatever side they are on.", "Thunder rolls over the hills.", "Weather_thunder", "rain", 10000101, 10000201)
weather(3, "Moon mist", "fog", "The mist heals whoever stands in it, and makes skills dear.", "Mist rises from the ground.", "Weather_fog", "wind", 10000301, 10000301)

# What a place itself does in long battles.
table("SceneSkillData", sceneSkillList=rows("id sceneEffect lastRound roundSkill", (1, "Weather_rain", 3, 10000101)))
