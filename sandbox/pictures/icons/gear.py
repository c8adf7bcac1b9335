"""Weapons and armour."""
import math

from icons.parts import (BLUE, CREAM, DARK, GOLD, HOLE, INK, IRON, JADE, LEATHER, RED, STEEL, WOOD, dot, hilt, icon,
                         leaning, stroke, thing)
from outlines import bezier, blob, chain, ellipse, limb, polygon, rounded


@icon("sword")
def sword(c):
    with leaning(c, 42, 34, 33, 1.22):
        thing(c, polygon((29, 40), (29, 10), (32, 3), (35, 10), (35, 40)), STEEL, (2.6, 0),
              details=lambda c: stroke(c, ((32, 6), (32, 40)), STEEL.dark, 1.2))
        hilt(c, 32, 43)
        thing(c, blob((22, 40), (32, 38), (42, 40), (42, 43), (32, 44), (22, 43)), GOLD, (2, 1))
        dot(c, 32, 41.2, 1.7, JADE.base)
        stroke(c, ((32, 60), (36, 62), (35, 66)), RED.base, 2.2)


@icon("sabre")
def sabre(c):
    with leaning(c, 40, 33, 32, 1.2):
        blade = bezier((28, 42), (27, 28, 25, 14, 33, 2), (43, 10, 41, 26, 36, 42))
        thing(c, blade, STEEL, (3.4, 0), details=lambda c: stroke(c, ((30, 40), (29, 26), (33, 8)), STEEL.dark, 1.3))
        hilt(c, 32, 45, 12, RED)
        thing(c, ellipse(32, 43.4, 8, 3), GOLD, (2, 1))


@icon("spear")
def spear(c):
    with leaning(c, 42):
        thing(c, rounded(30, 20, 4, 48, 1.5), WOOD, (1.2, 0))
        thing(c, blob((32, -7), (38, 8), (34, 17), (30, 17), (26, 8)), STEEL, (2.6, 0),
              details=lambda c: stroke(c, ((32, -3), (32, 16)), STEEL.dark, 1.2))
        thing(c, blob((27, 18), (37, 18), (39, 28), (35, 25), (32, 30), (29, 25), (25, 28)), RED, (2, 1))
        thing(c, rounded(28.6, 15.5, 6.8, 3.6, 1), GOLD, (1, 1))


@icon("bow")
def bow(c):
    stroke(c, ((12, 49), (50, 11)), "#F4EBD2", 1.3)
    thing(c, limb((12, 50, 1.6), (23, 49, 2.6), (38, 40, 3.3), (48, 25, 2.6), (51, 11, 1.6)), WOOD, (1.4, 1))
    thing(c, limb((35, 42, 3.7), (39.5, 38, 3.9), (42.5, 33.5, 3.6)), RED, (1.6, 1.2))
    thing(c, chain((12, 12, 1.1), (46, 46, 1.1)), CREAM, (0.8, 0.4))
    thing(c, polygon((52, 52), (42, 48), (48, 42)), STEEL, (1.4, 1))
    thing(c, polygon((8, 8), (17, 10), (19, 19), (10, 17)), RED[:2], (1, 1))


@icon("fan")
def fan(c):
    x, y, ribs = 32, 54, 9

    def at(far, degrees):
        return x + far * math.cos(math.radians(degrees)), y + far * math.sin(math.radians(degrees))

    outer = [at(44, -158 + 136 * i / ribs / 2) for i in range(2 * ribs + 1)]
    inner = [at(16, -22 - 136 * i / ribs) for i in range(ribs + 1)]

    def painting(c):
        for i in range(1, ribs):
            stroke(c, ((x, y), at(46, -158 + 136 * i / ribs)), CREAM.dark, 1)
        for blossom_x, blossom_y, size, colour in ((26, 24, 4, "#E59AA6"), (31, 21, 3.4, "#E59AA6"),
                                                   (29, 27, 3.2, RED.base), (42, 24, 3, "#E59AA6")):
            dot(c, blossom_x, blossom_y, size, colour)
        stroke(c, ((29, 27), (38, 32), (48, 28)), WOOD.dark, 1.6)

    with leaning(c, 0, 32, 40, 0.72):
        thing(c, polygon(*outer, *inner), CREAM, (4, 1.4), details=painting)
        for degrees in (-158, -22):
            thing(c, chain((x, y, 2), (*at(46, degrees), 2.2)), WOOD, (1, 1))
        thing(c, ellipse(x, y, 3.2), GOLD, (1, 1))
        stroke(c, ((32, 57), (35, 61), (33, 65)), RED.base, 2)


@icon("staff")
def staff(c):
    with leaning(c, 40):
        thing(c, rounded(30, 14, 4, 52, 1.6), WOOD, (1.2, 0))
        thing(c, ellipse(32, 6, 10), GOLD, (2.4, 2))
        dot(c, 32, 6, 6.2, "#2E2B33")
        thing(c, ellipse(32, 6, 4.4), JADE, (1.2, 1.2))
        thing(c, rounded(28, 15, 8, 4, 1), GOLD, (1, 1))
        for x in (22, 42):
            stroke(c, ((x, 8), (x, 13)), INK, 1)
            thing(c, ellipse(x, 15, 2.6), GOLD, (0.8, 0.8))


@icon("daggers")
def daggers(c):
    for degrees in (-38, 38):
        with leaning(c, degrees, 32, 33, 1.25):
            thing(c, bezier((29.5, 38), (28, 26, 28, 16, 34, 8), (38, 18, 37, 28, 35, 38)), STEEL, (2.4, 0))
            hilt(c, 32, 41, 9, LEATHER)
            thing(c, rounded(26, 37.6, 12, 3.4, 1.5), GOLD, (1, 1))


