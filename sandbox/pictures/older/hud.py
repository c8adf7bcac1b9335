"""The pictures round the game view of the older client. The grooves of gauges belong to the panels."""
import math

from canvas import shade
from hud import draw_map_arrow
from icons import draw_icon
from interface import EDGE, GOLD, LACQUER, bands, falling, gilding
from kinds import kind
from older import kit
from older.kit import QUIET, TITLE, groove, skill_ring, small_panel, window, write
from older.start import element_sign, lotus_pond
from outlines import board, ellipse, polygon, rectangle, rounded
from people.portraits import draw_portrait
from windows import METALS

# Chat icons: color and letters.
CHANNELS = {"near": ("#6A7A84", "GẦN"), "world": ("#2F7F78", "TG"), "team": ("#3C6FB4", "ĐỘI"),
            "guild": ("#A9762A", "BANG"), "private": ("#A0529A", "MẬT"), "sent": ("#7A3F8E", "GỬI"),
            "system": ("#A8321F", "HT"), "faction": ("#4F7A35", "PHÁI"), "notice": ("#A8321F", "TIN")}
# Bars over heads: lit and shaded half.
LIVES = {"normal": ("#4FC24A", "#2C8A34"), "killer": ("#D8432F", "#A82A1E"), "pk": ("#E0AC3E", "#A87722"),
         "deathmatch": ("#E08A2C", "#A35A20"), "tusha": ("#C2352A", "#7E1D16")}


@kind("top-bar")
def draw_top_bar(c, width, height):
    """The program adds portrait, level, repute and the three fillings."""
    c.area(ellipse(35, 38, 35), EDGE)
    small_panel(c, 30, 2, width - 30, height - 2)
    for y in (34, 18, 2):
        groove(c, 72, height - y - 12, 140, 12)
    c.area(ellipse(35, 38, 34), gilding(0, 3, 60, 70))
    c.area(ellipse(35, 38, 31.5), EDGE)
    write(c, "Cấp", 78, 14, 12, QUIET, align=0)
    draw_icon(c, "medal", 152, 6, 16)


@kind("round-portrait")
def draw_round_portrait(c, width, height, number):
    radius = width / 2
    with c.clipped(ellipse(radius, radius, radius - 1)):
        draw_portrait(c, int(number), width)


@kind("square-portrait")
def draw_square_portrait(c, width, height, number):
    """With a thin gold edge."""
    bands(c, lambda inset: rectangle(inset, inset, width - 2 * inset, height - 2 * inset), (0, EDGE), (1, GOLD.dark), (2, EDGE))
    with c.clipped(rectangle(3, 3, width - 6, height - 6)):
        size = max(width, height) - 6
        with c.moved((width - size) / 2, (height - size) / 2):
            draw_portrait(c, int(number), size)


@kind("target-panel")
def draw_target_panel(c, width, height):
    """The program adds the portrait in the middle, and the life below."""
    small_panel(c, 0, 0, width, height)
    kit.well(c, width / 2 - 24, height / 2 - 24, 48, 48)
    groove(c, 2, height - 13, width - 4, 11)


@kind("mini-map")
def draw_mini_map(c, width, height):
    """Above the map's window of 128 x 128 is room for a name."""
    shape = lambda inset: board(0, 0, width, height, 4, inset)
    bands(c, shape, (0, EDGE), (1, gilding(0, 0, width, height)), (2, EDGE), (3, falling(0, 18, LACQUER[0], "#17120D")))


@kind("main-key")
def draw_main_key(c, width, height, state="normal"):
    """The main attack. The program covers its middle with a skill's icon."""
    x = width / 2
    skill_ring(c, x, x, x)
    with c.clipped(ellipse(x, x, x * 0.88)):
        draw_icon(c, "attack", x * 0.14, x * 0.14, x * 1.72)
        if state == "pressed":
            c.area(ellipse(x, x, x), "#000000", 0.35)


