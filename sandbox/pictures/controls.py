"""Input controls: fields, check boxes, sliders, gauges and small symbols."""
import functools
import math

from canvas import Tones, shade
from interface import EDGE, EMPTY, FACES, GOLD, RED, bands, falling, gilded_board, gilded_disc, studs
from kinds import kind
from outlines import board, curve, ellipse, polygon, rectangle, star, together

# Light, base and dark of a filling; the program tints the grey one.
FILLINGS = {
    "life": Tones("#D8432F", "#A82A1E", "#FF9A80"),
    "energy": Tones("#3F86D0", "#285C9A", "#A4D2FF"),
    "experience": Tones("#E0AC3E", "#A87722", "#FFEAA6"),
    "grey": Tones("#D0D0D0", "#9A9A9A", "#FFFFFF"),
}


@kind("field")
def draw_field(c, width, height, *words):
    """A text field.

    "chosen" has a light edge, "gilded" needs no frame around it; "up N" leaves N free pixels below it; "signed NAME"
    puts that symbol before the text.
    """
    behind = dict(zip(words, words[1:]))
    height -= int(behind.get("up", 0))
    shape, edge, face = functools.partial(board, 0, 0, width, height, 4), 1, ("#120E0A", "#241C15")
    if "gilded" in words:
        edge = 4
        gilded_board(c, 0, 0, width, height, 4, face)
    else:
        bands(c, shape, (0, GOLD.light if "chosen" in words else GOLD.dark), (1, falling(0, height, *face)))
    with c.clipped(shape(edge)):
        c.area(rectangle(0, edge, width, 2), "#000000", 0.5)
    if "signed" in behind:
        with c.moved(24, height / 2, lines=1):
            SIGNS[behind["signed"]](c, GOLD.base)
        c.area(rectangle(42, edge + 6, 1, height - 2 * edge - 12), GOLD.dark)


@kind("check")
def draw_check(c, width, height, state="off"):
    """18 x 18: "off" is the empty box, "on" the ticked one, "tick" the tick alone."""
    if state != "tick":
        bands(c, lambda inset: rectangle(inset, inset, width - 2 * inset, height - 2 * inset),
              (0, EDGE), (1, GOLD.base), (2, "#17120D"))
    if state != "off":
        tick = polygon(*((x * width / 18, y * height / 18) for x, y in ((4, 9), (8, 13), (15, 3))), closed=False)
        c.line(tick, EDGE, 5)
        c.line(tick, "#FFE28C", 2.6)


@kind("groove")
def draw_groove(c, width, height, state="empty"):
    """A slider's track; "full" is the part before the knob."""
    bands(c, functools.partial(board, 0, 0, width, height, 2), (0, EDGE), (1, GOLD.dark), (2, "#120E0A"))
    if state == "full":
        c.area(rectangle(2, 2, width - 4, height - 4), falling(2, height - 4, GOLD.light, GOLD.base))


@kind("knob")
def draw_knob(c, width, height):
    x, radius = width / 2, width / 2 - 1
    c.area(ellipse(x, radius + 1.5, radius), "#000000", 0.4)
    gilded_disc(c, x, radius, radius, ("#D8432F", "#D8432F"), gold=radius * 0.4)


@kind("gauge")
def draw_gauge(c, width, height, *words):
    """The frame of a bar; "band" has no ends, because the program stretches it across the screen."""
    if "band" in words:
        bands(c, lambda inset: rectangle(0, inset, width, height - 2 * inset), (0, EDGE), (1, GOLD.light),
              (2, GOLD.dark), (3, EDGE), (4, falling(4, height - 8, *EMPTY)))
        return
    gilded_board(c, 0, 0, width, height, 3, EMPTY, gold=1)


@kind("filling")
def draw_filling(c, width, height, colour="life", *words):
    """The fill of a gauge of the same size; "band" fits the frame without ends."""
    tones = FILLINGS[colour]
    left, top, right, bottom = (0, 4, 0, 4) if "band" in words else (3, 3, 3, 3)
    across, down = width - left - right, height - top - bottom
    half = round(down / 2)
    c.area(rectangle(left, top, across, half), tones.base)
    c.area(rectangle(left, top + half, across, down - half), tones.dark)
    c.area(rectangle(left, top, across, 1), tones.light)
    c.area(rectangle(left, top + 2, across, max(1, round(down * 0.16))), tones.light, 0.45)


@kind("scroll")
def draw_scroll(c, width, height, part="grip"):
    if part == "way":
        bands(c, lambda inset: rectangle(inset, inset, width - 2 * inset, height - 2 * inset), (0, EDGE),
              (1, "#2E251C"))
        return
    c.area(rectangle(0, 0, width, height), GOLD.dark)
    c.area(rectangle(0, 0, width - 1, height - 1), shade((0, 0), (width, 0), GOLD.light, GOLD.base))
    for y in (-3, 0, 3):
        c.area(rectangle(width * 0.25, round(height / 2) + y, width * 0.5, 1), EDGE)


