"""What belongs to collecting heroes: the circles that call them, the altar on which they combine, and the pictures of all who are alike."""
import json
from math import cos, radians, sin
from pathlib import Path
from random import Random

from cards import CARDS, CASTING, READY, circle_of_magic, posed
from figures import Part, cut, whole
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
    d = Drawing(820, 900, 0.74)
    return d.add(ellipse(410, 868, 170, 20, fill=d.round((0, INK, 0.6), (1, INK, 0))), group(posed(d, name, pose), transform=f"translate(410,866) scale({scale})"))


# Who may come from each circle: in the middle, at the left, at the right, and the circle's colours.
POOLS = {1: ("lyra", "runa", "faye", VIOLET, "#f0dcff"), 2: ("lyra", "sylva", "nessa", GOLD, "#fff3d2"), 3: ("faye", "ivo", "brom", "#ff8a4c", "#ffe3b0"), 4: ("runa", "lyra", "dain", "#ff5c7a", "#ffd0d8")}
MAGES = "lyra runa nessa orin kael"


def guests(middle, left, right):
    d = Drawing(820, 460)
    return d.add(*[group(whole(d, name, CASTING if name in MAGES else READY), transform=f"translate({x},{y}) scale({size})") for name, x, y, size in ((left, 186, 420, 1.15), (right, 640, 420, 1.15), (middle, 420, 446, 1.42))])


def name_plate(name):
    """A guest's name, for below the feet."""
    d = Drawing(150, 40)
    edge = d.slope((0, 0), (150, 40), "#fff0bd", "#eebd5a", "#a9681f")
    shape = "M16 5 H134 L146 20 L134 35 H16 L4 20Z"
    written = f'<text x="75" y="28" text-anchor="middle" font-family="Noto Sans CJK SC" font-weight="700" font-size="22" fill="{{}}" {{}}>{name}</text>'
    return d.add(path(shape, fill="#40250c", stroke="#40250c", stroke_width=5, stroke_linejoin="round"), path(shape, fill=d.down("#3f4ca8", "#1a2258"), stroke=edge, stroke_width=2.6, stroke_linejoin="round"),
                 *[path(star_points(x, 20, 6, 1.8, 4), fill=TEAL) for x in (15, 135)], written.format(INK, f'stroke="{INK}" stroke-width="4" stroke-linejoin="round"'), written.format("#ffe9a6", ""))


def more_often(times):
    """A seal that says how much more often somebody comes."""
    d = Drawing(104, 104)
    points = [(52 + r * cos(radians(i * 15)), 52 + r * sin(radians(i * 15))) for i, r in enumerate([49, 43] * 12)]
    rim = "M" + " L".join(f"{x:.1f} {y:.1f}" for x, y in points) + "Z"
    written = f'<text x="52" y="84" text-anchor="middle" font-family="Noto Sans CJK SC" font-weight="700" font-size="32" fill="{{}}" {{}}>×{times}</text>'
    return d.add(path(rim, fill="#40250c", stroke="#40250c", stroke_width=5, stroke_linejoin="round"), path(rim, fill=d.down("#ff9a8a", "#d8354c", "#7a1030"), stroke=d.slope((0, 0), (104, 104), "#fff0bd", "#eebd5a", "#a9681f"), stroke_width=3, stroke_linejoin="round"),
                 circle(52, 52, 37, fill="none", stroke=CREAM, stroke_opacity=0.5, stroke_width=1.4), path("M52 14 L72 36 H61 V52 H43 V36 H32Z", fill=d.down(WHITE, "#ffe08a"), stroke="#40250c", stroke_width=3, stroke_linejoin="round"),
                 written.format("#40250c", 'stroke="#40250c" stroke-width="6" stroke-linejoin="round"'), written.format(WHITE, ""))


def calling(color, light):
    """The circle behind the guests: it opens, and then turns."""
    def lights(d):
        return group(*[path(star_points(226 * cos(radians(i * 30)), 226 * sin(radians(i * 30)), 13 if i % 3 else 20, 3.4 if i % 3 else 5, 4), fill=light if i % 2 else color) for i in range(12)])

    return [Part("glow", "hip", (0, 0), 10, (-250, -250, 250, 250), lambda d: circle(0, 0, 248, fill=d.round((0, light, 0.75), (0.45, color, 0.4), (1, color, 0)))),
            Part("ring", "hip", (0, 0), 20, (-204, -204, 204, 204), lambda d: circle_of_magic(d, 0, 0, 198, color, light)), Part("lights", "hip", (0, 0), 30, (-250, -250, 250, 250), lights)]


