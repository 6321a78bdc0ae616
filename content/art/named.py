"""Pictures that the tables name: one package for each kind, a picture for each name."""
from cards import CARDS, ENEMIES, card
from common import QUALITIES, quality
from figures import FIGURES, whole
from icons import CLASSES, ELEMENTS, ITEMS, icon
from people import HEROES, LINE, portrait
from scenery import mix
from style import *


def outlined(d, shape, colors, width=2, **more):
    return path(shape, fill=d.down(*colors), stroke=INK, stroke_width=width, stroke_linejoin="round", stroke_linecap="round", **more)


STEELY, GILDED, HIDE = ("#f2f6ff", STEEL, "#5b6cae"), ("#fff0bd", GOLD, AMBER), ("#d8a878", "#9a6444", "#55303a")


def staff(d):
    d.add(group(rect(21.6, 14, 4.8, 33, 2, fill="#8a4a2a", stroke=INK, stroke_width=1.8), outlined(d, "M24 -2 L32 9 L24 20 L16 9Z", ("#f4e0ff", VIOLET, "#43207f")), outlined(d, "M15 17 Q24 25 33 17 L30 24 H18Z", GILDED, 1.6), transform="rotate(38 24 24)"))


def longbow(d):
    d.add(path("M10 8 L40 38", stroke="#fff6e0", stroke_width=1.8), outlined(d, "M8 7 Q36 8 41 40 L36 38 Q32 14 8 11Z", ("#ffe9b0", "#c98a44", "#7a4430")), group(rect(22, 8, 3, 34, 1, fill="#e0c090", stroke=INK), outlined(d, "M23.5 0 L29 11 H18Z", STEELY, 1.6), transform="rotate(45 24 24)"))


def buckler(d):
    d.add(outlined(d, "M8 8 Q24 2 40 8 V25 Q38 38 24 45 Q10 38 8 25Z", ("#7fa9ff", "#3a5cc8", "#1f3178"), 2.2), path("M12 12 Q24 7 36 12 V25 Q34 35 24 40 Q14 35 12 25Z", fill="none", stroke=GOLD, stroke_width=2.4), path(star_points(24, 23, 10, 3.6, 4), fill=CREAM, stroke=INK, stroke_width=1.2))


def helm(d):
    d.add(outlined(d, "M7 40 Q4 8 24 6 Q44 8 41 40 L33 42 V28 L24 32 L15 28 V42Z", STEELY, 2.2), outlined(d, "M21 5 H27 L26 24 L24 28 L22 24Z", GILDED, 1.6), path("M11 18 Q15 11 20 10", fill="none", stroke=WHITE, stroke_width=2.4, stroke_linecap="round"))


def gloves(d):
    for x, flip in ((2, 1), (46, -1)):
        d.add(group(outlined(d, "M6 40 L7 26 L3 18 Q4 13 8 16 L11 20 V8 Q13 5 15 8 V16 L16 6 Q19 4 20 7 L20 18 Q21 30 19 40Z", HIDE), outlined(d, "M4 38 H21 V44 H4Z", GILDED, 1.6), transform=f"translate({x},0) scale({flip},1)"))


def boots(d):
    for x in (0, 17):
        d.add(group(outlined(d, "M6 8 H19 L18 26 Q28 28 30 35 V39 H6Z", HIDE), outlined(d, "M4.5 6 H20.5 V12 H4.5Z", GILDED, 1.6), path("M6 36.5 H30", stroke=INK, stroke_opacity=0.5, stroke_width=2), transform=f"translate({x},{x * .18})"))


def amulet(d):
    d.add(path("M8 5 Q12 26 24 27 Q36 26 40 5", fill="none", stroke=INK, stroke_width=5), path("M8 5 Q12 26 24 27 Q36 26 40 5", fill="none", stroke=GOLD, stroke_width=2.4), circle(24, 33, 11, fill=d.down(*GILDED), stroke=INK, stroke_width=2), outlined(d, "M24 25 L30 33 L24 41 L18 33Z", ("#e3fffb", TEAL, "#186a80"), 1.4))


def mantle(d):
    d.add(outlined(d, "M15 7 Q24 12 33 7 Q38 24 43 42 Q34 38 24 43 Q14 38 5 42 Q10 24 15 7Z", ("#ff8a7c", "#b92f42", "#5d1024"), 2.2), path("M6 39 Q14 35 24 40 Q34 35 42 39", fill="none", stroke=GOLD, stroke_width=2.6), path("M19 12 Q17 26 15 36 M29 12 Q31 26 33 36", fill="none", stroke="#5d1024", stroke_width=1.6), circle(24, 10, 4, fill=GOLD, stroke=INK, stroke_width=1.6))


EQUIPMENT = dict(sword=ITEMS["sword"], staff=staff, bow=longbow, shield=buckler, helm=helm, armor=ITEMS["armor"], gloves=gloves, boots=boots, mantle=mantle, ring=ITEMS["ring"], amulet=amulet)

