"""Signs that windows let move: rewards, growth, the beginning and the end of a battle. Without words, so that all languages share them."""
import json

from figures import Part, cut
from icons import CLASSES
from people import LINE, gilt, line
from style import *


def rays(d, color, r=260):
    from math import cos, radians, sin
    light = d.glow(0, 0, r, (0, WHITE, 0.9), (0.3, color, 0.55), (1, color, 0))
    shapes = []
    for i in range(18):
        half = 3.2 if i % 2 else 7
        a, b = radians(i * 20 - half), radians(i * 20 + half)
        shapes.append(path(f"M0 0 L{r * cos(a):.0f} {r * sin(a):.0f} L{r * cos(b):.0f} {r * sin(b):.0f}Z", fill=light))
    return group(*shapes)


def wing(d, colors, side):
    feathers = "M0 18 Q-46 30 -112 4 Q-96 4 -88 -2 Q-120 -10 -150 -44 Q-126 -34 -112 -36 Q-146 -62 -160 -104 Q-96 -78 -52 -52 Q-20 -32 0 -14Z"
    return group(path(feathers, fill=d.slope((-160, -100), (0, 20), *colors), stroke=LINE, stroke_width=3, stroke_linejoin="round"), line(d, "M-10 0 Q-60 -20 -130 -82 M-8 6 Q-60 0 -116 -26 M-8 12 Q-50 14 -88 4", 2.2, colors[2]), transform=f"scale({side},1)")


def shield(d, colors, mark):
    shape = "M0 -78 L58 -58 V2 Q54 54 0 84 Q-54 54 -58 2 V-58Z"
    return (path(shape, fill=LINE, stroke=LINE, stroke_width=14, stroke_linejoin="round") + path(shape, fill=d.slope((-50, -70), (50, 80), *colors), stroke=d.slope((-50, -70), (50, 80), "#fff6d2", GOLD, "#a9681f"), stroke_width=9, stroke_linejoin="round")
            + path("M0 -64 L46 -49 V0 Q43 40 0 68Z", fill=INK, opacity=0.16) + group(path(mark, fill=colors[2], stroke=colors[2], stroke_width=4, stroke_linejoin="round", fill_rule="evenodd"), path(mark, fill=d.down(WHITE, "#fff3d2", GOLD), fill_rule="evenodd"), transform="translate(-41,-43) scale(1.7)"))


def star_of(d, size):
    return path(star_points(0, 0, size, size * 0.46), fill=d.slope((-size / 2, -size), (size / 2, size), "#fffbe0", "#ffd05c", "#d9862b"), stroke=LINE, stroke_width=3, stroke_linejoin="round") + path(f"M0 {-size * .8} L{size * .16} {-size * .2} L0 0 L{-size * .16} {-size * .2}Z", fill=WHITE, opacity=0.7)


def crossed(d):
    sword = path("M0 -150 L11 -132 V38 H-11 V-132Z", fill=d.slope((-11, 0), (11, 0), WHITE, "#cfdcff", "#7f93cf"), stroke=LINE, stroke_width=3, stroke_linejoin="round") + line(d, "M0 -140 V34", 2, "#6a7bbd") + gilt(d, "M-34 36 Q0 24 34 36 L30 50 Q0 40 -30 50Z", 2.6) + path("M-6 48 H6 V84 H-6Z", fill="#7a3f2a", stroke=LINE, stroke_width=2.6) + circle(0, 92, 9, fill=TEAL, stroke=LINE, stroke_width=2.6)
    return group(group(sword, transform="rotate(46) scale(1.15)"), group(sword, transform="rotate(-46) scale(1.15)"))


ARROW_UP = "M24 3 L44 24 H33 V44 H15 V24 H4Z"
BLUE_, GOLD_, RED_ = ("#9cc0ff", "#4166d0", "#182a78"), ("#fff0b4", "#f0aa3c", "#8a4214"), ("#ffab9a", "#c9364c", "#5a1030")


