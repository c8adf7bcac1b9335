"""Outlines: functions that add a shape to a cairo context. A canvas fills, strokes and shades them."""
import math


def rectangle(x, y, width, height):
    return lambda c: c.rectangle(x, y, width, height)


def ellipse(x, y, across, down=None, turn=0.0):
    """A circle with one radius, an ellipse with two; turned by radians."""
    down = across if down is None else down

    def outline(c):
        if across <= 0 or down <= 0:
            return
        c.save()
        c.translate(x, y)
        c.rotate(turn)
        c.scale(across, down)
        c.new_sub_path()
        c.arc(0, 0, 1, 0, 2 * math.pi)
        c.close_path()
        c.restore()

    return outline


def rounded(x, y, width, height, radius):
    def outline(c):
        right, bottom = x + width - radius, y + height - radius
        c.new_sub_path()
        c.arc(right, y + radius, radius, -math.pi / 2, 0)
        c.arc(right, bottom, radius, 0, math.pi / 2)
        c.arc(x + radius, bottom, radius, math.pi / 2, math.pi)
        c.arc(x + radius, y + radius, radius, math.pi, 1.5 * math.pi)
        c.close_path()

    return outline


def board(x, y, width, height, radius, inset=0.0):
    """A rectangle whose corners are cut inwards by quarter circles; bands between two insets are evenly thick."""
    if radius <= 0:
        return rectangle(x + inset, y + inset, width - 2 * inset, height - 2 * inset)

    def outline(c):
        cut = radius + inset
        reach = math.sqrt(cut * cut - inset * inset) if cut > abs(inset) else 0
        angle = math.asin(inset / cut)
        right, bottom = x + width, y + height
        c.new_sub_path()
        c.move_to(x + reach, y + inset)
        c.line_to(right - reach, y + inset)
        c.arc_negative(right, y, cut, math.pi - angle, math.pi / 2 + angle)
        c.line_to(right - inset, bottom - reach)
        c.arc_negative(right, bottom, cut, -math.pi / 2 - angle, -math.pi + angle)
        c.line_to(x + reach, bottom - inset)
        c.arc_negative(x, bottom, cut, -angle, -math.pi / 2 + angle)
        c.line_to(x + inset, y + reach)
        c.arc_negative(x, y, cut, math.pi / 2 - angle, angle)
        c.close_path()

    return outline


def polygon(*points, closed=True):
    def outline(c):
        for i, (x, y) in enumerate(points):
            (c.line_to if i else c.move_to)(x, y)
        if closed:
            c.close_path()

    return outline


def curve(*points, closed=False, roundness=0.5):
    """A smooth line through all points."""

    def outline(c):
        count = len(points)
        point = (lambda i: points[i % count]) if closed else (lambda i: points[max(0, min(count - 1, i))])
        pull = roundness / 3
        c.move_to(*points[0])
        for i in range(count if closed else count - 1):
            before, start, end, after = point(i - 1), point(i), point(i + 1), point(i + 2)
            c.curve_to(start[0] + (end[0] - before[0]) * pull, start[1] + (end[1] - before[1]) * pull,
                       end[0] - (after[0] - start[0]) * pull, end[1] - (after[1] - start[1]) * pull, *end)
        if closed:
            c.close_path()

    return outline


def blob(*points):
    """A closed shape with round corners."""
    return curve(*points, closed=True, roundness=0.9)


def bezier(start, *curves, closed=True):
    """Curves given by their two handles and end: (x1, y1, x2, y2, x, y). A pair draws a straight line."""

    def outline(c):
        c.move_to(*start)
        for part in curves:
            (c.curve_to if len(part) == 6 else c.line_to)(*part)
        if closed:
            c.close_path()

    return outline


def together(*outlines):
    def outline(c):
        for one in outlines:
            one(c)

    return outline


def star(x, y, outer, inner, rays):
    points = []
    for i in range(2 * rays):
        angle = i * math.pi / rays - math.pi / 2
        radius = inner if i % 2 else outer
        points.append((x + radius * math.cos(angle), y + radius * math.sin(angle)))
    return polygon(*points)


def leaf(x, y, length, angle, width=0.24):
    """A pointed leaf that grows from (x, y)."""

    def outline(c):
        c.save()
        c.translate(x, y)
        c.rotate(angle)
        c.move_to(0, 0)
        c.curve_to(length * 0.3, -length * width, length * 0.7, -length * width * 0.8, length, 0)
        c.curve_to(length * 0.7, length * width * 0.5, length * 0.3, length * width * 0.7, 0, 0)
        c.close_path()
        c.restore()

    return outline


def ring_points(x, y, across, down=None, count=16):
    down = across if down is None else down
    turns = [2 * math.pi * i / count for i in range(count)]
    return [(x + across * math.cos(t), y + down * math.sin(t)) for t in turns]


def hull(points):
    """The convex hull of the points."""
    points = sorted({(round(x, 3), round(y, 3)) for x, y in points})
    if len(points) < 3:
        return points

    def half(ordered):
        kept = []
        for x, y in ordered:
            while len(kept) > 1:
                x0, y0 = kept[-2]
                x1, y1 = kept[-1]
                if (x1 - x0) * (y - y0) > (y1 - y0) * (x - x0):
                    break
                kept.pop()
            kept.append((x, y))
        return kept[:-1]

    return half(points) + half(points[::-1])


def capsule(start, end):
    """The convex hull of two discs (x, y, radius)."""
    (x0, y0, small), (x1, y1, large) = sorted((start, end), key=lambda disc: disc[2])
    apart = math.hypot(x1 - x0, y1 - y0)
    if apart <= large - small:
        return ellipse(x1, y1, large)
    ahead, aside = math.atan2(y1 - y0, x1 - x0), math.acos((small - large) / apart)

    def outline(c):
        c.new_sub_path()
        c.arc(x0, y0, small, ahead + aside, ahead - aside + 2 * math.pi)
        c.arc(x1, y1, large, ahead - aside, ahead + aside)
        c.close_path()

    return outline


def chain(*links):
    """Joins neighboring links by their convex hulls; each link is a disc (x, y, radius) or a list of points."""
    discs = isinstance(links[0][0], (int, float))
    if len(links) == 1:
        return ellipse(*links[0]) if discs else polygon(*hull(links[0]))
    return together(*(capsule(a, b) if discs else polygon(*hull([*a, *b])) for a, b in zip(links, links[1:])))


def dense(points, steps=4):
    """Interpolates more points on the smooth line through these; they may have extra values such as a radius."""
    fine = []
    for i in range(len(points) - 1):
        four = points[max(0, i - 1)], points[i], points[i + 1], points[min(len(points) - 1, i + 2)]
        for step in range(steps):
            t = step / steps
            fine.append(tuple(
                0.5 * (2 * b + (c - a) * t + (2 * a - 5 * b + 4 * c - d) * t * t + (3 * b - a - 3 * c + d) * t ** 3)
                for a, b, c, d in zip(*four)))
    return fine + [tuple(points[-1])]


def limb(*links, steps=5):
    """A bent chain of discs (x, y, radius)."""
    return chain(*dense(links, steps))
