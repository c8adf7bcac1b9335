"""Icons of the HUD's function keys that no item has."""
import math

from icons.parts import (BLUE, CREAM, DARK, GOLD, GREEN, ICONS, INK, JADE, LEATHER, ORANGE, RED, STEEL, WOOD, cord, dot,
                         glint, icon, leaning, stroke, thing)
from icons.skills import ground
from outlines import bezier, blob, ellipse, polygon, rectangle, rounded

SKIN = "#F0C79C", "#CF9A70", "#FBE0BE"
TILES = "#A9603F", "#7A3F2B", "#CF8A5E"


def head(c, x, y, radius):
    thing(c, ellipse(x, y - radius * 1.1, radius * 0.42), DARK, (1, 1))
    thing(c, ellipse(x, y, radius), SKIN, (1.6, 1.2), details=lambda c: [
        c.area(ellipse(x, y - radius * 0.85, radius * 1.2, radius * 0.62), DARK.dark),
        c.area(rectangle(x - radius, y - radius * 0.42, 2 * radius, radius * 0.24), RED.base)])
    for side in (-1, 1):
        dot(c, x + side * radius * 0.38, y + radius * 0.2, radius * 0.13, INK)


def bust(c, x, y, scale, coat):
    with c.moved(x, y, scale):
        thing(c, bezier((-21, 27), (-21, 10, -12, 5, 0, 5), (12, 5, 21, 10, 21, 27)), coat, details=lambda c: [
            stroke(c, ((-7, 6), (3, 20)), CREAM.base, 3), stroke(c, ((7, 6), (-5, 27)), CREAM.base, 3)])
        head(c, 0, -7, 13)


def arrow(c, x, y, degrees, tones):
    with c.moved(x, y, turn=math.radians(degrees)):
        thing(c, polygon((0, -12), (11, 1), (4.5, 1), (4.5, 11), (-4.5, 11), (-4.5, 1), (-11, 1)), tones, (2, 1))


def circling_arrows(c, tones, radius=23):
    for degrees in (0, 180):
        with leaning(c, degrees):
            cord(c, [(32 + radius * math.cos(t), 32 + radius * math.sin(t)) for t in (3.5, 4, 4.5, 5, 5.5)], tones.base,
                 4.6, 1.7)
            with c.moved(32 + radius * math.cos(5.55), 32 + radius * math.sin(5.55), turn=5.6):
                thing(c, polygon((-7.5, -1), (7.5, -1), (0, 10)), tones, (1.6, 1))


def small(c, name, x, y, scale):
    with c.moved(x - 32 * scale, y - 32 * scale, scale):
        ICONS[name](c)


def sight(c):
    for degrees in range(0, 360, 90):
        with leaning(c, degrees):
            cord(c, ((32, 1), (32, 11)), GOLD.light, 3.4, 1.5)


@icon("attack")
def attack(c):
    ground(c, "#A8492F", "#66241A")
    with c.moved(4.5, 4.5, 0.86, lines=0.7):
        ICONS["sword"](c)


@icon("hero")
def hero(c):
    bust(c, 32, 31, 1.1, BLUE)


@icon("friends")
def friends(c):
    bust(c, 43, 30, 0.85, RED)
    bust(c, 22, 35, 0.9, JADE)


@icon("bag")
def bag(c):
    thing(c, polygon((24, 22), (17, 7), (27, 10), (32, 5), (38, 10), (47, 7), (40, 22)), ORANGE, (2, 1))
    thing(c, blob((32, 19), (48, 27), (55, 46), (44, 58), (20, 58), (9, 46), (16, 27)), ORANGE, (4, 3))
    cord(c, ((22, 21), (32, 23), (42, 21)), RED.base, 3.4, 1.5)
    thing(c, ellipse(32, 42, 8.5), GOLD, (1.5, 1.5), 1.3)
    c.area(rectangle(29.5, 39.5, 5, 5), INK)


@icon("cog")
def cog(c):
    teeth = [(32 + radius * math.cos(i * math.pi / 4 + turn), 32 + radius * math.sin(i * math.pi / 4 + turn))
             for i in range(8) for turn, radius in ((-0.26, 19), (-0.15, 26), (0.15, 26), (0.26, 19))]
    thing(c, polygon(*teeth), STEEL)
    thing(c, ellipse(32, 32, 10), GOLD, (1.5, 1.5), 1.4)
    dot(c, 32, 32, 4.6, INK)


@icon("house")
def house(c):
    thing(c, rectangle(14, 30, 36, 24), CREAM)
    thing(c, rounded(25, 38, 14, 16, 1), RED, (2, 0), 1.3)
    thing(c, bezier((19, 12), (45, 12), (48, 24, 54, 27, 61, 24), (57, 34), (7, 34), (3, 24), (10, 27, 16, 24, 19, 12)),
          TILES, details=lambda c: [stroke(c, ((32 + x, 12), (32 + x * 1.9, 34)), TILES[1], 1.5) for x in range(-10, 11, 5)])
    cord(c, ((14, 7), (19, 12), (45, 12), (50, 7)), CREAM.base, 2.6, 1.4)


