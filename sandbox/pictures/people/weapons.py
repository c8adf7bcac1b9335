"""What people hold in their hands. Each is drawn with a gap where the fingers close."""
import dataclasses
import functools
import math

from canvas import Tones, shade
from outlines import chain, curve, dense, ellipse, polygon
from people.skeleton import Joints, View, add, attack, between, unit

STEEL, JADE = Tones("#DDE6E8", "#8FA3AB"), Tones("#A6F0DC", "#3FA890")
BRASS, WOOD, RED = Tones("#E3B65A", "#A97A2C"), Tones("#8F5E3A", "#5F3B24"), Tones("#C0492F", "#8A2F20")
BLADE = 34  # length from the fist


class Grip:
    """Screen points of something that is held along a direction."""

    def __init__(self, view, hand, along):
        self.view, self.hand, self.along = view, hand, unit(along)
        start, end = self.at(0), self.at(10)
        length = math.dist(start, end) or 1
        self.side = (start[1] - end[1]) / length, (end[0] - start[0]) / length

    def at(self, far, aside=0.0):
        x, y = self.view(add(self.hand, self.along, far))
        return (x + self.side[0] * aside, y + self.side[1] * aside) if aside else (x, y)

    def rod(self, c, start, end, radius, tones):
        c.solid(chain((*self.at(start), radius), (*self.at(end), radius)), tones, (0.6, 0.4), width=0.9)

    def shape(self, c, points, tones):
        lit = 1.5 if self.side[0] > 0 else -1.5
        c.solid(polygon(*(self.at(*point) for point in points)), tones, (self.side[0] * lit, self.side[1] * lit),
                width=0.9)


def hilt(c, grip):
    grip.rod(c, -5.5, 2.2, 1.4, WOOD)
    x, y = grip.at(-5.5)
    c.solid(ellipse(x, y, 1.7), BRASS, (0.5, 0.5), width=0.9)
    c.solid(chain((*grip.at(3, 3.2), 1.1), (*grip.at(3, -3.2), 1.1)), BRASS, (0.5, 0.5), width=0.9)
    c.solid(chain((x, y + 1, 0.8), (x - 0.4, y + 6.5, 1.4)), RED, (0.6, 0), width=0.7)


def sword(c, grip, tones=STEEL, length=BLADE, half=1.55):
    grip.shape(c, ((3, half), (length - 3.5, half * 0.9), (length, 0), (length - 3.5, -half * 0.9), (3, -half)), tones)
    hilt(c, grip)


def saber(c, grip):
    grip.shape(c, ((3, 1.4), (20, 1.6), (33, 4), (29, -1.2), (22, -3.4), (3, -1.6)), STEEL)
    hilt(c, grip)


def staff(c, grip):
    grip.rod(c, -22, 32, 1.2, WOOD)
    c.solid(ellipse(*grip.at(35), 4.2), Tones("#F0A0A8", "#B8606E", "#FFE0DC"), (1.2, 1.2), width=0.9)
    grip.rod(c, 29, 31, 2, BRASS)


def fan(c, grip):
    rim = [(2 + 17 * math.cos(turn / 5), 17 * math.sin(turn / 5)) for turn in range(-4, 5)]
    grip.shape(c, [(2, 0), *rim], Tones("#F6EED8", "#E0B4B0"))
    for point in rim[::2]:
        c.stroke_to(grip.at(2), grip.at(*point), RED.dark, 0.7)
    grip.rod(c, -3, 3, 1.1, RED)


def hammer(c, grip):
    grip.rod(c, -4, 16, 1.2, WOOD)
    grip.shape(c, ((14, 5), (21, 5), (21, -5), (14, -5)), Tones("#8A929C", "#5A616C"))


def spear(c, grip):
    grip = Grip(grip.view, grip.hand, (0.06, 0.04, 1))
    grip.rod(c, -33, 46, 1.1, RED)
    grip.shape(c, ((45, 0.8), (50, 2.8), (61, 0), (50, -2.8), (45, -0.8)), STEEL)
    grip.rod(c, 42, 44, 2.4, RED)


