"""Skills of heroes, leaders, god beasts, enemies and weathers, and the leaders' talents.

What the operations mean stands in Scripts/BattleLib/Effects.lua. A line of a skill says whom it acts on, what happens with every
blow, "| " what with the last one, "| " and what at the end of the turn; buffs go by their names.

In descriptions, square brackets hold what grows with the levels: "[100/115/130 %] attack" reads "100 % attack" at level 1, and
{0} in an operation is the first bracket's number at that level.

Texts have ids made of the skill's own: group 50101 has its description at 50101011, what level 2 brings at 50101021; beside
them its name at 50101000, and the battle's shorter tip of level 2 at 50101022.
"""
import json
import re
import sys
from pathlib import Path

from buffs import buffs
from table import constant, rows, table, text

sys.path.append(str(Path(__file__).parent.parent / "art"))
from units import pictures as unit_files  # noqa: E402

LEVELS = 3
NAME_TIME = 0.8
constant("battle_showtime_for_name", NAME_TIME, "seconds that a skill's name shows before it begins")

UNITS = {1010: "mira", 1020: "toren", 1030: "orin", 2010: "drake", 2020: "wolf", 2030: "turtle", 3010: "brom", 3020: "dain", 4010: "nessa", 4020: "ivo",
         5010: "sylva", 5020: "faye", 6010: "lyra", 6020: "runa", 7010: "kael", 9010: "grik", 9020: "morn", 9030: "vesh", 9110: "grik", 9120: "wolf", 10000: "weather"}
SEQUENCES = {Path(path).stem: json.loads(words)["tracks"] for path, words in unit_files() if "/Skill_" in path}

# army and rule; a number behind the words says how many
WHOM = {"target": (1, 0), "enemies": (1, 1), "enemies by chance": (1, 5), "weakest enemy": (1, 4), "friend": (2, 0), "friends": (2, 1), "self": (2, 2),
        "other friends": (2, 3), "weakest friend": (2, 4), "fallen friends": (2, 6), "everybody": (3, 1), "anybody": (3, 5)}
CHOOSE = {"enemy": 1, "friend": 2, "fallen": 3, "self": 4, "other hero": 5, "other": 6, "hero": 7}
TAGS = {"damage": 1, "many": 2, "harm": 3, "help": 4, "heal": 5, "rescue": 6, "free": 7}
for word, number in TAGS.items():
    text(6030000 + number, {"damage": "Damage", "many": "Whole side", "harm": "Weakens", "help": "Strengthens", "heal": "Heals", "rescue": "Rescue", "free": "Passive"}[word])

groups = {}  # group: 0 active, 1 passive, as heroes' rows name them


