"""What stands in the city and is more than a picture: the boats of the floating market, one for each trade, the banners of the large houses, and the boards with their names."""
import json

import icons
from common import GILT
from figures import Part, cut
from people import LINE, line
from scenery import mix
from style import *

BOARD = ("#4a68c8", "#27337a", "#182258")


def drawn(d, draw, x, y, size):
    """An icon of the common package as a part of a larger thing."""
    holder = icons.icon(draw)
    d.include(holder, transform=f"translate({x - size / 2},{y - size / 2}) scale({size / 48})")
    return d.body.pop()


def hull(d, cloth):
    """A flat boat seen from the side; the water's line is at 0."""
    wood = d.slope((0, -26), (0, 10), "#d8a070", "#8a5440", "#4a2a34")
    return (ellipse(0, 8, 58, 7, fill="#0c1a4c", opacity=0.4) + path("M-58 -24 Q0 -12 58 -24 Q54 4 36 8 H-36 Q-54 4 -58 -24Z", fill=wood, stroke=LINE, stroke_width=2.4, stroke_linejoin="round") + line(d, "M-52 -12 Q0 0 52 -12 M-46 -2 Q0 8 46 -2", 1.6, "#5a3434")
            + path("M-58 -24 Q0 -12 58 -24 L56 -18 Q0 -6 -56 -18Z", fill=cloth, stroke=LINE, stroke_width=1.6))


def roof(d, light, dark):
    """Two posts and a striped awning."""
    posts = "".join(path(f"M{x} -18 V-74 h5 V-18Z", fill="#b98560", stroke=LINE, stroke_width=1.4) for x in (-42, 37))
    stripes = ""
    for i in range(6):
        x = -48 + i * 16
        stripes += path(f"M{x * 0.82:.1f} -92 H{(x + 16) * 0.82:.1f} L{x + 16} -70 Q{x + 8} -60 {x} -70Z", fill=(light, CREAM)[i % 2], stroke=LINE, stroke_width=1.5, stroke_linejoin="round")
    return posts + stripes + path("M-39 -92 H39 L41 -88 H-41Z", fill=dark, stroke=LINE, stroke_width=1.4)


def boat(draw, light, dark):
    return [Part("hull", "hip", (0, 0), 10, (-62, -30, 62, 18), lambda d: hull(d, light)), Part("ware", "hull", (0, -24), 20, (-30, -72, 30, -10), lambda d: drawn(d, draw, 0, -42, 50)), Part("roof", "hull", (0, -20), 15, (-52, -96, 52, -16), lambda d: roof(d, light, dark))]


# Each rocks in its own time.
def rocking(seconds):
    half = seconds / 2
    return dict(a=dict(hull=dict(move=[[0, 0, 0], [half, 0, 3], [seconds, 0, 0]], turn=[[0, -1.2], [half, 1.2], [seconds, -1.2]])))


def banner(colors, mark):
    light, dark = colors

    def cloth(d):
        return (path("M-17 0 H17 V50 L0 40 L-17 50Z", fill=d.down(light, dark), stroke=LINE, stroke_width=2, stroke_linejoin="round") + path("M-13 3 H13 V42 L0 34 L-13 42Z", fill="none", stroke=GOLD, stroke_width=1.4) + path(mark, fill=CREAM, stroke=LINE, stroke_width=0.8))
    pole = lambda d: path("M-30 -3 H30 V2 H-30Z", fill=d.down(*GILT), stroke=LINE, stroke_width=1.6) + circle(-30, 0, 4, fill=GOLD, stroke=LINE, stroke_width=1.4) + circle(30, 0, 4, fill=GOLD, stroke=LINE, stroke_width=1.4)
    return [Part("pole", "hip", (0, -56), 10, (-36, -62, 36, -50), lambda d: group(pole(d), transform="translate(0,-56)")), Part("cloth", "pole", (0, -56), 9, (-20, -58, 20, -2), lambda d: group(cloth(d), transform="translate(0,-56)"))]


WAVING = dict(a=dict(cloth=dict(turn=[[0, -4], [1.4, 4], [2.8, -4]], scale=[[0, 1, 1], [1.4, 0.94, 1], [2.8, 1, 1]])))


def board(wide, high):
    def draw(d):
        w, h = wide / 2, high / 2
        return rect(-w, -h + 3, wide, high, 12, fill=INK, opacity=0.4) + rect(-w, -h, wide, high, 12, fill=d.down(*BOARD), stroke="#0e1540", stroke_width=2) + rect(-w + 3, -h + 3, wide - 6, high - 6, 9, fill="none", stroke=GOLD, stroke_opacity=0.75, stroke_width=1.6)
    return [Part("board", "hip", (0, 0), 10, (-wide / 2 - 4, -high / 2 - 4, wide / 2 + 4, high / 2 + 8), draw)]


# A board turns into view, and then hangs still.
NAMED = dict(a=dict(board=dict(scale=[[0, 1, 0], [0.2, 1, 1.14], [0.35, 1, 1]])), b=dict(board=dict(scale=[[0, 1, 1]])))


