"""The wheels of the lucky store: what each sector wins, and how that looks; the tables take the sectors from here. And what heroes use
in the fights of the islands."""
from math import cos, pi, radians, sin

from goods import BRONZE, GILDED, GOODS, SILVER_, hourglass
from icons import icon
from style import *

KEY, HALIDOM, PASS = 1, 2, 3  # kinds of prizes
SECTORS = ((KEY, 1), (HALIDOM, 1), (PASS, 1), (HALIDOM, 2), (KEY, 2), (HALIDOM, 3))
SECTOR = 60                   # degrees, clockwise from the pointer
WHEELS = dict(low=(BRONZE, ("#8a5230", "#5d3118")), middle=(SILVER_, ("#5f74a8", "#33427a")), high=(("#fff3c0", "#f0b03c", "#8a4a14"), ("#b5762a", "#74400f")))


def at(angle, r, c=270):
    """Clockwise from the top, as the wheel counts."""
    return f"{c + r * sin(radians(angle)):.1f} {c - r * cos(radians(angle)):.1f}"


def wedge(begin, end, r, inner=0):
    return f"M{at(begin, inner)} L{at(begin, r)} A{r} {r} 0 0 1 {at(end, r)} L{at(end, inner)}" + (f" A{inner} {inner} 0 0 0 {at(begin, inner)}Z" if inner else "Z")


def wheel_key(colors):
    """Opens one of the wheels: a bow with a hole like a sector."""
    light, middle, dark = colors

    def draw(d):
        metal = d.slope((8, 2), (40, 46), light, middle, dark)
        d.add(group(path("M21.2 20 V47 H37 V40.5 H27 V36.5 H34 V30.5 H27 V20Z", fill=metal, stroke=INK, stroke_width=1.9, stroke_linejoin="round"),
                    path("M24 -1 A12.5 12.5 0 1 1 23.9 -1Z M24 5.5 A6 6 0 1 0 24.1 5.5Z", fill=metal, fill_rule="evenodd", stroke=INK, stroke_width=1.9), circle(24, 2.4, 1.7, fill=WHITE, opacity=0.8), path("M14.6 8 Q16.4 2.6 21.4 1.4", fill="none", stroke=WHITE, stroke_width=1.8, stroke_linecap="round", opacity=0.8),
                    transform="rotate(32 24 24) translate(2.4,2.4) scale(0.9)"))
    return draw


def relic(d):
    """Stands for any halidom."""
    d.add(circle(24, 24, 22, fill=d.round((0, "#b8fff0", 0.8), (1, TEAL, 0))), path("M24 4 L38 14 L34 38 L24 45 L14 38 L10 14Z", fill=d.slope((8, 4), (40, 44), "#e3fffb", TEAL, "#14506a"), stroke=INK, stroke_width=2, stroke_linejoin="round"),
          path("M24 4 L24 45 M10 14 L24 20 L38 14", fill="none", stroke=WHITE, stroke_opacity=0.6, stroke_width=1.4), path(star_points(24, 25, 8.5, 3.2, 4), fill=d.down(*GILDED), stroke=INK, stroke_width=1.2))


