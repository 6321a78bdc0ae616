"""Effects of windows as object templates: white pictures that get their colour, and how they move.

An effect is a few layers. Those that fly are particles, those that grow, turn and fade are sprites with keys like
[second, value ...]. What loops goes on until its holder is emptied, the rest plays once.
"""
import json
from math import cos, radians, sin
from random import Random

from scenery import mix
from style import *

FIRE, ICE, BLOOM, MAGIC, SUN, BLOOD, SEA, PALE = "#ff9a3c", "#8fdcff", "#9be87a", "#b98aff", "#ffd76a", "#ff5c5c", "#5fe6d8", "#e6ecff"


def textures():
    """All white and soft, so that a tint gives them any colour."""
    def plain(width, height, *shapes, d):
        return d.add(*shapes)

    d = Drawing(160, 160)
    yield "glow", plain(160, 160, circle(80, 80, 80, fill=d.round((0, WHITE, 1), (0.35, WHITE, 0.55), (1, WHITE, 0))), d=d)
    d = Drawing(64, 64)
    yield "star", plain(64, 64, circle(32, 32, 22, fill=d.round((0, WHITE, 0.6), (1, WHITE, 0))), path(star_points(32, 32, 31, 4.5, 4), fill=WHITE), d=d)
    d = Drawing(240, 240)
    yield "halo", plain(240, 240, circle(120, 120, 119, fill=d.round((0, WHITE, 0), (0.78, WHITE, 0), (0.9, WHITE, 0.95), (1, WHITE, 0))), d=d)
    d = Drawing(400, 400)
    light = d.glow(200, 200, 198, (0, WHITE, 0.9), (0.4, WHITE, 0.4), (1, WHITE, 0))
    rays = []
    for i in range(16):
        half, reach = 3 if i % 2 else 7, 198
        a, b = radians(i * 22.5 - half), radians(i * 22.5 + half)
        rays.append(path(f"M200 200 L{200 + reach * cos(a):.1f} {200 + reach * sin(a):.1f} L{200 + reach * cos(b):.1f} {200 + reach * sin(b):.1f}Z", fill=light))
    yield "rays", plain(400, 400, *rays, d=d)
    d = Drawing(110, 380)
    yield "beam", plain(110, 380, path("M16 0 H94 L108 340 Q55 392 2 340Z", fill=d.slope((0, 0), (0, 380), (0, WHITE, 0), (0.6, WHITE, 0.35), (0.92, WHITE, 0.8), (1, WHITE, 0))), path("M42 0 H68 L74 350 Q55 364 36 350Z", fill=d.slope((0, 0), (0, 380), (0, WHITE, 0), (0.9, WHITE, 0.9), (1, WHITE, 0))), d=d)
    d = Drawing(120, 120)
    random = Random(3)
    yield "smoke", plain(120, 120, *[circle(random.randint(40, 80), random.randint(40, 80), random.randint(24, 38), fill=d.round((0, WHITE, 0.5), (1, WHITE, 0))) for _ in range(7)], d=d)
    d = Drawing(44, 64)
    yield "flame", plain(44, 64, path("M22 2 Q44 30 40 46 Q36 62 22 62 Q8 62 4 46 Q2 34 12 22 Q12 32 18 32 Q14 14 22 2Z", fill=d.slope((0, 0), (0, 64), (0, WHITE, 0.3), (0.6, WHITE, 0.9), (1, WHITE, 0.5))), path("M22 28 Q32 42 30 50 Q28 58 22 58 Q15 58 14 50 Q14 40 22 28Z", fill=WHITE), d=d)
    d = Drawing(8, 90)
    yield "streak", plain(8, 90, rect(1.5, 0, 5, 90, 2.5, fill=d.slope((0, 0), (0, 90), (0, WHITE, 0), (0.8, WHITE, 0.9), (1, WHITE, 1))), d=d)
    d = Drawing(160, 6)
    yield "dash", plain(160, 6, rect(0, 1, 160, 4, 2, fill=d.slope((0, 0), (160, 0), (0, WHITE, 1), (0.3, WHITE, 0.8), (1, WHITE, 0))), d=d)
    d = Drawing(36, 26)
    yield "petal", plain(36, 26, path("M2 14 Q10 -2 34 6 Q30 26 10 24 Q4 22 2 14Z", fill=d.slope((0, 0), (36, 26), WHITE, "#dcdce8")), path("M6 14 Q18 12 30 8", fill="none", stroke="#b0b0c4", stroke_width=1.4), d=d)
    d = Drawing(26, 44)
    yield "shard", plain(26, 44, path("M13 0 L26 16 L13 44 L0 16Z", fill=d.slope((0, 0), (26, 44), WHITE, "#d0d0e0")), path("M13 0 L17 16 L13 44 L0 16Z", fill=WHITE), d=d)
    d = Drawing(200, 420)
    bolt = "M112 0 L70 150 L104 146 L52 280 L92 272 L60 420 L150 230 L108 238 L156 120 L118 126 L150 0Z"
    yield "lightning", plain(200, 420, path(bolt, fill=WHITE, opacity=0.5, filter=d.blur(9)), path(bolt, fill=WHITE), d=d)
    d = Drawing(300, 300)
    ring = dict(fill="none", stroke=WHITE)
    signs = [group(path(star_points(150, 28, 9, 3, 4), fill=WHITE), transform=f"rotate({i * 30} 150 150)") for i in range(12)]
    yield "circle", plain(300, 300, circle(150, 150, 148, fill=d.round((0, WHITE, 0.3), (1, WHITE, 0))), circle(150, 150, 140, stroke_width=4, **ring), circle(150, 150, 104, stroke_width=3, **ring), *signs, *[rect(76, 76, 148, 148, stroke_width=2.4, transform=f"rotate({t} 150 150)", **ring) for t in (0, 30, 60)], d=d)


