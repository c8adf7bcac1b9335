"""The ground as sprite groups. sandbox/data/MapLayout.cpp lays the maps out with these numbers."""
import functools
import math
import random

from canvas import Tones
from groups import Strip
from land import ground, sources
from land.plants import tuft
from land.sources import EARTH, GRASS, PAVING, WATER
from land.transitions import FOAM, SIZE, draw_transition
from outlines import blob, curve, ellipse

MEADOW = Tones("#86A056", "#7E974F", "#8DA75C")
BORDERS_PER_QUARTER = 300


def meadow():
    """Longer, darker grass with small flowers. Masks cut patches out of it."""
    c, dice = ground.tile(MEADOW), random.Random(61)
    ground.patches(c, dice, MEADOW, 11, 25, (20, 58), 0.36, 6)
    for x, y in ground.spread(dice, 60, 13):
        tuft(c, x, y, dice.uniform(6, 9), dice)
        if dice.random() < 0.25:
            c.area(ellipse(x + 2, y - 7, 1.6), dice.choice(("#F4E9C6", "#F0D060")))
    return c


def tile(c, draw, *words):
    c.picture(draw(*words).get_target())


@functools.cache
def texture(name):
    return getattr(ground, name)().get_target()


def border(c, corners, quarter):
    """Grass with the other grounds on it. Water is left clear: it moves, and lies below."""
    def bits(*grounds):
        return sum(1 << i for i, corner in enumerate(corners) if corner in grounds)

    c.picture(texture("grass"), -(quarter % 2) * SIZE, -(quarter // 2) * SIZE)
    if EARTH in corners:  # it goes on under its neighbors, so that no grass shows between them
        draw_transition(c, bits(EARTH, PAVING, WATER), "earth", texture("earth"), quarter, quarter)
    if PAVING in corners:
        draw_transition(c, bits(PAVING), "paving", texture("paving"), quarter, quarter)
    if WATER in corners:
        draw_transition(c, bits(WATER), "water", None, quarter, quarter)


def used_borders():
    """(image value, corners, quarter) of every mix of grounds that some map has."""
    mixes = {(GRASS,) * 4}
    for source in sources.maps():
        columns, rows = source.size()
        mixes.update(source.corners(x, row) for row in range(rows) for x in range(columns))
    mixes.discard((WATER,) * 4)
    return sorted((quarter * BORDERS_PER_QUARTER + sum(corner << 2 * i for i, corner in enumerate(corners)), corners,
                   quarter) for corners in mixes for quarter in range(4))


def mask(c, number):
    """White shows the picture. Number 1 shows all of it, the others a patch."""
    c.wipe("#FFFFFF" if number == 1 else "#000000")
    dice = random.Random(number)
    turns = [(2 * math.pi * i / 11, dice.uniform(0.62, 1)) for i in range(11)]
    c.area(blob(*((64 + 60 * far * math.cos(turn), 64 + 38 * far * math.sin(turn)) for turn, far in turns)), "#FFFFFF")


def wave(c, step):
    """A line of foam that leads upwards. It is added to the water's color."""
    for y, half, width, strength in ((7, 24, 1.8, 0.55), (12, 16, 1.2, 0.3), (17, 9, 1, 0.18)):
        places = [i / 3 - 1 for i in range(7)]
        c.line(curve(*((32 + half * at, y + 5 * at * at + 0.9 * math.sin(5 * at + step * math.pi / 3 + y))
                       for at in places)), FOAM, width, strength)


def strips():
    size = ground.TILE, ground.TILE
    yield Strip("terrain", GRASS, size, tile, [(variant, ground.grass, variant) for variant in range(4)])
    for group, draw in ((EARTH, ground.earth), (PAVING, ground.paving), (WATER, ground.water), (4, meadow)):
        yield Strip("terrain", group, size, tile, [(0, draw)])
    yield Strip("terrain", 74, size, tile, [(0, ground.water, step) for step in range(8)], delay=200)
    yield Strip("terrainalpha", 0, size, mask, [(number, number) for number in range(1, 6)])
    yield Strip("other", 1, (64, 24), wave, [(0, step) for step in range(6)], delay=150)
    borders = used_borders()
    for group in sorted({value // 100 for value, *_ in borders}):
        yield Strip("terrainborder", group, (SIZE, SIZE), border,
                    [(value % 100, *words) for value, *words in borders if value // 100 == group])
