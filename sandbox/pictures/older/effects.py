"""Effects of the older client: missiles, hits, casts, lasting states, marks over heads, things on the ground.

sandbox/data/tables/older_missiles.txt, older_objects.txt and older_skills.txt name most of them. A sprite's center is the
point on the ground; that of a state over a head is the top of the head. A missile with directions begins at the one that
comes toward the viewer and turns clockwise.
"""
import math

from canvas import Tones
from effects import attacks, auras
from effects.parts import (BLOOD, FIRE, GOLD, JADE, WIND, burst, fade, flame, glow_line, ground_ring, puff, rising, slash,
                           sparkle)
from icons import draw_icon
from interface import EDGE, LACQUER
from interface import GOLD as GILDING
from older.sprites import Sprite
from outlines import bezier, board, ellipse, leaf, polygon, rectangle, rounded, star

SCALE = 0.86  # of the newer effects, as the figures
LIFT = 16  # the program raises missiles by 10 to 14 only
INTERVAL = 55  # milliseconds: a tick

STONE = Tones("#A59D88", "#7E7664", "#D6D1C0")
WOOD = Tones("#B98758", "#5F3B24", "#D6A877")


# ---- Missiles, which point right

def thrown_slash(c, t):
    with c.moved(-24, 0):
        slash(c, 32, 12, -1, 1, WIND, 0.9 * fade(t, 0.5))


def thrown_arrow(c, _):
    with c.moved(scale=0.8):
        attacks.arrow(c, 0)


def throwing_star(c, t):
    with c.moved(turn=t * math.pi / 2):
        c.solid(star(0, 0, 11, 4, 4), ("#B8C0C8", "#5A616C", "#F0F4F8"), (1, 1), ink="#2A2E38", width=0.8)
        c.area(ellipse(0, 0, 2), "#2A2E38")


def whirling_blade(c, t):
    with c.moved(turn=t * 2 * math.pi):
        slash(c, 30, 8, -1.4, 0, WIND, 0.6)
        c.solid(polygon((-12, -2), (22, -2), (29, 0), (22, 2), (-12, 2)), ("#DCE4EA", "#8A929C", "#FFFFFF"), (0.6, 0.8),
                ink="#2A2E38", width=0.8)
        c.solid(rectangle(-14, -5, 3, 10), GILDING, (0.6, 0.6), width=0.7)


def thrown_stone(c, t):
    with c.moved(turn=t * 2 * math.pi):
        c.solid(polygon((-9, -5), (-2, -10), (8, -7), (10, 3), (3, 9), (-7, 7)), STONE, (2.4, 2), width=1)


def poison_leaf(c, t):
    with c.moved(turn=0.3 * math.sin(2 * math.pi * t)):
        c.area(ellipse(-10, 0, 14, 6), "#7CE08A", 0.25)
        c.solid(leaf(-13, 0, 26, 0, 0.3), ("#7FC24A", "#3F7A2E", "#C8F08A"), (1.2, 1.2), ink="#22401C", width=0.9)
        c.stroke_to((-11, 0), (9, 0), "#3F7A2E", 0.9)


def standing_flame(c, t):
    c.area(ellipse(0, 2, 22, 9), FIRE.base, 0.25)
    for x, size, shift in ((-11, 0.7, 0.3), (11, 0.75, 0.6), (0, 1, 0)):
        with c.moved(x, -8 * size, size, turn=math.pi / 2):
            flame(c, 10, 40, (t + shift) % 1)


def bolt(c, t):
    with c.moved(scale=0.7):
        attacks.thunder(c, t)


# Below "\spr\skill\missile": steps, directions, what draws it, and whether it stands on the ground.
MISSILES = {"slash": (5, 8, thrown_slash), "arrow": (1, 16, thrown_arrow), "fireball": (4, 8, attacks.fire_ball),
            "ice": (2, 8, attacks.ice_arrow), "star": (4, 1, throwing_star), "blade": (8, 1, whirling_blade),
            "stone": (4, 1, thrown_stone), "leaf": (8, 1, poison_leaf)}