# A skill: its colours from light to dark, and its mark in a field of 48.
FIRE, FROST, NATURE, HOLY, SHADOW, BLADE, STORM, EARTH = (("#ffe08a", "#f0622f", "#5d1420"), ("#e6fbff", "#4fa8ee", "#12306f"), ("#eaffb8", "#5cc06a", "#154a3a"), ("#fffbe0", "#f6bd4a", "#6d3c10"), ("#ecd0ff", "#8a4fd8", "#26104f"),
                                                         ("#ffffff", "#ee6a5c", "#5a1426"), ("#fff9c0", "#6a8cf0", "#1c2470"), ("#ffe6b8", "#c08a50", "#46291a"))
SKILLS = dict(
    slash=(BLADE, "M8 10 Q32 12 42 40 Q28 20 8 10Z M16 6 Q38 10 45 30 Q34 14 16 6Z"), whirl=(BLADE, "M24 6 A18 18 0 0 1 42 24 L36 24 A12 12 0 0 0 24 12Z M42 26 A18 18 0 0 1 24 43 L24 37 A12 12 0 0 0 36 26Z M23 42 A18 18 0 0 1 6 24 L12 24 A12 12 0 0 0 23 36Z M6 22 A18 18 0 0 1 22 6 L22 12 A12 12 0 0 0 12 22Z"),
    thrust=(BLADE, "M6 42 L14 28 L34 8 L42 6 L40 14 L20 34Z M30 26 L36 32 L40 24Z M16 12 L22 18 L24 10Z"), smash=(EARTH, "M14 6 L36 14 L30 28 L8 20Z M22 24 L27 26 L21 42 L16 40Z M34 32 L44 36 L36 40 L38 46 L30 40 L26 46 L26 38Z"),
    fireball=(FIRE, ELEMENTS["fire"][1]), meteor=(FIRE, "M42 6 L26 14 L30 16 L18 20 Q8 26 10 36 Q14 44 24 41 Q32 38 32 28 L38 18 L34 17Z M17 30 A5 5 0 1 0 27 32 A5 5 0 0 0 17 30Z"), blaze=(FIRE, "M12 42 Q4 30 12 20 Q12 26 16 26 Q14 14 24 6 Q24 16 30 20 Q32 16 31 12 Q42 24 37 36 Q35 41 31 43 Q34 34 26 28 Q26 36 20 36 Q16 38 19 43Z"),
    frost=(FROST, "M22 5 H26 V13 L32 9 L34 12 L26 18 V21 L29 22 L36 18 L35 11 L39 11 L40 16 L46 13 L48 17 L41 20 L45 24 L42 27 L36 22 L29 25 L36 30 L42 25 L45 28 L41 31 L47 34 L45 38 L39 34 L38 40 L34 40 L35 33 L29 29 L26 30 V33 L34 39 L32 42 L26 38 V46 H22 V38 L16 42 L14 39 L22 33 V30 L19 29 L13 33 L14 40 L10 40 L9 34 L3 38 L1 34 L7 31 L3 28 L6 25 L12 30 L19 25 L12 22 L6 27 L3 24 L7 20 L0 17 L2 13 L9 16 L10 11 L13 11 L12 18 L19 22 L22 21 V18 L14 12 L16 9 L22 13Z"),
    wave=(FROST, "M4 38 Q6 14 26 10 Q42 10 42 24 Q40 32 32 30 Q36 22 28 20 Q20 20 20 30 Q24 38 44 36 L44 42 H4Z"), thunder=(STORM, "M28 4 L10 26 H21 L15 45 L39 20 H27 L36 4Z"), gale=(NATURE, ELEMENTS["wind"][1]), quake=(EARTH, ELEMENTS["earth"][1]),
    heal=(NATURE, CLASSES["heal"][1]), bloom=(NATURE, "M24 24 Q14 12 24 4 Q34 12 24 24 Q36 14 44 24 Q36 34 24 24 Q34 36 24 44 Q14 36 24 24 Q12 34 4 24 Q12 14 24 24Z"), venom=(NATURE, "M24 4 Q38 20 37 30 Q35 42 24 42 Q13 42 11 30 Q10 20 24 4Z M17 26 A3.6 3.6 0 1 0 24 27 A3.6 3.6 0 0 0 17 26Z M26 27 A3.6 3.6 0 1 0 33 26 A3.6 3.6 0 0 0 26 27Z M21 35 H28 L27 38 H22Z"),
    guard=(HOLY, CLASSES["guard"][1]), sunlight=(HOLY, star_points(24, 24, 19, 7, 8)), blessing=(HOLY, "M24 6 L28 18 L40 18 L30 26 L34 38 L24 30 L14 38 L18 26 L8 18 L20 18Z"), haste=(HOLY, "M6 24 Q20 6 42 8 Q40 14 32 16 Q38 18 36 22 Q32 26 26 24 Q30 28 26 32 Q18 38 6 40 Q14 34 14 30 Q8 34 4 32 Q12 28 12 24Z"),
    night=(SHADOW, ELEMENTS["dark"][1]), curse=(SHADOW, "M3 24 Q24 4 45 24 Q24 44 3 24Z M24 14 A10 10 0 1 0 24 34 A10 10 0 0 0 24 14Z M24 19 L27 24 L24 30 L21 24Z"), drain=(SHADOW, "M24 44 C2 28 6 8 18 10 Q23 11 24 17 Q25 11 30 10 C42 8 46 28 24 44Z M22 18 L17 27 H23 L20 36 L31 24 H25 L28 18Z"), fear=(SHADOW, "M24 5 Q40 6 40 24 Q40 30 35 33 V42 H29 V38 H26 V42 H22 V38 H19 V42 H13 V33 Q8 30 8 24 Q8 6 24 5Z M14 20 A5 5 0 1 0 22 22Z M26 22 A5 5 0 1 0 34 20Z"),
    volley=(BLADE, "M10 4 L14 12 L12 12 L22 34 L19 35 L8 13 L6 14Z M24 2 L28 10 L26 11 L34 34 L31 35 L22 12 L20 13Z M38 4 L42 12 L40 12 L45 32 L42 33 L36 13 L34 14Z M16 38 H42 L38 44 H20Z"))


