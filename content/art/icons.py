"""Currencies, items, entrances, elements and classes: everything that is shown small."""
from style import *


def gem(d, x, y, r, a, b, c):
    return group(path(f"M{x} {y-r} L{x+r*.92} {y-r*.2} L{x} {y+r} L{x-r*.92} {y-r*.2}Z", fill=d.down(a, b), stroke=c, stroke_width=2, stroke_linejoin="round"),
                 path(f"M{x} {y-r} L{x+r*.4} {y-r*.2} L{x} {y+r} L{x-r*.4} {y-r*.2}Z", fill=WHITE, opacity=0.35),
                 path(f"M{x-r*.92} {y-r*.2} H{x+r*.92}", stroke=WHITE, stroke_opacity=0.5, stroke_width=1.2))


def icon(draw, size=48):
    d = Drawing(48, 48, size / 48)
    d.add(ellipse(24, 43, 15, 3, fill=INK, opacity=0.35))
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
    d.add(circle(24, 24, 19, fill="none", stroke=VIOLET, stroke_width=2.5), path(star_points(24, 24, 19, 8, 8), fill=d.round((0, "#f4e9ff", 1), (1, VIOLET, 0.6))), circle(24, 24, 5, fill=WHITE))


def chat(d):
    d.add(path("M6 8 H42 V32 H24 L13 42 V32 H6Z", fill=d.down("#e6f6ff", "#8fc3ee"), stroke="#27508c", stroke_width=2, stroke_linejoin="round"),
          *[circle(x, 20, 2.6, fill="#27508c") for x in (15, 24, 33)])


def thoughts(d):
    """A cloud with its small ones, which hurries by."""
    d.add(path("M15 31 Q6 31 7 23 Q8 16 15 17 Q17 8 26 10 Q33 6 37 14 Q45 15 43 24 Q42 31 34 31Z", fill=d.down("#fff8e0", "#f0cf8a"), stroke="#6d4417", stroke_width=2, stroke_linejoin="round"),
          circle(16, 36.5, 3.4, fill="#f0cf8a", stroke="#6d4417", stroke_width=1.6), circle(9.5, 42, 2.2, fill="#f0cf8a", stroke="#6d4417", stroke_width=1.4),
          path("M17 21 H33 M20 26 H36", fill="none", stroke="#8a5a2a", stroke_width=2.4, stroke_linecap="round"))


def speaker(d):
    d.add(path("M6 19 H14 L28 8 V40 L14 29 H6Z", fill=d.down(GOLD, AMBER), stroke="#6d4417", stroke_width=2, stroke_linejoin="round"),
          path("M33 16 Q38 24 33 32 M38 11 Q46 24 38 37", fill="none", stroke=CREAM, stroke_width=3, stroke_linecap="round"))


def lock(d):
    d.add(path("M15 22 V15 Q15 6 24 6 Q33 6 33 15 V22", fill="none", stroke=STEEL, stroke_width=5), rect(10, 21, 28, 21, 5, fill=d.down(GOLD, AMBER), stroke="#6d4417", stroke_width=2), circle(24, 30, 4, fill="#5d3716"), rect(22.5, 31, 3, 6, 1, fill="#5d3716"))


def door(d):
    """Stands open, with the way out."""
    d.add(rect(8, 4, 24, 40, 2.5, fill="#0d1436", stroke="#6d4417", stroke_width=2.4), path("M9 5 L24 10 V45 L9 43Z", fill=d.down("#e0a25c", "#8a5226"), stroke="#472607", stroke_width=2, stroke_linejoin="round"), circle(20, 27, 2, fill=GOLD),
          path("M27 24 H40 M34 17 L41 24 L34 31", fill="none", stroke=INK, stroke_width=8, stroke_linecap="round", stroke_linejoin="round"), path("M27 24 H40 M34 17 L41 24 L34 31", fill="none", stroke="#a8f0a0", stroke_width=4.2, stroke_linecap="round", stroke_linejoin="round"))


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


def ticket(d):
    d.add(group(path("M5 13 H43 V20 Q38 24 43 28 V35 H5 V28 Q10 24 5 20Z", fill=d.down("#ffe9a6", "#f0a94a", "#c76a2a"), stroke="#5d2d14", stroke_width=2, stroke_linejoin="round"),
                path("M33 15 V33", stroke="#5d2d14", stroke_width=1.6, stroke_dasharray="3 2.4"), path(star_points(20, 24, 7.5, 3.3), fill=CREAM, stroke="#8f4a17"), transform="rotate(-14 24 24)"))


