"""Short sounds: of the interface ("UiVoice"), of battles, and loops of weather."""
from array import array
from math import exp, tau
from operator import mul
from random import Random

from instruments import RATE, fade, noise, shape, soft, swept
from studio import Tape, in_hall, level, save


def air(seconds, start, end, seed=3, attack=0.4, body=0.7):
    """Noise whose colour glides from one frequency to another: cloth, a blade, a turning page."""
    count = int(seconds * RATE)
    low = high = 0.0
    out = []
    for i, v in enumerate(noise(count, seed)):
        hz = start * (end / start) ** (i / count)
        k = 1 - exp(-tau * hz / RATE)
        low += (v - low) * k
        high += (low - high) * k * 0.5
        out.append((low - high) * 2.2)
    return array("f", map(mul, out, shape(count, seconds * attack, seconds * body * (1 - attack) + 0.01)))


def tone(start, end, seconds, last=None, bend=0.5):
    count = int(seconds * RATE)
    return array("f", map(mul, swept(count, start, end, bend), map(mul, shape(count, 0.002, seconds * 0.4), fade(count, last or seconds / 3))))


def clang(seconds, hz, last):
    """Struck metal: partials that don't fit together."""
    count = int(seconds * RATE)
    out = array("f", bytes(4 * count))
    for ratio, gain in ((1, 1), (1.51, .7), (2.27, .8), (3.43, .5), (4.87, .4), (6.6, .25)):
        part = map(mul, swept(count, hz * ratio, hz * ratio * 0.997), fade(count, last / ratio ** 0.7))
        out = array("f", [a + gain * 0.25 * b for a, b in zip(out, part)])
    return out


def scaled(samples, gain):
    return array("f", [gain * v for v in samples])


def run(t, instrument, notes, at, step, seconds, gain, track=1):
    for i, name in enumerate(notes.split()):
        t.note(instrument, name, at + i * step, seconds, gain, (track + i) % 3 if track == 0 else track)


def click(t):
    t.put(tone(980, 520, 0.07, 0.018), 0)
    t.put(scaled(air(0.03, 5000, 2500, 5, 0.05), 0.5), 0)


def tab(t):
    t.put(scaled(tone(760, 620, 0.06, 0.02), 0.7), 0)
    t.note("bell", "A5", 0.03, 0.1, 0.35)


def open_window(t):
    t.put(scaled(air(0.3, 500, 3800, 6), 0.6), 0)
    run(t, "harp", "D5 A5 D6", 0.06, 0.05, 0.3, 0.4)


def close_window(t):
    t.put(scaled(air(0.26, 3600, 420, 7, 0.2), 0.6), 0)
    run(t, "harp", "A5 D5", 0.02, 0.06, 0.2, 0.35)


def refused(t):
    t.note("horn", "Eb4", 0, 0.09, 0.5)
    t.note("horn", "C4", 0.13, 0.18, 0.5)
    t.put(scaled(tone(140, 90, 0.2), 0.5), 0.13)


def reward(t):
    run(t, "bell", "G5 B5 D6 G6", 0, 0.075, 0.3, 0.4, 0)
    run(t, "harp", "G4 B4 D5 G5", 0, 0.075, 0.5, 0.35)
    run(t, "bell", "B6 D7 G7", 0.34, 0.06, 0.2, 0.12, 0)


def levelup(t):
    for notes, at, seconds in (("G4 B4", 0, 0.13), ("G4 B4", 0.16, 0.13), ("C5 E5", 0.32, 0.26), ("D5 G5 B4", 0.62, 0.9)):
        for name in notes.split():
            t.note("horn", name, at, seconds, 0.32)
    t.note("cymbal", 0, 0.62, 1, 0.22)
    t.note("drum", 0, 0.62, 1, 0.6)
    run(t, "bell", "G5 B5 D6 G6 B6", 0.7, 0.07, 0.3, 0.2, 0)


def unlock(t):
    t.put(scaled(clang(0.2, 900, 0.04), 0.6), 0)
    t.put(scaled(clang(0.25, 620, 0.06), 0.7), 0.1)
    run(t, "bell", "E6 B6", 0.2, 0.08, 0.3, 0.3)


def open_map(t):
    for i, seed in enumerate((11, 12, 13)):
        t.put(scaled(air(0.16, 1800, 4600, seed, 0.3), 0.7), i * 0.11)
    run(t, "harp", "C5 E5 G5 B5 D6", 0.25, 0.06, 0.4, 0.3, 0)


