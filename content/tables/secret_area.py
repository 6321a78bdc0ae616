"""The secret islands: a way through twelve rooms that nobody has seen before, and what helps and hurts on it.

A room's id is map x 100 + its place. From each place roads lead to the next two, so whoever wants to can see every room. Rooms that
only turn out on the way stand for one of those without a map. The fights of a level are 50100 + 4 x (level - 1) + 1 to 4: a plain
one, a hard one, a surprise, and the lord of the map.
"""
from items import GOLD, MOONSTONE, SPIRIT, TICKET, box, material
from levels import level
from skills import passive
from table import constant, numbered, rows, table, text
from wheels import HALIDOM, KEY, PASS, SECTOR, SECTORS

SHELL = 21000000  # the islands' money
words = numbered(5300000)
LEVELS, PLACES = 12, 12
STAMINA = constant("secretarea_physical", 12, "for a way alone, and here for all others")
START, PLAIN, HARD, LORD, EVENT, EXPEDITION, SHOP, RANDOM, REST, BOX, HIDDEN, SURPRISE = range(1, 13)  # kinds of rooms
PLAIN_FIGHT, HARD_FIGHT, SURPRISE_FIGHT, LORD_FIGHT = range(1, 5)

# --- What is carried there.
ITEMS = (101, "Warm broth", "Heals all heroes by a quarter.", "broth", 40), (102, "Fire flask", "Burns all enemies.", "flask", 50), (103, "Bell of waking", "A fallen hero stands up.", "bell", 80), (104, "Sand glass", "A hero's skills are ready at once.", "sandglass", 60)
table("SecretareaData", SecretareaItemList=[
    {"id": id, "secrectitemname": words(name), "secrectitemtext": words(about), "secrectitemicon": icon, "secrectitemskill": (99000 + id) * 100 + 1, "bulletid": 0, "price": price} for id, name, about, icon, price in ITEMS])

# --- Blessings: each hero can have one, and it can grow.
passive(98101, "The lake's patience", "wave", "Heals [4/6/8 %] of the hit points as the turn begins.", "turnstart", "self restore:{0}", tags=("free", "heal"), alone=True)
passive(98102, "The island's wind", "gale", "Begins every battle with tailwind, and [1/2/3] energy for the god beast with every kill.", "battlestart", "self buff:Tailwind", "self energy:{0}", tags=("free", "help"), alone=True)
passive(98103, "The lamp's courage", "sunlight", "Gets [20/30/40 %] attack back as healing whenever somebody falls.", "kill", "self heal:{0}", tags=("free", "heal"), alone=True)
BLESSINGS = [9810101, 9810201, 9810301]

# --- What the way itself teaches, for all of it or for the next fight.
passive(98201, "Ferryman's song", "wave", "All heroes heal a little as their turns begin, until the way ends.", "turnstart", "self restore:3", tags=("free", "heal"))
passive(98202, "Dry powder", "blaze", "The next fight begins with courage.", "battlestart", "self buff:Courage", tags=("free", "help"))

# --- Curses help the enemies. A season has three; levels add them one by one.
passive(98301, "Thin air", "gale", "Enemies begin with tailwind.", "battlestart", "self buff:Tailwind", tags=("free", "help"))
passive(98302, "Old grudge", "thorns", "Enemies begin with courage.", "battlestart", "self buff:Courage", tags=("free", "help"))
passive(98303, "They know the way", "guard", "Enemies begin with a shell of light.", "battlestart", "self buff:Shell of light", tags=("free", "help"))

# --- Halidoms: one for each of six slots, and two more. What they do beyond their attributes is a passive skill of all heroes.
SOLID, KEEN = 1, 2  # how they grow
MOST = 4
halidoms = [(1, "Lantern without a flame", "It shines all the same.", "lantern", 1, SOLID, 60, 0), (2, "Ferryman's oar", "Whoever holds it is never late.", "oar", 2, KEEN, 60, 9820101),
            (3, "Shell that listens", "Tell it nothing that you want to keep.", "shell", 3, SOLID, 70, 0), (4, "Bell without a tongue", "Only enemies hear it.", "tongue", 4, KEEN, 70, 0), (5, "Map of yesterday", "All of it was true.", "map", 5, SOLID, 80, 0),
            (6, "Feather of the white gull", "Heavier than it looks, and so is she.", "feather", 6, KEEN, 80, 0), (7, "Half a crown", "Nobody asks for the other half.", "crown", 1, KEEN, 120, 9820201), (8, "Knot that holds", "And holds, and holds.", "knot", 3, SOLID, 120, 0)]
