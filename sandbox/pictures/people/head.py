"""The head with its face, and the hair, which is a separate gray layer that the client tints."""
import functools
import math

from canvas import Tones
from outlines import chain, curve, dense, ellipse, hull, polygon
from people.skeleton import View, add

SCALP = "#7C7076"  # shines through gaps in the hair as gloss
HAIR = Tones("#D6D6D6", "#9C9C9C", "#FFFFFF")
HAIR_INK = "#3A3A3A"
# Where the hair begins over the face: degrees from the nose, degrees of height.
HAIRLINE = (0, 34), (10, 30), (26, 37), (48, 30), (64, 14), (74, -4), (84, -14), (85, -60)


def on_head(view, centre, radius, azimuth, height):
    """A point on the head's surface: x, y and how much it faces the viewer."""
    azimuth, height = math.radians(azimuth), math.radians(height)
    across = radius * math.cos(height)
    east, south, up = view.world((across * math.sin(azimuth), across * math.cos(azimuth), radius * math.sin(height)))
    x, y = view(centre)
    return x + east, y + south * 0.42 - up * 0.94, south * 0.9 + up * 0.40


def hairline(azimuth):
    azimuth = abs(azimuth)
    for (start, low), (end, high) in zip(HAIRLINE, HAIRLINE[1:]):
        if azimuth <= end:
            return low + (high - low) * (azimuth - start) / (end - start)
    return -90


@functools.lru_cache(maxsize=None)
def window(direction, tipped, radius):
    """The face area that the hair leaves free, relative to the head's center; empty from behind."""
    view, points = View(direction, tipped), []
    if view.near((0, 1, 0)) <= -0.95:
        return ()
    for azimuth in range(-85, 86, 5):
        top = hairline(azimuth)
        for step in range(7):
            x, y, turned = on_head(view, (0, 0, 0), radius, azimuth, -78 + (top + 78) * step / 6)
            if turned > 0:
                # Near the head's edge the window reaches beyond it.
                beyond = 1.35 if turned < radius * 0.35 else 1
                points.append((x * beyond, y * beyond))
    return hull(points) if len(points) > 5 else ()


def erase_face(c, view, centre, radius):
    x, y = view(centre)
    c.erase(polygon(*((x + right, y + down) for right, down in window(view.direction, view.tipped, radius))))


def skull(view, centre, radius):
    x, y = view(centre)
    chin_x, chin_y = view(add(centre, (0, 2.2, -radius * 0.62)))
    cheeks = (x + chin_x) / 2, (y + chin_y) / 2, radius * 0.87
    return chain((x, y - 0.4, radius), cheeks, (chin_x, chin_y + 0.3, radius * 0.62))


def draw_head(c, view, joints, look):
    centre, radius = joints.head, look.head
    neck = chain(view.disc(add(centre, (0, -1.2, -radius)), 3.2), view.disc(joints.spine(21), 3.3))
    c.solid(neck, look.skin.dark, width=0.9)
    outline = skull(view, centre, radius)

    def details(c):
        with c.layer():
            c.area(outline, SCALP)
            erase_face(c, view, centre, radius)
        if look.band:
            band = [on_head(view, centre, radius * 1.02, azimuth, 24) for azimuth in range(-95, 96, 10)]
            band = [(x, y) for x, y, turned in band if turned > -0.5]
            if len(band) > 2:
                c.line(curve(*band), look.band.dark, 3.6)
                c.line(curve(*((x - 0.2, y - 0.3) for x, y in band)), look.band.base, 2.5)
        draw_features(c, view, centre, radius, look.gentle)

    c.solid(outline, look.skin, (1.8, 0.4), details=details)


def draw_features(c, view, centre, radius, gentle):
    for side in (-1, 1):
        azimuth = side * 25
        x, y, turned = on_head(view, centre, radius * 0.98, azimuth, -13)
        if turned > 1.2:
            c.area(ellipse(x, y, 1.25 * min(1, 0.45 + turned / radius * 0.62), 2), "#2A1C18")
            c.area(ellipse(x - 0.4, y - 0.8, 0.42), "#FFFFFF", 0.9)
            inner, outer = (on_head(view, centre, radius, azimuth + side * along, height)[:2]
                            for along, height in ((-11, 13 if gentle else 7), (11, 11 if gentle else 7)))
            c.stroke_to(inner, outer, "#2A1C18", 0.7 if gentle else 1, 0.9)
            if gentle:
                lash = on_head(view, centre, radius, azimuth + side * 13, -4)[:2]
                c.stroke_to((x, y - 1.8), lash, "#2A1C18", 0.8)
        x, y, turned = on_head(view, centre, radius * 0.96, azimuth * 1.5, -33)
        if turned > 2:
            c.area(ellipse(x, y, 1.7, 1), "#E08A6A", 0.45)
    if on_head(view, centre, radius, 0, -44)[2] > 1.5:
        mouth = [on_head(view, centre, radius, side, height)[:2] for side, height in ((-12, -42), (0, -47), (12, -42))]
        c.line(curve(*mouth), "#9A4B38", 0.75)