class Effect:
    def __init__(self, loop=False, destroy=None, layer=0, sound=None):
        """`destroy` seconds after its start a battle's effect ends itself; those of windows belong to their holder."""
        self.loop, self.destroy, self.layer, self.sound, self.children, self.moves = loop, destroy, layer, sound, [], {}

    def add(self, behaviour, at=(0, 0), name=None, **keys):
        name = name or f"part{len(self.children) + 1}"
        self.children.append(dict(name=name, at=[*at, 0], does=[behaviour]))
        if keys:
            self.moves[name] = {change: list({key[0]: [round(value, 3) for value in key] for key in track}.values()) for change, track in keys.items()}
        return self

    def fly(self, picture, color, count=0, rate=0, speed=(40, 120), life=(0.5, 1), size=(0.3, 0.8), direction=(0, 360), area=(0, 0), gravity=0, spin=0, seconds=0, to=None, additive=True, **place):
        """Particles: `count` at once, `rate` a second."""
        values = dict(kind="Particles", picture=f"Effect/Glow/{picture}", perSecond=rate, life=life, speed=speed, size=size)
        values |= {"from": color, "to": (to or color) + "00"}
        for key, value, usual in (("burst", count, 0), ("direction", direction, (0, 360)), ("area", area, (0, 0)), ("spin", spin, 0), ("emitting", seconds, 0), ("additive", additive, True)):
            if value != usual:
                values[key] = value
        if gravity:
            values["gravity"] = [0, gravity]
        return self.add(values, **place)

    def show(self, picture, color, additive=True, **place):
        return self.add(dict(kind="Sprite", picture=f"Effect/Glow/{picture}", tint=color, additive=additive), **place)

    # What many effects are made of.
    def flash(self, color, size=1.6, at=(0, 0), start=0.0, seconds=0.5):
        return self.show("glow", color, at=at, scale=[[0, 0, 0], [start, 0, 0], [start + seconds * 0.25, size, size], [start + seconds, size * 1.3, size * 1.3]], alpha=[[0, 1], [start + seconds * 0.3, 1], [start + seconds, 0]])

    def wave(self, color, size=1.5, at=(0, 0), start=0.0, seconds=0.6, flat=1.0):
        return self.show("halo", color, at=at, scale=[[0, 0, 0], [start, 0, 0], [start + seconds, size, size * flat]], alpha=[[0, 1], [start + seconds * 0.4, 1], [start + seconds, 0]])

    def shine(self, color, size=1.0, start=0.0, seconds=1.5, at=(0, 0)):
        """Rays that turn behind something."""
        return self.show("rays", color, at=at, turn=[[0, 0], [start + seconds, 40]], scale=[[0, 0, 0], [start, 0, 0], [start + 0.25, size, size], [start + seconds, size, size]], alpha=[[0, 1], [start + seconds * 0.6, 1], [start + seconds, 0]])

    def gather(self, picture, color, count, radius, seconds, size=0.8):
        """Lights that come together in the middle."""
        for i in range(count):
            x, y = radius * cos(radians(i * 360 / count)), radius * sin(radians(i * 360 / count))
            late = 0.08 * (i % 3)
            self.show(picture, color, at=(round(x), round(y)), move=[[0, round(x), round(y)], [late, round(x), round(y)], [late + seconds, 0, 0]], scale=[[0, 0, 0], [late + 0.15, size, size], [late + seconds, size * 0.4, size * 0.4]], alpha=[[0, 1], [late + seconds * 0.9, 1], [late + seconds, 0]])
        return self

    def beam(self, color, at=(0, 0), start=0.0, seconds=1.0, wide=1.0, tall=1.0, name=None):
        return self.show("beam", color, at=(at[0], at[1] + round(170 * tall)), name=name, scale=[[0, 0, tall], [start, 0, tall], [start + 0.18, wide, tall], [start + seconds, wide * 0.2, tall]], alpha=[[0, 1], [start + seconds * 0.6, 1], [start + seconds, 0]])

    def template(self):
        does = []
        if self.destroy is not None:
            values = dict(kind="PrefabEffect", autoDestroyTime=self.destroy, layer=self.layer)
            does.append({key: value for key, value in values.items() if value})
        if self.moves:
            state = dict(moves=self.moves)
            if self.loop:
                state["loop"] = True
            does.append(dict(kind="AnimationPlayer", state="Show", states=dict(Show=state)))
        if self.sound:
            does.append(dict(kind="AutoPlaySound", musicNameList=[self.sound]))
        return dict(does=does, children=self.children)

    def text(self):
        rows = ",\n  ".join(json.dumps(child) for child in self.children)
        does = ",\n  ".join(json.dumps(one) for one in self.template()["does"])
        return '{"does": [\n  %s],\n "children": [\n  %s]}\n' % (does, rows)


