"""The logo, the large backgrounds and the layers of scenes."""
from people import head, placed
from scenery import *
from style import *

STONE = ("#b9c3f0", "#6f7dc4", "#3a4387")
DUSK_STONE = ("#f0c9c4", "#9a86c0", "#4b4688")
RED_ROOF, BLUE_ROOF, VIOLET_ROOF, TEAL_ROOF = ("#ff9a78", "#c94a5c", "#6d1f4a"), ("#8fb5ff", "#4363c4", "#20306f"), ("#cfa3f5", "#7d52b8", "#3c2470"), ("#9af0dc", "#35958f", "#174a5c")
TIMBER = ("#ffe9c8", "#dcb08c", "#8a6478")


def wanderer(d, x, base, s, cloak, light):
    """A hero seen from behind, who looks at what lies ahead."""
    return group(path("M-6 0 L-10 -34 L12 -34 L10 0 L3 0 L1 -24 L-1 0Z", fill=INK), path("M-12 -78 Q-30 -60 -46 -14 Q-66 -4 -92 -10 Q-60 4 -34 -2 Q-8 -6 14 -16 L16 -76 Q2 -86 -12 -78Z", fill=d.slope((-60, 0), (16, 0), *cloak)),
                 path("M-12 -78 Q-26 -62 -40 -18 M-4 -78 Q-10 -50 -14 -10", fill="none", stroke=light, stroke_width=1.6, stroke_opacity=0.5), circle(2, -90, 12, fill="#3a2140"), path("M-10 -88 Q-14 -106 4 -105 Q18 -102 14 -86 Q10 -78 2 -80 Q-6 -78 -10 -88Z", fill="#5a3454"),
                 path("M-10 -92 Q-8 -103 3 -104", fill="none", stroke=light, stroke_width=2, stroke_linecap="round"), path("M14 -74 L34 -46 L30 -42 L10 -64Z", fill=cloak[1]), path("M30 -50 L38 -52 L66 -128 L62 -130Z", fill="#dfe6ff"), path("M26 -46 L42 -40 L40 -36 L24 -42Z", fill=GOLD), transform=f"translate({x},{base}) scale({s})")


def login():
    w, h = 1600, 960
    d = Drawing(w, h)
    d.add(sky(d, w, h, "#0b1136", "#1b2a78", "#4457b8", "#8fa6ec", "#f0c6d8", seed=7, stars=240), moon(d, 800, 280, 112, "#f7f9ff", "#b9cdfb", 3.6))
    for x, y, s, seed, o in ((250, 250, 1.3, 1, 0.5), (1340, 210, 1.6, 2, 0.5), (560, 430, 1.2, 3, 0.55), (1090, 440, 1.5, 4, 0.6), (60, 420, 1.4, 5, 0.6), (1580, 440, 1.2, 6, 0.6)):
        d.add(cloud(d, x, y, s, "#d3dcff", "#6f83d8", seed, o))
    d.add(mountains(d, w, 640, 260, 7, 12, "#8ea4ea", "#4d62bd", "#a9b9f2"), mountains(d, w, 700, 230, 5, 31, "#6076cc", "#33459c", "#7d92dd"))
    d.add(castle(d, 1130, 700, 1.06, STONE, VIOLET_ROOF, RED), castle(d, 420, 694, 0.62, STONE, BLUE_ROOF, GOLD))
    d.add(hills(d, w, h, 716, 46, 3, "#4f6cb8", "#2c3f8c", "#1a2860", edge="#a9c4ff"))
    for i, (x, s) in enumerate(((540, .5), (600, .62), (660, .48), (900, .5), (940, .62), (1330, .7), (1400, .86), (1470, .7), (250, .7), (190, .85), (120, .7))):
        d.add(fir(x, 712 + i % 3 * 6, s, "#243575", "#6a86d8"))
    d.add(water(d, 0, 740, w, 220, ("#6f8ce0", "#3550a8", "#16225c", "#0c1438"), ("#dfe9ff", "#9ab4ff", "#ffd9a0"), 5, 130), gleam(d, 800, 746, 190, 90, "#eef3ff", 3), gleam(d, 1130, 746, 110, 46, "#ffd28a", 8), gleam(d, 420, 746, 80, 30, "#ffd28a", 9))
    # A cliff on each side frames the lake; the hero stands on the left one.
    d.add(path("M0 960 V640 Q70 620 130 640 L220 636 Q300 640 352 676 L372 712 L340 742 L356 790 L300 850 L316 960Z", fill=d.slope((0, 630), (0, 960), "#33468f", "#141d4c", "#0a0f2c")),
          path("M130 640 L220 636 Q300 640 352 676 L300 684 L262 672 L230 700 L180 664Z", fill="#6f8ce0", opacity=0.35), path("M372 712 L340 742 L356 790 L300 850 L270 780 L300 730Z", fill="#0a0f2c", opacity=0.5),
          path("M1600 960 V700 Q1530 690 1480 720 L1430 764 L1440 820 L1380 880 L1396 960Z", fill=d.slope((0, 690), (0, 960), "#2c3d85", "#111945", "#0a0f2c")), path("M1600 700 Q1530 690 1480 720 L1430 764 L1500 752 L1530 730 L1600 734Z", fill="#6f8ce0", opacity=0.3))
    d.add(wanderer(d, 262, 648, 1.2, ("#ff8a6a", "#b53a4c", "#5d1836"), "#ffe0c0"))
    for x, y, s in ((40, 660, 1.7), (112, 660, 1.2), (1560, 720, 1.8), (1500, 740, 1.2)):
        d.add(fir(x, y, s, "#0e1640", "#3f59ac"))
    random = Random(4)
    for _ in range(46):
        x, y = random.randrange(w), random.randrange(560, 940)
        d.add(circle(x, y, 7, fill=d.round((0, "#ffe9a8", 0.7), (1, GOLD, 0))), circle(x, y, 1.3, fill=WHITE))
    d.add(rect(0, 760, w, 200, fill=d.down((0, INK, 0), (1, INK, 0.62))))
    return d


