"""Hero cards and what flies and flashes in battles."""
from random import Random

from beasts import BEASTS
from figures import assembled, whole
from places import BLUE_ROOF, RED_ROOF, STONE, TEAL_ROOF, VIOLET_ROOF
from scenery import *
from style import *


def circle_of_magic(d, x, y, r, color, light):
    ring = [circle(0, 0, r * k, fill="none", stroke=light if k == 1 else color, stroke_width=w) for k, w in ((1, 5), (0.94, 1.6), (0.74, 2.4), (0.5, 1.6))]
    signs = [group(path(star_points(0, -r * .84, r * 0.045, r * 0.016, 4), fill=light) if i % 3 else path(f"M0 {-r * .9:.0f} Q{r * .05:.0f} {-r * .84:.0f} 0 {-r * .78:.0f} Q{-r * .05:.0f} {-r * .84:.0f} 0 {-r * .9:.0f}Z", fill="none", stroke=light, stroke_width=2.4), transform=f"rotate({i * 15})") for i in range(24)]
    square = lambda turn: rect(-r * .523, -r * .523, r * 1.046, r * 1.046, fill="none", stroke=color, stroke_width=2.2, transform=f"rotate({turn})")
    return group(circle(0, 0, r * 1.25, fill=d.round((0, light, 0.55), (0.7, color, 0.22), (1, color, 0))), *ring, *signs, square(0), square(30), square(60), transform=f"translate({x},{y})")


RAISED = dict(near_upper_arm=118, near_forearm=12, weapon=-76, far_upper_arm=-6, head=-3, cape=-7, torso=2)
READY = dict(near_upper_arm=38, near_forearm=-30, weapon=14, far_upper_arm=14, far_forearm=-40, head=4, scarf=6, torso=3, near_thigh=6, far_thigh=-8)
CASTING = dict(near_upper_arm=-4, far_upper_arm=-34, far_forearm=-26, spell=60, head=-3, cape=-6)
LEAPING = dict(near_upper_arm=60, near_forearm=-20, far_upper_arm=-30, far_forearm=-10, head=3, torso=5, near_thigh=14, near_shin=16, far_thigh=-22, far_shin=20, cape=10, tail=-10)

