"""The signs over NPCs, by the frames that the effect catalog has built in."""
import math

from canvas import INK
from groups import Strip
from icons import draw_icon
from outlines import ellipse

# Frame: icon, and how far below the canvas's top edge it hangs. The catalog puts that edge 230 to 310 above the feet.
SIGNS = {0: ("horse", 110), 1: ("red chest", 110), 2: ("medal", 110), 4: ("coin", 110), 6: ("sword", 110),
         7: ("ring", 110), 8: ("armour", 110), 9: ("helmet", 110), 10: ("gold ingot", 110), 11: ("letter", 110),
         15: ("cloth bag", 110), 16: ("scroll", 110), 18: ("gourd", 110), 19: ("chest", 70), 20: ("horseshoe", 150),
         102: ("cloth bag", 130)}
STEPS = 6


def sign(c, icon, y, step):
    with c.moved(255, y + round(2 * math.sin(2 * math.pi * step / STEPS))):
        for radius, color in ((15, INK), (14, "#C9993F"), (12, "#332820")):
            c.area(ellipse(0, 0, radius), color)
        draw_icon(c, icon, -11, -11, 22)


def strips():
    yield Strip("interfaces1", 48, (288, 176), sign,
                [(frame, *what, step) for frame, what in SIGNS.items() for step in range(STEPS)], delay=150)
