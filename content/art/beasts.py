"""The god beasts: spirits on four legs, cut into parts like the heroes and moved by "Spine/beast.json".

A beast stands on (0, 0) and looks to the right. Its leader stands on its back.
"""
from dataclasses import dataclass

from figures import Part, cut, shaded
from people import LINE, gilt, line
from scenery import mix
from style import *

HIP = (-10, -120)


@dataclass
class Beast:
    draw: object
    saddle: tuple  # where its leader stands, from the body's joint


def hide(d, shape, colors, start, end, width=2.3, **more):
    return path(shape, fill=d.slope(start, end, *colors), stroke=LINE, stroke_width=width, stroke_linejoin="round", **more)


def eye(d, x, y, color, size=1.0, angry=True):
    return group(path("M-10 1 Q-6 -9 4 -8 Q11 -6 11 2 Q4 9 -4 7Z", fill=WHITE, stroke=LINE, stroke_width=2), ellipse(2, 0, 5, 6.4, fill=d.down(mix(color, INK, 0.45), color)), ellipse(2.6, 0, 1.9, 4.6, fill=INK), circle(0, -3, 1.8, fill=WHITE),
                 line(d, "M-11 -6 L10 -12" if angry else "M-9 -10 Q1 -15 10 -10", 3.4), transform=f"translate({x},{y}) scale({size})")


def jewel(d, x, y, r, colors=("#e3fffb", TEAL, "#186a80")):
    return path(f"M{x} {y - r} L{x + r * .74} {y} L{x} {y + r} L{x - r * .74} {y}Z", fill=d.down(*colors), stroke=GOLD, stroke_width=2) + path(f"M{x} {y - r} L{x + r * .2} {y} L{x} {y + r} L{x - r * .5} {y}Z", fill=WHITE, opacity=0.4)


def blanket(d, x, top, w=74, h=52):
    """What the leader stands on."""
    shape = f"M{x - w / 2} {top} Q{x} {top - 9} {x + w / 2} {top} L{x + w / 2 + 3} {top + h} Q{x} {top + h + 9} {x - w / 2 - 3} {top + h}Z"
    return (path(shape, fill=d.down("#e7616a", "#b5304e", "#7a1a3c"), stroke=LINE, stroke_width=2.2, stroke_linejoin="round") + gilt(d, f"M{x - w / 2 - 3} {top + h - 9} Q{x} {top + h} {x + w / 2 + 3} {top + h - 9} V{top + h} Q{x} {top + h + 9} {x - w / 2 - 3} {top + h}Z", 1.8)
            + gilt(d, f"M{x - w / 2 - 1} {top - 2} Q{x} {top - 12} {x + w / 2 + 1} {top - 2} V{top + 6} Q{x} {top - 4} {x - w / 2 - 1} {top + 6}Z", 1.8) + path(star_points(x, top + h / 2, 11, 3.4, 4), fill=CREAM, stroke=LINE, stroke_width=1.2))


def four_legs(front, hind, draw, wide=46):
    """The far legs stand a little before the near ones. `draw` gives the upper and the lower half, for a leg at x = 0."""
    parts = []
    for side, dx, order in (("far", 30, 20), ("near", 0, 44)):
        for end, (x, top, knee) in (("hind", hind), ("front", front)):
            for half, joint, parent in (("upper", top, "body"), ("lower", knee, f"{side}_{end}_upper")):
                def one(d, lower=half == "lower", end=end, side=side, x=x + dx):
                    return group(draw(d, end, lower, side == "far"), transform=f"translate({x},0)")
                parts.append(Part(f"{side}_{end}_{half}", parent, (x + dx, joint), order + (end == "front") * 2 + (half == "lower"), (x + dx - wide, joint - 44, x + dx + wide, 6 if half == "lower" else knee + 34), one))
    return parts


