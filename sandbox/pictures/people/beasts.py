"""Four-legged animals, all built from a chain of rings along the back. They use the same walk cycle as people."""
import dataclasses
import math
import typing

from canvas import Tones
from effects.parts import FIRE, flame, sparkle
from outlines import chain, dense, ellipse, hull, polygon, together
from people.body import draw_shadow
from people.skeleton import WALK, View, add, between


@dataclasses.dataclass(frozen=True)
class Beast:
    body: tuple  # rings: ahead, height, half width, half height
    neck: tuple  # discs: ahead, up, radius
    head: tuple
    ear: tuple  # aside, ahead, up, length
    eye: tuple
    fore: tuple  # ahead and up of the shoulders
    hind: tuple
    apart: float  # legs from the middle
    thick: tuple
    upper: float
    lower: float
    coat: Tones
    mane: Tones
    hoof: Tones
    tail: tuple
    nose: str
    stride: float = 0.8
    pupil: typing.Optional[str] = None  # a glowing eye
    socks: typing.Optional[Tones] = None
    shadow: tuple = (27, 9)
    saddle: bool = False  # with bridle and mane
    tusks: bool = False
    crest: bool = False
    horns: bool = False
    stripes: bool = False
    scale: float = 1


HORSE = Beast(
    body=((-25, 47, 5, 6), (-20, 47, 8.6, 10), (-9, 46, 9.2, 11), (4, 46, 9.0, 11), (13, 48, 8.6, 11.5),
          (19, 51, 6.6, 9)),
    neck=((15, 54, 8.6), (23, 66, 6.2), (28, 75, 5.0)), head=((28, 75, 5.2), (35, 69, 4.0), (41, 63, 3.0)),
    ear=(2.6, 27, 79, 5.5), eye=(3.6, 31.5, 74), fore=(15, 42), hind=(-18, 44), apart=5.2, thick=(6.0, 3.7, 2.6),
    upper=19, lower=17, coat=Tones("#9A6238", "#6B4126", "#C28A58"), mane=Tones("#3E2A24", "#251815"),
    hoof=Tones("#3A2C28", "#241A18"), socks=Tones("#E9DDC8", "#B8A88E"),
    tail=((-25, 51, 2.2), (-31, 46, 3.0), (-33, 34, 3.2), (-32, 24, 0.9)), nose="#C79A7C", stride=1, saddle=True)
BOAR = Beast(
    body=((-19, 24, 4.5, 6), (-14, 25, 8, 9), (-3, 27, 9.6, 11.5), (8, 29, 10.2, 13), (15, 28, 8.5, 11)),
    neck=((13, 28, 10), (19, 25, 8.6)), head=((19, 25, 8.4), (27, 20, 5.4), (33, 17.5, 4.0)), ear=(5.2, 17, 33, 5.5),
    eye=(5.0, 25.5, 25.5), fore=(10, 20), hind=(-13, 20), apart=5.6, thick=(4.6, 3.0, 2.3), upper=9, lower=8,
    coat=Tones("#6A5560", "#453540", "#8E7580"), mane=Tones("#2E2228", "#1C1418"), hoof=Tones("#E0CFA8", "#A8925E"),
    tail=((-20, 29, 1.2), (-25, 31, 1.0), (-27, 27, 0.9)), nose="#C98A84", pupil="#FFD25A", shadow=(22, 8), tusks=True,
    crest=True)
BUFFALO = Beast(
    body=((-25, 35, 6, 7), (-19, 36, 10, 11), (-6, 36, 11.5, 12.5), (8, 37, 11.3, 13), (17, 37, 9, 11)),
    neck=((17, 38, 9.5), (24, 38, 7.5)), head=((25, 39, 7.2), (32, 33, 5.4), (37, 28.5, 4.4)), ear=(7.5, 23, 39, 4.5),
    eye=(5.4, 30, 38), fore=(13, 30), hind=(-18, 30), apart=6.5, thick=(5.4, 3.6, 3.0), upper=14, lower=12,
    coat=Tones("#5E5A62", "#403C45", "#827D86"), mane=Tones("#403C45", "#2C2930"), hoof=Tones("#2C2628", "#1C1718"),
    tail=((-26, 40, 1.4), (-29, 32, 1.2), (-29, 22, 1.8)), nose="#9A8C8C", shadow=(30, 11), horns=True)
