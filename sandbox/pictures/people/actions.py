"""The figures in the game's layout: one group for each body, hair or weapon, one frame number for each action."""
import dataclasses

from groups import Strip
from outlines import rectangle
from people import beasts, looks, props
from people.figure import draw_layer, draw_person
from people.looks import HERO, LADY
from people.skeleton import STEPS, attack, cast, die, gather, hit, mounted, ride, run, shoot, sit, stand, walk

CANVAS = 256, 256
GROUND = 128, 160  # where the figure stands, in every layer
DIRECTIONS = range(8)

STAND, WALK, RUN, ATTACK, CAST, SHOOT, HIT, DIE, SIT, GATHER = 0, 1, 2, 3, 6, 9, 11, 12, 13, 24


def poses(pose, count):
    return [pose(step) for step in range(count)]


# Frame number: milliseconds per step, and the poses. Standing plays forward, then backward.
ON_FOOT = {
    STAND: (180, [stand(i / 4, i / 2 - 1) for i in range(5)]), WALK: (120, poses(walk, STEPS)),
    RUN: (90, poses(run, STEPS)), ATTACK: (90, poses(attack, 6)), CAST: (120, poses(cast, 5)),
    SHOOT: (120, poses(shoot, 5)), HIT: (120, poses(hit, 4)), DIE: (150, poses(die, 4)), SIT: (200, [sit(0), sit(2)]),
    GATHER: (200, poses(gather, 4)),
}
# Standing, walking and running with a weapon and without; then attack, cast, death and shot.
IN_SADDLE = {frame: (180, [ride(0), ride(2)]) for frame in (14, 15, 16, 25, 26, 27)} | {
    frame: (ON_FOOT[action][0], [mounted(pose) for pose in ON_FOOT[action][1]])
    for frame, action in ((17, ATTACK), (18, CAST), (20, DIE), (22, SHOOT))}

# By the picture numbers in the tables of sandbox/data.
# The client shows what an item names, on men and women alike.
BODIES = {1: HERO, 2: LADY} | {number: dataclasses.replace(armor, band=None, shoulder=8.4, gentle=True)
                               for number, armor in ((3, looks.LEATHER_ARMOR), (4, looks.DRAGON_ARMOR), (5, looks.FESTIVE))}
HAIR = {1: (HERO, "knot"), 2: (LADY, "long"), 3: (HERO, "tail"), 4: (LADY, "loops"), 5: (HERO, "short"),
        6: (LADY, "bun")}
WEAPONS = {("weaponr", 1): "sword", ("weaponr", 2): "saber", ("weaponr", 3): "staff", ("weaponr", 4): "fan",
           ("weaponr", 5): "jade sword", ("weaponl", 1): "bow", ("weaponl", 2): "shield",
           ("weaponl", 3): "jade shield"}
WALKERS = {1: looks.CARRIER, 2: looks.HOST}
FIGHTERS = {14: looks.BANDIT, 19: looks.GUARD}
HORSES = {11: beasts.HORSE, 18: beasts.WAR_HORSE}
BEASTS = {12: beasts.BOAR, 13: beasts.BUFFALO, 15: beasts.WOLF, 16: beasts.TIGER, 17: beasts.BULL_DEMON, 20: beasts.DOG}
GATHERED = {21: props.ginseng, 22: props.ore}

PACES = {STAND: beasts.STANDING, WALK: beasts.WALKING, ATTACK: beasts.LUNGING, HIT: beasts.FLINCHING, DIE: beasts.FALLING}

# The large figure of the character screens: it stands 148 below the middle of its canvas, three times as high.
SHOWN_CANVAS, SHOWN_GROUND, SHOWN_SCALE = (340, 340), (170, 318), 3


def on_ground(c, draw, *arguments):
    with c.moved(*GROUND):
        draw(c, *arguments)


def layers(c, direction, pose, names, look):
    for name in names:
        draw_layer(c, name, direction, pose, look)


def layers_in_saddle(c, direction, pose, names, look):
    """The client draws the rider over the mount, so there is a hole where the head of a horse faces the viewer."""
    layers(c, direction, pose, names, look)
    if direction in (3, 4, 5):
        with c.erasing():
            beasts.draw_beast_head(c, direction, beasts.HORSE, beasts.Pace(rise=0.5))


