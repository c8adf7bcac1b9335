"""Trees, bamboo, water plants and rocks. Each stands with its foot at (0, 0)."""
import math
import random

from canvas import INK, Tones
from outlines import chain, curve, dense, ellipse, leaf, polygon, together

PLANT_INK = "#2F3322"
LEAVES = Tones("#5F8A46", "#41672F", "#86AD5C")
YOUNG_LEAVES = Tones("#6E9A4C", "#4C7436", "#97BC66")
OLD_LEAVES = Tones("#4F7A4A", "#355636", "#749C5E")
NEEDLES = Tones("#3F6E52", "#2A4C3A", "#68966C")
AUTUMN = Tones("#D98A3A", "#A85A28", "#F0B85E")
BLOSSOM = Tones("#E9A3AE", "#C4707F", "#F8D2D2")
PETALS = ("#FBE3E0", "#F6C3C8", "#FFFFFF")
BARK = Tones("#8A6B50", "#5F4636", "#AE8E6C")
BLADE_DARK, BLADE_LIGHT = "#718A45", "#B4C67C"


def ground_shadow(c, x, y, across, down, strength=0.26):
    c.area(ellipse(x, y, across, down), "#22331F", strength)


def tuft(c, x, y, size, dice, blades=4):
    """A few blades of grass."""
    for i in range(blades):
        lean = (i - (blades - 1) / 2) * 0.42 + dice.uniform(-0.1, 0.1)
        height, foot = size * (1 - abs(lean) * 0.45), x + i - (blades - 1) / 2

        def blade(c):
            c.move_to(foot, y)
            c.curve_to(foot, y - height * 0.5, x + lean * height * 0.7, y - height * 0.8, x + lean * height * 1.25,
                       y - height)

        c.line(blade, BLADE_LIGHT if i < blades / 2 - 0.5 else BLADE_DARK, 1.15)


def crown(c, x, y, across, down, dice, tones, blossom=False):
    """A cloud of leaves: an ellipse with discs on its rim, lighter strokes above, darker ones below."""
    discs = []
    for i in range(9):
        turn = 2 * math.pi * i / 9 + 0.2
        size = (across + down) / 2 * dice.uniform(0.34, 0.46)
        discs.append(ellipse(x + across * 0.72 * math.cos(turn), y + down * 0.70 * math.sin(turn), size))

    def foliage(c):
        for _ in range(int(across * down / 26)):
            turn, far = dice.uniform(0, 2 * math.pi), 1.05 * math.sqrt(dice.random())
            right, below = far * math.cos(turn), far * math.sin(turn)
            at_x, at_y = x + across * right, y + down * below
            if blossom:
                size = dice.uniform(1.5, 2.3)
                c.area(ellipse(at_x, at_y, size, size * 0.9), dice.choice(PETALS))
                c.area(ellipse(at_x, at_y, 0.6), "#C9565F")
                continue
            light = right + below < -0.25 or (right + below <= 0.35 and dice.random() < 0.5)

            def stroke(c):
                c.move_to(at_x - 2.2, at_y + 0.6)
                c.curve_to(at_x - 0.8, at_y - 1.6, at_x + 1.0, at_y - 1.4, at_x + 2.4, at_y + 0.8)

            c.line(stroke, tones.light if light else tones.dark, 1.3, 0.9)

    c.solid(together(*discs, ellipse(x, y, across * 0.8, down * 0.8)), tones, (across * 0.16, down * 0.26),
            rim=(across * 0.225, down * 0.27), ink="#6B3A40" if blossom else PLANT_INK, details=foliage)


def banyan(c):
    dice = random.Random(4)
    ground_shadow(c, 26, 2, 86, 25)
    for top, foot, size in ((-46, -40, 1.6), (44, 40, 1.6), (-30, -27, 1.8), (33, 28, 2.0), (58, 52, 1.3)):
        root = chain((top, -74, size), (foot, -6 - abs(foot) * 0.05, size * 0.8))  # hangs from a branch
        c.solid(root, BARK[:2], (0.8, 0), width=0.9)
    wood = (((-4, -56, 8), (-26, -76, 6), (-44, -92, 4)), ((2, -56, 8), (26, -78, 6), (48, -92, 4)),
            ((0, -16, 8), (-18, -4, 5), (-32, 1, 2)), ((4, -16, 8), (22, -3, 5), (36, 3, 2)),
            ((0, -12, 8), (3, 4, 4), (8, 8, 2)), ((-4, -86, 10), (-2, -50, 12), (-1, -20, 15), (0, -4, 19)))

    def furrows(c):
        for x in (-9, -4, 2, 8):
            c.line(curve((x, -70), (x - 1, -45), (x + 1, -25), (x * 1.7, 0)), BARK.dark, 1.1, 0.8)

    c.solid(together(*(chain(*dense(part)) for part in wood)), BARK, (5, 0.5), width=1.2, details=furrows)
    for x, y, across, down, tones in (
            (-8, -152, 44, 26, OLD_LEAVES), (-62, -124, 38, 25, OLD_LEAVES), (54, -128, 42, 26, OLD_LEAVES),
            (-20, -124, 46, 28, LEAVES), (78, -104, 30, 20, LEAVES), (-88, -100, 28, 19, LEAVES),
            (30, -108, 44, 27, LEAVES), (-50, -98, 36, 22, YOUNG_LEAVES), (4, -92, 36, 20, YOUNG_LEAVES),
            (56, -90, 28, 17, YOUNG_LEAVES)):
        crown(c, x, y, across, down, dice, tones)