def honor(d):
    d.add(path("M24 42 Q7 38 7 20 Q7 13 11 8 Q11 14 14 16 Q12 20 15 24 Q14 28 18 31 Q18 36 24 38 Q30 36 30 31 Q34 28 33 24 Q36 20 34 16 Q37 14 37 8 Q41 13 41 20 Q41 38 24 42Z", fill=d.down("#d6ffb5", LEAF, "#22804e"), stroke="#14482c", stroke_width=1.8, stroke_linejoin="round"),
          path(star_points(24, 21, 10, 4.5), fill=d.down(CREAM, GOLD), stroke="#8f5a17", stroke_width=1.4, stroke_linejoin="round"))


def sword(d):
    d.add(group(path("M24 1 L29 8 V32 H19 V8Z", fill=d.slope((19, 0), (29, 0), WHITE, "#cfdcff", "#7f93cf"), stroke="#27346c", stroke_width=1.8, stroke_linejoin="round"), path("M24 3 V32", stroke="#6a7bbd", stroke_width=1.4),
                path("M13 32 Q24 28 35 32 L34 37 Q24 34 14 37Z", fill=d.down("#fff0bd", GOLD, AMBER), stroke="#5d3716", stroke_width=1.6, stroke_linejoin="round"), rect(21.5, 36, 5, 8, 1.5, fill="#8a4a2a", stroke="#40210f", stroke_width=1.4),
                circle(24, 46, 3, fill=TEAL, stroke="#5d3716", stroke_width=1.4), transform="rotate(42 24 24) translate(0,-1)"))


def armor(d):
    d.add(path("M12 6 Q18 12 24 12 Q30 12 36 6 L45 13 L40 23 L37 21 V39 Q24 46 11 39 V21 L8 23 L3 13Z", fill=d.slope((8, 4), (40, 44), "#f2f6ff", STEEL, "#5b6cae"), stroke="#27346c", stroke_width=2, stroke_linejoin="round"),
          path("M24 13 V42 M12 29 Q24 34 36 29", fill="none", stroke="#4a5a9c", stroke_width=1.6), path("M24 17 L29 23 L24 30 L19 23Z", fill=d.down("#c7f6ff", "#3a9df0"), stroke=GOLD, stroke_width=1.8))


def ring(d):
    d.add(circle(24, 30, 12, fill="none", stroke="#6d4417", stroke_width=8), circle(24, 30, 12, fill="none", stroke=d.down("#fff0bd", GOLD, AMBER), stroke_width=4.6),
          path("M15 8 H33 L37 14 L24 25 L11 14Z", fill=d.down("#ffd0e0", "#ee4f86", "#8d1a4c"), stroke="#4d0e2b", stroke_width=1.8, stroke_linejoin="round"), path("M11 14 H37 M19 14 L24 25 L29 14 L24 8Z", fill="none", stroke=WHITE, stroke_opacity=0.6, stroke_width=1.2))


def key(d):
    d.add(group(path("M22 20 H27 V44 H34 V39 H27 M27 33 H32", fill="none", stroke="#6d4417", stroke_width=7, stroke_linejoin="round"), circle(24.5, 12, 8.5, fill="none", stroke="#6d4417", stroke_width=8),
                path("M24.5 20 V44 M25 42 H32 M25 35 H30", fill="none", stroke=GOLD, stroke_width=4), circle(24.5, 12, 8.5, fill="none", stroke=d.down("#fff0bd", GOLD, AMBER), stroke_width=4.6), circle(24.5, 12, 3, fill=TEAL), transform="rotate(36 24 24)"))


def chest(d):
    d.add(path("M5 22 Q5 8 16 8 H32 Q43 8 43 22Z", fill=d.down("#d98e4e", "#96552a"), stroke="#40210f", stroke_width=2), rect(5, 21, 38, 21, 2.5, fill=d.down("#a8622f", "#6d3a1b"), stroke="#40210f", stroke_width=2),
          path("M12 9 V41 M36 9 V41 M5.5 21.5 H42.5", stroke=GOLD, stroke_width=3.4), rect(18.5, 17, 11, 12, 2.5, fill=d.down("#fff0bd", GOLD, AMBER), stroke="#5d3716", stroke_width=1.6), circle(24, 22, 2, fill="#5d3716"), path("M9 13 Q11 10.5 15 10.5", fill="none", stroke=WHITE, stroke_opacity=0.6, stroke_width=2, stroke_linecap="round"))