@icon("hat")
def hat(c):
    straw = "#A97F40"

    def weave(c):
        for down in (9, 17, 25, 33, 41):
            stroke(c, ((32 - down * 0.45, 14 + down * 0.9), (32, 17 + down), (32 + down * 0.45, 14 + down * 0.9)),
                   straw, 1.1)
        for x in (8, 20, 32, 44, 56):
            stroke(c, ((32, 10), (x, 52)), straw, 0.9, 0.6)

    thing(c, blob((32, 10), (38, 18), (58, 43), (54, 48), (32, 52), (10, 48), (6, 43), (26, 18)),
          ("#DDB76E", straw, "#F4DDA2"), (7, 1.5), details=weave)
    stroke(c, ((13, 49), (20, 59), (30, 61)), RED.base, 2.4)


@icon("armour")
def armour(c):
    def scales(c):
        for y in (30, 36, 42, 48):
            for i in range(-1, 5):
                x = 18 + i * 7.2
                stroke(c, ((x, y), (x + 3.6, y + 4), (x + 7.2, y)), BLUE.dark, 1.4)

    thing(c, polygon((18, 12), (26, 9), (32, 15), (38, 9), (46, 12), (58, 22), (52, 32), (46, 28), (47, 56), (17, 56),
                     (18, 28), (12, 32), (6, 22)), BLUE, (4, 1.6), details=scales)
    thing(c, polygon((26, 9), (32, 15), (38, 9), (41, 12), (32, 25), (23, 12)), CREAM, (2, 1))
    thing(c, rounded(17, 38, 30, 6, 1.5), GOLD, (3, 1))
    thing(c, ellipse(32, 41, 4.4), RED, (1.2, 1.2))
    for x, side in ((12, -1), (52, 1)):
        thing(c, blob((x - 7, 20), (x, 12), (x + 7, 18), (x + 6 * side, 28), (x, 30)), GOLD, (2, 1.6))


@icon("belt")
def belt(c):
    def seams(c):
        for y in (24.4, 31.4):
            stroke(c, ((4, y), (20, y + 7), (44, y + 7), (60, y)), GOLD.base, 1.3)

    thing(c, limb((6, 28, 6.5), (20, 35, 6.8), (44, 35, 6.8), (58, 28, 6.5)), RED, (1, 3), details=seams)
    thing(c, rounded(21, 24, 22, 21, 4), GOLD, (3, 2.6))
    thing(c, ellipse(32, 34.5, 6.8), JADE, (2, 2))
    thing(c, chain((40, 46, 2.2), (42, 58, 2.8)), RED, (1.2, 0.5))
    thing(c, chain((46, 43, 2), (50, 54, 2.6)), RED, (1.2, 0.5))


@icon("boots")
def boots(c):
    for x, y in ((12, -5), (0, 3)):
        with c.moved(x, y):
            thing(c, blob((12, 12), (28, 10), (29, 34), (44, 42), (46, 52), (12, 53), (11, 34)), LEATHER, (4, 1.4))
            thing(c, polygon((11, 51), (46, 50), (46.5, 55), (11, 56)), DARK, (3, 0))
            thing(c, blob((10, 11), (20, 8), (30, 10), (30, 16), (20, 17), (10, 17)), CREAM, (3, 1))
            stroke(c, ((12, 32), (29, 31)), GOLD.base, 2.2)


@icon("bracer")
def bracer(c):
    with leaning(c, 28):
        thing(c, polygon((20, 10), (44, 10), (41, 46), (23, 46)), IRON, (4, 0), details=lambda c: [
            stroke(c, ((18, y), (32, y + 4), (46, y)), IRON.dark, 1.6) for y in (18, 26, 34)])
        thing(c, rounded(18, 8, 28, 6, 2), GOLD, (3, 1))
        thing(c, rounded(20.5, 40, 23, 6, 2), GOLD, (3, 1))
        thing(c, blob((23, 48), (41, 48), (44, 56), (38, 63), (26, 63), (20, 56)), LEATHER, (3, 1))
        thing(c, ellipse(32, 27, 4.2), RED, (1.2, 1.2))


@icon("ring")
def ring(c):
    thing(c, ellipse(32, 40, 18, 17), GOLD, (2.6, 2.2))
    thing(c, ellipse(32, 41, 11.4, 10.6), HOLE, (0, 0))
    c.line(lambda c: c.arc(32, 41, 14.6, 2.9, 4.3), GOLD.light, 1.4)

    def facets(c):
        stroke(c, ((22, 15), (42, 15)), RED.dark, 1.1)
        stroke(c, ((27, 15), (32, 27), (37, 15)), RED.dark, 1.1)

    thing(c, polygon((22, 15), (27, 9), (37, 9), (42, 15), (32, 27)), RED, (3, 1.6), details=facets)


@icon("pendant")
def pendant(c):
    for x in (26, 38):
        stroke(c, ((32, 4), (x, 12), (32, 18)), RED.base, 2.4)
    thing(c, ellipse(32, 33, 15.5), JADE, (3.4, 3))
    c.line(ellipse(32, 33, 11.2), JADE.dark, 1.6)
    thing(c, ellipse(32, 33, 5), HOLE, (0, 0), 1.4)
    thing(c, ellipse(32, 50.5, 2.8), GOLD, (0.8, 0.8))
    thing(c, polygon((29.4, 53), (34.6, 53), (36, 61), (28, 61)), RED, (1.4, 0))
