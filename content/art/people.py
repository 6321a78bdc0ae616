"""Heroes from the shoulders up, turned a little to the right; the faces of icons, cards, figures and loading pictures.

A head is drawn around (0, 0): the chin at 76, the crown at -86, the shoulders reach down to 170.
"""
from dataclasses import dataclass, field, replace

from style import *

LINE = "#2b1630"


@dataclass
class Hero:
    skin: tuple         # lit, shaded
    hair: tuple         # lit, middle, shaded
    eyes: tuple         # lit, dark
    cloth: tuple        # lit, middle, shaded
    trim: str
    front: str          # what falls over the face
    back: str = ""      # what hangs behind the neck
    shine: str = ""     # a strip of light on the hair
    strands: str = ""
    over: object = None  # things worn on the head
    under: object = None  # things behind the face: ears, horns, a hat's brim
    wear: str = "robe"
    grown: bool = False  # narrower eyes, broader jaw
    brow: str = "calm"
    ground: tuple = ("#8fa4f0", "#31449c")
    extra: dict = field(default_factory=dict)


FACE = "M52 -22 C56 -4 55 12 50 24 C47 42 32 62 17 73 C10 78 1 78 -6 73 C-27 63 -44 46 -50 22 C-56 0 -58 -32 -50 -52 C-30 -86 32 -86 50 -52Z"
GROWN = "M52 -22 C56 -4 56 12 52 28 C50 48 38 64 22 76 C14 81 0 81 -8 77 C-30 68 -46 52 -51 26 C-56 0 -58 -32 -50 -52 C-30 -86 32 -86 50 -52Z"


def line(d, shape, width=2.4, color=LINE, **more):
    return path(shape, fill="none", stroke=color, stroke_width=width, stroke_linecap="round", stroke_linejoin="round", **more)


def eye(d, x, y, w, h, colors, side):
    """The far eye is narrower. `side` is 1 for the eye at the right."""
    lit, dark = colors
    a = w / 2
    shape = f"M{-a} {h * .06} Q{-a * .7} {-h * .5} {a * .1} {-h * .5} Q{a * .95} {-h * .46} {a} {h * .02} Q{a * .72} {h * .5} {a * .02} {h * .5} Q{-a * .72} {h * .5} {-a} {h * .06}Z"
    clip = d.clip(path(shape))
    lid = f"M{-a - 3} {h * .12} Q{-a * .8} {-h * .66} {a * .1} {-h * .66} Q{a * 1.1} {-h * .6} {a + 3} {h * .12} Q{a * .9} {-h * .38} {a * .05} {-h * .42} Q{-a * .7} {-h * .4} {-a - 3} {h * .12}Z"
    wing = f"M{-a * side * -1} {h * -.02} l{5.5 * side} {-5} l{-1.5 * side} 7Z"
    return group(
        group(path(shape, fill=WHITE), ellipse(0, -h * .45, w, h * .3, fill="#9a93c8", opacity=0.55),
              ellipse(1.5, h * .02, w * .34, h * .47, fill=d.down((0, dark, 1), (0.45, dark, 1), (1, lit, 1))), ellipse(1.5, h * .02, w * .34, h * .47, fill="none", stroke=LINE, stroke_width=1.6),
              ellipse(1.5, -h * .02, w * .15, h * .22, fill="#170b22"), ellipse(1.5, h * .3, w * .2, h * .12, fill=lit, opacity=0.8), clip_path=clip),
        ellipse(-w * .1, -h * .2, w * .12, h * .15, fill=WHITE), circle(w * .2, h * .22, w * .055, fill=WHITE, opacity=0.9),
        path(lid, fill=LINE), path(wing, fill=LINE), line(d, f"M{-a * .5} {h * .53} Q0 {h * .6} {a * .55} {h * .5}", 1.3, opacity=0.6), transform=f"translate({x},{y})")


BROWS = dict(calm=("M-34 -14 Q-20 -23 -4 -17 Q-20 -19 -34 -14Z", "M20 -17 Q32 -22 43 -14 Q32 -18 20 -17Z"),
             firm=("M-35 -18 Q-20 -21 -2 -9 L-3 -5 Q-20 -15 -35 -13Z", "M20 -9 Q32 -20 45 -16 L44 -11 Q32 -14 21 -5Z"),
             soft=("M-35 -11 Q-22 -23 -6 -20 Q-21 -19 -35 -11Z", "M22 -20 Q34 -22 44 -11 Q34 -18 22 -20Z"))


def face(d, hero):
    shape = GROWN if hero.grown else FACE
    lit, shade = hero.skin
    clip = d.clip(path(shape))
    h = 23 if hero.grown else 31
    near, far = BROWS[hero.brow]
    parts = [path(shape, fill=d.slope((-40, -60), (40, 70), lit, lit, shade), stroke=LINE, stroke_width=2.4),
             group(group(path(hero.front, fill=shade, stroke=shade, stroke_width=5), transform="translate(3,9)", opacity=0.85), ellipse(-52, 40, 20, 48, fill=shade, opacity=0.55),
                   ellipse(-26, 36, 13, 7, fill="#f2707a", opacity=0.28), ellipse(40, 36, 9, 7, fill="#f2707a", opacity=0.28), clip_path=clip),
             eye(d, -17, 13, 33, h, hero.eyes, -1), eye(d, 31, 13, 25, h, hero.eyes, 1),
             path(near, fill=hero.hair[2], stroke=LINE, stroke_width=1, transform="translate(0,2)" if hero.grown else "translate(0,-4)"), path(far, fill=hero.hair[2], stroke=LINE, stroke_width=1, transform="translate(0,2)" if hero.grown else "translate(0,-4)"),
             path("M14 32 L20 38 L13 40Z", fill=shade), line(d, "M19 37.5 Q17 40 14 39.5", 1.5, opacity=0.7),
             line(d, hero.extra.get("mouth", "M4 54 Q13 60 23 53"), 2.3, "#8a2f3c"), path("M9 61 Q14 63 19 60.5", fill="none", stroke=shade, stroke_width=2)]
    return parts


