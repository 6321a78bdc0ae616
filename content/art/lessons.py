"""What lessons point with: the dark with a hole in it, and a hand."""
from people import LINE
from style import *


def hole():
    """The hole lies 24 inside; its middle stretches over whatever is to be seen."""
    d, edge = Drawing(140, 140), "M50 24 H90 A26 26 0 0 1 116 50 V90 A26 26 0 0 1 90 116 H50 A26 26 0 0 1 24 90 V50 A26 26 0 0 1 50 24Z"
    return d.add(path(f"M0 0 H140 V140 H0Z {edge}", fill=INK, fill_opacity=0.659, fill_rule="evenodd"), path(edge, fill="none", stroke=GOLD, stroke_width=9, opacity=0.3), path(edge, fill="none", stroke=GOLD, stroke_width=3.4), path(edge, fill="none", stroke="#fff6d0", stroke_width=1.2))


def hand():
    """Its finger's tip is in the upper left corner."""
    d = Drawing(96, 96)
    skin, edge = d.slope((20, 0), (70, 90), "#fff6e6", "#f0c9a0"), dict(stroke=LINE, stroke_width=2.4, stroke_linejoin="round")
    fist = path("M34 44 Q34 36 41 36 Q48 36 48 42 Q49 37 55 37 Q61 38 61 44 Q62 40 67 41 Q73 42 73 49 V62 Q73 78 58 78 H48 Q38 78 32 68 L22 52 Q19 46 24 43 Q29 41 32 46Z", fill=skin, **edge)
    finger = path("M34 52 V10 Q34 3 41 3 Q48 3 48 10 V46", fill=skin, **edge)
    cuff = path("M42 76 H66 L69 94 H40Z", fill=d.slope((40, 76), (69, 94), "#4a68c8", "#27337a"), **edge) + path("M41.5 80 H66.8", stroke=GOLD, stroke_width=3, fill="none")
    folds = path("M48 44 V54 M61 45 V55", fill="none", stroke="#b98560", stroke_width=1.8, stroke_linecap="round")
    return d.add(group(cuff, fist, finger, folds, transform="translate(-34 5) rotate(-34 41 3)"))


def pictures():
    yield "UIRes/GuideWindow/hole", hole()
    yield "UIRes/GuideWindow/hand", hand()