GROUND_MISSILES = {"flame": (8, standing_flame), "bolt": (6, bolt)}


# ---- Hits and casts

def dust(c, t):
    for side in (-1, 0, 1):
        puff(c, side * (5 + 12 * burst(t)), -6 - 8 * t - 4 * (side == 0), 6 + 3 * t, attacks.DUST, 0.8 * fade(t, 0.3))


def casting(c, t):
    ground_ring(c, 14 + 20 * burst(t), GOLD, 2, fade(t))
    for x, y, size in rising(t, 9, 26, 70, 2):
        sparkle(c, x, y, 8 * size, GOLD, fade(t))


EFFECTS = {"hit": (6, attacks.hit), "dust": (6, dust), "cast": (10, casting), "firehit": (8, attacks.explosion),
           "icehit": (8, attacks.ice_burst), "heal": (12, auras.spring), "shield": (12, auras.bell_drop)}


# ---- Lasting states

def foot_state(c, t):
    ground_ring(c, 30, JADE, 1.8, 0.8)
    for i in range(3):
        turn = 2 * math.pi * (t + i) / 3
        sparkle(c, 30 * math.cos(turn), 15 * math.sin(turn), 7, JADE)


def head_state(c, t):
    """A halo that swings."""
    with c.moved(0, -6 + 2 * math.sin(2 * math.pi * t)):
        glow_line(c, ellipse(0, 0, 14, 5), GOLD, 2)
        sparkle(c, 14 * math.cos(2 * math.pi * t), 5 * math.sin(2 * math.pi * t), 6, GOLD)


def stun(c, t):
    """Stars that circle a head."""
    for i in range(4):
        turn = 2 * math.pi * (t + i) / 4
        with c.moved(16 * math.cos(turn), -74 + 5 * math.sin(turn), 0.8 + 0.2 * math.sin(turn)):
            c.solid(star(0, 0, 6, 2.6, 5), GOLD, (0.8, 0.8), ink="#6A4410", width=0.8)


def heart(c, t):
    """Beats at the feet of a famous player."""
    with c.moved(0, 0, 0.9 + 0.12 * math.cos(2 * math.pi * t)):
        c.solid(bezier((0, 11), (-20, -2, -10, -16, 0, -6), (10, -16, 20, -2, 0, 11)), BLOOD, (2, 1.6), ink="#5A1410", width=1)
    for x, y, size in rising(t, 3, 16, 26):
        sparkle(c, x, y, 5 * size, BLOOD)


def target(c, t, tones):
    """An arrow that hops over the target's head."""
    with c.moved(0, -12 - 5 * abs(math.sin(math.pi * t))):
        c.solid(polygon((-5, -15), (5, -15), (5, -5), (11, -5), (0, 8), (-11, -5), (-5, -5)), tones, (1.6, 1.4), ink=EDGE, width=1.2)


STATES = {"/spr/skill/state/foot.spr": (12, foot_state), "/spr/skill/state/body.spr": (12, auras.bell),
          "/spr/skill/state/head.spr": (8, head_state), "/spr/skill/补充/mag_spe_眩晕.spr": (8, stun),
          "/spr/skill/special/skill_heart.spr": (8, heart),
          "/spr/npcres/targetdo.spr": (8, target, BLOOD), "/spr/npcres/targetxanh.spr": (8, target, JADE)}


# ---- What a player is doing, over the head

def menu_sign(c, t, icon):
    """It points to the figure, which may be far below. Without that, a coin seems to lie on the ground."""
    with c.moved(0, -14 - 2 * math.sin(2 * math.pi * t)):
        c.area(polygon((-8, 8), (8, 8), (0, 19)), EDGE)
        c.area(polygon((-6, 8), (6, 8), (0, 16.5)), GILDING.base)
        for radius, colour in ((12, EDGE), (11, GILDING.base), (9.5, LACQUER[0])):
            c.area(ellipse(0, 0, radius), colour)
        draw_icon(c, icon, -8, -8, 16)