def open_door(t):
    t.put(scaled(air(1.3, 90, 260, 14, 0.5), 1.6), 0)
    t.note("drum", 0, 0.05, 1, 0.7)
    t.note("drum", 0, 1.2, 1, 0.9)
    for name in ("D4", "A4", "F#5"):
        t.note("choir", name, 0.8, 1.2, 0.25)


def shards(t):
    run(t, "bell", "E6 G#6 B6 E7", 0, 0.045, 0.2, 0.3, 0)


def points(t):
    run(t, "bell", "B5 E6", 0, 0.07, 0.2, 0.4)


def clear(t):
    run(t, "horn", "C5 E5 G5", 0, 0.13, 0.14, 0.35)
    run(t, "harp", "C5 E5 G5 C6", 0.26, 0.05, 0.6, 0.35, 0)


def all_clear(t):
    clear(t)
    for name in ("C5", "E5", "G5", "C6"):
        t.note("horn", name, 0.55, 0.9, 0.25)
    t.note("cymbal", 0, 0.55, 1, 0.2)
    run(t, "bell", "C6 E6 G6 C7", 0.7, 0.08, 0.3, 0.2, 0)


def coins(t):
    random = Random(8)
    for i in range(9):
        t.put(scaled(clang(0.22, random.uniform(1900, 3100), 0.05), 0.5), i * 0.045 + random.uniform(0, 0.02), i % 3)


def learn(t):
    t.put(scaled(air(0.45, 400, 5200, 15, 0.7), 0.6), 0)
    run(t, "bell", "A5 E6 A6", 0.36, 0.05, 0.4, 0.35, 0)


def forge(t):
    for at, hz in ((0, 640), (0.26, 660), (0.52, 700)):
        t.put(scaled(clang(0.6, hz, 0.16), 0.9), at)
        t.put(scaled(tone(190, 80, 0.12), 0.6), at)
    run(t, "bell", "E6 B6 E7", 0.62, 0.06, 0.3, 0.22, 0)


def travel(t):
    t.put(scaled(air(0.9, 260, 3400, 16, 0.8), 0.9), 0)
    run(t, "harp", "A4 C#5 E5 A5 C#6 E6 A6", 0.1, 0.09, 0.5, 0.25, 0)


def hit(t):
    t.put(scaled(tone(230, 55, 0.22, 0.06), 1.1), 0)
    t.put(scaled(air(0.12, 2800, 500, 17, 0.04), 1.4), 0)


def sword(t):
    t.put(scaled(air(0.22, 900, 5200, 18, 0.6), 1.0), 0)
    t.put(scaled(clang(0.7, 1450, 0.13), 0.55), 0.14)
    t.put(scaled(air(0.07, 6000, 2400, 19, 0.05), 0.9), 0.14)


def magic(t):
    t.put(scaled(air(0.6, 300, 4200, 20, 0.85), 0.7), 0)
    run(t, "bell", "D6 F6 A6 D7 F7", 0, 0.08, 0.2, 0.2, 0)
    t.put(scaled(tone(320, 48, 0.8, 0.22), 1.0), 0.5)
    t.put(scaled(air(0.7, 2600, 180, 21, 0.03), 1.1), 0.5)


def heal(t):
    run(t, "harp", "F4 A4 C5 F5 A5 C6", 0, 0.08, 0.6, 0.35, 0)
    for name in ("F5", "C6"):
        t.note("choir", name, 0.1, 0.9, 0.22)


def bow(t):
    t.note("lute", "E3", 0, 0.1, 0.8)
    t.put(scaled(air(0.34, 4800, 1500, 22, 0.12), 0.8), 0.03)


def vanish(t):
    t.put(scaled(air(1.1, 3800, 260, 23, 0.1), 0.8), 0)
    run(t, "bell", "A6 E6 C6 A5 E5", 0, 0.12, 0.3, 0.25, 0)


def summon(t):
    t.put(scaled(air(3.2, 160, 4200, 24, 0.93), 0.9), 0)
    for at, names in ((0, "D3 A3"), (0.8, "F4 A4"), (1.6, "Bb4 D5"), (2.4, "C#5 E5 A5")):
        for name in names.split():
            t.note("choir", name, at, 3.1 - at, 0.25)
    for i in range(14):
        t.note("drum", 0, 3.1 * (1 - 0.82 ** i) / (1 - 0.82 ** 14), 1, 0.2 + i * 0.04)


def reveal(t):
    t.note("drum", 0, 0, 1, 1.0)
    t.note("cymbal", 0, 0, 1, 0.4)
    t.put(scaled(tone(260, 40, 0.9, 0.25), 0.9), 0)
    for name in ("D4", "A4", "D5", "F#5"):
        t.note("choir", name, 0, 1.8, 0.22)
        t.note("horn", name, 0, 1.1, 0.2)
    run(t, "bell", "D6 F#6 A6 D7 F#7 A7", 0.15, 0.09, 0.3, 0.2, 0)


