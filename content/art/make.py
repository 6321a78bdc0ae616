#!/usr/bin/env python3
"""Draws the sample game's pictures: make.py FOLDER puts them there as PNG, by their place in the content.

A picture whose drawing hasn't changed since the last time is left alone.
"""
import subprocess
import sys
from concurrent.futures import ThreadPoolExecutor
from pathlib import Path

sys.path.insert(0, str(Path(__file__).parent))
import icons, people, places, widgets  # noqa: E402


def all_pictures():
    for source in (widgets, icons, people):
        for name, drawing in source.pictures():
            yield f"UIRes/Common/{name}", drawing
    yield from places.pictures()


def main(folder):
    changed = []
    for name, drawing in all_pictures():
        svg, png = folder.parent / "drawings" / f"{name}.svg", folder / f"{name}.png"
        text = drawing.svg()
        if png.exists() and svg.exists() and svg.read_text() == text:
            continue
        for path in (svg, png):
            path.parent.mkdir(parents=True, exist_ok=True)
        svg.write_text(text)
        changed.append((svg, png))
    with ThreadPoolExecutor(8) as workers:
        list(workers.map(lambda pair: subprocess.run(["rsvg-convert", "-o", pair[1], pair[0]], check=True), changed))
    print(f"{len(changed)} pictures drawn")


main(Path(sys.argv[1]))
