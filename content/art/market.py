"""The market's own pictures: signs of the shops, heaps of stones, the shelf, cards of the moon, and the pennants on goods."""
from math import sin

from goods import CROSSED, SKY, TOWER, coin, mark
from icons import gem, icon, shop
from style import *

PINK_GEM, BLUE_GEM = ("#ffc7dd", "#e2407f", "#7d1646"), ("#c7f6ff", "#3a9df0", "#17468f")
MOON = "M30 4 A20 20 0 1 0 44 31 A16.5 16.5 0 0 1 30 4Z"


def heap(count, colors):
    """Some stones in a heap, as large as they fit."""
    def draw(d):
        rows, left = [], count
        width = max(1, round((2 * count) ** 0.5))
        while left > 0:
            rows.append(min(width, left))
            left -= width
            width = max(1, width - 1)
        size = min(17, 46 / ((max(rows) - 1) * 1.2 + 1.9), 43 / ((len(rows) - 1) * 0.8 + 2))
        for level, stones in enumerate(rows):
            for i in range(stones):
                d.add(gem(d, round(24 + (i - (stones - 1) / 2) * size * 1.2, 1), round(45.5 - size * (1 + level * 0.8) - abs(sin(i * 5 + level)), 1), round(size, 1), *colors))
    return draw


def cart(d):
    d.add(path("M4 16 Q24 2 44 16 L41 22 H7Z", fill=d.down("#9cc0ff", "#3f62c9"), stroke=INK, stroke_width=1.9), path("M14 9 L12 21 M24 7 V21 M34 9 L36 21", stroke=CREAM, stroke_width=3), rect(8, 22, 32, 13, 2, fill=d.down("#d9a05f", "#7c4a20"), stroke=INK, stroke_width=1.9),
          *[part for x in (15, 34) for part in (circle(x, 38, 6.5, fill="#7c4a20", stroke=INK, stroke_width=1.9), circle(x, 38, 2.2, fill=GOLD))])


def swap(d):
    d.add(gem(d, 14, 15, 11, *PINK_GEM), gem(d, 34, 34, 11, *BLUE_GEM),
          *[path(line, fill="none", stroke=color, stroke_width=width, stroke_linecap="round", stroke_linejoin="round") for line in ("M28 8 Q39 8 39 18 M34.5 14.5 L39 19 L43.5 14.5", "M20 40 Q9 40 9 30 M4.5 33.5 L9 29 L13.5 33.5") for color, width in ((INK, 6.5), (GOLD, 3.4))])


def thanks(d):
    d.add(rect(8, 22, 32, 21, 3, fill=d.down("#ff9aa8", "#a82b47"), stroke=INK, stroke_width=2), rect(5, 15, 38, 9, 2.5, fill=d.down("#ffc0c8", "#d8455c"), stroke=INK, stroke_width=2), rect(20.5, 15, 7, 28, 0, fill=GOLD, stroke="#7c4310", stroke_width=1),
          path("M24 15 C14 16 8 10 13 6 C18 2 23 9 24 15 C25 9 30 2 35 6 C40 10 34 16 24 15Z", fill=d.down("#fff0b4", GOLD), stroke=INK, stroke_width=1.8))


def moon_card(senior):
    colors = ("#ffe9b0", "#e8963c", "#6d2a5a") if senior else ("#b8ccff", "#5f7fe0", "#1c2a70")

    def draw(d):
        d.add(group(rect(9, 3, 31, 42, 4, fill=INK, opacity=0.5), rect(8, 2, 31, 42, 4, fill=d.slope((8, 2), (39, 44), *colors), stroke=INK, stroke_width=1.8), rect(10.6, 4.6, 25.8, 36.8, 2.6, fill="none", stroke="#fff6d8", stroke_opacity=0.8, stroke_width=1.1),
                    circle(23.5, 22, 11, fill="#fff8dc", opacity=0.25),
                    circle(23.5, 22, 8.5, fill=d.down("#fffdf0", "#ffe08a"), stroke="#7c5320", stroke_width=1.1) if senior else path(MOON, fill=d.down("#fffdf0", "#ffe9a6"), stroke="#33407c", stroke_width=2.4, transform="translate(13.5,12) scale(0.42)"),
                    *[path(star_points(x, y, 2.4, 0.8, 4), fill=WHITE) for x, y in ((14, 9), (33, 9), (14, 37), (33, 37), (23.5, 36))], transform=f"rotate({6 if senior else -6} 24 24)"))
    return draw


