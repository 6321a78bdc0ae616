"""Adventures: where gods are searched for, what festivals look like, and the blessings of trials."""
import json

import icons
import islands
from figures import Part, assembled, cut, whole
from goods import CROSSED, FLAG, PAW, TOWER
from icons import CLASSES
from named import SKILLS, skill
from scenery import *
from signs import BLUE_, ENTER, FALLEN, GOLD_, RED_, REST, sign
from style import *


def valley():
    """Water everywhere, and a way up that shines."""
    w, h = 1280, 720
    d = Drawing(w, h)
    d.add(sky(d, w, h, "#0a1c44", "#245c8c", "#6fb0b8", seed=4), moon(d, 1010, 120, 44, "#f4fbff", "#c0e0e8", 4), mountains(d, w, 430, 260, 7, 12, "#7fb8cc", "#2c5f86", "#a9d8dc"), mountains(d, w, 520, 170, 6, 30, "#4f9098", "#1c4a62"))
    for x, top, width in ((420, 250, 46), (760, 210, 60), (930, 330, 34)):
        # It springs from a gap between two rocks.
        left, right = (f"M{x} 566 V{top + 6} H{x - width * .46} L{x - width * .7} {top - 38} L{x - width * 1.15} {top - 14} L{x - width * 1.5} {top + 84} L{x - width * 2.1} {top + 150} L{x - width * 2.9} 566Z",
                       f"M{x} 566 V{top + 6} H{x + width * .46} L{x + width * .78} {top - 58} L{x + width * 1.2} {top + 8} L{x + width * 1.45} {top + 110} L{x + width * 2.3} {top + 190} L{x + width * 2.8} 566Z")
        d.add(path(left, fill=d.slope((0, top - 40), (0, 566), "#8fc2d2", "#5f9ab0", "#3f7894")), path(right, fill=d.slope((0, top - 50), (0, 566), "#5f93ac", "#3d7090", "#285878")),
              path(f"M{x - width / 2} {top} Q{x} {top - 14} {x + width / 2} {top} L{x + width * .8} 560 H{x - width * .8}Z", fill=d.down("#ffffff", "#a9e0f0", "#5fb0cc"), opacity=0.85), ellipse(x, 560, width * 1.7, 16, fill=WHITE, opacity=0.5))
    d.add(water(d, 0, 552, w, 168, ("#4f9cb4", "#1c4a74", "#0c2048"), ("#e6fbff", "#8fd0e0"), 8, 90), gleam(d, 1010, 560, 150, 120, "#f4fbff", 5))
    for x, base, s in ((60, 600, 1.5), (170, 640, 1.9), (1180, 620, 1.7), (1260, 660, 2.1)):
        d.add(fir(x, base, s, "#123844", "#3f8080"))
    return d


def forest():
    """Snow lies between the trees, whatever the month."""
    w, h = 1280, 720
    d = Drawing(w, h)
    d.add(sky(d, w, h, "#1a1c52", "#4c5ca8", "#b9c4ec", seed=9, stars=150), moon(d, 300, 130, 52, "#ffffff", "#d0dcff", 4), mountains(d, w, 440, 220, 6, 21, "#c9d6fa", "#6a7cc0", "#dfe8ff"))
    for base, s, gap, dark, light in ((500, 1.3, 66, "#4a5c9c", "#dfe8ff"), (570, 1.9, 104, "#33427c", "#ffffff"), (680, 2.9, 190, "#202c5c", "#eef3ff")):
        d.add(hills(d, w, h, base, 18, int(s * 7), mix(light, "#8fa0dc", 0.3), mix(light, "#5c70b8", 0.6)))
        for i, x in enumerate(range(10, w + 60, gap)):
            if abs(x - 660) > 60 * s:
                d.add(fir(x + i % 3 * 11, base + 8 + i % 2 * 12, s + i % 4 * 0.12, dark, light))
    for i in range(70):
        d.add(circle(i * 173 % w, i * 97 % h, 1.5 + i % 3, fill=WHITE, opacity=0.75))
    return d


