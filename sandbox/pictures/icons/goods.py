"""Gear of the other worn places, materials and gifts."""
import math

from canvas import Tones
from icons.parts import (BLUE, CREAM, GOLD, GREEN, HOLE, ICONS, INK, IRON, JADE, LEATHER, ORANGE, PINK, RED, STEEL, WOOD,
                         cord, dot, glint, hilt, icon, leaning, stroke, thing)
from outlines import bezier, blob, chain, ellipse, leaf, limb, polygon, rectangle, rounded, star

CLOTH = Tones("#A8926C", "#75624A", "#D2C09A")
PURPLE = Tones("#8A58B8", "#5A3582", "#C39CE6")
WHITE = Tones("#EEF0EA", "#B4BCC2", "#FFFFFF")


def coat(c, tones, collar, sash, details=None):
    thing(c, polygon((18, 11), (26, 8), (32, 14), (38, 8), (46, 11), (60, 28), (52, 35), (45, 27), (49, 58), (15, 58),
                     (19, 27), (12, 35), (4, 28)), tones, (4, 1.6), details=details)
    thing(c, polygon((26, 8), (32, 15), (38, 8), (42, 10), (27, 36), (23, 34), (29, 21), (22, 10)), collar, (1.5, 1), 1.3)
    thing(c, rounded(17.5, 35, 29, 5.5, 1.5), sash, (2, 1))


@icon("robe")
def robe(c):
    coat(c, CLOTH, CREAM, LEATHER)


@icon("festive robe")
def festive_robe(c):
    coat(c, RED, GOLD, GOLD, lambda c: [dot(c, x, y, 2.2, GOLD.light) for x, y in ((24, 49), (32, 52), (40, 48), (41, 23))])


@icon("dragon armour")
def dragon_armour(c):
    def scales(c):
        for y in (22, 28, 44, 50):
            for x in range(12, 52, 7):
                stroke(c, ((x, y), (x + 3.5, y + 4), (x + 7, y)), JADE.dark, 1.4)

    coat(c, JADE, GOLD, GOLD, scales)
    for side in (-1, 1):
        thing(c, ellipse(32 + side * 18, 16, 9, 6, side * 0.7), GOLD, (2, 1.5))


@icon("dragon sword")
def dragon_sword(c):
    with leaning(c, 42, 34, 33, 1.22):
        thing(c, polygon((27.5, 40), (27, 12), (32, 2), (37, 12), (36.5, 40)), Tones("#A8E6D2", "#4FA48A", "#F0FFF8"),
              (3.5, 0), details=lambda c: stroke(c, ((32, 8), (30.5, 16), (33.5, 24), (30.5, 32), (32, 39)), JADE.dark, 1.2))
        hilt(c, 32, 43, 11, RED)
        thing(c, polygon((19, 34), (27, 38), (37, 38), (45, 34), (41, 44), (23, 44)), GOLD, (2, 1))
        dot(c, 32, 41, 2, RED.base)
    glint(c, 46, 13, 6)


@icon("helmet")
def helmet(c):
    thing(c, blob((32, 14), (28, 5), (38, 3), (50, 9), (40, 10)), RED, (2, 1))
    thing(c, polygon((12, 34), (52, 34), (57, 55), (43, 57), (41, 42), (23, 42), (21, 57), (7, 55)), JADE)
    thing(c, bezier((11, 37), (11, 6, 53, 6, 53, 37)), JADE, (4, 2))
    thing(c, rounded(9, 33, 46, 7, 2), GOLD, (3, 1))
    thing(c, polygon((32, 20), (38, 33), (32, 45), (26, 33)), GOLD, (2, 1))
    dot(c, 32, 33, 2.4, RED.base)


@icon("round shield")
def round_shield(c):
    thing(c, ellipse(32, 32, 26), Tones("#C9A262", "#93703C", "#EBD096"),
          details=lambda c: [c.line(ellipse(32, 32, radius), WOOD.base, 1.4) for radius in (12, 17, 22)])
    thing(c, ellipse(32, 32, 7), RED, (2, 2))


@icon("shield")
def shield(c):
    outline = bezier((9, 10), (22, 11, 28, 8, 32, 4), (36, 8, 42, 11, 55, 10), (57, 38, 46, 52, 32, 60), (18, 52, 7, 38, 9, 10))
    thing(c, outline, GOLD)
    with leaning(c, 0, 32, 31, 0.76):
        thing(c, outline, JADE, (4, 2), 1.2)
    thing(c, star(32, 29, 11, 5, 4), GOLD, (1.5, 1), 1.2)


