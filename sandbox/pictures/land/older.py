"""Ground and pieces as sprites of the older runtime, and whole maps from above. sandbox/data/OlderMaps.cpp uses them."""
import cairo

from canvas import Canvas
from kinds import kind
from land import ground, overview, sources, tiles
from land.pieces import FOOT, PIECES, STEPS, piece
from land.sources import GRASS, WATER
from land.transitions import SIZE
from older.kit import write
from older.sprites import Sprite
from outlines import rectangle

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
        name, left = entry["name"], int(entry["left"])
        width, height = PIECES[name][0]
        steps = [(step,) for step in range(STEPS[name])] if name in STEPS else [()]
        yield Sprite(f"/spr/map/piece_{int(entry['image']):02}.spr", (width, height), piece,
                     [(name, left, *step) for step in steps], (64 * left, height - FOOT), trim=False)


@kind("map-from-above")
def map_from_above(c, width, height, name):
    """1 pixel for 16 of the map, beginning with the first region."""
    source = next(entry for entry in sources.table("maps.txt") if entry["name"] == name)
    drawn = sources.read_map(source)
    columns, rows = drawn.size()
    large = Canvas(columns * overview.TILE, rows * overview.TILE)
    overview.overview(large, drawn)
    c.scale(OVERVIEW_TILE / overview.TILE, OVERVIEW_TILE / overview.TILE)
    c.set_source_surface(large.get_target())
    c.get_source().set_extend(cairo.EXTEND_REFLECT)  # the forest goes on up to the last region's edge
    c.get_source().set_filter(cairo.FILTER_BEST)
    c.paint()


@kind("world-from-above")
def world_from_above(c, width, height):
    """The sample maps beside each other on paper; sandbox/data/older/settings/cavelist.ini has their places."""
    c.wipe("#D9C7A0")
    for inset, width_of_line, color in ((3, 6, "#3A2A1A"), (9, 2.5, "#C79A4B"), (16, 1, "#8A6A3A")):
        c.line(rectangle(inset, inset, width - 2 * inset, height - 2 * inset), color, width_of_line)
    places = {"fenghuangcheng-main": (70, 44), "dongjiao": (490, 38), "nanjiao": (70, 300)}
    paths = [((330, 140), (490, 140)), ((220, 250), (220, 300)), ((370, 362), (590, 230))]
    for start, end in paths:
        c.set_dash([10, 8])
        c.stroke_to(start, end, "#7A5C34", 4)
    c.set_dash([])
    for entry in sources.table("maps.txt"):
        x, y = places[entry["name"]]
        drawn = sources.read_map(entry)
        columns, rows = drawn.size()
        large = Canvas(columns * overview.TILE, rows * overview.TILE)
        overview.overview(large, drawn)
        scale = 300 / large.width
        c.area(rectangle(x - 5, y - 5, 310, large.height * scale + 10), "#5A4426")
        with c.moved(x, y, scale):
            c.picture(large.get_target(), 0, 0)
        write(c, entry["display"], x + 150, y + large.height * scale + 20, 20, "#4A3218")
