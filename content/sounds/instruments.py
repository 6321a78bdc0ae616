"""Instruments made of nothing: each gives the samples of one note, from -1 to 1."""
from functools import lru_cache
from math import exp, sin, tau
from operator import mul
from random import Random

RATE = 24000
SIZE = 4096
NAMES = {name: i for i, name in enumerate(("C", "C#", "D", "D#", "E", "F", "F#", "G", "G#", "A", "A#", "B"))} | {"Db": 1, "Eb": 3, "Gb": 6, "Ab": 8, "Bb": 10}


def pitch(name):
    """"A4" is 69, as in MIDI."""
    return name if isinstance(name, (int, float)) else NAMES[name[:-1]] + 12 * (int(name[-1]) + 1)


def frequency(note):
    return 440 * 2 ** ((note - 69) / 12)


@lru_cache(None)
def wave(*strengths):
    """One period, of harmonics with these strengths."""
    table = [sum(s * sin(tau * (h + 1) * i / SIZE) for h, s in enumerate(strengths) if s) for i in range(SIZE)]
    top = max(map(abs, table))
    return [v / top for v in table]


def saw(harmonics, fall=1.0):
    return tuple(1 / (h ** fall) for h in range(1, harmonics + 1))


@lru_cache(None)
def fade(count, seconds):
    """Dies away; after `seconds` about a third is left."""
    step, value, out = exp(-1 / (seconds * RATE)), 1.0, []
    for _ in range(count):
        out.append(value)
        value *= step
    return out


