"""Adventures outside the story: the tower, trials, festivals, the expedition, the search for the gods, and when each of them is open.

An opening (`opens`) belongs to everything that isn't always there: trials, festivals, and what several players do together. Its id
is the id of what it opens. Levels of a group stand in levels.py's way: group x 100 + number, the group being 300 + id.
"""
from entrances import locked
from heroes import strength
from items import FESTIVAL_TICKET, GOLD, GREAT_KEY, MOONSTONE, SPIRIT, TICKET, box
from levels import instance
from table import numbered, rows, table, tables

words = numbered(5200000)
CHALLENGE, AWAKENING, _, _, EXPERIENCE, COINS, CLOSED = range(2, 9)  # kinds of fights
EVERY_DAY = [1, 2, 3, 4, 5, 6, 7]


def opens(id, level=1, *, shore=False, days=None, hours=None, lasts=1, odd=0, key=0, minutes=0):
    """`days` are weekdays, `lasts` how many of them its count-down covers; `odd` 1 means odd days of the month, 2 even ones; with
    `shore` the last battle of the lake comes before. A `key` opens it for some minutes at other times."""
    row = {"id": id, "unlocklv": level, "unlocklevel": 10107 if shore else 0, "oddevenopen": odd, "showduration": lasts, "lockprompt": locked(level, shore), "openmaterial": key, "num": int(key > 0), "buytime": minutes}
    if days or hours:
        row["weekopen"] = days or EVERY_DAY  # hours alone would never open
    if hours:
        row["starttime"], row["endtime"] = hours
    table("InstanceUnlockData", InstanceUnlockList=[row])


# --- Trials. The page has room for the table's first four.
for id, icon, quality, *items in (
        (61000031, "box_wood", 2, (52000001, 2), (46001001, 5)), (61000032, "box_silver", 3, (52000002, 1), (46001001, 10)), (61000033, "box_equip", 4, (50001133, 1), (52000002, 1), (46001002, 3)),
        (61000034, "box_gold", 5, (50002142, 1), (52000002, 2), (MOONSTONE, 10)), (61000051, "box_wood", 2, (40003920, 1), (46001001, 5))):
    box(id, "What they left", icon, quality, *items)
TRIALS, BOSSES = ("Easy", "Hard", "Hopeless"), ("grik grik / grik! grik", "morn grik grik / morn! grik", "vesh morn / vesh! morn grik")


def falls(*boxes):
    """What a page shows of the boxes that fall there."""
    inside = [row[f"showItem{number}"] for row in tables["DropData"]["dropBoxlist"] if row["id"] in boxes for number in range(1, 11) if f"showItem{number}" in row]
    return {f"dropmaterial{number}": item for number, item in enumerate(dict.fromkeys(inside), 1)}


def trial(id, kind, name, icon, picture, boss, about, boxes, *, several=False, blessing=None):
    row = {"id": id, "name": words(name), "icon": f"level_{icon}", "backpic": picture, "instancetype": kind, "instancemod": 2 if several else 1, "limitid": id, "levelgroup": 300 + id, "bosspicture": picture,
           "bossname": words(boss), "bossdescription": words(about), **falls(*boxes)}
    if blessing:
        row["bufficon"], row["buffinfo"] = blessing[0], words(blessing[1])
        row["buffdes"] = row["buffinfo"]
    table("ChallengeInstanceData", ChallengeInstanceList=[row])


