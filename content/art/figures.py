"""Heroes for the field: drawn whole, in their place, then cut into parts that turn around their joints.

A figure stands on (0, 0), looks to the right and is about 290 high. `parts.json` beside the pictures tells how they fit together.
"""
import json
from dataclasses import dataclass
from math import atan2, degrees, hypot

from people import GOLD, LINE, blossom, gilt, head, hero_of, line, little_lantern, placed
from scenery import mix
from style import *


@dataclass
class Part:
    name: str
    parent: str
    joint: tuple   # where it turns, on the whole figure
    order: int     # the higher, the nearer to the player
    box: tuple     # left, top, right, bottom on the whole figure
    draw: object
    home: str = ""  # the folder of a picture that several figures share


# The joints that all figures share.
HIP, NECK = (0, -100), (4, -184)
NEAR = dict(shoulder=(-25, -168), elbow=(-43, -140), hand=(-58, -112), hip=(-11, -98), knee=(-19, -54), ankle=(-26, -12))
FAR = dict(shoulder=(23, -168), elbow=(42, -146), hand=(66, -134), hip=(12, -98), knee=(23, -56), ankle=(30, -12))


def limb(d, a, b, wide, narrow, colors, **more):
    """From joint to joint, round at both ends, lit from the left."""
    length = hypot(b[0] - a[0], b[1] - a[1])
    nx, ny = (b[1] - a[1]) / length, -(b[0] - a[0]) / length
    p = [(a[0] + nx * wide, a[1] + ny * wide), (b[0] + nx * narrow, b[1] + ny * narrow), (b[0] - nx * narrow, b[1] - ny * narrow), (a[0] - nx * wide, a[1] - ny * wide)]
    p = [f"{x:.1f} {y:.1f}" for x, y in p]
    shape = f"M{p[0]} L{p[1]} A{narrow} {narrow} 0 0 1 {p[2]} L{p[3]} A{wide} {wide} 0 0 1 {p[0]}Z"
    left = min(a[0], b[0]) - wide
    return path(shape, fill=d.slope((left, a[1]), (left + wide * 2.6, b[1]), *colors), stroke=LINE, stroke_width=2, stroke_linejoin="round", **more)


def around(*points, margin=15):
    return (min(x for x, _ in points) - margin, min(y for _, y in points) - margin, max(x for x, _ in points) + margin, max(y for _, y in points) + margin)


def shaded(colors):
    """The far side of the body lies in the shade."""
    return tuple(mix(c, "#2a2050", 0.25) for c in colors)


def hand(d, x, y, colors):
    return circle(x, y, 7.5, fill=d.round((0, colors[0], 1), (1, colors[1], 1), cx=0.35, cy=0.3, r=0.8), stroke=LINE, stroke_width=2)


def boot(d, ankle, colors, trim):
    x = ankle[0]
    return path(f"M{x - 9} -17 L{x + 8} -17 Q{x + 11} -9 {x + 23} -7 Q{x + 29} -2 {x + 24} 1 H{x - 10} Q{x - 13} -8 {x - 9} -17Z", fill=d.slope((x - 10, 0), (x + 28, 0), *colors), stroke=LINE, stroke_width=2, stroke_linejoin="round") + line(d, f"M{x - 9} -2 H{x + 24}", 2, trim)


def leg(side, joints, order, trousers, leather, trim, cuff=True):
    def thigh(d):
        return limb(d, joints["hip"], joints["knee"], 12, 9, trousers)

    def shin(d):
        k, a = joints["knee"], joints["ankle"]
        top = (k[0] + (a[0] - k[0]) * 0.15, k[1] + (a[1] - k[1]) * 0.15)
        knee = path(f"M{k[0] - 10} {k[1] - 4} Q{k[0]} {k[1] - 12} {k[0] + 10} {k[1] - 3} L{k[0] + 8} {k[1] + 8} Q{k[0]} {k[1] + 14} {k[0] - 9} {k[1] + 7}Z", fill=d.down("#fff6d2", trim, mix(trim, INK, 0.4)), stroke=LINE, stroke_width=1.8) if cuff else ""
        return limb(d, top, a, 9.5, 7.5, leather) + boot(d, a, leather, trim) + knee

    return [Part(f"{side}_thigh", "hip", joints["hip"], order, around(joints["hip"], joints["knee"]), thigh),
            Part(f"{side}_shin", f"{side}_thigh", joints["knee"], order + 1, (joints["ankle"][0] - 16, joints["knee"][1] - 14, joints["ankle"][0] + 32, 4), shin)]


def arm(side, joints, order, sleeve, glove, skin, over=None, cuff=GOLD, above=None):
    """`over` is worn on the shoulder. The forearm may lie at another depth than the upper arm."""
    s, e, h = joints["shoulder"], joints["elbow"], joints["hand"]

    def upper(d):
        return limb(d, s, e, 9.5, 7.5, sleeve) + (over(d) if over else "")

    def lower(d):
        wrist, hem = ((e[0] + (h[0] - e[0]) * t, e[1] + (h[1] - e[1]) * t) for t in (0.5, 0.66))
        turn = degrees(atan2(h[1] - e[1], h[0] - e[0]))
        return (hand(d, *h, skin) + limb(d, e, wrist, 8, 7.6, glove)
                + rect(-3.4, -9, 6.8, 18, 2.4, fill=cuff, stroke=LINE, stroke_width=1.7, transform=f"translate({hem[0]:.1f},{hem[1]:.1f}) rotate({turn:.0f})"))

    return [Part(f"{side}_upper_arm", "torso", s, order, around(s, e, margin=22 if over else 13), upper), Part(f"{side}_forearm", f"{side}_upper_arm", e, above or order + 1, around(e, h, margin=13), lower)]


def skull(name, up=64):
    """Head and, behind everything, its hair."""
    x, y = 9, -222
    parts = [Part("head", "torso", NECK, 60, (x - 58, y - 24 - up, x + 58, y + 84), lambda d: placed(head(d, name, False, "front"), x, y, 0.5))]
    if hero_of(name).back:
        parts.append(Part("hair", "head", NECK, 12, (x - 58, y - 48, x + 52, y + 82), lambda d: placed(head(d, name, False, "back"), x, y, 0.5)))
    return parts


