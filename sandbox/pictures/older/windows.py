"""The panels of the older client's windows, with the cells, fields and captions that the program fills.

A panel is a line of PANELS: its title and parts. Parts count as the program does, from the panel's lower left corner
upwards; an area or a grid is given by its lower left corner too.
"""
import math

from canvas import shade
from controls import draw_arrow, draw_check
from faces import face as draw_face
from icons import draw_icon
from interface import EDGE, GOLD, falling, gilded_disc, title_board
from kinds import kind
from logo import NAME, bamboo_leaves, crest
from older import kit
from older.kit import QUIET, TITLE, small_panel, window, write
from outlines import board, ellipse, polygon, rectangle, rounded, together
from people.figure import draw_person
from people.looks import HERO, TOWNSPEOPLE
from people.portraits import draw_portrait
from people.skeleton import sit, stand


@kind("older-panel")
def draw_older_panel(c, width, height, name, *words):
    """A panel of PANELS. "titled WORDS" replaces its title."""
    title, *parts = PANELS[name]
    title = dict(zip(words, words[1:])).get("titled", title)
    if title is None or title.startswith("-"):
        small_panel(c, 0, 0, width, height)
        if title:
            write(c, title[1:], width / 2, 17, 15, TITLE, bold=True, font=kit.SIGNS)
    else:
        window(c, width, height, title)
    for part in parts:
        part(c, width, height)


# ---- Parts

def cells(x, y, across, down, size=50, pitch=58):
    def draw(c, width, height):
        for i in range(across):
            for j in range(down):
                kit.cell(c, x + i * pitch, height - y - size - j * pitch, size)
    return draw


def well(x, y, width, height):
    return lambda c, _, panel_height: kit.well(c, x, panel_height - y - height, width, height)


def caption(words, x, y, size=12, colour=QUIET, align=0.0, **style):
    return lambda c, _, height: write(c, words, x, height - y, size, colour, align=align, **style)


def rule(x, y, width):
    return lambda c, _, height: kit.line(c, x, height - y, width)


def silver_coin(x, y, gold=False, radius=7):
    def draw(c, width, height):
        tones = GOLD if gold else ("#C8CCD0", "#7C828A", "#F4F6F8")
        with c.layer():
            c.solid(ellipse(x, height - y, radius), tones, (1.2, 1), ink=EDGE, width=1)
            c.area(rectangle(x - radius * 0.25, height - y - radius * 0.25, radius / 2, radius / 2), EDGE)
    return draw


# What a character wears, in the program's order: a sign of it, and how many cells it covers.
GEAR = (("helmet", 2, 2), ("armour", 2, 3), ("belt", 2, 1), ("sword", 2, 4), ("boots", 2, 2), ("bracer", 1, 2),
        ("amulet", 2, 1), ("ring", 1, 1), ("ring", 1, 1), ("pendant", 1, 2), ("horse", 2, 3), ("fox", 1, 1),
        ("wings", 1, 1), ("token", 1, 1), ("medal", 1, 1))


def gear(cell, left, top, corners):
    """A well for each of GEAR with a faint sign. Corners: left edge and distance from the top."""
    def draw(c, width, height):
        for (sign, across, down), (x, y) in zip(GEAR, corners):
            kit.well(c, left + x, top + y, cell * across, cell * down)
            size = cell * min(across, down) - 8
            with c.layer(0.18):
                draw_icon(c, sign, left + x + (cell * across - size) / 2, top + y + (cell * down - size) / 2, size)
    return draw


def picture(name, x, y, size):
    return lambda c, _, height: draw_icon(c, name, x - size / 2, height - y - size / 2, size)


def plate(words, x, y, width):
    """A title board in a small panel."""
    def draw(c, _, height):
        title_board(c, x - width / 2, height - y - 13, width, 26)
        write(c, words, x, height - y, 16, TITLE, bold=True, font=kit.SIGNS)
    return draw


