"""Small things of streets and yards. Each stands with its foot at (0, 0)."""
import random

from canvas import Tones
from land.buildings import BRASS, GILDED, Roof, lantern, plinth, post, seen, sign, wall
from land.plants import ground_shadow
from outlines import blob, chain, curve, ellipse, polygon, rectangle, rounded

STONE = Tones("#B9B29E", "#8A826E", "#D6D1C0")
WOOD = Tones("#8F5E3A", "#5F3B24", "#B98758")
HAY = Tones("#CFA75E", "#9C7638", "#EACB88")
RED, JADE = Tones("#B6412C", "#7E2518", "#E8866A"), Tones("#3D8064", "#24543F", "#7CBB9C")


def haystack(c):
    dice = random.Random(3)

    def straws(c):
        for _ in range(70):
            x, y = dice.uniform(-28, 28), dice.uniform(-52, 0)
            c.stroke_to((x, y), (x * 1.12, y + 7), dice.choice(HAY[1:]), 1.1, 0.8)

    ground_shadow(c, 12, 1, 36, 10)
    c.solid(chain((0, -64, 1.4), (0, -40, 1.6)), WOOD, (0.8, 0), width=0.9)
    c.solid(blob((0, -54), (18, -38), (29, -8), (22, 4), (-22, 4), (-29, -8), (-18, -38)), HAY, (7, 1), details=straws)


def well(c):
    ground_shadow(c, 12, 0, 40, 13)
    for x in (-27, 27):
        post(c, x, -10, 0, 70, 5, WOOD)
    c.solid(rounded(-25, -26, 50, 30, 11), STONE, (6, 0), details=lambda c: [
        c.stroke_to((x, -16), (x, 4), STONE.dark) for x in (-14, -2, 11)])
    c.solid(ellipse(0, -22, 25, 10), STONE.light)
    c.solid(ellipse(0, -22, 18, 6), ("#3F7D85", "#24444A"), (0, -3), width=0.8)
    c.stroke_to((4, -66), (4, -44), "#5F3B24", 1.2)
    c.solid(polygon((-2, -45), (10, -45), (8.5, -34), (-0.5, -34)), WOOD, (2, 0), width=0.9)
    Roof(44, (82, 44), (96, 70), 6, centre=(0, -10), step=6, beam=2.6).draw(c)


def lamp(c):
    """A stone lantern."""
    ground_shadow(c, 9, 1, 19, 6)
    for left, top, width, height in ((-11, -6, 22, 8), (-4.5, -32, 9, 26), (-11, -37, 22, 5), (-8, -53, 16, 16)):
        c.solid(rectangle(left, top, width, height), STONE, (width * 0.22, 0), width=1)
    c.solid(rounded(-4.5, -50, 8, 10, 2), ("#FFE28C", "#E0AC3E"), (1, 1), width=0.7)
    c.solid(ellipse(0, -66, 3), STONE, (1, 1), width=0.9)
    c.solid(polygon((-17, -56), (-9, -57), (0, -65), (9, -57), (17, -56), (13, -52), (-13, -52)), STONE, (3, 1), width=1)


def signpost(c):
    ground_shadow(c, 9, 1, 16, 5)
    c.solid(rectangle(-2.5, -62, 5, 63), WOOD, (1.6, 0), width=1)
    for y, way in ((-56, 1), (-39, -1)):
        c.solid(polygon((-15 * way, y), (17 * way, y), (25 * way, y + 6), (17 * way, y + 12), (-15 * way, y + 12)),
                ("#C99A66", "#8E6238", "#E2BC88"), (1, 1.5), width=1)
        c.stroke_to((-9 * way, y + 5.5), (13 * way, y + 5.5), WOOD.dark, 1.6)


def stall(c, cloth, goods):
    """A market table under a striped awning."""
    dice = random.Random(goods[0])
    ground_shadow(c, 14, -4, 72, 17)
    for x in (-52, 52):
        post(c, x, -44, 0, 72, 4, WOOD)
    plinth(c, -56, 56, -40, 0, 24, 24, "#C99A66", WOOD.base)
    for x, color in zip((-36, 0, 36), goods):
        for right, up in ((-7, 3), (0, 6), (7, 3), (-3, 1), (4, 0)):
            c.solid(ellipse(x + right, -36 - up + dice.uniform(-1, 1), 4), color, width=0.7)
        c.solid(polygon((x - 14, -35), (x + 14, -35), (x + 10, -27), (x - 10, -27)), HAY, (3, 0), width=0.9)
    for x in (-59, 59):
        post(c, x, 2, 0, 72, 4.5, WOOD)
    for i in range(8):
        left, top = -68 + 17 * i, -56 + 14 * i
        tones = ("#EFE5C8", "#CDBF9C") if i % 2 else cloth[:2]
        c.solid(rounded(left, -80, 17, 16, 7), tones[1], width=0.9)
        c.solid(polygon((top, -104), (top + 14, -104), (left + 17, -73), (left, -73)), tones[0], width=0.7)


def shrine(c):
    """An open hall with an incense bowl."""
    ground_shadow(c, 20, -8, 92, 24)
    with c.moved(0, -22):
        plinth(c, -76, 76, -40, 44, 9, 10, "#C9C2AE", "#A19883")
        wall(c, -58, 58, -6, 9, 84, "#7E3324")
        wall(c, -26, 26, 8, 9, 34, "#B6412C", lambda c: c.line(rectangle(-22, -26, 44, 17), BRASS))
        for x in (-62, 62):
            post(c, x, 34, 9, 84, 7)
        Roof(70, (168, 92), (134, 82), 12, covering=GILDED, step=6.6, beam=3.4).draw(c)
        sign(c, "Thổ Địa", seen(0, 40, 82)[1], 58, 17, 11)
        for x in (-44, 44):
            lantern(c, x, seen(0, 36, 66)[1])
    for x in (-3, 0, 3):
        c.stroke_to((x, -22), (x * 1.6, -36), "#B6412C", 1.1)
    c.line(curve((0, -38), (3, -44), (-1, -50), (2, -56)), "#EBE1C3", 1.4, 0.7)
    c.solid(blob((-12, -23), (12, -23), (10, -11), (-10, -11)), (BRASS, "#A97A2C", "#F9E0A0"), (3, 1), width=1)