trial(31, CHALLENGE, "The carrier", 1, "grik", "Grik the Tall", "He carries more than he should, and never says for whom.", (61000031,))
trial(32, CHALLENGE, "The keeper", 2, "morn", "Morn of the Gate", "The gate is gone. He keeps it all the same, on odd days.", (61000032,))
trial(33, CHALLENGE, "The hoarder", 3, "vesh", "Vesh the Saver", "All lights that ever went out are in his cellar.", (61000033,))
trial(34, CHALLENGE, "The long table", 3, "vesh", "Everybody at once", "They have set nine places. Bring friends, or you will be the dinner.", (61000034,), several=True)
opens(31)
opens(32, 3, odd=1)
opens(33, 12, shore=True)
opens(34, 10)
instance(31, TRIALS, ("grik grik grik / grik! grik grik",), 8, stamina=12, dropId=61000031)
instance(32, TRIALS, ("morn morn / morn! grik grik",), 10, stamina=12, dropId=61000032)
instance(33, TRIALS, ("vesh grik / vesh! grik grik",), 14, stamina=12, dropId=61000033)
instance(34, TRIALS, ("vesh morn grik / vesh! morn morn",), 16, player=10, stamina=12, rooms=(3401, 3402, 3403), dropId=61000034)

# --- Trials of awakening. Closed ones open for a key; on one day of the week one of them is drawn by lot.
SUN, FLOWER = (61000002, 61000006), (61000003, 61000007)  # what falls there, and what falls the second time
trial(41, AWAKENING, "Dawn", 1, "grik", "The first to rise", "Stands in the mist and waits for somebody to say good morning.", SUN, blessing=("blessing", "Heroes of the lake strike harder at dawn."))
trial(42, AWAKENING, "Noon", 2, "morn", "He who has no shadow", "At noon nobody has one. He likes the company.", SUN, blessing=("sunlight", "No shadows: nobody can hide."))
trial(43, AWAKENING, "Dusk", 2, "morn", "The lamplighter", "Lights lamps that nobody else can see.", FLOWER, blessing=("bloom", "Healing works better while the flowers are open."))
trial(44, AWAKENING, "Midnight", 3, "vesh", "The twelfth stroke", "The clock strikes eleven. Then he comes.", FLOWER, blessing=("night", "Gods hear better at midnight: their strength gathers faster."))
opens(41, 6, days=[1, 2, 3], lasts=3, key=GREAT_KEY, minutes=60)
opens(42, 6, hours=("10:00:00", "22:00:00"), key=GREAT_KEY, minutes=60)
opens(43, 6, days=[6], key=GREAT_KEY, minutes=60)
opens(44, 8, days=[4, 5], lasts=2, key=GREAT_KEY, minutes=60)
for id, name in enumerate(("Dawn", "Noon", "Dusk", "Midnight"), 41):
    instance(id, (name, f"{name}, again"), BOSSES, 10, 6, stamina=10, drops=SUN if id < 43 else FLOWER)

# --- Festivals: a class for heroes, with seats for those who only watch, and a boss who bleeds gold.
for id, kind, tag, name, info, explain, picture, drops in (
        (51, EXPERIENCE, 0, "The great class", "Everybody learns here, even those who only watch.", "Four heroes fight, others may sit and watch. All of them learn.", "class", (10000000, 40003920)),
        (52, COINS, 1, "Coins and bruises", "He is made of gold. Knock.", "The harder you strike, the more coins fall. Nobody has to win.", "coins", (GOLD,)),
        (53, CLOSED, 2, "The small door", "Somebody is still painting it.", "Come back when the paint is dry.", "door", ())):
    table("ActivityInstanceData", ActivityInstanceList=[{
        "id": id, "name": words(name), "info": words(info), "tag": tag, "explain": words(explain), "instancetype": kind, "limitid": id, "opentips": "ACTIVITY_INSTANCE_TIPS", "levelgroup": 300 + id, "spine": "",
        "titlepicture": "", "catalogpic": "", "picture": picture, **{f"dropmaterial{number}": item for number, item in enumerate(drops, 1)}}])
