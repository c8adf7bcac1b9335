"""The first screens of the older client: the river and the terrace at night, the login, the characters."""
import dataclasses
import functools
import math

import cairo

import slides
import start
from canvas import Tones, parts_of, shade
from interface import EDGE, GOLD, falling, gilded_disc
from kinds import kind
from land import buildings, furniture, landmarks, plants
from logo import draw_logo
from older import kit
from older.kit import TEXT, TITLE, well, window, write
from outlines import curve, ellipse, leaf, rectangle, together
from people.figure import draw_person
from people.looks import CLOTH, HERO, LADY, TOWNSPEOPLE
from people.skeleton import attack, stand

# A screen of this size; the program stretches its background.
WIDTH, HEIGHT = 1072, 603

# Metal, wood, water, fire and earth: name, light and dark.
ELEMENTS = (("Kim", "#E0B24A", "#9A6C26"), ("Mộc", "#6FA84E", "#3A6B3B"), ("Thủy", "#4C97D8", "#235487"),
            ("Hỏa", "#E0573A", "#8E2B1D"), ("Thổ", "#B98A55", "#6E4A2A"))
COATS = "ochre", "green", "blue", "red", "brown"
DRESSES = "ochre", "jade", "rose", "red", "plum"

# The chosen character moves; "man" and "girl" have their feet this high above the picture's foot.
ROLE_FEET, WATER_MAN_FEET, ROLE_SCALE = 98, 158, 3.3


# ---- Night

def lamplight(c, x, y, radius):
    glow = cairo.RadialGradient(x, y, 0, x, y, radius)
    for place, strength in ((0, 0.7), (0.25, 0.35), (1, 0)):
        glow.add_color_stop_rgba(place, *parts_of("#FFC870"), strength)
    c.set_source(glow)
    c.paint()


def fall_of_night(c, lights):
    """Darkens what is drawn, then adds the light of the lamps and the moon."""
    c.save()
    c.set_operator(cairo.OPERATOR_MULTIPLY)
    c.wipe(shade((0, 0), (0, HEIGHT), "#3E5688", (0.6, "#7E93B4"), (1, "#5F7BA6")))
    c.set_operator(cairo.OPERATOR_SCREEN)
    for light in lights:
        lamplight(c, *light)
    c.restore()
    with c.moved(176, 112, 0.6):
        start.sun(c, 0, 0)


@kind("night-river")
def draw_night_river(c, width, height, *words):
    """"named" adds the game's name."""
    start.backdrop(c, 0, WIDTH, HEIGHT + 1, (176, -300))
    start.village(c, 640, 1080)
    start.boat(c, 246, 470)
    start.foreground(c, ((34, 2.1, 9, 3), (1046, 2.2, 10, 8)))
    fall_of_night(c, ((790, 350, 60), (900, 350, 80), (206, 440, 50)))
    if "named" in words:
        draw_logo(c, WIDTH / 2, 172)


@kind("night-terrace")
def draw_night_terrace(c, width, height):
    start.backdrop(c, 0, WIDTH, HEIGHT, (176, -300))
    with c.moved(536, 422, 1.5, lines=1.1):
        start.railing(c, [x * 18 for x in range(-20, 21)], 0, lambda x: 0, WIDTH / 1.5)
    start.pavement(c, 0, WIDTH, 424, HEIGHT)
    for x in (44, 1030):
        start.planted_peach(c, x, 468)
    lights = []
    for x in (206, 866):
        start.lamp_post(c, x, 436)
        lights += [(x - 25, 312, 90), (x + 25, 312, 90), (x, 440, 130)]
    fall_of_night(c, lights)


@kind("falling-leaves")
def draw_falling_leaves(c, width, height, step):
    """Leaves one behind the other on three paths. In 8 steps each comes to the place of the next, so they never jump."""
    count = 5
    for path, (x, sway) in enumerate(((0.12, 30), (0.45, -24), (0.8, 26))):
        for i in range(count):
            part = (i + step / 8) / count
            place = width * (x + 0.12 * part) + sway * math.sin(part * 9 + path), height * (part + 0.1 * path) % height
            blade = leaf(*place, 18 + 3 * path, part * 9 + path, 0.2)
            with c.layer(min(1, 8 * part, 8 * (1 - part))):
                c.line(blade, "#26402F", 2)
                c.area(blade, "#7FA860")


@kind("age-notice")
def draw_age_notice(c, width, height):
    """The program shows it at 0.4."""
    gilded_disc(c, 50, 75, 46, ("#D6563C", "#8E2B1D"), gold=3)
    write(c, "18+", 50, 75, 38, "#FFFFFF", bold=True)
    for i, words in enumerate(("Chơi quá 180", "phút mỗi ngày", "có hại sức khỏe")):
        write(c, words, 106, 41 + i * 34, 28, "#FFF6DC", room=190, font=kit.CONDENSED, align=0, outline="#120C08")


