"""Things that people carry: leaf hat, pole with baskets."""
import math

from canvas import INK, Tones
from outlines import chain, ellipse, hull, polygon, ring_points
from people.skeleton import add, between, unit

STRAW = Tones("#D9B36A", "#A67C3C", "#F0D596")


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
