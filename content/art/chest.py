"""The chest that stands in some rooms of the secret islands: a figure that only waits, and opens."""
from figures import Part, cut
from people import LINE, gilt, line
from style import *

HIP, HINGE = (0, -40), (-78, -74)
WOOD, LID = ("#c47f45", "#96552a", "#5a2f16"), ("#e0985a", "#a8622f", "#6d3a1b")


def plank(d, shape, colors, top, bottom):
    return path(shape, fill=d.slope((0, top), (0, bottom), *colors), stroke=LINE, stroke_width=3, stroke_linejoin="round")


def glow(d):
    rays = "".join(path(f"M{x - 9} -70 L{x * 1.9 - 22} -196 H{x * 1.9 + 22} L{x + 9} -70Z", fill=d.slope((0, -70), (0, -196), ("0", "#fff3c0", 0.5), ("1", "#ffd76a", 0))) for x in (-42, 0, 42))
    return rays + circle(0, -78, 92, fill=d.round((0, "#fff6d0", 0.95), (0.4, GOLD, 0.55), (1, GOLD, 0)))


def treasure(d):
    coins = ((-52, -80), (-26, -86), (2, -89), (30, -86), (54, -80), (-40, -72), (-12, -76), (16, -77), (42, -73))
    return path("M-74 -66 Q-40 -88 0 -90 Q42 -88 74 -66Z", fill=d.down("#fff0bd", GOLD, AMBER), stroke=LINE, stroke_width=2.4) + "".join(
        circle(x, y, 12, fill=d.slope((x - 12, y - 12), (x + 12, y + 12), "#fff6d2", GOLD, "#a9681f"), stroke="#7a4a14", stroke_width=1.8) + circle(x, y, 6.5, fill="none", stroke="#fff6d2", stroke_width=1.6) for x, y in coins) + path(
        "M-6 -104 L10 -112 L24 -100 L12 -82Z", fill=d.down("#e3fffb", TEAL, "#186a80"), stroke=LINE, stroke_width=2)


def body(d):
    return (plank(d, "M-80 -74 H80 L74 -4 Q74 0 68 0 H-68 Q-74 0 -74 -4Z", WOOD, -74, 0) + line(d, "M-77 -50 H77 M-75 -26 H75", 2, "#5a2f16") + "".join(
        gilt(d, f"M{x - 9} -75 H{x + 9} V0 H{x - 9}Z", 2) + circle(x, -38, 3.4, fill="#7a4a14") + circle(x, -12, 3.4, fill="#7a4a14") for x in (-52, 52)) + gilt(d, "M-82 -78 H82 V-64 H-82Z", 2.2))


def lid(d):
    return (plank(d, "M-82 -74 Q-84 -128 -44 -132 H44 Q84 -128 82 -74Z", LID, -132, -74) + line(d, "M-78 -98 H78", 2, "#6d3a1b") + line(d, "M-58 -118 Q-50 -124 -34 -124", 4, WHITE, opacity=0.55) + "".join(
        gilt(d, f"M{x - 9} -74 V-130 H{x + 9} V-74Z", 2) + circle(x, -102, 3.4, fill="#7a4a14") for x in (-52, 52)) + gilt(d, "M-84 -84 H84 V-73 H-84Z", 2.2) + gilt(d, "M-17 -96 H17 V-66 Q17 -54 0 -52 Q-17 -54 -17 -66Z", 2.4) + circle(0, -78, 5, fill="#4a2a10") + path("M-3 -77 H3 L5 -62 H-5Z", fill="#4a2a10"))


def pictures():
    parts = [Part("glow", "hip", (0, -74), 10, (-130, -200, 130, 20), glow), Part("treasure", "hip", (0, -74), 14, (-84, -120, 84, -56), treasure), Part("body", "hip", HIP, 20, (-90, -84, 90, 6), body), Part("lid", "body", HINGE, 12, (-92, -140, 92, -44), lid)]
    yield from cut("chest", parts, HIP)