def hair(d, shape, colors, width=2.4):
    return path(shape, fill=d.slope((-50, -96), (50, 60), *colors), stroke=LINE, stroke_width=width, stroke_linejoin="round")


def shoulders(d, hero):
    lit, middle, dark = hero.cloth
    cloth = d.slope((-80, 80), (70, 180), lit, middle, dark)
    skin, shade = hero.skin
    out = [path("M-27 44 L-28 92 Q-4 124 25 92 L24 56Z", fill=skin, stroke=LINE, stroke_width=2.2), path("M-27 56 Q-8 84 24 74 L24 62 L-27 44Z", fill=shade)]
    trim = dict(fill=d.slope((-60, 80), (60, 150), "#fff6d8", hero.trim, "#a9681f" if hero.trim == GOLD else hero.trim), stroke=LINE, stroke_width=2, stroke_linejoin="round")
    if hero.wear == "plate":
        out += [path("M-30 84 L-66 96 L-76 190 H76 L64 94 L27 82 Q0 116 -30 84Z", fill=cloth, stroke=LINE, stroke_width=2.4), path("M-34 82 Q-4 122 31 80 L36 92 Q0 138 -41 95Z", **trim),
                path("M0 128 L12 146 L0 166 L-12 146Z", fill=d.down("#e3fffb", TEAL, "#186a80"), stroke=LINE, stroke_width=2),
                path("M-44 90 C-80 82 -112 104 -112 150 C-96 138 -70 136 -54 146 C-46 126 -42 108 -44 90Z", fill=cloth, stroke=LINE, stroke_width=2.4), path("M-112 150 C-96 138 -70 136 -54 146 L-52 158 C-72 148 -96 150 -110 164Z", **trim),
                path("M42 88 C74 80 98 102 100 146 C86 136 66 134 52 144 C44 126 41 106 42 88Z", fill=cloth, stroke=LINE, stroke_width=2.4), path("M100 146 C86 136 66 134 52 144 L52 156 C68 146 86 148 100 160Z", **trim),
                line(d, "M-96 112 Q-78 96 -56 98", 3.5, WHITE, opacity=0.55)]
    elif hero.wear == "leather":
        out += [path("M-34 82 L-84 98 Q-104 120 -108 190 H104 Q98 118 78 96 L30 80 L6 128Z", fill=cloth, stroke=LINE, stroke_width=2.4), path("M-38 78 L6 130 L32 76 L46 84 L8 154 L-52 88Z", **trim),
                line(d, "M-70 104 Q-84 130 -86 186 M70 104 Q82 130 84 186", 2, opacity=0.5)]
    elif hero.wear == "cloak":
        out += [path("M-40 70 C-70 84 -108 104 -116 190 H112 C104 104 70 82 38 68 C34 100 -24 108 -40 70Z", fill=cloth, stroke=LINE, stroke_width=2.4), path("M-42 68 C-30 108 32 106 40 66 L48 78 C38 126 -38 128 -52 80Z", **trim),
                circle(0, 118, 10, fill=d.round((0, "#e3fffb", 1), (1, "#1d8a94", 1), cx=.35, cy=.3, r=.8), stroke=LINE, stroke_width=2), line(d, "M-36 130 Q-44 160 -42 190 M36 126 Q46 160 44 190 M-78 114 Q-88 150 -88 190", 2, opacity=0.45)]
    else:
        out += [path("M-30 86 L-62 94 C-90 104 -102 140 -104 190 H100 C98 140 86 102 58 92 L27 84 L2 132Z", fill=cloth, stroke=LINE, stroke_width=2.4), path("M-36 80 L0 146 L33 78 L44 90 L2 176 L-48 92Z", **trim),
                line(d, "M-60 112 Q-72 140 -72 186 M58 112 Q70 140 70 186", 2, opacity=0.45)]
    return out


def ear(d, hero, pointed=False):
    shape = "M-48 2 C-62 -14 -86 -26 -100 -24 C-92 2 -72 28 -48 30Z" if pointed else "M-49 0 C-66 -8 -70 24 -52 32 Q-48 26 -47 18Z"
    far = path("M52 2 C62 -12 78 -22 88 -22 C82 2 68 20 51 26Z", fill=hero.skin[1], stroke=LINE, stroke_width=2.2) if pointed else ""
    return far + path(shape, fill=hero.skin[0], stroke=LINE, stroke_width=2.2) + line(d, "M-54 10 Q-72 -4 -88 -14" if pointed else "M-53 8 Q-62 8 -58 22", 1.8, hero.skin[1])


def gem(d, x, y, s, colors=("#e3fffb", TEAL, "#186a80"), edge=GOLD):
    return path(f"M{x} {y - 11 * s} L{x + 7.5 * s} {y} L{x} {y + 11 * s} L{x - 7.5 * s} {y}Z", fill=d.down(*colors), stroke=edge, stroke_width=2.6 * s) + path(f"M{x} {y - 11 * s} L{x + 2.6 * s} {y} L{x} {y + 11 * s} L{x - 2.6 * s} {y}Z", fill=WHITE, opacity=0.4)


def gilt(d, shape, width=2.2):
    return path(shape, fill=d.down("#fff6d2", GOLD, "#c07a2a"), stroke=LINE, stroke_width=width, stroke_linejoin="round")


