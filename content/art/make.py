#!/usr/bin/env python3
"""Draws the sample game's pictures: make.py FOLDER puts them there, by their place in the content: as PNG, or large ones without holes as JPEG.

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


def is_ground(png):
    """A large picture through which nothing shows. Players wait for these: as JPEG they are read in a fifth of the time."""
    head = png.read_bytes()[:26]
    fills_the_screen = int.from_bytes(head[16:20], "big") >= 1600
    return ("LargeImage" in png.parts or fills_the_screen) and head[25] == 2  # its kind of colour: without transparency


def draw(svg, png):
    subprocess.run(["rsvg-convert", "-o", png, svg], check=True)
    if is_ground(png):
        subprocess.run(["ffmpeg", "-v", "error", "-y", "-i", png, "-pix_fmt", "yuvj444p", "-q:v", "2", png.with_suffix(".jpg")], check=True)
        png.unlink()


def main(folder):
    changed = []
    for name, drawing in dict(all_pictures()).items():
        if isinstance(drawing, str):
            (folder / name).parent.mkdir(parents=True, exist_ok=True)
            (folder / name).write_text(drawing)
            continue
        svg, png = folder.parent / "drawings" / f"{name}.svg", folder / f"{name}.png"
        text = drawing.svg()
        is_made = not is_ground(png) if png.exists() else png.with_suffix(".jpg").exists()
        if is_made and svg.exists() and svg.read_text() == text:
            continue
        for path in (svg, png):
            path.parent.mkdir(parents=True, exist_ok=True)
        svg.write_text(text)
        changed.append((svg, png))
    with ThreadPoolExecutor(8) as workers:
        list(workers.map(lambda pair: draw(*pair), changed))
    print(f"{len(changed)} pictures drawn")


main(Path(sys.argv[1]))