def tail_of(style, centre, radius, sway):
    """The hanging part: points and radii."""
    if style == "long":
        return ((add(centre, place), size) for place, size in (
            ((0, -4, radius * 0.3), 4), ((0, 0.5 - radius, -2), 5.2), ((sway * 0.3, -radius - 0.6, -11), 4.6),
            ((sway * 0.8, -radius - 1.4 - sway * 0.5, -21), 3.4), ((sway, -radius - 1.6 - sway * 0.9, -28), 0.8)))
    return ((add(centre, place), size) for place, size in (
        ((0, -4, radius * 0.8), 1.8), ((0, -radius - 2, 3.5), 2.4), ((sway * 0.5, -radius - 3.6 - sway * 0.3, -5), 2.3),
        ((sway, -radius - 3.2 - sway * 0.9, -13.5), 0.7)))


# By style: whether it has a tail, and the knots on the crown (position, radius).
HAIR_STYLES = {
    "knot": (True, (((0, -2.6, 9.5), 3.6),)),
    "long": (True, (((-4.6, -1.5, 6.8), 3.1), ((4.6, -1.5, 6.8), 3.1))),
    "tail": (True, ()),
    "short": (False, ()),
    "bun": (False, (((0, -4.2, 8.6), 4.4),)),
    "loops": (False, (((-7.4, -1.5, 3.4), 3.6), ((7.4, -1.5, 3.4), 3.6))),
}


def draw_hair(c, view, joints, look):
    centre, radius, pose = joints.head, look.head, joints.pose
    has_tail, knots = HAIR_STYLES[look.hair]
    ahead = view.near((0, 1, 0))

    def tail():
        if has_tail and pose.tipped <= 40:
            links = [(*point, size) for point, size in tail_of(look.hair, centre, radius, pose.sway)]
            c.solid(chain(*(view.disc(link[:3], link[3]) for link in dense(links, 3))), HAIR[:2], (1.2, 0.4),
                    ink=HAIR_INK, width=0.9)

    with c.layer():
        if ahead > -0.2:
            tail()
            c.erase(skull(view, centre, radius + 0.6))
            c.erase(chain(*(view.ring(joints.spine(height), across + 1, deep + 0.6)
                            for height, across, deep in look.chest)))
        with c.layer():
            draw_cap(c, view, centre, radius, pose)
            erase_face(c, view, centre, radius)
        if ahead <= -0.2:
            tail()
        for place, size in sorted(knots, key=lambda knot: view.near(knot[0])):
            c.solid(ellipse(*view(add(centre, place)), size), HAIR, (1.2, 0.9), ink=HAIR_INK, width=1)


def draw_cap(c, view, centre, radius, pose):
    x, y = view(centre)
    nape = [view.disc(add(centre, (0, -2.2, -3.6)), radius - 2)] if pose.tipped < 40 else []

    def strands(c):
        for azimuth in range(-150, 181, 30):
            points = [on_head(view, centre, radius + 0.6, azimuth, height) for height in (-20, 10, 35, 58, 76)]
            points = [(x, y) for x, y, turned in points if turned > 0]
            if len(points) > 2:
                c.line(curve(*points), HAIR.dark, 0.8, 0.9)

    c.solid(chain((x, y - 0.6, radius + 1.1), *nape), HAIR, (2.2, 1.0), ink=HAIR_INK, width=1, details=strands)
    # Two thin gaps, because shading is invisible on black hair.
    for start, end in ((1.08, 1.27), (1.33, 1.45)):
        arc = [(x + 0.6 + radius * 0.78 * math.cos(turn), y - 0.2 + radius * 0.78 * math.sin(turn))
               for turn in (math.pi * (start + (end - start) * i / 5) for i in range(6))]
        c.erase(curve(*arc), 0.75, width=1.1)
