"""The effects as sprite groups, by the numbers in sandbox/data/tables/effects.txt."""
import math

from effects import attacks, auras
from effects.parts import FLIGHT, GOLD
from groups import Strip

# Group: steps, canvas, what draws it. The middle of the canvas is the ground point. No canvas is 256 or 512 square:
# the client lifts those.
SMALL, MEDIUM, WIDE, TALL = (144, 200), (200, 280), (288, 220), (200, 540)
IN_PLACE = {
    100: (20, TALL, auras.level_up), 1: (8, MEDIUM, attacks.wind_cut), 3: (9, MEDIUM, attacks.explosion),
    5: (10, TALL, attacks.thunder), 6: (12, MEDIUM, auras.spring), 7: (12, (200, 400), auras.bell_drop),
    8: (16, WIDE, attacks.fire_circle), 10: (10, WIDE, attacks.quake), 11: (5, SMALL, attacks.hit),
    13: (12, MEDIUM, attacks.poison), 14: (9, (220, 300), auras.war_cry), 15: (6, SMALL, attacks.claw),
    17: (12, WIDE, attacks.whirlwind), 18: (10, MEDIUM, auras.gust),
    20: (14, MEDIUM, auras.healing), 21: (14, MEDIUM, auras.bell), 22: (10, SMALL, auras.frost),
    23: (10, SMALL, auras.strength), 24: (10, (48, 300), auras.mark, "!", GOLD),
    25: (10, (48, 300), auras.mark, "?", auras.GREY), 26: (10, (48, 300), auras.mark, "?", GOLD),
    27: (8, SMALL, auras.swiftness),
    30: (5, SMALL, attacks.ember), 31: (9, MEDIUM, attacks.ice_burst), 33: (4, MEDIUM, attacks.meteor),
    34: (10, SMALL, attacks.rock_spike), 36: (2, MEDIUM, attacks.falling_sword), 37: (6, SMALL, attacks.sword_impact),
}
MISSILES = {2: attacks.fire_ball, 4: attacks.ice_arrow, 9: attacks.sword_wave}  # in 16 directions
MISSILE_STEPS = 4
DELAY = 60  # the records have their own


def in_place(c, t, draw, *words):
    with c.moved(c.width / 2, c.height / 2):
        draw(c, t, *words)


def missile(c, t, draw, direction):
    angle = direction * math.pi / 8
    with c.moved(c.width / 2, c.height / 2 + FLIGHT, turn=math.atan2(-math.cos(angle) / 2, math.sin(angle))):
        draw(c, t)


def strips():
    for group, (steps, canvas, *what) in IN_PLACE.items():
        yield Strip("magic", group, canvas, in_place, [(0, step / steps, *what) for step in range(steps)], DELAY)
    for group, draw in MISSILES.items():
        yield Strip("magic", group, (144, 224), missile, [(direction, step / MISSILE_STEPS, draw, direction)
                                                          for direction in range(16) for step in range(MISSILE_STEPS)], DELAY)
    yield Strip("obj", 1, (52, 14), in_place, [(0, 0, attacks.arrow)], DELAY)
