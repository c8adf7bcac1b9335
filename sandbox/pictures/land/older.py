"""Ground and pieces as sprites of the older runtime, and whole maps from above. sandbox/data/OlderMaps.cpp uses them."""
import cairo

from canvas import Canvas
from kinds import kind
from land import ground, overview, sources, tiles
from land.pieces import PIECES, piece
from land.sources import GRASS, WATER
from land.transitions import SIZE
from older.sprites import Sprite

QUARTERS = range(4)
OVERVIEW_TILE = 4  # pixels for 64 of the map


def quarter_of(c, texture, quarter):
    c.picture(texture, -(quarter % 2) * SIZE, -(quarter // 2) * SIZE)


def plain(c, name, quarter, *variant):
    quarter_of(c, getattr(ground, name)(*variant).get_target(), quarter)


def border(c, corners, quarter):
    quarter_of(c, tiles.texture("water"), quarter)
    own = Canvas(SIZE, SIZE)
    tiles.border(own, corners, quarter)
    c.picture(own.get_target(), 0, 0)


def meadow(c, number):
    """A patch of longer grass whose edge fades out."""
    shape = Canvas(c.width, c.height)
    tiles.mask(shape, number)
    alpha = cairo.ImageSurface(cairo.FORMAT_A8, c.width, c.height)
    source, target = shape.get_target().get_data(), alpha.get_data()
    stride = alpha.get_stride()
    for y in range(c.height):
        for x in range(c.width):
            target[y * stride + x] = source[(y * c.width + x) * 4]
    alpha.mark_dirty()
    c.set_source_surface(tiles.meadow().get_target())
    c.mask_surface(alpha)


def sprites():
    size = SIZE, SIZE
    yield Sprite("/spr/map/ground/grass.spr", size, plain,
                 [("grass", quarter, variant) for variant in range(4) for quarter in QUARTERS], trim=False)
    for name in ("earth", "paving", "water"):
        yield Sprite(f"/spr/map/ground/{name}.spr", size, plain, [(name, quarter) for quarter in QUARTERS], trim=False)
    yield Sprite("/spr/map/ground/meadow.spr", (ground.TILE, ground.TILE), meadow, [(n,) for n in range(2, 6)], trim=False)
    for corners in sorted({corners for _, corners, _ in tiles.used_borders()} - {(GRASS,) * 4, (WATER,) * 4}):
        value = sum(corner << 2 * i for i, corner in enumerate(corners))
        yield Sprite(f"/spr/map/ground/border_{value:03}.spr", size, border,
                     [(corners, quarter) for quarter in QUARTERS], trim=False)
    for entry in sources.table("pieces.txt"):
        yield Sprite(f"/spr/map/piece_{int(entry['image']):02}.spr", PIECES[entry["name"]][0], piece,
                     [(entry["name"], int(entry["left"]))], trim=False)


@kind("map-from-above")
def map_from_above(c, width, height, name):
    """1 pixel for 16 of the map, beginning with the first region."""
    source = next(entry for entry in sources.table("maps.txt") if entry["name"] == name)
    drawn = sources.read_map(source)
    columns, rows = drawn.size()
    large = Canvas(columns * overview.TILE, rows * overview.TILE)
    overview.overview(large, drawn)
    scale = OVERVIEW_TILE / overview.TILE
    c.scale(scale, scale)
    overview.forest(c, round(width / scale), round(height / scale))  # beside the drawing, up to the last region's edge
    c.set_source_surface(large.get_target())
    c.get_source().set_filter(cairo.FILTER_BEST)
    c.paint()