# ---- Panels

def lotus_pond(c, places, y, strength=0.3):
    """Fills the foot of a large panel that often stays empty there."""
    with c.layer(strength):
        for i, x in enumerate(places):
            with c.moved(x, y, 1.5):
                start.lotus(c, 2 + 4 * i, 6)


@kind("server-box")
def draw_server_box(c, width, height):
    window(c, width, height, "Chọn máy chủ")
    lotus_pond(c, (110, width - 122), height - 50)


@kind("login-box")
def draw_login_box(c, width, height):
    window(c, width, height, "Đăng nhập")
    for words, y in (("Tài khoản", 72), ("Mật khẩu", 110)):
        well(c, 84, y - 15, 212, 30)
        write(c, words, 78, y, 13, room=62, align=1)


@kind("register-box")
def draw_register_box(c, width, height):
    window(c, width, height, "Đăng ký")
    for words, y in (("Tài khoản", 135), ("Mật khẩu", 100), ("Mật khẩu 2", 65)):
        well(c, 76, height - y - 15, 212, 30)
        write(c, words, 71, height - y, 13, room=57, align=1)


@kind("role-bar")
def draw_role_bar(c, width, height):
    """Stands at the screen's foot, so its lower edge is cut off."""
    window(c, width, height + 6)


@kind("birthplace-box")
def draw_birthplace_box(c, width, height):
    window(c, width, height, "Chọn nơi sinh")
    well(c, 12, 300, 398, 84)
    for i, words in enumerate(("Quê quán của nhân vật.", "Ai cũng bắt đầu ở Phượng Hoàng thành.")):
        write(c, words, 211, 331 + i * 22, 14)


@kind("naming-bar")
def draw_naming_bar(c, width, height, words="Tên nhân vật", left=232, y=34, field=136):
    """The field begins at `left` and is `field` wide; `y` is its middle."""
    left, y = int(left), int(y)
    window(c, width, height + 6)
    well(c, left, y - 15, int(field), 30)
    write(c, words, left - 10, y, 14, align=1)


@kind("element-box")
def draw_element_box(c, width, height):
    """Behind the five buttons, which gold bars join."""
    window(c, width, height)
    write(c, "Ngũ hành", width / 2, 19, 17, TITLE, font=kit.SIGNS, bold=True)
    for i in range(4):
        y = height / 2 + 11 + (i - 1.5) * 83
        for x in (width / 2 - 14, width / 2 + 14):
            c.stroke_to((x, y - 14), (x, y + 14), EDGE, 5)
            c.stroke_to((x, y - 14), (x, y + 14), GOLD.base, 2.4)


# ---- The five elements

def coin(c):
    c.set_fill_rule(cairo.FILL_RULE_EVEN_ODD)
    c.area(together(ellipse(0, 0, 0.52), rectangle(-0.17, -0.17, 0.34, 0.34)), "#FFF6DC")


def shape(*points, roundness=0.8):
    return lambda c: c.area(curve(*points, closed=True, roundness=roundness), "#FFF6DC")


ELEMENT_SIGNS = (
    coin, shape((0, -0.62), (0.42, -0.1), (0.22, 0.42), (0, 0.62), (-0.22, 0.42), (-0.42, -0.1), roundness=0.9),
    shape((0, -0.66), (0.3, -0.1), (0.4, 0.26), (0, 0.6), (-0.4, 0.26), (-0.3, -0.1)),
    shape((0.06, -0.68), (0.16, -0.24), (0.42, -0.04), (0.34, 0.46), (0, 0.6), (-0.36, 0.42), (-0.38, 0), (-0.14, -0.1)),
    shape((-0.66, 0.42), (-0.2, -0.34), (0, -0.04), (0.2, -0.4), (0.66, 0.42), roundness=0))


def element_sign(c, element, x, y, radius):
    """A disc with a coin, leaf, drop, flame or mountain; plain enough for 16 pixels."""
    _, light, dark = ELEMENTS[element]
    c.area(ellipse(x, y, radius), EDGE)
    c.area(ellipse(x, y, radius * 0.9), falling(y - radius, 2 * radius, light, dark))
    with c.moved(x, y, radius):
        ELEMENT_SIGNS[element](c)


@kind("element")
def draw_element(c, width, height, number):
    element_sign(c, int(number), width / 2, height / 2, min(width, height) / 2)


@kind("element-button", ("normal", "pressed", "pressed"))
def draw_element_button(c, width, height, number, state="normal"):
    kit.button(c, 0, 0, width, height, "", "dark" if state == "normal" else "red")
    element_sign(c, int(number), 38, height / 2 - 1, 17)
    write(c, ELEMENTS[int(number)][0], 68, height / 2 - 1, 19, TEXT if state == "normal" else TITLE, font=kit.SIGNS,
          bold=True, align=0)


