"""Panels, buttons, bars and frames of the common package, and its icons."""
import icons
from style import *

# Edge, from its lit to its shaded side.
GILT = ("#fff0bd", "#eebd5a", "#a9681f")
SILVER = ("#b9c8ff", "#6c80cf", "#35458f")


def soft_shadow(d, x, y, w, h, r, blur=2.5, strength=0.55):
    return rect(x, y, w, h, r, fill=INK, opacity=strength, filter=d.blur(blur))


def plate(size, margin, r, colors, edge, line, opacity=1, slice=None, light=0.22):
    """A panel that stretches: shadow, body, edge and a line of light below its upper edge."""
    w, h = size
    a, b = (slice, h - slice) if slice else (0, h)
    d = Drawing(w, h)
    x, y, iw, ih = margin, margin - 1, w - 2 * margin, h - 2 * margin
    if margin > 1:
        d.add(soft_shadow(d, x, y + 2, iw, ih, r, margin * 0.6))
    d.add(rect(x, y, iw, ih, r, fill=d.slope((0, a), (0, b), *colors), fill_opacity=opacity))
    if light:
        d.add(path(f"M{x + r * .7} {y + line + 1} H{x + iw - r * .7}", stroke=WHITE, stroke_opacity=light, stroke_width=1.4, stroke_linecap="round"))
    if line:
        d.add(rect(x + line / 2, y + line / 2, iw - line, ih - line, r - line / 2, fill="none", stroke=d.slope((0, a), (0, b), *edge), stroke_width=line))
    return d


def corners(w, h, inset, *shapes):
    """The same ornament in all four corners, drawn for the upper left one."""
    return [group(*shapes, transform=f"translate({x},{y}) scale({sx},{sy})") for x, y, sx, sy in
            ((inset, inset, 1, 1), (w - inset, inset, -1, 1), (inset, h - inset, 1, -1), (w - inset, h - inset, -1, -1))]


def dialog():
    d = Drawing(120, 120)
    gilt = d.slope((0, 38), (0, 82), *GILT)
    d.add(soft_shadow(d, 5, 7, 110, 110, 18, 2.4, 0.7),
          rect(5, 4, 110, 110, 17, fill=d.slope((0, 38), (0, 82), "#31449c", "#1d2866", "#131a47")),
          rect(6.5, 5.5, 107, 107, 15.5, fill="none", stroke="#40250c", stroke_width=4.5),
          rect(6.5, 5.5, 107, 107, 15.5, fill="none", stroke=gilt, stroke_width=3),
          rect(12, 11, 96, 96, 10, fill="none", stroke="#0a0f30", stroke_opacity=0.5, stroke_width=3),
          rect(12, 11, 96, 96, 10, fill="none", stroke="#93a8f2", stroke_opacity=0.42, stroke_width=1))
    # The ornament reaches along both edges and thins out before the part that stretches.
    leaf = path("M0 0 H9 Q22 0 33 3.4 Q18 3.6 12 7.5 Q8.5 9.2 7.5 12 Q3.6 18 3.4 33 Q0 22 0 9Z", fill=d.down("#fff3c8", GOLD, "#c98231"), stroke="#40250c", stroke_width=1)
    curl = path("M11 22 Q12 12 22 11", fill="none", stroke=GOLD, stroke_width=1.4, stroke_linecap="round")
    gem = path("M4.5 0 L9 4.5 L4.5 9 L0 4.5Z", fill=d.down("#e3fffb", TEAL, "#186a80"), stroke="#40250c", stroke_width=0.9)
    d.add(*corners(120, 118, 4, leaf, curl, gem))
    return d


BUTTONS = dict(gold=("#fff0b4", "#f8c556", "#dd8f2c", "#6d3c10"), blue=("#9cc0ff", "#4b78e0", "#2f4db0", "#131f5c"),
               red=("#ffb09c", "#e2544d", "#a82b37", "#571018"), gray=("#bcc6e2", "#7b87b0", "#59648c", "#2a3358"))


