"""What the windows of the older client are made of: panels, buttons with captions, plaques, wells, cells and gauges.

The program puts no labels on most of its buttons, so their captions are part of the picture. A caption that is too wide
gets smaller letters.
"""
import functools

from canvas import Canvas
from controls import FILLINGS
from icons import draw_icon
from interface import (BRIGHT, EDGE, EMPTY, FACES, GOLD, LACQUER, RED, bands, draw_button, falling, gilded_board, gilding,
                       panel, title_board)
from kinds import kind
from outlines import board, ellipse, polygon, rectangle

TEXT, TITLE, QUIET, OFF = "#EBE1C3", "#FFE28C", "#A99F88", "#7C7465"
CONDENSED, SIGNS = "Roboto Condensed", "LXGW WenKai"
STATES = "normal", "pressed", "pressed"
LETTERS = {"normal": BRIGHT, "pressed": "#E9C98A", "disabled": OFF}


@functools.lru_cache(maxsize=None)
def text_width(words, size, font="Roboto Medium", bold=False):
    c = Canvas(1, 1)
    c.select_font_face(font, 0, int(bold))
    c.set_font_size(size)
    return c.text_extents(words).x_advance


def write(c, words, x, y, size, colour=TEXT, room=None, font="Roboto Medium", bold=False, **more):
    """Text whose line is centered at y. It shrinks, but not below 8, until it fits into `room`."""
    while room and size > 8 and text_width(words, size, font, bold) > room:
        size -= 0.5
    c.text(words, x, y + size * 0.36, size, colour, font, bold, **more)


# ---- Panels

def window(c, width, height, title=""):
    """A large panel. Its title stands inside, so that the panel fills the picture."""
    panel(c, 0, 0, width, height)
    if title:
        across = round(text_width(title, 18, SIGNS, True)) + 56
        title_board(c, round((width - across) / 2), 6, across, 29)
        write(c, title, width / 2, 21.5, 17, "#3A0F08", font=SIGNS, bold=True)
        write(c, title, width / 2, 20.5, 17, TITLE, font=SIGNS, bold=True)


def small_panel(c, x, y, width, height, radius=5):
    gilded_board(c, x, y, width, height, radius, LACQUER, gold=1)


def well(c, x, y, width, height, chosen=False):
    """A dark sunken area for lists, values and typed text."""
    shape = functools.partial(board, x, y, width, height, 3)
    bands(c, shape, (0, GOLD.light if chosen else GOLD.dark), (1, falling(y, height, "#120E0A", "#241C15")))
    with c.clipped(shape(1)):
        c.area(rectangle(x, y + 1, width, 2), "#000000", 0.5)


def groove(c, x, y, width, height):
    """The empty part of a gauge, in the panel's picture; the program lays the filling over it."""
    c.area(rectangle(x - 2, y - 2, width + 4, height + 4), EDGE)
    c.area(rectangle(x - 1, y - 1, width + 2, height + 2), falling(y, height, GOLD.dark, GOLD.base))
    c.area(rectangle(x, y, width, height), falling(y, height, *EMPTY))


def cell(c, x, y, width, height=None):
    """An empty place for an item."""
    height = height or width
    bands(c, lambda inset: rectangle(x + inset, y + inset, width - 2 * inset, height - 2 * inset),
          (0, EDGE), (1, "#5E4A34"), (2, EDGE), (3, falling(y, height, "#17120D", "#2A2119")))


def row(c, x, y, width, height, chosen=False):
    c.area(board(x, y, width, height, 3), GOLD.base if chosen else "#7A6247")
    c.area(board(x, y, width, height, 3, 1), falling(y, height, *(("#5C4520", "#3C2D17") if chosen
                                                                 else ("#463829", "#382C20"))))


def line(c, x, y, width):
    c.area(rectangle(x, y, width, 1), GOLD.dark, 0.45)


# ---- Buttons

def button(c, x, y, width, height, caption="", face="dark", state="normal", size=None):
    """Below 24 high the gold edge is one pixel wide. "|" in the caption begins a new line."""
    room = width - (8 if height >= 24 else 4)
    with c.moved(x, y):
        if height >= 24:
            draw_button(c, width, height, face, state)
            height -= 2
        else:
            thin_button(c, width, height, face, state)
        lines = caption.split("|")
        size = size or (18 if height >= 44 else 16 if height >= 32 else 14 if height >= 24 else 12 if height >= 20 else 11)
        if len(lines) > 1:
            size = min(size, 12)
        colour = "#3A2410" if face == "gold" and state == "normal" else LETTERS[state]
        for i, words in enumerate(lines):
            y = height / 2 + (i - (len(lines) - 1) / 2) * (size + 3) + (state == "pressed")
            write(c, words, width / 2, y, size, colour, room=room)