def wolf():
    fur, pale, deep = ("#ffffff", "#b9c9f2", "#5a6cb4"), ("#ffffff", "#e6ecff", "#a9b8e6"), ("#dfe8ff", "#7f93d8", "#33428c")

    def leg(d, end, paw, far):
        colors = shaded(fur) if far else fur
        if end == "front":
            return (hide(d, "M-13 -66 L-12 -20 Q-17 -2 -8 0 H20 Q25 -12 12 -18 L12 -66 Q0 -76 -13 -66Z", colors, (-14, -60), (20, 0)) + line(d, "M6 -2 V-9 M14 -2 V-8", 1.8) if paw else
                    hide(d, "M-24 -122 Q-28 -86 -15 -56 Q0 -44 14 -58 Q28 -90 24 -122 Q0 -154 -24 -122Z", colors, (-24, -126), (24, -56)) + line(d, "M-14 -70 l-6 14 10 -6 2 10 8 -10", 1.8, deep[1]))
        return (hide(d, "M-18 -62 L-26 -36 L-16 -15 Q-18 0 -10 0 H18 Q23 -12 8 -17 L2 -36 L12 -60Z", colors, (-26, -60), (18, 0)) + line(d, "M4 -2 V-9 M12 -2 V-8", 1.8) if paw else
                hide(d, "M-32 -120 Q-42 -88 -20 -54 Q0 -42 12 -56 Q36 -88 32 -118 Q4 -164 -32 -120Z", colors, (-34, -134), (30, -56)) + line(d, "M-18 -108 Q-22 -84 -8 -66", 1.8, deep[1]))

    def body(d):
        return (hide(d, "M-92 -132 Q-90 -164 -52 -164 Q-12 -156 26 -172 Q66 -180 76 -142 Q80 -104 54 -84 L46 -94 L38 -74 L28 -90 L16 -74 L6 -92 Q-24 -96 -54 -84 Q-90 -88 -92 -132Z", fur, (-60, -170), (20, -76))
                + path("M-70 -152 Q-30 -152 4 -160 L-8 -146 L8 -142 L-14 -134 L-2 -126 Q-40 -130 -74 -138Z", fill=deep[1], opacity=0.55) + blanket(d, -14, -160))

    def neck(d):
        return (hide(d, "M18 -166 Q28 -216 72 -232 L116 -190 Q112 -164 100 -142 L90 -152 L86 -122 L74 -140 L62 -108 L52 -132 L36 -110 L34 -138 L20 -142Z", pale, (30, -220), (90, -110)) + line(d, "M40 -190 L30 -172 L44 -172 L36 -152 M62 -176 L54 -156 M84 -180 L78 -158", 2, deep[1])
                + gilt(d, "M44 -208 Q60 -176 106 -176 L103 -164 Q54 -166 36 -200Z", 2) + jewel(d, 74, -168, 12))

    def head(d):
        ear = "M0 0 L-6 -50 L34 -16Z"
        return (hide(d, "M96 -250 L116 -300 L128 -244Z", shaded(fur), (96, -300), (128, -250)) + hide(d, "M52 -226 Q52 -262 90 -264 Q118 -262 126 -240 L164 -222 Q172 -214 166 -205 L152 -199 Q132 -190 118 -188 L104 -178 L98 -188 L82 -176 L78 -188 L58 -184 L62 -196 L42 -200 L54 -210Z", fur, (60, -264), (130, -180))
                + group(hide(d, ear, fur, (0, -50), (30, 0)), path("M5 -8 L1 -36 L22 -17Z", fill="#f0a8b8"), transform="translate(62,-246)") + path("M122 -226 L164 -217 Q166 -208 152 -201 Q132 -194 120 -196 Q112 -210 122 -226Z", fill=WHITE, opacity=0.85) + path("M154 -226 Q168 -226 170 -216 Q164 -210 156 -214Z", fill=LINE)
                + line(d, "M163 -206 Q146 -197 128 -205", 2.2) + eye(d, 108, -226, "#4fb0ff", 1.1) + jewel(d, 100, -252, 9) + line(d, "M70 -214 L60 -206 M76 -206 L68 -196", 2, deep[1]))

    def jaw(d):
        return hide(d, "M112 -200 L156 -203 Q154 -190 134 -184 Q116 -182 108 -190Z", pale, (110, -200), (150, -184)) + path("M146 -202 l3 7 4 -8Z", fill=WHITE, stroke=LINE, stroke_width=1.2)

    def tail(d):
        return hide(d, "M-78 -120 Q-122 -112 -152 -146 Q-180 -186 -158 -250 L-148 -226 L-140 -244 L-136 -212 L-124 -220 Q-132 -184 -112 -166 Q-98 -154 -74 -152Z", fur, (-160, -240), (-90, -120)) + path("M-158 -250 L-148 -226 L-140 -244 L-136 -212 L-124 -220 Q-128 -204 -128 -194 L-140 -204 L-148 -192 L-156 -206 L-168 -200 Q-168 -226 -158 -250Z", fill=deep[1], opacity=0.7)

    return [Part("tail", "body", (-80, -136), 12, (-184, -256, -66, -104), tail), *four_legs((44, -112, -62), (-62, -112, -58), leg), Part("body", "hip", HIP, 40, (-98, -184, 84, -66), body), Part("head", "body", (48, -146), 50, (12, -238, 122, -100), neck),
            Part("jaw", "face", (108, -200), 52, (98, -210, 164, -174), jaw), Part("face", "head", (80, -206), 54, (36, -306, 178, -168), head)]