def button(top, middle, bottom, dark, pressed=False):
    d = Drawing(96, 60)
    y = 5 if pressed else 3
    d.add(soft_shadow(d, 4, 8, 88, 48, 13, 1.8, 0.6),
          rect(3, y, 90, 56 - y, 14, fill=dark),
          rect(4.5, y + 1.5, 87, 47, 12.5, fill=d.down(middle, bottom, bottom) if pressed else d.down(top, middle, bottom)))
    if not pressed:
        d.add(rect(6, y + 2.8, 84, 18, 11, fill=d.down((0, WHITE, 0.55), (1, WHITE, 0.02))))
    d.add(rect(8.5, y + 5.5, 79, 39, 8.5, fill="none", stroke=dark, stroke_opacity=0.35, stroke_width=1.2),
          rect(8.5, y + 6.5, 79, 39, 8.5, fill="none", stroke=WHITE, stroke_opacity=0.1 if pressed else 0.28, stroke_width=1))
    for x in (8.5, 87.5):
        d.add(path(f"M{x} {y + 19} L{x + 4} {y + 25} L{x} {y + 31} L{x - 4} {y + 25}Z", fill=top, stroke=dark, stroke_width=1))
    return d


def round_base(size, colors, dark, pressed=False):
    """A round button without a mark."""
    d = Drawing(size, size)
    c, r = size / 2, size / 2 - 3
    d.add(circle(c, c + 2.5, r - 0.5, fill=INK, opacity=0.6, filter=d.blur(1.6)),
          circle(c, c - 1, r, fill="#40250c"), circle(c, c - 1, r - 1.8, fill="none", stroke=d.down(*GILT), stroke_width=2.6),
          circle(c, c - 1, r - 3.2, fill=d.down(*(colors[1:] if pressed else colors)), stroke=dark, stroke_width=1))
    if not pressed:
        d.add(path(f"M{c - r * .62} {c - r * .38} Q{c} {c - r * 1.02} {c + r * .62} {c - r * .38} Q{c} {c - r * .62} {c - r * .62} {c - r * .38}Z", fill=WHITE, opacity=0.5))
    return d


def marked(size, kind, mark, width=5, filled=False):
    top, middle, bottom, dark = BUTTONS[kind]
    d = round_base(size, (top, middle, bottom), dark)
    more = dict(fill=WHITE) if filled else dict(fill="none", stroke=WHITE, stroke_width=width, stroke_linecap="round", stroke_linejoin="round")
    under = dict(fill=dark) if filled else {**more, "stroke": dark}
    d.add(group(path(mark, opacity=0.55, **under), transform="translate(0,1.6)"), path(mark, **more))
    return d


def bar_fill(light, middle, dark):
    d = Drawing(32, 16)
    d.add(rect(0, 0, 32, 16, 8, fill=dark), rect(0.8, 0.8, 30.4, 13.4, 6.8, fill=d.down(light, middle, dark)), rect(5, 2.6, 22, 3.4, 1.7, fill=WHITE, opacity=0.5))
    return d


QUALITIES = [("#c3cde8", "#7280a8", "#3c4669"), ("#aef0a8", "#4fae62", "#1f5a3c"), ("#a5d5ff", "#4690ea", "#1e4a9c"), ("#dfb8ff", "#9d5fe6", "#4d2391"),
             ("#ffe9a8", "#f0a93c", "#93501a"), ("#ffc2b0", "#ee5560", "#8c1d3f")]


def quality(level):
    light, middle, dark = QUALITIES[level - 1]
    d = Drawing(96, 96)
    d.add(rect(3, 5, 90, 90, 13, fill=INK, opacity=0.5, filter=d.blur(1.4)),
          rect(2, 2, 92, 92, 13, fill="#0b102c"),
          rect(6, 6, 84, 84, 9, fill=d.down(dark, "#161c44")),
          rect(6, 6, 84, 84, 9, fill=d.round((0, middle, 0.75), (1, middle, 0), cy=0.34, r=0.72)),
          rect(4.5, 4.5, 87, 87, 11, fill="none", stroke=d.down(light, middle, dark, x2=1), stroke_width=4),
          rect(7.2, 7.2, 81.6, 81.6, 8.5, fill="none", stroke="#0b102c", stroke_opacity=0.55, stroke_width=1.2))
    # The better the quality, the richer the corners.
    brace = path("M0 0 H16 L11 4.5 H6.5 Q4.5 4.5 4.5 6.5 V11 L0 16Z", fill=d.down(light, middle, x2=1), stroke="#0b102c", stroke_width=0.9)
    gem = path("M4.5 -0.5 L9.5 4.5 L4.5 9.5 L-0.5 4.5Z", fill=light, stroke="#0b102c", stroke_width=0.9)
    d.add(*corners(96, 96, 2.5, *([brace] if level > 1 else []), *([gem] if level > 3 else [])))
    if level > 4:
        d.add(path("M36 4.5 L48 -0.5 L60 4.5 L48 9.5Z", fill=d.down("#fff7dd", light, middle), stroke="#0b102c", stroke_width=1), path("M42 4.5 L48 2 L54 4.5 L48 7Z", fill=WHITE if level == 5 else "#fff0a0"))
    return d


