"""The music, as notes. A piece has an intro, played once, and a loop that follows without a gap.

Melodies are written as "NOTE:BEATS", "-" is a rest, "|" separates bars for the eye.
"""
from array import array

from instruments import RATE, pitch
from studio import Tape, in_hall, save

CHORDS = {"": (0, 4, 7), "m": (0, 3, 7), "7": (0, 4, 7, 10), "maj7": (0, 4, 7, 11), "4": (0, 5, 7), "dim": (0, 3, 6)}


def chord(name, octave=3):
    root = name[:2] if name[1:2] in ("#", "b") else name[:1]
    return [pitch(f"{root}{octave}") + step for step in CHORDS[name[len(root):]]]


def melody(text):
    """(note or none, start, beats)"""
    at, out = 0.0, []
    for word in text.replace("|", " ").split():
        name, beats = word.split(":")
        if name != "-":
            out.append((name, at, float(beats)))
        at += float(beats)
    return out


class Piece:
    """Chords, one a bar of four beats; the last bars of intro and loop are alike, so that one follows the other smoothly."""

    def __init__(self, speed, intro, loop, tunes, places, wet=0.55):
        self.beat, self.intro, self.loop, self.tunes, self.places, self.wet = 60 / speed, intro.split(), loop.split(), tunes, places, wet

    def bar(self, play, notes, place):
        """What accompanies one bar; `place` counts them, from the end below 0 in the intro."""
        raise NotImplementedError

    def note(self, tape, instrument, name, at, beats, gain):
        loudness, track = self.places[instrument]
        tape.note(instrument, name, at, beats * self.beat, gain * loudness, track)

    def part(self, name, bars, ring):
        tape, bar, known = Tape(4 * self.beat * len(bars), ring), 4 * self.beat, {}
        for i, chord_name in enumerate(bars):
            place = i if ring else i - len(bars)
            key = chord_name, self.kind(place)
            if key not in known:
                known[key] = Tape(bar + 2)
                self.bar(lambda instrument, note, beat, beats, gain: self.note(known[key], instrument, note, beat * self.beat, beats, gain), chord(chord_name), place)
            tape.copy(known[key], i * bar)
        for instrument, gain, text in self.tunes.get(name, ()):
            for note, at, beats in melody(text):
                self.note(tape, instrument, note, at * self.beat, beats * 0.97, gain)
        return tape.ears()

    def kind(self, place):
        """Bars of one kind and chord sound alike."""
        return place >= 8

    def record(self, folder, name):
        loop = self.part("loop", self.loop, True)
        # The loop starts while its own end still sounds in the hall.
        before = 3 * RATE
        intro = self.part("intro", self.intro, False) if self.intro else [[], []]
        heard = in_hall([array("f", i) + l[-before:] + l for i, l in zip(intro, loop)], self.wet)
        cut = len(intro[0])
        if cut:
            save(folder / "BGM" / f"{name}_intro.ogg", [ear[:cut] for ear in heard])
        save(folder / "BGM" / f"{name}_loop.ogg", [ear[cut + before:] for ear in heard])


class Ballad(Piece):
    """Harp, strings and a little choir."""

    def kind(self, place):
        return place >= 8, place < -2, place % 4 == 3

    def bar(self, play, notes, place):
        ladder = [notes[0], notes[2], notes[0] + 12, notes[1] + 12, notes[2] + 12, notes[1] + 12, notes[0] + 12, notes[2]]
        if place < -2:
            ladder = [notes[0], notes[1], notes[2], notes[0] + 12, notes[1] + 12, notes[2] + 12, notes[0] + 24, notes[1] + 24]
        for k, note in enumerate(ladder):
            play("harp", note, k / 2, 1, 0.5 if k else 0.65)
        for note in notes[:3]:
            play("strings", note + 12, 0, 4, 0.22)
        play("bass", notes[0] - 12, 0, 3.6, 0.5)
        if place % 4 == 3:
            play("bell", notes[2] + 36, 3, 1, 0.12)
        if place >= 8:
            for note in notes[:2]:
                play("choir", note + 12, 0, 4, 0.16)


