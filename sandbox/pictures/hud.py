"""The pictures of the HUD. Most are drawn at twice their size in the layout, so that they stay sharp when scaled."""
import functools
import math

from canvas import Tones, shade
from controls import FILLINGS
from icons import draw_icon
from interface import (BRIGHT, EDGE, EMPTY, GOLD, LACQUER, RED, bands, falling, gilded_board, gilded_disc, lozenge,
                       studs)
from kinds import kind
from outlines import board, ellipse, polygon, rectangle, rounded

DISCS = {"dark": ("#4A3B2D", "#241C15"), "red": ("#A03A27", "#5E1B12"), "jade": ("#38745B", "#1C4232"),
         "blue": ("#37607F", "#1C3148")}

# The avatar's center from the screen's upper left corner, and the ring of the two gauges around it.
AVATAR_CENTER, GAUGE_INNER, GAUGE_OUTER = 45, 32.5, 40.5


def gilded_ring(c, x, y, radius, gold):
    """A gold edge between two lines of ink; what lies inside shows through."""
    with c.layer():
        gilded_disc(c, x, y, radius, EMPTY, gold)
        c.erase(ellipse(x, y, radius - gold - 2))


@kind("function")
def draw_function(c, width, height, name, caption="", disc="dark"):
    """A round key with an icon, and below it a caption unless that is ""."""
    with c.moved(scale=2, lines=2):
        x = width / 4
        radius = x - (3 if caption else 1)
        y = radius + 0.5
        c.area(ellipse(x, y + 1, radius + 0.5), "#000000", 0.4)
        gilded_disc(c, x, y, radius, DISCS[disc], gold=1.6)
        size = radius * 1.56
        draw_icon(c, name, x - size / 2, y - size / 2 - (0.8 if caption else 0), size)
    if caption:
        size = 19
        c.select_font_face("Roboto Medium")
        c.set_font_size(size)
        size *= min(1, (width - 11) / c.text_extents(caption).x_advance)
        c.text(caption, width / 2, height - 8, size, BRIGHT, outline="#120C08", width=6)


@kind("skill-key")
def draw_skill_key(c, width, height, state="normal"):
    """The program lays the icon over the inner 85 %. "chosen" is the bright edge alone."""
    with c.moved(scale=width / 64):
        if state == "chosen":
            c.line(ellipse(32, 32, 29.4), "#FFF0B0", 4.6)
            c.line(ellipse(32, 32, 29.4), "#FFFFFF", 1.6)
            studs(c, 32, 32, 31.8, 12)
            return
        gilded_ring(c, 32, 32, 32, 3)
        c.area(ellipse(32, 32, 27.4), "#17120D", 0.62)
        c.line(ellipse(32, 32, 21), GOLD.base, 1, 0.22)
        c.area(polygon((32, 27), (37, 32), (32, 37), (27, 32)), GOLD.base, 0.3)
        studs(c, 32, 32, 31.8)


@kind("avatar-frame")
def draw_avatar_frame(c, width, height):
    """The program fits the portrait into this picture's width. It shades the portrait's edge."""
    c.line(ellipse(width / 2, height / 2, width / 2 - 2.5), "#000000", 3, 0.3)


@kind("avatar-ring")
def draw_avatar_ring(c, width, height):
    """Lies over the portrait and the two gauges, and has a board for the level at its foot."""
    x = AVATAR_CENTER
    with c.moved(scale=2):
        for radius, gold in ((GAUGE_OUTER + 3.2, 1.6), (GAUGE_INNER + 1, 1.2)):
            with c.layer():
                gilded_disc(c, x, x, radius, (EDGE, EDGE), gold)
                c.erase(ellipse(x, x, radius - gold - 1.6))
        lozenge(c, x, 8, 3.6, 6.5)
        gilded_board(c, x - 17, 73, 34, 20, 3, DISCS["red"], gold=1)


@kind("gauge-track")
def draw_gauge_track(c, width, height):
    c.area(ellipse(width / 2, height / 2 + 2, width / 2 - 2), "#000000", 0.35)
    c.area(ellipse(width / 2, height / 2, width / 2 - 6), falling(0, height, *EMPTY))


