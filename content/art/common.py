"""Panels, buttons, bars and icons of the common package."""
from style import *


def framed(w, h, fill, edge, r, line=2, glow=True):
    d = Drawing(w, h)
    inner = line / 2 + 1
    d.add(rect(inner, inner, w - 2 * inner, h - 2 * inner, r, fill=fill(d), stroke=edge(d), stroke_width=line))
    if glow:
        d.add(rect(inner + 2, inner + 2, w - 2 * inner - 4, (h - 2 * inner) * 0.42, max(r - 2, 0),
                   fill=d.down((0, WHITE, 0.16), (1, WHITE, 0))))
    return d


def button(top, bottom, edge, pressed=False):
    d = Drawing(96, 60)
    lift = 0 if pressed else 3
    d.add(rect(3, 6, 90, 51, 14, fill=INK, opacity=0.45),
          rect(3, 3 + (3 - lift), 90, 51, 14, fill=edge),
          rect(5, 5 + (3 - lift), 86, 45, 12, fill=d.down(top, bottom) if not pressed else d.down(bottom, bottom)),
          rect(9, 7 + (3 - lift), 78, 16, 8, fill=d.down((0, WHITE, 0.5 if not pressed else 0.15), (1, WHITE, 0.04))),
          rect(5.5, 5.5 + (3 - lift), 85, 44, 12, fill="none", stroke=WHITE, stroke_opacity=0.25))
    return d


def dialog():
    d = Drawing(120, 120)
    d.add(rect(2, 2, 116, 116, 22, fill=INK, opacity=0.55),
          rect(4, 3, 112, 112, 20, fill=d.down("#2b3a86", "#1a2358", "#131a44"), stroke=d.down(GOLD, AMBER, "#8a5a22"), stroke_width=3),
          rect(10, 9, 100, 100, 15, fill="none", stroke="#7f93e0", stroke_opacity=0.45, stroke_width=1.2))
    for x, y, sx, sy in ((12, 11, 1, 1), (108, 11, -1, 1), (12, 107, 1, -1), (108, 107, -1, -1)):
        d.add(group(path("M0 14 Q0 0 14 0 M5 14 Q6 6 14 5", fill="none", stroke=GOLD, stroke_width=1.6, stroke_linecap="round"),
                    transform=f"translate({x},{y}) scale({sx},{sy})"))
    return d


def gem(d, x, y, r, a, b, c):
    return group(path(f"M{x} {y-r} L{x+r*.92} {y-r*.2} L{x} {y+r} L{x-r*.92} {y-r*.2}Z", fill=d.down(a, b), stroke=c, stroke_width=2, stroke_linejoin="round"),
                 path(f"M{x} {y-r} L{x+r*.4} {y-r*.2} L{x} {y+r} L{x-r*.4} {y-r*.2}Z", fill=WHITE, opacity=0.35),
                 path(f"M{x-r*.92} {y-r*.2} H{x+r*.92}", stroke=WHITE, stroke_opacity=0.5, stroke_width=1.2))


def icon(draw, size=48):
    d = Drawing(size, size)
    d.add(ellipse(size / 2, size * 0.88, size * 0.3, size * 0.06, fill=INK, opacity=0.35))
    draw(d)
    return d


def gold(d):
    for x, y in ((17, 29), (30, 31), (24, 20)):
        d.add(circle(x, y, 12, fill=d.down("#ffe9a6", GOLD, AMBER), stroke="#8a5518", stroke_width=1.6),
              circle(x, y, 8, fill="none", stroke="#b5741f", stroke_width=1.4),
              path(star_points(x, y, 5, 2.2), fill="#fff6d8"))


def diamond(d):
    d.add(gem(d, 24, 25, 18, "#c7f6ff", "#3a9df0", "#17468f"))


def ruby(d):
    d.add(gem(d, 24, 25, 18, "#ffc7dd", "#e2407f", "#7d1646"))


