"""What is drawn as sprite groups, by the names, groups and frames that the program asks for."""
import character
import chat
import companions
import crafting
import dialogue
import head_marks
import item_marks
import race
import social
import skill_trees
import team
import welfare
import faces
from effects import signs, sprites
from groups import Strip
from icons import SKILLS, draw_icon
from land import overview, pieces, tiles
from logo import draw_logo, draw_sparkle
from people import actions
from people.portraits import draw_portrait


def sign_step(c, step):
    """A gleam passes over the name, then it sparkles. The client centers the canvas on the screen's left edge."""
    x, y = c.width / 2 + 236, c.height / 2 - 164
    draw_logo(c, x, y, step / 9 if step <= 9 else None)
    for begin, right, up, size in ((7, 148, -24, 11), (9, -150, -16, 9), (12, 6, -52, 10)):
        if 0 <= step - begin < 5:
            draw_sparkle(c, x + right, y + up, size * (1 - abs(step - begin - 2) / 3))


def portrait(c, number):
    draw_portrait(c, number, c.width)


def icon(c, name, grey=False):
    draw_icon(c, name, 0, 0, c.width)
    if grey:
        c.wash_out()


def strips():
    yield from actions.strips()
    yield from tiles.strips()
    yield from pieces.strips()
    yield from overview.strips()
    yield from sprites.strips()
    yield from signs.strips()
    yield from faces.strips()
    yield from character.strips()
    yield from chat.strips()
    yield Strip("logo", 0, (860, 500), sign_step, [(4, step) for step in range(26)], delay=100)
    yield Strip("interfaces", 33, (96, 96), portrait, [(number, number) for number in range(1, 61)])
    yield from companions.strips()
    yield from crafting.strips()
    yield from dialogue.strips()
    yield from skill_trees.strips()
    yield from head_marks.strips()
    yield from social.strips()
    yield from item_marks.strips()
    yield from race.strips()
    yield from team.strips()
    yield from welfare.strips()
    yield Strip("icons", 1, (64, 64), icon, [  # the gray version is two frames later
        (4 * number + 2 * grey, name, grey) for number, name in enumerate(SKILLS, 1) for grey in (False, True)])
