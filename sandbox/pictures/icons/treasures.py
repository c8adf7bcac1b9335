"""Scrolls, gems, books and goods."""
from canvas import mix
from icons.parts import (BLUE, CREAM, GOLD, GREEN, INK, RED, STEEL, WOOD, cord, dot, glint, icon, leaning, stroke,
                         thing)
from outlines import bezier, blob, ellipse, polygon, rectangle, rounded

SEAL = "#B23A26"


@icon("charm")
def charm(c):
    with leaning(c, 12):
        thing(c, rounded(18, 6, 28, 52, 1.5), ("#F0CF6A", "#C09A38", "#FCEBB0"), (3, 1.4))
        c.line(rectangle(21, 9.5, 22, 45), SEAL, 1.4)
        thing(c, ellipse(32, 18, 4.6), RED, (1.2, 1.2), 1)
        for y in (28, 34):
            stroke(c, ((25, y), (29, y - 2.5), (32, y), (35, y + 2.5), (39, y)), SEAL, 2.2)
        stroke(c, ((32, 39), (27, 43), (32, 47), (37, 43), (32, 39)), SEAL, 2)
        stroke(c, ((32, 47), (32, 52)), SEAL, 2)


@icon("scroll")
def scroll(c):
    with leaning(c, -24):
        thing(c, rounded(14, 20, 36, 24, 1), CREAM, (4, 1.4), details=lambda c: [
            stroke(c, ((20, y), (44 if y < 34 else 36, y)), "#8A6A4A", 1.5) for y in (26, 31, 36)])
        for x in (11, 53):
            thing(c, rounded(x - 4.5, 15, 9, 34, 3.5), BLUE, (2.6, 0))
            for y in (10, 48):
                thing(c, rounded(x - 2.6, y, 5.2, 6, 2), GOLD, (1.2, 1))


@icon("letter")
def letter(c):
    thing(c, rounded(7, 16, 50, 34, 2), CREAM, (4, 2))
    stroke(c, ((8, 17), (32, 36), (56, 17)), "#8A6A4A", 1.8)
    stroke(c, ((8, 49), (25, 31)), CREAM.dark, 1.4)
    stroke(c, ((56, 49), (39, 31)), CREAM.dark, 1.4)
    thing(c, ellipse(32, 36, 7.2), RED, (2, 2))
    stroke(c, ((29, 36), (31.5, 38.5), (35.5, 33.5)), "#F9D0B8", 1.7)


# Cuts: outline, lit faces, dark faces, edges.
OCTAGON = (20, 9), (44, 9), (56, 22), (56, 42), (44, 55), (20, 55), (8, 42), (8, 22)
TABLE = (25, 19), (39, 19), (46, 26), (46, 38), (39, 45), (25, 45), (18, 38), (18, 26)
CUTS = {
    "brilliant": (
        ((18, 14), (46, 14), (57, 27), (32, 57), (7, 27)),
        (((18, 14), (32, 27), (22, 27)), ((7, 27), (18, 14), (22, 27))), (((42, 27), (57, 27), (32, 57)),),
        (((7, 27), (57, 27)), ((18, 14), (22, 27)), ((46, 14), (42, 27)), ((22, 27), (32, 57)), ((42, 27), (32, 57)),
         ((18, 14), (32, 27)), ((46, 14), (32, 27)))),
    "octagon": (
        OCTAGON, [(OCTAGON[i], OCTAGON[(i + 1) % 8], TABLE[(i + 1) % 8], TABLE[i]) for i in (7, 0)],
        [(OCTAGON[i], OCTAGON[i + 1], TABLE[i + 1], TABLE[i]) for i in (2, 3, 4)],
        list(zip(OCTAGON, TABLE)) + list(zip(TABLE, TABLE[1:] + TABLE[:1]))),
    "drop": (
        ((32, 6), (54, 32), (32, 59), (10, 32)), (((10, 32), (32, 6), (24, 32)),), (((40, 32), (54, 32), (32, 59)),),
        (((10, 32), (54, 32)), ((32, 6), (24, 32)), ((32, 6), (40, 32)), ((24, 32), (32, 59)), ((40, 32), (32, 59)))),
}


def gem(c, cut, base, dark, light):
    outline, lit, shaded, edges = CUTS[cut]

    def faces(c):
        for group, colour in ((lit, light), (shaded, dark)):
            for face in group:
                c.area(polygon(*face), colour)
        for edge in edges:
            stroke(c, edge, mix(base, "#FFFFFF", 0.35), 1.1, 0.8)

    thing(c, polygon(*outline), base, details=faces)
    glint(c, outline[0][0] + 5, outline[0][1] + 8, 6)