# Sky, mountains, the colour of the magic, its light, the pose, how large, the castle's roof.
CARDS = dict(
    mira=(("#0f1850", "#3458b8", "#8fb0f5", "#ffe3c4"), ("#a9bff5", "#4a68c0"), "#f4c964", "#fff3d2", RAISED, 2.62, BLUE_ROOF),
    toren=(("#2a0c2c", "#8a2c44", "#e8745c", "#ffd08a"), ("#d8807c", "#7a2c50"), "#ff9a5c", "#ffe3b0", READY, 2.6, RED_ROOF),
    sylva=(("#082838", "#1f6a6c", "#7cc8a0", "#f0f0b0"), ("#9ad8b0", "#2f7a74"), "#8fe08a", "#f0ffd0", dict(near_upper_arm=-62, near_forearm=-70, far_upper_arm=-8, far_forearm=-6, head=3, cape=6), 2.6, TEAL_ROOF),
    kael=(("#0c0828", "#33206c", "#7a4cc0", "#e0a8e8"), ("#8a6ad0", "#3a2480"), "#b07af5", "#f0dcff", CASTING, 2.52, VIOLET_ROOF),
    orin=(("#120c40", "#3f2f98", "#8a78d8", "#ffe0a8"), ("#a89ae6", "#4c3fa0"), "#f4c964", "#fff6d2", CASTING, 2.44, VIOLET_ROOF),
    nessa=(("#3a1450", "#a04a90", "#f09ab8", "#ffe8d0"), ("#f0b0d0", "#9a4c90"), "#7fe0d0", "#eafff8", CASTING, 2.56, RED_ROOF),
    brom=(("#2a1820", "#7a4a3c", "#d8965c", "#ffe0a0"), ("#c99a7a", "#6b4038"), "#ff9a4c", "#ffe6b0", READY, 2.6, RED_ROOF),
    lyra=(("#0c1a4c", "#3f62b8", "#9fc4f5", "#f4f6ff"), ("#c9daff", "#5f7cc8"), "#9fc4ff", "#ffffff", CASTING, 2.52, BLUE_ROOF),
    dain=(("#062a40", "#157088", "#5cc4c0", "#ffe6a0"), ("#8ad8d0", "#1f6f84"), "#5fe0d8", "#e6fffb", dict(near_upper_arm=8, far_upper_arm=-40, far_forearm=-30, head=-2, cape=-6, near_thigh=6, far_thigh=-8), 2.56, TEAL_ROOF),
    faye=(("#3a1c30", "#b05a3c", "#f4a85c", "#fff0b8"), ("#f0b88a", "#a0583c"), "#ffb35c", "#fff3d2", LEAPING, 2.6, RED_ROOF),
    ivo=(("#06202c", "#1f5058", "#6a9c8c", "#e6e0b0"), ("#8ab8a8", "#2c5c5c"), "#e6b35c", "#fff3d2", LEAPING, 2.52, TEAL_ROOF),
    grik=(("#1c2410", "#5a6a2c", "#a8b85c", "#ffe6a0"), ("#b0b87a", "#4c5a2c"), "#d8e07a", "#fffbd0", READY, 2.6, RED_ROOF),
    morn=(("#0c1028", "#2f3468", "#6a7ab0", "#c9e6e0"), ("#8a94c0", "#34386c"), "#5fd8d0", "#e6fffb", READY, 2.56, VIOLET_ROOF),
    vesh=(("#0c1018", "#2f2c4c", "#5c6a4c", "#c9e08a"), ("#7a7a94", "#2c2a48"), "#9ae04c", "#f0ffd0", CASTING, 2.5, VIOLET_ROOF),
    runa=(("#1c0828", "#6c1c4c", "#d84a5c", "#ffb070"), ("#c8688a", "#5c1c48"), "#ff6a5c", "#ffe0c0", CASTING, 2.5, VIOLET_ROOF),
    mira_2=(("#2c0c34", "#983058", "#f08a7c", "#ffe0a8"), ("#e0a0a8", "#7c3058"), "#ffd76a", "#fff3d2", RAISED, 2.62, RED_ROOF),
    sylva_1=(("#1c3c4c", "#5c9c7c", "#ffc0d0", "#fff6d8"), ("#b8e0a8", "#4f8f6c"), "#ffa9c8", "#fff3f8", dict(near_upper_arm=-62, near_forearm=-70, far_upper_arm=-8, far_forearm=-6, head=3, cape=6), 2.6, TEAL_ROOF),
    sylva_2=(("#080c30", "#1c2c78", "#5c5cc0", "#ffc890"), ("#7a86d8", "#2a3488"), "#ffd76a", "#fff6c8", dict(near_upper_arm=-62, near_forearm=-70, far_upper_arm=-8, far_forearm=-6, head=3, cape=6), 2.6, VIOLET_ROOF),
    lyra_1=(("#06183c", "#1f5c98", "#7fd0e0", "#fff6dc"), ("#a8e6ee", "#2f6ca8"), "#7fe0e8", "#ffffff", CASTING, 2.5, BLUE_ROOF),
    drake=(("#2c0c1c", "#8a2c2c", "#f07a3c", "#ffe08a"), ("#d8805c", "#6c2430"), "#ff9a3c", "#fff0b8", dict(head=-4, face=-4, jaw=16, near_wing=18, far_wing=16), 1.4, RED_ROOF),
    wolf=(("#0a1440", "#2f4c9c", "#8ab0ee", "#f4f8ff"), ("#c9daff", "#4f68b4"), "#8fdcff", "#ffffff", dict(head=-6, face=-6, jaw=14), 1.62, BLUE_ROOF),
    turtle=(("#062a34", "#1f7068", "#7cc89a", "#f4f0b0"), ("#a8d8a0", "#2f6c5c"), "#9be87a", "#f4ffd8", dict(face=-4), 1.55, TEAL_ROOF))


ENEMIES = ("grik", "morn", "vesh")


def posed(d, name, pose):
    """Beasts are as long as they are high, so their middle isn't between their feet."""
    return group(assembled(d, BEASTS[name].draw(), pose), transform=f"translate({dict(drake=23, wolf=0, turtle=-15)[name]},0)") if name in BEASTS else whole(d, name, pose)