def neck(d, skin):
    return path("M-7 -196 L-9 -176 Q4 -164 17 -177 L15 -194Z", fill=skin[0], stroke=LINE, stroke_width=1.8) + path("M-8 -189 Q4 -174 16 -186 L15 -194 L-7 -194Z", fill=skin[1])


def cape(colors, lining, wide=1.0):
    def draw(d):
        w = wide
        return (path(f"M-24 -178 Q{-52 * w} -150 {-62 * w} -92 Q{-72 * w} -48 {-92 * w} -20 Q{-70 * w} -24 {-58 * w} -14 Q{-44 * w} -26 -28 -12 Q-14 -24 4 -16 L22 -172 Q0 -186 -24 -178Z", fill=d.slope((-80, -120), (20, -60), *colors), stroke=LINE, stroke_width=2.2, stroke_linejoin="round")
                + line(d, f"M-26 -168 Q{-44 * w} -110 {-58 * w} -20 M-16 -160 Q-28 -90 -30 -20", 2, colors[2], opacity=0.8) + line(d, f"M{-90 * w} -22 Q{-70 * w} -27 {-58 * w} -17 Q{-44 * w} -29 -28 -15 Q-14 -27 3 -19", 3, lining))
    return Part("cape", "torso", (-2, -174), 10, (-96 * wide, -186, 26, -8), draw)


def pauldron(colors, trim, at):
    x, y = at

    def draw(d):
        return (path(f"M{x - 18} {y + 10} Q{x - 20} {y - 12} {x} {y - 14} Q{x + 17} {y - 12} {x + 16} {y + 7} Q{x} {y - 2} {x - 18} {y + 10}Z", fill=d.slope((x - 18, y - 14), (x + 16, y + 10), *colors), stroke=LINE, stroke_width=2, stroke_linejoin="round")
                + path(f"M{x - 18} {y + 10} Q{x} {y - 2} {x + 16} {y + 7} L{x + 15} {y + 12} Q{x} {y + 4} {x - 17} {y + 15}Z", fill=trim, stroke=LINE, stroke_width=1.5) + line(d, f"M{x - 11} {y - 4} Q{x - 5} {y - 10} {x + 3} {y - 10}", 2, WHITE, opacity=0.7))
    return draw


def blade(d, x, y, length, width, turn, colors=("#ffffff", "#cfdcff", "#7f93cf"), grip="#7a3f2a", guard=1.0):
    """A sword, its grip at (x, y), pointing up before it is turned."""
    return group(path(f"M{-width} -14 L{-width * .92} {-length + width * 1.6} L0 {-length} L{width * .92} {-length + width * 1.6} L{width} -14Z", fill=d.slope((-width, 0), (width, 0), *colors), stroke=LINE, stroke_width=2, stroke_linejoin="round"),
                 path(f"M0 {-length + 4} L{width * .86} {-length + width * 1.7} L{width * .9} -15 H0Z", fill="#4a5a9c", opacity=0.35), line(d, f"M0 -20 V{-length + width * 2.4}", 1.5, "#5b6cae"),
                 path("M-3.4 -12 H3.4 V12 H-3.4Z", fill=grip, stroke=LINE, stroke_width=1.8), gilt(d, f"M{-17 * guard} -19 Q0 -9 {17 * guard} -19 L{14 * guard} -9 Q0 -4 {-14 * guard} -9Z", 1.8), circle(0, 15, 4.6, fill=TEAL, stroke=LINE, stroke_width=1.8), transform=f"translate({x},{y}) rotate({turn})")


def plate(d, h, steel, skirt, trim=GOLD):
    """A breastplate over a short skirt."""
    return (neck(d, h.skin) + path("M-20 -116 Q-28 -92 -40 -70 Q-22 -60 -6 -66 Q12 -58 40 -68 Q30 -92 24 -116Z", fill=d.slope((-40, 0), (40, 0), *skirt), stroke=LINE, stroke_width=2, stroke_linejoin="round") + line(d, "M-39 -74 Q-22 -65 -6 -71 Q12 -63 38 -73", 3.4, trim) + line(d, "M-10 -112 L-14 -70 M10 -112 L14 -68", 1.6, skirt[2])
            + path("M-28 -176 Q-14 -184 -8 -179 Q4 -168 17 -180 Q26 -182 32 -172 L27 -146 Q22 -128 25 -110 Q4 -102 -22 -110 Q-19 -128 -24 -146Z", fill=d.slope((-28, -180), (32, -110), *steel), stroke=LINE, stroke_width=2.2, stroke_linejoin="round")
            + gilt(d, "M-10 -180 Q4 -166 19 -181 L24 -178 Q5 -156 -16 -177Z", 1.6) + gilt(d, "M-23 -117 Q4 -108 25 -117 L25 -108 Q4 -99 -23 -108Z", 1.6) + line(d, "M6 -158 V-118 M-20 -146 Q-8 -138 6 -144 Q18 -138 26 -146", 1.7, steel[2], opacity=0.8)
            + path("M6 -160 L12 -150 L6 -140 L0 -150Z", fill=d.down("#e3fffb", h.eyes[0], h.eyes[1]), stroke=trim, stroke_width=2))


def jerkin(d, h, cloth, iron, leather):
    """A fighter's jacket with a plate over the ribs."""
    return (neck(d, h.skin) + path("M-22 -116 L-34 -72 L-16 -78 L-4 -64 L10 -78 L34 -70 L26 -116Z", fill=d.slope((-34, 0), (34, 0), *cloth), stroke=LINE, stroke_width=2, stroke_linejoin="round") + line(d, "M-32 -77 L-16 -83 L-4 -69 L10 -83 L33 -75", 2.6, h.trim)
            + path("M-31 -174 Q-16 -186 -9 -180 Q4 -168 18 -181 Q30 -184 36 -170 L30 -144 Q25 -126 27 -110 Q4 -102 -23 -110 Q-20 -128 -26 -146Z", fill=d.slope((-30, -180), (34, -110), *cloth), stroke=LINE, stroke_width=2.2, stroke_linejoin="round")
            + path("M-22 -152 Q4 -138 30 -152 L28 -134 Q4 -122 -21 -134Z", fill=d.slope((-22, 0), (30, 0), *iron), stroke=LINE, stroke_width=1.8) + path("M-30 -172 L22 -118 L27 -124 L-20 -180Z", fill=d.slope((-30, 0), (27, 0), *leather), stroke=LINE, stroke_width=1.6)
            + path("M-24 -119 Q4 -110 27 -119 V-108 Q4 -99 -24 -108Z", fill=leather[1], stroke=LINE, stroke_width=1.8) + gilt(d, "M-4 -117 H12 V-101 H-4Z", 1.6))


