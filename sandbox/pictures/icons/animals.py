"""Mounts and pets."""
from icons.parts import GOLD, INK, RED, WOOD, dot, icon, stroke, thing
from outlines import blob, chain, curve, ellipse, limb, polygon


def eyes(c, apart, y, size=2.4):
    for side in (1, -1):
        dot(c, 32 + side * apart, y, size, INK)
        dot(c, 31.4 + side * apart, y - 0.8, 0.8, "#FFFFFF")


@icon("horse")
def horse(c):
    coat = "#9A6238", "#6B4126", "#C99262"
    thing(c, blob((18, 60), (20, 36), (26, 20), (36, 10), (44, 14), (50, 28), (58, 38), (56, 47), (48, 48), (40, 40),
                  (38, 46), (46, 60)), coat, (4, 1.6))
    thing(c, polygon((34, 14), (36, 3), (42, 13)), coat, (1.6, 0))
    thing(c, blob((15, 60), (14, 42), (19, 24), (28, 12), (36, 7), (38, 12), (29, 22), (25, 38), (24, 60)),
          ("#3E2A24", "#251815", "#6A4E44"), (2, 1))
    dot(c, 43, 24, 2.4, INK)
    dot(c, 42.4, 23.2, 0.8, "#FFFFFF")
    dot(c, 53, 41, 1.3, INK)
    stroke(c, ((36, 36), (46, 26), (53, 33)), RED.base, 2.2)
    stroke(c, ((46, 26), (40, 14)), RED.base, 2.2)
    stroke(c, ((45, 13), (50, 30)), "#F4E8D4", 2.6)


@icon("buffalo")
def buffalo(c):
    hide, horn = ("#6A6570", "#46424D", "#938E9C"), ("#D8CCAE", "#968A6E", "#F4ECD6")
    for side in (1, -1):
        bend = (10, 26, 5), (24, 22, 4.4), (28, 10, 3), (20, 3, 1.2)
        thing(c, limb(*((32 + side * x, y, size) for x, y, size in bend)), horn, (1.4, 1.4))
        thing(c, ellipse(32 + side * 19, 31, 7, 4, side * 0.3), hide, (1.4, 1.2))
    thing(c, blob((20, 18), (32, 14), (44, 18), (46, 34), (42, 52), (32, 59), (22, 52), (18, 34)), hide, (4.4, 1.6))
    thing(c, blob((22, 46), (32, 42), (42, 46), (41, 55), (32, 59), (23, 55)), ("#A39AA4", "#766E7A", "#C8C0CA"),
          (2.4, 1))
    eyes(c, 8, 32)
    for x in (28, 36):
        dot(c, x, 50, 1.5, INK)


@icon("deer")
def deer(c):
    coat = "#C98F55", "#8F5F30", "#EDC08C"
    for side in (1, -1):
        for antler in (((5, 22, 2.4), (13, 14, 2.2), (15, 2, 1.2)), ((11, 16, 1.8), (22, 12, 1.4), (25, 4, 0.9))):
            thing(c, limb(*((32 + side * x, y, size) for x, y, size in antler)), WOOD, (1, 0.8))
        thing(c, ellipse(32 + side * 15, 29, 7.4, 3.8, -side * 0.35), coat, (1.4, 1.2))
    thing(c, blob((22, 24), (32, 19), (42, 24), (42, 38), (38, 53), (32, 58), (26, 53), (22, 38)), coat, (4, 1.4))
    thing(c, ellipse(32, 54, 5.4, 4.4), ("#F4E6CC", "#C7B08A"), (1.4, 1), 1.2)
    dot(c, 32, 51.6, 2.4, INK)
    eyes(c, 6.6, 35, 2.3)
    for x, y in ((32, 26), (28, 29), (36, 29)):
        dot(c, x, y, 1.3, "#FBE9CC")


