"""Joints in 3-D: r to the figure's own right, f ahead, u up, in pixels from the ground point."""
import dataclasses
import math
import typing

STEPS = 8  # of a walk and a run; the left leg is half a cycle behind the right one
SADDLE = 54  # its height

# Degrees: the hip swings ahead, the knee bends back, the toe points down; `lift` leaves the ground.
WALK = {"hip": (27, 18, 3, -13, -25, -12, 14, 29), "knee": (5, 16, 8, 5, 16, 52, 62, 30),
        "toe": (-14, 0, 0, 4, 26, 34, 12, -8), "lift": (0,) * 8}
RUN = {"hip": (30, 8, -24, -30, -14, 18, 45, 44), "knee": (20, 35, 15, 60, 100, 105, 75, 35),
       "toe": (-8, 0, 24, 36, 40, 20, 4, -6), "lift": (0, 0, 1, 4, 0, 0, 1, 4)}


def add(point, other, times=1.0):
    return point[0] + other[0] * times, point[1] + other[1] * times, point[2] + other[2] * times


def between(start, end, part):
    return tuple(a + (b - a) * part for a, b in zip(start, end))


def unit(direction):
    length = math.sqrt(sum(a * a for a in direction))
    return tuple(a / length for a in direction)


class View:
    """Projects a figure that faces one of eight directions (0 north, clockwise), tipped back by some degrees."""

    def __init__(self, direction, tipped=0.0):
        self.direction, self.tipped = direction, tipped
        turn = math.radians(direction * 45)
        self.sin, self.cos = math.sin(turn), math.cos(turn)
        self.tip = math.sin(math.radians(tipped)), math.cos(math.radians(tipped))

    def world(self, point):
        right, ahead, up = point
        if self.tipped:
            sin, cos = self.tip
            ahead, up = ahead * cos - up * sin, ahead * sin + up * cos
        return right * self.cos + ahead * self.sin, right * self.sin - ahead * self.cos, up

    def __call__(self, point):
        east, south, up = self.world(point)
        return east, south / 2 - up

    def near(self, point):
        """Depth: larger values are closer to the viewer."""
        return self.world(point)[1]

    def disc(self, point, radius):
        return (*self(point), radius)

    def ring(self, centre, across, deep, twist=0.0, count=20):
        """A flat ring round a point, as screen points."""
        sin, cos, (right, ahead, up) = math.sin(twist), math.cos(twist), centre
        points = []
        for i in range(count):
            x, y = across * math.cos(2 * math.pi * i / count), deep * math.sin(2 * math.pi * i / count)
            points.append(self((right + x * cos + y * sin, ahead + y * cos - x * sin, up)))
        return points


@dataclasses.dataclass
class Pose:
    """Right before left. An arm is (swing ahead, bend of the elbow, sideways)."""
    hips: tuple = (4, -3)
    knees: tuple = (6, 4)
    toes: tuple = (0, 0)
    arms: tuple = ((10, 26, 10), (4, 16, 10))
    lean: float = 1
    twist: float = 0
    spread: float = 0.6
    lift: float = 0
    breath: float = 0
    sway: float = 0  # of hair and sash in the wind
    across: float = 0  # of the sword's forearm
    tipped: float = 0  # the whole figure, backwards round the feet
    seat: typing.Optional[float] = None  # height of the saddle
    sword: tuple = (0.30, 0.62, 0.72)
    dropped: bool = False  # the weapon
    swing: int = 0  # the step of the attack whose trail is shown; 0: none
    drawn: bool = False  # the bow's string
    crossed: bool = False  # the legs, on the ground


def stand(breath=0.0, sway=0.0):
    return Pose(spread=1.6, breath=0.9 * breath, sway=sway)