HEROES = dict(
    mira=Hero(("#ffe6d1", "#eeb296"), ("#fff0b0", "#f5c052", "#c57a2c"), ("#8fd8ff", "#1f5fc0"), ("#eef3ff", "#9db3ea", "#4a5ea8"), GOLD, wear="plate",
              front="M-62 34 C-78 -34 -58 -100 4 -101 C54 -102 72 -50 60 22 C56 2 56 -20 45 -38 C43 -24 38 -14 28 -7 C32 -22 30 -36 22 -48 C10 -28 -8 -14 -32 -8 C-26 -16 -23 -22 -23 -30 C-42 -12 -50 8 -49 50 C-56 46 -60 42 -62 34Z",
              back="M-34 -88 C-86 -72 -80 0 -82 50 C-84 96 -104 112 -96 150 C-62 152 -30 130 -10 118 L30 116 C60 124 72 120 78 132 C86 90 66 40 62 -10Z",
              shine="M-50 -34 C-40 -62 -20 -76 2 -78 C-16 -66 -34 -50 -42 -24Z", strands="M-8 -92 C-30 -70 -44 -44 -54 -6 M14 -94 C18 -74 14 -58 6 -44 M30 -88 C44 -70 50 -50 52 -28",
              over=lambda d, h: gilt(d, "M-44 -48 Q0 -74 50 -46 L47 -39 Q0 -63 -42 -39Z") + gilt(d, "M2 -64 L8 -84 L14 -64Z M-22 -60 L-20 -76 L-10 -64Z M28 -62 L34 -76 L38 -56Z", 1.8) + gem(d, 8, -58, 0.7, ("#c7e6ff", "#3a7df0", "#1a3a9c")),
              ground=("#a9c4ff", "#2f4db0")),
    toren=Hero(("#f5c9a2", "#c98a64"), ("#b3683c", "#7a3f26", "#43201a"), ("#b5e08a", "#2f6b3a"), ("#d8664e", "#99313a", "#501628"), "#e6c98a", grown=True, brow="firm", wear="plate",
               front="M-58 24 C-70 -10 -74 -48 -52 -72 C-56 -86 -40 -94 -28 -90 C-20 -106 2 -106 14 -98 C30 -108 56 -94 58 -70 C70 -54 64 -16 58 6 C56 -10 54 -24 47 -36 L38 -18 L31 -42 L17 -17 L8 -42 L-7 -18 L-16 -40 C-30 -30 -40 -16 -43 4 L-46 26 L-52 14Z",
               shine="M-52 -44 C-46 -66 -30 -78 -10 -82 C-24 -70 -38 -58 -44 -36Z", strands="M-20 -88 C-36 -70 -44 -50 -48 -20 M8 -96 C2 -80 -4 -66 -10 -52 M36 -90 C40 -76 42 -62 40 -46",
               over=lambda d, h: line(d, "M38 -6 L30 38", 3, "#a3403c") + line(d, "M30 12 L40 15", 2, "#a3403c"), extra=dict(mouth="M4 56 Q14 58 24 53"), ground=("#ffb38a", "#8d2f3a")),
    sylva=Hero(("#fff0dc", "#e6b698"), ("#b9f2b0", "#4fb47c", "#1f6b5c"), ("#ffd98a", "#a8561a"), ("#7fcf8a", "#2f7d5c", "#154a44"), CREAM, brow="soft", wear="leather",
               front="M-58 30 C-74 -30 -60 -100 6 -100 C56 -100 70 -48 58 18 C57 -4 52 -24 42 -40 C28 -36 16 -42 10 -52 C2 -30 -22 -12 -44 -8 C-50 8 -50 24 -50 40Z",
               back="M-40 -84 C-84 -64 -78 10 -76 40 C-74 70 -84 86 -74 108 L66 96 C70 50 66 10 62 -10Z",
               shine="M-52 -30 C-44 -58 -24 -74 0 -78 C-18 -64 -36 -48 -44 -22Z", strands="M8 -96 C-14 -78 -38 -54 -50 -12 M12 -94 C24 -78 38 -62 50 -34",
               under=lambda d, h: ear(d, h, True),
               over=lambda d, h: hair(d, "M-50 24 C-66 34 -64 50 -56 56 C-72 66 -68 82 -58 88 C-72 98 -66 114 -56 118 C-62 128 -54 140 -46 146 C-40 136 -38 126 -42 118 C-32 110 -32 96 -42 88 C-32 78 -34 62 -44 56 C-36 46 -38 30 -50 24Z", h.hair, 2.2)
               + gilt(d, "M-58 118 H-40 V126 H-58Z", 1.8) + path("M30 -72 C44 -96 68 -98 84 -90 C76 -70 54 -60 30 -72Z M26 -76 C24 -100 38 -114 54 -118 C58 -100 48 -82 26 -76Z", fill=d.down("#eaffb8", "#8fd05c", "#3a8a3c"), stroke=LINE, stroke_width=2) + circle(28, -74, 6, fill="#ff8a9c", stroke=LINE, stroke_width=2),
               ground=("#c5f0b0", "#1f6b5c")),
    kael=Hero(("#ecc8ac", "#b58274"), ("#7f8fe0", "#39437f", "#1a1c44"), ("#ecaaff", "#7a2fc0"), ("#7a5fd0", "#3c2c80", "#1c1448"), VIOLET, grown=True, brow="firm", wear="cloak",
              front="M-60 30 L-78 6 L-66 0 L-86 -32 L-66 -32 L-78 -66 L-50 -62 L-50 -92 L-26 -80 L-12 -108 L8 -90 L34 -106 L38 -84 L66 -82 L60 -58 L80 -40 L64 -30 L72 -4 L58 12 C57 -8 54 -22 46 -34 L41 -12 L28 -36 L20 2 L6 -34 L-8 -10 L-18 -34 C-32 -22 -42 -8 -46 12 L-48 36Z",
              shine="M-54 -38 C-46 -60 -30 -72 -8 -78 C-22 -64 -38 -50 -46 -28Z", strands="M-20 -76 C-34 -60 -44 -44 -50 -20 M10 -86 C8 -70 8 -56 6 -36 M34 -82 C40 -68 44 -56 46 -36",
              over=lambda d, h: path("M20 -30 L25 -20 L20 -10 L15 -20Z", fill=VIOLET, stroke="#f0dcff", stroke_width=1.6) + path("M-56 34 L-50 46 L-56 62 L-62 46Z", fill=VIOLET, stroke=GOLD, stroke_width=2),
              extra=dict(mouth="M6 56 Q16 57 24 52"), ground=("#b08af5", "#2a1f66")),
    orin=Hero(("#f8d8bc", "#c99a82"), ("#ffffff", "#dfe6fa", "#94a3d0"), ("#a9d0ff", "#2c57b0"), ("#8f7ae0", "#5140a0", "#281f60"), GOLD, grown=True, brow="soft", wear="robe",
              front="M-58 30 C-66 0 -64 -30 -52 -48 L52 -48 C64 -30 62 0 56 22 C54 4 52 -12 46 -24 C20 -34 -20 -34 -42 -22 C-48 -6 -50 14 -50 36Z",
              back="M-56 -40 C-82 10 -78 60 -70 96 L64 90 C72 50 70 0 56 -40Z",
              over=lambda d, h: hair(d, "M-50 24 C-46 42 -34 46 -22 44 C-10 40 4 42 14 46 C26 42 38 42 46 36 L52 22 C58 60 44 84 34 104 C26 128 18 150 8 166 C-2 150 -8 140 -16 124 C-34 100 -54 66 -50 24Z", ("#ffffff", "#e6ecff", "#a3b1dd"))
              + line(d, "M-30 60 Q-20 100 -4 130 M8 64 Q10 110 8 150 M36 60 Q32 94 20 124", 2, "#8a99c8") + hair(d, "M14 44 C2 38 -14 42 -26 54 C-12 58 4 58 14 52 C24 58 36 56 46 48 C36 40 24 38 14 44Z", ("#ffffff", "#eef2ff", "#b5c0e6"), 2)
              + path("M-92 -36 C-60 -64 56 -66 92 -34 C60 -26 -50 -22 -92 -36Z", fill=d.slope((-60, -60), (60, -20), *h.cloth), stroke=LINE, stroke_width=2.4)
              + path("M-58 -46 C-46 -90 -28 -124 4 -150 C26 -160 54 -146 62 -126 C46 -132 34 -126 36 -112 C50 -92 54 -70 56 -48 C20 -58 -24 -58 -58 -46Z", fill=d.slope((-50, -140), (50, -40), *h.cloth), stroke=LINE, stroke_width=2.4)
              + gilt(d, "M-58 -46 C-20 -60 24 -58 56 -48 L54 -62 C20 -72 -20 -72 -52 -60Z") + path(star_points(4, -92, 13, 5.6), fill=GOLD, stroke=LINE, stroke_width=1.8), ground=("#c9bcff", "#40328c")),
    nessa=Hero(("#ffeadb", "#f0b4a4"), ("#ffc4d4", "#f07a9c", "#b03a6c"), ("#a3ffe6", "#17806f"), ("#ffffff", "#f5c9d8", "#c06a94"), "#7fe0d0", brow="soft", wear="robe",
               front="M-58 28 C-74 -34 -58 -98 4 -98 C54 -98 70 -46 58 16 C56 -4 54 -18 46 -32 C36 -24 26 -26 20 -34 C10 -22 -4 -20 -12 -28 C-24 -14 -38 -8 -46 -6 C-50 10 -50 22 -50 36Z",
               under=lambda d, h: hair(d, "M-84 -104 C-56 -120 -26 -100 -30 -74 C-36 -46 -74 -42 -88 -62 C-96 -76 -96 -96 -84 -104Z M34 -100 C58 -122 90 -106 90 -82 C90 -56 56 -46 40 -64Z", h.hair) + line(d, "M-78 -92 C-60 -100 -46 -88 -48 -72 C-56 -60 -72 -64 -72 -76 M52 -92 C68 -98 78 -86 74 -74", 2.2, h.hair[2]),
               shine="M-50 -34 C-40 -60 -20 -74 2 -76 C-16 -64 -34 -48 -42 -24Z", strands="M-6 -92 C-28 -74 -42 -48 -52 -12 M20 -92 C36 -78 46 -58 50 -34",
               over=lambda d, h: "".join(path("M0 0 C-9 -12 9 -12 0 0Z", fill=WHITE, stroke=LINE, stroke_width=1.6, transform=f"translate(-38,-62) rotate({a}) scale(1.7)") for a in range(0, 360, 72)) + circle(-38, -62, 5.5, fill=GOLD, stroke=LINE, stroke_width=1.6), ground=("#ffd0e0", "#b04a80")),
    brom=Hero(("#f3c09a", "#bf7f5c"), ("#ff9c52", "#c9561f", "#7a2a14"), ("#d9a56a", "#6a3a1a"), ("#a88a6a", "#6b5340", "#3a2a24"), "#e0a24a", grown=True, brow="firm", wear="plate",
              front="M-58 20 C-62 0 -60 -20 -52 -36 L52 -36 C62 -20 60 0 56 14 C54 0 50 -8 46 -16 L-42 -14 C-48 -4 -50 10 -50 26Z",
              over=lambda d, h: hair(d, "M-54 14 C-48 36 -36 44 -20 42 C-8 38 6 40 14 44 C24 40 36 40 46 32 L54 14 C66 50 58 82 44 108 C36 132 24 142 12 160 C2 148 -4 144 -14 148 C-22 136 -26 130 -36 128 C-52 92 -66 58 -54 14Z", h.hair)
              + line(d, "M-36 60 Q-30 96 -20 120 M6 62 Q10 110 10 148 M40 56 Q40 92 30 118", 2.2, h.hair[2]) + hair(d, "M14 42 C0 34 -18 38 -34 56 C-16 60 2 60 14 50 C24 60 40 56 52 46 C40 36 24 36 14 42Z", h.hair, 2)
              + gilt(d, "M-30 92 H-6 V102 H-30Z M22 92 H42 V102 H22Z", 1.8)
              + path("M-64 -18 C-72 -66 -46 -108 4 -108 C54 -108 74 -64 62 -18 C24 -36 -24 -36 -64 -18Z", fill=d.slope((-50, -100), (50, -20), "#f2f6ff", STEEL, "#5b6cae"), stroke=LINE, stroke_width=2.4)
              + gilt(d, "M-66 -16 C-24 -36 24 -36 64 -16 L62 -30 C24 -48 -24 -48 -64 -30Z M-4 -106 H14 L12 -42 L18 -14 L6 -2 L-4 -14 L0 -42Z")
              + path("M-58 -52 C-84 -54 -108 -76 -106 -112 C-92 -98 -72 -90 -48 -82Z M58 -52 C82 -56 104 -78 104 -112 C90 -98 72 -90 50 -82Z", fill=d.down("#fffaf0", "#f0d8b0", "#b58a5c"), stroke=LINE, stroke_width=2.4, stroke_linejoin="round"), ground=("#e6c9a0", "#6b4a34")),
    lyra=Hero(("#fff4ec", "#e2bcc8"), ("#ffffff", "#b9ccff", "#7488d8"), ("#d9c2ff", "#5a3ac0"), ("#b9c9ff", "#6478d0", "#313f90"), WHITE, brow="soft", wear="cloak",
              front="M-62 60 C-80 -30 -62 -102 6 -102 C58 -102 74 -46 62 46 C58 20 58 -10 46 -34 C38 -20 26 -12 12 -12 C20 -24 22 -38 18 -50 C4 -26 -20 -12 -42 -6 C-52 14 -46 44 -50 74 C-56 74 -60 68 -62 60Z",
              back="M-36 -88 C-92 -66 -82 20 -90 70 C-96 110 -110 130 -104 160 L-40 150 L0 120 L50 150 L96 156 C92 110 74 60 66 -10Z",
              shine="M-54 -26 C-46 -56 -26 -74 0 -78 C-18 -64 -36 -46 -44 -18Z", strands="M-2 -96 C-28 -74 -48 -44 -54 10 M22 -94 C44 -76 56 -44 58 0",
              over=lambda d, h: line(d, "M-46 -40 Q4 -54 52 -38", 3.4, GOLD) + gem(d, 14, -42, 0.95), ground=("#e0e8ff", "#4a5cb8")),
    dain=Hero(("#b5805c", "#7a4c3c"), ("#5a5070", "#2c263c", "#14101f"), ("#ffd98a", "#b5701a"), ("#5cd0d0", "#1f7d8a", "#114a5c"), "#ffd27a", grown=True, brow="firm", wear="leather",
              front="M-56 8 C-66 -24 -62 -66 -40 -82 C-34 -98 -10 -104 4 -98 C18 -108 44 -98 48 -80 C64 -66 64 -30 56 -6 C54 -22 50 -34 44 -42 C20 -50 -20 -50 -40 -40 C-46 -26 -50 -10 -50 14Z",
              back="M-56 -50 C-84 -30 -78 30 -88 62 L-72 56 L-70 86 L-56 70 L-46 92 L-30 60Z",
              shine="M-44 -60 C-34 -76 -16 -84 4 -84 C-12 -78 -28 -68 -36 -52Z", strands="M-20 -92 Q-28 -70 -30 -48 M0 -96 Q-4 -72 -4 -50 M20 -94 Q22 -72 22 -50 M38 -84 Q42 -68 42 -48",
              over=lambda d, h: path("M-56 -44 C-20 -56 26 -56 58 -42 L57 -28 C26 -40 -20 -40 -55 -28Z", fill=d.down("#a3fff2", "#3fc7c4", "#1a7288"), stroke=LINE, stroke_width=2.2) + gilt(d, "M4 -56 H24 V-34 H4Z") + gem(d, 14, -45, 0.6, ("#ffd0c0", "#e2504a", "#8d1a2c")) + circle(-54, 38, 6, fill="none", stroke=GOLD, stroke_width=3.4),
              ground=("#8ff0e6", "#17606f")),
    faye=Hero(("#ffe8d0", "#eeb08c"), ("#ffd08a", "#ee8a3c", "#a84a1f"), ("#c9f08a", "#3a7a2c"), ("#fff0d0", "#f0b060", "#b0602a"), "#ff8a6a", brow="soft", wear="leather",
              front="M-62 40 C-78 -30 -60 -100 4 -100 C54 -100 72 -46 60 26 C57 4 54 -16 46 -32 L36 -10 L26 -36 L12 -6 L4 -38 L-12 -8 L-20 -30 C-36 -16 -44 -2 -48 12 C-50 30 -48 44 -50 56 C-56 54 -60 48 -62 40Z",
              back="M-40 -84 C-84 -64 -78 10 -84 40 C-88 66 -96 76 -88 98 L-60 84 L-50 110 L40 104 L56 84 L80 92 C80 60 66 20 62 -10Z",
              under=lambda d, h: hair(d, "M-66 -56 C-92 -88 -92 -128 -78 -146 C-50 -134 -24 -110 -16 -88Z M28 -90 C38 -114 62 -136 84 -140 C94 -118 86 -84 62 -58Z", h.hair) + path("M-62 -70 C-78 -92 -80 -116 -74 -128 C-54 -118 -38 -102 -30 -88Z M42 -88 C50 -106 64 -120 78 -124 C84 -108 78 -86 62 -70Z", fill="#ffe0d0"),
              shine="M-52 -30 C-44 -58 -24 -74 2 -78 C-16 -64 -36 -46 -44 -22Z", strands="M-6 -94 C-30 -74 -46 -46 -52 -6 M24 -92 C42 -74 50 -50 54 -20",
              over=lambda d, h: line(d, "M-40 36 L-24 33 M-38 43 L-24 40 M50 32 L42 33", 1.8, "#c9774a"), extra=dict(mouth="M2 52 Q8 58 13 53 Q18 58 24 51"), ground=("#ffe0a8", "#c0602c")),
    ivo=Hero(("#f5d8c0", "#bf9a94"), ("#9fd0d8", "#4a7f96", "#234658"), ("#ffe08a", "#a8681a"), ("#5d9a8a", "#2f5c5c", "#16323a"), "#e6b35c", grown=True, brow="calm", wear="cloak",
             front="M-56 14 C-64 -30 -54 -88 4 -88 C52 -88 64 -40 55 6 C53 -8 50 -18 44 -28 L34 -6 L26 -30 C16 -12 0 -2 -16 0 C-10 -8 -8 -16 -10 -24 C-26 -10 -40 0 -44 14 L-50 30Z",
             shine="M-44 -40 C-34 -60 -18 -70 0 -72 C-14 -62 -28 -50 -36 -32Z", strands="M-2 -86 C-24 -66 -38 -44 -46 -10 M20 -84 C36 -68 44 -50 48 -28",
             under=lambda d, h: path("M-76 84 C-96 -50 -62 -122 4 -124 C70 -122 90 -50 72 80Z", fill="#12262e"),
             over=lambda d, h: path("M-84 96 C-104 -50 -66 -128 -6 -132 C2 -146 20 -150 32 -142 C24 -138 22 -132 26 -126 C76 -108 92 -40 76 90 C68 96 54 92 46 82 C64 30 70 -78 4 -84 C-62 -80 -66 30 -48 84 C-56 98 -74 104 -84 96Z", fill=d.slope((-70, -120), (60, 80), *h.cloth), stroke=LINE, stroke_width=2.4, stroke_linejoin="round")
             + line(d, "M-48 80 C-64 30 -60 -78 4 -82 C68 -76 62 30 46 78", 4, h.trim) + line(d, "M-70 -40 Q-56 -92 -14 -112 M70 20 Q76 -50 46 -96", 2, "#16323a", opacity=0.6) + line(d, "M-26 26 L-34 36 M-20 30 L-28 40", 1.8, "#e6b35c"), ground=("#c5e0c8", "#2f5c5c")),
    runa=Hero(("#ffe2d4", "#dc9a9c"), ("#b070d8", "#5a2a80", "#2a1248"), ("#ffb08a", "#c01f44"), ("#e0507a", "#8a1f50", "#480f34"), GOLD, brow="firm", wear="robe",
              front="M-62 50 C-80 -30 -62 -102 6 -102 C58 -102 74 -46 62 40 C58 16 58 -12 48 -34 L32 -14 L28 -40 C20 -26 6 -18 -4 -16 C2 -26 2 -38 -2 -46 C-16 -28 -32 -16 -42 -8 C-50 12 -46 40 -50 66 C-56 66 -60 58 -62 50Z",
              back="M-36 -88 C-88 -66 -80 20 -86 64 C-90 104 -102 120 -96 156 L-40 140 L40 136 L90 150 C92 104 72 60 66 -10Z",
              shine="M-54 -26 C-46 -56 -26 -74 0 -78 C-18 -64 -36 -46 -44 -18Z", strands="M-4 -96 C-30 -74 -48 -44 -54 6 M24 -94 C46 -76 56 -44 58 -4",
              over=lambda d, h: path("M-48 -64 C-84 -70 -98 -104 -84 -144 C-70 -116 -44 -104 -20 -90Z M40 -78 C66 -86 84 -108 80 -142 C66 -118 40 -112 16 -98Z", fill=d.slope((-80, -140), (40, -60), "#fff3d8", "#d89a8a", "#6a2a4c"), stroke=LINE, stroke_width=2.4, stroke_linejoin="round")
              + line(d, "M-80 -108 Q-68 -102 -60 -106 M-70 -90 Q-60 -86 -50 -94 M74 -112 Q64 -106 58 -110 M62 -98 Q52 -94 46 -100", 2, "#6a2a4c") + gem(d, 12, -52, 0.7, ("#ffd0c0", "#ee3f5c", "#8d0f34")), ground=("#ff9ab0", "#5a1646")),
    # Whom the heroes meet.
    grik=Hero(("#cfe08a", "#7fa04a"), ("#ff9a5c", "#d8452f", "#7a1a24"), ("#fff08a", "#b5701a"), ("#b58a5c", "#7a5438", "#40281f"), "#e6c98a", grown=True, brow="firm", wear="leather",
              front="M-30 -66 L-36 -100 L-20 -92 L-14 -122 L2 -100 L20 -124 L24 -96 L44 -104 L38 -70 Q4 -84 -30 -66Z", under=lambda d, h: ear(d, h, True),
              over=lambda d, h: path("M8 56 L11 46 L15 56Z M20 55 L23 46 L26 54Z", fill=CREAM, stroke=LINE, stroke_width=1.6, stroke_linejoin="round") + path("M10 24 Q30 20 30 36 Q24 46 8 40Z", fill=h.skin[0]) + path("M14 23.5 Q30 21 30 36 Q25 45 12 41.5", fill="none", stroke=LINE, stroke_width=2, stroke_linecap="round") + circle(-94, -6, 7, fill="none", stroke=GOLD, stroke_width=3.2),
              extra=dict(mouth="M0 56 Q14 62 30 54"), ground=("#d8e08a", "#5a6a2c")),
    morn=Hero(("#c9d8e0", "#7f94ac"), ("#f0f4ff", "#a8b4d0", "#56608a"), ("#c9fff8", "#1f9a9a"), ("#8a8ab0", "#4a4870", "#22203c"), "#b08ac0", grown=True, brow="firm", wear="plate",
              front="M-56 20 C-62 0 -60 -24 -52 -40 L52 -40 C62 -24 60 0 56 16 C54 -4 50 -14 46 -22 L-42 -20 C-48 -8 -50 6 -50 30Z", back="M-54 -40 C-82 10 -84 60 -92 110 L-70 96 L-54 124 L-30 90 L40 90 L62 118 L70 60 C72 20 66 0 56 -40Z",
              over=lambda d, h: path("M-62 -14 C-72 -66 -44 -104 4 -106 C54 -104 74 -62 60 -14 L48 -24 L42 4 L32 -22 L22 -26 L10 -4 L-2 -26 L-30 -24 L-42 6 L-48 -22Z", fill=d.slope((-50, -100), (50, -20), "#a0a0c8", "#54527c", "#2a2848"), stroke=LINE, stroke_width=2.4, stroke_linejoin="round")
              + path("M-54 -66 C-84 -76 -98 -110 -88 -148 C-74 -118 -52 -106 -30 -96Z M50 -70 C76 -80 92 -110 84 -146 C70 -120 48 -108 26 -98Z", fill=d.down("#e0d8e8", "#9a84a8", "#4a3458"), stroke=LINE, stroke_width=2.4, stroke_linejoin="round") + gem(d, 10, -62, 0.9, ("#e6fffb", "#5fd8d0", "#1d5a7c"), "#b08ac0"),
              extra=dict(mouth="M4 57 Q14 55 24 55"), ground=("#9ab0c8", "#2f2c54")),
    vesh=Hero(("#c8b8d8", "#86709c"), ("#8a7aa0", "#4a3c60", "#221a34"), ("#e0ff9a", "#5a9a1c"), ("#7a6a94", "#42365c", "#1c1630"), "#a8c85c", grown=True, brow="firm", wear="cloak",
              front="M-56 14 C-64 -30 -54 -88 4 -88 C52 -88 64 -40 55 6 C53 -8 50 -18 44 -28 L36 -2 L28 -30 L14 4 L4 -30 L-12 0 L-20 -28 C-34 -14 -42 0 -44 14 L-50 30Z", under=lambda d, h: path("M-76 84 C-96 -50 -62 -122 4 -124 C70 -122 90 -50 72 80Z", fill="#130e20"),
              over=lambda d, h: path("M-84 96 C-104 -50 -70 -124 -14 -138 L8 -168 L26 -134 C78 -114 92 -40 76 90 C68 96 54 92 46 82 C64 30 70 -78 4 -84 C-62 -80 -66 30 -48 84 C-56 98 -74 104 -84 96Z", fill=d.slope((-70, -120), (60, 80), *h.cloth), stroke=LINE, stroke_width=2.4, stroke_linejoin="round") + line(d, "M-48 80 C-64 30 -60 -78 4 -82 C68 -76 62 30 46 78", 4, h.trim)
              + line(d, "M-26 34 L-22 52 M38 32 L35 48", 3.4, "#9ae04c"), extra=dict(mouth="M6 57 Q16 53 25 55"), ground=("#a8c07a", "#332a4c")),
)


