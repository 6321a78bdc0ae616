"""What players pass on their way in: the figure that runs while files come, the stone by the login, and the city's gate."""
import json

from figures import HIP, Part, cut, parts_of
from people import gem, gilt, line
from scenery import mix
from style import *

WIDE, HIGH = 800, 480  # of a wing, and from its middle to its edge: two fill the widest and the highest screen


def wing(d, side):
    """One half of the gate. The left one reaches from -800 to 0."""
    wood = d.slope((0, -HIGH), (0, HIGH), "#33479c", "#1f2c72", "#121a4c")
    planks = "".join(rect(-WIDE + i * 100, -HIGH, 100, 2 * HIGH, fill="#ffffff" if i % 2 else "#000000", opacity=0.05) for i in range(8))
    seams = line(d, "".join(f"M{-WIDE + i * 100} {-HIGH} V{HIGH} " for i in range(1, 8)), 3, "#0c1240")
    bands = ""
    for y in (-330, 330):
        bands += gilt(d, f"M{-WIDE} {y - 26} H-150 Q-110 {y - 26} -96 {y} Q-110 {y + 26} -150 {y + 26} H{-WIDE}Z", 3)
        bands += "".join(circle(x, y, 9, fill=d.round((0, "#fffbe0", 1), (1, "#b56a22", 1), cx=0.35, cy=0.3, r=0.8), stroke="#3a1d10", stroke_width=2) for x in range(-740, -150, 100))
    panel = "M-700 -250 H-250 Q-190 -170 -190 0 Q-190 170 -250 250 H-700Z"
    field = path(panel, fill=INK, opacity=0.28) + path(panel, fill="none", stroke=d.slope((0, -250), (0, 250), "#fff6d2", GOLD, "#a9681f"), stroke_width=7, stroke_linejoin="round")
    field += path("M-676 -226 H-262 Q-214 -150 -214 0 Q-214 150 -262 226 H-676Z", fill="none", stroke=GOLD, stroke_width=2, opacity=0.6)
    tree = "".join(path("M0 0 C-26 -40 26 -40 0 0Z", fill=d.down("#ffe9a6", AMBER), stroke="#3a1d10", stroke_width=2, transform=f"translate(-450,0) rotate({a}) translate(0,-58) scale(2.2)") for a in range(0, 360, 45))
    field += circle(-450, 0, 150, fill=d.round((0, "#8fb5ff", 0.35), (1, "#8fb5ff", 0))) + tree + gem(d, -450, 0, 4.4)
    edge = rect(-16, -HIGH, 16, 2 * HIGH, fill=d.slope((-16, 0), (0, 0), "#fff0bd", GOLD, "#8a4f1c"), stroke="#3a1d10", stroke_width=2)
    return group(rect(-WIDE, -HIGH, WIDE, 2 * HIGH, fill=wood), planks, seams, bands, field, edge, transform=f"scale({side},1)")


def seal(d):
    """Holds both wings, until the gate opens."""
    return (circle(0, 0, 168, fill=d.round((0, "#bff6ff", 0.5), (0.6, TEAL, 0.25), (1, TEAL, 0))) + circle(0, 0, 112, fill=d.slope((0, -112), (0, 112), "#fff6d2", GOLD, "#a05a1c"), stroke="#3a1d10", stroke_width=5)
            + circle(0, 0, 88, fill=d.round((0, "#3f62c9", 1), (1, "#141c46", 1)), stroke="#3a1d10", stroke_width=3) + "".join(path(star_points(0, -100, 7, 2.4, 4), fill=WHITE, transform=f"rotate({a})") for a in range(0, 360, 30))
            + gem(d, 0, 0, 6.2))


def gate():
    wings = [Part(name, "hip", (-WIDE * side, 0), 10, (-WIDE if side > 0 else 0, -HIGH, 0 if side > 0 else WIDE, HIGH), lambda d, side=side: wing(d, side)) for name, side in (("left", 1), ("right", -1))]
    return wings + [Part("seal", "hip", (0, 0), 20, (-170, -170, 170, 170), seal)]


# The seal turns and goes, then the wings open away from the player.
OPENING = dict(seal=dict(turn=[[0, 0], [0.9, 180]], scale=[[0, 1, 1], [0.5, 1.08, 1.08], [1.1, 0, 0]], alpha=[[0, 1], [0.8, 1], [1.1, 0]]),
               left=dict(scale=[[0, 1, 1], [0.9, 1, 1], [2.3, 0.02, 1.12]]), right=dict(scale=[[0, 1, 1], [0.9, 1, 1], [2.3, 0.02, 1.12]]))

# A run on the spot: the legs half a turn apart, the arms against them.
RUN = dict(hip=dict(move=[[0, 0, -4], [0.17, 0, 5], [0.35, 0, -4], [0.52, 0, 5], [0.7, 0, -4]]), torso=dict(turn=[[0, 12], [0.35, 9], [0.7, 12]]), head=dict(turn=[[0, -8], [0.35, -5], [0.7, -8]]),
           near_thigh=dict(turn=[[0, -46], [0.35, 34], [0.7, -46]]), near_shin=dict(turn=[[0, 22], [0.2, 12], [0.4, 50], [0.55, 78], [0.7, 22]]),
           far_thigh=dict(turn=[[0, 34], [0.35, -46], [0.7, 34]]), far_shin=dict(turn=[[0, 42], [0.05, 50], [0.2, 78], [0.35, 22], [0.55, 12], [0.7, 42]]),
           near_upper_arm=dict(turn=[[0, 40], [0.35, -26], [0.7, 40]]), near_forearm=dict(turn=[[0, -30], [0.35, -44], [0.7, -30]]), far_upper_arm=dict(turn=[[0, -34], [0.35, 30], [0.7, -34]]),
           cape=dict(turn=[[0, 26], [0.17, 34], [0.35, 26], [0.52, 34], [0.7, 26]]), hair=dict(turn=[[0, 12], [0.17, 18], [0.35, 12], [0.52, 18], [0.7, 12]]))


def stone():
    """Lies in the lake, large enough to stand on."""
    d = Drawing(230, 90)
    d.add(ellipse(115, 62, 112, 25, fill="#a9c4ff", opacity=0.16), ellipse(115, 62, 98, 20, fill="#a9c4ff", opacity=0.2),
          path("M30 60 Q34 30 62 24 Q100 12 150 20 Q196 24 202 58 Q170 74 115 74 Q60 74 30 60Z", fill=d.slope((30, 20), (200, 76), "#7f90d8", "#36458f", "#141c46"), stroke=INK, stroke_width=2.4, stroke_linejoin="round"),
          path("M62 24 Q100 12 150 20 Q180 24 192 38 Q150 46 108 42 Q74 40 46 40 Q50 28 62 24Z", fill="#b9c9f6", opacity=0.55), line(d, "M84 46 L96 62 M150 44 L142 60", 2, "#1b2560"))
    return d


def pictures():
    for name, drawing in cut("mira", parts_of("mira"), HIP):
        yield name.replace("Spine/mira", "NoUpdate/Runner"), drawing
    yield "NoUpdate/Runner/figure.json", json.dumps(dict(parts="NoUpdate/Runner", scale=0.01, mix=0, animations=dict(a=RUN))) + "\n"
    yield from cut("MainCityDoor", gate(), (0, 0))
    yield "Spine/MainCityDoor/BattleUISpine/skeleton_SkeletonData.json", json.dumps(dict(parts="Spine/MainCityDoor", scale=0.01, mix=0, animations=dict(a=OPENING))) + "\n"
    yield "UIRes/LoginWindow/stone", stone()