curses = [(101, "Thin air", "Enemies begin with tailwind.", "curse_air", 9830101), (102, "Old grudge", "Enemies begin with courage.", "curse_grudge", 9830201), (103, "They know the way", "Enemies begin with a shell of light.", "curse_way", 9830301)]
table("SecretareaData", SecretareaHalidomAndCurseList=[
    {"id": id, "halidomname": words(name), "halidomtext": words(about), "halidomicon": f"halidom_{icon}", "iscurse": 0, "position": slot, "price": price, "hardlevel": 0, "effecttype": int(skill > 0), "effectid": skill,
     "propertyid": growth, "levelmax": MOST, "singleexp": 1, "goldprice": 3000} for id, name, about, icon, slot, growth, price, skill in halidoms] + [
    {"id": id, "halidomname": words(name), "halidomtext": words(about), "halidomicon": icon, "iscurse": 1, "position": 0, "effecttype": 1, "effectid": skill} for id, name, about, icon, skill in curses])
# A row for each level from 0 on; the points to the next one fit into ten cells.
table("SecretareaData", SecretareaHalidomLevelList=[
    {"id": growth * 100 + level, "propertyid": growth, "level": level, "nextlevelexp": 2 * (level + 1), **{column: value * (level + 1) for column, value in values.items()}}
    for growth, values in ((SOLID, {"hpfabs": 80, "hppercent": 2, "deffabs": 12}), (KEEN, {"atkfabs": 15, "atkpercent": 2, "speedfabs": 1})) for level in range(MOST + 1)])

# --- Who waits on the way. A price below 0 is paid, one above 0 is found. Answers do something by their kind.
SKILL, NEXT_FIGHT, GOES_ON, LEAVES = 1, 2, 3, 5


def event(id, who, about, *answers):
    row = {"id": id, "event_npc": who, "eventtext": words(about)}
    for number, (answer, kind, value, price) in enumerate(answers, 1):
        row |= {f"option_{number}_text": words(answer), f"option_{number}_type_1": kind, f"option_{number}_params_1": value, f"price_{number}": price}
    table("SecretareaData", SecretareaEventList=[row])


BROM, NESSA, FAYE, ORIN, LYRA = 3010, 4010, 5020, 1030, 6010
event(1, FAYE, "A boat, a rope, and Faye, who says that both are hers. 'I could use a hand. Or forty shells.'", ("Row with her", GOES_ON, 4, 0), ("Pay for a song", SKILL, 9820101, -40), ("Wave, and walk on", LEAVES, 0, 0))
event(2, ORIN, "Orin sits between stones that hum. 'They want to know whether you are in a hurry.'", ("Listen to the stones", NEXT_FIGHT, 9820201, 0), ("Pick up what glitters", LEAVES, 0, 30), ("We are", LEAVES, 0, 0))
event(3, NESSA, "A fire, a kettle, and Nessa, who doesn't ask where you have been.", ("Rest until everybody is well", 0, 0, 0), ("Send others on from here", 0, 0, 0), ("Go on at once", LEAVES, 0, 0))
event(4, FAYE, "In the middle of the water the boat turns round. 'Two ways to get rich', says Faye. 'One of them is wet.'", ("Dive for shells", LEAVES, 0, 60), ("Keep the powder dry", NEXT_FIGHT, 9820201, 0))

# --- Who needs a hero for a while: by stars, level, quality, group; 7 is a polite no.
BY_STARS, BY_LEVEL, BY_QUALITY, _, _, _, NOBODY = range(1, 8)


def expedition(id, who, about, *answers):
    row = {"id": id, "ecpedition_npc": who, "ecpeditiontext": words(about)}
    for number, (answer, kind, value, brings) in enumerate(answers, 1):
        row |= {f"option_{number}_text": words(answer), f"option_{number}_type": kind, f"option_{number}_params_1": value, f"option_{number}_params_3": brings}
    table("SecretareaData", SecretareaExpeditionList=[row])


NOT_NOW = ("Nobody can be spared", NOBODY, 0, 0)
expedition(1, BROM, "'The lighthouse stairs need somebody with patience', says Brom. 'I have none left.'", ("Somebody with one star", BY_STARS, 1, 40), ("Anybody", 0, 0, 20), NOT_NOW)
expedition(2, LYRA, "Lyra has lost a verse on the other shore. She would pay for it.", ("An ordinary hero", BY_QUALITY, 3, 30), ("Anybody", 0, 0, 20), NOT_NOW)
expedition(3, NESSA, "There is a garden to be watered, and it is a large one.", ("A beginner", BY_LEVEL, 1, 50), ("Anybody", 0, 0, 20), NOT_NOW)