WAR_HORSE = dataclasses.replace(HORSE, coat=Tones("#E9E4DA", "#B0A99E", "#FFFDF6"), mane=Tones("#8A847C", "#5E5952"),
                                socks=Tones("#8A847C", "#5E5952"))
WOLF = Beast(
    body=((-18, 25, 4, 5), (-13, 25, 5.6, 6.4), (-3, 25.5, 5.4, 6), (8, 26, 7, 8.6), (14, 27, 6, 7.4)),
    neck=((13, 28, 7.4), (20, 32, 6.2)), head=((21, 33, 6.2), (27, 30.5, 3.6), (33, 29.5, 2.2)), ear=(3.6, 19, 38, 6.5),
    eye=(3.8, 25, 34), fore=(10, 22), hind=(-13, 23), apart=3.8, thick=(4.0, 2.3, 1.8), upper=10.5, lower=9,
    coat=Tones("#8C929C", "#5C626E", "#BEC3CA"), mane=Tones("#6C727E", "#474C58"), hoof=Tones("#D8DADC", "#9A9EA4"),
    tail=((-18, 27, 1.8), (-25, 24, 3.4), (-31, 19, 3.0), (-35, 17, 0.8)), nose="#2C2628", pupil="#FFD25A", stride=1.1,
    shadow=(21, 7))
TIGER = dataclasses.replace(
    WOLF, body=((-21, 24, 5, 6), (-15, 24, 7, 7.6), (-3, 24, 7.2, 7.8), (8, 25, 8, 9), (15, 26, 7, 8)),
    head=((21, 30, 7.6), (26, 28, 5.4), (29, 26.5, 3.6)), neck=((13, 27, 8), (20, 29, 7)), ear=(5, 19, 36, 2.5),
    eye=(4.4, 26, 32), thick=(5.2, 3.4, 2.8), apart=4.8, coat=Tones("#E0923A", "#A8601E", "#F6BE6E"),
    mane=Tones("#C87A2C", "#5A3418"), hoof=Tones("#F6EED8", "#C4B598"), nose="#F6EED8", stripes=True, scale=1.25,
    tail=((-21, 27, 1.6), (-29, 22, 1.5), (-36, 26, 1.5), (-37, 34, 1.4)))
BULL_DEMON = dataclasses.replace(BUFFALO, coat=Tones("#8C2F2A", "#581C1C", "#BC5A46"), pupil="#FFD25A", crest=True,
                                 scale=1.5)
DOG = dataclasses.replace(WOLF, coat=Tones("#D9A85E", "#A07434", "#F0CE92"), mane=Tones("#F0CE92", "#A07434"),
                          pupil=None, tail=((-18, 28, 1.8), (-23, 34, 2.6), (-19, 39, 2.2), (-15, 37, 0.8)), scale=0.8)


@dataclasses.dataclass(frozen=True)
class Pace:
    step: typing.Optional[int] = None  # of the walk; None: it stands
    rise: float = 0
    ahead: float = 0  # offset from where it stands
    pitch: float = 0  # how much its front rises per pixel ahead
    fallen: float = 0  # 1: it lies on the ground


STANDING = [Pace(rise=i / 4) for i in range(5)]
WALKING = [Pace(step, 0.8 * math.cos(step * math.pi / 2)) for step in range(8)]
LUNGING = [Pace(None, -1.5, -3, -0.08), Pace(None, -3, -6, -0.12), Pace(7, 3, 5, 0.2), Pace(0, 1, 15, 0.1),
           Pace(1, -1, 12, -0.14), Pace(None, 0, 4, -0.04)]
