"""The secret islands: the maps of their ways, the signs of their rooms, and the halidoms that travellers wear."""
from math import hypot

from goods import CORAL, CROSSED, GRAPE, JADE, SILVER_, SKY, mark
from icons import chest, icon, shop
from named import GILDED, HIDE, SKILLS, STEELY, outlined
from places import RED_ROOF, TEAL_ROOF, VIOLET_ROOF
from scenery import *
from style import *
from tales import island

# Where the rooms stand on the map, in its own pixels; "IslandsMap" in the layout has them too. Roads lead to the next two.
SIZE = (1920, 960)
PLACES = ((150, 470), (297, 330), (444, 560), (591, 350), (738, 610), (885, 400), (1032, 640), (1179, 380), (1326, 600), (1473, 330), (1620, 560), (1767, 450))
GOLDEN = ("#fff0bd", "#f0b03c", "#8a4a14")
GRASS, SAND, REEF = ("#c9ec8a", "#6fb870", "#357a64"), ("#f5dca0", "#cfa060", "#8a6048"), ("#dcb8f0", "#8a62b8", "#4a3480")


def grown(number):
    """Where an island's trees stand, and its house if it has one."""
    x, y = PLACES[number]
    side = 1 if number % 2 else -1
    return [(x + side * (62 + 16 * i), y + 4 + 15 * i) for i in range(2 + number % 2)], (x - side * 70, y + 24) if number % 4 == 2 else None


def waters(colors, lands, trees, roof, seed):
    """A sea with an island for each room, as seen from a gull."""
    w, h = SIZE
    d = Drawing(w, h)
    d.add(water(d, 0, 0, w, h, colors, ("#e6f6ff", "#a9d8f8"), seed, 190))
    random = Random(seed)
    for number, (x, y) in enumerate(PLACES):
        d.add(island(d, x, y + 10, 96 + number % 3 * 10, 60 + number % 2 * 10, seed + number, lands[number % len(lands)]))
    for number in range(len(PLACES)):
        wood, home = grown(number)
        for x, y in wood:
            d.add(trees(d, x, y, random.uniform(0.3, 0.42), number))
        if home:
            d.add(house(d, *home, 34, 18, ("#fff0d0", "#d8a878", "#8a5c50"), roof, chimney=False))
    lord_x, lord_y = PLACES[-1]
    d.add(castle(d, lord_x + 6, lord_y - 26, 0.32, ("#c9b0dc", "#7a5cb0", "#3c2868"), roof, RED))
    for i in range(7):
        d.add(cloud(d, 90 + i * 290, (70, 880, 130, 900, 60, 860, 110)[i], 1.0 + i % 3 * 0.2, "#ffffff", "#b9d4f5", seed + i, 0.7))
    return d.add(rect(0, 0, w, h, fill=d.round((0.6, INK, 0), (1, INK, 0.45), r=0.8)))


def roads():
    """What lies over any of the seas: the ways from room to room, around trees and houses."""
    d = Drawing(*SIZE)
    things = [thing for number in range(len(PLACES)) for wood, home in [grown(number)] for thing in [*wood, *([home] if home else [])]]
    dots = []
    for i, (x, y) in enumerate(PLACES):
        for number, (to_x, to_y) in enumerate(PLACES[i + 1:i + 3]):
            bend = 26 if (i + number) % 2 else -26
            over_x, over_y = (x + to_x) / 2, (y + to_y) / 2 + bend
            steps = round(hypot(to_x - x, to_y - y) / 17)
            for t in (step / steps for step in range(steps + 1)):
                at_x, at_y = ((1 - t) ** 2 * a + 2 * t * (1 - t) * b + t * t * c for a, b, c in ((x, over_x, to_x), (y, over_y, to_y)))
                if all(hypot((at_x - a) / 30, (at_y - b + 22) / 38) > 1 for a, b in things):
                    dots.append((at_x, at_y))
    return d.add(*[circle(round(x), round(y), 5.5, fill="#0c1a4c", opacity=0.55) for x, y in dots], *[circle(round(x), round(y), 3.3, fill="#fff6d8") for x, y in dots])