def blossom_tree(d, x, base, s):
    """The old tree that remembers all stories."""
    random = Random(6)
    trunk = "M-34 0 Q-16 -30 -20 -78 Q-26 -118 -70 -150 L-62 -158 Q-28 -140 -12 -112 Q-10 -150 -24 -190 L-14 -194 Q4 -154 8 -118 Q26 -146 66 -166 L70 -156 Q30 -128 24 -84 Q20 -34 44 0 Q24 -8 14 0 Q2 -8 -10 0 Q-22 -8 -34 0Z"
    crowns = [(-78, -168, 46), (76, -176, 48), (0, -196, 54), (-40, -224, 48), (44, -230, 50), (2, -262, 44), (-104, -136, 32), (106, -142, 32)]
    shapes = [circle(0, -190, 200, fill=d.round((0, "#ffb0d0", 0.5), (1, "#ff8ab0", 0))), path(trunk, fill=d.slope((-40, 0), (44, 0), "#c98a78", "#7a4a60", "#3c2448"), stroke="#2c1838", stroke_width=2)]
    for color, dx, dy, k in (("#8a3a78", 5, 9, 1.04), ("#d8699c", 0, 0, 0.96), ("#f08ab2", -5, -7, 0.8), ("#ffa6c4", -10, -13, 0.56), ("#ffc4d8", -15, -20, 0.26)):
        for cx, cy, r in crowns:
            shapes.append(circle(cx + dx, cy + dy, r * k, fill=color))
    for _ in range(44):
        cx, cy, r = random.choice(crowns)
        shapes.append(circle(round(cx + random.uniform(-r, r), 1), round(cy + random.uniform(-r, r), 1), random.choice((2, 3, 4)), fill=random.choice(("#fff0f5", "#ffe08a", "#ffd0e0")), opacity=0.9))
    shapes += [path("M-11 0 V-26 Q0 -44 11 -26 V0Z", fill="#ffe39a", stroke="#3c2448", stroke_width=3), circle(0, -18, 44, fill=d.round((0, "#ffcf70", 0.6), (1, "#ffb04a", 0)))]
    return group(*shapes, transform=f"translate({x},{base}) scale({s})")


def arena(d, x, base, s):
    wall = ("#ffe0c0", "#c98f94", "#6a4a80")
    shapes = []
    for y, half, height in ((-112, 128, 44), (-62, 142, 54), (0, 156, 64)):
        shapes.append(path(f"M{-half} {y} V{y - height} Q0 {y - height + 20} {half} {y - height} V{y} Q0 {y + 20} {-half} {y}Z", fill=d.slope((-half, 0), (half, 0), *wall)))
        shapes.append(path(f"M{-half - 4} {y - height} Q0 {y - height + 20} {half + 4} {y - height} V{y - height - 7} Q0 {y - height + 13} {-half - 4} {y - height - 7}Z", fill=mix(wall[0], WHITE, 0.3)))
        for i in range(-4, 5):
            cx, drop = i * half / 4.7, (1 - (i / 4.7) ** 2) * 10
            aw, ah = half / 14 * (1 - abs(i) * 0.05), height * 0.5
            shapes.append(path(f"M{cx - aw:.1f} {y + drop - 6:.1f} v{-ah * .6:.1f} q{aw:.1f} {-ah * .6:.1f} {2 * aw:.1f} 0 v{ah * .6:.1f}Z", fill="#ffd98a" if (i + y) % 3 else "#4a2f5c", stroke="#5a3a68", stroke_width=1.6))
    for fx, c in ((-124, RED), (-64, GOLD), (0, RED), (64, GOLD), (124, RED)):
        shapes.append(path(f"M{fx} {-156 + (1 - (fx / 128) ** 2) * 10} v-44 q14 -6 30 4 q-14 4 -30 16", fill=c, stroke="#4a2f5c", stroke_width=2.2))
    return group(*shapes, transform=f"translate({x},{base}) scale({s})")


def city_back(moon_at=(1120, 250)):
    w, h = 1600, 960
    d = Drawing(w, h)
    d.add(sky(d, w, h, "#141a52", "#3a3792", "#8a58a8", "#f08f94", "#ffd0a0", seed=4, stars=170), moon(d, *moon_at, 70, "#fffbe8", "#ffd59a", 4))
    for x, y, s, seed, o in ((300, 330, 1.5, 1, 0.5), (820, 400, 1.8, 2, 0.55), (1420, 380, 1.6, 3, 0.55), (560, 230, 1.0, 4, 0.35)):
        d.add(cloud(d, x, y, s, "#ffc9b8", "#a8619c", seed, o))
    d.add(mountains(d, w, 680, 260, 6, 5, "#b583c0", "#6a4f9c", "#f5a8a0"), mountains(d, w, 730, 190, 7, 17, "#7d62b0", "#48408a", "#c98ab0"))
    d.add(castle(d, 1330, 690, 0.46, DUSK_STONE, VIOLET_ROOF), castle(d, 300, 700, 0.42, DUSK_STONE, BLUE_ROOF))
    d.add(hills(d, w, h, 740, 60, 9, "#6a58a4", "#37347a", "#1c2258"))
    return d