def disc(metal, next_metal, bright, deep):
    d = Drawing(540, 540)
    d.add(circle(270, 270, 266, fill=INK))
    prizes = {KEY: wheel_key(next_metal), HALIDOM: relic, PASS: GOODS[20000001]}
    for i, (kind, amount) in enumerate(SECTORS):
        begin = i * SECTOR
        d.add(path(wedge(begin, begin + SECTOR, 262), fill=d.glow(270, 270, 262, (0, deep, 1), (1, bright, 1)) if i % 2 else d.glow(270, 270, 262, (0, "#20295f", 1), (1, "#3a4a9c", 1)), stroke=metal[0], stroke_width=3, stroke_linejoin="round"))
        x, y = (float(part) for part in at(begin + SECTOR / 2, 168).split())
        sized = Drawing(48, 48)
        prizes[kind](sized)
        d.add(circle(x, y, 50, fill=d.round((0, "#fff6d8", 0.45), (1, "#fff6d8", 0))))
        d.include(sized, transform=f"rotate({begin + SECTOR / 2} {x} {y}) translate({x - 43},{y - 43}) scale(1.8)")
        words = f'<text x="{x}" y="{y - 50}" text-anchor="middle" font-family="Noto Sans CJK SC" font-weight="900" font-size="27" transform="rotate({begin + SECTOR / 2} {x} {y})" {{}}>×{amount}</text>'
        d.add(words.format(f'fill="{INK}" stroke="{INK}" stroke-width="6" stroke-linejoin="round"'), words.format('fill="#fff3d2"'))
    d.add(circle(270, 270, 262, fill="none", stroke=d.slope((0, 0), (540, 540), *metal), stroke_width=7),
          circle(270, 270, 56, fill=INK), circle(270, 270, 52, fill=d.slope((220, 220), (320, 320), *metal), stroke=WHITE, stroke_opacity=0.5, stroke_width=2), path(star_points(270, 270, 38, 15, 6), fill=d.down("#fffbe0", GOLD, "#a9681f"), stroke=INK, stroke_width=2.4, stroke_linejoin="round"))
    return d


def rim():
    """Stands still around the wheel, with lanterns."""
    d = Drawing(580, 580)
    d.add(circle(290, 296, 284, fill=INK, opacity=0.55, filter=d.blur(4)), circle(290, 290, 285, fill=d.slope((60, 40), (520, 560), "#fff0bd", GOLD, "#a9681f", "#6d3a1b"), stroke=INK, stroke_width=3), circle(290, 290, 268, fill="#1a1030", stroke="#5d3517", stroke_width=2.4))
    for i in range(24):
        angle = i * pi / 12
        x, y = 290 + 276.5 * sin(angle), 290 - 276.5 * cos(angle)
        d.add(circle(x, y, 6.4, fill="#5d3517"), circle(x, y, 5, fill=d.round((0, WHITE, 1), (1, "#ffe08a" if i % 2 else "#ff9a5c", 1), cx=0.4, cy=0.35)))
    return d


def pointer():
    d = Drawing(72, 100)
    d.add(path("M12 12 H60 V44 L36 96 L12 44Z", fill=INK, opacity=0.6, filter=d.blur(2.4), transform="translate(0,3)"), path("M10 8 Q36 -2 62 8 V42 L36 92 L10 42Z", fill=d.slope((10, 0), (62, 90), "#ffb0a0", RED, "#7a1424"), stroke=INK, stroke_width=2.6, stroke_linejoin="round"),
          path("M15.5 12 Q36 4 56.5 12 V40.6 L36 80 L15.5 40.6Z", fill="none", stroke="#ffe9a6", stroke_width=2), path(star_points(36, 28, 14, 5.8), fill=d.down("#fffbe0", GOLD), stroke="#5a1030", stroke_width=1.6, stroke_linejoin="round"))
    return d


def light():
    """Lies over the sector that was drawn, first at the top."""
    d = Drawing(540, 540)
    d.add(path(wedge(-SECTOR / 2, SECTOR / 2, 260, 58), fill=d.glow(270, 270, 260, (0, "#fff6c8", 0.2), (1, "#fff6c8", 0.65)), stroke="#fffbe0", stroke_width=7, stroke_linejoin="round"))
    return d


# --- What is used in the islands' fights.
def steam(*lines):
    return path(" ".join(f"M{x} {y} q-4 -4 0 -8 q4 -4 0 -8" for x, y in lines), fill="none", stroke=WHITE, stroke_opacity=0.75, stroke_width=2.4, stroke_linecap="round")


