"""What maps are laid from: ground, borders and standing pieces, as sprite groups."""
import functools

from groups import Strip
from land import buildings, ground, plants
from land.transitions import SIZE, draw_transition

# The ground by its group; each variant is a frame.
GROUNDS = {0: [(ground.grass, i) for i in range(4)], 1: [(ground.earth,)], 2: [(ground.paving,)], 3: [(ground.water,)]}
UPPER = {1: "earth", 2: "paving", 3: "water"}

# Number: what, width and height of its picture, where its foot stands in it. The picture's lower left corner is that of
# its map cell.
PIECES = {
    1: ((plants.banyan,), (320, 224), (144, 192)),
    2: ((plants.peach,), (128, 160), (62, 144)),
    3: ((plants.palm,), (128, 192), (60, 176)),
    4: ((plants.bamboo,), (192, 224), (84, 200)),
    5: ((plants.bamboo, 7, 8, 130), (192, 192), (84, 168)),
    6: ((plants.rock, 52, 36, 2), (96, 64), (40, 48)),
    7: ((plants.rock, 26, 17, 3), (64, 32), (26, 22)),
    8: ((plants.reeds,), (64, 64), (32, 56)),
    9: ((plants.lotus,), (128, 64), (60, 36)),
    10: ((buildings.house,), (448, 288), (192, 256)),
    11: ((buildings.cottage,), (320, 224), (128, 192)),
    12: ((buildings.gate,), (320, 224), (144, 192)),
    13: ((buildings.bridge, 312, 96, 22, "back"), (384, 160), (184, 104)),
    14: ((buildings.bridge, 312, 96, 22, "front"), (384, 160), (184, 104)),
    15: ((buildings.fence,), (128, 32), (16, 28)),
}


def tile(c, draw, *words):
    c.picture(draw(*words).get_target())


@functools.lru_cache(maxsize=None)
def texture(upper):
    return getattr(ground, upper)().get_target()


def border(c, corners, upper, quarter):
    draw_transition(c, corners, upper, texture(upper), quarter, quarter)


def piece(c, foot, draw, *words):
    with c.moved(*foot):
        draw(c, *words)


def strips():
    for group, variants in GROUNDS.items():
        yield Strip("terrain", group, (ground.TILE, ground.TILE), tile,
                    [(frame, *variant) for frame, variant in enumerate(variants)])
    for group, upper in UPPER.items():
        for quarter in range(4):
            yield Strip("terrainborder", 4 * group + quarter, (SIZE, SIZE), border,
                        [(corners, corners, upper, quarter) for corners in range(1, 16)])
    for number, (what, size, foot) in PIECES.items():
        yield Strip("mapobject", 0, size, piece, [(number, foot, *what)])
