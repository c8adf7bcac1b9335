"""Borders between ground types, 64 x 64, with the grass left transparent.

The tile number is the sum of the corners that have the upper ground: 1 upper left, 2 upper right, 4 lower right, 8
lower left. Each border crosses a side at its middle and at a right angle, so that all tiles fit.
"""
import math
import random

import cairo

from land.ground import EARTH_EDGE, JOINT, RIPPLE, WATER_DEEP
from land.plants import BLADE_DARK, tuft
from outlines import polygon, rectangle, together

SIZE = 64
BEYOND = 24  # how far a border extends outside the tile
BANK, BANK_DARK, FOAM = "#8E6F4A", "#6B5136", "#E3F1E6"

HALF = SIZE / 2
SIDES = {"top": ((HALF, 0), (0, -1)), "right": ((SIZE, HALF), (1, 0)), "bottom": ((HALF, SIZE), (0, 1)),
         "left": ((0, HALF), (-1, 0))}
FAR = BEYOND + SIZE
UPPER_LEFT, UPPER_RIGHT, LOWER_RIGHT, LOWER_LEFT = (-BEYOND, -BEYOND), (FAR, -BEYOND), (FAR, FAR), (-BEYOND, FAR)

# Start side, end side, then the corners that the upper ground covers.
BORDERS = {
    1: [("left", "top", UPPER_LEFT)], 2: [("top", "right", UPPER_RIGHT)],
    4: [("right", "bottom", LOWER_RIGHT)], 8: [("bottom", "left", LOWER_LEFT)],
    3: [("left", "right", UPPER_RIGHT, UPPER_LEFT)], 6: [("top", "bottom", LOWER_RIGHT, UPPER_RIGHT)],
    12: [("right", "left", LOWER_LEFT, LOWER_RIGHT)], 9: [("bottom", "top", UPPER_LEFT, LOWER_LEFT)],
    14: [("top", "left", LOWER_LEFT, LOWER_RIGHT, UPPER_RIGHT)],
    13: [("right", "top", UPPER_LEFT, LOWER_LEFT, LOWER_RIGHT)],
    11: [("bottom", "right", UPPER_RIGHT, UPPER_LEFT, LOWER_LEFT)],
    7: [("left", "bottom", LOWER_RIGHT, UPPER_RIGHT, UPPER_LEFT)],
}
BORDERS[5], BORDERS[10] = BORDERS[1] + BORDERS[4], BORDERS[2] + BORDERS[8]


def border(start, end, version, wave, arm):
    """A curve between the middles of two sides; `wave` is its amplitude, `arm` the handle length at a corner."""
    (x0, y0), (out_x0, out_y0) = SIDES[start]
    (x3, y3), (out_x3, out_y3) = SIDES[end]
    straight = {start, end} in ({"top", "bottom"}, {"left", "right"})
    arm = 21.3 if straight else arm
    x1, y1, x2, y2 = x0 - out_x0 * arm, y0 - out_y0 * arm, x3 - out_x3 * arm, y3 - out_y3 * arm
    points = [(x0 + out_x0 * BEYOND, y0 + out_y0 * BEYOND)]
    for i in range(17):
        t = i / 16
        s = 1 - t
        x = s ** 3 * x0 + 3 * s * s * t * x1 + 3 * s * t * t * x2 + t ** 3 * x3
        y = s ** 3 * y0 + 3 * s * s * t * y1 + 3 * s * t * t * y2 + t ** 3 * y3
        ahead_x = s * s * (x1 - x0) + 2 * s * t * (x2 - x1) + t * t * (x3 - x2)
        ahead_y = s * s * (y1 - y0) + 2 * s * t * (y2 - y1) + t * t * (y3 - y2)
        length = math.hypot(ahead_x, ahead_y) or 1
        aside = (wave * (1 if straight else 0.6) * math.sin(math.pi * t) ** 2
                 * math.sin(2 * math.pi * (t * (1 + version % 2) + 0.13 * version)))
        points.append((x - ahead_y / length * aside, y + ahead_x / length * aside))
    return points + [(x3 + out_x3 * BEYOND, y3 + out_y3 * BEYOND)]


def regions(corners, version, ground):
    """The closed shapes that the upper ground covers."""
    if corners == 15:
        return [[UPPER_LEFT, UPPER_RIGHT, LOWER_RIGHT, LOWER_LEFT]]
    wave, arm = (0, 4) if ground == "paving" else (4.5, 11)
    return [border(start, end, version, wave, arm) + list(around) for start, end, *around in BORDERS[corners]]


def draw_transition(c, corners, ground, texture, quarter=0, version=0):
    """`texture` is the tile of the upper ground: "earth", "paving" or "water"; a quarter of it is shown.

    Without one the ground is cut out.
    """
    shapes = regions(corners, version, ground)

    def covered(right=0.0, down=0.0):
        return together(*(polygon(*((x + right, y + down) for x, y in shape)) for shape in shapes))

    def fill():
        if texture is None:
            c.erase(rectangle(0, 0, SIZE, SIZE))
            return
        c.set_source_surface(texture, -(quarter % 2) * SIZE, -(quarter // 2) * SIZE)
        c.get_source().set_extend(cairo.EXTEND_REPEAT)
        c.paint()

    with c.clipped(rectangle(0, 0, SIZE, SIZE)):
        if corners == 15:
            fill()
        elif ground == "water":
            draw_bank(c, covered, fill)
        elif ground == "earth":
            draw_earth(c, covered, fill, shapes, random.Random(corners * 7 + version))
        else:
            draw_kerb(c, covered, fill)


def draw_bank(c, covered, fill):
    """The water lies 9 lower than its bank, which thus shows only where land lies to the north."""
    c.line(covered(), "#5E7438", 3.4)
    with c.clipped(covered()):
        c.colour(BANK)
        c.paint()
        c.line(covered(0, 3), BANK_DARK, 1.2)
        c.line(covered(), BANK_DARK, 1.6)
        with c.clipped(covered(0, 9)):
            fill()
            c.line(covered(0, 9), WATER_DEEP, 7, 0.75)
            c.line(covered(0, 9), FOAM, 2.4, 0.9)
            c.line(covered(0, 14), RIPPLE, 1.2, 0.4)


def draw_earth(c, covered, fill, shapes, dice):
    c.line(covered(), BLADE_DARK, 3)
    with c.clipped(covered()):
        fill()
        c.line(covered(), EARTH_EDGE, 5, 0.75)
    for shape in shapes:  # grass leans over the edge
        for x, y in shape[1:17]:
            if 5 < x < SIZE - 5 and 8 < y < SIZE - 3 and dice.random() < 0.42:
                tuft(c, x + dice.uniform(-1, 1), y + 1.5, 5.5, dice, 3)


def draw_kerb(c, covered, fill):
    c.line(covered(1.0, 2.2), "#5E6B3E", 3, 0.55)
    with c.clipped(covered()):
        fill()
        for width, colour in ((13, JOINT), (11, "#D3CDBB"), (3.4, "#A39B86")):
            c.line(covered(), colour, width)
        c.save()
        c.set_dash([1.2, 14.8])
        c.set_line_cap(cairo.LINE_CAP_BUTT)
        c.line(covered(), JOINT, 11)
        c.restore()