def sleeping(c, t):
    for i in range(3):
        age = (t + i / 3) % 1
        c.text("z", 12 * age - 4, -4 - 20 * age, 10 + 8 * age, "#FFF6DC", bold=True, outline="#2A3A52", width=3)


MENU = {"team": (menu_sign, "banner"), "trade": (menu_sign, "coin"), "trading": (menu_sign, "friends"), "sleep": (sleeping,)}


# ---- Things on the ground

def lying(c, t, icon, size=26):
    c.area(ellipse(1, 0, size * 0.36, size * 0.13), "#1D2A22", 0.3)
    draw_icon(c, icon, -size / 2, -size * 0.92, size)
    if 0 < t < 0.6:
        sparkle(c, size * (0.4 - t), -size * 0.75, 7 * math.sin(math.pi * t / 0.6), GOLD)


def falling_item(c, t):
    """Flies up and comes to rest."""
    height = 46 * 4 * t * (1 - t)
    c.area(ellipse(1, 0, 9 - height / 12, 3.2 - height / 30), "#1D2A22", 0.3)
    with c.moved(0, -12 - height, turn=2 * math.pi * t):
        draw_icon(c, "cloth bag", -13, -13, 26)


def chest(c, t):
    """Opens in 5 steps."""
    c.area(ellipse(4, 1, 27, 8), "#1D2A22", 0.3)
    c.solid(polygon((-23, -20), (23, -20), (23, 3), (-23, 3)), WOOD, (3, 2), width=1.1)
    if t > 0:
        c.solid(polygon((-20, -20), (20, -20), (17, -16 - 4 * t), (-17, -16 - 4 * t)), GILDING, (1, 1), width=0.8)
        for i in range(3):
            sparkle(c, 12 * i - 12, -26 - 5 * (i % 2), 8 * t, GOLD)
    with c.moved(0, -20 - 10 * t):
        lid = bezier((-24, 0), (-24, -16 + 6 * t, 24, -16 + 6 * t, 24, 0))
        c.solid(lid, WOOD, (3, 2), width=1.1)
    for x in (-16, 13):
        c.solid(rectangle(x, -20, 4, 23), GILDING, (1, 0), width=0.6)
    c.solid(rounded(-4, -18, 8, 9, 1.5), GILDING, (1, 1), width=0.8)


def door(c, t):
    """Two wings that open in 5 steps, in a stone frame."""
    c.area(polygon((-34, 0), (38, 0), (46, 5), (-26, 5)), "#1D2A22", 0.3)
    for x in (-38, 28):
        c.solid(rectangle(x, -92, 10, 94), STONE, (2, 1), width=1.1)
    c.area(rectangle(-28, -88, 56, 88), "#17120D", 0.85)
    for side in (-1, 1):
        inner = side * (28 - 28 * (1 - 0.78 * t))
        wing = polygon((side * 28, -88), (inner, -88 + 9 * t), (inner, 6 * t), (side * 28, 0))
        c.solid(wing, ("#A8432F", "#6B261A", "#C4644A"), (1.6, 1), width=1)
        c.area(ellipse(inner + side * 5, -42, 2.4), GILDING.light)
    c.solid(rectangle(-42, -102, 84, 12), STONE, (2, 2), width=1.1)


def grave(c, _):
    c.area(ellipse(7, 1, 22, 7), "#1D2A22", 0.3)
    c.solid(board(-15, -48, 30, 50, 5), STONE, (3, 2), width=1.1)
    c.solid(rounded(-20, -3, 40, 7, 2), STONE, (2, 1), width=1.1)
    for y in (-36, -28, -20):
        c.stroke_to((-6, y), (6, y), "#7E7664", 2)