def shower(d, x, y):
    """A handful of rain."""
    return path("".join(f"M{x + i * 47 % 230 - 115} {y + i * 71 % 230 - 115} l-7 34 " for i in range(14)), stroke="#dff3ff", stroke_width=2.4, stroke_opacity=0.55, stroke_linecap="round", fill="none")


def drift(d, x, y):
    """A piece of mist."""
    return ellipse(x, y, 210, 46, fill=d.round((0, WHITE, 0.4), (1, WHITE, 0)))


# What goes over a region, by the names that its row has: how a piece of it looks, where they are, how it moves, and in how many seconds.
OVER = dict(rain=(shower, (120, 120), [(x * 240 - 600, y * 300 - 450) for x in range(6) for y in range(2)], (-60, 300), 0.7), wind=(drift, (212, 48), [(-420, -160), (60, -40), (480, -200), (-160, 120), (400, 170)], (260, 0), 9))


def panel(colors, *heroes, extra=None):
    """The picture of a festival: who is there, before a light that turns."""
    w, h = 380, 440
    d = Drawing(w, h)
    d.add(rect(0, 0, w, h, 18, fill=d.down(*colors)), *[path(f"M190 210 L{190 + 420 * (1 if i % 2 else -1)} {i * 62 - 60} V{i * 62 - 28}Z", fill=WHITE, opacity=0.1) for i in range(10)], circle(190, 220, 190, fill=d.round((0, WHITE, 0.45), (1, WHITE, 0))))
    if extra:
        extra(d)
    d.add(ellipse(190, 408, 150, 20, fill=INK, opacity=0.35), *[group(whole(d, name), transform=f"translate({x},{y}) scale({s * flip},{s})") for name, x, y, s, flip in heroes])
    for i in range(26):
        d.add(rect(i * 83 % w, i * 59 % 380, 9, 5, 1, fill=(GOLD, ROSE, TEAL, WHITE)[i % 4], opacity=0.9, transform=f"rotate({i * 37} {i * 83 % w} {i * 59 % 380})"))
    return d


def coins(d):
    for i, (x, y) in enumerate(((70, 384), (110, 396), (150, 380), (240, 392), (280, 380), (318, 398), (190, 400), (92, 366), (300, 364))):
        d.add(ellipse(x, y, 24, 12, fill="#7c4310"), ellipse(x, y - 4, 24, 12, fill=d.down("#fff6d2", GOLD, AMBER), stroke="#7c4310", stroke_width=2))


def door(d):
    d.add(path("M110 400 V170 Q190 70 270 170 V400Z", fill=d.down("#ffe0a8", "#c9824c", "#6a3420"), stroke="#3a1d10", stroke_width=7), path("M128 396 V180 Q190 100 252 180 V396Z", fill=d.down("#8fd0b4", "#3c9484", "#1c5458"), stroke="#3a1d10", stroke_width=4), circle(232, 290, 9, fill=GOLD, stroke="#3a1d10", stroke_width=3),
          path("M128 300 Q160 320 190 300 Q220 280 252 300 V396 H128Z", fill="#f0e0c0", opacity=0.9))


def shore(boss):
    """An island as travellers see it."""
    d = Drawing(250, 160)
    d.add(ellipse(125, 128, 118, 26, fill="#bfe8ff", opacity=0.4), path("M14 124 Q30 92 74 88 Q96 60 132 68 Q176 58 196 90 Q232 98 238 124 Q180 150 124 148 Q60 150 14 124Z", fill=d.down("#f5e0a8", "#c9a060"), stroke=INK, stroke_width=2),
          path("M34 112 Q52 84 82 84 Q100 62 134 70 Q172 64 188 92 Q210 98 218 114 Q170 130 124 128 Q70 130 34 112Z", fill=d.slope((40, 60), (210, 130), *(("#c9a0e8", "#7a52b0", "#3a2468") if boss else ("#c9ec8a", "#6fb870", "#2f6a5c")))))
    if boss:
        d.add(tower(d, 124, 112, 30, 56, ("#b9a0dc", "#7a5cb0", "#3c2868"), ("#ff9a8a", "#c9485c", "#6d1f3c"), 2, RED), circle(124, 40, 34, fill=d.round((0, "#ffd98a", 0.8), (1, "#ffb04a", 0))))
    else:
        d.add(tree(d, 84, 112, 0.5, ("#d8f0a0", "#6fb870", "#2f6a5c"), 3), house(d, 142, 116, 50, 24, ("#fff0d0", "#d8a878", "#8a5c50"), ("#ff9a8a", "#c9485c", "#6d1f3c"), chimney=False), fir(188, 112, 0.5, "#2f6a5c", "#8fd0a0"))
    return d


