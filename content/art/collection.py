"""What belongs to heroes, leaders and god beasts one by one: heads, costumes, parts and weapons."""
import json

from beasts import BEASTS
from cards import card
from figures import assembled, parts_of
from goods import PAW, SHIRT
from homes import pointer
from named import FIRE, FROST, NATURE, beast, standing as standing_hero
from people import COSTUMES, HEROES, head, hero_of, placed, portrait
from scenery import mix
from style import *

# By the heroes' ids: who wears which costume. The cook that heroes learn from is grik with an apron.
WORN = {1010: "mira", 1012: "mira_2", 1020: "toren", 1030: "orin", 3010: "brom", 3012: "brom", 3020: "dain", 4010: "nessa", 4020: "ivo", 5010: "sylva", 5011: "sylva_1", 5012: "sylva_2", 5020: "faye", 6010: "lyra", 6011: "lyra_1", 6012: "lyra", 6020: "runa", 7010: "kael",
        2010: "drake", 2020: "wolf", 2030: "turtle", 3910: "grik", 3920: "grik", 3930: "grik"}
SPECIAL = {3012: ("#fff6e0", "#c9824a"), 6012: ("#ffffff", "#f0b03c")}  # light and dark of costumes that look like others


def rescaled(drawing, size):
    drawing.scale = size / drawing.width
    return drawing


def bust(name, w=100, h=140):
    """Head and shoulders, for tall frames."""
    d = Drawing(w, h)
    if name in BEASTS:
        light, dark = dict(drake=("#8ff0e6", "#14506c"), wolf=("#d6e4ff", "#2c3a80"), turtle=("#d0f0a0", "#23503c"))[name]
        inside = Drawing(w, h)
        inside.add(rect(0, 0, w, h, fill=inside.down(light, dark)))
        inside.include(beast(name), transform=f"translate({dict(drake=-34, wolf=-24, turtle=-34)[name]},-2) scale(1.5)")
        inside.add(rect(0, h - 40, w, 40, fill=inside.down((0, INK, 0), (1, INK, 0.55))))
        return d.include(inside, clip_path=d.clip(rect(0, 0, w, h, 8)))
    light, dark = hero_of(name).ground
    clip = d.clip(rect(0, 0, w, h, 8))
    return d.add(group(rect(0, 0, w, h, fill=d.down(light, dark)), path(f"M0 {h * .7} L{w} {h * .2} V{h * .34} L0 {h * .86}Z", fill=WHITE, opacity=0.12), placed(head(d, name), w / 2 - 2, h * 0.47, 0.5), rect(0, h * 0.72, w, h * 0.28, fill=d.down((0, INK, 0), (1, INK, 0.55))), clip_path=clip))


def clothes(id, name):
    """A costume as an item: who wears it, and a clothes hanger's coin."""
    d = Drawing(96, 96)
    if name in BEASTS:
        d.include(beast(name))
    else:
        light, dark = SPECIAL.get(id, hero_of(name).ground)
        d.add(group(rect(0, 0, 96, 96, fill=d.round((0, light, 1), (1, dark, 1), cx=0.4, cy=0.3, r=0.85)), placed(head(d, name), 46, 43, 0.36), clip_path=d.clip(rect(0, 0, 96, 96, 10))))
    if id in SPECIAL:
        d.add(*[path(star_points(x, y, r, r * .24, 4), fill=WHITE) for x, y, r in ((14, 16, 9), (80, 12, 7), (88, 44, 6))])
    d.add(circle(78, 78, 15.5, fill="#0b102c"), circle(78, 78, 13.5, fill=d.down("#ffd0e4", "#e0608c", "#8d2458"), stroke="#fff0bd", stroke_width=1.8), group(path(SHIRT, fill=WHITE), transform="translate(68,68) scale(0.42)"))
    return d