def stamina(d):
    d.add(path("M27 4 L10 27 H22 L18 44 L38 19 H25Z", fill=d.down("#d6ffb5", LEAF, "#2c9a5a"), stroke="#14542f", stroke_width=2, stroke_linejoin="round"),
          path("M26 8 L15 24 H22", fill="none", stroke=WHITE, stroke_opacity=0.7, stroke_width=2))


def medal(d):
    d.add(path("M15 4 L22 22 L28 22 L34 4Z", fill=d.down(RED, "#8d2029")), circle(24, 30, 13, fill=d.down("#e9efff", STEEL, "#6677b8"), stroke="#2c3a70", stroke_width=2),
          path(star_points(24, 30, 8, 3.6), fill=GOLD, stroke=AMBER))


def light(d):
    d.add(circle(24, 24, 18, fill=d.round((0, "#fffbe0", 1), (0.5, GOLD, 0.85), (1, GOLD, 0))), path(star_points(24, 24, 17, 5, 4), fill="#fffdf0"))


def mail(d):
    d.add(rect(5, 12, 38, 26, 5, fill=d.down(CREAM, "#e6c98a"), stroke="#7c5320", stroke_width=2),
          path("M6 15 L24 29 L42 15", fill="none", stroke="#a8722c", stroke_width=2.4, stroke_linejoin="round"), circle(24, 30, 5, fill=RED))


def gear(d):
    d.add(path(star_points(24, 24, 21, 15.5, 8), fill=d.down("#dfe7ff", STEEL, "#6a7bbd"), stroke="#27346c", stroke_width=2, stroke_linejoin="round"),
          circle(24, 24, 7, fill="#1a2358", stroke="#27346c", stroke_width=2))


def friends(d):
    for x, y, s, color in ((32, 22, .85, TEAL), (18, 23, 1, GOLD)):
        d.add(circle(x, y - 6 * s, 7 * s, fill="#ffd9b5", stroke="#5d3716", stroke_width=1.6),
              path(f"M{x-12*s} {y+17*s} Q{x-11*s} {y+2*s} {x} {y+2*s} Q{x+11*s} {y+2*s} {x+12*s} {y+17*s}Z", fill=color, stroke=INK, stroke_width=1.8))


def guild(d):
    d.add(path("M9 6 H39 V27 Q39 38 24 44 Q9 38 9 27Z", fill=d.down("#5f8cf5", INDIGO), stroke=GOLD, stroke_width=2.6), path(star_points(24, 23, 11, 5), fill=GOLD))


def shop(d):
    d.add(rect(8, 20, 32, 22, 3, fill=d.down(CREAM, "#d9b071"), stroke="#6d4417", stroke_width=2), path("M5 20 L10 7 H38 L43 20Z", fill=d.down(RED, "#99272c"), stroke="#5d1519", stroke_width=2),
          path("M14 8 L11 20 M24 8 V20 M34 8 L37 20", stroke=CREAM, stroke_width=4), rect(20, 28, 9, 14, 1, fill="#7c4d1b"))


def bag(d):
    d.add(path("M17 14 Q17 5 24 5 Q31 5 31 14", fill="none", stroke="#6d4417", stroke_width=3), path("M9 14 H39 L42 37 Q42 43 36 43 H12 Q6 43 6 37Z", fill=d.down("#c98a4b", "#7c4a20"), stroke="#472607", stroke_width=2),
          rect(17, 22, 14, 11, 2, fill=GOLD, stroke="#7c5320"), path("M8 20 Q24 30 40 20", fill="none", stroke="#472607", stroke_width=2))


def quest(d):
    d.add(rect(10, 5, 28, 38, 3, fill=d.down(CREAM, "#e2c48c"), stroke="#7c5320", stroke_width=2), path("M15 14 H33 M15 21 H33 M15 28 H27", stroke="#a8722c", stroke_width=2.4, stroke_linecap="round"),
          path("M25 34 L30 39 L41 26", fill="none", stroke="#2c9a5a", stroke_width=4, stroke_linecap="round", stroke_linejoin="round"))


