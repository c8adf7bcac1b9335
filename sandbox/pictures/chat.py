"""The board that the emotions lie on, and the gear of the mini chat."""
import math

from groups import Strip
from interface import GOLD, gilded_board, title_board
from kinds import kind
from outlines import ellipse

EDGE = "#120C08"


@kind("gear")
def draw_gear(c, width, height):
    with c.moved(width / 2, height / 2, width / 36, lines=width / 36):
        for tooth in range(8):
            x, y = math.cos(tooth * math.pi / 4), math.sin(tooth * math.pi / 4)
            c.stroke_to((10 * x, 10 * y), (14.5 * x, 14.5 * y), GOLD.light, 5.5)
        c.line(ellipse(0, 0, 8.5, 8.5), GOLD.light, 7)


def emotion_board(c):
    """The faces are flat, because a gradient shows bands in this group's 16-bit colors."""
    gilded_board(c, 0, 12, c.width, c.height - 16, 8, ("#292118", "#292118"), gold=3)
    title_board(c, 95, 2, 180, 36)
    c.text("Biểu cảm", 185, 27, 20, GOLD.light, bold=True, outline=EDGE, width=3)
    gilded_board(c, 31, 54, 308, 292, 5, ("#1C1610", "#1C1610"), gold=2)
    c.text("Kéo một biểu cảm thả lên nhân vật", 185, 376, 16, "#FFF0C8", outline=EDGE)


def strips():
    yield Strip("interfaces", 46, (370, 430), emotion_board, [(1,)])
