"""Icons of items that are made from another icon: in another color, with grade marks or with a badge."""
import cairo

from icons.parts import GOLD, ICONS, icon, thing
from outlines import ellipse, star


def dyed(name, colour, lighter=0):
    """Keeps light and shade, and replaces the hues."""

    def draw(c):
        c.push_group()
        ICONS[name](c)
        drawn = c.pop_group()
        c.save()
        c.set_source(drawn)
        c.paint()
        c.set_operator(cairo.OPERATOR_HSL_COLOR)
        c.colour(colour, 0.8)
        c.mask(drawn)
        if lighter:
            c.set_operator(cairo.OPERATOR_ATOP)
            c.colour("#FFFFFF", lighter)
            c.mask(drawn)
        c.restore()

    return draw


def graded(name, stars):
    def draw(c):
        ICONS[name](c)
        for i in range(stars):
            thing(c, star(9, 10 + 11 * i, 6, 2.8, 5), GOLD, (0.8, 0.8), 1.1)

    return draw


def badged(name, badge):
    def draw(c):
        ICONS[name](c)
        thing(c, ellipse(17, 17, 14.5), "#F2E6C4", width=1.3)
        with c.moved(4, 4, 26 / 64, lines=0.55 * c.line_scale):
            ICONS[badge](c)

    return draw


DRAGON_GREEN = "#2E9A86"
VARIANTS = {
    "bamboo sword": dyed("sword", "#6FA83C"),
    **{f"dragon {name}": dyed(name, DRAGON_GREEN) for name in ("belt", "boots", "bracer", "ring", "pendant")},
    "silver pendant": dyed("pendant", "#9AA6B4"),
    **{f"{name} {stars}": graded(name, stars) for name in ("red potion", "blue potion") for stars in (1, 2, 3, 4)},
    "green potion 1": graded("green potion", 1),
    "pills 1": graded("pills", 1),
    "body gourd": badged("gourd", "hero"),
    "mind gourd": badged("gourd", "sword book"),
    "great body gourd": dyed("body gourd", "#9055C0"),
    "great mind gourd": dyed("mind gourd", "#9055C0"),
    "travel charm": dyed("charm", "#4E8AC8"),
    **{f"{name} card": badged("token", name)
       for name in ("compass", "log", "coal", "ghost", "comet", "lock stone")},
    **{f"{name} charm": badged("charm", name) for name in ("armour", "sword", "hat", "ring")},
    "raw jade": dyed("coal", "#3FA564"),
    "horse paper": badged("letter", "horse"),
    "race ticket": badged("letter", "cup"),
    "renewal stone": badged("green star stone", "anvil"),
    "rebirth stone": badged("purple star stone", "lotus"),
    "white horse": dyed("horse", "#C8CED8", 0.45),
    "green pills": dyed("pills", "#4E9A3C"),
    "red token": dyed("token", "#B8322A"),
    "green dew": dyed("blue potion", "#3E9C84"),
    "green dew 1": graded("green dew", 1),
    "life flask": dyed("gourd", "#B8322A"),
    "mana flask": dyed("gourd", "#3C6CB4"),
}
for name, draw in VARIANTS.items():
    icon(name)(draw)
