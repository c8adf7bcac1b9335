"""Gear of the older game that takes several cells of a bag. Each picture is drawn upright, on a grid of 32 for each cell."""
import contextlib

from icons.parts import BLUE, CREAM, GOLD, IRON, JADE, RED, STEEL, WOOD, dot, hilt, stroke, thing
from kinds import kind
from outlines import bezier, blob, chain, ellipse, limb, polygon, rounded


@contextlib.contextmanager
def cells(c, width, height, columns, rows):
    """The grid, as large as the picture allows and in its middle."""
    size = min(width / columns, height / rows) / 32
    with c.moved((width - 32 * size * columns) / 2, (height - 32 * size * rows) / 2, size, lines=size):
        yield


@kind("long-sword")
def long_sword(c, width, height):
    with cells(c, width, height, 1, 2):
        thing(c, polygon((12, 45), (12, 8), (16, 1.5), (20, 8), (20, 45)), STEEL, (2.6, 0),
              details=lambda c: stroke(c, ((16, 6), (16, 45)), STEEL.dark, 1.2))
        hilt(c, 16, 46, 12, RED)
        thing(c, blob((6, 42.5), (16, 41), (26, 42.5), (26, 46), (16, 47.5), (6, 46)), GOLD, (2, 1))
        dot(c, 16, 44.2, 1.8, JADE.base)


@kind("plate-armor")
def plate_armor(c, width, height):
    def plates(c):
        for y in (31, 37.5, 44, 50.5):
            stroke(c, ((14, y), (50, y)), STEEL.dark, 1.2)
            for x in range(17, 50, 6):
                dot(c, x, y + 3, 0.8, RED.base)

    with cells(c, width, height, 2, 2):
        thing(c, polygon((17, 46), (47, 46), (52, 61), (38, 59), (32, 62), (26, 59), (12, 61)), RED, (3, 1.6))
        thing(c, polygon((18, 9), (25, 6), (32, 11), (39, 6), (46, 9), (50, 22), (48, 30), (49, 55), (15, 55),
                         (16, 30), (14, 22)), STEEL, (4, 1.6), details=plates)
        thing(c, polygon((25, 6), (32, 11), (39, 6), (41, 9), (32, 18), (23, 9)), CREAM, (2, 1))
        for x in (23.5, 40.5):
            thing(c, ellipse(x, 23.5, 5.6), GOLD, (1.6, 1.4))
            thing(c, ellipse(x, 23.5, 2.6), IRON, (0.8, 0.8), 1)
        thing(c, rounded(14, 41.5, 36, 6, 1.5), BLUE, (3, 1))
        thing(c, ellipse(32, 44.5, 4.6), GOLD, (1.2, 1.2))
        for x, side in ((10, -1), (54, 1)):
            thing(c, blob((x - 7 * side, 18), (x - 2 * side, 8), (x + 7 * side, 17), (x + 6 * side, 30), (x, 33)), GOLD,
                  (2, 1.6))
            stroke(c, ((x - 5 * side, 23), (x + 5 * side, 24)), GOLD.dark, 1.2)


@kind("great-bow")
def great_bow(c, width, height):
    with cells(c, width, height, 2, 3):
        stroke(c, ((17, 5), (17, 91)), "#F4EBD2", 1.4)
        thing(c, limb((13, 3, 1.8), (20, 9, 2.8), (36, 25, 3.6), (42, 48, 4.2), (36, 71, 3.6), (20, 87, 2.8), (13, 93, 1.8)),
              WOOD, (1.8, 1.2))
        for x, y in ((29, 16.5), (29, 79.5)):
            thing(c, ellipse(x, y, 4.2), GOLD, (1.4, 1.2))
        thing(c, chain((41.2, 40, 4.8), (42, 48, 5), (41.2, 56, 4.8)), RED, (1.8, 1.4))
        for y in (43, 48, 53):
            stroke(c, ((37.5, y), (46.5, y)), RED.dark, 1.1)
        thing(c, chain((10, 48, 1.2), (54, 48, 1.2)), CREAM, (0.8, 0.4))
        thing(c, polygon((62, 48), (52, 43.5), (54, 48), (52, 52.5)), STEEL, (1.6, 1))
        thing(c, bezier((3, 43), (8, 42, 13, 44, 18, 48), (13, 52, 8, 54, 3, 53), (6, 50, 6, 46, 3, 43)), JADE, (1, 1))
