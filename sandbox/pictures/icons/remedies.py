"""Potions, ores and herbs."""
import math

from canvas import mix
from icons.parts import (CREAM, GOLD, GREEN, IRON, JADE, LEATHER, ORANGE, PINK, RED, STONE, WOOD, dot, icon, leaning,
                         stroke, thing)
from outlines import bezier, blob, chain, ellipse, limb, polygon, rectangle, rounded, together

ROUND = bezier((26, 18), (26, 27), (8, 32, 8, 58, 26, 59), (38, 59), (56, 58, 56, 32, 38, 27), (38, 18))
CONE = bezier((27, 16), (27, 26), (14, 50), (10, 58, 16, 60, 20, 60), (44, 60), (48, 60, 54, 58, 50, 50), (37, 26),
              (37, 16))


def flask(c, outline, base, dark, light):
    def liquid(c):
        c.area(rectangle(0, 34, 64, 40), dark)
        with c.moved(-5, -1):
            with c.clipped(outline):
                c.area(rectangle(0, 35, 80, 40), base)
        c.area(ellipse(32, 34.6, 24, 2.6), light)
        for x, y, size in ((38, 48, 2.2), (32, 53, 1.5), (41, 41, 1.3)):
            dot(c, x, y, size, light, 0.8)
        stroke(c, ((19, 40), (17, 46), (19, 52)), "#FFFFFF", 2.4, 0.85)

    thing(c, outline, ("#DCE9E6", "#9FB8B8"), (4, 0), details=liquid)
    thing(c, rounded(25, 8, 14, 9, 2), LEATHER, (3, 1))
    thing(c, rounded(23.5, 16, 17, 4.4, 1.8), GOLD, (3, 1))


@icon("red potion")
def red_potion(c):
    flask(c, ROUND, "#CF3F31", "#8F241E", "#F58A6E")


@icon("blue potion")
def blue_potion(c):
    flask(c, CONE, "#3B7FC0", "#235487", "#8CC4EC")


@icon("green potion")
def green_potion(c):
    flask(c, rounded(17, 22, 30, 38, 7), "#57A04C", "#356D33", "#A4DC8A")


@icon("gourd")
def gourd(c):
    thing(c, together(ellipse(32, 45, 16.5, 15), ellipse(32, 23, 10), rectangle(27, 26, 10, 8)),
          ("#D99A45", "#9C6424", "#F6CF8A"), (4, 2.4))
    thing(c, chain((32, 13, 2.6), (33, 7, 2)), WOOD, (1, 0.5))
    thing(c, limb((22, 31, 2.2), (32, 34, 2.4), (42, 31, 2.2)), RED, (0.5, 1.2))
    stroke(c, ((38, 33), (45, 40), (43, 48)), RED.base, 2.4)
    stroke(c, ((23, 40), (21, 46), (24, 52)), "#FCEBC4", 2.4, 0.9)


@icon("pills")
def pills(c):
    thing(c, blob((10, 36), (54, 36), (50, 54), (40, 58), (24, 58), (14, 54)), JADE, (5, 1.4))
    thing(c, ellipse(32, 36, 22, 6.5), ("#34735A", "#24523F"), (0, -2))
    for x, y in ((23, 32), (41, 32), (32, 35), (32, 27)):
        thing(c, ellipse(x, y, 7.2), ORANGE, (2, 2))
        dot(c, x - 2.2, y - 2.4, 1.6, "#FFF2D4")
    stroke(c, ((17, 46), (32, 50), (47, 46)), JADE.light, 1.6)


SPOTS = (((20, 33), (25, 30), (29, 34), (24, 38)), ((37, 21), (42, 20), (43, 25), (39, 26)),
         ((43, 38), (48, 35), (50, 41), (45, 44)), ((24, 46), (29, 44), (32, 48), (27, 51)))


def ore(c, tones, vein=None):
    """A lump with flat faces, and spots of metal: base, edge, glint."""
    base, dark, light = tones

    def faces(c):
        for colour, *corners in (
                (light, (27, 12), (42, 15), (36, 30), (22, 28)),
                (mix(base, light, 0.5), (14, 24), (27, 12), (22, 28), (16, 42)),
                (dark, (42, 15), (55, 30), (57, 47), (44, 56), (40, 44), (36, 30)),
                (base, (16, 42), (22, 28), (36, 30), (40, 44), (28, 50)),
                (mix(base, dark, 0.6), (8, 44), (16, 42), (28, 50), (40, 44), (44, 56), (20, 56))):
            c.area(polygon(*corners), colour)
        for spot in SPOTS if vein else ():
            c.area(polygon(*spot), vein[0])
            c.line(polygon(*spot), vein[1])
            dot(c, spot[0][0] + 2.4, spot[0][1] - 0.4, 1.2, vein[2])

    thing(c, polygon((8, 44), (14, 24), (27, 12), (42, 15), (55, 30), (57, 47), (44, 56), (20, 56)), base,
          details=faces)


@icon("iron ore")
def iron_ore(c):
    ore(c, IRON, ("#B4673E", "#70381F", "#E2A27A"))


@icon("gold ore")
def gold_ore(c):
    ore(c, STONE, ("#F0C24C", "#A06F26", "#FFF2B8"))


@icon("coal")
def coal(c):
    ore(c, ("#3E3C46", "#25232B", "#6E6C7C"))