def beast(c, direction, pace, kind):
    beasts.draw_beast(c, direction, kind, pace)


def hoof_flames(c, direction, numbered_pace, kind):
    beasts.draw_hoof_flames(c, direction, kind, *numbered_pace)


def prop(c, _direction, step, draw):
    draw(c, step)


def bather(c, direction, step, look):
    props.tub(c, step)
    with c.clipped(rectangle(-40, -80, 80, 66)):
        draw_person(c, direction, sit(step), look, shadow=False)


def shown(c, direction, pose, look):
    with c.moved(*SHOWN_GROUND, SHOWN_SCALE, lines=0.7 * SHOWN_SCALE):
        draw_person(c, direction, pose, look)


def animation(name, group, frame, delay, draw, steps, *more):
    """`draw(canvas, direction, step, *more)` for all directions and steps."""
    pictures = [(frame, draw, direction, step, *more) for direction in DIRECTIONS for step in steps]
    return Strip(name, group, CANVAS, on_ground, pictures, delay)


def player_strips():
    for frame, (delay, steps) in (ON_FOOT | IN_SADDLE).items():
        # The mount has its own shadow.
        body, draw = (("body",), layers_in_saddle) if frame in IN_SADDLE else (("shadow", "body"), layers)
        for group, look in BODIES.items():
            yield animation("body", group, frame, delay, draw, steps, body, look)
        for group, (look, style) in HAIR.items():
            yield animation("hair", group, frame, delay, draw, steps, ("hair",), look.with_hair(style))
        for (name, group), weapon in WEAPONS.items():
            if frame not in (SIT, 25, 26, 27) or name == "weaponl":
                yield animation(name, group, frame, delay, layers, steps, (weapon,), HERO)


def npc_strips():
    for people, actions in ((looks.TOWNSPEOPLE, (STAND,)), (WALKERS, (STAND, WALK)), (FIGHTERS, PACES)):
        for group, look in people.items():
            for frame in actions:
                yield animation("npc", group, frame, ON_FOOT[frame][0], draw_person, ON_FOOT[frame][1], look)
    for kinds, actions in ((HORSES, (STAND, WALK)), (BEASTS, PACES)):
        for group, kind in kinds.items():
            for frame in actions:
                yield animation("npc", group, frame, ON_FOOT[frame][0], beast, PACES[frame], kind)
    for group, kind in HORSES.items():
        for frame in (STAND, WALK):
            steps = [(pace, i / len(PACES[frame])) for i, pace in enumerate(PACES[frame])]
            yield animation("pattern/npc", group, frame, ON_FOOT[frame][0], hoof_flames, steps, kind)
    for group, draw in GATHERED.items():
        yield animation("npc", group, STAND, 250, prop, range(4), draw)


def special_strips():
    """The bath and the bicycle race replace all layers of a player."""
    for bath, race, look in ((43, 146, looks.HOST), (44, 147, LADY)):
        for frame in (STAND, WALK):
            yield animation("interfaces1", bath, frame, 260, bather, range(4), dataclasses.replace(look, coat=look.skin))
        for frame in (14, 16):
            yield animation("pattern/body23", race, frame, 120, draw_person, [ride(i, 38) for i in range(4)], look, False)
    for frame, steps in ((14, (0,) * 4), (16, range(4))):
        yield animation("npc20", 701, frame, 120, props.bicycle, steps)


def strips():
    yield from player_strips()
    yield from npc_strips()
    yield from special_strips()
    steps = [stand(*step) for step in zip((0, 0.3, 0.7, 1, 1, 0.7, 0.3, 0), (0, 1, 1.8, 2.2, 2, 1.4, 0.6, 0))]
    for group, look, hair in ((1, HERO, "#1E1C1A"), (2, LADY, "#4A2F20")):
        look = dataclasses.replace(look, hair_color=hair, holds="sword")
        yield Strip("login", group, SHOWN_CANVAS, shown,
                    [(1, direction, pose, look) for direction in DIRECTIONS for pose in steps], delay=120)
