"""Shared by the icons: materials, thicker outlines, straight and curved lines."""
import contextlib
import math

from canvas import Tones
from outlines import curve, ellipse, polygon, rounded, star

STEEL = Tones("#C6D4D9", "#8196A1", "#F4FAFA")
GOLD = Tones("#DDAA48", "#A06F26", "#F9E09A")
WOOD = Tones("#8F5E3A", "#5F3B24", "#B98758")
RED = Tones("#C0452E", "#842A1E", "#EC8A66")
BLUE = Tones("#3F78A8", "#284F77", "#82B6D8")
GREEN = Tones("#5C9A55", "#3A6B3B", "#98CC86")
CREAM = Tones("#EBDDB8", "#BFA878", "#FCF5E0")
JADE = Tones("#58A884", "#34735A", "#A0DABC")
LEATHER = Tones("#9A6A42", "#68452A", "#C69870")
IRON = Tones("#6F7880", "#474E57", "#A4AEB5")
PINK = Tones("#E59AA6", "#B9616F", "#FBD3D6")
DARK = Tones("#4A4450", "#2C2832")
ORANGE = Tones("#DF8A3C", "#A35A20", "#F8BE7C")
STONE = Tones("#8A8178", "#5E564F", "#B8AFA4")
INK = "#241814"
HOLE = Tones("#3A2C26", "#3A2C26")

ICONS = {}


def icon(name):
    def register(draw):
        ICONS[name] = draw
        return draw

    return register


def thing(c, outline, tones, step=(3, 2), width=1.7, details=None):
    c.solid(outline, tones, step, ink=INK, width=width, details=details)


def stroke(c, points, colour, width=1.6, alpha=1.0):
    """A straight line through two points, a smooth one through more."""
    outline = curve(*points) if len(points) > 2 else polygon(*points, closed=False)
    c.line(outline, colour, width, alpha)


def cord(c, points, colour, width, edge=2.0):
    """A line with an outline on both sides."""
    stroke(c, points, INK, width + 2 * edge)
    stroke(c, points, colour, width)


def dot(c, x, y, radius, colour, alpha=1.0):
    c.area(ellipse(x, y, radius), colour, alpha)


def glint(c, x, y, size):
    c.area(star(x, y, size, size * 0.24, 4), "#FFFFFF")


@contextlib.contextmanager
def leaning(c, degrees, x=32, y=32, scale=1.0):
    """Rotates and scales what is drawn within around a point; long items lean to the upper right."""
    with c.moved(x, y, scale, math.radians(degrees)):
        with c.moved(-x, -y):
            yield c


def hilt(c, x, y, length=13, tones=WOOD):
    thing(c, rounded(x - 2.4, y, 4.8, length, 1.5), tones, (1.4, 0.5))
    for down in range(3, length - 1, 3):
        stroke(c, ((x - 2.4, y + down), (x + 2.4, y + down + 1.6)), tones.dark, 1.1)
    thing(c, ellipse(x, y + length + 1.5, 3.3), GOLD, (1, 1))