@icon("arrows")
def arrows(c):
    with leaning(c, 35):
        for x, top in ((26, 4), (32, 0), (38, 5)):
            cord(c, ((x, top + 6), (x, 30)), CREAM.base, 1.6, 1.2)
            thing(c, polygon((x - 3, top), (x, top + 3), (x + 3, top), (x + 3, top + 10), (x, top + 13), (x - 3, top + 10)),
                  RED, (1, 1), 1.2)
        thing(c, rounded(22, 25, 20, 36, 4), LEATHER)
        for y in (25, 51):
            thing(c, rounded(21, y, 22, 4.5, 1.5), GOLD, (2, 1), 1.2)


@icon("medal")
def medal(c):
    thing(c, polygon((17, 4), (47, 4), (39, 28), (25, 28)), RED, details=lambda c: c.area(rectangle(29, 0, 6, 30), GOLD.base))
    thing(c, star(32, 41, 20, 14, 8), GOLD)
    thing(c, ellipse(32, 41, 7), RED, (2, 2), 1.3)


@icon("wings")
def wings(c):
    for side in (-1, 1):
        for tip_x, tip_y in ((18, 50), (25, 39), (28, 25), (27, 10)):
            thing(c, limb((32 + side * 4, 42, 2.5), (32 + side * tip_x * 0.55, (38 + tip_y) / 2, 5.5),
                          (32 + side * tip_x, tip_y, 1.5)), WHITE, (1.5, 1.5), 1.4)
    thing(c, ellipse(32, 43, 5), GOLD, (1.5, 1.5))


@icon("horseshoe")
def horseshoe(c):
    points = ((21, 54), (13, 32), (20, 14), (32, 10), (44, 14), (51, 32), (43, 54))
    thing(c, limb(*((x, y, 5) for x, y in points)), IRON, (2, 2))
    for x, y in ((17, 44), (13.5, 30), (21, 15), (43, 15), (50.5, 30), (47, 44)):
        dot(c, x, y, 1.5, INK)


@icon("reins")
def reins(c):
    cord(c, ((17, 45), (10, 22), (28, 8), (50, 14), (53, 30), (47, 45)), LEATHER.base, 4.5)
    cord(c, ((12, 25), (32, 30), (53, 25)), RED.base, 3.5)
    cord(c, ((20, 50), (44, 50)), STEEL.base, 3)
    for x in (17, 47):
        c.line(ellipse(x, 50, 6), INK, 6.4)
        c.line(ellipse(x, 50, 6), GOLD.base, 3)


@icon("saddle seat")
def saddle_seat(c):
    thing(c, rounded(12, 26, 40, 28, 6), RED, details=lambda c: c.line(rounded(16, 28, 32, 22, 4), GOLD.base, 1.6))
    thing(c, blob((7, 14), (17, 20), (32, 24), (46, 19), (55, 10), (57, 26), (44, 37), (20, 37), (7, 28)), LEATHER)
    cord(c, ((32, 36), (32, 52)), LEATHER.dark, 3)
    thing(c, ellipse(32, 55, 5, 3.5), GOLD, (1, 1))


@icon("horse armour")
def horse_armour(c):
    thing(c, polygon((17, 4), (26, 13), (38, 13), (47, 4), (50, 26), (41, 58), (23, 58), (14, 26)), ORANGE, (4, 1.5))
    for side in (-1, 1):
        thing(c, ellipse(32 + side * 10, 28, 4, 5), HOLE, (1, 1), 1)
    thing(c, polygon((32, 15), (36, 34), (32, 54), (28, 34)), GOLD, (1.5, 1), 1.2)


@icon("stirrup")
def stirrup(c):
    thing(c, rounded(27, 3, 10, 18, 2), LEATHER, (2, 1))
    cord(c, ((14, 52), (16, 30), (32, 19), (48, 30), (50, 52)), STEEL.base, 5)
    thing(c, rounded(9, 49, 46, 8, 3), STEEL, (2, 2))


def tablet(c, tones, sign):
    thing(c, rounded(12, 5, 40, 54, 6), tones, details=lambda c: c.line(rounded(16, 9, 32, 46, 4), GOLD.light, 1.3))
    with leaning(c, 0, scale=0.52):
        ICONS[sign](c)