def broth(d):
    d.add(steam((17, 19), (25, 16), (33, 19)), path("M4 23 H44 Q44 41 30 43 H18 Q4 41 4 23Z", fill=d.slope((6, 22), (42, 44), "#ffb27a", "#c9563a", "#6d1f24"), stroke=INK, stroke_width=2, stroke_linejoin="round"), ellipse(24, 23, 20, 5.4, fill="#5d2a18", stroke=INK, stroke_width=1.8), ellipse(24, 23.4, 16.6, 3.6, fill=d.down("#ffe08a", "#e8963c")),
          *[circle(x, y, 1.7, fill="#6fce7a") for x, y in ((18, 23), (27, 24.4), (32, 22.6))], path("M9 29 Q11 37 18 39", fill="none", stroke=WHITE, stroke_opacity=0.55, stroke_width=2.2, stroke_linecap="round"))


def flask(d):
    d.add(circle(24, 30, 19, fill=d.round((0, "#ff9a5c", 0.8), (1, RED, 0))), path("M19 6 H29 V17 Q41 22 41 32 Q41 45 24 45 Q7 45 7 32 Q7 22 19 17Z", fill=d.slope((8, 6), (42, 44), "#e8f4ff", "#8fb0e0", "#3a5a9c"), stroke=INK, stroke_width=2, stroke_linejoin="round"),
          path("M10.5 30 Q24 26 37.5 30 Q38 41.6 24 41.6 Q10 41.6 10.5 30Z", fill=d.down("#ffd45c", "#f06a34", "#a8241c")), path("M24 40 C14 38 18 30 22 27 Q22 31 25 31 Q28 27 26 23 C34 28 34 38 24 40Z", fill=d.down("#fff6c8", "#ffb83c")), rect(17.4, 2.4, 13.2, 6, 2, fill=d.down("#d9a05f", "#7c4a20"), stroke=INK, stroke_width=1.7),
          path("M14 24 Q11.6 27 11.6 31", fill="none", stroke=WHITE, stroke_opacity=0.8, stroke_width=2.2, stroke_linecap="round"))


def bell(d):
    d.add(circle(24, 24, 22, fill=d.round((0, "#fff3c0", 0.75), (1, GOLD, 0))), path("M24 8 a4 4 0 1 1 0.1 0Z", fill="none", stroke=INK, stroke_width=5), path("M24 8 a4 4 0 1 1 0.1 0Z", fill="none", stroke=GOLD, stroke_width=2.4), circle(24, 41.4, 4.4, fill=d.down(*GILDED), stroke=INK, stroke_width=1.8),
          path("M24 8 C36 9 36 22 37 30 Q38 34 43 37 H5 Q10 34 11 30 C12 22 12 9 24 8Z", fill=d.slope((8, 8), (42, 40), "#fff6d2", GOLD, "#a9681f"), stroke=INK, stroke_width=2, stroke_linejoin="round"), path("M11.6 30 H36.4", stroke="#8a4a14", stroke_width=1.8), path("M18 14 Q15.6 19 15.4 26", fill="none", stroke=WHITE, stroke_opacity=0.85, stroke_width=2.4, stroke_linecap="round"))


def pictures():
    metals = [metal for metal, _ in WHEELS.values()]
    for number, (name, (metal, shades)) in enumerate(WHEELS.items(), 1):
        yield f"UIRes/SecretPicDisc/disc_{name}", disc(metal, metals[min(number, 2)], *shades)
        yield f"UIRes/MaterialIcon/{30000010 + number}", icon(wheel_key(metal), 80)
    for name, draw in dict(broth=broth, flask=flask, bell=bell, sandglass=hourglass).items():
        whole = Drawing(54, 54, 100 / 54)  # steam and rings stand out above
        drawn = Drawing(48, 48)
        draw(drawn)
        yield f"UIRes/MaterialIcon/{name}", whole.include(drawn, transform="translate(3,4)")
    yield "UIRes/SecretPicDisc/rim", rim()
    yield "UIRes/SecretPicDisc/pointer", pointer()
    yield "UIRes/SecretPicDisc/light", light()
