"""Faces to choose from: odd numbers are men, even ones women."""
import dataclasses
import math

from canvas import Tones, shade
from interface import gilded_disc, studs
from kinds import kind
from outlines import chain, curve, ellipse, polygon, rectangle
from people.figure import draw_person
from people.head import on_head
from people.looks import CLOTH, HERO, LADY
from people.skeleton import Joints, View, add, stand

GROUNDS = (("#5E8F92", "#2E5560"), ("#A8704A", "#5E3626"), ("#6F8F5A", "#35502F"), ("#8A6FA0", "#463458"),
           ("#B58E4C", "#654A22"), ("#7186A8", "#34435F"), ("#A8626A", "#592C36"))
BLACK_HAIR = "#1E1C1A"
HAIR_COLOURS = (BLACK_HAIR, "#4A2F20", BLACK_HAIR, "#2E2A34", "#78502D", "#A9A49C")
COATS = tuple(CLOTH[name] for name in ("blue", "green", "red", "ochre", "slate", "plum", "cream", "brown"))
DRESSES = tuple(CLOTH[name] for name in ("rose", "jade", "plum", "cream", "red", "blue", "ochre"))
BANDS = (Tones("#C0492F", "#8A2F20"), None, Tones("#3D8064", "#24543F"), None, Tones("#E0AC3E", "#A87722"))
SKINS = (HERO.skin, Tones("#E2B184", "#B9835A", "#F4D0A6"), HERO.skin, Tones("#F6D5B2", "#D8A67E", "#FFEBD2"))
PETALS = "#F3B9C2", "#F6DE9C", "#E8866A", "#FFFFFF"


@dataclasses.dataclass(frozen=True)
class Face:
    look: object
    hair: str
    ground: tuple
    direction: float  # may be between two directions
    adornments: tuple


def face(number):
    """Every number has its own face; 1 and 2 are those of the first figures."""
    i = (number - 1) // 2
    common = {"skin": SKINS[i % len(SKINS)]}
    if number % 2:
        beard = ((), ("moustache",), (), ("beard",), (), ("moustache", "beard"), ())[i % 7]
        style = ("knot", "tail", "knot", "short")[i % 4]
        look = dataclasses.replace(HERO, hat_on_back=False, coat=COATS[i % 8], band=BANDS[i % 5], hair=style,
                                   hat=12.8 if i % 9 == 7 else 0, **common)
        return Face(look, HAIR_COLOURS[i % 6], GROUNDS[i % 7], (4, 3.7, 4.3)[i % 3], beard)
    adornments = ((), ("pin",), ("flower",))[i % 3] + (("earrings",) if i % 2 else ())
    look = dataclasses.replace(LADY, coat=DRESSES[i % 7], hair=("long", "bun", "loops")[i % 3],
                               hat=12.8 if i % 11 == 9 else 0, **common)
    return Face(look, HAIR_COLOURS[(i + 1) % 5], GROUNDS[(i + 3) % 7], (4.3, 4, 3.7)[i % 3], adornments)


def draw_portrait(c, number, size):
    one = face(number)
    c.area(rectangle(0, 0, size, size), shade((0, 0), (0, size), *one.ground))
    for i in range(12):
        turns = (i * math.pi / 6 - 0.13, i * math.pi / 6 + 0.13)
        ends = [(size / 2 + size * math.cos(turn), size * 0.46 + size * math.sin(turn)) for turn in turns]
        c.area(polygon((size / 2, size * 0.46), *ends), "#FFFFFF", 0.07)
    c.area(ellipse(size / 2, size * 0.46, size * 0.36), "#FFF1C8", 0.12)
    scale = size / 32
    with c.moved(size / 2, size / 2, scale, lines=0.6 * scale):
        pose = stand()
        view, joints = View(one.direction), Joints(pose, one.look)
        x, y = view(joints.head)
        with c.moved(-x, -y + 0.6):
            draw_person(c, one.direction, pose, dataclasses.replace(one.look, hair_color=one.hair), shadow=False)
            for name in () if one.look.hat else one.adornments:
                ADORNMENTS[name](c, view, joints.head, one.look.head, one, number)


def moustache(c, view, head, radius, one, number):
    for side in (-1, 1):
        points = [on_head(view, head, radius, side * azimuth, height)[:2] for azimuth, height in
                  ((3, -34), (16, -35), (27, -45))]
        c.line(curve(*points), one.hair, 1.1)


def beard(c, view, head, radius, one, number):
    """A pointed beard below the mouth."""
    rim = [on_head(view, head, radius, azimuth, height)[:2] for azimuth, height in ((-34, -57), (0, -50), (34, -57))]
    x, y = view(add(head, (0, 4.5, -radius - 7)))
    c.solid(curve(*rim, (x - 1.5, y - 3.4), (x, y), (x + 1.5, y - 3.4), closed=True), one.hair, width=0.9)


def earrings(c, view, head, radius, one, number):
    for side in (-1, 1):
        x, y, turned = on_head(view, head, radius, side * 72, -34)
        if turned > 0:
            c.solid(chain((x, y, 0.5), (x, y + 1.8, 0.8)), ("#E3B65A", "#A97A2C"), (0.3, 0.3), width=0.6)


def flower(c, view, head, radius, one, number):
    x, y, _ = on_head(view, head, radius + 1, -50, 36)
    for i in range(5):
        turn = i * 2 * math.pi / 5
        petal = ellipse(x + 1.7 * math.cos(turn), y + 1.7 * math.sin(turn), 1.35)
        c.solid(petal, PETALS[number % 4], width=0.7)
    c.area(ellipse(x, y, 0.9), "#D9963A")


def pin(c, view, head, radius, one, number):
    """A gold pin with a bead, through the bun."""
    x, y = view(add(head, (0, -4.2, 9.6)))
    for side in (-1, 1):
        ends = (x + side * 3.9, y - side * 0.7), (x + side * 7.5, y - side * 1.4)
        c.stroke_to(*ends, "#2A1C18", 2)
        c.stroke_to(*ends, "#E3B65A", 1)
    c.solid(ellipse(x + 8, y - 1.5, 1.5), ("#D0482E", "#9A2E20", "#F08A5A"), (0.4, 0.4), width=0.7)


ADORNMENTS = {"moustache": moustache, "beard": beard, "earrings": earrings, "flower": flower, "pin": pin}


@kind("face")
def draw_face(c, width, height, number, state="plain"):
    """A round button with a face of the choice: plain or chosen."""
    x, radius = width / 2, min(width, height) / 2 - 3
    y = radius + 2
    c.area(ellipse(x, y + 2, radius + 1), "#000000", 0.4)
    gilded_disc(c, x, y, radius, ("#5E8F92", "#2E5560"), gold=3)
    with c.clipped(ellipse(x, y, radius - 5)):
        with c.moved(x - radius, y - radius):
            draw_portrait(c, int(number), 2 * radius)
        if state == "plain":
            c.area(rectangle(0, 0, width, height), "#17120D", 0.45)
    studs(c, x, y, radius, 12 if state == "chosen" else 4)
    if state == "chosen":
        c.line(ellipse(x, y, radius + 1.4), "#FFF0B0", 2)