@icon("horse card")
def horse_card(c):
    tablet(c, BLUE, "horse")


@icon("token")
def token(c):
    tablet(c, PURPLE, "coin")


@icon("amulet")
def amulet(c):
    cord(c, ((26, 18), (24, 7), (32, 4), (40, 7), (38, 18)), GOLD.base, 2, 1.4)
    thing(c, polygon((23, 15), (41, 15), (49, 26), (49, 59), (15, 59), (15, 26)), RED)
    thing(c, star(32, 39, 13, 8, 8), GOLD, (1.5, 1.5), 1.2)
    dot(c, 32, 39, 4, JADE.base)


def sack(c, tones, string):
    thing(c, polygon((24, 22), (17, 7), (27, 10), (32, 5), (38, 10), (47, 7), (40, 22)), tones, (2, 1))
    thing(c, blob((32, 19), (48, 27), (55, 46), (44, 58), (20, 58), (9, 46), (16, 27)), tones, (4, 3))
    cord(c, ((22, 21), (32, 23), (42, 21)), string.base, 3.4, 1.5)


@icon("cloth bag")
def cloth_bag(c):
    sack(c, CLOTH, LEATHER)
    thing(c, polygon((31, 37), (43, 35), (45, 47), (33, 49)), BLUE[:2], (1, 1), 1.1)


@icon("brocade bag")
def brocade_bag(c):
    sack(c, PURPLE, GOLD)
    thing(c, star(32, 42, 10, 5.5, 6), GOLD, (1, 1), 1.1)


def casket(c, tones, fittings):
    thing(c, rounded(8, 29, 48, 27, 3), tones)
    thing(c, polygon((6, 30), (13, 12), (51, 12), (58, 30)), tones)
    thing(c, rounded(5, 27, 54, 5, 1.5), fittings, (2, 1), 1.3)
    thing(c, polygon((32, 23), (41, 33), (32, 44), (23, 33)), fittings, (1.5, 1), 1.3)
    dot(c, 32, 33, 2.6, INK)
    glint(c, 18, 18, 4.5)


@icon("jade box")
def jade_box(c):
    casket(c, JADE, GOLD)


@icon("red chest")
def red_chest(c):
    casket(c, RED, GOLD)


@icon("gold chest")
def gold_chest(c):
    casket(c, GOLD, RED)


@icon("log")
def log(c):
    for x, y in ((-4, -9), (4, 7)):
        thing(c, chain((17 + x, 44 + y, 9), (47 + x, 26 + y, 8.5)), WOOD, (1, 3))
        thing(c, ellipse(17 + x, 44 + y, 8.5), CREAM, (1, 1), 1.3)
        c.line(ellipse(17 + x, 44 + y, 4), CREAM.dark, 1.4)


@icon("silk")
def silk(c):
    with leaning(c, 25):
        thing(c, rounded(19, 12, 26, 40, 5), PINK,
              details=lambda c: [stroke(c, ((19, y), (45, y + 3)), PINK.dark, 1.2) for y in range(17, 48, 5)])
        for y in (7, 50):
            thing(c, rounded(14, y, 36, 7, 3), WOOD, (2, 1))


@icon("hide")
def hide(c):
    half = ((6, 6), (11, 13), (24, 11), (22, 22), (16, 28), (17, 38), (25, 46), (22, 55), (10, 51))
    thing(c, polygon(*((32 + x, y) for x, y in half), (32, 60), *((32 - x, y) for x, y in reversed(half))), LEATHER,
          details=lambda c: c.area(ellipse(32, 32, 7, 15), LEATHER.light))


@icon("fang")
def fang(c):
    thing(c, bezier((10, 46), (30, 46, 46, 32, 50, 5), (62, 36, 42, 60, 14, 59)), CREAM)
    thing(c, ellipse(12, 52.5, 4.5, 7.5, -0.3), LEATHER, (1, 1))


@icon("meat")
def meat(c):
    thing(c, chain((30, 34, 3.5), (51, 13, 3.5)), CREAM, (1, 1))
    for x, y in ((50, 9), (55, 14)):
        thing(c, ellipse(x, y, 4), CREAM, (1, 1))
    thing(c, blob((37, 20), (44, 28), (38, 49), (21, 58), (7, 44), (15, 26)), RED, (4, 3))
    stroke(c, ((16, 42), (21, 33), (29, 29)), PINK.light, 2)


