"""God beasts: drawn whole like the heroes, cut into parts, about 260 high and 380 long. They carry their leaders."""
from dataclasses import dataclass

from figures import Part, cut, limb, line, shaded
from people import GOLD, LINE, gilt
from style import *

HIP = (0, -132)
NECK, TAIL, WING = (72, -158), (-98, -146), (-6, -176)
FRONT = dict(top=(54, -122), knee=(64, -64), foot=(58, -12))
HIND = dict(top=(-70, -126), knee=(-84, -66), foot=(-72, -12))


@dataclass
class Beast:
    draw: object
    saddle: tuple  # where its leader stands, from the body's joint


def far(joints, by=26):
    return {name: (x + by, y) for name, (x, y) in joints.items()}


def paw(d, x, colors, claws="#fff3d2", wide=20):
    nails = "".join(path(f"M{x + wide - 14 + i * 9} -7 q9 2 9 8 q-7 1 -10 -2Z", fill=claws, stroke=LINE, stroke_width=1.3) for i in range(-1, 2))
    return path(f"M{x - 14} -18 Q{x + 4} -26 {x + 13} -16 Q{x + wide + 12} -12 {x + wide + 10} 0 Q{x} 4 {x - 15} 0 Q{x - 19} -10 {x - 14} -18Z", fill=d.slope((x - 16, -20), (x + wide + 8, 0), *colors), stroke=LINE, stroke_width=2.2, stroke_linejoin="round") + nails


def leg(name, joints, order, colors, thick=(24, 14, 11), **more):
    top, knee, foot = joints["top"], joints["knee"], joints["foot"]
    a, b, c = thick
    box = lambda p, q, m: (min(p[0], q[0]) - m, min(p[1], q[1]) - m, max(p[0], q[0]) + m + 14, max(p[1], q[1]) + m)
    return [Part(f"{name}_upper", "body", top, order, box(top, knee, a + 4), lambda d: limb(d, top, knee, a, b, colors)),
            Part(f"{name}_lower", f"{name}_upper", knee, order - 1, (min(knee[0], foot[0]) - 24, knee[1] - b - 4, max(knee[0], foot[0]) + 42, 6), lambda d: limb(d, knee, foot, b - 1, c, colors) + paw(d, foot[0], colors, **more))]


def legs(colors, thick=(24, 14, 11), **more):
    dim = shaded(colors)
    return leg("far_hind", far(HIND), 16, dim, thick, **more) + leg("far_front", far(FRONT), 18, dim, thick, **more) + leg("near_hind", HIND, 44, colors, thick, **more) + leg("near_front", FRONT, 46, colors, thick, **more)


def eye(x, y, color, glow=WHITE):
    return path(f"M{x - 9} {y} Q{x} {y - 9} {x + 10} {y - 2} Q{x + 2} {y + 6} {x - 9} {y}Z", fill=color, stroke=LINE, stroke_width=2) + ellipse(x + 1, y - 1.4, 2.2, 4.2, fill=INK) + circle(x - 1.5, y - 3.4, 1.6, fill=glow)


def harness(d, y=-176):
    """The golden blanket on which leaders stand."""
    return (path(f"M-46 {y + 6} Q-8 {y - 10} 34 {y + 6} L42 {y + 50} Q-4 {y + 66} -54 {y + 48}Z", fill=d.down("#d8506a", "#8d1f4a", "#4a0f30"), stroke=LINE, stroke_width=2.2, stroke_linejoin="round") + path(f"M-52 {y + 41} Q-4 {y + 59} 41 {y + 43} L42 {y + 50} Q-4 {y + 66} -54 {y + 48}Z", fill=d.down("#fff0bd", GOLD, "#a9681f"), stroke=LINE, stroke_width=1.6)
            + path(star_points(-6, y + 26, 13, 5, 4), fill=CREAM, stroke="#7a4a10", stroke_width=1.4) + gilt(d, f"M-48 {y + 4} Q-8 {y - 13} 36 {y + 4} L35 {y + 11} Q-8 {y - 5} -48 {y + 11}Z", 1.6))


