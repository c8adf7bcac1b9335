"""The character window, its figure and set effects, the titles and the hair previews.

The pages use the coordinates of sandbox/data/files/gui/userinfodialog.xml.
"""
import dataclasses
import math

from groups import Strip
from interface import GOLD, draw_button, draw_cell, gilded_board, lozenge, padlock, panel
from kinds import kind
from outlines import ellipse, rectangle, rounded, star
from people import looks
from people.actions import HAIR
from people.figure import draw_layer, draw_person
from people.skeleton import stand

PAGE_AT, WINDOW = (27, 82), (447, 616)
SLOT_COLUMNS = {34: ("Nón", "Dây chuyền", "Y phục", "Thắt lưng", "Giày", "Trang phục"),
                78: ("Vũ khí", "Bao tay", "Nhẫn", "Trang sức"),
                328: ("Tay trái", "Bao tay", "Nhẫn", "Trang sức"),
                372: ("Hộ phù", "Huân chương", "Cánh", "Thần binh", "Thần thú", "Bảo kiếm")}
MOUNT_SLOTS = [(186.5 + 39 * i, 363.5) for i in range(5)] + [(342.5, 326)]


def inset(c, x, y, width, height):
    c.area(rounded(x, y, width, height, 3), "#0F0B08", 0.5)
    c.line(rounded(x, y, width, height, 3), GOLD.dark, 1, 0.45)


def page(c, width, height):
    panel(c, 0, 0, width, height, foot=False, signs=0)
    return c.moved(-PAGE_AT[0], -PAGE_AT[1])


def face_and_name(c):
    c.line(rectangle(32.5, 92.5, 65, 65), GOLD.base, 2)
    inset(c, 104, 96, 274, 22)
    c.text("Nhân vật", 112, 112, 13, GOLD.base, align=0)


@kind("equipment-page")
def draw_equipment_page(c, width, height):
    with page(c, width, height):
        face_and_name(c)
        for radius in range(20, 104, 7):
            c.area(ellipse(223, 285, radius, radius * 1.45), "#E8C27A", 0.014)
        for x, captions in SLOT_COLUMNS.items():
            for row, caption in enumerate(captions):
                with c.moved(x, 165 + 44 * row):
                    draw_cell(c, 42, 42)
                    words = caption.split()
                    for i, word in enumerate(words):
                        c.text(word, 21, 30 - 5.5 * len(words) + 11 * i, 9.5, "#6E6552")
        inset(c, 36, 450, 375, 34)


@kind("attributes-page")
def draw_attributes_page(c, width, height):
    with page(c, width, height):
        face_and_name(c)
        for y, box_height in ((163, 69), (236, 63), (328, 152)):
            inset(c, 33, y, 381, box_height)
        c.text("Thuộc tính", 223, 319, 14, GOLD.light)
        for x in (168, 278):
            lozenge(c, x, 314, 5, 3)


@kind("observed-mount-page")
def draw_observed_mount_page(c, width, height):
    with page(c, width, height):
        inset(c, 105, 119, 273, 23)
        inset(c, 60, 148, 318, 240)
        for x, y in MOUNT_SLOTS:
            with c.moved(round(x - 18), round(y - 18)):
                draw_cell(c, 36, 36)
        inset(c, 60, 404, 318, 72)


# ---- The figure. All its layers share one canvas; the window puts the body's upper left corner at 160, 150.

DOLL_CANVAS, DOLL_GROUND, DOLL_SCALE, FRONT = (240, 330), (120, 296), 3, 4
# By the item's icon number.
DOLL_WEAPONS = {1: "sword", 2: "saber", 4: "bow", 5: "fan", 6: "staff", 53: "jade sword", 55: "shield", 56: "jade shield"}
DOLL_ARMOR = {9: looks.LEATHER_ARMOR, 52: looks.DRAGON_ARMOR}
DOLL_COSTUMES = {51: looks.FESTIVE}
FIRST_ITEM_FRAME = 100
BODIES = {1: dataclasses.replace(looks.HERO, hat_on_back=False), 2: dataclasses.replace(looks.LADY, hair_color="#4A2F20")}


def on_dais(c):
    return c.moved(*DOLL_GROUND, DOLL_SCALE, lines=0.5 * DOLL_SCALE)


def doll_body(c, look):
    """The faint point above the hair makes all bodies equally high, so that the set effects meet their feet."""
    c.area(rectangle(DOLL_GROUND[0], 44, 1, 1), "#000000", 0.1)
    c.area(ellipse(*DOLL_GROUND, 63, 16), "#000000", 0.4)
    c.line(ellipse(*DOLL_GROUND, 62, 15), GOLD.dark, 1.5)
    with on_dais(c):
        draw_person(c, FRONT, stand(), look, shadow=False)


def doll_armor(c, look):
    with on_dais(c), c.clipped(rectangle(-40, -57, 80, 70)):  # below the chin
        draw_layer(c, "body", FRONT, stand(), look)


def doll_weapon(c, name):
    with on_dais(c):
        draw_layer(c, name, FRONT, stand(), looks.HERO)


