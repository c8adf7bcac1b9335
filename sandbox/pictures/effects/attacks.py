"""Blows, missiles and their impacts. Each function draws the moment `t`; missiles point right."""
import math
import random

from canvas import Tones
from effects.parts import (BLOOD, CHEST, DUST, FIRE, FLIGHT, GOLD, ICE, VIOLET, WIND, burst, fade, flame, flying_sparks,
                           glow_line, ground_ring, nested, puff, rising, shard, slash, sparkle)
from outlines import ellipse, polygon, rectangle, star

ROCK = Tones("#A98B5C", "#6B5136", "#D8BE90")
POISON = Tones("#9A70C0", "#5E3A88", "#C4E07A")


def hit(c, t):
    with c.moved(0, CHEST):
        with c.moved(scale=0.5 + burst(t) * 0.6, turn=0.3):
            nested(c, star(0, 0, 22, 7, 7), GOLD, fade(t, 0.3))
        flying_sparks(c, t, 6, 36, GOLD)


def claw(c, t):
    for i in (-1, 0, 1):
        with c.moved(-44 + 11 * i, CHEST - 30 + 5 * i):
            slash(c, 56, 6, 0.1, 0.15 + 1.1 * burst(t * 1.6 + 0.1), BLOOD, fade(t, 0.45))


def wind_cut(c, t):
    for delay, side in ((0, 1), (0.25, -1)):
        if t >= delay:
            with c.moved(0, CHEST):
                c.scale(side, 1)
                c.translate(-44, 44)
                slash(c, 68, 15, -1.75, -1.6 + 1.8 * burst((t - delay) * 2.4 + 0.15), WIND, fade(t))
    with c.moved(0, CHEST):
        flying_sparks(c, t, 7, 52, WIND)


def whirlwind(c, t):
    for i, (up, radius) in enumerate(((10, 92), (34, 78), (58, 60))):
        with c.moved(0, -up):
            c.scale(1, 0.45)
            turn = 11 * t + 2.2 * i
            for half in (0, math.pi):
                slash(c, radius * (0.55 + 0.45 * burst(t * 2)), 20, turn + half, turn + half + 2.2, WIND, 0.9 * fade(t))


def fire_ball(c, t):
    c.area(ellipse(0, 0, 21), FIRE.base, 0.25)
    flame(c, 14, 50, t)


def ember(c, t):
    sparkle(c, 0, FLIGHT - 14 * t, 8 * fade(t, 0.1), FIRE)


def explosion(c, t):
    dice = random.Random(2)
    ground_ring(c, 18 + 40 * burst(t), FIRE, 3 * fade(t, 0.2) + 0.5, fade(t, 0.3))
    for i in range(6):
        turn = i + dice.random()
        puff(c, 26 * burst(t) * math.cos(turn), -30 + 20 * burst(t) * math.sin(turn) - 26 * t, 9 + 7 * math.sin(math.pi * t),
             FIRE if t < 0.55 else Tones("#8A7A70", "#5E504A", "#B0A298"), fade(t, 0.45))
    with c.moved(0, -30):
        with c.moved(scale=0.4 + burst(t * 2), turn=t):
            nested(c, star(0, 0, 30, 15, 9), FIRE, fade(min(1, t * 1.7), 0.5))
        flying_sparks(c, t, 9, 62, FIRE)


def meteor(c, t):
    with c.moved(0, -14, turn=math.radians(110)):
        flame(c, 13, 74, t)
        c.solid(ellipse(3, 0, 7), ("#7E2518", "#4C1712"), width=0)


def fire_circle(c, t):
    alpha = min(t * 6 + 0.3, fade(t, 0.75), 1)
    c.area(ellipse(0, 0, 112, 56), FIRE.dark, 0.22 * alpha)
    ground_ring(c, 112, FIRE, 2.6, alpha)
    for shift in (0, math.pi):
        turns = [2 * math.pi * i / 3 + shift + t for i in range(3)]
        glow_line(c, polygon(*((104 * math.cos(turn), 52 * math.sin(turn)) for turn in turns)), FIRE, 1.3, 0.8 * alpha)


def ice_arrow(c, t):
    c.area(polygon((0, -7), (-58, 0), (0, 7)), ICE.light, 0.5)
    for y, length in ((-7, 22), (7, 22), (0, 44)):
        shard(c, -22, y, length, math.pi / 2)
    sparkle(c, -30 - 24 * t, 8 * math.sin(6 * t), 6 * (1 - t), ICE)