def victory(t):
    for notes, at, seconds in (("G4 B4 D5", 0, 0.16), ("G4 B4 D5", 0.22, 0.12), ("G4 B4 D5", 0.36, 0.12), ("C5 E5 G5", 0.5, 0.42), ("B4 D5 G5", 1.0, 0.2), ("A4 C5 F#5", 1.25, 0.2), ("B4 D5 G5 B5", 1.5, 1.4)):
        for name in notes.split():
            t.note("horn", name, at, seconds, 0.28)
        t.note("drum", 0, at, 1, 0.45)
    t.note("cymbal", 0, 1.5, 1, 0.3)
    run(t, "harp", "G4 B4 D5 G5 B5 D6 G6", 1.55, 0.07, 0.8, 0.3, 0)


def defeat(t):
    for notes, at, seconds in (("A4 C5 E5", 0, 0.8), ("F4 A4 D5", 0.9, 0.8), ("E4 G#4 B4", 1.8, 1.4)):
        for name in notes.split():
            t.note("strings", name, at, seconds, 0.35)
    run(t, "flute", "E5 D5 B4", 0, 0.9, 0.8, 0.4)
    t.note("drum", 0, 1.8, 1, 0.5)


def rain(t):
    """A ring: its drops run over the end."""
    random = Random(31)
    for side in (0, 2):
        t.put(scaled(soft(noise(t.length, 40 + side), 0.35), 0.3), 0, side)
    for _ in range(260):
        t.put(scaled(tone(random.uniform(1400, 3600), random.uniform(1800, 4600), 0.03, 0.008), random.uniform(0.05, 0.3)), random.uniform(0, 5.9), random.randrange(3))


def wind(t):
    for at, start, end, side in ((0, 260, 620, 0), (1.4, 700, 300, 2), (2.9, 240, 900, 1), (4.4, 620, 240, 0)):
        t.put(scaled(air(3, start, end, int(at * 10) + 50, 0.5, 1), 1), at, side)


# Name: what, seconds, how much of the hall. The interface asks for its own by the names that stand in the code.
INTERFACE = dict(click=(click, 0.12, 0), tab=(tab, 0.5, 0.1), open=(open_window, 0.9, 0.2), close=(close_window, 0.7, 0.15), false=(refused, 0.5, 0.1), reward=(reward, 1.6, 0.35), levelup=(levelup, 2.4, 0.4),
                 unlock=(unlock, 1.0, 0.25), openMap=(open_map, 1.4, 0.3), openDoor=(open_door, 3.0, 0.5), heroChip=(shards, 0.9, 0.3), getIntegral=(points, 0.8, 0.25), clear=(clear, 1.5, 0.35), allClear=(all_clear, 2.4, 0.4),
                 UIequipmentSale=(coins, 0.8, 0.15), UIequipmentSkill=(learn, 1.4, 0.3), zhuangbeiqianghua=(forge, 1.6, 0.3), UIstoryTransfer=(travel, 1.8, 0.4))
BATTLE = dict(hit=(hit, 0.3, 0.1), sword=(sword, 0.9, 0.15), magic=(magic, 1.7, 0.35), heal=(heal, 1.8, 0.4), bow=(bow, 0.6, 0.1), xiaoshiyinxiao=(vanish, 1.6, 0.4), choukayinxiao=(summon, 3.4, 0.5), choukayinxiao2=(reveal, 3.0, 0.5),
              win01_intro=(victory, 3.4, 0.4), fail01_intro=(defeat, 3.6, 0.5))
WEATHER = dict(rain=(rain, 6), wind=(wind, 6))


def record(folder, name):
    if name in WEATHER:
        play, seconds = WEATHER[name]
        t = Tape(seconds, ring=True)
        play(t)
        for place in ("", "UiVoice/"):  # over a battle, and over a window
            save(folder / "Audio" / f"{place}{name}.ogg", level(t.ears(), 0.5), 2)
        return
    place = "UiVoice/" if name in INTERFACE else ""
    play, seconds, wet = (INTERFACE | BATTLE)[name]
    t = Tape(seconds)
    play(t)
    ears = in_hall(t.ears(), wet, 0.9) if wet else t.ears()
    if seconds < 1.2:
        ears = [[a + b for a, b in zip(*ears)]]
    end = shape(t.length, 0, min(0.15, seconds / 3))
    save(folder / "Audio" / f"{place}{name}.ogg", [array("f", map(mul, ear, end)) for ear in level(ears, 0.5 if place else 0.75)], 2)
