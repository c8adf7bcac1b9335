"""The ring under the selected figure, "magic/target.ab": a color picture and an alpha picture, both ETC1."""
import functools
import math
import struct

from canvas import Canvas
from outlines import ellipse, polygon
from sheets import image_of

SIZE = 400, 240
FRAMES = (12, 8, 180, 108), (216, 8, 176, 108), (216, 132, 168, 100)  # where the client cuts them out
COLOR = 15, 8, 3  # in 16 shades; the ring is added to the ground's color
MODIFIERS = (2, 8), (5, 17), (9, 29), (13, 42), (18, 60), (24, 80), (33, 106), (47, 183)


def draw_rings():
    c = Canvas(*SIZE)
    for step, (left, top, width, height) in enumerate(FRAMES):
        with c.moved(left + width / 2, top + height / 2):
            c.scale(1, 0.55)
            c.area(ellipse(0, 0, 62), "#FFFFFF", 0.16)
            c.line(ellipse(0, 0, 62), "#FFFFFF", 6)
            c.line(ellipse(0, 0, 52 - 7 * step), "#FFFFFF", 2.5, 0.7 - 0.2 * step)
            for i in range(4):
                with c.moved(turn=math.pi * (i + 0.5) / 2):
                    tip = 69 - 2 * step
                    c.area(polygon((tip, 0), (tip + 17, -11), (tip + 17, 11)), "#FFFFFF")
    return image_of(c).getchannel("A")


@functools.cache
def half_block(greys):
    """(shade, table, selectors) that come nearest to eight grey values."""
    choices = []
    for shade in range(16):
        for table, (small, large) in enumerate(MODIFIERS):
            values = [min(max(17 * shade + step, 0), 255) for step in (small, large, -small, -large)]
            nearest = [min(((value - grey) ** 2, selector) for selector, value in enumerate(values)) for grey in greys]
            choices.append((sum(error for error, _ in nearest), shade, table, [selector for _, selector in nearest]))
    return min(choices)[1:]


def grey_block(image, left, top):
    """Individual mode: a left and a right half, the pixels column by column."""
    greys = tuple(image.getpixel((left + x, top + y)) for x in range(4) for y in range(4))
    (shade0, table0, first), (shade1, table1, second) = half_block(greys[:8]), half_block(greys[8:])
    bits = sum((selector >> 1) << (16 + i) | (selector & 1) << i for i, selector in enumerate(first + second))
    return bytes([shade0 << 4 | shade1] * 3 + [table0 << 5 | table1 << 2]) + struct.pack(">I", bits)


def pkm(blocks):
    return b"PKM 10" + struct.pack(">5H", 0, *SIZE, *SIZE) + b"".join(blocks)


def write(folder):
    image = draw_rings()
    corners = [(left, top) for top in range(0, SIZE[1], 4) for left in range(0, SIZE[0], 4)]
    color = pkm(bytes([17 * shade for shade in COLOR] + [0] * 5) for _ in corners)
    alpha = pkm(grey_block(image, *corner) for corner in corners)
    (folder / "magic").mkdir(parents=True, exist_ok=True)
    (folder / "magic/target.ab").write_bytes(bytes(8) + struct.pack("<2I", len(color), len(alpha)) + color + alpha)
    return 1
