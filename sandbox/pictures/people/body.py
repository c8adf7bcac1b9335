"""Draws the body and clothes on the joints, back to front."""
import math

from outlines import chain, curve, ellipse, hull, polygon
from people.gear import carrying_pole, leaf_hat
from people.head import draw_head
from people.skeleton import add, between

RIDING_SKIRT = (7.5, 6.7, 4.8), (2, 8.6, 7.0), (-3, 10.5, 9)


def limb(view, points, radii):
    return chain(*(view.disc(point, radius) for point, radius in zip(points, radii)))


def draw_leg(c, view, leg, look):
    hip, knee, ankle, heel, toe = leg
    c.solid(limb(view, (hip, knee, add(ankle, (0, 0, 2))), (4.6, 4.2, 3.1)), look.trousers, (1.6, 0.6), width=1)
    c.solid(limb(view, (between(knee, ankle, 0.52), ankle, heel, toe), (3.1, 2.9, 2.5, 2.2)), look.boots, (1.2, 0.8),
            width=1)


def draw_arm(c, view, arm, look):
    shoulder, elbow, hand = arm
    wrist = between(elbow, hand, 0.86)
    c.solid(ellipse(*view(hand), 2.5), look.skin[:2], (0.8, 0.6), width=1)
    c.solid(limb(view, (between(elbow, wrist, 0.35), wrist), (3.0, 2.7)), look.cuffs, (1, 0.6), width=1)
    c.solid(limb(view, (shoulder, elbow, between(elbow, wrist, 0.42)), (3.7, 3.9, 4.0)), look.coat[:2], (1.6, 0.9),
            width=1)
    if look.plates:
        c.solid(limb(view, (add(shoulder, (0, 0, 0.8)), between(shoulder, elbow, 0.3)), (4.4, 4.8)), look.plates,
                (1.5, 1.2), width=0.9)


def draw_plates(c, view, joints, look):
    """Armor: rows of scales round the chest, and a mirror plate on it."""
    twist = math.radians(joints.pose.twist)
    for height, across, deep in ((10.5, 8.0, 5.6), (13.5, 9.0, 5.9), (16.5, 9.6, 5.7)):
        rings = (view.ring(joints.spine(height + up), across, deep, twist * height / 18) for up in (-1.2, 1.2))
        c.solid(chain(*rings), look.plates, (2.6, 0.6), width=0.7)
    if view.near((0, 1, 0)) > 0.3:
        c.solid(ellipse(*view(add(joints.spine(14.5), (0, 6, 0))), 2.8), (look.trim, look.plates.dark), (0.7, 0.7),
                width=0.7)


def draw_skirt(c, view, joints, look):
    """Its hem follows the knees."""
    riding = joints.pose.seat is not None or joints.pelvis < 20  # or sitting, or crouching
    knees = [leg[1][1] for leg in joints.legs.values()]
    middle, stride = (max(knees) + min(knees)) / 2, (max(knees) - min(knees)) / 2
    rings = []
    for height, across, deep in RIDING_SKIRT if riding else look.skirt:
        follow = 0 if riding else max(0, (2 - height) / 15)
        _, ahead, up = joints.spine(height) if height > 0 else (0, 0, joints.pelvis + height)
        rings.append(((0, ahead + middle * follow * 0.8, up), across, deep + stride * follow * 0.75))

    def details(c):
        centre, across, deep = rings[-1]
        hem = []
        for i in range(41):
            turn = 2 * math.pi * i / 40
            point = (across * math.cos(turn), deep * math.sin(turn), 0)
            if view.near(point) > -1:
                x, y = view(add(centre, point))
                hem.append((x, y - 1.6))
        if len(hem) > 2 and joints.pose.tipped < 40:
            c.line(curve(*sorted(hem)), look.trim, 1.3)
        if view.near((0, 1, 0)) > 0.3:
            c.stroke_to(view(add(joints.spine(7), (0.6, 5, 0))), view(add(centre, (1.6, deep * 0.95, 0))),
                        look.coat.dark)

    c.solid(chain(*(view.ring(*ring) for ring in rings)), look.coat, (3.4, 0.6), details=details)


