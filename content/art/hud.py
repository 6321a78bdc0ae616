"""The battle's window: flames that skills cost, the god beast's button with its ring, and the signs of the round buttons."""
from collection import BEASTS
from named import beast
from style import *

EDGE = ("#fff0bd", "#eebd5a", "#a9681f")


def flame(light, middle, dark):
    d = Drawing(24, 28)
    outer = "M12 2 Q13 7 17 11 Q22 16 20 21 Q17 27 12 27 Q5 27 3.6 21 Q2.6 15.6 7 12 Q7.4 14.6 9.4 15.4 Q8.6 8 12 2Z"
    return d.add(path(outer, fill=d.down(light, middle, dark), stroke=INK, stroke_width=1.6, stroke_linejoin="round"),
                 path("M12.4 14 Q16.6 18 15.6 21.6 Q14.6 25 12 25 Q8.4 25 8.2 21.4 Q8.4 19 10.4 18 Q12 16.6 12.4 14Z", fill=WHITE, opacity=0.75))


def ring(color, width, size=112):
    middle = size / 2
    d = Drawing(size, size)
    return d.add(circle(middle, middle, middle - width, fill="none", stroke=color, stroke_width=width))


def medallion(name, full):
    """A god beast in the round: asleep until its energy is full."""
    d = Drawing(92, 92)
    inside = d.clip(circle(46, 46, 41))
    d.include(beast(name), clip_path=inside, transform="translate(-2,-2)")
    if not full:
        d.add(circle(46, 46, 41, fill="#101a4c", opacity=0.55))
    return d.add(circle(46, 46, 42, fill="none", stroke=INK, stroke_width=7), circle(46, 46, 42, fill="none", stroke=d.down(*(EDGE if full else ("#c8d4f8", "#6f80bb", "#2f3c74"))), stroke_width=4))


def paw(light, dark):
    """A god beast in the order of turns."""
    d = Drawing(64, 64)
    toes = [circle(x, y, r, fill=d.down(WHITE, "#fff0bd", "#eebd5a")) for x, y, r in ((14, 30, 6.5), (25, 17, 7.5), (39, 17, 7.5), (50, 30, 6.5))]
    return d.add(rect(0, 0, 64, 64, 12, fill=d.down(light, dark)), *toes, path("M32 28 Q41 28 45 38 Q51 49 43 53 Q37 55 32 52 Q27 55 21 53 Q13 49 19 38 Q23 28 32 28Z", fill=d.down(WHITE, "#fff0bd", "#eebd5a")))


def sign(*marks):
    """White, on a round button."""
    d = Drawing(32, 32)
    line = dict(fill="none", stroke_linecap="round", stroke_linejoin="round")
    return d.add(*[path(mark, stroke=INK, stroke_opacity=0.55, stroke_width=6, **line) for mark in marks], *[path(mark, stroke=WHITE, stroke_width=3, **line) for mark in marks])


SIGNS = {
    "auto": ("M6 17 A10 10 0 0 1 23 9 M23 4 V10 H17", "M26 15 A10 10 0 0 1 9 23 M9 28 V22 H15"),
    "speed_1": ("M11 7 L22 16 L11 25",),
    "speed_2": ("M6 7 L15 16 L6 25", "M17 7 L26 16 L17 25"),
    "movies": ("M5 8 H27 V24 H5Z", "M13.5 12.5 L20 16 L13.5 19.5Z"),
    "no_movies": ("M5 8 H27 V24 H5Z", "M6 28 L26 4"),
    "leave": ("M14 5 H6 V27 H14", "M12 16 H27 M21 10 L27 16 L21 22"),
}


def pictures():
    for name, colors in dict(fire_blue=("#e6fbff", "#4fb4ff", "#2450c8"), fire_red=("#fff2b8", "#ff8a3a", "#c42a2a"), fire_gold=("#ffffff", "#ffe27a", "#f0a02c")).items():
        yield f"UIRes/BattleUI/{name}", flame(*colors)
    yield "UIRes/BattleUI/ring", ring("#ffd766", 7)
    yield "UIRes/BattleUI/LingJi01", paw("#58a8f0", "#1c3c98")
    yield "UIRes/BattleUI/LingDi01", paw("#f07a58", "#8c1c38")
    yield "UIRes/BattleUI/ring_ground", ring("#0a1030", 9)
    for name, marks in SIGNS.items():
        yield f"UIRes/BattleUI/sign_{name}", sign(*marks)
    for name in BEASTS:
        yield f"UIRes/HeroIcon/{name}_BattleNormal", medallion(name, False)
        yield f"UIRes/HeroIcon/{name}_BattleFull", medallion(name, True)
