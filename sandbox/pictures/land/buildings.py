"""Houses, gate, bridge and fence, built from 3-D boxes and roofs: x east, y south, z up. They face south."""
import random
import typing

from canvas import INK, Tones
from outlines import chain, curve, ellipse, polygon, rectangle

POST = Tones("#9A3E2A", "#6B261A", "#C4644A")
PLASTER = Tones("#E6DABB", "#B7A582", "#F6EED8")
BRASS = "#E3B65A"


class Covering(typing.NamedTuple):
    """A roof's material; the right side is darker."""
    lit: Tones
    shaded: Tones
    ridge: str
    ridge_dark: str
    ink: str
    tiles: bool


TILES = Covering(Tones("#A9603F", "#7A3F2B", "#CF8A5E"), Tones("#8C4C34", "#63321F", "#A9684A"), "#E6DABB", "#B09E78",
                 "#33201A", True)
SLATE = TILES._replace(lit=Tones("#66727C", "#454E58", "#8E9AA2"), shaded=Tones("#525C66", "#384048", "#6E7A84"))
GLAZED = TILES._replace(lit=Tones("#4A8468", "#2E5A46", "#7CB294"), shaded=Tones("#3A6C54", "#244838", "#588C72"))
GILDED = TILES._replace(lit=Tones("#C9993F", "#8E6626", "#EBC874"), shaded=Tones("#A87C30", "#74521E", "#C49C4C"))
STRAW = Covering(Tones("#CFA75E", "#9C7638", "#EACB88"), Tones("#B08A48", "#7F5E2C", "#CBA564"), "#A77F3E", "#7F5E2C",
                 "#3A2A18", False)


def seen(x, y, z):
    return x, y / 2 - z


class Roof:
    """A hipped roof: a ridge at one height, lower eaves whose corners are lifted."""

    def __init__(self, ridge, eaves, heights, lift, centre=(0, 0), covering=TILES, sag=1.5, step=7.0, beam=3.2):
        self.ridge, (self.across, self.deep), (self.top, self.foot) = ridge, eaves, heights
        self.lift, (self.x, self.y), self.covering = lift, centre, covering
        self.sag, self.step, self.beam = sag, step, beam

    def at(self, side, along, down):
        """A point of a side ("front", "left", "right"): along the eave from -1 to 1, down from ridge 0 to eave 1."""
        height = (self.foot + (self.top - self.foot) * (1 - down) ** self.sag
                  + self.lift * abs(along) ** 5 * down ** 2.5)
        if side == "front":
            start, end = (along * self.ridge / 2, 0), (along * self.across / 2, self.deep / 2)
        else:
            out = -1 if side == "left" else 1
            start, end = (out * self.ridge / 2, 0), (out * self.across / 2, along * self.deep / 2)
        return seen(self.x + start[0] + (end[0] - start[0]) * down, self.y + start[1] + (end[1] - start[1]) * down,
                    height)

    def slope(self, side, along):
        return [self.at(side, along, i / 12) for i in range(13)]

    def draw(self, c):
        self.draw_side(c, "left", self.covering.lit)
        self.draw_side(c, "right", self.covering.shaded)
        self.draw_side(c, "front", self.covering.lit)
        self.draw_ridges(c)

    def draw_side(self, c, side, tones):
        ribs = max(2, int((self.across if side == "front" else self.deep * 0.62) / self.step))
        ribs += ribs % 2
        places = [2 * i / ribs - 1 for i in range(ribs + 1)]
        eave = [self.at(side, along, 1) for along in places]
        outline = polygon(*self.slope(side, -1), *eave, *self.slope(side, 1)[::-1],
                          *(self.at(side, along, 0) for along in places[::-1]))

        def covering(c):
            if self.covering.tiles:
                for along in places:
                    rib = self.slope(side, along)
                    c.line(curve(*rib), tones.dark, 2.6)
                    c.line(curve(*((x - 1.1, y) for x, y in rib)), tones.light, 1.1)
            else:
                dice = random.Random(9)
                for _ in range(ribs * 7):
                    along, down = dice.uniform(-1, 1), dice.uniform(0, 0.9)
                    c.stroke_to(self.at(side, along, down), self.at(side, along, min(1, down + 0.16)),
                                dice.choice((tones.dark, tones.light)), 1.1, 0.8)
            rows, strength, width = (0.36, 0.68), 1, 1.6
            if self.covering.tiles:
                rows, strength, width = (0.30, 0.52, 0.72, 0.90), 0.35, 1
            for down in rows:
                c.line(curve(*(self.at(side, along, down) for along in places)), tones.dark, width, strength)

        c.solid(outline, tones.base, width=1.2, ink=self.covering.ink, details=covering)
        if self.covering.tiles:
            for x, y in eave:  # the round ends of the tiles
                c.area(ellipse(x, y + 0.6, 2.6), self.covering.ink)
                c.area(ellipse(x - 0.2, y + 0.2, 1.6), tones.light)
            return
        dice = random.Random(2)
        for i in range(ribs * 4 + 1):
            x, y = self.at(side, i / ribs / 2 - 1, 1)
            c.stroke_to((x, y - 2), (x + dice.uniform(-1, 1), y + dice.uniform(2, 5)), dice.choice(tones), 1.6)

    def draw_ridges(self, c):
        def beam(points, width):
            c.line(curve(*points), self.covering.ink, width + 2.2)
            c.line(curve(*points), self.covering.ridge_dark, width)
            c.line(curve(*((x - 0.3, y - 0.7) for x, y in points)), self.covering.ridge, width * 0.56)

        for along in (-1, 1):
            points = self.slope("front", along)
            if self.covering.tiles:
                x, y = points[-1]
                points.append((x + along * 3.5, y - 5.5))
            beam(points, self.beam)
        (left, y), (right, _) = (seen(self.x + side * self.ridge / 2, self.y, self.top) for side in (-1, 1))
        if self.covering.tiles:
            quarters = [(left + (right - left) * i / 4, y - 1) for i in (1, 2, 3)]
            beam([(left - 7, y - 9), (left - 4, y - 2.5), (left + 4, y - 1), *quarters,
                  (right - 4, y - 1), (right + 4, y - 2.5), (right + 7, y - 9)], self.beam + 1.4)
        else:
            beam([(left, y), ((left + right) / 2, y - 0.5), (right, y)], self.beam + 1)


