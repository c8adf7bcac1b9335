"""Seamless ground tiles, 128 x 128: whatever crosses an edge is drawn on the opposite side too."""
import math
import random

from canvas import Canvas, Tones, mix
from land.plants import BLADE_DARK, BLADE_LIGHT, tuft
from outlines import ellipse, rectangle

TILE = 128
GRASS = Tones("#93A95E", "#8CA257", "#99AF64")
EARTH = Tones("#CFB382", "#C6A976", "#D8BE90")
STONE = Tones("#B9B29E", "#AEA692", "#C4BEAB")
WATER = Tones("#5D9EA2", "#549599", "#67A8AB")
EARTH_EDGE, PEBBLE = "#A98B5C", "#E6D2A8"
JOINT, JOINT_LIGHT, MOSS = "#8A826E", "#D6D1C0", "#98A36E"
PAVING_JOINT, PAVING_LIGHT = "#A49C88", "#C8C2B0"  # low in contrast, so that names can be read over them
WATER_DEEP, RIPPLE = "#3F7D85", "#B9DDD2"


def wrapped(c, x, y, reach, draw):
    """Draws a mark at (x, y), and again wherever it wraps around an edge."""
    for over_x in (-TILE, 0, TILE):
        for over_y in (-TILE, 0, TILE):
            if -reach < x + over_x < TILE + reach and -reach < y + over_y < TILE + reach:
                with c.moved(x + over_x, y + over_y):
                    draw(c)


def spread(dice, count, apart):
    """Random positions with a minimum distance; vertical distances count double."""
    def gap(a, b):
        return min(abs(a - b), TILE - abs(a - b))

    places = []
    for _ in range(4000):
        x, y = dice.uniform(0, TILE), dice.uniform(0, TILE)
        if all(math.hypot(gap(x, at_x), 2 * gap(y, at_y)) > apart for at_x, at_y in places):
            places.append((x, y))
        if len(places) == count:
            break
    return places


def patch(c, width, height, colour, seed, strokes, thick):
    """Short flat brush strokes."""
    dice = random.Random(seed)
    for i in range(strokes):
        y = (i / (strokes - 1) - 0.5) * height
        x = dice.uniform(-0.14, 0.14) * width
        half = width * 0.5 * math.sqrt(max(0.05, 1 - (2 * y / height) ** 2)) * dice.uniform(0.55, 1.0)
        width_here, end = thick * dice.uniform(0.8, 1.25), dice.uniform(-0.6, 0.6)

        def stroke(c):
            c.move_to(x - half, y)
            c.curve_to(x - half * 0.3, y - 1.2, x + half * 0.3, y - 1.2, x + half, y + end)

        c.line(stroke, colour, width_here)


def patches(c, dice, tones, count, apart, sizes, flat, stroke, thick=2.8):
    """Alternating light and dark patches; `sizes` is a range, `stroke` the patch width per brush stroke."""
    for i, (x, y) in enumerate(spread(dice, count, apart)):
        width, seed = dice.uniform(*sizes), dice.random()
        wrapped(c, x, y, 60, lambda c: patch(c, width, width * flat, (tones.dark, tones.light)[i % 2], seed,
                                             max(4, int(width / stroke)), thick))


def tile(tones):
    c = Canvas(TILE, TILE)
    c.wipe(tones.base)
    return c