@icon("carp")
def carp(c):
    scales, fins = ("#E0672F", "#A33E18", "#FBA468"), ("#F4E6CC", "#D08A5A", "#FFFFFF")

    def pattern(c):
        for i in range(4):
            for j in range(-1, 3):
                x, y = 22 + i * 7 + j * 3, 42 - i * 5 + j * 6
                c.line(lambda c: c.arc(x, y, 4.6, -1.2, 1.6), scales[1], 1.2)
        c.area(ellipse(34, 30, 7, 4, -0.5), "#FBF0DC")

    thing(c, blob((16, 46), (4, 40), (2, 56), (14, 60), (22, 54)), fins, (2, 1.4))
    thing(c, blob((28, 22), (38, 12), (50, 16), (44, 26)), scales, (2, 1.4))
    thing(c, blob((14, 52), (22, 34), (40, 22), (56, 22), (60, 31), (50, 43), (32, 52)), scales, (3, 3),
          details=pattern)
    thing(c, blob((36, 45), (46, 48), (44, 58), (34, 53)), fins, (1.4, 1))
    dot(c, 53, 28, 3, "#FFF6E4")
    dot(c, 53.4, 28, 1.7, INK)
    stroke(c, ((59, 32), (62, 36)), INK, 1.4)


@icon("fox")
def fox(c):
    fur, rose = ("#F0E9DC", "#BDB0A0", "#FFFFFF"), "#E59AA6"
    for side in (-1, 1):
        thing(c, polygon((32 + side * 22, 4), (32 + side * 5, 18), (32 + side * 19, 32)), fur, (2, 1))
        dot(c, 32 + side * 16, 17, 3.2, rose)
    thing(c, blob((32, 15), (46, 20), (57, 36), (44, 46), (32, 58), (20, 46), (7, 36), (18, 20)), fur, (4, 1.6))
    for side in (-1, 1):
        stroke(c, ((32 + side * 16, 31), (32 + side * 11, 28.5), (32 + side * 7, 33)), INK, 2.4)
        dot(c, 32 + side * 13, 40, 2.6, rose, 0.6)
    c.area(ellipse(32, 52, 3, 2.3), INK)
    thing(c, limb((32, 18, 1), (32, 23, 2.2), (32, 28, 0.8)), RED, (0.6, 0.6), 1)


@icon("crane")
def crane(c):
    feathers = "#D99A3E", "#9A6420", "#F8D48A"
    thing(c, blob((30, 34), (14, 8), (6, 6), (10, 22), (18, 38)), feathers, (2.4, 1.6), details=lambda c: [
        stroke(c, ((9 + i * 3, 8 + i * 2), (20 + i * 2, 34)), feathers[1], 1.2) for i in range(4)])
    thing(c, blob((36, 32), (44, 8), (54, 3), (54, 20), (44, 36)), feathers, (2.4, 1.6), details=lambda c: [
        stroke(c, ((54 - i * 3, 6 + i * 2), (40, 34)), feathers[1], 1.2) for i in range(4)])
    thing(c, limb((6, 54, 1.6), (16, 46, 4), (30, 38, 7), (42, 38, 5), (50, 32, 4)), feathers, (2, 2))
    thing(c, polygon((53, 29), (64, 32), (53, 35)), RED, (1, 1))
    thing(c, limb((48, 28, 1.6), (42, 21, 1.8), (36, 20, 0.8)), RED, (0.8, 0.8))
    dot(c, 51, 31, 1.3, INK)
    stroke(c, ((32, 45), (30, 54)), INK, 2)
    stroke(c, ((38, 44), (39, 53)), INK, 2)


@icon("turtle")
def turtle(c):
    skin = "#86A95A", "#587A38", "#B9D68A"
    thing(c, chain((50, 40, 5.6), (57, 34, 5.4)), skin, (1.6, 1.6))
    dot(c, 58.6, 32.6, 1.4, INK)
    for x in (17, 44):
        thing(c, chain((x, 46, 4.4), (x - 1, 56, 4)), skin, (1.4, 0.6))
    thing(c, polygon((8, 44), (2, 50), (12, 49)), skin, (0.6, 0.6))

    def plates(c):
        middle = (23, 25), (34, 25), (39, 34), (34, 42), (23, 42), (18, 34)
        c.line(polygon(*middle), GOLD.dark, 1.7)
        for start, end in zip(middle, ((20, 17), (37, 17), (52, 34), (38, 52), (20, 52), (6, 34))):
            c.line(curve(start, end), GOLD.dark, 1.7)

    thing(c, blob((7, 46), (10, 30), (28, 17), (46, 28), (51, 46), (29, 50)), GOLD, (4, 2.4), details=plates)
