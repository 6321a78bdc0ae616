"""The look that all drawings share: palette, light from the top left, and small helpers that write SVG."""

NIGHT, DEEP, INDIGO, BLUE, TEAL = "#0c1230", "#141c46", "#27337a", "#3f62c9", "#3fc7c4"
GOLD, AMBER, CREAM, ROSE, RED, LEAF, VIOLET = "#f4c964", "#d98a2b", "#fff3d2", "#f08fa6", "#d8453f", "#6fce7a", "#9b6cf0"
STEEL, WHITE, INK = "#a9b8e6", "#ffffff", "#080c22"


class Drawing:
    """Collects shapes and definitions of one picture."""

    def __init__(self, width, height, scale=1):
        """The size is in the drawing's own units; the picture is as many pixels, times the scale."""
        self.width, self.height, self.scale, self.defs, self.body, self.count = width, height, scale, [], [], 0

    def name(self):
        self.count += 1
        return f"d{self.count}"

    def add(self, *shapes):
        self.body.extend(shapes)
        return self

    def down(self, *stops, x2=0, y2=1):
        """A gradient from the top to the bottom; stops are colours or (offset, colour, opacity)."""
        return self._gradient("linearGradient", f'x1="0" y1="0" x2="{x2}" y2="{y2}"', stops)

    def round(self, *stops, cx=0.5, cy=0.5, r=0.5):
        return self._gradient("radialGradient", f'cx="{cx}" cy="{cy}" r="{r}"', stops)

    def slope(self, start, end, *stops):
        """A gradient between two points of the picture, whatever shape it fills. Panels that stretch keep their
        gradient inside the part that stretches, so that no edge shows at the borders."""
        (x1, y1), (x2, y2) = start, end
        return self._gradient("linearGradient", f'gradientUnits="userSpaceOnUse" x1="{x1}" y1="{y1}" x2="{x2}" y2="{y2}"', stops)

    def glow(self, x, y, r, *stops):
        return self._gradient("radialGradient", f'gradientUnits="userSpaceOnUse" cx="{x}" cy="{y}" r="{r}"', stops)

    def _gradient(self, kind, place, stops):
        key = self.name()
        marks = []
        for i, stop in enumerate(stops):
            offset, color, opacity = stop if isinstance(stop, tuple) else (i / max(len(stops) - 1, 1), stop, 1)
            marks.append(f'<stop offset="{offset}" stop-color="{color}" stop-opacity="{opacity}"/>')
        self.defs.append(f'<{kind} id="{key}" {place}>{"".join(marks)}</{kind}>')
        return f"url(#{key})"

    def blur(self, amount):
        key = self.name()
        self.defs.append(f'<filter id="{key}" x="-50%" y="-50%" width="200%" height="200%"><feGaussianBlur stdDeviation="{amount}"/></filter>')
        return f"url(#{key})"

    def clip(self, shape):
        key = self.name()
        self.defs.append(f'<clipPath id="{key}">{shape}</clipPath>')
        return f"url(#{key})"

    def include(self, other, **more):
        """Another drawing as a part of this one."""
        mark = self.name()
        renamed = lambda text: text.replace('id="d', f'id="{mark}d').replace("url(#d", f"url(#{mark}d")
        self.defs.extend(renamed(text) for text in other.defs)
        return self.add(group(*map(renamed, other.body), **more))

    def svg(self):
        return (f'<svg xmlns="http://www.w3.org/2000/svg" width="{self.width * self.scale:g}" height="{self.height * self.scale:g}" '
                f'viewBox="0 0 {self.width} {self.height}"><defs>{"".join(self.defs)}</defs>{"".join(self.body)}</svg>')


def attributes(given):
    return "".join(f' {key.rstrip("_").replace("_", "-")}="{value}"' for key, value in given.items())


def rect(x, y, w, h, r=0, **more):
    return f'<rect x="{x}" y="{y}" width="{w}" height="{h}" rx="{r}"{attributes(more)}/>'


def circle(x, y, r, **more):
    return f'<circle cx="{x}" cy="{y}" r="{r}"{attributes(more)}/>'


def ellipse(x, y, rx, ry, **more):
    return f'<ellipse cx="{x}" cy="{y}" rx="{rx}" ry="{ry}"{attributes(more)}/>'


def path(d, **more):
    return f'<path d="{d}"{attributes(more)}/>'


def group(*shapes, **more):
    return f'<g{attributes(more)}>{"".join(shapes)}</g>'


def star_points(x, y, outer, inner, points=5, turn=-90):
    from math import cos, radians, sin
    marks = []
    for i in range(points * 2):
        r, angle = (outer, inner)[i % 2], radians(turn + i * 180 / points)
        marks.append(f"{x + r * cos(angle):.1f},{y + r * sin(angle):.1f}")
    return "M" + " L".join(marks) + "Z"
