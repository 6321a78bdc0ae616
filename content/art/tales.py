"""Scenes of stories and journeys: what large windows show behind their lists, maps and dialogs."""
from math import cos, radians, sin

from figures import whole
from people import head, placed
from places import BLUE_ROOF, DUSK_STONE, RED_ROOF, STONE, TEAL_ROOF, VIOLET_ROOF, battle_meadow, battle_ruins, blossom_tree, city_back, city_front, city_middle, login
from scenery import *
import goods
import icons
from common import star
from style import *


def layered(source):
    """A battle ground in one picture."""
    d = Drawing(1280, 720)
    for (_, layer), top in zip(source(), (0, 150, 400, 610)):
        d.include(layer, transform=f"translate(-160,{top - 20})")
    return d


def square():
    d = Drawing(1280, 720)
    for layer, x, y in ((city_back(), -160, -120), (city_middle(), -160, -120), (city_front(), -160, 560)):
        d.include(layer, transform=f"translate({x},{y})")
    return d


def lake():
    d = Drawing(1280, 720)
    return d.include(login(), transform="translate(-160,-180)")


def hall():
    """The great hall, with the night behind its windows."""
    w, h = 1600, 960
    d = Drawing(w, h)
    stone = ("#7f86cc", "#464c98", "#22265c")
    d.add(rect(0, 0, w, h, fill=d.down("#141a48", "#2c3582", "#3c3f8c")))
    for i, x in enumerate(range(80, w, 288)):
        arch = f"M{x - 74} 610 V250 Q{x} 110 {x + 74} 250 V610Z"
        clip = d.clip(path(arch))
        d.add(group(rect(x - 80, 100, 160, 520, fill=d.down("#0f1648", "#3a56b8", "#a9b4f0")), *[circle(x - 60 + (k * 47 + i * 31) % 120, 160 + (k * 61 + i * 17) % 260, 1.4, fill=CREAM) for k in range(12)], mountains(d, w, 600, 120, 9, 5 + i, "#7f95e0", "#4257b0"), *( [moon(d, x + 8, 290, 34, "#f7f9ff", "#b9cdfb", 3)] if i == 3 else []), clip_path=clip),
              path(arch, fill="none", stroke="#0f1440", stroke_width=15), path(arch, fill="none", stroke=d.slope((x - 74, 0), (x + 74, 0), "#fff0bd", "#d9a24a", "#8a5a22"), stroke_width=6), path(f"M{x} 180 V610 M{x - 74} 340 H{x + 74} M{x - 74} 470 H{x + 74}", stroke="#1a2058", stroke_width=6),
              path(f"M{x - 74} 610 L{x - 190} 960 H{x + 10} L{x + 74} 610Z", fill=d.slope((0, 610), (0, 960), (0, "#b9cdfb", 0.28), (1, "#b9cdfb", 0))))
    d.add(path("M0 640 H1600 V960 H0Z", fill=d.down("#5a5cac", "#2a2c6c", "#14163c"), opacity=0.92), rect(0, 612, w, 30, fill=d.down("#8f95dc", "#3c4190")), rect(0, 612, w, 3, fill=GOLD, opacity=0.8))
    for k in range(-9, 10):
        d.add(path(f"M{800 + k * 90} 642 L{800 + k * 210} 960", stroke="#15184a", stroke_width=2, stroke_opacity=0.6))
    for y in (676, 724, 792, 884):
        d.add(path(f"M0 {y} H1600", stroke="#15184a", stroke_width=2, stroke_opacity=0.6))
    d.add(path("M690 642 H910 L1090 960 H510Z", fill=d.down("#d84a5c", "#8d1f42", "#5a1232")), path("M704 642 L534 960 M896 642 L1066 960", stroke=GOLD, stroke_width=5), path("M690 642 H910 L926 670 H674Z", fill=INK, opacity=0.25))
    for x in (224, 512, 800 + 288, 1376):
        d.add(path(f"M{x - 34} 700 V96 H{x + 34} V700Z", fill=d.slope((x - 34, 0), (x + 34, 0), *stone)), *[path(f"M{x + k} 130 V660", stroke=stone[2], stroke_width=4, stroke_opacity=0.5) for k in (-14, 2, 18)], path(f"M{x - 52} 728 V694 L{x - 38} 668 H{x + 38} L{x + 52} 694 V728Z M{x - 52} 70 V98 L{x - 36} 128 H{x + 36} L{x + 52} 98 V70Z", fill=d.slope((x - 50, 0), (x + 50, 0), "#c0c4f4", *stone[1:])),
              path(f"M{x - 46} 694 H{x + 46} M{x - 46} 98 H{x + 46}", stroke=GOLD, stroke_width=4), path(f"M{x - 26} 190 H{x + 26} V430 L{x} 404 L{x - 26} 430Z", fill=d.down("#e7616a", "#9d2a4c"), stroke="#3b0b1c", stroke_width=2), path(f"M{x - 20} 196 V414 L{x} 395 L{x + 20} 414 V196", fill="none", stroke=GOLD, stroke_width=2.4), path(star_points(x, 290, 19, 7, 4), fill=CREAM), rect(x - 33, 184, 66, 9, 4, fill=d.down("#fff0bd", AMBER)))
    d.add(rect(0, 0, w, 96, fill=d.down("#0a0f30", "#2a307a")), path("M0 94 H1600", stroke=GOLD, stroke_width=4))
    for x in (368, 656, 944, 1232):
        d.add(path(f"M{x} 94 V180", stroke="#0f1440", stroke_width=4), circle(x, 214, 90, fill=d.round((0, "#ffd98a", 0.65), (1, "#ffb04a", 0))), path(f"M{x - 40} 200 Q{x} 236 {x + 40} 200", fill="none", stroke=GOLD, stroke_width=6), *[path(f"M{x + k} {206 + (6 if k == 0 else 0)} q-7 -12 0 -24 q7 12 0 24Z", fill="#fff6c8") for k in (-36, -18, 0, 18, 36)])
    return d.add(rect(0, 0, w, h, fill=d.round((0.5, INK, 0), (1, INK, 0.6), r=0.75)))