def city_middle():
    w, h = 1600, 960
    d = Drawing(w, h)
    d.add(hills(d, w, h, 640, 36, 14, "#5a6aa8", "#34468a", "#1a2658", edge="#ffc9a0"))
    for x, y, bw, bh, roof in ((440, 620, 92, 60, BLUE_ROOF), (520, 626, 84, 74, RED_ROOF), (585, 632, 76, 56, TEAL_ROOF), (1010, 626, 88, 66, VIOLET_ROOF), (1165, 626, 92, 62, BLUE_ROOF), (92, 624, 92, 62, RED_ROOF), (1540, 626, 90, 66, TEAL_ROOF)):
        d.add(house(d, x, y, bw, bh, TIMBER, roof))
    d.add(castle(d, 800, 640, 1.0, DUSK_STONE, RED_ROOF, GOLD), blossom_tree(d, 296, 650, 1.06), arena(d, 1304, 646, 0.92))
    # The square before the gate, and the quay.
    d.add(path("M0 690 Q400 650 800 652 Q1200 650 1600 690 V960 H0Z", fill=d.slope((0, 650), (0, 960), "#c9a8b8", "#7d6c9c", "#37386f")), path("M724 656 L620 960 H980 L876 656Z", fill="#ffe0c0", opacity=0.25))
    for k, y in enumerate((668, 686, 710, 742)):
        d.add(path(f"M0 {y + 26} Q800 {y - 16} 1600 {y + 26}", fill="none", stroke="#5a4f88", stroke_width=1.5 + k * 0.4, stroke_opacity=0.5))
    d.add(house(d, 1078, 676, 150, 92, TIMBER, RED_ROOF), path("M1006 610 h-22 v6 M988 616 v18 h-14 v-18Z", fill=GOLD, stroke="#5a3626", stroke_width=2.5), house(d, 512, 680, 132, 84, TIMBER, VIOLET_ROOF))
    for x, s, c in ((390, .8, 0), (640, .7, 1), (960, .7, 1), (1210, .8, 0), (40, 1.0, 1), (1500, .7, 0), (1580, 1.1, 1)):
        d.add(tree(d, x, 668, s, (("#ffd08a", "#e0845c", "#8a4468"), ("#a9e0a8", "#4c9a8c", "#27507c"))[c], x))
    for x, y, s in ((680, 700, .62), (920, 700, .62), (400, 704, .62), (1200, 704, .62), (140, 712, .62), (1470, 712, .62)):
        d.add(lamp(d, x, y, s))
    return d


def city_front():
    w, h = 1600, 330
    d = Drawing(w, h)
    d.add(water(d, 0, 100, w, 230, ("#c98aa8", "#5a62b0", "#24357c", "#101a4a"), ("#ffe0c0", "#a9b9ff", "#ffb8a0"), 12, 150))
    for x in (140, 400, 680, 920, 1200, 1470):
        d.add(gleam(d, x, 114, 110, 26, "#ffd9a0", x))
    blocks = "".join(f"M{x} 82 V114 " for x in range(0, w, 46))
    d.add(path("M0 80 H1600 V114 Q800 124 0 114Z", fill=d.slope((0, 80), (0, 122), "#a08ab8", "#4a4480")), path(blocks, stroke="#37336a", stroke_width=2), rect(0, 72, w, 11, 2, fill=d.down("#e0c0cc", "#8a7ab0")))
    for x in range(60, w, 148):
        d.add(path(f"M{x} 72 V54 Q{x + 7} 47 {x + 14} 54 V72Z", fill=d.down("#e0c0cc", "#6a5f9c")), path(f"M{x + 14} 58 Q{x + 81} 74 {x + 148} 58", fill="none", stroke="#5a4f88", stroke_width=3.4))
    return d


def cloud_picture():
    d = Drawing(420, 130)
    d.add(cloud(d, 210, 100, 1.22, "#ffdccc", "#d88fb0", 5, 0.85))
    return d


def lantern():
    """Floats above the square; its picture is 60 by 80."""
    d = Drawing(60, 80)
    d.add(circle(30, 38, 30, fill=d.round((0, "#ffd98a", 0.85), (1, "#ffb04a", 0))), path("M17 22 Q30 16 43 22 Q49 38 42 54 Q30 59 18 54 Q11 38 17 22Z", fill=d.round((0, "#fffbe0", 1), (0.5, "#ffc45c", 1), (1, "#e0623a", 1), cy=0.6, r=0.7), stroke="#8d2f1a", stroke_width=1.4),
          path("M24 19 Q20 38 25 56 M36 19 Q40 38 35 56", fill="none", stroke="#c9502a", stroke_width=1.2, stroke_opacity=0.7), rect(22, 15, 16, 5, 2, fill="#7c3a1a"), rect(23, 55, 14, 4, 1.5, fill="#7c3a1a"), path("M30 59 V74 M26 60 V70 M34 60 V70", stroke=GOLD, stroke_width=1.8, stroke_linecap="round"))
    return d