def card(name):
    colors, land, magic, light, pose, scale, roof = CARDS[name]
    w, h = 600, 900
    d = Drawing(w, h)
    d.add(sky(d, w, h, *colors, seed=len(name) * 7, stars=130))
    for x, y, s, k in ((90, 330, 1.1, 1), (520, 260, 1.2, 2), (300, 470, 1.3, 3)):
        d.add(cloud(d, x, y, s, mix(colors[3], WHITE, 0.3), colors[2], k, 0.55))
    d.add(mountains(d, w, 640, 260, 3, 5 + len(name), *land, colors[3]), castle(d, 500, 692, 0.5, STONE, roof), hills(d, w, h, 700, 40, 4, mix(land[1], INK, 0.15), mix(land[1], INK, 0.6), INK, edge=land[0]))
    d.add(circle_of_magic(d, 300, 400, 262, magic, light))
    # The ledge on which the hero stands.
    d.add(path("M60 800 Q120 774 300 772 Q480 774 545 802 L500 838 L430 850 L380 900 H230 L170 852 L96 838Z", fill=d.slope((60, 770), (500, 900), mix(land[0], WHITE, 0.2), land[1], mix(land[1], INK, 0.75))), path("M60 800 Q120 774 300 772 Q480 774 545 802 Q480 822 300 824 Q120 822 60 800Z", fill=mix(land[0], WHITE, 0.25)),
          ellipse(305, 800, 170, 17, fill=INK, opacity=0.35))
    random = Random(len(name))
    for _ in range(34):
        x, y = random.randrange(w), random.randrange(120, 880)
        r = random.choice((2, 3, 5))
        d.add(circle(x, y, r * 4, fill=d.round((0, light, 0.7), (1, magic, 0))), path(star_points(x, y, r * 1.8, r * 0.4, 4), fill=WHITE))
    d.add(group(posed(d, name, pose), transform=f"translate(300,800) scale({scale})"))
    d.add(rect(0, 700, w, 200, fill=d.down((0, INK, 0), (1, INK, 0.8))))
    return d


def cut_out(name):
    """The hero alone, for dialogs and large presentations."""
    *_, pose, scale, _ = CARDS[name]
    d = Drawing(600, 900)
    d.add(group(posed(d, name, pose), transform=f"translate(300,866) scale({scale})"))
    return d


def bolt():
    """A ball of light that flies to the right."""
    d = Drawing(160, 72)
    d.add(path("M6 36 Q70 12 118 14 A22 22 0 0 1 118 58 Q70 60 6 36Z", fill=d.slope((6, 0), (140, 0), (0, TEAL, 0), (0.7, "#5fd8f0", 0.7), (1, "#d6fffa", 1))), path("M30 36 Q84 22 116 24 A12 12 0 0 1 116 48 Q84 50 30 36Z", fill=d.slope((30, 0), (130, 0), (0, WHITE, 0), (1, WHITE, 1))),
          circle(118, 36, 34, fill=d.round((0, "#e6fffb", 0.9), (0.4, TEAL, 0.45), (1, TEAL, 0))), path(star_points(120, 36, 26, 5, 4), fill=WHITE), *[path(star_points(x, y, 5, 1.4, 4), fill="#d6fffa") for x, y in ((40, 18), (62, 56), (84, 12), (24, 46))])
    return d


def arrow():
    d = Drawing(130, 30)
    d.add(rect(0, 10, 112, 10, 5, fill=d.slope((0, 0), (112, 0), (0, "#ffe9a8", 0), (1, "#ffe9a8", 0.6))), path("M18 15 H104", stroke="#6a3f2a", stroke_width=3.4), path("M100 7 L127 15 L100 23 L106 15Z", fill=d.down(WHITE, "#9fb0e0"), stroke=INK, stroke_width=1.6, stroke_linejoin="round"), path("M12 15 L2 6 H16 L26 15 L16 24 H2Z", fill="#8fd05c", stroke=INK, stroke_width=1.5, stroke_linejoin="round"))
    return d


