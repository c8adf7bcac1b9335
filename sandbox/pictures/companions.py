"""The mount window: its board, the large pictures of horses and companions, and the experience bar."""
from canvas import shade
from groups import Strip
from interface import EDGE, GOLD, panel
from kinds import kind
from outlines import board, ellipse, rectangle
from people import actions, beasts
from people.figure import draw_person
from people.skeleton import stand

SIZE = 240, 150
GROUND = 120, 132

# The NPC's picture number, and how much it is enlarged.
BEASTS = {11: 1.4, 18: 1.35, 15: 2.1, 16: 1.8, 20: 2.8}
GUARD = 19


@kind("glowing-board")
def draw_board(c, width, height):
    """The NPC shop stretches it too, so it has no parts at fixed places."""
    panel(c, 0, 0, width, height - 4, foot=False, signs=0)
    with c.clipped(board(0, 0, width, height - 4, 8, 5)):
        c.area(rectangle(0, 0, width, 84), shade((0, 0), (0, 84), (0, "#A63A27", 0.75), (1, "#A63A27", 0)))


def dais(c):
    c.area(ellipse(*GROUND, 92, 16), EDGE, 0.55)
    c.line(ellipse(*GROUND, 92, 16), GOLD.base, 1.4, 0.8)
    c.line(ellipse(*GROUND, 82, 12.5), GOLD.dark, 1, 0.7)


def beast(c, kind_of_beast, scale):
    dais(c)
    with c.moved(GROUND[0] - 6, GROUND[1] - 3, scale, lines=1.2):
        beasts.draw_beast(c, 3, kind_of_beast, beasts.STANDING[0])


def person(c, look):
    dais(c)
    with c.moved(*GROUND, 1.4, lines=1.2):
        draw_person(c, 3, stand(0, 0), look)


def bar(c):
    c.area(rectangle(0, 0, c.width, c.height), shade((0, 0), (0, c.height), GOLD.light, GOLD.base, GOLD.dark))


def strips():
    kinds = actions.HORSES | actions.BEASTS
    yield Strip("icons", 5, SIZE, beast, [(number, kinds[number], scale) for number, scale in BEASTS.items()])
    yield Strip("icons", 5, SIZE, person, [(GUARD, actions.FIGHTERS[GUARD])])
    yield Strip("interfaces", 60, (64, 10), bar, [(34,)])