def peach(c):
    dice = random.Random(7)
    ground_shadow(c, 14, 2, 42, 13)
    wood = (((2, 0, 7), (-3, -18, 5.6), (4, -36, 4.8), (-2, -54, 4)), ((3, -34, 4), (18, -50, 3), (30, -64, 2)),
            ((-2, -24, 4), (-18, -42, 3), (-30, -56, 2)), ((-2, -50, 3.6), (4, -66, 2.6), (2, -84, 1.6)))
    roots = chain((2, 0, 7), (-9, 2.5, 2)), chain((2, 0, 7), (13, 3, 2))
    c.solid(together(*(chain(*dense(part)) for part in wood), *roots), ("#7A5646", "#53382F", "#9C7762"), (2.4, 0.4))
    for x, y, across, down in ((2, -100, 26, 17), (-30, -78, 23, 15), (34, -82, 24, 16), (-10, -74, 20, 12),
                               (16, -62, 17, 10), (-38, -58, 14, 9)):
        crown(c, x, y, across, down, dice, BLOSSOM, blossom=True)
    for _ in range(9):
        c.area(ellipse(dice.uniform(-34, 44), dice.uniform(-6, 12), 1.5, 0.9), "#F4C4C8")


PALM_LEAVES = ((-46, -14, 0), (46, -14, 0), (-36, -32, 0), (36, -33, 0), (-50, 6, 1), (50, 6, 1), (-14, -42, 0),
               (16, -42, 0), (-34, 22, 1), (35, 22, 1), (2, 30, 1))  # tip from the top of the trunk; in front


def palm_leaf(c, x, y, tip_x, tip_y, tones):
    bend_x, bend_y = tip_x * 0.55, min(tip_y, 0) - 16 + tip_y * 0.1
    rib = []
    for i in range(15):
        part = i / 14
        rib.append((x + 2 * (1 - part) * part * bend_x + part * part * tip_x,
                    y + 2 * (1 - part) * part * bend_y + part * part * tip_y))
    upper, lower = [], []
    for i, (at_x, at_y) in enumerate(rib):
        (from_x, from_y), (to_x, to_y) = rib[max(0, i - 1)], rib[min(14, i + 1)]
        turn = math.atan2(to_y - from_y, to_x - from_x)
        wide, tooth = 8.5 * math.sin(math.pi * min(1, 0.12 + i / 14 * 0.86)), 1.0 if i % 2 else 0.45
        upper.append((at_x + math.sin(turn) * wide * 0.45 * tooth, at_y - math.cos(turn) * wide * 0.45 * tooth))
        lower.append((at_x - math.sin(turn) * wide * 0.55 * tooth + math.copysign(2 * tooth, tip_x),
                      at_y + abs(math.cos(turn)) * wide * 1.05 * tooth))
    c.solid(polygon(*upper, *lower[::-1]), tones[:2], (0.6, 2.4), ink=PLANT_INK, width=0.9,
            details=lambda c: c.line(curve(*rib), tones.light, 1.2))