GEMS = {
    "ruby": ("brilliant", "#D23B3B", "#8C1F2A", "#FF9A8C"), "sapphire": ("octagon", "#3C7FD0", "#22509A", "#9CCBFA"),
    "emerald": ("drop", "#3FA564", "#22703F", "#A0E8B4"), "amethyst": ("brilliant", "#9055C0", "#5C3188", "#D6AEF2"),
    "topaz": ("octagon", "#E8A83A", "#A86C1C", "#FFE9A8")}
for name, look in GEMS.items():
    icon(name)(lambda c, look=look: gem(c, *look))


def book(c, tones, marks):
    def binding(c):
        stroke(c, ((20, 11), (24, 57)), tones.dark, 1.6)
        for down in (5, 15, 25, 35, 43):
            stroke(c, ((14.5 + down * 0.09, 12 + down), (20.6 + down * 0.09, 11.2 + down)), "#F4E6C2", 1.5)

    thing(c, polygon((14, 12), (48, 8), (52, 52), (18, 57)), tones, (4, 1), details=binding)
    thing(c, polygon((18, 57), (52, 52), (54, 56), (20, 61)), CREAM[:2], (0, 2))
    thing(c, polygon((28, 15), (40, 13.6), (42, 38), (30, 39.6)), CREAM, (1.6, 1), 1.2)
    for mark in marks:
        stroke(c, mark, RED.dark, 2)


@icon("sword book")
def sword_book(c):
    book(c, BLUE, (((34, 18), (36, 34)), ((31.6, 30), (39, 29))))


@icon("breath book")
def breath_book(c):
    book(c, RED, (((32, 27), (34, 21), (39, 24), (37, 31), (33, 31), (35, 26)),))


@icon("bamboo book")
def bamboo_book(c):
    for i in range(7):
        thing(c, rounded(8 + i * 7, 13 + abs(i - 3) * 0.8, 6.4, 38, 1.4), ("#D6BC74", "#9C803E", "#F2E2A8"), (1.6, 0.4),
              1.4, lambda c: stroke(c, ((11 + i * 7, 23), (11 + i * 7, 41)), "#6B4A2A", 1.4))
    for y in (20, 45):
        cord(c, ((6, y), (32, y - 1), (58, y)), RED.base, 2, 0.9)


@icon("coin")
def coin(c):
    thing(c, ellipse(32, 32, 24), GOLD, (4, 3.4))
    c.line(ellipse(32, 32, 19), GOLD.dark, 1.8)
    thing(c, rounded(25, 25, 14, 14, 1), "#3A2818", width=1.6)
    for x, y, width, height in ((32, 18, 4, 5), (32, 46, 4, 5), (18, 32, 5, 4), (46, 32, 5, 4)):
        c.area(rectangle(x - width / 2, y - height / 2, width, height), GOLD.dark)


@icon("silver")
def silver(c):
    thing(c, blob((6, 30), (14, 24), (24, 32), (40, 32), (50, 24), (58, 30), (52, 46), (40, 53), (24, 53), (12, 46)),
          STEEL, (4, 2.6))
    thing(c, ellipse(32, 33, 13, 7), STEEL, (2.4, 2))
    stroke(c, ((14, 40), (22, 47), (34, 49)), "#FFFFFF", 2, 0.9)


@icon("rice cake")
def rice_cake(c):
    thing(c, rounded(10, 12, 44, 42, 3), GREEN, (5, 3), details=lambda c: [
        stroke(c, ((10, y), (54, y - 4)), GREEN.dark, 1.1) for y in range(16, 58, 6)])
    for ends in (((24, 11), (24, 55)), ((40, 11), (40, 55)), ((9, 26), (55, 26)), ((9, 41), (55, 41))):
        cord(c, ends, "#F0DCA8", 2.6, 1)


@icon("chest")
def chest(c):
    thing(c, rounded(8, 30, 48, 26, 2), WOOD, (4, 0), details=lambda c: stroke(c, ((8, 43), (56, 43)), WOOD.dark, 1.4))
    thing(c, bezier((8, 31), (8, 14, 16, 10, 24, 10), (40, 10), (48, 10, 56, 14, 56, 31)), WOOD, (4, 2.4))
    for x in (14, 44):
        thing(c, rounded(x, 11, 6, 45, 1), GOLD, (2, 0))
    thing(c, rounded(25, 25, 14, 14, 2), GOLD, (2.4, 1.6))
    dot(c, 32, 31, 2.2, INK)
    stroke(c, ((32, 31), (32, 36)), INK, 2)