def tunic(d, h, cloth, collar, leather, strap=True):
    """A light coat that ends in points."""
    return (neck(d, h.skin) + path("M-18 -116 Q-24 -90 -34 -66 L-20 -74 L-10 -58 L2 -72 L14 -58 L22 -74 L38 -66 Q30 -92 24 -116Z", fill=d.slope((-34, 0), (38, 0), *cloth), stroke=LINE, stroke_width=2, stroke_linejoin="round") + line(d, "M-8 -112 L-10 -70 M10 -112 L13 -70", 1.6, cloth[2])
            + path("M-25 -174 Q-13 -182 -8 -178 Q4 -156 16 -179 Q24 -180 29 -171 L24 -146 Q19 -128 23 -110 Q4 -103 -20 -110 Q-16 -130 -21 -146Z", fill=d.slope((-25, -180), (29, -110), *cloth), stroke=LINE, stroke_width=2.2, stroke_linejoin="round")
            + path("M-10 -179 L4 -148 L18 -180 L23 -177 L5 -136 L-16 -176Z", fill=collar, stroke=LINE, stroke_width=1.6, stroke_linejoin="round") + path("M-22 -120 Q4 -111 24 -120 V-109 Q4 -100 -22 -109Z", fill=leather[1], stroke=LINE, stroke_width=1.8) + gilt(d, "M0 -118 H10 V-103 H0Z", 1.5)
            + (path("M-26 -170 L20 -124 L24 -129 L-18 -176Z", fill=leather[1], stroke=LINE, stroke_width=1.5) if strap else ""))


def robe(d, h, cloth, collar, trim=GOLD, gem=("#f4e0ff", VIOLET, "#43207f")):
    """Reaches the boots and is open in front."""
    return (neck(d, h.skin) + path("M-20 -116 Q-30 -70 -46 -26 Q-30 -18 -16 -24 L-2 -84 L10 -24 Q28 -16 50 -24 Q36 -70 26 -116Z", fill=d.slope((-46, 0), (50, 0), *cloth), stroke=LINE, stroke_width=2.2, stroke_linejoin="round")
            + line(d, "M-45 -31 Q-30 -23 -15 -29 M11 -29 Q28 -21 48 -29", 3.2, trim) + line(d, "M-14 -108 Q-24 -66 -32 -32 M16 -108 Q28 -66 34 -30", 1.7, cloth[2])
            + path("M-28 -174 Q-14 -184 -8 -180 Q4 -160 18 -181 Q28 -182 33 -171 L27 -146 Q22 -128 26 -110 Q4 -102 -22 -110 Q-18 -128 -24 -146Z", fill=d.slope((-28, -180), (33, -110), *cloth), stroke=LINE, stroke_width=2.2, stroke_linejoin="round")
            + path("M-16 -190 Q-26 -178 -18 -168 L4 -146 L26 -168 Q32 -180 22 -190 L18 -178 L4 -162 L-9 -178Z", fill=d.down(*collar), stroke=LINE, stroke_width=1.8, stroke_linejoin="round") + path("M-23 -120 Q4 -110 26 -120 V-110 Q4 -100 -23 -110Z", fill=d.down("#fff6d2", trim, mix(trim, INK, 0.35)), stroke=LINE, stroke_width=1.6)
            + path("M4 -146 L10 -137 L4 -128 L-2 -137Z", fill=d.down(*gem), stroke=trim, stroke_width=1.8))


BODY, LONG_BODY = (-46, -200, 46, -50), (-52, -200, 56, -14)
GRIP = NEAR["hand"]


def torso(draw, box=BODY):
    return Part("torso", "hip", HIP, 40, box, draw)


def weapon(draw, box, far=False):
    return Part("weapon", "far_forearm" if far else "near_forearm", FAR["hand"] if far else GRIP, 23 if far else 68, box, draw)


def pole(d, top, wood=("#c99a7a", "#7a4a4c", "#3c2238")):
    x = GRIP[0]
    return path(f"M{x - 3.4} -4 L{x - 3} {top} H{x + 3} L{x + 3.4} -4Z", fill=d.slope((x - 4, 0), (x + 4, 0), *wood), stroke=LINE, stroke_width=1.8)


STAFF_BOX = (-90, -296, -26, 0)


def horned_staff(d, crystal=("#fbf0ff", VIOLET, "#43207f")):
    x = GRIP[0]
    return (pole(d, -236) + circle(x, -262, 26, fill=d.round((0, crystal[0], 0.85), (1, crystal[1], 0))) + gilt(d, f"M{x - 5} -232 Q{x - 28} -246 {x - 20} -276 Q{x - 14} -258 {x - 4} -250 H{x + 4} Q{x + 14} -258 {x + 20} -276 Q{x + 28} -246 {x + 5} -232Z", 1.8)
            + path(f"M{x} -286 L{x + 10} -266 L{x} -246 L{x - 10} -266Z", fill=d.down(*crystal), stroke=LINE, stroke_width=1.8) + path(f"M{x} -286 L{x + 3} -266 L{x} -246 L{x - 6} -266Z", fill=WHITE, opacity=0.5))


def star_staff(d):
    x = GRIP[0]
    return pole(d, -240) + circle(x, -264, 28, fill=d.round((0, "#fff6d2", 0.8), (1, GOLD, 0))) + circle(x, -262, 19, fill="none", stroke=LINE, stroke_width=6.5) + circle(x, -262, 19, fill="none", stroke=GOLD, stroke_width=3.4) + path(star_points(x, -262, 14, 6), fill=d.down(WHITE, "#ffe08a", AMBER), stroke=LINE, stroke_width=1.6)