def pine(d, x, y, s, number):
    return fir(x, y, s, "#2f6a5c", "#8fd0a0")


def leafy(d, x, y, s, number):
    return tree(d, x, y, s, ("#d8f0a0", "#6fb870", "#2f6a5c"), number)


def coral(d, x, y, s, number):
    return tree(d, x, y, s, ("#ffd0e6", "#d878b8", "#7a3a78"), number)


# --- Signs of the rooms

def landing(d):
    d.add(path("M24 8 V33", stroke=INK, stroke_width=4.4), path("M24 8 V33", stroke="#c98a4b", stroke_width=2), outlined(d, "M27 8 Q42 16 40 30 H27Z", ("#fff6e0", "#f0d0b0", "#c99a80"), 1.8), outlined(d, "M21 12 Q10 18 10 30 H21Z", CORAL, 1.8), outlined(d, "M5 33 H43 Q40 44 32 44 H16 Q8 44 5 33Z", ("#d98e4e", "#a8622f", "#6d3a1b"), 2))


def blades(d):
    d.add(mark(d, CROSSED, 24, 24, 40, (WHITE, "#b9c6e6"), "#27346c"))


def brute(d):
    d.add(outlined(d, "M8 38 Q4 10 24 8 Q44 10 40 38 L32 42 H16Z", ("#ffb09c", "#d8504a", "#6f1726"), 2), outlined(d, "M9 18 L3 3 L17 11Z M39 18 L45 3 L31 11Z", ("#fffbe8", "#e6d4b0", "#a98a5c"), 1.8), path("M14 22 L21 25 L14 29Z M34 22 L27 25 L34 29Z", fill="#fff0a0", stroke=INK, stroke_width=1.2), path("M16 34 H32 M20 34 V38 M28 34 V38", stroke=INK, stroke_width=2.4))


def crown(d):
    d.add(outlined(d, "M5 14 L15 23 L24 7 L33 23 L43 14 L39 40 H9Z", GILDED, 2.2), *[circle(x, y, 3, fill=RED, stroke=INK, stroke_width=1.4) for x, y in ((5, 13), (24, 6), (43, 13))], outlined(d, "M9 35 H39 L38 42 H10Z", ("#ffe3f0", "#d84a78", "#7a1c40"), 1.6))


def somebody(d):
    d.add(outlined(d, "M6 8 H42 V33 H26 L16 43 V33 H6Z", ("#ffffff", "#d6e0fa", "#8fa4d8"), 2), path("M17 18 Q18 12 24 12 Q31 12 31 18 Q31 22 25 24 V26", fill="none", stroke="#27346c", stroke_width=3.6, stroke_linecap="round"), circle(25, 30, 2.2, fill="#27346c"))


def favour(d):
    d.add(path("M12 4 V45", stroke=INK, stroke_width=5.4, stroke_linecap="round"), path("M12 4 V45", stroke="#c98a4b", stroke_width=2.6, stroke_linecap="round"), outlined(d, "M13 6 H42 L35 17 L42 28 H13Z", JADE, 2), path(star_points(25, 17, 8, 3.4), fill=CREAM, stroke=INK, stroke_width=1))


def fog(d):
    d.add(*[path(f"M{x} {y} h{w}", stroke=color, stroke_width=7, stroke_linecap="round") for x, y, w, color in ((12, 12, 22, "#dfe8ff"), (7, 22, 34, "#b9c8f0"), (14, 32, 26, "#dfe8ff"), (9, 41, 20, "#a9b8e6"))])


def fire(d):
    d.add(path("M9 40 L39 32 M9 32 L39 40", stroke=INK, stroke_width=8.4, stroke_linecap="round"), path("M9 40 L39 32 M9 32 L39 40", stroke="#a8622f", stroke_width=5, stroke_linecap="round"), outlined(d, "M14 33 Q8 22 17 14 Q18 20 22 20 Q20 10 28 3 Q29 12 35 18 Q40 26 33 33Z", ("#ffe08a", "#f88a3c", "#d8453f"), 1.8), path("M20 33 Q17 26 23 21 Q25 26 28 25 Q31 29 28 33Z", fill="#fffbe0"))