def arrows(x, y):
    """Three arrow heads that point left."""
    def draw(c, _, height):
        for i in range(3):
            at = x + 8 * i, height - y
            c.line(polygon((at[0] + 5, at[1] - 6), at, (at[0] + 5, at[1] + 6), closed=False), GOLD.base, 2)
    return draw


def titled_row(x, y, width):
    return lambda c, _, height: kit.row(c, x, height - y - 24, width, 24, True)


WORN = ((89, 11), (89, 94), (89, 212), (201, 106), (201, 260), (14, 71), (201, 60), (14, 150), (14, 190), (14, 237), (89, 266),
        (14, 21), (14, 339), (197, 339), (241, 339))
SEEN = ((84, 92), (84, 174), (84, 292), (196, 200), (196, 349), (11, 191), (196, 151), (11, 269), (11, 309), (11, 352), (84, 348),
        (11, 148), (11, 427), (191, 427), (235, 427))
PLAIN_GEAR = ((119, 51), (119, 111), (119, 199), (217, 122), (217, 239), (46, 95), (218, 83), (46, 153), (46, 183), (46, 216),
              (119, 240), (46, 51), (46, 305), (213, 297), (247, 297))
# Captions before the values of the character window: right edge and height.
TRAITS = (("Danh vọng", 95, 405), ("Phúc duyên", 226, 405), ("Cấp", 95, 383), ("May mắn", 226, 383), ("Sinh lực", 182, 358),
          ("Nội lực", 182, 339), ("Thể lực", 182, 318), ("Ngũ hành", 182, 294), ("Sức mạnh", 76, 268), ("Thân pháp", 216, 268),
          ("Sinh khí", 76, 237), ("Nội công", 216, 237), ("Kinh nghiệm", 104, 212), ("Chiêu trái", 104, 193),
          ("Chiêu phải", 104, 172), ("Chính xác", 76, 148), ("Ph. thủ", 76, 128), ("Tốc chạy", 76, 107), ("Tốc đánh", 76, 86),
          ("Điểm dư", 76, 67), ("Kháng vật lý", 216, 148), ("Kháng băng", 216, 128), ("Kháng lôi", 216, 107),
          ("Kháng hỏa", 216, 86), ("Kháng độc", 216, 66), ("PK", 540, 418))
SEEN_TRAITS = (("Trùng sinh", 76, 438), ("Danh", 36, 401), ("Vận", 36, 377), ("Phúc duyên", 236, 401), ("PK", 236, 378))


def captions(rows, size):
    return [caption(words, x, y, size, align=1) for words, x, y in rows]


def merchant(number, x, y, width, height, size):
    """A townsperson in a sunken frame, from the waist upwards."""
    def draw(c, _, panel_height):
        top = panel_height - y - height
        kit.well(c, x, top, width, height)
        with c.clipped(rectangle(x + 2, top + 2, width - 4, height - 4)):
            c.area(rectangle(x, top, width, height), falling(top, height, "#8A5A34", "#3A2417"))
            with c.moved(x + width / 2, top + height + size * 22, size):
                draw_person(c, 4, stand(), TOWNSPEOPLE[number], shadow=False)
    return draw


def team(box):
    """`box`: what its tick box does."""
    return ("-Tổ đội", caption("Trong đội", 68, 184, align=0.5), caption("Ở gần đây", 274, 184, align=0.5),
            well(5, 61, 126, 114), well(211, 61, 126, 114), caption("Thống lĩnh", 10, 43), caption(box, 10, 14), arrows(142, 117))


def ground(c, width, height):
    """A frame for what lies on a page."""
    kit.well(c, 0, 0, width, height)