def flower_staff(d):
    x = GRIP[0]
    petals = "".join(path("M0 0 C-12 -16 12 -16 0 0Z", fill=d.down("#ffe3ec", "#ff8fb4"), stroke=LINE, stroke_width=1.5, transform=f"translate({x},-256) rotate({a}) scale(1.7)") for a in range(0, 360, 60))
    return pole(d, -236, ("#fff6ee", "#e0c4cc", "#9a7a90")) + circle(x, -256, 30, fill=d.round((0, "#ffe3ec", 0.7), (1, ROSE, 0))) + path(f"M{x} -226 q16 -12 24 0 q-10 10 -24 0Z M{x} -214 q-16 -12 -24 0 q10 10 24 0Z", fill="#8fd05c", stroke=LINE, stroke_width=1.5) + petals + circle(x, -256, 6.5, fill=GOLD, stroke=LINE, stroke_width=1.6)


def moon_staff(d):
    x = GRIP[0]
    return pole(d, -238, ("#ffffff", "#b9c9f0", "#6478b8")) + circle(x, -262, 30, fill=d.round((0, "#e6f6ff", 0.85), (1, "#7fb8ff", 0))) + path(f"M{x + 8} -286 A24 24 0 1 0 {x + 20} -248 A19 19 0 1 1 {x + 8} -286Z", fill=d.down(WHITE, "#b9d4ff", "#5a7ad0"), stroke=LINE, stroke_width=1.8, stroke_linejoin="round") + path(star_points(x + 7, -264, 9, 2.6, 4), fill=WHITE, stroke=LINE, stroke_width=1)


def spear(d):
    x = GRIP[0]
    return pole(d, -236, ("#ffd9a0", "#b5764a", "#5d3424")) + path(f"M{x} -294 L{x + 10} -262 L{x + 5} -238 H{x - 5} L{x - 10} -262Z", fill=d.slope((x - 10, 0), (x + 10, 0), WHITE, "#bff0f0", "#4a8a9c"), stroke=LINE, stroke_width=2, stroke_linejoin="round") + line(d, f"M{x} -286 V-244", 1.4, "#3a7a8c") + gilt(d, f"M{x - 9} -240 H{x + 9} L{x + 6} -230 H{x - 6}Z", 1.6) + path(f"M{x + 3} -230 q16 8 10 28 q-12 -6 -12 -24Z M{x - 3} -230 q-14 8 -9 26 q10 -6 11 -22Z", fill="#ee5a50", stroke=LINE, stroke_width=1.5)


def scythe(d):
    x = GRIP[0]
    edge = group(path("M-4 -266 Q40 -292 84 -250 Q94 -238 98 -216 Q62 -254 4 -246Z", fill=d.slope((0, -280), (90, -220), "#fff0f4", "#e8a8c0", "#8a3a64"), stroke=LINE, stroke_width=2, stroke_linejoin="round"), line(d, "M10 -256 Q54 -272 88 -234", 1.5, "#8a3a64"), transform=f"translate({x},0) scale(-1,1)")
    return pole(d, -262, ("#a87a8a", "#5a2f4c", "#2a1230")) + edge + gilt(d, f"M{x - 8} -270 H{x + 8} V-240 H{x - 8}Z", 1.8) + circle(x, -255, 4, fill="#ee3f5c", stroke=LINE, stroke_width=1.4)


def hammer(d):
    x, y = GRIP
    return group(path("M-3.6 -84 H3.6 V18 H-3.6Z", fill=d.slope((-4, 0), (4, 0), "#c99a6a", "#7a4a2c"), stroke=LINE, stroke_width=1.8), path("M-30 -112 L-24 -118 H24 L30 -112 V-84 L24 -78 H-24 L-30 -84Z", fill=d.slope((-30, -118), (30, -78), "#f2f6ff", "#a0aed4", "#4a5890"), stroke=LINE, stroke_width=2.2, stroke_linejoin="round"),
                 gilt(d, "M-9 -120 H9 V-76 H-9Z", 1.8), path("M0 -107 L6 -98 L0 -89 L-6 -98Z", fill="#ff8a4c", stroke=LINE, stroke_width=1.5), line(d, "M-25 -111 H-13", 2.4, WHITE, opacity=0.7), transform=f"translate({x},{y}) rotate(-30)")


def club(d):
    x, y = GRIP
    spikes = "".join(path(f"M{a} {b} l{dx} {dy} l{-dy * .7} {dx * .7}Z", fill="#e6e0d0", stroke=LINE, stroke_width=1.4) for a, b, dx, dy in ((-12, -70, -12, -5), (-13, -88, -12, 2), (12, -76, 12, 2), (12, -96, 10, -8)))
    return group(spikes, path("M-4 14 L-5 -40 Q-16 -70 -14 -98 Q0 -112 14 -98 Q16 -70 5 -40 L4 14Z", fill=d.slope((-14, 0), (14, 0), "#c99a6a", "#8a5a38", "#4a2c20"), stroke=LINE, stroke_width=2, stroke_linejoin="round"), line(d, "M-7 -60 Q-6 -84 0 -96 M5 -54 Q8 -76 6 -90", 1.6, "#4a2c20"), transform=f"translate({x},{y}) rotate(-34)")


def sparks(d, colors, mark):
    """What floats above the far hand."""
    light, middle = colors
    x, y = FAR["hand"][0] + 14, FAR["hand"][1] - 18
    return circle(x, y, 28, fill=d.round((0, light, 0.95), (0.35, middle, 0.6), (1, middle, 0))) + mark(x, y) + "".join(circle(x + a, y + b, 1.8, fill=light) for a, b in ((-18, -10), (15, -17), (20, 8), (-10, 18)))


def spell(colors, mark=lambda x, y: path(star_points(x, y, 17, 3.6, 4), fill=WHITE) + circle(x, y, 5, fill=WHITE)):
    return Part("spell", "far_forearm", FAR["hand"], 66, (50, -182, 112, -122), lambda d: sparks(d, colors, mark))


def legs(trousers, boots, trim, cuff=True):
    return leg("far", FAR, 20, shaded(trousers), shaded(boots), trim, cuff) + leg("near", NEAR, 30, trousers, boots, trim, cuff)


IRON, LEATHER, DARK = ("#d8d0e0", "#8f86a8", "#4a4468"), ("#d8a878", "#9a6444", "#55303a"), ("#7a7aa8", "#3f3f68", "#1c1c38")


