"""Indoors: the hall in which the heroes train, and the forge where their equipment grows."""
from places import DUSK_STONE, RED_ROOF, city_back
from scenery import *
from style import *

WALL, DARK_WALL = ("#7a66b4", "#51438f", "#2c2560"), ("#5d4c8c", "#3b2f68", "#1d1740")


def arch(x, base, half, height):
    return f"M{x - half} {base} V{base - height + half} A{half} {half} 0 0 1 {x + half} {base - height + half} V{base}Z"


def tall_window(d, view, x, base, half, height):
    """What lies outside shows through it."""
    shape = arch(x, base, half, height)
    bars = f"M{x} {base} V{base - height} M{x - half} {base - height * .42:.0f} H{x + half} M{x - half} {base - height * .72:.0f} H{x + half}"
    frame = d.slope((x - half, 0), (x + half, 0), "#ffe6c4", "#c49ab4", "#6c5498")
    return group(path(arch(x, base + 8, half + 22, height + 26), fill=frame), path(arch(x, base + 4, half + 9, height + 12), fill="#463777"), group(view, clip_path=d.clip(path(shape))),
                 path(bars, stroke="#463777", stroke_width=7, fill="none"), path(bars, stroke="#c9a2bc", stroke_width=2, fill="none"), path(shape, fill="none", stroke="#463777", stroke_width=7), rect(x - half - 34, base, 2 * half + 68, 18, 4, fill=frame))


def banner(d, x, top, w, h, colors, mark):
    half = w / 2
    cloth = f"M{x - half} {top} H{x + half} V{top + h} L{x} {top + h - half * .8:.0f} L{x - half} {top + h}Z"
    return group(path(cloth, fill=INK, opacity=0.3, transform="translate(7,9)"), path(cloth, fill=d.slope((x - half, 0), (x + half, 0), *colors)), path(f"M{x - half + 7} {top} V{top + h - 14} L{x} {top + h - half * .8 - 12:.0f} L{x + half - 7} {top + h - 14} V{top}", fill="none", stroke=GOLD, stroke_width=3),
                 path(f"M{x - half * .3:.0f} {top} V{top + h - half * .6:.0f}", stroke=INK, stroke_width=9, stroke_opacity=0.13), rect(x - half - 10, top - 8, w + 20, 10, 5, fill=d.down("#fff0bd", "#a9681f")), circle(x - half - 10, top - 3, 8, fill=GOLD), circle(x + half + 10, top - 3, 8, fill=GOLD),
                 group(mark, fill="#ffe6a0", stroke="#7c4310", stroke_width=2, stroke_linejoin="round", transform=f"translate({x},{top + h * .42:.0f})"))


def shield(d, x, y, s, colors):
    """On the wall, above two crossed swords."""
    sword = "M-4 -84 L0 -98 L4 -84 V34 H-4Z"
    hilt = "M-17 34 H17 V41 H-17Z M-4 41 H4 V62 H-4Z"
    blades = [group(path(sword, fill=d.slope((-4, 0), (4, 0), WHITE, "#8c9bd0")), path(hilt, fill=GOLD), transform=f"rotate({turn})", stroke="#241a4a", stroke_width=2) for turn in (-46, 46)]
    body = "M-40 -38 Q0 -56 40 -38 Q44 18 0 50 Q-44 18 -40 -38Z"
    return group(*blades, path(body, fill=d.slope((-40, -40), (40, 50), *colors), stroke="#fff0bd", stroke_width=6), path(body, fill="none", stroke="#241a4a", stroke_width=2), path(star_points(0, -4, 22, 8, 4), fill="#fff0bd"), transform=f"translate({x},{y}) scale({s})")


def candles(d, x, y):
    """A ring of lights on a chain."""
    shapes = [circle(x, y, 210, fill=d.round((0, "#ffd98a", 0.5), (0.4, "#ffb04a", 0.18), (1, "#ffb04a", 0))), path(f"M{x} 0 V{y - 44} M{x - 84} {y + 4} L{x} {y - 46} L{x + 84} {y + 4}", stroke="#c98a3c", stroke_width=4, fill="none"), ellipse(x, y + 8, 92, 20, fill="none", stroke="#5a3426", stroke_width=13), ellipse(x, y + 6, 92, 20, fill="none", stroke=GOLD, stroke_width=6)]
    for dx, dy in ((-92, 4), (-54, 20), (0, 26), (54, 20), (92, 4)):
        shapes += [rect(x + dx - 5, y + dy - 26, 10, 26, 2, fill="#fff3d2"), path(f"M{x + dx} {y + dy - 52} q10 16 0 26 q-10 -10 0 -26Z", fill="#ffd45c"), circle(x + dx, y + dy - 36, 4, fill=WHITE)]
    return group(*shapes)