@kind("attack-flash")
def draw_attack_flash(c, width, height, step):
    """A ring that spreads from the main key, in 6 steps."""
    x, step = width / 2, int(step)
    radius, strength = 34 + 4.2 * step, 1 - step / 6
    c.line(ellipse(x, x, radius), "#FFF1C8", 7 - step, 0.75 * strength)
    for i in range(12):
        turn = i * math.pi / 6 + 0.08 * step
        near, far = ((x + part * math.cos(turn), x + part * math.sin(turn)) for part in (radius - 3, radius + 9 - step))
        c.stroke_to(near, far, "#FFD872", 3 - 0.3 * step, strength)


@kind("stick-ground")
def draw_stick_ground(c, width, height):
    """Shown faintly where the finger steers."""
    x = width / 2
    c.area(ellipse(x, x, x - 1), "#17120D", 0.6)
    c.line(ellipse(x, x, x - 2.5), EDGE, 4)
    c.line(ellipse(x, x, x - 2.5), GOLD.base, 2)
    c.line(ellipse(x, x, x * 0.62), GOLD.light, 1, 0.5)
    for i in range(4):
        with c.moved(x, x, turn=i * math.pi / 2):
            c.area(polygon((0, 9 - x), (9, 20 - x), (-9, 20 - x)), GOLD.light, 0.9)


@kind("quick-slots")
def draw_quick_slots(c, width, height):
    for x in (9, 43):
        c.stroke_to((x, 30), (x, 160), EDGE, 4)
        c.stroke_to((x, 30), (x, 160), GOLD.base, 2)
    for y in (0, 68, 131):
        small_panel(c, 0, y, 52, 52)
        kit.well(c, 4, y + 4, 44, 44)


@kind("quick-column")
def draw_quick_column(c, width, height):
    """The plain client's; the cells are 35 wide."""
    for row in range(3):
        small_panel(c, 5, 4 + 39 * row, 35, 35, 3)


@kind("chat-box")
def draw_chat_box(c, width, height):
    """For typing; below it the groove of the experience bar."""
    small_panel(c, 0, 0, width, height - 12, 4)
    groove(c, 2, height - 14, width - 4, 12)
    write(c, "EXP", 22, height - 8, 12, TITLE, outline="#120C08")


@kind("strip-line")
def draw_strip_line(c, width, height):
    c.area(rectangle(0, 1, width, height - 3), shade((0, 0), (width, 0), GOLD.dark, GOLD.light, GOLD.dark))


@kind("chat-lines")
def draw_chat_lines(c, width, height):
    c.area(board(0, 0, width, height, 4), "#17120D", 0.75)
    c.line(board(0, 0, width, height, 4, 0.5), GOLD.base, 1, 0.7)


@kind("chat-icon")
def draw_chat_icon(c, width, height, channel):
    colour, letters = CHANNELS[channel]
    c.area(board(0, 0, width, height, 2), EDGE)
    c.area(board(0, 0, width, height, 2, 1), colour)
    write(c, letters, width / 2, height / 2, height * 0.64, "#FFFFFF", room=width - 3, font=kit.CONDENSED, bold=True)


@kind("chat-window")
def draw_chat_window(c, width, height):
    small_panel(c, 0, 0, width, height)
    c.area(rectangle(5, 2, width - 10, 340), "#120E0A", 0.5)


@kind("target-box")
def draw_target_box(c, width, height):
    small_panel(c, 0, 0, width, height - 3)
    bands(c, lambda inset: board(5, 3, 42, 42, 3, inset), (0, EDGE))
    groove(c, 47, 27, 106, 12)


@kind("life-bar")
def draw_life_bar(c, width, height, state):
    """Over a head. "ground" is the empty bar, which shows as an edge; "none" is unseen."""
    if state == "ground":
        c.area(rectangle(0, 0, width, height), "#1B120E")
        c.area(rectangle(0, 1, width, height - 2), "#3A2A22")
    elif state != "none":
        lit, dark = LIVES[state]
        c.area(rectangle(0, 0, width, height), dark)
        c.area(rectangle(0, 0, width, height / 2), lit)