def mira(h, blue=("#7fa9ff", "#3a5cc8", "#1f3178")):
    def shield(d):
        shape = "M48 -166 Q74 -176 98 -164 Q104 -126 76 -96 Q48 -118 48 -166Z"
        return path(shape, fill=d.slope((48, -170), (100, -100), *blue), stroke=LINE, stroke_width=7.5, stroke_linejoin="round") + path(shape, fill="none", stroke=d.slope((48, -170), (100, -100), "#fff6d2", GOLD, "#a9681f"), stroke_width=4.2, stroke_linejoin="round") + path(star_points(75, -138, 15, 5.5, 4), fill=CREAM, stroke=LINE, stroke_width=1.4) + line(d, "M56 -160 Q72 -166 88 -161", 2.4, WHITE, opacity=0.6)

    return [cape(blue, GOLD), *legs(h.cloth, h.cloth, GOLD), torso(lambda d: plate(d, h, h.cloth, blue)), *arm("far", FAR, 24, shaded(blue), shaded(h.cloth), h.skin), Part("shield", "far_forearm", FAR["hand"], 64, (38, -178, 110, -88), shield),
            weapon(lambda d: blade(d, *GRIP, 120, 7, -28), (-128, -228, -40, -88)), *arm("near", NEAR, 70, blue, h.cloth, h.skin, pauldron(h.cloth, GOLD, NEAR["shoulder"]))]


def mira_2(h):
    """For the feast: white and gold, and a red cape."""
    return mira(h, ("#ff9a8a", "#d03f52", "#6c1838"))


def toren(h):
    brown, bare = ("#a87858", "#6b4436", "#3a2230"), h.skin + (h.skin[1],)

    def scarf(d):
        return path("M-18 -186 Q-44 -190 -62 -172 Q-84 -168 -104 -176 Q-92 -154 -66 -156 Q-80 -142 -100 -140 Q-74 -130 -52 -148 Q-30 -160 -8 -176Z", fill=d.slope((-100, 0), (-10, 0), "#ffd28a", "#e6963c", "#a8561f"), stroke=LINE, stroke_width=2, stroke_linejoin="round") + line(d, "M-20 -180 Q-46 -174 -66 -162", 1.6, "#a8561f")

    return [Part("scarf", "torso", (-10, -180), 14, (-108, -194, -4, -126), scarf), *legs(brown, IRON, h.trim), torso(lambda d: jerkin(d, h, h.cloth, IRON, brown)), *arm("far", FAR, 24, shaded(bare), shaded(brown), h.skin, pauldron(shaded(IRON), "#a89a8a", FAR["shoulder"]), h.trim),
            weapon(lambda d: blade(d, *GRIP, 172, 14, -38, ("#fff6ee", "#d0c4dc", "#7a6c98"), "#5a2a3a", 1.5), (-170, -262, -30, -76)), *arm("near", NEAR, 70, bare, brown, h.skin, pauldron(IRON, h.trim, NEAR["shoulder"]), h.trim)]


def archer(h, cloak, hose, leather, wood, leaf, string="#f6f0ff"):
    def quiver(d):
        feathers = "".join(path(f"M{x} {y} l-7 -16 l6 -5 l6 5 l2 14Z", fill=c, stroke=LINE, stroke_width=1.5) for x, y, c in ((-48, -186, "#ff9a8a"), (-38, -190, CREAM), (-30, -184, "#ffd27a")))
        return group(feathers, path("M-56 -186 L-26 -180 L-10 -112 L-34 -106Z", fill=d.slope((-56, 0), (-10, 0), *leather), stroke=LINE, stroke_width=2, stroke_linejoin="round"), gilt(d, "M-57 -188 L-25 -181 L-23 -172 L-55 -179Z", 1.6))

    def bow(d):
        x, y = FAR["hand"]
        return (line(d, f"M{x - 10} {y - 74} L{x - 22} {y} L{x - 10} {y + 74}", 1.6, string) + path(f"M{x - 12} {y - 78} Q{x + 4} {y - 68} {x + 2} {y - 50} Q{x + 18} {y - 26} {x + 6} {y} Q{x + 18} {y + 26} {x + 2} {y + 50} Q{x + 4} {y + 68} {x - 12} {y + 78} Q{x - 4} {y + 66} {x - 6} {y + 50} Q{x + 8} {y + 26} {x - 4} {y} Q{x + 8} {y - 26} {x - 6} {y - 50} Q{x - 4} {y - 66} {x - 12} {y - 78}Z", fill=d.slope((x, y - 78), (x, y + 78), *wood), stroke=LINE, stroke_width=2, stroke_linejoin="round")
                + path(f"M{x + 3} {y - 40} q14 -10 20 2 q-12 8 -20 -2Z M{x + 3} {y + 40} q14 10 20 -2 q-12 -8 -20 2Z", fill=leaf, stroke=LINE, stroke_width=1.6))

    return [Part("quiver", "torso", (-20, -150), 14, (-66, -218, -4, -100), quiver), cape(cloak, h.trim, 0.78), *legs(hose, leather, h.trim, False), torso(lambda d: tunic(d, h, h.cloth, h.trim, leather)), weapon(bow, (38, -218, 96, -50), True),
            *arm("far", FAR, 24, shaded(h.cloth), shaded(leather), h.skin), *arm("near", NEAR, 70, h.cloth, leather, h.skin, None, h.trim)]


def sylva(h):
    return archer(h, ("#8fd8a0", "#3a8a6c", "#1c4c4c"), ("#fff0d8", "#e0c09a", "#a07a6c"), LEATHER, ("#ffe9b0", "#c98a44", "#7a4430"), "#8fd05c")


def sylva_1(h):
    """A dress that grew on the First Tree."""
    parts = archer(h, ("#ffeef4", "#f4a9c6", "#a8567e"), ("#fffdf0", "#e6ecc8", "#a4ac84"), ("#f0dcb8", "#b58f68", "#6a4a40"), ("#fffdf4", "#d8e6c0", "#7a9a70"), "#ffa9c8", "#fff6f0")

    def leaves(d):
        one = "M-12 -158 Q-66 -176 -104 -236 Q-52 -232 -24 -196 Q-10 -176 -12 -158Z"
        low = "M-12 -156 Q-62 -150 -106 -176 Q-84 -128 -44 -132 Q-22 -136 -12 -156Z"
        return "".join(path(shape, fill=d.slope((-106, -236), (-12, -140), "#f4ffd8", "#a8dc8a", "#4f9a68"), stroke=LINE, stroke_width=2, stroke_linejoin="round", opacity=0.94) for shape in (low, one)) + line(d, "M-18 -164 Q-60 -190 -92 -226 M-18 -154 Q-58 -150 -92 -166", 1.6, "#3f7f58") + blossom(-96, -226, 0.7, ("#ffe3f0", "#ffb4d2")) + blossom(-98, -170, 0.6) + blossom(-60, -196, 0.5)

    return [Part("wings", "torso", (-14, -158), 11, (-118, -250, -4, -122), leaves), *parts]


