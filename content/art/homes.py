"""Where god beasts and leaders are at home: the grounds of their pages, and what leads from a part to its words."""
from cards import circle_of_magic
from places import DUSK_STONE, STONE, blossom_tree, city_back, lantern
from scenery import *
from style import *


def standing_stone(d, x, base, h, colors, seed):
    """An old stone with a sign that still glows."""
    light, middle, dark = colors
    random = Random(seed)
    lean, half = random.uniform(-10, 10), h * 0.17
    shape = f"M{x - half:.0f} {base} L{x - half * .86 + lean:.0f} {base - h * .86:.0f} Q{x + lean:.0f} {base - h * 1.08:.0f} {x + half * .8 + lean:.0f} {base - h * .8:.0f} L{x + half:.0f} {base}Z"
    signs = ("M0 -26 V26 M-14 -12 L0 -26 L14 -12 M-12 10 H12", "M-14 -24 L14 0 L-14 24 M14 -24 V24", "M0 -26 L16 0 L0 26 L-16 0Z M0 -10 V10", "M-14 22 V-22 H14 V22 M-14 0 H14", "M0 -26 V26 M-16 0 Q0 -18 16 0 Q0 18 -16 0Z")
    mark = signs[seed % len(signs)]
    at = f"translate({x + lean * .6:.0f},{base - h * .55:.0f}) scale({h / 190:.2f})"
    return group(path(shape, fill=d.slope((x - half, 0), (x + half, 0), light, middle, dark), stroke="#0d1a3a", stroke_width=2.4, stroke_linejoin="round"),
                 path(f"M{x - half * .5:.0f} {base} Q{x - half * .3:.0f} {base - h * .3:.0f} {x + half * .2:.0f} {base - h * .26:.0f} Q{x + half * .8:.0f} {base - h * .2:.0f} {x + half:.0f} {base}Z", fill="#4f9a72", opacity=0.55),
                 circle(x + lean * .6, base - h * .55, h * .34, fill=d.round((0, TEAL, 0.5), (1, TEAL, 0))), path(mark, fill="none", stroke="#d8fffa", stroke_width=6, stroke_linejoin="round", stroke_linecap="round", transform=at))


def sanctuary():
    """A ring of old stones in the woods, where the god beasts rest."""
    w, h = 1600, 960
    d = Drawing(w, h)
    d.add(sky(d, w, h, "#0b1238", "#1d2f78", "#3b5fb0", "#78a6d8", "#d0c4e8", seed=12, stars=210), moon(d, 1010, 210, 78, "#f4fbff", "#bcd6f6", 3.8))
    for x, y, s, k in ((260, 250, 1.7, 1), (640, 170, 1.0, 5), (1370, 330, 1.8, 2)):
        d.add(cloud(d, x, y, s, "#c3d6ff", "#5f7cc4", k, 0.55))
    d.add(mountains(d, w, 640, 250, 7, 19, "#8fb0e6", "#4663b0", "#c9d6f8"))
    for base, s, dark, light, gap in ((650, 1.15, "#24427c", "#5c86c0", 60), (700, 1.55, "#18305e", "#3f6a9c", 92)):
        for i, x in enumerate(range(-20, w + 60, gap)):
            if s < 1.5 or abs(x - 760) > 330:
                d.add(fir(x + i % 3 * 11, base + i % 2 * 12, s + i % 4 * 0.13, dark, light))
    d.add(hills(d, w, h, 690, 22, 6, "#5f9a94", "#2c5a70", "#142c4a", "#0b1838"))
    stones = ("#b4c6ee", "#6a7fc0", "#344882")
    for x, base, tall, seed in ((430, 700, 190, 1), (590, 676, 150, 3), (936, 676, 154, 2), (1100, 704, 206, 4)):
        d.add(ellipse(x, base + 4, tall * .34, 12, fill=INK, opacity=0.3), standing_stone(d, x, base, tall, stones, seed))
    d.add(blossom_tree(d, 196, 800, 1.15), blossom_tree(d, 1440, 812, 1.0))
    # The round floor on which a beast stands.
    x, y = 760, 706
    d.add(ellipse(x, y + 22, 372, 104, fill="#0d1a3a", opacity=0.55), ellipse(x, y + 14, 356, 96, fill=d.slope((x - 356, 0), (x + 356, 0), "#8796cc", "#4a5a9c", "#27336c")), ellipse(x, y, 356, 96, fill=d.slope((x - 300, y - 90), (x + 300, y + 90), "#dbe6ff", "#9db0e4", "#5c6fb4")), ellipse(x, y, 356, 96, fill="none", stroke="#eef4ff", stroke_width=3, stroke_opacity=0.7))
    ring = Drawing(w, h)
    ring.add(circle_of_magic(ring, 0, 0, 310, "#5fd8d0", "#e6fffb"))
    d.include(ring, transform=f"translate({x},{y}) scale(1,0.268)", opacity=0.75)
    random = Random(8)
    for _ in range(70):
        d.add(circle(random.randint(250, 1300), random.randint(360, 860), random.choice((1.6, 2.2, 3.2)), fill=random.choice(("#e8fff6", "#ffe9a6", "#bff6ee")), opacity=random.choice((0.5, 0.8, 0.95))))
    d.add(grass(w, 958, 5, "#0d1f3c", 60, 9))
    return d.add(rect(0, 0, w, h, fill=d.round((0.55, INK, 0), (1, INK, 0.55), r=0.75)))


