#!/usr/bin/env python3
"""Draws the sample game's pictures: make.py FOLDER puts them there as PNG, by their place in the content.

A picture whose drawing hasn't changed since the last time is left alone. Texts that belong to pictures are written as they are.
"""
import subprocess
import sys
from concurrent.futures import ThreadPoolExecutor
from pathlib import Path

sys.path.insert(0, str(Path(__file__).parent))
import beasts, cards, chest, collection, common, faces, figures, gates, gathering, glows, goods, halls, homes, hud, lessons, market, marks, missions, named, people, places, qr, signs, stalls, tales, trials, units, wear, wheels  # noqa: E402


def all_pictures():
    for source in (common, people):
        for name, drawing in source.pictures():
            yield f"UIRes/Common/{name}", drawing
    for source in (places, halls, homes, figures, beasts, chest, cards, named, goods, wear, collection, gathering, marks, tales, signs, glows, units, gates, qr, hud, market, faces, missions, stalls, trials, lessons, wheels):
        yield from source.pictures()
    # The update's window brings its own: the common package may still have to be downloaded.
    own = dict(common.pictures())
    for name, source in dict(panel="dialog", button="button_gold", later="button_blue", ornament="ornament", track="bar", fill="fill_gold").items():
        yield f"NoUpdate/ResUpdate/{name}", own[source]
    yield "NoUpdate/ResUpdate/ground", places.login()
    yield "NoUpdate/ResUpdate/name", places.logo()
    yield "UIRes/MaterialIcon/mail", own["icon_mail"]
    # The tables name currencies and materials by these.
    for name, drawing in own.items():
        if name.startswith("icon_"):
            yield f"UIRes/PublicUI/{name.removeprefix('icon_')}", drawing


def main(folder):
    changed = []
    for name, drawing in all_pictures():
        if isinstance(drawing, str):
            (folder / name).parent.mkdir(parents=True, exist_ok=True)
            (folder / name).write_text(drawing)
            continue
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
