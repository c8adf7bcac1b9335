"""The figures as the game wants them: one group for each body or hair, one frame number for each action."""
from groups import Entry
from people.figure import draw_layer, draw_person
from people.looks import HERO, LADY
from people.skeleton import STEPS, attack, die, run, stand, walk

CANVAS = 256, 256
GROUND = 128, 160  # where the figure stands, in every layer
DIRECTIONS = range(8)

# Frame number: milliseconds for each step, poses. Standing goes there and back.
ACTIONS = {
    0: (180, [stand(i / 4, i / 2 - 1) for i in range(5)]),
    1: (120, [walk(i) for i in range(STEPS)]),
    2: (90, [run(i) for i in range(STEPS)]),
    3: (90, [attack(i) for i in range(6)]),
    12: (150, [die(i) for i in range(4)]),
}

BODIES = {1: HERO, 2: LADY}
# Hair by its picture number in the table of hair styles: whose head, which style.
HAIR = {1: (HERO, "knot"), 2: (LADY, "long"), 3: (HERO, "tail"), 4: (LADY, "loops"), 5: (HERO, "short"),
        6: (LADY, "bun")}

# The large figure of the character screens: it stands 130 below the middle of its canvas, three times as high.
SHOWN_CANVAS, SHOWN_GROUND, SHOWN_SCALE = (340, 320), (170, 290), 3


def part(c, layers, direction, pose, look):
    with c.moved(*GROUND):
        for layer in layers:
            draw_layer(c, layer, direction, pose, look)


def shown(c, direction, pose, look, hair):
    with c.moved(*SHOWN_GROUND, SHOWN_SCALE, lines=0.7 * SHOWN_SCALE):
        draw_person(c, direction, pose, look, hair)


def entries():
    for frame, (delay, poses) in ACTIONS.items():
        steps = [(direction, pose) for direction in DIRECTIONS for pose in poses]
        for group, look in BODIES.items():
            yield Entry("body", group, frame, delay, CANVAS, part, [(("shadow", "body"), *step, look) for step in steps])
        for group, (look, style) in HAIR.items():
            worn = look.with_hair(style)
            yield Entry("hair", group, frame, delay, CANVAS, part, [(("hair",), *step, worn) for step in steps])
    breath = (0, 0.3, 0.7, 1, 1, 0.7, 0.3, 0)
    wind = (0, 1, 1.8, 2.2, 2, 1.4, 0.6, 0)
    for group, look, hair in ((1, HERO, "#1E1C1A"), (2, LADY, "#4A2F20")):
        poses = [stand(*step) for step in zip(breath, wind)]
        yield Entry("login", group, 1, 120, SHOWN_CANVAS, shown,
                    [(direction, pose, look, hair) for direction in DIRECTIONS for pose in poses])