def campfire(c, t):
    c.area(ellipse(0, 0, 30, 11), FIRE.base, 0.22 + 0.06 * math.sin(2 * math.pi * t))
    for turn in (0.35, -0.35):
        with c.moved(0, -3, turn=turn):
            c.solid(rounded(-18, -3, 36, 6, 3), WOOD, (1, 1), width=1)
    for x, size, shift in ((-7, 0.6, 0.35), (7, 0.65, 0.7), (0, 0.9, 0)):
        with c.moved(x, -12 * size, size, turn=math.pi / 2):
            flame(c, 9, 36, (t + shift) % 1)


def banner(c, t):
    c.area(ellipse(5, 1, 10, 3.5), "#1D2A22", 0.3)
    c.solid(rounded(-2, -100, 4, 101, 2), WOOD, (1, 0), width=1)
    c.solid(ellipse(0, -102, 4), GILDING, (1, 1), width=0.8)
    edge = [(x, -94 + 3 * math.sin(x / 9 - 2 * math.pi * t)) for x in range(2, 49, 4)]
    cloth = polygon(*edge, *((x, y + 34 - x / 8) for x, y in reversed(edge)))
    c.solid(cloth, ("#B6412C", "#7E2518", "#E8866A"), (2, 2), width=1)
    x, y = 23, -76 + 3 * math.sin(2.4 - 2 * math.pi * t)
    c.line(ellipse(x, y, 11), "#FFE28C", 1.4)
    c.area(star(x, y, 9, 3.4, 12), "#FFE28C")


OBJECTS = {"item": (8, lying, "cloth bag"), "item_fall": (8, falling_item), "money": (6, lying, "coin", 22), "chest": (5, chest),
           "door": (5, door), "grave": (1, grave), "campfire": (8, campfire), "banner": (8, banner)}


# ---- The sprites

def placed(c, x, y, t, draw, *words):
    with c.moved(x, y, SCALE, lines=SCALE):
        draw(c, t, *words)


def pointed(c, x, y, direction, t, draw):
    """`direction` from 0 to 1, clockwise from the one that comes down the screen."""
    angle = math.pi / 2 + 2 * math.pi * direction
    with c.moved(x, y, SCALE, turn=math.atan2(math.sin(angle) / 2, math.cos(angle)), lines=SCALE):
        draw(c, t)


def still(name, size, center, steps, draw, *words, interval=INTERVAL):
    last = steps - 1 if draw in (chest, door) else steps  # these end open
    return Sprite(name, size, placed, [(*center, step / max(last, 1), draw, *words) for step in range(steps)], center,
                  interval=interval)


def catalogue():
    for name, (steps, count, draw) in MISSILES.items():
        frames = [(80, 80, direction / count, step / steps, draw) if count > 1 else (80, 80, step / steps, draw)
                  for direction in range(count) for step in range(steps)]
        yield Sprite(f"/spr/skill/missile/{name}.spr", (160, 160), pointed if count > 1 else placed, frames, (80, 80 + LIFT),
                     count, INTERVAL)
    for name, (steps, draw) in GROUND_MISSILES.items():
        yield still(f"/spr/skill/missile/{name}.spr", (200, 280), (100, 230), steps, draw)
    for name, (steps, draw) in EFFECTS.items():
        yield still(f"/spr/skill/effect/{name}.spr", (240, 340), (120, 270), steps, draw)
    for name, (steps, *what) in STATES.items():
        yield still(name, (160, 200), (80, 150), steps, *what, interval=100)
    for name, what in MENU.items():
        yield still(f"/spr/ui3/npc/menu_{name}.spr", (48, 48), (24, 40), 6, *what, interval=150)
    for name, (steps, *what) in OBJECTS.items():
        yield still(f"/spr/obj/{name}.spr", (160, 160), (80, 125), steps, *what, interval=100)