opens(51, 4)
opens(52, 4)
opens(53)
instance(51, ("A class for beginners", "A class for soldiers", "A class for heroes"), ("grik grik grik grik",), 6, 6, player=4, stamina=12, consumeProp1=FESTIVAL_TICKET, propNum1=1, dropId=61000051)
instance(52, ("A purse", "A sack", "A cart"), ("grik!",), 6, 6, player=4, stamina=12, wintype=2, winparameter=20, goldbasedrop=2000, goldspecialdrop=[1000, 1500, 2000, 3000, 5000], consumeProp1=FESTIVAL_TICKET, propNum1=1)
instance(53, ("A small door", "A low door", "No door"), BOSSES, 8, 6, stamina=12)
BY_LEVEL, BY_PRICE = 1, 2
table("ActivityInstanceData", WatchPositionList=rows("id locktype level itemid itemnum", (1, BY_LEVEL, 4, 0, 0), (2, BY_LEVEL, 10, 0, 0), (3, BY_PRICE, 0, MOONSTONE, 100), (4, BY_PRICE, 0, MOONSTONE, 300)))

# --- The endless tower. From the sixth stage on there is a second, harder way up.
STAGES, HARD, CHESTS = 12, 6, {5: 62000001, 10: 62000002}
instance(1, tuple(f"Stage {number}" for number in range(1, STAGES + 1)), ("grik grik", "grik morn", "vesh grik grik", "morn morn", "vesh! grik"), 5, 2, stamina=4)
instance(2, tuple(f"Stage {number}, the hard way" for number in range(HARD, STAGES + 1)), ("morn grik vesh", "vesh vesh", "morn morn grik", "vesh! morn"), 22, 2, stamina=6)
table("InfiniteTowerData", InfiniteTowerLevelList=[{
    "id": stage, "storey": stage, "viplevel": int(stage in CHESTS), "levelrewardid": CHESTS.get(stage, 0), "levelrewardqty": int(stage in CHESTS), "showtype": stage % 2,
    "battlegroup_easy": 30100 + stage, "rewardqty_easy": 40 + 10 * stage, "battlegroup_hard": 30200 + stage - HARD + 1 if stage >= HARD else 0, "rewardqty_hard": 80 + 20 * stage if stage >= HARD else 0}
    for stage in range(1, STAGES + 1)])
# Who can be hired for it, and how often.
for id, hero, level, stars, price, times in ((1, 4010, 8, 2, 30, 3), (2, 6020, 14, 4, 80, 2), (3, 7010, 18, 5, 150, 1)):
    hp, attack, speed, defence = strength(level, stars)
    property = 9000000 + id
    table("LevelData", enemyPropertyList=[{"id": property, "level": level, "star": stars, "HP": hp, "ATK": attack, "SPEED": speed, "DEF": defence, "CRIRATE": 15, "CriDamage": 50, "ExceptionRate": 20, "ExceptionResist": 20}])
    table("InfiniteTowerData", InfiniteTowerHeroList=[{"id": id, "assistantid": hero, "assistantvalueid": property, "assistantlevel": level, "assistantstar": stars, "assistantprice": price, "workcount": times}])

# --- The expedition: five islands, one after the other. Whoever is hurt stays hurt.
ISLANDS = (("Shell beach", "gg gg", 0), ("The wreck", "gm gg", 0), ("Fog", "gm gm gv", 0), ("The lighthouse", "gv mv", 0), ("The last lamp", "boss", 1))
WAVES = {"gg": "grik grik grik", "gm": "grik morn", "gv": "vesh grik grik", "mv": "morn vesh", "boss": "vesh! morn grik"}
levels = [(island, wave, order) for island, (_, fights, _) in enumerate(ISLANDS, 1) for order, wave in enumerate(fights.split(), 1)]
instance(3, tuple(f"{ISLANDS[island - 1][0]}, {order}" for island, _, order in levels), tuple(WAVES[wave] for _, wave, _ in levels), 6, 1, stamina=5, portraits=True)
for number, (island, wave, order) in enumerate(levels, 1):
    table("AnabasisInstanceData", AnabasisLevelList=[{"id": island * 10 + order, "level_team": island, "order": order, "bosslevel": int(wave == "boss"), "levelid": 30300 + number, "levellv": 5 + number}])