def grass(variant=0):
    """Variants differ only away from the edges: 2 has flowers, 3 stones."""
    c, dice, own = tile(GRASS), random.Random(11), random.Random(50 + variant)
    patches(c, dice, GRASS, 11, 25, (20, 58), 0.36, 6)
    for x, y in spread(random.Random(5), 26, 21):
        inside = 12 < x < TILE - 12 and 14 < y < TILE - 6
        rolls = own if inside else dice
        if inside:
            x, y = x + own.uniform(-5, 5), y + own.uniform(-4, 4)
        kind, seed = rolls.random(), rolls.random()
        if kind < 0.62:
            wrapped(c, x, y, 9, lambda c: tuft(c, 0, 0, 5.6, random.Random(seed), 4 if seed > 0.5 else 3))
        else:
            wrapped(c, x, y, 6, lambda c: [
                c.stroke_to((right, down), (right + 1.6, down - 1.6), BLADE_DARK if right > 0 else BLADE_LIGHT, 1, 0.8)
                for right, down in ((-3, 0), (1, 1.4), (3.6, -1))])
    if variant == 2:
        for x, y in ((38, 44), (44, 49), (33, 50), (88, 92), (94, 88)):
            c.area(ellipse(x, y + 1, 2.0, 1.2), "#5F7A3C")
            c.area(ellipse(x, y - 0.6, 1.7, 1.5), "#F4E9C6")
            c.area(ellipse(x, y - 0.6, 0.6), "#D9963A")
    if variant == 3:
        for x, y in ((60, 70), (70, 74)):
            c.area(ellipse(x + 1, y + 1.4, 5, 2.4), "#6F8742", 0.8)
            c.solid(ellipse(x, y, 4.4, 2.8), (STONE.base, JOINT, JOINT_LIGHT), (1.2, 0.9), width=0.8, ink="#4A4A3A")
    return c


def earth():
    c, dice = tile(EARTH), random.Random(21)
    patches(c, dice, EARTH, 11, 25, (18, 56), 0.30, 7, 2.6)
    for x, y in spread(dice, 22, 20):
        kind, size = dice.random(), dice.random()

        def pebble(c):
            c.area(ellipse(0.4, 0.5, 2.1 + size, 1.3 + size * 0.4), EARTH_EDGE)
            c.area(ellipse(-0.2, -0.2, 1.6 + size, 0.9 + size * 0.4), PEBBLE)

        def crack(c):
            c.line(lambda c: (c.move_to(-5, 0), c.curve_to(-2, -1.3, 2, -1.3, 5 + size * 3, 0.4)), EARTH_EDGE, 1, 0.55)

        wrapped(c, x, y, 10, pebble if kind < 0.45 else crack)
    return c


def paving():
    """Rows 32 high with three slabs each; odd rows are moved by 20."""
    c, dice = Canvas(TILE, TILE), random.Random(31)
    c.wipe(PAVING_JOINT)
    for row in range(4):
        cuts, moved = ((0, 46, 82, 128) if row < 2 else (0, 36, 86, 128)), -20 if row % 2 else 0
        for left, right in zip(cuts, cuts[1:]):
            tone, mark = dice.random(), dice.random()
            colour = mix(STONE.base, STONE.light if tone > 0.5 else STONE.dark, abs(tone - 0.5) * 2)
            for over in (0, TILE):
                slab(c, left + moved + over + 1, right + moved + over, row * 32 + 1, row * 32 + 32, colour, mark)
    return c


def slab(c, left, right, top, bottom, colour, mark):
    c.area(rectangle(left, top, right - left, bottom - top), colour)
    c.area(rectangle(left, top, right - left, 1), PAVING_LIGHT)
    c.area(rectangle(left + 1, bottom - 1, right - left - 1, 1), STONE.dark)
    if mark < 0.3:
        c.stroke_to((left + 6 + mark * 20, top + 4), (left + 11 + mark * 24, top + 7), PAVING_JOINT, 0.9, 0.8)
    if mark > 0.80:
        c.area(ellipse(right - 4, bottom - 2.5, 4, 1.8), MOSS, 0.8)


def water(step=0):
    """One of the eight frames of the ripple animation."""
    c, dice = tile(WATER), random.Random(41)
    patches(c, dice, WATER, 12, 22, (26, 84), 0.24, 10)
    for i, (x, y) in enumerate(spread(dice, 13, 30)):
        half, strength = dice.uniform(6, 13), 0.35 + 0.45 * math.sin(math.pi * ((i * 3 + step) % 8) / 8)

        def ripple(c):
            c.line(lambda c: (c.move_to(-half, 0), c.curve_to(-half * 0.4, -2.4, half * 0.3, -2.4, half, 0.4)),
                   RIPPLE, 1.2, strength)
            c.line(lambda c: (c.move_to(-half * 0.5, 2.6), c.curve_to(0, 1.2, half * 0.4, 1.4, half * 0.7, 2.8)),
                   WATER_DEEP, 1, strength * 0.6)

        wrapped(c, x, y, 18, ripple)
    return c
