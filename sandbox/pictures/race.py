"""The bicycle race: the arrow to the next waypoint, and the six cards."""
import math

from groups import Strip
from icons import draw_icon
from interface import GOLD, gilded_board
from outlines import polygon

FIRST_CARD = 944
CARDS = (("compass", "#5B3F86"), ("boots", "#8A4A22"), ("hat", "#2E3440"), ("thunder", "#8A2438"),
         ("light step", "#2F7A55"), ("ice arrow", "#2B6299"))
ARROW = (22, 0), (2, 17), (2, 7), (-18, 7), (-18, -7), (2, -7), (2, -17)


def arrow(c, sector):
    """Sector 0 points east, and they go on clockwise. The map is half as high as it is wide."""
    turn = math.atan2(math.sin(sector * math.pi / 4) / 2, math.cos(sector * math.pi / 4))
    sin, cos = math.sin(turn), math.cos(turn)
    c.solid(polygon(*((28 + x * cos - y * sin, 28 + x * sin + y * cos) for x, y in ARROW)), GOLD, (2, 2), width=1.8)


def card(c, icon, colour):
    gilded_board(c, 8, 3, 48, 58, 5, (colour, "#15110D"), gold=2)
    draw_icon(c, icon, 13, 13, 38)


def strips():
    yield Strip("interfaces", 148, (56, 56), arrow, [(sector, sector) for sector in range(8)])
    yield Strip("interfaces", 148, (64, 64), card, [(FIRST_CARD + i, *look) for i, look in enumerate(CARDS)])