@icon("crystals")
def crystals(c):
    for x, foot, height, half, lean in ((20, 56, 30, 8, -18), (45, 56, 28, 8, 20), (32, 58, 46, 10, 2)):
        top = foot - height

        def edges(c):
            stroke(c, ((x + half * 0.1, foot), (x + half * 0.1, top + 9)), JADE.dark, 1)
            stroke(c, ((x - half, top + 8), (x + half * 0.1, top + 10), (x + half, top + 8)), "#D8F5E4", 1.2)

        with leaning(c, lean, x, foot):
            thing(c, polygon((x - half, foot), (x - half, top + 8), (x, top), (x + half, top + 8), (x + half, foot)),
                  JADE, (half * 0.9, 0), details=edges)
    thing(c, blob((8, 54), (20, 50), (32, 53), (46, 50), (57, 54), (52, 60), (14, 60)), STONE, (3, 1))


@icon("ginseng")
def ginseng(c):
    root = "#DDB276", "#A87A42", "#F6DDB0"
    for arm in (((30, 36, 4), (22, 48, 2.6), (16, 58, 1)), ((34, 36, 4), (42, 48, 2.6), (50, 56, 1)),
                ((32, 38, 4), (31, 52, 2.4), (34, 62, 0.8)), ((28, 30, 3), (17, 34, 2), (10, 41, 0.8)),
                ((37, 30, 3), (47, 33, 2), (55, 39, 0.8))):
        thing(c, limb(*arm), root, (1.2, 1))
    thing(c, limb((32, 22, 5.5), (32, 30, 8), (32, 40, 6)), root, (2.6, 1.4), details=lambda c: [
        stroke(c, ((25, y), (31, y + 1.5)), root[1], 1.2) for y in (26, 31, 36)])
    for degrees in (-150, -120, -90, -60, -30):
        turn = math.radians(degrees)
        thing(c, ellipse(32 + 13 * math.cos(turn), 20 + 13 * math.sin(turn), 7, 3.6, turn), GREEN, (1.2, 1.4))
    for x, y in ((29, 7), (35, 7), (32, 4)):
        thing(c, ellipse(x, y, 2.6), RED, (0.8, 0.8))


@icon("mushroom")
def mushroom(c):
    def rings(c):
        stroke(c, ((14, 24), (22, 16), (34, 14), (46, 19), (51, 26)), "#F3B07A", 1.8)
        stroke(c, ((20, 27), (27, 21), (36, 20), (44, 25)), "#F3B07A", 1.4)

    thing(c, limb((34, 60, 4), (31, 46, 3.6), (33, 32, 4)), WOOD, (1.6, 0))
    thing(c, limb((33, 48, 3), (42, 42, 2.4), (48, 36, 2.4)), WOOD, (1, 0))
    thing(c, blob((8, 28), (14, 14), (32, 8), (50, 14), (56, 28), (44, 33), (20, 33)), RED, (5, 2.4), details=rings)
    thing(c, blob((8, 28), (20, 32), (44, 32), (56, 28), (54, 33), (32, 37), (10, 33)), CREAM, (3, 0))
    thing(c, blob((40, 37), (44, 31), (52, 31), (57, 37), (48, 40)), RED, (2, 1.2))


@icon("tea")
def tea(c):
    def blade(x, y, lean, length, wide, tones):
        outline = bezier((x, y), (x - wide, y - length * 0.3, x - wide * 0.8, y - length * 0.75, x, y - length),
                         (x + wide * 0.8, y - length * 0.75, x + wide, y - length * 0.3, x, y))

        def veins(c):
            stroke(c, ((x, y), (x, y - length)), tones[1], 1.2)
            for up in range(4, length, 6):
                stroke(c, ((x, y - up), (x - wide, y - up - 6)), tones[1], 0.9)

        with leaning(c, lean, x, y):
            thing(c, outline, tones, (wide * 0.5, 0), details=veins)

    for colour, width in (("#241814", 5), (GREEN.base, 2.6)):
        stroke(c, ((32, 62), (31, 46), (32, 30)), colour, width)
    for place in ((31, 48, -62, 28, 9), (32, 48, 62, 28, 9), (32, 38, -28, 32, 9), (32, 38, 30, 32, 9)):
        blade(*place, GREEN)
    blade(32, 34, 0, 30, 7, ("#9CC96A", "#6B9645", "#D4EEA6"))


@icon("lotus")
def lotus(c):
    thing(c, ellipse(32, 50, 27, 7.5), GREEN, (3, 2))
    paler, palest = ("#F0B3BC", "#C77884", "#FDE4E4"), ("#F8CDD1", "#D68E98", "#FFF2F0")
    for lean, length, wide, tones in ((-72, 28, 9, PINK), (72, 28, 9, PINK), (-46, 33, 10, PINK), (46, 33, 10, PINK),
                                      (-22, 37, 10, paler), (22, 37, 10, paler), (0, 38, 10.5, palest)):
        with leaning(c, lean, 32, 48):
            top = 48 - length
            thing(c, bezier((32, 48), (32 - wide, 48 - length * 0.35, 32 - wide * 0.7, 48 - length * 0.8, 32, top),
                            (32 + wide * 0.7, 48 - length * 0.8, 32 + wide, 48 - length * 0.35, 32, 48)), tones,
                  (wide * 0.45, 0))
