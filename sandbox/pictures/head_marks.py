"""Sprite groups that stand beside a character's name: VIP levels, the emperor's crown, the sign of automatic training."""
from canvas import Tones, mix
from groups import Strip
from interface import EDGE, GOLD
from outlines import ellipse, polygon, rectangle, rounded

JADE, BLUE, RED = Tones("#3D8064", "#24543F", "#7CBB9C"), Tones("#3F86D0", "#285C9A", "#A4D2FF"), Tones("#B6412C", "#7E2518", "#E8866A")
SIGN_STEPS = 7


def vip(c, level):
    """The client puts the top of the picture 5 above the name."""
    c.solid(rounded(1, 7, c.width - 2, 18, 5), GOLD, (1, 1), ink=EDGE, width=0.8)
    c.solid(rounded(3, 9, c.width - 6, 14, 3), JADE if level <= 3 else BLUE if level <= 6 else RED, (1, 1), ink=EDGE, width=0.4)
    c.text(f"VIP{level}", c.width / 2, 20, 11, "#FFF0C8", bold=True)


def crown(c):
    c.solid(polygon((3, 16), (1.5, 4), (7.5, 9), (12, 1.5), (16.5, 9), (22.5, 4), (21, 16)), GOLD, (1.4, 1), ink=EDGE, width=0.8)
    c.solid(rectangle(3, 15, 18, 3.5), RED, (1, 1), ink=EDGE, width=0.7)
    c.area(ellipse(12, 10.5, 1.8), JADE.light)


def training(c, step):
    """Must fit between the head and the name. A light runs outwards through the dots on both sides."""
    c.text("Tự đánh", c.width / 2, 11, 11, GOLD.light, bold=True, outline=EDGE)
    for dot in range(3):
        for side in (-1, 1):
            shape = ellipse(c.width / 2 + side * (27 + 7 * dot), 7.5, 2.4 - 0.3 * dot)
            c.line(shape, EDGE, 1.6)
            c.area(shape, mix(GOLD.dark, "#FFFFFF", max(0.0, 1 - abs(step - 1 - 2 * dot) / 2)))


def strips():
    yield Strip("interfaces3", 100, (42, 26), vip, [(level - 1, level) for level in range(1, 11)])
    yield Strip("interfaces", 4, (24, 20), crown, [(16,)])
    yield Strip("interfaces_5", 15, (92, 14), training, [(step, step) for step in range(SIGN_STEPS)], delay=300)
