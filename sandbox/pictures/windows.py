"""What many windows share beyond the basic kinds: large frames, round keys, badges, coins and medals."""
import math

from canvas import Tones, shade
from controls import draw_arrow
from interface import (BRIGHT, EDGE, FACES, GOLD, RED, bands, falling, gilded_board, gilded_disc, lozenge, panel,
                       title_board)
from kinds import kind
from outlines import board, ellipse, polygon, rectangle, rounded, together

METALS = {
    "gold": Tones("#E0AC3E", "#A87722", "#FFEAA6"),
    "silver": Tones("#C9CED6", "#8C939F", "#FFFFFF"),
    "bronze": Tones("#C98550", "#8F5430", "#F2BE8E"),
}


@kind("window")
def draw_window(c, width, height, head, size):
    """A window whose title lies inside the picture: "board 300" is a title board that wide, "band 40" a strip that
    high along the top, which can be stretched."""
    size = int(size)
    if head == "board":
        panel(c, 0, 8, width, height - 10, signs=1)
        title_board(c, round((width - size) / 2), 2, size, 38)
        return
    panel(c, 0, 0, width, height - 2, signs=0)
    with c.clipped(board(0, 0, width, height - 2, 8, 5)):
        c.area(rectangle(0, 0, width, size), shade((0, 0), (width, 0), "#4A1A12", "#8E2B1D", "#A63A27", "#8E2B1D", "#4A1A12"))
        c.area(rectangle(0, 0, width, size), shade((0, 5), (0, size), (0, "#FFFFFF", 0.1), (1, "#000000", 0.25)))
        c.area(rectangle(0, size - 3, width, 4), EDGE)
        c.area(rectangle(0, size - 2, width, 2), falling(size - 2, 2, GOLD.light, GOLD.dark))
    lozenge(c, 24, (size + 2) / 2, 4, 4, edge=0)


@kind("strip")
def draw_strip(c, width, height):
    """The background of a row; it can be stretched."""
    bands(c, lambda inset: rounded(inset, inset, width - 2 * inset, height - 2 * inset, 4 - inset),
          (0, "#6B4E2A"), (1, falling(0, height, "#3A2F25", "#261E17")))


def smile(c):
    c.solid(ellipse(0, 0, 10), METALS["gold"], (1.2, 1.2), ink=EDGE, width=0.8)
    for x in (-3.6, 3.6):
        c.area(ellipse(x, -2.6, 1.3, 1.9), EDGE)
    c.line(lambda c: c.arc(0, 0.6, 5.4, 0.5, math.pi - 0.5), EDGE, 1.5)


def microphone(c):
    c.area(rounded(-3.6, -10, 7.2, 13, 3.6), GOLD.light)
    c.line(lambda c: c.arc(0, -0.6, 6.6, 0, math.pi), GOLD.light, 1.8)
    c.stroke_to((0, 6), (0, 10), GOLD.light, 1.8)


def keyboard(c):
    c.line(rounded(-10, -6.5, 20, 13, 2), GOLD.light, 1.6)
    keys = (rectangle(x - 1, y - 1, 2, 2) for x in (-6, -2, 2, 6) for y in (-3.2, -0.2))
    c.area(together(*keys, rectangle(-5, 2.4, 10, 1.8)), GOLD.light)


def chevron(c):
    c.line(polygon((3, -8), (-5, 0), (3, 8), closed=False), GOLD.light, 3.4)


SYMBOLS = {"smile": smile, "microphone": microphone, "keyboard": keyboard, "left": chevron, "none": lambda c: None}


@kind("round-key")
def draw_round_key(c, width, height, symbol="none", face="dark"):
    radius = min(width, height) / 2 - 1
    gilded_disc(c, width / 2, height / 2, radius, FACES[face][:2], gold=max(1, round(radius / 11)))
    with c.moved(width / 2, height / 2, radius / 19, lines=radius / 19):
        SYMBOLS[symbol](c)


@kind("step-key")
def draw_step_key(c, width, height, sign):
    """A square key with "plus" or "minus" on it."""
    gilded_board(c, 0, 0, width, height, 3, FACES["jade"][:2] if sign == "plus" else RED)
    arm, thickness = width * 0.22, width * 0.12
    c.stroke_to((width / 2 - arm, height / 2), (width / 2 + arm, height / 2), BRIGHT, thickness)
    if sign == "plus":
        c.stroke_to((width / 2, height / 2 - arm), (width / 2, height / 2 + arm), BRIGHT, thickness)


@kind("page-arrow")
def draw_page_arrow(c, width, height, state="normal"):
    """Points right. The program shows it at a third of its size."""
    with c.layer(0.3 if state == "disabled" else 1), c.moved(0, 0, 3, lines=3):
        draw_arrow(c, width / 3, height / 3, "right")


@kind("ingot")
def draw_ingot(c, width, height, metal):
    with c.moved(width / 2, height / 2, width / 40):
        c.solid(ellipse(0, -3, 8.5, 7.5), METALS[metal], (1.6, 1.2), width=1.2)
        boat = polygon((-18, -7), (-9, -1), (0, 0.5), (9, -1), (18, -7), (14, 6), (9, 12), (-9, 12), (-14, 6))
        c.solid(boat, METALS[metal], (2, 2), width=1.2)


@kind("rank-medal")
def draw_rank_medal(c, width, height, metal, number):
    x, radius = width / 2, width * 0.38
    y = height - radius - 2
    for side in (-1, 1):
        c.solid(polygon((x + side * 4, 2), (x + side * 15, 2), (x + side * 6, y), (x - side * 4, y)), RED[side > 0], width=1)
    c.solid(ellipse(x, y, radius), METALS[metal], (1.6, 1.6), width=1.2)
    c.text(number, x, y + radius * 0.52, radius * 1.45, "#3A2410", bold=True)