def pulse(color, picture="halo", size=1.0, flat=1.0, seconds=1.2):
    """A light that breathes as long as it is shown."""
    return Effect(loop=True).show(picture, color, scale=[[0, size, size * flat], [seconds / 2, size * 1.1, size * 1.1 * flat], [seconds, size, size * flat]], alpha=[[0, 0.55], [seconds / 2, 1], [seconds, 0.55]])


def summoned(color, rank):
    """The better the hero, the more light."""
    wide, tall = 3.4 + rank * 0.4, 1.4  # more than any hero, and down to the ground
    made = Effect().show("beam", color, at=(0, -172 + round(170 * tall)), scale=[[0, 0, tall], [0.18, wide, tall], [1.2, wide, tall]], alpha=[[0, 0.8], [0.4, 0.7], [1.2, 0]])
    made.flash(color, 1.4 + rank * 0.3, start=0.1, seconds=0.8).wave(color, 1.2 + rank * 0.25, at=(0, -110), flat=0.35, start=0.1)
    made.fly("star", color, count=8 + rank * 9, speed=(120, 260 + rank * 40), life=(0.5, 1.2), size=(0.25, 0.5 + rank * 0.1), gravity=-160)
    if rank > 2:
        made.shine(color, 0.9 + rank * 0.12, start=0.15, seconds=2.4)
    if rank > 3:
        made.fly("petal", WHITE, rate=26, seconds=1.6, speed=(40, 120), direction=(240, 300), area=(420, 40), at=(0, 220), life=(1, 2), size=(0.4, 0.9), spin=140, gravity=-40, additive=False)
        made.show("circle", color, at=(0, -110), scale=[[0, 0, 0], [0.3, 1.2, 0.42], [2.6, 1.25, 0.44]], alpha=[[0, 1], [1.9, 1], [2.6, 0]])
    return made


def fire(color, leaves):
    """The god beast's points of fire: they light up, or go out."""
    if leaves:
        return Effect().flash(color, 0.5, seconds=0.35).fly("smoke", mix(color, WHITE, 0.5), count=6, speed=(20, 60), direction=(70, 110), life=(0.4, 0.8), size=(0.15, 0.35))
    return Effect().flash(color, 0.7, seconds=0.4).wave(color, 0.35, seconds=0.4).fly("flame", color, count=8, speed=(40, 130), direction=(40, 140), life=(0.3, 0.6), size=(0.2, 0.45))