def wall(c, left, right, y, foot, top, colour, details=None):
    """A plain front that stands on a row of the ground."""
    x, upper = seen(left, y, top)
    c.solid(rectangle(x, upper, right - left, top - foot), colour, ink="#33261E", details=details)


def plinth(c, left, right, back, front, height, thick, top, side):
    x, upper = seen(left, back, height)
    lower = seen(0, front, height)[1]

    def stones(c):
        c.area(rectangle(x, upper, right - left, lower - upper), top)
        c.stroke_to((x, lower + 0.5), (right, lower + 0.5), "#E4DFD0")
        for joint in range(int(left) + 18, int(right), 24):
            c.stroke_to((joint, lower + 1), (joint, lower + thick), "#847C6A")

    c.solid(rectangle(x, upper, right - left, lower - upper + thick), side, width=1.2, ink="#3A342C", details=stones)


def post(c, x, y, foot, top, width, tones=POST):
    left, upper = seen(x - width / 2, y, top)
    lower = seen(x, y, foot)[1]
    c.solid(rectangle(left, upper, width, lower - upper), tones, (width * 0.34, 0), rim=(width * 0.27, 0), width=1)
    c.solid(rectangle(left - 1.5, lower - 4, width + 3, 4), ("#CFC8B4", "#8E8672"), (1.5, 0), width=0.9)


def lattice(c, x, y, width, height, wood="#6B4630", paper="#F0DFAE"):
    def bars(c):
        for i in range(4, int(width), 5):
            c.stroke_to((x + i, y), (x + i, y + height), wood)
        for i in range(4, int(height), 6):
            c.stroke_to((x, y + i), (x + width, y + i), wood)

    c.solid(rectangle(x, y, width, height), paper, width=1, details=bars)
    c.line(rectangle(x + 0.5, y + 0.5, width - 1, height - 1), wood, 2)