# ---- Characters

@functools.cache
def role_look(element, sex):
    if sex == "man":
        return dataclasses.replace(HERO, hat_on_back=False, coat=CLOTH[COATS[element]], holds="sword",
                                   sash=Tones("#D9A94E", "#9A7430") if element in (1, 3) else HERO.sash)
    return dataclasses.replace(LADY, coat=CLOTH[DRESSES[element]], holds="sword", hair=("long", "loops", "bun")[element % 3],
                               hair_color="#4A2F20")


@kind("role")
def draw_role(c, width, height, element, sex, variant, step=0):
    """A character on a bronze drum. Variant 2 waits, 1 is the chosen one, 0 raises the sword."""
    element, variant = int(element), int(variant)
    x, y = width / 2, height - (WATER_MAN_FEET if (element, sex) == (2, "man") else ROLE_FEET)
    with c.moved(x - 105, y - 37):
        start.draw_dais(c, 210, 90, "plain" if variant == 2 else "chosen")
    pose = attack((0, 1, 1, 0)[step]) if variant == 0 else stand((0, 0.5, 1, 0.5)[step], (0, 0.6, 1.2, 0.6)[step])
    with c.moved(x, y, ROLE_SCALE, lines=0.6 * ROLE_SCALE):
        draw_person(c, 4, pose, role_look(element, sex))


# ---- Places to be born in

def village(c):
    slides.bank(c, (-20, 400), (300, 392), (700, 398), (1090, 392))
    slides.road(c, [(500, 402), (470, 470), (380, 560), (300, 660)], [(560, 402), (590, 470), (580, 560), (620, 660)])
    slides.stand_up(c, (250, 470, 1.3, buildings.cottage), (800, 480, 1.4, buildings.house), (560, 440, 0.9, furniture.well),
                    (60, 560, 2, plants.bamboo, 9, 3, 190), (1010, 600, 2, plants.bamboo, 8, 8, 190),
                    (430, 560, 1.5, draw_person, 3, stand(), TOWNSPEOPLE[34]), (640, 590, 1.5, plants.flowers))


def landing(c):
    with c.moved(640, 470):
        start.boat(c, 0, 0)
    slides.bank(c, (-20, 430), (140, 440), (330, 500), (420, 580), (400, 680))
    slides.stand_up(c, (150, 500, 1.2, buildings.cottage), (380, 600, 1.7, plants.palm), (270, 560, 1.5, landmarks.jars),
                    (960, 630, 1.8, plants.lotus, 6, 7), (330, 560, 1.5, draw_person, 2, stand(), TOWNSPEOPLE[40]))


def mountain(c):
    slides.bank(c, (-20, 380), (240, 330), (520, 352), (820, 300), (1090, 330))
    slides.road(c, [(560, 350), (470, 430), (600, 520), (400, 660)], [(600, 348), (540, 430), (720, 520), (660, 660)])
    slides.stand_up(c, *((x, y, size, plants.rock, 52, 36, seed) for seed, (x, y, size) in enumerate(
                        ((140, 420, 3.2), (260, 470, 2.2), (900, 400, 3.6), (780, 450, 2.0), (1010, 520, 2.6)), 1)),
                    (380, 420, 1.3, plants.pine), (680, 390, 1.1, plants.pine), (90, 600, 2, plants.pine),
                    (860, 600, 1.8, plants.maple), (540, 560, 1.5, draw_person, 5, stand(), TOWNSPEOPLE[46]))


def lotus_field(c):
    start.village(c, 520, WIDTH + 8)
    slides.stand_up(c, *((x, y, 0.8 + (y - 400) / 190, start.lotus, seed, 7) for seed, (x, y) in enumerate(
                        ((150, 430), (420, 420), (700, 425), (940, 440), (260, 490), (560, 500), (840, 510), (120, 570),
                         (400, 590), (700, 590), (980, 600)), 1)), (40, 640, 2.2, plants.reeds, 3), (1040, 650, 2.2, plants.reeds, 5))


BIRTHPLACES = village, landing, mountain, lotus_field


@kind("birthplace")
def draw_birthplace(c, width, height, number):
    scale = height / HEIGHT
    with c.moved((width - WIDTH * scale) / 2, 0, scale, lines=0.6):
        start.backdrop(c, -60, WIDTH + 120, HEIGHT + 40, (780, 190))
        BIRTHPLACES[int(number) - 1](c)
    for inset, colour in ((0.5, EDGE), (1.5, GOLD.base), (2.5, EDGE)):
        c.line(rectangle(inset, inset, width - 2 * inset, height - 2 * inset), colour)