def board():
    """Lies under a row of goods, so its ends are rounded and nothing in it repeats."""
    d = Drawing(1008, 24)
    d.add(rect(4, 12, 1000, 12, 6, fill=INK, opacity=0.45, filter=d.blur(2)), rect(2, 1, 1004, 15, 6, fill=d.down("#e0a868", "#95602f", "#5d3517"), stroke="#2c170a", stroke_width=1.6), path("M10 4.6 H998", stroke="#ffe4b0", stroke_opacity=0.6, stroke_width=1.6, stroke_linecap="round"),
          *[path(f"M{x} 9 H{x + 90 + x % 50}", stroke="#5d3517", stroke_opacity=0.55, stroke_width=1) for x in range(30, 900, 170)], *[circle(x, 8.5, 2.6, fill=d.down("#fff0bd", "#a9681f"), stroke="#2c170a", stroke_width=1) for x in (14, 994)])
    return d


PENNANTS = dict(ShopNew=(("#c8f5a0", "#46a868", "#154a3a"), star_points(24, 24, 20, 8.5)), ShopSelling=(("#ffd9a0", "#ee7a34", "#7a2418"), "M24 2 Q38 16 36 30 Q34 44 24 46 Q14 44 12 30 Q12 22 18 16 Q20 22 23 22 Q20 12 24 2Z"),
                ShopLimit=(("#b8d0ff", "#4672d8", "#182a78"), "M10 4 H38 V9 Q37 18 28 24 Q37 30 38 39 V44 H10 V39 Q11 30 20 24 Q11 18 10 9Z"), ShopPromotion=(("#ecd6ff", "#9a62e0", "#3f1a80"), "M24 43 C2 27 6 8 17 9 Q23 10 24 16 Q25 10 31 9 C42 8 46 27 24 43Z"))


def pennant(colors, shape=None, written=None):
    d = Drawing(62, 66)
    cloth = "M6 4 H56 V52 L31 62 L6 52Z"
    d.add(path(cloth, fill=INK, opacity=0.5, filter=d.blur(1.6), transform="translate(0,2)"), path(cloth, fill=d.down(*colors), stroke="#2c0f14", stroke_width=2.2, stroke_linejoin="round"), path("M10.5 8 H51.5 V49 L31 57 L10.5 49Z", fill="none", stroke="#fff3d2", stroke_opacity=0.7, stroke_width=1.3))
    if shape:
        d.add(mark(d, shape, 31, 28, 32, (WHITE, colors[0]), colors[2]))
    if written:
        text = f'<text x="31" y="36" text-anchor="middle" font-family="Noto Sans CJK SC" font-weight="700" font-size="17" fill="{{}}" {{}}>{written}</text>'
        d.add(text.format("#4a0f18", 'stroke="#4a0f18" stroke-width="4.5" stroke-linejoin="round"'), text.format(WHITE, ""))
    return d


def pictures():
    tower, arena, guild = coin(("#ffffff", "#b9c6e6", "#5b6894"), TOWER), coin(("#ffd6c0", "#ee6a4c", "#7a1c24"), CROSSED), coin(SKY, star_points(24, 24, 21, 9))
    for name, draw in dict(stall=shop, cart=cart, tower=tower, arena=arena, guild=guild, sunstone=lambda d: d.add(gem(d, 24, 24, 19, *PINK_GEM)), exchange=swap, month=moon_card(False), total=thanks).items():
        yield f"UIRes/ShopWindow/{name}", icon(draw)
    for number, count in enumerate((1, 3, 6, 10, 15, 21), 1):
        yield f"UIRes/ShopWindow/suns_{number}", icon(heap(count, PINK_GEM), 120)
    for number, count in enumerate((1, 3, 6, 10), 1):
        yield f"UIRes/ShopWindow/moons_{number}", icon(heap(count, BLUE_GEM), 110)
    yield "UIRes/ShopWindow/board", board()
    yield "UIRes/MaterialIcon/month_card", icon(moon_card(False), 128)
    yield "UIRes/MaterialIcon/month_card_senior", icon(moon_card(True), 128)
    for name, (colors, shape) in PENNANTS.items():
        yield f"UIRes/PublicUI/{name}", pennant(colors, shape)
    for name, percent in (*((f"ShopOff{tens}", tens * 10) for tens in range(1, 10)), ("ShopOff75", 75)):
        yield f"UIRes/PublicUI/{name}", pennant(("#ff9a8a", "#d8354c", "#7a1030"), written=f"-{percent}%")