def drake():
    skin, belly, wing = ("#8ff0e0", "#2f9a9c", "#14485c"), ("#fff3d2", "#e0b87a"), ("#ffd28a", "#e0783a", "#8a2f2a")

    def body(d):
        spines = "".join(path(f"M{x - 9} {y + 8} L{x - 2} {y - 13} L{x + 9} {y + 6}Z", fill=d.down("#ffd28a", "#c95a2a"), stroke=LINE, stroke_width=1.8) for x, y in ((-92, -166), (-70, -178), (56, -180)))
        return (spines + path("M-112 -150 Q-100 -186 -40 -184 Q40 -190 84 -176 Q108 -160 92 -126 Q70 -92 8 -92 Q-62 -90 -98 -108 Q-120 -124 -112 -150Z", fill=d.slope((-60, -190), (0, -90), *skin), stroke=LINE, stroke_width=2.6, stroke_linejoin="round")
                + path("M-92 -112 Q-30 -98 40 -108 Q80 -116 94 -134 Q84 -94 8 -93 Q-60 -92 -92 -112Z", fill=d.down(*belly), stroke=LINE, stroke_width=1.8) + line(d, "M-60 -103 Q-58 -97 -56 -94 M-30 -101 V-94 M0 -102 V-94 M30 -105 Q32 -100 34 -96 M58 -112 Q62 -106 66 -102", 1.6, "#a8784a") + harness(d))

    def head(d):
        return (path("M56 -170 Q64 -214 92 -236 L126 -214 Q104 -180 104 -148 Q80 -132 58 -146Z", fill=d.slope((56, -230), (110, -150), *skin), stroke=LINE, stroke_width=2.4, stroke_linejoin="round") + path("M104 -148 Q104 -180 122 -208 L128 -200 Q114 -176 112 -146 Q108 -142 102 -141Z", fill=belly[0], stroke=LINE, stroke_width=1.6)
                + path("M94 -254 Q72 -268 52 -262 Q68 -246 88 -240Z M102 -262 Q92 -284 72 -290 Q78 -264 94 -250Z", fill=d.down("#fff3d2", "#c99a5a"), stroke=LINE, stroke_width=2, stroke_linejoin="round")
                + path("M84 -236 Q90 -266 120 -264 Q142 -262 158 -246 Q182 -240 186 -226 Q184 -214 166 -214 Q142 -206 118 -208 Q92 -210 84 -236Z", fill=d.slope((90, -266), (150, -206), *skin), stroke=LINE, stroke_width=2.5, stroke_linejoin="round")
                + path("M122 -214 Q150 -214 184 -222 Q180 -206 158 -204 Q136 -200 122 -206Z", fill=d.down(*belly), stroke=LINE, stroke_width=2) + path("M150 -214 l4 7 l5 -8Z M166 -217 l3 6 l5 -8Z", fill=WHITE, stroke=LINE, stroke_width=1) + circle(174, -232, 2.4, fill=LINE) + eye(126, -240, "#ffd24a") + line(d, "M112 -252 Q126 -258 140 -248", 3, skin[2]))

    def tail(d):
        return path("M-92 -166 Q-140 -176 -176 -150 Q-206 -124 -236 -146 Q-222 -104 -184 -106 Q-150 -108 -128 -120 Q-104 -120 -88 -126Z", fill=d.slope((-230, -170), (-90, -110), *skin), stroke=LINE, stroke_width=2.4, stroke_linejoin="round") + path("M-236 -146 Q-262 -158 -270 -138 Q-266 -112 -236 -104 Q-244 -118 -218 -116Z", fill=d.slope((-270, 0), (-220, 0), *wing), stroke=LINE, stroke_width=2, stroke_linejoin="round")

    def membrane(dim):
        colors = shaded(wing) if dim else wing
        return lambda d: (path("M-6 -172 Q-40 -240 -66 -316 Q-116 -300 -168 -306 Q-146 -274 -150 -244 Q-124 -252 -110 -222 Q-86 -232 -72 -202 Q-48 -206 -34 -178Z", fill=d.slope((-160, -310), (-10, -180), *colors), stroke=LINE, stroke_width=2.4, stroke_linejoin="round")
                          + line(d, "M-66 -314 Q-104 -280 -148 -246 M-64 -310 Q-86 -266 -109 -224 M-62 -306 Q-66 -252 -72 -204", 3, colors[2]) + path("M-12 -164 Q-46 -236 -72 -318 L-60 -322 Q-34 -244 6 -180Z", fill=d.slope((-70, 0), (0, 0), *skin), stroke=LINE, stroke_width=2.2, stroke_linejoin="round"))

    return [Part("far_wing", "body", (WING[0] + 26, WING[1] + 4), 8, (-146, -322, 36, -158), lambda d: group(membrane(True)(d), transform="translate(26,4)")), Part("tail", "body", TAIL, 10, (-276, -184, -80, -98), tail), *legs(skin),
            Part("body", "hip", HIP, 30, (-126, -206, 112, -84), body), Part("head", "body", NECK, 34, (46, -296, 194, -130), head), Part("near_wing", "body", WING, 50, (-174, -328, 14, -158), membrane(False))]


