"""Hero cards."""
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


def pictures():
    for name in CARDS:
        yield f"LargeImage/{'ChallengeBoss' if name in ENEMIES else 'Card'}/{name}", card(name)
        yield f"LargeImage/Hero/{name}", cut_out(name)