def leveled(color):
    """One beam for each hero who gives his experience; the window switches them by their number."""
    made = Effect().flash(color, 2.2, at=(0, 40), start=0.9, seconds=0.9).wave(color, 1.8, at=(0, -60), start=0.9, flat=0.35).fly("star", color, rate=40, seconds=1.8, at=(0, -60), area=(200, 30), speed=(80, 220), direction=(80, 100), life=(0.6, 1.1), size=(0.2, 0.55))
    slots = []
    for k in range(1, 6):
        x = (k - 3) * 110
        trail = Effect().show("star", color, at=(x, -230), name="light", move=[[0, x, -230], [0.15, x, -230], [0.95, 0, 20]], scale=[[0, 0, 0], [0.15, 1.4, 1.4], [0.95, 0.6, 0.6]], alpha=[[0, 1], [0.9, 1], [1, 0]]).beam(color, at=(x, -300), seconds=0.9, wide=0.5, tall=0.6)
        slots.append(dict(name=str(k), children=[dict(name=f"ui_jueseshengji_{k}", **trail.template())]))
    made.children.append(dict(name="text_ui_jueseshengji", children=slots))
    return made


def window_effects():
    e = Effect
    # Rewards, bars, the login, the city.
    yield "ui_huodewupin", e().shine(SUN, 1.2).flash(SUN, 1.8).fly("star", SUN, count=26, speed=(120, 380), life=(0.5, 1.1), size=(0.25, 0.7), gravity=-240)
    yield "ui_jindutiao_texiao", e(loop=True).fly("star", SUN, rate=26, speed=(20, 90), direction=(150, 210), life=(0.3, 0.7), size=(0.12, 0.35), area=(6, 16)).show("glow", SUN, scale=[[0, 0.3, 0.3], [0.4, 0.4, 0.4], [0.8, 0.3, 0.3]])
    yield "denglutexiao", e(loop=True).fly("petal", "#ffd0e4", rate=7, speed=(30, 80), direction=(200, 250), area=(1300, 60), at=(120, 340), life=(5, 9), size=(0.4, 0.9), spin=60, gravity=-6, additive=False).fly("glow", "#fff0c0", rate=6, speed=(8, 24), direction=(60, 120), area=(1100, 420), life=(2, 4), size=(0.03, 0.09))
    yield "ui_zhujiemian_kaishiyouxi", e(loop=True).fly("star", SUN, rate=9, speed=(6, 24), area=(240, 50), life=(0.5, 1.1), size=(0.15, 0.4)).show("glow", SUN, scale=[[0, 1.7, 0.4], [0.9, 2, 0.5], [1.8, 1.7, 0.4]], alpha=[[0, 0.25], [0.9, 0.5], [1.8, 0.25]])
    yield "ui_zhujiemian_maoxian", e(loop=True).fly("glow", SEA, rate=8, speed=(14, 40), direction=(70, 110), area=(180, 60), life=(1.2, 2.4), size=(0.04, 0.12)).fly("star", PALE, rate=3, speed=(4, 16), area=(200, 120), life=(0.5, 1), size=(0.15, 0.35))
    yield "ui_zhujiemian_maoxian_shangsheng", e().beam(SEA, wide=1.6, seconds=2.4).fly("star", SEA, rate=30, seconds=1.8, speed=(90, 220), direction=(82, 98), area=(150, 20), life=(0.7, 1.3), size=(0.2, 0.5))
    yield "ui_zhujiemian_yidianyuan", e(loop=True).show("circle", MAGIC, turn=[[0, 0], [12, 360]], scale=[[0, 0.5, 0.5], [12, 0.5, 0.5]], alpha=[[0, 0.5], [6, 0.8], [12, 0.5]]).fly("star", MAGIC, rate=7, speed=(10, 40), direction=(60, 120), area=(130, 40), life=(0.8, 1.5), size=(0.15, 0.4))
    yield "ui_zhucheng_effect_smoke", e().fly("smoke", "#d8dcf0", rate=34, seconds=1.6, speed=(30, 140), direction=(20, 160), area=(260, 20), life=(1.2, 2.6), size=(0.5, 1.5), gravity=20, additive=False)
    yield "wind", e(loop=True).fly("dash", PALE, rate=9, speed=(500, 900), direction=(176, 184), area=(40, 620), at=(700, 0), life=(0.8, 1.6), size=(0.3, 0.8), to=PALE).fly("smoke", PALE + "34", rate=2, speed=(90, 180), direction=(176, 184), area=(40, 500), at=(700, 0), life=(4, 7), size=(1, 2.4), to=PALE, additive=False)
    yield "yezi", e(loop=True).fly("petal", "#b8e07a", rate=5, speed=(90, 220), direction=(195, 235), area=(60, 640), at=(680, 120), life=(4, 7), size=(0.4, 0.9), spin=160, additive=False).fly("petal", "#f0b45c", rate=3, speed=(90, 200), direction=(195, 235), area=(60, 640), at=(680, 120), life=(4, 7), size=(0.4, 0.8), spin=-130, additive=False)
    yield "effect_blackground", e(loop=True).fly("smoke", "#0c103060", rate=5, speed=(14, 50), direction=(0, 180), area=(1280, 200), at=(0, -300), life=(4, 7), size=(2, 4.5), to="#0c1030", additive=False)
    yield "effect_shandian", e(loop=True).show("lightning", "#d0e0ff", at=(-300, 190), alpha=[[0, 0], [2.1, 0], [2.14, 1], [2.2, 0.2], [2.26, 0.9], [2.5, 0], [6, 0]]).show("lightning", "#e6d8ff", at=(360, 210), scale=[[0, -0.8, 0.8], [6, -0.8, 0.8]], alpha=[[0, 0], [4.6, 0], [4.64, 1], [4.7, 0.3], [4.76, 0.8], [5, 0], [6, 0]])
    # Heroes grow.
    yield "ui_hecheng", e().gather("star", SUN, 8, 210, 0.6, 1.1).flash(SUN, 2, start=0.6, seconds=0.5).wave(SUN, 1.5, start=0.62, seconds=0.45)
    yield "ui_jueseshengji", leveled(SUN)
    yield "ui_jueseshengxing", e().gather("star", SUN, 6, 240, 0.5, 1.3).flash(SUN, 2.6, start=0.5, seconds=0.8).shine(SUN, 1.3, start=0.5, seconds=1.8).fly("star", SUN, rate=44, seconds=1.2, speed=(120, 340), life=(0.6, 1.2), size=(0.25, 0.7), gravity=-200)
    yield "ui_jueseshengxingloop", e(loop=True).show("rays", SUN, turn=[[0, 0], [10, 360]], alpha=[[0, 0.6], [5, 0.8], [10, 0.6]]).fly("star", SUN, rate=12, speed=(20, 80), area=(260, 260), life=(0.6, 1.3), size=(0.15, 0.45))
    yield "ui_juesejinhua", pulse(SUN, size=0.8).fly("star", SUN, rate=14, speed=(20, 70), direction=(60, 120), area=(140, 30), life=(0.5, 1.1), size=(0.15, 0.4))
    yield "ui_juexing_hecheng_boom_xiao", e().flash(MAGIC, 1.0, seconds=0.45).wave(MAGIC, 0.6, seconds=0.5).fly("shard", MAGIC, count=12, speed=(80, 220), life=(0.3, 0.7), size=(0.2, 0.5), spin=240, gravity=-200)
    yield "ui_juexing_hecheng_text", e().show("circle", MAGIC, turn=[[0, 0], [2.6, 90]], scale=[[0, 0.2, 0.2], [0.4, 1.5, 1.5], [2.6, 1.7, 1.7]], alpha=[[0, 0], [0.3, 1], [2, 1], [2.6, 0]]).beam(MAGIC, at=(0, -160), wide=2.6, tall=1.3, start=0.2, seconds=2).flash(PALE, 3, start=0.3, seconds=1).fly("star", PALE, rate=50, seconds=1.6, speed=(100, 320), life=(0.6, 1.2), size=(0.25, 0.7))
    # Equipment, god beasts, the leader's weapon.
    yield "ui_zhuangbeichushou", e().flash(SUN, 1.4).fly("glow", SUN, count=18, speed=(60, 240), direction=(50, 130), life=(0.5, 0.9), size=(0.05, 0.12), gravity=-420).fly("star", SUN, count=10, speed=(60, 200), life=(0.4, 0.8), size=(0.2, 0.45))
    yield "ui_zhuangbeiqianghua", e().gather("glow", FIRE, 6, 170, 0.5, 0.4).flash(FIRE, 1.8, start=0.5, seconds=0.7).wave(SUN, 1.2, start=0.52).fly("star", FIRE, rate=50, seconds=0.9, speed=(120, 340), life=(0.3, 0.8), size=(0.2, 0.5), gravity=-380)
    yield "ui_EQ_Strengthen_Success_Upper", e().flash(SUN, 1.8).fly("star", SUN, count=34, speed=(140, 420), life=(0.5, 1.1), size=(0.25, 0.7), gravity=-260)
    yield "ui_EQ_Strengthen_Success_Bottom", e().shine(SUN, 1.2, seconds=2).wave(SUN, 1.6).beam(SUN, at=(0, -140), wide=1.8, seconds=1.4)
    yield "ui_EQ_Strengthen_Fail_Upper", e().fly("shard", "#a8b0c8", count=16, speed=(60, 200), direction=(30, 150), life=(0.6, 1.1), size=(0.25, 0.6), gravity=-520, spin=200, additive=False)
    yield "ui_EQ_Strengthen_Fail_Bottom", e().fly("smoke", "#4a5070", count=12, speed=(14, 70), direction=(20, 160), life=(0.9, 1.7), size=(0.5, 1.2), additive=False)
    yield "ui_lingshoushengji", e().beam(SEA, at=(0, -140), wide=2.4, tall=1.2, seconds=1.6).wave(SEA, 1.9, at=(0, -130), flat=0.35).fly("star", SEA, rate=46, seconds=1.2, speed=(100, 260), direction=(75, 105), area=(260, 40), at=(0, -110), life=(0.6, 1.2), size=(0.25, 0.6))
    yield "ui_lingshoushengji_tixing", pulse(SEA, "glow", 1.1, 0.45).fly("star", SEA, rate=10, speed=(10, 50), direction=(70, 110), area=(150, 30), life=(0.5, 1), size=(0.15, 0.35))
    yield "ui_shenqixianji", e().gather("shard", MAGIC, 10, 230, 0.7, 0.9).flash(MAGIC, 2.4, start=0.75, seconds=0.7).wave(PALE, 1.6, start=0.8).fly("flame", MAGIC, rate=40, seconds=1.1, speed=(60, 180), direction=(75, 105), area=(120, 30), life=(0.4, 0.9), size=(0.3, 0.8))
    yield "ui_yuanshen_hecheng", e(loop=True).show("glow", MAGIC, scale=[[0, 0.7, 0.7], [0.3, 0.85, 0.85], [0.6, 0.7, 0.7]]).show("star", WHITE, turn=[[0, 0], [0.6, 90]], scale=[[0, 1.2, 1.2], [0.3, 1.5, 1.5], [0.6, 1.2, 1.2]]).fly("star", MAGIC, rate=40, speed=(10, 60), life=(0.3, 0.7), size=(0.2, 0.5))
    yield "ui_yuanshen_hecheng_boom", e().flash(PALE, 3.4, seconds=0.9).wave(MAGIC, 2.4, seconds=0.8).shine(MAGIC, 1.5, seconds=1.6).fly("star", MAGIC, count=48, speed=(160, 520), life=(0.5, 1.2), size=(0.25, 0.8))
    # Summoning.
    for rank, (name, color) in enumerate(dict(N=PALE, R=BLOOM, SR=ICE, SSR=SUN, UR="#ff7ab8").items()):
        yield f"chouka_{name}", summoned(color, rank)
    yield "ui_chouka_ssrur", pulse(SUN, "rays", 0.5, 1, 3).fly("star", SUN, rate=12, speed=(10, 50), area=(130, 160), life=(0.5, 1.1), size=(0.15, 0.4))
    # Results and hints.
    yield "ui_jiesuanjiemian_texiao", e().shine(SUN, 1.5, seconds=3).flash(SUN, 2.4, seconds=1).fly("petal", "#ffe08a", rate=24, seconds=2.2, speed=(40, 120), direction=(230, 310), area=(700, 40), at=(0, 260), life=(1.2, 2.4), size=(0.4, 0.9), spin=200, gravity=-60, additive=False)
    yield "ui_jiesuanjiemian_texiao_2", e(loop=True).show("rays", SUN, turn=[[0, 0], [14, 360]], scale=[[0, 1.3, 1.3], [14, 1.3, 1.3]], alpha=[[0, 0.5], [7, 0.7], [14, 0.5]]).fly("star", SUN, rate=10, speed=(10, 50), area=(420, 240), life=(0.6, 1.4), size=(0.2, 0.5))
    yield "ui_guanqia_jiesuo", e().flash(SUN, 2.2, seconds=0.8).wave(PALE, 1.2, flat=0.4).fly("star", SUN, count=26, speed=(80, 300), life=(0.5, 1), size=(0.2, 0.5), gravity=-200)
    yield "ui_dianji_texiao", e(loop=True).wave(SUN, 0.55, seconds=0.9).wave(WHITE, 0.4, start=0.25, seconds=0.65)
    yield "ui_mijing_kuang", pulse(SEA, size=0.42, seconds=0.9).fly("star", SEA, rate=8, speed=(4, 20), area=(84, 84), life=(0.4, 0.9), size=(0.12, 0.3))
    yield "ui_shengli_texiao", victory()
    for color, name in ((ICE, "blue"), (BLOOD, "red")):
        yield f"ui_zhandouhaohuo_{name}qian", fire(color, False)
        yield f"ui_zhandouhaohuo_{name}hou", fire(color, True)
    yield "BattleUISpine", e().fly("dash", PALE, rate=60, speed=(900, 1500), direction=(178, 182), area=(60, 420), at=(700, 0), life=(0.4, 0.9), size=(0.4, 1.1), to=PALE).flash(PALE, 3, seconds=0.5)