CALLS = dict(a=dict(glow=dict(scale=[[0, 0.3, 0.3], [0.5, 1.15, 1.15], [0.8, 1, 1]]), ring=dict(scale=[[0, 0, 0], [0.4, 1.08, 1.08], [0.8, 1, 1]], turn=[[0, -120], [0.8, 0]]), lights=dict(scale=[[0, 0, 0], [0.2, 0, 0], [0.8, 1, 1]], turn=[[0, 90], [0.8, 0]])),
             b=dict(glow=dict(scale=[[0, 1, 1], [5, 1.06, 1.06], [10, 1, 1], [15, 1.06, 1.06], [20, 1, 1], [25, 1.06, 1.06], [30, 1, 1]]), ring=dict(turn=[[0, 0], [30, 180]]), lights=dict(turn=[[0, 0], [30, -60]])))


def bar():
    """A strip for words, which two gems draw open."""
    def gem(d):
        return path("M0 -24 L16 0 L0 24 L-16 0Z", fill="#40250c", stroke="#40250c", stroke_width=4) + path("M0 -22 L14 0 L0 22 L-14 0Z", fill=d.down("#e3fffb", TEAL, "#186a80"), stroke=GOLD, stroke_width=2.6) + path("M0 -15 L7 0 L0 0Z", fill=WHITE, opacity=0.7)

    def band(d):
        gold = d.slope((-300, 0), (300, 0), (0, GOLD, 0.2), (0.5, "#fff0bd", 1), (1, GOLD, 0.2))
        return rect(-300, -20, 600, 40, 20, fill=d.slope((-300, 0), (300, 0), (0, INK, 0.5), (0.5, INK, 0.78), (1, INK, 0.5))) + rect(-292, -21, 584, 2, 1, fill=gold) + rect(-292, 19, 584, 2, 1, fill=gold)

    return [Part("band", "hip", (0, 0), 10, (-302, -24, 302, 24), band), *[Part(side, "hip", (x, 0), 20, (x - 22, -30, x + 22, 30), lambda d, x=x: group(gem(d), transform=f"translate({x},0)")) for side, x in (("left", -300), ("right", 300))]]


OPENS = dict(a=dict(band=dict(scale=[[0, 0.04, 0.6], [0.4, 1, 1]]), left=dict(move=[[0, 286, 0], [0.4, 0, 0]]), right=dict(move=[[0, -286, 0], [0.4, 0, 0]])),
             b={side: dict(scale=[[0, 1, 1], [0.5, 1.16, 1.16], [1, 1, 1], [4, 1, 1]]) for side in ("left", "right")})
CALLING = dict(UIGachaBar=(bar(), OPENS), **{f"UIGachaPool{number}": (calling(color, light), CALLS) for number, (*_, color, light) in POOLS.items()})


def pictures():
    for number, (middle, left, right, *_) in POOLS.items():
        yield f"UIRes/GachaPool/pool_{number}", guests(middle, left, right)
    languages = {"": {}} | {f"Subdir_{country}/": json.loads((Path(__file__).parents[1] / f"tables/words/{language}.json").read_text()) for country, language in (("KR", "korean"), ("TW", "chinese"))}
    for name in sorted({name for row in POOLS.values() for name in row[:3]}):
        for folder, words in languages.items():
            yield f"UIRes/{folder}GachaPool/name_{name}", name_plate(words.get(name.capitalize(), name.capitalize()))
    for times in (3, 4):
        yield f"UIRes/GachaPool/more_{times}", more_often(times)
    for name, (parts, moves) in CALLING.items():
        yield from cut(name, parts, (0, 0))
        yield f"Spine/{name}/BattleUISpine/skeleton_SkeletonData.json", json.dumps(dict(parts=f"Spine/{name}", scale=0.01, mix=0, animations=moves)) + "\n"
    yield "UIRes/CompositeWindow/altar", altar()
    yield "UIRes/CompositeWindow/circle", circle_alone()
    for quality, (names, *_) in PHOTOS.items():
        yield f"LargeImage/HeroPhotoBackground/photo_{quality}", photo(quality)
        for name in names.split():
            yield f"UIRes/HeroAchive_{quality}/{name}", standing(name)