def rumour(d):
    d.add(circle(24, 24, 18, fill=d.down(*GRAPE), stroke=INK, stroke_width=2), path("M17 19 Q18 12 24 12 Q32 12 32 19 Q32 24 25 26 V29", fill="none", stroke=WHITE, stroke_width=4, stroke_linecap="round"), circle(25, 35, 2.5, fill=WHITE))


def ambush(d):
    d.add(outlined(d, "M24 3 L46 42 H2Z", ("#ffe9a6", "#f0a03c", "#b5501a"), 2.2), path("M24 15 V29", stroke=INK, stroke_width=5, stroke_linecap="round"), circle(24, 36, 2.8, fill=INK))


ROOMS = (landing, blades, brute, crown, somebody, favour, shop, fog, fire, chest, rumour, ambush)


# --- Halidoms

def lantern(d):
    d.add(path("M17 11 Q24 0 31 11", fill="none", stroke=GOLD, stroke_width=2.6), outlined(d, "M14 11 H34 L31 16 H17Z", GILDED, 1.7), outlined(d, "M14 17 H34 L37 36 H11Z", ("#dff6ff", "#6fa8d8", "#24407c"), 2), path("M20 17 L18 36 M28 17 L30 36", stroke=GOLD, stroke_width=2), path(star_points(24, 27, 7, 2.2, 4), fill=WHITE), outlined(d, "M10 36 H38 L36 43 H12Z", GILDED, 1.7))


def oar(d):
    d.add(group(rect(21.8, 14, 4.4, 33, 2, fill="#c98a4b", stroke=INK, stroke_width=1.7), outlined(d, "M24 -5 Q33 0 31 17 H17 Q15 0 24 -5Z", ("#ffe3ae", "#d8924a", "#7a4424"), 2), path("M24 -2 V16", stroke="#7a4424", stroke_width=1.6), path("M20 1 Q24 -3 28 1", fill="none", stroke="#3fc7c4", stroke_width=2.6), transform="rotate(40 24 24)"))


def shell(d):
    d.add(outlined(d, "M24 44 Q2 34 6 15 Q14 3 24 6 Q34 3 42 15 Q46 34 24 44Z", ("#fff0f5", "#f5a8bc", "#a8486c"), 2.2), path("M24 42 V8 M24 42 Q12 28 13 10 M24 42 Q36 28 35 10 M24 42 Q7 30 7 19 M24 42 Q41 30 41 19", fill="none", stroke="#a8486c", stroke_width=1.6), outlined(d, "M17 41 H31 L28 46 H20Z", GILDED, 1.5))


def bell(d):
    d.add(circle(24, 7, 4, fill="none", stroke=INK, stroke_width=4.6), circle(24, 7, 4, fill="none", stroke=GOLD, stroke_width=2.4), outlined(d, "M24 10 Q37 12 37 28 L42 37 H6 L11 28 Q11 12 24 10Z", GOLDEN, 2.2), path("M10 32 H38", stroke="#8a4a14", stroke_width=2), ellipse(24, 38, 13, 3.6, fill="#40210f"), path("M16 18 Q18 14 22 13", fill="none", stroke=WHITE, stroke_width=2.4, stroke_linecap="round"))


def old_map(d):
    d.add(outlined(d, "M5 10 L18 6 L31 11 L43 7 V38 L31 42 L18 37 L5 41Z", ("#fff3d6", "#e2c48c", "#b58a4c"), 2), path("M18 6 V37 M31 11 V42", stroke="#b58a4c", stroke_width=1.6), path("M10 33 Q16 24 22 28 Q28 32 30 20", fill="none", stroke="#a8486c", stroke_width=2.4, stroke_dasharray="3.6 3"), path("M33 14 L40 21 M40 14 L33 21", stroke=RED, stroke_width=3.2, stroke_linecap="round"))


