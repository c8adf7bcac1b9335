"""The boards of the trade window, the stalls, the storage and the NPC shop. Their cells lie where the windows put items."""
from bags import QUIET, titled_panel
from canvas import shade
from icons import draw_icon
from interface import GOLD, draw_cell, panel
from kinds import kind
from outlines import rectangle


def strip(c, x, y, width, height):
    """A dark band with a golden line below it, for a name or an amount."""
    c.area(rectangle(x, y, width, height), "#0F0B08", 0.6)
    c.area(rectangle(x, y + height - 1, width, 1),
           shade((x, 0), (x + width, 0), (0, GOLD.dark, 0.1), (0.5, GOLD.dark, 0.9), (1, GOLD.dark, 0.1)))


def grid(c, x, y, columns, rows, row_pitch):
    for row in range(rows):
        for column in range(columns):
            with c.moved(x + column * 38, round(y + row * row_pitch)):
                draw_cell(c, 38, 38)


@kind("trade-table")
def draw_trade_table(c, width, height):
    panel(c, 0, 0, width, height - 4)
    for top in (48, 250):
        strip(c, 62, top - 30, width - 124, 24)
        grid(c, 27, top, 8, 3, 39)
        strip(c, 27, top + 127, 222, 26)
        draw_icon(c, "silver", 30, top + 129, 22)


@kind("stall")
def draw_stall(c, width, height):
    panel(c, 0, 0, width, height - 4)
    strip(c, 46, 22, width - 92, 26)
    grid(c, 28, 64, 7, 6, 38)


@kind("chest")
def draw_chest(c, width, height):
    titled_panel(c, 0, width, height + 4, "Rương đồ", 150)
    strip(c, 25, 42, 266, 24)
    c.text("Chủ rương", 32, 59, 14, QUIET, align=0)
    grid(c, 25, 70, 7, 6, 39.2)
