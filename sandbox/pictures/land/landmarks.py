"""What tells one place from another: trades, farming, a camp. Each stands with its foot at (0, 0)."""
import math
import random

from canvas import INK, Tones
from land.buildings import BRASS
from land.furniture import HAY, RED, STONE, WOOD
from land.plants import ground_shadow, tuft
from outlines import blob, chain, curve, ellipse, polygon, rectangle, rounded

CLAY, IRON = Tones("#9A5A38", "#6B3A24", "#C4845A"), Tones("#6A727C", "#454B54", "#A4ACB4")
CANVAS = Tones("#CDBB92", "#9C8860", "#E8DAB4")


def jars(c):
    ground_shadow(c, 10, 0, 36, 9)
    for x, y, size in ((-15, -7, 1.0), (14, -6, 1.2), (-1, 3, 0.85)):
        with c.moved(x, y, size, lines=1):
            c.solid(blob((-7, -29), (7, -29), (14, -18), (9, 0), (-9, 0), (-14, -18)), CLAY, (4, 1), rim=(2, 1))
            c.solid(rectangle(-4, -20, 8, 9), RED.base, width=0.6)
            c.solid(ellipse(0, -30, 8, 3.4), RED, (1, 1), width=0.9)


def anvil(c):
    """On a stump, with a glowing blade."""
    ground_shadow(c, 9, 1, 26, 8)
    c.solid(rounded(-15, -20, 30, 23, 6), WOOD, (5, 0), rim=(2, 0))
    c.solid(ellipse(0, -19, 15, 5), "#D2A872", width=0.8)
    c.solid(polygon((-26, -37), (17, -38), (17, -31), (7, -28), (12, -19), (-10, -19), (-5, -28), (-14, -31)), IRON,
            (2, 2), rim=(0, 2))
    c.solid(chain((-6, -40, 1.6), (14, -42, 1.2)), ("#F59A2E", "#D8432F", "#FFEAA6"), (0.6, 0.6), width=0.7)


def cart(c):
    """Two wheels, loaded with sacks."""
    ground_shadow(c, 10, 0, 60, 11)
    c.solid(chain((-30, -24, 2), (-66, -4, 1.6)), WOOD, (0, 1), width=0.9)
    for x, y in ((-18, -42), (6, -43), (28, -41), (-6, -56), (16, -56)):
        c.solid(blob((x - 13, y + 7), (x - 10, y - 8), (x + 10, y - 8), (x + 13, y + 7)), CANVAS, (3, 2), width=0.9)
    c.solid(rectangle(-36, -40, 80, 21), WOOD, (0, 3), rim=(0, 2), details=lambda c: [
        c.stroke_to((-36, y), (44, y), WOOD.dark) for y in (-33, -27)])
    for i in range(4):
        right, down = 16 * math.cos(i * math.pi / 4), 16 * math.sin(i * math.pi / 4)
        c.stroke_to((6 - right, -16 - down), (6 + right, -16 + down), INK, 3.4)
        c.stroke_to((6 - right, -16 - down), (6 + right, -16 + down), WOOD.light, 1.6)
    c.line(ellipse(6, -16, 17), INK, 6)
    c.line(ellipse(6, -16, 17), WOOD.light, 3.8)
    c.solid(ellipse(6, -16, 3.6), IRON, (1, 1), width=0.8)


def banner(c):
    """A festival flag of nested squares with a toothed edge."""
    ground_shadow(c, 10, 1, 20, 6)
    teeth = [(48 if i % 2 else 41, -122 + i * 4) for i in range(11)] + [(37 - i * 4, -82 if i % 2 else -75)
                                                                        for i in range(10)]
    c.solid(polygon((1, -122), *teeth), RED, (1, 1), width=0.9)
    for inset, color in ((0, "#E0AC3E"), (5, "#3D8064"), (10, "#EBE1C3"), (14, RED.base)):
        c.solid(rectangle(2 + inset, -120 + inset, 37 - 2 * inset, 36 - 2 * inset), color, width=0.4)
    c.solid(rectangle(-2, -128, 4, 124), WOOD, (1.4, 0), width=0.9)
    c.solid(polygon((0, -141), (4, -131), (0, -126), (-4, -131)), BRASS, width=0.8)
    c.solid(polygon((-7, -11), (7, -11), (11, 2), (-11, 2)), STONE, (3, 1), width=1)


