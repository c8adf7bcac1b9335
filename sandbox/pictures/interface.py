"""Window parts in a lacquer style: boards, panels, buttons, tabs, cells and rows."""
import functools
import math

import cairo

from canvas import Tones, mix, shade
from kinds import kind
from outlines import board, curve, ellipse, polygon, rectangle, together

EDGE = "#0F0B08"
GOLD = Tones("#C9993F", "#86602A", "#F6DE9C")
LACQUER = "#332820", "#211A14"
RED = "#B6412C", "#7E2518"
EMPTY = "#0F0B08", "#2E251C"
BRIGHT = "#FFF0C8"

# Top and bottom color of the face, and the light line along its top.
FACES = {
    "red": ("#C34A33", "#8E2B1D", "#E8866A"),
    "jade": ("#3D8064", "#24543F", "#7CBB9C"),
    "dark": ("#574636", "#392D22", "#7E6A54"),
    "gold": ("#D6A548", "#9A6C26", "#F8DF9C"),
}

# Quality 1 to 6: line, light line, field.
QUALITIES = (
    ("#8C877C", "#C9C4B6", "#3B3833"), ("#4F9A4C", "#9ADB86", "#22371F"), ("#3C83C8", "#94CBFA", "#1C3148"),
    ("#9558C8", "#D3A4F6", "#36204A"), ("#E08A2C", "#FFD08A", "#4A2C12"), ("#D8402E", "#FFB49A", "#4C1712"))


def gilding(x, y, width, height):
    """Light at the upper left, dark at the lower right."""
    return shade((x, y), (x + width * 0.35, y + height), GOLD.light, GOLD.base, GOLD.dark)


def falling(y, height, *colours):
    return shade((0, y), (0, y + height), *colours)


def bands(c, shape, *layers):
    """Fills a shape repeatedly, each time further inside: (inset, color)."""
    for inset, colour in layers:
        c.area(shape(inset), colour)


def gilded_board(c, x, y, width, height, radius, face, gold=2):
    """From the outside in: outline, gold edge, outline, face."""
    bands(c, functools.partial(board, x, y, width, height, radius),
          (0, EDGE), (1, gilding(x, y, width, height)), (1 + gold, EDGE), (2 + gold, falling(y, height, *face)))


def gilded_disc(c, x, y, radius, face, gold=2):
    bands(c, lambda inset: ellipse(x, y, radius - inset), (0, EDGE),
          (1, shade((x - radius, y - radius), (x + radius * 0.6, y + radius), *GOLD[2:], *GOLD[:2])),
          (1 + gold, EDGE), (2 + gold, falling(y - radius, 2 * radius, *face)))


def studs(c, x, y, radius, count=4):
    """Gold nails on the edge of a round key; twelve show that it is chosen."""
    size, middle = (2.6, GOLD.light) if count == 4 else (2, "#FFF6DC")
    for i in range(count):
        turn = i * 2 * math.pi / count + math.pi / 4
        place = x + (radius - 2.4) * math.cos(turn), y + (radius - 2.4) * math.sin(turn)
        c.area(ellipse(*place, size), EDGE)
        c.area(ellipse(*place, size * 0.65), middle)


def key_sign(c, x, y, side):
    """The square spiral in an upper corner; side 1 opens to the right, -1 to the left."""
    steps = (0, 12), (0, 0), (12, 0), (12, 8), (4, 8), (4, 4), (8, 4)
    c.save()
    c.set_line_join(cairo.LINE_JOIN_MITER)
    c.set_line_cap(cairo.LINE_CAP_SQUARE)
    c.line(polygon(*((x + side * across, y + down) for across, down in steps), closed=False), GOLD.base, 1, 0.8)
    c.restore()


def waves(c, x, y, width, height, spacing=12):
    """Rows of half rings at the foot of a panel, fading upwards."""
    with c.clipped(rectangle(x, y, width, height)):
        for row in range(int(2 * height / spacing) + 2):
            strength = 0.05 * (1 - row * spacing / 2 / height)
            foot = y + height - row * spacing / 2
            for i in range(int(width / spacing) + 2):
                middle = x + i * spacing + (spacing / 2 if row % 2 else 0)
                for radius in (spacing / 2 - 0.5, spacing / 2 - 3):
                    c.line(lambda c: c.arc(middle, foot, radius, 3.14159, 6.28318), GOLD.light, 1, strength)