FLINCHING = [Pace(None, -force, -5 * force, 0.14 * force) for force in (0.6, 1, 0.7, 0.3)]
FALLING = [Pace(None, 1, -3, 0.2), Pace(None, 0, -3, -0.1, 0.35), Pace(None, 0, -3, -0.2, 0.75),
           Pace(None, 0, -3, -0.12, 1)]


def seen(direction):
    """Straight from the front or from behind, the chest would hide the body, so the beast is turned a little."""
    return View({0: 0.7, 4: 3.3}.get(direction, direction))


class Walker:
    """One beast in one direction at one pace."""

    def __init__(self, beast, direction, pace):
        self.beast, self.view, self.pace, self.step = beast, seen(direction), pace, pace.step
        self.facing = self.view.near((0, 1, 0))
        _, belly, _, half_height = beast.body[2]
        self.bob = pace.rise - pace.fallen * (belly - half_height * 0.8)

    def at(self, right, ahead, up):
        sag = self.pace.fallen * max(0, ahead - 12) * 0.3  # the head sinks further than the body
        return self.view((right, ahead, up + self.bob + self.pace.pitch * ahead - sag))

    def discs(self, links, right=0):
        return [(*self.at(right, ahead, up), radius) for ahead, up, radius in links]

    def draw(self, c, shadow=True):
        """Stands with the ground point at (0, 0)."""
        if shadow:
            draw_shadow(c, self.view, 0, *self.beast.shadow)
        if self.facing < -0.3:
            self.draw_head(c)
        if self.facing > 0.3:
            self.draw_tail(c)
        for leg in self.legs():
            self.draw_leg(c, *leg)
        if -0.3 <= self.facing <= 0.3:
            self.draw_tail(c)
        self.draw_body(c)
        if self.facing < -0.3:
            self.draw_tail(c)
        else:
            self.draw_head(c)

    def legs(self):
        """Hip, knee and ankle of each, from far to near; the lowest hoof stands on the ground."""
        legs = sorted((self.leg(*leg) for leg in ((1, False, 0), (1, True, 6), (-1, False, 4), (-1, True, 2))),
                      key=lambda leg: self.view.near(leg[0]))
        lowest = min(ankle[2] for _, _, ankle in legs)
        return [(hip, knee, (*ankle[:2], ankle[2] - lowest + 3.6)) for hip, knee, ankle in legs]

    def leg(self, side, fore, begin):
        beast, swing, bend = self.beast, (0.03 if fore else -0.03), 0.05
        if self.step is not None:
            step = (self.step + begin) % 8
            swing = math.radians(WALK["hip"][step] * 0.82 * beast.stride)
            bend = math.radians(WALK["knee"][step] * 0.9)
        swing += self.pace.fallen * (1.4 if fore else -1.4)
        ahead, up = beast.fore if fore else beast.hind
        hip = (side * beast.apart, ahead, up + self.bob + self.pace.pitch * ahead)
        knee = add(hip, (0, math.sin(swing) * beast.upper - (0 if fore else 2.5), -math.cos(swing) * beast.upper))
        shin = swing - bend if fore else swing - bend * 0.9 + 0.10
        return hip, knee, add(knee, (0, math.sin(shin) * beast.lower, -math.cos(shin) * beast.lower))

    def draw_leg(self, c, hip, knee, ankle):
        beast, disc = self.beast, self.view.disc
        thigh, middle, thin = beast.thick
        c.solid(chain(disc(ankle, thin + 0.2), disc(add(ankle, (0, 1.6, -1.6)), thin + 0.5)), beast.hoof, (0.8, 0.4),
                width=1)
        c.solid(chain(disc(hip, thigh), disc(knee, middle), disc(add(ankle, (0, 0, 2.2)), thin)), beast.coat,
                (1.4, 0.4), width=1)
        if beast.socks:
            sock = chain(disc(add(ankle, (0, 0, 2)), thin), disc(between(ankle, knee, 0.28), thin + 0.1))
            c.solid(sock, beast.socks, (0.8, 0), width=0)

    def draw_tail(self, c):
        c.solid(chain(*self.discs(dense(self.beast.tail, 3))), self.beast.mane, (1, 0.3), width=1)

    def ring(self, ahead, up, across, high):
        turns = [i * math.pi / 9 for i in range(18)]
        return [self.at(across * math.cos(turn), ahead, up + high * math.sin(turn)) for turn in turns]

    def neck(self):
        return chain(*self.discs(dense(self.beast.neck, 3)))

    def draw_body(self, c):
        ahead, up, across, high = self.beast.body[0]
        rings = [self.ring(*ring) for ring in dense([(ahead, up, across * 0.7, high * 0.7), *self.beast.body])]
        outline = chain(*rings)
        if abs(self.facing) < 0.3:
            outline = together(outline, self.neck())
        c.solid(outline, self.beast.coat, (2.2, 3.6), details=self.draw_stripes if self.beast.stripes else None)
        if self.beast.crest:
            self.draw_crest(c)
        if self.beast.saddle:
            self.draw_saddle(c)

    def draw_stripes(self, c):
        for ahead, up, across, high in dense(self.beast.body, 2)[1:-1]:
            turns = [i * math.pi / 6 for i in range(7)]
            points = [(across * math.cos(turn), ahead, up + high * math.sin(turn)) for turn in turns]
            c.line(polygon(*(self.at(*point) for point in points if self.view.near((point[0], 0, 0)) > -across * 0.8),
                           closed=False), "#3A2418", 1.8)

    def draw_crest(self, c):
        """Red bristles along the back."""
        back = [(ahead, up + high) for ahead, up, _, high in self.beast.body[1:]] + [(20, self.beast.neck[-1][1] + 8)]
        for i in range(2 * len(back) - 1):
            ahead = back[0][0] + (back[-1][0] - back[0][0]) * i / (2 * len(back) - 2)
            (a0, u0), (a1, u1) = next(pair for pair in zip(back, back[1:]) if ahead <= pair[1][0] + 0.01)
            up = u0 + (u1 - u0) * (ahead - a0) / (a1 - a0)
            foot = [self.at(right, ahead + along, up - 2) for right, along in ((0, -3), (0, 3), (-2, 0), (2, 0))]
            c.solid(polygon(*hull(foot + [self.at(0, ahead - 3.5, up + 7)])), ("#B5482F", "#7C2A1E"), (1, 0), width=0.9)

    def draw_saddle(self, c):
        def cloth(start, end, low, beyond):
            turns = [low + (math.pi - 2 * low) * i / 14 for i in range(15)]
            wide, high = 9.2 + beyond, 11.2 + beyond
            return [[self.at(wide * math.cos(turn), ahead, 46 + high * math.sin(turn)) for turn in turns]
                    for ahead in (start, (start + end) / 2, end)]

        blanket = chain(*cloth(-12, 9, -0.35, 0.7))
        c.solid(blanket, ("#3F7F62", "#28563F", "#6FB08C"), (2, 3), width=1)
        with c.clipped(blanket):
            border = [point for band in cloth(-10.6, 7.6, -0.16, 0.8) for point in band]
            c.line(polygon(*hull(border)), "#E3B65A", 1.3)
        seat = ([self.at(right, -9, 60) for right in (-5, 0, 5)] + [self.at(0, -9, 62.5)],
                [self.at(right, -2, 57.6) for right in (-6, 0, 6)],
                [self.at(right, 6, 59.5) for right in (-3.5, 0, 3.5)] + [self.at(0, 7, 62.5)])
        c.solid(chain(*seat), ("#A8432C", "#74281A", "#D0694A"), (1.6, 1.6), width=1)

    def draw_head(self, c):
        beast = self.beast
        if abs(self.facing) >= 0.3:
            c.solid(self.neck(), beast.coat, (1.8, 1.4))
        if beast.horns:
            for side in (1, -1):
                horn = dense([(side * right, ahead, up, size) for right, ahead, up, size in
                              ((5, 24.5, 44, 2.6), (12, 23, 46, 2.2), (16, 20, 51, 1.6), (14.5, 17, 56, 0.6))], 3)
                c.solid(chain(*((*self.at(*place[:3]), place[3]) for place in horn)), ("#CFC3A4", "#8A7F68"),
                        (0.8, 0.8), width=1)
        far, close = sorted((1, -1), key=lambda side: self.view.near((side, 0, 0)))
        self.draw_ear(c, far)

        def muzzle(c):
            ahead, up, radius = beast.head[-1]
            c.area(ellipse(*self.at(0, ahead + 1, up), radius * 1.05, radius * 0.95), beast.nose)
            if beast.saddle and self.facing > -0.2:  # the blaze of a horse
                c.stroke_to(self.at(0, 31, 78), self.at(0, 40, 67), "#F1E6D2", 2.2)

        c.solid(chain(*self.discs(beast.head)), beast.coat, (1.4, 1.2), details=muzzle)
        for side in (1, -1):
            self.draw_eye(c, side)
        self.draw_ear(c, close)
        if beast.saddle:
            mane = ((13, 63, 2.2), (19, 72, 3.0), (25, 81, 2.6), (30, 81, 1.8))
            c.solid(chain(*self.discs(dense(mane, 3))), beast.mane, (1, 0.5), width=0.9)

    def draw_ear(self, c, side):
        right, ahead, up, length = self.beast.ear
        ear = chain((*self.at(side * right, ahead, up), 2.2),
                    (*self.at(side * (right + 1), ahead - 0.5, up + length), 0.5))
        c.solid(ear, self.beast.coat, (0.8, 0.3), width=1)

    def draw_eye(self, c, side):
        if self.view.near((side * 0.9, 0.25, 0)) <= 0.12:
            return
        right, ahead, up = self.beast.eye
        x, y = self.at(side * right, ahead, up)
        if self.pace.fallen > 0.5:
            c.stroke_to((x - 1.6, y), (x + 1.6, y + 0.4), "#1C1214", 1)
            return
        c.area(ellipse(x, y, 1.5, 1.8), "#1C1214")
        c.area(ellipse(x - 0.2, y - 0.3, 0.95 if self.beast.pupil else 0.5), self.beast.pupil or "#FFFFFF")
        if self.beast.tusks:
            tusk = ((4.2, 30, 16, 1.7), (6.4, 33, 18, 1.3), (6.8, 33, 23, 0.4))
            c.solid(chain(*((*self.at(side * right, ahead, up), size) for right, ahead, up, size in tusk)),
                    ("#F4E8C8", "#C2AE7E"), (0.6, 0.2), width=0.9)