def sylva_2(h):
    """Night-blue, with lanterns along the cloak."""
    parts = archer(h, ("#4f68d0", "#27368c", "#10174c"), ("#f4e6ff", "#b8a8e0", "#6a5c9c"), ("#e8c078", "#a06c3c", "#54301f"), ("#fff0bd", "#eebd5a", "#a9681f"), "#ffd76a", "#fff6c8")

    def lanterns(d):
        places = ((-42, -138, "#ffc85a"), (-52, -108, "#ff9a8a"), (-58, -78, "#8fe0d8"), (-66, -48, "#ffc85a"), (-78, -20, "#ffb0d8"))
        return line(d, "M-24 -172 Q-40 -160 -42 -150 Q-52 -130 -54 -104 Q-60 -70 -78 -32", 2, "#ffe9a6") + "".join(little_lantern(d, x, y, 0.95, color) for x, y, color in places)

    return [*parts, Part("lanterns", "cape", next(part.joint for part in parts if part.name == "cape"), 13, (-118, -200, 4, 12), lanterns)]


def mage(h, staff, magic, collar, cloak=None, trim=GOLD, gem=("#f4e0ff", VIOLET, "#43207f"), mark=None):
    """Robe, staff and something that glows above the free hand."""
    return [*([cape(*cloak)] if cloak else []), *legs(DARK, DARK, trim, False), torso(lambda d: robe(d, h, h.cloth, collar, trim, gem), LONG_BODY), *arm("far", FAR, 46, shaded(h.cloth), shaded(h.cloth), h.skin, None, trim), spell(magic, mark) if mark else spell(magic),
            weapon(staff, STAFF_BOX), *arm("near", NEAR, 70, h.cloth, h.cloth, h.skin, pauldron(h.cloth, trim, NEAR["shoulder"]), trim)]


def kael(h):
    return mage(h, horned_staff, ("#f4e6ff", "#b07af5"), ("#b08af5", "#5a3cb0"), (("#6a50c0", "#33246c", "#170f3c"), VIOLET, 1.04))


def orin(h):
    return mage(h, star_staff, ("#fffbe0", GOLD), ("#ffe9a8", "#c9862f"), None, GOLD, ("#fffbe0", GOLD, "#a9681f"))


def nessa(h):
    heart = lambda x, y: path(f"M{x} {y + 11} C{x - 22} {y - 4} {x - 10} {y - 18} {x} {y - 7} C{x + 10} {y - 18} {x + 22} {y - 4} {x} {y + 11}Z", fill="#fff6f0", stroke="#3aa884", stroke_width=2)
    return mage(h, flower_staff, ("#eafff4", "#5fd8a8"), ("#c9fff2", "#45bfa6"), None, "#7fe0d0", ("#ffe3ec", "#f07a9c", "#a8305c"), heart)


def lyra(h):
    crystal = lambda x, y: path(f"M{x} {y - 16} L{x + 9} {y - 2} L{x} {y + 16} L{x - 9} {y - 2}Z", fill="#f0faff", stroke="#6a9ae6", stroke_width=2) + line(None, f"M{x} {y - 15} V{y + 15} M{x - 8} {y - 2} H{x + 8}", 1.2, "#6a9ae6")
    return mage(h, moon_staff, ("#e6f6ff", "#7fb8ff"), ("#ffffff", "#b9ccff"), (("#e6eeff", "#9fb4ee", "#4f63b0"), WHITE, 0.96), "#e6ecff", ("#ffffff", "#9fc4ff", "#3a5cc8"), crystal)


def full_moon_staff(d):
    x = GRIP[0]
    return (pole(d, -236, ("#ffffff", "#ffe6a0", "#b07a34")) + circle(x, -264, 32, fill=d.round((0, "#f4ffff", 0.9), (1, "#7fe0e8", 0))) + circle(x, -264, 17, fill=d.round((0, WHITE, 1), (0.6, "#e6fbff", 1), (1, "#8fc4e8", 1), cx=0.35, cy=0.3, r=0.8), stroke=LINE, stroke_width=1.8)
            + gilt(d, f"M{x - 21} -276 A23 23 0 1 0 {x + 21} -276 A26 26 0 0 1 {x - 21} -276Z", 1.8) + path(f"M{x - 3} -236 q-20 8 -12 28 q10 -8 12 -28Z M{x + 3} -236 q20 8 12 28 q-10 -8 -12 -28Z", fill="#8ff0e6", stroke=LINE, stroke_width=1.5))


