"""Who there is: leaders, heroes, god beasts, enemies, helpers, and how strong each of them gets.

A hero's id is group x 10 + form: 5010 is Sylva, 5011 the awakened Sylva. Texts of a hero have the ids id x 100 + number.
"""
from skills import columns_of
from table import constant, rows, table, text

LEADER, HERO, BEAST, ENEMY, SUMMONED = range(1, 6)
N, R, SR, SSR, UR = range(3, 8)
LAKE, SHADE, EMBER, WOOD, MOON = range(1, 6)  # factions
for faction, name in enumerate(("Wanderers", "People of the lake", "Shades", "Emberfolk", "Silver forest", "Children of the moon")):
    text(faction, name)

LEVELS = (10, 12, 14, 16, 18, 20)  # the highest level by stars
constant("star_limit", LEVELS, "highest level by stars")
constant("hero_star_max", len(LEVELS), "the most stars")


def strength(level, stars=1):
    """Hit points, attack, speed and defence of somebody average. A star is worth two levels."""
    level += 2 * (stars - 1)
    return 620 + 88 * level, 84 + 11 * level, 100, 70 + 9 * level


QUALITY = {N: 0.92, R: 1.0, SR: 1.08, SSR: 1.16, UR: 1.25}
units = {}  # id: row


def unit(id, figure, name, kind, quality, faction, shares, words="", *, crit=10, rates=(15, 15), tags=(), by_stars=True, **columns):
    """`shares` of somebody average: hit points, attack, speed, defence; without them the enemies' own table says. `rates` are how
    often effects reach others, and how often others' effects fail."""
    group, base = id // 10, id // 10 * 10
    row = {
        "id": id, "idgroup": group, "heroType": kind, "name": text(id * 100 + 1, name), "colorQuality": quality, "faction": faction, "animID": figure, "picID": figure,
        "Icon": figure, "bigicon": figure, "prefabName": figure, "bodyScale": 1, "bodyHeight": 180, "drawingScale": 1, "race": faction, **columns_of(id), **columns}
    row["HPbarOffsetY"] = row["bodyHeight"] - 180  # the bar's place is that of somebody average
    if words:
        row["intro"] = text(id * 100 + 2, words)
    if tags:
        row["tag"] = [text(900000 + TAGS.index(tag), tag) for tag in tags]
    if kind in (LEADER, HERO, BEAST):
        row["fashionId"] = 43000000 + base
    units[id] = row
    table("HeroData", heroMainlist=[row])
    if not shares:
        return
    for stars, highest in enumerate(LEVELS, 1):
        for level in range(1, highest + 1):
            values = [round(value * share * QUALITY[quality]) if place != 2 else round(value * share)
                      for place, (value, share) in enumerate(zip(strength(level, stars if by_stars else 1), shares))]
            table("HeroData", heroPropertylist=[{
                "id": id * 10000 + stars * 1000 + level, "roleID": id, "Star": stars, "Level": level, "HP": values[0], "ATK": values[1], "SPEED": values[2], "DEF": values[3],
                "CRIRATE": crit, "criDamage": 50, "exceptionRate": rates[0] + stars, "exceptionResist": rates[1] + stars}])


TAGS = ["Protects", "Strikes one", "Strikes all", "Heals", "Helps", "Weakens", "Fast", "Brings back"]
VOICES = {name: [f"{name}_{number}" for number in (1, 2, 3)] for name in ("mira", "toren", "sylva", "kael")}

# --- Leaders share the player's level and have no stars.
unit(1010, "mira", "Mira", LEADER, SSR, LAKE, (1.05, 1.05, 1.02, 1.05), "Captain of the lake watch. She counts the lanterns every evening, and every evening there is one that she lights herself.",
     crit=12, tags=("Helps", "Strikes all"), sex=2, voice=VOICES["mira"], by_stars=False)
unit(1020, "toren", "Toren", LEADER, SSR, LAKE, (1.2, 1.0, 0.95, 1.2), "Rows, fights and complains, in that order. Nobody has ever been left behind in his boat.",
     tags=("Protects", "Strikes one"), sex=1, voice=VOICES["toren"], by_stars=False)
unit(1030, "orin", "Orin", LEADER, SSR, MOON, (0.9, 1.1, 1.1, 0.9), "Reads the stars and answers letters before they are written. His handwriting is terrible.",
     rates=(25, 15), tags=("Weakens", "Fast"), sex=1, by_stars=False)

