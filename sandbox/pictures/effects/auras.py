"""What surrounds a figure: casts on oneself, lasting states, quest marks. Each function draws the moment `t`."""
import math

from canvas import Tones, shade
from effects.parts import (BLOOD, CHEST, GOLD, ICE, JADE, WIND, burst, fade, flame, glow_line, ground_ring, rising, shard,
                           slash, sparkle)
from outlines import bezier, ellipse, leaf, polygon, rectangle

GREY = Tones("#C9C4B6", "#8C877C", "#EBE8E0")


def column(c, half, height, tones, alpha):
    """Three columns inside each other, so that the light has no sharp sides."""
    light = shade((0, 0), (0, -height), (0, tones.light, 0.45 * alpha), (0.5, tones.base, 0.3 * alpha), (1, tones.base, 0))
    for side in (half, half * 0.7, half * 0.4):
        c.area(bezier((-side, -height), (-side, 0), (-side, side * 0.66, side, side * 0.66, side, 0), (side, -height)), light)


def level_up(c, t):
    alpha = fade(t, 0.65)
    ground_ring(c, 24 + 60 * burst(t), GOLD, 3, alpha)
    column(c, 36, 20 + 190 * burst(t * 1.6), GOLD, alpha)
    for i in range(3):
        age = t * 1.5 - 0.2 * i
        if 0 < age < 1:
            with c.moved(0, -150 * age):
                ground_ring(c, 44 - 14 * age, GOLD, 2, fade(age))
    for x, y, size in rising(t, 14, 50, 170):
        sparkle(c, x, y, 9 * size, GOLD, alpha)


def healing(c, t):
    for i, (x, y, size) in enumerate(rising(t, 7, 26, 84, 3)):
        if i % 2:
            sparkle(c, x, y, 7 * size, JADE)
        else:
            c.solid(leaf(x, y, 2 + 11 * size, 4 * t + i), JADE, (1, 1), ink=JADE.dark, width=0.6)


def spring(c, t):
    with c.layer(fade(t)):
        ground_ring(c, 20 + 28 * burst(t), JADE, 2.4)
        column(c, 30, 10 + 110 * burst(t), JADE, 0.8)
        healing(c, t)
        for x, y, size in rising(t, 8, 42, 110, 6):
            sparkle(c, x, y, 8 * size, JADE)


def bell(c, t):
    outline = bezier((-42, 2), (-30, -20, -38, -96, 0, -98), (38, -96, 30, -20, 42, 2), (30, 22, -30, 22, -42, 2))
    c.area(outline, GOLD.base, 0.32 + 0.06 * math.sin(2 * math.pi * t))
    glow_line(c, outline, GOLD, 2.2)
    glow_line(c, ellipse(0, -103, 6, 5), GOLD, 2.2)
    for y, half in ((-12, 36), (-66, 29)):
        c.line(bezier((-half, y), (-half / 2, y + 13, half / 2, y + 13, half, y), closed=False), GOLD.light, 1.4, 0.6)
    sparkle(c, 34 * math.cos(2 * math.pi * t), -38 + 12 * math.sin(2 * math.pi * t), 6, GOLD)


def bell_drop(c, t):
    if t > 0.3:
        ground_ring(c, 42 + 44 * burst((t - 0.3) / 0.7), GOLD, 3, fade(t, 0.4))
    with c.layer(min(t * 4 + 0.3, fade(t, 0.7))), c.moved(0, -70 * max(0, 1 - t / 0.3) ** 2, 1.15):
        bell(c, t)


def strength(c, t):
    ground_ring(c, 28, BLOOD, 1.6, 0.7)
    for x, y, size in rising(t, 8, 26, 46, 7):
        with c.moved(x, y, turn=math.pi / 2):
            flame(c, 1 + 4 * size, 3 + 14 * size, t, BLOOD, 0.85)


def war_cry(c, t):
    ground_ring(c, 20 + 70 * burst(t), BLOOD, 4, fade(t, 0.3))
    column(c, 32, 10 + 120 * burst(t), BLOOD, fade(t, 0.3))
    with c.moved(0, CHEST):
        for i in range(12):
            with c.moved(turn=math.pi * i / 6):
                start = 22 + 44 * burst(t)
                c.area(polygon((start, 0), (start + 8, -3), (start + 30, 0), (start + 8, 3)), BLOOD[2 * (i % 2)], fade(t, 0.4))


def frost(c, t):
    c.area(ellipse(0, 1, 28, 13), ICE.light, 0.5)
    for x, y, length, turn in ((-19, 2, 20, -0.5), (19, 3, 18, 0.5), (-7, 9, 14, -0.15), (8, 10, 16, 0.2)):
        shard(c, x, y, length, turn)
    for x, y, size in rising(t, 4, 22, 54):
        sparkle(c, x, y, 5 * size, ICE)


def swiftness(c, t):
    for up, radius, turn in ((2, 30, 0), (12, 24, 1.6)):
        with c.moved(0, -up):
            c.scale(1, 0.45)
            for half in (0, math.pi):
                slash(c, radius, 7, math.pi * t + turn + half, math.pi * t + turn + half + 1.9, WIND, 0.8)


def gust(c, t):
    for i in range(4):
        with c.layer(fade(t)), c.moved(0, -26 * i * burst(t), 1.5 - 0.15 * i):
            swiftness(c, 3 * t + 0.3 * i)


def mark(c, t, sign, tones):
    """The client places it at the height of the chest; it is drawn higher, to stand above the name."""
    with c.moved(0, 3 * math.sin(2 * math.pi * t) - 116):
        c.text(sign, 0, 15, 42, tones.base, bold=True, outline="#2A1C18", width=5)
        with c.clipped(rectangle(-20, -20, 40, 15)):
            c.text(sign, 0, 15, 42, tones.light, bold=True)