# A title that begins with "-" stands without a board on a small panel; None: a small panel without a title;
# "": a large one.
PANELS = {
    # Items
    "bag": ("Hành trang", cells(27, 125, 5, 6), caption("bình thuốc", 84, 103, 13), well(26, 69, 200, 22), well(26, 45, 200, 22),
            silver_coin(44, 80), silver_coin(44, 56, gold=True)),
    "storage": ("Rương đồ", cells(31, 120, 5, 6, pitch=57), silver_coin(50, 109)),
    "shop": ("Cửa hàng", cells(31, 101, 5, 6)),
    "market": ("Kỳ Trân Các",),
    "trade": ("Giao dịch", well(30, 401, 160, 19), caption("muốn đổi những món này", 372, 410, 13, align=1),
              cells(30, 283, 6, 2), well(30, 253, 160, 22), caption("bạc của đối phương", 200, 264, 13), well(30, 221, 180, 22),
              caption("Đồ của bạn", 372, 205, 13, align=1), cells(30, 79, 6, 2), cells(414, 77, 5, 6),
              well(67, 47, 116, 26), caption("Bạc", 62, 60, 13, align=1), caption("Còn lại", 470, 61, 13, align=1)),
    "give": ("Giao vật phẩm", well(8, 181, 222, 108), cells(12, 50, 5, 3, 38, 44)),
    "input": (None, well(10, 95, 270, 50), caption("Bấm vào ô để sửa", 145, 66, 13, align=0.5)),
    "price": (None, well(25, 95, 270, 50), caption("Bấm vào ô để sửa", 160, 66, 13, align=0.5)),
    "address": ("-Địa chỉ máy chủ", well(108, 121, 216, 28), well(108, 86, 216, 28)),

    # Characters
    "character": ("Nhân vật", well(18, 54, 284, 408), *(rule(26, y, 268) for y in (374, 283, 224)), well(33, 288, 82, 79),
                  *(well(x, y, 38, 20) for x in (80, 220) for y in (258, 227)),  # a tap on them adds points
                  *captions(TRAITS, 12), gear(35, 306, 55, WORN),
                  caption("Mặt nạ", 374, 441, 11, align=0.5)),  # above its tick box
    "view": (None, well(8, 417, 166, 107), well(179, 428, 100, 100), *captions(SEEN_TRAITS, 11), gear(35, 2, 53, SEEN)),
    "skills": ("Võ công", *(cells(8, y, 10, 1, 35, 37) for y in range(82, 275, 48)), caption("Điểm võ công", 88, 47, align=1)),
    "friends": ("-Quan hệ", well(3, 24, 124, 273)),
    "team": team("Lập đội"),
    "plain-team": team("Nhận người"),
    "reward": ("",),
    "tasks": (None, caption("Nhiệm vụ", 265, 268, 13, TITLE, 0.5), well(14, 24, 130, 236), well(148, 56, 374, 204)),

    # Guild
    "guild": (None, plate("Bang hội", 192, 535, 180), well(8, 360, 369, 162), well(8, 198, 369, 158), well(8, 136, 369, 58),
              well(381, 134, 373, 389), titled_row(381, 521, 373),
              caption("Thành viên", 472, 532, 16, "#A3F5FF", 0.5, outline="#000000", width=4)),  # like the title beside it
    "guilds": (None,),
    "rights": ("Phân quyền",),
    "founding": ("-Lập bang", caption("Tên bang", 82, 110, align=1)),
    "choice": (None,),
    "expel": (None,),
    "news": (None, caption("Thông cáo", 151, 122, 14, TITLE, 0.5)),
    "officer": (None, caption("Bổ nhiệm", 112, 133, 14, TITLE, 0.5), caption("Thành viên", 74, 97, align=1)),

    # Windows of the plain client. Lists and grids with cells of 28 share a panel.
    "plain-bag": (None, plate("Hành trang", 105, 362, 150), well(20, 156, 148, 176), cells(24, 161, 5, 6, 27, 28), caption("Bạc", 54, 135, 11, align=1),
                  caption("Xu", 54, 112, 11, align=1), caption("Phúc", 54, 95, 11, align=1)),
    "plain-stall": (None, plate("Sạp hàng", 105, 362, 150), well(20, 156, 148, 176), cells(24, 161, 5, 6, 27, 28)),
    "plain-companion": (None, plate("Túi phụ", 105, 272, 150), well(20, 66, 148, 176), cells(24, 71, 5, 6, 27, 28)),
    "plain-more-boxes": ("-Hộp mở rộng", well(20, 60, 148, 174), cells(24, 63, 5, 6, 27, 28)),
    "plain-store": (None, plate("Rương đồ", 105, 332, 150), well(20, 126, 148, 176), cells(24, 131, 5, 6, 27, 28), caption("Bạc", 54, 95, 11, align=1)),
    "key-strip": (None,),
    "plain-shop": (None, plate("Cửa hàng", 105, 302, 150), well(18, 150, 96, 124), cells(24, 156, 3, 4, 27, 28), merchant(36, 122, 150, 72, 124, 2.2),
                   caption("Bấm vào một món", 105, 128, 12, align=0.5), caption("để xem giá và công dụng.", 105, 112, 12, align=0.5)),
    "plain-market": (None, well(19, 277, 96, 124), cells(25, 283, 3, 4, 27, 28), merchant(36, 122, 84, 264, 317, 5.6),
                     *(caption(words, 67, y, 12, align=0.5) for words, y in
                       (("Bấm vào", 256), ("một món để", 240), ("xem, rồi", 224), ("bấm Mua.", 208)))),
    "plain-trade": (None, plate("Giao dịch", 223, 341, 150), cells(9, 249, 6, 2, 27, 28), caption("Họ muốn đổi", 13, 232, 11),
                    cells(9, 94, 6, 2, 27, 28), caption("Đồ của bạn", 13, 77, 11), well(248, 58, 184, 262),
                    well(34, 32, 114, 26), caption("Bạc", 30, 45, 11, align=1), caption("Còn lại", 290, 49, 11, align=1)),
    "plain-give": (None, plate("Giao vật phẩm", 92, 329, 164), picture("gift", 92, 296, 32), well(14, 160, 156, 89), cells(22, 74, 5, 3, 27, 28)),
    "plain-give-bag": (None, plate("Hành trang", 95, 405, 140), picture("bag", 95, 352, 48), well(20, 137, 150, 178),
                       cells(25, 143, 5, 6, 27, 28), caption("Bạc", 54, 74, 11, align=1), caption("Xu", 54, 52, 11, align=1)),
    "players-shop": ("Sạp hàng", cells(31, 54, 5, 6, 51, 56)),
    "plain-skills": ("-Võ công", well(10, 36, 382, 272), caption("Điểm võ công", 164, 50, align=1)),
    "plain-role": ("-Nhân vật",),
    "plain-values": (None, ground, *captions((
        ("Phúc duyên", 126, 315), ("Danh vọng", 244, 315), ("Cấp", 126, 299), ("May mắn", 244, 299), ("Sinh", 30, 206),
        ("Nội", 30, 190), ("Thể", 30, 174), ("EXP", 30, 142), ("Ch. trái", 44, 126), ("Ch. phải", 44, 110),
        ("Ch. xác", 44, 94), ("Ph. thủ", 44, 78), ("Tốc chạy", 44, 62), ("Tốc đánh", 44, 46), ("Điểm dư", 44, 30),
        ("Sức mạnh", 212, 206), ("Sinh khí", 212, 190), ("Thân pháp", 212, 174), ("Nội công", 212, 158),
        ("Kháng vật lý", 212, 94), ("Kháng băng", 212, 78), ("Kháng lôi", 212, 62), ("Kháng hỏa", 212, 46),
        ("Kháng độc", 212, 30)), 9.5)),
    "plain-gear": (None, ground, gear(27, 2, -7, PLAIN_GEAR), caption("PK", 262, 346, 11, align=1)),
    "plain-view": ("-Trang bị", gear(27, 2, 53, PLAIN_GEAR)),
    "plain-tasks": (None, well(16, 22, 128, 258), well(146, 52, 273, 228)),
    "plain-guild": (None,),
    "plain-founding": ("-Lập bang",),
    "crafting": (None, caption("Chế tạo trang bị", 220, 290, 12, TITLE, 0.5)),
    "forge": (None,),
    "system": (None,),
    "money": (None, caption("Số tiền", 64, 76, 12, TITLE, 0.5), well(4, 37, 106, 26), silver_coin(118, 50, radius=6)),

    # Passwords of the storage
    "new-password": (None, caption("Đặt mật khẩu", 90, 89, 12, TITLE, 0.5), caption("Mới", 50, 69, align=1), well(54, 58, 112, 21),
                     caption("Lặp lại", 50, 45, align=1), well(54, 34, 112, 21)),
    "changed-password": (None, caption("Đổi mật khẩu", 95, 95, 12, TITLE, 0.5), caption("Cũ", 63, 74, align=1),
                         well(67, 65, 112, 18), caption("Mới", 63, 54, align=1), well(67, 46, 112, 18),
                         caption("Lặp lại", 63, 36, align=1), well(67, 27, 112, 18)),
    "password": (None, caption("Nhập mật khẩu", 90, 75, 12, TITLE, 0.5), well(34, 43, 112, 24)),
    "no-password": (None, caption("Xóa mật khẩu rương?", 90, 49, 13, TITLE, 0.5)),
}