def blossom(x, y, s, colors=("#ffffff", "#e6d8ff")):
    petals = "".join(path("M0 0 C-9 -12 9 -12 0 0Z", fill=colors[i % 2], stroke=LINE, stroke_width=1.6, transform=f"rotate({i * 72}) scale(1.5)") for i in range(5))
    return group(petals, circle(0, 0, 5, fill=GOLD, stroke=LINE, stroke_width=1.5), transform=f"translate({x},{y}) scale({s})")


def little_lantern(d, x, y, s=1.0, color="#ffc85a"):
    """Of paper, and lit."""
    return group(circle(0, 0, 21, fill=d.round((0, color, 0.6), (1, color, 0))), ellipse(0, 0, 7.5, 9.5, fill=d.round((0, "#ffffff", 1), (0.55, color, 1), (1, "#d8683c", 1)), stroke=LINE, stroke_width=1.5), rect(-4, -11.5, 8, 3, 1, fill=GOLD, stroke=LINE, stroke_width=1), rect(-4, 8.5, 8, 3, 1, fill=GOLD, stroke=LINE, stroke_width=1),
                 transform=f"translate({x},{y}) scale({s})")


# What heroes wear instead of their own clothes: the hero's name and the number of the costume.
COSTUMES = dict(
    mira_2=replace(HEROES["mira"], cloth=("#fffaf0", "#f2d8a4", "#a8743c"), trim="#ffd76a", ground=("#ffc4b0", "#8d2448"),
                   over=lambda d, h: HEROES["mira"].over(d, h) + blossom(-48, -34, 0.9, ("#ffd0c8", "#e0506c")) + blossom(-56, -14, 0.7, ("#fff0e6", "#ffb4a0"))),
    sylva_1=replace(HEROES["sylva"], cloth=("#ffffff", "#d6f0bc", "#6fae74"), trim="#ffd0e0", hair=("#e0ffd0", "#84d494", "#2f8064"), ground=("#ffe0ec", "#4f8f5c"),
                    over=lambda d, h: hair(d, "M-50 24 C-66 34 -64 50 -56 56 C-72 66 -68 82 -58 88 C-72 98 -66 114 -56 118 C-62 128 -54 140 -46 146 C-40 136 -38 126 -42 118 C-32 110 -32 96 -42 88 C-32 78 -34 62 -44 56 C-36 46 -38 30 -50 24Z", h.hair, 2.2)
                    + gilt(d, "M-58 118 H-40 V126 H-58Z", 1.8) + line(d, "M-52 -38 Q0 -76 52 -42", 4.5, "#4f9a6c") + blossom(-44, -48, 0.8) + blossom(-22, -62, 1.0, ("#ffe3f0", "#ffb4d2")) + blossom(4, -68, 1.15) + blossom(30, -61, 1.0, ("#ffe3f0", "#ffb4d2")) + blossom(50, -46, 0.75) + blossom(-54, 74, 0.6, ("#ffe3f0", "#ffb4d2"))),
    sylva_2=replace(HEROES["sylva"], cloth=("#5c78e0", "#2c3c98", "#141c58"), trim="#ffd76a", ground=("#3a4cb0", "#10163c"),
                    over=lambda d, h: line(d, "M-54 -36 Q0 -74 54 -40", 5, "#ffe9a6") + path(star_points(2, -60, 15, 5, 4), fill="#fff6c8", stroke=LINE, stroke_width=1.6) + little_lantern(d, -52, -14, 1.1) + little_lantern(d, 56, -16, 1.1, "#ff9a8a")
                    + line(d, "M-52 -36 V-24 M56 -38 V-26", 2, "#c98a44")),
    vesh_1=replace(HEROES["vesh"], extra=dict(nobody=True)),
    lyra_1=replace(HEROES["lyra"], cloth=("#ffffff", "#c4e4f4", "#5f92c4"), trim="#ffe6a0", hair=("#ffffff", "#bfeaf4", "#5a9cc8"), ground=("#d0fff6", "#1f4c9c"),
                   over=lambda d, h: line(d, "M-48 -38 Q4 -58 54 -36", 4.6, "#c98a2c") + line(d, "M-48 -39 Q4 -59 54 -37", 2.6, "#ffe6a0") + path("M-14 -86 A24 24 0 1 0 28 -86 A27 27 0 0 1 -14 -86Z", fill=d.down(WHITE, "#ffe9a6", "#e0a840"), stroke=LINE, stroke_width=2, stroke_linejoin="round")
                   + path(star_points(7, -82, 10, 3, 4), fill=WHITE, stroke=LINE, stroke_width=1.3) + gem(d, -26, -49, 0.5, ("#e6fffb", TEAL, "#186a80")) + gem(d, 7, -53, 0.75, ("#e6fffb", TEAL, "#186a80")) + gem(d, 38, -48, 0.5, ("#e6fffb", TEAL, "#186a80"))))