def panel(c, x, y, width, height, foot=True, signs=2):
    """With one of two signs, the upper right corner is free for the key that closes the window."""
    c.area(board(x, y + 4, width, height, 8), "#000000", 0.35)
    gilded_board(c, x, y, width, height, 8, LACQUER, gold=3)
    if foot:
        waves(c, x + 10, y + height - 52, width - 20, 42)
    c.line(board(x, y, width, height, 8, 9.5), GOLD.base, 1, 0.38)
    for at, side in ((x + 13.5, 1), (x + width - 13.5, -1))[:signs]:
        key_sign(c, at, y + 13.5, side)


def title_board(c, x, y, width, height):
    """A red board with pointed ends."""

    def pointed(inset):
        left, right = x + 10 + inset * 0.4, x + width - 10 - inset * 0.4
        middle, top, bottom = y + height / 2, y + inset, y + height - inset
        return polygon((x + inset * 1.5, middle), (left, top), (right, top),
                       (x + width - inset * 1.5, middle), (right, bottom), (left, bottom))

    bands(c, pointed, (0, EDGE), (1, gilding(x, y, width, height)), (3, EDGE), (4, falling(y, height, *RED)))
    for at in (x + 15, x + width - 15):
        lozenge(c, at, y + height / 2, 3.5, 3.5, edge=0)


def lozenge(c, x, y, across, down, edge=1.6):
    outline = polygon((x - across, y), (x, y - down), (x + across, y), (x, y + down))
    if edge:
        c.line(outline, EDGE, edge)
    c.area(outline, GOLD.light)


@kind("panel")
def draw_panel(c, width, height, *words):
    """A window's background.

    "titled 190" adds a title board of that width; "stretched" omits details that must not be stretched.
    """
    title = int(dict(zip(words, words[1:])).get("titled", 0))
    top = 11 if title else 0
    panel(c, 0, top, width, height - top - 4, foot="stretched" not in words, signs=2 if width > 60 else 0)
    if title:
        title_board(c, round((width - title) / 2), 0, title, 38)


@kind("rim")
def draw_rim(c, width, height):
    """A gold edge with a shadow, to be stretched around a plain box whose edge lies 12 inside the picture's."""
    outline = functools.partial(board, 5, 5, width - 10, height - 10, 5)
    c.area(board(4, 8, width - 8, height - 9, 5), "#000000", 0.35)
    bands(c, outline, (0, EDGE), (1, gilding(5, 5, width - 10, height - 10)), (4, EDGE), (5, LACQUER[1]))
    c.erase(rectangle(12, 12, width - 24, height - 24))
    for x, side in ((16.5, 1), (width - 16.5, -1)):
        with c.moved(x, 16.5, scale=0.75):
            key_sign(c, 0, 0, side)


@kind("frame")
def draw_frame(c, width, height, *words):
    """A small board: "pointed" for a name, "flat" without its shadow, so that things can be centred on it."""
    if "flat" not in words:
        height -= 2
        c.area(board(0, 2, width, height, 5), "#000000", 0.4)
    gilded_board(c, 0, 0, width, height, 5, LACQUER)
    if "pointed" in words:
        for at in (15, width - 15):
            lozenge(c, at, height / 2, 3.5, 3.5, edge=0)


@kind("stage")
def draw_stage(c, width, height):
    """The backdrop of a small figure: sky, hills and paving in a gold frame. Its feet go 26 below the center."""
    ground = height / 2 + 8
    gilded_board(c, 0, 0, width, height, 5, ("#7FA39A", "#EBC98F"))
    with c.clipped(board(0, 0, width, height, 5, 4)):
        for x, across, up, colour in ((0.2, 0.30, 50, "#9DB8A6"), (0.8, 0.34, 42, "#9DB8A6"),
                                      (0.5, 0.3, 28, "#6F9A90")):
            c.area(ellipse(width * x, ground, width * across, up), colour)
        c.area(rectangle(0, ground, width, height), falling(ground, height - ground, "#C9C2AE", "#A59D88"))
        for y in (ground + 10, ground + 24, ground + 42):
            c.area(rectangle(0, y, width, 1), "#8A826E")
        c.area(rectangle(0, ground - 1, width, 2), "#7E7664")


