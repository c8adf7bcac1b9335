"""Icons of items and skills, by name. Each draws on a grid of 64 x 64."""
from icons import animals, functions, gear, goods, large, remedies, skills, treasures, variants  # noqa: F401  (they register icons)
from icons.parts import ICONS
from interface import EMPTY, gilded_disc, studs
from kinds import kind
from outlines import ellipse, rectangle

# The picture numbers of the game's tables, from 1; new ones go to the end, behind the variants.
ITEMS = (
    "sword", "sabre", "spear", "bow", "fan", "staff", "daggers", "hat", "armour", "belt", "boots", "bracer", "ring",
    "pendant", "red potion", "blue potion", "green potion", "gourd", "pills", "iron ore", "gold ore", "coal",
    "crystals", "ginseng", "mushroom", "tea", "lotus", "charm", "scroll", "letter", "ruby", "sapphire", "emerald",
    "amethyst", "topaz", "sword book", "breath book", "bamboo book", "horse", "buffalo", "deer", "carp", "fox", "crane",
    "turtle", "coin", "silver", "rice cake", "chest",
    "robe", "festive robe", "dragon armour", "dragon sword", "helmet", "round shield", "shield", "arrows", "medal",
    "wings", "horseshoe", "reins", "saddle seat", "horse armour", "stirrup", "horse card", "token", "amulet",
    "cloth bag", "brocade bag", "jade box", "red chest", "gold chest", "log", "silk", "hide", "fang", "meat",
    "soup", "dragonfly", "land map", "fireworks", "rose", "bouquet", "gold ingot", "blue star stone",
    "green star stone", "purple star stone", "red star stone", "lock stone", "fixing stone", "refining stone",
    *variants.VARIANTS)
SKILLS = (
    "wind cut", "fire palm", "ice arrow", "thunder", "spring", "golden bell", "light step", "thousand swords",
    "aimed shot", "arrow rain", "wild call", "snare", "spirit seal", "crane dance", "lotus heart", "fan gust",
    *skills.COMPOSED)


def draw_icon(c, name, x, y, size):
    with c.moved(x, y, size / 64, lines=size / 64):
        with c.clipped(rectangle(0, 0, 64, 64)):
            ICONS[name](c)


@kind("icon")
def draw(c, width, height, name):
    size = min(width, height)
    draw_icon(c, name, (width - size) / 2, (height - size) / 2, size)


@kind("key")
def draw_key(c, width, height, name="", state="normal"):
    """A round key over the map, with a skill's icon or empty: normal or chosen."""
    x, radius = width / 2, min(width, height) / 2 - 3
    y = radius + 2
    c.area(ellipse(x, y + 2, radius + 1), "#000000", 0.4)
    gilded_disc(c, x, y, radius, EMPTY, gold=3)
    if name:
        with c.clipped(ellipse(x, y, radius - 5)):
            draw_icon(c, name, x - radius + 3, y - radius + 3, 2 * radius - 6)
    studs(c, x, y, radius, 12 if state == "chosen" else 4)
    if state == "chosen":
        c.line(ellipse(x, y, radius + 1.6), "#FFF0B0", 2)