def victory():
    return Effect().shine(SUN, 1.6, seconds=3.2).flash(PALE, 3, seconds=0.8).wave(SUN, 2.2).fly("star", SUN, count=40, speed=(180, 520), life=(0.7, 1.4), size=(0.3, 0.8), gravity=-300).fly("petal", "#ff9ab8", rate=30, seconds=2.4, speed=(40, 130), direction=(230, 310), area=(900, 40), at=(0, 300), life=(1.4, 2.6), size=(0.4, 0.9), spin=180, gravity=-60, additive=False)


def skill_effects():
    e = Effect
    yield "ui_shengli_texiao", victory()
    yield "ui_zhan_texiao", e(destroy=1.6, layer=300).flash(BLOOD, 2.6, seconds=0.7).shine(FIRE, 1.4, seconds=1.4).wave(SUN, 2).fly("star", FIRE, count=40, speed=(220, 620), life=(0.4, 0.9), size=(0.3, 0.8), gravity=-200)
    yield "zhandousuodingjuese", e(loop=True, destroy=0, layer=1).show("circle", BLOOD, at=(0, 130), turn=[[0, 0], [4, 360]], scale=[[0, 0.6, 0.6], [0.3, 0.5, 0.5], [4, 0.5, 0.5]], alpha=[[0, 0.9], [2, 0.6], [4, 0.9]])
    yield "lingshoutubiao", e(loop=True, destroy=0).show("halo", SUN, scale=[[0, 0.5, 0.5], [0.6, 0.56, 0.56], [1.2, 0.5, 0.5]], alpha=[[0, 0.6], [0.6, 1], [1.2, 0.6]]).fly("flame", FIRE, rate=20, speed=(30, 90), direction=(75, 105), area=(70, 10), at=(0, -20), life=(0.3, 0.7), size=(0.25, 0.6))
    yield "godbeastdragon_texiao_02", e(destroy=2.4, layer=300).fly("flame", FIRE, rate=90, seconds=1.4, speed=(420, 900), direction=(-22, 2), area=(16, 24), at=(-10, 160), life=(0.5, 1), size=(0.8, 2.2)).fly("glow", SUN, rate=30, seconds=1.4, speed=(300, 800), direction=(-24, 4), at=(-10, 160), life=(0.4, 0.9), size=(0.15, 0.5))
    # The god beasts' entrances, each in its own element.
    for beast, color, picture in (("drake", FIRE, "flame"), ("wolf", ICE, "shard"), ("turtle", BLOOM, "petal")):
        yield f"{beast}_texiao", e(destroy=2, layer=300).show("circle", color, at=(0, -120), scale=[[0, 0.3, 0.1], [0.3, 1.7, 0.55], [2, 1.8, 0.6]], alpha=[[0, 0], [0.2, 1], [1.5, 1], [2, 0]]).flash(color, 3, seconds=0.8).fly(picture, color, rate=60, seconds=1.3, speed=(120, 420), direction=(50, 130), area=(420, 40), at=(0, -140), life=(0.6, 1.2), size=(0.4, 1.2), spin=90)


def pictures():
    for name, drawing in textures():
        yield f"Effect/Glow/{name}", drawing
    for folder, source in (("UIEffect", window_effects), ("SkillEffect/Prefab", skill_effects)):
        for name, effect in source():
            yield f"Effect/{folder}/{name}.json", effect.text()