@lru_cache(None)
def shape(count, attack, release, hold=1.0):
    """Rises, stays, falls to silence at the end; `hold` is what the level sinks to on the way."""
    a, r = min(int(attack * RATE), count // 2), min(int(release * RATE), count // 2)
    body = count - a - r
    return [i / a for i in range(a)] + [1 - (1 - hold) * i / max(body, 1) for i in range(body)] + [hold * (1 - i / r) ** 1.5 for i in range(r)]


@lru_cache(None)
def vibrato(count, depth, speed=5.2):
    """How far the phase runs ahead; grows during the first half second."""
    depth *= SIZE * 4096
    return [int(depth * min(i / (0.5 * RATE), 1) * sin(tau * speed * i / RATE)) for i in range(count)]


def read(table, hz, count, start=0, bend=None):
    """The phase counts in 4096ths of a sample, so that whole numbers do."""
    step, mask = round(hz * SIZE / RATE * 4096), SIZE - 1
    phases = range(start * 4096, start * 4096 + count * step, step)
    if bend:
        return [table[(p + b >> 12) & mask] for p, b in zip(phases, bend)]
    return [table[(p >> 12) & mask] for p in phases]


def blend(*parts):
    """Sum of (strength, samples)."""
    first, *rest = parts
    out = [first[0] * v for v in first[1]]
    for strength, samples in rest:
        out = [a + strength * b for a, b in zip(out, samples)]
    return out


def harp(note, seconds):
    hz, count = frequency(note), int((seconds + 1.2) * RATE)
    long = max(0.25, 1.1 - (note - 48) * 0.016)
    body = list(map(mul, read(wave(1, .42, .2, .08), hz, count), fade(count, long)))
    pick = list(map(mul, read(wave(.3, .7, .8, .7, .5, .4, .3, .2), hz, count), fade(count, 0.07)))
    return list(map(mul, blend((0.72, body), (0.4, pick)), shape(count, 0.002, 0.12)))


def lute(note, seconds):
    hz, count = frequency(note), int((seconds + 0.7) * RATE)
    body = list(map(mul, read(wave(.9, .7, .35, .3, .12, .1), hz, count), fade(count, 0.34)))
    pick = list(map(mul, read(wave(.2, .5, .9, .8, .8, .6, .5, .4, .3, .2), hz * 1.002, count), fade(count, 0.04)))
    return list(map(mul, blend((0.7, body), (0.45, pick)), shape(count, 0.001, 0.08)))


def strings(note, seconds):
    hz, count = frequency(note), int((seconds + 0.5) * RATE)
    table = wave(*saw(max(3, min(14, int(5200 / hz))), 1.25))
    bend = vibrato(count, 0.012, 4.9)
    out = blend((0.4, read(table, hz * 0.9972, count, 900)), (0.45, read(table, hz, count, 0, bend)), (0.4, read(table, hz * 1.0031, count, 2100)))
    return list(map(mul, out, shape(count, 0.22, 0.55, 0.85)))


def staccato(note, seconds):
    hz, count = frequency(note), int((seconds * 0.6 + 0.16) * RATE)
    table = wave(*saw(max(4, min(18, int(7000 / hz))), 1.05))
    return list(map(mul, blend((0.5, read(table, hz * 0.998, count, 700)), (0.5, read(table, hz * 1.002, count))), map(mul, shape(count, 0.012, 0.1), fade(count, 0.16))))


def flute(note, seconds):
    hz, count = frequency(note), int((seconds + 0.12) * RATE)
    bend = vibrato(count, 0.03 * hz / 600)
    tone = blend((0.8, read(wave(1, .28, .1, .03), hz, count, 0, bend)), (0.1, breath(count)))
    return list(map(mul, tone, shape(count, 0.05, 0.14, 0.8)))


def horn(note, seconds):
    hz, count = frequency(note), int((seconds + 0.2) * RATE)
    bend = vibrato(count, 0.01)
    dark, bright = wave(1, .6, .35, .16, .08), wave(*saw(max(4, min(16, int(6000 / hz))), 0.85))
    sharp = [0.5 * (1 - f) for f in fade(count, 0.09)]
    tone = [a * 0.7 + b * s for a, b, s in zip(read(dark, hz, count, 0, bend), read(bright, hz * 1.0015, count, 0, bend), sharp)]
    return list(map(mul, tone, shape(count, 0.045, 0.18, 0.75)))


def choir(note, seconds):
    """An "ah" of several voices."""
    hz, count = frequency(note), int((seconds + 0.6) * RATE)
    strengths = tuple(round(sum(g * exp(-(((h * hz - f) / w) ** 2)) for f, w, g in ((650, 180, 1), (1080, 220, .6), (2700, 400, .12))) + 0.25 / h, 3) for h in range(1, max(3, min(20, int(4000 / hz)))))
    table = wave(*strengths)
    out = blend((0.4, read(table, hz * 0.996, count, 300, vibrato(count, 0.02, 4.7))), (0.4, read(table, hz * 1.003, count, 1900, vibrato(count, 0.02, 5.6))))
    return list(map(mul, out, shape(count, 0.28, 0.6)))


def bell(note, seconds):
    hz, count = frequency(note), int((seconds + 1.4) * RATE)
    pure = wave(1)
    out = blend(*[(g, list(map(mul, read(pure, hz * ratio, count), fade(count, long)))) for ratio, g, long in ((1, .6, .6), (2.0, .3, .42), (2.98, .18, .2), (5.4, .1, .07))])
    return list(map(mul, out, shape(count, 0.001, 0.3)))


def bass(note, seconds):
    hz, count = frequency(note), int((seconds + 0.12) * RATE)
    return list(map(mul, blend((0.75, read(wave(1, .5, .2, .1, .05), hz, count)), (0.2, list(map(mul, read(wave(.4, .8, .7, .5, .3), hz, count), fade(count, 0.06))))), map(mul, shape(count, 0.008, 0.1), fade(count, 0.9))))


@lru_cache(None)
def noise(count, seed=1):
    random = Random(seed).random
    return [random() * 2 - 1 for _ in range(count)]


def soft(samples, amount):
    """Takes the heights away: the nearer to 1, the duller."""
    last, out = 0.0, []
    for v in samples:
        last += (v - last) * (1 - amount)
        out.append(last)
    return out


@lru_cache(None)
def breath(count):
    low = soft(noise(count, 4), 0.75)
    return [a - b for a, b in zip(low, soft(low, 0.9))]


def swept(count, start, end, bend=1.0):
    """A sine that glides from one frequency to another."""
    phase, out = 0.0, []
    for i in range(count):
        phase += tau * (start + (end - start) * (i / count) ** bend) / RATE
        out.append(sin(phase))
    return out


def drum(note, seconds):
    """A deep skin."""
    count = int(0.7 * RATE)
    tone = list(map(mul, swept(count, 150, 52, 0.35), fade(count, 0.17)))
    skin = list(map(mul, soft(noise(count, 7), 0.86), fade(count, 0.035)))
    return list(map(mul, blend((0.9, tone), (1.1, skin)), shape(count, 0.001, 0.1)))


def snare(note, seconds):
    count = int(0.25 * RATE)
    hiss = noise(count, 9)
    return list(map(mul, blend((0.45, [a - b for a, b in zip(hiss, soft(hiss, 0.6))]), (0.4, swept(count, 240, 160))), fade(count, 0.05)))


def shaker(note, seconds):
    count = int(0.12 * RATE)
    hiss = noise(count, 11)
    return list(map(mul, [a - b for a, b in zip(hiss, soft(hiss, 0.35))], map(mul, shape(count, 0.015, 0.05), fade(count, 0.03))))


def cymbal(note, seconds):
    count = int(1.8 * RATE)
    hiss = noise(count, 13)
    return list(map(mul, [a - b for a, b in zip(hiss, soft(hiss, 0.25))], map(mul, shape(count, 0.002, 0.6), fade(count, 0.45))))


def hall(seconds=1.9):
    """What a large room answers to a clap, for the left and the right ear."""
    count = int(seconds * RATE)
    ears = []
    for seed in (21, 22):
        bright, dull = noise(count, seed), soft(soft(noise(count, seed + 5), 0.7), 0.5)
        ears.append([(0.35 * a * f + 1.6 * b * g) * min(i / 900, 1) for i, (a, b, f, g) in enumerate(zip(bright, dull, fade(count, seconds * 0.09), fade(count, seconds * 0.22)))])
    return ears
