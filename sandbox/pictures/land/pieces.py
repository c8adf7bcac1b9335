"""Map objects, by their names in sandbox/data/maps/pieces.txt."""
from groups import Strip
from land import buildings, furniture, landmarks, plants, sources

FOOT = 64  # from the lower edge of a picture


def at(c, x, y, draw, *words):
    with c.moved(x, y):
        draw(c, *words)


def house(words, covering=buildings.TILES):
    return (400, 320), buildings.house, words, covering


# The picture's size and what draws it, with its foot at (0, 0).
PIECES = {
    "banyan": ((352, 272), plants.banyan),
    "peach": ((144, 224), at, 4, 0, plants.peach),
    "palm": ((144, 256), at, 4, 0, plants.palm),
    "bamboo": ((240, 272), plants.bamboo),
    "bamboo-low": ((240, 240), plants.bamboo, 7, 8, 130),
    "rock": ((128, 112), plants.rock, 52, 36, 2),
    "stone": ((96, 96), at, 10, -10, plants.rock, 26, 17, 3),
    "reeds": ((96, 128), at, 0, 14, plants.reeds),
    "lotus": ((128, 112), plants.lotus),
    "pine": ((224, 256), plants.pine),
    "maple": ((224, 224), plants.maple),
    "bush": ((128, 128), plants.bush),
    "flowers": ((112, 112), at, 0, -12, plants.flowers),
    "fence": ((112, 96), at, -32, 0, buildings.fence, 4, 16),
    "haystack": ((128, 144), furniture.haystack),
    "cottage": ((288, 256), buildings.cottage),
    "gate": ((288, 256), at, 0, -8, buildings.gate),
    # The foot of a bridge is its west end. The near railing stands two rows further down.
    "bridge": ((384, 128), at, 160, 30, buildings.bridge, 304, 120, 14, "back"),
    "bridge-rail": ((384, 128), at, 160, -34, buildings.bridge, 304, 120, 14, "front"),
    "well": ((128, 192), furniture.well),
    "lamp": ((112, 144), furniture.lamp),
    "signpost": ((112, 144), furniture.signpost),
    "stall-red": ((224, 192), furniture.stall, furniture.RED, ("#E08A2C", "#D8432F", "#86AD5C")),
    "stall-jade": ((224, 192), furniture.stall, furniture.JADE, ("#3F86D0", "#EBE1C3", "#9558C8")),
    "shrine": ((256, 240), furniture.shrine),
    "jars": ((128, 128), landmarks.jars),
    "anvil": ((112, 128), landmarks.anvil),
    "cart": ((208, 144), landmarks.cart),
    "banner": ((128, 208), landmarks.banner),
    "boat": ((208, 128), landmarks.boat),
    "paddy": ((240, 160), landmarks.paddy),
    "tent": ((240, 176), landmarks.tent),
    "campfire": ((112, 112), landmarks.campfire),
    "pavilion": ((384, 208), buildings.pavilion),
    "roof": ((384, 304), buildings.pavilion_roof),
    "inn": house("Tửu Quán"),
    "smithy": house("Lò Rèn", buildings.SLATE),
    "pharmacy": house("Dược Quán", buildings.GLAZED),
    "bank": house("Tiền Trang", buildings.SLATE),
    "grocery": house("Tạp Hóa"),
    "town-hall": house("Nha Môn", buildings.GILDED),
    "tailor": house("Tiệm May"),
}


STEPS = {"campfire": 8}  # of what moves; the newer game shows the first one


def draw_piece(c, name, *step):
    _, draw, *words = PIECES[name]
    draw(c, *words, *step)


def piece(c, name, left, *step):
    at(c, 64 * left, c.height - FOOT, draw_piece, name, *step)


def strips():
    for kind in sources.table("pieces.txt"):
        yield Strip("mapobject", 0, PIECES[kind["name"]][0], piece,
                    [(int(kind["image"]), kind["name"], int(kind["left"]))])
