#!/usr/bin/env python3
"""Plays the sample game's music and sounds: make.py FOLDER puts them there as Ogg Vorbis, by their place in the content."""
import os
import sys
from hashlib import sha256
from multiprocessing import Pool
from pathlib import Path

import effects
import music
import voices


def record(job):
    source, name = job
    source_of = dict(music=lambda folder: music.PIECES[name].record(folder, name), effects=lambda folder: effects.record(folder, name), voices=lambda folder: voices.record(folder, name))
    source_of[source](Path(sys.argv[1]))


if __name__ == "__main__":
    made_of = Path(sys.argv[1]).parent / "drawings" / "sounds.made_of"
    now = sha256(b"".join(file.read_bytes() for file in sorted(Path(__file__).parent.glob("*.py")))).hexdigest()
    if made_of.exists() and made_of.read_text() == now and (Path(sys.argv[1]) / "BGM").exists():
        sys.exit()
    jobs = [("music", name) for name in music.PIECES] + [("voices", name) for name in voices.HEROES] + [("effects", name) for name in effects.BATTLE | effects.INTERFACE | effects.WEATHER]
    with Pool(min(4, os.cpu_count() or 1)) as pool:
        pool.map(record, jobs, 1)
    made_of.parent.mkdir(parents=True, exist_ok=True)
    made_of.write_text(now)
    print(f"{len(jobs)} recordings")