def team(d):
    d.add(group(rect(22, 3, 4, 30, 1, fill=d.down(WHITE, STEEL)), rect(15, 31, 18, 4, 2, fill=GOLD), rect(22, 35, 4, 9, 2, fill="#7c4a20"), transform="rotate(40 24 24)"),
          group(rect(22, 3, 4, 30, 1, fill=d.down(WHITE, STEEL)), rect(15, 31, 18, 4, 2, fill=GOLD), rect(22, 35, 4, 9, 2, fill="#7c4a20"), transform="rotate(-40 24 24)"))


def summon(d):
    d.add(circle(24, 24, 19, fill="none", stroke=VIOLET, stroke_width=2.5), path(star_points(24, 24, 19, 9, 6), fill=d.round((0, "#f4e9ff", 1), (1, VIOLET, 0.6))), circle(24, 24, 5, fill=WHITE))


def chat(d):
    d.add(path("M6 8 H42 V32 H24 L13 42 V32 H6Z", fill=d.down("#e6f6ff", "#8fc3ee"), stroke="#27508c", stroke_width=2, stroke_linejoin="round"),
          *[circle(x, 20, 2.6, fill="#27508c") for x in (15, 24, 33)])


def speaker(d):
    d.add(path("M6 19 H14 L28 8 V40 L14 29 H6Z", fill=d.down(GOLD, AMBER), stroke="#6d4417", stroke_width=2, stroke_linejoin="round"),
          path("M33 16 Q38 24 33 32 M38 11 Q46 24 38 37", fill="none", stroke=CREAM, stroke_width=3, stroke_linecap="round"))


def lock(d):
    d.add(path("M15 22 V15 Q15 6 24 6 Q33 6 33 15 V22", fill="none", stroke=STEEL, stroke_width=5), rect(10, 21, 28, 21, 5, fill=d.down(GOLD, AMBER), stroke="#6d4417", stroke_width=2), circle(24, 30, 4, fill="#5d3716"), rect(22.5, 31, 3, 6, 1, fill="#5d3716"))


def book(d):
    d.add(path("M6 10 Q16 5 24 11 Q32 5 42 10 V38 Q32 33 24 39 Q16 33 6 38Z", fill=d.down("#f6e3bb", "#d6ad6b"), stroke="#6d4417", stroke_width=2), path("M24 11 V39", stroke="#a8722c", stroke_width=2), path(star_points(33, 22, 6, 2.6), fill=VIOLET))


def potion(d):
    d.add(path("M19 5 H29 V16 L39 34 Q42 43 33 43 H15 Q6 43 9 34 L19 16Z", fill="#dff1ff", opacity=0.6, stroke="#3a5a9c", stroke_width=2), path("M14 27 H34 L38 35 Q40 41 33 41 H15 Q8 41 10 35Z", fill=d.down(ROSE, RED)), rect(17, 3, 14, 5, 2, fill="#8a5a22"))


def scroll(d):
    d.add(rect(12, 8, 24, 32, 1, fill=d.down(CREAM, "#dcbb7d"), stroke="#7c5320"), rect(8, 5, 32, 7, 3.5, fill=AMBER, stroke="#6d4417"), rect(8, 36, 32, 7, 3.5, fill=AMBER, stroke="#6d4417"), circle(24, 24, 6, fill="none", stroke=VIOLET, stroke_width=2.4))


def feather(d):
    d.add(path("M8 42 Q14 20 40 5 Q38 30 18 36Z", fill=d.down("#d8fbff", TEAL, "#1d6f8a"), stroke="#0f3c52", stroke_width=1.8), path("M8 43 Q18 25 34 12", fill="none", stroke=WHITE, stroke_width=1.6))


def crystal(d):
    for x, h, w, t in ((15, 20, 6, -12), (33, 22, 6, 14), (24, 33, 8, 0)):
        d.add(group(path(f"M{x-w} 42 V{42-h} L{x} {36-h} L{x+w} {42-h} V42Z", fill=d.down("#efe0ff", VIOLET, "#4b2a9c"), stroke="#2b1664", stroke_width=1.6),
                    path(f"M{x} {36-h} V42", stroke=WHITE, stroke_opacity=0.5), transform=f"rotate({t} {x} 42)"))