def ice_burst(c, t):
    ground_ring(c, 16 + 34 * burst(t), ICE, 2, fade(t, 0.3))
    with c.layer(fade(t, 0.65)):
        for x, y, length, turn in ((-8, -5, 58, -0.2), (12, -4, 48, 0.3), (-22, 3, 36, -0.7), (24, 4, 32, 0.8), (0, 9, 28, 0)):
            shard(c, x, y, length * burst(t * 2.5 + 0.2), turn)
    with c.moved(0, -30):
        flying_sparks(c, t, 8, 56, ICE)


def arrow(c, _):
    c.solid(rectangle(-20, -0.8, 36, 1.6), "#B98758", width=0.6)
    c.solid(polygon((14, -3), (23, 0), (14, 3)), "#D6D1C0", width=0.7)
    c.solid(polygon((-23, -4), (-15, -4), (-11, 0), (-15, 4), (-23, 4), (-20, 0)), "#C0492F", width=0.6)


def sword_wave(c, t):
    with c.moved(-26, 0):
        slash(c, 38, 13 + 2 * math.sin(2 * math.pi * t), -1.05, 1.05, WIND, 0.85)


def falling_sword(c, _):
    c.area(polygon((-6, -34), (0, -130), (6, -34)), GOLD.light, 0.45)
    c.solid(polygon((0, 0), (4, -9), (4, -44), (-4, -44), (-4, -9)), ("#F0FAFF", "#A4C8E0"), (3.6, 0), ink="#3A4A60", width=0.8)
    for part in (rectangle(-1.8, -62, 3.6, 16), rectangle(-9, -48, 18, 4)):
        c.solid(part, GOLD, (1, 1), ink="#6A4410", width=0.8)


def sword_impact(c, t):
    ground_ring(c, 6 + 24 * burst(t), GOLD, 2, fade(t, 0.2))
    flying_sparks(c, t, 5, 30, GOLD)


def thunder(c, t):
    dice = random.Random(int(t * 5))
    ground_ring(c, 20 + 52 * burst(t), VIOLET, 3, fade(t, 0.3))
    points = [(dice.uniform(-20, 20) if i else 0, -8 - 30 * i) for i in range(9)]
    alpha = fade(t, 0.5)
    for x, y in points[2:7:2]:
        side = dice.choice((-1, 1))
        glow_line(c, polygon((x, y), (x + 20 * side, y + 12), (x + 22 * side, y + 30), (x + 42 * side, y + 44), closed=False),
                  VIOLET, 2, alpha)
    for i, (start, end) in enumerate(zip(points, points[1:])):
        glow_line(c, polygon(start, end, closed=False), VIOLET, (8 - 0.8 * i) * (1 - 0.6 * t), alpha)
    with c.moved(0, -12):
        with c.moved(scale=0.6 + 0.6 * burst(t), turn=3 * t):
            nested(c, star(0, 0, 32, 10, 8), VIOLET, fade(t, 0.2))
        flying_sparks(c, t, 10, 70, VIOLET)


def quake(c, t):
    dice = random.Random(5)
    with c.layer(fade(t)):
        for i in range(9):
            turns = [(2 * math.pi * i / 9 + dice.uniform(-0.2, 0.2), 26 * step * burst(t * 2)) for step in range(5)]
            c.line(polygon(*((far * math.cos(turn), far * math.sin(turn) / 2) for turn, far in turns), closed=False),
                   "#4A3424", 2.4)
    ground_ring(c, 20 + 110 * burst(t), DUST, 6 * fade(t, 0.1) + 1, fade(t, 0.4))


def rock_spike(c, t):
    height = burst(t * 3 + 0.1) * fade(t, 0.65)
    for x, y, length, turn in ((0, 0, 56, 0.05), (-11, 3, 32, -0.4), (11, 4, 36, 0.4)):
        shard(c, x, y, length * height, turn, ROCK, "#2A1C18")
    for side in (-1, 1):
        puff(c, side * (10 + 14 * t), 2 - 8 * t, 7, DUST, 0.8 * fade(t, 0.3))


def poison(c, t):
    for x, y, size in rising(t, 9, 52, 44, 4):
        puff(c, x, y - 6, 8 + 10 * size, POISON, 0.7 * size)
    for x, y, size in rising(t, 7, 40, 80, 9):
        c.line(ellipse(x, y, 1 + 3 * size), POISON.light, 1.4, size)
