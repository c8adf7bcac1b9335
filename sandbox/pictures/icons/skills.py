"""Skill icons fill the whole square: a dark background with rays, a disc, and a symbol within radius 26."""
import math

from canvas import mix
from icons.parts import (BLUE, CREAM, GOLD, ICONS, INK, IRON, ORANGE, PINK, RED, STEEL, STONE, WOOD, cord, dot, glint,
                         icon, leaning, stroke, thing)
from outlines import bezier, blob, ellipse, polygon, rectangle, rounded, star


def ground(c, disc, dark):
    c.area(rectangle(0, 0, 64, 64), dark)
    for i in range(16):
        turns = i * math.pi / 8, i * math.pi / 8 + 0.19
        ends = [(32 + 60 * math.cos(turn), 32 + 60 * math.sin(turn)) for turn in turns]
        c.area(polygon((32, 32), *ends), disc, 0.55)
    dot(c, 32, 32, 17, disc)


@icon("wind cut")
def wind_cut(c):
    ground(c, "#4E86A8", "#27506E")
    thing(c, bezier((8, 50), (14, 20, 36, 6, 58, 10), (40, 14, 24, 28, 20, 54)), ("#E8F4F4", "#9CC4D4", "#FFFFFF"),
          (2, 1.4))
    thing(c, bezier((24, 56), (30, 34, 44, 24, 58, 24), (46, 32, 38, 42, 36, 58)), ("#BFE0EA", "#7FB0C6", "#FFFFFF"),
          (1.6, 1))


@icon("fire palm")
def fire_palm(c):
    ground(c, "#B5482F", "#6E2018")
    thing(c, blob((32, 4), (40, 18), (50, 24), (52, 42), (42, 57), (24, 58), (12, 46), (13, 30), (21, 26), (24, 14)),
          ("#EE7A2E", "#B8401E", "#F9AE58"), (3, 2))
    thing(c, blob((33, 22), (38, 32), (44, 38), (40, 52), (28, 54), (20, 44), (25, 34)),
          ("#FBD45E", "#F0A03A", "#FFF4C4"), (2, 1), 1)


@icon("ice arrow")
def ice_arrow(c):
    ground(c, "#5FA3C4", "#2A5C86")
    for degrees in (0, 60, 120):
        with leaning(c, degrees):
            cord(c, ((32, 8), (32, 56)), "#E6F7FB", 3.6, 1.7)
            for y, side in ((16, 1), (48, -1)):
                points = (25, y - 5 * side), (32, y + 2 * side), (39, y - 5 * side)
                cord(c, points, "#E6F7FB", 2.6, 1.4)
    thing(c, ellipse(32, 32, 5), ("#A8DCEE", "#5FA3C4", "#FFFFFF"), (1.4, 1.4))


@icon("spring")
def spring(c):
    ground(c, "#5E9C5A", "#2C5A38")
    for degrees in range(0, 360, 72):
        with leaning(c, degrees):
            thing(c, bezier((32, 30), (20, 22, 22, 8, 32, 7), (42, 8, 44, 22, 32, 30)), PINK, (3, 0))
    thing(c, ellipse(32, 32, 6.4), GOLD, (1.6, 1.6))
    glint(c, 50, 14, 6)
    glint(c, 13, 48, 4.6)


@icon("golden bell")
def golden_bell(c):
    def bands(c):
        for y in (30, 46):
            stroke(c, ((12, y), (52, y)), GOLD.dark, 1.7)
        for x in (24, 32, 40):
            dot(c, x, 38, 2, GOLD.dark)

    ground(c, "#C08A34", "#6E4A1C")
    thing(c, blob((18, 50), (20, 24), (32, 12), (44, 24), (46, 50), (52, 55), (12, 55)), GOLD, (5, 1.4), details=bands)
    thing(c, ellipse(32, 9.5, 4.2), GOLD, (1, 1))
    thing(c, ellipse(32, 58, 4), RED, (1, 1))