def double_door(c, x, y, width, height, wood="#8A4A32", dark="#5E2F20"):
    c.solid(rectangle(x, y, width, height), wood)
    for left in (x, x + width / 2):
        c.line(rectangle(left + 2, y + height * 0.45, width / 2 - 4, height * 0.46), dark, 1.2)
        lattice(c, left + 2.5, y + 3, width / 2 - 5, height * 0.36, dark)
    c.stroke_to((x + width / 2, y), (x + width / 2, y + height), INK, 1.2)
    for side in (-2.4, 2.4):
        c.area(ellipse(x + width / 2 + side, y + height * 0.52, 1.2), BRASS)


def lantern(c, x, y, size=1.0):
    c.stroke_to((x, y - 8 * size), (x, y), INK)
    c.solid(ellipse(x, y + 5 * size, 5 * size, 5.2 * size), ("#D0482E", "#9A2E20", "#F08A5A"), (1.6 * size, 0.6 * size),
            rim=(1.6 * size, 0.9 * size), width=1, details=lambda c: [
                c.stroke_to((x + rib * size, y), (x + rib * size * 1.1, y + 11 * size), "#9A2E20", 0.7, 0.7)
                for rib in (-2.2, 0.6, 3)])
    for cap in (y - 0.6 * size, y + 9.6 * size):
        c.solid(rectangle(x - 2.6 * size, cap, 5.2 * size, 1.6 * size), BRASS, width=0.7)
    c.stroke_to((x, y + 11 * size), (x, y + 16 * size), "#C0492F", 1.6 * size)


def sign(c, words, y, width, height, size):
    c.solid(rectangle(-width / 2, y, width, height), "#2E1D18", width=1)
    c.line(rectangle(1.5 - width / 2, y + 1.5, width - 3, height - 3), BRASS)
    c.text(words, 0, y + height * 0.74, size, "#FFE28C", "LXGW WenKai", bold=True)


def ground_shade(c, *corners):
    c.area(polygon(*(seen(x, y, 0) for x, y in corners)), "#22331F", 0.28)


def house(c, words="Tửu Quán", covering=TILES):
    """A tiled house with a sign; (0, 0) is the middle of its front step."""
    with c.moved(0, -40):
        ground_shade(c, (-140, -56), (176, -30), (196, 84), (-120, 80))
        plinth(c, -150, 150, -60, 66, 9, 10, "#C9C2AE", "#A19883")
        plinth(c, -42, 42, 66, 76, 6, 5, "#D3CDBA", "#A79E88")
        plinth(c, -48, 48, 75, 85, 1, 5, "#D3CDBA", "#A79E88")
        skirting = seen(0, 44, 24)[1]

        def boards(c):
            c.area(rectangle(-134, skirting, 268, 15), "#D2C4A0")
            c.stroke_to((-134, skirting), (134, skirting), "#A8946C")

        wall(c, -134, 134, 44, 9, 94, "#EADFC2", boards)
        for x in (-134, -88, -36, 36, 88, 134):
            wall(c, x - 3, x + 3, 44, 9, 94, "#7A4A34")
        floor = round(seen(0, 44, 9)[1])
        double_door(c, -31, floor - 72, 62, 72)
        for x in (-111, -62, 62, 111):
            lattice(c, x - 18, floor - 60, 36, 32)
        c.area(rectangle(-136, seen(0, 44, 94)[1], 272, 22), "#3A2420", 0.42)  # the shade of the eaves
        for x in (-140, -52, 52, 140):
            post(c, x, 62, 9, 90, 8)
        beam = seen(0, 62, 91)[1]
        wall(c, -145, 145, 62, 84, 93, "#7E3324", lambda c: c.stroke_to((-145, beam), (145, beam), "#B5583E", 1.2))
        Roof(184, (344, 150), (166, 88), 13, covering=covering, step=7.2, beam=4).draw(c)
        sign(c, words, seen(0, 62, 88)[1], 78, 18, 12)
        for x in (-96, 96):
            lantern(c, x, seen(0, 62, 76)[1], 1.35)


