"""Sprite groups of the social window: the members' heads and the emblems of the offices."""
from groups import Strip
from interface import EDGE, GOLD, gilded_disc
from outlines import ellipse, polygon, rounded, star
from people.portraits import draw_portrait

HEAD = 48


def head(c, number, offline):
    with c.clipped(ellipse(HEAD / 2, HEAD / 2, HEAD / 2 - 2)):
        draw_portrait(c, number, HEAD)
    c.line(ellipse(HEAD / 2, HEAD / 2, HEAD / 2 - 2), GOLD[0], 2.5)
    if offline:
        with c.clipped(ellipse(HEAD / 2, HEAD / 2, HEAD / 2 - 0.5)):
            c.wash_out()


EMBLEMS = {  # by frame: the outline and the color behind it
    60: (polygon((13, 13), (22, 10), (31, 13), (30, 26), (22, 35), (14, 26)), "#2F4A6B"),  # shield
    63: (polygon((11, 30), (9, 14), (16, 21), (22, 11), (28, 21), (35, 14), (33, 30)), "#9A2F20"),  # crown
    66: (rounded(17, 9, 10, 26, 4), "#2F6B4A"),  # tablet
    69: (star(22, 23, 14, 6, 5), "#6B2F2F"),
    72: (polygon((12, 32), (12, 23), (19, 22), (17, 11), (27, 11), (25, 22), (32, 23), (32, 32)), "#563070"),  # seal
}


def emblem(c, frame):
    outline, color = EMBLEMS[frame]
    gilded_disc(c, 22, 22, 21, (color, color), gold=2)
    c.solid(outline, GOLD, (1, 1), ink=EDGE, width=0.8)


def strips():
    for group, offline in ((41, False), (43, True)):
        yield Strip("interfaces", group, (HEAD, HEAD), head, [(number, number, offline) for number in range(1, 7)])
    yield Strip("interfaces", 59, (44, 44), emblem, [(frame, frame) for frame in EMBLEMS])