# --- Heroes.
unit(3010, "brom", "Brom", HERO, N, EMBER, (1.3, 0.9, 0.88, 1.2), "A smith who hasn't slept for eleven years. It gives him time for good hinges.", tags=("Protects", "Strikes all"), sex=1, drawingOffset=[0, 10])
unit(3020, "dain", "Dain", HERO, N, LAKE, (1.15, 0.95, 0.95, 1.15), "Held a bridge for a night and a day. The toll that he is owed for it would buy the bridge.", tags=("Protects", "Strikes one"), sex=1)
unit(4010, "nessa", "Nessa", HERO, R, WOOD, (0.95, 0.9, 1.05, 0.95), "Talks to seeds, and they are in no hurry to answer. Her garden begins wherever she sits down.", tags=("Heals", "Brings back"), sex=2)
unit(4020, "ivo", "Ivo", HERO, R, SHADE, (0.85, 1.1, 1.15, 0.85), "Nobody saw him come. He also left a note that he was never here.", crit=20, tags=("Strikes one", "Weakens"), sex=1)
unit(5010, "sylva", "Sylva", HERO, SR, WOOD, (0.92, 1.08, 1.08, 0.9), "An archer with very good ears and very little patience. She has counted everybody who crosses her forest.",
     crit=18, tags=("Strikes all", "Weakens"), sex=2, awakechange=5011, voice=VOICES["sylva"])
unit(5011, "sylva", "Sylva of the First Tree", HERO, SR, WOOD, (1.0, 1.18, 1.12, 0.98), "The oldest tree of the forest has told her its name. It took all summer.",
     crit=22, tags=("Strikes all", "Fast"), sex=2, beforechange=5010, Icon="sylva_1", bigicon="sylva_1", voice=VOICES["sylva"])
unit(5020, "faye", "Faye", HERO, SR, EMBER, (0.88, 1.1, 1.14, 0.85), "Steals only from people who have something, and gives back what bites.", crit=22, tags=("Strikes all", "Fast"), sex=2)
unit(6010, "lyra", "Lyra", HERO, SSR, MOON, (0.95, 1.12, 1.04, 0.92), "Was born when the moon stood in the well. When she sings, the water stands still to listen.",
     rates=(25, 20), tags=("Strikes all", "Helps"), sex=2, awakechange=6011)
unit(6011, "lyra", "Lyra, Voice of the Moon", HERO, SSR, MOON, (1.02, 1.2, 1.08, 1.0), "She knows the second verse now. It is about the tide, and the tide obeys.",
     rates=(32, 25), tags=("Strikes all", "Helps"), sex=2, beforechange=6010, Icon="lyra_1", bigicon="lyra_1")
unit(6020, "runa", "Runa", HERO, SSR, SHADE, (1.1, 1.08, 0.98, 0.95), "Asks politely before she drinks. So far everybody has said yes, eventually.", tags=("Strikes one", "Heals"), sex=2)
unit(7010, "kael", "Kael", HERO, UR, SHADE, (1.05, 1.15, 1.06, 1.0), "Somebody keeps his shadow in a jar. Without it, nothing holds the wolf.", crit=20, rates=(25, 20), tags=("Strikes one", "Strikes all"), sex=1, voice=VOICES["kael"])

# --- Helpers: they teach, and leave. Their skill class says what.
TEACHES, FEEDS, FEEDS_WELL = 2, 3, 4
for id, name, quality, teaches, words in ((3910, "Wandering teacher", SR, TEACHES, "Knows one trick of everybody's, and shows it once."), (3920, "Bowl of soup", N, FEEDS, "A goblin with a pot. Heroes grow by it."),
                                          (3930, "Whole supper", R, FEEDS_WELL, "A goblin with three pots, and bread.")):
    unit(id, "grik", name, HERO, quality, 0, (0.5, 0.5, 0.8, 0.5), words, specialHerotype=teaches)

# --- God beasts share heroes' columns; their parts have tables of their own.
unit(2010, "drake", "Ash", BEAST, SSR, EMBER, (1.0, 1.1, 1.0, 1.0), "A young drake who believes that he is the forge. The forge has given up arguing.", tags=("Strikes all",), by_stars=False, bodyHeight=300, HPbarOffsetX=105, pointoffsetx=-225, pointoffsety=-62)
unit(2020, "wolf", "Frostmane", BEAST, SSR, MOON, (1.0, 1.05, 1.05, 1.0), "Leads a pack that only she can see. It leaves footprints.", tags=("Strikes one", "Weakens"), by_stars=False, bodyHeight=300, HPbarOffsetX=105, pointoffsetx=-225, pointoffsety=-62)
unit(2030, "turtle", "Old Tide", BEAST, SSR, LAKE, (1.15, 0.9, 0.9, 1.15), "Older than the lake. He says that it used to be quieter.", tags=("Heals", "Brings back"), by_stars=False, bodyHeight=300, HPbarOffsetX=105, pointoffsetx=-225, pointoffsety=-62)