@icon("light step")
def light_step(c):
    ground(c, "#6FA79A", "#2C5F5C")
    for y, x, length in ((18, 12, 34), (32, 6, 44), (46, 14, 30)):
        end = x + length
        cord(c, ((x, y), (x + length * 0.6, y), (end, y - 3), (end - 1, y - 10), (end - 8, y - 8)), "#F2F7EC", 4, 1.7)


@icon("thousand swords")
def thousand_swords(c):
    ground(c, "#A8505A", "#5A2230")
    for x, y, scale in ((18, 12, 0.8), (46, 12, 0.8), (32, 11, 1.0)):
        with c.moved(x, y, scale):
            thing(c, polygon((-3.4, 4), (3.4, 4), (3.4, 38), (0, 46), (-3.4, 38)), STEEL, (2.6, 0))
            thing(c, rounded(-8, 1, 16, 4.4, 2), GOLD, (2, 1))
            thing(c, rounded(-2, -8, 4, 9, 1.4), WOOD, (1, 0))


@icon("anvil")
def anvil(c):
    thing(c, polygon((4, 22), (58, 20), (58, 30), (44, 35), (44, 44), (53, 53), (15, 53), (25, 44), (25, 35), (14, 32)),
          IRON)
    glint(c, 40, 13, 8)


@icon("eye")
def eye(c):
    thing(c, bezier((4, 32), (20, 10, 44, 10, 60, 32), (44, 54, 20, 54, 4, 32)), CREAM)
    thing(c, ellipse(32, 32, 12), ORANGE, (2, 2))
    dot(c, 32, 32, 5.5, INK)
    glint(c, 27, 27, 4)


@icon("claws")
def claws(c):
    for x, y in ((-15, -2), (0, 0), (15, 2)):
        with c.moved(x, y):
            thing(c, bezier((42, 6), (42, 26, 36, 44, 22, 58), (28, 40, 32, 22, 42, 6)), CREAM, (1.5, 1))


@icon("spikes")
def spikes(c):
    for x, top in ((15, 24), (49, 20), (32, 6)):
        thing(c, polygon((x - 10, 57), (x - 5, top + 14), (x, top), (x + 6, top + 18), (x + 10, 57)), STONE)


@icon("mountain")
def mountain(c):
    thing(c, polygon((3, 54), (24, 10), (37, 34), (44, 24), (61, 54)), STONE, (5, 1),
          details=lambda c: c.area(polygon((24, 6), (36, 26), (28, 23), (23, 29), (14, 24)), "#F4FAFA"))


@icon("comet")
def comet(c):
    thing(c, polygon((12, 34), (40, 6), (37, 19), (59, 5), (45, 28), (58, 25), (30, 53)), ORANGE)
    thing(c, ellipse(22, 43, 13), ("#FBD45E", "#F0A03A", "#FFF4C4"))


@icon("burst")
def burst(c):
    thing(c, star(32, 32, 30, 15, 9), ORANGE)
    thing(c, star(32, 32, 16, 8, 7), ("#FBD45E", "#F0A03A", "#FFF4C4"), (1, 1), 1)


@icon("drop")
def drop(c):
    thing(c, bezier((32, 5), (40, 22, 50, 30, 50, 41), (50, 63, 14, 63, 14, 41), (14, 30, 24, 22, 32, 5)), BLUE)
    glint(c, 25, 39, 7)


@icon("ghost")
def ghost(c):
    thing(c, blob((32, 6), (48, 14), (51, 36), (56, 56), (42, 50), (33, 58), (24, 50), (9, 56), (14, 34), (17, 14)),
          ("#DDEBE6", "#94B4B0", "#FFFFFF"))
    for x, y, size in ((25, 25, 4), (40, 25, 4), (32, 37, 3)):
        dot(c, x, y, size, INK)


@icon("whirl")
def whirl(c):
    turns = [(32 + (3 + 1.4 * i) * math.cos(0.75 * i), 32 + (3 + 1.4 * i) * math.sin(0.75 * i)) for i in range(18)]
    cord(c, turns, "#E8F4F4", 4.4, 1.7)


@icon("bolt")
def bolt(c):
    thing(c, polygon((38, 3), (14, 36), (28, 36), (20, 61), (50, 25), (36, 25), (46, 3)),
          ("#FBD45E", "#D9922E", "#FFF6CC"), (4, 0.6))