def palm(c, height=104):
    ground_shadow(c, 16, 2, 30, 8)
    ground_shadow(c, 4, 0, 10, 4, 0.2)
    trunk = (0, 0, 4.4), (1, -height * 0.3, 3.3), (3, -height * 0.65, 2.9), (4, -height, 2.6)
    c.solid(chain(*dense(trunk, 5)), ("#B3A283", "#7F6E55", "#D2C4A6"), (1.8, 0), details=lambda c: [
        c.stroke_to((-6, -y), (10, -y - 1), "#7F6E55", 0.9, 0.8) for y in range(6, height, 7)])
    x, y = 4, -height - 2
    c.solid(chain((x, y + 8, 3.4), (x, y - 4, 2.8)), ("#86A955", "#5D7F3B"), (1.4, 0), width=1)
    for right, below in ((-8, 10), (8, 11), (0, 12)):
        for i in range(5):
            nut_x, nut_y = x + right * 0.6 + (i % 3 - 1) * 2.4, y + below + i * 1.1
            c.area(ellipse(nut_x, nut_y, 2.2), INK)
            c.area(ellipse(nut_x - 0.2, nut_y - 0.3, 1.5), "#D98A3A" if i % 2 else "#E8AE56")
    for tip_x, tip_y, front in PALM_LEAVES:
        palm_leaf(c, x, y, tip_x, tip_y, Tones(*YOUNG_LEAVES[:2], "#A6C96F") if front else LEAVES)


STEMS = (Tones("#8FB050", "#5F8038", "#C2D77E"), Tones("#7FA24B", "#547434", "#B0CA70"),
         Tones("#B6B45A", "#86823A", "#DCD98C"))


def bamboo(c, stems=11, seed=3, height=150):
    dice = random.Random(seed)
    ground_shadow(c, 24, 3, 52, 14)
    places = []
    for i in range(stems):
        x = (i - (stems - 1) / 2) * 6.2 + dice.uniform(-2, 2)
        places.append((dice.uniform(-7, 7), x, height * dice.uniform(0.74, 1.05), x * 0.75 + dice.uniform(-10, 16)))
    for number, place in enumerate(sorted(places)):
        bamboo_stem(c, number, *place, dice)
    for _ in range(5):
        tuft(c, dice.uniform(-34, 34), dice.uniform(4, 10), 8, dice, 5)


def bamboo_stem(c, number, y, x, height, bend, dice):
    def at(part):
        return x + bend * part ** 2.2, y - height * part + abs(bend) * 0.25 * part ** 4

    tones = dice.choice(STEMS)

    def joints(c):
        for i in range(1, 10):
            joint_x, joint_y = at(i / 10)
            c.stroke_to((joint_x - 3, joint_y), (joint_x + 3, joint_y), tones.dark, 1.2)
            c.stroke_to((joint_x - 3, joint_y + 1.2), (joint_x + 3, joint_y + 1.2), tones.light, 0.8)

    c.solid(chain(*((*at(i / 12), 2.5 - 1.5 * (i / 12) ** 1.5) for i in range(13))), tones, (1.3, 0), width=1,
            ink=PLANT_INK, details=joints)
    for i in range(5, 13):
        for twig in range(4):
            turn = 0.25 + twig * 0.42 + dice.uniform(-0.1, 0.1)
            blade = leaf(*at(i / 12), dice.uniform(10, 16), turn if (i + number) % 2 else math.pi - turn, 0.2)
            c.line(blade, PLANT_INK, 1.5)
            c.area(blade, dice.choice(("#6E9A45", "#86AE54", "#557E3A", "#A0C266")))


def rock(c, width=44, height=30, seed=1):
    """Three flat faces, moss at the foot."""
    dice = random.Random(seed)
    ground_shadow(c, width * 0.16, 1, width * 0.58, width * 0.19)
    top = []
    for i in range(9):
        turn = math.pi + math.pi * i / 8
        top.append((width / 2 * math.cos(turn) * dice.uniform(0.92, 1.06),
                    -height * abs(math.sin(turn)) ** 0.8 * dice.uniform(0.86, 1.06)))
    foot = [(width * 0.42, 3.4), (width * 0.1, 5.4), (-width * 0.24, 4.8), (-width * 0.46, 2)]
    middle, peak = (width * 0.04, -height * 0.52), 4

    def faces(c):
        c.area(polygon(*top[peak:], *foot[:2], (width * 0.1, 5.4), (width * 0.16, -height * 0.2), middle), "#7E7C74")
        c.area(polygon(*top[1:peak + 1], middle, (-width * 0.2, -height * 0.5)), "#CFCBBB")
        c.area(polygon(*top[peak:peak + 3], middle), "#A09D90")
        c.stroke_to((-width * 0.22, -height * 0.46), (-width * 0.28, -height * 0.05), "#86847A")
        c.stroke_to((width * 0.24, -height * 0.4), (width * 0.3, -height * 0.1), "#66645E")
        for x, y, size in ((-width * 0.34, 1, 0.18), (-width * 0.08, -height * 0.9, 0.16), (width * 0.3, 4, 0.14)):
            c.area(ellipse(x, y, width * size, width * size * 0.42), "#7E9A50")

    c.solid(polygon(*top, *foot), "#B1AEA0", width=1.2, ink="#33302C", details=faces)
    tuft(c, -width * 0.44, 5, 7, dice)
    tuft(c, width * 0.36, 6, 6, dice)