for island, (name, fights, boss) in enumerate(ISLANDS, 1):
    box(62000010 + island, f"Chest: {name}", "box_gold" if boss else "box_blue", 3 + boss, (GOLD, 2000 * island), (46001000 + min(3, 1 + island // 2), 3), *([(TICKET, 2), (43003012, 1)] if boss else []), about="Washed ashore, and nobody asks for it.")
    table("AnabasisInstanceData", AnabasisInstanceList=[{"id": island, "name_des": words(name), "type": boss, "level_team": island, "buffpoolid": 1 + island % 2, "numbers": 3, "chest1": 62000010 + island, "unlock": island * 10 + len(fights.split())}])
for id, buff, kind in ((1, 10013, 0), (2, 10018, 0), (3, 10014, 1), (4, 10017, 1)):
    table("AnabasisInstanceData", AnabasisBuffList=[{"id": id, "name_des": 0, "buffid": buff, "type": kind}])
    table("AnabasisInstanceData", AnabasisBuffPoolList=[{"id": id * 10 + pool, "buffpoolid": pool, "buffid": id} for pool in (1, 2) if id != 5 - pool])

# --- The search for the gods: two maps of three regions. Where there are two fights, whoever wins one of them rests in the other.
instance(61, tuple(f"Trace {number}" for number in range(1, 8)), BOSSES, 9, 2, stamina=5)
for id, weather, effect, region, picture, god, name, about, first in (
        (1, 1, "rain", "The drowned valley", "valley", "turtle", "Old Tide's sister", "She went upstream once, to see where the lake comes from.", 11),
        (2, 3, "wind", "The white forest", "forest", "wolf", "The pale one", "Her pack runs ahead of her. Nobody has seen it twice.", 21)):
    table("SearchGodsData", SearchGodsMainList=[{
        "id": id, "weather": weather, "weathershow": "", "weathereffect": effect, "regionname": words(region), "regionpic": picture, "oldgodsId": god, "oldgodsname": words(name), "oldgodsdes": words(about), "firstlevel": first, "weight": 1}])
for id, area, region, name, following, fights, finds in (
        (11, 1, "The lower valley", "Wet footprints", 12, (36101,), ((46001001, 5), (GOLD, 3000))), (12, 2, "The falls", "Two ways up", 13, (36102, 36103), ((46001002, 2), (SPIRIT, 200))), (13, 3, "The spring", "Where it begins", -1, (36104,), ((46001003, 1), (MOONSTONE, 30))),
        (21, 1, "The first trees", "Snow in summer", 22, (36102,), ((46001001, 5), (GOLD, 3000))), (22, 2, "The clearing", "Something breathes", 23, (36105,), ((46001002, 2), (SPIRIT, 200))), (23, 3, "The oldest tree", "She turns round", -1, (36106, 36107), ((46001003, 1), (MOONSTONE, 30)))):
    row = {"id": id, "area": area, "areaname": words(region), "levelname": words(name), "keylevel": 1, "groupid": id // 10, "nextlevel": following, "levelid1": fights[0], "levelid2": fights[1] if len(fights) > 1 else 0}
    for number, (item, count) in enumerate(finds, 1):
        row[f"rewarditem{number}"], row[f"itemnum{number}"] = item, count
    table("SearchGodsData", SearchGodsLevelList=[row])

# --- What several players do together: the long table, the secret islands and the race there, which is run at the end of the week.
opens(71, 10)
opens(201, shore=True)
opens(202, 10, shore=True, days=[5, 6, 7], lasts=3)

# --- A board for dice. Nobody plays on it yet.
DICE, MATERIAL, FORWARD = 1, 3, 4  # what a cell does
table("RichManData", RichManBoardList=[{"id": 1, "DropID": 62000001, "startPointID": 1, "endPointID": 6}],
      RichManCellList=rows("id eventType eventParam materialID materialParam", (1, 0, [], 0, 0), (2, MATERIAL, [], GOLD, 500), (3, FORWARD, [1], 0, 0), (4, DICE, [1], 0, 0), (5, MATERIAL, [], SPIRIT, 10), (6, 0, [], 0, 0)),
      RichManRandomEventList=rows("id randomEventType randomEventParam weight", (1, FORWARD, [1], 10), (2, MATERIAL, [GOLD, 200], 10)))
