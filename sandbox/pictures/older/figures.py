"""The figures of the older client: players in parts, horses, monsters and townspeople, each without its shadow.

A sprite has 8 directions: 0 comes toward the viewer, then clockwise, so 2 looks left. Its center is the point on the ground.
sandbox/data/Figures.cpp lists the sprites.
"""
import dataclasses

from kinds import kind
from older.sprites import Sprite
from people import beasts, cloak, looks
from people.actions import ATTACK, CAST, DIE, HIT, ON_FOOT, RUN, SHOOT, SIT, STAND, WALK
from people.body import draw_shadow
from people.figure import draw_layer, draw_person
from people.gear import leaf_hat
from people.headwear import CAPS
from people.looks import HERO, IRON, LADY
from people.skeleton import Joints, View, add, mounted, ride, run, stand

SIZE, CENTER = (256, 256), (128, 160)
MAN, WOMAN = 0.86, 0.8  # of the newer figures

BREATHING = [stand(*step) for step in zip((0, 0.3, 0.7, 1, 1, 0.7, 0.3, 0), (0, 1, 1.8, 2.2, 2, 1.4, 0.6, 0))]
# Milliseconds per step, and the poses.
WALKING = {"st": (180, BREATHING), "wlk": ON_FOOT[WALK], "run": ON_FOOT[RUN], "at1": ON_FOOT[ATTACK], "at2": ON_FOOT[SHOOT],
           "mgc": ON_FOOT[CAST], "hurt": ON_FOOT[HIT], "die": ON_FOOT[DIE], "sit": ON_FOOT[SIT],
           "jump": (120, [dataclasses.replace(run(step), lift=lift) for step, lift in ((0, 4), (1, 16), (2, 16), (3, 4))])}
RIDING = {"rst": (360, [ride(0), ride(2)]), "rrun": (180, [ride(0), ride(2)])} | {
    name: (ON_FOOT[action][0], [mounted(pose) for pose in ON_FOOT[action][1]])
    for name, action in (("rat", ATTACK), ("rmgc", CAST))}

BODIES = {"man": (dataclasses.replace(HERO, hat_on_back=False), looks.LEATHER_ARMOR, looks.DRAGON_ARMOR),
          "woman": (LADY, *(dataclasses.replace(LADY, **{part: getattr(armor, part) for part in (
              "coat", "plates", "trim", "sash", "boots", "cuffs")}, skirt=looks.LEATHER_ARMOR.skirt)
              for armor in (looks.LEATHER_ARMOR, looks.DRAGON_ARMOR)))}
HAIR = {sex: (look, dataclasses.replace(look, hat=11.5), dataclasses.replace(look, hair="short", cap=("helmet", IRON)))
        for sex, look in (("man", HERO), ("woman", dataclasses.replace(LADY, hair_color="#4A2F20")))}
WEAPONS = "sword", "saber", "staff", "bow"
CLOAKS = cloak.BLUE, cloak.RED
HORSES = beasts.HORSE, beasts.WAR_HORSE
HORSE_PACES = {"rst": (180, beasts.STANDING[:4]), "rrun": (90, beasts.WALKING)}

ENEMIES = (beasts.BOAR, beasts.WOLF, looks.BANDIT, beasts.BUFFALO, beasts.TIGER, beasts.BULL_DEMON, looks.GUARD)
FIGHTING = {"st": (180, BREATHING), "wlk": ON_FOOT[WALK], "at": ON_FOOT[ATTACK], "hurt": ON_FOOT[HIT], "die": ON_FOOT[DIE]}
PACES = {"st": beasts.STANDING + beasts.STANDING[-2:0:-1], "wlk": beasts.WALKING, "at": beasts.LUNGING, "hurt": beasts.FLINCHING, "die": beasts.FALLING}


def on_ground(c, scale, draw, direction, *words):
    with c.moved(*CENTER, scale, lines=scale):
        draw(c, (direction + 4) % 8, *words)


def figure(name, interval, scale, draw, steps, *words):
    """`draw(canvas, direction, step, *words)` for 8 directions."""
    return Sprite(f"/spr/npcres/{name}.spr", SIZE, on_ground,
                  [(scale, draw, direction, step, *words) for direction in range(8) for step in steps], CENTER, 8, interval)


def body(c, direction, pose, look):
    draw_layer(c, "body", direction, pose, look)