def draw_chest(c, view, joints, look):
    twist = math.radians(joints.pose.twist)

    def crossed_collar(c):
        if view.near((0, 1, 0)) <= -0.2:
            return
        neck = joints.spine(22)
        for side, (end, ahead, height) in ((-1, (3.2, 5.6, 7.5)), (1, (-3.4, 5.4, 9))):
            edge = curve(view(add(neck, (side * 3.6, 1.5, 0))), view(add(joints.spine(16), (side * 0.6, 5.2, 0))),
                         view(add(joints.spine(height), (end, ahead, 0))))
            c.line(edge, look.coat.dark, 3.2)
            c.line(edge, look.trim, 1.9)

    rings = [view.ring(joints.spine(height), across, deep, twist * min(1, height / 18))
             for height, across, deep in look.chest]
    c.solid(chain(*rings), look.coat, (3.0, 0.8), details=crossed_collar)


def draw_sash(c, view, joints, look):
    c.solid(chain(view.ring(joints.spine(8.6), 7.2, 5.3), view.ring(joints.spine(5.2), 7.2, 5.4)), look.sash, (3, 0),
            width=0.8)
    knot, sway = add(joints.spine(5.5), (-4.6, 4.6, 0)), joints.pose.sway
    if view.near(knot) - view.near(joints.spine(5.5)) > -1:
        ends = knot, add(knot, (-0.8, 1.2 + sway * 0.4, -7)), add(knot, (-1.4, 0.8 + sway, -13))
        c.solid(limb(view, ends, (1.5, 1.7, 1.9)), look.sash, (1, 0), width=0.8)


def draw_body(c, view, joints, look):
    """All but hair and weapon, with the scalp that shows through the hair."""
    if look.pole:
        carrying_pole(c, view, joints, front=False)
    legs = sorted(joints.legs.values(), key=lambda leg: view.near(leg[1]) + 0.6 * view.near(leg[0]))
    for leg in legs:
        if joints.pose.seat is None or view.near(leg[1]) >= -5:  # the mount hides the other one
            draw_leg(c, view, leg, look)

    def depth(arm):
        return (view.near(arm[1]) + view.near(arm[2])) / 2 - view.near(joints.spine(12))

    behind = [arm for arm in joints.arms.values() if depth(arm) < -0.8]
    ahead = [arm for arm in joints.arms.values() if depth(arm) >= -0.8]
    back_in_front = view.near((0, -1, 0)) >= 0.1

    def hat_on_back():
        if look.hat_on_back:
            leaf_hat(c, view, add(joints.spine(14), (0, -5.8, 0)), 10.5, (0, -1, 0.25), 6.5)

    for arm in behind:
        draw_arm(c, view, arm, look)
    if not back_in_front:
        hat_on_back()
    draw_skirt(c, view, joints, look)
    draw_chest(c, view, joints, look)
    if look.plates:
        draw_plates(c, view, joints, look)
    draw_sash(c, view, joints, look)
    if back_in_front:
        hat_on_back()
    chin = joints.head[2] - 6
    for arm in ahead:
        if arm[2][2] < chin:
            draw_arm(c, view, arm, look)
    draw_head(c, view, joints, look)
    for arm in ahead:
        if arm[2][2] >= chin:
            draw_arm(c, view, arm, look)


def draw_shadow(c, view, tipped=0.0, across=15, down=6):
    """Flat, a little to the right; that of a lying figure is as long as the figure."""
    if tipped < 40:
        c.area(ellipse(4, 1.5, across, down), "#1D2A22", 0.30)
        return
    length = 78 * math.sin(math.radians(tipped))
    points = [(x + 4, y + 1.5) for ahead in (-length, 0) for x, y in view.ring((0, ahead, 0), 12, 8)]
    c.area(polygon(*hull(points)), "#1D2A22", 0.30)