def boat():
    """Crosses the harbour."""
    d = Drawing(150, 130)
    d.add(path("M74 100 V10", stroke="#4a2f3c", stroke_width=5), path("M78 14 Q122 44 112 88 Q96 82 78 86Z", fill=d.slope((78, 0), (116, 0), "#fff3e0", "#e6b8a8")), path("M70 24 Q40 50 42 86 Q56 82 70 86Z", fill=d.slope((40, 0), (70, 0), "#ff9a78", "#c94a5c")), path("M74 8 l18 -4 -18 -4", fill=GOLD),
          path("M16 92 Q74 106 136 88 Q128 118 108 120 H44 Q24 116 16 92Z", fill=d.down("#b5764a", "#5d3424"), stroke="#301a18", stroke_width=2), path("M20 98 Q74 110 133 95", fill="none", stroke=GOLD, stroke_width=2.4), circle(120, 84, 16, fill=d.round((0, "#ffd98a", 0.9), (1, "#ffb04a", 0))), circle(120, 84, 4, fill=CREAM))
    return d


def petal():
    d = Drawing(16, 16)
    d.add(path("M2 12 Q0 2 12 2 Q16 12 2 12Z", fill=d.down("#ffe3ec", "#ff9dbe", x2=1)))
    return d


LETTERS = {"O": "M32 0 A32 40 0 1 0 32.1 0Z M32 17 A15 23 0 1 1 31.9 17Z", "R": "M0 0 H34 Q60 0 60 24 Q60 42 42 47 L62 80 H42 L26 50 H17 V80 H0Z M17 15 V35 H32 Q43 35 43 25 Q43 15 32 15Z", "V": "M0 0 H19 L34 54 L49 0 H68 L42 80 H26Z",
           "A": "M26 0 H42 L68 80 H49 L45 66 H23 L19 80 H0Z M34 24 L27 51 H41Z", "N": "M0 0 H17 L45 50 V0 H62 V80 H46 L17 29 V80 H0Z", "E": "M0 0 H52 V16 H18 V31 H46 V47 H18 V64 H54 V80 H0Z"}


def logo():
    d = Drawing(640, 240)
    # The letters are shapes of their own, so the drawing needs no font. Serifs and a cut through the middle give them weight.
    serifs = {"R": "M-5 0 H22 V7 H-5Z M-5 73 H22 V80 H-5Z M38 73 H68 V80 H38Z", "V": "M-6 0 H25 V7 H-6Z M43 0 H74 V7 H43Z", "A": "M-6 73 H25 V80 H-6Z M43 73 H74 V80 H43Z", "N": "M-6 0 H18 V7 H-6Z M-6 73 H23 V80 H-6Z M39 0 H68 V7 H39Z", "E": "M-6 0 H54 V7 H-6Z M-6 73 H56 V80 H-6Z", "O": ""}
    word = "".join(group(path(LETTERS[c], fill_rule="evenodd"), path(serifs[c]) if serifs[c] else "", transform=f"translate({x},0)") for c, x in zip("ORVANE", (0, 82, 152, 228, 314, 396)))
    place = dict(transform="translate(70,88) scale(1.1)")
    gold = d.slope((0, 0), (0, 80), (0, "#fffdf0", 1), (0.46, "#ffdc80", 1), (0.5, "#e39a2d", 1), (0.78, "#c9762a", 1), (1, "#ffe08a", 1))
    wing = group(path("M26 40 Q80 10 214 38 Q150 34 118 44 Q150 44 176 52 Q120 52 92 56 Q112 60 126 68 Q70 66 26 52Z", fill=d.slope((0, 12), (0, 66), "#fff6d2", GOLD, "#b56a22"), stroke="#3a1d10", stroke_width=2, stroke_linejoin="round"), path("M40 42 Q90 24 170 34 M44 48 Q90 44 140 48", fill="none", stroke="#8a4f1c", stroke_width=1.6, stroke_opacity=0.6))
    d.add(ellipse(320, 126, 310, 106, fill=d.round((0, "#a9c8ff", 0.42), (0.7, "#8fb5ff", 0.12), (1, "#8fb5ff", 0))),
          group(wing, transform="translate(320,8)"), group(wing, transform="translate(320,8) scale(-1,1)"),
          group(word, fill="#1a1030", stroke="#1a1030", stroke_width=13, stroke_linejoin="round", opacity=0.75, transform="translate(70,92) scale(1.1)"), group(word, fill="#4a2410", stroke="#4a2410", stroke_width=8, stroke_linejoin="round", **place),
          group(word, fill=gold, stroke="#fffbe6", stroke_width=0.9, **place),
          path("M320 2 L348 46 L320 84 L292 46Z", fill=d.down("#fff6d2", GOLD, "#b56a22"), stroke="#3a1d10", stroke_width=2.4, stroke_linejoin="round"), path("M320 14 L340 46 L320 73 L300 46Z", fill=d.down("#e3fffb", TEAL, "#14566c"), stroke="#3a1d10", stroke_width=1.4), path("M320 14 L327 46 L320 73 L309 46Z", fill=WHITE, opacity=0.4),
          path("M150 205 Q320 196 490 205 Q320 214 150 205Z", fill=d.slope((150, 0), (490, 0), (0, GOLD, 0), (0.5, "#fff0bd", 1), (1, GOLD, 0))), path(star_points(320, 205, 17, 4, 4), fill=CREAM))
    return d