def hero_card(level):
    """The frame of a standing hero card; what it shows lies below, so its middle is open."""
    light, middle, dark = QUALITIES[level - 1]
    d = Drawing(150, 210)
    d.add(rect(0, 140, 150, 66, 12, fill=d.down((0, INK, 0), (1, dark, 0.95))),
          rect(3, 3, 144, 204, 12, fill="none", stroke="#0b102c", stroke_width=6), rect(3, 3, 144, 204, 12, fill="none", stroke=d.down(light, middle, dark, x2=0.6), stroke_width=3.6),
          rect(7.5, 7.5, 135, 195, 8, fill="none", stroke=light, stroke_opacity=0.4, stroke_width=1))
    brace = path("M0 0 H24 Q14 2 11 6 Q7 7 6 11 Q2 14 0 24Z", fill=d.down(light, middle, x2=1), stroke="#0b102c", stroke_width=1)
    d.add(*corners(150, 210, 1, brace))
    return d


def star(lit, size=28):
    d = Drawing(28, 28, size / 28)
    outer, inner = star_points(14, 14.8, 13, 6.2), star_points(14, 14.8, 9.5, 4.3)
    if lit:
        d.add(path(outer, fill=d.down("#fff6c9", GOLD, "#dd8427"), stroke="#64350f", stroke_width=1.6, stroke_linejoin="round"),
              path("M14 4 L17 11.4 L14 15 L11 11.4Z M4 11.7 L11 11.4 L14 15Z", fill=WHITE, opacity=0.55), path("M14 15 L24 11.7 L18 17.5Z M14 15 L20 23 L14 19.6Z", fill="#b5621a", opacity=0.35))
    else:
        d.add(path(outer, fill="#1a2250", stroke="#0a0f2b", stroke_width=1.6, stroke_linejoin="round"), path(inner, fill="#2b3772"))
    return d


def arrow(mark, size=24, width=4):
    d = Drawing(size, size)
    line = dict(fill="none", stroke_linecap="round", stroke_linejoin="round")
    d.add(path(mark, stroke="#3a1d10", stroke_opacity=0.7, stroke_width=width + 3, **line), path(mark, stroke=d.slope((0, 2), (0, size - 2), *GILT[:2]), stroke_width=width, **line))
    return d


def ornament():
    """Stands below titles."""
    d = Drawing(300, 24)
    for side in (-1, 1):
        d.add(group(path("M14 12 Q60 8.6 138 11.6 Q60 15.4 14 12Z", fill=d.slope((14, 0), (138, 0), (0, GOLD, 1), (1, GOLD, 0))),
                    path("M14 12 Q20 3 36 1.5 Q27 5 26 8 Q36 5.5 46 8 Q30 9 14 12Z M14 12 Q20 21 36 22.5 Q27 19 26 16 Q36 18.5 46 16 Q30 15 14 12Z", fill=d.down("#fff3c8", GOLD, "#c98231")),
                    circle(52, 12, 2, fill=CREAM), transform=f"translate(150,0) scale({side},1)"))
    d.add(path("M150 1 L159 12 L150 23 L141 12Z", fill=d.down(*GILT), stroke="#40250c"), path("M150 5 L155.5 12 L150 19 L144.5 12Z", fill=d.down("#e3fffb", TEAL, "#186a80")))
    return d