def camp():
    """A night in the woods."""
    w, h = 1280, 720
    d = Drawing(w, h)
    d.add(sky(d, w, h, "#07112e", "#123a5c", "#2a7080", "#7fb89a", seed=21, stars=160), moon(d, 980, 130, 46, "#f4fbff", "#c0e0e0", 4), mountains(d, w, 470, 180, 6, 33, "#4f8c9c", "#245468", "#5f9c98"))
    for row, (base, s, dark, light, gap) in enumerate(((490, 1.0, "#1c4c58", "#3f8080", 62), (530, 1.4, "#123844", "#2c6468", 96))):
        for i, x in enumerate(range(-20, w + 60, gap)):
            if row == 0 or abs(x - 640) > 240:
                d.add(fir(x + i % 3 * 9, base + i % 2 * 10, s + i % 4 * 0.12, dark, light))
    d.add(hills(d, w, h, 540, 24, 8, "#2f6460", "#123238", "#08141c"), ellipse(640, 596, 420, 90, fill=d.round((0, "#ffc45c", 0.55), (1, "#ff8a3c", 0))))
    d.add(path("M700 560 L800 400 L920 560 L880 584 H742Z", fill=d.slope((700, 0), (920, 0), "#ffe0a8", "#c9824c", "#5c3434"), stroke="#2c1820", stroke_width=3, stroke_linejoin="round"), path("M800 400 L776 580 H838Z", fill="#3a1c24"), path("M800 400 L742 584", stroke="#2c1820", stroke_width=2))
    d.add(path("M596 600 L684 582 M600 582 L682 602", stroke="#5c3424", stroke_width=13, stroke_linecap="round"), circle(640, 560, 130, fill=d.round((0, "#ffd98a", 0.7), (1, "#ff8a3c", 0))), path("M610 590 Q600 552 626 530 Q626 548 636 546 Q632 516 652 496 Q654 524 668 534 Q682 552 670 590Z", fill=d.down("#fff3a0", "#ff9a3c", "#e0503a")), path("M626 592 Q620 570 636 556 Q640 568 646 560 Q660 574 654 592Z", fill="#fffbe0"))
    random = Random(14)
    for _ in range(40):
        x, y = random.randint(540, 760), random.randint(250, 560)
        d.add(circle(x, y, random.choice((1.4, 2, 2.8)), fill="#ffc45c", opacity=0.8))
    return d.add(rect(0, 560, w, 160, fill=d.down((0, INK, 0), (1, INK, 0.6))))


