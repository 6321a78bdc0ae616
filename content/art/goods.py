"""Items that only the bag knows: coins, tickets, materials and boxes. Where a kind has several, their ids name them."""
from icons import CLASSES, ELEMENTS, icon
from named import GILDED, HIDE, SKILLS, STEELY, outlined
from scenery import mix
from style import *

BRONZE, SILVER_, JADE, SKY, GRAPE, CORAL, PINK = (("#ffd8b0", "#c9824a", "#6d3a1b"), ("#ffffff", "#b9c6e6", "#5b6894"), ("#d8ffe8", "#4fc096", "#14584a"), ("#d6f0ff", "#4f9cf0", "#1c3f94"), ("#ecd6ff", "#9a62e0", "#3f1a80"), ("#ffd6c0", "#ee6a4c", "#7a1c24"), ("#ffe3f0", "#f27aa8", "#8d2458"))


def mark(d, shape, x, y, size, colors=(WHITE, "#fff3d2"), edge=INK):
    """A mark of 48 units, `size` large around a point."""
    k = size / 48
    return group(path(shape, fill=edge, stroke=edge, stroke_width=4, stroke_linejoin="round", fill_rule="evenodd", opacity=0.7), path(shape, fill=d.down(*colors), fill_rule="evenodd"), transform=f"translate({x - size / 2},{y - size / 2}) scale({k:.3f})")


def coin(colors, shape):
    light, middle, dark = colors

    def draw(d):
        d.add(circle(24, 25.5, 19, fill=dark), circle(24, 23.5, 19, fill=d.slope((10, 8), (38, 42), light, middle, dark), stroke=INK, stroke_width=1.8), circle(24, 23.5, 14.5, fill=d.down(mix(middle, dark, 0.6), mix(middle, dark, 0.2)), stroke=light, stroke_width=1.4),
              mark(d, shape, 24, 23.5, 22, (WHITE, light), dark), path("M10 18 Q14 9 24 7", fill="none", stroke=WHITE, stroke_width=2.2, stroke_linecap="round", opacity=0.8))
    return draw


HEART = "M24 43 C2 27 6 8 17 9 Q23 10 24 16 Q25 10 31 9 C42 8 46 27 24 43Z"
PAW = "M24 24 Q36 26 36 36 Q34 43 24 40 Q14 43 12 36 Q12 26 24 24Z M10 15 A4.6 6 -20 1 0 10.2 15Z M19 7 A4.6 6.4 -8 1 0 19.2 7Z M31 7 A4.6 6.4 8 1 0 31.2 7Z M40 15 A4.6 6 20 1 0 40.2 15Z"
CROSSED = "M6 6 L12 6 L26 20 L22 24 L6 12Z M42 6 V12 L18 36 L22 40 L19 43 L13 38 L7 44 L4 41 L10 35 L5 29 L8 26 L12 30 L36 6Z M28 28 L30 30 L36 26 L43 29 L40 32 L38 35 L44 41 L41 44 L35 38 L29 43 L26 40 L30 36 L24 30Z"
TOWER = "M12 6 H18 V12 H21 V6 H27 V12 H30 V6 H36 V20 H33 L36 42 H28 V32 Q24 27 20 32 V42 H12 L15 20 H12Z"
MASK = "M5 14 Q24 24 43 14 Q45 36 30 36 Q26 35 24 31 Q22 35 18 36 Q3 36 5 14Z M12 23 Q16 19 21 25 Q16 29 12 23Z M27 25 Q32 19 36 23 Q32 29 27 25Z"
SHIRT = "M16 5 Q24 12 32 5 L44 12 L39 22 L35 20 V43 H13 V20 L9 22 L4 12Z"
FLAG = "M10 4 H15 V8 H42 L35 18 L42 28 H15 V44 H10Z"


def exp(d):
    d.add(path("M24 2 L40 11 V33 L24 44 L8 33 V11Z", fill=d.slope((8, 4), (40, 44), *SKY), stroke=INK, stroke_width=2, stroke_linejoin="round"), path("M24 7 L35.5 13.5 V30.5 L24 38.5 L12.5 30.5 V13.5Z", fill="none", stroke=WHITE, stroke_opacity=0.5, stroke_width=1.4), mark(d, star_points(24, 24, 21, 9), 24, 23, 25, ("#fffbe0", GOLD), "#12306f"))


