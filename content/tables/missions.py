"""What there is to do: every day, every week, while growing, and on the maps of the two groups for beginners."""
import re
from enum import IntEnum
from pathlib import Path

from table import rows, table, text

DAILY, GROWTH, GUIDE, ACTIVITY, WEEKLY = range(1, 6)
GOLD, MOONSTONE, SUNSTONE, STAMINA, TICKET = 15000000, 13000000, 14000000, 12000000, 20000001
# What the server counts: its script names it, in the order of the numbers.
SCRIPT = Path(__file__).parents[2] / "practice/scripts/missions.lua"
Counts = IntEnum("Counts", re.findall(r"'(\w+)'", re.search(r"local logics = {(.*?)}", SCRIPT.read_text(), re.S)[1]))


def mission(id, kind, name, words, counts, target, rewards, *, points=0, exp=0, level=1, of=0, after=0, **columns):
    """`of` is a level or an item that alone counts; `after` the mission before it."""
    row = {"id": id, "name": name, "des": words, "missiontype": kind, "missionlogic": counts, "targetval": target, "levelunlock": level, "leaderexp": exp, "activevalue": points, "showpriority": id % 100}
    for number, (item, count) in enumerate(rewards, 1):
        row[f"rewarditem{number}"], row[f"itemnum{number}"] = item, count
    if of:
        row["missionparams"] = [of]
    if after:
        row["frontmissionid"] = [after]
    table("MissionData", MissionList=[row | columns])


mission(1001, DAILY, "Round of the lake", "Win three battles.", Counts.won, 3, [(GOLD, 2000)], points=30, exp=40)
mission(1002, DAILY, "Supper for heroes", "Give a hero experience.", Counts.heroFed, 1, [(GOLD, 1000)], points=20, exp=20)
mission(1003, DAILY, "Sparks", "Make a piece of equipment stronger.", Counts.strengthened, 1, [(GOLD, 1500)], points=25, exp=20, level=3)
mission(1004, DAILY, "Somebody at the door", "Summon once.", Counts.drawn, 1, [(STAMINA, 20)], points=25, exp=20)
mission(5001, WEEKLY, "Seven nights", "Win thirty battles.", Counts.won, 30, [(MOONSTONE, 60), (SUNSTONE, 50), (GOLD, 20000)], exp=200)
mission(5002, WEEKLY, "A good customer", "Buy five things.", Counts.bought, 5, [(TICKET, 1)], exp=100)
mission(2001, GROWTH, "Known in the harbour", "Reach level 5.", Counts.level, 5, [(MOONSTONE, 50), (65000002, 1)])
mission(2002, GROWTH, "Known in the city", "Reach level 10.", Counts.level, 10, [(MOONSTONE, 100), (TICKET, 1), (65000004, 1)], after=2001)
mission(2003, GROWTH, "A full table", "Have twelve heroes.", Counts.heroes, 12, [(TICKET, 2), (43001012, 1), (SUNSTONE, 150)])

# Two a day for the carnival.
for number, (counts, target, title, words) in enumerate(((Counts.won, 1, "A song for the boats", "Win a battle."), (Counts.heroFed, 1, "Honey cakes", "Give a hero experience."), (Counts.drawn, 1, "Guests", "Summon once."), (Counts.won, 3, "Lights on the water", "Win three battles."),
                                                          (Counts.strengthened, 1, "The smith's fire", "Make a piece of equipment stronger."), (Counts.bought, 1, "Something sweet", "Buy something."))):
    mission(4001 + number, ACTIVITY, title, words, counts, target, [(GOLD, 1500)], missiongroupid=901 + number // 2)

# Each group is a map with five places; lines join them in this order.
GROUPS = ((1, "First steps", "group_1", 1, 0, ((Counts.won, 1, 101, "The empty boat", "Follow the boat that has no light."), (Counts.heroFed, 1, 0, "Well fed", "Give a hero experience."), (Counts.won, 1, 103, "The reeds", "Find out what stands in the reeds."),
                                               (Counts.equipped, 1, 0, "A good coat", "Give a hero something to wear."), (Counts.drawn, 1, 0, "A new face", "Summon somebody."))),
          (2, "Under the trees", "group_2", 5, 3105, ((Counts.won, 1, 10107, "The whole shore", "Win the last battle at the lake."), (Counts.strengthened, 3, 0, "The smith's friend", "Make equipment stronger three times."), (Counts.beastLevels, 3, 0, "It eats what?", "Raise a god beast to level 3."),
                                                       (Counts.heroStars, 1, 0, "Brighter", "Give a hero another star."), (Counts.won, 1, 203, "The gate", "Pass the keeper."))))
for group, name, picture, level, before, places in GROUPS:
    for number, (counts, target, of, title, words) in enumerate(places, 1):
        id = 3000 + group * 100 + number
        mission(id, GUIDE, title, words, counts, target, [(GOLD, 1000 * group * number)] + ([(MOONSTONE, 50 * group)] if number == 5 else []) + ([(65000003, 1)] if id == 3205 else []), of=of, after=id - 1 if number > 1 else 0, level=level, showpriority=number,
                missiongroupid=group, icon=f"place_{number}", guide_des="The next place opens when this is done." if number < len(places) else "This is the last place of the map.", line=[number], unlockline=[number - 1])
    table("MissionData", GuideMissionTableList=[{"id": group, "num": group, "name_des": text(7000000 + group, name), "backpic": picture, "unlocklv": level, "unlockgroup": group - 1, "unlockmission": before, "missiongroupid": group,
                                                 "uipage": picture, "showitem1": MOONSTONE, "num1": 50 * group, "showitem2": GOLD, "num2": 15000 * group}])

table("MissionData", ActiveBoxList=rows("id unlocklv costactivevalue dropbox", (1, 1, 25, 60000001), (2, 1, 50, 60000001), (3, 1, 75, 60000002), (4, 1, 100, 60000004)))