# ---- Pictures without a panel

@kind("unknown-item")
def draw_unknown_item(c, width, height):
    write(c, "?", width / 2, height / 2, height * 0.85, TITLE, bold=True, outline="#120C08", width=4)


@kind("bronze-key")
def draw_bronze_key(c, width, height):
    with c.moved(width / 2, height / 2, width / 38, turn=-math.pi / 4):
        with c.layer():
            c.solid(ellipse(-9, 0, 7), GOLD, (1.4, 1.2), ink=EDGE, width=1.2)
            c.erase(ellipse(-9, 0, 3))
        c.solid(together(rectangle(-3, -1.6, 19, 3.2), rectangle(8, 0, 3, 7), rectangle(13, 0, 3, 6)), GOLD, (1, 0.8), ink=EDGE,
                width=1)


@kind("goods-card")
def draw_goods_card(c, width, height):
    """A good of the market: its picture at the left, prices and the buy button beside it."""
    kit.row(c, 0, 0, width, height)
    kit.cell(c, 6, 23, 49)


@kind("portrait-box")
def draw_portrait_box(c, width, height, number):
    """A face in a sunken frame; 0: the outline of anybody's."""
    kit.well(c, 0, 0, width, height)
    with c.clipped(rectangle(2, 2, width - 4, height - 4)):
        if number == "0":
            c.area(ellipse(width / 2, height * 0.38, width * 0.19), GOLD.dark)
            c.area(ellipse(width / 2, height, width * 0.36, height * 0.36), GOLD.dark)
            return
        with c.moved(2, 2 - (width - height) / 2):
            draw_portrait(c, int(number), width - 4)