class Dance(Piece):
    """Lute, whistle and a light drum: a market day."""

    def bar(self, play, notes, place):
        for k, step in enumerate((0, 2, 1, 2, 0, 2, 1, 2)):
            play("lute", notes[step] + 12, k / 2, 0.6, 0.42 if k % 4 else 0.55)
            play("shaker", 0, k / 2, 0.2, 0.16 if k % 2 else 0.08)
        play("bass", notes[0] - 12, 0, 1.7, 0.55)
        play("bass", notes[2] - 12, 2, 1.6, 0.45)
        play("drum", 0, 0, 1, 0.32)
        play("drum", 0, 2.5, 1, 0.16)
        if place >= 8:
            for note in notes[:3]:
                play("strings", note + 12, 0, 4, 0.14)


class March(Piece):
    """Driving strings, drums and horns."""

    def kind(self, place):
        return place >= 8, place % 8 == 0, place % 4 == 3

    def bar(self, play, notes, place):
        low, high, fifth = notes[0], notes[0] + 12, notes[2]
        for k, note in enumerate((low, low, high, low, fifth, low, high, notes[1] + 12)):
            play("staccato", note, k / 2, 0.5, 0.5 if k % 2 == 0 else 0.36)
            play("staccato", note + 12, k / 2, 0.5, 0.16)
        play("bass", low - 12, 0, 1.8, 0.5)
        play("bass", low - 12, 2, 1.8, 0.45)
        for when, gain in ((0, 0.9), (1.5, 0.5), (2, 0.7), (3, 0.4), (3.5, 0.5)):
            play("drum", 0, when, 1, gain)
        for when in (1, 3):
            play("snare", 0, when, 1, 0.28)
        if place % 8 == 0:
            play("cymbal", 0, 0, 1, 0.2)
        if place % 4 == 3:
            for k in range(4):
                play("snare", 0, 3 + k / 4, 1, 0.1 + k * 0.05)
        if place >= 8:
            for note in notes[:3]:
                play("choir", note + 12, 0, 4, 0.15)


# How loud an instrument is, and where it stands: 0 left, 1 in the middle, 2 right.
BALLAD = dict(harp=(0.9, 0), strings=(0.8, 2), flute=(0.62, 1), bass=(0.6, 1), choir=(0.8, 0), bell=(0.8, 2), horn=(0.4, 2))
DANCE = dict(lute=(0.8, 0), flute=(0.6, 1), bass=(0.6, 1), drum=(0.7, 1), shaker=(0.7, 2), strings=(0.8, 2))
MARCH = dict(staccato=(0.7, 0), horn=(0.55, 1), bass=(0.6, 1), drum=(0.85, 1), snare=(0.6, 2), cymbal=(0.6, 0), choir=(0.8, 2))

