"""Whole maps from above, for the mini map and the world map."""
import functools
import random

import cairo

from canvas import Canvas
from groups import Strip
from kinds import kind
from land import ground, sources
from land.pieces import draw_piece
from land.sources import EARTH, GRASS, MARGIN, PAVING, WATER
from outlines import rounded, together

TILE = 10  # pixels for 64 of the map
STAMP, STAMP_FOOT = (80, 64), (32, 50)
FOREST = ("bamboo", "pine", "pine", "banyan", "banyan", "maple")
LAYERS = (((EARTH, PAVING), ground.EARTH.base, ground.EARTH_EDGE), ((PAVING,), ground.STONE.light, ground.JOINT),
          ((WATER,), ground.WATER.base, ground.WATER_DEEP))


@functools.cache
def stamp(name):
    """A piece in small, drawn at four times the size first so that its fine lines blend."""
    large, small = Canvas(4 * STAMP[0], 4 * STAMP[1]), Canvas(*STAMP)
    large.translate(4 * STAMP_FOOT[0], 4 * STAMP_FOOT[1])
    large.scale(4 * TILE / 64, 4 * TILE / 64)
    draw_piece(large, name)
    small.scale(0.25, 0.25)
    small.set_source_surface(large.get_target())
    small.get_source().set_filter(cairo.FILTER_BEST)
    small.paint()
    return small.get_target()


def overview(c, source):
    columns, rows = source.size()
    places = [(x, row) for row in range(rows + 1) for x in range(columns + 1)]
    c.wipe("#7E974F")
    c.area(rounded((MARGIN - 1) * TILE, (MARGIN / 2 - 1) * TILE, (columns - 2 * MARGIN + 1) * TILE,
                   (rows - MARGIN + 1) * TILE, TILE), ground.GRASS.base)
    for grounds, color, edge in LAYERS:
        shape = together(*(rounded((x - 0.62) * TILE, (row - 0.62) * TILE, 1.24 * TILE, 1.24 * TILE, 0.4 * TILE)
                           for x, row in places if source.ground_at(x, row) in grounds))
        c.line(shape, edge, 1.6)
        c.area(shape, color)

    dice = random.Random(source.picture)
    forest = [(dice.choice(FOREST), x, 2 * row + dice.randrange(2)) for x, row in places
              if not (MARGIN - 2 < x < columns - MARGIN + 1 and MARGIN / 2 - 1 < row < rows - MARGIN / 2 + 2)
              and {source.ground_at(x + side, row) for side in (-1, 0, 1)} == {GRASS} and dice.random() < 0.3]
    for name, x, y in sorted([*source.pieces, *forest], key=lambda piece: piece[2]):
        c.picture(stamp(name), x * TILE - STAMP_FOOT[0], y * TILE // 2 - STAMP_FOOT[1])


@kind("forest")
def forest(c, width, height):
    """What the mini map shows until it has a map's picture."""
    c.wipe("#7E974F")
    dice = random.Random(1)
    for y in range(0, height + 2 * TILE, 2):
        c.picture(stamp(dice.choice(FOREST)), dice.randrange(width) - STAMP_FOOT[0], y - STAMP_FOOT[1])


def strips():
    for source in sources.maps():
        yield Strip("minimap", 0, tuple(TILE * side for side in source.size()), overview, [(source.picture, source)])