def splash(second):
    """The maker's seal, then the advice to rest."""
    w, h = 1280, 720
    d = Drawing(w, h)
    d.add(rect(0, 0, w, h, fill=d.round((0, "#2b3a8c", 1), (0.6, "#121a48", 1), (1, "#070a1e", 1), r=0.75)), circle(640, 320, 300, fill=d.round((0, "#8fb5ff", 0.35), (1, "#8fb5ff", 0))))
    ring = [circle(640, 320, r, fill="none", stroke=GOLD, stroke_width=sw, stroke_opacity=o) for r, sw, o in ((176, 3, 1), (188, 1, 0.6), (150, 1.2, 0.6))]
    marks = [group(path(star_points(640, 157, 9, 2.4, 4) if i % 3 else star_points(640, 157, 17, 4.5, 4), fill="#fff0bd"), transform=f"rotate({i * 15} 640 320)") for i in range(24)]
    d.add(*ring, *marks)
    if second:
        d.add(circle(640, 320, 150, fill=d.round((0, "#fffbe8", 0.3), (1, "#ffdf9c", 0))), path("M664 228 A96 96 0 1 0 728 356 A84 84 0 0 1 664 228Z", fill=d.round((0, WHITE, 1), (1, "#ffdf9c", 1), cx=0.2, cy=0.3, r=0.9)), *[path(star_points(x, y, r, r * 0.26, 4), fill=WHITE) for x, y, r in ((690, 262, 18), (722, 326, 11), (752, 286, 8))])
    else:
        for turn, colors in ((0, ("#e3fffb", TEAL, "#14566c")), (90, ("#c7e0ff", "#4f7de6", "#1c2f80")), (180, ("#ead6ff", "#9b6cf0", "#43207f")), (270, ("#fff0bd", GOLD, "#a9681f"))):
            d.add(group(path("M640 312 Q596 264 640 190 Q684 264 640 312Z", fill=d.down(*colors), stroke="#fff6d8", stroke_width=2.4), path("M640 300 Q622 262 640 206Z", fill=WHITE, opacity=0.4), transform=f"rotate({turn} 640 320)"))
        d.add(circle(640, 320, 13, fill=CREAM, stroke=GOLD, stroke_width=3))
    d.add(path("M440 560 Q640 552 840 560 Q640 568 440 560Z", fill=d.slope((440, 0), (840, 0), (0, GOLD, 0), (0.5, "#fff0bd", 1), (1, GOLD, 0))))
    return d


def loading(name, colors, land, seed, scene):
    w, h = 1280, 720
    d = Drawing(w, h)
    light, middle, dark = land
    d.add(sky(d, w, h, *colors, seed=seed, stars=120), moon(d, 640, 130, 56, "#fffbe8", colors[-1], 4))
    for x, y, s, k in ((110, 260, 1.2, 1), (620, 330, 1.4, 2), (1180, 250, 1.4, 3)):
        d.add(cloud(d, x, y, s, mix(colors[-1], WHITE, 0.4), colors[-2], k + seed, 0.5))
    d.add(mountains(d, w, 500, 230, 5, seed, light, middle, colors[-1]), mountains(d, w, 560, 180, 6, seed + 9, mix(light, middle, 0.6), dark, middle))
    scene(d)
    d.add(hills(d, w, h, 620, 60, seed + 2, mix(middle, dark, 0.4), dark, INK, edge=light))
    for i, x in enumerate((30, 92, 150, 700, 1235)):
        d.add(fir(x, 620 + i % 2 * 16, (1.3, 0.9, 0.6, 0.5, 1.2)[i], mix(dark, INK, 0.35), middle))
    d.add(circle(930, 330, 330, fill=d.round((0, WHITE, 0.35), (1, WHITE, 0))), placed(head(d, name), 930, 330, 2.35, True))
    d.add(rect(0, 440, w, 280, fill=d.down((0, INK, 0), (0.55, INK, 0.72), (1, INK, 0.95))))
    return d


# Layers of battles, from far to near; the ground of the fighters lies between 430 and 640. On screens that aren't wide, more
# of the sky and of the foreground shows.
FAR, GROUND, NEAR = 880, 470, 240
SKY_ABOVE = 120


def battle_far(colors, sky_seed, stars, *rest):
    """The sky, and what stands before it in a picture of 760."""
    d = Drawing(1600, FAR)
    return d.add(sky(d, 1600, FAR, *colors, seed=sky_seed, stars=stars), group(*[shape for part in rest for shape in part(d)], transform=f"translate(0,{SKY_ABOVE})"))


def battle_near(soil, *shapes):
    """Stands before the fighters: `shapes` on soil that begins at 148."""
    d = Drawing(1600, NEAR)
    return d.add(*[shape(d) for shape in shapes], path(f"M0 148 Q400 138 800 146 Q1200 154 1600 144 V{NEAR} H0Z", fill=d.down(*soil)))


