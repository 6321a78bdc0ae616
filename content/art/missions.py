"""The pages of missions: places on maps, the maps' grounds, and the boxes that a day fills."""
import icons
import tales
from common import GILT
from style import *

PLACES = (icons.world, icons.hero, icons.sword, icons.armor, icons.summon)


def place(draw):
    """A medallion on a map, 96 across."""
    d = Drawing(96, 96)
    d.add(circle(48, 51, 45, fill=INK, opacity=0.45), circle(48, 48, 45, fill=d.down(*GILT), stroke="#3a1d10", stroke_width=2), circle(48, 48, 37, fill=d.round((0, "#5d82e8", 1), (1, "#1b2766", 1), cx=0.4, cy=0.3, r=0.8), stroke="#3a1d10", stroke_width=1.6))
    return d.include(icons.icon(draw), transform="translate(16,15) scale(1.34)")


def view(scene, w, h, x, y, scale, dark=0):
    """A part of a landscape, with round corners."""
    d = Drawing(w, h)
    frame = d.clip(rect(0, 0, w, h, 16))
    inner = Drawing(w, h)
    inner.include(scene, transform=f"translate({-x},{-y}) scale({scale})")
    if dark:
        inner.add(rect(0, 0, w, h, fill=NIGHT, opacity=dark))
    return d.include(inner, clip_path=frame)


def pictures():
    for number, draw in enumerate(PLACES, 1):
        yield f"UIRes/MissionWindow/place_{number}", place(draw)
    ruins = tales.layered(tales.battle_ruins)
    for number, scene in ((1, tales.lake()), (2, ruins)):
        yield f"UIRes/MissionWindow/group_{number}", view(scene, 474, 270, 120, 60, 0.62)
        yield f"UIRes/MissionWindow/map_{number}", view(scene, 1016, 500, 60, 60, 0.9, 0.42)
    yield "UIRes/MissionWindow/box", icons.icon(icons.chest, 72)