@kind("gauge-arc")
def draw_gauge_arc(c, width, height, side, colour):
    """The left or right half of the ring, without the part that the level's board hides."""
    tones = FILLINGS[colour]
    x, y = (width / 2 if side == "left" else 0), GAUGE_OUTER - 0.5
    with c.moved(scale=2):
        c.line(ellipse(x, y, (GAUGE_INNER + GAUGE_OUTER) / 2), tones.dark, GAUGE_OUTER - GAUGE_INNER)
        c.line(ellipse(x, y, GAUGE_OUTER - 2.6), tones.base, 5.2)
        c.line(ellipse(x, y, GAUGE_OUTER - 1.6), tones.light, 1.2)


@kind("map-ring")
def draw_map_ring(c, width, height):
    """Its hole is the mini map's circle."""
    x = width / 2
    gilded_ring(c, x, x, x, 5)
    c.line(ellipse(x, x, x - 8.5), "#000000", 3, 0.25)
    for across, down in ((-1, 0), (1, 0), (0, 1)):
        lozenge(c, x + across * (x - 4.5), x + down * (x - 4.5), 4, 4)


@kind("map-title")
def draw_map_title(c, width, height):
    """The program places it 10 points left of the name, so the board stands at the right of the picture."""
    gilded_board(c, 23, 0, width - 23, height, 4, RED, gold=1.4)


@kind("map-arrow")
def draw_map_arrow(c, width, height):
    """Points down, with its middle at the top edge's middle as far as the picture allows."""
    x = width / 2
    c.solid(polygon((x, height - 2), (2, 2), (x, height * 0.3), (width - 2, 2)), Tones("#FFFBE8", "#FFD24A"), (3, 0),
            ink=EDGE, width=1.8)


@kind("map-pin")
def draw_map_pin(c, width, height):
    """The player on the world map; its tip is at the top."""
    x, radius = width / 2, width / 2 - 2
    y = height - radius - 2
    pin = lambda c: (c.move_to(x, 2), c.arc(x, y, radius, -0.55, math.pi + 0.55), c.close_path())
    c.solid(pin, Tones("#4FD25A", "#2A8A3A", "#B4F5B0"), (2, 1), ink=EDGE, width=1.5)
    c.area(ellipse(x, y, radius * 0.4), BRIGHT)


@kind("stick")
def draw_stick(c, width, height, part="base"):
    x = width / 4
    with c.moved(scale=2):
        if part == "knob":
            gilded_disc(c, x, x, x, RED, gold=2)
            c.line(ellipse(x, x, x * 0.55), GOLD.base, 1, 0.7)
            c.line(lambda c: c.arc(x, x, x - 8, math.pi * 1.08, math.pi * 1.45), "#FFFFFF", 2, 0.45)
            lozenge(c, x, x, 5, 5)
            return
        c.area(ellipse(x, x, x - 1), "#17120D", 0.36)
        c.line(ellipse(x, x, x - 2), EDGE, 3.6, 0.6)
        c.line(ellipse(x, x, x - 2), GOLD.base, 1.6, 0.9)
        c.line(ellipse(x, x, x * 0.62), GOLD.light, 1, 0.25)
        for i in range(8):
            with c.moved(x, x, turn=i * math.pi / 4):
                if i % 2:
                    c.area(ellipse(0, 11 - x, 1.8), GOLD.light, 0.6)
                else:
                    c.area(polygon((0, 7 - x), (7, 16 - x), (0, 13.5 - x), (-7, 16 - x)), GOLD.light, 0.85)


@kind("player-plate")
def draw_player_plate(c, width, height):
    """Beside the avatar: the PK button lies on its upper half, the numbers of HP and MP on the dark lower one."""
    with c.moved(scale=2):
        gilded_board(c, 0, 0, width / 2, height / 2, 4, LACQUER, gold=1)
        with c.clipped(board(0, 0, width / 2, height / 2, 4, 3)):
            c.area(rectangle(0, 30, width / 2, height / 2), "#120D09")
            c.area(rectangle(0, 30, width / 2, 0.7), GOLD.dark)
    c.text("Chế độ", 148, 40, 24, "#EBE1C3", align=1)


@kind("tray")
def draw_tray(c, width, height):
    """A see-through board behind a group of keys, so that their captions can be read over any ground."""
    with c.moved(scale=2):
        shape = functools.partial(board, 0, 0, width / 2, height / 2, 4)
        c.area(shape(0), "#17120D", 0.78)
        c.line(shape(0.5), EDGE, 1, 0.6)
        c.line(shape(1.5), GOLD.base, 1, 0.75)