def battle_meadow():
    w = 1600
    yield "meadow_far", battle_far(("#17205c", "#3a56b0", "#7fb0e0", "#ffe0b8"), 3, 60, lambda d: [moon(d, 560, 120, 50, "#fffbe8", "#ffe0a8", 4)],
                                   lambda d: [cloud(d, x, y, s, "#fff0dc", "#8fb0e0", k, 0.75) for x, y, s, k in ((240, 270, 1.6, 1), (880, 250, 1.9, 2), (1420, 290, 1.6, 3))],
                                   lambda d: [mountains(d, w, 430, 220, 6, 8, "#9ac0e6", "#5a80c0", "#e0e0d8"), mountains(d, w, 450, 140, 8, 23, "#6fa8b8", "#3a6a94", "#a8d0c0")])
    d = Drawing(w, 400)
    d.add(castle(d, 1290, 300, 0.6, STONE, BLUE_ROOF, RED), hills(d, w, 400, 300, 60, 4, "#7ac08a", "#3a8a7c", "#235c6c", edge="#e0f0b0"))
    for i, x in enumerate(range(30, w, 84)):
        if not 560 < x < 1000 or i % 3 == 0:
            d.add(tree(d, x, 306 + i % 3 * 8, 0.7 + i % 4 * 0.14, ("#d0f0a0", "#5cb07c", "#2a6a70"), i) if i % 2 else fir(x, 310, 0.7 + i % 3 * 0.16, "#27606c", "#7ac0a0"))
    yield "meadow_middle", d
    d = Drawing(w, GROUND)
    random = Random(9)
    d.add(path(f"M0 44 Q400 10 800 20 Q1200 8 1600 44 V{GROUND} H0Z", fill=d.slope((0, 10), (0, 400), "#b8dc84", "#5cab70", "#2a7068", "#163c50")), path("M0 150 Q420 70 800 110 Q1180 150 1600 84 V190 Q1180 250 800 214 Q420 180 0 264Z", fill=d.slope((0, 70), (0, 260), "#f5e0a8", "#c9a878"), opacity=0.75),
          path("M0 150 Q420 70 800 110 Q1180 150 1600 84", fill="none", stroke="#fff3c8", stroke_width=3, stroke_opacity=0.6))
    for _ in range(150):
        x, y = random.randrange(w), random.randrange(40, 390)
        s = 0.5 + y / 400
        d.add(path(f"M{x} {y} q{-3 * s:.1f} {-9 * s:.1f} {-6 * s:.1f} {-11 * s:.1f} q{5 * s:.1f} {3 * s:.1f} {7 * s:.1f} {8 * s:.1f} q{s:.1f} {-9 * s:.1f} {5 * s:.1f} {-13 * s:.1f} q{0:.1f} {9 * s:.1f} {-2 * s:.1f} {16 * s:.1f}Z", fill=random.choice(("#d4f09a", "#3c8a64", "#7cc47c")), opacity=0.8))
        if random.random() < 0.24:
            d.add(circle(x + 6, y - 10 * s, 2.6 * s, fill=random.choice(("#fff6e0", "#ffd05c", "#ff9dbe"))))
    yield "meadow_ground", d
    flower = lambda x, s: lambda d: group(path("M0 0 Q-6 -40 2 -86", fill="none", stroke="#1a4a54", stroke_width=5), *[path("M0 0 C-14 -20 14 -20 0 0Z", fill=("#ffb0c8", "#ffe08a")[int(s * 10) % 2], transform=f"translate(2,-88) rotate({a}) scale(1.5)") for a in range(0, 360, 60)], circle(2, -88, 6, fill="#fff3d2"), transform=f"translate({x},150) scale({s})")
    yield "meadow_near", battle_near(("#1a4a54", "#0f2c40"), lambda d: grass(w, 146, 5, "#0f2c40", 70, 9), lambda d: grass(w, 150, 6, "#1a4a54", 44, 8), *[flower(x, s) for x, s in ((60, 1.0), (150, 0.7), (1450, 0.8), (1540, 1.1))])


def battle_ruins():
    w = 1600
    yield "ruins_far", battle_far(("#0a0d2c", "#23226a", "#4f3f9c", "#b56ab0"), 13, 200, lambda d: [moon(d, 1180, 180, 92, "#f0f0ff", "#b0a8f0", 3.4)],
                                  lambda d: [cloud(d, x, y, s, "#b8a8f0", "#4f3f9c", k, 0.55) for x, y, s, k in ((240, 280, 1.7, 1), (760, 230, 1.5, 2), (1460, 320, 1.6, 3))],
                                  lambda d: [mountains(d, w, 430, 230, 5, 41, "#6a5cb8", "#37307c", "#9a6ab8"), mountains(d, w, 450, 150, 7, 52, "#473f90", "#231f5c", "#6a4fa0")])
    d = Drawing(w, 400)
    stone = ("#a9a8e6", "#5d5aa8", "#2c2a66")
    d.add(hills(d, w, 400, 320, 40, 8, "#47458c", "#25245c", "#14143c"))
    for i, (x, height, broken) in enumerate(((110, 210, 0), (260, 150, 1), (430, 250, 0), (600, 110, 1), (1010, 130, 1), (1180, 250, 0), (1350, 180, 1), (1500, 230, 0))):
        t = 318 - height
        d.add(path(f"M{x - 22} 330 V{t + 14} {'L' + str(x - 8) + ' ' + str(t - 8) + ' L' + str(x + 4) + ' ' + str(t + 10) if broken else 'H' + str(x)} L{x + 22} {t + (2 if broken else 14)} V330Z", fill=d.slope((x - 22, 0), (x + 22, 0), *stone)), path(f"M{x - 8} {t + 22} V326 M{x + 7} {t + 22} V326", stroke=stone[2], stroke_width=3, stroke_opacity=0.6), rect(x - 29, 318, 58, 16, 2, fill=d.slope((x - 29, 0), (x + 29, 0), *stone)))
        if not broken:
            d.add(rect(x - 30, t, 60, 16, 2, fill=d.slope((x - 30, 0), (x + 30, 0), "#d0ccff", *stone[1:])))
    d.add(path("M414 70 Q270 36 126 110 L120 124 H98 V108 Q270 14 440 62Z", fill=d.slope((100, 0), (440, 0), *stone), opacity=0.9))
    # The gate still glows.
    d.add(circle(800, 190, 210, fill=d.round((0, "#8ffff0", 0.55), (1, TEAL, 0))), path("M700 330 V170 Q800 20 900 170 V330 H866 V184 Q800 84 734 184 V330Z", fill=d.slope((700, 0), (900, 0), *stone), stroke="#1c1a4c", stroke_width=2), path("M734 330 V184 Q800 84 866 184 V330Z", fill=d.round((0, "#e6fffb", 0.95), (0.5, "#4fd8d0", 0.8), (1, "#1d5a9c", 0.75))),
          *[path(f"M{x} {y} l5 7 -5 7 -5 -7Z", fill="#bafff4") for x, y in ((717, 200), (717, 240), (717, 280), (883, 200), (883, 240), (883, 280), (800, 66))])
    yield "ruins_middle", d
    d = Drawing(w, GROUND)
    random = Random(3)
    d.add(path(f"M0 40 Q400 14 800 22 Q1200 12 1600 40 V{GROUND} H0Z", fill=d.slope((0, 10), (0, 400), "#8a80d0", "#4f4a98", "#2a2866", "#12123a")))
    # No joint in the very middle, where it would look like the picture's edge.
    for row, (y, hgt, shift) in enumerate(((44, 34, 0.4), (80, 46, 0.8), (128, 60, 0.3), (190, 80, 0.65), (272, 120, 0.25), (394, 150, 0.7))):
        for i in range(-9, 9):
            near, far = 1 + row * 0.32, 1 + (row + 1) * 0.32
            x1, x2, x3, x4 = (800 + (i + side + shift) * 120 * depth for side, depth in ((0, near), (1, near), (1, far), (0, far)))
            if x2 > -50 and x1 < 1650:
                d.add(path(f"M{x1 + 3:.0f} {y} H{x2 - 3:.0f} L{x3 - 4:.0f} {y + hgt - 4} H{x4 + 4:.0f}Z", fill=random.choice(("#a096e4", "#7d74c8", "#6a63b8")), opacity=round(random.uniform(0.18, 0.34), 2)))
    d.add(ellipse(800, 60, 320, 30, fill=d.round((0, "#8ffff0", 0.55), (1, TEAL, 0))))
    yield "ruins_ground", d
    yield "ruins_near", battle_near(("#0c0c30", "#060618"), lambda d: path("M0 150 V40 L120 34 L190 64 L240 58 L300 106 L390 150Z M1600 150 V30 L1450 24 L1390 62 L1330 56 L1280 110 L1200 150Z", fill="#0c0c30"),
                                    lambda d: path("M0 40 L120 34 L190 64 L130 74 L70 58Z M1600 30 L1450 24 L1390 62 L1480 48Z", fill="#6a62b8", opacity=0.6), lambda d: grass(w, 152, 8, "#14143c", 26, 11))