@kind("toast")
def draw_toast(c, width, height):
    """A strip for a short message that fades to both sides."""
    c.area(rectangle(0, 0, width, height), shade((0, 0), (width, 0), (0, "#17120D", 0), (0.16, "#17120D", 0.82),
                                                 (0.84, "#17120D", 0.82), (1, "#17120D", 0)))
    edge = shade((0, 0), (width, 0), (0, GOLD.base, 0), (0.25, GOLD.base, 0.9), (0.75, GOLD.base, 0.9),
                 (1, GOLD.base, 0))
    for y in (0, height - 1):
        c.area(rectangle(0, y, width, 1), edge)


@kind("arrow")
def draw_arrow(c, width, height, direction="left", state="normal"):
    """A gold arrow head without a board."""
    turn = {"left": 0, "up": 90, "right": 180, "down": 270}[direction] * math.pi / 180
    size = min(width, height) / 2 - 2
    with c.moved(width / 2, height / 2, turn=turn):
        head = polygon((-size * 0.8, 0), (size * 0.55, -size), (size * 0.2, 0), (size * 0.55, size))
        c.solid(head, GOLD if state == "normal" else Tones(GOLD.dark, "#5A3E18", GOLD.base), (1.4, 1.2), ink=EDGE,
                width=1.5)


# Signs are drawn on a square from -10 to 10, in one colour.
def eye(c, colour, shut=False):
    with c.layer():
        lids = (-10, 0), (-5, -4.6), (0, -6), (5, -4.6), (10, 0), (5, 4.6), (0, 6), (-5, 4.6)
        c.line(curve(*lids, closed=True), colour, 1.8)
        c.area(ellipse(0, 0, 3.2), colour)
        if shut:
            slash = polygon((-8, 7), (8, -7), closed=False)
            c.erase(slash, width=5)
            c.line(slash, colour, 2)


def dice(c, colour):
    c.line(board(-8, -8, 16, 16, 2), colour, 2)
    for x, y in ((-4, -4), (4, 4), (0, 0), (4, -4), (-4, 4)):
        c.area(ellipse(x, y, 1.7), colour)


def turning(c, colour):
    """An arrow that curves around a figure."""
    c.line(lambda c: (c.save(), c.scale(1, 0.55), c.arc(0, 0, 9, -0.2, 4.4), c.restore()), colour, 2.6)
    c.area(polygon((-8.5, -6.2), (0.5, -8.4), (-1.8, -0.8)), colour)


def back(c, colour):
    c.line(together(polygon((2, -8), (-6, 0), (2, 8), closed=False), polygon((-6, 0), (9, 0), closed=False)), colour, 3)


def person(c, colour):
    c.area(ellipse(0, -4.5, 4.4), colour)
    c.area(lambda c: c.arc(0, 9, 8, math.pi, 2 * math.pi), colour)


def key(c, colour):
    c.line(ellipse(-5, 0, 4), colour, 2.4)
    c.line(together(polygon((-1, 0), (9, 0), closed=False), polygon((8, 0), (8, 4), closed=False)), colour, 2.4)


def sparkle(c, colour):
    c.area(star(0, 0, 9, 2.4, 4), colour)


SIGNS = {"eye": eye, "closed-eye": functools.partial(eye, shut=True), "dice": dice, "turn": turning, "back": back,
         "person": person, "key": key, "star": sparkle}


@kind("sign")
def draw_sign(c, width, height, name, *words):
    """A symbol without a background; "mirrored" flips it, "up N" lifts it by N pixels."""
    lift = int(dict(zip(words, words[1:])).get("up", 0))
    with c.moved(width / 2, height / 2 - lift, min(width, height - 2 * lift) / 24, lines=1):
        if "mirrored" in words:
            c.scale(-1, 1)
        SIGNS[name](c, GOLD.base)


@kind("medal")
def draw_medal(c, width, height, name, state="normal", *words):
    """A round button with a sign on it."""
    x, radius = width / 2, min(width, height) / 2 - 1.5
    face = FACES["dark"][:2] if state == "normal" else RED
    c.area(ellipse(x, radius + 2, radius), "#000000", 0.4)
    gilded_disc(c, x, radius, radius, face, gold=3)
    studs(c, x, radius, radius)
    with c.moved(x, radius, radius / 19, lines=1):
        if "mirrored" in words:
            c.scale(-1, 1)
        SIGNS[name](c, GOLD.light)
