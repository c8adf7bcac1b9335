"""The landscape of the first screens: hills over a river, a low sun, a boat, a village."""
import dataclasses
import math
import random

from canvas import INK, Tones, shade
from interface import GOLD, falling
from kinds import kind
from land.buildings import POST, gate, house, lantern, post, railing
from land.plants import bamboo, lotus, palm, peach, reeds
from logo import draw_logo
from outlines import curve, dense, ellipse, polygon, rectangle, rounded, star, together
from people.figure import draw_person
from people.looks import HERO
from people.skeleton import stand

SHORE = 360  # where the river begins, from the top
CALM = 486  # no ripples below this line, where the client shows text on the water
MIST = "#F4E2B8"
RANGES = (  # hills from far to near: foot, how many on 1072 pixels, heights, half widths, colour, lit side, dice
    (338, 7, (90, 170), (52, 84), "#9DB8A6", "#B9CBB2", 5),
    (350, 6, (80, 190), (58, 92), "#6F9A90", "#8FB3A0", 9),
    (362, 5, (60, 130), (70, 110), "#4B7D78", "#6A9A8C", 21))
HILL = (-1, -0.02), (-0.8, 0.34), (-0.56, 0.74), (-0.22, 0.97), (0.1, 1), (0.42, 0.82), (0.66, 0.44), (0.95, -0.02)
CLOUDS = ((520, 96, 190, 0.55), (110, 120, 150, 0.5), (860, 70, 220, 0.35), (390, 250, 170, 0.75),
          (680, 190, 150, 0.45), (180, 262, 190, 0.7), (1250, 110, 200, 0.45), (-120, 180, 180, 0.5))


def sun(c, x, y):
    """A bronze drum: rings, a row of circles, a star of twelve rays."""
    for radius, strength in ((150, 0.10), (118, 0.14)):
        c.area(ellipse(x, y, radius), "#FFF1C8", strength)
    c.area(ellipse(x, y, 84), "#FBE7B4")
    for radius in (76, 70, 46):
        c.line(ellipse(x, y, radius), "#F2D08A", 1.6)
    c.area(star(x, y, 40, 13, 12), "#F2D08A")
    for i in range(36):
        turn = i * math.pi / 18
        c.line(ellipse(x + 58 * math.cos(turn), y + 58 * math.sin(turn), 3.4), "#F2D08A", 1.4)


def cloud(c, x, y, width, strength):
    """Flat bands with round ends."""
    for right, down, part in ((0, 0, 1), (-0.18, -9, 0.55), (0.16, 9, 0.62)):
        c.area(rounded(x + width * right - width * part / 2, y + down, width * part, 10, 5), "#FBF0D4", strength)


def hills(c, left, width, foot, count, heights, halves, colour, lit, seed):
    dice, places = random.Random(seed), []
    count = round(count * width / 1072)
    for i in range(count):
        x = left + (i + 0.5) * width / count + dice.uniform(-30, 30)
        places.append((dice.uniform(*heights), x, dice.uniform(*halves)))
    for height, x, half in sorted(places, reverse=True):
        outline = curve(*((x + half * right, foot - height * up) for right, up in HILL), roundness=0.9)
        c.area(outline, colour)
        with c.clipped(outline):
            with c.layer():
                c.area(outline, lit)
                with c.moved(half * 0.20, height * 0.05):
                    c.erase(outline)
    c.area(rectangle(left, foot - 56, width, 60), shade((0, foot - 56), (0, foot + 4), (0, MIST, 0), (1, MIST, 0.75)))


def river(c, left, width, bottom, sun_x):
    c.area(rectangle(left, SHORE, width, bottom - SHORE), shade(
        (0, SHORE), (0, bottom), (0, "#E3CB9A"), (0.16, "#8FB0A2"), (0.5, "#4D8488"), (1, "#24525C")))
    dice = random.Random(6)
    for _ in range(round(130 * width / 1072)):
        near = dice.random() ** 1.3
        x, y, half = left + dice.uniform(0, width), SHORE + 4 + near * 230, (6 + near * 44) * dice.uniform(0.6, 1.2)
        gleam = abs(x - sun_x) < 60 + near * 90
        colour = "#FBE7B4" if gleam else dice.choice(("#A9CDBF", "#A9CDBF", "#2F626B"))
        if y > CALM and 200 < x < 860:
            continue

        def ripple(c):
            c.move_to(x - half, y)
            c.curve_to(x - half * 0.3, y - 1.5, x + half * 0.3, y - 1.5, x + half, y)

        c.line(ripple, colour, 1.2 + near * 1.6, 0.85 if gleam else 0.45)


