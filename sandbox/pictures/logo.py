"""The game's logo, and the crest and badge of the login."""
import math

from canvas import INK, Tones, shade
from interface import EDGE, GOLD, gilded_disc
from kinds import kind
from outlines import ellipse, leaf, rounded, star

NAME = "Sông Trúc"
RED = "#B6412C", "#74200F"
BAMBOO = "#6E9E58", "#8DBB68", "#55824A"


def crest(c, radius=61):
    """A red disc with the star of a bronze drum between bamboo leaves."""
    part = radius / 61
    c.area(ellipse(0, 4, radius + 1), "#1A120C", 0.35)
    gilded_disc(c, 0, 0, radius, RED, gold=6 * part)
    c.area(star(0, 0, 47 * part, 17 * part, 12), "#D9603F", 0.55)


def bamboo_leaves(c, far=44, scale=1.0):
    for side in (-1, 1):
        for i, (turn, length) in enumerate(((-0.35, 46), (0.05, 52), (0.45, 44))):
            blade = leaf(side * far, 4 + i * 7 * scale, length * scale, turn if side > 0 else math.pi - turn, 0.17)
            c.line(blade, EDGE, 4.5)
            c.area(blade, BAMBOO[i])


def lettering(c):
    """Adds the name to the path, its middle at x 0."""
    c.select_font_face("LXGW WenKai", 0, 1)
    c.set_font_size(70)
    c.move_to(-c.text_extents(NAME).x_advance / 2, 25)
    c.text_path(NAME)


def draw_logo(c, x, y, glint=None):
    """`glint` from 0 to 1 lets a gleam pass over the letters."""
    with c.moved(x, y):
        crest(c)
        bamboo_leaves(c)
        for width, colour in ((17, EDGE), (11, "#7E2518"), (6, EDGE)):
            c.line(lettering, colour, width)
        c.area(lettering, shade((0, -33), (0, 33), (0, "#FFF6D8"), (0.5, "#F6DE9C"), (0.52, "#E0AC4C"), (1, "#C08A34")))
        c.line(lettering, "#FFF6D8", 0.8, 0.8)
        if glint is not None:
            at = -230 + 460 * glint
            with c.clipped(lettering):
                c.colour(shade((at - 36, 0), (at + 36, 16), (0, "#FFFFFF", 0), (0.5, "#FFFFFF", 0.95),
                               (1, "#FFFFFF", 0)))
                c.paint()


def draw_sparkle(c, x, y, size):
    c.area(star(x, y, size, size * 0.2, 4), "#FFFFFF", 0.95)
    c.area(ellipse(x, y, size * 0.22), "#FFFFFF")


@kind("crest")
def draw_crest(c, width, height):
    with c.moved(width / 2, height / 2 - 2):
        bamboo_leaves(c, 50, 0.95)
        crest(c, height / 2 - 8)
        radius = height / 2 - 8
        c.line(ellipse(0, 0, radius * 0.78), GOLD.base, 1.2, 0.8)
        c.solid(star(0, 0, radius * 0.66, radius * 0.25, 12), GOLD, (1.6, 1.2), ink=EDGE, width=1.2)
        c.solid(ellipse(0, 0, radius * 0.16), Tones("#D8432F", "#8E2B1D", "#FF9A80"), (1, 1), ink=EDGE, width=1.2)


@kind("age")
def draw_age(c, width, height):
    """The age rating and the advice that goes with it."""
    c.area(rounded(0, 0, width, height, height / 2), INK, 0.62)
    middle = height / 2
    gilded_disc(c, middle, middle, middle, ("#C34A33", "#8E2B1D"))
    c.text("18+", middle, middle + 5, 14, "#FFF6D8", bold=True)
    for y, words in ((middle - 3, "Chơi quá 180 phút một ngày"), (middle + 11, "sẽ ảnh hưởng xấu đến sức khỏe.")):
        c.text(words, height + 6, y, 11, "#EBE1C3", align=0)