# --- Parts of the god beasts: the body's spirit first, then three parts.
PART_MARKS = dict(
    flame="M26 3 Q42 20 39 32 Q36 44 24 44 Q11 44 9 31 Q9 22 17 14 Q18 22 23 24 Q20 12 26 3Z", claws="M8 6 Q22 10 22 32 Q20 40 16 43 Q19 24 8 6Z M20 4 Q34 9 34 31 Q32 40 28 43 Q31 23 20 4Z M32 6 Q44 12 43 30 Q42 37 39 40 Q41 22 32 6Z",
    scales="M24 4 L34 12 L24 22 L14 12Z M12 16 L22 25 L12 35 L3 25Z M36 16 L45 25 L36 35 L26 25Z M24 28 L34 37 L24 46 L14 37Z", wings="M4 40 Q4 14 28 4 Q24 12 44 8 Q40 16 36 18 Q42 20 38 28 Q32 26 30 30 Q30 38 22 38 Q20 34 14 36 Q8 36 4 40Z",
    breath="M4 16 H26 Q34 15 31 9 Q27 6 24 10 L20 7 Q25 0 33 3 Q40 9 34 19 Q32 21 28 21 H4Z M4 25 H36 Q45 27 41 35 Q35 41 29 34 L33 31 Q36 35 38 32 Q39 30 35 30 H4Z M10 34 H22 Q27 39 21 43 Q16 43 16 39 H10Z", fangs="M7 8 Q24 16 41 8 L38 18 Q36 40 30 43 Q26 32 27 20 H21 Q22 32 18 43 Q12 40 10 18Z",
    coat="M6 10 L14 4 L18 11 L24 3 L30 11 L34 4 L42 10 L38 20 L43 26 L36 31 L38 40 L29 37 L24 45 L19 37 L10 40 L12 31 L5 26 L10 20Z", paws=PAW,
    shell="M4 32 Q5 8 24 7 Q43 8 44 32 Q24 40 4 32Z M24 12 L14 18 L17 28 H31 L34 18Z M6 37 Q24 45 42 37 L40 42 Q24 48 8 42Z", beak="M4 18 Q10 5 26 6 Q42 8 44 27 Q45 34 42 38 Q36 30 26 29 Q10 30 4 18Z M10 33 Q22 34 34 38 Q24 45 14 41Z", fins="M6 8 Q34 8 43 42 Q34 34 28 38 Q24 28 18 32 Q16 20 9 22 Q10 14 6 8Z", tide="M4 38 Q6 14 26 10 Q42 10 42 24 Q40 32 32 30 Q36 22 28 20 Q20 20 20 30 Q24 38 44 36 L44 42 H4Z")
PARTS = dict(drake=(FIRE, "flame claws scales wings"), wolf=(FROST, "breath fangs coat paws"), turtle=(NATURE, "tide beak shell fins"))


def part(colors, shape):
    d = Drawing(72, 72)
    light, middle, dark = colors
    hexagon = "M36 3 L65 19.5 V52.5 L36 69 L7 52.5 V19.5Z"
    return d.add(path(hexagon, fill="#0b102c", stroke="#0b102c", stroke_width=4, stroke_linejoin="round"), path(hexagon, fill=d.round((0, mix(middle, light, 0.3), 1), (0.6, mix(middle, dark, 0.5), 1), (1, dark, 1), cx=0.4, cy=0.32, r=0.75), stroke=d.down("#fff0bd", "#eebd5a", "#a9681f"), stroke_width=3, stroke_linejoin="round"),
                 group(path(shape, fill=dark, stroke=dark, stroke_width=5, stroke_linejoin="round", opacity=0.8, fill_rule="evenodd"), path(shape, fill=d.down(WHITE, light, middle), fill_rule="evenodd"), transform="translate(16,16) scale(0.84)"))


def drawn(d, name):
    """The leader's own weapon, around the middle of 420 units."""
    shown = [part for part in parts_of(name) if part.name in ("weapon", "shield")]
    left, top, right, bottom = (pick(part.box[i] for part in shown) for i, pick in enumerate((min, min, max, max)))
    if name == "mira":  # the sword lies across her shield
        sword, shield = (next(part for part in shown if part.name == word) for word in ("weapon", "shield"))
        return group(group(shield.draw(d), transform="translate(210,216) scale(2.7) translate(-74,134)"), group(sword.draw(d), transform="translate(210,214) rotate(70) scale(2.1) translate(84,164)"))
    scale = 350 / max(right - left, bottom - top)
    return group(*[part.draw(d) for part in shown], transform=f"translate(210,210) rotate({dict(toren=72, orin=24)[name]}) scale({scale:.2f}) translate({-(left + right) / 2},{-(top + bottom) / 2})")