@kind("title")
def draw_title(c, width, height, words=""):
    """A title board; with text only where no label can be placed over it."""
    title_board(c, 0, 0, width, height)
    c.text(words, width / 2, height / 2 + 6.5, 17, "#3A0F08")
    c.text(words, width / 2, height / 2 + 5.5, 17, "#FFE28C")


@kind("caption")
def draw_caption(c, width, height, words, form="marked"):
    """The caption of a choice, for layouts that contain only pictures; "bare" has no mark before it."""
    if form == "marked":
        lozenge(c, 5, height / 2, 3.5, 3.5, edge=0)
    c.text(words, 16 if form == "marked" else 2, height / 2 + 6, 17, "#EBE1C3", align=0, outline="#120C08")


@kind("button", states=("normal", "pressed", "pressed"))
def draw_button(c, width, height, face="red", state="normal"):
    height -= 2  # the shadow
    radius = 5 if height >= 30 else 4
    top, bottom, shine = FACES[face]
    shape = functools.partial(board, 0, 0, width, height, radius)
    if state == "disabled":
        bands(c, shape, (0, EDGE), (1, "#5C554A"), (2, "#35302A"))
    elif state == "pressed":
        bands(c, shape, (0, EDGE), (1, falling(0, height, GOLD.dark, GOLD.base)), (3, EDGE),
              (4, falling(0, height, mix(bottom, "#000000", 0.35), bottom)))
        with c.clipped(shape(4)):
            c.area(rectangle(0, 4, width, 3), "#000000", 0.35)
    else:
        c.area(board(0, 2, width, height, radius), "#000000", 0.4)
        bands(c, shape, (0, EDGE), (1, falling(0, height, GOLD.light, GOLD.base, GOLD.dark)), (3, EDGE),
              (4, falling(0, height, top, bottom)))
        with c.clipped(shape(4)):
            c.area(rectangle(0, 4, width, 1), shine, 0.9)
            c.area(rectangle(0, 5, width, (height - 8) * 0.42), shine, 0.16)


@kind("close", states=("normal", "pressed", "pressed"))
def draw_close(c, width, height, state="normal"):
    middle, radius = width / 2, min(width, height) / 2 - 1
    y = radius
    c.area(ellipse(middle, y + 1, radius + 1), "#000000", 0.4)
    gilded_disc(c, middle, y, radius, RED if state == "normal" else ("#5E1B12", "#7E2518"))
    arm = radius * 0.28
    for side in (1, -1):
        c.stroke_to((middle - arm, y - arm * side), (middle + arm, y + arm * side), BRIGHT, radius * 0.17)


@kind("tab")
def draw_tab(c, width, height, state="closed", *words):
    """Its lower edge sits on the window's gold line; "side" puts it on the window's right edge."""
    if "side" in words:
        with c.moved(width, 0, turn=math.pi / 2):
            draw_tab(c, height, width, state)
        return
    top = 0 if state == "open" else 3

    def shape(inset):
        cut = 7 + inset * 0.4
        return polygon((inset, height), (inset, top + cut), (cut, top + inset), (width - cut, top + inset),
                       (width - inset, top + cut), (width - inset, height))

    if state == "open":
        bands(c, shape, (0, EDGE), (1, falling(0, height, GOLD.light, GOLD.base)), (3, EDGE),
              (4, falling(0, height, *RED)))
    else:
        bands(c, shape, (0, EDGE), (1, GOLD.dark), (2, falling(top, height - top, "#43362A", "#2C231B")))