def battle_arena():
    """Players against players: a round of seats full of people."""
    w, random = 1600, Random(12)
    yield "arena_far", battle_far(("#1c1450", "#5a3a90", "#c0688c", "#ffc890"), 21, 110, lambda d: [moon(d, 1010, 96, 40, "#fffbe8", "#ffd8a0", 4)],
                                  lambda d: [cloud(d, x, y, s, "#ffd8c0", "#a8689c", k, 0.6) for x, y, s, k in ((330, 190, 1.5, 4), (800, 250, 1.7, 5), (1330, 200, 1.5, 6))])
    d = Drawing(w, 400)
    bow = lambda low, side: lambda x: round(low - side * ((x - 800) / 800) ** 2, 1)  # the round, seen from its sand
    rim, wall = bow(102, 42), bow(236, 26)
    line = lambda y, points: " L".join(f"{x} {y(x)}" for x in points)
    across = range(0, w + 1, 40)
    for x in range(40, w, 152):
        y, cloth = rim(x) - 28, BLUE if x < 800 else RED if x > 800 else GOLD
        d.add(path(f"M{x} {y + 30} V{y - 26}", stroke="#4a2f5c", stroke_width=3), path(f"M{x} {y - 26} q20 -6 44 2 q-18 6 -44 20Z", fill=d.slope((x, 0), (x + 44, 0), mix(cloth, WHITE, 0.25), cloth)))
    d.add(path(f"M{line(lambda x: rim(x) - 30, across)} L1600 400 H0Z", fill=d.slope((0, 0), (0, 240), "#d8a8a8", "#8a5a88", "#54386c")))
    for x in range(10, w, 38):
        d.add(path(f"M{x} {rim(x) + 2} v-14 q10 -14 20 0 v14Z", fill="#ffd08a" if x % 3 else "#3c2450"))
    clothes = ("#e0a088", "#c07890", "#8a6ab0", "#6a80c0", "#d8b078", "#a85878")
    for row in range(5):
        t = (row + 0.6) / 5
        bench = lambda x, t=t: rim(x) + (wall(x) - rim(x)) * t
        for x in range(-10, w + 10, 21):
            px, size = x + random.randint(-4, 4), 5.2 + row * 0.7
            y, color = bench(px) - random.randint(0, 3), random.choice(clothes)
            if random.random() < 0.87:
                d.add(path(f"M{px - size:.1f} {y + 9:.1f} q0 {-size:.1f} {size:.1f} {-size:.1f} q{size:.1f} 0 {size:.1f} {size:.1f}Z", fill=color), circle(px, round(y - size * 0.3, 1), round(size * 0.62, 1), fill=random.choice(("#f0c0a0", "#d89a80", "#b07868"))))
        d.add(path("M" + line(lambda x: round(bench(x) + 9, 1), across), fill="none", stroke="#e8b8b0", stroke_width=2.4, stroke_opacity=0.55))
    d.add(path(f"M{line(wall, across)} L1600 400 H0Z", fill=d.slope((0, 210), (0, 340), "#e0b0a8", "#946490", "#4a3068")), path("M" + line(wall, across), fill="none", stroke="#fff0d8", stroke_width=5, stroke_opacity=0.8))
    for x in range(100, w, 200):
        if x != 900 and x != 700:
            y, cloth = wall(x) + 10, (BLUE, RED)[x > 800]
            d.add(path(f"M{x - 20} {y} H{x + 20} V{y + 56} L{x} {y + 70} L{x - 20} {y + 56}Z", fill=d.down(mix(cloth, WHITE, 0.2), cloth, mix(cloth, INK, 0.5)), stroke=GOLD, stroke_width=2), path(star_points(x, y + 30, 11, 4, 4), fill="#ffe9a6"))
        d.add(circle(x + 100, wall(x) + 14, 46, fill=d.round((0, "#ffd070", 0.8), (1, "#ff9040", 0))), path(f"M{x + 95} {wall(x) + 26} h10 l-2 22 h-6Z", fill="#4a2f5c"), path(f"M{x + 93} {wall(x) + 26} q-4 -14 7 -26 q11 12 7 26Z", fill="#fff0b0"))
    d.add(path("M734 340 V262 Q800 204 866 262 V340Z", fill="#d0a0a8", stroke="#4a2f5c", stroke_width=2), path("M746 340 V266 Q800 218 854 266 V340Z", fill="#2a1840"), path("M764 340 V252 M782 340 V242 M800 340 V238 M818 340 V242 M836 340 V252 M746 272 H854 M746 300 H854", stroke="#a87c98", stroke_width=4))
    yield "arena_middle", d
    d = Drawing(w, GROUND)
    d.add(path(f"M0 44 Q400 14 800 20 Q1200 14 1600 44 V{GROUND} H0Z", fill=d.slope((0, 10), (0, 420), "#f5d8a8", "#d8a680", "#94647a", "#432c58")))
    for rx, ry, width in ((640, 118, 5), (610, 108, 2), (150, 28, 3)):
        d.add(ellipse(800, 168, rx, ry, fill="none", stroke="#fff3d8", stroke_width=width, stroke_opacity=0.5))
    d.add(path("M800 60 V140 M800 196 V276", stroke="#fff3d8", stroke_width=3, stroke_opacity=0.45))
    for _ in range(190):
        x, y = random.randrange(w), random.randrange(34, GROUND - 10)
        s = 0.5 + y / 260
        d.add(ellipse(x, y, round(random.uniform(4, 15) * s, 1), round(1.6 * s, 1), fill=random.choice(("#fff0d0", "#a8705c", "#7a4a60")), opacity=round(random.uniform(0.15, 0.4), 2)))
    yield "arena_ground", d

    def spectator(x, base, s):
        """From behind, with an arm in the air now and then."""
        arm = "M16 20 Q34 -10 30 -44 L40 -44 Q46 -6 28 34Z" if int(x) % 3 == 0 else ""
        return lambda d: group(path(f"M-34 90 Q-36 26 -12 22 H12 Q36 26 34 90Z M-17 2 a17 19 0 1 1 34 0 a17 19 0 1 1 -34 0Z {arm}", fill="#24143c"), path("M-32 60 Q-32 30 -12 25 M-16 -4 Q-14 -15 -3 -17", fill="none", stroke="#ffb890", stroke_width=2.4, stroke_opacity=0.55), transform=f"translate({x},{base}) scale({s})")
    yield "arena_near", battle_near(("#24143c", "#120a24"), *[spectator(x, y, s) for x, y, s in ((20, 74, 1.1), (92, 86, 1.0), (163, 80, 1.08), (234, 98, 1.0), (300, 114, 0.92), (1300, 114, 0.92), (1368, 98, 1.0), (1437, 82, 1.08), (1512, 88, 1.0), (1584, 74, 1.1))])