def hair(c, direction, pose, look):
    """With what is worn on it."""
    view, joints = View(direction, pose.tipped), Joints(pose, look)
    with c.tinted(look.hair_color):
        draw_layer(c, "hair", direction, pose, look)
    if look.cap:
        CAPS[look.cap[0]](c, view, joints.head, look.cap[1])
    if look.hat:
        leaf_hat(c, view, add(joints.head, (0, -0.8, 3.4)), look.hat, (0, -0.22, 1), look.hat * 0.60)


def weapon(c, direction, pose, name, look):
    draw_layer(c, name, direction, pose, look)


def cloak_layer(c, direction, pose, colors, look):
    cloak.draw_cloak(c, View(direction, pose.tipped), Joints(pose, look), colors)


def horse(c, direction, pace, kind):
    beasts.draw_beast(c, direction, kind, pace, shadow=False)


def horse_head(c, direction, pace, kind):
    beasts.draw_beast_head(c, direction, kind, pace)


def horse_shadow(c, direction, pace, kind):
    beasts.draw_beast_shadow(c, direction, kind, pace)


def person(c, direction, pose, look):
    draw_person(c, direction, pose, look, shadow=False)


def person_shadow(c, direction, pose, _look):
    draw_shadow(c, View(direction), pose.tipped)


def flat_shadow(c, _direction, _step, across, down):
    draw_shadow(c, View(0), 0, across, down)


@kind("cloak")
def draw_cloak_item(c, width, height, style):
    """As an item in a cell."""
    joints = Joints(stand(), HERO)
    with c.moved(width / 2, 0.47 * height, width / 52, lines=width / 52), c.moved(0, joints.pelvis):
        cloak.draw_cloak(c, View(0), joints, CLOAKS[int(style) - 1])


def player_sprites():
    for sex, scale in (("man", MAN), ("woman", WOMAN)):
        look = BODIES[sex][0]
        for action, (interval, steps) in (WALKING | RIDING).items():
            if action in RIDING:  # on horses of one size
                steps = [dataclasses.replace(pose, seat=pose.seat * MAN / scale) for pose in steps]
            for i, worn in enumerate(BODIES[sex], 1):
                yield figure(f"{sex}/body{i}_{action}", interval, scale, body, steps, worn)
            for i, worn in enumerate(HAIR[sex], 1):
                yield figure(f"{sex}/hair{i}_{action}", interval, scale, hair, steps, worn)
            for i, colors in enumerate(CLOAKS, 1):
                yield figure(f"{sex}/cloak{i}_{action}", interval, scale, cloak_layer, steps, colors, look)
            for name in WEAPONS if action != "sit" else ():
                yield figure(f"{sex}/{name}_{action}", interval, scale, weapon, steps, name, look)
        for action, reach in (("st", (15, 6)), ("rst", (27, 10)), ("die", (34, 12))):
            yield Sprite(f"/spr/npcres/{sex}/shadow_{action}.spr", SIZE, on_ground, [(scale, flat_shadow, 0, 0, *reach)], CENTER)
    for action, (interval, steps) in HORSE_PACES.items():
        for i, kind in enumerate(HORSES, 1):
            yield figure(f"man/horse{i}_{action}", interval, MAN, horse, steps, kind)
            yield figure(f"man/horse{i}head_{action}", interval, MAN, horse_head, steps, kind)


def npc_sprites():
    for number, kind in enumerate(ENEMIES, 1):
        draw, shadow = (person, person_shadow) if isinstance(kind, looks.Look) else (horse, horse_shadow)
        for action, (interval, steps) in FIGHTING.items():
            if draw is horse:
                steps = PACES[action]
            name = f"enemy/enemy{number:03}/enemy{number:03}_{action}"
            yield figure(name, interval, MAN, draw, steps, kind)
            yield figure(name + "b", interval, MAN, shadow, steps, kind)
    for number in range(1, 13):
        name = f"passerby/passerby{number:03}/passerby{number:03}_st"
        interval, steps = FIGHTING["st"]
        yield figure(name, interval, MAN, person, steps, looks.TOWNSPEOPLE[30 + number])
        yield figure(name + "b", interval, MAN, person_shadow, steps, None)


def catalogue():
    yield from player_sprites()
    yield from npc_sprites()