def boat(c):
    c.area(ellipse(5, 5, 64, 9), "#3F7D85", 0.8)
    c.line(curve((-56, 6), (0, 13), (60, 5)), "#E3F1E6", 1.4, 0.8)
    c.solid(blob((-58, -14), (0, -17), (58, -15), (0, -2)), "#5A3B28")
    c.solid(chain((22, -12, 1.3), (58, -44, 1.1)), HAY, (0.6, 0.6), width=0.8)
    c.solid(blob((-36, -4), (-32, -30), (4, -30), (8, -4)), HAY, (5, 1), rim=(2, 2), details=lambda c: [
        c.stroke_to((x, -36), (x + 1, 0), HAY.dark, 0.9) for x in range(-30, 8, 6)])
    c.solid(curve((-66, -20), (-40, -8), (0, -5), (40, -8), (66, -22), (52, 2), (0, 9), (-50, 3), closed=True,
                  roundness=0.6), WOOD, (2, 4), rim=(0, 2))


def paddy(c):
    """A flooded rice field inside a low dike."""
    dice = random.Random(4)
    c.solid(rounded(-92, -78, 184, 88, 14), ("#B99A68", "#8E6F4A", "#D2B886"), (0, 4), rim=(0, 2), ink="#5F5A34", width=0.9)
    c.solid(rounded(-83, -71, 166, 70, 9), ("#7FAFA0", "#5C8C82"), (0, -3), ink="#7A5E3E", width=0.7)
    for y in range(-58, 0, 13):
        for x in range(-70, 72, 14):
            x += dice.uniform(-2, 2)
            c.area(ellipse(x + 1, y + 1, 5, 1.6), "#5C8C82")
            for lean, color in ((-5, "#B4CC62"), (5, "#4F7A34"), (-1.5, "#9CBE52"), (2, "#6E9A40")):
                c.line(curve((x, y), (x + lean * 0.3, y - 7), (x + lean, y - 15 + abs(lean) * 0.6)), color, 1.5)
    for x in (-84, -30, 44, 80):
        tuft(c, x, 11, 7, dice)


def tent(c):
    ground_shadow(c, 18, -6, 84, 20)
    c.solid(polygon((-22, -80), (44, -96), (80, -20), (26, 2)), (CANVAS.dark, "#7A6846"), (4, 2), details=lambda c: (
        c.stroke_to((12, -88), (54, -9), "#7A6846", 1.2), c.solid(polygon((38, -58), (50, -61), (56, -47), (43, -44)),
                                                                 "#8C3B34", width=0.6)))
    c.solid(polygon((-22, -80), (26, 2), (-72, 2)), CANVAS, (3, 0))
    c.solid(polygon((-22, -62), (-4, 2), (-42, 2)), "#3A2C24", width=0.8)
    c.solid(polygon((-22, -62), (-4, 2), (8, -12)), CANVAS.light, width=0.8)
    for start, end in (((-28, -92), (-18, -74)), ((-16, -92), (-26, -74))):
        c.solid(chain((*start, 1.6), (*end, 1.6)), WOOD, (0.8, 0), width=0.8)


def campfire(c, step=0):
    """The flames are back at their first shape after eight steps."""
    turn = step * math.pi / 4
    lean, left, right = 3 * math.sin(turn), 5 * math.sin(2 * turn), -5 * math.sin(turn)
    c.area(ellipse(0, -3, 34, 15), "#A98B5C", 0.8)
    c.area(ellipse(0, -4, 19, 8), "#4A3A30")
    stones = [(22 * math.cos(i * math.pi / 5), -4 + 10 * math.sin(i * math.pi / 5)) for i in range(10)]
    for x, y in stones[5:]:
        c.solid(ellipse(x, y, 6, 4.4), STONE, (1.6, 1.2), width=0.9)
    for side in (-1, 1):
        c.solid(chain((14 * side, -2, 3), (-8 * side, -10, 2.6)), WOOD, (0, 1.4), width=0.9)
    for scale, color in ((1, "#D8432F"), (0.74, "#F59A2E"), (0.42, "#FFEAA6")):
        with c.moved(0, -6, scale):
            c.area(curve((0, 1), (-12, -7), (-10 + lean, -24 + left), (-5, -18), (1 + lean, -38 - right / 2), (6, -20),
                         (11 + lean, -26 + right), (12, -7), closed=True), color)
    for x, y in stones[:5]:
        c.solid(ellipse(x, y, 6, 4.4), STONE, (1.6, 1.2), width=0.9)
