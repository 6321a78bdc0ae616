"""What landscapes are made of: skies, mountains, clouds, water, trees and houses, lit from the left."""
from math import sin
from random import Random

from style import *


def mix(a, b, t):
    """A colour on the way from a to b."""
    one, two = ([int(c[i:i + 2], 16) for i in (1, 3, 5)] for c in (a, b))
    return "#" + "".join(f"{round(x + (y - x) * t):02x}" for x, y in zip(one, two))


def sky(d, w, h, *colors, seed=1, stars=90):
    random = Random(seed)
    shapes = [rect(0, 0, w, h, fill=d.down(*colors))]
    for _ in range(stars):
        x, y = random.randrange(w), int(h * 0.62 * random.random() ** 1.4)
        shapes.append(circle(x, y, random.choice((0.7, 1, 1.5)), fill=CREAM, opacity=round(random.uniform(0.25, 0.9), 2)))
    for _ in range(stars // 22):
        shapes.append(path(star_points(random.randrange(w), random.randrange(int(h * 0.4)), random.uniform(4, 8), 0.9, 4), fill=WHITE, opacity=0.85))
    return group(*shapes)


def moon(d, x, y, r, light="#fffbe8", shade="#ffdf9c", halo=3.2):
    return group(circle(x, y, r * halo, fill=d.round((0, light, 0.55), (0.35, shade, 0.25), (1, shade, 0))), circle(x, y, r, fill=d.round((0, WHITE, 1), (0.7, light, 1), (1, shade, 1), cx=0.36, cy=0.32, r=0.8)),
                 *[ellipse(x + dx * r, y + dy * r, s * r, s * r * 0.86, fill=shade, opacity=0.4) for dx, dy, s in ((-0.34, -0.2, 0.17), (0.28, 0.3, 0.25), (0.36, -0.34, 0.11), (-0.18, 0.5, 0.12))])


def cloud(d, x, y, s, light, dark, seed=0, opacity=0.9):
    """A bank of puffs on a flat ground."""
    random = Random(seed)
    puffs = []
    for i in range(9):
        t = i / 8
        r = (18 + 30 * (1 - abs(t - 0.5) * 2) ** 0.8) * random.uniform(0.8, 1.15)
        puffs.append((-130 + 260 * t, -r * 0.55, r))
    fill = d.slope((0, -70), (0, 22), (0, light, 1), (0.55, dark, 0.85), (1, dark, 0))
    shape = " ".join(f"M{px - r:.0f} {py:.0f} a{r:.0f} {r:.0f} 0 1 1 {2 * r:.0f} 0 a{r:.0f} {r:.0f} 0 1 1 {-2 * r:.0f} 0Z" for px, py, r in puffs)
    return group(path(shape, fill=fill), transform=f"translate({x},{y}) scale({s})", opacity=opacity)


def mountains(d, w, base, height, count, seed, light, dark, mist=None):
    """A chain of peaks; each has a lit and a shaded side that meet in a broken ridge."""
    random = Random(seed)
    step = w / count
    peaks, valleys = [], [(-step * 0.6, base - height * 0.2)]
    for i in range(count + 1):
        peaks.append((i * step + random.uniform(-0.22, 0.22) * step, base - height * random.uniform(0.55, 1)))
        valleys.append(((i + 0.5) * step + random.uniform(-0.1, 0.1) * step, base - height * random.uniform(0.1, 0.32)))
    outline, facets = [f"M-200 {base + 400} L{valleys[0][0]:.0f} {valleys[0][1]:.0f}"], []

    def broken(a, b, parts=4, rough=0.07):
        points = []
        for k in range(1, parts):
            t = k / parts
            points.append((a[0] + (b[0] - a[0]) * t + random.uniform(-rough, rough) * step, a[1] + (b[1] - a[1]) * t + random.uniform(-rough, rough) * height * 0.7))
        return points + [b]

    for i, peak in enumerate(peaks):
        up, fall = broken(valleys[i], peak), broken(peak, valleys[i + 1])
        outline += [f"L{x:.0f} {y:.0f}" for x, y in up + fall]
        ridge, x, y = [], *peak
        side = 1
        while y < base + 20:
            y += height * random.uniform(0.1, 0.2)
            x += side * step * random.uniform(0.03, 0.12)
            side = -side if random.random() < 0.75 else side
            ridge.append((x, y))
        facets.append("M" + " L".join(f"{px:.0f} {py:.0f}" for px, py in [peak] + fall + [(fall[-1][0], base + 60)] + ridge[::-1]) + "Z")
    whole = "".join(outline) + f" L{w + 300} {base + 400}Z"
    clip = d.clip(path(whole))
    top = base - height
    shapes = [path(whole, fill=d.slope((0, top), (0, base + 60), light, mix(light, dark, 0.6))), group(*[path(f, fill=d.slope((0, top), (0, base + 60), (0, dark, 0.75), (1, dark, 0.1))) for f in facets], clip_path=clip)]
    if mist:
        shapes.append(rect(0, base - height * 0.45, w, height * 0.45 + 60, fill=d.down((0, mist, 0), (1, mist, 0.75))))
    return group(*shapes)


def hills(d, w, h, base, height, seed, *colors, edge=None, step=14):
    random = Random(seed)
    a, b, c = (random.uniform(0, 6) for _ in range(3))
    points = [f"{x} {base - height * (0.5 + 0.34 * sin(x / 190 + a) + 0.14 * sin(x / 61 + b) + 0.03 * sin(x / 17 + c)):.1f}" for x in range(-step, w + 2 * step, step)]
    shapes = [path(f"M0 {h} L" + " L".join(points) + f" L{w} {h}Z", fill=d.slope((0, base - height), (0, h), *colors))]
    if edge:
        shapes.append(path("M" + " L".join(points), fill="none", stroke=edge, stroke_width=3, stroke_opacity=0.6))
    return group(*shapes)


def fir(x, base, s, color, light):
    layers = "".join(f"M0 {-150 + i * 30} L{14 + i * 9} {-100 + i * 32} Q{6 + i * 5} {-106 + i * 32} 0 {-102 + i * 32} Q{-6 - i * 5} {-106 + i * 32} {-14 - i * 9} {-100 + i * 32}Z " for i in range(4))
    lit = "".join(f"M0 {-150 + i * 30} L{-14 - i * 9} {-100 + i * 32} L{-3 - i * 2} {-112 + i * 31}Z " for i in range(4))
    return group(rect(-4, -10, 8, 14, fill=color), path(layers, fill=color), path(lit, fill=light, opacity=0.55), transform=f"translate({x},{base}) scale({s})")


def tree(d, x, base, s, colors, seed=0):
    """A round tree; colours from its lit crown to its shade."""
    random = Random(seed)
    light, middle, dark = colors
    crown = [(dx * 1.0, dy, r) for dx, dy, r in ((-26, -58, 22), (26, -60, 23), (0, -52, 24), (-14, -82, 22), (15, -84, 21), (0, -100, 17))]
    puffs = lambda color, ox, oy, k: "".join(circle(px + ox + random.uniform(-1, 1), py + oy, r * k, fill=color) for px, py, r in crown)
    return group(path("M-5 2 Q-2 -20 -7 -46 L-16 -58 L-4 -50 L4 -64 L6 -46 L17 -56 L7 -36 Q5 -16 8 2Z", fill=mix(dark, "#2a1520", 0.6)), puffs(dark, 2, 3, 1.05), puffs(middle, -1, -1, 0.9), puffs(mix(light, middle, 0.5), -4, -6, 0.66), puffs(light, -8, -11, 0.3), transform=f"translate({x},{base}) scale({s})")


def window(d, x, y, w, h, glow=True):
    arch = f"M{x - w / 2} {y} V{y - h * .6} Q{x} {y - h * 1.2} {x + w / 2} {y - h * .6} V{y}Z"
    return (circle(x, y - h / 2, h * 1.7, fill=d.round((0, "#ffcf70", 0.5), (1, "#ffb04a", 0))) if glow else "") + path(arch, fill="#fff0b0", stroke="#5a2f1c", stroke_width=w * 0.14)


def tower(d, x, base, w, h, wall, roof, rows=0, flag=None, tall=1.5):
    """Colours of the wall and the roof: lit, middle, shaded."""
    top, r = base - h, w * 0.66
    peak = top - w * tall
    shapes = [path(f"M{x - w * .5} {base} L{x - w * .46} {top} H{x + w * .46} L{x + w * .5} {base}Z", fill=d.slope((x - w / 2, 0), (x + w / 2, 0), *wall)),
              path(f"M{x - r * .9} {top + w * .14} L{x - w * .47} {top + w * .26} H{x + w * .47} L{x + r * .9} {top + w * .14} V{top - 2} H{x - r * .9}Z", fill=d.slope((x - r, 0), (x + r, 0), mix(wall[0], WHITE, 0.25), wall[1], wall[2]))]
    cone = f"M{x - r * 1.1} {top + 2} Q{x - w * .2} {top - w * tall * .42} {x} {peak} Q{x + w * .2} {top - w * tall * .42} {x + r * 1.1} {top + 2} Q{x} {top + w * .16} {x - r * 1.1} {top + 2}Z"
    shapes += [path(cone, fill=d.slope((x - r, 0), (x + r, 0), *roof)), path(f"M{x} {peak} Q{x + w * .2} {top - w * tall * .42} {x + r * 1.1} {top + 2} L{x + w * .16} {top + w * .07} Q{x + w * .1} {top - w * .4} {x} {peak}Z", fill=roof[2], opacity=0.5),
               *[path(f"M{x - r * (1.02 - t)} {top - w * tall * t * .8} Q{x} {top - w * tall * t * .8 + w * .13} {x + r * (1.02 - t)} {top - w * tall * t * .8}", fill="none", stroke=roof[2], stroke_width=max(w * 0.03, 0.8), stroke_opacity=0.6) for t in (0.22, 0.44)],
               circle(x, peak, max(w * 0.05, 1.4), fill=GOLD)]
    if flag:
        shapes.append(path(f"M{x} {peak} V{peak - w * .5} Q{x + w * .2} {peak - w * .62} {x + w * .46} {peak - w * .46} Q{x + w * .25} {peak - w * .4} {x} {peak - w * .26}Z", fill=flag, stroke=mix(flag, INK, 0.4), stroke_width=1))
    spread = (0,) if w < 44 else (-0.2, 0.2)
    for row in range(rows):
        y = top + w * 0.34 + (row + 1) * (h - w * 0.5) / (rows + 0.6)
        shapes += [window(d, x + side * w, y, w * (0.2 if len(spread) == 1 else 0.15), w * 0.26, row % 2 == 0) for side in spread]
    return group(*shapes)


def house(d, x, base, w, h, wall, roof, door=True, chimney=True):
    """A gabled house that turns its front to the left."""
    f = w * 0.44
    left, mid, right, top = x - w / 2, x - w / 2 + f, x + w / 2, base - h
    peak = top - f * 0.72
    shapes = []
    if chimney:
        shapes.append(path(f"M{right - w * .22} {peak + f * .3} V{peak - f * .14} H{right - w * .1} V{peak + f * .3}Z", fill=wall[2], stroke=mix(wall[2], INK, 0.5), stroke_width=1.2))
    shapes += [path(f"M{mid} {base} V{top} H{right} V{base}Z", fill=d.slope((mid, 0), (right, 0), wall[1], wall[2])), path(f"M{left} {base} V{top} L{left + f / 2} {peak} L{mid} {top} V{base}Z", fill=d.slope((left, 0), (mid, 0), wall[0], wall[1])),
               path(f"M{left} {top + h * .42} H{right} M{left + f * .5} {top + 2} V{top + h * .42} M{left + f * .16} {base} L{left + f * .02} {top + h * .42}", fill="none", stroke="#5a3626", stroke_width=max(w * 0.022, 1.4)),
               path(f"M{left + f / 2} {peak - 5} L{right - f * .2} {peak - 5} L{right + 7} {top + 7} H{mid + 5}Z", fill=d.slope((mid, peak), (right, top), *roof)), path(f"M{left - 6} {top + 7} L{left + f / 2} {peak - 6} L{mid + 6} {top + 7} L{mid - 3} {top + 7} L{left + f / 2} {peak + 7} L{left + 3} {top + 7}Z", fill=roof[0], stroke=roof[2], stroke_width=1),
               *[path(f"M{left + f / 2 + (mid + 5 - left - f / 2) * t} {peak - 5 + (top + 12 - peak) * t} H{right - f * .2 + (f * .2 + 7) * t}", fill="none", stroke=roof[2], stroke_width=1.2, stroke_opacity=0.55) for t in (0.3, 0.6)]]
    shapes += [window(d, left + f / 2, top + h * .3, f * .22, f * .3), window(d, mid + (right - mid) * .3, base - h * .22, f * .24, f * .32), window(d, mid + (right - mid) * .72, base - h * .22, f * .24, f * .32, False)]
    if door:
        shapes.append(path(f"M{left + f * .3} {base} V{base - h * .3} Q{left + f * .5} {base - h * .46} {left + f * .7} {base - h * .3} V{base}Z", fill="#6d3a1f", stroke="#3a1c10", stroke_width=1.6))
    return group(*shapes)


def castle(d, x, base, s, wall, roof, flag=RED, seed=1):
    """A keep with its towers, about 360 wide and 420 high."""
    far = [mix(c, wall[2], 0.35) for c in wall]
    parts = [tower(d, -104, 0, 40, 190, far, roof, 2, flag), tower(d, 106, 0, 40, 170, far, roof, 2), tower(d, -52, 0, 46, 250, far, roof, 2), tower(d, 58, 0, 50, 226, far, roof, 2, flag), tower(d, 0, 0, 74, 290, wall, roof, 4, flag, 1.6)]
    parts += [tower(d, -150, 0, 46, 120, wall, roof, 1), tower(d, 152, 0, 46, 112, wall, roof, 1, flag)]
    teeth = "".join(f"V-92 H{-128 + i * 20 + 10} V-84 H{-128 + i * 20 + 20} " for i in range(13))
    parts.append(path(f"M-130 0 V-84 {teeth} V0Z", fill=d.slope((-130, 0), (130, 0), wall[0], wall[1], wall[2])))
    parts += [tower(d, -74, 0, 38, 104, wall, roof, 1), tower(d, 76, 0, 38, 104, wall, roof, 1)]
    parts += [path("M-34 0 V-44 Q0 -88 34 -44 V0Z", fill=wall[2], stroke=GOLD, stroke_width=3), path("M-25 0 V-40 Q0 -72 25 -40 V0Z", fill=d.down("#fff3c0", "#ffb85c")), circle(0, -30, 70, fill=d.round((0, "#ffcf70", 0.5), (1, "#ffb04a", 0)))]
    return group(*parts, transform=f"translate({x},{base}) scale({s})")


def water(d, x, y, w, h, colors, lights, seed=1, count=90):
    random = Random(seed)
    shapes = [rect(x, y, w, h, fill=d.slope((0, y), (0, y + h), *colors))]
    for _ in range(count):
        t = random.random() ** 1.3
        length = (14 + 90 * t) * random.uniform(0.5, 1.4)
        px, py = x + random.uniform(0, w), y + 4 + t * (h - 8)
        shapes.append(path(f"M{px:.0f} {py:.0f} q{length / 2:.0f} {-1 - 3 * t:.1f} {length:.0f} 0 q{-length / 2:.0f} {1 + 3 * t:.1f} {-length:.0f} 0Z", fill=random.choice(lights), opacity=round(random.uniform(0.18, 0.6), 2)))
    return group(*shapes)


def gleam(d, x, y, h, width, color, seed=1):
    """The path of light that the moon or a lantern lays on water."""
    random = Random(seed)
    return group(*[ellipse(round(x + random.uniform(-0.25, 0.25) * width * (0.4 + k / 14), 1), round(y + h * (k / 14) ** 1.3, 1), round(width * (0.25 + 0.5 * k / 14) * random.uniform(0.6, 1), 1), 1.4 + k * 0.22, fill=color, opacity=round(0.75 - k * 0.035, 2)) for k in range(15)])


def lamp(d, x, base, s):
    return group(circle(0, -92, 60, fill=d.round((0, "#ffd98a", 0.65), (1, "#ffb04a", 0))), path("M-3 0 L-2 -78 H2 L3 0Z M-9 0 H9 L6 -7 H-6Z", fill="#2c2a52"), path("M-10 -82 H10 L7 -106 H-7Z", fill=d.down("#fffbe0", "#ffc45c"), stroke="#2c2a52", stroke_width=2.2), path("M-12 -106 H12 L0 -118Z", fill="#2c2a52"),
                 path("M-8 -80 H8", stroke=GOLD, stroke_width=2), transform=f"translate({x},{base}) scale({s})")


def grass(w, base, seed, color, height=16, gap=7):
    random = Random(seed)
    blades = "".join(f"M{x} {base + 3} Q{x + 1} {base - height * .5:.0f} {x + random.randint(-6, 6)} {base - height * random.uniform(.4, 1.1):.0f} Q{x + 4} {base - height * .4:.0f} {x + 6} {base + 3}Z " for x in range(0, w, gap))
    return path(blades, fill=color)