def terrace():
    """The terrace of the lake watch, above the town: here the leaders stand."""
    w, h = 1600, 960
    d = Drawing(w, h)
    d.include(city_back((770, 330)))  # beside the leader, clear of the page's tabs
    d.add(castle(d, 1190, 690, 0.95, DUSK_STONE, (("#f6949c", "#c9485c", "#7a2440")), GOLD), rect(0, 560, w, 200, fill=d.down((0, "#b98ad0", 0), (1, "#7a5ab8", 0.75))))
    x, y = 590, 736
    d.add(path(f"M0 676 H{w} V{h} H0Z", fill=d.down("#b6a4dc", "#6c62b0", "#332f72")))
    for k in range(-14, 19):
        d.add(path(f"M{x + k * 74} 676 L{x + k * 196} {h}", stroke="#37336f", stroke_width=2, stroke_opacity=0.5))
    for line in (704, 744, 802, 880):
        d.add(path(f"M0 {line} H{w}", stroke="#37336f", stroke_width=2, stroke_opacity=0.5))
    # The railing.
    d.add(rect(0, 668, w, 12, fill="#5a4c94"), *[path(f"M{k - 8} 668 Q{k - 14} 640 {k - 6} 622 H{k + 6} Q{k + 14} 640 {k + 8} 668Z", fill=d.slope((k - 12, 0), (k + 12, 0), "#f0d8e8", "#a48cc8", "#5f4f9c")) for k in range(20, w, 44)], rect(0, 606, w, 18, 4, fill=d.down("#ffeaf0", "#b79ad0", "#6c58a8")), rect(0, 606, w, 3, fill=GOLD, opacity=0.7))
    for k in (150, 1010, 1450):
        d.add(path(f"M{k - 30} 690 V560 H{k + 30} V690Z", fill=d.slope((k - 30, 0), (k + 30, 0), "#ffe6ee", "#b198d4", "#5f4f9c")), path(f"M{k - 38} 562 V546 H{k + 38} V562Z M{k - 40} 700 V682 H{k + 40} V700Z", fill=d.slope((k - 40, 0), (k + 40, 0), "#fff3f6", "#c4a8dc", "#6c58a8")), path(f"M{k - 38} 562 H{k + 38}", stroke=GOLD, stroke_width=3))
        d.include(lantern(), transform=f"translate({k - 42},438) scale(1.4)")
        d.add(circle(k, 500, 130, fill=d.round((0, "#ffd98a", 0.45), (1, "#ffb04a", 0))))
    # The star of the watch, laid into the floor.
    star = Drawing(w, h)
    star.add(circle(0, 0, 300, fill="#4a3f92"), circle(0, 0, 300, fill="none", stroke=GOLD, stroke_width=9), circle(0, 0, 270, fill="none", stroke=GOLD, stroke_width=3), path(star_points(0, 0, 262, 62, 8), fill="#d8a44c"), path(star_points(0, 0, 250, 50, 4), fill="#fff0bd", stroke="#7c4310", stroke_width=3), circle(0, 0, 40, fill=ROSE, stroke="#7c4310", stroke_width=4))
    d.include(star, transform=f"translate({x},{y + 6}) scale(1,0.27)", opacity=0.85)
    random = Random(23)
    for _ in range(44):
        px, py = random.randint(0, w), random.randint(120, 900)
        d.add(path("M0 0 Q5 -7 11 0 Q5 5 0 0Z", fill=random.choice(("#ffc4d8", "#ff9fc0", "#ffe3ec")), opacity=0.85, transform=f"translate({px},{py}) rotate({random.randint(0, 360)})"))
    return d.add(rect(0, 0, w, h, fill=d.round((0.55, INK, 0), (1, INK, 0.55), r=0.75)))


def pointer(width, height, start, end, below=None):
    """From what the player looks at to the words about it; `below` leads the way under a head that is between them."""
    d = Drawing(width, height)
    (x1, y1), (x2, y2) = start, end
    bend = x2 - 46 if x2 > x1 else x2 + 46
    round_the_head = f"L{x1 + abs(below - y1) * 0.7:.0f} {below} H{x2 - 96} " if below else ""
    way = f"M{x1} {y1} {round_the_head}L{bend + (20 if below else 0)} {y2} H{x2}"
    return d.add(path(way, fill="none", stroke=INK, stroke_width=7, stroke_opacity=0.45, stroke_linejoin="round"), path(way, fill="none", stroke=d.slope((x1, 0), (x2, 0), "#fff6d8", GOLD), stroke_width=3, stroke_linejoin="round"),
                 circle(x1, y1, 16, fill=d.round((0, GOLD, 0.7), (1, GOLD, 0))), circle(x1, y1, 9, fill="none", stroke="#fff6d8", stroke_width=3), circle(x1, y1, 4, fill=WHITE), circle(x2, y2, 5, fill=CREAM))


def pictures():
    yield "UIRes/NewGodBeastWindow/ground", sanctuary()
    yield "UIRes/LeaderDevelopWindow/ground", terrace()
    yield "UIRes/NewGodBeastWindow/line_4", pointer(240, 160, (220, 140), (10, 16))
