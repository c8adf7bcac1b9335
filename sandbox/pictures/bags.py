"""The boards of the bag and of the sub-bags. Their cells lie where the windows put the items."""
from canvas import shade
from icons import draw_icon
from interface import BRIGHT, GOLD, draw_button, draw_cell, draw_title, panel
from kinds import kind
from outlines import rectangle

QUIET = "#A99F88"


def titled_panel(c, x, width, height, title, title_width):
    panel(c, x, 11, width, height - 15)
    with c.moved(round(x + (width - title_width) / 2), 0):
        draw_title(c, title_width, 31, title)


def cells(c, x, y, columns, rows, side):
    for row in range(rows):
        for column in range(columns):
            with c.moved(x + column * side, y + row * side):
                draw_cell(c, side, side)


@kind("bag")
def draw_bag(c, width, height):
    """Keep the places in step with sandbox/data/files/gui/itemdialog.xml."""
    with c.moved(scale=2, lines=2):
        titled_panel(c, 0, width / 2, height / 2, "Hành trang", 170)
        cells(c, 16, 48, 7, 6, 42)
        cells(c, 16, 308, 2, 1, 42)
        for x in (16, 58):
            with c.layer(0.18):
                draw_icon(c, "cloth bag", x + 8, 316, 26)
        for x, face, words in ((112, "dark", "Sạp hàng"), (214, "jade", "Sắp xếp")):
            with c.moved(x, 311):
                draw_button(c, 96, 38, face)
                c.text(words, 48, 23, 15, BRIGHT)
        for y, picture, words in ((358, "silver", "Bạc"), (383, "gold ingot", "Vàng"), (408, "token", "Thưởng")):
            c.area(rectangle(16, y, 294, 23), "#0F0B08", 0.55)
            c.area(rectangle(16, y + 22, 294, 1), shade((16, 0), (310, 0), (0, GOLD.dark, 0.8), (1, GOLD.dark, 0.1)))
            draw_icon(c, picture, 19, y + 1, 21)
            c.text(words, 44, y + 17, 14 if len(words) < 6 else 11, QUIET, align=0)


@kind("sub-bag")
def draw_sub_bag(c, width, height, columns, rows):
    """The window puts its cells of 38 four to the right of the middle and 22 below it."""
    columns, rows = int(columns), int(rows)
    titled_panel(c, 8, width - 8, height, "Túi phụ", 116)
    cells(c, (width - 38 * columns) // 2 + 4, (height - 38 * rows) // 2 + 22, columns, rows, 38)