def banner():
    """Carries a title; its middle stretches."""
    d = Drawing(240, 60)
    d.add(path("M2 20 L34 14 V54 L2 58 L16 39Z M238 20 L206 14 V54 L238 58 L224 39Z", fill=d.down("#b33a4e", "#6d1733"), stroke="#3b0b1c", stroke_width=1.5, stroke_linejoin="round"),
          path("M26 4 H214 V48 H26Z", fill=d.down("#e7616a", "#bd3550", "#8d1f3f"), stroke="#3b0b1c", stroke_width=1.6), path("M27 9 H213 M27 43 H213", stroke=GOLD, stroke_width=1.8), path("M27 5.6 H213", stroke=WHITE, stroke_opacity=0.4),
          path("M26 48 L34 54 V48Z M214 48 L206 54 V48Z", fill="#3b0b1c"))
    return d


def burst():
    """Rays behind a reward; turns slowly."""
    from math import cos, radians, sin
    d = Drawing(320, 320)
    # Each ray's light ends where the ray does.
    lights = {reach: d.glow(160, 160, reach, (0, "#fff4cf", 0.95), (0.35, GOLD, 0.5), (1, GOLD, 0)) for reach in (130, 158)}
    for i in range(14):
        half, reach = (5.5, 158) if i % 2 else (9, 130)
        a, b = radians(i * 360 / 14 - half), radians(i * 360 / 14 + half)
        d.add(path(f"M160 160 L{160 + reach * cos(a):.1f} {160 + reach * sin(a):.1f} L{160 + reach * cos(b):.1f} {160 + reach * sin(b):.1f}Z", fill=lights[reach]))
    d.add(circle(160, 160, 90, fill=d.round((0, "#fffbe8", 0.9), (0.4, GOLD, 0.4), (1, GOLD, 0))))
    return d


def panels():
    yield "dialog", dialog()
    yield "card", plate((64, 64), 3, 11, ("#30429a", "#1b2560"), SILVER, 1.6, slice=20)
    yield "row", plate((64, 64), 3, 10, ("#3a4da6", "#26337a"), SILVER, 1.4, opacity=0.92, slice=18)
    yield "row_on", plate((64, 64), 3, 10, ("#6b8af0", "#3a50b8"), GILT, 2.4, slice=18, light=0.5)
    yield "tip", plate((64, 64), 3, 11, ("#141c4c", "#0b1030"), GILT, 1.5, slice=20, light=0)
    yield "field", plate((48, 48), 1, 9, ("#060a20", "#121a4a"), ("#2a3674", "#5367b8"), 1.4, opacity=0.88, slice=15, light=0)
    d = Drawing(48, 48)
    d.add(rect(1, 1, 46, 46, 22, fill=INK, opacity=0.62), rect(1.5, 1.5, 45, 45, 21.5, fill="none", stroke="#8fa4f0", stroke_opacity=0.25))
    yield "dark", d
    yield "paper", plate((64, 64), 3, 9, ("#fff3d6", "#ecd2a0"), ("#b98a4c", "#8a5d2a"), 1.8, slice=20, light=0.8)
    d = Drawing(72, 64)
    d.add(soft_shadow(d, 4, 6, 64, 46, 14, 1.6, 0.45), path("M18 3 H54 Q69 3 69 17 V37 Q69 51 54 51 H30 L19 62 V51 H18 Q3 51 3 37 V17 Q3 3 18 3Z", fill=d.slope((0, 20), (0, 34), "#fffdf6", "#f4e6cb"), stroke="#8a6a4a", stroke_width=1.6, stroke_linejoin="round"))
    yield "bubble", d
    yield "banner", banner()
    d = Drawing(64, 72)
    d.add(rect(0, 0, 64, 68, fill=d.down((0, "#0b1030", 0.95), (1, "#18215a", 0.82))), rect(0, 66, 64, 2, fill=GOLD), rect(0, 68, 64, 4, fill=d.down((0, INK, 0.5), (1, INK, 0))))
    yield "header", d
    d = Drawing(140, 36)
    yield "shadow", d.add(ellipse(70, 18, 69, 17, fill=d.round((0, INK, 0.75), (0.55, INK, 0.5), (1, INK, 0))))
    d = Drawing(64, 64)
    d.add(rect(9, 9, 46, 46, 10, fill="none", stroke=GOLD, stroke_width=5, filter=d.blur(3)), rect(9, 9, 46, 46, 10, fill="none", stroke="#fff3c8", stroke_width=2.4))
    yield "chosen", d