def drake():
    scale, belly, horn, web = ("#b5fff0", "#3fb8b4", "#145a70"), ("#fff6d8", "#ffd98a", "#c9863a"), ("#fff6d8", "#d8a868", "#7a5030"), ("#ffb08a", "#e2574a", "#7a1f38")

    def leg(d, end, paw, far):
        colors = shaded(scale) if far else scale
        claws = "".join(path(f"M{x} -9 l5 9 h-9Z", fill=horn[0], stroke=LINE, stroke_width=1.4) for x in (-4, 8, 19))
        if paw:
            shift = -8 if end == "hind" else 0
            return hide(d, f"M-15 -60 L{-14 + shift} -22 Q-20 -2 -12 -3 H22 Q27 -14 12 -20 L14 -60 Q0 -72 -15 -60Z", colors, (-16, -60), (22, 0)) + claws + line(d, "M-6 -42 H8 M-7 -32 H6", 1.7, scale[2])
        return hide(d, "M-30 -122 Q-38 -88 -18 -50 Q0 -38 16 -52 Q38 -90 30 -122 Q0 -164 -30 -122Z", colors, (-30, -130), (28, -52)) + line(d, "M-12 -108 q7 7 14 0 M-4 -92 q7 7 14 0 M-14 -80 q7 7 14 0", 1.8, scale[2])

    def body(d):
        spikes = "".join(path(f"M{x} {y} l-9 -20 l22 14Z", fill=d.down(*web), stroke=LINE, stroke_width=1.8, stroke_linejoin="round") for x, y in ((-78, -158), (-54, -168), (-28, -172), (0, -174)))
        return (spikes + hide(d, "M-98 -126 Q-96 -170 -50 -170 Q-10 -174 30 -176 Q76 -178 82 -140 Q84 -100 52 -80 Q10 -66 -40 -78 Q-92 -80 -98 -126Z", scale, (-60, -176), (20, -76))
                + path("M76 -122 Q70 -94 46 -82 Q10 -70 -34 -78 Q10 -88 34 -106 Q56 -124 76 -150Z", fill=d.slope((60, -140), (0, -76), *belly), stroke=LINE, stroke_width=1.8) + line(d, "M66 -116 L48 -122 M54 -98 L36 -108 M34 -86 L20 -98 M10 -79 L2 -90", 1.7, belly[2])
                + line(d, "M-70 -140 q8 8 16 0 M-48 -128 q8 8 16 0 M-50 -152 q8 8 16 0 M-24 -142 q8 8 16 0", 1.8, scale[2], opacity=0.7) + blanket(d, -10, -174))

    def neck(d):
        spikes = "".join(path(f"M{x} {y} l-20 -6 l12 18Z", fill=d.down(*web), stroke=LINE, stroke_width=1.8, stroke_linejoin="round") for x, y in ((24, -178), (32, -202), (46, -224)))
        return (spikes + hide(d, "M16 -160 Q20 -214 62 -250 L106 -222 Q82 -200 86 -170 Q88 -142 70 -118 Q30 -128 16 -160Z", scale, (20, -240), (90, -130)) + path("M103 -224 Q78 -200 84 -168 Q86 -142 70 -120 Q58 -126 58 -146 Q56 -196 88 -232Z", fill=d.slope((60, -200), (96, -140), *belly), stroke=LINE, stroke_width=1.8)
                + line(d, "M62 -138 L82 -140 M60 -158 L82 -162 M62 -178 L84 -184 M70 -198 L90 -204", 1.7, belly[2]) + gilt(d, "M18 -176 Q44 -150 90 -160 L88 -148 Q40 -140 17 -164Z", 2) + jewel(d, 62, -152, 13, ("#fff0d0", "#ff8a4c", "#a82b37")))

    def head(d):
        return (hide(d, "M74 -268 Q52 -292 52 -322 Q76 -312 94 -282Z M98 -278 Q94 -306 110 -328 Q124 -304 118 -274Z", horn, (60, -320), (100, -270)) + path("M58 -258 L36 -268 L48 -248 L28 -244 L48 -234 L34 -220 L60 -226Z", fill=d.slope((30, -260), (60, -226), *web), stroke=LINE, stroke_width=2, stroke_linejoin="round")
                + hide(d, "M54 -236 Q50 -276 92 -284 Q122 -284 132 -260 L170 -250 Q186 -240 180 -226 L160 -218 Q136 -212 116 -212 Q100 -202 78 -208 Q58 -216 54 -236Z", scale, (60, -284), (140, -204)) + path("M172 -244 q-8 -2 -10 5 q6 2 10 -5Z", fill=LINE)
                + line(d, "M178 -227 Q152 -218 126 -226", 2.2) + path("M160 -221 l3 9 6 -11Z M140 -219 l3 8 5 -9Z", fill=WHITE, stroke=LINE, stroke_width=1.2) + eye(d, 114, -250, "#ffb83c", 1.2) + line(d, "M70 -240 q7 8 14 0 M80 -226 q7 7 14 0", 1.8, scale[2]) + line(d, "M138 -254 Q150 -252 158 -247", 1.8, scale[2]))

    def jaw(d):
        return hide(d, "M108 -222 L170 -224 Q166 -206 138 -200 Q114 -198 102 -208Z", (belly[0], belly[1], belly[2]), (110, -222), (150, -200)) + line(d, "M120 -210 Q140 -208 156 -214", 1.7, belly[2])

    def tail(d):
        return hide(d, "M-84 -154 Q-128 -150 -156 -116 Q-168 -100 -182 -104 L-176 -86 Q-150 -78 -132 -92 Q-112 -106 -88 -98Z", scale, (-180, -150), (-90, -90)) + "".join(path(f"M{x} {y} l-12 -16 l20 6Z", fill=d.down(*web), stroke=LINE, stroke_width=1.8, stroke_linejoin="round") for x, y in ((-104, -150), (-130, -138), (-150, -120)))

    def tip(d):
        return hide(d, "M-166 -106 Q-196 -116 -204 -148 L-226 -160 L-214 -176 L-216 -204 L-190 -190 L-170 -196 L-178 -170 L-186 -150 Q-180 -130 -160 -118 Q-152 -96 -166 -90Z", scale, (-210, -190), (-160, -100)) + path("M-204 -148 L-226 -160 L-214 -176 L-216 -204 L-190 -190 L-170 -196 L-178 -170 L-186 -150Z", fill=d.slope((-220, -200), (-180, -150), *web), stroke=LINE, stroke_width=2, stroke_linejoin="round")

    def wing(far):
        colors, bone = (shaded(web), shaded(scale)) if far else (web, scale)
        dx = 26 if far else 0

        def draw(d):
            return group(hide(d, "M0 -168 Q-14 -236 -66 -296 Q-112 -300 -152 -276 Q-122 -262 -118 -236 Q-94 -244 -82 -218 Q-60 -226 -48 -196 Q-28 -200 -16 -160Z", colors, (-150, -300), (-10, -170)) + line(d, "M-62 -290 Q-84 -262 -118 -238 M-60 -286 Q-68 -250 -82 -220 M-58 -284 Q-48 -240 -48 -198", 2.4, colors[2])
                         + hide(d, "M8 -164 Q-4 -240 -58 -304 L-72 -298 Q-26 -234 -16 -160Z M-58 -304 Q-108 -312 -156 -278 Q-112 -296 -66 -292Z", bone, (-150, -310), (0, -170)) + path("M-60 -302 l2 -18 l10 20Z", fill=horn[0], stroke=LINE, stroke_width=1.6), transform=f"translate({dx},0)")
        return Part("far_wing" if far else "near_wing", "body", (dx - 4, -164), 14 if far else 48, (-166 + dx, -328, 18 + dx, -150), draw)

    return [wing(True), Part("tail", "body", (-88, -126), 13, (-188, -172, -76, -74), tail), Part("tail_tip", "tail", (-164, -100), 12, (-232, -210, -146, -84), tip), *four_legs((46, -112, -56), (-64, -112, -56), leg), Part("body", "hip", HIP, 40, (-104, -200, 90, -64), body),
            Part("head", "body", (46, -146), 46, (4, -258, 112, -110), neck), wing(False), Part("jaw", "face", (104, -218), 52, (94, -232, 178, -192), jaw), Part("face", "head", (82, -230), 54, (24, -334, 190, -196), head)]