def unit_of(group):
    """The figure; later forms of a hero share it."""
    return UNITS.get(group // 10) or UNITS.get(group // 100 * 10)


def at_level(words, level):
    """The text of one level, and its numbers."""
    values = []

    def pick(match):
        numbers, unit = re.fullmatch(r"([-\d/]+)(.*)", match[1]).groups()
        values.append(numbers.split("/")[min(level, len(numbers.split("/"))) - 1])
        return values[-1] + unit

    return re.sub(r"\[(.*?)\]", pick, words), values


def operations(words, values):
    """Fills in a level's numbers, and the ids of buffs that go by name."""
    words = words.strip().format(*values)
    return re.sub(r"\b(buff|unbuff|nobuff):([A-Z][^,;]*)", lambda match: f"{match[1]}:{buffs[match[2]]}", words)


def texts_of(group, name, words, level):
    """Ids of name, description and battle tip; the line of a level says only what it changes."""
    number = group * 10
    now, values = at_level(words, level)
    if level > 1:
        grown = [at_level(f"[{part}]", level)[0] for part in re.findall(r"\[(.*?)\]", words)]
        text(number * 100 + level * 10 + 1, f"Now {' and '.join(grown)}." if grown else "Ready one turn earlier.")
    return text(number * 100, name), text(number * 100 + 11, at_level(words, 1)[0]), text(number * 100 + level * 10 + 2, now), values


def catalog(group, tags, grows):
    """Gives the highest level."""
    highest = LEVELS if grows else 1
    columns = {f"tag{i + 1}": 6030000 + TAGS[tag] for i, tag in enumerate(tags)}
    table("SkillData", skillCatalogList=[{"id": group, "maxLevel": highest, **columns, **{f"showtype{i + 1}": TAGS[tag] for i, tag in enumerate(tags)}}])
    return highest


def seconds_of(action, blows):
    """How long its sequence takes; every further blow goes back a little."""
    clips = [clip for track in SEQUENCES.get(action, []) for clip in track["clips"]]
    back = [clip["start"] - clip["goBackToTime"] for clip in clips if clip["kind"] == "GoBackTimeline"]
    return max([clip["start"] + clip["duration"] for clip in clips] or [1.5]) + sum(back) * (blows - 1)


def skill(group, name, icon, words, *does, choose="enemy", sp=0, rest=0, first=0, blows=1, kind=1, movie=0.0, pop=False, tags=("damage",), second=None,
          ai=None, aim=(0,), needs=None, hp=0, boom=None, step=0, heedless=False):
    """An active skill. `rest` turns of cool-down, `first` at the start of a battle; `second` = (condition, value): the form of the
    second line. `ai` = (condition, value), `aim` = targets on automatic; `boom` = (buff, skill group) that it sets off."""
    unit = unit_of(group)
    pose = "help" if choose != "enemy" and unit != "weather" else f"skill0{min(group % 10, 3)}"
    if group // 10000 == 2:  # god beasts enter in a way of their own
        pose = f"god0{group % 10}"
    if unit != "weather" and f"Skill_{unit}_{pose}" not in SEQUENCES:
        pose = "skill02" if pose == "skill03" else "skill01"
    action = f"Skill_{unit}_{pose}" if unit else ""  # items are used by whoever carries them
    groups[group] = 0
    grows = "[" in words
    for level in range(1, catalog(group, tags, grows or rest > 2) + 1):
        name_id, long, short, values = texts_of(group, name, words, level)
        seconds = seconds_of(action + ("_1" if second else ""), blows)
        closeup = sum(clip["duration"] for track in SEQUENCES.get(action, []) for clip in track["clips"] if clip["kind"] == "PlayMovie")
        row = {"id": group * 100 + level, "skillType": kind, "skillName": name_id, "skillGroups": group, "skillDes": long, "battlefieldSkillDes": short,
               "actionName": action, "iconName": icon, "initialCooldown": first, "coolDown": rest if grows else max(0, rest - level + 1), "gainSp": sp,
               "chooseLogic": CHOOSE[choose], "animTargetPoint": 1 if tags[-1] == "many" else 0, "hpState": hp, "AtkLogicParams_1": str(blows),
               "skillTime": round(1000 * (seconds + (NAME_TIME if pop or kind == 3 else 0) + movie)) + 150, "extraTime": round(1000 * seconds) + 150,
               "animTime": round(1000 * (movie + closeup))}
        if pop or kind == 3:
            row["skillPop"] = name_id
        if second:
            row |= {"AtkLogic": "branch", "AtkLogicParams_2": second[0], "AtkLogicParams_3": str(second[1])}
        if ai:
            row |= {"aiskillcondition": ai[0], "aiskillcondition_param": [str(buffs.get(ai[1], ai[1]))]}
        for suffix, rule in zip(("", "_2"), aim):
            rule, value = rule if isinstance(rule, tuple) else (rule, None)
            row["aiskilltarget" + suffix] = rule
            if value is not None:
                row["aiskilltarget_param" + suffix] = [str(buffs.get(value, value))]
        if heedless:
            row["focus"] = 1
        if needs:
            row |= {"skillcondition": 3, "skillcondition_param": [str(buffs[needs[0]]), str(needs[1])]}
        if boom:
            row |= {"boomID_1": buffs[boom[0]], "boomSkillID_1": boom[1] * 100 + 1}
        row |= effects(does, values)
        table("SkillData", skillList=[row])


def effects(does, values):
    columns = {}
    for number, line in enumerate(does, 1):
        whom, _, work = line.partition(": ")
        whom, count = re.fullmatch(r"(.*?)(?: (\d))?", whom).groups()
        columns[f"selectArmy_{number}"], columns[f"selectLogic_{number}"] = WHOM[whom]
        if count:
            columns[f"selectParams_{number}"] = [count]
        for moment, part in enumerate(work.split("|"), 1):
            if part.strip():
                columns[f"effectOps_{number}_{moment}"] = operations(part, values)
    return columns


def passive(group, name, icon, words, when, *does, given=(), rest=0, first=0, often=1, pop=False, action="", alive=True, tags=("free",), alone=False):
    """A passive skill: `when` something happens and all that is `given` holds, "WHOM operation:values". `alone`: its levels aren't listed, so each says all."""
    groups[group] = 1
    for level in range(1, catalog(group, tags, "[" in words) + 1):
        name_id, long, short, values = texts_of(group, name, words, level)
        row = {"id": group * 100 + level, "remark": name, "iconName": icon, "skillName": name_id, "skillDes": short if alone else long, "battlefieldSkillDes": short, "coolDown": rest,
               "initialCooldown": first, "when": when, "effectCount": int(str(often).format(*values)), "mustAlive": int(alive), "passiveskilltype": 1}
        if pop:
            row |= {"skillPop": name_id, "skilltime": 700}
        if action:
            row |= {"actionname": f"Skill_{unit_of(group)}_{action}", "skilltime": round(1000 * seconds_of(f"Skill_{unit_of(group)}_{action}", 1))}
        for number, line in enumerate(does, 1):
            whom, work = line.split(" ", 1)
            operation, _, parameters = operations(work, values).partition(":")
            suffix = f"_{number}" if number > 1 else ""
            row["effectLogic" + suffix], row["effectParams" + suffix] = operation, [whom] + (parameters.split(",") if parameters else [])
        for number, (condition, value) in enumerate(given, 1):
            row |= {f"preconditions_{number}": condition, f"precondParams_{number}": [str(buffs.get(value, value)).format(*values)]}
        table("PassiveSkillData", skillList=[row])


def columns_of(hero):
    """The skills of a hero's row. A later form has those of the first one, but for its own; slot 5 is never shown."""
    own = {group % 10: group for form in (hero // 10 * 10, hero) for group in groups if group // 10 == form}
    columns = {"aiskillpriority": [3, 4, 2, 1]} | ({"HiddenSkill": [own[5] * 100 + 1]} if 5 in own else {})
    for slot in range(1, 5):
        if slot in own:
            columns |= {f"Skill_{slot}": own[slot], f"SkillType_{slot}": groups[own[slot]]}
    return columns


# --- Leaders. The fifth skill stands in for the first: a node of their weapon opens it.
skill(10101, "First light", "slash", "One clean cut for [100/112/125 %] attack.", "target: damage:{0}", sp=1)
skill(10102, "To me!", "banner", "The whole team takes heart: attack rises, and bad dreams go.", "friends: | buff:Courage;dispel:bad,1", choose="self", sp=-1, rest=3, pop=True, tags=("help", "many"))
skill(10103, "Sunrise over the lake", "sunrise", "Light falls on all enemies for [150/170/190 %] attack. Whoever burns already burns longer.", "enemies: damage:{0} | buff:Burning,60", sp=-3, rest=3, first=1, kind=3, tags=("damage", "many"), ai=(4, 2))
skill(10104, "Not today", "heal", "Heals a friend by [110/125/140 %] attack and gives a shell of light.", "friend: heal:{0} | buff:Shell of light", choose="friend", sp=-1, rest=2, tags=("heal", "help"), ai=(1, 70))
skill(10111, "Second light", "slash", "Two quick cuts for [120/135/150 %] attack together; the second one cracks armour.", "target: damage:{0} | buff:Cracked armour,50", sp=1, blows=2, tags=("damage", "harm"))

skill(10201, "Ember edge", "blaze", "A glowing blade for [100/112/125 %] attack. Sometimes the coat catches fire.", "target: damage:{0} | buff:Burning,30", sp=1)
skill(10202, "Stand behind me", "guard", "Takes all blows meant for a friend until the friend's next turn has passed.", "friend: | buff:Behind the shield", "self: | buff:Shell of light", choose="other hero", sp=-1, rest=2, tags=("rescue", "help"), ai=(1, 40))
skill(10203, "Red comet", "meteor", "Leaps into the middle of them: [260/290/320 %] attack for one enemy, a burn for the others.", "target: damage:{0}", "enemies: | buff:Burning,50", sp=-3, rest=3, first=1, kind=3, tags=("damage", "many"), aim=(5, 0))
skill(10204, "Deep breath", "breath", "Holds the breath: the next blow is half as strong again.", "self: | buff:Held breath;sp:1", choose="self", rest=2, tags=("help",))
skill(10211, "The old scar", "blaze", "[100/112/125 %] attack; below half of the hit points [140/155/170 %].", "target: damage:{0}", "target: damage:{1}", sp=1, second=("hpbelow", 50))

skill(10301, "Star spark", "thunder", "A small star for [95/107/120 %] attack.", "target: damage:{0}", sp=1)
skill(10302, "Sand in the wheels", "wave", "All enemies fall back on the turn bar by [15/20/25 %] and may grow slow.", "enemies: | push:-{0};buff:Slow,60", sp=-1, rest=3, tags=("harm", "many"))
skill(10303, "Where stars fall", "starfall", "Stars strike three enemies for [170/190/210 %] attack; nobody knows which.", "enemies by chance 3: damage:{0} | buff:Stunned,25", sp=-3, rest=3, first=1, kind=3, blows=3, tags=("damage", "many"))
skill(10304, "A borrowed hour", "hourglass", "A friend's skills are ready one turn earlier, and the friend moves up by [20/30/40 %].", "friend: | cooldown:-1;push:{0}", choose="other", sp=-1, rest=2, tags=("help",))
skill(10311, "Hush", "night", "[90/102/115 %] attack, and now and then the enemy forgets what it was about to say.", "target: damage:{0} | buff:Hushed,35", sp=1, tags=("damage", "harm"))

# --- Heroes.
skill(30101, "Hammer", "smash", "A hammer, a head: [105/118/130 %] attack.", "target: damage:{0}", sp=1)
skill(30102, "Strike the ground", "quake", "All enemies shake for [55/65/75 %] attack and may see stars.", "enemies: damage:{0} | buff:Stunned,25", sp=-2, rest=3, tags=("damage", "many"), ai=(4, 3))
passive(30104, "Thick head", "thorns", "Below half of the hit points Brom heals [4/5/6 %] of them as his turn begins.", "turnstart", "self restore:{0}", given=(("hpbelow", 50),), tags=("free", "heal"))

skill(30201, "Spear tip", "spear", "A long arm: [100/112/125 %] attack.", "target: damage:{0}", sp=1)
skill(30202, "Hold the pass", "guard", "Stands beside a friend and takes half of the damage.", "friend: | buff:Side by side", choose="other hero", sp=-1, rest=2, tags=("rescue", "help"), ai=(1, 60))
skill(30203, "Answer", "answer", "Needs two blows to remember. Pays them back with [280/310/340 %] attack.", "target: damage:{0} | push:-20", "self: | unbuff:Payback", needs=("Payback", 2), pop=True)
passive(30204, "Long memory", "thorns", "Remembers every blow it takes, [1/2/3] a round at most.", "hit", "self buff:Payback", often="{0}", tags=("free", "help"))

skill(40101, "Petal cut", "petals", "Petals with sharp edges: [85/95/105 %] attack.", "target: damage:{0}", sp=1)
skill(40102, "Open, bud", "bud", "Heals a friend by [120/135/150 %] attack; what grows there goes on healing.", "friend: heal:{0} | buff:Regrowth", choose="friend", sp=-1, rest=1, tags=("heal",), ai=(1, 75))
skill(40103, "Spring comes back", "blessing", "A fallen friend stands up with [40/50/60 %] of the hit points.", "friend: | | revive:{0}", choose="fallen", sp=-2, rest=4, pop=True, tags=("rescue", "heal"), ai=(5, 0))
passive(40104, "A good word", "heart", "Whoever is struck and weak gets [25/30/35 %] attack back, once a round.", "friendhit", "target heal:{0}", given=(("target hpbelow", 40),), tags=("free", "heal"))

skill(40201, "Out of the dark", "thrust", "[100/112/125 %] attack, [150/165/180 %] on somebody weak.", "target: damage:{0}", "target: damage:{1}", sp=1, second=("target hpbelow", 40))
skill(40202, "Bitter leaf", "venom", "[90/100/110 %] attack. The poison makes arms and legs numb.", "target: damage:{0} | buff:Numb,60", sp=-1, rest=2, tags=("damage", "harm"), aim=((3, "Numb"),))
skill(40203, "Nobody saw me", "mask", "Steps aside: the team's next skills cost nothing.", "self: | buff:Moonlit path;push:50", choose="self", sp=-1, rest=4, tags=("help",))
passive(40204, "Light fingers", "pouch", "Takes [1/1/2] skill point from whoever it beats.", "kill", "self sp:{0}", tags=("free", "help"))

skill(50101, "Silver arrow", "arrow", "An arrow between the leaves for [100/112/125 %] attack.", "target: damage:{0}", sp=1)
skill(50102, "Rain of arrows", "volley", "Three volleys on all enemies, [80/92/105 %] attack together.", "enemies: damage:{0}", sp=-2, rest=2, blows=3, tags=("damage", "many"), ai=(4, 2))
skill(50103, "Roots, hold them", "roots", "[130/145/160 %] attack, and roots that slow the enemy. Burning roots burst.", "target: damage:{0} | buff:Slow,80,2", sp=-1, rest=2, tags=("damage", "harm"), boom=("Burning", 50101), aim=(1,))
passive(50114, "The tree remembers", "tree", "The awakened Sylva begins every battle with tailwind for all; their speed rises.", "battlestart", "friends buff:Tailwind", pop=True, tags=("free", "help"))

skill(50201, "Two knives", "knives", "Two cuts, [105/118/130 %] attack together.", "target: damage:{0}", sp=1, blows=2)
skill(50202, "Fox fire", "fireball", "Little flames dance over all enemies: [70/80/90 %] attack and some burns.", "enemies: damage:{0} | buff:Burning,45", sp=-2, rest=3, tags=("damage", "many"))
skill(50203, "Catch me", "haste", "Only above half of the hit points: [200/225/250 %] attack, and Faye is soon back.", "target: damage:{0}", "self: | push:40", sp=-1, rest=2, hp=-50)
passive(50204, "Nine lives, or three", "lives", "The first time Faye falls, she stands up again with [20/30/40 %].", "death", "self revive:{0}", rest=99, alive=False, tags=("free", "rescue"))

skill(60101, "Moon needle", "needle", "A needle of cold light for [100/112/125 %] attack.", "target: damage:{0}", sp=1)
skill(60102, "Ice on the lake", "frost", "All enemies: [75/85/95 %] attack. Whoever stands in the water may freeze.", "enemies: damage:{0} | buff:Frozen,30", sp=-2, rest=3, tags=("damage", "many"), ai=(4, 2))
skill(60103, "The moon stands still", "night", "[210/235/260 %] attack for one enemy; all friends may go sooner.", "target: damage:{0}", "friends: | push:15", sp=-3, rest=3, first=1, kind=3, tags=("damage", "help"))
skill(60112, "Ice under the moon", "frost", "All enemies: [100/112/125 %] attack. Whoever stands in the water will freeze, more likely than not.", "enemies: damage:{0} | buff:Frozen,55", sp=-2, rest=3, tags=("damage", "many"), ai=(4, 2))
passive(60104, "Full moon", "fullmoon", "As long as Lyra is there, the team holds two more skill points.", "battlestart", "self buff:Full moon", tags=("free", "help"))

skill(60201, "Thorn of dusk", "thorn", "[105/118/130 %] attack, and the wound stays black.", "target: damage:{0} | buff:Black wound,40", sp=1, tags=("damage", "harm"))
skill(60202, "Drink the light", "drain", "[140/155/170 %] attack; half of it heals Runa.", "target: damage:{0}", "self: | heal:70", sp=-1, rest=2, tags=("damage", "heal"))
skill(60203, "Red moon", "redmoon", "Only below a third of the hit points: [230/255/280 %] attack for all enemies.", "enemies: damage:{0} | buff:Forgetful,50", sp=-3, rest=3, hp=34, kind=3, tags=("damage", "many"))
passive(60205, "Moonrise", "moonrise", "Runa brings a gauge of her own.", "battlestart", "self buff:Blood moon")
passive(60204, "Blood moon", "drops", "Every blow that Runa takes fills a gauge; her team gains [5/7/9] energy with it.", "hit", "self charge:25", "self energy:{0}", often=3, tags=("free", "help"))

skill(70101, "Shard of night", "shard", "[110/123/135 %] attack.", "target: damage:{0}", sp=1)
skill(70102, "Seven shadows", "curse", "Seven shadows strike whom they like, [230/255/280 %] attack in all.", "enemies by chance 4: damage:{0} | buff:Bewildered,25", sp=-2, rest=2, blows=4, tags=("damage", "many"))
skill(70103, "The wolf inside", "fear", "Kael becomes the wolf that he fears to be.", "self: | | transform:9120", choose="self", sp=-2, rest=5, pop=True, tags=("help",), ai=(6, 4))
passive(70104, "Never alone", "twins", "Whoever strikes Kael gets an answer, with a chance of [30/40/50 %].", "hit", "target attack:7010101", given=(("chance", "{0}"),), tags=("free", "damage"))

# --- God beasts: one skill for each core, and one that is always at work. They choose for themselves.
skill(20101, "Breath of the forge", "blaze", "Fire over all enemies: [180/205/230 %] attack.", "enemies: damage:{0} | buff:Burning,70", tags=("damage", "many"), pop=True)
skill(20102, "Wings over you", "wings", "A storm lifts all enemies for [120/140/160 %] attack and makes friends faster.", "enemies: damage:{0}", "friends: | buff:Tailwind", tags=("damage", "many"), pop=True)
skill(20103, "Molten heart", "embers", "One enemy: [330/370/410 %] attack.", "target: damage:{0} | buff:Cracked armour,100,2", pop=True, aim=(5, 1))
passive(20105, "Warm ashes", "breath", "Heals a little whenever an enemy falls.", "enemydeath", "self restore:5", tags=("free", "heal"))
skill(20201, "The pack hunts", "fangs", "Three bites for the weakest, [260/290/320 %] attack.", "weakest enemy: damage:{0}", blows=3, pop=True)
skill(20202, "Howl", "howl", "All enemies lose heart and forget their tricks; friends take courage.", "enemies: | buff:Forgetful,80;push:-20", "friends: | buff:Courage", tags=("harm", "many"), pop=True)
skill(20203, "White night", "frost", "Snow over all enemies: [130/150/170 %] attack. Some freeze.", "enemies: damage:{0} | buff:Frozen,40", tags=("damage", "many"), pop=True)
passive(20205, "Frost in the fur", "needle", "Whoever strikes Frostmane gets slow.", "hit", "target buff:Slow", tags=("free", "harm"))
skill(20301, "The old shell", "shell", "A shell of light for everybody, and [60/80/100 %] attack of healing.", "friends: heal:{0} | buff:Shell of light", choose="friend", tags=("heal", "many"), pop=True)
skill(20302, "Tide", "wave", "A wave for all enemies: [140/160/180 %] attack. All get wet, some end in a bubble.", "enemies: damage:{0} | buff:Wet;buff:In a bubble,30", tags=("damage", "many"), pop=True)
skill(20303, "Patience", "heart", "The fallen stand up with [30/40/50 %] of their hit points.", "fallen friends: | | revive:{0}", "friends: heal:40", choose="friend", tags=("rescue", "many"), pop=True)
passive(20305, "Moss on the shell", "tree", "Heals a little after each turn of his.", "turnend", "self restore:3", tags=("free", "heal"))

# --- Enemies, and whom they call.
skill(90101, "Club", "smash", "It is a club. [100/110/120 %] attack.", "target: damage:{0}", sp=1)
skill(90102, "Sand in the eyes", "fog", "[70/80/90 %] attack, and nobody sees a thing.", "target: damage:{0} | buff:Bewildered,40", sp=-1, rest=3, tags=("damage", "harm"))
passive(90104, "Finders keepers", "pouch", "Heals [15/20/25 %] whenever somebody falls.", "enemydeath", "self restore:{0}", tags=("free", "heal"))

skill(90201, "Grave blade", "slash", "Cold iron: [105/115/125 %] attack.", "target: damage:{0}", sp=1)
skill(90202, "Breath of the crypt", "frost", "All enemies: [60/70/80 %] attack. It is very cold.", "enemies: damage:{0} | buff:Slow,60", sp=-2, rest=3, tags=("damage", "many"))
passive(90204, "Unfinished business", "curse", "Stands up once more with [25/30/35 %].", "death", "self revive:{0}", rest=99, alive=False, tags=("free", "rescue"))

skill(90301, "Thread of dusk", "thorn", "[100/110/120 %] attack, and a little poison.", "target: damage:{0} | buff:Numb,15", sp=1)
skill(90302, "Rain that never touched the ground", "rain", "All enemies: [75/85/95 %] attack. Skills grow dear.", "enemies: damage:{0} | buff:Wet;buff:Heavy air,50", sp=-2, rest=3, pop=True, tags=("damage", "many"))
skill(90303, "Somebody will come", "twins", "Calls a helper out of the reeds.", "self: | | summon:9110,55", choose="self", sp=-1, rest=4, first=1, pop=True, tags=("help",))
passive(90304, "Under the hood", "hood", "Below half of the hit points Vesh throws back the hood.", "turnend", "self transform:9031", given=(("hpbelow", 50),), rest=99, pop=True, tags=("free", "help"))
passive(90305, "The patience ends", "blaze", "After twelve rounds attack and speed rise by half.", "rage", "self buff:Fury", first=12, pop=True, tags=("free", "help"))

skill(90311, "Naked dusk", "venom", "[125/137/150 %] attack.", "target: damage:{0} | buff:Hushed,30", sp=1)
skill(90312, "The lake goes dark", "eclipse", "All enemies: [105/115/125 %] attack.", "enemies: damage:{0} | buff:Black wound,50", sp=-2, rest=2, kind=3, tags=("damage", "many"))
passive(90314, "No more masks", "mask", "Heals [3/4/5 %] at the end of every turn.", "turnend", "self restore:{0}", tags=("free", "heal"))

skill(91101, "Small club", "smash", "[80/90/100 %] attack.", "target: damage:{0}", sp=1)
skill(91201, "Wolf's bite", "fangs", "Two bites, [150/165/180 %] attack together.", "target: damage:{0}", sp=1, blows=2)
skill(91202, "Home again", "heart", "Kael remembers his name, and heals by [60/75/90 %] attack.", "self: | heal:{0} | transform", choose="self", rest=2, first=2, pop=True, tags=("heal",))

# --- The sky.
skill(100001, "Rain", "rain", "Everybody gets wet.", "everybody: buff:Wet", choose="self", tags=("harm", "many"))
skill(100002, "Lightning", "thunder", "Strikes two who don't expect it.", "anybody 2: hurt:8;buff:Stunned,30", "anybody 1: notice", choose="self", tags=("damage", "harm"))
skill(100003, "Mist", "fog", "Heals a little, and makes the air heavy.", "everybody: restore:5;buff:Heavy air,30", choose="self", tags=("heal", "harm"))

# --- What is carried into the secret area.
skill(99101, "Warm broth", "pot", "Heals all by a quarter.", "friends: restore:25", choose="friend", kind=5, tags=("heal", "many"))
skill(99102, "Fire flask", "flask", "Burns all enemies.", "enemies: hurt:10;buff:Burning,100", kind=5, tags=("damage", "many"))
skill(99103, "Bell of waking", "bell", "The fallen stand up.", "friend: | | revive:50", choose="fallen", kind=5, tags=("rescue",))
skill(99104, "Sand glass", "hourglass", "Somebody's skills are ready at once.", "friend: | cooldown:-9;push:60", choose="friend", kind=5, tags=("help",))


# --- Talents: the nodes on the leaders' weapons, most with levels 0 to 3. Some change a skill, some open one.
TALENT_LEVELS = {2: 1, 4: 1}  # more would add nothing


def node(leader, number, name, words, kind, group=0, level_words="", *does, rest=0, sp=0, attribute=0, values=(0, 0, 0)):
    """`kind`: 0 an attribute, 1 strengthens a skill, 2 opens one."""
    id, highest = leader * 100 + number, TALENT_LEVELS.get(number, 3)
    number = 6200000 + (leader // 10 - 101) * 1000 + number * 10
    for level in range(highest + 1):
        now, numbers = at_level(words, max(level, 1))
        table("TalentData", TalentList=[{
            "id": id * 100 + level, "talent_group_id": id, "talenttype": kind, "talentname_des": text(number, name), "talent_des": text(number + 1 + level, now),
            "talentskill_des": text(number + 5 + level, at_level(level_words or words, max(level, 1))[0]), "skillGroupId": group if level else 0, "level": level,
            "coolDown": -rest if level else 0, "gainSp": sp if level else 0, "propertytype": attribute, "addtype": 1 if attribute else 0,
            "propertyvalue": values[level - 1] if level else 0, **effects(does, numbers)}])


for leader, attributes, opening, great, kind in ((1010, ("Attack", "Speed"), "Second light", "Sunrise over the lake", "friends: heal:{0}"), (1020, ("Hit points", "Defence"), "The old scar", "Red comet", "self: heal:{0}"),
                                                 (1030, ("Speed", "Attack"), "Hush", "Where stars fall", "enemies: push:-{0}")):
    first, second = attributes
    numbers = {"Attack": 2, "Hit points": 1, "Defence": 3, "Speed": 4}
    more = {"friends: heal:{0}": "heals all friends by [10/15/20 %] attack", "self: heal:{0}": "heals its bearer by [40/55/70 %] attack", "enemies: push:-{0}": "throws all enemies back by [5/8/11 %]"}[kind]
    node(leader, 1, "A steady hand", f"{first} {'rise' if first == 'Hit points' else 'rises'} by [2/4/6 %].", 0, attribute=numbers[first], values=(2, 4, 6))
    node(leader, 2, opening, f"Opens the skill {opening}.", 2)
    node(leader, 3, "The second half", f"{great} also {more}.", 1, leader * 10 + 3, "", kind)
    node(leader, 4, "Practice", "The second skill is ready one turn earlier.", 1, leader * 10 + 2, rest=1)
    node(leader, 5, "A steady heart", f"{second} rises by [2/4/6 %].", 0, attribute=numbers[second], values=(2, 4, 6))
    node(leader, 6, "Old friends", f"{opening} strikes for another [10/15/20 %] attack.", 1, leader * 10 + 11, "", "target: damage:{0}")