@kind("battery-frame")
def draw_battery_frame(c, width, height):
    """The program shows the charge through it."""
    with c.layer():
        c.area(rectangle(0, 0, width - 3, height), EDGE)
        c.area(rectangle(width - 3, 3, 3, height - 6), "#EBE1C3")
        c.area(rectangle(1, 1, width - 5, height - 2), "#EBE1C3")
        c.erase(rectangle(2, 2, width - 7, height - 4))


@kind("plain")
def draw_plain(c, width, height, colour="#FFFFFF", alpha="1"):
    """One color, which the program may tint."""
    c.area(rectangle(0, 0, width, height), colour, float(alpha))


@kind("disc")
def draw_disc(c, width, height, colour="#FFFFFF"):
    """For shapes through which something else is seen."""
    c.area(ellipse(width / 2, height / 2, width / 2, height / 2), colour)


@kind("aim-ring")
def draw_aim_ring(c, width, height):
    """The area of a skill on the ground. The program makes it larger or smaller."""
    x, y, line = width / 2, height / 2, max(2, width / 60)
    c.area(ellipse(x, y, x - line, y - line), "#7FD0FF", 0.25)
    c.line(ellipse(x, y, x - line, y - line), "#DFF4FF", line, 0.9)
    c.line(ellipse(x, y, x * 0.7, y * 0.7), "#DFF4FF", line / 2, 0.5)


@kind("aura-ring")
def draw_aura_ring(c, width, height):
    """Turns around the key of an aura in force. The beads show it."""
    x, y, radius = width / 2, height / 2, width / 2 - 6
    c.line(ellipse(x, y, radius, radius), "#FFD872", 3, 0.9)
    for step in range(6):
        angle = step * math.pi / 3
        c.area(ellipse(x + radius * math.cos(angle), y + radius * math.sin(angle), 5, 5), "#FFF1C8")


@kind("aim-arrow")
def draw_aim_arrow(c, width, height):
    """Points right from the figure."""
    y = height / 2
    head = polygon((0, y - height * 0.14), (width * 0.6, y - height * 0.14), (width * 0.6, 4), (width - 4, y),
                   (width * 0.6, height - 4), (width * 0.6, y + height * 0.14), (0, y + height * 0.14))
    c.area(head, shade((0, 0), (width, 0), (0, "#FFF1C8", 0), (1, "#FFD872", 1)))
    c.line(head, shade((0, 0), (width, 0), (0, "#86602A", 0), (1, "#86602A", 1)), 4)


# ---- Boxes over the game

@kind("question-box")
def draw_question_box(c, width, height):
    window(c, width, height)
    lotus_pond(c, (90, width - 100), height - 48)


@kind("talk-box")
def draw_talk_box(c, width, height):
    """The NPC stands in the frame at the left, under the time that is left; answers begin below the line."""
    window(c, width, height)
    x, y, tall = 24, height - 408, 138
    ground = y + tall - 48
    bands(c, lambda inset: rectangle(x + inset, y + inset, 112 - 2 * inset, tall - 2 * inset),
          (0, EDGE), (1, GOLD.dark), (2, EDGE), (3, falling(y, tall, "#7FA39A", "#EBC98F")))
    with c.clipped(rectangle(x + 3, y + 3, 106, tall - 6)):
        for right, across, up in ((22, 34, 46), (92, 38, 38), (56, 34, 24)):
            c.area(ellipse(x + right, ground, across, up), "#6F9A90")
        c.area(rectangle(x, ground, 112, 48), falling(ground, 48, "#C9C2AE", "#A59D88"))
    c.area(rectangle(40, 198, width - 80, 1), shade((40, 0), (width - 40, 0), GOLD.dark, GOLD.light, GOLD.dark))
    lotus_pond(c, (130, width - 140), height - 50)


@kind("answer")
def draw_answer(c, width, height):
    """Rows follow each other without a gap, so 3 pixels above and below stay free."""
    kit.button(c, 0, 3, width, height - 6)


# ---- Maps

@kind("guide-box")
def draw_guide_box(c, width, height):
    small_panel(c, 0, 0, width, height, 6)