# --- What lies in the rooms. A shop may be asked for other goods so often, for so much.
box(62000021, "Washed ashore", "box_wood", 2, (SHELL, 30), (GOLD, 1500))
box(62000022, "Somebody's savings", "box_silver", 3, (SHELL, 50), (GOLD, 3000), (52000001, 1))
box(62000023, "What they had hidden", "box_blue", 3, (SHELL, 40), (SPIRIT, 40))
box(62000024, "The lord's table silver", "box_gold", 4, (SHELL, 100), (GOLD, 8000), (MOONSTONE, 30), (30000011, 1))
box(62000025, "A dry pair of socks", "box_wood", 1, (GOLD, 800), about="For the way home.")
box(62000026, "Chest on the beach", "box_equip", 4, (50001133, 1), (50002143, 1), (50001233, 1), (50002243, 1), about="Locked twice, and the key lies on it.")
CHEST = 9210
FIGHTS = {PLAIN: PLAIN_FIGHT, HARD: HARD_FIGHT, SURPRISE: SURPRISE_FIGHT, LORD: LORD_FIGHT}
table("SecretareaData", SecretareaRoomContentList=[{"id": kind, "roomtype": kind, "content_params_1": fight} for kind, fight in FIGHTS.items()] + rows(
    "id roomtype content_params_1 content_params_2", (EVENT, EVENT, 1, 2), (EXPEDITION, EXPEDITION, 1, 3), (BOX, BOX, 62000026, CHEST)) + [
    {"id": SHOP, "roomtype": SHOP, "content_params_1": 3, "content_params_2": 10, "content_shop_item": [id for id, *_ in ITEMS], "content_shop_halidom": [id for id, *_ in halidoms]}])

# --- The maps. They share their places; each has a lord of its own.
MEADOW, RUINS, ISLANDS = 1, 2, 200001
PLAN = (START, PLAIN, EVENT, EXPEDITION, BOX, HARD, SHOP, RANDOM, REST, HIDDEN, SURPRISE, LORD)
NO_MAP = 9


def room(map, place, kind):
    return {"id": map * 100 + place, "mapid": map, "positionid": place, "lockroom": [map * 100 + before for before in (place - 2, place - 1) if before > 0] if map != NO_MAP else [], "roomtype": kind, "contentid": 0 if kind in (START, RANDOM, REST, HIDDEN) else kind,
            "background": RUINS if kind in (HARD, SHOP, LORD) else MEADOW if kind in (REST, EXPEDITION) else ISLANDS, "roommusic": "BGM_maincity2" if kind in (SHOP, REST) else "BGM_maincity1",
            "itemlist": [id for id, *_ in ITEMS] if kind in FIGHTS else [], "blesslist": BLESSINGS if kind in FIGHTS else []}


for map, name, lord in ((1, "The shell islands", 9010), (2, "The singing reef", 9020), (3, "The island that moves", 9030)):
    table("SecretareaData", SecretareaMapInfoList=[room(map, place, kind) for place, kind in enumerate(PLAN, 1)],
          SecretareaMapResList=[{"id": map, "lineid": "IslandsMap", "backid": f"islands_{map}", "mapname": words(name), "bossid": lord}])
table("SecretareaData", SecretareaMapInfoList=[room(NO_MAP, kind, kind) for kind in (PLAIN, EVENT, BOX, SURPRISE)],
      SecretareaMapGroupList=[{"id": 1, **{f"level_{level}_resrve_{choice}": (level + choice - 2) % 3 + 1 for level in range(1, LEVELS + 1) for choice in (1, 2, 3)}}],
      SecretareaInfoList=[{"id": 1, "begintime": "2020-01-01 05:00:00", "endtime": "2099-01-01 05:00:00", "mapgroupid": 1,
                           **{f"level_{level}_{kind}_reward": id for level in range(1, LEVELS + 1) for kind, id in (("normal", 62000021), ("elite", 62000022), ("surprise", 62000023), ("boss", 62000024), ("fail", 62000025))},
                           **{f"race_{kind}_reward_{place}": 62000024 for kind in ("easy", "hard", "torment") for place in range(1, 7)}}],
      SecretareaMapSymbolList=[{"id": kind, "symbolid": words(name), "backid": f"room_{kind}", "description": words(about)} for kind, name, about in (
          (START, "The landing", "Here the way begins."), (PLAIN, "A fight", "Somebody stands in the way."), (HARD, "A hard fight", "Somebody large stands in the way."), (LORD, "The lord of the island", "Whoever beats him goes home rich."),
          (EVENT, "Somebody", "He asks something. Nobody knows what."), (EXPEDITION, "A favour", "Somebody needs a hero for a while, and pays."), (SHOP, "A shop", "Halidoms and useful things, for shells."),
          (RANDOM, "Fog", "Whoever goes in sees what it is."), (REST, "A fire", "Wounds heal here, and others can go on."), (BOX, "A chest", "Equipment, to keep or to sell."), (HIDDEN, "A rumour", "It is something, and it is there already."),
          (SURPRISE, "An ambush", "They have waited for you."))])