@icon("soup")
def soup(c):
    for x in (23, 33, 43):
        stroke(c, ((x, 21), (x - 3, 16), (x + 2, 11), (x - 1, 5)), CREAM.light, 2.2, 0.8)
    thing(c, rounded(23, 52, 18, 6, 2), BLUE, (1, 1))
    thing(c, bezier((6, 32), (8, 62, 56, 62, 58, 32)), WHITE, details=lambda c: stroke(c, ((8, 41), (32, 47), (56, 41)), BLUE.base, 3))
    thing(c, ellipse(32, 32, 26, 8), ORANGE, (2, 1))
    for x, y, colour in ((22, 31, WOOD.dark), (33, 34, GREEN.base), (42, 30, WOOD.dark)):
        c.area(ellipse(x, y, 4, 2.2), colour)


@icon("dragonfly")
def dragonfly(c):
    with leaning(c, 40):
        for side in (-1, 1):
            for y, turn in ((19, -0.25), (29, 0.15)):
                thing(c, ellipse(32 + side * 15, y, 14, 4.5, side * turn), CREAM, (1, 1), 1.4)
        thing(c, chain((32, 16, 4), (32, 62, 1.6)), GREEN, (1.5, 0))
        thing(c, ellipse(32, 11, 5), RED, (1.5, 1.5))


@icon("land map")
def land_map(c):
    thing(c, polygon((6, 14), (23, 9), (41, 14), (58, 9), (58, 50), (41, 55), (23, 50), (6, 55)), CREAM,
          details=lambda c: c.area(polygon((23, 9), (41, 14), (41, 55), (23, 50)), CREAM.dark, 0.5))
    stroke(c, ((8, 42), (20, 36), (34, 44), (56, 38)), BLUE.base, 3)
    c.area(polygon((12, 29), (19, 18), (26, 29)), GREEN.base)
    for side in (-1, 1):
        stroke(c, ((43, 24 - 4 * side), (51, 24 + 4 * side)), RED.base, 2.6)


@icon("fireworks")
def fireworks(c):
    with leaning(c, 40):
        cord(c, ((32, 40), (32, 65)), CREAM.base, 2, 1.3)
        thing(c, rounded(24, 15, 16, 30, 2), RED, details=lambda c: [c.area(rectangle(20, y, 24, 4), GOLD.base) for y in (22, 34)])
        thing(c, polygon((21, 16), (32, -1), (43, 16)), GOLD, (2.5, 1))
    for x, y, size in ((13, 15, 7), (52, 48, 6)):
        c.area(star(x, y, size, size * 0.3, 4), GOLD.light)


def blossom(c, x, y, radius):
    thing(c, ellipse(x, y, radius), RED, (2, 2), 1.4)
    stroke(c, [(x + radius * turn / 12 * math.cos(turn), y + radius * turn / 12 * math.sin(turn)) for turn in range(1, 10)],
           RED.dark, 1.4)


@icon("rose")
def rose(c):
    cord(c, ((38, 26), (28, 42), (17, 58)), GREEN.base, 2.6, 1.5)
    for angle in (0.1, 3.9):
        thing(c, leaf(27, 44, 19, angle), GREEN, (1, 1), 1.3)
    blossom(c, 40, 20, 14)


@icon("bouquet")
def bouquet(c):
    thing(c, polygon((7, 26), (57, 26), (36, 60), (28, 60)), CREAM)
    for x, y in ((32, 13), (18, 20), (46, 20), (26, 28), (39, 28)):
        blossom(c, x, y, 8.5)
    thing(c, rounded(23, 47, 18, 5, 2), PINK, (1, 1), 1.3)


@icon("gold ingot")
def gold_ingot(c):
    with c.tinted("#FFD060"):
        ICONS["silver"](c)


def rune_stone(c, tones, rays):
    thing(c, blob((30, 6), (50, 14), (56, 38), (42, 57), (17, 54), (8, 28)), tones, (4, 3))
    thing(c, star(31, 31, 15, 6.5, rays), GOLD, (1.5, 1), 1.2)


for stone_name, stone_tones, stone_rays in (("blue star stone", BLUE, 5), ("green star stone", JADE, 5),
                                            ("purple star stone", PURPLE, 5), ("red star stone", RED, 5),
                                            ("lock stone", IRON, 4), ("fixing stone", ORANGE, 6), ("refining stone", WHITE, 8)):
    icon(stone_name)(lambda c, tones=stone_tones, rays=stone_rays: rune_stone(c, tones, rays))
