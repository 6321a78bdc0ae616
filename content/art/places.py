"""Backgrounds, splash pictures and the logo."""
from math import sin
from random import Random

from people import head
from style import *


def sky(d, w, h, *colors, seed=1, stars=90):
    shapes = [rect(0, 0, w, h, fill=d.down(*colors))]
    random = Random(seed)
    for _ in range(stars):
        shapes.append(circle(random.randrange(w), random.randrange(int(h * 0.6)), random.choice((0.8, 1.1, 1.7)), fill=CREAM, opacity=round(random.uniform(0.3, 0.95), 2)))
    return shapes


def hills(w, h, base, height, seed, fill, step=16):
    random = Random(seed)
    a, b, c = (random.uniform(0, 6) for _ in range(3))
    points = [f"{x} {base - height * (0.5 + 0.3 * sin(x / 150 + a) + 0.2 * sin(x / 57 + b) + 0.06 * sin(x / 19 + c)):.1f}" for x in range(0, w + step, step)]
    return path(f"M0 {h} L" + " L".join(points) + f" L{w} {h}Z", fill=fill)


def tower(d, x, base, w, h, roof, wall="#3a478f", lit=True, seed=0):
    random = Random(seed + x)
    shapes = [rect(x - w / 2, base - h, w, h, fill=d.down(wall, "#1a2354", x2=1, y2=0.4)),
              rect(x - w / 2 - 5, base - h - 7, w + 10, 9, 2, fill="#5467b8"),
              path(f"M{x - w / 2 - 8} {base - h - 6} L{x} {base - h - w * 1.25} L{x + w / 2 + 8} {base - h - 6}Z", fill=d.down(roof, "#3a1c4a", x2=1, y2=0.7)),
              path(f"M{x} {base - h - w * 1.25} V{base - h - w * 1.25 - 20} l16 6 l-16 6", fill=GOLD, stroke=GOLD, stroke_width=1.5)]
    for row in range(int(h // 38)):
        for side in (-0.22, 0.22):
            if lit and random.random() < 0.75:
                wx, wy = x + side * w - 5, base - h + 16 + row * 38
                shapes.append(circle(wx + 5, wy + 8, 15, fill=d.round((0, GOLD, 0.4), (1, GOLD, 0))))
                shapes.append(path(f"M{wx} {wy + 16} V{wy + 5} Q{wx + 5} {wy - 2} {wx + 10} {wy + 5} V{wy + 16}Z", fill="#ffe39a"))
    return group(*shapes)


def tree(d, x, base, s, colors):
    return group(path("M-4 0 L-2 -40 L2 -40 L5 0Z", fill="#2a1c2e"), *[ellipse(dx, dy, r, r * 0.8, fill=d.down(*colors)) for dx, dy, r in ((-16, -46, 20), (16, -48, 21), (0, -64, 24))],
                 transform=f"translate({x},{base}) scale({s})")


def lantern(d):
    d.add(circle(30, 40, 29, fill=d.round((0, "#ffd98a", 0.75), (1, "#ffb04a", 0))),
          path("M18 26 H42 L46 54 Q30 62 14 54Z", fill=d.down("#fff1c4", "#ff9d4a", "#d8552f"), stroke="#8d2f1a", stroke_width=1.5), rect(20, 21, 20, 6, 2, fill="#7c3a1a"), path("M30 58 V74 M26 60 V70 M34 60 V70", stroke=GOLD, stroke_width=2))


def city_back():
    w, h = 1600, 960
    d = Drawing(w, h)
    d.add(*sky(d, w, h, "#131a4d", "#3b3a8f", "#a2609f", "#f3a878", seed=4, stars=150),
          circle(1130, 250, 190, fill=d.round((0, "#fff3c9", 0.55), (1, "#ffd08a", 0))), circle(1130, 250, 74, fill=d.down("#fffbe8", "#ffdf9c")),
          hills(w, h, 640, 230, 3, d.down("#5d5aa8", "#46418c")), hills(w, h, 690, 190, 9, d.down("#433f88", "#2c2c68")))
    for x, base, tw, th in ((380, 660, 46, 150), (430, 660, 34, 100), (1260, 650, 50, 170), (1320, 655, 36, 110)):
        d.add(tower(d, x, base, tw, th, "#7b4aa8", "#4d4c9a", seed=3))
    return d


def city_middle():
    w, h = 1600, 960
    d = Drawing(w, h)
    for x, base, tw, th, roof in ((560, 700, 74, 190, "#c24f6a"), (1040, 700, 74, 190, "#c24f6a"), (800, 690, 130, 330, "#d8653f"), (690, 700, 64, 250, "#b5427a"), (910, 700, 64, 250, "#b5427a"),
                                  (250, 730, 90, 170, "#4f7ad1"), (1370, 730, 90, 190, "#4f7ad1")):
        d.add(tower(d, x, base + 40, tw, th, roof, seed=8))
    d.add(rect(480, 640, 640, 110, fill=d.down("#4a58a8", "#28336f")), *[rect(480 + i * 40, 626, 24, 18, fill="#4a58a8") for i in range(16)],
          path("M740 750 V690 Q800 630 860 690 V750Z", fill="#150f2c", stroke=GOLD, stroke_width=4), circle(800, 700, 70, fill=d.round((0, GOLD, 0.35), (1, GOLD, 0))),
          hills(w, h, 790, 80, 21, d.down("#2f3a7a", "#1c2556")))
    for x, s in ((90, 1.6), (170, 1.2), (430, 1.0), (1170, 1.1), (1490, 1.7), (1560, 1.2)):
        d.add(tree(d, x, 770, s, ("#6a9c7a", "#2f6b66", "#1f4152")))
    return d


def city_front():
    w, h = 1600, 330
    d = Drawing(w, h)
    d.add(rect(0, 60, w, 270, fill=d.down("#3d66b3", "#1f3a80", "#101d4d")), hills(w, h, 74, 26, 5, d.down("#2a3d70", "#1a2a56")))
    random = Random(12)
    for _ in range(90):
        x, y = random.randrange(w), random.randrange(90, 320)
        d.add(rect(x, y, random.randrange(20, 110), 2.4, 1.2, fill=random.choice(("#9cc8ff", "#ffd9a0")), opacity=round(random.uniform(0.15, 0.55), 2)))
    d.add(path("M640 330 L700 70 H900 L960 330Z", fill=d.down("#7a6a8e", "#4b4470")), *[path(f"M{700 - i * 15} {70 + i * 65} H{900 + i * 15}", stroke="#352f57", stroke_width=3) for i in range(1, 4)],
          *[group(rect(-5, -60, 10, 64, 2, fill="#2c2a52"), circle(0, -66, 34, fill=d.round((0, GOLD, 0.55), (1, GOLD, 0))), circle(0, -66, 9, fill=CREAM), transform=f"translate({x},{y}) scale({s})") for x, y, s in ((690, 110, 1), (910, 110, 1), (660, 230, 1.5), (940, 230, 1.5))])
    return d


def cloud():
    d = Drawing(420, 130)
    soft = d.blur(7)
    d.add(group(*[ellipse(x, y, rx, ry, fill="#f7c9c9") for x, y, rx, ry in ((110, 86, 92, 26), (210, 64, 88, 42), (300, 84, 96, 28), (170, 92, 130, 22))], filter=soft, opacity=0.55))
    return d


def login():
    w, h = 1600, 960
    d = Drawing(w, h)
    d.add(*sky(d, w, h, "#0a0f30", "#1d2a72", "#4b57b8", "#8fb5e6", seed=7, stars=220), circle(800, 330, 360, fill=d.round((0, "#cfe6ff", 0.5), (1, "#7aa4ff", 0))),
          circle(800, 300, 120, fill=d.down("#fdfdff", "#bcd4ff")), circle(762, 270, 22, fill="#a9c3f2", opacity=0.5), circle(838, 330, 32, fill="#a9c3f2", opacity=0.4),
          hills(w, h, 700, 260, 31, d.down("#5b78cf", "#3a4f9f")), hills(w, h, 780, 220, 17, d.down("#34479a", "#202d6b")))
    for x, base, tw, th, roof in ((800, 700, 76, 250, "#6a52b8"), (745, 710, 44, 160, "#5a479f"), (855, 710, 44, 170, "#5a479f"), (700, 725, 34, 100, "#4b3d8c"), (900, 725, 34, 100, "#4b3d8c")):
        d.add(tower(d, x, base, tw, th, roof, "#4459b0", seed=2))
    d.add(hills(w, h, 860, 160, 44, d.down("#1c2864", "#0d143c")))
    for x, s in ((120, 2.4), (260, 1.7), (1330, 1.8), (1480, 2.5), (420, 1.2), (1180, 1.2)):
        d.add(tree(d, x, 900, s, ("#27407c", "#162457", "#0d1638")))
    d.add(rect(0, 700, w, 260, fill=d.down((0, INK, 0), (1, INK, 0.75))))
    return d


def loading(name, colors, seed):
    w, h = 1280, 720
    d = Drawing(w, h)
    d.add(*sky(d, w, h, *colors, seed=seed, stars=110), circle(880, 260, 260, fill=d.round((0, CREAM, 0.35), (1, CREAM, 0))), hills(w, h, 560, 200, seed, "#2c3577"), hills(w, h, 640, 150, seed + 5, "#1a2252"))
    d.add(head(d, name, 880, 390, 4.2), rect(0, 420, w, 300, fill=d.down((0, INK, 0), (1, INK, 0.9))))
    return d


def logo():
    d = Drawing(640, 240)
    glow = d.blur(10)
    gold = d.down("#fffbe3", "#ffdf8f", "#e39a2d", "#a8611c")
    # The letters are shapes of their own, so the drawing needs no font.
    letters = {"O": "M32 0 A32 40 0 1 0 32.1 0Z M32 17 A15 23 0 1 1 31.9 17Z", "R": "M0 0 H34 Q60 0 60 24 Q60 42 42 47 L62 80 H42 L26 50 H17 V80 H0Z M17 15 V35 H32 Q43 35 43 25 Q43 15 32 15Z",
               "V": "M0 0 H19 L34 54 L49 0 H68 L42 80 H26Z", "A": "M26 0 H42 L68 80 H49 L45 66 H23 L19 80 H0Z M34 24 L27 51 H41Z",
               "N": "M0 0 H17 L45 50 V0 H62 V80 H46 L17 29 V80 H0Z", "E": "M0 0 H52 V16 H18 V31 H46 V47 H18 V64 H54 V80 H0Z"}
    word = "".join(path(letters[c], transform=f"translate({x},0)", fill_rule="evenodd") for c, x in zip("ORVANE", (0, 78, 146, 214, 292, 366)))
    d.add(path("M320 6 L340 40 L320 62 L300 40Z", fill=d.down("#e9fbff", TEAL, "#1d6f8a"), stroke=GOLD, stroke_width=3),
          path("M290 42 Q180 20 90 62 Q190 44 296 56Z M350 42 Q460 20 550 62 Q450 44 344 56Z", fill=d.down("#fff0b8", GOLD, AMBER)),
          group(word, transform="translate(88,92) scale(1.1)", fill="#5fb0ff", opacity=0.8, filter=glow), group(word, transform="translate(88,96) scale(1.1)", fill="#3a1d10", stroke="#3a1d10", stroke_width=9, stroke_linejoin="round"),
          group(word, transform="translate(88,92) scale(1.1)", fill=gold, stroke="#fff6da", stroke_width=1.2), rect(150, 210, 340, 3, fill=d.down((0, GOLD, 0), (0.5, GOLD, 1), (1, GOLD, 0), x2=1, y2=0)), path(star_points(320, 212, 14, 4, 4), fill=CREAM))
    return d


def splash(second):
    w, h = 1280, 720
    d = Drawing(w, h)
    d.add(rect(0, 0, w, h, fill=d.round((0, "#26347f", 1), (1, "#080c22", 1), r=0.75)), circle(640, 330, 210, fill=d.round((0, "#8fb5ff", 0.35), (1, "#8fb5ff", 0))))
    if second:
        d.add(*[group(path(star_points(640, 140, 22, 6, 4), fill=GOLD, opacity=0.9), transform=f"rotate({i * 30} 640 330)") for i in range(12)], circle(640, 330, 120, fill="none", stroke=GOLD, stroke_width=4),
              group(rect(636, 230, 10, 150, 3, fill=d.down(WHITE, STEEL)), rect(600, 372, 82, 12, 6, fill=GOLD), rect(635, 384, 12, 44, 5, fill="#7c4a20"), transform="rotate(0 640 330)"))
    else:
        d.add(path("M640 190 L720 330 L640 450 L560 330Z", fill=d.down("#f0fcff", TEAL, "#1d5a8a"), stroke=GOLD, stroke_width=6, stroke_linejoin="round"), path("M640 190 L676 330 L640 450 L604 330Z", fill=WHITE, opacity=0.4),
              path("M520 470 Q640 510 760 470", fill="none", stroke=GOLD, stroke_width=5, stroke_linecap="round"))
    return d


def pictures():
    yield "UIRes/LoginWindow/login", login()
    yield "UIRes/LoginWindow/logo", logo()
    yield "Splash/splash_1", splash(False)
    yield "Splash/splash_2", splash(True)
    yield "UIRes/MainCityWindow/city_back", city_back()
    yield "UIRes/MainCityWindow/city_middle", city_middle()
    yield "UIRes/MainCityWindow/city_front", city_front()
    yield "UIRes/MainCityWindow/cloud", cloud()
    d = Drawing(60, 80)
    lantern(d)
    yield "UIRes/MainCityWindow/lantern", d
    yield "LargeImage/Loading/loading_1", loading("mira", ("#16205c", "#4a5fc0", "#b8c8f5"), 3)
    yield "LargeImage/Loading/loading_2", loading("runa", ("#2a1040", "#7a2f6a", "#f0a06a"), 8)
    yield "LargeImage/Loading/loading_3", loading("sylva", ("#0c2a3a", "#2f7d7a", "#d6e8a0"), 13)