def fruit(d):
    d.add(path("M24 15 Q15 8 9 16 Q4 25 11 36 Q17 45 24 41 Q31 45 37 36 Q44 25 39 16 Q33 8 24 15Z", fill=d.round((0, "#ffb3a0", 1), (0.5, "#ec5a50", 1), (1, "#a3242f", 1), cx=0.35, cy=0.3, r=0.75), stroke="#5d0f1c", stroke_width=2),
          path("M24 15 Q23 8 26 4", fill="none", stroke="#5d3716", stroke_width=3, stroke_linecap="round"), path("M26 10 Q32 2 41 6 Q37 14 26 10Z", fill=d.down("#c5f59a", LEAF, "#2c8a4a"), stroke="#14482c", stroke_width=1.4))


def ore(d):
    d.add(path("M5 37 L9 21 L20 11 L34 14 L43 27 L41 40 L25 44Z", fill=d.slope((8, 10), (40, 44), "#a7b4dc", "#5b6798", "#353f6b"), stroke="#1a2046", stroke_width=2, stroke_linejoin="round"), path("M9 21 L22 25 L20 11 M22 25 L25 44 M22 25 L34 14", fill="none", stroke="#27305c", stroke_width=1.3),
          path("M27 22 L33 19 L38 27 L32 33 L26 29Z", fill=d.down("#fff3c8", GOLD, AMBER), stroke="#5d3716", stroke_width=1.3), path("M11 30 L16 27 L19 33 L14 37Z", fill=d.down("#fff3c8", GOLD, AMBER), stroke="#5d3716", stroke_width=1.3))


def rune(d):
    d.add(path("M12 5 L37 4 L42 25 L35 43 L12 44 L6 24Z", fill=d.slope((8, 4), (40, 44), "#7d8ccc", "#46549c", "#27316a"), stroke="#121844", stroke_width=2, stroke_linejoin="round"),
          path("M24 37 V12 M15 13 L24 24 L33 13 M18 31 L24 37 L30 31", fill="none", stroke=TEAL, stroke_opacity=0.45, stroke_width=6.5, stroke_linejoin="round", stroke_linecap="round"),
          path("M24 37 V12 M15 13 L24 24 L33 13 M18 31 L24 37 L30 31", fill="none", stroke="#d6fffa", stroke_width=2.6, stroke_linejoin="round", stroke_linecap="round"))


def seed(d):
    d.add(path("M10 39 Q24 33 38 39 Q34 45 24 45 Q14 45 10 39Z", fill=d.down("#96623a", "#5d3716"), stroke="#301a0a", stroke_width=1.6), path("M24 39 Q22 28 25 19", fill="none", stroke="#2c8a4a", stroke_width=3.6, stroke_linecap="round"),
          path("M25 22 Q10 24 7 9 Q23 7 25 22Z", fill=d.down("#e2ffb8", LEAF, "#2c8a4a"), stroke="#14482c", stroke_width=1.6), path("M25 20 Q27 4 42 5 Q42 20 25 20Z", fill=d.down("#d0f8a0", "#54b866", "#22743f"), stroke="#14482c", stroke_width=1.6))


def hero(d):
    d.add(path("M8 40 V22 Q8 6 24 6 Q40 6 40 22 V40 L30 44 V31 H18 V44Z", fill=d.slope((8, 4), (40, 44), "#f2f6ff", STEEL, "#5b6cae"), stroke="#27346c", stroke_width=2, stroke_linejoin="round"), path("M12 23 H36 V29 L27 31 V41 H21 V31 L12 29Z", fill="#131a47"),
          path("M21 5 Q24 -2 36 2 Q44 6 43 17 Q37 7 27 10Z", fill=d.down("#ff9a8f", RED, "#8d2029"), stroke="#5d1519", stroke_width=1.6, stroke_linejoin="round"), path("M24 9 V22", stroke=GOLD, stroke_width=3.4))


def forge(d):
    d.add(path("M6 18 H17 V15 H42 Q41 26 30 27 V33 L35 41 H13 L19 33 V27 Q8 27 6 18Z", fill=d.down("#d7dff8", "#8392c8", "#4a5890"), stroke="#1c2550", stroke_width=2, stroke_linejoin="round"),
          group(rect(30, -4, 4.5, 18, 1.5, fill="#a8622f", stroke="#40210f", stroke_width=1.4), rect(24, -7, 17, 8.5, 2, fill=d.down("#fff0bd", GOLD, AMBER), stroke="#5d3716", stroke_width=1.6), transform="rotate(-38 32 4) translate(-2,7)"))