def skill(colors, mark):
    d = Drawing(72, 72)
    light, middle, dark = colors
    d.add(rect(1, 1, 70, 70, 13, fill="#0b102c"), rect(3.5, 3.5, 65, 65, 10.5, fill=d.round((0, mix(middle, light, 0.25), 1), (0.55, mix(middle, dark, 0.55), 1), (1, dark, 1), cx=0.4, cy=0.35, r=0.8)), path("M4 40 L48 4 H62 L4 54Z", fill=WHITE, opacity=0.1),
          group(path(mark, fill=dark, stroke=dark, stroke_width=4, stroke_linejoin="round", opacity=0.75, fill_rule="evenodd", transform="translate(0,1.4)"), path(mark, fill=d.down(WHITE, light, middle), fill_rule="evenodd"), transform="translate(9,9) scale(1.125)"),
          rect(3, 3, 66, 66, 11, fill="none", stroke=d.down("#fff0bd", "#eebd5a", "#a9681f"), stroke_width=2.6))
    return d


# What a unit bears in battle: good things on green, bad ones on red.
BUFFS = dict(attack=CLASSES["blade"][1], defense=CLASSES["guard"][1], speed=SKILLS["haste"][1], magic=CLASSES["staff"][1])
STATES = dict(poison=("venom", 0), burn=("fireball", 0), freeze=("frost", 0), stun=("sunlight", 0), fear=("fear", 0), curse=("curse", 0), regeneration=("bloom", 1), shield=("guard", 1), blessing=("blessing", 1))


def buff(mark, good, arrow=True, size=34):
    d = Drawing(34, 34, size / 34)
    light, middle, dark = ("#d4ffb8", "#3a9a5c", "#12402c") if good else ("#ffc9bd", "#c93a48", "#4a0f20")
    d.add(rect(1, 1, 32, 32, 7, fill=d.down(middle, dark), stroke="#0b102c", stroke_width=2), group(path(mark, fill=WHITE, fill_rule="evenodd"), transform="translate(4.4,4.4) scale(0.525)" if not arrow else "translate(2,3) scale(0.5)"))
    if arrow:
        d.add(group(path("M0 -6 L6 1 H2.6 V7 H-2.6 V1 H-6Z", fill=light, stroke="#0b102c", stroke_width=1.4, stroke_linejoin="round"), transform=f"translate(25.5,24) scale(1,{1 if good else -1})"))
    return d


METALS = (("#f0c8a0", "#b5744a", "#5d3420"), ("#ffffff", "#a9b8d8", "#4f5c8a"), ("#fff3c0", "#f0b03c", "#8a4a14"), ("#d6fff4", "#4fc0b0", "#14586a"), ("#e0f0ff", "#5a9cf5", "#1c3a9c"), ("#ffe0f4", "#c85ae6", "#4f167f"))


def grade(level):
    """The emblem of a rank; grows wings and a crown."""
    d = Drawing(120, 120)
    light, middle, dark = METALS[level - 1]
    fill = d.slope((20, 10), (100, 110), light, middle, dark)
    edge = dict(stroke="#0b102c", stroke_width=2.4, stroke_linejoin="round")
    if level > 1:
        wing = "M44 74 Q14 76 4 40 Q16 48 24 48 Q14 40 14 26 Q26 40 42 44Z" if level > 3 else "M44 74 Q22 72 14 46 Q26 54 42 52Z"
        d.add(path(wing, fill=fill, **edge), group(path(wing, fill=fill, **edge), transform="translate(120,0) scale(-1,1)"))
    d.add(path("M60 14 L92 28 V60 Q88 90 60 108 Q32 90 28 60 V28Z", fill=fill, **edge), path("M60 24 L83 34 V60 Q80 82 60 96 Q40 82 37 60 V34Z", fill=d.down(mix(dark, "#141a44", 0.4), "#0f1538"), stroke=dark, stroke_width=1.6), path("M60 24 L37 34 V60 L60 44Z", fill=WHITE, opacity=0.12))
    d.add(path(star_points(60, 58, 21, 8 if level < 5 else 10, (4, 5, 5, 6, 8, 8)[level - 1]), fill=d.down(WHITE, light, middle), stroke="#0b102c", stroke_width=1.8, stroke_linejoin="round"))
    if level > 4:
        d.add(path("M42 20 L38 2 L50 11 L60 -1 L70 11 L82 2 L78 20 Q60 12 42 20Z", fill=d.down("#fff6d2", GOLD, AMBER), **edge), circle(60, 11, 3.4, fill=RED))
    return d