def cottage(c):
    """The thatched house of a farmer."""
    with c.moved(0, -24):
        ground_shade(c, (-86, -40), (118, -24), (134, 58), (-76, 56))
        plinth(c, -98, 98, -46, 50, 4, 6, "#C0A477", "#96794F")

        def planks(c):
            for x in range(-82, 86, 6):
                c.stroke_to((x, -90), (x, 60), "#B2945C", 1, 0.8)
            for z in (22, 52):
                c.stroke_to((-84, seen(0, 36, z)[1]), (84, seen(0, 36, z)[1]), "#8E6F3E", 1.6)

        wall(c, -84, 84, 36, 4, 74, "#D9C08A", planks)
        floor = round(seen(0, 36, 4)[1])
        c.solid(rectangle(-22, floor - 60, 36, 60), "#4E3426")
        c.solid(rectangle(-22, floor - 60, 13, 60), ("#B98F50", "#8E6632"), (3, 0), width=1)
        lattice(c, 32, floor - 50, 36, 26, "#7A5A34", "#6B4A34")
        c.area(rectangle(-84, seen(0, 36, 74)[1], 168, 16), "#3A2420", 0.38)
        for x in (-88, -34, 28, 88):
            post(c, x, 50, 2, 70, 5.4, ("#A98550", "#7A5A30", "#CDAA70"))
        Roof(112, (232, 136), (146, 66), 2, covering=STRAW, sag=1.15, step=9, beam=6).draw(c)
        for x, y, size in ((-70, 34, 1.35), (-54, 38, 1.05)):
            jar = chain((x, y - 12 * size, 3.2 * size), (x, y - 6 * size, 6.2 * size), (x, y - size, 4.2 * size))
            c.solid(jar, ("#8A4F38", "#5F3325", "#B27A5A"), (2, 0.5), width=1)
            c.area(ellipse(x, y - 14.5 * size, 3 * size, 1.2 * size), "#3A211A")


def gate(c):
    """A village gate with three openings; the middle one lets two riders pass."""
    ground_shade(c, (-112, -8), (132, 6), (146, 46), (-100, 28))

    def pier(x, width, top, foot=0):
        left, upper = seen(x - width / 2, 14, top)
        c.solid(rectangle(left, upper, width, top - foot), PLASTER, (width * 0.24, 0), rim=(width * 0.25, 0),
                details=lambda c: [c.stroke_to((left + 3, upper + y), (left + width - 3, upper + y), PLASTER.dark)
                                   for y in (9, 12, top - 20)])
        if not foot:
            c.solid(rectangle(left - 2, seen(0, 14, 12)[1], width + 4, 13), ("#BDB6A2", "#8A826E"), (4, 0))

    for x, width, top in ((-102, 15, 88), (102, 15, 88), (-48, 17, 128), (48, 17, 128)):
        pier(x, width, top)
    for x in (-75, 75):
        wall(c, x - 20, x + 20, 14, 72, 86, "#D6C8A4")
    for x in (-77, 77):
        Roof(38, (84, 42), (112, 86), 7, centre=(x, 10), step=6, beam=2.8).draw(c)
    for x in (-48, 48):
        pier(x, 17, 128, 100)
    beam = seen(0, 14, 103)[1]
    wall(c, -56, 56, 14, 100, 128, "#7E3324", lambda c: c.stroke_to((-56, beam), (56, beam), "#B5583E", 1.2))
    Roof(80, (156, 54), (168, 126), 11, centre=(0, 10), step=6.6, beam=3.6).draw(c)
    sign(c, "Phượng Hoàng", seen(0, 14, 121)[1], 96, 19, 12.5)
    for x in (-33, 33):
        lantern(c, x, seen(0, 16, 92)[1], 1.15)


def pavilion(c):
    """Two of the four posts of an open pavilion."""
    for x in (-128, 128):
        ground_shade(c, (x - 6, -4), (x + 10, -4), (x + 42, 40), (x + 26, 40))
        post(c, x, 6, 0, 122, 11)


