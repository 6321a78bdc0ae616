"""Small faces for what players write, in a field of 32. Each is put together of eyes, a mouth and what else tells its mood."""
from style import Drawing, circle, ellipse, group, path, star_points

LINE = "#4a2505"


def pair(left, turned=False):
    """The same on both sides; the right one may be the mirror's."""
    return group(left) + group(left, transform="translate(32 0) scale(-1 1)" if turned else "translate(11 0)")


def stroke(d, width=1.8, color=LINE):
    return path(d, fill="none", stroke=color, stroke_width=width, stroke_linecap="round", stroke_linejoin="round")


HEART = "M10.5 16.5 L6.8 12.6 Q6 10.2 8 9.6 Q9.8 9.4 10.5 11 Q11.2 9.4 13 9.6 Q15 10.2 14.2 12.6Z"
DROP = '<path d="{}" fill="#7ecbff" stroke="#2d6fb8" stroke-width="0.7"/>'
EYES = dict(
    dots=pair(ellipse(10.5, 13, 1.6, 2.3, fill=LINE)), happy=pair(stroke("M8 14 Q10.5 10.6 13 14")), shut=pair(stroke("M8 12.6 Q10.5 15.4 13 12.6")), lines=pair(stroke("M8 13.2 H13")),
    squint=pair(stroke("M8.4 10.8 L12.6 13 L8.4 15.2"), True), wink=ellipse(10.5, 13, 1.6, 2.3, fill=LINE) + stroke("M19 13.2 Q21.5 11.4 24 13.2"), hearts=pair(path(HEART, fill="#e0406a")),
    glasses=path("M5 10 H27 V12 Q26 17 21.5 17 Q17.6 17 17 12.6 H15 Q14.4 17 10.5 17 Q6 17 5 12Z", fill="#1c2046") + stroke("M8 12 L10 14.6 M20 12 L22 14.6", 0.9, "#8fa2e8"),
    wide=pair(circle(10.5, 12.6, 3, fill="#ffffff", stroke=LINE, stroke_width=0.9) + circle(10.5, 12.8, 1.3, fill=LINE)), aside=pair(stroke("M8 11.6 H13") + circle(12, 13.4, 1.5, fill=LINE)),
    crosses=pair(stroke("M8.4 11 L12.6 15.2 M12.6 11 L8.4 15.2")), cross=pair(stroke("M7.6 10 L12.8 12.2") + ellipse(10.8, 14, 1.5, 2, fill=LINE), True), sad=pair(stroke("M7.8 11.6 L12.4 9.8") + ellipse(10.5, 14, 1.5, 2, fill=LINE), True))
MOUTHS = dict(
    smile=stroke("M10 19.6 Q16 25.4 22 19.6"), grin=path("M9 18.6 H23 Q22.6 26 16 26 Q9.4 26 9 18.6Z", fill="#ffffff", stroke=LINE, stroke_width=1.3) + stroke("M9.8 21.8 H22.2", 0.8),
    open=path("M9 18.6 H23 Q22.6 26.4 16 26.4 Q9.4 26.4 9 18.6Z", fill="#7a1f2a", stroke=LINE, stroke_width=1.3) + ellipse(16, 24.6, 3.6, 1.7, fill="#f0808f"), flat=stroke("M11 21.8 H21"), smirk=stroke("M11.5 22 Q18 23.4 21.6 19.6"),
    frown=stroke("M10.6 23.8 Q16 18.6 21.4 23.8"), round=ellipse(16, 22.4, 2.6, 3.2, fill="#7a1f2a", stroke=LINE, stroke_width=1.2), wail=path("M10.4 25.4 Q10.8 18.8 16 18.8 Q21.2 18.8 21.6 25.4Z", fill="#7a1f2a", stroke=LINE, stroke_width=1.2),
    kiss=stroke("M15 19.4 Q18.6 19.8 16 21.6 Q18.6 22.4 15 24.4", 1.5), tongue=stroke("M10 19.4 Q16 23.4 22 19.4") + path("M14 21.4 H20 V24.6 Q17 28.4 14 24.6Z", fill="#f0707f", stroke=LINE, stroke_width=1), wave=stroke("M10 22.4 Q12 20 14 22.2 T18 22.2 T22 21.8"),
    teeth=path("M9.6 19.4 H22.4 V24.6 H9.6Z", fill="#ffffff", stroke=LINE, stroke_width=1.2) + stroke("M13 19.6 V24.4 M16 19.6 V24.4 M19 19.6 V24.4 M9.8 22 H22.2", 0.7), none="")
