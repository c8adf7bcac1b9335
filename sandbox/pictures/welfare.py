"""The VIP panel, with a place for everything that its window puts on it."""
from groups import Strip
from icons import ITEMS, draw_icon
from interface import GOLD, draw_frame, gilded_board, gilded_disc, lozenge, panel, studs
from kinds import kind
from outlines import ellipse, polygon, rectangle, star

REWARD_ICON = 72
RED = "#C34A33", "#6E1F14"
EDGE = "#120C08"


def banner(c, x, y, width, height):
    gilded_board(c, x, y, width, height, 8, RED, gold=3)
    middle = x + width / 2, y + height / 2
    with c.clipped(rectangle(x + 6, y + 6, width - 12, height - 12)):
        c.area(star(*middle, 520, 90, 20), "#FFD08A", 0.10)
        c.area(ellipse(*middle, 230, 62), "#FFD08A", 0.10)
    c.text("Phúc lợi VIP", middle[0], middle[1] + 12, 62, GOLD.light, font="LXGW WenKai", bold=True, outline=EDGE, width=7)
    c.text("Cấp càng cao, quà càng lớn", middle[0], middle[1] + 50, 20, "#FFF0C8", outline=EDGE)
    for side in (-1, 1):
        for name, far, down, size in ((ITEMS[REWARD_ICON - 1], 330, -52, 104), ("gold ingot", 400, 6, 60), ("silver", 262, 14, 48)):
            draw_icon(c, name, middle[0] + side * far - size / 2, middle[1] + down, size)


@kind("vip")
def draw_vip(c, width, height):
    panel(c, 0, 0, width, height - 4, signs=1)
    banner(c, 56, 40, width - 112, 160)
    c.solid(polygon((228, 280), (222, 244), (240, 258), (254, 236), (268, 258), (286, 244), (280, 280)), GOLD, (2, 2), width=1.6)
    c.text("VIP", 314, 274, 28, GOLD.light, bold=True, outline=EDGE, width=4)
    gilded_disc(c, 363, 262, 27, RED)
    studs(c, 363, 262, 25)
    gilded_board(c, 415, 253, 230, 24, 3, ("#0F0B08", "#2E251C"))
    for x, across in ((56, 480), (572, 396)):
        with c.moved(x, 300):
            draw_frame(c, across, 232)
    c.text("ĐẶC QUYỀN", 296, 329, 21, "#FFE28C", outline=EDGE)
    for row in range(5):
        lozenge(c, 79, 358 + 34 * row, 5, 5)


def reward(c):
    draw_icon(c, ITEMS[REWARD_ICON - 1], 0, 0, c.width)


def strips():
    yield Strip("items", REWARD_ICON, (64, 64), reward, [(REWARD_ICON,)])
