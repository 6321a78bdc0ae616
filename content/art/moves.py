"""How units fight: a sequence for each skill, put together of steps.

A blow is shown once for each act of the skill: after it the sequence goes back to where the blow began, as long as there are more.
"""
from effects import BULLETS

HOP = 0.3  # seconds to the enemy, and back
HIT_AT = {"skill01": 0.42, "thrust": 0.3, "smash": 0.5, "cast": 0.58, "shoot": 0.7, "raise": 0.62, "bite": 0.36, "roar": 0.5, "stomp": 0.46}  # when a motion strikes
BACK = dict(skill01=0.3, thrust=0.18, smash=0.34, cast=0.3, shoot=0.42, bite=0.24, stomp=0.3)  # how much of it the next blow repeats
NUMBERS = {name: id for id, (name, *_) in BULLETS.items()}


class Sequence:
    """Tracks of clips. `now` is where the next step begins."""

    def __init__(self, lengths):
        self.lengths, self.tracks, self.now = lengths, {}, 0.0

    def clip(self, track, kind, at=None, seconds=0.0, **fields):
        start = self.now if at is None else at
        self.tracks.setdefault(track, []).append(dict(kind=kind, start=round(start, 3), duration=round(seconds, 3), **fields))
        return self

    def pose(self, motion, seconds=None, at=None):
        """Moves the figure; goes on after it."""
        seconds = seconds or self.lengths[motion]
        self.clip("Body", "PlaySpineAnim", at, seconds, animName=motion)
        if at is None:
            self.now += seconds
        return self

    def sound(self, name, at=None):
        return self.clip("Sound", "PlaySound", at, 0.5, musicNameList=[name])

    def shake(self, name, at):
        return self.clip("Camera", "CameraShake", at, shakeName=name)

    # --- Ways.
    def go(self, away=-130, motion="hop"):
        return self.clip("Way", "MovePlayable", self.now + 0.04, HOP - 0.06, moveToTarget=True, offset=[away, 0, -8]).pose(motion, HOP)

    def home(self, motion="hopback"):
        return self.clip("Way", "MovePlayable", self.now + 0.04, HOP - 0.06, moveBack=True).pose(motion, HOP)

    # --- Blows.
    def blow(self, motion, strike, strikes=None, back=None, pause=0.0):
        """`strike(at)` puts the blow there; further acts repeat the motion's last part before it."""
        begin = self.now
        at = begin + (strikes or HIT_AT[motion])
        strike(at)
        again = max(begin, at - (back or BACK.get(motion, 0.3)))
        self.clip("Blow", "CheckAttackJump", at + 0.1 + pause, jumpTimeMsec=60).clip("Blow", "GoBackTimeline", at + 0.14 + pause, goBackToTime=round(again, 3))
        return self.pose(motion)

    def hit(self, motion, effect, sound, shake=None, flash="#ffffff", action=""):
        def strike(at):
            self.sound(sound, at - 0.1).clip("Blow", "AttackPlayable", at, attackInfo=dict(hitEffectName=effect, flashColor=flash, AtkedAction=action))
            if shake:
                self.shake(shake, at)
        return self.blow(motion, strike)

    def shot(self, motion, bullet, sound, from_=(70, 118, 0), shake=None):
        """The bullet brings the blow; it flies on while the unit is already at rest."""
        def strike(at):
            flies = BULLETS[NUMBERS[bullet]][3] > 0
            self.sound(sound, at - 0.05).clip("Blow", "CreateBullet", at, bulletID=NUMBERS[bullet], offset=list(from_) if flies else [0, 0, 0], needAutoRotation=flies)
            if shake:
                self.shake(shake, at + 0.3)
        return self.blow(motion, strike)

    # --- What surrounds a great skill.
    def great(self, motion="accumulat_force", color="#4a5088"):
        """The hero's picture crosses the screen while the scene grows dark and the hero gathers strength."""
        self.clip("Movie", "PlayMovie", 0.0, 1.2)  # without a film it is what players may skip
        self.ends = [(0.0, "Scene", "ChangeBackgroundColor", dict(color=color, isTween=True, tweenDeal=0.25)), (0.0, "Window", "BattleUIControl", None)]
        self.clip("Window", "BattleUIControl", 0.0, hideBattleUI=True).clip("Window", "BattleUISpine", 0.05, 1.0, isHideOtherAvater=True).clip("Window", "ShowSpeedLine", 0.1)
        self.clip("Camera", "CameraControl", 0.0, 0.3, focusSelf=True, cameraFOV=17).clip("Camera", "CameraControl", 1.05, 0.25, resetFocusTarget=True, cameraFOV=26)
        self.clip("Light", "CreateObjPlayable", 0.1, 1.0, objPrefeb="Effect/SkillEffect/Prefab/Gather")
        self.sound("magic", 0.05)
        return self.pose(motion, 0.6).pose(motion, 0.6)

    def entrance(self):
        """The god beast comes across the screen before it strikes."""
        self.clip("Movie", "PlayMovie", 0.0, 1.45)
        self.clip("Window", "BattleUIControl", 0.0, hideBattleUI=True).clip("Window", "BattleUISpine", 0.05, 1.35, isHideOtherAvater=True).clip("Window", "ShowSpeedLine", 0.1)
        self.clip("Window", "BattleUIControl", 1.45, hideBattleUI=False)
        return self.sound("magic", 0.05).pose("accumulat_force", 0.7).pose("accumulat_force", 0.75)

    def done(self):
        """The finished tracks, by name."""
        for start, track, kind, fields in getattr(self, "ends", []):
            if kind == "ChangeBackgroundColor":
                self.clip(track, kind, start, self.now - start - 0.1, **fields)
            elif kind == "BattleUIControl":
                self.clip(track, kind, self.now - 0.1, hideBattleUI=False)
        return list(self.tracks.items())