def buttons():
    for name, colors in BUTTONS.items():
        yield f"button_{name}", button(*colors)
        yield f"button_{name}_down", button(*colors, pressed=True)
    yield "tab", plate((64, 48), 2, 10, ("#27337c", "#161e50"), SILVER, 1.3, opacity=0.94, slice=16)
    yield "tab_on", plate((64, 48), 2, 10, ("#ffe39a", "#e8a03a"), ("#fffbe6", "#fff0bd", "#a9681f"), 1.6, slice=16, light=0.8)
    yield "close", marked(48, "red", "M17.5 16.5 L30.5 29.5 M30.5 16.5 L17.5 29.5")
    yield "back", marked(48, "blue", "M23 14.5 L14.5 23 L23 31.5 M15.5 23 H33.5")
    yield "home", marked(48, "blue", "M24 11 L37 23 H33 V33 H27 V26 H21 V33 H15 V23 H11Z", filled=True)
    yield "plus", marked(32, "gold", "M16 9.5 V20.5 M10.5 15 H21.5", 4)
    yield "minus", marked(32, "gold", "M10.5 15 H21.5", 4)
    yield "help", marked(36, "blue", "M13.5 13 Q14 9 18 9 Q22.5 9 22.5 13 Q22.5 15.5 18 18 V19.5 M18 25 V25.2", 3.6)
    for name, pressed in (("round", False), ("round_down", True)):
        yield name, round_base(64, ("#5d78dc", "#33479f", "#1c2868"), "#0d1440", pressed)
    yield "round_on", round_base(64, ("#ffe9a6", "#f0b040", "#c07a22"), "#6d3c10")
    for name, mark in (("check", None), ("check_on", "M8.5 17 L14.5 23 L26 10")):
        d = plate((34, 34), 2, 8, ("#0a0f2e", "#1a2460"), GILT, 2, slice=10, light=0)
        if mark:
            line = dict(fill="none", stroke_linecap="round", stroke_linejoin="round")
            d.add(path(mark, stroke="#12401f", stroke_width=8, **line), path(mark, stroke=d.slope((0, 9), (0, 25), "#d4ffb8", "#5fd86c"), stroke_width=5, **line))
        yield name, d
    for name, on in (("radio", False), ("radio_on", True)):
        d = Drawing(34, 34)
        d.add(circle(17, 18, 14, fill=INK, opacity=0.5), circle(17, 16.5, 13, fill=d.down("#0a0f2e", "#1a2460"), stroke=d.down(*GILT), stroke_width=2.2))
        if on:
            d.add(circle(17, 16.5, 7.5, fill=d.round((0, WHITE, 1), (0.5, GOLD, 1), (1, "#dd8f2c", 1), cx=0.4, cy=0.35, r=0.65), stroke="#64350f"))
        yield name, d
    for name, on in (("switch", False), ("switch_on", True)):
        d = Drawing(68, 34)
        d.add(rect(2, 3, 64, 28, 14, fill=d.down(*(("#1d6f4a", "#57c878") if on else ("#0a0f2e", "#2a3674"))), stroke=d.down(*GILT), stroke_width=2),
              circle(51 if on else 17, 18.5, 12, fill=INK, opacity=0.4), circle(51 if on else 17, 17, 12, fill=d.down(*(("#fffbe8", GOLD, "#d98a2b") if on else ("#e6ecff", "#a3b1dd", "#6675ab"))), stroke="#40250c" if on else "#1c2550", stroke_width=1.2))
        yield name, d


def bars():
    yield "bar", plate((40, 22), 0.5, 10.5, ("#05081a", "#18215a"), ("#2a3674", "#7d90dc"), 1.4, light=0)
    for name, colors in dict(gold=("#fff0b0", "#f6bd4a", "#c9772a"), green=("#dcffc4", "#67cf70", "#2a8a52"), blue=("#c7ecff", "#4f9df0", "#2456ad"), red=("#ffc9bd", "#ec5a50", "#99272c"),
                             violet=("#ecd6ff", "#a36df0", "#5a2da6"), teal=("#d3fff6", "#3fc7c4", "#1a7288")).items():
        yield f"fill_{name}", bar_fill(*colors)
    d = Drawing(34, 34)
    d.add(circle(17, 19, 14, fill=INK, opacity=0.55, filter=d.blur(1.2)), circle(17, 16.5, 14, fill="#40250c"), circle(17, 16.5, 12.8, fill=d.down("#fffbe6", GOLD, "#c9772a")),
          path("M17 9.5 L23 16.5 L17 23.5 L11 16.5Z", fill=d.down("#e3fffb", TEAL, "#186a80"), stroke="#64350f", stroke_width=1.2))
    yield "grip", d
    d = Drawing(12, 40)
    d.add(rect(3, 0, 6, 40, 3, fill=INK, opacity=0.55))
    yield "scroll", d
    d = Drawing(12, 40)
    d.add(rect(1.5, 0.5, 9, 39, 4.5, fill=d.slope((0, 0), (12, 0), *GILT), stroke="#40250c"))
    yield "scroll_grip", d


