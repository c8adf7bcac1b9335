"""Skill icons fill the whole square: a dark background with rays, a disc, and a symbol within radius 26."""
import math

from icons.parts import GOLD, ICONS, PINK, RED, STEEL, WOOD, cord, dot, glint, icon, leaning, stroke, thing
from outlines import bezier, blob, ellipse, polygon, rectangle, rounded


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


@icon("thunder")
def thunder(c):
    ground(c, "#7A62A8", "#3E2C66")
    thing(c, polygon((38, 3), (14, 36), (28, 36), (20, 61), (50, 25), (36, 25), (46, 3)),
          ("#FBD45E", "#D9922E", "#FFF6CC"), (4, 0.6))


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
    for x, y, scale in ((18, 12, 0.8), (46, 12, 0.8), (32, 6, 1.0)):
        with c.moved(x, y, scale):
            thing(c, polygon((-3.4, 4), (3.4, 4), (3.4, 38), (0, 46), (-3.4, 38)), STEEL, (2.6, 0))
            thing(c, rounded(-8, 1, 16, 4.4, 2), GOLD, (2, 1))
            thing(c, rounded(-2, -8, 4, 9, 1.4), WOOD, (1, 0))


def showing(item, disc, dark):
    """A skill whose symbol is an item's icon."""

    def draw(c):
        ground(c, disc, dark)
        with c.moved(6, 6, 52 / 64):
            ICONS[item](c)

    return draw


for name, *look in (("aimed shot", "bow", "#6E9A4A", "#34562A"), ("arrow rain", "arrows", "#B08A3E", "#604418"),
                    ("wild call", "fox", "#4E8A6A", "#24483A"), ("snare", "fang", "#8A6A4A", "#46301E"),
                    ("spirit seal", "charm", "#7A62A8", "#34244E"), ("crane dance", "crane", "#5A9AB4", "#244E66"),
                    ("lotus heart", "lotus", "#4E9A94", "#1F4E4C"), ("fan gust", "fan", "#A8628A", "#542440")):
    icon(name)(showing(*look))