def feather(d):
    d.add(outlined(d, "M8 42 Q10 16 40 4 Q44 26 20 37Z", ("#ffffff", "#dfe8ff", "#8fa4d8"), 2), path("M7 44 Q18 25 36 9", fill="none", stroke="#5b6cae", stroke_width=2), path("M24 14 L27 20 M17 22 L21 27 M30 28 L25 26", stroke="#8fa4d8", stroke_width=1.6))


def half_crown(d):
    d.add(outlined(d, "M5 16 L15 25 L24 8 L27 16 L23 24 L28 30 L24 42 H9Z", GILDED, 2.2), *[circle(x, y, 3, fill=TEAL, stroke=INK, stroke_width=1.4) for x, y in ((5, 15), (24, 7))], path("M10 36 H24", stroke="#8a4a14", stroke_width=2), path("M34 14 l3 5 M38 26 l5 1 M33 37 l4 4", stroke=GOLD, stroke_width=2.4, stroke_linecap="round"))


def knot(d):
    rope = "M6 34 Q20 40 24 24 Q28 8 36 12 Q42 18 30 24 Q14 30 14 18 Q16 8 26 16 Q38 26 42 38"
    d.add(path(rope, fill="none", stroke=INK, stroke_width=9.6, stroke_linecap="round"), path(rope, fill="none", stroke="#d8a86c", stroke_width=6.2, stroke_linecap="round"), path(rope, fill="none", stroke="#8a5c34", stroke_width=6.2, stroke_dasharray="1.4 4.6"))


HALIDOMS = dict(lantern=lantern, oar=oar, shell=shell, tongue=bell, map=old_map, feather=feather, crown=half_crown, knot=knot)


def curse(shape):
    def draw(d):
        d.add(path(star_points(24, 24, 23, 17, 11), fill=d.round((0, "#b03a78", 1), (1, "#2c0c34", 1)), stroke=INK, stroke_width=2, stroke_linejoin="round"), mark(d, shape, 24, 24, 28, ("#ffe3f0", "#f08fa6"), "#2c0c34"))
    return draw


CURSES = dict(air=curse(SKILLS["gale"][1]), grudge=curse(SKILLS["curse"][1]), way=curse(SKILLS["guard"][1]))

# The six places of a boat, where halidoms are worn.
PARTS = ("M4 14 H30 Q44 16 46 12 Q42 40 24 40 H4Z", "M6 42 L30 14 L34 18 L10 46Z M28 12 Q34 0 45 3 Q48 14 36 20Z", "M5 12 H43 V40 H5Z M10 17 V35 H21 V17Z M27 17 V35 H38 V17Z", "M22 3 H26 V45 H22Z M28 6 Q44 18 40 34 H28Z M20 12 Q8 20 9 34 H20Z",
         "M24 2 A22 22 0 1 0 24.1 2Z M24 9 A15 15 0 1 1 23.9 9Z M22 4 H26 V44 H22Z M4 22 H44 V26 H4Z", "M8 3 H13 V45 H8Z M15 5 L44 14 L15 25Z")


def part(shape):
    d = Drawing(48, 48, 40 / 48)
    return d.add(circle(24, 24, 23, fill="#0b102c"), circle(24, 24, 20.5, fill=d.down("#5878d0", "#20306f"), stroke="#c9d6ff", stroke_width=1.6), mark(d, shape, 24, 24, 25))


# --- What all of that lies on

def socket():
    d = Drawing(84, 84)
    return d.add(circle(42, 43.5, 39, fill=INK, opacity=0.6), circle(42, 42, 39, fill=d.slope((10, 8), (74, 76), "#c3cde8", "#5c6c9c", "#2a3464"), stroke=INK, stroke_width=2), circle(42, 42, 32, fill=d.round((0, "#3a5a9c", 1), (1, "#121a48", 1)), stroke=INK, stroke_width=1.6),
                 *[path(f"M{42 + 35.4 * x:.1f} {42 + 35.4 * y:.1f} l0 -3.4 l3.4 3.4 l-3.4 3.4 l-3.4 -3.4Z", fill=GOLD, stroke=INK, stroke_width=0.8) for x, y in ((0, -1), (1, 0), (0, 1), (-1, 0))])