# The way to each adventure: a shield that arrives and then rests, or for those who may not enter yet hangs down.
VIOLET_ = ("#e0c8ff", "#8a52d8", "#2c1468")
GREEN_ = ("#c8f5a0", "#46a868", "#154a3a")
GATES = dict(babieta=sign(TOWER, BLUE_), xiangyaochumo=sign(CROSSED, RED_), jinjieshilian=sign(star_points(24, 24, 21, 9), GOLD_), pangumijing=sign(SKILLS["curse"][1], VIOLET_), xunfanggushen=sign(PAW, GREEN_), xianjingfuli=sign(FLAG, RED_))
PLAIN = dict(expedition=sign("M6 30 H42 L36 42 H12Z M22 4 H26 V28 H22Z M28 8 Q42 14 40 26 H28Z M20 12 Q10 16 10 26 H20Z", BLUE_), arena=sign(CLASSES["blade"][1], GOLD_))


def curl(d, side):
    """An end of a sign with a gate's name."""
    gold = d.down("#fff3c0", GOLD, AMBER)
    return group(path("M58 0 Q34 -40 -8 -46 Q16 -22 16 0 Q16 22 -8 46 Q34 40 58 0Z", fill=gold, stroke="#5c3010", stroke_width=4, stroke_linejoin="round"), circle(70, 0, 8, fill=gold, stroke="#5c3010", stroke_width=4), transform=f"scale({side},1)")


def medal(d, emblem, colors):
    """Tells how long a festival lasts."""
    return group(path(star_points(0, 0, 40, 32, 12), fill=d.down("#fff3c0", GOLD, AMBER), stroke="#5c3010", stroke_width=3, stroke_linejoin="round"), circle(0, 0, 26, fill=d.down(*colors), stroke="#5c3010", stroke_width=2), path(emblem, fill=WHITE, transform="translate(-18,-18) scale(.75)"))


SUN_OVER_HILL = "M24 10 L27 18 H21Z M8 16 L16 20 L12 25Z M40 16 L32 20 L36 25Z M12 32 A12 12 0 0 1 36 32Z M4 35 H44 V39 H4Z"
SAND_GLASS = "M12 4 H36 V9 H33 Q33 18 26 24 Q33 30 33 39 H36 V44 H12 V39 H15 Q15 30 22 24 Q15 18 15 9 H12Z M20 13 H28 Q27 18 24 20 Q21 18 20 13Z"
SWAY = dict(turn=[[0, -5], [2, 5], [4, -5]])


def ornaments():
    """What moves beside the words: at the gates' names, over the sea, and on the cards of festivals."""
    ends = [Part(name, "hip", (side * 250, 0), i, (side * 250 - 84, -52, side * 250 + 84, 52), lambda d, side=side: group(curl(d, side), transform=f"translate({side * 250},0)")) for i, (name, side) in enumerate((("left", -1), ("right", 1)))]
    grow = dict(scale=[[0, 0, 1], [0.4, 0, 1], [0.7, 1, 1]])
    rest = dict(scale=[[0, 1, 1], [2, 1.06, 1.06], [4, 1, 1]])
    yield "UIGameChoose_title", ends, dict(a=dict(left=grow, right=grow), b=dict(left=rest, right=rest))
    banks = [Part(f"cloud{i}", "hip", (x, y), i, (x - 215, y - 50, x + 215, y + 50), lambda d, x=x, y=y: drift(d, x, y)) for i, (x, y) in enumerate(((-560, 20), (-180, 44), (260, 10), (620, 40)))]
    yield "UIGameChoose_yunceng", banks, {move: {part.name: dict(move=[[0, 0, 0], [9 + i, 60, 0], [18 + 2 * i, 0, 0]], alpha=[[0, 0 if move == "a" else 1], [1, 1]]) for i, part in enumerate(banks)} for move in "ab"}
    for name, emblem, colors in (("richang", SUN_OVER_HILL, GREEN_), ("xianshi", SAND_GLASS, RED_)):
        yield f"UIActivityInstance_{name}", [Part("medal", "hip", (0, 0), 0, (-44, -44, 44, 44), lambda d, emblem=emblem, colors=colors: medal(d, emblem, colors))], dict(a=dict(medal=SWAY))