def turtle():
    skin, shell, moss = ("#e0f5a8", "#82b86c", "#2f5c48"), ("#f0dca8", "#b09458", "#4c4a34"), ("#d8f59a", "#6fb85c", "#2c6a40")

    def leg(d, end, paw, far):
        colors = shaded(skin) if far else skin
        if paw:
            return hide(d, "M-20 -44 L-22 -12 Q-26 0 -18 0 H22 Q28 -4 22 -12 L20 -44 Q0 -56 -20 -44Z", colors, (-20, -44), (22, 0)) + "".join(path(f"M{x} 0 q1 -10 7 -10 q6 0 6 10Z", fill="#fff6d8", stroke=LINE, stroke_width=1.5) for x in (-14, 0, 12))
        return hide(d, "M-30 -112 Q-38 -66 -22 -36 Q0 -26 22 -38 Q36 -70 30 -112Z", colors, (-30, -110), (30, -40)) + line(d, "M-12 -70 q8 6 15 0 M0 -54 q8 6 15 0", 1.8, skin[2])

    def body(d):
        plates = "M-66 -186 L-34 -206 L0 -190 L-6 -152 L-44 -146 L-70 -160Z M0 -190 L36 -200 L64 -178 L58 -146 L22 -138 L-6 -152Z M-70 -160 L-104 -150 L-112 -118 M-44 -146 L-52 -108 M22 -138 L24 -102 M58 -146 L86 -126 M-34 -206 L-32 -222 M36 -200 L38 -214 M-66 -186 L-92 -186 M64 -178 L80 -166"
        bushes = "".join(group(hide(d, "M-22 0 Q-30 -14 -16 -20 Q-14 -34 2 -32 Q16 -36 20 -22 Q32 -16 24 0Z", moss, (-20, -34), (20, 0), 2), transform=f"translate({x},{y}) scale({s})") for x, y, s in ((-88, -176, 0.9), (-20, -214, 0.9)))
        trunk = hide(d, "M-8 -210 Q-4 -240 -14 -262 L-4 -258 L0 -272 L8 -256 L16 -262 Q8 -240 14 -210Z", ("#c99a6a", "#8a5a38", "#4a2c20"), (-10, -260), (14, -210), 2)
        crown = hide(d, "M-48 -262 Q-62 -286 -38 -298 Q-34 -324 -6 -320 Q16 -334 34 -314 Q60 -310 54 -284 Q62 -262 38 -258 Q20 -248 2 -258 Q-24 -246 -48 -262Z", ("#ffe3ec", "#f79ab8", "#b04a80"), (-40, -320), (40, -256)) + "".join(circle(x, y, r, fill="#fff3f6", opacity=0.9) for x, y, r in ((-26, -290, 4), (0, -304, 5), (26, -292, 4), (8, -278, 3.4), (-12, -272, 3), (38, -276, 3)))
        seat = group(blanket(d, 0, 0, 78, 36), transform="translate(32,-214) rotate(8)")
        return (group(trunk, crown, transform="translate(-54,10) rotate(-7 0 -210)") + bushes + path("M-118 -112 Q-120 -92 -90 -84 Q-10 -66 78 -84 Q104 -92 98 -114Z", fill=d.slope((-100, -110), (60, -76), "#fff0c8", "#d8b070", "#8a6438"), stroke=LINE, stroke_width=2.3)
                + hide(d, "M-122 -106 Q-124 -214 -10 -220 Q96 -216 100 -108 Q-10 -84 -122 -106Z", shell, (-90, -210), (60, -96), 2.6) + path(plates, fill=moss[1], fill_opacity=0.35, stroke=shell[2], stroke_width=3, stroke_linejoin="round") + path("M-96 -150 Q-84 -196 -34 -208 Q-70 -186 -82 -146Z", fill=WHITE, opacity=0.4)
                + gilt(d, "M-122 -114 Q-10 -90 100 -116 L101 -104 Q-10 -78 -122 -102Z", 2) + jewel(d, -10, -100, 12, ("#f0ffd0", "#8fe04c", "#2f6a1c")) + seat)

    def neck(d):
        return hide(d, "M58 -150 Q84 -170 108 -176 L132 -136 Q104 -126 84 -100 Q60 -112 58 -150Z", skin, (60, -170), (110, -110)) + line(d, "M74 -146 Q80 -132 78 -116 M90 -156 Q98 -142 96 -126", 2, skin[2])

    def head(d):
        return (hide(d, "M90 -158 Q88 -200 128 -208 Q168 -210 178 -180 Q186 -158 170 -148 Q146 -136 118 -138 Q96 -142 90 -158Z", skin, (96, -206), (160, -138)) + line(d, "M178 -162 Q158 -150 138 -156", 2.4) + path("M172 -178 q-5 -1 -6 4", fill="none", stroke=LINE, stroke_width=2.2, stroke_linecap="round")
                + eye(d, 142, -180, "#c9862a", 1.15, False) + path("M110 -202 Q112 -222 128 -226 Q126 -214 134 -208 Q142 -222 154 -220 Q150 -208 142 -204Z", fill=d.down(*moss), stroke=LINE, stroke_width=2, stroke_linejoin="round") + ellipse(126, -160, 9, 5, fill="#f2707a", opacity=0.35) + jewel(d, 112, -186, 8, ("#f0ffd0", "#8fe04c", "#2f6a1c")))

    def jaw(d):
        return hide(d, "M114 -152 L172 -154 Q168 -136 140 -132 Q118 -134 112 -144Z", ("#fff6d8", "#d8d89a", "#8aa05c"), (114, -152), (160, -134))

    def tail(d):
        return hide(d, "M-106 -116 Q-134 -112 -154 -88 Q-130 -82 -104 -90Z", skin, (-150, -110), (-106, -90))

    return [Part("tail", "body", (-106, -102), 12, (-160, -124, -96, -76), tail), *four_legs((52, -92, -42), (-66, -92, -42), leg, 44), Part("head", "body", (76, -128), 36, (50, -184, 140, -92), neck), Part("jaw", "face", (112, -150), 37, (104, -162, 180, -126), jaw), Part("face", "head", (106, -156), 38, (82, -234, 192, -130), head),
            Part("body", "hip", HIP, 56, (-130, -338, 110, -60), body)]


BEASTS = dict(drake=Beast(drake, (0, 50)), wolf=Beast(wolf, (-6, 38)), turtle=Beast(turtle, (36, 86)))


def pictures():
    for name, beast in BEASTS.items():
        yield from cut(name, beast.draw(), HIP)
