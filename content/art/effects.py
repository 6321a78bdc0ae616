"""What flies, bursts, glows and falls in battles: templates, and the few pictures that they tint and scale."""
import json

from style import *

# Elements: their light, their middle, and the picture of their sparks.
ELEMENTS = dict(
    steel=("#ffffff", "#8fb4ff", "spark"), light=("#fff6c8", "#ffb83c", "spark"), fire=("#fff0b0", "#ff7a2c", "ember"), ice=("#e8fbff", "#4ab8ff", "shard"),
    leaf=("#f0ffc8", "#5fd04a", "petal"), dusk=("#f0dcff", "#a06af5", "ember"), earth=("#ffe8c0", "#c98a4c", "stone"), water=("#e8faff", "#4aa8f0", "drop"),
    thunder=("#ffffff", "#ffe45c", "shard"), blood=("#ffd8d8", "#e8384c", "drop"), venom=("#f0ffd0", "#8fd83c", "drop"))


# --- The template's parts.
def obj(name, at=None, does=(), children=(), **more):
    made = {"name": name, **more}
    if at:
        made["at"] = list(at)
    if does:
        made["does"] = list(does)
    if children:
        made["children"] = list(children)
    return made


def sprite(picture, color=None, additive=True, order=0, **more):
    made = {"kind": "Sprite", "picture": f"Effect/Parts/{picture}", **more}
    if additive:
        made["additive"] = True
    if color:
        made["tint"] = color
    if order:
        made["sortingOrder"] = order
    if picture in ("pillar", "root", "lightning", "spike"):  # these stand on their lower edge
        made["pivot"] = [0.5, 0]
    return made


def sparks(element, count=0, rate=0, life=(0.25, 0.55), speed=(90, 340), size=(0.4, 1.1), order=0, **more):
    light, middle, picture = ELEMENTS[element]
    made = {"kind": "Particles", "picture": f"Effect/Parts/{picture}", "perSecond": rate, "life": life, "speed": speed, "size": size, "from": middle, "to": middle + "00", **more}
    if count:
        made["burst"] = count
    if order:
        made["sortingOrder"] = order
    return made


def moves(length=0, loop=False, events=(), next="", **objects):
    """An animation that begins by itself; objects by name, "__" for the way down."""
    state = {"moves": {name.replace("__", "/"): change for name, change in objects.items()}}
    state |= {key: value for key, value in dict(length=length, loop=loop, events=list(events), next=next).items() if value}
    return {"kind": "AnimationPlayer", "state": "Show", "states": {"Show": state}}