def gates():
    for name, parts in GATES.items():
        yield from cut(f"UIGameChoose_{name}", parts, (0, 0))
        moves = dict(a=ENTER, b=REST, c=ENTER, d=FALLEN)
        yield f"Spine/UIGameChoose_{name}/BattleUISpine/skeleton_SkeletonData.json", json.dumps(dict(parts=f"Spine/UIGameChoose_{name}", scale=0.01, mix=0, animations=moves)) + "\n"
    for name, parts in PLAIN.items():
        d = Drawing(528, 528)
        d.scale = 0.5
        yield f"UIRes/MainMapWindow/{name}", d.add(group(assembled(d, parts), transform="translate(264,264)"))


def towers():
    """Beside a stage of the tower: one where there is one way up, two where there are two."""
    for name, colors in (("Big", GOLD_), ("Left", BLUE_), ("Right", RED_)):
        yield f"UItower{name}", sign(TOWER, colors), dict(a=REST)


def pictures():
    yield from gates()
    yield from islands.pictures()
    for name, parts, moves in (*ornaments(), *towers()):
        yield from cut(name, parts, (0, 0))
        yield f"Spine/{name}/BattleUISpine/skeleton_SkeletonData.json", json.dumps(dict(parts=f"Spine/{name}", scale=0.01, mix=0, animations=moves)) + "\n"
    for name, (draw, (wide, high), places, (dx, dy), seconds) in OVER.items():
        parts = [Part(f"piece{i}", "hip", (x, y), i, (x - wide, y - high, x + wide, y + high), lambda d, x=x, y=y: draw(d, x, y)) for i, (x, y) in enumerate(places)]
        yield from cut(name, parts, (0, 0))
        moves = {part.name: dict(move=[[0, 0, 0], [seconds, dx, dy]], alpha=[[0, 0], [seconds * .2, 1], [seconds * .8, 1], [seconds, 0]]) for part in parts}
        yield f"Spine/{name}/BattleUISpine/skeleton_SkeletonData.json", json.dumps(dict(parts=f"Spine/{name}", scale=0.01, mix=0, animations=dict(a=moves))) + "\n"
    yield "UIRes/PVPWindow/door_arena", icons.icon(icons.trophy, 200)
    yield "UIRes/PVPWindow/door_matches", icons.icon(icons.tower, 200)
    yield "UIRes/ExpeditionWindow/island", shore(False)
    yield "UIRes/ExpeditionWindow/island_boss", shore(True)
    yield "LargeImage/SearchGods/valley", valley()
    yield "LargeImage/SearchGods/forest", forest()
    for name in ("blessing", "sunlight", "bloom", "night"):
        yield f"UIRes/AwakeInstanceWindow/{name}", skill(*SKILLS[name])
    yield "UIRes/ActivityInstanceWindow/class", panel(("#7fb0ff", "#3f62c9", "#1c2a70"), ("dain", 110, 404, 0.95, 1), ("nessa", 282, 400, 0.9, -1), ("mira", 192, 412, 1.1, 1))
    yield "UIRes/ActivityInstanceWindow/coins", panel(("#ffe9a6", "#e0963c", "#7a3418"), ("grik", 192, 396, 1.22, -1), extra=coins)
    yield "UIRes/ActivityInstanceWindow/door", panel(("#c9b0f5", "#7a5cc8", "#2c2068"), extra=door)