# --- The fights. Shells and chests are given by the season's row, so the levels themselves give nothing.
for number in range(1, LEVELS + 1):
    lord = ("grik", "morn", "vesh")[(number - 1) % 3]
    for kind, name, enemies in ((PLAIN_FIGHT, "On the beach", "grik grik"), (HARD_FIGHT, "At the gate", "morn grik"), (SURPRISE_FIGHT, "An ambush", "grik grik grik"), (LORD_FIGHT, "The lord's hall", f"{lord}! grik")):
        level(50100 + 4 * (number - 1) + kind, 501, f"{name}, {number}", enemies, 2 + 3 * number, stamina=0, stars=(), background=200001 if kind != LORD_FIGHT else RUINS, whetherstatistics=0)

# --- Levels and the race, alone or as two. They follow each other; the race asks for the same level.
text("SECRET_LEVEL_LOCKED", "Win the level before first.")
RUN, RACE, SECRET_AREA = 201, 202, 101
table("TeamData",
      TeamIndexList=rows("id preroomtype priority instance_des instancepic limitid", (RUN, SECRET_AREA, 3, text(5000760, "The secret islands"), "level_2", RUN), (RACE, SECRET_AREA, 4, text(5000761, "The islands' race"), "level_2", RACE)),
      TeamRoomList=[{"id": index * 100 + number, "instanceid": index, "preroomtype": SECRET_AREA, "difficulty": number, "difficulty_des": text(5000761 + number + 20 * (index - RUN), f"{name} {number}"), "grouptype": 0, "limitid": index,
                     "physical": STAMINA, "levelid": 50100 + 4 * number, "israce": int(index == RACE), "lockprompt": "SECRET_LEVEL_LOCKED"}
                    for index, name, count in ((RUN, "Level", LEVELS), (RACE, "Race", 3)) for number in range(1, count + 1)])

# --- The wheels of the lucky store: a sector is a kind of prize and how much of it. Keys that it brings turn the next dearer wheel, which has
# more halidoms.
for wheel, name, picture, weights in ((1, "Copper key", "low", (30, 30, 20, 12, 6, 2)), (2, "Silver key", "middle", (20, 30, 15, 20, 5, 10)), (3, "Golden key", "high", (10, 25, 10, 25, 5, 25))):
    key = 30000010 + wheel
    material(key, name, "Turns a wheel in the lucky store.", wheel + 1, "The secret islands" if wheel == 1 else "The lucky store", highest=999)
    groups = [wheel * 10 + number for number in range(1, 7)]
    table("SecretareaData",
          SecretareaHalidomShopList=[{"id": wheel, "keyid": key, "keyqty": 1, "rafflegroupid": [group for group, weight in zip(groups, weights) for _ in range(weight)]}],
          SecretareaHalidomShopDropGroupList=[{"id": group, "type": kind, "raffleqty": count} for group, (kind, count) in zip(groups, SECTORS)],
          SecretareaHalidomShopDropList=[{"id": wheel * 100 + 91, "type": KEY, "goodsid": min(key + 1, 30000013)}, {"id": wheel * 100 + 92, "type": PASS, "goodsid": TICKET}],
          SecretareaHalidomShopDiscList=[{"id": wheel, "sector_background": f"disc_{picture}", **{
              column: value for number, (kind, count) in enumerate(SECTORS, 1) for column, value in ((f"sector_angle_{number}", [SECTOR * (number - 1), SECTOR * number]), (f"sector_goods_{number}", kind), (f"sector_qty_{number}", count))}}])
table("SecretareaData", SecretareaHalidomShopDropList=[{"id": id, "type": HALIDOM, "goodsid": id} for id, *_ in halidoms])