def nobody(d):
    """Where a head should be: cold fire, and two eyes in it."""
    flame = "M-34 92 C-62 40 -50 8 -34 -24 C-34 -4 -24 4 -18 -8 C-16 -44 -4 -70 16 -98 C12 -66 30 -54 34 -26 C44 -32 46 -44 44 -58 C64 -24 64 44 34 90 C14 104 -14 104 -34 92Z"
    return (circle(4, 20, 92, fill=d.round((0, "#c9ff8a", 0.55), (1, "#5fae2c", 0))) + path(flame, fill=d.slope((0, -90), (0, 96), "#e9ffc0", "#8fe04c", "#2a4a2c"), stroke="#1d3320", stroke_width=2.4, stroke_linejoin="round", opacity=0.92)
            + path("M-16 84 C-34 40 -22 14 -8 0 C-4 14 4 14 8 -14 C28 8 36 44 18 82Z", fill="#14241c", opacity=0.75) + path("M-16 30 Q-4 24 2 34 Q-8 40 -16 30Z M30 30 Q20 24 13 34 Q22 40 30 30Z", fill=WHITE, stroke="#c9ff8a", stroke_width=3))


# Stands for any player, so he has nobody's face on an icon.
TRAVELLER = Hero(("#f7d4b4", "#c9957a"), ("#8a6450", "#5a3d38", "#33232c"), ("#b5dcff", "#35588f"), ("#8fb8e8", "#456aa8", "#22335f"), GOLD, brow="soft", wear="cloak",
                 front="M-54 14 C-62 -30 -54 -86 4 -86 C52 -86 62 -40 54 4 C52 -10 48 -22 42 -32 C30 -24 18 -26 10 -38 C-2 -22 -22 -14 -42 -12 C-48 0 -48 12 -50 26Z",
                 under=lambda d, h: path("M-76 84 C-96 -50 -62 -122 4 -124 C70 -122 90 -50 72 80Z", fill="#1b2748"),
                 over=lambda d, h: path("M-84 96 C-104 -50 -70 -124 -14 -132 L6 -146 L26 -130 C78 -114 92 -40 76 90 C68 96 54 92 46 82 C64 30 70 -78 4 -84 C-62 -80 -66 30 -48 84 C-56 98 -74 104 -84 96Z", fill=d.slope((-70, -120), (60, 80), *h.cloth), stroke=LINE, stroke_width=2.4, stroke_linejoin="round")
                 + line(d, "M-48 80 C-64 30 -60 -78 4 -82 C68 -76 62 30 46 78", 4, h.trim))