@kind("tick-box")
def draw_tick_box(c, width, height, state="off"):
    """A box at the left and a strip that fades out under the caption, which begins 40 from the left."""
    for y, down, colour, most in ((0, height, "#17120D", 0.86), (0, 1, GOLD.base, 0.9), (height - 1, 1, GOLD.base, 0.9)):
        fade = shade((0, 0), (width, 0), (0, colour, 0), (0.08, colour, most), (0.95, colour, most), (1, colour, 0))
        c.area(rectangle(0, y, width, down), fade)
    with c.moved(14, (height - 20) / 2):
        draw_check(c, 20, 20, state)


@kind("check-states", ("off", "on", "on"))
def draw_check_states(c, width, height, state):
    with c.moved(2, 2):
        draw_check(c, width - 4, height - 4, state)


@kind("switch-part", ("mask", "on", "off", "knob"))
def draw_switch_part(c, width, height, part):
    """The parts of a switch; the program cuts the two colored ones with the mask and moves the knob."""
    if part == "knob":
        radius = height / 2 - 1
        gilded_disc(c, width / 2, height / 2, radius, ("#D8432F", "#8E2B1D"), gold=3)
        return
    faces = {"mask": ("#FFFFFF", "#FFFFFF"), "on": ("#24543F", "#3D8064"), "off": ("#120E0A", "#3A2F25")}
    c.area(rounded(0, 0, width, height, height / 2), falling(0, height, *faces[part]))