def emblem(index):
    """The arms of a guild."""
    d = Drawing(96, 96)
    one, two = (("#5f8cf5", "#1f3178"), ("#ee6a5c", "#6d1726"), ("#5cc06a", "#154a3a"), ("#b58af5", "#3a1c78"), ("#f6bd4a", "#7c4310"), ("#4fc8c0", "#134c5c"), ("#f08fb0", "#7a1f50"), ("#a9b8d8", "#333f6c"))[index]
    mark = (ELEMENTS["light"][1], SKILLS["fireball"][1], SKILLS["bloom"][1], SKILLS["night"][1], CLASSES["blade"][1], SKILLS["wave"][1], SKILLS["haste"][1], SKILLS["guard"][1])[index]
    field = "M16 10 H80 V50 Q78 74 48 88 Q18 74 16 50Z"
    half = ("M16 10 H48 V88 Q18 74 16 50Z", "M16 10 H80 V40 H16Z", "M16 10 L80 64 Q72 78 48 88 Q18 74 16 50Z", "M16 50 L48 26 L80 50 Q78 74 48 88 Q18 74 16 50Z")[index % 4]
    d.add(path(field, fill=d.down(one, mix(one, two, 0.5)), stroke="#0b102c", stroke_width=7), path(half, fill=two, opacity=0.65), path(field, fill="none", stroke=d.down("#fff0bd", "#eebd5a", "#a9681f"), stroke_width=3.6), group(path(mark, fill=two, stroke=two, stroke_width=4, fill_rule="evenodd", opacity=0.7), path(mark, fill=d.down(WHITE, "#fff3d2"), fill_rule="evenodd"), transform="translate(22,19) scale(1.08)"))
    return d


def ring(level):
    """A frame around a player's portrait; the portrait lies 8 inside."""
    d = Drawing(104, 104)
    light, middle, dark = QUALITIES[level - 1]
    d.add(rect(4, 4, 96, 96, 16, fill="none", stroke="#0b102c", stroke_width=8), rect(4, 4, 96, 96, 16, fill="none", stroke=d.down(light, middle, dark, x2=1), stroke_width=5))
    for turn in range(0, 360, 90 if level < 4 else 45):
        reach = 52 if turn % 90 else 50
        far = 13 if turn % 90 else 0
        d.add(group(path(f"M52 {52 - reach - far + 1} L{57 + level * .5} {58 - reach - far + level} L52 {66 - reach - far + level} L{47 - level * .5} {58 - reach - far + level}Z", fill=d.down(WHITE, light, middle), stroke="#0b102c", stroke_width=1.6), transform=f"rotate({turn} 52 52)"))
    return d


def sky_sign(draw):
    d = Drawing(64, 64)
    d.add(circle(32, 32, 30, fill=d.down("#31449c", "#10173f"), stroke=d.down("#fff0bd", "#eebd5a", "#a9681f"), stroke_width=2.4))
    draw(d)
    return d


def small_cloud(d, y=0, colors=("#ffffff", "#b5c2ea")):
    return path(f"M16 {40 + y} Q10 {40 + y} 11 {33 + y} Q13 {28 + y} 19 {29 + y} Q21 {19 + y} 31 {20 + y} Q40 {20 + y} 42 {28 + y} Q52 {27 + y} 52 {35 + y} Q51 {40 + y} 46 {40 + y}Z", fill=d.down(*colors), stroke=INK, stroke_width=1.8)


