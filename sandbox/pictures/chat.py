"""The board that the emotions lie on. Its middle leaves room for five columns of them."""
from groups import Strip
from interface import GOLD, draw_frame, panel, title_board

EDGE = "#120C08"


def emotion_board(c):
    panel(c, 0, 12, c.width, c.height - 16)
    title_board(c, 95, 2, 180, 36)
    c.text("Biểu cảm", 185, 27, 20, GOLD.light, bold=True, outline=EDGE, width=3)
    with c.moved(31, 54):
        draw_frame(c, 308, 292)
    c.text("Kéo một biểu cảm thả lên nhân vật", 185, 376, 16, "#FFF0C8", outline=EDGE)


def strips():
    yield Strip("interfaces", 46, (370, 430), emotion_board, [(1,)])