@kind("chosen-frame")
def draw_chosen_frame(c, width, height):
    for inset, colour in ((0.5, EDGE), (1.5, GOLD.light), (2.5, GOLD.light)):
        c.line(rectangle(inset, inset, width - 2 * inset, height - 2 * inset), colour)


@kind("list-row")
def draw_list_row(c, width, height, state="plain"):
    """Can be stretched."""
    kit.row(c, 0, 0, width, height, state == "chosen")


@kind("list-ground")
def draw_list_ground(c, width, height):
    """A dark box behind a list; can be stretched."""
    kit.well(c, 0, 0, width, height)


SMALL_SLOT, LARGE_SLOT, TALL_SLOT = (26, 26), (54, 54), (54, 110)
CRAFTING_SLOTS = {  # from the upper left corner of the window's panel
    "compound": ((109, 66, *LARGE_SLOT), (172, 176, *LARGE_SLOT), (45, 176, *LARGE_SLOT)),
    # Two pages share it. Their stones lie at different heights.
    "distill": ((50, 86, *TALL_SLOT), (120, 86, 34, 110), *((168 + 28 * (i % 2), 88 + 28 * (i // 2), *SMALL_SLOT) for i in range(8))),
    "forge": ((103, 91, *TALL_SLOT), (199, 56, *SMALL_SLOT)),
    "atlas": (*((x, y, *SMALL_SLOT) for x, y in ((188, 73), (202, 141), (188, 209), (47, 209), (33, 141), (47, 73), (75, 141),
                                                 (160, 141))),
              *((104 + 28 * (i % 2), 98 + 28 * (i // 2), *SMALL_SLOT) for i in range(8))),
}


@kind("crafting-page")
def draw_crafting_page(c, width, height, name):
    """Slots in a frame at the left; the program writes the rules at the right."""
    draw_thin_frame(c, 242, height)
    left, top = (440 - width) / 2, 160 - height / 2  # where the program puts the picture on its panel
    for x, y, across, down in CRAFTING_SLOTS[name]:
        kit.cell(c, x - left - 1, y - top - 1, across + 2, down + 2)


@kind("bare-title")
def draw_bare_title(c, width, height, words):
    write(c, words, width / 2, height / 2, 14, TITLE, bold=True, font=kit.SIGNS)


@kind("guide-name")
def draw_guide_name(c, width, height):
    write(c, NAME, width / 2, height / 2, 24, TITLE, font=kit.SIGNS, bold=True, outline="#7E2518", width=4, room=width - 8)


@kind("guide-sign")
def draw_guide_sign(c, width, height):
    """Only in the upper part: the first row of a page lies over the lower one."""
    size = 20
    with c.moved(width / 2, size / 2, size / 124):
        crest(c)
        bamboo_leaves(c)


@kind("guide-figure")
def draw_guide_figure(c, width, height, step):
    """The guide herself, who breathes in 4 steps."""
    pose = stand((0, 0.5, 1, 0.5)[int(step)], (0, 0.6, 1.2, 0.6)[int(step)])
    with c.moved(width / 2, height - 10, 1.15):
        draw_person(c, 4, pose, TOWNSPEOPLE[38])


@kind("smithy")
def draw_smithy(c, width, height):
    """What becomes of broken equipment."""
    kit.well(c, 0, 0, width, height)
    size = height - 8
    for i, icon in enumerate(("coal", "anvil")):
        draw_icon(c, icon, width * (i + 0.5) / 3 - size / 2, 4, size)
    for icon, x, y in (("sword", 0, 0), ("armour", 0.5, 0), ("ring", 0.25, 0.5)):  # any of them
        draw_icon(c, icon, width * 5 / 6 + (x - 0.5) * size, 4 + y * size, size / 2)
    for x in (width / 3, width * 2 / 3):
        with c.moved(x - 9, height / 2 - 9):
            draw_arrow(c, 18, 18, "right")


def draw_thin_frame(c, width, height):
    """Round a page whose contents the program draws."""
    c.area(board(0, 0, width, height, 4), "#120E0A", 0.4)
    c.line(board(0, 0, width, height, 4, 0.5), GOLD.dark, 1, 0.8)


@kind("speech-bubble")
def draw_speech_bubble(c, width, height):
    """Can be stretched."""
    c.area(rounded(0, 0, width, height, 7), EDGE, 0.75)
    c.line(rounded(1, 1, width - 2, height - 2, 6), GOLD.base, 1, 0.7)


@kind("slider-part")
def draw_slider_part(c, width, height, part):
    """Track and filling are as high as the knob, which the program centers on them."""
    if part == "knob":
        gilded_disc(c, width / 2, height / 2, width / 2 - 1, ("#D8432F", "#8E2B1D"), gold=width * 0.14)
        return
    y = height / 2 - 5
    c.area(rounded(0, y, width, 10, 5), EDGE)
    c.area(rounded(1, y + 1, width - 2, 8, 4), GOLD.dark)
    colours = ("#120E0A", "#2E251C") if part == "track" else (GOLD.light, GOLD.base)
    c.area(rounded(2, y + 2, width - 4, 6, 3), falling(y + 2, 6, *colours))


@kind("older-face")
def draw_older_face(c, width, height, number, step):
    draw_face(c, int(number), int(step))


@kind("meridian-point", ("off", "on", "on"))
def draw_meridian_point(c, width, height, state):
    x = width / 2
    c.area(ellipse(x, x, x), EDGE)
    c.area(ellipse(x, x, x - 1), GOLD.base if state == "on" else "#5E4A34")
    c.area(ellipse(x, x, x - 2.5), falling(0, height, *(("#7CE0A4", "#2F9A68") if state == "on" else ("#3A2F25", "#17120D"))))


@kind("meridians")
def draw_meridians(c, width, height):
    """A sitting figure in outline, whose vital points the program adds; at the left are its keys."""
    kit.well(c, 0, 0, width, height)
    middle = width * 0.66
    with c.clipped(rectangle(2, 2, width - 4, height - 4)):
        with c.layer(0.32):
            for radius in (0.27, 0.33):
                c.line(ellipse(middle, height * 0.45, width * radius), GOLD.base, 1)
            with c.moved(middle, height * 0.86, width / 66):
                draw_person(c, 4, sit(0), HERO, shadow=False)


@kind("sign-key", ("normal", "pressed", "pressed"))
def draw_sign_key(c, width, height, icon, state="normal"):
    """A small square key with an icon alone."""
    kit.button(c, 0, 0, width, height, state=state)
    size = min(width, height) * 0.78
    draw_icon(c, icon, (width - size) / 2, (height - size) / 2 - 1 + (state == "pressed"), size)


@kind("arrow-key", ("normal", "pressed", "pressed"))
def draw_arrow_key(c, width, height, state="normal"):
    """Opens a choice above it."""
    kit.button(c, 0, 0, width, height, state=state)
    with c.moved(width / 4, height / 4 - 1):
        draw_arrow(c, width / 2, height / 2, "up")


@kind("wide-arrow", ("normal", "pressed", "pressed"))
def draw_wide_arrow(c, width, height, direction, state="normal"):
    """The program shows it three times as wide."""
    c.save()
    c.scale(1 / 3, 1)
    kit.button(c, 0, 0, 3 * width, height, state=state)
    with c.moved(1.5 * width - height / 2, state == "pressed"):
        draw_arrow(c, height, height - 2, direction, state)
    c.restore()