WEATHER = dict(
    sun=lambda d: d.add(path(star_points(32, 32, 24, 14, 10), fill=GOLD, stroke=INK, stroke_width=1.6), circle(32, 32, 12, fill=d.down("#fffbe0", "#ffc45c"), stroke="#a15f17", stroke_width=1.6)),
    rain=lambda d: d.add(small_cloud(d, -5), *[path(f"M{x} {y} l-3 9", stroke="#7fd0ff", stroke_width=3.2, stroke_linecap="round") for x, y in ((22, 41), (33, 43), (44, 41))]),
    snow=lambda d: d.add(small_cloud(d, -5), *[path(star_points(x, y, 5, 1.8, 6), fill=WHITE) for x, y in ((21, 45), (33, 49), (45, 45))]),
    thunder=lambda d: d.add(path("M34 30 L24 45 H31 L27 57 L42 40 H34 L39 30Z", fill=d.down("#fff9c0", GOLD), stroke=INK, stroke_width=1.6), small_cloud(d, -8, ("#c9d2f0", "#6a78ac"))),
    fog=lambda d: d.add(*[path(f"M{x} {y} h{w}", stroke="#d8e0f8", stroke_width=5, stroke_linecap="round", opacity=o) for x, y, w, o in ((18, 20, 24, 0.6), (13, 29, 38, 0.9), (17, 38, 32, 0.8), (22, 47, 18, 0.5))]),
    wind=lambda d: d.add(group(path(ELEMENTS["wind"][1], fill="#e6fff4", stroke=INK, stroke_width=1), transform="translate(5,5) scale(1.12)")),
    night=lambda d: d.add(path("M38 14 A20 20 0 1 0 50 42 A17 17 0 0 1 38 14Z", fill=d.down("#fffbe0", "#ffdf9c"), stroke=INK, stroke_width=1.6), path(star_points(46, 22, 5, 1.6, 4), fill=WHITE)))


def beast(name):
    """The spirits that help a team."""
    d = Drawing(96, 96)
    grounds = dict(drake=("#8ff0e6", "#14506c"), phoenix=("#ffd08a", "#7a1f2c"), wolf=("#d6e4ff", "#2c3a80"), turtle=("#d0f0a0", "#23503c"))
    light, dark = grounds[name]
    clip = d.clip(rect(0, 0, 96, 96, 11))
    edge = dict(stroke=LINE, stroke_width=2.2, stroke_linejoin="round")
    eye = lambda x, y, c, s=1: ellipse(x, y, 6.5 * s, 7 * s, fill=WHITE, stroke=LINE, stroke_width=1.6) + ellipse(x + 1, y, 4 * s, 5.6 * s, fill=c) + ellipse(x + 1.4, y, 1.6 * s, 4 * s, fill=INK) + circle(x - 0.6, y - 2.6 * s, 1.5 * s, fill=WHITE)
    if name == "drake":
        parts = [path("M30 26 Q16 16 18 2 Q30 8 40 22Z M52 22 Q52 8 64 0 Q68 14 62 26Z", fill=d.down("#fff6d8", "#d8a868", "#7a5030"), **edge), path("M16 96 Q8 60 24 36 Q36 18 58 24 Q72 30 76 42 L92 52 Q96 62 86 68 Q72 74 60 70 Q60 84 68 96Z", fill=d.slope((10, 20), (90, 96), "#a8fff0", "#3fb8b4", "#145a70"), **edge),
                 path("M24 36 L10 30 L18 46 L4 48 L16 60 L4 68 L14 76Z", fill=d.down("#ff9a6c", "#c9404a"), **edge), path("M56 70 Q74 66 90 58", fill="none", stroke=LINE, stroke_width=2.2, stroke_linecap="round"), path("M82 62 l2 6 4 -8Z", fill=WHITE), ellipse(84, 50, 2.4, 1.6, fill=LINE), eye(56, 42, "#ffb83c"), path("M46 33 L64 36", stroke=LINE, stroke_width=3.4, stroke_linecap="round"), path("M30 78 Q38 72 34 62 M38 92 Q48 84 44 72", fill="none", stroke="#145a70", stroke_width=2)]
    elif name == "phoenix":
        parts = [path("M50 30 Q44 10 56 0 Q54 14 62 20 Q60 8 72 4 Q66 18 70 30Z M34 34 Q20 20 26 4 Q32 20 44 24Z", fill=d.down("#fff3a0", "#ff9a3c", "#d8453f"), **edge), path("M20 96 Q12 62 30 40 Q44 24 62 32 Q74 38 74 52 Q76 72 62 80 Q64 90 70 96Z", fill=d.slope((16, 20), (80, 96), "#ffe08a", "#f0622f", "#8d1f2a"), **edge),
                 path("M70 48 Q88 50 90 62 Q80 64 70 60Z", fill=d.down("#fff3c8", GOLD, "#b5642a"), **edge), eye(60, 48, "#e2402f"), path("M50 40 Q58 36 66 40", fill="none", stroke=LINE, stroke_width=3, stroke_linecap="round"), path("M26 70 Q38 62 40 74 Q50 66 52 80 Q60 74 62 84 M24 86 Q36 78 40 90 Q50 82 54 94", fill="none", stroke="#8d1f2a", stroke_width=2.2)]
    elif name == "wolf":
        parts = [path("M22 44 L20 8 L44 28Z M56 28 L76 8 L74 46Z", fill=d.down("#eef3ff", "#8a9ad0", "#3c4a86"), **edge), path("M26 36 L25 18 L37 29Z M62 29 L71 18 L70 36Z", fill="#f0a8b8"), path("M12 96 L16 70 L8 62 L18 54 Q20 30 48 26 Q76 30 78 54 L88 62 L80 70 L84 96Z", fill=d.slope((10, 20), (90, 96), "#ffffff", "#a9b8e6", "#4a5a9c"), **edge),
                 path("M48 26 L40 50 L30 62 Q40 84 48 86 Q56 84 66 62 L56 50Z", fill=d.down("#ffffff", "#dfe6ff"), stroke="#7a88bc", stroke_width=1.4), path("M42 66 H54 L48 73Z", fill=LINE), path("M48 73 V78 Q42 82 38 78 M48 78 Q54 82 58 78", fill="none", stroke=LINE, stroke_width=2.2, stroke_linecap="round"), eye(35, 53, "#4fb0ff"), eye(61, 53, "#4fb0ff"), path("M26 44 L42 48 M70 44 L54 48", stroke=LINE, stroke_width=3, stroke_linecap="round"), path("M48 30 L53 38 L48 46 L43 38Z", fill=d.down("#e3fffb", TEAL), stroke=LINE, stroke_width=1.4)]
    else:
        parts = [path("M0 96 Q-2 40 36 26 Q66 22 74 52 L60 96Z", fill=d.slope((0, 20), (70, 96), "#e0c89a", "#8a7a4c", "#3c4a34"), **edge), path("M22 40 L36 30 L50 38 L48 54 L32 58 L20 52Z M50 38 L66 42 M48 54 L62 64 M32 58 L30 78 M20 52 L4 60", fill="#6fa05c", fill_opacity=0.7, stroke="#3c4a34", stroke_width=2.4, stroke_linejoin="round"), path("M40 96 Q36 76 48 66 Q50 44 72 44 Q94 48 92 66 Q88 80 72 80 Q68 88 72 96Z", fill=d.slope((40, 40), (92, 96), "#d8f0a0", "#7ab06a", "#2f5c48"), **edge),
                 eye(70, 58, "#8a5a2a", 0.95), path("M60 50 Q70 46 78 52", fill="none", stroke=LINE, stroke_width=2.6, stroke_linecap="round"), path("M78 72 Q86 72 90 66", fill="none", stroke=LINE, stroke_width=2.2, stroke_linecap="round"), path("M30 28 Q28 14 38 8 Q36 16 42 22 Q46 14 54 14 Q50 22 44 30Z", fill="#8fd05c", **edge)]
    d.add(group(rect(0, 0, 96, 96, fill=d.round((0, light, 1), (1, dark, 1), cx=0.4, cy=0.3, r=0.8)), path("M0 66 L76 0 H96 V6 L0 90Z", fill=WHITE, opacity=0.1), *parts, clip_path=clip))
    return d