def lyra_1(h):
    """The tide follows her, and a moon that isn't in the sky any more."""
    drop = lambda x, y: path(f"M{x} {y - 18} Q{x + 15} {y + 2} {x + 9} {y + 11} Q{x} {y + 18} {x - 9} {y + 11} Q{x - 15} {y + 2} {x} {y - 18}Z", fill="#f0fffe", stroke="#2f9ac0", stroke_width=2) + line(None, f"M{x - 5} {y + 7} Q{x - 3} {y + 11} {x + 3} {y + 11}", 2, "#7fd8e8")
    parts = mage(h, full_moon_staff, ("#f0fffe", "#5fd8e0"), ("#ffffff", "#8fd4ee"), (("#6fd0e0", "#2f74b8", "#183a80"), "#e6fffb", 1.04), "#ffe6a0", ("#f0fffe", "#5fd8e0", "#186a80"), drop)

    def moon(d):
        crescent = "M-86 -238 A90 90 0 1 0 78 -238 A82 76 0 1 1 -86 -238Z"
        stars = "".join(path(star_points(x, y, r, r * 0.3, 4), fill=WHITE, stroke="#c98a2c", stroke_width=1) for x, y, r in ((-86, -238, 11), (78, -238, 11), (-98, -184, 6), (92, -186, 6)))
        return circle(-4, -200, 112, fill=d.round((0, "#e6fffb", 0.5), (0.7, "#8fd4ff", 0.22), (1, "#8fd4ff", 0))) + path(crescent, fill=d.slope((-96, -240), (90, -110), "#fffdf0", "#ffe29a", "#d89a3c"), stroke=LINE, stroke_width=2, stroke_linejoin="round") + stars

    def tide(d):
        waves = ("M-12 -160 Q-54 -164 -78 -136 Q-100 -108 -126 -122 Q-112 -92 -80 -98 Q-50 -104 -36 -128 Q-26 -144 -12 -150Z", "M-10 -146 Q-44 -134 -58 -104 Q-72 -76 -104 -78 Q-88 -54 -58 -66 Q-34 -78 -28 -106 Q-22 -128 -10 -138Z")
        return "".join(path(wave, fill=d.slope((-126, -160), (-10, -90), "#f0fffe", "#8fe6ec", "#3a8fc8"), stroke=LINE, stroke_width=2, stroke_linejoin="round", opacity=0.93) for wave in waves) + line(d, "M-20 -154 Q-58 -152 -78 -122 Q-92 -108 -108 -110 M-20 -138 Q-46 -122 -56 -92 Q-66 -72 -84 -70", 1.7, WHITE, opacity=0.9) + circle(-116, -136, 4, fill="#c9fbff", stroke=LINE, stroke_width=1.3) + circle(-96, -92, 3, fill="#c9fbff", stroke=LINE, stroke_width=1.2)

    return [Part("moon", "torso", (-4, -168), 9, (-122, -316, 112, -84), moon), Part("wings", "torso", (-14, -150), 17, (-134, -172, -2, -46), tide), *parts]


def runa(h):
    def wings(d):
        one = "M-14 -166 Q-50 -214 -104 -214 Q-92 -198 -94 -180 Q-78 -186 -72 -166 Q-58 -174 -50 -154 Q-34 -162 -14 -148Z"
        return path(one, fill=d.slope((-104, -214), (-14, -150), "#d86a9a", "#7a2450", "#3a0f30"), stroke=LINE, stroke_width=2, stroke_linejoin="round") + line(d, "M-18 -162 Q-56 -196 -94 -180 M-18 -158 Q-48 -176 -72 -166", 1.6, "#3a0f30")

    parts = mage(h, scythe, ("#ffe0d0", "#ee4f5c"), ("#ffb35c", "#a8431f"), None, GOLD, ("#ffd0c0", "#ee3f5c", "#8d0f34"), lambda x, y: path(f"M{x + 1} {y - 17} Q{x + 14} {y - 4} {x + 11} {y + 6} Q{x + 8} {y + 15} {x} {y + 15} Q{x - 11} {y + 14} {x - 11} {y + 3} Q{x - 10} {y - 5} {x - 4} {y - 9} Q{x - 3} {y - 3} {x + 1} {y - 2} Q{x - 2} {y - 10} {x + 1} {y - 17}Z", fill="#fff0d0", stroke="#ff7a4c", stroke_width=2))
    for part in parts:
        if part.name == "weapon":
            part.box = (-162, -296, -44, 0)
    return [Part("wings", "torso", (-14, -158), 11, (-110, -220, -8, -140), wings), *parts]


def brom(h):
    bare = h.skin + (h.skin[1],)
    return [*legs(("#9a7a5c", "#5d4434", "#33241f"), IRON, h.trim), torso(lambda d: plate(d, h, ("#e8dcc8", "#a8906c", "#5c4a3c"), ("#c9713a", "#8a3f1f", "#4a1f14"), h.trim)), *arm("far", FAR, 24, shaded(bare), shaded(IRON), h.skin, pauldron(shaded(IRON), "#a8804a", FAR["shoulder"]), h.trim),
            weapon(hammer, (-144, -240, -34, -80)), *arm("near", NEAR, 70, bare, IRON, h.skin, pauldron(IRON, h.trim, NEAR["shoulder"]), h.trim)]


def dain(h):
    bare, sand = h.skin + (h.skin[1],), ("#fff0d0", "#d9b482", "#8f6a54")
    return [cape(("#ffd98a", "#d98a3c", "#8a4a1f"), h.trim, 0.7), *legs(sand, LEATHER, h.trim, False), torso(lambda d: tunic(d, h, h.cloth, h.trim, LEATHER)), *arm("far", FAR, 24, shaded(bare), shaded(LEATHER), h.skin, None, h.trim), weapon(spear, (-80, -300, -38, 0)),
            *arm("near", NEAR, 70, bare, LEATHER, h.skin, pauldron(h.cloth, h.trim, NEAR["shoulder"]), h.trim)]


def second_blade(colors):
    x, y = FAR["hand"]
    return Part("second_blade", "far_forearm", FAR["hand"], 23, (x - 16, y - 66, x + 60, y + 24), lambda d: blade(d, x, y, 62, 5.5, 38, colors, "#5a2a3a", 0.62))


def faye(h):
    def tail(d):
        return path("M-8 -104 Q-40 -84 -62 -100 Q-92 -124 -84 -160 Q-110 -132 -104 -98 Q-92 -64 -50 -72 Q-22 -76 0 -96Z", fill=d.slope((-104, -160), (0, -80), *h.hair), stroke=LINE, stroke_width=2.2, stroke_linejoin="round") + path("M-84 -160 Q-110 -132 -105 -104 L-94 -116 L-90 -104 L-82 -118 Q-90 -138 -84 -160Z", fill="#fff6e6", stroke=LINE, stroke_width=1.6, stroke_linejoin="round")

    steel = ("#ffffff", "#ffe0b8", "#c07a4c")
    return [Part("tail", "hip", (-6, -98), 13, (-112, -166, 4, -62), tail), *legs(("#fff0d8", "#e0b890", "#a0705c"), LEATHER, h.trim, False), torso(lambda d: tunic(d, h, h.cloth, h.trim, LEATHER, False)), second_blade(steel), *arm("far", FAR, 24, shaded(h.cloth), shaded(LEATHER), h.skin, None, h.trim),
            weapon(lambda d: blade(d, *GRIP, 66, 5.5, -32, steel, "#5a2a3a", 0.62), (-112, -182, -36, -86)), *arm("near", NEAR, 70, h.cloth, LEATHER, h.skin, None, h.trim)]