MORE = dict(
    blush=pair(ellipse(7.6, 18, 2.4, 1.5, fill="#f2785c", opacity=0.65), True), tear=DROP.format("M8.4 15.6 Q11.4 20 8.4 21.4 Q5.4 20 8.4 15.6Z"), tears=pair(DROP.format("M7 14.6 H10.4 V27 Q7.6 26 5.6 23Z"), True), sweat=DROP.format("M25.4 4.6 Q29 10 25.4 11.6 Q21.8 10 25.4 4.6Z"),
    halo=ellipse(16, 3.4, 8.4, 2.2, fill="none", stroke="#8fd8ff", stroke_width=1.7), horns=pair(path("M5.4 9.6 Q2.4 5 4 1.6 Q8.4 2.4 10.6 5.4Z", fill="#8a50c8", stroke=LINE, stroke_width=0.9), True), heart=path(HEART, fill="#e0406a", transform="translate(15.6 11.6)"),
    sleep=stroke("M22 2.6 H27 L22 8 H27", 1.6, "#3f62c9") + stroke("M28 8.6 H31 L28 12 H31", 1.2, "#3f62c9"), steam=pair(path("M8 21.6 Q2 20 1.6 24.4 Q4 27.4 9 24.4Z", fill="#ffffff", stroke="#a9b8e6", stroke_width=0.8), True), star=path(star_points(25.6, 6.4, 5, 2), fill="#fff3a0", stroke=LINE, stroke_width=0.7),
    hands=pair(ellipse(4.6, 22, 3, 5, fill="#f4b13c", stroke=LINE, stroke_width=0.9), True))

# From 1f600 on, in the order of their numbers.
FACES = """dots grin, happy grin, happy open tears, dots open, happy open, happy open sweat, squint open, happy smile halo, cross smile horns, wink smile, happy smile blush, happy tongue, shut smile,
hearts open, glasses smile, aside smirk, dots flat, lines flat, aside frown, shut flat sweat, shut frown, dots wave, squint wave, dots kiss, wink kiss heart, happy kiss, shut kiss blush, dots tongue, wink tongue,
squint tongue, sad frown, sad wave, cross frown, cross frown red, sad frown tear, squint frown, shut frown steam, sad smile sweat, wide frown, sad wail, wide wail sweat, squint wail, shut round tear, squint open blush,
dots teeth, shut wail tears, dots round, wide flat, sad round sweat, wide round hands, wide open star, wide flat blush, shut round sleep, crosses round, dots none"""
# What older phones write.
MARKS = {"88": "wink open", "am": "hearts smile", "bs": "aside flat", "bz": "dots none hands", "ch": "dots tongue blush", "cool": "glasses smirk", "dhq": "shut round sleep", "dn": "cross wail steam", "fd": "wide teeth", "gz": "happy open star", "han": "lines flat sweat",
         "hx": "happy smile", "hxiao": "squint open tears", "hxiu": "shut smile blush"}


def face(parts):
    eyes, mouth, *more = parts.split()
    red = "red" in more
    d = Drawing(32, 32, 2)
    ground = d.round("#ffb08a", "#e8503c", "#b82a24", cx=0.36, cy=0.3, r=0.75) if red else d.round("#fff2a8", "#ffd045", "#f0a02c", cx=0.36, cy=0.3, r=0.75)
    d.add(circle(16, 17, 13.6, fill=ground, stroke="#a8611a", stroke_width=1.1), *(MORE[part] for part in more if part == "blush"))
    return d.add(EYES[eyes], MOUTHS[mouth], *(MORE[part] for part in more if part not in ("blush", "red")))


def pictures():
    for number, parts in enumerate(FACES.replace("\n", " ").split(",")):
        yield f"UIRes/ChatEmoji/{0x1f600 + number:x}", face(parts)
    for mark, parts in MARKS.items():
        yield f"UIRes/Emoji/{mark}", face(parts)