SET_EFFECTS = {201: "#6CB8FF", 200: "#FFD45A", 202: "#6CF09A", 204: "#B08AE0", 205: "#E07AFF"}
EFFECT_STEPS = 10


def set_effect(c, color, step):
    """Rings around the figure's feet, and rising sparks."""
    phase = step / EFFECT_STEPS
    for ring in (phase / 2, phase / 2 + 0.5):
        c.line(ellipse(223, 402, 56 + 20 * ring, 14 + 7 * ring), color, 2, 1 - ring)
    for i in range(12):
        rise = (phase + i * 0.37) % 1
        x = 223 + (1 if i % 2 else -1) * (44 + i * 17 % 28)
        c.area(star(x, 395 - i * 53 % 150 - 60 * rise, 5, 1.3, 4), color, math.sin(rise * math.pi))


def skill_slot(c):
    draw_cell(c, c.width, c.height)
    c.text("Kỹ", 21, 19, 11, "#8E8268")
    c.text("năng", 21, 31, 11, "#8E8268")


def plus_button(c):
    draw_button(c, c.width, c.height, "jade")
    c.area(rectangle(6, 9, 10, 2), "#FFF6DC")
    c.area(rectangle(10, 5, 2, 10), "#FFF6DC")


def hair_preview(c, look, style):
    look = dataclasses.replace(look, hair=style, hat_on_back=False, hair_color="#4A2F20")
    with c.clipped(rounded(0, 0, c.width, c.height, 8)):
        c.area(rectangle(0, 0, c.width, c.height), "#4A7579")
        with c.moved(c.width / 2, 400, 4.6, lines=2.4):
            draw_person(c, 3.2, stand(), look, shadow=False)


# ---- Titles, by picture group

TITLES = {
    25: (("#8C3B34", "#4A1A16"), (
        "Thiên Hạ Đệ Nhất", "Võ Lâm Chí Tôn", "Nhất Đại Tông Sư", "Chiến Thần", "Phú Giáp Nhất Phương", "Hộ Quốc Công Thần",
        "Vạn Người Mê", "Đệ Nhất Bang Chủ", "Thần Tiễn", "Pháp Vương", "Kiếm Thánh", "Tân Tú Võ Lâm")),
    26: (("#2F7A62", "#163E32"), (
        "Đón Xuân", "Trăng Rằm", "Tay Đua Cự Phách", "Thợ Săn Lão Luyện", "Diệt Ngưu Vương", "Trạng Nguyên",
        "Sứ Giả Hoa Hồng", "Đầu Bếp Tài Ba", "Khai Quốc", "Thủ Thành", "Tầm Bảo", "Tri Kỷ")),
    27: (("#5E4488", "#2C1E48"), (
        "Sơ Nhập Giang Hồ", "Hiệp Khách", "Đại Hiệp", "Danh Chấn Bốn Phương", "Lão Làng", "Truyền Kỳ")),
}
FIRST_OFF_FRAME, FIRST_ON_FRAME = 101, 201


def title_plate(c, words, face, activated):
    """The window's button covers the lower half of the card."""
    inset(c, 1, 1, c.width - 2, c.height - 2)
    with c.layer(1 if activated else 0.5):
        gilded_board(c, 12, 6, c.width - 24, 40, 10, face if activated else ("#4A4642", "#2A2826"))
        for x in (12, c.width - 12):
            lozenge(c, x, 26, 6, 9)
        c.text(words, c.width / 2, 32, 17, "#FFE9A8" if activated else "#C8C2B6", bold=True, outline="#2A1408")
    if not activated:
        padlock(c, c.width / 2, 66)


def strips():
    # Groups 3 of "items" and "interfaces" also hold auras, so their still pictures are animations of one step.
    yield Strip("items", 3, DOLL_CANVAS, doll_body, list(BODIES.items()), delay=120)
    for draw, layers in ((doll_weapon, DOLL_WEAPONS), (doll_armor, DOLL_ARMOR), (doll_body, DOLL_COSTUMES)):
        yield Strip("items", 3, DOLL_CANVAS, draw, [(FIRST_ITEM_FRAME + icon, what) for icon, what in layers.items()], delay=120)
    for frame, color in SET_EFFECTS.items():
        yield Strip("interfaces", 3, WINDOW, set_effect, [(frame, color, step) for step in range(EFFECT_STEPS)], delay=150)
    yield Strip("interfaces", 3, (42, 42), skill_slot, [(911,)], delay=120)
    yield Strip("interfaces", 3, (22, 21), plus_button, [(912,)], delay=120)
    for group, parity in ((7, 1), (8, 0)):
        yield Strip("items", group, (160, 200), hair_preview,
                    [(frame, look, style) for frame, (look, style) in HAIR.items() if frame % 2 == parity])
    for group, (face, names) in TITLES.items():
        yield Strip("interfaces2", group, (246, 90), title_plate, [
            (first + i, name, face, first == FIRST_ON_FRAME)
            for first in (FIRST_OFF_FRAME, FIRST_ON_FRAME) for i, name in enumerate(names)])
