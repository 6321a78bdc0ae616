"""What heroes wear into battle: both suits, piece by piece, named by suit and part, and the marks of the suits."""
from dataclasses import dataclass

from icons import icon
from named import outlined
from style import *

LEAF_MARK = "M0 -9 Q9 -3 7 5 Q4 10 0 10 Q-4 10 -7 5 Q-9 -3 0 -9Z M-0.7 -5 H0.7 V13 H-0.7Z"
WAVE_MARK = "M-10 4 Q-8 -9 2 -9 Q10 -8 9 -1 Q7 3 3 1 Q5 -4 0 -4 Q-4 -3 -4 2 Q-2 7 10 6 V9 H-10Z"


@dataclass
class Suit:
    metal: tuple
    cloth: tuple
    trim: tuple
    mark: str
    light: str  # of the mark

    def sign(self, d, x, y, size=1.0):
        return path(self.mark, fill=self.light, stroke=INK, stroke_width=2.2 / size, stroke_linejoin="round", paint_order="stroke", transform=f"translate({x},{y}) scale({size})")


SUITS = {1: Suit(("#e6eeff", "#8fa4dc", "#3c4c8c"), ("#6f94f0", "#2f4fb0", "#16246c"), ("#fff0bd", "#e0a040", "#8a4a1a"), WAVE_MARK, "#d6f4ff"),
         2: Suit(("#ffffff", "#cfe6dc", "#6f9a8c"), ("#a8e6b8", "#3f9a78", "#174c48"), ("#ffffff", "#c3d4e0", "#6a7f9c"), LEAF_MARK, "#eaffc8")}


def helm(d, s):
    if s.mark == LEAF_MARK:
        d.add(outlined(d, "M6 22 Q-2 10 4 0 Q14 6 15 18Z M42 22 Q50 10 44 0 Q34 6 33 18Z", s.trim, 1.9))
    d.add(outlined(d, "M7 41 Q3 8 24 6 Q45 8 41 41 L33 43 V28 L24 33 L15 28 V43Z", s.metal, 2.2), outlined(d, "M8 24 Q24 14 40 24 L40 30 Q24 20 8 30Z", s.trim, 1.6), s.sign(d, 24, 15.5, 0.6), path("M11 17 Q15 11 20 9.5", fill="none", stroke=WHITE, stroke_width=2.2, stroke_linecap="round"))
    if s.mark == WAVE_MARK:
        d.add(outlined(d, "M21 7 Q22 -3 36 -1 Q45 3 42 13 Q35 5 27 8Z", ("#ff9a8f", RED, "#8d2029"), 1.7))


def shoulder(d, s):
    for x, k in ((0, 1), (48, -1)):
        d.add(group(outlined(d, "M3 36 Q0 12 18 9 Q25 10 25 20 L21 34 Q11 28 3 36Z", s.metal, 2), outlined(d, "M3 36 Q11 28 21 34 L20 40 Q11 34 4 42Z", s.trim, 1.6), path("M7 22 Q10 14 17 13.5", fill="none", stroke=WHITE, stroke_width=2, stroke_linecap="round"), transform=f"translate({x},0) scale({k},1)"))
    d.add(outlined(d, "M18 14 Q24 20 30 14 L32 20 Q24 27 16 20Z", s.cloth, 1.7), s.sign(d, 24, 25, 0.62))


def coat(d, s):
    d.add(outlined(d, "M13 5 Q18 11 24 11 Q30 11 35 5 L46 12 L41 23 L37 21 L39 40 Q24 47 9 40 L11 21 L7 23 L2 12Z", s.cloth, 2), outlined(d, "M14 16 Q24 21 34 16 L35 33 Q24 39 13 33Z", s.metal, 1.8), outlined(d, "M12 34 Q24 40 36 34 V38 Q24 44 12 38Z", s.trim, 1.5), s.sign(d, 24, 26, 0.72), path("M16.5 19 Q17 26 17 31", fill="none", stroke=WHITE, stroke_width=1.8, stroke_opacity=0.8, stroke_linecap="round"))


def trousers(d, s):
    d.add(outlined(d, "M10 7 H38 L42 43 H28 L24 20 L20 43 H6Z", s.cloth, 2), outlined(d, "M9 5 H39 V12 H9Z", s.trim, 1.7), outlined(d, "M9 26 Q14 21 20 26 L19 35 Q13 38 8 35Z M39 26 Q34 21 28 26 L29 35 Q35 38 40 35Z", s.metal, 1.7), path("M24 12 V20 M13 14 L12 22", fill="none", stroke=s.cloth[2], stroke_width=1.6), rect(21, 4, 6, 9, 1.6, fill=s.light, stroke=INK, stroke_width=1.4))


def gloves(d, s):
    for x, k in ((2, 1), (46, -1)):
        d.add(group(outlined(d, "M6 30 L7 24 L3 17 Q4 12 8 15 L11 19 V8 Q13 5 15 8 V15 L16 6 Q19 4 20 7 L20 18 Q21 25 19 30Z", s.cloth, 1.9), outlined(d, "M3 29 H21 L23 44 H2Z", s.metal, 1.9), outlined(d, "M3 28 H21 V32 H3Z", s.trim, 1.4), s.sign(d, 12.4, 38, 0.4), transform=f"translate({x},0) scale({k},1)"))


def boots(d, s):
    for x in (0, 17):
        d.add(group(outlined(d, "M6 8 H19 L18 26 Q28 28 30 35 V40 H6Z", s.cloth, 2), outlined(d, "M7 13 H18 L17.4 26 Q12 29 7 26Z", s.metal, 1.7), outlined(d, "M4.5 5.5 H20.5 V12 H4.5Z M18 27 Q27 29 30 35 H20Z", s.trim, 1.6), path("M6 37.2 H30", stroke=INK, stroke_opacity=0.5, stroke_width=2), transform=f"translate({x},{x * .18})"))


PARTS = (helm, shoulder, coat, trousers, gloves, boots)


def suit_mark(suit):
    d = Drawing(40, 40)
    light, middle, dark = suit.cloth
    return d.add(circle(20, 20, 18.5, fill=d.round((0, light, 1), (0.6, middle, 1), (1, dark, 1), cx=0.4, cy=0.3, r=0.8), stroke=INK, stroke_width=2), circle(20, 20, 16.4, fill="none", stroke=d.down(*suit.trim), stroke_width=2.2), suit.sign(d, 20, 20, 0.95))


def pictures():
    for number, suit in SUITS.items():
        yield f"UIRes/EquipIcon/{100 + number}", suit_mark(suit)
        for part, draw in enumerate(PARTS, 1):
            yield f"UIRes/EquipIcon/{number * 10 + part}", icon(lambda d: draw(d, suit), 80)
    yield "UIRes/EquipIcon/trousers", icon(lambda d: trousers(d, SUITS[1]), 80)