def pavilion_roof(c):
    """Seen from the front posts; the others stand three cells behind them."""
    wall(c, -134, 134, 8, 104, 118, "#7E3324")
    Roof(150, (324, 250), (176, 112), 13, centre=(0, -96), covering=GLAZED, step=7.4, beam=4).draw(c)
    sign(c, "Vọng Liên Đình", seen(0, 29, 116)[1], 112, 20, 12.5)
    for x in (-104, 104):
        lantern(c, x, seen(0, 16, 96)[1], 1.15)


def bridge(c, length=300, deep=92, rise=24, part="whole"):
    """An arched foot bridge from west to east. People walk between its "back" and its "front"."""
    def height(x):
        return 7 + rise * (1 - (2 * x / length) ** 2)

    places = [length * i / 40 - length / 2 for i in range(41)]
    far = [seen(x, -deep / 2, height(x)) for x in places]
    close = [seen(x, deep / 2, height(x)) for x in places]
    deck = polygon(*far, *((x, y + 8) for x, y in close[::-1]))
    if part != "back":  # with shadow and piers, which reach further down than the picture of the back
        with c.layer():
            half = length * 0.42
            edge = [(x, deep / 4 + 22 - 6 * (x / half) ** 2) for x in (-half, -half / 2, 0, half / 2, half)]
            c.area(polygon(*edge, (half + 16, 8 - deep / 4), (16 - half, 8 - deep / 4)), "#1E3F46", 0.34)
            for x in (-length * 0.27, 0, length * 0.27):
                top = seen(0, deep / 2, height(x))[1] + 4
                c.solid(rectangle(x - 8, top, 16, height(x) + 8), ("#B1AA96", "#7E7664", "#D0CAB8"), (4, 0))
                c.line(ellipse(x, seen(0, deep / 2, -11)[1], 12, 2.4), "#E3F1E6", 1.2, 0.8)
            c.erase(deck)
    if part != "front":
        railing(c, places, -deep / 2, height, length)

        def planks(c):
            c.area(polygon(*far, *close[::-1]), "#C99A66")
            for i in range(int(length / 7.5) + 1):
                x = 7.5 * i - length / 2
                start, end = seen(x, -deep / 2, height(x)), seen(x, deep / 2, height(x))
                c.stroke_to(start, end, "#8E6238", 1.1)
                c.stroke_to((x + 1.2, start[1]), (x + 1.2, end[1]), "#E2BC88", 0.9)

        c.solid(deck, "#8E5A3A", width=1.2, details=planks)
        c.line(curve(*close), "#E9CFA0", 1.4)
    if part != "back":
        railing(c, places, deep / 2, height, length)


def railing(c, places, y, height, length):
    for above, width in ((11, 2.2), (22, 3.6)):
        rail = [seen(x, y, height(x) + above) for x in places]
        c.line(curve(*rail), "#3A1A14", width + 2)
        c.line(curve(*rail), "#B5452E", width)
        c.line(curve(*((x, y - 0.7) for x, y in rail)), "#DE7A56", 0.9)
    count = int(length / 30)
    for i in range(count + 1):
        x = length * i / count - length / 2
        x, foot = seen(x, y, height(x))
        c.solid(rectangle(x - 2.4, foot - 26, 5.2, 27), ("#B5452E", "#7C2A1E", "#DE7A56"), (1.6, 0), rim=(1.35, 0),
                width=1)
        c.solid(ellipse(x + 0.2, foot - 28, 3.2, 2.9), (BRASS, "#A97A2C", "#F9E0A0"), (0.9, 0.8), width=0.9)


def fence(c, posts=6, gap=15):
    for up in (6, 13):
        c.solid(chain((0, -up, 1.3), (posts * gap, -up, 1.3)), ("#C3A05E", "#8E6F3A"), (0, 0.8), width=0.9)
    for i in range(posts + 1):
        c.solid(chain((i * gap, 0, 1.9), (i * gap, -18 + i % 2 * 2, 1.7)), ("#D2B06C", "#94743C", "#EBD094"), (1, 0),
                width=0.9)