def planks(d, w, h, floor, middle, colors, line):
    """A wooden floor that runs towards the wall."""
    shapes = [path(f"M0 {floor} H{w} V{h} H0Z", fill=d.down(*colors))]
    for k in range(-17, 18):
        shapes.append(path(f"M{middle + k * 62} {floor} L{middle + k * 178} {h}", stroke=line, stroke_width=2.4, stroke_opacity=0.55))
    random = Random(5)
    for _ in range(90):
        k, t = random.randint(-17, 16), random.random() ** 1.4
        a, b = middle + k * (62 + 116 * t), middle + (k + 1) * (62 + 116 * t)
        shapes.append(path(f"M{a:.0f} {floor + (h - floor) * t:.0f} H{b:.0f}", stroke=line, stroke_width=1 + 2 * t, stroke_opacity=0.5))
    return group(*shapes)


def wall(d, w, floor, colors, seed):
    """Old stones, here and there a lighter one."""
    shapes = [rect(0, 0, w, floor, fill=d.down(colors[2], colors[1], colors[0]))]
    random = Random(seed)
    for row in range(0, floor, 52):
        for x in range(-60 + row // 52 % 2 * 56, w, 112):
            if random.random() < 0.34:
                shapes.append(rect(x + 2, row + 2, 108, 48, 7, fill=random.choice((WHITE, colors[2], "#ffc9a0")), opacity=round(random.uniform(0.03, 0.13), 2)))
    return group(*shapes)


def rack(d, x, base):
    """Spears, an axe and a staff, ready to be taken."""
    wood = d.slope((x, 0), (x + 190, 0), "#c98a5c", "#7a4830", "#452818")
    shapes = [ellipse(x + 95, base + 4, 124, 13, fill=INK, opacity=0.35)]
    for k, (dx, tip, color) in enumerate(((26, -230, "#dfe6ff"), (62, -250, "#dfe6ff"), (100, -222, "#ffd98a"), (138, -244, "#dfe6ff"), (170, -214, "#8ff0e0"))):
        px = x + dx
        shapes += [path(f"M{px} {base - 8} V{base + tip}", stroke="#3a2018", stroke_width=10), path(f"M{px} {base - 8} V{base + tip}", stroke="#d89a68", stroke_width=5)]
        if k in (0, 1, 3):
            shapes.append(path(f"M{px - 9} {base + tip + 8} L{px} {base + tip - 34} L{px + 9} {base + tip + 8}Z", fill=color, stroke="#241a4a", stroke_width=2))
        elif k == 2:
            shapes.append(path(f"M{px - 4} {base + tip + 4} Q{px + 40} {base + tip - 20} {px + 34} {base + tip + 50} Q{px + 16} {base + tip + 34} {px - 4} {base + tip + 38}Z", fill=d.slope((px, 0), (px + 36, 0), "#8c9bd0", WHITE), stroke="#241a4a", stroke_width=2))
        else:
            shapes.append(path(star_points(px, base + tip - 8, 18, 8, 4), fill=color, stroke="#241a4a", stroke_width=2))
    for y in (base - 150, base - 52):
        shapes.append(rect(x, y, 190, 17, 5, fill=wood, stroke="#241430", stroke_width=2))
    shapes += [rect(x - 4, base - 176, 15, 176, 4, fill=wood, stroke="#241430", stroke_width=2), rect(x + 180, base - 176, 15, 176, 4, fill=wood, stroke="#241430", stroke_width=2)]
    return group(*shapes)


def puppet(d, x, base):
    """Straw that has been hit often, and still stands."""
    straw = d.slope((-50, 0), (50, 0), "#ffe6a0", "#d8a04c", "#8a5a2c")
    edge = dict(stroke="#3a2018", stroke_width=2.6, stroke_linejoin="round")
    return group(ellipse(0, 4, 66, 12, fill=INK, opacity=0.35), path("M-6 0 V-120 H6 V0Z M-40 4 L-5 -30 M40 4 L5 -30", fill="#8a5a3c", **edge), path("M-84 -150 H84 V-134 H-84Z", fill="#a86c44", **edge), path("M-34 -178 Q0 -190 34 -178 L30 -76 Q0 -64 -30 -76Z", fill=straw, **edge),
                 path("M-33 -150 Q0 -140 33 -150 M-31 -104 Q0 -94 31 -104", fill="none", stroke="#b5483c", stroke_width=8), circle(0, -208, 29, fill=straw, **edge), path("M-14 -214 l8 8 m0 -8 l-8 8 M6 -214 l8 8 m0 -8 l-8 8 M-8 -194 Q0 -188 8 -194", fill="none", stroke="#3a2018", stroke_width=3), circle(0, -126, 16, fill="none", stroke="#b5483c", stroke_width=4), circle(0, -126, 5, fill="#b5483c"), transform=f"translate({x},{base})")


def training_hall():
    w, h, floor = 1600, 960, 664
    d = Drawing(w, h)
    outside = Drawing(w, h)
    outside.include(city_back())
    outside.add(castle(outside, 1000, 748, 0.86, DUSK_STONE, RED_ROOF, GOLD))
    d.defs += [text.replace('id="', 'id="o').replace("url(#", "url(#o") for text in outside.defs]
    view = "".join(outside.body).replace("url(#", "url(#o")
    d.add(wall(d, w, floor, WALL, 3))
    for x, half, height, shift in ((860, 118, 430, -140), (520, 84, 340, 0), (1200, 84, 340, 90)):
        d.add(tall_window(d, group(view, transform=f"translate({shift},-190)"), x, 560, half, height))
    star, moon_mark = path(star_points(0, 0, 34, 13, 8)), path("M8 -32 A32 32 0 1 0 30 14 A26 26 0 0 1 8 -32Z")
    d.add(banner(d, 690, 150, 92, 300, ("#e0667a", "#b53a4c", "#6d1f3c"), star), banner(d, 1030, 150, 92, 300, ("#5f86e8", "#3a55b8", "#1f2c72"), moon_mark), shield(d, 356, 330, 1.15, ("#8fb5ff", "#3f62c9", "#1f2c72")), shield(d, 1370, 330, 1.15, ("#ff9a8a", "#c9485c", "#6d1f3c")))
    d.add(rect(0, floor - 76, w, 76, fill=d.down("#8a5a5c", "#5a3450")), rect(0, floor - 82, w, 9, fill=d.down("#e8b890", "#a06a64")), path("".join(f"M{x} {floor - 64} H{x + 92} V{floor - 12} H{x}Z " for x in range(-40, w, 112)), fill="none", stroke="#3c2040", stroke_width=2.5, stroke_opacity=0.6))
    d.add(planks(d, w, h, floor, 860, ("#8a5a66", "#6a4468", "#2c2050"), "#2c1838"))
    # The light of the middle window lies on the floor.
    d.add(path(f"M742 {floor} H978 L1180 {h} H540Z", fill=d.down((0, "#ffd0a0", 0.4), (1, "#ffd0a0", 0.04))), path(f"M770 {floor} H950 L1064 {h} H656Z", fill=d.down("#b53a4c", "#8a2c4c", "#4c1c3c"), opacity=0.85), path(f"M778 {floor} L676 {h} M942 {floor} L1044 {h}", stroke=GOLD, stroke_width=5, stroke_opacity=0.75))
    d.add(rack(d, 236, 722), puppet(d, 1380, 738), candles(d, 520, 96), candles(d, 1200, 96))
    random = Random(9)
    for _ in range(50):
        d.add(circle(random.randint(560, 1180), random.randint(200, 900), random.choice((1.4, 2, 2.8)), fill="#ffe9c0", opacity=random.choice((0.35, 0.6, 0.8))))
    return d.add(rect(0, 0, w, h, fill=d.round((0.5, INK, 0), (1, INK, 0.62), r=0.74)))


def podium():
    """Wherever a hero stands in the hall."""
    d = Drawing(400, 122)
    d.add(ellipse(200, 78, 196, 42, fill=INK, opacity=0.4), ellipse(200, 70, 188, 42, fill=d.slope((12, 0), (388, 0), "#b98a5c", "#7a4a3c", "#3c2030")), ellipse(200, 58, 188, 42, fill=d.slope((12, 20), (388, 100), "#fff0d8", "#c9a0b4", "#6c5498")),
          ellipse(200, 58, 170, 36.5, fill="none", stroke=GOLD, stroke_width=4), ellipse(200, 58, 156, 33, fill=d.slope((60, 20), (340, 100), "#6a5aae", "#4a3c8c", "#2c2463")))
    star = Drawing(1, 1)
    star.add(path(star_points(0, 0, 146, 38, 8), fill="#8a76c8"), path(star_points(0, 0, 136, 32, 4), fill="#d8b46c"))
    return d.include(star, transform="translate(200,58) scale(1,0.215)", opacity=0.8)


def shelf():
    d = Drawing(404, 30)
    return d.add(rect(4, 6, 396, 20, 5, fill=INK, opacity=0.4), rect(4, 2, 396, 16, 5, fill=d.down("#d89a6c", "#8a543c", "#54302c"), stroke="#241430", stroke_width=1.6), path("M12 6 H392", stroke="#ffe0b0", stroke_width=2, stroke_opacity=0.7), *[circle(x, 11, 3, fill=GOLD, stroke="#4a2418", stroke_width=1) for x in (16, 388)])


def forge():
    """Fire, an anvil and patience."""
    w, h, floor = 1600, 960, 664
    d = Drawing(w, h)
    d.add(wall(d, w, floor, DARK_WALL, 8))
    x = 800
    d.add(path(f"M{x - 230} {floor} V330 Q{x - 220} 250 {x - 120} 232 V0 H{x + 120} V232 Q{x + 220} 250 {x + 230} 330 V{floor}Z", fill=d.slope((x - 230, 0), (x + 230, 0), "#8a76a8", "#54447c", "#2c2352")), path("".join(f"M{x - 220 + row % 2 * 40} {280 + row * 54} H{x + 200} " for row in range(8)), stroke="#2c2148", stroke_width=3, stroke_opacity=0.5))
    mouth = arch(x, 590, 130, 230)
    d.add(path(arch(x, 596, 154, 262), fill=d.down("#d8b49c", "#6a4a5c")), path(mouth, fill=d.round((0, "#fff3c0", 1), (0.35, "#ffb04a", 1), (0.7, "#d8452c", 1), (1, "#4c1420", 1), cy=0.85, r=0.85)))
    random = Random(3)
    for _ in range(16):
        fx, fh = random.randint(x - 100, x + 100), random.randint(50, 140)
        d.add(path(f"M{fx - 20} 590 Q{fx - 26} {590 - fh * .5:.0f} {fx} {590 - fh} Q{fx + 8} {590 - fh * .5:.0f} {fx + 20} 590Z", fill=random.choice(("#ffd45c", "#ff9a3c", "#fff3c0")), opacity=0.6))
    d.add(circle(x, 520, 620, fill=d.round((0, "#ff9a3c", 0.55), (0.4, "#ff7a2c", 0.2), (1, "#ff7a2c", 0))))
    for k, colors in ((330, ("#8fb5ff", "#3f62c9", "#1f2c72")), (1270, ("#9af0dc", "#35958f", "#174a5c"))):
        d.add(shield(d, k, 330, 1.3, colors))
    d.add(planks(d, w, h, floor, x, ("#7a4a5c", "#4c3050", "#1d1638"), "#1d1030"), path(f"M{x - 240} {floor} H{x + 240} L{x + 520} {h} H{x - 520}Z", fill=d.down((0, "#ffb04a", 0.42), (1, "#ff7a2c", 0.02))))
    d.add(rack(d, 96, 730), candles(d, 480, 100), candles(d, 1120, 100))
    anvil = "M-110 -90 H74 Q120 -90 138 -72 Q110 -56 70 -54 L46 -48 Q36 -30 52 -12 H66 V4 H-66 V-12 H-50 Q-34 -30 -46 -50 L-110 -62Z"
    d.add(group(path("M-76 4 H76 L84 74 H-84Z", fill=d.slope((-80, 0), (80, 0), "#a86c54", "#6a3c3c", "#38202c"), stroke="#1d1030", stroke_width=3), path(anvil, fill=d.down("#d0d8ff", "#7482b8", "#37407c"), stroke="#1d1030", stroke_width=3), path("M-104 -84 H76", stroke=WHITE, stroke_width=4, stroke_opacity=0.7), transform=f"translate({x},760) scale(1.1)"))
    for _ in range(80):
        d.add(circle(random.randint(420, 1180), random.randint(180, 800), random.choice((1.6, 2.4, 3.4)), fill=random.choice(("#ffd45c", "#ff9a3c", "#fff3c0")), opacity=random.choice((0.5, 0.8, 1))))
    return d.add(rect(0, 0, w, h, fill=d.round((0.5, INK, 0.05), (1, INK, 0.66), r=0.74)))


def pictures():
    yield "UIRes/HeroDevelopWindow/ground", training_hall()
    yield "UIRes/HeroDevelopWindow/podium", podium()
    yield "UIRes/HeroDevelopWindow/shelf", shelf()
    yield "UIRes/HeroDevelopWindow/forge", forge()