def weapon(name):
    """The weapon in its circle, as its talents grow around it."""
    d = Drawing(420, 420)
    light, dark = hero_of(name).ground
    d.add(circle(210, 210, 206, fill=d.round((0, light, 0.75), (0.55, light, 0.22), (1, light, 0))), *[circle(210, 210, r, fill="none", stroke=GOLD, stroke_width=w, stroke_opacity=o) for r, w, o in ((186, 3, 0.8), (176, 1.4, 0.6), (128, 1.4, 0.4))],
          *[group(path(star_points(210, 24, 10, 3, 4), fill=CREAM), transform=f"rotate({a} 210 210)") for a in range(0, 360, 30)])
    return d.add(drawn(d, name))


def floating(name):
    """The same as a figure, which floats above its light; moved by "Spine/weapon.json"."""
    light, _ = hero_of(name).ground
    halo, blade = Drawing(420, 420), Drawing(420, 420)
    yield f"Spine/weapon_{name}/halo", halo.add(circle(210, 210, 206, fill=halo.round((0, WHITE, 0.7), (0.4, light, 0.5), (1, light, 0))))
    yield f"Spine/weapon_{name}/weapon", blade.add(drawn(blade, name))
    rows = [dict(name=part, picture=part, parent="hip", pivot=[210, 210], at=[0, 0], order=order) for order, part in enumerate(("halo", "weapon"), 1)]
    yield f"Spine/weapon_{name}/parts.json", json.dumps({"root": {"name": "hip", "at": [0, -210]}, "parts": rows}) + "\n"


# Where the page of the god beasts looks when a part is chosen, on the whole figure; the cores lie in its breast.
LOOK_AT = dict(drake=((50, -24), (-40, -130), (-80, -250), (56, -150)), wolf=((150, -204), (-40, -130), (50, -20), (70, -168)), turtle=((150, -170), (-20, -160), (60, -36), (-10, -110)))
UNIT = 0.03  # of these figures in windows


CHIN = dict(drake=318, wolf=380, turtle=428)  # on the page, below which a line hides no face


def close_ups(name):
    """Place and scale of the figure's holder, and the pointer to what is looked at. So near the beast just fits between the
    page's head and the row of beasts."""
    for part, (x, y) in enumerate(LOOK_AT[name], 1):
        view, scale, place = (f"Equip{part}", 50, (480, 588)) if part < 4 else ("Core", 44, (round(380 - x * 44 * UNIT), round(368 - y * 44 * UNIT)))
        yield f"Prefab/{name}_{view}.json", json.dumps(dict(at=[*place, 0], scale=scale)) + "\n"
        if part < 4:
            spot = (round(place[0] + x * scale * UNIT) - 320, round(place[1] + y * scale * UNIT) - 104)
            yield f"UIRes/NewGodBeastWindow/line_{name}_{part}", pointer(570, 490, spot, (560, 92 * part - 72), None if x > 100 else CHIN[name] - 104)


def standing(name):
    """A beast as large as the heroes' standing pictures."""
    d = Drawing(300, 320)
    return d.add(ellipse(150, 304, 112, 13, fill=d.round((0, INK, 0.5), (1, INK, 0))), group(assembled(d, BEASTS[name].draw()), transform=f"translate({dict(drake=166, wolf=150, turtle=138)[name]},304) scale(0.74)"))


def pictures():
    for name in BEASTS:
        yield f"UIRes/HeroPicture/{name}", standing(name)
        yield from close_ups(name)
        yield f"UIRes/HeroIcon/{name}", rescaled(beast(name), 88)
        yield f"UIRes/PlayerHeadIcon/{name}", rescaled(beast(name), 88)
        colors, marks = PARTS[name]
        for number, word in enumerate(marks.split()):
            yield f"UIRes/GodBeastIcon/{name}_{number}", part(colors, PART_MARKS[word])
    for name in COSTUMES:
        yield f"UIRes/HeroIcon/{name}", portrait(name)
        yield f"UIRes/HeroPicture/{name}", standing_hero(name)
    for name in [*HEROES, *COSTUMES, *BEASTS]:
        yield f"UIRes/HeroIconPVP/{name}", rescaled(bust(name), 150)
    yield "UIRes/FashionPicture/grik", rescaled(card("grik"), 240)
    for id, name in WORN.items():
        yield f"UIRes/FashionPicture/{id}", rescaled(clothes(id, name), 88)
    for name in ("mira", "toren", "orin"):
        yield f"UIRes/TalentPicture/weapon_{name}", weapon(name)
        yield from floating(name)
