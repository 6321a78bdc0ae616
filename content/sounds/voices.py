"""What heroes call out: no words, but vowels with a voice of their own."""
from array import array
from math import cos, exp, pi, tau
from random import Random

from instruments import RATE, shape
from studio import level, save

# The three strongest resonances of a mouth that says so.
VOWELS = dict(a=(780, 1250, 2700), e=(520, 1850, 2550), i=(300, 2300, 3100), o=(470, 880, 2600), u=(330, 800, 2350), m=(250, 1100, 2200), y=(280, 2250, 3000), r=(420, 1200, 1700))


def speak(pitch, size, breathy, syllables, seed):
    """Syllables are (start, vowel, next vowel, seconds, tone at its start and end); a start of "h" breathes, "s" hisses, "t" clicks."""
    random, out, phase = Random(seed), [], 0.0
    state = [[0.0, 0.0] for _ in range(3)]
    for start, vowel, then, seconds, low, high in syllables:
        count = int(seconds * RATE)
        envelope = shape(count, 0.035 if start else 0.02, seconds * 0.45)
        lead = int(0.07 * RATE) if start else 0
        last = 0.0
        for i in range(count):
            t = i / count
            if i % 32 == 0:
                glide = min(1, max(0, (t - 0.25) * 2))
                filters = []
                for k in range(3):
                    hz = (VOWELS[vowel][k] * (1 - glide) + VOWELS[then][k] * glide) * size
                    r = exp(-pi * (90, 130, 190)[k] / RATE)
                    filters.append((2 * r * cos(tau * hz / RATE), -r * r, (1, 0.55, 0.3)[k] * (1 - r) * 3))
                speed = pitch * 2 ** ((low + (high - low) * t) / 12) * (1 + 0.012 * cos(tau * 5.5 * i / RATE)) / RATE
            phase += speed
            if phase >= 1:
                phase -= 1
            hiss = random.random() * 2 - 1
            # The cords open slowly and close at once.
            source = (phase * 2 - 1 if phase < 0.6 else 0.2 - (phase - 0.6) * 3) * 0.6 + hiss * breathy
            if i < lead:
                share = 1 - i / lead
                source = source * (1 - share) + hiss * share * (1.4 if start == "h" else 0.4)
            value = 0.0
            for memory, (a, b, gain) in zip(state, filters):
                now = gain * source + a * memory[0] + b * memory[1]
                memory[1], memory[0] = memory[0], now
                value += now
            if i < lead and start == "s":
                value += (hiss - last) * 0.35 * (1 - i / lead)
            if start == "t" and i < 90:
                value += hiss * 0.5 * (1 - i / 90)
            last = hiss
            out.append(value * envelope[i])
    return array("f", out)


# Pitch, size of the mouth, breath; then a greeting, a battle cry and a cheer.
HEROES = dict(
    mira=((262, 1.16, 0.05), [("h", "a", "i", 0.34, 0, 5), ("", "y", "a", 0.3, 4, 1)], [("h", "i", "a", 0.2, 3, 7), ("", "a", "a", 0.42, 9, 4)], [("", "y", "e", 0.2, 2, 5), ("", "e", "i", 0.45, 7, 9)]),
    toren=((118, 0.98, 0.06), [("h", "o", "o", 0.4, 0, -2)], [("h", "u", "o", 0.16, 0, 3), ("", "r", "a", 0.55, 7, 2)], [("h", "a", "a", 0.17, 3, 2), ("h", "a", "a", 0.17, 4, 2), ("h", "a", "a", 0.34, 5, -1)]),
    sylva=((294, 1.2, 0.09), [("", "m", "i", 0.26, 2, 4), ("", "i", "a", 0.34, 5, 2)], [("s", "i", "i", 0.3, 5, 8), ("t", "a", "a", 0.24, 7, 3)], [("", "a", "i", 0.28, 3, 7), ("", "y", "e", 0.4, 8, 5)]),
    kael=((138, 1.02, 0.12), [("", "m", "m", 0.3, 0, 1), ("h", "e", "m", 0.32, 1, -3)], [("s", "e", "i", 0.28, 0, 4), ("t", "o", "a", 0.5, 5, 0)], [("h", "e", "e", 0.16, 0, 1), ("h", "e", "e", 0.16, 1, 0), ("h", "e", "m", 0.36, 0, -4)]))


def record(folder, name):
    voice, *lines = HEROES[name]
    for i, line in enumerate(lines, 1):
        sound = speak(*voice, line, i)
        save(folder / "Audio" / "ChatVoice" / f"{name}_{i}.ogg", level([sound], 0.7))
