"""Chat faces ("icons" 2) and the larger emotions over a figure's head ("icons" 7), drawn on a grid of 32."""
import math

from canvas import INK, Tones
from groups import Strip
from outlines import bezier, curve, ellipse, polygon, rounded, star

YELLOW, RED, GREEN = (Tones("#F6CE5C", "#D99A36", "#FFEAA6"), Tones("#E8704E", "#B6412C", "#FFB49A"),
                      Tones("#A8C870", "#7A9A48", "#D0E4A0"))
WATER = "#6CB8F0"
STEPS = 4


def heart(x, y, size):
    return bezier((x, y + size), (x - 2 * size, y - 0.4 * size, x - 0.6 * size, y - 1.6 * size, x, y - 0.4 * size),
                  (x + 0.6 * size, y - 1.6 * size, x + 2 * size, y - 0.4 * size, x, y + size))


def eye(c, kind, side, beat):
    x = 5 * side
    if kind == "wink":
        kind = "happy" if side > 0 and beat > 0 else "dot"
    if kind in ("dot", "angry", "sad"):
        c.area(ellipse(x, -2, 1.5, 2.2), INK)
    if kind in ("angry", "sad"):
        slope = 1.4 if kind == "angry" else -1.2
        c.stroke_to((x - 2.6 * side, -6 + slope), (x + 2.6 * side, -6 - slope), INK, 1.3)
    elif kind in ("happy", "closed"):
        c.line(curve((x - 2.6, -2), (x, -4 if kind == "happy" else -0.4), (x + 2.6, -2)), INK, 1.4)
    elif kind == "wide":
        c.solid(ellipse(x, -3, 3), "#FFFFFF", width=0.6)
        c.area(ellipse(x + beat, -3, 1.2), INK)
    elif kind == "heart":
        c.area(heart(x, -2.6, 3 + 0.5 * beat), "#D8432F")
    elif kind == "glasses":
        c.area(rounded(x - 4.4, -5.4, 8.8, 6, 2.4), INK)
        c.stroke_to((0, -4.4), (11 * side, -4.4), INK, 1.4)
        c.stroke_to((x - 1 + beat, -1.4), (x + 1 + beat, -3.6), "#FFFFFF", 0.8)


def mouth(c, kind, beat):
    if kind in ("smile", "frown", "flat", "tongue"):
        bend = {"frown": -2, "flat": 0}.get(kind, 2.4)
        if kind == "tongue":
            c.solid(ellipse(1, 8 + 0.5 * beat, 2.4, 3), "#E8707A", width=0.5)
        c.line(curve((-4.6, 5.5 - bend / 2), (0, 5.5 + bend / 2), (4.6, 5.5 - bend / 2)), INK, 1.4)
    elif kind == "laugh":
        c.solid(bezier((-6, 2.6), (-5, 11.5 + beat, 5, 11.5 + beat, 6, 2.6)), "#9A2E20", width=0.6)
        c.stroke_to((-4.4, 3.6), (4.4, 3.6), "#FFFFFF", 1.6)
    else:
        c.solid(ellipse(0, 6, 2.4, 2.6 + 0.6 * beat), "#9A2E20", width=0.6)


def extra(c, kind, step):
    if kind == "tears":
        for x in (-6.5, 6.5):
            c.solid(ellipse(x, 2 + 2.2 * step, 1.6, 2.4), WATER, width=0.4)
    elif kind == "sweat":
        c.solid(bezier((10, -12 + step), (5, -3 + step, 15, -3 + step, 10, -12 + step)), WATER, width=0.5)
    elif kind == "blush":
        for x in (-8, 8):
            c.area(ellipse(x, 2.4, 2.8, 1.7), "#E8604E", 0.5 + 0.1 * step)
    elif kind == "star":
        c.solid(star(10, -9, 3.4 + step % 2, 1.3, 4), "#FFFFFF", width=0.5)
    elif kind == "sleep":
        with c.moved(10, -7 - step):
            c.line(polygon((-2, -2), (2, -2), (-2, 2), (2, 2), closed=False), "#285C9A", 1.4)
    elif kind == "question":
        c.text("?", 11, -3 - step % 2, 13, "#FFFFFF", bold=True, outline=INK, width=2)


# In the order of datas/face.xml and datas/emotiondesc.xml, from 1: eyes, mouth, extra, color.
FACES = (
    ("dot", "smile", None, YELLOW), ("happy", "laugh", None, YELLOW), ("sad", "frown", None, YELLOW),
    ("closed", "open", "tears", YELLOW), ("angry", "frown", None, RED), ("heart", "smile", None, YELLOW),
    ("wide", "open", None, YELLOW), ("wink", "smile", "star", YELLOW), ("happy", "tongue", None, YELLOW),
    ("glasses", "smile", None, YELLOW), ("closed", "smile", "blush", YELLOW), ("closed", "open", "sleep", YELLOW),
    ("dot", "flat", "sweat", YELLOW), ("dot", "flat", "question", YELLOW), ("sad", "open", "sweat", GREEN),
    ("happy", "laugh", "tears", YELLOW))


def face(c, number, step):
    eyes, lips, more, tones = FACES[number - 1]
    beat = math.sin(2 * math.pi * step / STEPS)
    with c.moved(c.width / 2, c.height / 2 - beat * c.width / 40, c.width / 32, lines=c.width / 32):
        c.solid(ellipse(0, 0, 13), tones, (1.4, 1.4), width=1)
        for side in (-1, 1):
            eye(c, eyes, side, beat)
        mouth(c, lips, beat)
        extra(c, more, step)


def strips():
    pictures = [(number, number, step) for number in range(1, len(FACES) + 1) for step in range(STEPS)]
    yield Strip("icons", 2, (32, 32), face, pictures, delay=120)
    yield Strip("icons", 7, (48, 48), face, pictures, delay=150)
