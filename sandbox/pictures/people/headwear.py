"""Caps, helmets and beards of the people who are drawn in one layer."""
from outlines import chain, ellipse
from people.skeleton import add


def rings(view, center, *levels):
    return chain(*(view.ring(add(center, (0, -0.8, up)), radius, radius * 0.8) for up, radius in levels))


def turban(c, view, center, tones):
    for up, radius in ((5, 8.8), (7.4, 8.2)):
        c.solid(rings(view, center, (up - 0.6, radius), (up + 1, radius)), tones, (2, 0.8), width=0.9)


def official(c, view, center, tones):
    for side in (-1, 1):
        wing = (view.disc(add(center, (side * far, -5, 7)), radius) for far, radius in ((6, 0.9), (16, 1.9)))
        c.solid(chain(*wing), tones, (0.6, 0.6), width=0.8)
    c.solid(rings(view, center, (5, 8.6), (8, 8), (13, 5.4), (14.5, 3)), tones, (2, 0.8), width=0.9)
    if view.near((0, 1, 0)) > 0:
        c.solid(ellipse(*view(add(center, (0, 6.4, 8))), 1.5), ("#E3B65A", "#A97A2C"), (0.4, 0.4), width=0.6)


def helmet(c, view, center, tones):
    c.solid(rings(view, center, (4.6, 9.6), (6, 8.8), (10, 6.6), (13, 2.4)), tones, (2.4, 0.8), width=1)
    plume = (((0, -1, 14), 1.4), ((0, -2, 19), 2.8), ((0, -7, 18), 1.2))
    c.solid(chain(*(view.disc(add(center, place), radius) for place, radius in plume)), ("#C0492F", "#8A2F20"),
            (0.8, 0.6), width=0.8)


CAPS = {"turban": turban, "official": official, "helmet": helmet}


def draw_beard(c, view, center, look):
    if view.near((0, 1, 0)) > -0.2:
        links = ((0, 5, -7.4), 2.6), ((0, 6.4, -7.4 - look.beard), 0.6)
        c.solid(chain(*(view.disc(add(center, place), radius) for place, radius in links)), look.hair_color, width=0.7)
