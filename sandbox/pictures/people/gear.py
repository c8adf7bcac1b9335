"""Things that people carry: sword, leaf hat, pole with baskets."""
import math

from canvas import INK, Tones, shade
from outlines import chain, ellipse, hull, polygon, ring_points
from people.skeleton import Joints, View, add, attack, between, unit

STEEL = Tones("#DDE6E8", "#8FA3AB")
BRASS = Tones("#E3B65A", "#A97A2C")
STRAW = Tones("#D9B36A", "#A67C3C", "#F0D596")
BLADE = 34  # length from the fist


def leaf_hat(c, view, centre, radius, axis, height):
    """A cone whose point lies along `axis` from the rim's centre."""
    axis = unit(axis)
    side, up = (1, 0, 0), (0, axis[2], -axis[1])
    rim = []
    for i in range(24):
        turn = 2 * math.pi * i / 24
        rim.append(view(add(add(centre, side, radius * math.cos(turn)), up, radius * math.sin(turn))))
    tip = view(add(centre, axis, height))
    outside = view.near(axis) * 0.9 + axis[2] * 0.45 > -0.05

    def weave(c):
        if not outside:
            c.area(polygon(*rim), STRAW.dark)
            c.line(polygon(*rim), "#7A5A2A", 0.9)
            return
        for part in (0.36, 0.68):
            c.line(polygon(*(between(tip, point, part) for point in rim)), STRAW.dark, 0.8, 0.8)
        for point in rim[::3]:
            c.stroke_to(tip, point, STRAW.dark, 0.7, 0.45)

    x, y = tip
    c.solid(polygon(*hull(rim + [(x - 0.6, y), (x + 0.6, y), (x, y - 0.6)])), STRAW, (radius * 0.28, radius * 0.1),
            width=1, details=weave)


def carrying_pole(c, view, joints, front):
    """Over the right shoulder; its nearer half is drawn after the figure."""
    shoulder = add(joints.arms[1][0], (-2.5, 0, 3.4))
    for ahead in sorted((24, -24), key=lambda ahead: view.near((0, ahead, 0))):
        end = add(shoulder, (0, ahead, -2.2))
        if (view.near(end) - view.near(shoulder) >= -0.5) != front:
            continue
        x, y = view((end[0], end[1], 14))
        c.solid(chain(view.disc(shoulder, 1.3), view.disc(end, 1.1)), ("#B98A45", "#7F5A2A"), (0, 0.7), width=0.9)
        for side in (-6, 6):
            c.stroke_to(view(end), (x + side, y - 1), "#6B4A2A", 0.9)
        c.solid(chain(ring_points(x, y, 7.4, 3.4, 18), ring_points(x, y + 7, 5.4, 2.6, 18)),
                ("#C89A55", "#8E6632", "#E6C588"), (2.4, 0.4), width=1,
                details=lambda c: [c.stroke_to((x - 8, y + down), (x + 8, y + down), "#8E6632", 0.7, 0.7)
                                   for down in (3.4, 6.2)])
        c.area(ellipse(x, y, 6.0, 2.5), "#5C7F3A")
        for across, colour in ((-3, "#C0492F"), (0.5, "#E0A63A"), (3.2, "#7FA04A")):
            c.area(ellipse(x + across, y - 1.4, 2.5, 2.2), INK, 0.8)
            c.area(ellipse(x + across, y - 1.6, 1.9, 1.7), colour)


def draw_sword(c, view, joints):
    """In the right fist, with a gap where the fingers close; or on the ground."""
    hand, along = joints.arms[1][2], unit(joints.pose.sword)
    if joints.pose.dropped:
        view, hand, along = View(view.direction), (25, -26, 1.5), unit((0.30, -0.95, 0))
    foot, tip, pommel = (view(add(hand, along, far)) for far in (3.0, BLADE, -5.5))
    length = math.dist(foot, tip) or 1
    on_x, on_y = (tip[0] - foot[0]) / length, (tip[1] - foot[1]) / length
    side_x, side_y = -on_y, on_x
    half = 1.55

    def edge(point, side, back=0.0):
        return point[0] - on_x * back + side_x * side, point[1] - on_y * back + side_y * side

    blade = polygon(edge(foot, half), edge(tip, half * 0.9, 3.5), tip, edge(tip, -half * 0.9, 3.5), edge(foot, -half))
    lit = half if side_x > 0 else -half
    with c.layer():
        c.solid(blade, STEEL, (side_x * lit, side_y * lit), width=0.9)
        c.solid(chain((*pommel, 1.5), view.disc(add(hand, along, 2.2), 1.3)), ("#7A4A2C", "#4F2E1C"), (0.6, 0.4),
                width=0.9)
        c.solid(ellipse(*pommel, 1.7), BRASS, (0.5, 0.5), width=0.9)
        c.solid(chain((*edge(foot, 3.2), 1.1), (*edge(foot, -3.2), 1.1)), BRASS, (0.5, 0.5), width=0.9)
        tassel = chain((pommel[0], pommel[1] + 1, 0.8), (pommel[0] - 0.4, pommel[1] + 6.5, 1.4))
        c.solid(tassel, ("#C0492F", "#8A2F20"), (0.6, 0), width=0.7)
        c.erase(ellipse(*view(hand), 2.3))


def draw_trail(c, direction, step, look):
    """The light that the blade leaves between two steps of the attack."""
    view = View(direction)
    before, now = (Joints(attack(at), look) for at in (step - 1, step))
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
