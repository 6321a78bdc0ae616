"""What the battle needs of each hero: the unit, its poses and skills as sequences, and the pictures of effects."""
import json
from pathlib import Path

from figures import FIGURES
from style import *

SPINE = Path(__file__).parent.parent / "Spine"
MOTIONS = json.loads((SPINE / "human.json").read_text())["animations"]
POSES = ("stand born atked atked_light atked_floated floated fall fallend getup dead swim stiff thanatos accumulat_force protect useitem win_start win_end").split()
SAME = dict(recover="getup", skill01_ready_start="accumulat_force", skill01_ready_loop="accumulat_force")  # pose: the motion that stands in
# By the motion of the first skill: when it hits, with what, and how it sounds.
ATTACKS = dict(skill01=(0.42, "Hit_Normal", "sword"), shoot=(0.7, "Hit_Arrow", "bow"), cast=(0.58, "Hit_Magic", "magic"))

TWO_FORMS = ("toren", "ivo")  # whose first skill looks different when it is stronger


def length(motion):
    return max(key[0] for part in MOTIONS[motion].values() for keys in part.values() for key in keys)


def clip(kind, start, duration, **fields):
    return dict(kind=kind, start=round(start, 3), duration=round(duration, 3), **fields)


def pose(motion):
    return [clip("PlaySpineAnim", 0, length(motion), animName=motion)]


def skill(motion, hit, effect, sound):
    """Goes there if it must, hits once for each act, and comes back."""
    whole, way = length(motion), 0.25 if motion == "skill01" else 0.0
    at, end = way + hit, way + whole
    tracks = [("Body", [clip("PlaySpineAnim", way, whole, animName=motion), clip("PlaySpineAnim", end, way or 0.1, animName="stand")]),
              ("Hit", [clip("AttackPlayable", at, 0.1, attackInfo=dict(hitEffectName=effect)), clip("CheckAttackJump", at + 0.1, 0, jumpTimeMsec=100), clip("GoBackTimeline", at + 0.15, 0, goBackToTime=round(max(0, at - 0.1), 3))]),
              ("Sound", [clip("PlaySound", at - 0.08, 0.5, musicNameList=[sound])])]
    if way:
        tracks.append(("Way", [clip("MovePlayable", 0, way, moveToTarget=True, offset=[-130, 0, 0]), clip("MovePlayable", end, way, moveBack=True)]))
    return tracks


def sequence(tracks):
    rows = ",\n  ".join(json.dumps(dict(name=name, clips=clips)) for name, clips in tracks)
    return '{"tracks": [\n  %s\n]}\n' % rows


def unit(name):
    return json.dumps({"does": [{"kind": "Director"}, {"kind": "Avatar", "skeletonAnimation": "skeleton", "shadowpublic": "shadow/ground", "skillObj": "skillObj"}],
                       "children": [{"name": "skeleton", "does": [{"kind": "Figure"}]},
                                    {"name": "shadow", "children": [{"name": "ground", "at": [0, 4, 0], "does": [{"kind": "Sprite", "picture": "Effect/Parts/shadow", "sortingOrder": -200}]}]},
                                    {"name": "skillObj"}]}) + "\n"


def effect_parts():
    def plain(width, height, *shapes, d=None):
        return (d or Drawing(width, height)).add(*shapes)

    d = Drawing(150, 36)
    yield "shadow", plain(150, 36, ellipse(75, 18, 74, 17, fill=d.round((0, INK, 0.55), (0.6, INK, 0.35), (1, INK, 0))), d=d)
    for name, color in dict(spark=CREAM, ember="#ff9a3c", leaf="#8fe07a", frost="#a8e4ff", dusk="#b07af5").items():
        d = Drawing(32, 32)
        yield name, plain(32, 32, circle(16, 16, 16, fill=d.round((0, WHITE, 1), (0.3, color, 0.9), (1, color, 0))), d=d)
    d = Drawing(240, 160)
    yield "slash", plain(240, 160, path("M10 130 Q90 -20 230 30 Q120 20 10 130Z", fill=d.slope((10, 130), (230, 30), ("0", WHITE, 0), ("0.6", "#cfe4ff", 0.9), ("1", WHITE, 1))), d=d)
    for name, color in dict(ring_blue="#7fc4ff", ring_red="#ff8a7a", ring_gold=GOLD).items():
        d = Drawing(170, 60)
        glow = d.round((0, color, 0.15), (0.75, color, 0.35), (0.9, color, 0.95), (1, color, 0))
        yield name, plain(170, 60, ellipse(85, 30, 84, 29, fill=glow), d=d)
    d = Drawing(90, 60)
    yield "bolt", plain(90, 60, path("M2 30 Q40 6 66 6 A24 24 0 0 1 66 54 Q40 54 2 30Z", fill=d.slope((2, 30), (90, 30), ("0", VIOLET, 0), ("0.6", VIOLET, 0.8), ("1", "#e9d4ff", 1))), circle(66, 30, 13, fill=WHITE, opacity=0.9), d=d)


def pictures():
    for name, drawing in effect_parts():
        yield f"Effect/Parts/{name}", drawing
    for name in FIGURES:
        folder = f"Avatar/Avatar_{name}_0"
        yield f"{folder}/Avatar_{name}_0.json", unit(name)
        for motion in POSES:
            yield f"{folder}/Skill_{name}_{motion}.json", sequence([("Body", pose(motion))])
        for state, motion in SAME.items():
            yield f"{folder}/Skill_{name}_{state}.json", sequence([("Body", pose(motion))])
        own = json.loads((SPINE / name / "Anim0/skeleton_SkeletonData.json").read_text())
        motion = own.get("animations", {}).get("skill01", "skill01")
        hit, effect, sound = ATTACKS[motion]
        yield f"{folder}/Skill_{name}_skill01.json", sequence(skill(motion, hit, effect, sound))
        yield f"{folder}/Skill_{name}_skill02.json", sequence(skill(motion, hit, "Hit_Strong", sound))
        yield f"{folder}/Skill_{name}_help.json", sequence(skill("cast", 0.58, "Hit_Light", "heal"))
        if name in TWO_FORMS:
            yield f"{folder}/Skill_{name}_skill01_1.json", sequence(skill(motion, hit, effect, sound))
            yield f"{folder}/Skill_{name}_skill01_2.json", sequence(skill(motion, hit, "Hit_Strong", sound))
