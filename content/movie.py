#!/usr/bin/env python3
"""Cuts the opening movie out of the game's own pictures and music: movie.py FOLDER, where both already lie."""
import subprocess
import sys
from hashlib import sha256
from pathlib import Path

folder = Path(sys.argv[1])
inputs, scenes = [], []


def picture(name, prepared="null"):
    """Four seconds of it."""
    inputs.extend(["-i", next(folder.glob(f"{name}.[jp][pn]g"))])
    return f"[{inputs.count('-i') - 1}:v]{prepared},loop=99:1,setpts=N/25/TB,"


def scene(steps, *layers):
    """`layers` lie over the first picture: each a picture, how it is prepared, and where it stands at the time t."""
    name, last = f"s{len(scenes)}", "ground"
    lines = [f"{steps}[{name}ground]"]
    for i, (source, prepared, place) in enumerate(layers):
        lines += [f"{source}{prepared}[{name}p{i}]", f"[{name}{last}][{name}p{i}]overlay={place}:shortest=1[{name}l{i}]"]
        last = f"l{i}"
    scenes.append(";".join(lines) + f";[{name}{last}]crop=1280:720:0:0,scale=640:360:flags=area,format=yuv420p,setsar=1,settb=1/25[{name}]")


scene(f"{picture('UIRes/LoginWindow/login')}crop=1280:720:'160+t*28':'40+t*36'")
city = "UIRes/MainCityWindow/"
scene(f"{picture(city + 'city_back')}crop=1280:720:'60+t*18':120", (picture(city + "cloud"), "null", "'80+t*24':90"), (picture(city + "city_middle"), "null", "'-60-t*44':-120"),
      (picture(city + "city_front"), "null", "'-40-t*60':510"), (picture(city + "boat"), "null", "'260+t*46':'592+3*sin(t*3)'"), (picture(city + "lantern"), "null", "'980-t*30':'300-t*22'"))
card = "fade=in:st={0}:d=0.3:alpha=1"
scene(f"{picture('Res/Background_Res/ruins_far')}crop=1280:720:'100+t*12':0", (picture("Res/Background_Res/ruins_middle"), "null", "'-130-t*20':170"), (picture("Res/Background_Res/ruins_ground"), "null", "'-130-t*30':420"),
      *[(picture(f"LargeImage/Card/{name}", "scale=300:450"), card.format(0.3 + i * 0.35), f"{22 + i * 312}:'120+260*exp(-7*max(0,t-{0.3 + i * 0.35}))'") for i, name in enumerate(("mira", "toren", "sylva", "kael"))])
scene(f"{picture('Splash/Splash1', 'boxblur=30,eq=brightness=-0.04')}null", (picture("UIRes/Common/burst", "scale=900:900"), "rotate='t*0.25':c=none:ow=900:oh=900,fade=in:d=0.6:alpha=1", "190:-90"), (picture("UIRes/LoginWindow/logo", "scale=960:360"), "fade=in:st=0.3:d=0.5:alpha=1", "160:'180+60*exp(-5*t)'"))

graph = ";".join(scenes) + ";[s0][s1]xfade=fade:duration=0.5:offset=2.3[a];[a][s2]xfade=fadeblack:duration=0.5:offset=5[b];[b][s3]xfade=fadewhite:duration=0.4:offset=7.7,fade=out:st=9.6:d=0.4[picture]"
count = inputs.count("-i")
for sound in ("BGM/BGM_login_loop", "Audio/choukayinxiao2"):
    inputs += ["-i", folder / f"{sound}.ogg"]
graph += f";[{count}:a]atrim=24:34,asetpts=PTS-STARTPTS,afade=in:d=0.4,afade=out:st=9:d=1[music];[{count + 1}:a]adelay=7700:all=1,volume=0.7[boom];[music][boom]amix=normalize=0:duration=first,alimiter=limit=0.9[sound]"

target = folder / "Video" / "opening.mp4"
fresh = target.with_suffix(".new")
target.parent.mkdir(parents=True, exist_ok=True)

# Most changes to the drawings don't concern the movie.
made_of = folder.parent / "drawings" / "opening.made_of"
now = sha256(b"".join(Path(file).read_bytes() for file in [__file__, *(i for i in inputs if isinstance(i, Path))])).hexdigest()
if target.exists() and made_of.exists() and made_of.read_text() == now:
    sys.exit()
subprocess.run(["ffmpeg", "-v", "error", "-y", *inputs, "-filter_complex", graph, "-map", "[picture]", "-map", "[sound]", "-t", "10", "-r", "25", "-pix_fmt", "yuv420p", "-c:v", "libx264", "-preset", "veryfast", "-crf", "25", "-c:a", "aac", "-b:a", "96k", "-movflags", "+faststart", "-f", "mp4", fresh], check=True)
fresh.replace(target)
made_of.write_text(now)