def ivo(h):
    steel = ("#ffffff", "#bfe0d8", "#4a7f7a")
    return [cape(h.cloth, h.trim, 0.9), *legs(DARK, LEATHER, h.trim, False), torso(lambda d: jerkin(d, h, ("#7a8a9c", "#3f4c64", "#1f2740"), LEATHER, LEATHER)), second_blade(steel), *arm("far", FAR, 24, shaded(h.cloth), shaded(LEATHER), h.skin, None, h.trim),
            weapon(lambda d: blade(d, *GRIP, 76, 6, -32, steel, "#4a3a2a", 0.7), (-120, -190, -36, -86)), *arm("near", NEAR, 70, h.cloth, LEATHER, h.skin, pauldron(LEATHER, h.trim, NEAR["shoulder"]), h.trim)]


def grik(h):
    bare = h.skin + (h.skin[1],)
    return [*legs(("#b08a5c", "#6b4a34", "#3a2420"), bare, h.trim, False), torso(lambda d: jerkin(d, h, h.cloth, ("#d8c8a8", "#9a8468", "#54443c"), LEATHER)), *arm("far", FAR, 24, shaded(bare), shaded(bare), h.skin, None, LEATHER[1]), weapon(club, (-146, -232, -34, -86)), *arm("near", NEAR, 70, bare, LEATHER, h.skin, pauldron(LEATHER, "#e6e0d0", NEAR["shoulder"]), "#e6e0d0")]


def morn(h):
    glow = ("#e6fffb", "#5fd8d0", "#1d5a7c")
    return [cape(("#5a3a6c", "#2f1a44", "#170a26"), "#8a5a9c", 1.0), *legs(h.cloth, h.cloth, h.trim), torso(lambda d: plate(d, h, h.cloth, ("#6a4a80", "#3a2450", "#1c0f2c"), h.trim)), *arm("far", FAR, 24, shaded(h.cloth), shaded(h.cloth), h.skin, pauldron(shaded(h.cloth), h.trim, FAR["shoulder"]), h.trim),
            weapon(lambda d: blade(d, *GRIP, 160, 12, -36, glow, "#2a1a3a", 1.4), (-162, -252, -32, -78)), *arm("near", NEAR, 70, h.cloth, h.cloth, h.skin, pauldron(h.cloth, h.trim, NEAR["shoulder"]), h.trim)]


def vesh(h):
    return mage(h, lambda d: horned_staff(d, ("#f0ffd0", "#9ae04c", "#2f6a1c")), ("#f0ffd0", "#8fd83c"), ("#8fb05c", "#3a4f2c"), (("#54486c", "#2a2240", "#120e20"), "#9ae04c", 1.0), "#a8b86a", ("#f0ffd0", "#9ae04c", "#2f6a1c"))


def vesh_1(h):
    """Without the hood, there is nobody in it."""
    return vesh(h)


def traveller(h):
    def lantern(d):
        x = GRIP[0]
        return pole(d, -226) + line(d, f"M{x} -222 Q{x - 6} -238 {x - 20} -232 V-222", 3, LINE) + little_lantern(d, x - 20, -206, 1.25)

    return [cape(h.cloth, h.trim, 0.9), *legs(("#b59a7c", "#7a6048", "#453428"), LEATHER, h.trim), torso(lambda d: tunic(d, h, ("#f0e2c4", "#c9ab7c", "#7f6248"), h.trim, LEATHER)), *arm("far", FAR, 24, shaded(h.cloth), shaded(LEATHER), h.skin, None, h.trim),
            weapon(lantern, STAFF_BOX), *arm("near", NEAR, 70, h.cloth, LEATHER, h.skin, pauldron(LEATHER, h.trim, NEAR["shoulder"]), h.trim)]


FIGURES = {draw.__name__: draw for draw in (mira, toren, sylva, kael, orin, nessa, brom, lyra, dain, faye, ivo, runa, grik, morn, vesh, traveller)}


COSTUMES = dict(mira_2=mira_2, sylva_1=sylva_1, sylva_2=sylva_2, lyra_1=lyra_1, vesh_1=vesh_1)


def parts_of(name):
    return skull(name) + (FIGURES.get(name) or COSTUMES[name])(hero_of(name))


def assembled(d, parts, turned=None):
    """Parts in their places. `turned` gives some of them an angle: a pose for a picture."""
    parts = {part.name: part for part in parts}

    def place(part):
        above = place(parts[part.parent]) if part.parent in parts else ""
        angle = (turned or {}).get(part.name)
        return above + (f"rotate({angle} {part.joint[0]} {part.joint[1]}) " if angle else "")

    return group(*[group(part.draw(d), transform=place(part)) if place(part) else part.draw(d) for part in sorted(parts.values(), key=lambda part: part.order)])


def whole(d, name, turned=None):
    """The figure in one piece."""
    return assembled(d, parts_of(name), turned)


def cut(name, parts, hip):
    """The pictures of all parts, and how they fit together. The root "hip" hangs above the ground; "at" is a joint's place as seen from the parent's joint."""
    joints = {"hip": hip} | {part.name: part.joint for part in parts}
    rows = []
    for part in sorted(parts, key=lambda part: part.order):
        left, top, right, bottom = (round(v) for v in part.box)
        d = Drawing(right - left, bottom - top)
        d.add(group(part.draw(d), transform=f"translate({-left},{-top})"))
        place = f"Spine/{part.home or name}/{part.name}"
        yield place, d
        above = joints[part.parent]
        rows.append(dict(name=part.name, picture=place if part.home else part.name, parent=part.parent, pivot=[part.joint[0] - left, part.joint[1] - top], at=[part.joint[0] - above[0], part.joint[1] - above[1]], order=part.order))
    yield f"Spine/{name}/parts.json", '{"root": {"name": "hip", "at": [%d, %d]}, "parts": [\n  %s\n]}\n' % (*hip, ",\n  ".join(json.dumps(row) for row in rows))


def pictures():
    for name in FIGURES | COSTUMES:
        yield from cut(name, parts_of(name), HIP)
