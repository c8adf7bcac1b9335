"""Sprite groups of items: icons, the auras of their cells, and the stars and marks of their tooltips."""
import math

from canvas import Tones, mix, shade
from groups import Strip
from icons import ITEMS, draw_icon
from interface import EDGE, GOLD, QUALITIES, lozenge
from outlines import ellipse, polygon, rectangle, rounded, star

GREY, GREEN, BLUE, PURPLE, ORANGE, RED = (Tones(line, mix(line, "#000000", 0.35), light) for line, light, _ in QUALITIES)
YELLOW = Tones("#F0C83C", "#B08A1E", "#FFF2A8")
CYAN = Tones("#3CC0C8", "#22808A", "#A8F4F6")
UNLIT = Tones("#4A443C", "#332E28", "#6A6258")
RISING = GREEN, BLUE, YELLOW, ORANGE, RED, PURPLE, CYAN
ELEMENTS = YELLOW, GREEN, ORANGE, BLUE, RED
CELL, STEPS = (42, 42), 8


def icon(c, name):
    draw_icon(c, name, 0, 0, c.width)


def on_ground(c, name):
    c.area(ellipse(c.width / 2 + 1, c.height - 6, 13, 4), "#1D2A22", 0.3)
    draw_icon(c, name, 2, 0, c.width - 4)


# ---- Tooltips


def rank_star(c, tones):
    """Stands at the foot of its canvas."""
    radius = min(c.width, c.height, 18) / 2 - 0.8
    c.solid(star(c.width / 2, c.height - radius - 1, radius, radius * 0.5, 5), tones, (1.2, 1), ink=EDGE, width=0.7)


def bead(c, tones):
    radius = c.width / 2 - 2
    c.solid(ellipse(c.width / 2, c.height / 2, radius), tones, (1.6, 1.6), ink=EDGE, width=0.9)
    c.area(ellipse(c.width / 2 - radius / 3, c.height / 2 - radius / 3, radius / 4), "#FFFFFF")


def socket(c, gem):
    middle = c.width / 2
    c.solid(ellipse(middle, middle, middle - 2), GOLD, (1, 1), ink=EDGE, width=0.8)
    c.area(ellipse(middle, middle, middle - 4.5), "#17120D")
    if gem:
        draw_icon(c, gem, 2, 2, c.width - 4)


def badge(c, name):
    c.solid(rounded(1, 1, c.width - 2, c.height - 2, 4), Tones("#332820", "#211A14", GOLD.base), (1, 1), ink=EDGE)
    draw_icon(c, name, 3, 3, c.width - 6)


def ornament(c):
    lozenge(c, c.width / 2, c.height / 2 + 1, 3.5, 5.5, edge=0)


def banner(c, tones):
    """Lies behind a title."""
    c.area(rectangle(0, 0, c.width, c.height), shade((0, 0), (c.width, 0), mix(tones.dark, "#000000", 0.62), "#0A0808"))
    for y in (0, c.height - 1):
        c.area(rectangle(0, y, c.width, 1), shade((0, 0), (c.width, 0), tones.light, tones.dark, "#0A0808"))


def still(name, group, canvas, draw, frames, *words):
    return Strip(name, group, canvas, draw, [(frame, *words) for frame in frames])


def coloured(name, group, canvas, draw, frames, colours=RISING, delay=0):
    return Strip(name, group, canvas, draw, [(frame, colours[i % len(colours)]) for i, frame in enumerate(frames)], delay)


