"""Puts notes on a tape, lets them sound in a hall and writes the result as Ogg Vorbis."""
import subprocess
import tempfile
from array import array
from functools import lru_cache
from operator import add
from pathlib import Path

import instruments
from instruments import RATE, pitch


@lru_cache(None)
def play(instrument, note, seconds, gain):
    return array("f", [gain * v for v in sounded(instrument, note, seconds)])


@lru_cache(None)
def sounded(instrument, note, seconds):
    return getattr(instruments, instrument)(note, seconds)


class Tape:
    """Three tracks: left, middle, right. On a ring, what sounds beyond the end goes on at the start."""

    def __init__(self, seconds, ring=False):
        self.length, self.ring = round(seconds * RATE), ring
        self.tracks = [array("f", bytes(4 * self.length)) for _ in range(3)]

    def put(self, samples, at, track=1):
        """The track: 0 left, 1 middle, 2 right."""
        start, begin, track = round(at * RATE), 0, self.tracks[track]
        while begin < len(samples):
            count = min(len(samples) - begin, self.length - start)
            if count > 0:
                track[start:start + count] = array("f", map(add, track[start:start + count], samples[begin:begin + count]))
            if not self.ring:
                break
            start, begin = 0, begin + count

    def note(self, instrument, name, at, seconds, gain=1.0, track=1):
        self.put(play(instrument, pitch(name), round(seconds, 3), round(gain, 3)), at, track)

    def copy(self, tape, at):
        for i, track in enumerate(tape.tracks):
            self.put(track, at, i)

    def ears(self):
        left, middle, right = self.tracks
        return [array("f", [m + a + 0.35 * b for m, a, b in zip(middle, near, far)]) for near, far in ((left, right), (right, left))]


def loudest(ears):
    return max(max(max(ear), -min(ear)) for ear in ears) or 1


def level(ears, top):
    gain = top / loudest(ears)
    return [array("f", [v * gain for v in ear]) for ear in ears]


def write(path, ears):
    samples = array("f", bytes(4 * len(ears) * len(ears[0])))
    for i, ear in enumerate(ears):
        samples[i::len(ears)] = ear
    path.write_bytes(samples.tobytes())


def raw(ears):
    return ["-f", "f32le", "-ar", str(RATE), "-ac", str(len(ears))]


def ffmpeg(*arguments):
    subprocess.run(["ffmpeg", "-v", "error", "-y", "-threads", "1", *arguments], check=True)


def in_hall(ears, wet, seconds=1.9):
    """The dry sound with the hall's answer behind it, as loud as a tape may be."""
    with tempfile.TemporaryDirectory() as folder:
        dry, room, answer = (Path(folder) / name for name in ("dry", "room", "answer"))
        write(dry, level(ears, 0.7))
        write(room, level(instruments.hall(seconds), 0.9))
        ffmpeg(*raw(ears), "-i", dry, *raw(ears), "-i", room, "-lavfi", "[0:a][1:a]afir", "-f", "f32le", answer)
        samples = array("f", answer.read_bytes())
    answer = [samples[i::2] for i in (0, 1)]
    a, b = 1 / loudest(ears), wet / loudest(answer)
    return level([[a * x + b * y for x, y in zip(*pair)] for pair in zip(ears, answer)], 0.86)


def save(path, ears, quality=3):
    """A whole file or none, so that a stopped build leaves nothing broken."""
    path.parent.mkdir(parents=True, exist_ok=True)
    fresh = path.with_suffix(".new")
    with tempfile.TemporaryDirectory() as folder:
        plain = Path(folder) / "plain"
        write(plain, ears)
        ffmpeg(*raw(ears), "-i", plain, "-c:a", "libvorbis", "-q:a", str(quality), "-fflags", "+bitexact", "-flags:a", "+bitexact", "-f", "ogg", fresh)
    fresh.replace(path)