def marks():
    for level in range(1, 7):
        yield f"quality_{level}", quality(level)
        yield f"hero_card_{level}", hero_card(level)
    yield "star", star(True)
    yield "star_off", star(False)
    yield "star_large", star(True, 100)
    yield "star_large_off", star(False, 100)
    d = Drawing(22, 22)
    d.add(circle(11, 12, 9.5, fill=INK, opacity=0.5), circle(11, 10.5, 9.3, fill=d.round((0, "#ff9a8f", 1), (1, "#d3202c", 1), cx=0.4, cy=0.3, r=0.7), stroke=WHITE, stroke_width=1.8))
    yield "badge", d
    d = Drawing(30, 26)
    d.add(rect(1, 2, 28, 23, 11.5, fill=INK, opacity=0.5), rect(1.5, 1.5, 27, 21.5, 10.7, fill=d.down("#ff8a80", "#d3202c"), stroke=WHITE, stroke_width=1.6))
    yield "badge_number", d
    d = Drawing(72, 72)
    d.add(path("M0 0 H44 L0 44Z", fill=d.down("#ff8a7c", "#d3303c", x2=1)), path("M44 0 L0 44", stroke="#fff0bd", stroke_width=2))
    yield "corner", d
    yield "arrow", arrow("M8 4 L16 12 L8 20")
    yield "arrow_down", arrow("M4 8 L12 16 L20 8")
    yield "arrow_up", arrow("M4 16 L12 8 L20 16")
    yield "arrow_page", arrow("M16 8 L32 28 L16 48", 56, 7)
    yield "ornament", ornament()
    d = Drawing(256, 4)
    d.add(rect(0, 0, 256, 2, fill=d.slope((0, 0), (256, 0), (0, "#8fa4f0", 0), (0.5, "#b9c8ff", 0.8), (1, "#8fa4f0", 0))), rect(0, 2, 256, 1.4, fill=d.slope((0, 0), (256, 0), (0, INK, 0), (0.5, INK, 0.7), (1, INK, 0))))
    yield "line", d


def lights():
    d = Drawing(96, 96)
    for i in range(10):
        d.add(group(path(star_points(48, 13, 10.5, 3.2, 4), fill="#fff3c8" if i > 7 else GOLD, opacity=round(0.08 + i * 0.1, 2)), transform=f"rotate({i * 36} 48 48)"))
    d.add(path("M48 34 L58 48 L48 62 L38 48Z", fill=d.down("#e3fffb", TEAL, "#186a80"), stroke=GOLD, stroke_width=2))
    yield "spinner", d
    d = Drawing(64, 64)
    d.add(rect(0, 0, 64, 64, fill=d.down((0, INK, 0), (1, INK, 0.9))))
    yield "fade", d
    d = Drawing(64, 64)
    d.add(rect(0, 0, 64, 64, fill=d.down((0, INK, 0.9), (1, INK, 0), x2=1, y2=0)))
    yield "fade_side", d
    d = Drawing(128, 128)
    d.add(circle(64, 64, 64, fill=d.round((0, "#fffbe8", 0.95), (0.25, "#ffe6a0", 0.6), (1, GOLD, 0))))
    yield "glow", d
    yield "burst", burst()
    d = Drawing(320, 180)
    d.add(rect(0, 0, 320, 180, fill=d.round((0.45, INK, 0), (1, INK, 0.85), r=0.72)))
    yield "vignette", d


def pictures():
    for part in (panels, buttons, bars, marks, lights, icons.pictures):
        yield from part()