def showing(symbol, disc, dark=None, count=1):
    """A skill whose symbol is another icon, once or three times."""
    places = ((6, 6, 52),) if count == 1 else ((1, 4, 34), (29, 4, 34), (12, 22, 40))

    def draw(c):
        ground(c, disc, dark or mix(disc, "#000000", 0.5))
        for x, y, size in places:
            with c.moved(x, y, size / 64):
                ICONS[symbol](c)

    return draw


for name, *look in (("thunder", "bolt", "#7A62A8", "#3E2C66"),
                    ("aimed shot", "bow", "#6E9A4A", "#34562A"), ("arrow rain", "arrows", "#B08A3E", "#604418"),
                    ("wild call", "fox", "#4E8A6A", "#24483A"), ("snare", "fang", "#8A6A4A", "#46301E"),
                    ("spirit seal", "charm", "#7A62A8", "#34244E"), ("crane dance", "crane", "#5A9AB4", "#244E66"),
                    ("lotus heart", "lotus", "#4E9A94", "#1F4E4C"), ("fan gust", "fan", "#A8628A", "#542440")):
    icon(name)(showing(*look))

FIRE, WATER, LEAF, EARTH, NIGHT, SUN = "#B5482F", "#4E86A8", "#5E9C5A", "#A07A48", "#6A549A", "#C08A34"
# Name: symbol, color of the background, and how often the symbol shows.
COMPOSED = {
    "plain blow": ("sword", EARTH, 1), "plain shot": ("bow", EARTH, 1), "gathering": ("ginseng", LEAF, 1),
    "smithing": ("anvil", FIRE, 1), "cooking": ("soup", SUN, 1), "alchemy": ("gourd", LEAF, 1),
    "toughness": ("armour", SUN, 1), "whirlwind": ("whirl", WATER, 1), "rage": ("sabre", FIRE, 1),
    "sword wave": ("dragon sword", WATER, 1), "calm": ("tea", WATER, 1), "fire rain": ("comet", FIRE, 3),
    "iron wall": ("shield", EARTH, 1), "fire burst": ("burst", FIRE, 1), "frost": ("crystals", WATER, 1),
    "ninefold thunder": ("bolt", NIGHT, 3), "eagle eye": ("eye", LEAF, 1), "piercing arrow": ("spear", FIRE, 1),
    "arrow storm": ("arrows", WATER, 3), "pounce": ("claws", SUN, 1), "poison trap": ("mushroom", NIGHT, 3),
    "gathered spirit": ("whirl", NIGHT, 1), "soul bell": ("amulet", NIGHT, 1), "shadow claw": ("claws", NIGHT, 1),
    "curse": ("ghost", NIGHT, 1), "heavenly host": ("helmet", SUN, 3), "judgement": ("bolt", FIRE, 1),
    "vitality": ("tea", LEAF, 3), "earth rage": ("mountain", FIRE, 1), "sweet dew": ("drop", LEAF, 1),
    "called thunder": ("bolt", WATER, 1), "shooting star": ("comet", NIGHT, 1), "earth spikes": ("spikes", EARTH, 1),
    "mother earth": ("mountain", LEAF, 1), "mercy": ("lotus", SUN, 3), "sharp claws": ("claws", FIRE, 1),
    "quake": ("burst", EARTH, 1), "three swords": ("sword", NIGHT, 3),
    "healing hand": ("drop", SUN, 1), "shared light": ("burst", SUN, 1), "guarded spirit": ("lotus", WATER, 1),
    "fed spirit": ("drop", EARTH, 3), "good wishes": ("lotus", FIRE, 3),
    "lone sword": ("sword", WATER, 1), "rider's cut": ("horse", FIRE, 1), "blood sabre": ("sabre", NIGHT, 1),
    "storm kick": ("boots", WATER, 1), "tempered sword": ("anvil", NIGHT, 1)}
for name, (symbol, colour, count) in COMPOSED.items():
    icon(name)(showing(symbol, colour, count=count))
