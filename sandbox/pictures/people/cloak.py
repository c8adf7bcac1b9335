"""A cloak that hangs from the shoulders down to the calves. It is a layer of its own."""
import math

from canvas import Tones, mix
from outlines import chain, curve
from people.skeleton import add

# Cloth and hem
BLUE = Tones("#3F6FA8", "#27476F", "#7FA9D6"), "#F6DE9C"
RED = Tones("#B8412F", "#7E2518", "#DE7A60"), "#F6DE9C"

# Height over the pelvis, half width, depth behind the back
SHOULDERS = (21.5, 6.0, 3.6), (19.5, 9.8, 6.0)
HANGING = *SHOULDERS, (12, 11.6, 8.4), (3, 13.0, 10.2), (-7, 14.6, 12.2), (-17, 16.4, 14.4)
IN_SADDLE = *SHOULDERS, (12, 11.6, 8.6), (4, 13.0, 11.4), (-1, 14.2, 15.5), (-4.5, 15, 20.5)
TURNS = [math.pi * i / 14 for i in range(15)]


def draw_cloak(c, view, joints, colors):
    """Half rings, open in front. The wind of a movement lifts the hem."""
    cloth, trim = colors
    pose = joints.pose
    wind = 0.9 * max(0, pose.sway) + 0.35 * max(0, pose.lean)
    edges = []
    for height, across, deep in IN_SADDLE if pose.seat is not None else HANGING:
        fall = (max(0, 19.5 - height) / 36) ** 2
        _, ahead, up = joints.spine(height) if height > 0 else (0, 0, joints.pelvis + height)
        edges.append([(across * math.cos(turn), ahead - 1.5 * wind * fall - deep * math.sin(turn),
                       max(up + 0.4 * wind * fall, 1.5)) for turn in TURNS])
    lining = view.near((0, 1, 0)) > 0.3

    def details(c):
        for turn in () if lining else (3, 6, 8, 11):
            c.line(curve(*(view(edge[turn]) for edge in edges[1:])), cloth.dark, 1.1, 0.8)
        c.line(curve(*(view(add(point, (0, 0, 1.4))) for point in edges[-1])), trim, 1.5)

    c.solid(chain(*([view(point) for point in edge] for edge in edges)),
            Tones(cloth.dark, mix(cloth.dark, "#000000", 0.28)) if lining else cloth, (2.6, 0.8), details=details)
