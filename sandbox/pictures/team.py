"""Sprite groups of the team's rows: the portrait's frame, the leader's flag, and a member's status."""
from canvas import Tones
from groups import Strip
from interface import EDGE, GOLD
from outlines import ellipse, polygon, rounded

RED = Tones("#D8402E", "#962618", "#FF8A70")
BONE = Tones("#EDE6D4", "#B4AB94", "#FFFFFF")
DARK = "#17120D"


def portrait_frame(c):
    c.solid(rounded(1, 1, c.width - 2, c.height - 2, 9), GOLD, (1.5, 1.5), ink=EDGE)
    c.area(rounded(5, 5, c.width - 10, c.height - 10, 6), DARK)


def leader_flag(c):
    c.solid(polygon((8, 4), (29, 11), (8, 20)), RED, (1, 1), ink=EDGE)
    c.solid(rounded(5, 2, 4, 28, 2), GOLD, (1, 1), ink=EDGE, width=0.8)


def far_away(c):
    for x in (34, 43, 52):
        c.solid(ellipse(x, 55, 3.4), BONE, (1, 1), ink=EDGE)


def offline(c):
    c.line(ellipse(32, 32, 16), "#D8D2C4", 5)
    c.stroke_to((21, 43), (43, 21), "#D8D2C4", 5)


def dead(c):
    c.solid(rounded(23, 36, 18, 14, 4), BONE, (1, 1), ink=EDGE)
    c.solid(ellipse(32, 27, 16, 15), BONE, (2, 2), ink=EDGE)
    for x in (25.5, 38.5):
        c.area(ellipse(x, 29, 4.4), DARK)
    c.area(polygon((32, 34), (35, 39), (29, 39)), DARK)


def status(c, mark, shadow):
    """Lies over the portrait."""
    c.area(rounded(0, 0, c.width, c.height, 6), DARK, shadow)
    mark(c)


def strips():
    yield Strip("interfaces", 24, (64, 64), portrait_frame, [(0,)])
    yield Strip("interfaces", 24, (32, 32), leader_flag, [(1,)])
    yield Strip("interfaces1", 1, (64, 64), status, [(0, far_away, 0.35), (1, offline, 0.7), (2, dead, 0.6)])