COINS = dict(tower_coin=(SILVER_, TOWER), activity_coin=(SKY, FLAG), arena_coin=(CORAL, CROSSED), secret_coin=(GRAPE, SKILLS["curse"][1]), friendship=(PINK, HEART), beast_exp=(JADE, PAW), pvp_coin=(("#ffe9a8", "#e8963c", "#7a3c10"), CLASSES["blade"][1]), fashion_coin=(PINK, SHIRT), guild_coin=(("#fff3c0", "#f0b03c", "#8a4a14"), CLASSES["guard"][1]), leader_exp=(("#fff3c0", "#f0b03c", "#8a4a14"), star_points(24, 24, 20, 8.5)))


def pass_(colors, shape):
    """A ticket with the mark of where it leads."""
    light, middle, dark = colors

    def draw(d):
        d.add(group(path("M2 14 H46 V20.5 Q41 24.5 46 28.5 V36 H2 V28.5 Q7 24.5 2 20.5Z", fill=dark, transform="translate(0,2)"), path("M2 12 H46 V19 Q41 23 46 27 V34 H2 V27 Q7 23 2 19Z", fill=d.slope((4, 10), (44, 36), light, middle, mix(middle, dark, 0.4)), stroke=INK, stroke_width=1.9, stroke_linejoin="round"),
                    path("M36 14 V32", stroke=dark, stroke_width=1.7, stroke_dasharray="3 2.4"), path("M6 15.5 H32 M6 30.5 H32", stroke=WHITE, stroke_opacity=0.55, stroke_width=1.2), mark(d, shape, 20, 23, 15, (WHITE, light), dark), transform="rotate(-14 24 24)"))
    return draw


def horn(d):
    d.add(group(outlined(d, "M5 19 Q20 20 38 6 Q46 24 38 42 Q20 28 5 29Z", GILDED, 2), ellipse(39, 24, 5, 18, fill=d.slope((34, 0), (44, 0), "#7c4310", "#d98a2b"), stroke=INK, stroke_width=1.8), outlined(d, "M3 18 H9 V30 H3Z", ("#ff9a8f", RED, "#8d2029"), 1.8), path("M12 29 Q14 40 22 40 Q25 34 22 30", fill="none", stroke="#8d2029", stroke_width=3.4, stroke_linecap="round"), path("M14 21.5 Q24 20 33 13", fill="none", stroke=WHITE, stroke_width=2, stroke_opacity=0.7, stroke_linecap="round"), transform="rotate(-12 24 24)"))


def hourglass(d):
    d.add(path("M13 7 H35 Q35 19 27 24 Q35 29 35 41 H13 Q13 29 21 24 Q13 19 13 7Z", fill="#dff1ff", opacity=0.75, stroke="#3a5a9c", stroke_width=2), path("M16 15 H32 Q30 20 24 22.5 Q18 20 16 15Z M24 27 Q32 32 33 39 H15 Q16 32 24 27Z M23.2 22 H24.8 V32 H23.2Z", fill=d.down("#ffe08a", AMBER)),
          *[group(rect(8, y, 32, 5.6, 2.4, fill=d.down("#c98a4b", "#7c4a20"), stroke="#40210f", stroke_width=1.7), rect(11, y + 1.1, 26, 1.4, 0.7, fill=WHITE, opacity=0.5)) for y in (3, 40)])


def great_key(d):
    d.add(circle(24, 24, 22, fill=d.round((0, "#f0dcff", 0.8), (1, VIOLET, 0))), group(path("M22 18 H26 V46 H36 V40 H31 V36 H34 V31 H26", fill=d.down(*GILDED), stroke=INK, stroke_width=1.8, stroke_linejoin="round"), path("M24 -2 L37 8 L24 20 L11 8Z", fill=d.down(*GILDED), stroke=INK, stroke_width=1.9, stroke_linejoin="round"), path("M24 3 L30.5 8.5 L24 15 L17.5 8.5Z", fill=d.down("#f4e0ff", VIOLET, "#43207f"), stroke=INK, stroke_width=1.4), transform="rotate(30 24 24)"))


def sun_stone(tier):
    """What awakens a hero: the better, the more light it has caught."""
    def draw(d):
        size = 11 + tier * 2.6
        if tier > 1:
            d.add(path(star_points(24, 23, 22.5 if tier == 3 else 19, size * 0.86, 12 if tier == 3 else 8), fill=d.round((0, "#fffbe0", 1), (1, AMBER, 1)), stroke="#7c4310", stroke_width=1.5, stroke_linejoin="round"))
        d.add(path(f"M24 {23 - size} L{24 + size * .86} {23 - size * .4} L{24 + size * .7} {23 + size * .6} L24 {23 + size} L{24 - size * .7} {23 + size * .6} L{24 - size * .86} {23 - size * .4}Z", fill=d.slope((12, 8), (36, 38), "#fff9d0", "#ffb83c", "#b5501a"), stroke=INK, stroke_width=1.9, stroke_linejoin="round"),
              path(f"M24 {23 - size} L{24 + size * .3} {23 - size * .1} L24 {23 + size} L{24 - size * .3} {23 - size * .1}Z", fill=WHITE, opacity=0.5))
    return draw