@kind("upright-filling")
def draw_upright_filling(c, width, height, colour, across):
    """A strip along the picture's left edge that fills upwards."""
    tones, across = FILLINGS[colour], int(across)
    c.area(rectangle(0, 0, across, height), tones.dark)
    c.area(rectangle(0, 0, across * 0.6, height), tones.base)
    c.area(rectangle(1, 0, 2, height), tones.light)


@kind("experience")
def draw_experience(c, width, height, part):
    if part == "groove":
        bands(c, lambda inset: rectangle(0, inset, width, height - 2 * inset), (0, EDGE), (1, GOLD.dark),
              (2, falling(0, height, *EMPTY)))
    elif part == "filling":
        tones = FILLINGS["experience"]
        c.area(rectangle(0, 0, width, height), tones.dark)
        c.area(rectangle(0, 0, width, height / 2), tones.base)
        c.area(rectangle(0, 0, width, 1), tones.light)
    elif part == "tick":
        c.area(rectangle(0, 0, width / 2, height), EDGE)
        c.area(rectangle(width / 2, 0, width / 2, height), GOLD.dark)
    else:
        with c.moved(scale=2):
            gilded_board(c, 0, 0, width / 2, height / 2, 0, RED, gold=1)


@kind("plate")
def draw_plate(c, width, height, face="dark"):
    """A low board for a short text, with more room inside than a button."""
    gilded_board(c, 0, 0, width, height, 3, DISCS[face], gold=1)


@kind("round-sign")
def draw_round_sign(c, width, height, sign, disc="dark"):
    """A small round key in the middle of the picture: plus, minus, fold or bin."""
    with c.moved(width / 2, height / 2, height / 24):
        gilded_disc(c, 0, 0, 12, DISCS[disc], gold=1.2)
        lines = {"plus": (((-5, 0), (5, 0)), ((0, -5), (0, 5))), "minus": (((-5, 0), (5, 0)),),
                 "fold": (((-2, -5), (3, 0), (-2, 5)),),
                 "bin": (((-5.5, -4), (5.5, -4)), ((-1.5, -6.5), (1.5, -6.5)),
                         ((-4, -1), (-3, 6), (3, 6), (4, -1)))}[sign]
        for points in lines:
            c.line(polygon(*points, closed=False), "#FFE28C", 1.8 if sign == "bin" else 2.6)


@kind("target-frame")
def draw_target_frame(c, width, height):
    """Lies over the portrait and its two gauges. The frame's origin is 14 right of and 43 below the middle."""
    with c.moved(width / 2 + 14, height / 2 + 43), c.layer():
        gilded_board(c, -52, -80, 172, 48, 4, LACQUER, gold=1)
        c.area(rectangle(-40, -60, 152, 1), shade((-40, 0), (112, 0), (0, GOLD.dark), (1, GOLD.dark, 0)))
        gilded_board(c, -126, -71, 84, 56, 0, EMPTY, gold=2)
        c.erase(rectangle(-93, -66, 46, 46))
        for x, across in ((-121, 14), (-105, 10)):
            c.erase(rectangle(x, -66, across, 46), 0.9)


@kind("signal")
def draw_signal(c, width, height, bars):
    colour = ("#F03C3C", "#FFD23C", "#3CDC3C")[int(bars) - 1]
    for i in range(3):
        bar = functools.partial(lambda inset, i: rectangle(5 * i + inset, 7 - 3.5 * i + inset, 6 - 2 * inset,
                                                           6 + 3.5 * i - 2 * inset), i=i)
        bands(c, bar, (0, EDGE), (1, colour if i < int(bars) else "#6A6255"))


@kind("battery")
def draw_battery(c, width, height, part="frame"):
    if part == "filling":
        c.area(rectangle(0, 0, width, height), "#9ADB86")
        return
    c.area(rectangle(width - 4, height / 2 - 3, 4, 6), EDGE)
    bands(c, lambda inset: rounded(inset, inset, width - 2 - 2 * inset, height - 2 * inset, 1.5), (0, EDGE),
          (1, "#EBE1C3"), (2, EDGE))
    c.area(rectangle(width - 3, height / 2 - 2, 2, 4), "#EBE1C3")


@kind("box-cell")
def draw_box_cell(c, width, height):
    """A see-through place for a worn treasure box."""
    with c.moved(scale=2), c.layer():
        gilded_board(c, 0, 0, width / 2, height / 2, 3, EMPTY, gold=1)
        c.erase(board(0, 0, width / 2, height / 2, 3, 3), 0.38)
    with c.layer(0.22):
        draw_icon(c, "chest", width * 0.2, height * 0.2, width * 0.6)