def tower_of_trials():
    w, h = 1600, 960
    d = Drawing(w, h)
    d.add(sky(d, w, h, "#0a0c30", "#2a2474", "#6a48a8", "#d07ab0", "#ffc09a", seed=31, stars=260), moon(d, 1180, 210, 84, "#fff6e6", "#ffc9b0", 3.6), mountains(d, w, 900, 200, 7, 12, "#9a6ab8", "#5a3f94", "#e09ab8"))
    for x, y, s, k in ((260, 360, 1.8, 1), (1380, 520, 1.9, 2), (420, 640, 2.0, 3), (1120, 380, 1.2, 4)):
        d.add(cloud(d, x, y, s, "#ffc9c0", "#8a5ab0", k, 0.7))
    wall = DUSK_STONE
    for y, half, height in ((960, 250, 150), (810, 212, 140), (670, 178, 130), (540, 148, 120), (420, 120, 110), (310, 94, 96)):
        top = y - height
        d.add(path(f"M{800 - half} {y} L{800 - half + 12} {top + 20} H{800 + half - 12} L{800 + half} {y}Z", fill=d.slope((800 - half, 0), (800 + half, 0), *wall)), path(f"M{800 - half - 8} {top + 22} Q800 {top + 44} {800 + half + 8} {top + 22} V{top + 2} Q800 {top + 24} {800 - half - 8} {top + 2}Z", fill=d.slope((800 - half, 0), (800 + half, 0), "#ffe6dc", "#c9a0d0", "#5c4c94")), path(f"M{800 - half - 8} {top + 3} Q800 {top + 25} {800 + half + 8} {top + 3}", fill="none", stroke=GOLD, stroke_width=3))
        for k in range(-3, 4):
            d.add(window(d, 800 + k * half * 0.27, y - height * 0.2 + (9 - k * k), half * 0.11, height * 0.3, k % 2 == 0))
        for side in (-1, 1):
            d.add(tower(d, 800 + side * (half - 4), top + 30, half * 0.22, height * 0.5, wall, (RED_ROOF, VIOLET_ROOF)[int(half) % 2]))
    d.add(tower(d, 800, 226, 110, 40, wall, RED_ROOF, 0, GOLD, 1.3))
    for x, y, s, k in ((620, 560, 1.4, 7), (1010, 730, 1.7, 8), (560, 800, 1.8, 9), (1020, 330, 0.9, 10)):
        d.add(cloud(d, x, y, s, "#ffe0d8", "#b07ac0", k, 0.85))
    return d


def island(d, x, y, rx, ry, seed, colors):
    """A piece of land in the sea, seen from above and a little from the front."""
    random = Random(seed)
    points = []
    for k in range(0, 360, 15):
        r = random.uniform(0.82, 1.12)
        points.append((x + rx * r * cos(radians(k)), y + ry * r * sin(radians(k))))
    smooth = f"M{(points[0][0] + points[-1][0]) / 2:.0f} {(points[0][1] + points[-1][1]) / 2:.0f} " + " ".join(f"Q{a[0]:.0f} {a[1]:.0f} {(a[0] + b[0]) / 2:.0f} {(a[1] + b[1]) / 2:.0f}" for a, b in zip(points, points[1:] + points[:1])) + "Z"
    light, middle, dark = colors
    return group(path(smooth, fill="#bfe8ff", opacity=0.28, stroke="#bfe8ff", stroke_width=34, stroke_linejoin="round"), path(smooth, fill=mix(dark, "#3a2a3c", 0.5), transform="translate(0,20)"), path(smooth, fill="#f5e0a8", transform="translate(0,5)"), path(smooth, fill=d.slope((x - rx, y - ry), (x + rx, y + ry), light, middle, dark), transform=f"translate({x * .05},{y * .05 - 2}) scale(0.95)"))