def thin_button(c, width, height, face, state):
    top, bottom, shine = FACES[face]
    edge, inner = (GOLD.light, GOLD.dark), (top, bottom)
    if state == "pressed":
        edge, inner = (GOLD.dark, GOLD.base), ("#1E1712", bottom)
    elif state == "disabled":
        edge, inner = ("#5C554A", "#5C554A"), ("#35302A", "#35302A")
    bands(c, functools.partial(board, 0, 0, width, height, 3), (0, EDGE), (1, falling(0, height, *edge)),
          (2, falling(0, height, *inner)))
    if state == "normal":
        c.area(rectangle(4, 2, width - 8, 1), shine, 0.8)


@kind("older-button", STATES)
def draw_older_button(c, width, height, caption, *words):
    """A button with its caption, a face (dark, red, jade, gold) and a state.

    "size 12" sets the letters, "foot 6" leaves so many pixels free below the button, "left 11" a tip at its left side.
    """
    options = dict(zip(words, words[1:]))
    face, state = (next((word for word in words if word in known), first)
                   for known, first in ((FACES, "dark"), (LETTERS, "normal")))
    left = int(options.get("left", 0))
    button(c, left, 0, width - left, height - int(options.get("foot", 0)), caption, face, state,
           float(options.get("size", 0)) or None)
    if left:
        y = (height - 3) / 2
        c.area(polygon((left - 8, y), (left + 1, y - 6), (left + 1, y + 6)), EDGE)
        c.area(polygon((left - 5.5, y), (left + 1, y - 4), (left + 1, y + 4)), GOLD.base)


@kind("plaque", STATES)
def draw_plaque(c, width, height, icon, caption, state="normal"):
    """A key of the HUD: an icon over its caption. The program shows it at 0.5 or 0.6 of its size."""
    edge, inner = (3, 6) if width > 60 else (1.5, 4)
    shape = functools.partial(board, 0, 0, width, height, 7)
    gold = gilding(0, 0, width, height) if state == "normal" else falling(0, height, GOLD.dark, GOLD.base)
    bands(c, shape, (0, EDGE), (1, gold), (1 + edge, EDGE),
          (2 + edge, falling(0, height, *(("#7E2518", "#A83A27") if state == "pressed" else ("#4A3B2D", "#1E1712")))))
    letters = round(width * 0.235)
    size = height - letters - inner - 5
    with c.layer(0.45 if state == "disabled" else 1):
        draw_icon(c, icon, (width - size) / 2, inner, size)
    write(c, caption, width / 2, height - inner - 2 - letters * 0.36, letters, OFF if state == "disabled" else "#FFE9B0",
          width - 2 * inner - 1, CONDENSED, True, outline="#120C08")


@kind("older-tab", STATES)
def draw_side_tab(c, width, height, caption, state="closed"):
    """A tab at a window's right edge: open or closed."""
    is_open = state in ("open", "pressed")

    def shape(inset):
        cut = 7 + inset * 0.4
        return polygon((0, inset), (width - cut, inset), (width - inset, cut), (width - inset, height - cut),
                       (width - cut, height - inset), (0, height - inset))

    bands(c, shape, (0, EDGE), (1, falling(0, height, *((GOLD.light, GOLD.base) if is_open else (GOLD.dark, GOLD.dark)))),
          (2, EDGE), (3, falling(0, height, *(RED if is_open else ("#43362A", "#2C231B")))))
    write(c, caption, width / 2 - 2, height / 2, 13, TITLE if is_open else "#CDBF9C", room=width - 10)


# ---- Gauges

@kind("bar")
def draw_bar(c, width, height, colour):
    """The filling of a groove, from edge to edge; the program cuts or shrinks it."""
    tones = FILLINGS[colour]
    c.area(rectangle(0, 0, width, height), tones.dark)
    c.area(rectangle(0, 0, width, height / 2), tones.base)
    c.area(rectangle(0, 0, width, 1), tones.light)


def skill_ring(c, x, y, radius):
    """The program lays the skill's icon over its middle."""
    c.area(ellipse(x, y, radius), EDGE)
    c.area(ellipse(x, y, radius * 0.98), gilding(x - radius, y - radius, 2 * radius, 2 * radius))
    c.area(ellipse(x, y, radius * 0.91), EDGE)
    c.area(ellipse(x, y, radius * 0.88), falling(y - radius, 2 * radius, *EMPTY))


@kind("skill-ring")
def draw_skill_ring(c, width, height):
    skill_ring(c, width / 2, height / 2, width / 2)