def village(c, x, end):
    """On the far bank, which begins at x and goes on to the right."""
    upper = dense([(x, 372), (x + 100, 362), (x + 240, 356), (end, 350)], 8)
    c.solid(polygon(*upper, (end, 384), (x + 120, 380)), ("#4E7A4C", "#3A6042", "#759A5E"), (0, 4), width=0.8,
            ink="#26402F")
    for right, y, scale, piece in ((220, 376, 0.30, house), (124, 376, 0.26, gate), (300, 374, 0.28, palm),
                                   (328, 376, 0.30, palm), (160, 374, 0.22, peach)):
        with c.moved(x + right, y, scale, lines=0.8):
            piece(c)


WOOD = Tones("#8A5A38", "#5C3B25", "#B98458")


def boat(c, x, y):
    with c.moved(x, y):
        c.area(ellipse(10, 16, 124, 11), "#1C454E", 0.45)
        inside = polygon((-112, -8), (-40, -4), (50, -3), (108, -12), (60, 8), (-60, 8))
        c.solid(inside, ("#5A3B28", "#3E281B"), (0, 2), width=1.2)
        with c.moved(54, 4, 1.28, lines=1.15):
            draw_person(c, 5, stand(sway=2.4), dataclasses.replace(HERO, holds="sword"), shadow=False)

        def weave(c):
            for row in range(0, 50, 7):
                c.stroke_to((-80, -row), (10, 3 - row), "#8E6A32", 1, 0.7)
            for across in range(-74, 6, 9):
                c.stroke_to((across, -60), (across + 2, 10), "#8E6A32", 1, 0.7)

        def roof(c):
            c.move_to(-74, 6)
            c.curve_to(-76, -52, 6, -52, 4, 6)
            c.close_path()

        c.solid(roof, ("#C79C55", "#8E6A32", "#E8C785"), (8, 2), width=1.2, details=weave)
        hull = curve((-128, -22), (-96, -4), (-50, 6), (40, 8), (94, -2), (132, -28), (112, 12), (70, 22), (-66, 22),
                     (-108, 10), closed=True, roundness=0.8)
        c.solid(hull, WOOD, (3, 6), width=1.3, details=lambda c: c.line(
            curve((-110, 4), (-50, 13), (50, 14), (116, -4)), WOOD.dark, 1.4))


def backdrop(c, left, width, bottom, sun_at):
    c.area(rectangle(left, 0, width, SHORE), shade(
        (0, 0), (0, SHORE), (0, "#2F5F70"), (0.45, "#7FA39A"), (0.78, "#EBC98F"), (1, "#F4DDAE")))
    sun(c, *sun_at)
    for place in CLOUDS:
        cloud(c, *place)
    for one in RANGES:
        hills(c, left, width, *one)
    river(c, left, width, bottom, sun_at[0])


def foreground(c, groves):
    """Bamboo that frames the picture, lotus and reeds at its foot."""
    for x, scale, stems, seed in groves:
        with c.moved(x, 645, scale, lines=0.8):
            bamboo(c, stems, seed, 190)
    for x, y, scale, seed in ((196, 578, 1.6, 2), (640, 470, 1.0, 4), (856, 560, 1.7, 6)):
        with c.moved(x, y, scale, lines=0.8):
            lotus(c, seed, 6)
    for x, seed in ((236, 3), (940, 5)):
        with c.moved(x, 612, 1.9, lines=0.8):
            reeds(c, seed)


def islet(c, x):
    """Under a grove that wide screens show in the middle of the river."""
    c.area(ellipse(x, 604, 190, 62), "#1C454E", 0.45)
    c.solid(ellipse(x, 606, 170, 54), ("#4E7A4C", "#3A6042", "#759A5E"), (0, 6), width=1, ink="#26402F")


@kind("start")
def draw_start(c, width, height):
    """The loading screen with the game's name, laid out on 1072 x 603: the login's landscape."""
    with c.moved(scale=width / 1072, lines=width / 1072):
        backdrop(c, -263, 1672, 604, (452, 236))
        village(c, 395, 1672)
        boat(c, 330, 470)
        foreground(c, ((34, 2.1, 9, 3), (1052, 2.2, 10, 8)))
        draw_logo(c, 235, 130)


@kind("login")
def draw_login(c, width, height, left):
    """Behind the login: `left` is the pixel where a screen begins; wide ones show more of the right side."""
    left = int(left)
    with c.moved(left, 0):
        backdrop(c, -left, width, height, (452, 236))
        village(c, 395, width)
        boat(c, 330, 470)
        islet(c, 1052)
        foreground(c, ((-160, 2.0, 8, 4), (34, 2.1, 9, 3), (1052, 2.2, 10, 8), (1380, 2.2, 10, 5)))


