"""God beasts: their bodies and parts, which grow with gold and spirits, and their cores, each with a skill."""
import heroes  # noqa: F401  (their rows come first)
from items import GOLD, numbered
from table import rows, table, tables, text

words = numbered(3200000)
HIGHEST = 10  # of the beast and of its parts
DROP, FLAME, ORB = 46001001, 46001002, 46001003
text("BEAST_LOCKED", "Comes when you win the last battle of the silver forest.")

# Attributes by their place on the screen, and what a level adds: the body's health, then one for each part. The body's row has all
# of the beast's health, so that players read the same number everywhere.
PARTS = ((1, "HP", 90), (2, "ATK", 12), (3, "DEF", 10), (4, "SPEED", 1))


def hunger(level):
    """The experience that leads beyond a level."""
    return 80 * level * (level + 1) if level < HIGHEST else 0


def beast(id, icon, parts, cores, open, energy, **columns):
    """`parts`: names of body, claws, hide and so on. `cores`: name and words of each; their skills are the slots 1 to 3.
    `energy`: the skill points that a team can have, that it begins with, and that each turn brings."""
    most, first, recovery = energy
    part_ids = [id * 10 + place for place in range(4)]
    core_ids = [id * 10 + 5 + place for place in range(3)]
    table("GodbeastData", godbeastList=[{
        "id": id, "godbeastCore": core_ids, "godbeastEquip": part_ids, "zoom": 1, "levelMax": HIGHEST, "whetherOpen": open, "unlockprompt": "BEAST_LOCKED", "spmax": most, "spinitial": first,
        "sprecover": recovery, "showSkillID": [(id * 10 + 5) * 100 + 1], **columns}])
    for part, name, (place, column, step) in zip(part_ids, parts, PARTS):
        table("GodbeastData", GodbeastEquipmentList=[{"id": part, "godbeastEquipName": words(name), "icon": f"{icon}_{part % 10}", "Property": [place] if part != part_ids[0] else list(range(1, 9))}])
        for level in range(1, HIGHEST + 1):
            costs = [] if level == 1 else [(DROP, 2 * level)] + [(FLAME, level // 2)] * (level > 4) + [(ORB, level - 7)] * (level > 7)
            row = {"id": part * 1000 + level, "equipID": part, "Level": level, "goldNum": 400 * (level - 1) * level, column: step * level}
            if part == part_ids[0]:  # the body is fed, or takes twice the materials, but no gold
                row[column] += next(born["HP"] for born in tables["HeroData"]["heroPropertylist"] if (born["roleID"], born["Star"], born["Level"]) == (id, 1, level))
                costs, row["goldNum"] = [(item, 2 * count) for item, count in costs], 0
            for number, (item, count) in enumerate(costs, 1):
                row[f"upMaterial_{number}"], row[f"upMaterialNum_{number}"] = item, count
            table("GodbeastData", GodbeastExpList=[row])
    for core, slot, (name, about) in zip(core_ids, (1, 2, 3), cores):
        table("GodbeastCoreData", GodbeastCoreList=[{
            "id": core, "godbeastCoreName": words(name), "godbeastCoreDes": words(about), "icon": f"core_{slot + id % 100 // 10 - 1}", "unLockLv": (1, 4, 8)[slot - 1], "maxLv": 1, "coreSkillID": (id * 10 + slot) * 100 + 1}])
    table("GodbeastData", GodbeastCardList=[{"id": 45000000 + id, "godbeastID": id, "des": id * 100 + 2, "colorQuality": 6, "bornLv": 1}])


beast(2010, "drake", ("Ash's fire", "Claws", "Scales", "Wings"), (("Glowing coal", "The first fire that Ash ever swallowed."), ("Feather of ash", "Lighter than the smoke it came from."), ("Molten heart", "Don't hold it. Really.")), 1, (5, 2, [1, 1, 2]))
beast(2020, "wolf", ("Frostmane's breath", "Fangs", "Winter coat", "Paws"), (("White tooth", "Fell out in a good fight."), ("Echo of a howl", "Somebody answers, if you listen long enough."), ("Snow that stays", "It was a very white night.")), 1, (4, 3, [1]))
beast(2030, "turtle", ("Old Tide's patience", "Beak", "Shell", "Fins"), (("Mossy stone", "He has carried it for so long that it floats."), ("Drop of the first tide", "Still salty."), ("Slow hour", "An hour that he didn't use.")), 1, (6, 2, [1, 2]))

table("GodbeastData", GodbeastExpConfigList=[{"id": level, "expNum": hunger(level)} for level in range(1, HIGHEST + 1)])

# 0 makes a better material of several, 1 takes one apart again.
for id, kind, source, needs, target, gives, price, title in ((1, 0, DROP, 5, FLAME, 1, 200, "Drops make a flame"), (2, 0, FLAME, 5, ORB, 1, 1000, "Flames make an orb"), (3, 1, FLAME, 1, DROP, 4, 0, "A flame falls into drops"), (4, 1, ORB, 1, FLAME, 4, 0, "An orb falls into flames")):
    name = {DROP: "Spirit drop", FLAME: "Spirit flame", ORB: "Spirit orb"}[target]
    table("GodbeastData", GodbeastMaterialList=rows(
        "id type title materialName materialDes icon compMaterial compMaterialNum targetMaterial targetMaterialNum payNum des",
        (id, kind, words(title), words(name), words(f"{needs} to {gives}"), str(target), source, needs, target, gives, price, words("Nothing is lost on the way up." if kind == 0 else "One part in five is lost."))))