def pictures():
    yield "UIRes/LoginWindow/login", login()
    yield "UIRes/LoginWindow/logo", logo()
    yield "Splash/Splash1", splash(False)
    yield "Splash/Splash2", splash(True)
    # It has to reach beyond the widest screen, wherever the town is scrolled to.
    yield "UIRes/MainCityWindow/city_back", Drawing(1680, 1008).include(city_back(), transform="scale(1.05)")
    yield "UIRes/MainCityWindow/city_middle", city_middle()
    yield "UIRes/MainCityWindow/city_front", city_front()
    yield "UIRes/MainCityWindow/cloud", cloud_picture()
    yield "UIRes/MainCityWindow/lantern", lantern()
    yield "UIRes/MainCityWindow/boat", boat()
    yield "UIRes/MainCityWindow/petal", petal()
    yield "LargeImage/Loading/loading_1", loading("mira", ("#10184c", "#3550b0", "#7fa0ec", "#ffd9c0"), ("#9ab4f0", "#4f6cc4", "#1c2a6a"), 3, lambda d: d.add(castle(d, 380, 580, 0.8, STONE, BLUE_ROOF, RED)))
    yield "LargeImage/Loading/loading_2", loading("runa", ("#1a0c3a", "#5a2470", "#c0507c", "#ffb080"), ("#d08ab8", "#7a3a80", "#34164c"), 8, lambda d: d.add(castle(d, 370, 580, 0.78, ("#f0b0b8", "#94508c", "#43205c"), VIOLET_ROOF, GOLD)))
    yield "LargeImage/Loading/loading_3", loading("sylva", ("#0a2440", "#1f6078", "#5cb8a8", "#f0f0b8"), ("#a8e0c0", "#3f9088", "#143c54"), 13, lambda d: d.add(blossom_tree(d, 370, 590, 1.25)))
    for source in (battle_meadow, battle_ruins, battle_arena):
        for name, drawing in source():
            yield f"Res/Background_Res/{name}", drawing