def sound(*names):
    return {"kind": "AutoPlaySound", "musicNameList": list(names), "random": [100 * (i + 1) // len(names) for i in range(len(names))]} if names else None


def effect(*children, does=(), seconds=0, particle=(), layer=None, separate=False):
    """A whole template; `seconds` until it is over."""
    prefab = {"kind": "PrefabEffect", "particle": list(particle)}
    if seconds:
        prefab["autoDestroyTime"] = seconds
    if layer is not None:
        prefab["layer"] = layer
    if separate:
        prefab["needSeparateLayer"] = True
    return json.dumps({"does": [prefab, *filter(None, does)], "children": list(children)}) + "\n"


def grow(start, end, seconds, fade=0.5, peak=1.0):
    """A size that rushes out, and its light that goes."""
    return {"scale": [[0, start, start], [seconds * 0.35, end * 0.85, end * 0.85], [seconds, end, end]], "alpha": [[0, peak], [seconds * fade, peak], [seconds, 0]]}


# --- Blows.
def hit(element, *sounds, size=1.0, slash=False, count=16):
    light, middle, _ = ELEMENTS[element]
    # The colour covers, so that it also shows on bright ground; only its heart glows.
    parts = [obj("flash", does=[sprite("flare", middle, False)]), obj("ring", does=[sprite("shock", middle, False, 1)]), obj("core", does=[sprite("flare", light, order=2)]), obj("sparks", does=[sparks(element, count, gravity=[0, -420], order=3)])]
    motion = dict(flash=grow(0.3 * size, 0.95 * size, 0.28, 0.4), core=grow(0.1 * size, 0.42 * size, 0.16, 0.3), ring=grow(0.15 * size, 0.9 * size, 0.32, 0.2, 0.8))
    if slash:
        parts += [obj("edge", does=[sprite("slash", middle, False, 4)]), obj("cut", does=[sprite("slash", light, False, 5)])]
        for name, thick in dict(edge=0.9, cut=0.62).items():
            motion[name] = {"scale": [[0, 0.3 * size, 0.7 * thick * size], [0.07, 0.85 * size, thick * size], [0.24, 1.0 * size, 0.55 * thick * size]], "alpha": [[0, 0.9], [0.1, 0.9], [0.24, 0]]}
    return effect(*parts, does=[moves(0.4, **motion), sound(*sounds)], seconds=0.7, particle=["sparks"])


HITS = dict(
    Hit_Normal=hit("steel", "hit", slash=True, size=0.8), Hit_Strong=hit("light", "hit", slash=True, size=1.25, count=30), Hit_Magic=hit("dusk", "hit", size=1.0), Hit_Arrow=hit("steel", "hit", size=0.6, count=10),
    Hit_Fire=hit("fire", "hit", size=1.05, count=22), Hit_Ice=hit("ice", "hit", size=1.0, count=20), Hit_Leaf=hit("leaf", "hit", size=0.9, count=18), Hit_Earth=hit("earth", "hit", size=1.15, count=20),
    Hit_Water=hit("water", "hit", size=1.0, count=22), Hit_Thunder=hit("thunder", "hit", size=1.1, count=20), Hit_Blood=hit("blood", "hit", slash=True, size=0.95, count=20), Hit_Venom=hit("venom", "hit", size=0.85, count=18))


def help_light():
    """The part of help that may turn: a soft flash."""
    light, middle, _ = ELEMENTS["leaf"]
    return effect(obj("flash", does=[sprite("shock", middle)]), obj("sparks", does=[sparks("leaf", 14, speed=(50, 190), life=(0.4, 0.8))]), does=[moves(0.4, flash=grow(0.2, 0.8, 0.4, 0.3, 0.7)), sound("heal")], seconds=1, particle=["sparks"])


# --- What is shot. The flight's picture points to the right.
def flying(picture, element, order=0):
    """What its picture looks like in the air: its colour covers, and its heart glows. Things stay as they are."""
    light, middle, _ = ELEMENTS[element]
    if picture in ("arrow", "stone", "star"):
        return [sprite(picture, additive=False, order=order)], []
    return [sprite(picture, middle, False, order)], [obj("heart", does=[sprite(picture, light, order=order + 1)], scale=[0.66, 0.5, 1])]


def bullet(element, picture, look="Hit_Magic", size=1.0, boom=1.0, trail=50, turn=0):
    light, middle, _ = ELEMENTS[element]
    does, children = flying(picture, element)
    fly = obj("fly", does=does + ([moves(0.5, True, **{"": {"turn": [[0, 0], [0.5, turn]]}})] if turn else []),
              children=[*children, obj("trail", (-24, 0, 0), [sparks(element, rate=trail, life=(0.18, 0.45), speed=(5, 40), size=(0.3, 0.85))])], active=False, scale=size)
    burst = obj("boom", does=[{"kind": "BulletEvent"}, moves(0.45, events=[[0.01, "BulletHit", look], [0.45, "BoomEnd"]], flash=grow(0.3 * boom, 1.1 * boom, 0.25))], children=[obj("flash", does=[sprite("flare", middle, False)])], active=False)
    return json.dumps({"does": [{"kind": "Bullet", "flyObj": "fly", "boomObj": "boom", "bulletEvetn": ["boom"]}, {"kind": "PrefabEffect", "needSeparateLayer": True, "layer": 400, "particle": ["fly/trail"]}],
                       "children": [fly, burst]}) + "\n"


def on_spot(*children, events, seconds, particle=(), sounds=(), layer=400, **motion):
    """Created at its target, or over a whole side: it only bursts."""
    boom = obj("boom", does=[{"kind": "BulletEvent"}, moves(seconds, events=[*events, [seconds, "BoomEnd"]], **motion)], children=list(children), active=False)
    return json.dumps({"does": [{"kind": "Bullet", "boomObj": "boom", "bulletEvetn": ["boom"]}, {"kind": "PrefabEffect", "needSeparateLayer": True, "layer": layer, "particle": [f"boom/{one}" for one in particle]}, *filter(None, [sound(*sounds)])],
                       "children": [boom]}) + "\n"


def rain_of(element, picture, look, count=9, seconds=0.9, strikes=0.55, turn=-62, size=1.0, sounds=()):
    """Many of them come down on a side, from the upper left."""
    light, middle, _ = ELEMENTS[element]
    parts, motion = [], {}
    for i in range(count):
        x, y, z = (i * 97) % 380 - 190, (i * 53) % 110 - 70, 0.02 + (i * 37) % 7 / 7 * strikes * 0.8
        does, children = flying(picture, element, i * 2)
        parts.append(obj(f"one{i}", (x - 360, y + 640, 0), does, children, turn=turn, scale=size))
        if children:
            motion[f"one{i}__heart"] = {"alpha": [[0, 0], [z, 0], [z + 0.04, 1], [z + 0.25, 1], [z + 0.4, 0]]}
        motion[f"one{i}"] = {"move": [[0, x - 360, y + 640], [z, x - 360, y + 640], [z + 0.22, x, y], [seconds, x, y]], "alpha": [[0, 0], [z, 0], [z + 0.04, 1], [z + 0.25, 1], [z + 0.4, 0]]}
    parts.append(obj("dust", (0, -60, 0), [sparks(element, rate=90, emitting=seconds * 0.7, life=(0.3, 0.6), speed=(60, 220), direction=(30, 150), area=(420, 60), size=(0.4, 1))]))
    return on_spot(*parts, events=[[strikes, "BulletHit", look]], seconds=seconds, particle=["dust"], sounds=sounds, **motion)


def blast(element, look, size=1.0, seconds=0.8, strikes=0.18, sounds=(), rising=False):
    """One great burst over a side, or columns that rise from its ground."""
    light, middle, _ = ELEMENTS[element]
    parts = [obj("glow", (0, -20, 0), [sprite("glow", middle, False)]), obj("ring", (0, -84, 0), [sprite("halo", middle, False)]), obj("sparks", does=[sparks(element, 46, life=(0.4, 0.9), speed=(140, 560), direction=(20, 160), area=(360, 60), size=(0.5, 1.4), gravity=[0, -600])])]
    motion = dict(glow=grow(0.6 * size, 2.4 * size, seconds * 0.7, 0.35, 0.85), ring=grow(0.8 * size, 3.3 * size, seconds * 0.8, 0.3))
    if rising:
        for i in range(6):
            x, at = (i - 2.5) * 74, 0.02 + 0.05 * ((i * 5) % 6)
            parts.append(obj(f"column{i}", (x, -84 - (i % 2) * 26, 0), [sprite("pillar", middle, False, order=i % 2)], [obj("core", does=[sprite("pillar", light, order=2)], scale=[0.4, 0.9, 1])]))
            motion[f"column{i}"] = {"scale": [[0, 0.2, 0], [at, 0.2, 0], [at + 0.16, 1, 1.2], [seconds, 0.5, 1.5]], "alpha": [[0, 0], [at, 0], [at + 0.06, 1], [seconds * 0.6, 0.9], [seconds, 0]]}
            motion[f"column{i}__core"] = {"alpha": [[0, 0], [at, 0], [at + 0.06, 0.9], [seconds * 0.5, 0.7], [seconds * 0.8, 0]]}
    return on_spot(*parts, events=[[strikes, "BulletHit", look]], seconds=seconds, particle=["sparks"], sounds=sounds, **motion)


def lightning(look):
    bolt = obj("bolt", (0, -92, 0), [sprite("lightning")])
    flash = {"alpha": [[0, 0], [0.04, 1], [0.09, 0.2], [0.13, 1], [0.2, 0.9], [0.34, 0]], "scale": [[0, 1, 1], [0.4, 1.15, 1]]}
    return on_spot(bolt, obj("glow", (0, -70, 0), [sprite("flare", "#ffe45c")]), obj("sparks", (0, -60, 0), [sparks("thunder", 26, gravity=[0, -500])]), events=[[0.1, "BulletHit", look]], seconds=0.5, particle=["sparks"], sounds=("magic",), bolt=flash, glow=grow(0.3, 1.5, 0.4))


def help_rises():
    """Somebody is healed or strengthened: light that rises from the ground."""
    light, middle, _ = ELEMENTS["leaf"]
    return on_spot(obj("pillar", (0, -88, 0), [sprite("pillar", middle, False)]), obj("ground", (0, -88, 0), [sprite("halo", middle, False)]), obj("glow", (0, -60, 0), [sparks("leaf", rate=46, emitting=0.5, life=(0.4, 0.9), speed=(70, 190), direction=(82, 98), area=(90, 16), size=(0.5, 1.1))]),
                   events=[[0.12, "BulletHit", "Hit_Light"]], seconds=1.1, particle=["glow"], pillar={"scale": [[0, 0.5, 0.1], [0.2, 1.5, 0.8], [0.8, 1.2, 0.95], [1.1, 0.6, 1]], "alpha": [[0, 0], [0.15, 0.6], [0.5, 0.5], [1, 0]]}, ground=grow(0.3, 1.05, 0.9, 0.5))


def roots(look):
    parts, motion = [], {}
    for i in range(5):
        parts.append(obj(f"root{i}", ((i - 2) * 26, -92 + (i % 2) * 8, 0), [sprite("root", additive=False, order=i % 2)], turn=(i - 2) * -9, scale=[-1 if i % 2 else 1, 1, 1]))
        motion[f"root{i}"] = {"scale": [[0, 0.3, 0], [0.01 + 0.03 * i, 0.3, 0], [0.15 + 0.03 * i, -1 if i % 2 else 1, 1.1], [0.7, -1 if i % 2 else 1, 1], [0.9, -0.6 if i % 2 else 0.6, 0]]}
    return on_spot(*parts, obj("leaves", (0, -60, 0), [sparks("leaf", 16, gravity=[0, -260], speed=(60, 240))]), events=[[0.2, "BulletHit", look]], seconds=0.95, particle=["leaves"], sounds=("magic",), **motion)


def ice_spikes(look):
    """Crystals break out of the ground around one enemy."""
    parts, motion = [obj("glow", (0, -40, 0), [sprite("glow", ELEMENTS["ice"][1], False)]), obj("sparks", (0, -50, 0), [sparks("ice", 44, life=(0.4, 0.9), speed=(160, 620), direction=(20, 160), area=(120, 40), size=(0.6, 1.6), gravity=[0, -700], order=9)])], dict(glow=grow(0.4, 1.5, 0.7, 0.4))
    for i, (x, turn, height) in enumerate(((-40, 14, 0.85), (44, -14, 0.8), (-72, 28, 0.66), (76, -28, 0.7), (4, -3, 0.5))):
        parts.append(obj(f"spike{i}", (x, -90 - (i == 4) * 10, 0), [sprite("spike", additive=False, order=i + 1)], turn=turn))
        motion[f"spike{i}"] = {"scale": [[0, 0.6, 0], [0.01 + 0.03 * i, 0.6, 0], [0.03 * i + 0.1, height, height * 1.12], [0.03 * i + 0.18, height, height], [0.95, height, height], [1.15, height * 0.9, 0]], "alpha": [[0, 1], [1.0, 1], [1.15, 0]]}
    return on_spot(*parts, events=[[0.16, "BulletHit", look]], seconds=1.15, particle=["sparks"], sounds=("magic",), **motion)


# Name: template; kind of flight, speed, whether it begins at its target, and how many blows one carries.
BULLETS = {
    1: ("MagicBolt", bullet("dusk", "orb"), "", 1500, False, 1), 2: ("MagicRain", rain_of("dusk", "orb", "Hit_Magic", size=0.8, sounds=("magic",)), "bomb", 0, False, 1), 3: ("MagicBurst", blast("dusk", "Hit_Magic", 0.5, 0.6), "", 0, True, 1),
    4: ("Arrow", bullet("steel", "arrow", "Hit_Arrow", boom=0.5, trail=30), "", 2300, False, 1), 5: ("ArrowRain", rain_of("steel", "arrow", "Hit_Arrow", 14, 0.8, 0.4, sounds=("bow",)), "bomb", 0, False, 1),
    6: ("FireBall", bullet("fire", "orb", "Hit_Fire", 1.25, 1.4, 80), "", 1400, False, 1), 7: ("FireStorm", blast("fire", "Hit_Fire", 1.0, 0.95, 0.25, ("magic",), True), "bomb", 0, False, 1), 8: ("Meteors", rain_of("fire", "orb", "Hit_Fire", 8, 1.0, 0.5, size=1.9, sounds=("magic",)), "bomb", 0, False, 1),
    9: ("IceNeedle", bullet("ice", "needle", "Hit_Ice", 1.1, 1.0, 50), "", 1900, False, 1), 10: ("IceField", blast("ice", "Hit_Ice", 1.0, 0.95, 0.25, ("magic",), True), "bomb", 0, False, 1),
    11: ("Petals", bullet("leaf", "orb", "Hit_Leaf", 0.8, 0.8, 90), "", 1300, False, 1), 12: ("Roots", roots("Hit_Leaf"), "", 0, True, 1),
    13: ("LightField", blast("light", "Hit_Strong", 1.15, 1.05, 0.3, ("magic",), True), "bomb", 0, False, 1), 14: ("Stars", rain_of("light", "star", "Hit_Strong", 8, 0.95, 0.5, -40, 0.9, ("magic",)), "bomb", 0, False, 1),
    15: ("Quake", blast("earth", "Hit_Earth", 0.9, 0.8, 0.1, ("hit",)), "bomb", 0, False, 1), 16: ("Wave", blast("water", "Hit_Water", 1.1, 0.95, 0.25, ("magic",), True), "bomb", 0, False, 1),
    17: ("Shadows", bullet("dusk", "needle", "Hit_Magic", 1.3, 1.0, 70), "", 1700, False, 1), 18: ("BloodField", blast("blood", "Hit_Blood", 1.1, 1.0, 0.25, ("magic",), True), "bomb", 0, False, 1),
    19: ("VenomDart", bullet("venom", "needle", "Hit_Venom", 0.9, 0.8, 50), "", 1700, False, 1), 20: ("Lightning", lightning("Hit_Thunder"), "", 0, True, 1), 21: ("DarkField", blast("dusk", "Hit_Magic", 1.1, 1.0, 0.25, ("magic",), True), "bomb", 0, False, 1),
    22: ("HelpLight", help_rises(), "", 0, True, 1),
    25: ("IceSpikes", ice_spikes("Hit_Ice"), "", 0, True, 1),
    24: ("Splash", on_spot(obj("drops", (0, 30, 0), [sparks("water", 22, speed=(60, 260), gravity=[0, -600])]), events=[[0.05, "BulletHit", ""]], seconds=0.6, particle=["drops"]), "", 0, True, 1),
    23: ("Flask", bullet("fire", "stone", "Hit_Fire", 0.8, 1.2, 40, 360), "", 1100, False, 1),
}


# --- What lasts on a unit. `start`, `loop` and `tick` are parts that it shows and hides itself.
def aura(element, *more, rate=14, area=(96, 24), direction=(80, 100), speed=(30, 90), at=(0, 20, 0), **kind):
    return effect(obj("loop", children=[obj("aura", at, [sparks(element, rate=rate, life=(0.6, 1.2), speed=speed, direction=direction, area=area, size=(0.3, 0.85), **kind)]), *more]), particle=["loop/aura"], separate=True)


def above_head(picture, color=None, turn=False, additive=False, size=1.0, height=196):
    """A sign that hovers there: stars, a drop, a cloud."""
    motion = {"loop__sign": {"turn": [[0, 0], [1.6, 360]]} if turn else {"move": [[0, 0, height], [0.8, 0, height + 8], [1.6, 0, height]]}}
    return effect(obj("loop", children=[obj("sign", (0, height, 0), [sprite(picture, color, additive)], scale=size)]), does=[moves(1.6, True, **motion)], separate=True)


def shell(color, picture="bubble", **more):
    return effect(obj("loop", children=[obj("shell", (0, 88, 0), [sprite(picture, color)])]), does=[moves(1.8, True, loop__shell={"scale": [[0, 1, 1], [0.9, 1.05, 0.98], [1.8, 1, 1]], "alpha": [[0, 0.75], [0.9, 0.5], [1.8, 0.75]]})], separate=True)


def ring(color, behind=True):
    """On the ground, below the feet."""
    return effect(obj("loop", children=[obj("ring", (0, 2, 0), [sprite("halo", color, order=-30 if behind else 0)])]), does=[moves(1.6, True, loop__ring={"scale": [[0, 0.8, 0.8], [0.8, 0.92, 0.92], [1.6, 0.8, 0.8]], "alpha": [[0, 0.5], [0.8, 0.9], [1.6, 0.5]]})], separate=True)


def over_side(color, element):
    """Lies on a whole side of the field."""
    return effect(obj("loop", children=[obj("ring", (0, -20, 0), [sprite("halo", color)], scale=[2.9, 2.2, 1]), obj("mist", (0, 0, 0), [sparks(element, rate=12, life=(1, 2), speed=(10, 40), direction=(70, 110), area=(420, 90), size=(0.3, 0.8))])]),
                  does=[moves(2, True, loop__ring={"alpha": [[0, 0.3], [1, 0.55], [2, 0.3]]})], particle=["loop/mist"], separate=True)


def ice_block():
    return effect(obj("loop", children=[obj("ice", (0, 84, 0), [sprite("ice", additive=False)]), obj("cold", (0, 40, 0), [sparks("ice", rate=8, life=(0.8, 1.4), speed=(10, 30), area=(110, 120), size=(0.3, 0.7))])]), does=[moves(0.3, loop__ice={"scale": [[0, 0.4, 0.2], [0.12, 1.1, 1.1], [0.2, 1, 1]]})], particle=["loop/cold"], separate=True)


def pulse(element):
    """A buff works: once, short."""
    light, middle, _ = ELEMENTS[element]
    return effect(obj("flash", (0, 80, 0), [sprite("flare", middle)]), obj("sparks", (0, 70, 0), [sparks(element, 14, speed=(60, 240))]), does=[moves(0.4, flash=grow(0.2, 0.8, 0.35))], seconds=0.8, particle=["sparks"])


def fallen():
    return effect(obj("dust", (0, 50, 0), [sparks("dusk", rate=44, emitting=0.9, life=(0.5, 1), speed=(30, 110), direction=(60, 120), area=(110, 50), size=(0.4, 1.1))]), seconds=1.8, particle=["dust"])


# By the ids of buffs, as tables/buffs.py has them.
BUFFS = {
    10001: (aura("fire", rate=24, area=(84, 30)), "fire"), 10002: (ice_block(), "ice"), 10003: (above_head("stars", turn=False), "light"), 10004: (above_head("swirl", "#c9a0ff"), "dusk"), 10005: (above_head("dots", "#c9d4ff"), "dusk"),
    10006: (above_head("swirl", "#a08ac0"), "dusk"), 10007: (aura("venom", rate=10), "venom"), 10008: (ring("#6a86c8"), "water"), 10009: (aura("steel", rate=5, speed=(10, 40), direction=(250, 290), at=(0, 120, 0)), "steel"),
    10010: (aura("blood", rate=8, direction=(260, 280), at=(0, 110, 0)), "blood"), 10011: (over_side("#6a5a9c", "dusk"), "dusk"), 10012: (shell("#9fdcff"), "water"), 10013: (ring("#ffb35c"), "fire"), 10014: (shell("#ffe9a0"), "light"),
    10015: (ring("#9fd0ff"), "light"), 10016: (ring("#ffe08a"), "light"), 10017: (aura("leaf", rate=9), "leaf"), 10018: (aura("ice", rate=10, direction=(150, 210), speed=(90, 190), area=(60, 150), at=(-10, 90, 0)), "ice"),
    10019: (aura("light", rate=9), "light"), 10020: (ring("#ff8a5c"), "fire"), 10021: (aura("fire", rate=4), "fire"), 10022: (over_side("#c9d8ff", "light"), "light"), 10023: (over_side("#9fb8ff", "ice"), "ice"),
    10024: (ring("#d8384c"), "blood"), 10025: (aura("water", rate=9, direction=(262, 278), at=(0, 150, 0), speed=(60, 130)), "water"), 10026: (aura("steel", rate=16, speed=(20, 60), area=(120, 40)), "steel"), 10027: (aura("blood", rate=22), "blood")}


# --- Weather. It stands before the camera, wherever that looks; the veil lies behind the units.
def weather(color, *parts, particle=(), does=()):
    veil = obj("veil", (640, 360, 0), [sprite("veil", color, False, -1400)], scale=[130, 80, 1])
    return effect(veil, *parts, does=does, particle=particle, separate=True)


def drops(rate, slant=-8):
    fast = dict(life=(0.45, 0.6), speed=(1500, 1800), direction=(260 + slant, 261 + slant), area=(1900, 60), size=(0.6, 1.1))
    return obj("drops", (760, 800, 0), [{"kind": "Particles", "picture": "Effect/Parts/rain", "perSecond": rate, "additive": False, "from": "#dcecffb0", "to": "#dcecff70", "sortingOrder": 700, **fast}])


WEATHERS = dict(
    Weather_rain=weather("#16264c8c", drops(230), obj("splash", (640, 150, 0), [{"kind": "Particles", "picture": "Effect/Parts/drop", "perSecond": 60, "life": [0.1, 0.22], "speed": [20, 70], "direction": [60, 120], "area": [1400, 240], "size": [0.2, 0.4], "from": "#e8f6ffa0", "to": "#e8f6ff00", "sortingOrder": -190}]), particle=["drops", "splash"]),
    Weather_thunder=weather("#0c123cb0", drops(260, -14), obj("flash", (640, 360, 0), [sprite("veil", "#cfe0ff", True, -1390)], scale=[130, 80, 1]), particle=["drops"],
                            does=[moves(7, True, flash={"alpha": [[0, 0], [3, 0], [3.04, 0.55], [3.1, 0.1], [3.16, 0.5], [3.5, 0], [7, 0]]})]),
    Weather_fog=weather("#9fc0d840", *[obj(f"mist{i}", (300 + i * 330, 170 + (i % 2) * 90, 0), [sprite("mist", "#e0f0ff", False, order)], scale=[3.4, 2.2, 1]) for i, order in enumerate((-1300, 650, -1300, 650))],
                        does=[moves(16, True, **{f"mist{i}": {"move": [[0, 300 + i * 330, 170 + (i % 2) * 90], [8, 420 + i * 330, 180 + (i % 2) * 90], [16, 300 + i * 330, 170 + (i % 2) * 90]], "alpha": [[0, 0.45], [5, 0.7], [11, 0.35], [16, 0.45]]} for i in range(4)})]))


# --- Marks below units, and the fires of the order of turns.
def mark(color, size, beat, seconds=1.0):
    return effect(obj("ring", does=[sprite("halo", color, False)]), does=[moves(seconds, True, ring={"scale": [[0, size, size], [seconds / 2, size * beat, size * beat], [seconds, size, size]], "alpha": [[0, 0.75], [seconds / 2, 1], [seconds, 0.75]]})], layer=-199)


def target_mark(x=0, y=176):
    """An arrow above the head, and a small ring that closes on the heart."""
    return effect(obj("arrow", (x, y, 0), [sprite("pointer", additive=False, order=5)]), obj("ring", does=[sprite("shock", "#ff5a48", False, order=890)]), separate=True, layer=0,
                  does=[moves(0.9, True, arrow={"move": [[0, x, y], [0.45, x, y + 14], [0.9, x, y]]}, ring={"scale": [[0, 0.62, 0.62], [0.6, 0.3, 0.3], [0.9, 0.3, 0.3]], "alpha": [[0, 0], [0.2, 0.8], [0.6, 0.9], [0.9, 0]]})])


def fire(element, rate):
    return effect(obj("fire", does=[sparks(element, rate=rate, life=(0.3, 0.6), speed=(30, 70), direction=(75, 105), area=(26, 8), size=(0.25, 0.6))]), particle=["fire"], separate=True)


def gather():
    """A hero gathers strength before a great skill."""
    light, middle, _ = ELEMENTS["light"]
    return effect(obj("pillar", (0, 0, 0), [sprite("pillar", middle, False, 1300)], scale=[1.6, 1.1, 1]), obj("ground", (0, 4, 0), [sprite("halo", middle, False, 1299)]), obj("sparks", (0, 10, 0), [sparks("light", rate=70, life=(0.4, 0.8), speed=(120, 320), direction=(84, 96), area=(150, 20), size=(0.4, 1.1), order=1301)]),
                  does=[moves(1.1, pillar={"scale": [[0, 0.5, 0.2], [0.3, 1.6, 1.1], [0.9, 1.8, 1.2], [1.1, 0.6, 1.3]], "alpha": [[0, 0], [0.2, 0.36], [0.85, 0.34], [1.1, 0]]}, ground={"scale": [[0, 1.8, 1.8], [0.5, 0.7, 0.7], [0.51, 1.8, 1.8], [1.0, 0.7, 0.7]], "alpha": [[0, 0], [0.2, 1], [0.9, 1], [1.1, 0]]})])


def gained(element):
    """Skill points on their way."""
    light, middle, _ = ELEMENTS[element]
    return effect(obj("core", does=[sprite("flare", light)], scale=0.35), obj("trail", does=[sparks(element, rate=70, life=(0.25, 0.6), speed=(5, 40), size=(0.3, 0.8))]), particle=["trail"], separate=True)


# --- The mini game's shots; the game itself moves them.
def game_shot(element, size):
    light, middle, _ = ELEMENTS[element]
    fly = obj("fly", does=[sprite("arrow", None if element == "steel" else middle, False)], children=[obj("trail", (-24, 0, 0), [sparks(element, rate=40, life=(0.15, 0.35), speed=(5, 40), size=(0.3, 0.8))])], active=False, scale=size)
    burst = obj("boom", does=[sprite("flare", middle, False, 1)], children=[obj("core", does=[sprite("flare", light, order=2)], scale=0.5)], active=False, scale=0.6 * size)
    return json.dumps({"does": [{"kind": "MiniBullet", "flyObj": "fly", "boomObj": "boom"}, {"kind": "PrefabEffect", "needSeparateLayer": True, "layer": 400, "particle": ["fly/trail"]}], "children": [fly, burst]}) + "\n"


def game_bomb():
    light, middle, _ = ELEMENTS["fire"]
    boom = obj("boom", (0, 60, 0), [moves(1.2, flash=grow(0.6, 3.4, 0.7), ring=grow(0.5, 4.6, 0.6, 0.3))], [obj("flash", does=[sprite("flare", middle, False)]), obj("ring", does=[sprite("shock", light)]), obj("sparks", does=[sparks("fire", 46, speed=(160, 620), life=(0.4, 0.9), size=(0.6, 1.6))])], active=False)
    return json.dumps({"does": [{"kind": "MiniBomb", "boomObj": "boom"}, {"kind": "PrefabEffect", "needSeparateLayer": True, "layer": 400}], "children": [boom]}) + "\n"


def templates():
    yield "SkillEffect/Prefab/Bullet_MiniGame01", game_shot("steel", 0.8)
    yield "SkillEffect/Prefab/Bullet_MiniGame02", game_shot("fire", 1.3)
    yield "SkillEffect/Prefab/Bullet_MiniGameBomb", game_bomb()
    for name, text in HITS.items():
        yield f"HitEffect/{name}", text
    yield "HitEffect/Hit_Light", help_light()
    for name, text, kind, *_ in BULLETS.values():
        # One that falls on a side is told the ground; it bursts as high as the others.
        yield f"SkillEffect/Prefab/{name}", text.replace("{", '{"at": [0, 90, 0], ', 1) if kind == "bomb" else text
    for id, (text, element) in BUFFS.items():
        yield f"BattleEffect/{id}", text
        yield f"BattleEffect/{id}_tick", pulse(element)
    for name, text in WEATHERS.items():
        yield f"BattleEffect/{name}", text
    yield "BattleEffect/siwang", fallen()
    yield "BattleEffect/bufffuse", pulse("light")
    yield "BattleEffect/huilan", gained("ice")
    yield "BattleEffect/huilan_test", gained("light")
    yield "SkillEffect/Prefab/Gather", gather()
    yield "SkillEffect/Prefab/curAvatarMark", mark("#8fd0ff", 0.86, 1.08)
    yield "SkillEffect/Prefab/curAvatarMark_pvp", mark("#ff9a8a", 0.86, 1.08)
    yield "UIEffect/SelectEffect", mark("#ff9a8a", 0.86, 1.12)
    yield "SkillEffect/Prefab/TargetMark", target_mark()
    yield "SkillEffect/Prefab/TargetMarkAside", target_mark(-74, 62)  # of leaders, beside the head: above it are the buttons
    yield "UIEffect/ui_xuhaotexiao", fire("fire", 26)
    yield "UIEffect/ui_xuhaotexiao_2", fire("ice", 14)


# --- Pictures.
def dot(size, color, soft=0.3):
    d = Drawing(size, size)
    return d.add(circle(size / 2, size / 2, size / 2, fill=d.round((0, WHITE, 1), (soft, color, 0.9), (1, color, 0))))


def parts():
    for name, color in dict(spark=CREAM, ember="#fff0d8").items():
        yield name, dot(28, color)
    d = Drawing(30, 14)
    yield "shard", d.add(path("M0 7 L18 0 L30 7 L18 14Z", fill=d.slope((0, 0), (30, 0), (0, WHITE, 0.2), (0.7, WHITE, 1))))
    d = Drawing(26, 16)
    yield "petal", d.add(path("M1 8 Q9 -3 25 4 Q20 17 1 8Z", fill=d.slope((0, 0), (26, 12), WHITE, "#d8f0c8")), path("M2 8 Q12 5 23 5", fill="none", stroke="#8fb88a", stroke_width=1, opacity=0.7))
    d = Drawing(22, 18)
    yield "stone", d.add(path("M2 10 L6 2 L15 1 L21 8 L17 16 L6 17Z", fill=d.slope((0, 0), (20, 18), "#fff0dc", "#b8937a", "#6a4a3c"), stroke="#3a2420", stroke_width=1.4))
    d = Drawing(14, 20)
    yield "drop", d.add(path("M7 1 Q14 11 11 16 Q7 21 3 16 Q0 11 7 1Z", fill=d.down((0, WHITE, 0.6), (1, WHITE, 1))))
    d = Drawing(5, 60)
    yield "rain", d.add(rect(1, 0, 2.6, 60, 1.3, fill=d.down((0, WHITE, 0), (1, WHITE, 1))))
    # A star of light, with soft rays.
    d = Drawing(220, 220)
    yield "flare", d.add(circle(110, 110, 108, fill=d.round((0, WHITE, 0.95), (0.18, WHITE, 0.6), (0.5, WHITE, 0.14), (1, WHITE, 0))), path(star_points(110, 110, 108, 15, 4), fill=d.round((0, WHITE, 1), (0.5, WHITE, 0.7), (1, WHITE, 0.05))), path(star_points(110, 110, 72, 17, 4, -45), fill=d.round((0, WHITE, 0.9), (1, WHITE, 0.02))))
    d = Drawing(220, 160)
    yield "glow", d.add(ellipse(110, 80, 109, 79, fill=d.round((0, WHITE, 0.95), (0.3, WHITE, 0.6), (0.7, WHITE, 0.16), (1, WHITE, 0))))
    d = Drawing(220, 220)
    yield "shock", d.add(circle(110, 110, 108, fill=d.round((0, WHITE, 0), (0.62, WHITE, 0), (0.86, WHITE, 0.75), (0.93, WHITE, 0.9), (1, WHITE, 0))))
    d = Drawing(260, 150)
    yield "slash", d.add(path("M6 126 Q92 -22 252 26 Q132 22 6 126Z", fill=d.slope((6, 126), (252, 26), (0, WHITE, 0), (0.55, WHITE, 0.95), (1, WHITE, 0.9))))
    d = Drawing(200, 64)
    yield "halo", d.add(ellipse(100, 32, 98, 30, fill=d.round((0, WHITE, 0.1), (0.72, WHITE, 0.22), (0.88, WHITE, 0.95), (1, WHITE, 0))), ellipse(100, 32, 70, 21, fill="none", stroke=WHITE, stroke_opacity=0.5, stroke_width=1.6))
    # Stands on its lower edge.
    d = Drawing(90, 260)
    yield "pillar", d.add(path("M14 256 Q26 90 36 4 H54 Q64 90 76 256 Q45 266 14 256Z", fill=d.slope((0, 4), (0, 258), (0, WHITE, 0), (0.5, WHITE, 0.5), (1, WHITE, 0.95))), path("M34 254 Q40 110 43 30 H47 Q50 110 56 254Z", fill=d.slope((0, 30), (0, 254), (0, WHITE, 0), (1, WHITE, 1))))
    d = Drawing(84, 52)
    yield "orb", d.add(path("M2 26 Q36 4 58 4 A22 22 0 0 1 58 48 Q36 48 2 26Z", fill=d.slope((2, 0), (82, 0), (0, WHITE, 0), (0.7, WHITE, 0.75), (1, WHITE, 0.9))), circle(58, 26, 15, fill=WHITE))
    d = Drawing(110, 26)
    yield "needle", d.add(path("M2 13 L78 2 L108 13 L78 24Z", fill=d.slope((2, 0), (108, 0), (0, WHITE, 0), (0.7, WHITE, 0.85), (1, WHITE, 1))), path("M50 13 L80 8 L104 13 L80 18Z", fill=WHITE))
    d = Drawing(110, 22)
    yield "arrow", d.add(rect(14, 9.4, 78, 3.2, 1.4, fill=d.down("#e8c08a", "#7a4a30"), stroke="#2a1822", stroke_width=1), path("M86 2.5 L108 11 L86 19.5 L91 11Z", fill=d.down(WHITE, "#a9b8e6"), stroke="#2a1822", stroke_width=1.4), path("M2 3 L20 8 V14 L2 19 L9 11Z", fill="#8fe0a8", stroke="#2a1822", stroke_width=1.2))
    d = Drawing(76, 76)
    yield "star", d.add(circle(38, 38, 37, fill=d.round((0, WHITE, 0.8), (1, WHITE, 0))), path(star_points(38, 38, 32, 13), fill="#fffbe0", stroke="#ffd76a", stroke_width=2))
    d = Drawing(120, 620)
    yield "lightning", d.add(path("M58 0 L84 170 L62 178 L92 340 L66 346 L74 520 L60 620 L44 500 L34 338 L58 332 L26 176 L50 168Z", fill=d.slope((0, 0), (0, 620), (0, "#fff6b0", 0.4), (0.4, WHITE, 1), (1, "#ffe45c", 1))), path("M60 60 L74 172 L52 180 L80 342 L56 350 L62 600 L50 350 L46 336 L68 330 L38 172 L58 168Z", fill=WHITE))
    d = Drawing(54, 170)
    yield "root", d.add(path("M14 168 Q2 120 20 84 Q34 54 18 26 Q12 12 26 2 Q24 14 32 24 Q48 56 34 92 Q24 124 40 168Z", fill=d.slope((8, 0), (44, 0), "#c99a62", "#7a5434", "#3f2a24"), stroke="#2a1822", stroke_width=2, stroke_linejoin="round"), path("M26 96 q20 -12 26 -2 q-12 12 -26 2Z M22 60 q-20 -8 -20 4 q12 8 20 -4Z", fill="#8fdc6a", stroke="#2a5a3a", stroke_width=1.5))
    d = Drawing(70, 200)
    yield "spike", d.add(path("M8 198 L4 90 L34 2 L66 84 L60 198Z", fill=d.slope((0, 0), (70, 200), "#f0fcff", "#9fdcff", "#3a8ae0"), stroke="#1c4a9c", stroke_width=2.5, stroke_linejoin="round"), path("M34 4 L30 100 L36 196 H58 L64 86Z", fill="#2a6ad0", opacity=0.35), path("M10 92 L30 30 L24 104 L20 190Z", fill=WHITE, opacity=0.65))
    # What lies around and above units.
    d = Drawing(190, 220)
    yield "bubble", d.add(ellipse(95, 110, 92, 107, fill=d.round((0, WHITE, 0.06), (0.72, WHITE, 0.16), (0.93, WHITE, 0.75), (1, WHITE, 0.1))), path("M34 66 Q50 24 92 20 Q56 36 44 74Z", fill=WHITE, opacity=0.8), ellipse(142, 168, 12, 7, fill=WHITE, opacity=0.45, transform="rotate(-45 142 168)"))
    d = Drawing(170, 210)
    ice = d.slope((0, 0), (170, 210), (0, "#f0fcff", 0.86), (0.5, "#9fdcff", 0.62), (1, "#4a9ae0", 0.7))
    yield "ice", d.add(path("M18 206 L6 120 L34 44 L66 12 L96 30 L122 8 L152 66 L164 140 L150 206Z", fill=ice, stroke="#eafcff", stroke_width=3, stroke_linejoin="round"), path("M34 44 L58 110 L18 206 M96 30 L86 120 L110 206 M152 66 L118 118 L150 206 M58 110 L86 120 L118 118", fill="none", stroke=WHITE, stroke_width=2, opacity=0.7), path("M40 52 L62 24 L72 34 L50 78Z", fill=WHITE, opacity=0.7))
    d = Drawing(100, 44)
    yield "stars", d.add(ellipse(50, 24, 44, 13, fill="none", stroke="#ffe08a", stroke_width=2, opacity=0.55), *[path(star_points(x, y, r, r * 0.45), fill="#fff0a0", stroke="#8a5a1c", stroke_width=1.5) for x, y, r in ((12, 22, 9), (50, 33, 12), (88, 22, 9), (52, 12, 7))])
    d = Drawing(60, 52)
    yield "swirl", d.add(*[path("M30 26 q6 -8 12 0 q2 14 -14 14 q-18 -2 -16 -20 q4 -16 22 -16 q20 2 20 22", fill="none", stroke=color, stroke_width=width, stroke_linecap="round") for color, width in ((INK, 8), (WHITE, 4.5))])
    d = Drawing(70, 44)
    yield "dots", d.add(path("M8 4 H62 Q68 4 68 12 V24 Q68 32 60 32 H32 L20 42 L22 32 H10 Q2 32 2 24 V12 Q2 4 8 4Z", fill="#f4f8ff", stroke="#2a3260", stroke_width=2.5), *[circle(x, 18, 4.2, fill="#4a5690") for x in (20, 35, 50)])
    d = Drawing(44, 40)
    yield "pointer", d.add(path("M4 4 H40 L22 37Z", fill=d.down("#ffd0b8", "#ff6a4c", "#d8301c"), stroke="#5a1420", stroke_width=3, stroke_linejoin="round"))
    d = Drawing(16, 16)
    yield "veil", d.add(rect(0, 0, 16, 16, fill=WHITE))
    d = Drawing(260, 90)
    yield "mist", d.add(*[ellipse(x, y, rx, ry, fill=d.round((0, WHITE, 0.5), (0.5, WHITE, 0.25), (1, WHITE, 0))) for x, y, rx, ry in ((90, 48, 88, 38), (170, 44, 88, 40), (130, 56, 120, 30))])
    d = Drawing(150, 36)
    yield "shadow", d.add(ellipse(75, 18, 74, 17, fill=d.round((0, INK, 0.55), (0.6, INK, 0.35), (1, INK, 0))))


def signs():
    """What the battle's package shows above units."""
    d = Drawing(124, 92)
    yield "hit_star", d.add(path(star_points(62, 46, 60, 26, 9, -80), fill=d.round((0, "#fff0a0", 1), (0.6, "#ff8a2c", 0.95), (1, "#d8301c", 0.9)), stroke="#5a1010", stroke_width=3, stroke_linejoin="round", transform="translate(0,6) scale(1,0.87)"))
    d = Drawing(52, 52)
    yield "focus", d.add(*[circle(26, 26, r, fill="none", stroke=color, stroke_width=width) for r, color, width in ((20, INK, 6), (20, "#ff5c4a", 3.4))], *[path("M26 0 L31 13 H21Z", fill="#ff5c4a", stroke=INK, stroke_width=1.6, transform=f"rotate({turn} 26 26)") for turn in (0, 90, 180, 270)], circle(26, 26, 4, fill="#ff5c4a", stroke=INK, stroke_width=1.6))


def pictures():
    for name, drawing in signs():
        yield f"UIRes/BattleUI/{name}", drawing
    for name, drawing in parts():
        yield f"Effect/Parts/{name}", drawing
    for name, text in templates():
        yield f"Effect/{name}.json", text