def egg(d):
    d.add(path("M24 5 Q39 17 39 30 Q39 43 24 43 Q9 43 9 30 Q9 17 24 5Z", fill=d.down("#fff4d6", "#f0b98a", "#b8673f"), stroke="#5d2d14", stroke_width=2),
          circle(19, 22, 4, fill=TEAL), circle(30, 31, 5, fill=TEAL), circle(18, 35, 3, fill=TEAL))


ICONS = dict(gold=gold, diamond=diamond, ruby=ruby, stamina=stamina, medal=medal, light=light, mail=mail, gear=gear, friends=friends, guild=guild,
             shop=shop, bag=bag, quest=quest, team=team, summon=summon, chat=chat, speaker=speaker, lock=lock, book=book, potion=potion,
             scroll=scroll, feather=feather, crystal=crystal, egg=egg)

QUALITIES = [("#9aa6c8", "#4c587f"), ("#7fd58b", "#2b7f45"), ("#6fb5ff", "#2556ab"), ("#c58cff", "#6a2fb5"), ("#ffc25c", "#b5651a"), ("#ff7d86", "#a61f3a")]


def pictures():
    yield "dialog", dialog()
    yield "card", framed(64, 64, lambda d: d.down("#2a3780", "#1c2660"), lambda d: "#5468bd", 12)
    yield "row", framed(64, 64, lambda d: d.down((0, "#32418f", 0.9), (1, "#222e6d", 0.9)), lambda d: "#6a7fd6", 10, 1.5)
    yield "row_on", framed(64, 64, lambda d: d.down("#5a6fd8", "#33449f"), lambda d: GOLD, 10, 2.5)
    yield "tip", framed(64, 64, lambda d: d.down((0, "#0d1436", 0.94), (1, "#0a0f2a", 0.94)), lambda d: GOLD, 12, 1.5, False)
    yield "dark", framed(48, 48, lambda d: d.down((0, INK, 0.62), (1, INK, 0.62)), lambda d: "#0000", 22, 0, False)
    yield "field", framed(48, 48, lambda d: d.down((0, "#070b20", 0.85), (1, "#101845", 0.85)), lambda d: "#4a5db2", 9, 1.5, False)
    for name, colors in dict(gold=("#ffe08a", "#e39a2d", "#8f5a17"), blue=("#7fa9ff", "#3d5fc6", "#1d3277"), red=("#ff9a8f", "#c93f3f", "#731d22"),
                             gray=("#b5bfdc", "#707ca6", "#3c4566")).items():
        yield f"button_{name}", button(*colors)
        yield f"button_{name}_down", button(*colors, pressed=True)
    yield "tab", framed(64, 48, lambda d: d.down((0, "#1c2660", 0.9), (1, "#141c46", 0.9)), lambda d: "#4a5db2", 10, 1.5)
    yield "tab_on", framed(64, 48, lambda d: d.down("#f7cf72", "#d58f31"), lambda d: CREAM, 10, 1.5)
    for name, on in (("check", False), ("check_on", True)):
        d = framed(34, 34, lambda d: d.down("#0b1030", "#18225a"), lambda d: GOLD, 8, 2, False)
        if on:
            d.add(path("M8 17 L15 24 L27 10", fill="none", stroke="#8df59a", stroke_width=5, stroke_linecap="round", stroke_linejoin="round"))
        yield name, d
    for name, on in (("radio", False), ("radio_on", True)):
        d = Drawing(34, 34)
        d.add(circle(17, 17, 14, fill="#101845", stroke=GOLD, stroke_width=2))
        if on:
            d.add(circle(17, 17, 8, fill=d.round((0, CREAM, 1), (1, GOLD, 1), cy=0.35)))
        yield name, d
    yield "bar", framed(40, 22, lambda d: d.down("#060a1e", "#1a2357"), lambda d: "#3d4e9d", 10, 1.5, False)
    for name, colors in dict(gold=("#fff0b0", GOLD, AMBER), green=("#d9ffd0", LEAF, "#2c9a5a"), blue=("#c7ecff", "#4f9df0", "#2456ad"), red=("#ffc9bd", "#ec5a50", "#99272c")).items():
        d = Drawing(32, 16)
        d.add(rect(0.5, 0.5, 31, 15, 7.5, fill=d.down(*colors)), rect(4, 2, 24, 4, 2, fill=WHITE, opacity=0.5))
        yield f"fill_{name}", d
    d = Drawing(34, 34)
    d.add(circle(17, 18, 15, fill=INK, opacity=0.4), circle(17, 16, 14, fill=d.down(CREAM, GOLD, AMBER), stroke="#7c5320", stroke_width=1.5), circle(17, 16, 6, fill="none", stroke="#a8722c", stroke_width=2))
    yield "grip", d
    for name, mark in (("close", "M17 17 L31 31 M31 17 L17 31"), ("back", "M27 14 L17 24 L27 34 M18 24 H33")):
        d = Drawing(48, 48)
        d.add(circle(24, 26, 21, fill=INK, opacity=0.45), circle(24, 23, 20, fill=d.down("#ff9a8f" if name == "close" else "#7fa9ff", "#b53238" if name == "close" else "#2c479f"), stroke=GOLD, stroke_width=2.4),
              group(path(mark, fill="none", stroke=WHITE, stroke_width=5, stroke_linecap="round", stroke_linejoin="round"), transform="translate(0,-1)"))
        yield name, d
    d = Drawing(22, 22)
    d.add(circle(11, 11, 9.5, fill=d.round((0, "#ff9a8f", 1), (1, "#d3202c", 1), cy=0.3), stroke=WHITE, stroke_width=2))
    yield "badge", d
    for i, (bright, dark) in enumerate(QUALITIES, 1):
        d = Drawing(96, 96)
        d.add(rect(2, 2, 92, 92, 14, fill=d.down(dark, "#141a3c"), stroke=d.down(bright, dark, x2=1), stroke_width=4),
              rect(7, 7, 82, 82, 10, fill=d.round((0, bright, 0.45), (1, bright, 0), cy=0.4, r=0.7)))
        for x, y in ((10, 10), (86, 10), (10, 86), (86, 86)):
            d.add(path(star_points(x, y, 6, 2.4, 4), fill=bright))
        yield f"quality_{i}", d
    for name, fill in (("star", (CREAM, GOLD, AMBER)), ("star_off", ("#414d80", "#2a3360", "#1f274c"))):
        d = Drawing(28, 28)
        d.add(path(star_points(14, 15, 13, 6), fill=d.down(*fill), stroke="#5d3716" if name == "star" else "#171d3d", stroke_width=1.4, stroke_linejoin="round"))
        yield name, d
    d = Drawing(24, 24)
    d.add(path("M8 4 L17 12 L8 20", fill="none", stroke=GOLD, stroke_width=4, stroke_linecap="round", stroke_linejoin="round"))
    yield "arrow", d
    d = Drawing(24, 24)
    d.add(path("M4 8 L12 17 L20 8", fill="none", stroke=GOLD, stroke_width=4, stroke_linecap="round", stroke_linejoin="round"))
    yield "arrow_down", d
    d = Drawing(300, 24)
    d.add(rect(0, 11, 126, 2, fill=d.down((0, GOLD, 0), (1, GOLD, 1), x2=1, y2=0)), rect(174, 11, 126, 2, fill=d.down((0, GOLD, 1), (1, GOLD, 0), x2=1, y2=0)), path(star_points(150, 12, 11, 4, 4), fill=GOLD), circle(134, 12, 2.5, fill=GOLD), circle(166, 12, 2.5, fill=GOLD))
    yield "ornament", d
    d = Drawing(96, 96)
    for i in range(10):
        d.add(group(path(star_points(48, 14, 9, 3.4, 4), fill=GOLD, opacity=0.1 + i * 0.1), transform=f"rotate({i*36} 48 48)"))
    yield "spinner", d
    d = Drawing(64, 64)
    d.add(rect(0, 0, 64, 64, fill=d.down((0, INK, 0), (1, INK, 0.9))))
    yield "fade", d
    for name, draw in ICONS.items():
        yield f"icon_{name}", icon(draw)
