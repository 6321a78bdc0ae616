"""What belongs to collecting heroes: the altar on which they combine, and the pictures of all who are alike."""
from math import cos, radians, sin
from random import Random

from cards import CARDS, circle_of_magic, posed
from places import BLUE_ROOF, DUSK_STONE, RED_ROOF, STONE, TEAL_ROOF, VIOLET_ROOF
from scenery import *
from style import *


def altar():
    """A round table of stone, seen from above, with a golden rim."""
    r = 258
    d = Drawing(2 * r + 8, 2 * r + 8)
    c = r + 4
    ring = lambda radius, width, color, **more: circle(c, c, radius, fill="none", stroke=color, stroke_width=width, **more)
    d.add(circle(c, c, r + 3, fill=INK, opacity=0.45), circle(c, c, r, fill=d.round((0, "#3f4ca8", 1), (0.62, "#27337a", 1), (0.86, "#1a2258", 1), (1, "#4a58b4", 1))),
          ring(r - 3, 5, d.down("#fff0bd", "#eebd5a", "#a9681f")), ring(r - 26, 2.4, GOLD, stroke_opacity=0.8), ring(96, 3, GOLD, stroke_opacity=0.7))
    for i in range(24):
        a = radians(i * 15)
        d.add(path(f"M{c + 104 * cos(a):.1f} {c + 104 * sin(a):.1f} L{c + (r - 30) * cos(a):.1f} {c + (r - 30) * sin(a):.1f}", stroke="#101642", stroke_width=2, stroke_opacity=0.55))
        d.add(path(star_points(c + (r - 14.5) * cos(a), c + (r - 14.5) * sin(a), 7 if i % 3 else 10, 2.4, 4), fill=CREAM if i % 3 else TEAL))
    return d.add(circle(c, c, r - 30, fill=d.glow(c, c, r - 30, (0, "#8fb0ff", 0.5), (0.6, "#5a78e0", 0.16), (1, "#5a78e0", 0))))


def circle_alone():
    d = Drawing(460, 460)
    return d.add(circle_of_magic(d, 230, 230, 178, GOLD, CREAM))


# Who stands in the picture of each quality, and the evening on which it was taken: sky, land, stone, roofs.
PHOTOS = dict(
    N=("brom dain", ("#20305c", "#5a78b0", "#c0c8d8", "#ffe0b0"), ("#b8c4dc", "#5c6c94"), STONE, BLUE_ROOF), R=("nessa ivo", ("#0c3044", "#2f8078", "#9cd0a0", "#fff0b8"), ("#a8dcb8", "#3f8878"), STONE, TEAL_ROOF),
    SR=("sylva faye", ("#10184c", "#3f5cc0", "#a0b8f4", "#ffe3c4"), ("#a9bff5", "#4a68c0"), STONE, VIOLET_ROOF), SSR=("lyra runa", ("#2a0c3c", "#8a3a78", "#f08a7c", "#ffe0a0"), ("#e8a0a8", "#8a4078"), DUSK_STONE, RED_ROOF),
    UR=("kael", ("#0c0828", "#3a2480", "#a060c8", "#ffc0b0"), ("#9a7ad8", "#3a2480"), DUSK_STONE, VIOLET_ROOF))


def photo(quality):
    """The square before the castle, with lanterns for the feast."""
    _, colors, land, wall, roof = PHOTOS[quality]
    w, h = 1600, 960
    d = Drawing(w, h)
    d.add(sky(d, w, h, *colors, seed=len(quality) * 5 + 2, stars=150), moon(d, 1250, 190, 52))
    for x, y, s, k in ((240, 240, 1.6, 1), (980, 330, 1.5, 2), (1450, 400, 1.4, 3), (560, 420, 1.2, 4)):
        d.add(cloud(d, x, y, s, mix(colors[3], WHITE, 0.3), colors[2], k, 0.6))
    d.add(mountains(d, w, 660, 300, 5, 4 + len(quality), *land, colors[3]), castle(d, 800, 742, 1.15, wall, roof), hills(d, w, h, 760, 50, 7, mix(land[1], INK, 0.1), mix(land[1], INK, 0.55), edge=land[0]))
    for x, s, k in ((110, 1.9, 1), (300, 1.4, 2), (1310, 1.5, 3), (1500, 2, 4)):
        d.add(tree(d, x, 790, s, (mix(land[0], colors[3], 0.4), land[1], mix(land[1], INK, 0.6)), k))
    # The paved square.
    d.add(path("M0 830 Q800 770 1600 830 V960 H0Z", fill=d.down(mix(wall[0], land[1], 0.35), mix(wall[2], INK, 0.4))), path("M0 830 Q800 770 1600 830", fill="none", stroke=mix(wall[0], WHITE, 0.4), stroke_width=4))
    for k in range(-8, 9):
        d.add(path(f"M{800 + k * 110} {806 + k * k * 0.35:.0f} L{800 + k * 190} 960", stroke=INK, stroke_width=2, stroke_opacity=0.25))
    random = Random(len(quality))
    for start, end, sag, top in ((-60, 560, 200, -10), (560, 1100, 150, -10), (1100, 1680, 210, -10)):
        d.add(path(f"M{start} {top} Q{(start + end) / 2} {top + 2 * sag} {end} {top}", fill="none", stroke=INK, stroke_width=3, stroke_opacity=0.7))
        for i in range(1, 8):
            t = i / 8
            x, y = start + (end - start) * t, top + 4 * sag * t * (1 - t)
            color = random.choice(("#ffd98a", "#ff9a8a", "#8fe0d8", "#ffc0e0"))
            d.add(circle(x, y + 22, 42, fill=d.round((0, color, 0.55), (1, color, 0))), ellipse(x, y + 20, 12, 15, fill=d.round((0, WHITE, 1), (0.5, color, 1), (1, mix(color, RED, 0.3), 1)), stroke=INK, stroke_width=1.4), rect(x - 6, y + 3, 12, 4, 1.5, fill=GOLD), rect(x - 6, y + 33, 12, 4, 1.5, fill=GOLD))
    return d.add(rect(0, 0, w, h, fill=d.round((0.55, INK, 0), (1, INK, 0.55), r=0.75)))


def standing(name):
    """As the picture shows the hero, with the shadow below the feet."""
    *_, pose, scale, _ = CARDS[name]
    d = Drawing(600, 900, 0.74)
    return d.add(ellipse(300, 868, 170, 20, fill=d.round((0, INK, 0.6), (1, INK, 0))), group(posed(d, name, pose), transform=f"translate(300,866) scale({scale})"))


def pictures():
    yield "UIRes/CompositeWindow/altar", altar()
    yield "UIRes/CompositeWindow/circle", circle_alone()
    for quality, (names, *_) in PHOTOS.items():
        yield f"LargeImage/HeroPhotoBackground/photo_{quality}", photo(quality)
        for name in names.split():
            yield f"UIRes/HeroAchive_{quality}/{name}", standing(name)