def lotus(c, seed=1, leaves=7):
    dice = random.Random(seed)
    for i in range(leaves):
        x, y, size = dice.uniform(-34, 34), dice.uniform(-11, 11), dice.uniform(5.5, 9.5)
        c.area(ellipse(x + 1.5, y + 1.6, size, size * 0.48), "#3F7D85", 0.5)
        rim = [(x + size * math.cos(turn), y + size * 0.48 * math.sin(turn))
               for turn in (0.5 + i + 5.7 * step / 20 for step in range(21))]
        c.solid(polygon((x, y), *rim), ("#74A35A", "#4F7D42", "#9CC478"), (1.2, 0.8), ink=PLANT_INK, width=0.8)
    for x, y in ((-8, -6), (16, 2)):
        for turn in (-0.95, -0.5, 0.5, 0.95, 0):
            petal = leaf(x, y, 9.5, turn - math.pi / 2, 0.34)
            c.line(petal, "#7A3644", 1.5)
            c.area(petal, "#F3B9C2" if turn else "#FBDDE0")


def reeds(c, seed=1, count=9):
    dice = random.Random(seed)
    for i in range(count):
        x, height, bend = (i - count / 2) * 3.2 + dice.uniform(-1, 1), dice.uniform(16, 30), dice.uniform(-6, 6)

        def stalk(c):
            c.move_to(x, 0)
            c.curve_to(x, -height * 0.5, x + bend * 0.4, -height * 0.8, x + bend, -height)

        c.line(stalk, PLANT_INK, 2.6)
        c.line(stalk, dice.choice(("#7F9F4C", "#9DB85E", "#66863E")), 1.4)
        if i % 4 == 1:
            c.solid(chain((x + bend, -height - 2, 1.5), (x + bend + 0.4, -height - 8, 1.4)), ("#8A5A38", "#5F3B24"),
                    (0.6, 0), width=0.8)


def pine(c):
    dice = random.Random(12)
    ground_shadow(c, 20, 2, 50, 14)
    for branch in (((0, -62, 3), (-34, -74, 2)), ((4, -86, 3), (34, -98, 2))):
        c.solid(chain(*branch), BARK, (1, 1), ink=PLANT_INK)
    c.solid(chain(*dense([(0, -2, 8), (-3, -30, 6), (2, -66, 5), (5, -100, 4), (0, -140, 3)])), BARK, (3, 0), ink=PLANT_INK)
    for x, y, across in ((-32, -80, 30), (32, -102, 31), (-20, -118, 30), (14, -138, 28), (-2, -158, 21)):
        crown(c, x, y, across, across * 0.42, dice, NEEDLES)


def maple(c):
    dice = random.Random(15)
    ground_shadow(c, 18, 2, 50, 14)
    for _ in range(12):
        c.area(ellipse(dice.uniform(-40, 46), dice.uniform(-8, 12), 2.2, 1.2), dice.choice(AUTUMN))
    c.solid(together(chain((0, -2, 7.5), (-1, -40, 5), (-20, -78, 3)), chain((-1, -40, 5), (20, -80, 3))), BARK, (3, 0),
            ink=PLANT_INK)
    for x, y, across in ((0, -122, 30), (-30, -100, 28), (31, -102, 28), (-16, -78, 26), (20, -80, 25)):
        crown(c, x, y, across, across * 0.68, dice, AUTUMN)


def bush(c):
    dice = random.Random(18)
    ground_shadow(c, 8, 1, 32, 9)
    for x, y, across, tones in ((2, -22, 19, OLD_LEAVES), (-14, -11, 16, YOUNG_LEAVES), (13, -10, 17, LEAVES)):
        crown(c, x, y, across, across * 0.7, dice, tones)


def flowers(c):
    dice = random.Random(21)
    for y, x in sorted((dice.uniform(-9, 9), dice.uniform(-24, 24)) for _ in range(10)):
        tuft(c, x, y, 9, dice)
        color = dice.choice(("#F4E9C6", "#F0D060", "#E9A3AE"))
        for petal in range(5):
            turn = 2 * math.pi * petal / 5
            c.area(ellipse(x + 2 * math.cos(turn), y - 10 + 1.8 * math.sin(turn), 1.5), color)
        c.area(ellipse(x, y - 10, 1), "#C9733A")