def core(colors):
    d = Drawing(72, 72)
    light, middle, dark = colors
    d.add(circle(36, 38, 30, fill=INK, opacity=0.4), circle(36, 35, 29, fill=d.round((0, WHITE, 1), (0.25, light, 1), (0.65, middle, 1), (1, dark, 1), cx=0.36, cy=0.3, r=0.8), stroke=d.down("#fff0bd", "#eebd5a", "#a9681f"), stroke_width=3), path(star_points(36, 36, 15, 4, 4), fill=WHITE, opacity=0.85), path("M18 26 Q24 12 40 11", fill="none", stroke=WHITE, stroke_opacity=0.7, stroke_width=3.4, stroke_linecap="round"))
    return d


# Eyes, mouth, and what else is in a face, in the order of their code points from 1f600 on.
FACES = """dot grin|happy teeth|happy grin tears|wide grin|happy grin|happy grin sweat|squint grin|happy smile halo|firm smile horns|wink smile|happy smile blush|happy tongue|shut smile|heart grin|glasses smile|side smirk|dot flat|shut flat|side frown
shut frown sweat|shut frown|dot wavy|squint wavy|dot kiss|wink kiss love|happy kiss|shut kiss blush|dot tongue|wink tongue|squint tongue|shut frown|dot frown brows|firm frown|firm frown red|dot frown tear|squint frown|shut flat steam|shut frown tear|wide open brows|wide open brows|wide teeth pale
squint open|shut open tear|squint open|dot teeth|shut open tears|wide open|wide small|wide open sweat|wide scream pale|wide open|wide flat blush|shut open snore|cross open|dot none""".replace("\n", "|").split("|")


