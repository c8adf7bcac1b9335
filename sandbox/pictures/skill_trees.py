"""The skill window's board and the pictures of its trees."""
from canvas import shade
from groups import Strip
from icons import draw_icon
from interface import EDGE, GOLD, lozenge, panel, studs
from kinds import kind
from outlines import ellipse, polygon, rectangle, rounded

TREE_SIZE = 340, 560

# The top left corners of the sockets; sandbox/data/files/datas/skillicon.ini puts the icons on them.
# The first skill leads to the others.
FORK = (147, 52), (67, 196), (227, 196)
CHAIN = (147, 52), (147, 196)
DEEP = (147, 52), (147, 430)
SOCKET = 46

# frame: sockets, color, emblem
TREES = {
    100: (FORK, "#4A1E16", "sword"), 101: (FORK, "#1F3A22", "bow"), 102: (FORK, "#1C2C4A", "staff"),
    103: (FORK, "#33204A", "charm"), 104: (FORK, "#173C3C", "fan"),
    105: (CHAIN, "#3A2C1C", "scroll"), 106: (DEEP, "#1F3A22", "fox"), 107: (CHAIN, "#33204A", "amulet"),
}


def well(c, x, y, width, height):
    c.area(rounded(x, y, width, height, 5), EDGE, 0.6)
    c.line(rounded(x + 0.5, y + 0.5, width - 1, height - 1, 5), GOLD.dark, 1)


@kind("skill-board")
def draw_board(c, width, height):
    panel(c, 0, 0, width, height - 4, foot=False)
    c.text("Kỹ năng", 48, 52, 20, GOLD.light, bold=True, align=0, outline=EDGE)
    c.area(rounded(146, 33, 146, 24, 12), EDGE, 0.6)  # behind the free points
    well(c, 28, 62, 376, 372)
    well(c, 454, 61, 402, 410)
    c.area(rectangle(470, 98, 370, 1), shade((470, 0), (840, 0), (0, GOLD.base, 0), (0.5, GOLD.base, 0.9), (1, GOLD.base, 0)))


@kind("slot-mark")
def draw_slot_mark(c, width, height):
    radius = width / 2 - 3
    c.line(ellipse(width / 2, height / 2, radius), "#FFF0B0", 3)
    studs(c, width / 2, height / 2, radius + 1.5, 12)


def link(c, upper, lower):
    (x1, y1), (x2, y2) = upper, lower
    x1, x2, middle = x1 + SOCKET / 2, x2 + SOCKET / 2, (y1 + SOCKET + y2) / 2
    path = polygon((x1, y1 + SOCKET), (x1, middle), (x2, middle), (x2, y2 - 12), closed=False)
    c.line(path, EDGE, 6)
    c.line(path, GOLD.base, 3)
    head = polygon((x2 - 8, y2 - 16), (x2 + 8, y2 - 16), (x2, y2 - 4))
    c.line(head, EDGE, 3)
    c.area(head, GOLD.light)


def tree(c, sockets, color, emblem):
    """The face is flat, because a gradient shows bands in this group's 16-bit colors."""
    width, height = TREE_SIZE
    c.area(rounded(0, 0, width, height, 6), color)
    c.line(rounded(0.5, 0.5, width - 1, height - 1, 6), GOLD.dark, 1)
    for radius in (132, 138):
        c.line(ellipse(width / 2, height / 2, radius), GOLD.base, 1, 0.22)
    with c.layer(0.12):
        draw_icon(c, emblem, width / 2 - 100, height / 2 - 100, 200)
    for x in (14, width - 14):
        for y in (14, height - 14):
            lozenge(c, x, y, 4, 4, edge=0)
    for lower in sockets[1:]:
        link(c, sockets[0], lower)
    for x, y in sockets:
        c.area(rounded(x - 2, y - 2, SOCKET + 4, SOCKET + 4, 4), EDGE)
        c.line(rounded(x, y, SOCKET, SOCKET, 3), GOLD.base, 2)


def strips():
    yield Strip("interfaces", 26, TREE_SIZE, tree, [(frame, *look) for frame, look in TREES.items()])