def moon_flower(tier):
    def draw(d):
        petals = 5 + tier
        reach = 9.5 + tier * 2.4
        d.add(path("M24 26 Q20 38 25 47", fill="none", stroke="#1f5c4c", stroke_width=4.4, stroke_linecap="round"), path("M24 26 Q20 38 25 47", fill="none", stroke="#4fb08a", stroke_width=2.2, stroke_linecap="round"), outlined(d, "M23 40 Q12 42 8 33 Q20 30 23 40Z", ("#c5f0b0", "#4fb08a", "#1f5c4c"), 1.5))
        for i in range(petals):
            d.add(path(f"M0 0 C-{reach * .55} -{reach * .7} -{reach * .3} -{reach * 1.3} 0 -{reach * 1.45} C{reach * .3} -{reach * 1.3} {reach * .55} -{reach * .7} 0 0Z", fill=("#eaf0ff", "#c0cdfc")[i % 2] if tier < 3 else ("#f6e6ff", "#c9a8fa")[i % 2], stroke="#2f3a80", stroke_width=1.4, transform=f"translate(24,21) rotate({i * 360 / petals:.0f})"))
        d.add(circle(24, 21, 3.6 + tier * 0.6, fill=d.round((0, "#fffbe0", 1), (1, GOLD, 1)), stroke="#7c4310", stroke_width=1.4))
    return draw


def spirit(tier):
    """God beasts grow by it: a flame in a drop, then two, then a whole orb."""
    colors = (SKY, JADE, GRAPE)[tier - 1]

    def draw(d):
        d.add(circle(24, 25, 21, fill=d.round((0, colors[0], 0.7), (1, colors[1], 0))), circle(24, 26, 12 + tier * 2, fill=d.round((0, WHITE, 1), (0.3, colors[0], 1), (0.7, colors[1], 1), (1, colors[2], 1), cx=0.36, cy=0.3, r=0.8), stroke=INK, stroke_width=1.9), mark(d, PAW, 24, 26, 13 + tier * 2, (WHITE, colors[0]), colors[2]))
        d.add(*[path(star_points(x, y, 4, 1.1, 4), fill=WHITE) for x, y in ((9, 12), (39, 9), (42, 36))[:tier]])
    return draw


def whetstone(tier):
    """Equipment is fed with it: a stone, an ingot, a pile of them."""
    def draw(d):
        one = lambda x, y, colors: group(path("M-13 5 L-9 -5 H9 L13 5Z", fill=d.down(colors[0], colors[1]), stroke=INK, stroke_width=1.7, stroke_linejoin="round"), path("M-13 5 H13 V11 H-13Z", fill=d.down(colors[1], colors[2]), stroke=INK, stroke_width=1.7, stroke_linejoin="round"), path("M-7 -2.4 H7", stroke=WHITE, stroke_width=1.6, stroke_opacity=0.8, stroke_linecap="round"), transform=f"translate({x},{y})")
        if tier == 0:
            d.add(path("M7 32 L12 17 L27 10 L41 20 L40 34 L24 41Z", fill=d.slope((8, 12), (40, 40), "#cdd6f2", "#7f8cba", "#3f4a78"), stroke=INK, stroke_width=2, stroke_linejoin="round"), path("M12 17 L25 24 L41 20 M25 24 L24 41", fill="none", stroke="#39446f", stroke_width=1.4), path("M15 18 L26 13", stroke=WHITE, stroke_width=2, stroke_opacity=0.7, stroke_linecap="round"))
        if tier == 1:
            d.add(group(one(24, 24, SILVER_), transform="translate(24,24) scale(1.35) translate(-24,-24)"))
        if tier == 2:
            gold = ("#fff6d2", GOLD, "#a9681f")
            d.add(one(14, 33, gold), one(34, 33, gold), one(24, 18, gold))
    return draw