def balloon(d):
    """For the days of the carnival."""
    shape = "M0 -150 C62 -150 70 -84 34 -48 H-34 C-70 -84 -62 -150 0 -150Z"
    stripes = "".join(path(p, fill=c) for p, c in (("M0 -150 C-30 -146 -38 -90 -18 -48 H-34 C-70 -84 -62 -150 0 -150Z", "#e0587a"), ("M0 -150 C-30 -146 -38 -90 -18 -48 H0Z", "#ffd45c"), ("M0 -150 C30 -146 38 -90 18 -48 H0Z", "#3fc7c4"), ("M0 -150 C30 -146 38 -90 18 -48 H34 C70 -84 62 -150 0 -150Z", "#9b6cf0")))
    return (stripes + path(shape, fill=d.round((0, WHITE, 0.45), (0.5, WHITE, 0), (1, INK, 0.25), cx=0.32, cy=0.26, r=0.9), stroke=LINE, stroke_width=2.4) + line(d, "M-30 -48 L-16 -22 M30 -48 L16 -22", 1.8, "#5a3a2c")
            + path("M-20 -24 H20 L15 0 H-15Z", fill=d.down("#d8a070", "#7a4634"), stroke=LINE, stroke_width=2) + line(d, "M-18 -16 H18 M-17 -8 H17", 1.4, "#5a3434"))


def lamp(d, color):
    return (circle(0, 14, 26, fill=d.round((0, color, 0.5), (1, color, 0))) + path("M-8 0 H8 L13 10 Q14 22 8 28 H-8 Q-14 22 -13 10Z", fill=d.round((0, "#fff6d2", 1), (0.5, color, 1), (1, mix(color, INK, 0.4), 1), r=0.7), stroke=LINE, stroke_width=1.8) + rect(-7, -4, 14, 5, 2, fill="#8a4a24", stroke=LINE, stroke_width=1.2) + rect(-6, 28, 12, 4, 2, fill="#8a4a24", stroke=LINE, stroke_width=1.2) + line(d, "M0 32 V44", 1.6, GOLD))


LANTERNS = [Part(f"lamp{i}", "hip", (x, y), 10, (x - 27, y - 14, x + 27, y + 46), lambda d, x=x, y=y, c=c: group(lamp(d, c), transform=f"translate({x},{y})")) for i, (x, y, c) in enumerate(((0, 60, "#ff9a3c"), (170, 10, "#ffd45c"), (530, -80, "#ff7a5c"), (960, 40, "#ffb04a")))]
DRIFTING = dict(a={f"lamp{i}": dict(move=[[0, 0, 0], [4 + i % 2, 5, -16 + 4 * i], [8, 0, 0]]) for i in range(4)})

HERO, LEADER, BEAST, FORGE = icons.hero, icons.medal, icons.egg, icons.forge
BOATS = dict(FriendButton=(icons.friends, "#6fce7a", "#2c7a50"), MailButton=(icons.mail, "#ff9a8a", "#a8404c"), NewsButton=(icons.speaker, "#ffc05c", "#b06a24"), HeroButton=(HERO, "#7fa8ff", "#2f4db0"), LeaderButton=(LEADER, "#f08fa6", "#a03c68"), GodBeastButton=(BEAST, "#5fd8c8", "#1c7a84"),
             CompositeButton=(FORGE, "#ffab6c", "#a8502c"), MissionButton=(icons.quest, "#f4d864", "#a87a24"), ShopButton=(icons.shop, "#e8605c", "#8a2434"), LuckyButton=(icons.summon, "#b08cff", "#5a34a8"))
BANNERS = dict(StoryButton=(("#f08fa6", "#a03c68"), star_points(0, 20, 10, 4)), GamePlayButton=(("#7fa8ff", "#2f4db0"), star_points(0, 20, 11, 4, 8)), GamePlayButton2=(("#f4c964", "#b06a24"), star_points(0, 20, 10, 4, 4)), PVPButton=(("#ff8a70", "#a82c34"), "M-9 10 L9 28 M9 10 L-9 28 M-10 9 h5 l15 16 -3 4 -17 -16Z M10 9 h-5 l-15 16 3 4 17 -16Z"),
               PreRoomButton=(("#6fce7a", "#24704c"), star_points(0, 20, 9, 5, 6)))


def figure(name, parts, moves):
    yield from cut(name, parts, (0, 0))
    yield from known(name, name, moves)


def known(name, parts, moves):
    yield f"Spine/{name}/BattleUISpine/skeleton_SkeletonData.json", json.dumps(dict(parts=f"Spine/{parts}", scale=0.01, mix=0, animations=moves)) + "\n"


def pictures():
    for number, (name, (draw, light, dark)) in enumerate(BOATS.items()):
        yield from figure(f"MainCity{name}", boat(draw, light, dark), rocking(3.4 + number * 7 % 5 * 0.3))
    for name, (colors, mark) in BANNERS.items():
        yield from figure(f"MainCity{name}", banner(colors, mark), WAVING)
    yield from figure("MainCityCarnivalButton", [Part("balloon", "hip", (0, -150), 10, (-68, -154, 68, 4), balloon)], dict(a=dict(balloon=dict(move=[[0, 0, 0], [3, 0, 9], [6, 0, 0]]))))
    yield from figure("MainCityCarnival2", LANTERNS, DRIFTING)
    yield from cut("MainCityBoard", board(114, 34), (0, 0))
    yield from cut("MainCityWideBoard", board(168, 46), (0, 0))
    for name in (*BOATS, *BANNERS, "CarnivalButton"):
        yield from known(f"MainCity{name}_title", "MainCityWideBoard" if name in BANNERS or name == "CarnivalButton" else "MainCityBoard", NAMED)