def world_map():
    w, h = 1600, 960
    d = Drawing(w, h)
    d.add(water(d, 0, 0, w, h, ("#5fa8d8", "#3a78c0", "#27509c", "#1c3678"), ("#e6f6ff", "#a9d8f8"), 3, 150))
    lands = ((420, 590, 290, 170, 4, ("#c9ec8a", "#6fb870", "#357a64")), (1060, 640, 330, 170, 9, ("#f5dca0", "#cfa060", "#8a6048")), (760, 270, 300, 130, 15, ("#f4f8ff", "#b9cbee", "#6f86c0")), (1360, 270, 170, 110, 22, ("#dcb8f0", "#8a62b8", "#4a3480")), (190, 220, 130, 80, 31, ("#ffc8a0", "#d8705c", "#7a3044")))
    for land in lands:
        d.add(island(d, *land))
    for x, y, s in ((250, 560, .5), (300, 590, .6), (356, 536, .5), (530, 690, .6), (600, 640, .5), (480, 520, .45), (560, 560, .5), (200, 620, .5)):
        d.add(tree(d, x, y, s, ("#d8f0a0", "#6fb870", "#2f6a5c"), x))
    for x, y, s in ((620, 300, .4), (680, 330, .5), (860, 330, .5), (920, 290, .4), (560, 270, .4), (960, 250, .36)):
        d.add(fir(x, y, s, "#4a6a9c", "#c9dcff"))
    peak = lambda x, y, s, light, dark: group(path("M-60 0 L-12 -82 L4 -66 L18 -92 L66 0Z", fill=dark), path("M-60 0 L-12 -82 L-4 -40 L-16 0Z M4 -66 L18 -92 L22 -44 L10 0 L-2 0Z", fill=light), transform=f"translate({x},{y}) scale({s})")
    d.add(peak(760, 250, 1.0, "#ffffff", "#8fa4d8"), peak(830, 264, .7, "#ffffff", "#8fa4d8"), peak(1210, 600, .8, "#ffe6b8", "#a8744c"), peak(1270, 616, 1.0, "#ffe6b8", "#a8744c"), peak(170, 220, .7, "#ffb08a", "#7a2c40"), peak(1400, 260, .6, "#e0c8ff", "#5c3f98"))
    d.add(castle(d, 410, 620, 0.42, STONE, BLUE_ROOF, RED), castle(d, 1000, 640, 0.36, ("#fff0d0", "#d8a878", "#8a5c50"), RED_ROOF, GOLD), castle(d, 1360, 280, 0.3, DUSK_STONE, VIOLET_ROOF), blossom_tree(d, 520, 640, 0.3), tower(d, 690, 310, 26, 70, STONE, TEAL_ROOF, 2, RED))
    d.add(path("M430 650 Q560 760 760 690 Q880 650 990 664 Q1180 700 1240 520 Q1290 380 1350 300 M700 330 Q620 420 470 470 Q400 500 410 560 M230 230 Q420 220 560 290", fill="none", stroke="#fff6d8", stroke_width=7, stroke_dasharray="2 18", stroke_linecap="round"))
    d.add(group(circle(0, 0, 74, fill="#0f1c50", opacity=0.5), circle(0, 0, 66, fill="none", stroke=GOLD, stroke_width=3), path(star_points(0, 0, 62, 13, 4, -45), fill="#c9863a"), path(star_points(0, 0, 80, 14, 4), fill="#fff0bd", stroke="#7c4310", stroke_width=2), circle(0, 0, 9, fill=RED, stroke="#7c4310", stroke_width=2), transform="translate(190,820)"))
    for x, y, s, k in ((1240, 840, 1.3, 1), (660, 860, 1.1, 2), (60, 420, 1.0, 3), (1540, 520, 1.2, 4), (1080, 90, 1.2, 5)):
        d.add(cloud(d, x, y, s, "#ffffff", "#b9d4f5", k, 0.75))
    return d.add(rect(0, 0, w, h, fill=d.round((0.55, INK, 0), (1, INK, 0.5), r=0.75)))


