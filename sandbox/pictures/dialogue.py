"""Sprite groups of the NPC dialogue, and the quest marks of the maps."""
from groups import Strip
from interface import EDGE, EMPTY, GOLD, gilded_board, gilded_disc
import outlines
from outlines import ellipse, rounded
from people import actions, beasts, looks
from people.figure import draw_person
from people.skeleton import stand

SIZE = 390, 444


def board(c):
    """The face is flat, because a gradient shows bands in this group's 16-bit colors."""
    gilded_board(c, 0, 0, *SIZE, 8, ("#292118", "#292118"), gold=3)
    c.line(rounded(9.5, 9.5, SIZE[0] - 19, SIZE[1] - 19, 4), GOLD.dark, 1)


def ornaments(c):
    """The ring for the speaker's head, and the title. The outline keeps the picture from being trimmed."""
    c.line(outlines.board(0, 0, *SIZE, 8, 0.5), EDGE, 1)
    c.stroke_to((72, 60), (SIZE[0] - 24, 60), GOLD.dark, 1.4)
    c.text("Đối thoại", SIZE[0] / 2, 44, 20, GOLD.light, bold=True, outline=EDGE)
    gilded_disc(c, 36, 38, 32, EMPTY, gold=3)


def speech_bubble(c):
    """Stands in for a speaker without a picture."""
    c.solid(rounded(3, 8, 34, 24, 9), GOLD, (1, 1), ink=EDGE, width=0.8)
    for x in (12, 20, 28):
        c.area(ellipse(x, 20, 2.2), EDGE)


def head(c, look):
    with c.clipped(ellipse(28, 28, 28)), c.moved(28, 138, 1.6, lines=1.1):
        draw_person(c, 4, stand(0, 0), look, shadow=False)


def beast(c, kind):
    with c.clipped(ellipse(28, 28, 28)), c.moved(28, 46, 0.65):
        beasts.draw_beast(c, 3, kind, beasts.STANDING[0])


def resource(c, draw):
    with c.clipped(ellipse(28, 28, 28)), c.moved(28, 48, 0.9):
        draw(c, 0)


def mark(c, sign):
    c.text(sign, c.width / 2, c.height - 3, 18, "#FFD83C", bold=True, outline=EDGE)


def strips():
    yield Strip("interfaces", 27, SIZE, ornaments, [(0,)])
    yield Strip("interfaces", 27, SIZE, board, [(1,)])
    yield Strip("interfaces", 22, (40, 40), speech_bubble, [(13,)])
    yield Strip("interfaces", 20, (14, 20), mark, [(1, "?"), (2, "!")])
    # By the NPC's picture number; the target frame shows them too.
    for draw, subjects in ((head, looks.TOWNSPEOPLE | actions.FIGHTERS), (beast, actions.HORSES | actions.BEASTS),
                           (resource, actions.GATHERED)):
        yield Strip("icons", 4, (56, 56), draw, list(subjects.items()))