def box(colors, shape=None):
    light, middle, dark = colors

    def draw(d):
        d.add(path("M5 20 L24 28 V45 L5 36Z", fill=d.down(middle, dark), stroke=INK, stroke_width=1.9, stroke_linejoin="round"), path("M43 20 L24 28 V45 L43 36Z", fill=d.down(mix(middle, dark, 0.45), dark), stroke=INK, stroke_width=1.9, stroke_linejoin="round"), path("M5 18 L24 9 L43 18 L24 27Z", fill=d.down(light, middle), stroke=INK, stroke_width=1.9, stroke_linejoin="round"),
              path("M14.5 13.5 L33.5 22.5 V40 L29 42 V25 L10 15.6Z", fill=d.down(*GILDED), stroke=INK, stroke_width=1.2, stroke_linejoin="round"), path("M22 13 Q14 2 8 8 Q8 14 22 14 Q24 2 36 4 Q40 12 24 14Z", fill=d.down("#fff0bd", GOLD, AMBER), stroke=INK, stroke_width=1.6, stroke_linejoin="round"))
        if shape:
            d.add(mark(d, shape, 15, 33, 13, (WHITE, light), dark))
    return draw


def likeness(framed):
    def draw(d):
        d.add(rect(6, 4, 36, 40, 4, fill=d.down(*GILDED), stroke=INK, stroke_width=2), rect(10.5, 8.5, 27, 31, 2, fill=d.down("#a9c4ff", "#2f4db0") if not framed else "#131a47", stroke=INK, stroke_width=1.5))
        if framed:
            d.add(*[path(star_points(x, y, 5.5, 2.2, 4), fill="#e3fffb", stroke=INK, stroke_width=1) for x, y in ((7, 5), (41, 5), (7, 43), (41, 43))])
        else:
            d.add(circle(24, 20, 6.5, fill="#ffe0c4", stroke=INK, stroke_width=1.5), path("M12.5 39 Q13 28 24 28 Q35 28 35.5 39Z", fill=TEAL, stroke=INK, stroke_width=1.5))
    return draw


def more(colors, shape):
    """A bonus on what is found."""
    def draw(d):
        d.add(path("M24 3 L44 24 H34 V44 H14 V24 H4Z", fill=d.slope((8, 4), (40, 44), *colors), stroke=INK, stroke_width=2, stroke_linejoin="round"), mark(d, shape, 24, 28, 16, (WHITE, colors[0]), colors[2]))
    return draw


CURRENCIES = dict(exp=exp, **{name: coin(*kind) for name, kind in COINS.items()})
GOODS = {
    20000001: pass_(SKY, star_points(24, 24, 22, 8, 8)), 20000002: pass_(("#fff0bd", "#f0a93c", "#8a3c14"), star_points(24, 24, 22, 8, 8)),
    30000001: horn, 30000003: hourglass, 30000004: pass_(CORAL, CROSSED), 30000005: pass_(JADE, SKILLS["curse"][1]), 30000009: great_key, 30000010: pass_(GRAPE, star_points(24, 24, 22, 9, 5)),
    **{42000010 + tier: sun_stone(tier) for tier in (1, 2, 3)}, **{42000020 + tier: moon_flower(tier) for tier in (1, 2, 3)},
    **{46001000 + tier: spirit(tier) for tier in (1, 2, 3)}, **{52000000 + tier: whetstone(tier) for tier in (0, 1, 2)},
    "box_wood": box(BRONZE), "box_silver": box(SILVER_), "box_blue": box(SKY), "box_violet": box(GRAPE), "box_gold": box(("#fff0bd", "#f0b03c", "#8a4a14")), "box_red": box(CORAL), "box_hero": box(GRAPE, CLASSES["staff"][1]), "box_equip": box(SKY, CLASSES["guard"][1]),
    "portrait": likeness(False), "frame": likeness(True)}
BONUS = dict(more_exp=more(SKY, star_points(24, 24, 21, 9)), more_gold=more(("#fff0bd", "#f0b03c", "#8a4a14"), "M24 4 A20 20 0 1 0 24.1 4Z M22 12 H26 V36 H22Z"), more_items=more(JADE, SKILLS["bloom"][1]))


def pictures():
    for name, draw in CURRENCIES.items():
        yield f"UIRes/PublicUI/{name}", icon(draw)
        yield f"UIRes/MaterialIcon/{name}", icon(draw, 80)
    for name, draw in BONUS.items():
        yield f"UIRes/PublicUI/{name}", icon(draw)
    for ticket in (20000001, 20000002, 30000009):  # which are paid like money
        yield f"UIRes/PublicUI/{ticket}", icon(GOODS[ticket])
    for name, draw in GOODS.items():
        yield f"UIRes/MaterialIcon/{name}", icon(draw, 80)