def wolf():
    fur, pale = ("#f0f6ff", "#9fb4e6", "#4a5a9c"), ("#ffffff", "#d6e4ff")

    def body(d):
        return (path("M-108 -152 Q-96 -178 -40 -176 Q20 -180 58 -190 Q98 -186 96 -150 L104 -140 L92 -132 L98 -118 L82 -114 L84 -100 L64 -104 Q20 -100 -10 -106 Q-40 -104 -62 -98 L-66 -106 L-84 -100 L-86 -112 L-104 -112 Q-120 -128 -108 -152Z", fill=d.slope((-60, -190), (0, -96), *fur), stroke=LINE, stroke_width=2.6, stroke_linejoin="round")
                + path("M58 -186 Q96 -182 94 -150 L102 -140 L90 -132 L96 -118 L80 -114 L82 -101 L62 -106 L60 -118 L48 -116 L54 -134 L42 -138 L54 -152 L44 -164 L58 -168Z", fill=d.down(*pale), stroke=LINE, stroke_width=1.8, stroke_linejoin="round") + line(d, "M-84 -150 q8 8 4 16 M-60 -158 q8 8 4 16 M-70 -130 q8 6 5 14", 2, fur[2], opacity=0.7) + harness(d, -170))

    def head(d):
        return (path("M52 -150 Q58 -200 92 -226 L124 -198 Q110 -170 108 -140 L94 -146 L88 -132 L74 -142 L62 -134Z", fill=d.slope((54, -226), (110, -140), *fur), stroke=LINE, stroke_width=2.4, stroke_linejoin="round")
                + path("M84 -232 L72 -286 L106 -256Z M112 -254 L122 -294 L138 -246Z", fill=d.down(fur[0], fur[1]), stroke=LINE, stroke_width=2.2, stroke_linejoin="round") + path("M86 -240 L80 -272 L98 -254Z", fill="#f0a8b8")
                + path("M78 -216 Q84 -262 124 -256 Q146 -250 154 -234 Q180 -228 188 -216 Q186 -204 168 -202 Q146 -196 122 -192 L116 -180 L106 -190 L94 -182 L92 -194 L78 -194 L84 -206Z", fill=d.slope((84, -258), (150, -190), *fur), stroke=LINE, stroke_width=2.5, stroke_linejoin="round")
                + path("M128 -216 Q156 -222 186 -216 Q184 -205 168 -203 Q146 -197 124 -193 Q118 -206 128 -216Z", fill=d.down(*pale), stroke=LINE, stroke_width=1.6) + path("M176 -224 Q190 -224 190 -215 Q184 -208 176 -214Z", fill=LINE) + line(d, "M182 -210 Q160 -206 142 -205", 2, LINE) + path("M156 -207 l3 7 l5 -7Z", fill=WHITE, stroke=LINE, stroke_width=1) + eye(132, -232, "#7fdcff") + path("M112 -250 L118 -238 L110 -234 L106 -244Z", fill="#7fdcff", opacity=0.9))

    def tail(d):
        return path("M-94 -160 Q-130 -196 -176 -196 Q-218 -192 -244 -160 L-226 -164 L-236 -142 L-214 -150 L-218 -126 L-194 -138 L-190 -116 L-166 -130 Q-130 -124 -94 -134Z", fill=d.slope((-230, -196), (-110, -120), *fur), stroke=LINE, stroke_width=2.4, stroke_linejoin="round") + path("M-244 -160 Q-228 -178 -206 -188 L-200 -168 L-194 -138 L-218 -126 L-214 -150 L-236 -142 L-226 -164Z", fill=pale[0], stroke=LINE, stroke_width=1.6, stroke_linejoin="round")

    return [Part("tail", "body", TAIL, 10, (-250, -202, -84, -110), tail), *legs(fur, (22, 12, 9), claws="#5a6aa0"), Part("body", "hip", HIP, 30, (-122, -198, 112, -90), body), Part("head", "body", NECK, 34, (44, -300, 198, -126), head)]