def disc():
    d = Drawing(96, 96)
    return d.add(ellipse(48, 84, 36, 9, fill=INK, opacity=0.4), circle(48, 49, 41, fill="#40250c"), circle(48, 47, 41, fill=d.slope((10, 6), (86, 90), *GOLDEN), stroke=INK, stroke_width=2), circle(48, 47, 34, fill=d.round((0, "#5f86d8", 1), (1, "#1a2868", 1)), stroke="#40250c", stroke_width=1.8))


def pin():
    d = Drawing(40, 44)
    return d.add(ellipse(20, 41, 9, 2.6, fill=INK, opacity=0.5), path("M20 41 Q6 25 6 15 A14 14 0 1 1 34 15 Q34 25 20 41Z", fill=d.down("#ffab9a", RED, "#8d2029"), stroke=INK, stroke_width=2), circle(20, 15, 6, fill=CREAM, stroke=INK, stroke_width=1.6))


def pair():
    d = Drawing(32, 32)
    return d.add(circle(16, 16, 15, fill="#0b102c"), *[circle(x, 16, 6.2, fill="none", stroke=c, stroke_width=3) for x, c in ((11.5, GOLD), (20.5, TEAL))])


def sail(colors):
    def draw(d):
        d.add(outlined(d, "M25 5 Q44 18 39 33 H25Z", colors, 2), outlined(d, "M22 11 Q10 20 10 33 H22Z", ("#fffdf0", "#e6d8c0", "#b5a080"), 1.8), outlined(d, "M6 36 H42 Q38 45 31 45 H17 Q9 45 6 36Z", ("#c98a4b", "#8a5226", "#472607"), 1.8))
    return draw


def luck(d):
    d.add(circle(24, 24, 21, fill="#40250c"), *[path(f"M24 24 L{24 + 19 * x:.1f} {24 + 19 * y:.1f} A19 19 0 0 1 {24 + 19 * u:.1f} {24 + 19 * v:.1f}Z", fill=c) for x, y, u, v, c in (
        (0, -1, .866, -.5, RED), (.866, -.5, .866, .5, CREAM), (.866, .5, 0, 1, TEAL), (0, 1, -.866, .5, GOLD), (-.866, .5, -.866, -.5, VIOLET), (-.866, -.5, 0, -1, LEAF))], circle(24, 24, 19.6, fill="none", stroke=GOLD, stroke_width=3), circle(24, 24, 5, fill=GOLD, stroke=INK, stroke_width=1.6))


def pictures():
    for name, sea in dict(islands_1=waters(("#5fa8d8", "#3a78c0", "#27509c", "#1c3678"), (GRASS, SAND), leafy, RED_ROOF, 3), islands_2=waters(("#6fc8c8", "#3a90a8", "#255c8c", "#1a3068"), (REEF, SAND), coral, VIOLET_ROOF, 11),
                          islands_3=waters(("#4f7cb8", "#2c5498", "#1c3474", "#101c48"), (GRASS, REEF, SAND), pine, TEAL_ROOF, 23)).items():
        yield f"LargeImage/SecretArea/{name}", sea
        yield f"LargeImage/SecretAreaRoad/{name}", roads()
    own = "UIRes/SecretAreaWindow/"
    for number, draw in enumerate(ROOMS, 1):
        yield f"{own}room_{number}", icon(draw, 80)
    for name, draw in HALIDOMS.items():
        yield f"{own}halidom_{name}", icon(draw, 80)
    for name, draw in CURSES.items():
        yield f"{own}curse_{name}", icon(draw, 80)
    for number, shape in enumerate(PARTS, 1):
        yield f"{own}part_{number}", part(shape)
    for number, colors in enumerate((JADE, SKY, GRAPE, CORAL), 1):
        yield f"{own}sail_{number}", icon(sail(colors), 56)
    for name, drawing in dict(socket=socket(), disc=disc(), pin=pin(), pair=pair(), wheel=icon(luck, 60)).items():
        yield own + name, drawing