@kind("terrace")
def draw_terrace(c, width, height, left):
    """Behind the characters: a paved terrace over the river."""
    left, edge = int(left), 424
    with c.moved(left, 0):
        backdrop(c, -left, width, height, (500, 200))
        village(c, 900, width)
        places = [width * i / 40 - width / 2 for i in range(41)]
        with c.moved(width / 2 - left, edge - 2, 1.5, lines=1.1):
            railing(c, [x / 1.5 for x in places], 0, lambda x: 0, width / 1.5)
        pavement(c, left, width, edge, height)
        lamp_post(c, 1356, edge + 12)
        for x in (44, 1030):
            planted_peach(c, x, edge + 44)


@kind("dais")
def draw_dais(c, width, height, state="plain"):
    """A bronze drum to stand on; feet go 8 above the center. The chosen one shines."""
    chosen = state == "chosen"
    metal = GOLD if chosen else Tones("#8F8570", "#635A49", "#BDB49C")
    x, y, across, down, thick = width / 2, height / 2 - 8, width / 2 - 20, 25, 13
    for grow, strength in ((19, 0.22), (10, 0.34)) if chosen else ():
        c.area(ellipse(x, y + thick - 1, across + grow, down + grow * 0.5), "#FFF1C8", strength)
    c.area(ellipse(x + 4, y + thick + 3, across, down), "#1D2A22", 0.30)
    side = together(ellipse(x, y + thick, across, down), rectangle(x - across, y, 2 * across, thick))
    c.solid(side, ("#9A3E2A", "#6B261A") if chosen else (metal.dark, "#4A4236"), (14, 0))
    for i in range(1, 14):
        turn = i * math.pi / 14
        c.area(ellipse(x + across * math.cos(turn), y + thick / 2 + 1 + down * math.sin(turn), 2), metal.light)
    c.solid(ellipse(x, y, across, down), metal, (2, 1.5))
    with c.moved(x, y):
        c.scale(1, down / across)
        for part in (0.9, 0.66):
            c.line(ellipse(0, 0, across * part), metal.dark, 3)
        for i in range(30):
            turn = i * math.pi / 15
            c.area(ellipse(across * 0.78 * math.cos(turn), across * 0.78 * math.sin(turn), 4.4), metal.light)
        c.area(star(0, 0, across * 0.6, across * 0.2, 12), metal.light)


def lamp_post(c, x, y):
    with c.moved(x, y):
        c.area(ellipse(10, 2, 20, 5), "#1D2A22", 0.30)
        post(c, 0, 0, 0, 150, 9)
        for side in (-1, 1):
            arm = curve((0, -138), (side * 14, -146), (side * 26, -140))
            c.line(arm, INK, 5.5)
            c.line(arm, POST.base, 3)
            lantern(c, side * 25, -132, 1.7)
        c.solid(ellipse(0, -154, 6, 5.4), GOLD, (1.6, 1.4))


def planted_peach(c, x, y):
    """In a round bed with a kerb."""
    with c.moved(x, y):
        c.area(ellipse(10, 6, 74, 22), "#1D2A22", 0.25)
        c.solid(ellipse(0, 4, 66, 20), ("#B9B29E", "#7E7664", "#DED8C8"), (0, 3))
        c.solid(ellipse(0, 1, 56, 15), ("#7E9A50", "#5F7A3C", "#98AF64"), (0, -2), width=0.8)
    with c.moved(x, y, 1.7, lines=1.1):
        peach(c)


def pavement(c, left, width, edge, bottom):
    """Paving stones that get larger toward the viewer."""
    c.area(rectangle(-left, edge, width, bottom - edge), falling(edge, bottom - edge, "#C9C2AE", "#A59D88"))
    middle, rows = 536, [edge + 7 + (bottom - edge) * (i / 7) ** 1.5 for i in range(8)]
    for row, (top, low) in enumerate(zip(rows, rows[1:])):
        c.stroke_to((-left, top), (width - left, top), "#8A826E", 1 + row * 0.15)
        c.stroke_to((-left, top + 1.2), (width - left, top + 1.2), "#DDD7C6", 1)
        for stone in range(-16, 17):
            across = (stone + row % 2 / 2) * 74
            start, end = (middle + across * (0.5 + (y - edge) / 260) for y in (top, low))
            c.stroke_to((start, top), (end, low), "#8A826E", 1 + row * 0.15)
            c.stroke_to((start + 1.2, top + 1), (end + 1.2, low), "#DDD7C6", 1, 0.7)
    c.area(rectangle(-left, edge, width, 8), "#DED8C8")
    c.area(rectangle(-left, edge + 7, width, 2), "#7E7664")
    c.area(rectangle(-left, edge - 1, width, 1.5), "#4A4438")
    c.area(rectangle(-left, bottom - 90, width, 90), shade((0, bottom - 90), (0, bottom), (0, "#3A2E24", 0),
                                                            (1, "#3A2E24", 0.45)))