def legs(table, step):
    other = (step + STEPS // 2) % STEPS
    return {name: (table[row][step], table[row][other]) for name, row in
            (("hips", "hip"), ("knees", "knee"), ("toes", "toe"))}


def walk(step):
    swing = math.cos(step * math.pi / 4)
    return Pose(**legs(WALK, step), arms=((8 - 20 * swing, 30, 10), (2 + 30 * swing, 20 + 12 * max(0, swing), 9)),
                twist=-7 * swing, lean=5, sway=2 * math.sin(step * math.pi / 4 + 1))


def run(step):
    swing = math.cos((step + 0.5) * math.pi / 4)
    return Pose(**legs(RUN, step), lift=RUN["lift"][step], arms=((4 - 26 * swing, 62, 14), (46 * swing, 84, 12)),
                twist=-11 * swing, lean=15, sway=3.4 + 1.2 * math.sin(step * math.pi / 2), sword=(0.25, 0.70, 0.55))


def ride(step, seat=SADDLE):
    return Pose(arms=((26, 44, 14), (30, 48, 14)), breath=0.4 * math.sin(step * math.pi / 4), lean=3,
                seat=seat + 1.2 * math.sin(step * math.pi / 2), sword=(0.35, 0.35, 0.9))


ATTACK = (  # hips, knees, sword arm, free arm, twist, lean, sword, forearm across
    ((8, -6), (14, 10), (70, 62, 28), (20, 50, 14), 18, -2, (0.10, 0.10, 1.00), 0),
    ((-10, 14), (16, 22), (160, 58, 34), (50, 40, 16), 34, -7, (0.35, -0.80, 0.45), 0),
    ((10, 10), (18, 18), (132, 20, 22), (20, 50, 20), 6, 5, (0.10, 0.45, 0.90), 0),
    ((40, -28), (44, 12), (74, 8, 2), (-34, 34, 26), -30, 13, (-0.25, 0.95, -0.12), -10),
    ((42, -30), (48, 12), (46, 14, -22), (-42, 30, 30), -42, 15, (-0.85, 0.35, -0.42), -30),
    ((20, -14), (24, 12), (34, 34, -4), (-10, 36, 18), -14, 6, (-0.20, 0.80, 0.30), 0))


def attack(step):
    hips, knees, sword_arm, free_arm, twist, lean, sword, across = ATTACK[step]
    return Pose(hips=hips, knees=knees, toes=(0, 6 if hips[1] < -20 else 0), arms=(sword_arm, free_arm), twist=twist,
                lean=lean, sword=sword, across=across, spread=1.4, swing=step if step in (2, 3, 4) else 0)


DEATH = (  # hips, knees, lean, tipped, both arms
    ((6, 0), (16, 22), -8, 0, (30, 30, 30)), ((28, 14), (46, 34), -16, 14, (60, 20, 50)),
    ((46, 30), (58, 44), -10, 50, (60, 20, 60)), ((10, 2), (14, 6), 0, 86, (4, 10, 58)))


def die(step):
    hips, knees, lean, tipped, arm = DEATH[step]
    return Pose(hips=hips, knees=knees, lean=lean, tipped=tipped, arms=(arm, arm), twist=8, spread=2,
                sword=(0.8, 0.2, -0.2), dropped=step > 1)


CAST = (  # sword arm, free arm, twist, lean
    ((30, 70, 16), (30, 90, -6), 6, 0), ((110, 50, 30), (60, 90, -10), 14, -5), ((150, 16, 24), (96, 70, 4), 16, -7),
    ((40, 50, 30), (88, 4, 2), 26, 9), ((24, 40, 22), (70, 14, 6), 16, 5))


def cast(step):
    sword_arm, free_arm, twist, lean = CAST[step]
    wide = step > 2
    return Pose(hips=(-18, 28) if wide else (6, -6), knees=(10, 30) if wide else (12, 10), arms=(sword_arm, free_arm),
                twist=twist, lean=lean, spread=2, sway=step, sword=(0.1, 0.15, 1))


def shoot(step):
    pull = ((70, 40, -10), (60, 80, 20), (40, 125, 50), (20, 100, 60), (14, 50, 24))[step]
    return Pose(hips=(-14, 18), knees=(8, 16), arms=(pull, ((60, 86, 88, 88, 56)[step], 4, -8)), twist=32, lean=-2,
                spread=2, across=-50 if step < 3 else 0, drawn=step in (1, 2))


def hit(step):
    force = (0.6, 1, 0.7, 0.3)[step]
    arm = (20 + 20 * force, 40, 14 + 26 * force)
    return Pose(hips=(4 + 16 * force, -3), knees=(6 + 26 * force, 4 + 16 * force), lean=-16 * force, arms=(arm, arm),
                spread=1.6, sway=-3 * force)


def sit(step):
    return Pose(crossed=True, arms=((22, 44, 20), (22, 44, 20)), breath=0.3 * step, lean=2)


def gather(step):
    reach = (0, 14, 22, 10)[step]
    return Pose(hips=(78, 40), knees=(112, 118), toes=(0, 40), lean=34, spread=2.4, sword=(0.5, 0.8, -0.1),
                arms=((10, 40, 30), (30 + reach, 30 - reach, 0)))


def mounted(pose):
    """The same movement in the saddle."""
    return dataclasses.replace(pose, seat=SADDLE, tipped=0, dropped=False, lean=pose.lean - pose.tipped / 3)


class Joints:
    """The joint positions of a pose. Legs are hip, knee, ankle, heel, toe; arms are shoulder, elbow, hand."""

    def __init__(self, pose, look):
        self.pose, self.lean = pose, math.radians(pose.lean)
        self.legs = {side: self.leg(i, side, look) for i, side in enumerate((1, -1))}
        lowest = min(point[2] for leg in self.legs.values() for point in leg)
        self.pelvis = 7 if pose.crossed else pose.seat or 2.0 - lowest + pose.lift
        for side, leg in self.legs.items():
            self.legs[side] = [add(point, (0, 0, self.pelvis)) for point in leg]
            if pose.seat:
                self.legs[side] = [(side * r, f, self.pelvis + u) for r, f, u in
                                   ((3.6, -2, 0), (11.5, 7.5, -9), (12.5, 2.5, -24), (12.5, 1, -25.5),
                                    (13.2, 8, -26.5))]
            elif pose.crossed:
                self.legs[side] = [(side * r, f + side, u) for r, f, u in
                                   ((3.6, 0, 6), (15, 9, 5), (1, 13, 3), (0, 13, 2), (-5, 12, 2))]
        self.arms = {side: self.arm(i, side, look) for i, side in enumerate((1, -1))}
        self.head = add(self.spine(look.neck), (0, 0.6, look.head - 1))

    def leg(self, i, side, look):
        pose = self.pose
        thigh = math.radians(pose.hips[i])
        shin, toe = thigh - math.radians(pose.knees[i]), math.radians(pose.toes[i])
        hip = (side * look.hip, 0, 0)
        knee = (hip[0] + side * pose.spread, math.sin(thigh) * look.thigh, -math.cos(thigh) * look.thigh)
        ankle = add(knee, (side * pose.spread * 0.6, math.sin(shin) * look.shin, -math.cos(shin) * look.shin))
        heel = add(ankle, (0, -1.6 * math.cos(toe), 1.6 * math.sin(toe) - 1))
        return [hip, knee, ankle, heel, add(ankle, (side * 1.2, math.cos(toe) * 6.4, -math.sin(toe) * 6.4 - 1))]

    def spine(self, height):
        """A point of the back, by its height over the pelvis."""
        rise = self.pose.breath * min(1, height / 16)
        return 0, math.sin(self.lean) * height, self.pelvis + math.cos(self.lean) * height + rise

    def arm(self, i, side, look):
        swing, bend, sideways = (math.radians(angle) for angle in self.pose.arms[i])
        twist = math.radians(self.pose.twist)
        across = math.radians(self.pose.across) if side > 0 else 0

        def along(ahead, out):
            return side * math.sin(out), math.sin(ahead) * math.cos(out), -math.cos(ahead) * math.cos(out)

        shoulder = add(self.spine(19.6),
                       (side * look.shoulder * math.cos(twist), -side * look.shoulder * math.sin(twist), 0))
        elbow = add(shoulder, along(swing, sideways), 11.6)
        return [shoulder, elbow, add(elbow, along(swing + bend, sideways * 0.3 + across), 10.8)]