def cover(scene, heroes, shift):
    """The cover of a chapter, a book bound in gold."""
    d = Drawing(420, 560)
    clip = d.clip(rect(14, 14, 392, 532, 14))
    inside = Drawing(420, 560)
    inside.include(scene, transform=f"translate({shift},0) scale(0.78)")
    for name, x, y, scale, mirrored in heroes:
        inside.add(placed(head(inside, name), x, y, scale, mirrored))
    inside.add(rect(0, 360, 420, 200, fill=inside.down((0, INK, 0), (1, INK, 0.95))))
    d.add(rect(4, 4, 412, 552, 20, fill="#40250c"))
    d.include(inside, clip_path=clip)
    d.add(rect(9, 9, 402, 542, 17, fill="none", stroke=d.slope((0, 0), (300, 560), "#fff0bd", "#eebd5a", "#a9681f"), stroke_width=8), rect(20, 20, 380, 520, 10, fill="none", stroke=GOLD, stroke_opacity=0.7, stroke_width=1.6))
    corner = "M0 0 H62 Q34 8 26 26 Q8 34 0 62Z"
    for x, y, sx, sy in ((6, 6, 1, 1), (414, 6, -1, 1), (6, 554, 1, -1), (414, 554, -1, -1)):
        d.add(group(path(corner, fill=d.down("#fff3c8", GOLD, "#c98231"), stroke="#40250c", stroke_width=2), path("M12 5 L20 13 L12 21 L4 13Z", fill=d.down("#e3fffb", TEAL, "#186a80"), stroke="#40250c", stroke_width=1.4), transform=f"translate({x},{y}) scale({sx},{sy})"))
    return d


def numeral(number):
    """The number of a chapter, between two branches."""
    d = Drawing(260, 64)
    width = {1: 22, 2: 46, 3: 70}[number]
    for side in (-1, 1):
        leaves = "".join(path("M0 0 Q9 -11 22 -8 Q15 4 0 0Z", fill=d.down("#fff3c8", GOLD, "#c98231"), stroke="#40250c", stroke_width=1.3, transform=f"translate({width / 2 + 18 + i * 15},{34 + i * i * 0.8 + (7 if i % 2 else 0)}) rotate({-30 + i * 9 + (48 if i % 2 else 0)})") for i in range(5))
        d.add(group(path(f"M{width / 2 + 14} 33 Q{width / 2 + 50} 30 {width / 2 + 92} 50", fill="none", stroke="#40250c", stroke_width=4, stroke_linecap="round"), path(f"M{width / 2 + 14} 33 Q{width / 2 + 50} 30 {width / 2 + 92} 50", fill="none", stroke=GOLD, stroke_width=2, stroke_linecap="round"), leaves, transform=f"translate(130,0) scale({side},1)"))
    letter = "M-10 8 H10 V14 H5.5 V48 H10 V54 H-10 V48 H-5.5 V14 H-10Z"
    letters = [f"translate({130 + (i - (number - 1) / 2) * 24},1)" for i in range(number)]
    return d.add(*[path(letter, fill="#40250c", stroke="#40250c", stroke_width=6, stroke_linejoin="round", transform=at) for at in letters], *[path(letter, fill=d.down("#fffdf0", "#ffdc80", "#d98a2b"), transform=at) for at in letters])