def hit():
    """Where a blow lands."""
    d = Drawing(200, 200)
    random = Random(2)
    d.add(circle(100, 100, 98, fill=d.round((0, "#fff6d2", 0.95), (0.3, "#ffb84a", 0.55), (1, "#ff6a3a", 0))))
    d.add(path(star_points(100, 100, 92, 30, 9, -80), fill="#ff9a3c"), path(star_points(100, 100, 74, 24, 9, -80), fill=GOLD), path(star_points(100, 100, 52, 18, 9, -80), fill="#fffbe6"))
    for _ in range(16):
        x, y = random.uniform(14, 186), random.uniform(14, 186)
        d.add(path(star_points(round(x), round(y), random.uniform(4, 9), 1.6, 4), fill=random.choice((WHITE, "#ffe08a"))))
    return d


def slash():
    """The trace of a blade, from upper left to lower right."""
    d = Drawing(260, 200)
    d.add(path("M10 14 Q170 20 250 190 Q150 84 10 14Z", fill=d.slope((10, 10), (250, 190), (0, "#7fd8ff", 0), (0.6, "#9fe6ff", 0.9), (1, "#7fd8ff", 0.2)), filter=d.blur(3)), path("M14 16 Q168 26 248 186 Q150 78 14 16Z", fill=d.slope((10, 10), (250, 190), (0, WHITE, 0.1), (0.6, WHITE, 1), (1, WHITE, 0.4))))
    return d


def skill():
    """Light that rises around a hero who gathers strength; its foot stands in the lowest fifth."""
    d = Drawing(280, 320)
    d.add(path("M46 272 Q70 120 96 10 H184 Q210 120 234 272 Q140 312 46 272Z", fill=d.slope((0, 10), (0, 290), (0, GOLD, 0), (0.55, "#ffe08a", 0.32), (0.9, "#fff6d2", 0.6), (1, "#fff6d2", 0.1))), ellipse(140, 274, 126, 34, fill=d.round((0, "#fffbe8", 0.95), (0.5, GOLD, 0.5), (1, GOLD, 0))),
          ellipse(140, 274, 112, 28, fill="none", stroke="#fff0bd", stroke_width=3), ellipse(140, 274, 92, 22, fill="none", stroke=GOLD, stroke_width=1.6))
    random = Random(5)
    for _ in range(14):
        x, top = random.randint(58, 222), random.randint(30, 190)
        d.add(rect(x, top, 2.4, random.randint(40, 90), 1.2, fill=d.down((0, WHITE, 0), (0.5, "#fff6d2", 0.9), (1, GOLD, 0))))
    d.add(*[path(star_points(x, y, r, r * .22, 4), fill=WHITE) for x, y, r in ((84, 150, 9), (196, 110, 12), (140, 60, 8), (110, 220, 7), (180, 200, 8))])
    return d


def heal():
    d = Drawing(200, 220)
    d.add(ellipse(100, 190, 92, 24, fill=d.round((0, "#eaffd8", 0.95), (0.5, LEAF, 0.5), (1, LEAF, 0))))
    for x, y, s, o in ((60, 120, 1.1, 1), (128, 92, 1.5, 1), (92, 46, 0.9, 0.7), (154, 150, 0.9, 0.9), (36, 64, 0.7, 0.6)):
        d.add(group(circle(0, 0, 24, fill=d.round((0, "#c8ffb0", 0.7), (1, LEAF, 0))), path("M-4.5 -14 H4.5 V-4.5 H14 V4.5 H4.5 V14 H-4.5 V4.5 H-14 V-4.5 H-4.5Z", fill="#f4ffe8", stroke="#3a9a5c", stroke_width=2), transform=f"translate({x},{y}) scale({s})", opacity=o))
    return d


def shadow():
    """Lies below a figure."""
    d = Drawing(150, 36)
    d.add(ellipse(75, 18, 75, 18, fill=d.round((0, INK, 0.6), (0.6, INK, 0.4), (1, INK, 0))))
    return d


def pictures():
    for name in CARDS:
        yield f"LargeImage/{'ChallengeBoss' if name in ENEMIES else 'Card'}/{name}", card(name)
        yield f"LargeImage/Hero/{name}", cut_out(name)
    for draw in (bolt, arrow, hit, slash, skill, heal, shadow):
        yield f"Effect/{draw.__name__}", draw()