def world(d):
    d.add(path("M5 12 L17 7 L31 12 L43 7 V37 L31 42 L17 37 L5 42Z", fill=d.down("#fff3d6", "#e2c48c"), stroke="#7c5320", stroke_width=2, stroke_linejoin="round"), path("M17 7 V37 M31 12 V42", stroke="#c79a58", stroke_width=1.6),
          path("M10 34 Q15 26 22 29 Q29 32 31 22", fill="none", stroke="#b5642f", stroke_width=2.4, stroke_dasharray="4 3"), path("M33 24 Q25 14 33 9 Q41 14 33 24Z", fill=RED, stroke="#5d1519", stroke_width=1.4), circle(33, 14.5, 2.4, fill=CREAM))


def tower(d):
    d.add(path("M14 20 H34 L37 43 H11Z", fill=d.slope((11, 0), (37, 0), "#c7d2f8", "#7f8dc6", "#4a5890"), stroke="#1c2550", stroke_width=2, stroke_linejoin="round"), path("M11 21 V11 H17 V15 H21 V11 H27 V15 H31 V11 H37 V21Z", fill=d.down("#dfe6ff", "#8a99d0"), stroke="#1c2550", stroke_width=2, stroke_linejoin="round"),
          path("M20 43 V34 Q24 28 28 34 V43Z", fill="#1c2550"), path("M24 11 V2 L34 5 L24 8", fill=RED, stroke="#5d1519", stroke_width=1.4), path("M22 22 H26 V27 H22Z", fill=GOLD))


def trophy(d):
    d.add(path("M14 9 H6 Q5 22 17 24 M34 9 H42 Q43 22 31 24", fill="none", stroke="#6d4417", stroke_width=5.4), path("M14 9 H6 Q5 22 17 24 M34 9 H42 Q43 22 31 24", fill="none", stroke=GOLD, stroke_width=2.6), path("M12 5 H36 Q37 27 24 29 Q11 27 12 5Z", fill=d.slope((12, 0), (36, 0), "#fff6d2", GOLD, "#c9772a"), stroke="#6d4417", stroke_width=2),
          path("M21 28 H27 V35 H21Z", fill=AMBER, stroke="#6d4417", stroke_width=1.6), rect(13, 35, 22, 8, 2, fill=d.down("#8a5a9c", "#4d2a6a"), stroke="#2a1240", stroke_width=1.8), path(star_points(24, 15, 6, 2.6), fill=CREAM))


def gift(d):
    d.add(rect(7, 20, 34, 23, 2.5, fill=d.down("#ff8a7c", "#b92f42"), stroke="#5d1024", stroke_width=2), rect(4.5, 14, 39, 9, 2.5, fill=d.down("#ffab9a", "#d8453f"), stroke="#5d1024", stroke_width=2), rect(20.5, 14.5, 7, 28, fill=d.down("#fff0bd", GOLD)),
          path("M24 14 Q10 14 11 7 Q14 1 24 14 Q34 1 37 7 Q38 14 24 14Z", fill=d.down("#fff0bd", GOLD, AMBER), stroke="#6d4417", stroke_width=1.8, stroke_linejoin="round"))


def calendar(d):
    d.add(rect(6, 9, 36, 34, 4, fill=d.down("#fffaf0", "#e6d4b0"), stroke="#5d3716", stroke_width=2), path("M6 19 V13 Q6 9 10 9 H38 Q42 9 42 13 V19Z", fill=d.down("#7fa9ff", "#3456b8"), stroke="#1c2a6a", stroke_width=1.6), path("M15 5 V13 M33 5 V13", stroke="#5d3716", stroke_width=4, stroke_linecap="round"),
          *[rect(x, y, 5, 4.4, 1, fill="#c7a878") for x in (11, 19, 27) for y in (23, 30)], path("M23 34 L28 39 L38 27", fill="none", stroke="#2c9a5a", stroke_width=4.4, stroke_linecap="round", stroke_linejoin="round"))


def sigil(colors, mark):
    """Elements and classes: a mark on a round seal."""
    def draw(d):
        light, middle, dark = colors
        d.add(circle(24, 24, 21, fill="#0b102c"), circle(24, 23.5, 19, fill=d.round((0, light, 1), (0.55, middle, 1), (1, dark, 1), cx=0.38, cy=0.3, r=0.8), stroke=d.down("#fff0bd", "#eebd5a", "#a9681f"), stroke_width=2.6),
              group(path(mark, fill=dark, opacity=0.6), transform="translate(0.8,1.6)"), path(mark, fill=d.down(WHITE, "#fff3d2")))
    return draw