# --- Kinds of skills. Each takes a new sequence.
def melee(motion="skill01", effect="Hit_Normal", sound="sword", away=-130, shake=None, **more):
    return lambda s: s.go(away).hit(motion, effect, sound, shake, **more).home()


def shoots(bullet, motion="cast", sound="magic", from_=(70, 118, 0), shake=None):
    return lambda s: s.shot(motion, bullet, sound, from_, shake)


def leaps(motion, bullet, sound="hit", shake="strong"):
    """Into the middle of them, and the ground shakes."""
    return lambda s: s.go(-40, "leap").shot(motion, bullet, sound, shake=shake).home()


def great(inner, **more):
    def build(s):
        inner(s.great(**more))
        s.now += 0.6  # the last blow's light shows best in the dark
    return build


def enters(inner):
    return lambda s: inner(s.entrance())


helps = shoots("HelpLight", "cast", "heal")

ARROW = (60, 112, 0)
SKILLS = dict(
    mira=dict(skill01=melee("skill01", "Hit_Strong"), skill02=melee(effect="Hit_Strong"), skill03=great(shoots("LightField", "raise", shake="strong"))),
    toren=dict(skill01=melee(effect="Hit_Normal", away=-150), skill01_1=melee(effect="Hit_Normal", away=-150), skill01_2=melee("smash", "Hit_Fire", away=-140, shake="light"), skill02=melee(effect="Hit_Fire", away=-150), skill03=great(leaps("smash", "FireStorm"))),
    orin=dict(skill01=shoots("MagicBolt"), skill02=shoots("DarkField", "raise"), skill03=great(shoots("Stars", "raise", shake="light"))),
    brom=dict(skill01=melee("smash", "Hit_Earth", "hit", shake="light"), skill02=leaps("smash", "Quake")),
    dain=dict(skill01=melee("thrust", "Hit_Normal", away=-170), skill02=melee("thrust", away=-170), skill03=melee("thrust", "Hit_Strong", away=-170, shake="strong")),
    nessa=dict(skill01=shoots("Petals"), skill02=shoots("Petals")),
    ivo=dict(skill01=melee("thrust", away=-110), skill01_1=melee("thrust", away=-110), skill01_2=melee("thrust", "Hit_Strong", away=-110, shake="light"), skill02=melee("thrust", "Hit_Venom", away=-110)),
    sylva=dict(skill01=shoots("Arrow", "shoot", "bow", ARROW), skill02=shoots("ArrowRain", "shoot", "bow", ARROW), skill03=shoots("Roots", "cast")),
    faye=dict(skill01=melee("skill01", away=-110), skill02=shoots("FireStorm", "raise"), skill03=melee("thrust", "Hit_Strong", away=-100, shake="light")),
    lyra=dict(skill01=shoots("IceNeedle"), skill02=shoots("IceField", "raise"), skill03=great(shoots("IceSpikes", "raise", shake="strong"))),
    runa=dict(skill01=melee("skill01", "Hit_Blood", away=-160), skill02=melee("skill01", "Hit_Blood", away=-160), skill03=great(shoots("BloodField", "raise", shake="strong"))),
    kael=dict(skill01=shoots("Shadows"), skill02=shoots("Shadows"), skill03=shoots("DarkField", "raise")),
    grik=dict(skill01=melee("smash", "Hit_Earth", "hit"), skill02=melee("skill01", "Hit_Earth", "hit")),
    morn=dict(skill01=melee(effect="Hit_Magic", away=-160), skill02=shoots("DarkField", "raise")),
    vesh=dict(skill01=shoots("VenomDart"), skill02=shoots("Wave", "raise"), skill03=great(shoots("DarkField", "raise"))),
    drake=dict(skill01=shoots("FireStorm", "roar", from_=(150, 190, 0), shake="light"), skill02=shoots("Quake", "stomp", shake="light"), skill03=shoots("FireBall", "roar", from_=(170, 190, 0), shake="strong")),
    wolf=dict(skill01=melee("bite", "Hit_Blood", "hit", away=-190), skill02=shoots("DarkField", "roar"), skill03=shoots("IceField", "roar", shake="light")),
    turtle=dict(skill01=shoots("HelpLight", "stomp", "heal"), skill02=shoots("Wave", "stomp", shake="strong"), skill03=shoots("HelpLight", "roar", "heal")),
)
for beast in ("drake", "wolf", "turtle"):  # as a god beast it comes across the screen first
    SKILLS[beast] |= {f"god0{skill[-1]}": enters(build) for skill, build in SKILLS[beast].items()}


def sky(bullet):
    """The weather strikes whom it likes, once for each act."""
    def build(s):
        s.clip("Blow", "CreateBullet", 0.4, bulletID=NUMBERS[bullet], needAutoRotation=False).clip("Blow", "CheckAttackJump", 0.6, jumpTimeMsec=60).clip("Blow", "GoBackTimeline", 0.64, goBackToTime=0.3)
        s.clip("Blow", "CheckDeadPlayable", 1.4)
        s.now = 1.5
    return build


WEATHER = dict(skill01=sky("Splash"), skill02=sky("Lightning"), skill03=sky("HelpLight"))


def tracks(build, lengths):
    sequence = Sequence(lengths)
    build(sequence)
    return sequence.done()