def draw_beast(c, direction, beast, pace, shadow=True):
    with c.moved(*seen(direction)((0, pace.ahead, 0)), beast.scale):
        Walker(beast, direction, pace).draw(c, shadow)


def draw_beast_head(c, direction, beast, pace):
    """With its neck, once more over a rider who would hide it."""
    with c.moved(*seen(direction)((0, pace.ahead, 0)), beast.scale):
        Walker(beast, direction, pace).draw_head(c)


def draw_beast_shadow(c, direction, beast, pace):
    with c.moved(*seen(direction)((0, pace.ahead, 0)), beast.scale):
        draw_shadow(c, seen(direction), 0, *beast.shadow)


def draw_hoof_flames(c, direction, beast, pace, t):
    """The client adds this to the picture below, so its colors are dark."""
    walker, glow = Walker(beast, direction, pace), Tones("#E8641A", "#B02408", "#FFB83C")
    for i, (_, _, ankle) in enumerate(walker.legs()):
        x, y = walker.view(ankle)
        age = (t + i / 4) % 1
        c.area(ellipse(x, y + 2, 12, 6), glow.dark, 0.55)
        with c.moved(x, y - 1, turn=math.pi / 2):
            flame(c, 6, 20, age, glow)
        sparkle(c, x + 7 * (-1) ** i, y - 10 - 18 * age, 4 * math.sin(math.pi * age), FIRE)