def turtle():
    skin, shell = ("#dff0a0", "#8fb85c", "#3f6a44"), ("#f0d8a0", "#b8844c", "#5a3424")

    def body(d):
        plates = "".join(path(p, fill=d.slope((-80, -240), (60, -120), "#c8e89a", "#5f9a54", "#2a5a40"), stroke=LINE, stroke_width=2.2, stroke_linejoin="round") for p in
                         ("M-30 -232 L20 -234 L40 -200 L12 -172 L-34 -170 L-56 -198Z", "M-62 -192 L-40 -164 L-58 -132 L-104 -134 Q-106 -168 -62 -192Z", "M46 -194 L20 -166 L34 -134 L88 -134 Q88 -170 46 -194Z", "M-32 -162 L12 -164 L26 -134 L-50 -132Z"))
        crystals = "".join(path(f"M{x - 8} {y} L{x - 3} {y - h} L{x + 7} {y - h * .7} L{x + 9} {y}Z", fill=d.down("#e8fff8", TEAL, "#186a80"), stroke=LINE, stroke_width=1.8) for x, y, h in ((-74, -196, 34), (-52, -212, 24), (56, -206, 30)))
        return (crystals + path("M-118 -126 Q-122 -224 -6 -240 Q106 -226 104 -126 Q-4 -100 -118 -126Z", fill=d.slope((-80, -240), (40, -110), *shell), stroke=LINE, stroke_width=2.8, stroke_linejoin="round") + plates
                + path("M-122 -130 Q-4 -104 108 -130 Q112 -112 96 -106 Q-4 -82 -110 -106 Q-126 -114 -122 -130Z", fill=d.down("#fff0bd", "#d8a860", "#8a5a34"), stroke=LINE, stroke_width=2.4) + path("M-60 -246 Q-6 -262 50 -246 L56 -226 Q-6 -240 -66 -226Z", fill=d.down("#d8506a", "#8d1f4a"), stroke=LINE, stroke_width=2) + gilt(d, "M-62 -232 Q-6 -248 54 -232 L56 -225 Q-6 -240 -66 -225Z", 1.5))

    def head(d):
        return (path("M64 -148 Q92 -190 122 -204 L144 -172 Q120 -140 88 -118 Q66 -122 64 -148Z", fill=d.slope((64, -200), (130, -120), *skin), stroke=LINE, stroke_width=2.4, stroke_linejoin="round") + line(d, "M84 -158 Q96 -150 100 -136 M100 -174 Q112 -166 118 -152", 2, skin[2], opacity=0.7)
                + path("M112 -196 Q112 -226 144 -226 Q172 -224 186 -204 Q192 -192 184 -184 Q160 -172 132 -176 Q112 -180 112 -196Z", fill=d.slope((112, -226), (170, -176), *skin), stroke=LINE, stroke_width=2.5, stroke_linejoin="round")
                + path("M164 -216 Q188 -208 190 -192 Q188 -182 178 -180 Q182 -192 160 -196Z", fill=d.down("#ffe9a8", "#c98a44"), stroke=LINE, stroke_width=1.8) + line(d, "M178 -181 Q156 -176 138 -182", 2.2, LINE) + eye(146, -206, "#ffd24a") + line(d, "M132 -216 Q146 -224 158 -214", 3.2, skin[2]) + path("M120 -224 q-4 -16 8 -20 q2 10 10 14 q-8 8 -18 6Z M134 -228 q2 -14 14 -14 q-2 10 4 16 q-10 4 -18 -2Z", fill="#6fce7a", stroke=LINE, stroke_width=1.6))

    def tail(d):
        return path("M-104 -132 Q-140 -128 -170 -104 Q-142 -102 -106 -108Z", fill=d.slope((-170, 0), (-100, 0), *skin), stroke=LINE, stroke_width=2.2, stroke_linejoin="round")

    return [Part("tail", "body", (-104, -118), 10, (-176, -138, -96, -96), tail), *legs(skin, (28, 22, 18), wide=12), Part("head", "body", (76, -136), 28, (56, -252, 198, -112), head), Part("body", "hip", HIP, 50, (-132, -270, 118, -84), body)]


BEASTS = dict(drake=Beast(drake, (-6, 46)), wolf=Beast(wolf, (-6, 40)), turtle=Beast(turtle, (-4, 116)))


def pictures():
    for name, beast in BEASTS.items():
        yield from cut(name, beast.draw(), HIP)