def smiley(words):
    eyes, mouth, *more = words.split()
    d = Drawing(40, 40)
    skin = ("#ffb8a0", "#e6504a", "#8d1f2c") if "red" in more else ("#f4f8ff", "#a9c4f0", "#5a6fb0") if "pale" in more else ("#fff6c8", "#ffcf5c", "#d98a2b")
    stroke = dict(fill="none", stroke="#4a2410", stroke_width=2.3, stroke_linecap="round", stroke_linejoin="round")
    if "horns" in more:
        d.add(path("M7 12 Q2 6 5 1 Q11 3 14 7Z M33 12 Q38 6 35 1 Q29 3 26 7Z", fill="#a35ad8", stroke="#3a1448", stroke_width=1.4))
        skin = ("#ead0ff", "#a86ae0", "#5a2a9c")
    d.add(circle(20, 21, 17, fill=d.round((0, skin[0], 1), (0.6, skin[1], 1), (1, skin[2], 1), cx=0.38, cy=0.3, r=0.8), stroke="#7c4310" if len(more) == 0 or more[0] not in ("red", "pale", "horns") else "#3a2450", stroke_width=1.5))
    for x, side in ((13.5, -1), (26.5, 1)):
        shown = eyes if eyes != "wink" or side < 0 else "happy"
        if shown in ("dot", "firm", "wink"):
            d.add(ellipse(x, 18, 2.2, 3, fill="#4a2410"), circle(x - 0.6, 17, 0.8, fill=WHITE))
        if shown == "firm":
            d.add(path(f"M{x + 4 * side} 11.5 L{x - 3.5 * side} 14.5", **stroke))
        drawings = dict(happy=f"M{x - 3.4} 19 Q{x} 14 {x + 3.4} 19", shut=f"M{x - 3.4} 17.5 Q{x} 20.5 {x + 3.4} 17.5", squint=f"M{x + 3 * side} 14.8 L{x - 2.6 * side} 17.8 L{x + 3 * side} 20.6", cross=f"M{x - 2.6} 15.4 L{x + 2.6} 20.6 M{x + 2.6} 15.4 L{x - 2.6} 20.6")
        if shown in drawings:
            d.add(path(drawings[shown], **stroke))
        if shown in ("wide", "side"):
            d.add(circle(x, 17.5, 4, fill=WHITE, stroke="#4a2410", stroke_width=1.3), circle(x + (1.6 if shown == "side" else 0), 17.5, 1.9, fill="#4a2410"))
        if shown == "heart":
            d.add(path(f"M{x} 22 C{x - 7} 17 {x - 4} 11.5 {x} 15 C{x + 4} 11.5 {x + 7} 17 {x} 22Z", fill=RED, stroke="#7a1420"))
        if "brows" in more:
            d.add(path(f"M{x + 3.6 * side} 12.4 Q{x} 10 {x - 3 * side} 9.6", **stroke))
        if "blush" in more:
            d.add(ellipse(x + 3.6 * side, 24, 3.4, 2, fill="#ff6a6a", opacity=0.55))
        if "tears" in more or "tear" in more and side > 0:
            d.add(path(f"M{x + 2.4 * side} 20 Q{x + 6 * side} 27 {x + 3 * side} 29 Q{x - 0.5 * side} 28 {x + 2.4 * side} 20Z", fill="#6fc8ff", stroke="#2a70b8"))
    if eyes == "glasses":
        d.add(path("M4.5 14 H35.5 L34 20 Q30 24 23.5 20 L21.5 16.5 H18.5 L16.5 20 Q10 24 6 20Z", fill="#1a1440", stroke=INK), path("M8 16 L12 20 M26 16 L30 20", stroke=WHITE, stroke_opacity=0.6, stroke_width=1.6))
    lines = dict(smile="M13 26 Q20 32 27 26", smirk="M16 28 Q23 29 27 25", flat="M14 28 H26", frown="M14 30 Q20 24.6 26 30", wavy="M13 28.5 Q16 25.5 19 28.5 Q22 31 27 27.5", kiss="M19 25 Q23 26 20 28 Q23.5 29.5 19 31")
    opened = dict(grin="M12 25 H28 Q26 34 20 34 Q14 34 12 25Z", open="M15.5 29 Q16 24.6 20 24.6 Q24 24.6 24.5 29 Q24 33.4 20 33.4 Q16 33.4 15.5 29Z", small="M17.5 29 Q18 26.6 20 26.6 Q22 26.6 22.5 29 Q22 31.4 20 31.4 Q18 31.4 17.5 29Z", scream="M15 28 Q15 23 20 23 Q25 23 25 28 Q25 35 20 35 Q15 35 15 28Z", teeth="M12.5 25.5 H27.5 V31 H12.5Z", tongue="M12 25 H28 Q26 31 20 31 Q14 31 12 25Z")
    if mouth in lines:
        d.add(path(lines[mouth], **stroke))
    if mouth in opened:
        d.add(path(opened[mouth], fill=WHITE if mouth == "teeth" else "#7a1c28", stroke="#4a2410", stroke_width=1.6, stroke_linejoin="round"))
        if mouth == "grin":
            d.add(path("M13.6 25.8 H26.4 L25.8 28.4 H14.2Z", fill=WHITE))
        if mouth == "teeth":
            d.add(path("M12.5 28.2 H27.5 M17.5 25.5 V31 M22.5 25.5 V31", stroke="#4a2410", stroke_width=1.1))
        if mouth == "tongue":
            d.add(path("M17.6 28 H24.6 V32.6 Q24 36 21 36 Q18 36 17.6 32.6Z", fill="#ff7a8a", stroke="#7a1c28", stroke_width=1.3))
    extra = dict(sweat=path("M33 6 Q38 13 34.6 15.4 Q30.4 15 33 6Z", fill="#8fd8ff", stroke="#2a70b8"), halo=ellipse(20, 3.6, 11, 2.8, fill="none", stroke=GOLD, stroke_width=2.2), love=path("M33 31 C26 26 29 20.5 33 24 C37 20.5 40 26 33 31Z", fill=RED, stroke="#7a1420"),
                 steam=path("M9 29 q-6 0 -7 4 q5 2 8 -1Z M31 29 q6 0 7 4 q-5 2 -8 -1Z", fill=WHITE, stroke="#8aa0d0"), snore=path("M27 9 h6 l-6 6 h6 M34 2 h4 l-4 4 h4", fill="none", stroke="#dfe8ff", stroke_width=1.8, stroke_linejoin="round"))
    d.add(*[extra[word] for word in more if word in extra])
    return d


