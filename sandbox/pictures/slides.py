"""The pictures behind the loading tips: a near bank before the far land. The client writes on the lowest sixth."""
import dataclasses
import random

from kinds import kind
from land import buildings, furniture, ground, plants
from outlines import dense, polygon
from people import beasts, looks
from people.figure import draw_person
from people.skeleton import stand, walk
from start import backdrop, boat, village

WIDTH, HEIGHT = 1072, 604


def bank(c, *edge):
    """Grass from that line down."""
    dice = random.Random(2)

    def tufts(c):
        for _ in range(260):
            x, y = dice.uniform(0, WIDTH), dice.uniform(400, HEIGHT)
            plants.tuft(c, x, y, 3 + (y - 400) / 26, dice)

    c.solid(polygon(*dense(edge, 8), (edge[-1][0], HEIGHT + 20), (edge[0][0], HEIGHT + 20)), ground.GRASS, (0, 0),
            ink="#2F3322", width=1.2, details=tufts)


def road(c, left, right):
    """Between two lines that run from far to near."""
    c.solid(polygon(*dense(left, 6), *reversed(dense(right, 6))), ground.EARTH, (3, 0), ink=ground.EARTH_EDGE, width=1)


def stand_up(c, *things):
    """(x, y, scale, what draws it, its words), the farthest first."""
    for x, y, scale, draw, *words in sorted(things, key=lambda thing: thing[1]):
        with c.moved(x, y, scale, lines=0.5 + 0.45 * scale):
            draw(c, *words)


def gate(c):
    backdrop(c, 0, WIDTH, HEIGHT, (236, 226))
    bank(c, (-20, 470), (180, 446), (420, 412), (700, 398), (1090, 392))
    road(c, [(640, 402), (610, 460), (500, 530), (380, 624)], [(700, 401), (724, 460), (720, 530), (700, 624)])
    stand_up(c, (664, 452, 1.7, buildings.gate), (950, 420, 0.9, buildings.cottage), (400, 452, 1.4, plants.peach),
             (1030, 560, 2.2, plants.bamboo, 9, 8, 190), (40, 590, 2.1, plants.bamboo, 8, 3, 190),
             (880, 490, 1.3, plants.bush), (210, 500, 1.3, plants.rock, 52, 36, 2), (300, 520, 1.5, plants.flowers),
             (676, 470, 1.3, draw_person, 3, walk(1), looks.CARRIER),
             (560, 508, 1.6, draw_person, 1, walk(4), dataclasses.replace(looks.HERO, holds="sword")))


def lotus(c):
    backdrop(c, 0, WIDTH, HEIGHT, (720, 206))
    village(c, 600, WIDTH + 8)
    with c.moved(560, 452, 1.15, lines=1.1):
        boat(c, 0, 0)
    bank(c, (-20, 420), (150, 430), (290, 476), (320, 550), (250, 630))
    stand_up(c, (90, 500, 1.8, plants.banyan), (240, 520, 1.5, draw_person, 2, stand(), looks.LADY),
             (330, 594, 1.9, plants.reeds, 3), (1040, 600, 2.0, plants.reeds, 5), (860, 450, 1.2, plants.lotus, 4, 6),
             (960, 500, 1.8, plants.lotus, 6, 7), (350, 420, 0.9, plants.lotus, 2, 6))


def shrine(c):
    backdrop(c, 0, WIDTH, HEIGHT, (850, 232))
    bank(c, (-20, 388), (300, 394), (600, 416), (860, 456), (1090, 480))
    road(c, [(290, 450), (300, 500), (420, 560), (520, 624)], [(390, 450), (470, 486), (700, 540), (900, 624)])
    stand_up(c, (340, 462, 1.8, furniture.shrine), (150, 476, 1.4, furniture.lamp), (530, 466, 1.4, furniture.lamp),
             (80, 420, 1.5, plants.pine), (620, 430, 1.4, plants.maple), (20, 560, 2.0, plants.pine),
             (1010, 540, 1.9, plants.maple), (220, 530, 1.5, plants.flowers),
             (760, 500, 1.6, beasts.draw_beast, 6, beasts.WAR_HORSE, beasts.STANDING[0]),
             (640, 506, 1.6, draw_person, 6, stand(), dataclasses.replace(looks.DRAGON_ARMOR, holds="jade sword")))


SCENES = {"gate": gate, "lotus": lotus, "shrine": shrine}


@kind("slide")
def draw_slide(c, width, height, scene):
    with c.moved(scale=width / WIDTH, lines=width / WIDTH):
        SCENES[scene](c)
