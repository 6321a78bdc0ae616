"""Heroes: heads for icons, whole cards, and the parts of the figures that move."""
from style import *

# name: skin, hair, hair style, eyes, cloth, trim, prop
HEROES = dict(
    mira=("#ffdcbf", "#f2b650", "long", "#2f7fd1", "#3458b8", GOLD, "crown"),
    toren=("#e8b48c", "#5a3320", "short", "#4c8a3a", "#8a3030", "#e6c98a", "scar"),
    sylva=("#f6dcc9", "#58b88a", "braid", "#b5651a", "#2f7d5c", CREAM, "leaf"),
    kael=("#d3a988", "#2c3350", "wild", "#c24be0", "#2f2a5e", VIOLET, "mark"),
    orin=("#f1cfb0", "#e9edf8", "beard", "#3f62c9", "#5a4a9c", GOLD, "hat"),
    nessa=("#ffe2cf", "#e0607a", "buns", "#2c9a8a", "#b5427a", "#ffd3e0", "flower"),
    brom=("#dba37a", "#b5521f", "beard", "#5d3716", "#5d4a37", "#d98a2b", "helm"),
    lyra=("#fbe6d6", "#9fb8ff", "long", "#7a5cf0", "#5468bd", WHITE, "gem"),
    dain=("#8e5f41", "#1d1a26", "short", "#e3a02d", "#1f6f7a", "#8ff0e6", "band"),
    faye=("#ffe0c8", "#c9794b", "braid", "#2c9a5a", "#d98a2b", CREAM, "ears"),
    ivo=("#e6c0a2", "#7d8aa8", "wild", "#33415f", "#3c4566", STEEL, "mask"),
    runa=("#f4cdb4", "#3a1f4f", "long", "#e0405f", "#7a1f4a", "#ffb35c", "horns"),
)


