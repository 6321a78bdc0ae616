"""Chapters, their levels, the levels of towers and instances, and who waits in them.

A level's id is tier x 10000 + chapter x 100 + number; the battles of the story are tier 0. Levels outside the chapters belong to
a group (300 + the instance's id) and have the ids group x 100 + number. Its waves go by the level's id.

Waves are written "grik grik / grik morn / vesh!": three of them, with a boss at the end. A number behind the waves makes them
stronger or weaker than the level's own strength.
"""
from heroes import strength
from items import GOLD  # noqa: F401  (the boxes come first)
from table import rows, table, tables, text

ENEMIES = {  # hero id, and their share of a hero's hit points, attack, speed and defence
    "grik": (9010, 0.55, 2.0, 0.95, 0.7), "morn": (9020, 0.8, 2.2, 0.85, 1.2), "vesh": (9030, 0.7, 2.3, 1.0, 0.9)}
BOSS = (2.0, 1.6, 1.3, 1.1)  # what makes a boss of them
BARS = 3


known = set()


def enemy(name, level, factor=1.0):
    """The columns of one place in a wave: who, and how strong. "!" makes a boss."""
    boss, name = name.endswith("!"), name.rstrip("!")
    hero, *shares = ENEMIES[name]
    percent = round(factor * 20) * 5
    id = (hero // 10 - 900) * 1000000 + level * 10000 + percent * 10 + boss
    if id not in known:
        known.add(id)
        hp, attack, speed, defence = (base * share * (more if boss else 1) for base, share, more in zip(strength(level), shares, BOSS))
        table("LevelData", enemyPropertyList=[{
            "id": id, "level": level, "star": min(6, 1 + level // 10), "enemyType": int(boss), "bosshpbar": BARS if boss else 1, "HP": round(hp * percent / 100), "ATK": round(attack * percent / 100),
            "SPEED": round(speed), "DEF": round(defence), "CRIRATE": 5, "CriDamage": 50, "ExceptionRate": 10 + level // 2, "ExceptionResist": 20 if boss else 5}])
    return hero, id


PLACES = {1: (4,), 2: (3, 5), 3: (3, 4, 5), 4: (3, 4, 5, 6), 5: (1, 3, 4, 5, 6)}  # 1 stands back and never walks


def waves(group, words, level, factor=1.0):
    for number, wave in enumerate(words.split("/"), 1):
        row, names = {"id": group * 10 + number, "battleGroup": group}, wave.split()
        places = PLACES[len(names)]
        if any(name.endswith("!") for name in names):  # a boss in the middle
            names.sort(key=lambda name: name.endswith("!"), reverse=True)
            places = (4, 3, 5, 6)[:len(names)]
        for place, name in zip(places, names):
            row[f"hero_{place}"], row[f"property_{place}"] = enemy(name, level, factor)
        table("LevelData", levelBattleList=[row])


# What earns a star: the condition's number, its value, and how players read it.
STARS = {"win": (1, [], "STAR_WIN", "Win the battle"), "nobody falls": (4, [], "STAR_NOBODY", "Nobody falls"), "one may fall": (3, [1], "STAR_ONE", "At most one hero falls"),
         "healthy": (2, [60], "STAR_HEALTHY", "Keep 60 % of the hit points"), "three": (7, [3], "STAR_THREE", "Win with three heroes"), "boss only": (18, [], "STAR_BOSS", "Beat nobody but the boss"),
         "no healing": (16, [], "STAR_NO_HEALING", "Win without healing"), "finale": (20, [3], "STAR_FINALE", "End it with a third skill")}
for _, _, key, words in STARS.values():
    text(key, words)
for number, words in enumerate(("Heroes with more levels hit harder: give them experience.", "Tap an enemy to see what it is up to.", "Save skill points for the moment when all enemies stand close together.",
                                "A healer in the team often makes the difference.", "Equipment is quickly made stronger at the forge.")):
    text(5900001 + number, words)

OLD_TIDE = 60000012  # the box that a god beast comes out of
BOX = {"first": 60000001, "drop": 60000002, "boss": 60000003, "pass": 60000004, "stars": 60000005}  # what levels give, by the drop boxes' ids


def level(id, group, name, words, at, *, tier=0, chapter=0, after=0, next=0, player=1, stars=("win", "one may fall", "nobody falls"), factor=1.0, boss=False, stamina=6, **columns):
    """`at` is the level of its enemies, `after` what must be won before, `player` the level that the player needs."""
    waves(id, words, at, factor)
    boss = "!" in words
    row = {
        "id": id, "groupId": group, "chapter": 5000001 + chapter * 10 if chapter else 0, "Name": text(5100000 + id, name), "icon": f"level_{3 if boss else 2 if 'morn' in words else 1}", "whetherBoss": int(boss and not next), "gameplayType": int(chapter > 0), "difficultyType": tier,
        "lvLimit": player, "Unlock": after, "scenecheckmod": int(after > 0), "nextlevel": next, "frequency": -1, "physical": stamina, "raisephysical": stamina * 2, "background": 2 if boss else 1,
        "expLeader": 60 + 30 * at, "expHero": 120 + 50 * at, "expGodBeast": 10 + 4 * at, "expGodBeastpool": 5 + at, "goldDrop": [200 + 40 * at, 260 + 55 * at], "firsDrop": BOX["first"],
        "dropId": BOX["boss" if boss else "drop"], "battleGroup": id, "battleMusic": "BGM_battle", "bossMusic": "BGM_battle", "victoryMusic": "BGM_win", "failMusic": "BGM_fail", "resultTips": [5900001, 5900005],
        "whetherstatistics": 1, "loadingpic": [1], "loadingtips": [1, 2], "specialposition": 2001 if boss else 0, "positioneffect": [words.count("/") + 1] if boss else []}
    row |= {f"raise{name}": row[name] * 2 for name in ("expLeader", "expHero", "expGodBeast", "expGodBeastpool")} | {"raisegoldDrop": [2 * gold for gold in row["goldDrop"]]}
    for number, star in enumerate(stars, 1):
        row[f"require{number}"], row[f"parameter{number}"], row[f"des{number}"], _ = STARS[star]
    row |= columns
    table("LevelData", levelInfoList=[row | {"raisedropId": row["dropId"]}])
    return id


def suit_box(chapter, part):
    """What the first victory over a level brings besides the usual: a piece of the chapter's suit, better in each chapter."""
    id, piece = 60010000 + chapter * 100 + part, 50000000 + ((2 - chapter % 2) * 10 + part) * 100 + (chapter + 1) * 11
    row = next(row for row in tables["DropData"]["dropBoxlist"] if row["id"] == BOX["first"])
    table("DropData", dropBoxlist=[row | {"id": id, "showItem3": piece, "showNum3": 1}])
    chapters[chapter]["dropsuitshow"].append(piece)
    return id


def row_of(chapter, tier, after, player, *levels):
    """Levels that follow each other; the last one leads nowhere. Gives its id."""
    for number, (name, words, at, *more) in enumerate(levels, 1):
        id, more = tier * 10000 + chapter * 100 + number, dict(more[0]) if more else {}
        if tier == 1 and number <= 6:  # whoever wins the map's first six levels wears a whole suit
            more.setdefault("firsDrop", suit_box(chapter, number))
        after = level(id, chapter, name, words, at, tier=tier, chapter=chapter, after=after, next=id + 1 if number < len(levels) else 0, player=player(number), **more)
    if tier:
        # As many stars as there are levels open the first box, all of them the last. Only the next level's own box shows itself.
        count, boxes = len(levels), [tier * 10000 + chapter * 100 + number for number, (*_, more) in enumerate(levels, 1) if isinstance(more, dict) and "passbox" in more]
        table("LevelData", chapterStarList=[{"id": chapter * 10 + tier, "groupId": chapter, "difficultyType": tier, **{f"star{box}": count * box for box in (1, 2, 3)}, **{f"reward{box}": BOX["stars"] for box in (1, 2, 3)}}])
        chapters[chapter].setdefault("noshowbox", []).extend(boxes[1:])
    return after


chapters = {}  # their rows


def chapter(number, name, words, picture, unlock_story, unlock_level=0, dialog=0, tiers=1):
    chapters[number] = {
        "id": number, "chapterNum": text(5000000 + number * 10, f"Chapter {number}"), "chapterName": text(5000001 + number * 10, name), "chapterDescribe": text(5000002 + number * 10, words),
        "icon": f"ui://StoryMainWindow/{picture}", "picture": picture, "unlockLevel": unlock_level, "levelwindow": f"ChapterMap{number}", "story": dialog, "unlockStory": unlock_story, "dropsuitshow": [], "dropitemshow": [15000000, 42000011],
        "boxshowType": [2] * tiers, "boxshowdes1": [text(5000009, 'Win "{0}" to open it.')] * tiers, "boxshowdes2": [-1] * tiers}
    table("LevelData", chapterList=[chapters[number]])


# --- Chapter 1: the lights go out. New players win its first battles without a thought, and the last one with some. All three together
# bring them to level 3, where chapter 2 begins.
chapter(1, "The lake at night", "Lights between the trees, and nobody who lit them.", "chapter_1", 0, tiers=2)
shore = row_of(1, 0, 0, lambda n: 1,
               ("The empty boat", "grik grik", 1, {"factor": 0.9, "stamina": 3, "expLeader": 170}),
               ("Jars of light", "grik grik / grik grik grik", 1, {"factor": 1.0, "stamina": 4}),
               ("What stood in the reeds", "grik grik grik / grik grik morn / vesh! grik grik", 2, {"factor": 1.1, "expLeader": 150, "stars": ("win", "one may fall", "finale")}))
banks = row_of(1, 1, shore, lambda n: (n + 1) // 2,
               ("The bridge", "grik grik / grik grik", 2),
               ("Footprints", "grik grik / grik grik grik", 3),
               ("The old mill", "grik grik grik / morn", 3, {"passbox": BOX["pass"], "stars": ("win", "nobody falls", "healthy")}),
               ("A light in the reeds", "grik morn / grik grik grik", 4, {"sceneEvents": 3}),
               ("The ferryman", "grik grik grik / morn grik / grik grik grik grik", 5),
               ("Rain on the water", "morn morn / grik grik grik grik", 6, {"sceneEvents": 1, "stars": ("win", "no healing", "three")}),
               ("The shore", "grik grik grik / morn morn / vesh! grik grik", 6, {"passbox": BOX["pass"], "is7stage": 1, "stamina": 10, "stars": ("win", "nobody falls", "finale")}))
row_of(1, 2, banks, lambda n: 8 + n // 2,
       ("The bridge, at midnight", "grik grik grik / morn grik grik", 12),
       ("Deeper footprints", "morn grik grik / morn morn", 13),
       ("The mill turns by itself", "grik grik grik grik / morn morn grik", 14, {"wintype": 2, "winparameter": 24, "passbox": BOX["pass"]}),
       ("Too many lights", "vesh grik / vesh morn grik", 15, {"sceneEvents": 3}),
       ("The ferryman's brother", "morn morn / morn morn morn", 16, {"stars": ("win", "healthy", "no healing")}),
       ("A night of rain", "vesh morn / vesh vesh grik grik", 17, {"sceneEvents": 2}),
       ("The shore, again", "grik grik grik / morn vesh / morn! grik vesh", 18, {"wintype": 1, "is7stage": 1, "stamina": 10, "passbox": BOX["pass"], "stars": ("win", "boss only", "finale")}))

# --- Chapter 2: the trail leads under the trees, to a gate that still glows.
chapter(2, "The silver forest", "The trail leads under the trees.", "chapter_2", 1011, dialog=2002)
gate = row_of(2, 0, 0, lambda n: 2 + n,
              ("Trees that step aside", "grik grik / grik morn", 5, {"nogodbeast": 1}),
              ("The man without a shadow", "morn grik / vesh morn", 6, {"storyhero": 7010, "storyheroposition": 6, "storyheroproperty": 7010, "sceneEvents": 3}),
              ("The keeper of the gate", "morn grik / morn morn / morn! grik vesh", 8, {"factor": 1.35, "stars": ("win", "one may fall", "healthy")}))
row_of(2, 1, gate, lambda n: 5 + n // 2,
       ("Edge of the wood", "grik grik grik / grik morn", 8),
       ("Whispering pines", "vesh grik grik / morn grik", 9),
       ("The clearing", "grik grik grik grik / morn vesh", 9, {"passbox": BOX["pass"], "sceneEvents": 2}),
       ("Roots and stones", "morn morn / morn grik vesh", 10),
       ("The silver gate", "vesh vesh / morn morn grik", 11, {"stars": ("win", "no healing", "healthy")}),
       ("Behind the gate", "morn vesh grik / vesh vesh grik grik", 12, {"sceneEvents": 3}),
       ("The keeper", "morn grik grik / vesh morn / morn! vesh vesh", 13, {"passbox": BOX["pass"], "is7stage": 1, "stamina": 10, "firsDrop": OLD_TIDE}))
table("LevelData", enemyPropertyList=rows("id level star enemyType HP ATK SPEED DEF CRIRATE CriDamage ExceptionRate ExceptionResist", (7010, 12, 3, 0, 2100, 260, 110, 180, 20, 60, 30, 20)))  # Kael, as a guest

# --- Chapter 3 begins.
chapter(3, "The camp in the woods", "A fire, a fox, and a smith who can't sleep.", "chapter_3", 1110, dialog=2003)
row_of(3, 0, 0, lambda n: 6, ("Guests at the fire", "grik vesh / grik grik morn / vesh! morn grik", 12, {"factor": 0.75}))
row_of(3, 1, 301, lambda n: 10 + n, ("Cold ashes", "morn vesh grik / vesh vesh morn", 15))

# --- Players against players: only a scene and its music.
table("LevelData", levelInfoList=[{"id": 900001, "Name": text(6000001, "The arena"), "icon": "level_1", "background": 900001, "battleMusic": "BGM_battle", "bossMusic": "BGM_battle", "victoryMusic": "BGM_win", "failMusic": "BGM_fail",
                                   "frequency": -1, "loadingpic": [1], "loadingtips": [1, 2]}])


# --- Outside the chapters. A plain rule: they grow stronger from one to the next.
HIGHEST = 20  # player's level


def instance(id, names, words, first, step=4, *, rooms=(), drops=(), portraits=False, **columns):
    """Only battles of the chapters earn stars. `rooms` are those for teams, if players can come together (rooms.py). `drops` are boxes,
    where each level has another. `portraits`: icons are enemies' faces."""
    group, after = 300 + id, 0
    for number, name in enumerate(names, 1):
        wave, more = words[(number - 1) % len(words)], dict(roomid=rooms[number - 1]) if rooms else {}
        if drops:
            more["dropId"] = drops[number - 1]
        if portraits:
            more["icon"] = next(face for face in ("vesh", "morn", "grik") if face in wave)
        after = level(group * 100 + number, group, name, wave, first + step * (number - 1), after=after, **{"stars": (), "player": min(HIGHEST, max(1, first + step * (number - 1) - 3))} | columns | more)


instance(71, ("The warlock's hall", "The hall by night"), ("vesh morn grik / vesh! morn morn",), 12, 8, rooms=(7101, 7102), player=10, stamina=12)