def stage(kind):
    """A place on the map of a chapter: a fight, a hard one, its lord."""
    d = Drawing(100, 100)
    light, middle, dark = (("#b5d0ff", "#4a6fd0", "#1c2a70"), ("#ecd0ff", "#8f52d8", "#3a1670"), ("#ffc0a8", "#d8453f", "#5d1024"))[kind - 1]
    d.add(ellipse(50, 88, 40, 10, fill=INK, opacity=0.45), path("M50 6 L88 28 V68 L50 92 L12 68 V28Z", fill=d.slope((14, 10), (86, 90), light, middle, dark), stroke="#0b102c", stroke_width=3, stroke_linejoin="round"), path("M50 15 L80 32 V64 L50 83 L20 64 V32Z", fill=d.down(dark, "#0f1538"), stroke=d.down("#fff0bd", "#eebd5a", "#a9681f"), stroke_width=3, stroke_linejoin="round"))
    mark = (CLASSES["blade"][1], SKILLS["curse"][1], SKILLS["fear"][1])[kind - 1]
    d.add(group(path(mark, fill=INK, opacity=0.6, transform="translate(0,2)", fill_rule="evenodd"), path(mark, fill=d.down(WHITE, light), fill_rule="evenodd"), transform="translate(23,22) scale(1.12)"))
    return d


def standing(name):
    d = Drawing(300, 320)
    d.add(ellipse(150, 304, 74, 12, fill=d.round((0, INK, 0.5), (1, INK, 0))), group(whole(d, name), transform="translate(156,304)"))
    return d


def reduced(drawing, scale):
    drawing.scale = scale
    return drawing


def pictures():
    for name in HEROES:
        yield f"UIRes/HeroIcon/{name}", portrait(name)
        yield f"UIRes/PlayerHeadIcon/{name}", portrait(name)
        if name in FIGURES:
            yield f"UIRes/HeroPicture/{name}", standing(name)
    for name in (name for name in CARDS if name not in ENEMIES):
        yield f"UIRes/FashionPicture/{name}", reduced(card(name), 0.4)
        yield f"UIRes/leaderCard/{name}", reduced(card(name), 0.25)
    for name, draw in ITEMS.items():
        yield f"UIRes/MaterialIcon/{name}", icon(draw, 80)
    for name, draw in EQUIPMENT.items():
        yield f"UIRes/EquipIcon/{name}", icon(draw, 80)
    for name, (colors, mark) in SKILLS.items():
        yield f"UIRes/SkillIcon/{name}", skill(colors, mark)
    for ending, size in (("", 34), ("_b", 72)):  # in the unit's bar, and alone
        for name, mark in BUFFS.items():
            yield f"UIRes/BattleUI/buff_{name}_up{ending}", buff(mark, True, size=size)
            yield f"UIRes/BattleUI/buff_{name}_down{ending}", buff(mark, False, size=size)
        for name, (mark, good) in STATES.items():
            yield f"UIRes/BattleUI/buff_{name}{ending}", buff(SKILLS[mark][1], good, False, size)
    for level in range(1, 7):
        yield f"UIRes/UserHeadIcon/grade_{level}", grade(level)
        yield f"UIRes/PlayerHeadIcon/frame_{level}", ring(level)
        yield f"UIRes/MaterialIcon/quality_{level}", quality(level)
    for name in ("brom", "lyra", "kael"):  # those who train others for the arena
        yield f"UIRes/UserHeadIcon/{name}", portrait(name)
    for index in range(8):
        yield f"UIRes/UserHeadIcon/guild_{index + 1}", emblem(index)
    for name, draw in WEATHER.items():
        yield f"UIRes/Weather/{name}", sky_sign(draw)
    for name in ("drake", "phoenix", "wolf", "turtle"):
        yield f"UIRes/GodBeastIcon/{name}", beast(name)
    for i, colors in enumerate((FIRE, FROST, NATURE, HOLY, SHADOW), 1):
        yield f"UIRes/GodBeastIcon/core_{i}", core(colors)
    for i, words in enumerate(FACES):
        yield f"UIRes/ChatEmoji/{0x1f600 + i:x}", smiley(words)
    for kind in (1, 2, 3):
        yield f"UIRes/LevelIcon/level_{kind}", stage(kind)
