#!/usr/bin/env python3
"""Cuts the movie of a summoning for each shape of screen out of the game's own pictures: summoning.py FOLDER, where they lie. Its sound is an effect."""
import subprocess
import sys
from hashlib import sha256
from pathlib import Path

folder = Path(sys.argv[1])
# The part of the whole picture that each shows, and its size.
SHAPES = {"chouka1560_720": ("800:370", "780:360"), "chouka1280_720": ("800:450", "640:360"), "chouka1280_800": ("768:480", "640:400"), "chouka1024_768": ("640:480", "512:384")}
SECONDS = 4


def layer(number, steps):
    return f"[{number}:v]format=rgba,loop={SECONDS * 25}:1,setpts=N/25/TB,{steps}"


def fades(start, seconds):
    return f"fade=in:st={start}:d={seconds}:alpha=1"


pictures = ["LargeImage/HeroPhotoBackground/UIBack", "UIRes/CompositeWindow/circle", "Effect/Glow/beam", "UIRes/Common/burst", "UIRes/Common/glow"]
# The hall grows dark, a circle turns on its floor, light rises from it, and fills everything.
graph = ";".join([
    layer(0, "scale=880:528,crop=800:480:'40':'24+t*5',eq=brightness='-0.22*min(t,1)':saturation=0.9:eval=frame[hall]"),
    layer(1, f"rotate='t*t*0.55':c=none:ow=460:oh=460,scale=470:150,{fades(0.3, 0.9)}[floor]"),
    layer(1, f"rotate='-t*0.9':c=none:ow=460:oh=460,scale=300:300,{fades(1.5, 0.7)}[ring]"),
    layer(2, f"scale=230:430,{fades(1.1, 0.8)}[beam]"),
    layer(3, f"scale=760:760,rotate='t*0.4':c=none:ow=760:oh=760,{fades(2.0, 0.8)}[rays]"),
    layer(4, f"scale=560:560,{fades(1.9, 1.2)}[light]"),
    "[hall][floor]overlay=165:330:shortest=1[a]", "[a][rays]overlay=20:-170:shortest=1[b]", "[b][beam]overlay=285:-14:shortest=1[c]",
    "[c][light]overlay=120:-70:shortest=1[d]", "[d][ring]overlay=250:'60-30*min(max(t-1.5,0),1)':shortest=1[e]",
    f"[e]fade=out:st={SECONDS - 0.8}:d=0.7:color=white,split={len(SHAPES)}" + "".join(f"[whole{i}]" for i in range(len(SHAPES))),
    *[f"[whole{i}]crop={part},scale={size}:flags=area,format=yuv420p,setsar=1[{name}]" for i, (name, (part, size)) in enumerate(SHAPES.items())]])

inputs = [next(folder.glob(f"{name}.[jp][pn]g")) for name in pictures]
# Most changes to the drawings don't concern the movies.
made_of = folder.parent / "drawings" / "summoning.made_of"
now = sha256(b"".join(Path(file).read_bytes() for file in [__file__, *inputs])).hexdigest()
videos = [folder / "Video" / f"{name}.mp4" for name in SHAPES]
if all(video.exists() for video in videos) and made_of.exists() and made_of.read_text() == now:
    sys.exit()
videos[0].parent.mkdir(parents=True, exist_ok=True)
command = ["ffmpeg", "-v", "error", "-y", *[part for file in inputs for part in ("-i", file)], "-filter_complex", graph]
for name, video in zip(SHAPES, videos):
    command += ["-map", f"[{name}]", "-t", str(SECONDS), "-r", "25", "-c:v", "libx264", "-preset", "veryfast", "-crf", "25", "-movflags", "+faststart", "-f", "mp4", video.with_suffix(".new")]
subprocess.run(command, check=True)
for video in videos:
    video.with_suffix(".new").replace(video)
made_of.write_text(now)
