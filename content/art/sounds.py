#!/usr/bin/env python3
"""Plays the sample game's sounds and music into files: sounds.py FOLDER. All of it is plucked strings, soft tones and some noise.

A sound whose score hasn't changed since the last time is left alone.
"""
import subprocess
import sys
import tempfile
from concurrent.futures import ThreadPoolExecutor
from pathlib import Path

RATE = ["-r", "44100", "-c", "2"]


def sox(*words):
    subprocess.run(["sox", "-V1", "-D", *map(str, words)], check=True)


def note(folder, name, kind, seconds, gain):
    file = folder / f"{name}_{kind}_{seconds}_{gain}.wav"
    if not file.exists():
        fresh = file.with_suffix(f".{id(file)}.wav")
        shape = ["fade", "l", 0.01, seconds, seconds * 0.8] if kind == "pluck" else ["fade", "t", seconds * 0.3, seconds, seconds * 0.4]
        sox("-n", *RATE, fresh, "synth", seconds, kind, name, *shape, "gain", gain)
        fresh.rename(file)
    return file


def track(out, notes, length, tail=4.0, wrap=True):
    """Mixes (when, note, kind, seconds, gain). The end of a loop rings on into its beginning."""
    with tempfile.TemporaryDirectory() as place:
        place = Path(place)
        parts = [f"|sox -V1 {note(place, n, kind, seconds, gain)} -p pad {when}" for when, n, kind, seconds, gain in notes]
        mixes = []
        for i in range(0, len(parts), 24):
            mixes.append(place / f"mix{i}.wav")
            sox("-m", *parts[i:i + 24], "-v", 1, "|sox -n -r 44100 -c 2 -p trim 0 0.01", mixes[-1], "gain", 26)
        whole = place / "whole.wav"
        sox(*(["-m"] if len(mixes) > 1 else []), *mixes, whole, "reverb", 30, "gain", "-n", -5 if wrap else -11, "pad", 0, tail)
        if wrap:
            sox("-m", f"|sox -V1 {whole} -p trim 0 {length}", f"|sox -V1 {whole} -p trim {length} {tail} pad 0 {length - tail}", "-C", 4, out, "gain", "-n", -4)
        else:
            sox(whole, "-C", 4, out, "trim", 0, length)


def song(chords, melody, beat, bar=8):
    """An accompaniment of broken chords under a melody of (beat, note, beats)."""
    notes = []
    for i, (bass, *tones) in enumerate(chords):
        start = i * bar * beat
        notes.append((start, bass, "pluck", 4, -10))
        notes.append((start, tones[0], "sine", round(bar * beat, 2), -26))
        for step in range(bar):
            notes.append((round(start + step * beat, 3), tones[(step * 2 + step // 4) % len(tones)], "pluck", 2, -14))
    notes += [(round(at * beat, 3), n, "pluck", 3, -7) for at, n, _ in melody]
    return notes, len(chords) * bar * beat


LOGIN = song([("D2", "A3", "D4", "F4"), ("A#2", "F3", "A#3", "D4"), ("F2", "A3", "C4", "F4"), ("C2", "G3", "C4", "E4")],
             [(0, "A4", 4), (4, "F4", 2), (6, "G4", 2), (8, "A4", 6), (14, "D5", 2), (16, "C5", 4), (20, "A4", 4), (24, "G4", 4), (28, "E4", 4)], 0.5)
CITY = song([("F2", "C4", "F4", "A4"), ("D2", "A3", "D4", "F4"), ("A#2", "F3", "A#3", "D4"), ("C3", "G3", "C4", "E4")],
            [(0, "C5", 3), (3, "D5", 1), (4, "F5", 4), (8, "A4", 4), (12, "D5", 4), (16, "A#4", 3), (19, "C5", 1), (20, "D5", 4), (24, "E5", 4), (28, "C5", 4)], 0.4)
NIGHT = song([("A2", "E4", "A4", "C5"), ("F2", "C4", "F4", "A4"), ("C3", "G3", "C4", "E4"), ("G2", "D4", "G4", "B4")],
             [(0, "E5", 6), (8, "C5", 4), (12, "A4", 4), (16, "G4", 6), (24, "B4", 4), (28, "D5", 4)], 0.45)


def sounds():
    def effect(*words):
        return lambda out: sox("-n", *RATE, "-C", 4, out, *words)

    yield "Audio/UiVoice/click", effect("synth", 0.09, "sine", "900:500", "fade", "l", 0.002, 0.09, 0.08, "gain", -9)
    yield "Audio/UiVoice/false", effect("synth", 0.22, "triangle", "330:220", "fade", "l", 0.01, 0.22, 0.15, "gain", -10)
    yield "Audio/UiVoice/open", effect("synth", 0.3, "sine", "500:1000", "fade", "l", 0.02, 0.3, 0.25, "gain", -14)
    yield "BGM/BGM_login_intro", lambda out: track(out, LOGIN[0][:18], 8, wrap=False)
    yield "BGM/BGM_login_loop", lambda out: track(out, *LOGIN)
    yield "BGM/BGM_maincity1_loop", lambda out: track(out, *CITY)
    yield "BGM/BGM_maincity2_loop", lambda out: track(out, *NIGHT)


def main(folder):
    score = Path(__file__).read_text()

    def play(sound):
        name, make = sound
        out, mark = folder / f"{name}.ogg", folder.parent / "drawings" / f"{name}.txt"
        if out.exists() and mark.exists() and mark.read_text() == score:
            return
        for path in (out, mark):
            path.parent.mkdir(parents=True, exist_ok=True)
        make(out)
        mark.write_text(score)

    with ThreadPoolExecutor(8) as workers:
        list(workers.map(play, sounds()))


main(Path(sys.argv[1]))