def invitation(name, colors):
    """The way to a circle where somebody may come."""
    d = Drawing(220, 84)
    inside = Drawing(220, 84)
    inside.add(rect(0, 0, 220, 84, fill=inside.slope((0, 0), (220, 84), *colors)), circle(166, 44, 70, fill=inside.round((0, WHITE, 0.5), (1, WHITE, 0))), circle(166, 44, 52, fill="none", stroke=WHITE, stroke_opacity=0.45, stroke_width=1.6), circle(166, 44, 44, fill="none", stroke=WHITE, stroke_opacity=0.3, stroke_width=1),
               placed(head(inside, name), 166, 46, 0.5), rect(0, 0, 130, 84, fill=inside.slope((0, 0), (130, 0), (0, INK, 0.55), (1, INK, 0))), *[path(star_points(x, y, r, r * 0.24, 4), fill=WHITE, opacity=0.9) for x, y, r in ((28, 20, 8), (70, 60, 6), (100, 24, 5), (206, 16, 6))])
    d.include(inside, clip_path=d.clip(rect(3, 3, 214, 78, 12)))
    return d.add(rect(3, 3, 214, 78, 12, fill="none", stroke="#40250c", stroke_width=5), rect(3, 3, 214, 78, 12, fill="none", stroke=d.slope((0, 0), (220, 84), "#fff0bd", "#eebd5a", "#a9681f"), stroke_width=3))


def lesson(*steps):
    """What to do, in three plates that lead to each other."""
    d = Drawing(740, 416)
    d.add(rect(0, 0, 740, 416, 18, fill=d.down("#2c3f9c", "#1a2568", "#101848")), circle(370, 208, 300, fill=d.round((0, "#7f9cf0", 0.35), (1, "#7f9cf0", 0))))
    for i, step in enumerate(steps):
        x = 130 + i * 240
        d.add(circle(x, 208, 88, fill="#0c1238", opacity=0.75), circle(x, 208, 88, fill="none", stroke=GOLD, stroke_width=4), circle(x, 208, 80, fill="none", stroke="#5d77d8", stroke_width=1.5))
        d.include(icons.icon(step), transform=f"translate({x - 62},{208 - 62}) scale(2.6)")
        if i + 1 < len(steps):
            d.add(path(f"M{x + 100} 200 h16 v-14 l24 22 -24 22 v-14 h-16Z", fill=d.down("#fff0bd", GOLD, AMBER), stroke="#5d3716", stroke_width=2, stroke_linejoin="round"))
    return d


def pictures():
    yield "LargeImage/Guide/Equip", lesson(icons.sword, icons.hero, icons.trophy)
    yield "LargeImage/Guide/EquipUp", lesson(icons.ore, icons.forge, icons.armor)
    yield "LargeImage/Guide/HeroLv", lesson(icons.fruit, icons.hero, goods.exp)
    yield "LargeImage/Guide/HeroStar", lesson(icons.team, icons.light, lambda d: d.include(star(True), transform="scale(1.714)"))
    yield "LargeImage/Guide/HeroSkill", lesson(icons.book, icons.rune, icons.summon)
    meadow, ruins = layered(battle_meadow), layered(battle_ruins)
    for name, drawing in dict(meadow=meadow, ruins=ruins, square=square(), lake=lake(), camp=camp()).items():
        yield f"LargeImage/Story/{name}", drawing
    yield "LargeImage/StoryCover/chapter_1", cover(lake(), (("mira", 150, 330, 1.15, False), ("toren", 300, 350, 1.0, True)), -330)
    yield "LargeImage/StoryCover/chapter_2", cover(ruins, (("kael", 130, 340, 1.05, False), ("sylva", 296, 340, 1.1, True)), -290)
    yield "LargeImage/StoryCover/chapter_3", cover(camp(), (("faye", 130, 340, 1.05, False), ("brom", 296, 350, 1.0, True)), -300)
    yield "LargeImage/HeroPhotoBackground/UIBack", hall()
    yield "LargeImage/InfiniteTower/Tower", tower_of_trials()
    yield "LargeImage/SecretAreaRoad/MainMap", world_map()
    for number, (name, colors) in enumerate((("sylva", ("#5fd0a0", "#1c5c60")), ("lyra", ("#ffe08a", "#a8641f")), ("faye", ("#ffb070", "#a8303c")), ("runa", ("#e0587a", "#3a1038"))), 1):
        yield f"UIRes/GachaPool/tab_{number}", invitation(name, colors)
    for number in (1, 2, 3):
        yield f"UIRes/StoryMainWindow/chapter_{number}", numeral(number)
