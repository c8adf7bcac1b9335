"""The boards of the crafting window, the make-to box and the treasure wheel, and the animations of their results."""
import math

from bags import QUIET, titled_panel
from canvas import Tones, mix
from groups import Strip
from icons import draw_icon
from interface import EDGE, GOLD, draw_cell, gilded_board, gilded_disc, lozenge, key_sign, panel, studs, title_board
from kinds import kind
from outlines import ellipse, polygon, rectangle, star

DARK = "#0F0B08", "#241C15"
NIGHT = "#1B2C52", "#101A33"
VELVET = "#6E1F14", "#3A120C"
STEPS = 10


def well(c, x, y, width, height):
    """A dark box for a list or an amount."""
    gilded_board(c, x, y, width, height, 3, DARK, gold=1)


def cell(c, x, y, side):
    with c.moved(x - side / 2, y - side / 2):
        draw_cell(c, side, side)


@kind("forge")
def draw_forge(c, width, height):
    panel(c, 0, 0, width, height - 4, foot=False, signs=0)
    title_board(c, 90, 10, 220, 31)
    draw_icon(c, "sabre", 24, 14, 30)
    c.text("Danh sách", 24, 63, 14, QUIET, align=0)
    well(c, 19, 70, 318, 106)
    for x in (30, 272):
        c.area(rectangle(x, 200, 66, 1), GOLD.base, 0.6)
    for x in (100, 268):
        lozenge(c, x, 200.5, 3, 3, edge=0)
    well(c, 19, 219, 318, 139)
    c.area(rectangle(21, 221, 314, 23), GOLD.dark, 0.25)
    well(c, 115, 409, 118, 16)
    well(c, 240, 406, 97, 24)
    draw_icon(c, "silver", 242, 408, 20)


def forge_bar(c):
    c.solid(rectangle(0, 0, c.width, c.height), Tones("#F08A2C", "#B6412C", "#FFE28C"), (0, 2), width=0)


@kind("make-to-box")
def draw_make_to_box(c, width, height):
    titled_panel(c, 0, width, height, "Nguyệt Quang Bảo Hạp", 240)
    well(c, 120, 38, 130, 24)
    c.text("Chi phí", 112, 55, 14, QUIET, align=1)
    draw_icon(c, "silver", 124, 40, 20)
    gilded_board(c, 20, 68, width - 40, 148, 6, NIGHT, gold=2)
    x, y = width / 2, 142
    for radius, alpha in ((68, 0.08), (56, 0.10), (42, 0.16)):
        c.area(ellipse(x, y, radius), "#CFE0FF", alpha)
    c.line(ellipse(x, y, 62), GOLD.base, 1, 0.7)
    for n in range(22):
        c.area(star(32 + n * 131 % 286, 78 + n * 47 % 128, 2 + n % 3, 0.8, 4), "#CFE0FF", 0.5)
    for right in (-86, 86):
        for down in (-36, 36):
            c.stroke_to((x, y), (x + right, y + down), GOLD.base, 1.4, 0.8)
            cell(c, x + right, y + down, 48)
    cell(c, x, y, 52)
    well(c, 20, 220, width - 40, 55)


def treasure_wheel(c):
    # One color instead of the panel's gradient, which shows stripes in the 16 bits of a sprite pack.
    gilded_board(c, 0, 0, c.width, c.height - 4, 8, ("#292018", "#292018"), gold=3)
    key_sign(c, 13.5, 13.5, 1)
    key_sign(c, c.width - 13.5, 13.5, -1)
    x, y = c.width / 2, 194
    title_board(c, x - 95, 4, 190, 33)
    gilded_board(c, x - 130, y - 130, 260, 260, 8, VELVET, gold=3)
    with c.clipped(rectangle(x - 76, y - 76, 152, 152)):
        c.area(star(x, y, 150, 30, 16), "#FFD08A", 0.16)
    c.line(rectangle(x - 76, y - 76, 152, 152), GOLD.base, 1, 0.7)
    gilded_disc(c, x, y, 42, DARK)
    studs(c, x, y, 40, 8)
    cell(c, x, y, 40)
    for column in range(-2, 3):
        for row in range(-2, 3):
            if 2 in (abs(column), abs(row)):
                cell(c, x + 50 * column, y + 50 * row, 40)
    for side, chest in ((-1, "red chest"), (1, "gold chest")):
        draw_icon(c, chest, x + side * 164 - 26, y - 26, 52)


def around(c, turn, radius):
    return c.width / 2 + radius * math.cos(turn * math.tau), c.height / 2 + radius * math.sin(turn * math.tau)


def sparks(c, step):
    """Two rings of sparks that turn against each other, without a visible start."""
    for ring, (radius, direction) in enumerate(((62, 1), (40, -1))):
        c.line(ellipse(c.width / 2, c.height / 2, radius), "#FFB04A", 1.5)
        for n in range(6):
            at = around(c, (n + direction * step / STEPS) / 6, radius)
            c.area(star(*at, 11 - 3 * ring, 2.5, 4), "#FFF0C8")


def verdict(c, words, color, fade):
    with c.layer(fade):
        c.text(words, c.width / 2, c.height / 2 + 9, 26, color, bold=True, outline=EDGE, width=5)


def burst(c, step, color):
    grown, fade = (step + 1) / STEPS, min(1.0, (STEPS - step) / 4)
    light, middle = mix(color, "#FFFFFF", 0.6), (c.width / 2, c.height / 2)
    c.area(star(*middle, 40 + 58 * grown, 22, 12), color, 0.55 * fade)
    c.line(ellipse(*middle, 20 + 72 * grown), light, 5 * fade, 0.8 * fade)
    for n in range(10):
        c.area(star(*around(c, n / 10 + 0.03, (55 + n % 2 * 35) * grown), 8, 2, 4), light, fade)
    verdict(c, "Thành công", light, fade)


def shards(c, step, color):
    grown, fade = (step + 1) / STEPS, min(1.0, (STEPS - step) / 4)
    for n in range(9):
        x, y = around(c, n / 9, 16 + 50 * grown)
        c.area(ellipse(x, y - 10 * grown, 14 + 10 * grown), "#6A6258", 0.4 * fade)
        y += 24 * grown * grown
        c.area(polygon((x - 6, y), (x + 2, y - 9), (x + 5, y + 6)), color, fade)
    verdict(c, "Thất bại", "#FF8A7A", fade)


def animation(group, frame, draw, *words):
    return Strip("interfaces", group, (200, 200), draw, [(frame, step, *words) for step in range(STEPS)], delay=80)


def strips():
    yield Strip("interfaces", 151, (417, 460), treasure_wheel, [(0,)])
    yield Strip("interfaces", 152, (112, 10), forge_bar, [(0,)])
    yield animation(19, 103, sparks)
    for group, frame, color in ((19, 100, "#8EC4FF"), (19, 101, "#7CE08A"), (19, 102, "#F0C83C"),
                                (31, 50, "#7CE08A"), (31, 51, "#C08CFF"), (31, 52, "#F0C83C"), (31, 53, "#8EC4FF")):
        yield animation(group, frame, burst, color)
    for group, frame, color in ((19, 104, "#8E8268"), (31, 54, "#5A6E96"), (31, 55, "#8E8268")):
        yield animation(group, frame, shards, color)