@kind("unknown-land")
def draw_unknown_land(c, width, height, framed=False):
    """What lies round a map: hills, waves and a compass in gold lines. The guide's pages cover the middle of a framed one."""
    c.wipe(falling(0, height, "#1E2F33", "#14201F"))
    left, top, right, bottom = (24, 72, 24, 18) if framed else (0, 0, 0, 0)
    for row in range((height - top - bottom) // 36):
        for i in range((width - left - right) // 46 + (not framed)):
            x, y = left + 24 + i * 46 + row % 2 * 23, top + 30 + row * 36
            if framed and x > width - right - 20:
                continue
            if (i + 2 * row) % 3:
                for beside in (0, 9):
                    c.line(lambda c: c.arc(x + beside, y, 5, math.pi, 2 * math.pi), GOLD.base, 1.4, 0.3)
            else:
                peaks = (x - 12, y + 6), (x - 3, y - 10), (x + 2, y - 3), (x + 7, y - 9), (x + 15, y + 6)
                c.line(polygon(*peaks, closed=False), GOLD.base, 1.4, 0.3)
    x, y = width - right - (36 if framed else 62), height - bottom - 62
    c.area(ellipse(x, y, 42), "#14201F")
    for radius in (40, 31):
        c.line(ellipse(x, y, radius), GOLD.base, 1.4, 0.8)
    for i in range(8):
        with c.moved(x, y, turn=i * math.pi / 4):
            far, lit = (36, GOLD.light) if i % 2 == 0 else (20, GOLD.base)
            c.area(polygon((0, -far), (4.3, -4.2), (0, 0)), lit)
            c.area(polygon((0, -far), (-4.3, -4.2), (0, 0)), GOLD.dark)
    if framed:
        c.line(rectangle(0.5, 0.5, width - 1, height - 1), EDGE, 1)
        c.line(rectangle(1.75, 1.75, width - 3.5, height - 3.5), gilding(0, 0, width, height), 1.5)


@kind("here-arrow")
def draw_here_arrow(c, width, height, step):
    """Points down to where the player is, and goes down and up in 8 steps."""
    with c.moved(0, 4 - 4 * math.cos(int(step) * math.pi / 4)):
        draw_map_arrow(c, width, height - 8)


@kind("map-flag")
def draw_map_flag(c, width, height):
    """8 x 8, enlarged three times; its lower left corner stands on the goal."""
    c.area(rectangle(0, 0, 1, height), "#3A2418")
    c.area(polygon((1, 0), (8, 2), (1, 5)), "#FF4030")


# ---- Beside names

@kind("head-icon")
def draw_head_icon(c, width, height, icon):
    """A small round sign beside a name."""
    radius = width / 2
    c.area(ellipse(radius, radius, radius), EDGE)
    c.area(ellipse(radius, radius, radius - 1), GOLD.base)
    with c.clipped(ellipse(radius, radius, radius - 2)):
        c.wipe(falling(0, height, *LACQUER))
        draw_icon(c, icon, 1.5, 1.5, width - 3)


@kind("stall-sign")
def draw_stall_sign(c, width, height, part):
    """A red board over a stall in three pieces; the middle one is stretched."""
    y, below = 2, height - 4
    c.area(rectangle(0, y, width, below), EDGE)
    c.area(rectangle(0, y + 1, width, below - 2), falling(y, below, GOLD.light, GOLD.base, GOLD.dark))
    c.area(rectangle(0, y + 3, width, below - 6), falling(y, below, "#B6412C", "#7E2518"))
    if part != "middle":
        c.save()
        c.translate(width if part == "right" else 0, 0)
        c.scale(-1 if part == "right" else 1, 1)
        c.area(rectangle(0, 0, 5, height), EDGE)
        c.area(rectangle(1, 1, 3, height - 2), GOLD.base)
        c.restore()


@kind("emblem")
def draw_emblem(c, width, height, element, step=0):
    """A shining sign of an element, in 8 steps."""
    x, y = width / 2, height / 2
    beat = 0.5 + 0.5 * math.cos(int(step) * math.pi / 4)
    for part, strength in ((1, 0.15), (0.85, 0.25)):
        c.area(ellipse(x, y, x * part * (0.86 + 0.14 * beat)), "#FFF1C8", strength)
    element_sign(c, int(element), x, y, x * 0.62)


@kind("fortune-mark")
def draw_fortune_mark(c, width, height, metal):
    """A pennant on the name's left. Its right part is empty, because the client puts it over the middle of the name,
    and the upper one, because the guild's name is there."""
    c.solid(polygon((14, 6), (28, 6), (28, 20), (21, 16), (14, 20)), METALS[metal], (1, 1), width=1)
    c.solid(polygon((16.5, 8), (25.5, 8), (25.5, 15.5), (21, 13), (16.5, 15.5)), ("#C34A33", "#8E2B1D"), (0.8, 0.8), width=0)


@kind("auto-sign")
def draw_auto_sign(c, width, height, step):
    """Two arrows that circle a sword while the figure fights by itself, at the upper edge: below is the name."""
    x = width / 2
    y = 28
    radius = y - 5
    c.area(ellipse(x, y, radius + 2), "#17120D", 0.5)
    draw_icon(c, "auto fight", x - radius * 0.72, y - radius * 0.72, radius * 1.44)
    for side in (0, math.pi):
        begin = side + int(step) * math.pi / 8
        c.line(lambda c: c.arc(x, y, radius, begin, begin + 2), EDGE, 5)
        c.line(lambda c: c.arc(x, y, radius, begin, begin + 2), TITLE, 2.6)
        with c.moved(x + radius * math.cos(begin + 2), y + radius * math.sin(begin + 2), turn=begin + 2):
            c.area(polygon((-5, -1), (5, -1), (0, 7)), TITLE)


@kind("totem")
def draw_totem(c, width, height, step):
    """A phoenix of light over a winner's head, in 8 steps."""
    x, y = width / 2, height * 0.6
    lift = math.sin(int(step) * math.pi / 4)
    for side in (-1, 1):
        for i in range(5):
            turn = -0.5 - i * 0.22 + 0.14 * lift
            tip = x + side * (width * 0.46 - 2 * i) * math.cos(turn), y + (width * 0.46 - 2 * i) * math.sin(turn)
            c.stroke_to((x, y), tip, "#8E2B1D", 5)
            c.stroke_to((x, y), tip, ("#F6A03C", "#FFD24A")[i % 2], 3)
    for i in (-1, 0, 1):
        c.stroke_to((x, y), (x + 7 * i, height - 3), "#8E2B1D", 5)
        c.stroke_to((x, y), (x + 7 * i, height - 4), "#F6C04A", 3)
    c.solid(ellipse(x, y - 3, 6, 9), ("#F6C04A", "#D9763C", "#FFEAA6"), (1.5, 1), width=1)
    c.solid(ellipse(x, y - 14, 4.5), ("#F6C04A", "#D9763C", "#FFEAA6"), (1, 1), width=1)
    c.area(polygon((x - 1.5, y - 14), (x + 1.5, y - 14), (x, y - 9)), "#8E2B1D")
    c.area(rounded(x - 1, y - 24, 2, 6, 1), "#D8432F")


@kind("gm-sign")
def draw_gm_sign(c, width, height, step=0):
    """The board over a game master, with a gleam that passes in 8 steps."""
    c.solid(board(2, 2, width - 4, height - 4, 4), GOLD, (1.5, 1.5), ink=EDGE, width=1.2)
    c.area(board(2, 2, width - 4, height - 4, 4, 3), falling(0, height, "#3D8064", "#24543F"))
    write(c, "GM", width / 2, height / 2, height * 0.55, TITLE, bold=True, outline="#120C08")
    with c.clipped(board(2, 2, width - 4, height - 4, 4)):
        at = (int(step) - 1) * width / 5
        c.area(polygon((at, 0), (at + 8, 0), (at - 4, height), (at - 12, height)), "#FFFFFF", 0.45)


@kind("team-frame")
def draw_team_frame(c, width, height):
    small_panel(c, 0, 0, width, height, 3)


@kind("small-face")
def draw_small_face(c, width, height, number):
    draw_portrait(c, int(number), width)
