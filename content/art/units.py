"""Units of the battle: their templates, and a sequence for each pose and skill."""
import json
from pathlib import Path

import effects
import moves
from beasts import BEASTS
from figures import COSTUMES, FIGURES

SPINE = Path(__file__).parent.parent / "Spine"
POSES = ("stand born atked atked_light atked_floated floated fall fallend getup dead swim stiff thanatos accumulat_force protect useitem win_start win_end").split()
SAME = dict(recover="getup", skill01_ready_start="accumulat_force", skill01_ready_loop="accumulat_force")  # pose: the motion that stands in
PEOPLE, BEAST = 0.62, 0.95  # how large they stand on the field
SMALL = dict(grik=0.5, chest=0.8)
# Who plays in the mini game: with the motion of a shot, whoever shoots.
MINI_GAME = dict(sylva="shoot", grik=None, morn=None)


def motions_of(name):
    """Its animations with their lengths. A figure that names another motion in a skill's place has that one's."""
    own = json.loads((SPINE / name / "Anim0/skeleton_SkeletonData.json").read_text())
    shared = json.loads((SPINE.parent / f"{own['like']}.json").read_text())["animations"]
    return {motion: max(key[0] for part in parts.values() for keys in part.values() for key in keys) for motion, parts in shared.items() if isinstance(parts, dict)}


def written(tracks):
    rows = ",\n  ".join(json.dumps(dict(name=name, clips=clips)) for name, clips in tracks)
    return '{"tracks": [\n  %s\n]}\n' % rows


def template(size, more=(), children=()):
    """The figure, its shadow, and what skills switch on."""
    return json.dumps({"does": [{"kind": "Director"}, {"kind": "Avatar", "skeletonAnimation": "skeleton", "shadowpublic": "shadow/ground", "skillObj": "skillObj"}, *more],
                       "children": [{"name": "skeleton", "scale": size, "does": [{"kind": "Figure"}]},
                                    {"name": "shadow", "children": [{"name": "ground", "at": [0, 2, 0], "scale": size * (2.3 if more else 1.1), "does": [{"kind": "Sprite", "picture": "Effect/Parts/shadow", "sortingOrder": -200}]}]},
                                    {"name": "skillObj"}, *children]}) + "\n"


def unit(name):
    lengths = motions_of(name)
    beast = name in BEASTS
    # A leader stands on its beast's back.
    saddle = [{"kind": "BindSpineBone", "boneName": "body", "offset": [*BEASTS[name].saddle, 0], "skeletonAnimation": "skeleton"}] if beast else []
    shoots = [{"name": "ShotPoint", "at": [70, 118, 0]}] if MINI_GAME.get(name) else []
    yield f"Avatar_{name}_0", template(BEAST if beast else SMALL.get(name, PEOPLE), saddle, shoots)
    for pose in POSES:
        if pose in lengths:
            yield f"Skill_{name}_{pose}", written([("Body", [dict(kind="PlaySpineAnim", start=0, duration=lengths[pose], animName=pose)])])
    for pose, motion in SAME.items():
        motion = pose if pose in lengths else motion
        if motion in lengths:
            yield f"Skill_{name}_{pose}", written([("Body", [dict(kind="PlaySpineAnim", start=0, duration=lengths[motion], animName=motion)])])
    if name in MINI_GAME:
        yield f"Skill_{name}_run", written([("Body", [dict(kind="PlaySpineAnim", start=0, duration=lengths["run"], animName="run")])])
    if MINI_GAME.get(name):
        yield f"Skill_{name}_shot", written([("Body", [dict(kind="PlaySpineAnim", start=0, duration=0.6, animName=MINI_GAME[name])])])
    if name not in moves.SKILLS:
        return
    skills = dict(moves.SKILLS[name])
    skills.setdefault("help", moves.shoots("HelpLight", "roar", "heal") if beast else moves.helps)
    for skill, build in skills.items():
        yield f"Skill_{name}_{skill}", written(moves.tracks(build, lengths))


def pictures():
    yield from effects.pictures()
    for name in [*FIGURES, *BEASTS, "chest"]:
        for file, text in unit(name):
            yield f"Avatar/Avatar_{name}_0/{file}.json", text
    for name in COSTUMES:  # their sequences are those of the plain clothes
        yield f"Avatar/Avatar_{name}/Avatar_{name}.json", template(PEOPLE)
    yield "Avatar/Avatar_weather/Avatar_weather.json", json.dumps({"does": [{"kind": "Director"}, {"kind": "Avatar"}]}) + "\n"
    for skill, build in moves.WEATHER.items():
        yield f"Avatar/Avatar_weather/Skill_weather_{skill}.json", written(moves.tracks(build, {}))
