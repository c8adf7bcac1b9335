"""Icons of items and skills, by name. Each draws on a grid of 64 x 64."""
from icons import animals, gear, remedies, skills, treasures  # noqa: F401  (they register their icons)
from icons.parts import ICONS
from kinds import kind
from outlines import rectangle

# The picture numbers of the game's tables, from 1; new ones go to the end.
ITEMS = (
    "sword", "sabre", "spear", "bow", "fan", "staff", "daggers", "hat", "armour", "belt", "boots", "bracer", "ring",
    "pendant", "red potion", "blue potion", "green potion", "gourd", "pills", "iron ore", "gold ore", "coal", "crystals",
    "ginseng", "mushroom", "tea", "lotus", "charm", "scroll", "letter", "ruby", "sapphire", "emerald", "amethyst", "topaz",
    "sword book", "breath book", "bamboo book", "horse", "buffalo", "deer", "carp", "fox", "crane", "turtle", "coin",
    "silver", "rice cake", "chest")
SKILLS = (
    "wind cut", "fire palm", "ice arrow", "thunder", "spring", "golden bell", "light step", "thousand swords")


def draw_icon(c, name, x, y, size):
    with c.moved(x, y, size / 64, lines=size / 64):
        with c.clipped(rectangle(0, 0, 64, 64)):
            ICONS[name](c)


@kind("icon")
def draw(c, width, height, name):
    size = min(width, height)
    draw_icon(c, name, (width - size) / 2, (height - size) / 2, size)
