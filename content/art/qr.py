"""The square of dots that phones read: an address of up to 32 letters, with the lowest correction, 25 dots wide."""
import re
from pathlib import Path

from style import *

SIDE, DATA, CORRECTION = 25, 34, 10


def product(a, b):
    result = 0
    for i in range(7, -1, -1):
        result = (result << 1) ^ ((result >> 7) * 0x11D)
        result ^= ((b >> i) & 1) * a
    return result


def correction(data):
    """The rest of the data, read as a polynomial, divided by the code's."""
    divisor, root = [0] * (CORRECTION - 1) + [1], 1
    for _ in range(CORRECTION):
        divisor = [product(value, root) ^ (divisor[i + 1] if i + 1 < CORRECTION else 0) for i, value in enumerate(divisor)]
        root = product(root, 2)
    rest = [0] * CORRECTION
    for byte in data:
        factor = byte ^ rest.pop(0)
        rest.append(0)
        rest = [value ^ product(part, factor) for value, part in zip(rest, divisor)]
    return rest


def dots(text):
    letters = text.encode()
    assert len(letters) <= 32, text
    bits = f"0100{len(letters):08b}" + "".join(f"{letter:08b}" for letter in letters) + "0000"
    bits += "0" * (-len(bits) % 8)
    data = [int(bits[i:i + 8], 2) for i in range(0, len(bits), 8)][:DATA]
    data += [(0xEC, 0x11)[i % 2] for i in range(DATA - len(data))]
    data += correction(data)

    dark = [[False] * SIDE for _ in range(SIDE)]
    fixed = [[False] * SIDE for _ in range(SIDE)]

    def put(x, y, value):
        if 0 <= x < SIDE and 0 <= y < SIDE:
            dark[y][x], fixed[y][x] = bool(value), True

    for i in range(SIDE):
        put(6, i, i % 2 == 0)
        put(i, 6, i % 2 == 0)
    for cx, cy in ((3, 3), (SIDE - 4, 3), (3, SIDE - 4)):
        for dy in range(-4, 5):
            for dx in range(-4, 5):
                put(cx + dx, cy + dy, max(abs(dx), abs(dy)) not in (2, 4))
    for dy in range(-2, 3):
        for dx in range(-2, 3):
            put(18 + dx, 18 + dy, max(abs(dx), abs(dy)) != 1)
    # The form: lowest correction, first pattern.
    form = rest = 1 << 3
    for _ in range(10):
        rest = (rest << 1) ^ ((rest >> 9) * 0x537)
    form = (form << 10 | rest) ^ 0x5412
    bit = lambda i: form >> i & 1
    for i in range(6):
        put(8, i, bit(i))
    put(8, 7, bit(6)), put(8, 8, bit(7)), put(7, 8, bit(8))
    for i in range(9, 15):
        put(14 - i, 8, bit(i))
    for i in range(8):
        put(SIDE - 1 - i, 8, bit(i))
    for i in range(8, 15):
        put(8, SIDE - 15 + i, bit(i))
    put(8, SIDE - 8, True)

    place = 0
    for right in range(SIDE - 1, 0, -2):
        right -= right <= 6
        for step in range(SIDE):
            for x in (right, right - 1):
                y = SIDE - 1 - step if (right + 1) & 2 == 0 else step
                if fixed[y][x]:
                    continue
                value = place < len(data) * 8 and data[place >> 3] >> (7 - (place & 7)) & 1
                dark[y][x] = bool(value) != ((x + y) % 2 == 0)
                place += 1
    return dark


def pictures():
    texts = (Path(__file__).parent.parent / "tables/texts/share.txt").read_text()
    rows, size, border = dots(re.search(r"SHARE_DEFAULT_URL = (\S+)", texts)[1]), 3, 4
    side = (SIDE + 2 * border) * size
    d = Drawing(side, side)
    d.add(rect(0, 0, side, side, 6, fill=WHITE), path("".join(f"M{(x + border) * size} {(y + border) * size}h{size}v{size}h-{size}Z" for y, row in enumerate(rows) for x, one in enumerate(row) if one), fill=INK))
    yield "UIRes/ShareWindow/code", d