def cane(c, grip):
    Grip(grip.view, grip.hand, (0, -0.12, 1)).rod(c, -33, 7, 1.2, WOOD)


def bow(c, view, joints):
    hand, pose = joints.arms[-1][2], joints.pose
    up = (0, 0, 1) if pose.arms[1][0] > 50 else unit((0, 0.7, 0.7))
    ahead = 0, up[2], -up[1]
    limb = [add(add(hand, up, along), ahead, out) for along, out in ((-22, -5), (-13, -0.6), (0, 1), (13, -0.6), (22, -5))]
    nock = joints.arms[1][2] if pose.drawn else between(limb[0], limb[-1], 0.5)
    c.line(polygon(view(limb[0]), view(nock), view(limb[-1]), closed=False), "#F6EED8", 0.7)
    if pose.drawn:
        c.stroke_to(view(nock), view(add(hand, ahead, 9)), WOOD.dark, 1.2)
    c.solid(chain(*(view.disc(point, 1.2) for point in dense(limb, 3))), ("#C8A850", "#8A7030"), (0.6, 0.3), width=0.9)
    c.erase(ellipse(*view(hand), 2.1))


def shield(c, view, joints, tones=("#C89A55", "#8E6632", "#E6C588"), line="#8E6632"):
    _, elbow, hand = joints.arms[-1]
    center = add(between(elbow, hand, 0.6), (-3, 1, 0))

    def ring(radius):
        turns = [i * math.pi / 8 for i in range(16)]
        return curve(*(view(add(center, (0.6 * radius * math.cos(turn), 0.8 * radius * math.cos(turn),
                                         radius * math.sin(turn)))) for turn in turns), closed=True)

    c.solid(ring(10), tones, (1.6, 1.2), width=1)
    c.line(ring(6.6), line, 0.8)
    c.solid(ring(2.8), BRASS, (0.6, 0.6), width=0.7)


RIGHT_HAND = {"sword": sword, "saber": saber, "staff": staff, "fan": fan, "hammer": hammer, "spear": spear, "cane": cane,
              "jade sword": functools.partial(sword, tones=JADE, length=39, half=2.1)}
LEFT_HAND = {"bow": bow, "shield": shield,
             "jade shield": functools.partial(shield, tones=("#3D8064", "#24543F", "#7CBB9C"), line=BRASS.base)}


def draw_weapon(c, view, joints, name):
    pose = joints.pose
    with c.layer():
        if name in LEFT_HAND:
            LEFT_HAND[name](c, view, joints)
        elif pose.dropped:
            RIGHT_HAND[name](c, Grip(View(view.direction), (25, -26, 1.5), (0.30, -0.95, 0)))
        else:
            RIGHT_HAND[name](c, Grip(view, joints.arms[1][2], pose.sword))
            c.erase(ellipse(*view(joints.arms[1][2]), 2.3))


def draw_trail(c, direction, pose, look):
    """The light that the blade leaves between two steps of the attack."""
    view = View(direction)
    before = Joints(dataclasses.replace(attack(pose.swing - 1), seat=pose.seat), look)
    now = Joints(pose, look)
    hand, to_hand = before.arms[1][2], now.arms[1][2]
    along, to_along = unit(before.pose.sword), unit(now.pose.sword)
    outer, inner = [], []
    for i in range(13):
        part = i / 12
        at, direction = between(hand, to_hand, part), unit(between(along, to_along, part))
        outer.append(view(add(at, direction, BLADE)))
        inner.append(view(add(at, direction, BLADE - 3 - 17 * part)))
    light = shade(outer[0], outer[-1], (0, "#FFF6DA", 0), (0.5, "#FFF6DA", 0.35), (1, "#FFF6DA", 0.9))
    c.area(polygon(*outer, *inner[::-1]), light)