PIECES = dict(
    BGM_login=Ballad(80, "Dm Bb A4 A", "Dm Bb F C Dm Bb Gm A Bb C F Dm Gm Bb A4 A", dict(
        intro=[("flute", 0.5, "-:4 | -:4 | D5:2 E5:2 | E5:4")],
        loop=[("flute", 0.5, "A4:2 D5:1 E5:1 | F5:3 E5:.5 D5:.5 | A5:3 G5:1 | G5:2 E5:2 | F5:1.5 E5:.5 D5:2 | D5:1 C5:1 Bb4:2 | Bb4:1 D5:1 G5:2 | E5:3 -:1 |"
               "D5:1 F5:1 Bb5:2 | G5:1.5 A5:.5 G5:1 E5:1 | A5:2 G5:1 F5:1 | F5:1.5 E5:.5 D5:2 | G5:1 F5:1 D5:2 | F5:2 D5:2 | D5:2 E5:2 | E5:4"),
              ("horn", 0.35, "-:32 | Bb3:4 | C4:4 | F4:4 | D4:4 | G3:4 | Bb3:4 | -:8")]), BALLAD, 0.7),
    BGM_maincity1=Dance(108, "G C D D", "G D Em C G C Am D Em Bm C G Am C D D", dict(
        intro=[("flute", 0.4, "-:4 | -:4 | F#5:1 G5:1 A5:1 C6:1 | B5:.5 A5:.5 F#5:1 A5:2")],
        loop=[("flute", 0.4, "D5:1 G5:.5 A5:.5 B5:1 A5:.5 G5:.5 | A5:1 F#5:.5 G5:.5 A5:2 | G5:1 E5:.5 F#5:.5 G5:1 B5:1 | A5:.5 G5:.5 E5:1 G5:2 | D5:1 G5:.5 A5:.5 B5:1 D6:1 | C6:1 B5:.5 A5:.5 G5:1 E5:1 | A5:1 B5:.5 C6:.5 B5:.5 A5:.5 G5:.5 E5:.5 | F#5:1 A5:1 D5:2 |"
               "B5:1.5 A5:.5 G5:1 E5:1 | F#5:1.5 G5:.5 F#5:1 D5:1 | E5:1 G5:1 C6:1 B5:1 | B5:1.5 A5:.5 G5:2 | C6:1 B5:.5 A5:.5 E5:1 A5:1 | G5:1 A5:.5 G5:.5 E5:2 | F#5:1 G5:1 A5:1 C6:1 | B5:.5 A5:.5 F#5:1 A5:2")]), DANCE, 0.45),
    BGM_maincity2=Ballad(92, "F Am C4 C", "F Am Bb C Dm Am Gm C Bb C Am Dm Gm Bb C4 C", dict(
        intro=[("flute", 0.42, "-:8 | G5:2 A5:1 G5:1 | E5:4")],
        loop=[("flute", 0.42, "A5:2 G5:1 F5:1 | E5:3 C5:1 | D5:1 F5:1 A5:2 | G5:3 -:1 | F5:1 A5:1 D6:2 | C6:2 A5:2 | Bb5:1 A5:1 G5:1 D5:1 | E5:4 |"
               "D5:1.5 F5:.5 Bb5:2 | C6:1 Bb5:1 G5:2 | A5:1.5 G5:.5 E5:2 | F5:1 E5:1 D5:2 | G5:1 Bb5:1 D6:2 | C6:1 Bb5:1 F5:2 | G5:2 A5:1 G5:1 | E5:4")]), BALLAD, 0.6),
    BGM_battle=March(146, "Em Em B B", "Em Em C D Em Em C B Am Em C G Am C B B", dict(
        intro=[("horn", 0.5, "E4:4 | G4:2 A4:2 | B4:1 D#5:1 F#5:1 A5:1 | B5:4")],
        loop=[("horn", 0.55, "E5:1.5 G5:.5 B5:2 | A5:.5 G5:.5 F#5:1 E5:2 | E5:1 G5:1 C6:2 | B5:1 A5:1 F#5:2 | E5:1.5 G5:.5 B5:2 | D6:.5 C6:.5 B5:1 G5:2 | C6:1 B5:1 A5:1 G5:1 | F#5:2 D#5:2 |"
               "A5:1.5 B5:.5 C6:2 | B5:1 G5:1 E5:2 | G5:1 A5:1 G5:1 E5:1 | D5:1 G5:1 B5:2 | C6:1.5 B5:.5 A5:2 | G5:1 E5:1 C5:2 | B4:1 D#5:1 F#5:1 A5:1 | B5:4"),
              ("horn", 0.3, "-:32 | A4:4 | G4:4 | E4:4 | D4:4 | E4:4 | E4:4 | -:8")]), MARCH, 0.4),
    BGM_win=Dance(116, "", "G C G D Em C D G", dict(loop=[("flute", 0.4, "B5:1 D6:1 B5:.5 A5:.5 G5:1 | E5:1 G5:1 C6:2 | B5:1 D6:1 B5:.5 A5:.5 G5:1 | A5:4 | G5:1 B5:1 E6:2 | D6:1 C6:.5 B5:.5 C6:2 | A5:1 B5:1 C6:1 A5:1 | G5:4")]), DANCE, 0.45),
    BGM_fail=Ballad(66, "", "Am F Dm E", dict(loop=[("flute", 0.4, "E5:2 D5:1 C5:1 | C5:2 A4:2 | D5:1 F5:1 E5:1 D5:1 | E5:4")]), BALLAD, 0.8),
)