ICONS = dict(gold=gold, diamond=diamond, ruby=ruby, stamina=stamina, medal=medal, light=light, ticket=ticket, honor=honor,
             mail=mail, gear=gear, door=door, friends=friends, guild=guild, shop=shop, bag=bag, quest=quest, team=team, summon=summon, chat=chat, thoughts=thoughts, speaker=speaker, lock=lock,
             hero=hero, forge=forge, world=world, tower=tower, trophy=trophy, gift=gift, calendar=calendar,
             book=book, potion=potion, scroll=scroll, feather=feather, crystal=crystal, egg=egg)

# What lies in the bag; also drawn large, for the frames of 96.
ITEMS = dict(book=book, potion=potion, scroll=scroll, feather=feather, crystal=crystal, egg=egg, sword=sword, armor=armor, ring=ring, key=key, chest=chest, fruit=fruit, ore=ore, rune=rune, seed=seed,
             gold=gold, diamond=diamond, ruby=ruby, stamina=stamina, medal=medal, light=light, ticket=ticket, honor=honor)

ELEMENTS = dict(
    fire=(("#ffd08a", "#f0622f", "#8d1f1a"), "M25 8 Q36 18 35 27 Q34 38 24 38 Q14 38 13 28 Q13 21 18 17 Q18 22 21 23 Q20 14 25 8Z M24 36 Q29 34 28 28 Q26 26 25 23 Q19 28 20 32 Q21 36 24 36Z"),
    water=(("#b8ecff", "#3a92ec", "#173f94"), "M24 8 Q36 22 35 29 Q33 38 24 38 Q15 38 13 29 Q12 22 24 8Z M17 28 Q18 34 24 35 Q20 32 20 27Z"),
    wind=(("#d8ffe0", "#4cc49a", "#17665a"), "M10 20 H27 Q32 19 30 15 Q27 13 25 16 L22 14 Q26 8 32 11 Q37 17 31 23 H10Z M10 26 H33 Q40 27 37 34 Q31 38 28 32 L31 30.5 Q33 33 34.5 31 Q35 29 32 29 H10Z M14 32 H25 Q28 36 23 38 Q20 38 20 35 H14Z"),
    earth=(("#ffe3ae", "#b9834a", "#5d3a1c"), "M8 34 L18 15 L24 25 L29 18 L40 34Z M18 15 L15 24 L19 27 L21 21Z"),
    light=(("#fffbe0", "#f6bd4a", "#a15f17"), star_points(24, 23.5, 16, 5.6, 8)),
    dark=(("#dcc0ff", "#8250d8", "#33166e"), "M30 9 Q16 12 17 24 Q18 36 33 37 Q24 41 16 36 Q8 30 10 20 Q14 8 30 9Z " + star_points(31, 21, 6, 2.4, 4)))

CLASSES = dict(
    guard=(("#cfe0ff", "#5878d0", "#20306f"), "M24 10 L36 14 V24 Q35 34 24 39 Q13 34 12 24 V14Z M24 14 V34 Q17 30 16 24 V17Z"),
    blade=(("#ffd0c0", "#d8504a", "#6f1726"), "M35 10 L36 16 L21 31 L24 34 L21.5 36.5 L17.5 32.5 L13 37 L10.5 34.5 L15 30 L11 26 L13.5 23.5 L16.5 26.5 L31 11Z"),
    bow=(("#e0ffc4", "#5fb45c", "#1f5a38"), "M14 9 Q36 12 38 34 L35 35 Q32 17 14 12Z M14 11 L36 33 L34.5 34.5 L13 12.5Z M33 13 L34 20 L18 36 L14 37 L11 34 L12 30 L28 14Z"),
    staff=(("#ead0ff", "#9a5fe0", "#43207f"), "M22.5 20 H25.5 V39 H22.5Z M24 7 L31 14 L24 21 L17 14Z M13 12 Q14 24 24 25 Q34 24 35 12 L32 13 Q30 21 24 21.5 Q18 21 16 13Z"),
    heal=(("#d4fff0", "#45bfa6", "#16605f"), "M20 11 H28 V19.5 H36.5 V27.5 H28 V36 H20 V27.5 H11.5 V19.5 H20Z"))


def pictures():
    for name, draw in ICONS.items():
        yield f"icon_{name}", icon(draw)
    for name, draw in ITEMS.items():
        yield f"item_{name}", icon(draw, 80)
    for kind, marks in (("element", ELEMENTS), ("class", CLASSES)):
        for name, (colors, mark) in marks.items():
            yield f"{kind}_{name}", icon(sigil(colors, mark), 40)