@icon("banner")
def banner(c):
    thing(c, polygon((17, 9), (57, 12), (47, 25), (57, 39), (17, 42)), RED)
    thing(c, ellipse(33, 25.5, 7), GOLD, (1.5, 1.5), 1.2)
    thing(c, rounded(12, 7, 5.5, 53, 2), WOOD, (1.6, 0))
    thing(c, ellipse(14.7, 6.5, 4), GOLD, (1, 1))


@icon("cup")
def cup(c):
    for side in (-1, 1):
        cord(c, [(32 + side * x, y) for x, y in ((14, 14), (24, 15), (22, 27), (11, 32))], GOLD.base, 3.2, 1.6)
    thing(c, rectangle(28.5, 36, 7, 13), GOLD, (2, 0))
    thing(c, bezier((15, 8), (49, 8), (49, 30, 42, 39, 32, 39), (22, 39, 15, 30, 15, 8)), GOLD, (4, 2))
    thing(c, rounded(18, 48, 28, 9, 2), RED, (2, 2))
    glint(c, 27, 20, 7)


@icon("gift")
def gift(c):
    for side in (-1, 1):
        thing(c, ellipse(32 + side * 10, 13, 10, 5.5, -side * 0.5), GOLD, (1.5, 1.5))
    for box in ((12, 30, 40, 27), (8, 20, 48, 12)):
        thing(c, rounded(*box, 2), RED, details=lambda c: c.area(rectangle(27.5, 0, 9, 64), GOLD.base))


@icon("stall")
def stall(c):
    for x in (12, 48):
        thing(c, rectangle(x, 22, 4, 24), WOOD, (1, 0))
    small(c, "coin", 32, 39, 0.4)
    thing(c, rounded(8, 45, 48, 12, 1.5), WOOD)
    thing(c, polygon((13, 7), (51, 7), (60, 22), (58, 27), (6, 27), (4, 22)), CREAM, details=lambda c: [
        c.area(polygon((13 + 7.6 * i, 6), (20.6 + 7.6 * i, 6), (14 + 12 * i, 28), (2 + 12 * i, 28)), RED.base)
        for i in (0, 2, 4)])


@icon("compass")
def compass(c):
    thing(c, ellipse(32, 32, 25), GOLD)
    thing(c, ellipse(32, 32, 19), CREAM, (-2, -2), 1.1)
    with leaning(c, 40):
        thing(c, polygon((32, 12), (39, 32), (25, 32)), RED, (3, 0), 1.2)
        thing(c, polygon((32, 52), (39, 32), (25, 32)), BLUE, (3, 0), 1.2)
    dot(c, 32, 32, 3, GOLD.light)


@icon("list")
def checklist(c):
    thing(c, rounded(12, 6, 40, 52, 3), CREAM)
    for y in (19, 32, 45):
        stroke(c, ((30, y), (45, y)), LEATHER.dark, 3)
        c.line(polygon((17, y), (20, y + 3.5), (25, y - 4), closed=False), GREEN.dark, 3)


@icon("saddle")
def saddle(c):
    small(c, "horse", 30, 32, 0.95)


@icon("mount")
def mount(c):
    small(c, "horse", 28, 30, 0.88)
    arrow(c, 49, 40, 0, GREEN)


@icon("dismount")
def dismount(c):
    small(c, "horse", 28, 30, 0.88)
    arrow(c, 49, 40, 180, RED)


@icon("sit")
def sit(c):
    thing(c, blob((32, 23), (44, 28), (52, 45), (32, 49), (12, 45), (20, 28)), BLUE)
    thing(c, rounded(7, 44, 50, 12, 6), CREAM, (2, 2))
    thing(c, ellipse(32, 43, 6, 3.6), SKIN, (1, 1), 1.2)
    head(c, 32, 18, 9.5)


@icon("stand")
def stand(c):
    for x in (19, 27):
        thing(c, rounded(x, 42, 7, 16, 2), CREAM, (1.6, 0))
    thing(c, polygon((18, 24), (35, 24), (40, 46), (13, 46)), BLUE,
          details=lambda c: c.area(rectangle(0, 35, 64, 4), RED.base))
    head(c, 26.5, 17, 9)
    arrow(c, 50, 32, 0, GREEN)


@icon("auto fight")
def auto_fight(c):
    small(c, "daggers", 32, 32, 0.66)
    circling_arrows(c, GOLD, 25)


@icon("outfit")
def outfit(c):
    small(c, "armour", 32, 33, 0.64)
    circling_arrows(c, JADE, 25)


@icon("talk")
def talk(c):
    bust(c, 25, 36, 0.85, BLUE)
    thing(c, polygon((40, 24), (47, 24), (38, 33)), CREAM, (1, 1))
    thing(c, rounded(34, 5, 28, 20, 8), CREAM, (1.4, 1.2))
    for x in (41, 48, 55):
        dot(c, x, 15, 2, INK)


@icon("aim at monster")
def aim_at_monster(c):
    small(c, "buffalo", 32, 32, 0.8)
    sight(c)


@icon("aim at player")
def aim_at_player(c):
    bust(c, 32, 32, 0.85, RED)
    sight(c)