def head(d, name, x=48, y=50, s=1.0):
    """A head with shoulders, about 80 high, around (x, y)."""
    skin, hair, style, eyes, cloth, trim, prop = HEROES[name]
    shade = "#00000026"
    parts = []
    add = parts.append
    if style in ("long", "braid"):
        add(path("M-26 -6 Q-30 -36 0 -36 Q30 -36 26 -6 Q32 26 24 44 L-24 44 Q-32 26 -26 -6Z", fill=d.down(hair, hair)))
        add(path("M-26 -6 Q-30 -36 0 -36 Q30 -36 26 -6 Q32 26 24 44 L-24 44 Q-32 26 -26 -6Z", fill="#0000002e"))
    if style == "buns":
        add(circle(-24, -28, 12, fill=hair)), add(circle(24, -28, 12, fill=hair))
    add(path("M-38 50 Q-36 28 -14 24 L14 24 Q36 28 38 50Z", fill=d.down(cloth, cloth), stroke="#00000055", stroke_width=1.5))
    add(path("M-14 24 L0 40 L14 24", fill="none", stroke=trim, stroke_width=4, stroke_linejoin="round"))
    add(path("M-8 12 H8 V28 Q0 34 -8 28Z", fill=skin)), add(path("M-8 16 Q0 26 8 16 V22 Q0 30 -8 22Z", fill=shade))
    if prop == "ears":
        add(path("M-20 -6 L-36 -16 L-19 4Z M20 -6 L36 -16 L19 4Z", fill=skin, stroke="#00000040"))
    add(path("M-21 -10 Q-21 -32 0 -32 Q21 -32 21 -10 Q21 8 8 17 Q0 22 -8 17 Q-21 8 -21 -10Z", fill=skin, stroke="#00000040", stroke_width=1.2))
    for side in (-1, 1):
        add(ellipse(side * 9, -4, 4.6, 6, fill=WHITE)), add(ellipse(side * 9, -3, 3.4, 5, fill=eyes)), add(circle(side * 9, -2, 1.9, fill=INK)), add(circle(side * 9 - 1.3, -5, 1.3, fill=WHITE))
        add(path(f"M{side*4.5} -10 Q{side*9} -13 {side*15} -9", fill="none", stroke="#2a1a18", stroke_width=1.9, stroke_linecap="round"))
        add(ellipse(side * 13, 5, 3.6, 2, fill=ROSE, opacity=0.35))
    add(path("M-1 3 Q1 5 -1 6", fill="none", stroke="#00000055", stroke_width=1.2)), add(path("M-4.5 10 Q0 13 4.5 10", fill="none", stroke="#8d3b35", stroke_width=1.8, stroke_linecap="round"))
    if style == "beard":
        add(path("M-20 0 Q-18 14 -12 18 Q-14 40 0 46 Q14 40 12 18 Q18 14 20 0 Q12 9 5 8 Q0 6 -5 8 Q-12 9 -20 0Z", fill=hair, stroke="#00000030"))
        add(path("M-4 13 Q0 15 4 13", fill="none", stroke="#8d3b35", stroke_width=1.8))
    fringe = dict(long="M-23 -6 Q-26 -38 0 -38 Q26 -38 23 -6 Q18 -20 8 -24 Q-4 -16 -15 -17 Q-21 -14 -23 -6Z",
                  short="M-23 -8 Q-26 -39 2 -38 Q26 -36 22 -10 Q17 -18 12 -24 Q0 -20 -12 -23 Q-19 -18 -23 -8Z",
                  braid="M-23 -4 Q-26 -38 0 -38 Q26 -38 23 -4 Q20 -20 2 -26 Q-18 -20 -23 -4Z",
                  wild="M-25 -2 L-31 -18 L-22 -20 L-26 -36 L-12 -32 L-8 -44 L3 -34 L15 -43 L16 -30 L29 -31 L23 -18 L30 -8 L22 -6 Q16 -18 6 -20 L2 -12 L-4 -21 L-12 -13 L-16 -20 Q-20 -14 -25 -2Z",
                  beard="M-22 -8 Q-24 -36 0 -36 Q24 -36 22 -8 Q14 -22 0 -22 Q-14 -22 -22 -8Z",
                  buns="M-23 -5 Q-26 -38 0 -38 Q26 -38 23 -5 Q18 -22 0 -22 Q-18 -22 -23 -5Z")[style]
    add(path(fringe, fill=d.down(hair, hair), stroke="#0000003a", stroke_width=1.2))
    add(path("M-14 -30 Q-2 -36 12 -31", fill="none", stroke=WHITE, stroke_opacity=0.45, stroke_width=3, stroke_linecap="round"))
    if style == "braid":
        add(path("M20 4 Q30 14 24 24 Q32 32 25 42", fill="none", stroke=hair, stroke_width=9, stroke_linecap="round")), add(circle(25, 42, 3.5, fill=trim))
    extra = dict(crown=path("M-15 -33 L-17 -45 L-8 -39 L0 -49 L8 -39 L17 -45 L15 -33Z", fill=GOLD, stroke="#8f5a17", stroke_width=1.4) + circle(0, -38, 2.6, fill=RED),
                 scar=path("M11 -14 L16 6", stroke="#b5564a", stroke_width=2, stroke_linecap="round"),
                 leaf=path("M14 -30 Q26 -44 34 -30 Q24 -22 14 -30Z", fill=LEAF, stroke="#1f6b3a"),
                 mark=path(star_points(0, -17, 5, 1.8, 4), fill=VIOLET),
                 hat=path("M-34 -24 Q0 -38 34 -24 Q24 -32 17 -34 Q14 -62 30 -66 Q-8 -70 -17 -34 Q-24 -32 -34 -24Z", fill=cloth, stroke="#00000055") + path(star_points(2, -46, 6, 2.6), fill=GOLD),
                 flower="".join(circle(-20 + 5 * dx, -26 + 5 * dy, 4, fill="#ffe3ec") for dx, dy in ((1, 0), (-1, 0), (0, 1), (0, -1))) + circle(-20, -26, 3, fill=GOLD),
                 helm=path("M-25 -8 Q-28 -42 0 -43 Q28 -42 25 -8 L16 -12 Q0 -22 -16 -12Z", fill=d.down(WHITE, STEEL, "#5d6ca3"), stroke="#2c3a70", stroke_width=1.5) + path("M-24 -30 Q-40 -34 -38 -50 Q-26 -44 -18 -38Z M24 -30 Q40 -34 38 -50 Q26 -44 18 -38Z", fill=CREAM, stroke="#7c5320"),
                 gem=path("M-17 -22 Q0 -30 17 -22", fill="none", stroke=GOLD, stroke_width=2) + circle(0, -25, 4, fill=TEAL, stroke=GOLD, stroke_width=1.4),
                 band=rect(-22, -24, 44, 6, 2, fill=TEAL) + circle(0, -21, 4, fill=GOLD),
                 ears="", mask=path("M-21 4 Q0 -1 21 4 Q20 12 8 18 Q0 22 -8 18 Q-20 12 -21 4Z", fill="#2a3355", stroke="#00000055"),
                 horns=path("M-16 -30 Q-34 -36 -30 -56 Q-22 -42 -8 -38Z M16 -30 Q34 -36 30 -56 Q22 -42 8 -38Z", fill=d.down(CREAM, "#8a5a6a"), stroke="#3a1f2f"))[prop]
    add(extra)
    return group(*parts, transform=f"translate({x},{y}) scale({s})")


def portrait(name):
    d = Drawing(88, 88)
    cloth = HEROES[name][4]
    clip = d.clip(rect(0, 0, 88, 88, 10))
    d.add(group(rect(0, 0, 88, 88, fill=d.round((0, "#8fa4f0", 1), (1, cloth, 1), cy=0.35, r=0.8)), head(d, name, 44, 48, 0.92), clip_path=clip))
    return d


def pictures():
    for name in HEROES:
        yield f"head_{name}", portrait(name)