def tooltip_strips():
    yield coloured("interfaces", 4, (18, 19), rank_star, (14, 15, 50, 80, 100), (YELLOW, ORANGE, RED, PURPLE, CYAN))
    yield coloured("interfaces", 4, (18, 19), rank_star, range(500, 507), (YELLOW, ORANGE, GREEN, BLUE, PURPLE, RED, CYAN))
    yield still("interfaces", 4, (14, 19), ornament, [71])
    yield coloured("interfaces", 4, (22, 22), bead, range(200, 205), (PURPLE, GREEN, YELLOW, ORANGE, RED))
    yield coloured("interfaces", 4, (18, 18), bead, (596, 598, *range(600, 605)))
    yield Strip("interfaces", 4, (26, 26), socket,
                list(enumerate(("", "sapphire", "amethyst", "emerald", "topaz", "ruby"), 605)))
    yield coloured("interfaces", 150, (24, 24), bead, (390, 391, 392, 393, 500, 501), (GREY, BLUE, YELLOW, GREEN, PURPLE, ORANGE))
    yield still("interfaces", 150, (300, 22), banner, [5051], RED)
    yield Strip("interfaces", 3, (300, 22), banner, [(2501, PURPLE)], delay=500)
    yield still("interfaces1", 1, (14, 19), ornament, [7])
    yield still("interfaces1", 9, (18, 18), bead, [8], RED)
    yield coloured("interfaces1", 10, (18, 18), bead, range(1, 8))
    yield still("interfaces1", 21, (22, 23), rank_star, [3], CYAN)
    # A line counts 28 less of their height.
    yield coloured("interfaces1", 32, (26, 46), rank_star, range(30, 40), [tones for lit in RISING for tones in (lit, UNLIT)])
    yield coloured("interfaces2", 49, (20, 20), bead, (9, 19, 29, 39))
    yield coloured("interfaces2", 375, (18, 19), rank_star, (*range(1, 8), *range(601, 610, 2)))
    yield Strip("interfaces2", 500, (48, 48), badge,
                [(101, "sword"), (102, "sabre"), (110, "spear"), (121, "turtle"), (122, "crane")])
    yield coloured("interfaces3", 111, (300, 22), banner, range(1, 17))
    for group, frames in ((72, [1]), (81, [1, 2]), (82, [3, 4]), (114, [15]), (117, [102])):
        yield coloured("interfaces3", group, (300, 22), banner, frames, (ORANGE, CYAN))
    yield coloured("interfaces3", 101, (32, 33), rank_star, range(1, 14))
    yield coloured("interfaces3", 119, (20, 20), bead, (9, 19, 29, 39))
    yield still("interfaces4", 9, (12, 13), rank_star, [129], ORANGE)


# ---- Auras of cells


def along_edge(c, share):
    """A point on the cell's edge, clockwise from the upper left corner."""
    side, rest = divmod(share % 1 * 4, 1)
    low, high = 3.5, c.width - 3.5
    way = low + rest * (high - low)
    return ((way, low), (high, way), (low + high - way, high), (low, low + high - way))[int(side)]


def running_lights(c, tones, step):
    c.line(rectangle(1.5, 1.5, c.width - 3, c.height - 3), tones.base, 1)
    for start in (0, 0.5):
        c.area(star(*along_edge(c, start + step / STEPS / 2), 4, 1.3, 4), tones.light)


def level_corner(c, tones, step):
    """A material's level, as a colored corner."""
    c.area(polygon((2, 2), (12, 2), (2, 12)), mix(tones.base, tones.light, abs(step - STEPS / 2) / STEPS * 2))


def small_lock(c, tones, step):
    c.line(ellipse(8, c.height - 11, 2.6, 3.2), EDGE, 3.4)
    c.line(ellipse(8, c.height - 11, 2.6, 3.2), tones.light, 1.4)
    c.solid(rectangle(4, c.height - 11, 8, 7), tones, (1 + step % 2, 1), ink=EDGE, width=0.9)


def glow(c, tones, step):
    strength = 0.55 + 0.2 * math.cos(step * 2 * math.pi / STEPS)
    for inset in range(2, 9):
        c.line(rounded(inset, inset, c.width - 2 * inset, c.height - 2 * inset, 3), tones.base, 1, strength * (9 - inset) / 7)


def aura(name, group, draw, frames, colours=RISING, steps=STEPS):
    return Strip(name, group, CELL, draw, [(frame, colours[i % len(colours)], step) for i, frame in enumerate(frames)
                                           for step in range(steps)], delay=120)


def aura_strips():
    yield aura("interfaces", 3, running_lights, (300, 400), (ORANGE, BLUE))
    yield aura("interfaces", 3, small_lock, [501], [YELLOW], steps=2)
    yield aura("interfaces", 256, level_corner, range(29, 34), (GREY, BLUE, YELLOW, GREEN, PURPLE))
    yield aura("interfaces1", 11, running_lights, range(5))
    yield aura("interfaces1", 16, running_lights, (2, 3), (RED, PURPLE))
    yield aura("interfaces1", 49, glow, range(2, 7), ELEMENTS, STEPS + 1)  # the client drops the last picture
    yield aura("interfaces1", 50, running_lights, (0, 4), (YELLOW, RED))
    yield aura("interfaces2", 374, running_lights, (224, 226, 227, 228), (RED, YELLOW, GREEN, PURPLE))
    yield aura("interfaces2", 374, glow, (886, 889, 892, 1660, 1989), (YELLOW, GREEN, PURPLE, ORANGE, RED))
    yield aura("items", 3, glow, [1328], [CYAN])


def strips():
    yield Strip("items", 0, (64, 64), icon, list(enumerate(ITEMS, 1)))
    yield Strip("items", 6, (36, 36), on_ground, list(enumerate(ITEMS, 1)))
    yield from tooltip_strips()
    yield from aura_strips()
