"""Shapes and colors that the effects share. (0, 0) is the ground point; `t` runs from 0 to 1."""
import math
import random

from canvas import Tones
from outlines import blob, ellipse, polygon, star

CHEST, FLIGHT = -42, -30  # a missile that chases its target aims 30 higher still
FIRE = Tones("#F59A2E", "#D8432F", "#FFEAA6")
ICE = Tones("#94CBFA", "#3C83C8", "#F0FAFF")
GOLD = Tones("#F6CE5C", "#C9892F", "#FFF6D0")
JADE = Tones("#7CE0A4", "#2F9A68", "#E8FFE8")
WIND = Tones("#C8F0EA", "#58B0B8", "#FFFFFF")
VIOLET = Tones("#C79AF6", "#7340B0", "#FBF0FF")
BLOOD = Tones("#F0603E", "#9A2018", "#FFD0A8")
DUST = Tones("#D8BE90", "#A98B5C", "#EEDDB8")


def fade(t, start=0.6):
    """1 until `start`, then down to 0."""
    return max(0.0, min(1.0, (1 - t) / (1 - start)))


def burst(t):
    """From 0 to 1, fast at first."""
    return 1 - (1 - min(max(t, 0), 1)) ** 3


def nested(c, outline, tones, alpha=1.0):
    """A shape about (0, 0) in three sizes: dark rim, base, light core."""
    with c.layer(alpha):
        for color, scale in ((tones.dark, 1), (tones.base, 0.78), (tones.light, 0.45)):
            with c.moved(scale=scale):
                c.area(outline, color)


def glow_line(c, outline, tones, width, alpha=1.0):
    with c.layer(alpha):
        c.line(outline, tones.base, width * 2.4, 0.25)
        for color, part in ((tones.dark, 1.35), (tones.base, 1), (tones.light, 0.4)):
            c.line(outline, color, width * part)


def ground_ring(c, radius, tones, width, alpha=1.0):
    glow_line(c, ellipse(0, 0, max(radius, 1), max(radius, 1) / 2), tones, width, alpha)


def sparkle(c, x, y, size, tones, alpha=1.0):
    if size > 0.3:
        with c.moved(x, y):
            nested(c, star(0, 0, size, size * 0.3, 4), tones, alpha)


def flying_sparks(c, t, count, reach, tones, seed=1):
    dice = random.Random(seed)
    for i in range(count):
        turn, far = 2 * math.pi * (i + dice.random()) / count, reach * dice.uniform(0.6, 1) * burst(t)
        sparkle(c, far * math.cos(turn), 0.8 * far * math.sin(turn) + 14 * t * t, dice.uniform(4, 7) * fade(t, 0.3), tones)


def rising(t, count, across, height, seed=1):
    """(x, y, size from 0 to 1) of things that rise round a figure. They repeat, so the animation can loop."""
    dice = random.Random(seed)
    for i in range(count):
        age, turn = (t + i / count) % 1, dice.uniform(0, 2 * math.pi)
        yield across * math.cos(turn), across * math.sin(turn) / 2 - height * age, math.sin(math.pi * age)


def crescent(radius, thick, start, end):
    """An arc that is pointed at both ends; angles in radians."""
    parts = [i / 20 for i in range(21)]

    def side(depth):
        return [((radius - depth * math.sin(math.pi * part)) * math.cos(start + (end - start) * part),
                 (radius - depth * math.sin(math.pi * part)) * math.sin(start + (end - start) * part)) for part in parts]

    return polygon(*side(0), *side(thick)[::-1])


def slash(c, radius, thick, start, end, tones, alpha=1.0):
    with c.layer(alpha):
        c.line(crescent(radius, thick, start, end), tones.dark, 2)
        c.area(crescent(radius, thick, start, end), tones.base)
        c.area(crescent(radius, thick * 0.5, start, end), tones.light)


def flame(c, radius, length, t, tones=FIRE, alpha=1.0):
    """A ball at (0, 0) whose flickering tail points left."""
    def flicker(i):
        return math.sin(2 * math.pi * t + 2.1 * i)

    nested(c, blob((radius, 0), (0.4 * radius, -0.9 * radius), (-0.6 * radius, -radius),
                   (-length * (0.62 + 0.12 * flicker(0)), -0.75 * radius), (-0.42 * length, -0.35 * radius),
                   (-length * (1 + 0.12 * flicker(1)), 0.15 * radius * flicker(2)), (-0.42 * length, 0.35 * radius),
                   (-length * (0.62 + 0.12 * flicker(2)), 0.75 * radius), (-0.6 * radius, radius),
                   (0.4 * radius, 0.9 * radius)), tones, alpha)


def shard(c, x, y, length, turn, tones=ICE, ink="#1C4870"):
    """A crystal that grows from (x, y); without a turn it points up."""
    if length < 1:
        return
    half = length * 0.17
    with c.moved(x, y, turn=turn):
        c.solid(polygon((0, -length), (half, -0.3 * length), (0.6 * half, 0), (-0.6 * half, 0), (-half, -0.35 * length)),
                tones, (half * 0.7, 0), ink=ink, width=0.8)


def puff(c, x, y, size, tones, alpha):
    with c.moved(x, y), c.layer(alpha):
        for color, right, up, part in ((tones.dark, 0, 0, 1), (tones.base, -0.1, 0.12, 0.85), (tones.light, -0.3, 0.4, 0.35)):
            for side, down, own in ((-0.7, 0.2, 0.7), (0.7, 0.25, 0.65), (0, 0, 1)):
                c.area(ellipse((side + right * own) * size, (down - up * own) * size, max(size * own * part, 0.1)), color)
