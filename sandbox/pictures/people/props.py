"""What counts as a figure without being alive: things to gather, the bath tub, the bicycle."""
import math

from canvas import Tones
from outlines import chain, curve, ellipse, leaf, polygon, ring_points, star
from people.body import draw_shadow
from people.skeleton import View

LEAVES = Tones("#5FA046", "#3A702F", "#9ACB6C")
STONE = Tones("#8E8A88", "#5E5A5C", "#BCB8B0")


def glint(c, x, y, step):
    size = (0.5, 3, 5, 3)[step]
    c.area(star(x, y, size, size * 0.3, 4), "#FFF6DA")


def ginseng(c, step):
    draw_shadow(c, View(4), 0, 19, 7)
    c.solid(chain((0, -9, 4), (1, -2, 5), (6, 1, 2)), ("#EAD2A0", "#B89A62"), (1.4, 0.6))
    for x, y in ((-13, -22), (13, -24), (0, -31)):
        c.line(curve((0, -10), (x * 0.4, y * 0.8), (x, y)), LEAVES.dark, 1.6)
        for turn in (-2.9, -2.2, -1.55, -0.9, -0.2):
            c.solid(leaf(x, y, 14, turn + x / 22 + 0.03 * step, 0.3), LEAVES, (1, 1), width=0.8)
    for x, y in ((-2.6, -45), (2.6, -45), (0, -48.6), (0, -43)):
        c.solid(ellipse(x, y, 2.5), ("#E04A34", "#9A2A1E", "#FF9A80"), (0.6, 0.6), width=0.8)
    glint(c, 11, -42, step)


def ore(c, step):
    draw_shadow(c, View(4), 0, 30, 10)
    rocks = (((-20, 0), (-24, -18), (-10, -38), (8, -41), (22, -22), (20, 1)), ((8, 5), (9, -10), (22, -16), (31, -6), (28, 5)),
             ((-30, 4), (-29, -7), (-18, -12), (-9, -4), (-11, 6)))
    for rock in rocks:
        c.solid(polygon(*rock), STONE, (5, 3))
    for x, y, size in ((-8, -26, 6), (8, -20, 5), (-2, -11, 4), (20, -6, 3.5)):
        c.solid(polygon((x - size, y), (x, y - size), (x + size, y - 1), (x + 1, y + size * 0.8)),
                ("#C8794A", "#8A4A2C", "#F0B080"), (1.4, 1.2), width=0.8)
    glint(c, -9, -29, step)


def tub(c, step):
    """Drawn over a sitting figure."""
    draw_shadow(c, View(4), 0, 25, 10)
    c.solid(chain(ring_points(0, -2, 20, 9, 24), ring_points(0, -16, 23, 10, 24)), ("#B98758", "#7F5230", "#D8AC7C"), (6, 0))
    c.line(curve((-21.5, -8), (0, 1), (21.5, -8)), "#4A3A30", 1.6)
    c.solid(ellipse(0, -16, 20, 8), ("#7CC0C4", "#549599"), (0, -1.5), width=0.8)
    for i in range(5):
        c.solid(ellipse(-14 + 7 * i, -13 - 2 * math.cos(i * 2 + step), 2.4), "#F4FAF6", width=0.5)


def bicycle(c, direction, step):
    view = View(direction)
    draw_shadow(c, view, 0, 12 + 16 * abs(view.sin), 7)
    for ahead in (-19, 21):
        def rim(turn):
            return view((0, ahead + 14 * math.cos(turn), 14 - 14 * math.sin(turn)))

        c.line(polygon(*(rim(i * math.pi / 10) for i in range(20))), "#2A1C18", 3)
        for spoke in range(3):
            turn = spoke * math.pi / 3 + step * math.pi / 12
            c.stroke_to(rim(turn), rim(turn + math.pi), "#C4CCD4", 0.8)
    frame = [view((0, f, u)) for f, u in ((-3, 36), (0, 13), (-19, 14), (-3, 34), (15, 36), (0, 13), (15, 36), (21, 14), (13, 48))]
    for color, width in (("#2A1C18", 4), ("#C0492F", 2.2)):
        c.line(polygon(*frame, closed=False), color, width)
    c.stroke_to(view((-10, 13, 48)), view((10, 13, 48)), "#3A3438", 2.4)