def hero_of(name):
    return TRAVELLER if name == "traveller" else HEROES.get(name) or COSTUMES[name]


def head(d, name, bust=True, layer=None):
    """The hero's head, and the shoulders below it. A figure takes it in two layers: "back" is what hangs behind the neck."""
    hero = hero_of(name)
    if hero.extra.get("nobody"):
        return group(*(shoulders(d, hero) if bust else []), *([nobody(d)] if layer != "back" else []))
    back = [hair(d, hero.back, hero.hair[1:] + (hero.hair[2],))] if hero.back else []
    if layer == "back":
        return group(*back)
    parts = [] if layer == "front" else back
    if hero.under:
        parts.append(hero.under(d, hero))
    if bust:
        parts += shoulders(d, hero)
    if not hero.under or name == "nessa":
        parts.append(ear(d, hero))
    parts += face(d, hero)
    parts.append(hair(d, hero.front, hero.hair))
    if hero.strands:
        parts.append(line(d, hero.strands, 1.8, hero.hair[2], opacity=0.75))
    if hero.shine:
        parts.append(path(hero.shine, fill=WHITE, opacity=0.5))
    if hero.over:
        parts.append(hero.over(d, hero))
    return group(*parts)


def placed(shape, x, y, scale, mirrored=False):
    return group(shape, transform=f"translate({x},{y}) scale({-scale if mirrored else scale},{scale})")


def portrait(name):
    d = Drawing(88, 88)
    light, dark = hero_of(name).ground
    clip = d.clip(rect(0, 0, 88, 88, 9))
    tall = name in ("orin", "faye", "runa", "brom", "nessa", "morn", "grik")
    d.add(group(rect(0, 0, 88, 88, fill=d.round((0, light, 1), (1, dark, 1), cx=0.4, cy=0.3, r=0.8)),
                path("M0 60 L70 0 H88 V6 L0 82Z", fill=WHITE, opacity=0.1), placed(head(d, name), 43, 52 if tall else 47, 0.40 if tall else 0.44), clip_path=clip))
    return d


def pictures():
    for name in HEROES:
        yield f"head_{name}", portrait(name)
