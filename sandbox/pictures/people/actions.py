"""The figures as the game wants them: one group for each body or hair, one frame number for each action."""
from groups import Strip
from people.beasts import BOAR, BUFFALO, HORSE, draw_beast
from people.figure import draw_layer, draw_person
from people.gear import draw_trail
from people.looks import CARRIER, HERO, HOST, LADY
from people.skeleton import STEPS, attack, die, ride, run, stand, walk

CANVAS = 256, 256
GROUND = 128, 160  # where the figure stands, in every layer
DIRECTIONS = range(8)

RIDING = 14
# Frame number: milliseconds for each step, poses. Standing goes there and back.
ACTIONS = {
    0: (180, [stand(i / 4, i / 2 - 1) for i in range(5)]),
    1: (120, [walk(i) for i in range(STEPS)]),
    2: (90, [run(i) for i in range(STEPS)]),
    3: (90, [attack(i) for i in range(6)]),
    12: (150, [die(i) for i in range(4)]),
    RIDING: (180, [ride(i) for i in range(4)]),
}

BODIES = {1: HERO, 2: LADY}
# Hair by its picture number in the table of hair styles: whose head, which style.
HAIR = {1: (HERO, "knot"), 2: (LADY, "long"), 3: (HERO, "tail"), 4: (LADY, "loops"), 5: (HERO, "short"),
        6: (LADY, "bun")}

# Townsmen and beasts by their picture number.
TOWNSMEN = {1: CARRIER, 2: HOST}
BEASTS = {11: HORSE, 12: BOAR, 13: BUFFALO}

# The large figure of the character screens: it stands 148 below the middle of its canvas, three times as high.
SHOWN_CANVAS, SHOWN_GROUND, SHOWN_SCALE = (340, 340), (170, 318), 3


def part(c, layers, direction, pose, look):
    with c.moved(*GROUND):
        for layer in layers:
            draw_layer(c, layer, direction, pose, look)


def weapon(c, frame, step, direction, pose):
    """The sword, and in the middle of the attack the light that it leaves."""
    with c.moved(*GROUND):
        draw_layer(c, "sword", direction, pose, HERO)
        if frame == 3 and step in (2, 3, 4):
            draw_trail(c, direction, step, HERO)


def townsman(c, direction, pose, look):
    with c.moved(*GROUND):
        draw_person(c, direction, pose, look, sword=False)


def beast(c, direction, pace, kind):
    with c.moved(*GROUND):
        draw_beast(c, direction, kind, *pace)


def shown(c, direction, pose, look, hair):
    with c.moved(*SHOWN_GROUND, SHOWN_SCALE, lines=0.7 * SHOWN_SCALE):
        draw_person(c, direction, pose, look, hair)


def strips():
    for frame, (delay, poses) in ACTIONS.items():
        steps = [(direction, pose) for direction in DIRECTIONS for pose in poses]
        for group, look in BODIES.items():
            layers = ("body",) if frame == RIDING else ("shadow", "body")  # the mount has its own shadow
            drawn = [(frame, layers, *step, look) for step in steps]
            yield Strip("body", group, CANVAS, part, drawn, delay)
        for group, (look, style) in HAIR.items():
            drawn = [(frame, ("hair",), *step, look.with_hair(style)) for step in steps]
            yield Strip("hair", group, CANVAS, part, drawn, delay)
        drawn = [(frame, frame, i, direction, pose) for direction in DIRECTIONS for i, pose in enumerate(poses)]
        yield Strip("weaponr", 1, CANVAS, weapon, drawn, delay)
        if frame > 1:
            continue
        for group, look in TOWNSMEN.items():
            yield Strip("npc", group, CANVAS, townsman, [(frame, *step, look) for step in steps], delay)
        paces = [(i,) for i in range(STEPS)] if frame else [(None, i / 4) for i in range(5)]
        for group, kind in BEASTS.items():
            drawn = [(frame, direction, pace, kind) for direction in DIRECTIONS for pace in paces]
            yield Strip("npc", group, CANVAS, beast, drawn, delay)
    breath = (0, 0.3, 0.7, 1, 1, 0.7, 0.3, 0)
    wind = (0, 1, 1.8, 2.2, 2, 1.4, 0.6, 0)
    for group, look, hair in ((1, HERO, "#1E1C1A"), (2, LADY, "#4A2F20")):
        poses = [stand(*step) for step in zip(breath, wind)]
        yield Strip("login", group, SHOWN_CANVAS, shown,
                    [(1, direction, pose, look, hair) for direction in DIRECTIONS for pose in poses], delay=120)