def sign(emblem, colors=BLUE_, light=GOLD, wings=("#ffffff", "#cfdcff", "#7082c4"), stars=0, swords=False):
    """Light, wings, shield and stars, one behind the other."""
    parts = [Part("light", "hip", (0, 0), 10, (-264, -264, 264, 264), lambda d: rays(d, light), home="Signs" if light == GOLD else "")]
    if swords:
        parts.append(Part("swords", "hip", (0, 0), 18, (-150, -150, 150, 150), crossed))
    if wings:
        parts += [Part(name, "hip", (-30 * side, -6), 20, (-200 if side > 0 else 20, -124, -20 if side > 0 else 200, 50), lambda d, side=side: group(wing(d, wings, side), transform=f"translate({-34 * side},-4)"), home="Signs") for name, side in (("left", 1), ("right", -1))]
    parts += [Part("shield", "hip", (0, 0), 30, (-70, -92, 70, 98), lambda d: shield(d, colors, emblem))]
    for i, (x, y, size) in enumerate(((0, -108, 34), (-62, -92, 26), (62, -92, 26))[:stars]):
        parts.append(Part(f"star{i + 1}", "hip", (x, y), 50 - i, (x - 38, y - 38, x + 38, y + 38), lambda d, x=x, y=y, size=size: group(star_of(d, size), transform=f"translate({x},{y})")))
    return parts


def pops(at, over=1.18):
    return [[0, 0, 0], *([[at, 0, 0]] if at else []), [at + 0.16, over, over], [at + 0.28, 1, 1]]


def spread(at):
    return [[0, 0, 0], [at, 0, 0], [at + 0.2, 1.12, 1], [at + 0.32, 1, 1]]


# Comes in with a bounce, and then rests with a slow light.
ENTER = dict(light=dict(scale=[[0, 0, 0], [0.2, 0, 0], [0.5, 1, 1]], turn=[[0, 0], [1, 14]]), swords=dict(scale=pops(0.05, 1.4)), left=dict(scale=spread(0.18), turn=[[0, 40], [0.18, 40], [0.5, 0]]), right=dict(scale=spread(0.18), turn=[[0, -40], [0.18, -40], [0.5, 0]]),
             shield=dict(scale=pops(0)), star1=dict(scale=pops(0.4, 1.6)), star2=dict(scale=pops(0.5, 1.6)), star3=dict(scale=pops(0.6, 1.6)))
REST = dict(light=dict(turn=[[0, 14], [16, 374]]), left=dict(turn=[[0, 0], [4, 5], [8, 0], [12, 5], [16, 0]]), right=dict(turn=[[0, 0], [4, -5], [8, 0], [12, -5], [16, 0]]), shield=dict(scale=[[0, 1, 1], [4, 1.03, 1.03], [8, 1, 1], [12, 1.03, 1.03], [16, 1, 1]]))
FALLEN = dict(light=dict(scale=[[0, 0, 0]]), left=dict(turn=[[0, -34], [3, -38], [6, -34]], move=[[0, 10, 20]]), right=dict(turn=[[0, 34], [3, 38], [6, 34]], move=[[0, -10, 20]]), shield=dict(turn=[[0, 9], [3, 11], [6, 9]]), **{f"star{i}": dict(scale=[[0, 0, 0]]) for i in (1, 2, 3)})
LEAVES = {part: {change: keys + [[1.5, *keys[-1][1:]], [1.8, *(0 if change == "scale" else value for value in keys[-1][1:])]] for change, keys in changes.items()} for part, changes in ENTER.items()}

STARRY = star_points(24, 24, 21, 9)
SIGNS = dict(
    RewardWarning=(sign("M5 20 L9 12 H39 L43 20 V42 H5Z M20 20 H28 V30 H20Z", BLUE_, stars=3), dict(a=ENTER, b=REST)),
    UiHeroLevelUp=(sign(ARROW_UP, BLUE_, stars=1), dict(a=ENTER, b=REST, a1=ENTER, b1=REST, a2=ENTER, b2=REST, a3=ENTER, b3=REST)),
    UIICON_pvc1=(sign(CLASSES["guard"][1], BLUE_, "#8df59a", None), dict(a=REST)),
    UIICON_pvc2=(sign("M5 20 L9 12 H39 L43 20 V42 H5Z M20 20 H28 V30 H20Z", GOLD_), dict(a=REST)),
    UIICON_pvc3=(sign(STARRY, BLUE_, stars=3), dict(a=REST)),
    UibattleStart=(sign(CLASSES["blade"][1], RED_, "#ff8a5c", None, swords=True), dict(a=ENTER, animation=LEAVES)),
    UibattleWinLose=(sign(STARRY, GOLD_, stars=3), dict(a=REST, a1=FALLEN)))


def pictures():
    for name, (parts, moves) in SIGNS.items():
        yield from cut(name, parts, (0, 0))
        yield f"Spine/{name}/BattleUISpine/skeleton_SkeletonData.json", json.dumps(dict(parts=f"Spine/{name}", scale=0.01, mix=0, animations=moves)) + "\n"