# --- Enemies, and who joins in the middle of a battle. Levels say how strong enemies are.
unit(9010, "grik", "Grik", ENEMY, N, SHADE, None, "A goblin. He only carries.", bodyHeight=145)
unit(9020, "morn", "Morn", ENEMY, R, SHADE, None, "He keeps. He no longer knows for whom.")
unit(9030, "vesh", "Vesh", ENEMY, SR, SHADE, None, "Puts a little light aside, for the time when there won't be any.", bodyScale=1.3)
unit(9031, "vesh", "Vesh without the hood", ENEMY, SSR, SHADE, None, "There is nobody in it.", animID="vesh_1", Icon="vesh_1", picID="vesh_1", bigicon="vesh_1", hugeunit=1, bodyScale=1.4, beforechange=9030, issummoned=1, pointoffsetx=-120, pointoffsety=-1)
unit(9110, "grik", "Grik's cousin", SUMMONED, N, SHADE, None, issummoned=1, bodyHeight=145, bodyScale=0.9)
unit(9210, "chest", "A chest", SUMMONED, N, SHADE, None, issummoned=1, bodyHeight=150, picID="grik", Icon="grik", bigicon="grik")
unit(9120, "wolf", "The wolf inside", SUMMONED, UR, SHADE, None, issummoned=1)
table("HeroData", heroMainlist=[{"id": 10000, "idgroup": 1000, "heroType": SUMMONED, "name": text(1000001, "Weather"), **columns_of(10000)}])  # weather acts as a unit without a picture

# --- Cards, pieces, experience, stars.
STARS_AT_BIRTH = {N: 1, R: 2, SR: 3, SSR: 4, UR: 5}
heroes = {id: row for id, row in units.items() if row["heroType"] == HERO}
for id, row in heroes.items():
    table("HeroData", heroCardlist=[{"id": 40000000 + id, "heroID": id, "bornStar": STARS_AT_BIRTH[row["colorQuality"]], "bornLv": 1, **{f"bornLvSkill_{slot}": 1 for slot in range(1, 5) if row.get(f"Skill_{slot}")}}])
table("HeroData", heroPiecelist=[{"id": 41000000 + id, "stackNum": 999, "needNum": 20 * (row["colorQuality"] - 1), "heroCardID": 40000000 + id}
                                 for id, row in heroes.items() if id % 10 == 0 and "specialHerotype" not in row])

for stars, highest in enumerate(LEVELS, 1):
    table("HeroData", heroStarlist=[{"id": stars, "lvLimit": highest, "strengthenSpend": 150 * stars, "volvedSpend": 2000 * stars ** 2 if stars < len(LEVELS) else 0}])
    for level in range(1, highest + 1):
        table("HeroData", heroExplist=[{
            "id": stars * 1000 + level, "starLevel": stars, "Level": level, "exp": (60 + 45 * level) * (stars + 1) if level < highest else 0,
            "MaterialExp": 50 * stars + 20 * level * stars, "specialMaterialExp": 400 * stars, "specialMaterialExpplus": 1200 * stars}])

# --- Who is there at the very beginning, and where in the team.
table("ConstantData", initialUnitsList=rows(
    "id unitID type enable inTeam heroStar level", *((number, id, units[id]["heroType"], 1, place, stars, level) for number, (id, place, stars, level) in enumerate((
        (1010, 1, 0, 1), (1020, 0, 0, 1), (2010, 2, 0, 1), (2020, 0, 0, 1), (3010, 6, 1, 10), (3010, 0, 1, 1), (3010, 0, 1, 1), (3020, 0, 1, 1), (4010, 4, 2, 1), (4020, 5, 2, 1), (5010, 3, 3, 1), (5020, 0, 3, 1), (6010, 0, 4, 1),
        (6020, 0, 4, 1)), 1))))

# What a hero will be at the very end, from D to S, by the places of the attributes on the screen: defence before speed.
LIMITS = ((2600, 3100, 3600, 4200), (330, 390, 440, 500), (270, 320, 370, 430), (90, 100, 106, 112), (11, 13, 18, 21), (40, 45, 51, 60), (20, 22, 28, 36), (20, 22, 25, 30))
for place, limits in enumerate(LIMITS, 1):
    for grade, (low, high) in enumerate(zip((0, *limits), (*(limit - 1 for limit in limits), 99999))):
        table("HeroData", heroPropertyClasslist=[{"id": place * 10 + grade, "propertyType": place, "grade": grade, "lowerLimit": low, "upperLimit": high}])