@kind("row")
def draw_row(c, width, height, state="plain"):
    """An entry of a list that can be chosen: plain, chosen or pressed."""
    line, top, bottom = {"plain": ("#6B4E2A", "#3A2F25", "#261E17"), "chosen": (GOLD.light, "#8A3324", "#5A1D13"),
                         "pressed": (GOLD.base, "#4E1A11", "#6E2418")}[state]
    shape = functools.partial(board, 0, 0, width, height, 5)
    bands(c, shape, (0, EDGE), (1, line), (2.5, EDGE), (3.5, falling(0, height, top, bottom)))
    with c.clipped(shape(3.5)):
        c.area(rectangle(0, 3 if state != "pressed" else 0, width, 1), mix(top, "#FFFFFF", 0.3), 0.7)
        waves(c, 0, height - 30, width, 27)


@kind("entry")
def draw_entry(c, width, height, state="plain"):
    """A list row for a frame of the same width."""
    if state == "chosen":
        c.area(rectangle(4, 0, width - 8, height), falling(0, height, "#8A3324", "#5A1D13"))
        for at in (13, width - 13):
            lozenge(c, at, height / 2, 3, 3, edge=0)
    with c.moved(4, height - 1):
        draw_divider(c, width - 8, 1)


@kind("cell")
def draw_cell(c, width, height, quality="0", state="plain"):
    """A place for an item: quality 0 is empty, 1 to 6 as the item's; plain, chosen or locked."""
    level = int(quality)
    if level:
        line, light, field = QUALITIES[level - 1]
        inner = mix(field, "#000000", 0.3), field
    else:
        line, light, inner = "#5E4A34", "#5E4A34", ("#17120D", "#2A2119")
    bands(c, lambda inset: rectangle(inset, inset, width - 2 * inset, height - 2 * inset),
          (0, EDGE), (1, line), (2, EDGE), (3, falling(0, height, *inner)))
    if level:
        for inset, colour in ((2, line), (1, light)):
            c.area(together(rectangle(inset, inset, width - 2 * inset, 1),
                            rectangle(inset, inset, 1, height - 2 * inset)), colour)
        quality_signs(c, width, height, level, line, light)
    if state == "locked":
        padlock(c, width / 2, height / 2)
    if state == "chosen":
        c.area(together(rectangle(0, 0, width, 2), rectangle(0, height - 2, width, 2),
                        rectangle(0, 0, 2, height), rectangle(width - 2, 0, 2, height)), GOLD.light)


def quality_signs(c, width, height, level, line, light):
    """Corner triangles and lozenges, so that the level shows without colours too."""
    size = (0, 5, 7, 9, 10, 11)[level - 1]
    for right, lower in ((0, 0), (1, 0), (0, 1), (1, 1)) if size else ():
        if level == 2 and right != lower:
            continue
        x, y = (width - 1 if right else 1), (height - 1 if lower else 1)
        into, down = (-size if right else size), (-size if lower else size)
        c.area(polygon((x, y), (x + into, y), (x, y + down)), line if right and lower else light)
    if level >= 5:
        for y in (3.5, height - 3.5):
            lozenge(c, width / 2, y, 4.5, 2.5)
    if level == 6:
        for x in (3.5, width - 3.5):
            lozenge(c, x, height / 2, 2.5, 4.5)


def padlock(c, x, y, colour="#8E8268"):
    c.line(curve((x - 5, y + 2), (x - 5, y - 3), (x, y - 7), (x + 5, y - 3), (x + 5, y + 2)), colour, 2.4)
    c.area(rectangle(x - 7.5, y, 15, 11), colour)
    c.area(rectangle(x - 1, y + 3, 2, 5), "#17120D")


@kind("header")
def draw_header(c, width, height):
    """The strip behind the title of a section."""
    fade = shade((0, 0), (width, 0), (0, "#7E2518", 0.95), (0.6, "#7E2518", 0.5), (1, "#7E2518", 0))
    c.area(rectangle(0, 1, width, height - 2), fade)
    for y in (0, height - 1):
        c.area(rectangle(0, y, width, 1), shade((0, 0), (width, 0), (0, GOLD.base, 0.9), (1, GOLD.base, 0)))
    lozenge(c, 9, height / 2, 3.5, 3.5, edge=0)


@kind("divider")
def draw_divider(c, width, height):
    c.area(rectangle(0, 0, width, height),
           shade((0, 0), (width, 0), (0, GOLD.dark, 0), (0.2, GOLD.dark), (0.8, GOLD.dark), (1, GOLD.dark, 0)))
